#!/usr/bin/env python3
"""Draws the stock's icons, and those of packs in the same style: Tools/MakePictures.py [NAME...]

A picture is a list of layers, the lowest first. A layer is a shape with a colour for its top and one for its bottom.
Shapes tell how far a point lies outside of them; the middle of a picture is 0, 0 and its edges are at 50. All layers
together get one dark line around them.
"""
import math

from Making import ROOT, is_wanted, write_png

SIZE = 128
LINE = "#22335c"
ICONS = ROOT / "Content/Common/Pictures"
HEADS = ROOT / "Tests/Packs/Meta/Heads"


def circle(x, y, radius):
    return lambda px, py: math.hypot(px - x, py - y) - radius


def oval(x, y, width, height):
    def distance(px, py):
        k = math.hypot((px - x) / width, (py - y) / height)
        return (k - 1) * min(width, height)
    return distance


def box(x, y, width, height, radius=0):
    def distance(px, py):
        dx, dy = abs(px - x) - width / 2 + radius, abs(py - y) - height / 2 + radius
        return math.hypot(max(dx, 0), max(dy, 0)) + min(max(dx, dy), 0) - radius
    return distance


def stroke(x1, y1, x2, y2, width):
    def distance(px, py):
        dx, dy = x2 - x1, y2 - y1
        t = max(0, min(1, ((px - x1) * dx + (py - y1) * dy) / (dx * dx + dy * dy)))
        return math.hypot(px - x1 - t * dx, py - y1 - t * dy) - width / 2
    return distance


def polygon(*points, radius=0):
    def distance(px, py):
        nearest, is_inside = 1e9, False
        for (x1, y1), (x2, y2) in zip(points, points[1:] + points[:1]):
            nearest = min(nearest, stroke(x1, y1, x2, y2, 0)(px, py))
            if (y1 > py) != (y2 > py) and px < x1 + (py - y1) * (x2 - x1) / (y2 - y1):
                is_inside = not is_inside
        return (-nearest if is_inside else nearest) - radius
    return distance


def star(x, y, outer, inner, radius=0):
    angles = [math.pi * i / 5 for i in range(10)]
    lengths = [outer, inner] * 5
    return polygon(*((x + math.sin(a) * r, y + math.cos(a) * r) for a, r in zip(angles, lengths)), radius=radius)


def both(*shapes):
    return lambda x, y: min(shape(x, y) for shape in shapes)


def cut(shape, hole):
    return lambda x, y: max(shape(x, y), -hole(x, y))


def within(shape, frame):
    return lambda x, y: max(shape(x, y), frame(x, y))


def rgb(color):
    return [int(color[i:i + 2], 16) / 255 for i in (1, 3, 5)]


def draw(path, layers, line=4.5):
    layers = [(shape, rgb(top), rgb(rest[0] if rest else top)) for shape, top, *rest in layers]

    def cover(distance):
        return max(0, min(1, 0.5 - distance * SIZE / 100))

    def pixel(column, row):
        x, y = (column + 0.5) * 100 / SIZE - 50, 50 - (row + 0.5) * 100 / SIZE
        distances = [shape(x, y) for shape, *_ in layers]
        color, alpha = rgb(LINE), cover(min(distances) - line)
        for distance, (_, top, bottom) in zip(distances, layers):
            share, t = cover(distance), max(0, min(1, 0.5 - y / 80))
            color = [c + (a + (b - a) * t - c) * share for c, a, b in zip(color, top, bottom)]
        return [int(c * 255 + 0.5) for c in (*color, alpha)]

    write_png(path, SIZE, pixel)


GOLD = "#ffdc3c", "#f7a41d"
WHITE = "#ffffff", "#d5deee"
coin = [(circle(0, 0, 43), "#ffd53a", "#f3961a"), (circle(0, 0, 33), "#f3a31c", "#ffc52e"),
        (circle(0, 1.5, 31), *GOLD), (star(0, 0, 22, 11, 2), "#fff6c9", "#ffe88a")]
