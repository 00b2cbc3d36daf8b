"""The music game: a band of animals plays at the edge of the lanes; a note bar is white and gets its
side's colour in the game.
"""

import math

from cast import animals
from cast.face import face
from cast.rooms import stage
from cast.scenery import NEAR, flower, moon
from cast.toothfolk import bubble
from cast.vehicles import ship
from colours import BERRY, INK, LEAF, LEFT, ORANGE, PAPER, STEEL, SUN, TEAL, UP, WOOD
from draw import box, clipped, flat, line, oval, picture, put, shape, solid

BAND = {"cat": "guitar", "bear": "drum", "fox": "trumpet", "rabbit": "maracas"}


def note():
    """Sliced at 40 units from its ends."""
    return solid(box(5, 5, 90, 190, 34), "#f4f4f4", "#d4d4d4", (-7, -8), 6) + line("M24 46V150", 7, "#ffffff")


def tone(double):
    """What rises from whoever plays."""
    heads = "".join(shape(oval(x, 72, 14, 11), PAPER, 5) for x in ((24, 70) if double else (34,)))
    if double:
        return shape("M32 70V16L84 8V64H76V26L40 32V70z", PAPER, 5) + heads
    return shape("M42 70V10Q50 30 70 34Q76 46 66 58Q66 44 50 40V70z", PAPER, 5) + heads


def instrument(kind, beat):
    if kind == "guitar":
        guitar = (
            line("M0 0H64", 14)
            + line("M0 0H64", 6, WOOD)
            + shape(box(60, -9, 16, 18, 4), "#a8704c", 4)
            + solid("M-34 0Q-34 -22 -16 -20Q-4 -16 6 -16Q16 -14 16 0Q16 14 6 16Q-4 16 -16 20Q-34 22 -34 0z", ORANGE)
            + flat(oval(-6, 0, 7), INK)
        )
        return put(guitar, -4, -26, 0.95, turn=-24 + 3 * beat)
    if kind == "drum":
        sticks = line(f"M-36 {-52 + 10 * beat:.0f}L-14 -36M36 {-52 - 10 * beat:.0f}L14 -36", 6)
        return (
            solid("M-32 -34H32V-2Q0 10 -32 -2z", LEFT, inside=line("M-32 -24L-16 0L0 -24L16 0L32 -24", 4, PAPER))
            + shape(oval(0, -34, 32, 9), "#fff3df")
            + sticks
        )
    if kind == "trumpet":
        # Away from the face, in one paw.
        return put(
            solid("M0 -5H44Q62 -6 74 -21V21Q62 6 44 5H0z", SUN, "#f0a93a", (-3, -3), 4.5)
            + solid(oval(38, 5, 9), animals.SITTING["fox"][0], width=4.5),
            4,
            -73 - 2 * beat,
            turn=17 + 4 * beat,
        )
    shake = 12 * beat
    one = line("M0 0V-20", 6) + solid(oval(0, -30, 12, 14), UP, width=4.5) + flat(oval(-3, -34, 3), PAPER)
    return put(one, -44, -62, turn=-18 + shake) + put(one, 44, -62, turn=18 + shake)


def player(kind, i):
    beat = math.sin(2 * math.pi * i / 8)
    paws = {"guitar": (0.15, 0.55), "drum": (0.3, 0.3), "trumpet": (0.2, 0.7), "maracas": (0.75, 0.75)}[BAND[kind]]
    feeling = "excited" if kind != "fox" else "proud"
    if i >= 4 and feeling == "excited":
        feeling = "laughing"
    tool = instrument(BAND[kind], beat)
    blown = BAND[kind] == "trumpet"
    body = animals.animal(kind, feeling, wag=3 * beat, paws=paws, holding="" if blown else tool) + (
        tool if blown else ""
    )
    return put(body, scale=(1 + 0.015 * beat, 1 - 0.02 * beat), turn=3 * beat)


def robot():
    """Dances on (0, 0), 150 high."""
    arms_ = line("M-34 -50L-62 -70L-58 -96M34 -50L62 -36L70 -62", 17) + line(
        "M-34 -50L-62 -70L-58 -96M34 -50L62 -36L70 -62", 8, STEEL
    )
    body = solid(box(-34, -66, 68, 54, 10), TEAL) + "".join(
        flat(oval(x, -40, 6), c) for x, c in ((-16, LEFT), (0, SUN), (16, LEAF))
    )
    feet = solid(box(-32, -14, 24, 14, 5), STEEL) + solid(box(8, -14, 24, 14, 5), STEEL)
    skull = (
        line("M0 -124V-142", 5)
        + solid(oval(0, -144, 7), LEFT, width=4)
        + solid(box(-40, -126, 80, 58, 14), "#c9d6f2")
        + shape(box(-30, -116, 60, 38, 10), "#3d4a78", 4)
    )
    return (
        arms_
        + feet
        + body
        + skull
        + flat(oval(-13, -101, 6, 7), "#8ff0ff")
        + flat(oval(13, -101, 6, 7), "#8ff0ff")
        + line("M-9 -88q9 7 18 0", 4, "#8ff0ff")
    )


