"""Nubo as a pet: it hatches from an egg and grows in three forms.

Each form is made of separate parts, so that a program moves them: tail, wings, ears, arms and feet
lie behind the body, eyes and mouths on it. All lie in Nubo's own place (see `nubo.py`), so that all
clothes fit every form. The older it gets, the more it can show: stubs, then wings that flutter, then
proud ones.
"""

import math

from cast.face import eye, mouth
from cast.nubo import SHADE, puffs, tuft
from colours import BERRY, CHEEK, DOWN, LEFT, PAPER, RIGHT, SUN, UP, VIOLET
from draw import box, clipped, flat, line, numbers, oval, put, shape, smooth, solid, tube

SHELL = "M100 14C138 14 170 90 170 138C170 180 140 206 100 206C60 206 30 180 30 138C30 90 62 14 100 14z"
AGES = ("baby", "child", "grown")
EYES = {"baby": 1.35, "child": 1.15, "grown": 1}


def egg(stage):
    """A whole egg at 0; at 4 somebody looks out."""
    spots = "".join(
        flat(oval(x, y, r), c)
        for x, y, r, c in (
            (66, 92, 13, LEFT),
            (136, 84, 11, UP),
            (140, 142, 15, DOWN),
            (74, 164, 12, RIGHT),
            (104, 124, 9, VIOLET),
        )
    )
    shell = solid(SHELL, "#fff6e4", "#ead9bd", (-9, -9), 7, spots)
    cracks = (
        "M34 108L52 98L64 112L80 96",
        "M80 96L94 110L110 94L124 108",
        "M124 108L138 94L152 106L166 98M94 110L90 130",
        "M52 98L46 80M110 94L116 74L108 60M138 94L146 116",
    )
    if stage < 4:
        return shell + "".join(line(crack, 5.5) for crack in cracks[:stage])
    # The lid sits on a curious head.
    edge = "52 98L64 112L80 96L94 110L110 94L124 108L138 94L152 106"
    lower = clipped(f"M0 250V108H34L{edge}L166 98H200V250z", shell) + line(f"M33 108L{edge}L167 98", 6)
    lid = clipped(f"M0 0V108H34L{edge}L166 98H200V0z", shell) + line(f"M33 108L{edge}L167 98", 6)
    head = shape(oval(100, 100, 56, 44), PAPER) + eyes("open", 1.35)
    return put(head, 0, -18) + put(lid, 108, 52, turn=17, about=(100, 98)) + lower


def feather(length, width, turn, colour):
    """Grows from (0, 0) to the left, round at its end."""
    d = f"M8 {numbers(-width * 0.3)}C{numbers(-length * 0.3, -width * 1.1, -length, -width * 1.5, -length, 0)}C{numbers(-length, width * 1.5, -length * 0.3, width * 1.1)} 8 {numbers(width * 0.3)}z"
    tip = flat(oval(-length * 1.02, 0, length * 0.36, width * 1.6), colour)
    return put(solid(d, PAPER, SHADE, (-2, -3), 4.5, tip), turn=turn)


def wing(age):
    """The left one; it is fixed at (0, 0)."""
    fans = {
        "baby": ((30, 11, -14, RIGHT), (32, 12, 22, UP)),
        "child": ((42, 13, -18, RIGHT), (52, 14, 12, DOWN), (54, 14, 42, UP)),
        "grown": ((56, 16, -24, LEFT), (76, 17, 0, RIGHT), (90, 18, 25, DOWN), (94, 18, 50, UP)),
    }
    return "".join(feather(*each) for each in fans[age])


def ear(age):
    """The left one, upright on (0, 0)."""
    if age == "baby":
        return solid(oval(0, -8, 14), PAPER, SHADE) + flat(oval(0, -7, 6.5), BERRY, 0.8)
    if age == "child":
        d = "M-15 4Q-22 -26 -10 -42Q10 -32 17 4z"
        return solid(d, PAPER, SHADE) + flat("M-8 -4Q-13 -20 -8 -31Q4 -22 8 -4z", BERRY, 0.8)
    d = "M-17 6Q-34 -34 -18 -76Q-14 -80 -9 -74Q16 -38 19 6z"
    return solid(d, PAPER, SHADE) + flat("M-10 -4Q-21 -32 -13 -60Q6 -32 9 -4z", BERRY, 0.8)


def tail(age):
    """Grows from (0, 0) to the right."""
    if age == "baby":
        return solid(oval(14, -2, 14), PAPER, SHADE)
    if age == "child":
        return tube([(-14, 2), (12, 6), (30, -2), (34, -12)], 17, PAPER) + solid(
            smooth([(38, -42), (51, -24), (46, -8), (30, -6), (24, -22)]), UP, width=4.5
        )
    bristles = "".join(
        tube([(62, -22), (62 + x * 0.6, -38), (62 + x, -56 + abs(x) * 0.5)], 9, c, 4)
        for x, c in zip((-21, -7, 7, 21), (LEFT, UP, DOWN, RIGHT))
    )
    return (
        bristles
        + tube([(-14, 0), (20, 10), (52, 6), (62, -14)], 19, PAPER)
        + solid(box(47, -30, 30, 16, 7), SUN, width=4.5)
    )


