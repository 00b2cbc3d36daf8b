"""Landscapes: hills, trees, houses, clouds.

Everything is drawn through a `Layer`, which knows how far away it is: what is near has
the outline, what is far is flat and takes on the colour of the air.
"""

import math
import random

from colours import BERRY, EARTH, GOLD, LEAF, LEFT, ORANGE, PAPER, PLUM, STONE, SUN, UP, WOOD
from draw import box, dark, fade, flat, light, line, mix, number, numbers, oval, polygon, put, smooth, solid, star


class Layer:
    def __init__(self, air="#ffffff", share=0.0, edge=0):
        self.air, self.share, self.edge = air, share, edge

    def colour(self, colour):
        return mix(colour, self.air, self.share)

    def __call__(self, d, colour, shift=(-5, -6)):
        colour = self.colour(colour)
        if self.edge:
            return solid(d, colour, None, shift, self.edge)
        return flat(d, colour)

    def detail(self, d, colour, opacity=1):
        return flat(d, self.colour(colour), opacity)


NEAR = Layer(edge=5)


def sky(width, height, top, bottom, name="sky"):
    return (
        f'<linearGradient id="{name}" x2="0" y2="1"><stop stop-color="{top}"/>'
        f'<stop offset="1" stop-color="{bottom}"/></linearGradient>'
        f'<path d="{box(0, 0, width, height)}" fill="url(#{name})" stroke="none"/>'
    )


def ridge(width, height, base, rise, waves, phase=0.0, left=0):
    """The edge of a range of hills that repeats after `width`, filled to the ground."""
    count = waves * 4
    points = []
    for i in range(-1, count + 2):
        turn = 2 * math.pi * i / count
        y = base - rise * (0.6 * math.sin(turn * waves + phase) + 0.4 * math.sin(turn * (waves + 1) + phase * 2.3))
        points.append((left + width * i / count, y))
    return smooth(points, closed=False) + f"V{number(height)}H{number(points[0][0])}z"


def height_of(width, base, rise, waves, phase, x):
    """The height of a `ridge` at x, to stand things on it."""
    turn = 2 * math.pi * x / width
    return base - rise * (0.6 * math.sin(turn * waves + phase) + 0.4 * math.sin(turn * (waves + 1) + phase * 2.3))


def cloud(pen, x, y, size, colour=PAPER):
    s = size / 100
    d = (
        f"M{numbers(x - 42 * s, y)}a{numbers(17 * s, 17 * s)} 0 0 1 {numbers(3 * s, -33 * s)}"
        f"a{numbers(24 * s, 24 * s)} 0 0 1 {numbers(43 * s, -12 * s)}a{numbers(18 * s, 18 * s)} 0 0 1 {numbers(28 * s, 13 * s)}"
        f"a{numbers(16 * s, 16 * s)} 0 0 1 {numbers(6 * s, 32 * s)}z"
    )
    return pen(d, colour)


def tree(pen, x, y, size, colour=LEAF, trunk=WOOD, fruit=None):
    """A round tree, `size` high, standing on (x, y)."""
    s = size / 100
    crown = f"M{numbers(x - 22 * s, y - 34 * s)}" + "".join(
        f"a{numbers(r * s, r * s)} 0 0 1 {numbers(dx * s, dy * s)}"
        for r, dx, dy in ((17, -8, -30), (22, 22, -31), (21, 28, 7), (19, 10, 32), (18, -19, 22), (24, -33, 0))
    )
    stem = f"M{numbers(x - 7 * s, y)}L{numbers(x - 5 * s, y - 50 * s)}h{number(10 * s)}L{numbers(x + 7 * s, y)}z"
    text = pen(stem, trunk) + pen(crown + "z", colour, (-8 * s, -8 * s))
    text += pen.detail(oval(x - 12 * s, y - 78 * s, 9 * s, 7 * s), light(colour, 0.35))
    if fruit:
        for fx, fy in ((-16, -58), (4, -72), (16, -52), (-2, -47)):
            text += pen.detail(oval(x + fx * s, y + fy * s, 4.5 * s), fruit)
    return text


def fir(pen, x, y, size, colour="#3fb88f", snow=False):
    s = size / 100
    text = pen(box(x - 6 * s, y - 18 * s, 12 * s, 18 * s), WOOD)
    for i, (top, half) in enumerate(((-58, 32), (-80, 25), (-100, 17))):
        bottom = top + 42
        d = (
            f"M{numbers(x, y + top * s)}L{numbers(x + half * s, y + bottom * s)}"
            f"Q{numbers(x, y + (bottom + 7) * s, x - half * s, y + bottom * s)}z"
        )
        text += pen(d, colour, (-6 * s, -3 * s))
        if snow:
            cap = 12 if i < 2 else 15
            w = half * cap / 42 + 3
            text += pen.detail(
                f"M{numbers(x, y + top * s)}L{numbers(x + w * s, y + (top + cap) * s)}"
                f"q{numbers(-w * s * 0.5, 4 * s, -w * s, -2 * s)}t{numbers(-w * s, 2 * s)}z",
                PAPER,
            )
    return text


