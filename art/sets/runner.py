"""The runner game: a child runs away from us over four lanes of floating planks.

Frames `walk-N` and `run-N` are steps, `stand-N` breathes; it turns around to us and waves in
`wait-N`, and jumps for joy in `cheer-N`. A lane's planks are `floor`; gaps
show the water with `edge` at their ends and one of `thing-N` swimming in it.
"""

import math

from cast import animals, people
from cast.behind import run_behind
from colours import INK, LEFT, ORANGE, PAPER, SUN, VIOLET, WOOD
from draw import box, dark, flat, line, oval, picture, put, shape, solid

FRAMES = 8


def planks():
    text = ""
    for i in range(4):
        text += solid(box(5, 5 + i * 48, 190, 45, 9), ("#f2c58f", "#eab97f")[i % 2], None, (-4, -5), 5)
        text += flat(oval(20, 20 + i * 48, 3.5), dark(WOOD, 0.3)) + flat(oval(180, 20 + i * 48, 3.5), dark(WOOD, 0.3))
        text += line(f"M{60 + 30 * (i % 2)} {30 + i * 48}h36", 3, dark(WOOD, 0.05))
    return text


def water():
    """Repeats in both directions."""
    text = flat(box(0, 0, 400, 400), "#79d3ee")
    for x, y in ((40, 60), (240, 110), (120, 200), (320, 260), (30, 330), (210, 360)):
        text += line(f"M{x} {y}q18 -16 36 0t36 0", 9, "#a5e4f6")
    return text


def edge():
    posts = "".join(solid(box(x, 4, 22, 46, 8), WOOD, None, (-4, -3)) for x in (14, 89, 164))
    return posts + line("M10 20Q56 34 100 20T190 20", 12) + line("M10 20Q56 34 100 20T190 20", 5, "#fff3df")


def lanterns():
    """They hang on the posts of an edge, and shine in the evening."""
    glow = "".join(flat(oval(0, 0, r), SUN, 0.16) for r in (42, 32, 22))
    return "".join(put(glow + solid(oval(0, 0, 11, 13), SUN, width=4.5), x, 46) for x in (25, 100, 175))


def things():
    """What swims in the gaps."""
    ring = solid(
        f"{oval(0, 0, 44)}{oval(0, 0, 17)}",
        PAPER,
        inside="".join(put(flat("M-14 -50H14L7 0H-7z", LEFT), turn=45 + 90 * i) for i in range(4)),
    )
    ring = ring.replace("<path ", '<path fill-rule="evenodd" clip-rule="evenodd" ', 1) + shape(
        oval(0, 0, 17), "#79d3ee"
    )
    duck = (
        solid(
            "M-46 6Q-40 34 0 34Q42 34 44 2Q44 -8 34 -4Q22 0 12 -2Q28 -20 18 -38Q2 -52 -16 -38Q-28 -24 -16 -4Q-40 -14 -46 6z",
            SUN,
        )
        + solid("M-26 -30L-46 -24L-26 -16z", ORANGE, width=4)
        + flat(oval(-8, -28, 4, 5), INK)
        + line("M10 12Q24 20 34 8", 4)
    )
    crocodile = (
        solid(
            "M-52 10Q-50 -12 -24 -10Q-20 -28 -6 -26Q2 -26 6 -14Q14 -28 26 -24Q36 -20 34 -6Q54 2 52 20Q0 30 -52 10z",
            "#7ad67a",
        )
        + shape(oval(-7, -17, 6), PAPER, 3.5)
        + flat(oval(-7, -16, 3), INK)
        + shape(oval(24, -15, 6), PAPER, 3.5)
        + flat(oval(24, -14, 3), INK)
        + "".join(flat(f"M{x} 14l5 10l5 -9z", PAPER) for x in (-36, -20, -4, 12, 28))
    )
    bottle = put(
        solid("M-14 -30H14V36Q14 42 8 42H-8Q-14 42 -14 36z", "#bff0d2")
        + shape(box(-8, -48, 16, 18, 4), LEFT)
        + shape(box(-9, -8, 18, 24, 3), "#fff6e4", 4)
        + line("M-4 0h8M-4 7h8", 3),
        turn=34,
    )
    whale = put(animals.whale(VIOLET), -2, 4, 0.5)
    return [ring, duck, crocodile, bottle, whale, put(animals.turtle(), 0, 28, 0.8)]


def pictures():
    person = people.CHILDREN["mia"]
    found = {}
    for name, speed in (("walk", 0.55), ("run", 1.1)):
        for i in range(FRAMES):
            found[f"runner/{name}-{i}"] = picture(
                160, 210, run_behind(person, i / FRAMES, speed), view=(-80, -202, 160, 210)
            )
    for i in range(FRAMES):
        breath = 1 + 0.012 * math.sin(2 * math.pi * i / FRAMES)
        found[f"runner/stand-{i}"] = picture(
            160, 210, put(run_behind(person, 0, 0), scale=(2 - breath, breath)), view=(-80, -202, 160, 210)
        )
        wave = math.sin(2 * math.pi * i / FRAMES)
        waiting = people.stand(
            person, "greeting", arms=((-30, -12), (90, 155 + 22 * wave)), tilt=4 * wave, lean=wave
        )
        jump = abs(math.sin(math.pi * i / FRAMES))
        cheering = people.stand(
            person,
            "laughing",
            arms=((-100 - 14 * jump, -140 - 20 * jump), (100 + 14 * jump, 140 + 20 * jump)),
            legs=((-4 - 22 * jump, 10 * jump), (4 + 22 * jump, -10 * jump)),
        )
        found[f"runner/wait-{i}"] = picture(200, 210, waiting, view=(-100, -202, 200, 210))
        found[f"runner/cheer-{i}"] = picture(200, 210, cheering, view=(-100, -202, 200, 210))
    found["runner/floor"] = picture(200, 200, planks())
    found["runner/water"] = picture(400, 400, water())
    found["runner/edge"] = picture(200, 56, edge())
    found["runner/lanterns"] = picture(200, 92, lanterns())
    for i, thing in enumerate(things()):
        found[f"runner/thing-{i}"] = picture(120, 120, thing, view=(-60, -60, 120, 120))
    return found
