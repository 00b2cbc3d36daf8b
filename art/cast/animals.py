"""Animals. Most sit on (0, 0), about 130 high: a head with ears, a muzzle and marks on a
round body. Some (fish, bee, snail…) are drawn in their own way.
"""

import math

from cast.face import face
from colours import BERRY, BLUE, CHEEK, INK, LEAF, LEFT, MOUTH, ORANGE, PAPER, PLUM, SUN, TEAL, UP, VIOLET
from draw import box, clipped, dark, flat, light, line, mix, oval, points_on, put, shape, smooth, solid, tube

# kind: fur, belly and muzzle, ears, tail, marks
SITTING = {
    "cat": ("#ffb054", "#fff1dc", "pointed", "long", "stripes"),
    "dog": ("#c98f5f", "#fff1dc", "hanging", "short", "patch"),
    "rabbit": ("#e9dff5", "#ffffff", "long", "puff", ""),
    "bear": ("#b97f55", "#f2d9bb", "round", "puff", ""),
    "fox": ("#f4824a", "#fff6ec", "pointed", "bushy", "cheeks"),
    "panda": ("#ffffff", "#ffffff", "dark", "puff", "eyes"),
    "lion": ("#ffcf6b", "#fff1dc", "round", "tuft", "mane"),
    "mouse": ("#b9c4d6", "#f7e3e8", "big", "thin", ""),
    "pig": ("#ffb3c1", "#ffd3db", "folded", "curl", "snout"),
    "monkey": ("#a8704c", "#ffdfc0", "sides", "long", ""),
    "hippo": ("#a9a5e0", "#d5d2f5", "tiny", "short", "teeth"),
    "tiger": ("#ffa04d", "#fff6ec", "round", "long", "stripes"),
    "dragon": ("#7ad67a", "#fff2b8", "horns", "spiky", "spikes"),
    "unicorn": ("#ffffff", "#fbeaf7", "pointed", "mane", "horn"),
    "elephant": ("#a8bdd6", "#c9d7e8", "fans", "thin", "trunk"),
    "koala": ("#b3bccb", "#eef1f6", "fluffy", "", "nose"),
}


def ears(kind, fur, inner):
    d = {
        "pointed": "M-36 -14L-36 -44Q-34 -52 -27 -46L-8 -30z",
        "round": oval(-28, -30, 13),
        "dark": oval(-28, -30, 13),
        "big": oval(-34, -28, 20),
        "sides": oval(-42, 0, 13),
        "tiny": oval(-24, -34, 9),
        "long": "M-26 -24Q-40 -72 -26 -80Q-10 -82 -8 -30z",
        "hanging": "M-28 -30Q-54 -30 -52 6Q-48 20 -38 14Q-32 0 -22 -20z",
        "folded": "M-34 -14L-40 -40Q-24 -44 -10 -30z",
        "horns": "M-24 -26Q-34 -40 -28 -52Q-14 -46 -12 -32z",
        "fans": "M-26 -26Q-70 -44 -72 -8Q-70 26 -34 20z",
        "fluffy": "M-30 -6Q-52 -2 -52 -18Q-64 -28 -50 -38Q-44 -52 -30 -44Q-14 -44 -14 -30z",
    }[kind]
    colour = {"dark": INK, "horns": SUN}.get(kind, fur)
    one = solid(d, colour, None, (-3, -3))
    if kind in ("pointed", "round", "big", "long", "sides", "fans", "fluffy"):
        middle = {
            "pointed": (-28, -32),
            "round": (-28, -30),
            "big": (-34, -28),
            "long": (-22, -56),
            "sides": (-42, 0),
            "fans": (-52, -8),
            "fluffy": (-40, -26),
        }[kind]
        size = {"long": (5, 15), "big": (11, 11), "fans": (11, 15), "pointed": (4, 6)}.get(kind, (6, 6))
        one += flat(oval(*middle, *size), inner)
    return one + put(one, flip=True)


