"""What flies through the sky game: its four vehicles and the sleigh, their moving parts, the pilots
and their helmets.

A vehicle lies round (0, 0), looks to the right and is about 250 long. It comes in two halves, so that
the pilot sits between them; the neck is at SEAT. Wheels are drawn apart, round (0, 0), 34 large.
"""

import math

from cast import people
from cast.face import face
from colours import BERRY, BLUE, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, RED, STEEL, SUN, UP, VIOLET, WOOD
from draw import box, dark, flat, light, line, number, oval, put, shape, solid, star, tube

SEAT = (-4, -34)
GLASS = "#d9f3ff"
NAMES = ("tub", "candy", "shark", "pig", "sleigh")
PILOTS = ("mia", "tom", "ada", "leo", "lin", "sam")


def duck(x, y, size):
    """A rubber duck, the figurehead."""
    return put(
        solid("M-34 0Q-40 -26 -18 -26Q-8 -26 -2 -20Q0 -28 -4 -40Q-4 -62 16 -62Q36 -62 36 -42Q36 -32 28 -26Q36 -2 10 0z", SUN, width=6)
        + solid("M34 -44Q52 -44 54 -38Q50 -30 33 -34z", ORANGE, width=5)
        + flat(oval(20, -46, 4), INK),
        x,
        y,
        size,
    )


def tub_back():
    tail = solid("M-104 -18L-140 -66Q-120 -72 -106 -62L-84 -22z", LEFT)
    return tail + solid("M-112 -34H108Q118 -34 116 -26L112 -16H-112z", "#dfe9f3")


def tub():
    """A bath with wings. Foam runs over its edge."""
    foam = "".join(
        shape(oval(x, y, r), PAPER, 4) for x, y, r in ((-88, -30, 15), (-66, -36, 17), (-44, -30, 13), (44, -34, 14), (66, -31, 17), (88, -33, 12))
    )
    hull = solid(
        "M-116 -26H116Q120 -26 119 -18Q112 44 62 46H-62Q-108 44 -119 -18Q-120 -26 -116 -26z",
        PAPER,
        "#c9dcea",
        inside=flat("M-130 14Q0 34 130 10V60H-130z", "#8fd9f0"),
    )
    wing = solid("M-50 4H52Q62 4 58 14L34 38Q30 42 22 42H-40Q-52 42 -54 30L-58 14Q-58 4 -50 4z", LEFT, None, (-4, -5)) + flat(star(0, 23, 12), PAPER)
    return hull + foam + wing + duck(84, -36, 0.62)


def candy_back():
    return solid("M-70 -44Q-36 -84 0 -66L10 -30H-76z", light(BERRY, 0.3))


def candy():
    """A wrapped sweet. Its twisted ends are nose and tail."""

    def twist(side):
        d = "M84 -14Q104 -44 132 -46Q122 -30 134 -16Q120 -4 132 12Q122 20 132 36Q106 34 84 12z"
        return put(solid(d, SUN, None, (-3, -4)) + line("M92 -2L118 -24M94 2L120 4M92 6L116 22", 4), flip=side < 0)

    stripes = "".join(flat(f"M{x} -60Q{x + 34} 0 {x - 10} 60H{x + 18}Q{x + 62} 0 {x + 28} -60z", PAPER) for x in (-104, -44, 16, 76))
    body = "M-94 0Q-94 -34 -50 -36H46Q94 -36 94 0Q94 46 0 46Q-94 46 -94 0z"
    return twist(-1) + twist(1) + solid(body, BERRY, None, (-5, -7), inside=stripes) + put(face(0, 0, 26, "laughing", cheeks=False), 62, -2)


def shark_back():
    fin = solid("M-92 -22Q-118 -66 -104 -96Q-66 -78 -52 -28z", BLUE)
    return fin + solid("M-66 -30Q-20 -52 60 -30z", dark(BLUE, 0.3))


def shark():
    """A jet with a broad grin."""
    belly = flat("M-140 18Q0 10 140 8V70H-140z", PAPER)
    hull = solid("M-104 -14Q-90 -34 -30 -34H40Q104 -32 132 2Q104 40 30 44H-50Q-100 42 -112 18Q-114 0 -104 -14z", BLUE, None, (-4, -7), inside=belly)
    teeth = "M50 14Q88 22 122 6Q108 32 74 34Q54 30 50 14z"
    zigzag = "M54 20L62 28L70 20L80 29L90 20L100 27L110 15"
    grin = shape(teeth, PAPER, 4) + line(zigzag, 3)
    eye = flat(oval(84, -8, 8, 10), PAPER) + flat(oval(87, -7, 4.5, 6), INK)
    gills = line("M36 -8Q30 4 36 16M24 -8Q18 4 24 16", 4)
    wing = solid("M-64 12H18Q4 34 -40 52Q-66 56 -72 44z", light(BLUE, 0.25), None, (-4, -4))
    pipe = solid(box(-124, -6, 22, 28, 8), STEEL)
    return pipe + hull + grin + eye + gills + wing