def bush(pen, x, y, size, colour=LEAF):
    s = size / 100
    d = (
        f"M{numbers(x - 46 * s, y)}a{numbers(20 * s, 20 * s)} 0 0 1 {numbers(12 * s, -34 * s)}"
        f"a{numbers(26 * s, 26 * s)} 0 0 1 {numbers(46 * s, -6 * s)}a{numbers(21 * s, 21 * s)} 0 0 1 {numbers(34 * s, 40 * s)}z"
    )
    return pen(d, colour)


def flower(pen, x, y, size, colour=BERRY, middle=SUN):
    s = size / 100
    stem = pen.detail(box(x - 3 * s, y - 55 * s, 6 * s, 55 * s), dark(LEAF, 0.1))
    leaf = pen.detail(
        f"M{numbers(x, y - 8 * s)}q{numbers(26 * s, -4 * s, 28 * s, -24 * s)}q{numbers(-26 * s, 0, -28 * s, 24 * s)}z",
        LEAF,
    )
    petals = ""
    for i in range(5):
        a = math.radians(72 * i - 90)
        petals += pen.detail(oval(x + 17 * s * math.cos(a), y - 70 * s + 17 * s * math.sin(a), 13 * s), colour)
    return stem + leaf + petals + pen.detail(oval(x, y - 70 * s, 10 * s), middle)


def mushroom(pen, x, y, size, colour=LEFT):
    s = size / 100
    stem = f"M{numbers(x - 15 * s, y)}Q{numbers(x - 9 * s, y - 30 * s, x - 12 * s, y - 50 * s)}H{number(x + 12 * s)}Q{numbers(x + 9 * s, y - 30 * s, x + 15 * s, y)}z"
    cap = f"M{numbers(x - 46 * s, y - 46 * s)}Q{numbers(x - 40 * s, y - 98 * s, x, y - 98 * s)}Q{numbers(x + 40 * s, y - 98 * s, x + 46 * s, y - 46 * s)}Q{numbers(x, y - 34 * s, x - 46 * s, y - 46 * s)}z"
    dots = "".join(
        pen.detail(oval(x + dx * s, y + dy * s, r * s), PAPER)
        for dx, dy, r in ((-20, -60, 7), (6, -76, 9), (26, -56, 6))
    )
    return pen(stem, "#fff3df") + pen(cap, colour) + dots


def house(pen, x, y, size, wall="#fff0d2", roof=LEFT, door=UP, lit=SUN, snow=False):
    s = size / 100
    text = pen(box(x + 16 * s, y - 92 * s, 11 * s, 30 * s), STONE)
    text += pen(box(x - 34 * s, y - 55 * s, 68 * s, 55 * s, 3 * s), wall)
    text += pen(
        f"M{numbers(x - 46 * s, y - 50 * s)}L{numbers(x - 4 * s, y - 94 * s)}Q{numbers(x, y - 98 * s, x + 4 * s, y - 94 * s)}L{numbers(x + 46 * s, y - 50 * s)}Q{numbers(x, y - 44 * s, x - 46 * s, y - 50 * s)}z",
        PAPER if snow else roof,
    )
    text += pen(
        f"M{numbers(x - 8 * s, y)}V{number(y - 26 * s)}a{numbers(9 * s, 9 * s)} 0 0 1 {numbers(18 * s, 0)}V{number(y)}z",
        door,
    )
    text += pen(box(x - 27 * s, y - 38 * s, 13 * s, 15 * s, 3 * s), lit) + pen(
        box(x + 15 * s, y - 38 * s, 13 * s, 15 * s, 3 * s), lit
    )
    return text


def mountain(pen, x, y, size, colour="#8fa8d8", snow=True):
    s = size / 100
    text = pen(
        f"M{numbers(x - 62 * s, y)}L{numbers(x - 6 * s, y - 96 * s)}Q{numbers(x, y - 104 * s, x + 6 * s, y - 96 * s)}L{numbers(x + 62 * s, y)}z",
        colour,
    )
    if snow:
        text += pen.detail(
            f"M{numbers(x - 24 * s, y - 65 * s)}L{numbers(x - 6 * s, y - 96 * s)}Q{numbers(x, y - 104 * s, x + 6 * s, y - 96 * s)}L{numbers(x + 24 * s, y - 65 * s)}l{numbers(-12 * s, 7 * s)}l{numbers(-11 * s, -9 * s)}l{numbers(-12 * s, 10 * s)}z",
            PAPER,
        )
    return text


