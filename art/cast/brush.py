"""Toothbrushes of every family, upright, 60 x 260 units, the handle's end at the bottom.

`FAMILIES` names them as the app does. A brush is seen from the front (bristles towards
us) or from the side (bristles to the left).
"""

from colours import BLUE, LEAF, LEFT, PAPER, SKY, STEEL, STONE, SUN, TEAL, UP, VIOLET
from draw import box, dark, flat, light, line, oval, shape, solid, star

# name: kind, body, second colour. A "sleeve" is a sensor that a manual brush is put into.
FAMILIES = {
    "petrel": ("sleeve", UP, SUN),
    "egret": ("sleeve", LEAF, LEFT),
    "ibis": ("sleeve", VIOLET, SUN),
    "kestrel": ("kids", TEAL, SUN),
    "curlew": ("kids", LEFT, UP),
    "dunlin": ("kids", BLUE, LEAF),
    "plover": ("slim", PAPER, UP),
    "avocet": ("slim", "#5f6fb8", PAPER),
    "shrike": ("slim", "#3d4a78", TEAL),
    "gannet": ("manual", PAPER, TEAL),
}
WIDTH, HEIGHT = 60, 260


def bristles(side, tint):
    if side:
        return "".join(shape(box(3, 14 + i * 11, 19, 11, 3), PAPER if i % 2 else tint, 4) for i in range(4))
    rows = "".join(
        flat(oval(30 + x * 8, 18 + y * 9, 3.2), PAPER if (x + y) % 2 else tint) for x in (-1, 0, 1) for y in range(5)
    )
    return rows


def top(side, colour, tint, low=118, back=False):
    """Head and neck."""
    if side:
        return bristles(True, tint) + solid(
            f"M22 14Q22 6 30 6Q37 6 37 14V72Q40 92 38 {low}H24Q23 92 25 72V58H22z", colour, None, (-3, -2)
        )
    return (
        solid(
            f"M30 4Q46 4 46 20V46Q46 60 37 64Q40 92 37 {low}H23Q20 92 23 64Q14 60 14 46V20Q14 4 30 4z",
            colour,
            None,
            (-4, -2),
        )
        + (flat(box(24, 14, 12, 34, 6), light(colour, 0.5)) if back else "")
        + ("" if back else flat(box(18, 9, 24, 48, 11), dark(colour, 0.25)) + bristles(False, tint))
    )


def brush(family, side=False, glow=None, back=False):
    """`back` shows it without its bristles. `glow` is the colour of the lamp, none when it is off."""
    kind, body, second = FAMILIES[family]
    lamp = glow or light(body, 0.6)
    if kind == "sleeve":
        stick = top(side, second, light(second, 0.5), 140, back)
        sleeve = solid("M14 122Q14 112 24 112H36Q46 112 46 122V226Q46 254 30 254Q14 254 14 226z", body, None, (-5, -4))
        return (
            stick
            + sleeve
            + shape(box(11, 116, 38, 16, 8), light(body, 0.5))
            + flat(oval(30, 158, 7), lamp)
            + flat(star(30, 205, 10), light(body, 0.5))
        )
    if kind == "kids":
        head = top(side, PAPER, light(second, 0.2), 122, back)
        handle = solid(
            "M17 112Q30 104 43 112Q50 130 48 160Q46 190 50 222Q52 254 30 254Q8 254 10 222Q14 190 12 160Q10 130 17 112z",
            body,
            None,
            (-6, -4),
            inside=flat("M0 214Q30 196 60 214V260H0z", second),
        )
        return (
            head
            + handle
            + line("M16 122Q30 114 44 122", 4)
            + shape(oval(30, 150, 10), light(second, 0.3), 4)
            + line("M26 150h8", 4)
            + flat(oval(30, 176, 4), lamp)
        )
    if kind == "slim":
        head = top(side, PAPER, light(second, 0.2), 122, back)
        handle = solid("M20 114Q30 108 40 114L45 140V226Q45 254 30 254Q15 254 15 226V140z", body, None, (-5, -3))
        return (
            head
            + handle
            + flat(box(19, 124, 22, 5, 2.5), second)
            + shape(box(23, 142, 14, 26, 7), light(body, 0.4), 4)
            + "".join(flat(oval(30, 182 + i * 10, 2.6), lamp if i == 0 else STONE) for i in range(3))
        )
    stick = top(side, body, light(second, 0.4), 150, back)
    handle = solid(
        "M21 124Q30 118 39 124Q46 160 43 196Q42 214 42 232Q42 254 30 254Q18 254 18 232Q18 214 17 196Q14 160 21 124z",
        body,
        None,
        (-4, -3),
        inside=flat(box(0, 206, 60, 60), second),
    )
    return stick + handle + flat(oval(30, 222, 5), glow or SKY) + flat(box(25, 142, 10, 40, 5), second)


def in_hand(colour=UP, second=PAPER):
    """A small brush, held at (0, 0), its bristles to the left."""
    bristles_ = "".join(shape(box(-14, -62 + i * 6, 11, 6, 1.5), PAPER, 3) for i in range(3))
    return (
        bristles_
        + solid(
            "M-4 -64Q-4 -67 0 -67Q5 -67 5 -61V-32Q8 -28 8 -20V10Q8 18 1 18Q-6 18 -6 10V-20Q-6 -28 -3 -32z",
            colour,
            None,
            (-2, -2),
            4,
        )
        + flat(box(-1, -18, 4, 12, 2), second)
    )


def charger():
    return (
        solid("M8 34Q8 18 24 18H56Q72 18 72 34V40Q72 48 64 48H16Q8 48 8 40z", PAPER)
        + shape(box(30, 8, 20, 14, 5), STEEL)
        + flat(oval(62, 34, 4), LEAF)
        + line("M72 38Q88 38 90 50", 5)
    )


def paste(colour=LEFT):
    """A tube of toothpaste, 60 x 130."""
    return (
        solid(
            "M8 120L14 34Q14 28 20 28H40Q46 28 46 34L52 120Q52 124 48 124H12Q8 124 8 120z",
            PAPER,
            None,
            (-4, -3),
            inside=flat("M0 60Q30 46 60 60V96Q30 110 0 96z", colour),
        )
        + shape(box(18, 10, 24, 19, 5), colour)
        + line("M8 114H52", 4)
        + flat(star(30, 77, 11), PAPER)
    )


def beaker(colour=TEAL):
    return (
        solid("M8 8H72L64 84Q63 92 55 92H25Q17 92 16 84z", colour, None, (-5, -3))
        + flat(oval(40, 50, 14), light(colour, 0.6))
        + line("M34 48v2M46 48v2", 5)
        + line("M36 56q4 4 8 0", 3)
    )


def glowing(family, mode_colour):
    waves = line("M4 16Q-8 36 4 56M56 16Q68 36 56 56", 5, mode_colour)
    return waves + brush(family, glow=mode_colour)