def pig_back():
    return solid("M-74 -30Q-40 -56 50 -34z", "#f58aa8")


def pig():
    """Pigs might fly."""
    pink = "#ffb0c6"
    curl = line("M-100 -6C-124 -6 -128 -30 -112 -30C-100 -30 -104 -12 -122 -14Q-134 -16 -134 -26", 14) + line(
        "M-100 -6C-124 -6 -128 -30 -112 -30C-100 -30 -104 -12 -122 -14Q-134 -16 -134 -26", 6, pink
    )
    hull = solid("M-104 4Q-104 -34 -44 -35H44Q110 -34 112 6Q108 46 30 47H-40Q-104 46 -104 4z", pink, None, (-5, -7))
    ear = solid("M42 -30Q38 -62 58 -66Q76 -58 74 -30z", "#f58aa8")
    snout = solid(oval(112, 6, 17, 21), "#ff8fb0") + flat(oval(108, 5, 3.4, 6), INK) + flat(oval(118, 5, 3.4, 6), INK)
    eye = flat(oval(76, -8, 6, 7.5), INK) + flat(oval(78, -11, 2), PAPER)
    wing = solid("M-58 2Q-30 -10 12 2Q20 8 10 16Q-6 22 -4 26Q-20 32 -26 30Q-40 38 -50 30Q-66 16 -58 2z", PAPER, "#e3d8f0", (-4, -4))
    return curl + hull + ear + snout + eye + flat(oval(66, 12, 11, 8), LEFT, 0.6) + line("M82 26Q92 32 100 27", 5) + wing


def sleigh_back():
    return solid("M-100 -30Q-112 -88 -76 -84Q-56 -80 -58 -34z", dark(RED, 0.1))


def sleigh():
    sack = solid("M-96 -24Q-118 -74 -80 -88Q-74 -100 -60 -92Q-34 -74 -48 -24z", WOOD) + line("M-82 -82Q-70 -76 -58 -86", 5, SUN)
    hull = solid(
        "M-112 -34Q-84 -14 -40 -18Q24 -20 40 -34Q58 -54 84 -46Q104 -36 92 -22Q80 -20 82 -32Q70 -30 66 -6Q58 36 10 38H-56Q-112 32 -112 -34z",
        RED,
        None,
        (-5, -6),
        inside=line("M-110 14Q-20 34 76 -6", 7, GOLD),
    )
    runner = line("M-104 66H60Q92 66 92 40M-66 64V36M28 64V34", 17) + line("M-104 66H60Q92 66 92 40M-66 64V36M28 64V34", 7, GOLD)
    return runner + sack + hull + "".join(flat(star(x, y, 7), SUN) for x, y in ((-74, 4), (-34, 12), (8, 10)))


BACKS = {"tub": tub_back, "candy": candy_back, "shark": shark_back, "pig": pig_back, "sleigh": sleigh_back}
HULLS = {"tub": tub, "candy": candy, "shark": shark, "pig": pig, "sleigh": sleigh}


def wheel(name):
    """Each vehicle rolls on something else."""
    if name == "tub":  # a lifebelt
        quarters = "".join(put(flat("M-9 -36H9L5 -12H-5z", LEFT), turn=turn) for turn in (0, 90, 180, 270))
        return solid(oval(0, 0, 33), PAPER, None, (-3, -3), inside=quarters) + shape(oval(0, 0, 12), GLASS)
    if name == "candy":  # a biscuit
        crumbs = "".join(flat(oval(x, y, r), "#7a4a34") for x, y, r in ((-14, -12, 6), (10, -16, 5), (16, 6, 6), (-4, 6, 5), (-16, 14, 5), (6, 20, 5)))
        return solid(oval(0, 0, 33), "#e2a766", None, (-3, -3)) + crumbs
    if name == "shark":
        return shape(oval(0, 0, 33), "#46527a") + flat(oval(0, 0, 18), STEEL) + put(line("M0 -13V13M-13 0H13", 5), turn=20)
    petals = "".join(put(solid(oval(0, -19, 14), SUN, width=4), turn=turn) for turn in range(0, 360, 60))
    return petals + solid(oval(0, 0, 12), LEFT, width=4)


