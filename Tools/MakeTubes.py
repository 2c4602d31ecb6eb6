#!/usr/bin/env python3
"""Makes the open tubes and the speed arrows of VoduzaRadu."""

import math

from Making import ROOT, write_png

FOLDER = ROOT / "Content/VoduzaRadu/Looks"
RADIUS = 1.1  # of the ball's circle


def write_tube(name, frames):
    """Sweeps a thick U along frames of (x, z, outwards x, outwards z)."""
    angles = [math.radians(a) for a in range(-100, 101, 40)]
    inside = [(0.36 * math.sin(a), -0.36 * math.cos(a)) for a in angles]
    profile = inside + [(1.3 * u, 1.3 * y) for u, y in reversed(inside)]
    count = len(profile)
    with open(FOLDER / f"{name}.obj", "w") as file:
        for x, z, out_x, out_z in frames:
            for u, y in profile:
                file.write(f"v {-(x + u * out_x):.3f} {y:.3f} {z + u * out_z:.3f}\n")
        for ring in range(len(frames) - 1):
            for i in range(count):
                a, b = ring * count + i + 1, ring * count + (i + 1) % count + 1
                file.write(f"f {a} {a + count} {b + count} {b}\n")


def bend(degrees):
    """From -z round by -x."""
    ways = [(-math.sin(math.radians(a)), -math.cos(math.radians(a))) for a in range(0, degrees + 1, 15)]
    return [(RADIUS * x, RADIUS * z, x, z) for x, z in ways]


def write_arrows(name, count, size=96):
    def alpha(x, y):
        across = abs(x / size - 0.5)
        tips = [0.36 + (k - (count - 1) / 2) * 0.24 for k in range(count)]
        inside = min(0.07 - min(abs(y / size - tip - across * 0.8) for tip in tips), 0.34 - across)
        return int(255 * min(max(inside * size, 0), 1))

    write_png(FOLDER / f"{name}.png", size, lambda x, y: (255, 255, 255, alpha(x, y)))


if __name__ == "__main__":
    write_tube("HalfTubeMesh", bend(180))
    write_tube("QuarterTubeMesh", bend(90))
    write_tube("StraightTubeMesh", [(-RADIUS, z, -1, 0) for z in (0, 1)])
    for count, name in enumerate(["SlowArrow", "BriskArrow", "FastArrow"], 1):
        write_arrows(name, count)