body = box(0, -15, 68, 48, 6)
gift = [(polygon((0, 24), (-26, 40), (-30, 22), radius=4), "#ffdc3c"),
        (polygon((0, 24), (26, 40), (30, 22), radius=4), "#ffdc3c"),
        (body, "#f2503f", "#c8322f"), (within(box(0, -15, 15, 60), body), *GOLD),
        (box(0, 14, 82, 22, 6), "#ff6a55", "#f04b3c"), (box(0, 14, 17, 22), *GOLD), (circle(0, 27, 7), *GOLD)]
arms = cut(both(circle(0, 6, 37), box(0, -15, 74, 42)), both(circle(0, 6, 15), box(0, -44, 30, 100)))
magnet = [(arms, "#ff5a48", "#d8322f"), (within(box(0, -28, 90, 18), arms), *WHITE)]
bolt = [(polygon((8, 42), (-26, -6), (-4, -4), (-10, -42), (26, 8), (4, 6), radius=2), "#ffe94a", "#ffab1f")]
plate = polygon((0, 42), (34, 30), (31, -8), (0, -40), (-31, -8), (-34, 30), radius=3)
shield = [(plate, "#58b9ff", "#2b74e0"), (within(box(25, 0, 50, 100), plate), "#3f9df5", "#1f5fcc"),
          (star(0, 4, 18, 9, 2), "#ffffff", "#dcebff")]
crown = [(polygon((-36, 22), (-17, 2), (0, 34), (17, 2), (36, 22), (28, -30), (-28, -30), radius=4), *GOLD),
         (box(0, -26, 60, 9, 3), "#f28a1d"), (circle(-38, 25, 6), "#ff6a55"), (circle(0, 38, 6), "#58b9ff"),
         (circle(38, 25, 6), "#ff6a55"), (circle(0, -8, 7), "#f2503f")]
full_star = [(star(0, -2, 40, 20, 4), "#ffe23f", "#ffa41f")]
empty_star = [(star(0, -2, 40, 20, 4), "#7f8db0", "#66749a")]
wheel = both(circle(0, 0, 29), *(stroke(math.sin(a) * 20, math.cos(a) * 20, math.sin(a) * 36, math.cos(a) * 36, 15)
                                 for a in (math.pi * i / 4 for i in range(8))))
gear = [(cut(wheel, circle(0, 0, 12)), *WHITE)]
cone = both(box(-28, 0, 18, 28, 4), polygon((-24, 10), (0, 30), (0, -30), (-24, -10), radius=3))


def wave(radius):
    return within(cut(circle(0, 0, radius + 3.5), circle(0, 0, radius - 3.5)),
                  polygon((4, 0), (60, 48), (60, -48)))


sound = [(cone, *WHITE), (wave(22), "#ffffff"), (wave(38), "#ffffff")]
cross = both(stroke(14, 12, 38, -12, 8), stroke(14, -12, 38, 12, 8))
mute = [(cone, *WHITE), (cross, "#ff6a55")]
notes = both(oval(-20, -24, 13, 10), oval(20, -16, 13, 10), stroke(-10, -24, -10, 26, 6), stroke(30, -16, 30, 34, 6),
             stroke(-10, 24, 30, 32, 12))
music = [(notes, *WHITE)]
silence = [(notes, *WHITE), (stroke(-34, 34, 34, -34, 8), "#ff6a55")]
phone = cut(box(0, 0, 38, 68, 8), box(0, 4, 26, 42, 2))
shaking = [(phone, *WHITE), *((stroke(x, -14, x, 14, 6), "#ffffff") for x in (-31, 31)),
           *((stroke(x, -7, x, 7, 6), "#ffffff") for x in (-43, 43))]
still = [(phone, *WHITE), (stroke(-30, 34, 30, -34, 8), "#ff6a55")]
pause = [(both(box(-18, 0, 20, 70, 6), box(18, 0, 20, 70, 6)), *WHITE)]
home = [(cut(both(polygon((0, 38), (38, 2), (-38, 2), radius=4), box(0, -16, 56, 44, 5)), box(0, -34, 18, 44, 6)), *WHITE)]
loop = cut(cut(circle(0, -2, 36), circle(0, -2, 21)), polygon((0, -2), (60, 2), (40, 50)))
restart = [(both(loop, polygon((38, 40), (38, 10), (8, 10), radius=2)), *WHITE)]
fingers = stroke(-12, 36, -12, -10, 16), stroke(3, 8, 3, -10, 15), stroke(17, 4, 17, -12, 14), stroke(29, -2, 29, -16, 13)
hand = [(both(*fingers, box(8, -24, 55, 38, 17), stroke(-33, -8, -12, -30, 15)), *WHITE),
        *((stroke(x, y, x, y - 10, 2.5), "#9aa9c7") for x, y in ((-4, 6), (10, 3), (23, -2)))]