def propeller(i):
    """Seen from the side: it opens and closes. Beside it lies the air that it stirs."""
    wide = abs(math.cos(math.pi * i / 4)) * 46 + 5
    blade = f"M-4 0Q-13 {number(-wide * 0.8)} 0 {number(-wide)}Q13 {number(-wide * 0.8)} 4 0Q13 {number(wide * 0.8)} 0 {number(wide)}Q-13 {number(wide * 0.8)} -4 0z"
    return flat(oval(2, 0, 9, 50), PAPER, 0.45) + solid(blade, SUN, width=4) + solid(oval(0, 0, 9), LEFT, width=4)


def wing(i):
    """One beat in eight pictures; the shoulder is at (0, 0)."""
    beat = math.sin(2 * math.pi * i / 8)
    feathers = "M8 -10Q-40 -36 -92 -24Q-102 -14 -88 -10Q-94 4 -74 4Q-76 17 -56 14Q-52 27 -32 20Q-12 22 6 12Q18 0 8 -10z"
    return put(solid(feathers, PAPER, "#d8e4f5", (-3, -4)), turn=34 * beat + 8, scale=(1, 1 - 0.12 * beat))


def flame(i):
    """Goes to the left from (0, 0)."""
    long = 62 + 14 * math.sin(2 * math.pi * i / 8)
    sway = 5 * math.sin(2 * math.pi * (i + 2) / 8)

    def tongue(share, half, colour, width):
        reach = long * share
        return solid(
            f"M0 {-half}Q{number(-reach * 0.5)} {number(-half * 1.5)} {number(-reach)} {number(sway)}Q{number(-reach * 0.5)} {number(half * 1.5)} 0 {half}Q-8 0 0 {-half}z",
            colour,
            width=width,
        )

    return tongue(1, 14, ORANGE, 4) + flat(f"M0 -8Q{number(-long * 0.3)} -12 {number(-long * 0.62)} {number(sway)}Q{number(-long * 0.3)} 12 0 8z", SUN)


def flag(i):
    """On a pole at (0, 0), in the wind to the left."""
    turn = 2 * math.pi * i / 8
    top = [(-x, -72 + 7 * math.sin(turn + x / 16) * x / 74) for x in range(0, 80, 12)]
    low = [(x, y + 34) for x, y in reversed(top)]
    cloth = "M" + "L".join(f"{number(x)} {number(y)}" for x, y in top + low) + "z"
    heart = top[3]
    return (
        solid(box(-3, -80, 7, 82, 3), WOOD, width=4)
        + solid(cloth, VIOLET, None, (-2, -3), 4)
        + flat(star(heart[0], heart[1] + 18, 11), SUN)
    )


def reindeer(i):
    """Gallops in eight pictures. The rein leads to the left."""
    turn = 2 * math.pi * i / 8
    hop = 5 * math.sin(turn)
    fur = "#c98a5a"

    def leg(x, phase, colour):
        swing = 17 * math.sin(turn + phase)
        return tube([(x, 10 + hop), (x + swing * 0.5, 32 + hop), (x + swing - 5, 52 - 7 * max(0, math.cos(turn + phase)))], 9, colour, 4)

    behind = leg(-30, 0.6, dark(fur, 0.2)) + leg(26, 3.6, dark(fur, 0.2))
    before = leg(-38, 0, fur) + leg(18, 3, fur)
    body = solid(f"M-50 {number(-2 + hop)}Q-50 {number(-24 + hop)} -20 {number(-22 + hop)}H14Q30 {number(-30 + hop)} 36 {number(-52 + hop)}L56 {number(-46 + hop)}Q52 {number(4 + hop)} 20 {number(16 + hop)}H-30Q-50 {number(14 + hop)} -50 {number(-2 + hop)}z", fur)
    tail = solid(oval(-52, -10 + hop, 8, 6), PAPER, width=4)
    horn = "M0 0Q-12 -14 -8 -30M-8 -14Q-18 -18 -20 -28M-6 -24Q2 -28 4 -36"
    horns = put(line(horn, 12) + line(horn, 5, "#8a5a3c"), 42, -66 + hop)
    head = solid(f"M30 {number(-58 + hop)}Q32 {number(-76 + hop)} 50 {number(-74 + hop)}Q66 {number(-70 + hop)} 78 {number(-54 + hop)}Q80 {number(-40 + hop)} 62 {number(-42 + hop)}Q36 {number(-40 + hop)} 30 {number(-58 + hop)}z", fur)
    nose = solid(oval(78, -52 + hop, 8), RED, width=4)
    eye = flat(oval(54, -60 + hop, 4, 5), INK)
    collar = line(f"M34 {number(-38 + hop)}L56 {number(-32 + hop)}", 9, RED) + flat(oval(48, -28 + hop, 5), SUN)
    rein = line(f"M-128 -14Q-60 {number(-30 + hop)} 40 {number(-36 + hop)}", 4, "#8a5a3c")
    return behind + tail + horns + body + before + head + nose + eye + collar + rein


