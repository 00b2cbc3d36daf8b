"""Children and grown-ups, built from a head, a body, two arms and two legs.

A person is a `Person` (how it looks) and a `pose` (what it does). It stands on (0, 0) and
is about 190 units high, the head a good third of it. Angles of limbs are in degrees:
0 hangs down, 90 points to the right, -90 to the left.
"""

import math

from dataclasses import dataclass
from cast.face import face
from colours import BERRY, BLUE, HAIRS, INK, LEAF, LEFT, ORANGE, PAPER, PLUM, SKINS, SUN, TEAL, UP, VIOLET
from draw import box, dark, flat, light, line, number, numbers, oval, put, shape, smooth, solid, star, tube


@dataclass(frozen=True)
class Person:
    skin: int = 0
    hair: str = "short"
    tint: str = "brown"
    shirt: str = UP
    print: str = ""  # stripes, star, dots, heart, overall, hood, collar
    trousers: str = BLUE
    shoes: str = LEFT
    glasses: str = ""
    extra: str = ""  # band, freckles, cap, plaster, patch
    grown: bool = False


CHILDREN = {
    "mia": Person(0, "pigtails", "red", LEFT, "heart", BLUE, SUN, extra="freckles"),
    "tom": Person(1, "tousled", "brown", UP, "star", "#5f6fb8", LEFT),
    "ada": Person(4, "buns", "black", SUN, "dots", VIOLET, TEAL),
    "ben": Person(0, "bowl", "blond", LEAF, "stripes", BLUE, ORANGE, glasses=LEFT),
    "lin": Person(1, "bob", "black", BERRY, "collar", TEAL, PAPER, extra="clip"),
    "sam": Person(5, "curls", "black", ORANGE, "hood", "#5f6fb8", UP),
    "eva": Person(0, "long", "blond", VIOLET, "star", BLUE, LEFT, extra="band"),
    "leo": Person(3, "short", "black", TEAL, "overall", BLUE, SUN),
    "zoe": Person(3, "cloud", "chestnut", LEFT, "stripes", VIOLET, SUN, glasses=UP),
    "max": Person(1, "spikes", "red", VIOLET, "hood", BLUE, LEAF, extra="freckles"),
    "ivy": Person(2, "braids", "brown", LEAF, "overall", LEFT, SUN),
    "kai": Person(2, "tousled", "black", SUN, "stripes", TEAL, LEFT, extra="cap"),
    "amy": Person(1, "ponytail", "chestnut", UP, "dots", LEFT, PAPER, glasses=VIOLET),
    "noah": Person(4, "flat", "black", LEFT, "star", BLUE, SUN, extra="plaster"),
    "lea": Person(0, "waves", "sand", TEAL, "heart", VIOLET, ORANGE),
    "omar": Person(2, "curls", "brown", BLUE, "collar", "#5f6fb8", ORANGE, glasses=INK),
    "nia": Person(5, "scarf", "black", PLUM, "dots", TEAL, LEFT),
    "finn": Person(0, "bowl", "sand", ORANGE, "overall", BLUE, LEAF, extra="freckles"),
}
GROWN_UPS = {
    "mother": Person(1, "long", "chestnut", TEAL, "collar", "#5f6fb8", LEFT, grown=True),
    "father": Person(3, "flat", "black", ORANGE, "stripes", BLUE, PAPER, glasses=INK, extra="beard", grown=True),
    "grandmother": Person(0, "buns", "grey", PLUM, "dots", VIOLET, LEFT, glasses=LEFT, grown=True),
    "dentist": Person(2, "bob", "brown", PAPER, "coat", TEAL, PAPER, glasses=TEAL, grown=True),
}
GREY = "#c9cfdd"
SKULL = "M-38 -6C-40 -34 -22 -42 0 -42C22 -42 40 -34 38 -6C38 22 22 36 0 36C-22 36 -38 22 -38 -6z"


def colour_of_hair(person):
    return GREY if person.tint == "grey" else HAIRS[person.tint]