def tail(kind, fur, belly, wag=0):
    x = 34 + wag
    if kind == "long":
        return tube([(26, -12), (52, -14), (x + 24, -44), (x + 14, -58)], 11, fur)
    if kind == "thin":
        return tube([(26, -12), (52, -10), (x + 24, -32)], 5, fur, 4)
    if kind == "tuft":
        return tube([(26, -12), (52, -14), (x + 22, -40)], 6, fur) + solid(oval(x + 22, -46, 10, 12), "#c97a3c")
    if kind == "bushy":
        return solid(
            f"M22 -6Q64 -2 {x + 36} -46Q{x + 26} -74 {x + 10} -58Q{x + 4} -30 18 -24z",
            fur,
            inside=flat(f"M{x + 2} -50L{x + 40} -36V-80H{x}z", belly),
        )
    if kind == "spiky":
        return solid(f"M20 -4Q60 2 {x + 38} -34Q{x + 14} -22 18 -28z", fur)
    if kind == "mane":
        return solid(
            f"M22 -8Q60 -2 {x + 30} -34Q{x + 30} -60 {x + 6} -46Q{x + 4} -26 18 -24z",
            PLUM,
            inside=line(f"M26 -14Q56 -16 {x + 20} -44", 5, BERRY),
        )
    if kind == "curl":
        return line("M30 -22q14 2 14 -8t-10 -4t8 10", 9) + line("M30 -22q14 2 14 -8t-10 -4t8 10", 3, fur)
    if kind in ("puff", "short"):
        return solid(oval(34, -16, 12 if kind == "puff" else 8), fur)
    return ""


def head(kind, feeling="happy", look=0):
    """Round (0, 0), about 86 wide."""
    fur, belly, ear, _, marks = SITTING[kind]
    behind = ""
    if marks == "mane":
        behind = solid(
            smooth([p for a, b in zip(points_on((0, 0), 58, 12), points_on((0, 0), 48, 12, -75)) for p in (a, b)]),
            "#e58a3c",
        )
    if marks == "horn":
        behind = solid(
            "M16 -44Q54 -44 50 -4Q54 22 38 34Q40 0 8 -26z", PLUM, inside=line("M20 -38Q48 -30 42 26", 7, BERRY)
        )
    inside = ""
    if marks == "stripes":
        inside = "".join(
            flat(d, dark(fur, 0.4))
            for d in (
                "M-5 -44h10l-5 20z",
                "M-22 -44h8l2 14z",
                "M22 -44h-8l-2 14z",
                "M-48 2l16 4l-16 5z",
                "M48 2l-16 4l16 5z",
            )
        )
    if marks == "patch":
        inside = flat(oval(18, -8, 17, 19), dark(fur, 0.25))
    if marks == "cheeks":
        inside = flat("M-50 2Q-24 -2 0 18Q24 -2 50 2V50H-50z", belly)
    if marks == "eyes":
        inside = flat(oval(-18, -3, 13, 15), "#5a6079") + flat(oval(18, -3, 13, 15), "#5a6079")
    if marks == "teeth":
        inside = flat(oval(0, 24, 46, 24), belly)
    muzzle = flat(oval(0, 15, 19, 14), belly) if marks not in ("snout", "trunk", "cheeks", "teeth") else ""
    skull = solid(
        "M-43 2C-44 -26 -24 -38 0 -38C24 -38 44 -26 43 2C42 28 22 38 0 38C-22 38 -42 28 -43 2z",
        fur,
        None,
        (-5, -5),
        inside=inside + muzzle,
    )
    text = behind + ears(ear, fur, mix(fur, CHEEK, 0.5)) + skull
    text += face(0, -3, 36, feeling, look=look)
    nose = {
        "fox": INK,
        "cat": "#e8687c",
        "koala": "#4a5270",
        "dog": INK,
        "bear": "#5a3d2c",
        "panda": INK,
        "lion": "#a85a34",
    }.get(kind, "#e8687c")
    if marks == "snout":
        text += (
            solid(oval(0, 6, 14, 10), dark(fur, 0.1), width=4)
            + flat(oval(-5, 6, 2.4, 3.6), INK)
            + flat(oval(5, 6, 2.4, 3.6), INK)
        )
        text += ""
    elif marks == "trunk":
        text += tube([(0, 2), (-2, 22), (-14, 34), (-24, 26)], 14, fur)
    elif marks == "nose":
        text += solid(oval(0, 1, 8, 11), nose, width=4)
    elif marks == "teeth":
        text += flat(oval(-8, 2, 2.5), INK) + flat(oval(8, 2, 2.5), INK)
    elif kind not in ("dragon", "monkey", "unicorn"):
        text += flat("M-6 0Q0 -3 6 0Q6 5 0 8Q-6 5 -6 0z", nose)
    else:
        text += flat(oval(-4, 3, 1.6), INK) + flat(oval(4, 3, 1.6), INK)
    if kind in ("cat", "mouse", "tiger"):
        text += line("M-30 10L-50 6M-30 16L-49 18M30 10L50 6M30 16L49 18", 2.5)
    if marks == "horn":
        text += solid("M-8 -34L0 -72L8 -34z", SUN, width=4) + line("M-5 -44L5 -47M-3 -54L4 -57", 2.5)
    if marks == "spikes":
        text += "".join(solid(f"M{x - 8} -35L{x} {-52 - (x == 0) * 5}L{x + 8} -35z", ORANGE, width=4) for x in (0,))
    return text


