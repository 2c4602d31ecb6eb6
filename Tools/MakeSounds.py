#!/usr/bin/env python3
"""Makes the studio's stock sounds, Content/Common/Sounds: Tools/MakeSounds.py [NAME...]

Each sound is a few notes. Needs oggenc (Debian: vorbis-tools).
"""
import array
import math
import random
import subprocess
import wave

from Making import ROOT, is_wanted

RATE = 22050
FOLDER = ROOT / "Content/Common/Sounds"


def pitch(note):
    """Of "C5" or "F#4", in hertz."""
    steps = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}[note[0]] + note.count("#")
    return 440 * 2 ** (steps / 12 + int(note[-1]) - 4)


def sine(phase):
    return math.sin(2 * math.pi * phase)


def bell(phase):
    return 0.7 * sine(phase) + 0.2 * sine(2 * phase) + 0.12 * sine(3.01 * phase)


def reed(phase):
    return sum(sine(n * phase) / n for n in (1, 2, 3, 4, 5)) * 0.6


def wood(phase):
    return 0.75 * sine(phase) + 0.3 * sine(3.9 * phase) * math.exp(-phase / 12)


def noise(phase):
    return random.uniform(-1, 1)


class Sound:
    def __init__(self, seconds, loops=False):
        self.samples = [0.0] * int(seconds * RATE)
        self.loops = loops

    def play(self, start, length, frequency, shape=bell, volume=0.5, to=None, attack=0.004, fade=5, softness=0):
        """A tone that dies away; `to` another pitch. `softness` 0 to 1 takes the edge off, which noise needs."""
        frequency = pitch(frequency) if isinstance(frequency, str) else frequency
        to = pitch(to) if isinstance(to, str) else to or frequency
        phase = last = 0.0
        for i in range(int(length * RATE)):
            t = i / RATE
            share = t / length
            phase += frequency * (to / frequency) ** share / RATE
            loudness = volume * min(t / attack, 1) * math.exp(-fade * share) * min((1 - share) * 20, 1)
            last += (shape(phase) * loudness - last) * (1 - softness)
            place = int(start * RATE) + i
            if self.loops:
                self.samples[place % len(self.samples)] += last
            elif place < len(self.samples):
                self.samples[place] += last
        return self

    def write(self, folder, name, quality, peak=26000):
        loudest = max(abs(sample) for sample in self.samples)
        samples = array.array("h", (int(sample / loudest * peak) for sample in self.samples))
        folder.mkdir(parents=True, exist_ok=True)
        path = folder / f"{name}.wav"
        with wave.open(str(path), "wb") as file:
            file.setparams((1, 2, RATE, 0, "NONE", ""))
            file.writeframes(samples.tobytes())
        subprocess.run(["oggenc", "-Q", "-q", str(quality), "--serial", "1", str(path)], check=True)
        path.unlink()


def notes(sound, start, gap, length, names, **how):
    for i, name in enumerate(names.split()):
        sound.play(start + i * gap, length, name, **how)
    return sound


def click():
    return Sound(0.09).play(0, 0.08, 900, wood, to=500, fade=7)


def coin():
    return notes(Sound(0.42), 0, 0.07, 0.34, "B5 E6", fade=5)


def pickup():
    return Sound(0.2).play(0, 0.18, "G5", wood, to="D6", fade=4)


def gate_up():
    return notes(Sound(0.45), 0, 0.06, 0.25, "C5 E5 G5 C6", fade=4)


def gate_down():
    return notes(Sound(0.5), 0, 0.09, 0.25, "G4 D#4 C4", shape=reed, fade=4, softness=0.7)


def hit():
    return Sound(0.25).play(0, 0.12, 1, noise, 0.5, fade=6, softness=0.75).play(0, 0.24, 190, sine, 0.8, to=60, fade=4)


def win():
    sound = notes(Sound(1.7), 0, 0.13, 0.3, "G4 C5 E5", shape=reed, volume=0.25, fade=3, softness=0.5)
    for name in "G5", "C5", "E5", "C6":
        sound.play(0.39, 1.3, name, bell, 0.3, fade=4)
    return sound


def lose():
    sound = notes(Sound(1.1), 0, 0.2, 0.35, "G4 F#4 F4", shape=reed, volume=0.35, fade=3, softness=0.7)
    return sound.play(0.6, 0.5, "E4", reed, 0.4, to="C4", fade=3, softness=0.7)


def star():
    return notes(Sound(0.6), 0, 0.045, 0.4, "E6 G#6 B6 E7", volume=0.3, fade=5)