def covers():
    """A picture for each song: a greeting to the sun, a boat of bubbles, cats on the roof, dancing robots, a sleeper whom the bells wake."""
    beams = "".join(put(solid("M-9 -62L0 -88L9 -62z", SUN, width=5), 100, 96, turn=t) for t in range(0, 360, 45))
    sunny = (
        beams
        + solid(oval(100, 96, 52), SUN)
        + face(100, 90, 42, "laughing")
        + put(flower(NEAR, 0, 0, 60, BERRY), 34, 196)
        + put(flower(NEAR, 0, 0, 60, PAPER), 168, 196)
    )
    boat = (
        flat("M0 146Q25 134 50 146T100 146T150 146T200 146V200H0z", "#5bbde0")
        + put(ship(), 96, 150, 0.82)
        + "".join(bubble(x, y, r) for x, y, r in ((44, 50, 15), (80, 30, 9), (150, 40, 19), (168, 84, 10), (30, 96, 8)))
    )
    roof = (
        moon(46, 52, 22)
        + flat("M-10 200L100 112L210 200z", "#b5566b")
        + line("M-10 200L100 112L210 200", 7)
        + put(player("cat", 2), 100, 150, 0.86)
    )
    lights = "".join(flat(f"M{x} -5L{x - 46} 200H{x + 46}z", c, 0.35) for x, c in ((46, LEFT), (100, SUN), (154, UP)))
    disco = lights + put(robot(), 100, 186, 1.05)
    cap_ = (
        solid("M-40 -20C-36 -56 -8 -70 20 -66Q48 -62 56 -34Q46 -42 36 -40Q42 -30 40 -20z", UP)
        + solid(oval(57, -28, 10), PAPER)
        + solid(box(-45, -30, 90, 17, 8.5), PAPER)
    )
    bell_ = solid("M0 -30Q24 -28 24 0Q24 16 32 22H-32Q-24 16 -24 0Q-24 -28 0 -30z", SUN) + solid(
        oval(0, 26, 7), SUN, width=4
    )
    sleeper = (
        put(animals.head("bear", "sleeping") + cap_, 92, 124, 0.95)
        + solid(
            "M-6 150Q100 130 206 150V206H-6z",
            BERRY,
            inside="".join(
                flat(oval(x, y, 7), PAPER)
                for x, y in ((30, 170), (80, 164), (130, 168), (176, 176), (54, 190), (108, 188), (154, 194))
            ),
        )
        + put(bell_, 160, 46, 0.85, turn=14)
    )
    return (("#8fdcf2", sunny), ("#c7ecf7", boat), ("#3f4f95", roof), ("#6b4ba6", disco), ("#8f9fdc", sleeper))


def fan(kind, cheering):
    """Somebody in the audience, from behind and in the dark."""
    night = "#3b2666"
    ears = (
        flat(oval(-26, -92, 9, 26), night) + flat(oval(26, -92, 9, 26), night),
        flat("M-40 -70L-36 -106L-8 -86zM40 -70L36 -106L8 -86z", night),
        flat(oval(-32, -84, 14), night) + flat(oval(32, -84, 14), night),
    )[kind]
    hands = (-60, 60) if cheering else (-46, 46)
    arms = "".join(line(f"M{x * 0.8:.0f} -10L{x} {-88 if cheering else -34}", 17, night) for x in hands)
    glow = "".join(flat(oval(x, -96, 9), SUN) for x in hands) if cheering else ""
    return arms + glow + ears + flat(oval(0, -54, 42, 38), night) + flat(box(-46, -30, 92, 60, 30), night)


def pictures():
    found = {
        f"music/{kind}-{i}": picture(190, 200, player(kind, i), view=(-95, -190, 190, 200))
        for kind in BAND
        for i in range(8)
    }
    for i in range(3):
        for j in range(2):
            found[f"music/fan-{i}-{j}"] = picture(150, 140, fan(i, j == 1), view=(-75, -120, 150, 140))
    found["music/note"] = picture(100, 200, note())
    found["music/tone-0"] = picture(100, 90, tone(False))
    found["music/tone-1"] = picture(100, 90, tone(True))
    edge = box(5, 5, 190, 190, 34)
    for i, (ground, drawing) in enumerate(covers()):
        found[f"music/song-{i + 1}"] = picture(200, 200, clipped(edge, flat(edge, ground) + drawing), line(edge, 7))
    found["grounds/music"] = picture(1440, 1920, stage(1440, 1920))
    found["grounds/music-wide"] = picture(2340, 1080, stage(2340, 1080))
    return found