def animal(kind, feeling="happy", look=0, wag=0, paws=(0, 0), holding=""):
    """Sits and looks at us. `paws` lift the front paws, 0 to 1."""
    fur, belly, _, tailed, marks = SITTING[kind]
    limbs = INK if kind == "panda" else fur
    back = tail(tailed, fur, belly, wag)
    if marks == "spikes":
        back += "".join(solid(f"M-28 {y}L-44 {y - 8}L-30 {y - 14}z", ORANGE, width=4) for y in (-18, -34))
    body = solid(
        "M-32 -24C-34 -52 -18 -62 0 -62C18 -62 34 -52 32 -24C32 -4 20 0 0 0C-20 0 -32 -4 -32 -24z",
        fur,
        inside=flat(oval(0, -22, 18, 22), belly),
    )
    feet = solid(oval(-18, -4, 13, 8), limbs) + solid(oval(18, -4, 13, 8), limbs)
    arms = ""
    for side, lift in ((-1, paws[0]), (1, paws[1])):
        angle = math.radians(20 + 130 * lift)
        arms += tube([(side * 22, -46), (side * (22 + 24 * math.sin(angle)), -46 + 24 * math.cos(angle))], 12, limbs)
    return back + body + feet + arms + holding + put(head(kind, feeling, look), 0, -86)


def frog(feeling="happy", colour="#7ad65f", pupils=True, lids=0.0, chew=0.0):
    """Sits on (0, 0), 110 high. `lids` closes the eyes, `chew` (-1 to 1) moves the cheeks; "open" opens the mouth."""
    legs = "".join(solid(f"M{s * 30} -6Q{s * 60} -40 {s * 34} -48Q{s * 14} -40 {s * 16} -4z", colour) for s in (-1, 1))
    feet = "".join(
        solid(f"M{x} -8Q{x + s * 28} -12 {x + s * 30} -3Q{x + s * 24} 3 {x - s * 6} 1z", colour)
        for x, s in ((-22, -1), (22, 1))
    )
    body = solid(
        "M-34 -30C-36 -62 -20 -70 0 -70C20 -70 36 -62 34 -30C34 -6 20 0 0 0C-20 0 -34 -6 -34 -30z",
        colour, inside=flat(oval(0, -18, 22, 24), "#e6f7b8"),
    )  # fmt: skip
    left, right = 46 + 6 * chew, 46 - 6 * chew
    skull = solid(
        f"M{-left} -66C{-left} -88 -24 -94 0 -94C24 -94 {right} -88 {right} -66C{right} -46 24 -40 0 -40C-24 -40 {-left} -46 {-left} -66z",
        colour,
    )
    eyes = "".join(solid(oval(x, -92, 16), colour) for x in (-22, 22))
    balls = ""
    for x in (-22, 22):
        if lids >= 1:
            balls += line(f"M{x - 9} -92q9 7 18 0", 4.5)
            continue
        ball = oval(x, -93, 10)
        balls += shape(ball, PAPER, 4) + (flat(oval(x + 1, -92, 4.5), INK) if pupils else "")
        if lids:
            balls += clipped(ball, flat(box(x - 12, -105, 24, 22 * lids), dark(colour, 0.1))) + line(ball, 4)
    if feeling == "open":
        cave = "M-22 -66Q0 -58 22 -66Q18 -46 0 -46Q-18 -46 -22 -66z"
        lips = flat(cave, MOUTH) + line(cave, 4)
    elif feeling == "chewing":
        lips = line(f"M{-14 + 8 * chew:.1f} -60q7 {5 + 3 * chew:.1f} 14 0t14 0", 5)
    elif feeling == "dizzy":
        lips = line("M-20 -60q7 -8 13 0t13 0t13 0", 5)
    else:
        lips = line("M-22 -64Q0 -46 22 -64", 5)
    return (
        legs
        + body
        + feet
        + eyes
        + skull
        + balls
        + lips
        + flat(oval(-32, -62, 6, 5), CHEEK)
        + flat(oval(32, -62, 6, 5), CHEEK)
    )