def head(color, shade, *ears, face="#ffffff", shape=circle(0, -6, 34), eyes=12, mouth=True, front=()):
    """A round figure with two eyes and a smile."""
    layers = [*ears, (shape, color, shade), (oval(0, -18, 20, 14), face)]
    for x in (-eyes, eyes):
        layers += [(oval(x, 2, 8, 10), "#ffffff"), (oval(x + 1, 1, 4.5, 6), LINE), (circle(x + 3, 4, 1.8), "#ffffff")]
    if mouth:
        layers += [(cut(circle(0, -14, 8), box(0, -8, 30, 10)), LINE)]
    return layers + list(front)


def pair(shape, x, *where):
    return both(shape(-x, *where), shape(x, *where))


HEAD_PICTURES = {
    "Bunny": head("#ffb3d1", "#ff8bb8", (pair(oval, 15, 23, 9, 17), "#ffb3d1"), (pair(oval, 15, 23, 4, 11), "#ff6fa5"),
                  face="#ffe3ee"),
    "Bear": head("#c98a4b", "#a6672f", (pair(circle, 26, 22, 12), "#b87a3d"), (pair(circle, 26, 22, 6), "#f0c08a"),
                 face="#f0c08a"),
    "Cat": head("#ffb13d", "#f58a1f", (both(polygon((-32, 8), (-30, 38), (-8, 22), radius=2),
                                            polygon((32, 8), (30, 38), (8, 22), radius=2)), "#ffa02e"),
                face="#ffe7c2"),
    "Frog": head("#7bd64a", "#4cb52e", (pair(circle, 17, 22, 13), "#7bd64a"), face="#c9f2a5"),
    "Robot": head("#9fb6d6", "#6f8bb5", (stroke(0, 20, 0, 36, 5), "#6f8bb5"), (circle(0, 38, 6), "#ff5a48"),
                  shape=box(0, -6, 68, 58, 14), face="#dbe6f5"),
    "Panda": head("#ffffff", "#dfe6f2", (pair(circle, 25, 22, 12), "#3a4560"), face="#ffffff", eyes=13),
}
HEAD_PICTURES["Panda"][2:2] = [(pair(oval, 14, 0, 12, 14), "#3a4560")]

PICTURES = {ICONS / (name + "Icon.png"): layers for name, layers in {
    "Coin": coin, "Gift": gift, "Magnet": magnet, "Bolt": bolt, "Shield": shield, "Crown": crown, "Star": full_star,
    "EmptyStar": empty_star, "Gear": gear, "Sound": sound, "Mute": mute, "Music": music,
    "Silence": silence, "Shaking": shaking, "Still": still,
    "Pause": pause, "Home": home, "Restart": restart, "Hand": hand}.items()}
PICTURES |= {HEADS / (name + ".png"): layers for name, layers in HEAD_PICTURES.items()}


def paper(ground, pattern, color):
    """One tile of a pattern that goes on without a seam."""
    return [(box(0, 0, 200, 200), ground), (pattern, color)]


def at_corners_and_middle(shape):
    return both(shape(0, 0), *(shape(x, y) for x in (-50, 50) for y in (-50, 50)))


PICTURES |= {ROOT / "Content/DezezoViri/Papers" / (name + "Paper.png"): layers for name, layers in {
    "Dotted": paper("#ff4f8b", at_corners_and_middle(lambda x, y: circle(x, y, 19)), "#ffffff"),
    "Striped": paper("#1fc8a9", both(*(stroke(x - 99, -99, x + 99, 99, 30) for x in (-100, 0, 100))), "#ffffff"),
    "Starry": paper("#3b3fb8", at_corners_and_middle(lambda x, y: star(x, y, 24, 11, 1)), "#ffdc3c")}.items()}


