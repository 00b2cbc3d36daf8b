"""The mix game: Nubo mixes a fruit drink in four glasses. In spring its friend the rabbit does it,
and painted eggs take the place of the stars; the eggs are white and coloured in the game.
"""

import math
import random

from cast import animals
from cast.face import face
from cast.nubo import EYES, nubo
from colours import LEAF, LEFT, ORANGE, SUN
from draw import box, flat, line, mix, numbers, oval, picture, points_on, put, solid, star


def glass():
    """Lies over a bar: what is white here covers it, the middle is open. Sliced at 60 units from each edge."""
    shine = line("M40 70V260", 9, "#ffffff")
    return (
        line(box(9, 9, 182, 382, 50), 16)
        + line(box(9, 9, 182, 382, 50), 6, "#e9f7ff")
        + f'<g opacity=".75">{shine}</g>'
    )


def garnishes():
    """What comes to the glass while its side is brushed: a straw, a slice of orange, an umbrella."""
    straw = solid("M-9 90L-9 -40L44 -78L54 -64L9 -30L9 90z", "#ffffff", None, (-3, -3), 5,
                  "".join(flat(f"M-20 {y}L20 {y - 22}v18L-20 {y + 18}z", LEFT) for y in range(-60, 110, 38)))  # fmt: skip
    slice_ = (
        solid(oval(0, 0, 46), ORANGE, None, (-4, -4), 6)
        + flat(oval(0, 0, 36), "#fff0d2")
        + "".join(put(flat("M0 -5L-13 -31Q0 -38 13 -31z", "#ffb35c"), turn=60 * k) for k in range(6))
    )
    umbrella = (
        line("M0 -40V80", 12)
        + line("M0 -40V80", 5, "#f2c58f")
        + solid("M-64 0Q-50 -56 0 -60Q50 -56 64 0Q48 -12 32 0Q16 -12 0 0Q-16 -12 -32 0Q-48 -12 -64 0z", LEFT, None, (-4, -5), 6,
                flat("M-32 0Q-26 -44 0 -60Q26 -44 32 0Q16 -12 0 0Q-16 -12 -32 0z", SUN))
    )  # fmt: skip
    return straw, slice_, put(umbrella, turn=18)


EGG = "M50 5C70 5 88 36 88 60C88 82 72 95 50 95C28 95 12 82 12 60C12 36 30 5 50 5z"


def egg(ready):
    pattern = (
        line("M-10 46Q10 30 26 46T62 46T98 46M-10 74Q10 58 26 74T62 74T98 74", 8, "#cfcfcf")
        + "".join(flat(oval(x, 24, 5), "#cfcfcf") for x in (30, 50, 70))
        if ready
        else ""
    )
    return solid(
        EGG,
        "#ffffff" if ready else "#e2e2e2",
        "#d2d2d2",
        (-5, -6),
        6,
        pattern,
    )


def surfer(i, blinks):
    """Nubo stands on the drink and sways with it."""
    wave = math.sin(2 * math.pi * i / 8)
    return nubo(
        "laughing" if i % 8 < 4 else "happy",
        (95 + 25 * wave, 95 - 25 * wave),
        squash=0.25 * wave,
        lean=5 * wave,
        sway=6 * wave,
        blinks=blinks,
    )


def ground(width, height, spring=False):
    """A kitchen garden's counter with fruit; in spring a meadow with eggs."""
    wall = "#ffe4d9" if not spring else "#d9f4e2"
    text = flat(box(0, 0, width, height), wall)
    dice = random.Random(7)
    for y in range(120, height, 260):
        for x in range(90 + (y // 260 % 2) * 130, width, 260):
            kind, tint = dice.randrange(3), mix(dice.choice((LEFT, SUN, LEAF, ORANGE)), wall, 0.72)
            if spring:
                text += put(
                    flat(EGG, tint),
                    x,
                    y,
                    0.9,
                    turn=dice.uniform(-25, 25),
                    about=(50, 50),
                )
            elif kind == 0:  # a cherry
                text += flat(oval(x, y, 30), tint) + line(f"M{x} {y - 28}q4 -30 34 -36", 8, tint)
            elif kind == 1:  # a slice of orange
                text += line(oval(x, y, 36), 9, tint) + line(
                    "".join(f"M{x} {y}L{numbers(*p)}" for p in points_on((x, y), 30, 6)), 6, tint
                )
            else:  # a leaf
                text += flat(f"M{x - 36} {y + 20}q0 -60 72 -60q4 64 -72 60z", tint)
    return text


def pictures():
    found = {
        f"mix/nubo-{i}{ending}": picture(240, 220, surfer(i, blinks), view=(-20, 0, 240, 220))
        for i in range(8)
        for ending, blinks in EYES
    }
    for i in range(8):
        wave = math.sin(2 * math.pi * i / 8)
        rabbit = put(
            animals.animal("rabbit", "laughing", paws=(0.5 + 0.3 * wave, 0.5 - 0.3 * wave), wag=2 * wave),
            0,
            0,
            turn=4 * wave,
        )
        found[f"mix/rabbit-{i}"] = picture(170, 190, rabbit, view=(-85, -182, 170, 190))
    found["mix/glass"] = picture(200, 400, glass())
    for i, garnish in enumerate(garnishes()):
        found[f"mix/garnish-{i}"] = picture(190, 200, garnish, view=(-95, -100, 190, 200))
    found["mix/star-waiting"] = picture(100, 100, solid(star(50, 54, 44, 0.56), "#ffe9b0", width=6))
    found["mix/star-ready"] = picture(100, 100, solid(star(50, 54, 44, 0.56), SUN, width=6), face(50, 52, 26, "happy"))
    found["mix/egg-waiting"] = picture(100, 100, egg(False))
    found["mix/egg-ready"] = picture(100, 100, egg(True))
    for name, spring in (("mix", False), ("mix-spring", True)):
        found[f"grounds/{name}"] = picture(1440, 1920, ground(1440, 1920, spring))
        found[f"grounds/{name}-wide"] = picture(2340, 1080, ground(2340, 1080, spring))
    return found