def aviator():
    goggles = "".join(shape(oval(x, -32, 12, 10), GLASS, 4) for x in (-14, 14))
    return (
        solid("M-43 14Q-52 -52 0 -57Q52 -52 43 14Q37 18 33 12Q34 -14 28 -20H-28Q-34 -14 -33 12Q-37 18 -43 14z", "#a5663f")
        + line("M-42 -32H42", 9, "#6f4430")
        + goggles
    )


def cyclist():
    vents = "".join(flat(f"M{x} -48Q{x + 4} -38 {x + 2} -26H{x + 9}Q{x + 11} -38 {x + 6} -50z", dark(UP, 0.4)) for x in (-26, -4, 16))
    return solid("M-47 -18Q-50 -60 2 -62Q52 -58 48 -16Q0 -28 -47 -18z", UP, inside=vents) + line("M-42 -16Q-40 16 -14 32M42 -14Q40 16 14 32", 4)


def astronaut():
    return (
        flat(oval(0, -4, 55), GLASS, 0.4)
        + line(oval(0, -4, 55), 13)
        + line(oval(0, -4, 55), 5, PAPER)
        + line("M-34 -34Q-22 -48 -4 -48", 7, PAPER)
        + solid(box(-36, 42, 72, 13, 6), STEEL)
        + line("M38 -46L50 -66", 5)
        + solid(oval(51, -69, 7), LEFT, width=4)
    )


def dragon():
    spikes = "".join(solid(f"M{x} {y}l{dx} -24l15 18z", SUN, width=4) for x, y, dx in ((-40, -38, -8), (-20, -54, 0), (4, -58, 10), (24, -48, 22)))
    eyes = "".join(solid(oval(x, -50, 11), PAPER, width=4) + flat(oval(x + 2, -49, 5), INK) for x in (-2, 24))
    return spikes + solid("M-46 -12Q-50 -60 2 -60Q44 -58 54 -28Q56 -14 46 -14Q0 -26 -46 -12z", LEAF) + eyes + flat(oval(46, -30, 3), INK)


def pinwheel():
    """Turns in the wind."""
    sail = "M0 0Q-6 -30 20 -30Q30 -12 0 0z"
    return "".join(put(solid(sail, colour, width=4), turn=turn) for turn, colour in ((0, LEFT), (90, SUN), (180, UP), (270, LEAF))) + solid(oval(0, 0, 6), PAPER, width=4)


HELMETS = (aviator, cyclist, astronaut, dragon)


def pilot(number_, helmet=None, feeling="happy"):
    """The head; its neck is at (0, 0)."""
    who = people.CHILDREN[PILOTS[number_]]
    cap = helmet() if helmet else ""
    hair = people.hair_behind(who)
    return put(hair + people.head(who, feeling, look=0.5, cap=cap), 0, -32)


def body(number_):
    """Shoulders and arms that steer; the neck is at (0, 0)."""
    who = people.CHILDREN[PILOTS[number_]]
    shirt = solid("M-30 44Q-34 8 -12 -4H12Q34 6 32 44z", who.shirt)
    return shirt + people.arm(who, 8, 14, (60, 80))


def whole(name, child=0, helmet=None):
    """A vehicle with all its parts, for pages."""
    back, hull = BACKS[name](), HULLS[name]()
    parts = ""
    if name == "tub":
        parts += put(propeller(1), 126, 2)
    if name == "shark":
        parts += put(flame(1), -124, 8)
    if name == "pig":
        parts += put(flag(1), -76, -30)
    rider = put(body(child) + pilot(child, helmet, "laughing"), *SEAT)
    wheels = "" if name == "sleigh" else "".join(put(wheel(name), x, 62) for x in (-70, 70))
    wings = put(wing(1), -14, -12) if name == "candy" else ""
    deer = put(reindeer(1), 190, 10) if name == "sleigh" else ""
    return back + parts + rider + hull + wheels + wings + deer