def palm(pen, x, y, size, colour=LEAF):
    s = size / 100
    text = pen(
        f"M{numbers(x - 6 * s, y)}Q{numbers(x + 4 * s, y - 40 * s, x - 2 * s, y - 78 * s)}h{number(8 * s)}Q{numbers(x + 14 * s, y - 40 * s, x + 7 * s, y)}z",
        WOOD,
    )
    for turn in (-150, -30, -110, -70, 10, 170):
        leaf = f"M0 0Q{numbers(22 * s, -16 * s, 46 * s, 4 * s)}Q{numbers(22 * s, 4 * s, 0, 0)}z"
        text += put(pen(leaf, colour), x + 2 * s, y - 79 * s, turn=turn)
    return text


def fence(pen, x, y, width, height=40, colour=PAPER):
    posts = "".join(
        pen(polygon([(px, y), (px, y - height), (px + 7, y - height - 9), (px + 14, y - height), (px + 14, y)]), colour)
        for px in range(int(x), int(x + width), 30)
    )
    return pen(box(x - 8, y - height * 0.75, width + 10, 8), colour) + posts


def stars(width, height, count, seed, colour="#fff6c9"):
    dice = random.Random(seed)
    text = ""
    for _ in range(count):
        x, y, r = dice.uniform(0, width), dice.uniform(0, height), dice.uniform(2, 6)
        text += flat(
            star(x, y, r * 1.8, 0.4, 4) if r > 4.5 else oval(x, y, r * 0.7), colour, round(dice.uniform(0.5, 1), 1)
        )
    return text


def sun(x, y, radius, colour="#ffe27a"):
    return (
        fade(flat(oval(x, y, radius * 1.7), colour), 0.25)
        + fade(flat(oval(x, y, radius * 1.32), colour), 0.4)
        + flat(oval(x, y, radius), colour)
    )


def moon(x, y, radius, colour="#fff1b8"):
    d = f"M{numbers(x + radius * 0.3, y - radius)}A{numbers(radius, radius)} 0 1 0 {numbers(x + radius, y + radius * 0.3)}A{numbers(radius * 0.8, radius * 0.8)} 0 0 1 {numbers(x + radius * 0.3, y - radius)}z"
    return fade(flat(oval(x, y, radius * 1.6), colour), 0.12) + flat(d, colour)


def snowflakes(width, height, count, seed):
    dice = random.Random(seed)
    return "".join(
        flat(
            oval(dice.uniform(0, width), dice.uniform(0, height), dice.uniform(4, 11)),
            PAPER,
            round(dice.uniform(0.5, 0.95), 1),
        )
        for _ in range(count)
    )


def balloon(pen, x, y, size, colours=(LEFT, PAPER, UP)):
    """A hot-air balloon."""
    s = size / 100
    ropes = f"M{numbers(x - 8 * s, y - 14 * s)}L{numbers(x - 12 * s, y - 28 * s)}M{numbers(x + 8 * s, y - 14 * s)}L{numbers(x + 12 * s, y - 28 * s)}"
    text = line(ropes, max(3, pen.edge * 0.7), None if pen.edge else pen.colour(WOOD))
    text += pen(box(x - 9 * s, y - 16 * s, 18 * s, 14 * s, 4 * s), WOOD)
    text += pen(
        f"M{numbers(x - 12 * s, y - 26 * s)}Q{numbers(x - 34 * s, y - 50 * s, x - 34 * s, y - 66 * s)}a{numbers(34 * s, 34 * s)} 0 0 1 {numbers(68 * s, 0)}Q{numbers(x + 34 * s, y - 50 * s, x + 12 * s, y - 26 * s)}z",
        colours[0],
    )
    text += pen.detail(
        f"M{numbers(x - 6 * s, y - 27 * s)}Q{numbers(x - 28 * s, y - 66 * s, x, y - 98 * s)}Q{numbers(x + 28 * s, y - 66 * s, x + 6 * s, y - 27 * s)}z",
        colours[1],
    )
    text += pen.detail(
        f"M{numbers(x - 2 * s, y - 27 * s)}Q{numbers(x - 11 * s, y - 66 * s, x, y - 96 * s)}Q{numbers(x + 11 * s, y - 66 * s, x + 2 * s, y - 27 * s)}z",
        colours[2],
    )
    return text


def tulip(pen, x, y, size, colour=LEFT):
    s = size / 100
    return pen.detail(box(x - 3 * s, y - 60 * s, 6 * s, 60 * s), dark(LEAF, 0.1)) + pen.detail(
        f"M{numbers(x - 18 * s, y - 96 * s)}l{numbers(10 * s, 12 * s)}l{numbers(8 * s, -15 * s)}l{numbers(8 * s, 15 * s)}l{numbers(10 * s, -12 * s)}Q{numbers(x + 20 * s, y - 54 * s, x, y - 54 * s)}Q{numbers(x - 20 * s, y - 54 * s, x - 18 * s, y - 96 * s)}z",
        colour,
    )


AUTUMN = (ORANGE, GOLD, "#f07d52", EARTH)
SPRING = ("#a5e38b", "#ffb8cb", LEAF, PLUM)
