"""The people of the mouth: teeth and bacteria.

Teeth stand on (0, 0), about 100 high; bacteria are round (0, 0), about 80 wide.
"""

import math

from cast.face import face
from colours import BERRY, LEAF, LEFT, ORANGE, PAPER, SUN, TEAL, UP, VIOLET
from draw import dark, flat, light, line, oval, points_on, put, shape, smooth, solid, star, tube

TOOTH = {
    "molar": "M0 -84C-12 -98 -46 -96 -46 -60C-46 -40 -36 -30 -33 -14C-31 -2 -16 0 -14 -14Q-11 -30 0 -30Q11 -30 14 -14C16 0 31 -2 33 -14C36 -30 46 -40 46 -60C46 -96 12 -98 0 -84z",
    "incisor": "M-32 -88Q0 -98 32 -88C40 -62 32 -44 27 -22C24 -4 10 0 0 0C-10 0 -24 -4 -27 -22C-32 -44 -40 -62 -32 -88z",
    "canine": "M0 -98C16 -90 36 -82 34 -58C32 -36 22 -4 0 0C-22 -4 -32 -36 -34 -58C-36 -82 -16 -90 0 -98z",
    "milk": "M0 -66C-10 -78 -38 -76 -38 -48C-38 -30 -30 -22 -27 -10C-25 0 -13 0 -11 -12Q-9 -22 0 -22Q9 -22 11 -12C13 0 25 0 27 -10C30 -22 38 -30 38 -48C38 -76 10 -78 0 -66z",
}


def tooth(kind="molar", feeling="happy", arms=(40, 40), state="clean", wear="", turn=0):
    """`state`: clean, shining, dirty, hole, foam. `wear`: cape, crown, bow, helmet."""

    d = TOOTH[kind]
    y = -46 if kind == "milk" else -58
    hands = ""
    for side, angle in ((-1, arms[0]), (1, arms[1])):
        a = math.radians(angle)
        x = side * 36
        hand = (x + side * 24 * math.sin(a), y + 14 + 24 * math.cos(a))
        hands += tube([(x - side * 6, y + 14), hand], 9, PAPER, 4)
    inside = ""
    if state == "dirty":
        inside = (
            flat(oval(-24, y - 22, 12, 8), "#e9cf8f")
            + flat(oval(28, y + 12, 11, 14), "#e9cf8f")
            + flat(oval(4, y - 32, 7, 5), "#d9b86a")
        )
    if state == "hole":
        inside = flat(oval(24, y - 20, 9), "#7a5a68") + flat(oval(-30, y + 14, 9, 12), "#e9cf8f")
    before = ""
    if state == "shining":
        before = (
            flat(star(40, y - 40, 14, 0.32, 4), SUN)
            + flat(star(-44, y - 14, 9, 0.32, 4), SUN)
            + flat(star(50, y + 8, 8, 0.32, 4), SUN)
        )
    if state == "foam":
        before = "".join(
            shape(oval(x, y + dy, r), "#e8f8ff", 3.5)
            for x, dy, r in ((-26, -34, 11), (-10, -42, 13), (10, -40, 12), (26, -32, 10))
        )
    behind = ""
    if wear == "cape":
        behind = solid(f"M-28 {y - 8}Q0 {y + 6} 28 {y - 8}L52 -8Q26 4 0 -8Q-26 4 -52 -8z", LEFT)
    if wear == "crown":
        before += put(solid("M-22 0L-26 -22L-12 -12L0 -28L12 -12L26 -22L22 0z", SUN, width=4), 0, y - 30)
    if wear == "bow":
        before += put(
            solid("M0 0Q-22 -18 -24 0Q-22 16 0 0Q22 -18 24 0Q22 16 0 0z", BERRY, width=4)
            + shape(oval(0, 0, 5), BERRY, 4),
            14,
            y - 32,
            turn=12,
        )
    if wear == "helmet":
        before += solid(f"M-42 {y - 14}C-42 {y - 56} 42 {y - 56} 42 {y - 14}Q0 {y - 26} -42 {y - 14}z", UP) + flat(
            star(0, y - 33, 9), PAPER
        )
    drawing = behind + hands + solid(d, PAPER, "#d3def5", (-6, -5), inside=inside) + face(0, y, 32, feeling) + before
    return put(drawing, turn=turn) if turn else drawing


