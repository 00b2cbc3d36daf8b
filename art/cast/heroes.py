"""The heroes of the two shooting games: a child with a large head who holds a wand or a foam blaster.

Feet stand on (0, 0); with the hat a hero is about 220 high. `way` is where it shoots: None, "up",
"down" or "side" (to the right).
"""

import math

from cast.people import Person, arm, hair_behind, head, leg
from colours import BERRY, BLUE, GOLD, ORANGE, PAPER, STEEL, SUN, TEAL, UP
from draw import box, dark, flat, light, line, oval, put, shape, solid, star

HEROES = {
    "magic-boy": Person(0, "short", "brown", "#5b62c9", "", "#3f4796", "#f0a43c"),
    "magic-girl": Person(3, "waves", "black", "#b05bc4", "", "#7c3f9c", "#f0a43c"),
    "world-boy": Person(1, "short", "red", ORANGE, "", BLUE, PAPER),
    "world-girl": Person(4, "pigtails", "black", TEAL, "", "#3f78c4", PAPER),
}


def wizard_hat(colour, sway=0):
    """A cap for `people.head`."""
    return (
        solid(
            f"M-36 -28C-26 -52 {-14 + sway} -78 {10 + 2 * sway} -100Q{26 + 2 * sway} -104 {30 + 2 * sway} -90Q{16 + sway} -88 {18 + sway} -70L36 -28z",
            colour,
            None,
            (-5, -3),
            inside=flat(star(-6, -50, 9), SUN) + flat(star(14, -40, 5), SUN),
        )
        + solid("M-62 -22Q-48 -38 0 -40Q48 -38 62 -22Q44 -12 0 -16Q-44 -12 -62 -22z", colour, None, (-3, -4))
        + line("M-34 -33Q0 -42 34 -33", 6, SUN)
    )


def goggles(colour):
    """An inventor's cap with goggles pushed up."""
    return (
        solid("M-42 -14C-44 -48 -22 -60 0 -60C22 -60 44 -48 42 -14Q0 -30 -42 -14z", colour, None, (-5, -4))
        + line("M-42 -26Q0 -42 42 -26", 12)
        + line("M-42 -26Q0 -42 42 -26", 4, "#5a6aa0")
        + "".join(
            solid(oval(x, -36, 15, 13), STEEL, width=4.5) + flat(oval(x, -36, 9, 8), UP) + flat(oval(x - 3, -39, 3), PAPER)
            for x in (-17, 17)
        )
    )


def wand(glow=0.0):
    """In the hand at (0, 0), pointing up."""
    shine = f'<g opacity="{0.35 + 0.4 * glow:.2f}">{flat(oval(0, -52, 20 + 8 * glow), SUN)}</g>'
    return shine + line("M0 10V-42", 13) + line("M0 10V-42", 5, "#a8704c") + solid(star(0, -54, 17), SUN, width=4)


def blaster(glow=0.0):
    """A foam blaster, made from an electric toothbrush; in the hand at (0, 0), pointing up."""
    return (
        solid(box(-10, -34, 20, 46, 8), PAPER, None, (-4, -3), 4.5)
        + solid(box(-14, -24, 28, 17, 7), light(BERRY, 0.7 * glow), None, (-3, -3), 4.5)
        + solid("M-8 -34L-15 -54H15L8 -34z", UP, None, (-3, -3), 4.5)
        + shape(oval(0, -54, 15, 5), light(UP, 0.6), 4)
    )


def gown(person, world, sway, up):
    """What the body wears."""
    low = -24 + (2 if up else 0)
    d = f"M-19 -80Q0 -88 19 -80Q26 -58 {32 + sway} {low}Q0 {low + 12} {-32 + sway} {low}Q-26 -58 -19 -80z"
    if world == "magic":
        inside = (
            "".join(flat(star(x, y, r), SUN) for x, y, r in ((-13, -48, 6), (12, -38, 7), (-8, -28, 4.5)))
            + line(f"M-40 {low + 3}Q0 {low + 15} 44 {low + 3}", 8, light(person.shirt, 0.5))
            + line("M-30 -58Q0 -50 30 -58", 7, GOLD)
        )
        return solid(d, person.shirt, None, (-6, -3), inside=inside)
    d = "M-20 -80Q0 -88 20 -80Q25 -58 24 -34Q0 -24 -24 -34Q-25 -58 -20 -80z"
    inside = (
        line("M-30 -44Q0 -36 30 -44", 9, "#5a6aa0")
        + flat(box(-7, -49, 14, 12, 3), SUN)
        + line("M0 -86V-46", 4, dark(person.shirt, 0.3))
        + flat(star(11, -64, 7), PAPER)
    )
    return solid(d, person.shirt, None, (-5, -4), inside=inside)