# Hair: what lies behind the head, and what lies on it. The head is 76 wide around (0, 0).
BACK = {
    "pigtails": "M-34 -8C-62 -22 -72 8 -60 34C-50 32 -40 20 -34 6zM34 -8C62 -22 72 8 60 34C50 32 40 20 34 6z",
    "buns": "M-30 -26A17 17 0 1 1 -29.9 -27zM30 -26A17 17 0 1 0 29.9 -27z",
    "bob": "M-42 -4C-46 -42 -24 -52 0 -52C24 -52 46 -42 42 -4C46 16 44 28 38 34Q0 44 -38 34C-44 28 -46 16 -42 -4z",
    "long": "M-42 -4C-46 -42 -24 -52 0 -52C24 -52 46 -42 42 -4C44 24 52 44 44 62Q0 72 -44 62C-52 44 -44 24 -42 -4z",
    "waves": "M-41 -10C-46 -42 -24 -52 0 -52C24 -52 46 -42 41 -10Q54 2 46 16Q58 30 46 42Q48 60 30 58H-30Q-48 60 -46 42Q-58 30 -46 16Q-54 2 -41 -10z",
    "cloud": "M-36 26A20 20 0 0 1 -50 -6A21 21 0 0 1 -38 -40A24 24 0 0 1 0 -56A24 24 0 0 1 38 -40A21 21 0 0 1 50 -6A20 20 0 0 1 36 26z",
    "ponytail": "M24 -34C52 -56 74 -30 62 14C60 24 54 26 50 22C46 2 44 -14 24 -22z",
    "braids": "M-34 6Q-50 14 -42 26Q-54 34 -46 46Q-52 58 -40 60Q-30 54 -34 46Q-26 36 -32 28zM34 6Q50 14 42 26Q54 34 46 46Q52 58 40 60Q30 54 34 46Q26 36 32 28z",
    "fro": "M0 -72A18 18 0 0 1 30 -63A18 18 0 0 1 51 -39A18 18 0 0 1 55 -8A18 18 0 0 1 42 21A18 18 0 0 1 16 38A18 18 0 0 1 -16 38A18 18 0 0 1 -42 21A18 18 0 0 1 -55 -8A18 18 0 0 1 -51 -39A18 18 0 0 1 -30 -63A18 18 0 0 1 0 -72z",
    "big": "M0 -44A19 19 0 0 1 32 -32A19 19 0 0 1 49 -1A19 19 0 0 1 43 34A19 19 0 0 1 17 57A19 19 0 0 1 -17 57A19 19 0 0 1 -43 34A19 19 0 0 1 -49 -1A19 19 0 0 1 -32 -32A19 19 0 0 1 0 -44z",
    "mullet": "M-41 -4C-46 -42 -24 -51 0 -51C24 -51 46 -42 41 -4C40 20 46 34 38 54L26 46L14 58L0 48L-14 58L-26 46L-38 54C-46 34 -40 20 -41 -4z",
    "scarf": "M-42 0C-46 -44 -24 -52 0 -52C24 -52 46 -44 42 0C46 24 40 44 34 52H-34C-40 44 -46 24 -42 0z",
}
FRONT = {
    "short": "M-39 -4C-46 -40 -24 -51 2 -51C28 -51 45 -36 39 -4C36 -10 34 -18 28 -24Q8 -18 -8 -26Q-18 -18 -30 -20Q-36 -14 -39 -4z",
    "tousled": "M-40 -2C-50 -22 -40 -44 -20 -46Q-14 -56 0 -50Q10 -60 20 -48C38 -46 48 -24 39 -2Q36 -14 28 -20Q24 -12 16 -22Q6 -10 -4 -22Q-14 -10 -20 -20Q-32 -16 -40 -2z",
    "bowl": "M-41 2C-48 -40 -24 -51 0 -51C24 -51 48 -40 41 2Q36 2 33 -12Q0 -18 -33 -12Q-36 2 -41 2z",
    "curls": "M-38 0A12 12 0 0 1 -42 -22A14 14 0 0 1 -28 -42A15 15 0 0 1 -4 -51A15 15 0 0 1 22 -46A14 14 0 0 1 40 -26A12 12 0 0 1 38 0Q34 -10 30 -16A10 10 0 0 1 12 -19A11 11 0 0 1 -8 -19A11 11 0 0 1 -28 -16Q-34 -10 -38 0z",
    "spikes": "M-39 -4Q-48 -18 -50 -34L-36 -34Q-38 -46 -34 -58L-18 -48Q-12 -58 0 -64L8 -50Q18 -58 32 -58L32 -40Q42 -38 50 -32Q44 -18 39 -4Q36 -14 28 -22L16 -14L6 -24L-8 -14L-18 -24L-30 -16Q-36 -12 -39 -4z",
    "flat": "M-38 -8C-42 -24 -40 -42 -30 -46Q0 -56 30 -46C40 -42 42 -24 38 -8Q34 -20 28 -26H-28Q-34 -20 -38 -8z",
    "mohawk": "M-12 -28Q-18 -40 -24 -52L-11 -51Q-10 -62 -6 -74L2 -62Q8 -66 16 -66L12 -52L25 -50Q16 -40 12 -28Q0 -34 -12 -28z",
    "part": "M-40 2C-47 -38 -24 -51 0 -51C24 -51 47 -38 40 2Q36 -16 6 -34Q-22 -30 -32 -12Q-37 -6 -40 2z",
    "fringe": "M-40 4C-47 -38 -24 -51 0 -51C24 -51 47 -38 40 4Q36 -2 34 -14Q18 -10 0 -16Q-18 -10 -34 -14Q-36 -2 -40 4z",
    "middle": "M-40 2C-47 -38 -24 -51 0 -51C24 -51 47 -38 40 2Q36 -18 0 -36Q-36 -18 -40 2z",
}
FRONTS = {
    "pigtails": "middle",
    "buns": "fringe",
    "bob": "fringe",
    "long": "part",
    "waves": "part",
    "cloud": "curls",
    "ponytail": "part",
    "braids": "middle",
    "fro": "curls",
    "big": "middle",
    "mullet": "short",
}