def level_up():
    sound = notes(Sound(1.1), 0, 0.07, 0.3, "C5 D5 E5 G5 A5 C6", volume=0.35, fade=4)
    return sound.play(0.42, 0.65, "E6", bell, 0.35, fade=5).play(0.42, 0.65, "G5", bell, 0.3, fade=5)


def whoosh():
    sound = Sound(0.35)
    return sound.play(0, 0.35, 1, noise, 0.5, attack=0.15, fade=2, softness=0.85)


def shot():
    return Sound(0.25).play(0, 0.2, 1, noise, 0.8, attack=0.001, fade=8, softness=0.4).play(0, 0.14, 420, sine, 0.7, to=70)


def laser():
    return Sound(0.25).play(0, 0.24, 1800, reed, to=220, fade=3, softness=0.3)


def explosion():
    sound = Sound(1.2).play(0, 1.2, 1, noise, 3, fade=5, softness=0.95).play(0, 0.25, 1, noise, 0.6, softness=0.6)
    return sound.play(0, 0.7, 95, sine, 0.8, to=30, fade=4)


def jump():
    return Sound(0.24).play(0, 0.22, 260, reed, to=720, fade=2.5, softness=0.6)


def thud():
    return Sound(0.2).play(0, 0.19, 130, sine, 0.9, to=50).play(0, 0.08, 1, noise, 0.7, softness=0.9)


def step():
    return Sound(0.09).play(0, 0.08, 1, noise, 0.8, fade=7, softness=0.85).play(0, 0.06, 170, sine, 0.3, to=100)


def bounce():
    return Sound(0.36).play(0, 0.35, 150, lambda phase: sine(phase + 0.8 * sine(phase / 11)), to=420, fade=3.5)


def splash():
    sound = Sound(0.7).play(0, 0.65, 1, noise, 0.7, attack=0.03, fade=5, softness=0.6)
    for _ in range(9):
        bubble = random.uniform(350, 900)
        sound.play(random.uniform(0.03, 0.5), 0.07, bubble, sine, 0.16, to=bubble * 1.8, fade=3)
    return sound


def glass():
    sound = Sound(0.7).play(0, 0.15, 1, noise, 0.6, attack=0.001, fade=6)
    for i in range(22):
        sound.play(random.uniform(0, 0.02 * i), 0.22, random.uniform(2200, 6500), sine, 0.3 - 0.01 * i, attack=0.001, fade=7)
    return sound


def crash():
    """Wood that breaks."""
    sound = Sound(0.5).play(0, 0.3, 1, noise, 0.9, attack=0.001, fade=6, softness=0.7)
    for i in range(8):
        sound.play(0.04 * i + random.uniform(0, 0.03), 0.09, random.uniform(160, 480), wood, 0.5 - 0.05 * i, fade=6)
    return sound


def clang():
    sound = Sound(0.6)
    for frequency in 520, 1190, 1730, 2870:
        sound.play(0, 0.6, frequency, sine, 200 / frequency + 0.1, attack=0.001, fade=6)
    return sound


def punch():
    return Sound(0.2).play(0, 0.07, 1, noise, 0.9, attack=0.001, softness=0.55).play(0, 0.18, 240, sine, 1, to=45, fade=4)


def slice_():
    return Sound(0.2).play(0, 0.18, 1, noise, attack=0.03, softness=0.2).play(0.02, 0.15, 3200, sine, 0.08, to=1800)


def pop():
    return Sound(0.09).play(0, 0.08, 380, sine, to=1300, attack=0.002, fade=4)


def gulp():
    return Sound(0.24).play(0, 0.1, 420, sine, to=160, fade=2).play(0.1, 0.13, 180, sine, to=520, fade=3)


def wrong():
    return notes(Sound(0.4), 0, 0.17, 0.16, "D3 A#2", shape=reed, fade=1, softness=0.5)


def beep():
    return Sound(0.16).play(0, 0.15, "A5", sine, fade=1)


def siren():
    """Two tones by turns, for looping."""
    return Sound(1).play(0, 0.5, "D5", reed, 0.3, fade=0).play(0.5, 0.5, "A4", reed, 0.3, fade=0)


def engine():
    """Whole waves in one second, so that it loops; its pitch is the game's to change."""
    sound = Sound(1)
    sound.samples = [reed(60 * i / RATE) * (1 + 0.5 * sine(20 * i / RATE)) + 0.3 * reed(91 * i / RATE) for i in range(RATE)]
    return sound


