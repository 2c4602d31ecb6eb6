#!/usr/bin/env python3
"""Makes the music of the games whose levels follow it.

All of it has 120 beats a minute and loops after 16 seconds: a kick on each whole second, a snare on each half between.
"""
import random

from MakeSounds import Sound, bell, noise, reed, sine, wood
from Making import ROOT


def tune(basses, riff, shape):
    """A bass note for every two seconds, and a riff of eighths that goes round."""
    sound = Sound(16, loops=True)
    basses, riff = basses.split(), riff.split()
    for second in range(16):
        sound.play(second, 0.3, 160, sine, 1, to=42, fade=3)
        sound.play(second + 0.5, 0.16, 1, noise, 0.5, softness=0.3).play(second + 0.5, 0.1, 220, sine, 0.3, to=150)
        for off_beat in 0.25, 0.75:
            sound.play(second + off_beat, 0.22, basses[second // 2 % len(basses)], reed, 0.35, fade=2, softness=0.8)
            sound.play(second + off_beat, 0.04, 1, noise, 0.08)
    for i in range(64):
        if riff[i % len(riff)] != ".":
            sound.play(i / 4, 0.4, riff[i % len(riff)], shape, 0.2, softness=0.4)
    return sound


def write(game, name, sound):
    sound.write(ROOT / "Content" / game / "Music", name, quality=1)


if __name__ == "__main__":
    random.seed(1)
    write("RiradaDov", "DuskTune", tune("C2 A2 F2 G2", "E4 . G4 . . A4 G4 . C5 . . G4 . E4 D4 .", wood))
    write("RiradaDov", "LagoonTune", tune("A2 F2 C2 G2", "A4 . C5 E4 . G4 . A4 . . D5 C5 . A4 G4 .", bell))
    write("RiradaDov", "EmberTune", tune("D2 D2 A2 G2", "D4 D4 . A4 . G4 E4 . D4 . C5 A4 . G4 A4 E4", reed))
    for number, note in enumerate("C5 D5 E5 G5 A5 C6 D6 E6".split()):
        write("RiradaDov", f"Note{number}", Sound(0.5).play(0, 0.5, note))
    write("RededaruVaridiz", "MarchTune", tune("E2 E2 G2 D2", "E4 . E4 G4 . A4 . B4 D5 . B4 . A4 G4 D4 .", wood))
    write("RededaruVaridiz", "ChargeTune", tune("A2 G2 F2 E2", "A4 E4 . A4 C5 . B4 . A4 . E5 D5 . C5 B4 E4", reed))