def hat(colour, second, kind="bobble"):
    """Winter: a bobble hat, a pointed cap, ear-muffs or a fur cap."""
    if kind == "muffs":
        return (
            line("M-40 -6C-42 -38 -22 -52 0 -52C22 -52 42 -38 40 -6", 12)
            + line("M-40 -6C-42 -38 -22 -52 0 -52C22 -52 42 -38 40 -6", 4, second)
            + solid(oval(-42, 0, 12, 16), colour)
            + solid(oval(42, 0, 12, 16), colour)
        )
    if kind == "pointed":
        return (
            solid("M-40 -20C-36 -56 -8 -70 20 -66Q48 -62 56 -34Q46 -42 36 -40Q42 -30 40 -20z", colour)
            + solid(oval(57, -28, 10), PAPER)
            + solid(box(-45, -30, 90, 17, 8.5), PAPER)
        )
    if kind == "antlers":
        horn = "M0 0Q-2 -16 -12 -26M-3 -13Q6 -18 6 -27"
        horns = put(line(horn, 15) + line(horn, 7, "#c98756"), -20, -48) + put(
            line(horn, 15) + line(horn, 7, "#c98756"), 20, -48, flip=True
        )
        return (
            horns
            + line("M-40 -14C-40 -38 -22 -50 0 -50C22 -50 40 -38 40 -14", 14)
            + line("M-40 -14C-40 -38 -22 -50 0 -50C22 -50 40 -38 40 -14", 5, colour)
        )
    if kind == "fur":
        return (
            solid("M-42 20Q-54 18 -52 2L-48 -20H48L52 2Q54 18 42 20Q34 18 34 0V-16H-34V0Q-34 18 -42 20z", second)
            + solid("M-40 -20C-40 -50 -22 -58 0 -58C22 -58 40 -50 40 -20z", colour)
            + solid(box(-46, -34, 92, 20, 10), second)
        )
    wool = "".join(line(f"M{x} -50V-30", 3, dark(colour, 0.25)) for x in (-24, -8, 8, 24))
    return (
        solid(oval(0, -64, 13), second)
        + solid("M-41 -18C-42 -48 -22 -60 0 -60C22 -60 42 -48 41 -18z", colour, inside=wool)
        + solid(box(-45, -31, 90, 18, 9), second)
    )