def cape(colour, sway, side):
    shift = -16 if side else 0
    return solid(
        f"M{-16 + shift * 0.3} -82Q0 -76 {16 + shift * 0.3} -82L{38 + sway + shift} -14Q{sway + shift} -4 {-42 + sway + shift} -14z",
        colour,
        None,
        (-5, -3),
    )


def backpack(side):
    """A tank of foam."""
    if side:
        return solid(box(-44, -80, 26, 44, 11), UP, None, (-4, -4)) + line("M-40 -60h18", 5, PAPER)
    return solid(box(-31, -80, 62, 42, 12), UP, None, (-4, -4))


ARMS = {
    None: ((-34, -6), (52, 158)),
    "up": ((-60, -20), (126, 176)),
    "down": ((-62, -30), (66, 12)),
    "side": ((-52, 10), (84, 91)),
}


def hero(name, way=None, phase=0.0, feeling=None, glow=None, lift=0.0, lean=0.0, arms=None, legs=None):
    """`phase` goes from 0 to 1 and brings it back to where it was."""
    person, world = HEROES[name], name.split("-")[0]
    wave, turn = math.sin(2 * math.pi * phase), math.cos(2 * math.pi * phase)
    side = way == "side"
    shooting = way is not None
    glow = glow if glow is not None else (0.6 + 0.4 * wave if shooting else 0.25 + 0.25 * wave)
    tool = wand(glow) if world == "magic" else blaster(glow)
    if arms is None:
        kick = 5 * wave if shooting else 3 * wave
        arms = tuple(tuple(angle + (kick if i else -kick) for angle in pair) for i, pair in enumerate(ARMS[way]))
    legs = legs or ((-16, -8), (16, 8)) if shooting else legs or ((-5, 0), (5, 0))
    feeling = feeling or ("excited" if shooting else "happy")
    breath = 1.6 * turn
    left, right = arm(person, -21, -64, arms[0]), arm(person, 21 if not side else 10, -62, arms[1], tool)
    feet = leg(person, -10, -42, legs[0], flip=not side) + leg(person, 10, -42, legs[1])
    cap = wizard_hat(person.trousers, 4 * wave) if world == "magic" else goggles(person.trousers)
    look = {"side": 0.9}.get(way, 0)
    nod = {"up": -5, "down": 7}.get(way, 0)
    tilt = (2.5 * wave if not shooting else 0) + (3 if side else 0)
    at = dict(x=4 if side else 0, y=-114 - breath + nod, scale=1.16, turn=tilt)
    skull = put(head(person, feeling, look, cap), **at)
    hair = put(hair_behind(person), **at)
    behind = cape(light(person.shirt, 0.25), 5 * wave, side) if world == "magic" else backpack(side)
    figure = (
        behind
        + hair
        + (left if side else "")
        + feet
        + gown(person, world, 3 * wave, way == "up")
        + skull
        + ("" if side else left)
        + right
    )
    return put(figure, 0, lift, turn=lean)


def dizzy(phase):
    """Stars that circle round a head at (0, 0)."""
    text = ""
    for i in range(4):
        a = 2 * math.pi * (phase + i / 4)
        text += put(solid(star(0, 0, 11), SUN, width=3.5), 52 * math.cos(a), 13 * math.sin(a), 1 + 0.2 * math.sin(a))
    return text


def hurt(name, phase, way=None):
    """It wobbles, with its eyes shut."""
    shake = math.sin(4 * math.pi * phase) * (1 - 0.4 * phase)
    arms = ((-95 + 20 * shake, -130), (60 + 20 * shake, 120))
    if way == "down":
        arms = ((-60 + 20 * shake, -40), (60 + 20 * shake, 40))
    if way == "side":
        arms = ((-110, -140 + 20 * shake), (70 + 20 * shake, 110))
    lean = 10 * shake - (9 if way == "side" else 0)
    return hero(name, way if way == "side" else None, phase, "crying" if way == "up" else "worried", 0, -3 * abs(shake), lean, arms) + put(
        dizzy(phase), 8 * shake, -190
    )


def winning(name, phase):
    """Two jumps with a turn of the tool."""
    jump = abs(math.sin(2 * math.pi * phase))
    swing = math.sin(4 * math.pi * phase)
    arms = ((-110 - 20 * jump, -150), (118 + 10 * swing, 150 + 20 * swing))
    legs = ((-10 - 28 * jump, 26 * jump), (10 + 28 * jump, -26 * jump))
    return hero(name, None, phase, "laughing" if phase < 0.5 else "excited", 1, -15 * jump, 4 * swing, arms, legs)
