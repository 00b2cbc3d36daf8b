"""The mascot in all its feelings."""

import math

from sets import icons
from cast.brush import in_hand
from cast.nubo import FEELINGS, HEIGHT, WIDTH, head, nubo
from colours import SUN, TEAL
from draw import flat, oval, picture, points_on, put, shape, star


def walking(i):
    """Waddles to the right, from one root to the other."""
    wave = math.sin(2 * math.pi * i / 8)
    return put(
        nubo(
            "happy", (35 + 25 * wave, 35 - 25 * wave), squash=0.2 * abs(wave), lean=7 * wave, look=0.5, sway=-5 * wave
        ),
        0,
        -7 * abs(wave),
    )


def waving(i):
    wave = math.sin(2 * math.pi * i / 8)
    return nubo("laughing", (30, 145 + 22 * wave), lean=-3 + 2 * wave, sway=5 * wave)


def jumping(i):
    """Crouches, leaps, lands."""
    squash = (0.5, 1, -0.8, -1, -0.6, -0.2, 0.9, 0.4)[i]
    height = (0, 0, 16, 34, 38, 22, 0, 0)[i]
    raised = (30, 15, 120, 150, 150, 120, 40, 35)[i]
    return put(nubo("excited" if height else "laughing", (raised, raised), squash), 0, -height)


def brushing(i):
    """Brushes its own front."""
    wave = math.sin(2 * math.pi * i / 8)
    tool = put(put(in_hand(TEAL), turn=-72, scale=1.05), 154 + 7 * wave, 142)
    return nubo(
        "brushing",
        (35, 118 + 6 * wave),
        sway=3 * wave,
        front=tool + shape(oval(72 + 4 * wave, 140, 8), "#e8f8ff", 3.5) + shape(oval(86, 150, 6), "#e8f8ff", 3.5),
    )


def pictures():
    found = {
        f"nubo/{name}{ending}": picture(WIDTH, HEIGHT, nubo(**pose, blinks=blinks), view=(-20, 0, WIDTH, HEIGHT))
        for name, pose in FEELINGS.items()
        for ending, blinks in (("", False), ("-blink", True))
    }
    found["nubo/head"] = picture(150, 150, head(), view=(22, 11, 156, 156))
    for name, act in (("walk", walking), ("wave", waving), ("jump", jumping), ("brush", brushing)):
        for i in range(8):
            found[f"nubo-moves/{name}-{i}"] = picture(WIDTH, 260, act(i), view=(-20, -40, WIDTH, 260))
    for i in range(8):
        width = max(0.1, abs(math.cos(math.pi * i / 8)))
        found[f"nubo-moves/token-{i}"] = picture(100, 100, put(icons.coin(), 50, 50, scale=(width, 1), about=(50, 50)))
        t = i / 7
        spark = "".join(
            flat(star(x, y, 13 * (1 - t) + 2, 0.4, 4), SUN) for x, y in points_on((75, 75), 30 + 38 * t, 8, 20 * t)
        )
        found[f"nubo-moves/collect-{i}"] = picture(
            150, 150, spark + put(icons.coin(), 75, 75 - 14 * t, 0.9 - 0.7 * t * t, about=(50, 50))
        )
    return found
