"""The music game: a band of animals plays at the edge of the lanes; a note bar is white and gets its
side's colour in the game.
"""

import math

from cast import animals
from cast.rooms import stage
from colours import INK, LEFT, ORANGE, PAPER, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, flat, light, line, oval, picture, put, shape, solid, star

BAND = {"cat": "guitar", "bear": "drum", "fox": "trumpet", "rabbit": "maracas"}


def note():
    """Sliced at 40 units from its ends."""
    return solid(box(5, 5, 90, 190, 34), "#f4f4f4", "#d4d4d4", (-7, -8), 6) + line("M24 46V150", 7, "#ffffff")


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
        return put(
            solid("M-10 -4H26L46 -18V18L26 4H-10z", SUN, width=4.5)
            + shape(box(0, -15, 6, 12, 3), PAPER, 3.5)
            + shape(box(10, -15, 6, 12, 3), PAPER, 3.5),
            8,
            -72 - 2 * beat,
            turn=-10 + 6 * beat,
        )
    shake = 12 * beat
    one = line("M0 0V-20", 6) + solid(oval(0, -30, 12, 14), UP, width=4.5) + flat(oval(-3, -34, 3), PAPER)
    return put(one, -44, -62, turn=-18 + shake) + put(one, 44, -62, turn=18 + shake)


def player(kind, i):
    beat = math.sin(2 * math.pi * i / 8)
    paws = {"guitar": (0.15, 0.55), "drum": (0.3, 0.3), "trumpet": (0.2, 0.5), "maracas": (0.75, 0.75)}[BAND[kind]]
    feeling = "excited" if kind != "fox" else "proud"
    if i >= 4 and feeling == "excited":
        feeling = "laughing"
    tool = instrument(BAND[kind], beat)
    blown = BAND[kind] == "trumpet"
    body = animals.animal(kind, feeling, wag=3 * beat, paws=paws, holding="" if blown else tool) + (
        tool if blown else ""
    )
    return put(body, scale=(1 + 0.015 * beat, 1 - 0.02 * beat), turn=3 * beat)


def cover(i):
    """The picture of a song."""
    grounds = (VIOLET, TEAL, "#f2a25e", "#5f86e0")
    stars_ = "".join(
        flat(star(x, y, 13), light(grounds[i], 0.4)) for x, y in ((34, 40), (168, 52), (160, 150), (36, 150))
    )
    edge = box(5, 5, 190, 190, 34)
    return clipped(edge, flat(edge, grounds[i]) + stars_ + put(player(list(BAND)[i], 2), 100, 186, 1.05)) + line(
        edge, 7
    )


def pictures():
    found = {
        f"music/{kind}-{i}": picture(190, 200, player(kind, i), view=(-95, -190, 190, 200))
        for kind in BAND
        for i in range(8)
    }
    found["music/note"] = picture(100, 200, note())
    for i in range(4):
        found[f"music/song-{i + 1}"] = picture(200, 200, cover(i))
    found["grounds/music"] = picture(1440, 1920, stage(1440, 1920))
    found["grounds/music-wide"] = picture(2340, 1080, stage(2340, 1080))
    return found