def lines(width, *points):
    return both(*(stroke(*a, *b, width) for a, b in zip(points, points[1:])))


def person(x, y):
    return both(circle(x, y + 17, 10), box(x, y - 12, 23, 36, 9))


PICTURES |= {ROOT / "Content/DizozivirazUru/Buttons" / (name + "Picture.png"): layers for name, layers in {
    "Runner": [(both(circle(12, 32, 11), stroke(6, 14, -3, -8, 16), lines(9, (-26, 4), (-14, 17), (6, 14), (18, 2), (31, 8)),
                     lines(10, (-34, -26), (-14, -25), (-3, -8), (15, -19), (10, -39))), *WHITE)],
    "Squad": [(both(person(-28, 6), person(28, 6)), "#c9d3ea"), (person(0, -4), *WHITE)],
    "Dozer": [(both(box(-12, -4, 56, 22, 4), cut(box(-18, 16, 32, 32, 4), box(-16, 19, 17, 13, 2)), stroke(10, -8, 30, -14, 7)), *WHITE),
              (box(-12, -24, 62, 19, 9), "#9aa7c7"), (polygon((29, 8), (33, -18), (43, -31), (27, -31), radius=2), *GOLD)],
    "Helicopter": [(both(oval(14, -4, 28, 20), stroke(0, 0, -36, 6, 8), circle(-36, 9, 8), stroke(12, 10, 12, 28, 6),
                         stroke(-16, 29, 41, 29, 6), stroke(-6, -33, 36, -33, 6), stroke(14, -20, 14, -33, 6)), *WHITE),
                   (oval(25, 0, 11, 9), "#58b9ff")],
    "Boat": [(polygon((-14, 24), (8, 24), (22, 0), (-18, 0), radius=2), "#a8dcf7"),
             (polygon((-40, 0), (42, 4), (22, -26), (-34, -26), radius=2), *WHITE), (box(-3, -11, 62, 6, 3), "#f2503f")],
    "Spider": [(both(oval(0, -8, 15, 20), circle(0, 17, 11),
                     *(lines(6, (0, y), (side * 27, y * 2 + 8), (side * 39, y * 3 - 2)) for side in (-1, 1) for y in (-12, 0, 12))), *WHITE)],
}.items()}


def monster(color, shade, *headgear):
    """A round one with its eyes on stalks."""
    return [*headgear, (both(stroke(-10, 5, -15, 30, 8), stroke(10, 5, 15, 30, 8), oval(0, -14, 36, 29)), color, shade),
            (pair(circle, 15, 32, 11), "#ffffff"), (pair(circle, 14, 31, 5), LINE), (oval(0, -15, 24, 14), "#5a1535"),
            (both(*(polygon((x - 5, -4), (x + 5, -4), (x, -14)) for x in (-11, 0, 11))), "#ffffff")]


PICTURES |= {ROOT / "Content/ZovidorIvired/Portraits" / (name + "Portrait.png"): layers for name, layers in {
    "Mango": monster("#ffa53a", "#f57f1a", (pair(circle, 32, 10, 11), "#ff5f6d")),
    "Mint": monster("#3fe0b8", "#1ab596", (stroke(0, 10, 0, 36, 4), "#ffe45c"), (circle(0, 39, 5), "#ffe45c")),
    "Berry": monster("#ff6fb5", "#e8439a", (pair(oval, 36, 6, 7, 18), "#7ad7ff"))}.items()}

PICTURES[ROOT / "Content/RurirUziz/Pictures/Grime.png"] = [
    (both(circle(-6, 4, 25), circle(16, -12, 17), circle(-20, -18, 12), circle(26, 24, 8), circle(-8, 38, 5)), "#8a5a2c", "#5f4020")]

