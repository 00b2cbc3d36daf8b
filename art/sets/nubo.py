"""The mascot in all its feelings."""

import math

from cast import people
from cast.brush import in_hand
from cast.nubo import EYES, FEELINGS, HEIGHT, WIDTH, head, nubo
from colours import PAPER, RED, TEAL
from draw import oval, picture, put, shape


def waving(i, blinks):
    wave = math.sin(2 * math.pi * i / 8)
    return nubo("laughing", (30, 145 + 22 * wave), lean=-3 + 2 * wave, sway=5 * wave, blinks=blinks)


def jumping(i, blinks):
    """Crouches, leaps, lands."""
    squash = (0.5, 1, -0.8, -1, -0.6, -0.2, 0.9, 0.4)[i]
    height = (0, 0, 16, 34, 38, 22, 0, 0)[i]
    raised = (30, 15, 120, 150, 150, 120, 40, 35)[i]
    return put(nubo("excited" if height else "laughing", (raised, raised), squash, blinks=blinks), 0, -height)


def brushing(i, blinks):
    """Brushes its own front."""
    wave = math.sin(2 * math.pi * i / 8)
    tool = put(put(in_hand(TEAL), turn=-72, scale=1.05), 154 + 7 * wave, 142)
    return nubo(
        "brushing",
        (35, 118 + 6 * wave),
        sway=3 * wave,
        blinks=blinks,
        front=tool + shape(oval(72 + 4 * wave, 140, 8), "#e8f8ff", 3.5) + shape(oval(86, 150, 6), "#e8f8ff", 3.5),
    )


def waving_in_winter(blinks):
    """In the pose in which it greets people, with a hat in place of the bristles."""
    warm = put(people.hat(RED, PAPER, "bobble"), 98, 78, 0.95)
    return nubo(**FEELINGS["waving"], bristles=0, front=warm, blinks=blinks)


def pictures():
    found = {
        f"nubo/{name}{ending}": picture(WIDTH, HEIGHT, nubo(**pose, blinks=blinks), view=(-20, 0, WIDTH, HEIGHT))
        for name, pose in FEELINGS.items()
        for ending, blinks in EYES
    }
    for ending, blinks in EYES:
        found[f"nubo/waving-winter{ending}"] = picture(
            WIDTH, HEIGHT, waving_in_winter(blinks), view=(-20, 0, WIDTH, HEIGHT)
        )
    found["nubo/head"] = picture(150, 150, head(), view=(22, 11, 156, 156))
    for name, act in (("wave", waving), ("jump", jumping), ("brush", brushing)):
        for i in range(8):
            for ending, blinks in EYES:
                found[f"nubo-moves/{name}-{i}{ending}"] = picture(
                    WIDTH, 260, act(i, blinks), view=(-20, -40, WIDTH, 260)
                )
    return found