def arm():
    """The left one hangs from (0, 0)."""
    return tube([(6, 0), (-7, 15), (-20, 28)], 15, PAPER)


def foot():
    return solid(oval(0, 6, 21, 12), PAPER, SHADE, (-2, -4))


def eyes(kind, size):
    return "".join(eye(kind, 100 + side * 25, 104, 6.75 * size, side < 0) for side in (-1, 1))


# How far each kind of part reaches from the point around which it turns, at any age.
REACH = {
    "wing-left": (-88, -80, 102, 117),
    "wing-right": (-14, -80, 102, 117),
    "ear-left": (-48, -73, 73, 89),
    "ear-right": (-25, -73, 73, 89),
    "arm-left": (-34, -14, 54, 56),
    "arm-right": (-20, -14, 54, 56),
    "foot-left": (-26, -7, 52, 34),
    "foot-right": (-26, -7, 52, 34),
    "tail": (-30, -63, 124, 90),
    "tuft": (-28, -37, 56, 53),
    "body": (-83, -174, 166, 175),
    "cheeks": (-46, -9, 92, 18),
    "blush": (-54, -12, 108, 24),
    "eyes": (-42, -14, 84, 28),
    "mouth": (-28, -12, 56, 45),
}


def parts(age):
    """Each with the point around which it turns."""
    size = EYES[age]
    bristles = {"baby": 2, "child": 3, "grown": 4}[age]
    ears = {"baby": (58, 62, -24), "child": (60, 58, -22), "grown": (60, 58, -20)}[age]
    found = {}
    for side, name in ((1, "left"), (-1, "right")):
        place = lambda x: 100 - side * (100 - x)  # noqa: E731
        mirror = dict(flip=side < 0)
        found[f"wing-{name}"] = (put(wing(age), place(42), 122, **mirror), (place(42), 122))
        found[f"ear-{name}"] = (
            put(put(ear(age), turn=ears[2]), place(ears[0]), ears[1], **mirror),
            (place(ears[0]), ears[1]),
        )
        found[f"arm-{name}"] = (put(arm(), place(38), 134, **mirror), (place(38), 134))
        found[f"foot-{name}"] = (put(foot(), place(70), 200), (place(70), 196))
    found["tail"] = (put(tail(age), 146, 182), (146, 182))
    found["tuft"] = (tuft(100, 48, 0, bristles), (100, 48))
    found["body"] = (solid(puffs(), PAPER, SHADE, (-7, -8)), (100, 205))
    found["cheeks"] = ("".join(flat(oval(x, 119, 7.75, 6), CHEEK, 0.85) for x in (64.5, 135.5)), (100, 119))
    found["blush"] = ("".join(flat(oval(x, 119, 14, 10), CHEEK) for x in (62, 138)), (100, 119))
    for name, kind in (("open", "open"), ("closed", "closed"), ("glad", "arches")):
        found[f"eyes-{name}"] = (eyes(kind, size), (100, 104))
    for name, kind in (
        ("smile", "smile"),
        ("open", "laugh"),
        ("chew", "teeth"),
        ("no", "wave"),
        ("sleep", "small_o"),
        ("sad", "frown"),
    ):
        wide = 13.5 * size * (1.35 if name == "open" else 1)
        found[f"mouth-{name}"] = (mouth(kind, 100, 117, wide), (100, 121))
    return found


ORDER = ("wing-left", "wing-right", "tail", "ear-left", "ear-right", "tuft", "arm-left", "arm-right", "foot-left",
         "foot-right", "body", "cheeks")  # fmt: skip


def form(age, eyes_="open", mouth_="smile", also=()):
    """The whole figure, for places where nothing moves."""
    found = parts(age)
    return "".join(found[name][0] for name in (*ORDER, *also, f"eyes-{eyes_}", f"mouth-{mouth_}"))


def stains():
    """Mud, to lie over the body; a program fades it."""
    spots = ((66, 148, 15, 10), (132, 160, 17, 12), (116, 78, 12, 9), (60, 92, 10, 8), (96, 182, 14, 9))
    return "".join(
        flat(
            smooth(
                [
                    (x + rx * (1, 0.72)[i % 2] * math.cos(i * 0.7), y + ry * (1, 0.7)[i % 2] * math.sin(i * 0.7))
                    for i in range(9)
                ]
            ),
            "#ffffff",
        )
        for x, y, rx, ry in spots
    )