def hair_behind(person):
    """Hair that falls behind the head, and behind the shoulders where it is long."""
    if person.hair not in BACK:
        return ""
    return solid(BACK[person.hair], person.shirt if person.hair == "scarf" else dark(colour_of_hair(person), 0.08))


def head(person, feeling="happy", look=0, cap=""):
    """Without the `hair_behind`. `cap` replaces what the person wears on the head."""
    skin, hair = SKINS[person.skin], colour_of_hair(person)
    cloth = person.shirt if person.hair == "scarf" else None
    text = ""
    if person.hair == "pigtails":
        text += solid(oval(-38, -6, 6), SUN) + solid(oval(38, -6, 6), SUN)
    if person.hair not in ("scarf", "long", "bob", "waves"):
        text += solid(oval(-39, 2, 8, 10), skin) + solid(oval(39, 2, 8, 10), skin)
    cheek = LEFT if person.skin < 3 else "#e8604f"
    marks = ""
    if person.extra == "freckles":
        marks = "".join(
            flat(oval(x, y, 1.8), "#d98a5c") for x, y in ((-17, 8), (-12, 12), (-7, 8), (17, 8), (12, 12), (7, 8))
        )
    if person.extra == "plaster":
        marks = put(shape(box(-9, -4, 18, 8, 4), "#ffe9c4", 3), 22, 17, turn=-25)
    if person.extra == "beard":
        marks = flat("M-38 -4C-38 24 -22 36 0 36C22 36 38 24 38 -4Q30 8 20 10Q0 2 -20 10Q-30 8 -38 -4z", hair)
    if person.extra == "beard" and feeling == "happy":
        feeling = "laughing"
    text += solid(SKULL, skin, None, (-5, -5), inside=marks)
    text += face(0, 2, 35, feeling, look=look, cheek=cheek, cheeks=person.extra != "beard")
    if person.hair == "scarf":
        text += solid(
            "M-42 0C-46 -44 -24 -52 0 -52C24 -52 46 -44 42 0C42 24 28 42 0 44C-28 42 -42 24 -42 0zM-31 0C-30 20 -18 32 0 32C18 32 30 20 31 0C30 -20 16 -28 0 -28C-16 -28 -30 -20 -31 0z",
            cloth,
        )
    elif not (cap and person.hair in ("spikes", "tousled")):
        text += solid(FRONT[FRONTS.get(person.hair, person.hair)], hair, None, (-4, -5))
    if person.glasses:
        x = look * 7
        frame = "".join(line(oval(x + side * 17.5, 3, 13), 4, person.glasses) for side in (-1, 1))
        text += frame + line(f"M{numbers(x - 4.5, 2)}q4.5 -4 9 0", 4, person.glasses)
    if cap:
        return text + cap
    if person.extra == "band":
        text += line("M-38 -18Q0 -52 38 -18", 15) + line("M-38 -18Q0 -52 38 -18", 6, LEFT)
    if person.extra == "clip":
        text += solid(star(24, -24, 11), SUN, width=4)
    if person.extra == "cap":
        text += (
            solid("M-41 -16C-42 -46 -22 -56 0 -56C22 -56 42 -46 41 -16z", LEFT)
            + solid("M-6 -24H48Q62 -22 62 -13Q30 -18 -6 -13z", dark(LEFT, 0.2))
            + flat(star(-14, -36, 9), PAPER)
        )
    return text