def fish(colour=TEAL, second=SUN, feeling="happy", wave=0):
    """Round (0, 0), looks to the right, 110 long."""
    return (
        solid(f"M-30 0L-58 {-22 + wave}Q-50 {wave} -58 {22 + wave}z", colour)
        + solid("M-10 -24Q4 -46 20 -24z", dark(colour, 0.1))
        + solid(
            "M-36 0Q-10 -36 24 -28Q50 -18 50 2Q48 22 22 28Q-12 34 -36 0z",
            colour,
            inside=flat("M-14 -40Q-2 0 -14 40H2Q14 0 2 -40z", second),
        )
        + flat(oval(30, -6, 5.5, 6.5), INK)
        + flat(oval(31.5, -8.5, 1.8), PAPER)
        + line("M36 10Q42 12 46 8" if feeling == "happy" else "M38 12Q42 8 46 12", 3.5)
        + flat(oval(24, 7, 5, 4), CHEEK)
    )


def whale(colour=BLUE):
    """Round (0, 0), looks to the right, 190 wide."""
    return (
        solid("M-70 10Q-104 4 -100 -34Q-86 -30 -80 -18Q-72 -32 -58 -32Q-60 -10 -54 0z", colour)
        + solid(
            "M-74 0Q-40 0 -20 -26Q10 -54 52 -44Q88 -32 86 6Q80 44 24 46Q-44 48 -74 0z",
            colour,
            inside=flat("M-60 24Q20 14 90 10V60H-60z", "#e6f3ff")
            + line("M10 26Q40 26 62 20M6 36Q40 36 58 30", 3, dark("#e6f3ff", 0.2)),
        )
        + flat(oval(54, -6, 5, 6), INK)
        + line("M62 8Q72 12 80 6", 4)
        + flat(oval(44, 5, 6, 5), CHEEK)
        + line("M22 -56Q20 -74 8 -76M22 -56Q24 -76 36 -78", 6, UP)
    )


def penguin(feeling="happy", wave=0):
    """Stands on (0, 0), 120 high."""
    wing = solid("M-34 -66Q-58 -50 -50 -24Q-38 -30 -30 -44z", "#3d4a78")
    return (
        put(wing, turn=wave, about=(0, 0))
        + put(wing, flip=True)
        + solid(oval(-16, -4, 15, 8), ORANGE)
        + solid(oval(16, -4, 15, 8), ORANGE)
        + solid(
            "M-40 -44C-42 -100 -22 -118 0 -118C22 -118 42 -100 40 -44C40 -10 22 -4 0 -4C-22 -4 -40 -10 -40 -44z",
            "#3d4a78",
            inside=flat(
                "M0 -84Q-12 -98 -24 -86Q-34 -70 -26 -52Q-34 -10 0 -6Q34 -10 26 -52Q34 -70 24 -86Q12 -98 0 -84z", PAPER
            ),
        )
        + face(0, -76, 28, feeling, size=0.9)
        + solid("M-8 -72Q0 -78 8 -72Q4 -62 0 -62Q-4 -62 -8 -72z", ORANGE, width=4)
    )


def owl(colour="#b08bd8"):
    """Sits on (0, 0), 110 high."""
    return (
        solid(
            "M-40 -50C-44 -80 -40 -106 -36 -108L-18 -98Q0 -102 18 -98L36 -108C40 -106 44 -80 40 -50C40 -14 22 -4 0 -4C-22 -4 -40 -14 -40 -50z",
            colour,
            inside=flat(oval(0, -22, 24, 26), light(colour, 0.6)),
        )
        + "".join(
            shape(oval(x, -74, 17), PAPER, 4) + flat(oval(x, -73, 7), INK) + flat(oval(x + 2, -76, 2.4), PAPER)
            for x in (-17, 17)
        )
        + solid("M-6 -66L6 -66L0 -54z", SUN, width=4)
        + line("M-14 -4V2M-8 -4V2M8 -4V2M14 -4V2", 5, ORANGE)
        + solid("M-40 -56Q-54 -34 -40 -16Q-30 -30 -32 -50z", dark(colour, 0.2))
        + solid("M40 -56Q54 -34 40 -16Q30 -30 32 -50z", dark(colour, 0.2))
    )


def butterfly(colour=BERRY, second=SUN, open_=1.0):
    """Round (0, 0), 80 wide; `open_` folds the wings."""
    wing = solid(
        "M2 0Q10 -42 36 -34Q48 -18 26 -2Q42 14 28 28Q8 32 2 4z",
        colour,
        inside=flat(oval(26, -18, 7), second) + flat(oval(20, 15, 5), second),
    )
    return (
        put(wing, scale=(open_, 1))
        + put(wing, scale=(-open_, 1))
        + line("M-2 -18Q-6 -32 -14 -34M2 -18Q6 -32 14 -34", 3.5)
        + solid(box(-5, -20, 10, 40, 5), "#6a5a9a", width=4)
    )


