"""The map game: a ladybird walks over squared paper and draws a line behind it. It is seen from
above and looks up; the game turns it.
"""

import math
import random

from cast import animals, things, vehicles
from cast.face import face
from cast.scenery import cloud
from colours import BERRY, DOWN, LEAF, LEFT, ORANGE, PAPER, PLUM, RIGHT, SIDES, SUN, TEAL, UP
from draw import box, flat, line, mix, number, oval, picture, put, solid


def walker(i):
    legs = ""
    for side in (-1, 1):
        for k, y in enumerate((-12, 4, 18)):
            swing = 7 * math.sin(2 * math.pi * (i / 8 + k / 3 + (side > 0) / 2))
            legs += line(
                f"M{side * 20} {y}L{side * 36} {number(y - 4 + swing)}L{side * 40} {number(y - 10 + swing)}", 5
            )
    pencil = put(solid("M-6 0H6V24L0 34L-6 24z", SUN, None, (-2, 0), 4), 0, 26)
    return pencil + legs + put(animals.ladybird(LEFT), scale=1.05, turn=2 * math.sin(2 * math.pi * i / 8))


def paper(width, height):
    text = flat(box(0, 0, width, height), "#fffaf0")
    lines = "".join(f"M{x} 0V{height}" for x in range(60, width, 60)) + "".join(
        f"M0 {y}H{width}" for y in range(60, height, 60)
    )
    text += line(lines, 2.5, "#dcecf5")
    dice = random.Random(3)
    doodles = (
        "M-40 20q40 -70 80 0M-20 20v-14M20 20v-14",
        "M0 -40l12 26h28l-22 18l9 28l-27 -17l-27 17l9 -28l-22 -18h28z",
        "M-40 0a20 20 0 0 1 40 -6a16 16 0 0 1 34 12h-70z",
        "M0 36q-44 -34 -30 -58q16 -16 30 6q14 -22 30 -6q14 24 -30 58z",
    )
    for i in range(width * height // 160000):
        edge = dice.random() < 0.5
        x = dice.uniform(0.03, 0.97) * width
        y = (
            dice.choice((dice.uniform(0.03, 0.14), dice.uniform(0.86, 0.97))) * height
            if edge
            else dice.uniform(0.03, 0.97) * height
        )
        text += put(
            line(doodles[i % 4], 7, mix(dice.choice((UP, LEFT, DOWN, RIGHT)), "#fffaf0", 0.72)),
            round(x),
            round(y),
            turn=round(dice.uniform(-20, 20)),
        )
    # Where the flowers grow.
    for rise, colour in ((190, "#dff3cf"), (120, "#c3e8ae")):
        hill = f"M0 {height - rise + 40}Q{width * 0.25} {height - rise - 40} {width * 0.5} {height - rise + 10}T{width} {height - rise}"
        text += flat(f"{hill}V{height}H0z", colour)
    return text


def flower(side, i):
    """Grows from a sprout while its side is brushed; in the end it smiles."""
    share = i / 7
    height = 36 + 128 * share
    leaf = solid("M0 0Q-16 -34 -46 -30Q-40 -2 0 0z", LEAF, None, (-3, -4), 5)
    text = line(f"M0 0V{-height:.0f}", 17) + line(f"M0 0V{-height:.0f}", 8, LEAF)
    text += put(leaf, 0, -8, 0.6 + 0.4 * share) + put(leaf, 0, -18 - 20 * share, 0.6 + 0.4 * share, flip=True)
    size = 0.2 + 0.8 * max(0, share - 0.15) / 0.85
    petal = solid("M0 0C-24 -22 -20 -56 0 -58C20 -56 24 -22 0 0z", SIDES[side], None, (-4, -4), 5)
    bloom = "".join(put(petal, turn=45 * k) for k in range(8)) + solid(oval(0, 0, 27), SUN, None, (-4, -4), 5)
    if i > 2:
        bloom += face(0, -3, 25, "sleeping" if i < 5 else "happy" if i < 7 else "laughing")
    return text + put(bloom if i else "", 0, -height, size)


def visitors(i):
    """Who comes along after a while, with wings that beat."""
    beat = 0.62 + 0.38 * math.cos(2 * math.pi * i / 4)
    return (
        animals.butterfly(BERRY, SUN, beat),
        animals.bee(16 * math.cos(2 * math.pi * i / 4)),
        animals.butterfly(PLUM, TEAL, beat),
    )


def rainbow():
    """Comes up behind the finished drawing, in the colours of the sides; it ends in clouds."""
    arcs = "".join(
        line(f"M{500 - radius} 500a{radius} {radius} 0 0 1 {2 * radius} 0", 48, mix(SIDES[side], PAPER, 0.5))
        for side, radius in zip(("left", "right", "down", "up"), (416, 370, 324, 278))
    )
    return arcs + "".join(cloud(flat, x, 560, 250, "#dcecf5") for x in (150, 850))


def stamps():
    """Little pictures that come up where a line has closed a field."""
    return (
        things.apple(),
        put(things.kite(), 0, -4, 0.85),
        put(things.cake(), 0, 38, 0.62),
        things.ball(),
        put(things.present(), 0, 40, 0.9),
        put(things.planet(40, TEAL, SUN, "happy"), scale=0.75),
        animals.fish(ORANGE, SUN),
        put(vehicles.rocket(), 0, -8, 0.55),
    )


def pictures():
    found = {f"map/walk-{i}": picture(110, 130, walker(i), view=(-55, -55, 110, 130)) for i in range(8)}
    for i, drawing in enumerate(stamps()):
        found[f"map/stamp-{i}"] = picture(120, 120, drawing, view=(-60, -60, 120, 120))
    for side in SIDES:
        for i in range(8):
            found[f"map/{side}-flower-{i}"] = picture(140, 240, flower(side, i), view=(-70, -232, 140, 240))
    for frame in range(4):
        for i, drawing in enumerate(visitors(frame)):
            found[f"map/visitor-{i}-{frame}"] = picture(130, 150, drawing, view=(-65, -85, 130, 150))
    found["map/rainbow"] = picture(1000, 600, rainbow())
    found["map/node"] = picture(40, 40, flat(oval(20, 20, 19), PAPER))
    found["grounds/map"] = picture(1440, 1920, paper(1440, 1920))
    found["grounds/map-wide"] = picture(2340, 1080, paper(2340, 1080))
    return found
