"""The football game, seen from behind the kicker: stands, goal, field, ball; clouds by day, stars and
lamps by night. The players are the `figure`.
"""

import random

from cast.scenery import Layer, cloud
from cast.things import ball
from colours import HAIRS, LEAF, LEFT, PAPER, SKINS, STEEL, SUN, UP, VIOLET
from draw import box, fade, flat, line, mix, oval, picture, shape, solid, star


def goal():
    net = "".join(f"M{x} 24V300" for x in range(52, 660, 38)) + "".join(f"M34 {y}H666" for y in range(58, 300, 38))
    frame = "M24 306V24H676V306"
    return (
        fade(line(net, 4, "#ffffff"), 0.75)
        + line(frame, 26)
        + line(frame, 15, PAPER)
        + line("M24 306V24H676V306", 3, "#dbe5f2")
    )


def crowd(width, height):
    """Rows of little people, all in pale colours."""
    dice = random.Random(11)
    text = flat(box(0, 0, width, height), "#a9b8e2")
    for row in range(5):
        y = 56 + row * (height - 56) / 5
        text += flat(box(0, y + 40, width, 20), "#98a8d8")
        for i in range(int(width // 62) + 2):
            x = i * 62 + row % 2 * 31 + dice.uniform(-6, 6)
            skin, shirt = dice.choice(SKINS), dice.choice((LEFT, UP, SUN, LEAF, VIOLET, PAPER))
            pale = 0.45
            wave = dice.random() < 0.3
            text += (
                flat(f"M{x - 21:.0f} {y + 44:.0f}q0 -32 21 -32t21 32z", mix(shirt, "#a9b8e2", pale))
                + flat(oval(x, y, 15), mix(skin, "#a9b8e2", pale))
                + flat(
                    f"M{x - 15:.0f} {y:.0f}a15 15 0 0 1 30 0q-15 -9 -30 0z",
                    mix(dice.choice(list(HAIRS.values())), "#a9b8e2", pale),
                )
            )
            if wave:
                text += line(f"M{x + 16:.0f} {y + 22:.0f}l9 -30", 8, mix(skin, "#a9b8e2", pale))
    return text


def field(width, height):
    text = flat(box(0, 0, width, height), "#83d877")
    for i in range(0, 8, 2):
        a, b = height * (i / 8) ** 1.25, height * ((i + 1) / 8) ** 1.25
        text += flat(box(0, a, width, b - a), "#92e187")
    middle = width / 2
    text += line(f"M{middle - 470} 40H{middle + 470}L{middle + 640} 330H{middle - 640}z", 10, "#f4fff0") + line(
        f"M{middle - 270} 40H{middle + 270}L{middle + 330} 160H{middle - 330}z", 10, "#f4fff0"
    )
    return text + flat(oval(middle, 245, 13, 7), "#f4fff0")


def pictures():
    found = {
        "football/ball": picture(80, 80, ball(), view=(-40, -40, 80, 80)),
        "football/goal": picture(700, 320, goal()),
        "football/star": picture(60, 60, flat(star(30, 30, 28, 0.42, 4), "#ffffff")),
        "grounds/football-stands": picture(2340, 420, crowd(2340, 420)),
        "grounds/football-field": picture(2340, 1000, field(2340, 1000)),
        "football/board": picture(
            600,
            260,
            solid(box(6, 6, 588, 248, 40), "#3d4a78", None, (0, -9), 8)
            + shape(box(34, 34, 250, 140, 24), "#26305c", 5)
            + shape(box(316, 34, 250, 140, 24), "#26305c", 5),
        ),
        "football/lamp": picture(
            160,
            420,
            solid(box(70, 90, 20, 330, 6), STEEL),
            solid(box(10, 12, 140, 92, 16), "#5a6688"),
            "".join(shape(oval(x, y, 15), "#fff3b8", 4) for x in (42, 80, 118) for y in (38, 76)),
        ),
    }
    for i, size in enumerate((130, 160, 185)):
        found[f"football/cloud-{i}"] = picture(220, 130, cloud(Layer(), 106, 112, size))
    return found