def bacterium(kind=0, feeling=None, phase=0.0):
    """Six kinds; they would like to be wicked. `phase` (0 to 1) wobbles them."""

    wave = math.sin(2 * math.pi * phase)
    colour = (LEAF, VIOLET, ORANGE, TEAL, BERRY, "#b8d84a")[kind]
    feeling = feeling or ("grumpy", "cheeky", "laughing", "worried", "grumpy", "surprised")[kind]
    feelers, inside, size = "", "", 30
    if kind == 0:  # a ball with legs all round
        for x, y in points_on((0, 0), 42 + wave * 2, 10):
            feelers += tube([(x * 0.6, y * 0.6), (x, y)], 6, colour, 4)
        d = smooth(points_on((0, 0), 31, 8, squash=1 - wave * 0.06))
    elif kind == 1:  # a bean with horns
        feelers = tube([(-14, -26), (-20 - wave * 3, -44)], 7, colour, 4) + tube(
            [(14, -26), (20 + wave * 3, -44)], 7, colour, 4
        )
        d = smooth([(-30, -20), (0, -32), (30, -20), (36, 6), (26, 30), (8, 26), (-8, 34), (-28, 28), (-36, 4)])
    elif kind == 2:  # a spiky ball
        d = smooth(
            [
                p
                for i in range(9)
                for p in ((*list(points_on((0, 0), 42 + wave * 2, 9))[i], 0), list(points_on((0, 0), 27, 9, -70))[i])
            ]
        )
    elif kind == 3:  # a drop with a tail
        feelers = tube([(20, 20), (38, 26 + wave * 8), (46, 16 - wave * 8)], 7, colour, 4)
        d = smooth([(-4, -38), (20, -24), (32, 2), (20, 28), (-6, 32), (-30, 22), (-34, -6), (-20, -26)])
    elif kind == 4:  # three puffs
        d = smooth(points_on((0, 0), 33, 6, squash=0.95)) + ""
        feelers = "".join(
            solid(oval(x, y, 15 + wave), colour, width=4.5)
            for x, y in ((-28, -18), (28, -18), (-24, 22), (24, 22), (0, -32))
        )
    else:  # a jelly with feet
        feet = [(-24, 36 + wave * 3), (-12, 24), (0, 36 - wave * 3), (12, 24), (24, 36 + wave * 3)]
        d = smooth([(-30, -8), (-20, -30), (0, -36), (20, -30), (30, -8), (33, 20), *feet[::-1], (-33, 20)])
    inside = (
        flat(oval(-20, -18, 7, 5), light(colour, 0.5))
        + flat(oval(22, 16, 5), dark(colour, 0.25))
        + flat(oval(14, 22, 3), dark(colour, 0.25))
    )
    fangs = flat("M-6 15l3 7l3 -7z", PAPER) + flat("M6 15l-3 7l-3 -7z", PAPER) if feeling == "cheeky" else ""
    return (
        feelers
        + solid(d, colour, None, (-4, -5), inside=inside)
        + face(0, -2, size, feeling, cheek=dark(colour, 0.3))
        + fangs
    )


def burst(colour, step, steps=8):
    """What is left of a bacterium: a splash that spreads and thins."""
    t = (step + 1) / steps
    drops = ""
    for i, (x, y) in enumerate(points_on((0, 0), 14 + 34 * t, 9, -90 + 12 * t)):
        r = (9 if i % 2 else 6) * (1.15 - t)
        drops += shape(oval(x, y, max(r, 0.8)), colour if i % 3 else light(colour, 0.5), max(0.8, 4 * (1 - t)))
    ring = line(oval(0, 0, 8 + 30 * t), max(0.8, 8 * (1 - t)), light(colour, 0.4))
    return ring + drops


def bubble(x, y, r):
    return f'<g opacity=".9">{shape(oval(x, y, r), "#dff6ff", 3.5)}</g>' + flat(
        oval(x - r * 0.35, y - r * 0.35, r * 0.22), PAPER
    )