PICTURES |= {ROOT / "Content/ZivivevIdad/Icons" / (name + "Sign.png"): [(shape, "#ffffff")] for name, shape in {
    "Dash": lines(18, (-33, 0), (33, 0)),
    "Bar": lines(18, (0, -33), (0, 33)),
    "Vee": lines(18, (-30, 30), (0, -30), (30, 30)),
    "Roof": lines(18, (-30, -30), (0, 30), (30, -30)),
    "Ring": cut(circle(0, 0, 41), circle(0, 0, 24)),
}.items()}

smile = within(cut(circle(0, -2, 27), circle(0, -2, 20)), box(0, -25, 60, 28))
frown = within(cut(circle(0, -34, 23), circle(0, -34, 16)), box(0, -14, 60, 22))
PICTURES |= {ROOT / "Content/RozadOdodovu/Pictures" / (name + "Face.png"):
             [(circle(0, 0, 44), top, bottom), (both(circle(-15, 9, 6), circle(15, 9, 6), features), LINE)]
             for name, (top, bottom, features) in {
    "Happy": ("#8fe66a", "#4fc44f", smile),
    "Plain": ("#ffe45c", "#ffc52e", stroke(-16, -17, 16, -17, 7)),
    "Sad": ("#ffb45c", "#ff8a2e", frown),
    "Angry": ("#ff7a66", "#f0362e", both(frown, stroke(-26, 25, -7, 16, 6), stroke(26, 25, 7, 16, 6))),
}.items()}


def licence_photo(shirt, *headgear):
    frame = box(0, 0, 88, 88, 10)
    return [(frame, "#dff1ff", "#b5d8f5"), (within(oval(0, -46, 34, 24), frame), shirt), (circle(0, 11, 26), "#6b4226"),
            (circle(0, 2, 24), "#ffd0a6"), (pair(circle, 9, 3, 3.5), LINE), (stroke(-6, -11, 6, -11, 3), "#a5483c"), *headgear]


def police_badge(top, bottom, *stars):
    return [(plate, top, bottom), (circle(0, 4, 25), "#24408e"), *((star(*place), "#ffffff") for place in stars)]


PICTURES |= {ROOT / "Content/DiDur/Pictures" / (name + ".png"): layers for name, layers in {
    "StudentPhoto": licence_photo("#3fc46a", (both(within(circle(0, 13, 27), box(0, 32, 60, 30)), box(0, 17, 62, 6, 3)), "#f2503f")),
    "RockerPhoto": licence_photo("#8a4fd8", (both(pair(circle, 10, 4, 8), box(0, 6, 46, 3)), "#1c2033")),
    "FarmerPhoto": licence_photo("#ff8a3c", (both(box(0, 30, 38, 18, 5), box(0, 20, 76, 7, 3)), "#e8c15a")),
    "BronzeBadge": police_badge("#eaa76c", "#b46a32", (0, 4, 16, 7)),
    "SilverBadge": police_badge("#f2f6fc", "#a3b0c6", (-11, 4, 11, 5), (11, 4, 11, 5)),
    "GoldBadge": police_badge(*GOLD, (-11, -3, 10, 4), (11, -3, 10, 4), (0, 15, 10, 4)),
    "StreetMap": [(box(0, 0, 120, 120), "#cfe8c4"), (both(box(0, 0, 26, 120), box(0, 20, 120, 7), box(-40, -25, 60, 4)), "#ffffff")],
}.items()}

PICTURES |= {ROOT / "Content/VudeZurezi/Looks" / (name + ".png"):
             [(box(0, 0, 120, 120), ground), (both(*(box(0, y, 120, 12) for y in range(-50, 51, 25))), stripes)]
             for name, (ground, stripes) in {"YoyoStripes": ("#f0306a", "#ffe45c"), "YoyoBlur": ("#f86a62", "#fca860")}.items()}
PICTURES[ROOT / "Content/VudeZurezi/Looks/CueRing.png"] = [(cut(circle(0, 0, 45), circle(0, 0, 40)), *GOLD)]

