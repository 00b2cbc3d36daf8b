"""Children seen from behind: for games in which they run away from us."""

import math

from cast.people import SKULL, cloth, colour_of_hair, hair_behind, limb
from colours import SKINS, SUN
from draw import dark, flat, light, line, oval, put, solid


def hair_outline(style):
    """Of the back of a head."""
    if style in ("curls", "cloud"):
        return "M-30 26A14 14 0 0 1 -42 4A14 14 0 0 1 -42 -22A14 14 0 0 1 -28 -42A15 15 0 0 1 -4 -51A15 15 0 0 1 22 -46A14 14 0 0 1 40 -26A14 14 0 0 1 42 4A14 14 0 0 1 30 26Q0 36 -30 26z"
    if style == "spikes":
        return "M-39 -4Q-48 -18 -50 -34L-36 -34Q-38 -46 -34 -58L-18 -48Q-12 -58 0 -64L8 -50Q18 -58 32 -58L32 -40Q42 -38 50 -32Q44 -18 39 -4L30 26L14 18L0 28L-14 18L-30 26z"
    if style in ("short", "tousled", "flat"):
        return "M-41 0C-46 -40 -24 -51 0 -51C24 -51 46 -40 41 0Q41 12 36 19L27 10L18 23L9 13L0 25L-9 13L-18 23L-27 10L-36 19Q-41 12 -41 0z"
    long = {"long": 62, "waves": 54, "bob": 36}.get(style, 24)
    return f"M-40 -4C-46 -40 -24 -51 0 -51C24 -51 46 -40 40 -4C42 {long - 14} 30 {long} 20 {long + 3}Q0 {long + 7} -20 {long + 3}C-30 {long} -42 {long - 14} -40 -4z"


def strands(colour):
    """They fall from the crown."""
    return line("M-3 -36Q-23 -32 -27 -6M3 -36Q23 -32 27 -6M-1 -30Q-9 -14 -8 2M2 -30Q9 -16 9 -4", 4, colour)


def head_behind(person, cap=""):
    skin, hair = SKINS[person.skin], colour_of_hair(person)
    ears = solid(oval(-39, 2, 8, 10), skin) + solid(oval(39, 2, 8, 10), skin)
    neck = solid(SKULL, skin, None, (-5, -5))
    if person.hair == "scarf":
        return solid(
            "M-42 0C-46 -44 -24 -52 0 -52C24 -52 46 -44 42 0C46 24 40 44 34 52H-34C-40 44 -46 24 -42 0z", person.shirt
        )
    text = ears + neck + solid(hair_outline(person.hair), hair, None, (-5, -5), inside=strands(dark(hair, 0.22)))
    if person.hair in ("pigtails", "braids", "buns"):
        text = hair_behind(person) + text + line("M0 -50V24", 4, SKINS[person.skin])
    if person.hair == "ponytail":
        text += solid("M-8 -34Q-16 20 0 44Q16 20 8 -34z", dark(hair, 0.08)) + solid(oval(0, -32, 9, 7), SUN, width=4)
    return text + cap


def run_behind(person, phase, speed=1.0):
    """Runs away from us; `phase` goes from 0 to 1. Stands still at speed 0."""
    a = 2 * math.pi * phase
    swing = math.sin(a) * speed
    lift = -abs(math.sin(a)) * 7 * speed
    size = -54, -92
    text = ""
    for side, s in ((-1, swing), (1, -swing)):
        # A leg that is drawn up shows the sole; a stretched one is longer.
        up = max(0, s) * 26
        x = side * 11
        knee, foot = (x + side * 3 * speed, -30 - up * 0.35), (x - side * 2 * speed, -4 - up + max(0, -s) * 3)
        shoe = solid(oval(foot[0], foot[1], 10, 7 + up * 0.16), person.shoes, width=4.5)
        text += limb([(x, size[0]), knee, foot], 15, person.trousers) + shoe
        if up > 10:
            text += flat(oval(foot[0], foot[1] + 1, 6, 4.5), light(person.shoes, 0.5))
    arms = ""
    for side, s in ((-1, -swing), (1, swing)):
        hand = (side * (36 - 4 * s), -62 - 20 * s)
        elbow = (side * 33, -66 - 4 * s)
        arms += (
            limb([(side * 18, -84), elbow, hand], 12, SKINS[person.skin])
            + limb([(side * 18, -84), elbow], 15, person.shirt)
            + solid(oval(*hand, 8), SKINS[person.skin], width=4)
        )
    torso = f"M-21 {size[1] + 12}Q-18 {size[1] - 4} 0 {size[1] - 4}Q18 {size[1] - 4} 21 {size[1] + 12}L23 {size[0] + 6}Q0 {size[0] + 14} -23 {size[0] + 6}z"
    body = cloth(person, torso, 0, (size[0] + size[1]) / 2 - 2, 0.75)
    return put(text + arms + body + put(head_behind(person), 0, size[1] - 34, turn=swing * 3), 0, lift)