def bee(flap=0):
    """Round (0, 0), looks to the right, 90 wide."""
    wings = put(shape("M0 0Q-20 -40 2 -46Q20 -40 8 0z", "#e4f6ff", 4), -6, -20, turn=-18 + flap) + put(
        shape("M0 0Q-20 -40 2 -46Q20 -40 8 0z", "#e4f6ff", 4), 6, -20, turn=14 - flap
    )
    return (
        wings
        + flat("M-36 0l-12 3l11 5z", INK)
        + solid(
            "M-38 2Q-34 -24 0 -24Q36 -24 38 2Q36 26 0 26Q-34 26 -38 2z",
            SUN,
            inside=flat(box(-22, -30, 11, 60), INK) + flat(box(-2, -30, 11, 60), INK),
        )
        + line("M26 -20Q30 -34 40 -34", 3.5)
        + flat(oval(25, -3, 3.6, 4.4), INK)
        + line("M24 9Q29 12 33 7", 3)
        + flat(oval(18, 7, 4, 3.4), CHEEK)
    )


def ladybird(colour=LEFT, turn=0):
    """From above, round (0, 0), 60 wide, head up."""
    dots = "".join(flat(oval(x, y, 4.4), INK) for x, y in ((-13, -4), (13, -4), (-10, 12), (10, 12)))
    return put(
        line("M-6 -28Q-8 -38 -14 -40M6 -28Q8 -38 14 -40", 3.5)
        + shape(oval(0, -22, 15, 11), INK)
        + solid(oval(0, 2, 27, 26), colour)
        + line("M0 -23V27", 4)
        + dots
        + flat(oval(-6, -24, 3), PAPER)
        + flat(oval(6, -24, 3), PAPER),
        turn=turn,
    )


def snail(colour=VIOLET):
    """Crawls to the right on (0, 0), 100 long."""
    return (
        line("M38 -34L32 -52M46 -34L52 -52", 5)
        + flat(oval(32, -53, 4), INK)
        + flat(oval(52, -53, 4), INK)
        + solid("M-50 0Q-46 -12 -20 -12H20Q28 -14 28 -30Q30 -42 42 -42Q56 -40 54 -22Q50 0 30 0z", "#ffd9a8")
        + solid(
            oval(-6, -32, 28), colour, inside=line("M-6 -30a7 7 0 1 1 8 -7a15 15 0 1 1 -18 -4", 6, light(colour, 0.5))
        )
        + flat(oval(42, -28, 3, 3.6), INK)
        + line("M44 -18q5 2 7 -3", 3)
        + flat(oval(36, -19, 4, 3.4), CHEEK)
    )


def turtle(colour=LEAF):
    """Walks to the right on (0, 0), 120 long."""
    skin = "#c8ea8a"
    return (
        solid(box(-38, -16, 18, 16, 6), skin)
        + solid(box(14, -16, 18, 16, 6), skin)
        + solid("M30 -24Q34 -56 56 -54Q76 -50 72 -30Q66 -14 40 -14z", skin)
        + solid(
            "M-54 -12Q-50 -62 -4 -62Q42 -62 44 -12Q-4 -4 -54 -12z",
            colour,
            inside="".join(
                flat(oval(x, y, 10, 8), dark(colour, 0.25)) for x, y in ((-28, -28), (-4, -44), (20, -28), (-4, -20))
            ),
        )
        + flat(oval(58, -38, 3.4, 4.2), INK)
        + line("M58 -26Q64 -24 68 -29", 3.2)
        + flat(oval(51, -28, 4, 3.4), CHEEK)
    )


def chick(feeling="happy"):
    """Stands on (0, 0), 70 high."""
    return (
        line("M-8 -8V0H-14M8 -8V0H14", 4, ORANGE)
        + solid("M-2 -66Q-8 -76 0 -78Q-2 -70 6 -74Q4 -68 2 -64z", SUN, width=4)
        + solid("M-32 -38C-32 -58 -18 -66 0 -66C18 -66 32 -58 32 -38C32 -16 18 -6 0 -6C-18 -6 -32 -16 -32 -38z", SUN)
        + solid("M-32 -36Q-42 -26 -32 -18Q-24 -22 -24 -32z", SUN, width=4)
        + solid("M32 -36Q42 -26 32 -18Q24 -22 24 -32z", SUN, width=4)
        + face(0, -44, 26, feeling, size=0.85)
        + solid("M-6 -40L6 -40L0 -31z", ORANGE, width=3.5)
    )