PICTURES |= {ROOT / "Content/RozizeVivuvedez/Pictures" / (name + ".png"): layers for name, layers in {
    "GladFace": [(circle(0, 0, 44), "#ffe45c"), (both(circle(-15, 9, 6), circle(15, 9, 6), smile), LINE)],
    "GlumFace": [(circle(0, 0, 44), "#8c9cf5"), (both(circle(-15, 9, 6), circle(15, 9, 6), frown), LINE)],
    "PassMark": [(circle(0, 0, 44), "#62cf3a"), (lines(12, (-22, 0), (-6, -17), (22, 18)), "#ffffff")],
    "FailMark": [(circle(0, 0, 44), "#f2503f"), (both(stroke(-17, -17, 17, 17, 12), stroke(-17, 17, 17, -17, 12)), "#ffffff")],
    "LovingFace": [(circle(0, 0, 44), "#ffc0d8"), (both(circle(-15, 9, 6), circle(15, 9, 6), smile), LINE)],
    "CrossFace": [(circle(0, 0, 44), "#ff7a66"), (both(circle(-15, 6, 6), circle(15, 6, 6), frown, stroke(-26, 25, -7, 16, 6), stroke(26, 25, 7, 16, 6)), LINE)],
    "PawSeal": [(circle(0, 0, 44), "#8a5cf0"), (both(oval(0, -13, 18, 14), pair(circle, 9, 17, 8), pair(circle, 23, 4, 7)), "#ffffff")],
    "Autograph": [(lines(1, (-42, -12), (-30, 22), (-24, -14), (-36, 0), (-10, 4), (-6, -12), (4, 6), (8, -12), (20, 16), (22, -12), (42, -4)), LINE)],
}.items()}

TREATMENTS = {
    "Diagnosis": [(box(0, 0, 80, 66, 12), "#2f4f8c"), (lines(7, (-32, -2), (-16, -2), (-7, 20), (6, -20), (15, -2), (32, -2)), "#7dff6a")],
    "Chew": [(cut(circle(0, 0, 38), circle(0, 0, 19)), "#58b9ff"), (both(pair(circle, 29, 0, 12), circle(0, 29, 12), circle(0, -29, 12)), *GOLD)],
    "Food": [(oval(0, 6, 28, 20), "#b0703c"), (polygon((-32, 2), (32, 2), (40, -26), (-40, -26), radius=3), "#ff6f8f")],
    "Listen": [(both(oval(0, 8, 42, 30), polygon((-24, -10), (-30, -40), (0, -16))), *WHITE), (both(circle(0, 8, 6), pair(circle, 19, 8, 6)), "#8c9cf5")],
    "Petting": [(box(0, -14, 70, 30, 3), *WHITE), (both(*(box(x, -16, 3, 26) for x in range(-24, 25, 12))), "#9aa9c7"), (box(0, 14, 82, 28, 12), "#ff6f9f")],
    "Play": [(both(oval(6, -16, 34, 22), circle(-10, 18, 19)), *GOLD), (oval(-33, 14, 10, 6), "#ff7a3c"), (circle(-14, 22, 4), LINE)],
    "Hypnosis": [(circle(0, 0, 42), "#ffc928"), (circle(0, 0, 32), "#ffffff"), (lines(6, (0, 22), (0, 0), (14, -8)), LINE)],
    "Report": [(box(0, -2, 64, 80, 7), "#c98d5a"), (box(0, -4, 50, 62, 2), "#ffffff"), (both(box(0, 36, 28, 12, 4), *(box(0, y, 34, 5) for y in (12, -3, -18))), "#9aa9c7")],
}
VERDICTS = {
    "Icon": [],
    "Passed": [(circle(22, -22, 26), LINE), (circle(22, -22, 22), "#62cf3a"), (lines(7, (11, -22), (19, -31), (33, -13)), "#ffffff")],
    "Failed": [(circle(22, -22, 26), LINE), (circle(22, -22, 22), "#f2503f"), (both(stroke(13, -31, 31, -13, 7), stroke(13, -13, 31, -31, 7)), "#ffffff")],
}
PICTURES |= {ROOT / "Content/RozizeVivuvedez/Icons" / (name + verdict + ".png"): layers + mark
             for name, layers in TREATMENTS.items() for verdict, mark in VERDICTS.items()
             if verdict != "Failed" or name not in ("Diagnosis", "Report")}

if __name__ == "__main__":
    for path, layers in PICTURES.items():
        if is_wanted(path.stem):
            draw(path, layers)