def wind():
    """Gusts that overlap, so that it loops."""
    sound = Sound(2, loops=True)
    for i in range(8):
        sound.play(i / 4, 1, 1, noise, attack=0.5, fade=1, softness=0.94)
    return sound


def music():
    """Eight light bars that begin anew without a seam."""
    beat = 60 / 116
    sound = Sound(32 * beat, loops=True)
    chords = ["C3 E4 G4 C5", "A2 E4 A4 C5", "F2 F4 A4 C5", "G2 D4 G4 B4"] * 2
    melody = ("E5 . G5 . C6 . B5 G5  A5 . E5 . . . C5 .  F5 . A5 . C6 . A5 F5  G5 . . . D5 . . . "
              "E5 . G5 . C6 . D6 E6  C6 . A5 . . . E5 .  F5 . A5 . G5 . F5 .   D5 . G5 . B5 . . .").split()
    for bar, chord in enumerate(chords):
        start = bar * 4 * beat
        bass, *upper = chord.split()
        for i in 0, 1.5, 2:
            sound.play(start + i * beat, 0.45, bass, sine, 0.5, fade=3)
        for i in 1, 3:
            for name in upper:
                sound.play(start + i * beat, 0.16, name, wood, 0.12, fade=4)
        for i in range(8):
            sound.play(start + i * beat / 2, 0.04, 1, noise, 0.05 if i % 2 else 0.025, fade=6)
    for i, name in enumerate(melody):
        if name != ".":
            sound.play(i * beat / 2, 0.5, name, bell, 0.26, fade=5)
    return sound


def guitar(note):
    return Sound(1.2).play(0, 1.2, note, reed, 0.6, fade=4).play(0, 0.02, 1, noise, 0.15, softness=0.5)


def band(part):
    """One player of four, in four bars that loop together."""
    beat = 60 / 120
    sound = Sound(16 * beat, loops=True)
    chords = ["A2 A3 C4 E4", "F2 A3 C4 F4", "C3 G3 C4 E4", "G2 G3 B3 D4"]
    melody = "E5 . E5 D5 C5 . A4 .  C5 . C5 D5 F5 . . .  E5 . G5 . E5 D5 C5 .  D5 . B4 . D5 . . .".split()
    for i, sung in enumerate(melody):
        start = i * beat / 2
        bass, *upper = chords[i // 8].split()
        if part == "Voice" and sung != ".":
            sound.play(start, 0.45, sung, reed, attack=0.04, fade=1.5, softness=0.8)
        if part == "Guitar":
            for name in (bass, upper[0], upper[2]) if i % 8 in (0, 3, 6) else (bass,):
                sound.play(start, 0.3, name, reed, 0.3, fade=3)
        if part == "Keys":
            sound.play(start, 0.4, 2 * pitch(upper[(0, 1, 2, 1)[i % 4]]), bell)
        if part == "Drums":
            sound.play(start, 0.04, 1, noise, 0.12, fade=6)
            if i % 4 == 0:
                sound.play(start, 0.18, 150, sine, 0.9, to=45, fade=3)
            if i % 4 == 2:
                sound.play(start, 0.14, 1, noise, 0.6, softness=0.4)
    return sound


SOUNDS = {"Click": click, "Coin": coin, "Pickup": pickup, "GateUp": gate_up, "GateDown": gate_down, "Hit": hit,
          "Win": win, "Lose": lose, "Star": star, "LevelUp": level_up, "Whoosh": whoosh, "Music": music,
          "Shot": shot, "Laser": laser, "Explosion": explosion, "Jump": jump, "Thud": thud, "Step": step,
          "Bounce": bounce, "Splash": splash, "Glass": glass, "Crash": crash, "Clang": clang, "Punch": punch,
          "Slice": slice_, "Pop": pop, "Gulp": gulp, "Wrong": wrong, "Beep": beep, "Siren": siren,
          "Engine": engine, "Hum": engine, "Wind": wind}
SOUNDS.update({"Guitar" + note: lambda note=note: guitar(note) for note in ("E3", "A3", "D4", "G4", "B4", "E5")})
SOUNDS.update({"Band" + part: lambda part=part: band(part) for part in ("Voice", "Guitar", "Keys", "Drums")})

if __name__ == "__main__":
    for name in filter(is_wanted, SOUNDS):
        random.seed(name)
        SOUNDS[name]().write(FOLDER, name, quality=1 if name == "Music" else 3, peak=5000 if name == "Hum" else 26000)