def cloth(person, d, x=0, y=0, scale=1.0):
    """The shirt with its print; (x, y) is the middle of the chest."""
    white = light(person.shirt, 0.75) if person.shirt != PAPER else UP
    inside = ""
    if person.print == "stripes":
        inside = "".join(flat(box(x - 70, y + i * 15 * scale, 140, 6 * scale), white) for i in range(-2, 4))
    elif person.print == "dots":
        inside = "".join(
            flat(
                oval(x + (i % 4 - 1.5) * 18 * scale + (i // 4 % 2) * 9, y + (i // 4 - 1) * 14 * scale, 3.6 * scale),
                white,
            )
            for i in range(16)
        )
    elif person.print == "star":
        inside = flat(star(x, y + 4, 15 * scale), white)
    elif person.print == "heart":
        s = scale * 0.34
        inside = put(
            flat("M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", white),
            x,
            y + 4,
            s,
        )
    elif person.print == "overall":
        inside = (
            flat(box(x - 20 * scale, y - 4, 40 * scale, 90, 5), person.trousers)
            + line(
                f"M{numbers(x - 17 * scale, y - 50)}V{number(y)}M{numbers(x + 17 * scale, y - 50)}V{number(y)}",
                7 * scale,
                person.trousers,
            )
            + flat(oval(x - 14 * scale, y + 3, 3), SUN)
            + flat(oval(x + 14 * scale, y + 3, 3), SUN)
        )
    elif person.print == "hood":
        inside = line(
            f"M{numbers(x - 7 * scale, y - 22 * scale)}v{number(18 * scale)}M{numbers(x + 7 * scale, y - 22 * scale)}v{number(18 * scale)}",
            3,
            PAPER,
        )
    elif person.print == "collar":
        inside = flat(
            f"M{numbers(x - 18 * scale, y - 40 * scale)}L{numbers(x - 14 * scale, y - 8 * scale)}L{numbers(x, y - 18 * scale)}L{numbers(x + 14 * scale, y - 8 * scale)}L{numbers(x + 18 * scale, y - 40 * scale)}z",
            white,
        )
    elif person.print == "coat":
        inside = flat(
            f"M{numbers(x - 14 * scale, y - 40)}L{numbers(x, y + 2)}L{numbers(x + 14 * scale, y - 40)}z", TEAL
        ) + line(f"M{numbers(x, y + 2)}V{number(y + 60)}", 3)
    return solid(d, person.shirt, None, (-5, -4), inside=inside)


def bust(person, feeling="happy", cap="", scarf=""):
    """Head and shoulders for badges, in 200 x 200 units."""
    body = cloth(person, "M8 212C10 170 44 154 100 154C156 154 190 170 192 212z", 100, 182, 1.2)
    if person.print == "hood":
        body = solid("M44 162Q48 134 100 134Q152 134 156 162Q136 178 100 178Q64 178 44 162z", person.shirt) + body
    neck = solid("M84 130H116V152Q116 164 100 164Q84 164 84 152z", SKINS[person.skin])
    warm = ""
    if scarf:
        warm = solid("M116 158L146 156L150 196L122 200z", scarf, inside=line("M116 186L160 184", 6, PAPER)) + solid(
            "M56 150Q100 172 144 150Q150 168 136 174Q100 186 64 174Q50 168 56 150z",
            scarf,
            inside=line("M78 150V190M104 150V190M128 150V190", 6, PAPER),
        )
    place = dict(x=100, y=106, scale=1.28)
    return put(hair_behind(person), **place) + neck + body + warm + put(head(person, feeling, cap=cap), **place)


def bend(x, y, lengths, angles):
    """The joints of a limb."""
    points = [(x, y)]
    for length, angle in zip(lengths, angles):
        a = math.radians(angle)
        x, y = x + length * math.sin(a), y + length * math.cos(a)
        points.append((x, y))
    return points


def limb(points, width, fill):
    d = "M" + "L".join(numbers(*p) for p in points) if len(points) < 3 else smooth(points, closed=False)
    return tube(d, width, fill)


def arm(person, x, y, angles, holding=""):
    """`holding` is drawn in the hand, its handle on (0, 0), pointing up along the lower arm's turn."""
    points = bend(x, y, (24, 24), angles)
    hand = points[-1]
    skin = SKINS[person.skin]
    tool = put(holding, *hand, turn=180 - angles[1]) if holding else ""
    sleeve = limb(points[:2] if person.print not in ("hood", "coat") else points, 15, person.shirt)
    return tool + limb(points, 12, skin) + sleeve + solid(oval(*hand, 8), skin, width=4)


def leg(person, x, y, angles, flip=False):
    points = bend(x, y, (25, 25), angles)
    foot = points[-1]
    tilt = max(-50, min(50, -angles[1] * 0.8))
    shoe = put(
        solid("M-9 -9H6Q20 -8 21 5Q21 8 17 8H-9Q-13 -1 -9 -9z", person.shoes, width=4.5), *foot, turn=tilt, flip=flip
    )
    return limb(points, 15, person.trousers) + shoe


def stand(
    person,
    feeling="happy",
    arms=((-25, -10), (25, 10)),
    legs=((-4, 0), (4, 0)),
    lean=0,
    look=0,
    lift=0,
    tilt=0,
    held=("", ""),
    cap="",
    side=False,
):
    """The whole person. `side` turns it to walk to the right; `held` is what the hands hold."""
    size = 1.25 if person.grown else 1
    hip, shoulder = -54 * size, -92 * size
    gap = 5 if side else 11
    torso = f"M{numbers(-21, shoulder + 12)}Q{numbers(-18, shoulder - 4, 0, shoulder - 4)}Q{numbers(18, shoulder - 4, 21, shoulder + 12)}L{numbers(23, hip + 6)}Q{numbers(0, hip + 14, -23, hip + 6)}z"
    reach = 18 if not side else 4
    left = arm(person, -reach, shoulder + 8, arms[0], held[0])
    right = arm(person, reach, shoulder + 8, arms[1], held[1])
    feet = leg(person, -gap, hip + 2, legs[0], flip=not side) + leg(person, gap, hip + 2, legs[1])
    skull = put(
        head(person, feeling, look if look or not side else 0.7, cap), 2 if side else 0, shoulder - 34, turn=tilt
    )
    middle = cloth(person, torso, 0, (hip + shoulder) / 2 - 2, 0.75)
    hair = put(hair_behind(person), 2 if side else 0, shoulder - 34, turn=tilt)
    # Arms that are raised lie behind the head, and so does the far arm of somebody who walks.
    raised = [abs(angles[0]) > 95 for angles in arms]
    back = (left if side or raised[0] else "") + (right if raised[1] and not side else "")
    front = (left if not side and not raised[0] else "") + (right if side or not raised[1] else "")
    figure = hair + back + feet + middle + skull + front
    return put(figure, 0, lift, turn=lean, about=(0, 0)) if lean or lift else figure


def walk(phase, speed=1.0):
    """A pose for a step to the right; `phase` goes from 0 to 1."""
    a = 2 * math.pi * phase
    swing = math.sin(a)

    def one_leg(s, c):
        bend_back = max(0, c) * 55 * speed
        return 34 * s * speed, 34 * s * speed - bend_back

    legs = (one_leg(-swing, -math.cos(a)), one_leg(swing, math.cos(a)))
    arms = tuple((s * 42 * speed, s * 42 * speed + 30 + 40 * (speed - 0.8)) for s in (swing, -swing))
    bounce = -abs(math.cos(a)) * 5 * speed
    return dict(arms=arms, legs=legs, lift=bounce + 3, lean=5 * speed, side=True, tilt=-3 + 2 * math.sin(2 * a))
