#!/usr/bin/env python3
"""Draws Content/VavoZaruz/Pictures: each is a function from x and y, 0 to 1 from the top left, to a colour."""
import math

from Making import ROOT, is_wanted, write_png

SIZE = 128
FOLDER = ROOT / "Content/VavoZaruz/Pictures"


def road(x, y):
    is_dash = y < 0.45 and min(abs(x - 1 / 3), abs(x - 2 / 3)) < 0.009
    return "ffffff" if is_dash or 0.47 < abs(x - 0.5) < 0.485 else "8c8c8c"


def paint(colour):
    return lambda x, y: colour


def flag(*colours, is_upright=False):
    return lambda x, y: colours[int((x if is_upright else y) * len(colours))]


def area(sky, rows, ground):
    def colour(x, y):
        if y < 0.45:
            return "fff6c8" if math.hypot(x - 0.7, y - 0.22) < 0.12 else sky
        return rows if (x - 0.5) / (y - 0.25) * 2.5 % 1 < 0.6 else ground
    return colour


PICTURES = {
    "Asphalt": road, "Kerb": flag("ffffff", "f2503f"),
    "BluePaint": paint("3f8cf2"), "GreenPaint": paint("2fc4a0"), "WhitePaint": paint("f0f2fa"), "PlumPaint": paint("9a5cf0"),
    "Italy": flag("22a05a", "ffffff", "e03c3c", is_upright=True), "France": flag("2850b4", "ffffff", "e03c3c", is_upright=True),
    "Germany": flag("202020", "e03c3c", "ffcc33"), "Poland": flag("ffffff", "e03c3c"),
    "LavenderView": area("7fb8ff", "a37af0", "a6d47c"), "SunflowerView": area("4fc0e8", "ffcc22", "7cbf4c"),
    "BlossomView": area("a08ae8", "ff9ec4", "8fd6a8"),
}

if __name__ == "__main__":
    for name, picture in PICTURES.items():
        if is_wanted(name):
            write_png(FOLDER / f"{name}.png", SIZE, lambda x, y: bytes.fromhex(picture((x + 0.5) / SIZE, (y + 0.5) / SIZE)))
