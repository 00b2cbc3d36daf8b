"""Grounds of pages: quiet in the middle, life at the lower edge, three depths.

Each season has one place, upright (1440 x 1920) and wide (2340 x 1080); the middle always shows. The menu,
which is upright, also shows it in the evening and at night.
"""

import random
import re

from cast.rooms import playroom
from cast.scenery import (
    AUTUMN,
    Layer,
    SPRING,
    bush,
    cloud,
    fir,
    flower,
    height_of,
    house,
    moon,
    mountain,
    mushroom,
    palm,
    ridge,
    sky,
    snowflakes,
    stars,
    sun,
    tree,
    tulip,
)
from colours import LEAF, LEFT, PAPER, PLUM, SUN, UP
from draw import flat, mix, picture, star

# season: sky above, sky below, ground far / middle / near
SEASONS = {
    "spring": ("#bfeaf7", "#fff2f6", ("#d3f2c6", "#b6e9a4", "#9be08a")),
    "summer": ("#92dff2", "#fdf6d8", ("#8fdbe0", "#ffe9b0", "#ffdd90")),
    "autumn": ("#cdeaf0", "#fff1d8", ("#f7dfa4", "#f1c987", "#e6b26e")),
    "winter": ("#b4dcf3", "#eff8ff", ("#dcebfa", "#eaf4fd", "#ffffff")),
}
# hour: sky above, sky below, the light on everything else
HOURS = {
    "evening": ("#b7b5f2", "#ffdcd2", "#ecd6f2"),
    "night": ("#26336f", "#5a68b4", "#5c74c4"),
}
LAMP = "#ffd75e"  # shines at every hour


def distant(season):
    """The pen for what stands in the middle."""
    return Layer(SEASONS[season][1], 0.3)


def grow(season, pen, x, y, size, dice):
    if season == "summer":
        return palm(pen, x, y, size, "#63cf9a")
    if season == "winter":
        return fir(pen, x, y, size, "#4fb8a0", True)
    return tree(pen, x, y, size, dice.choice(AUTUMN if season == "autumn" else SPRING))


def small(season, pen, x, y, big, dice):
    if season == "winter":
        return bush(pen, x, y, 70 * big, "#dcebfa")
    if season == "summer":
        return pen(star(x, y, 22 * big, 0.5), dice.choice((LEFT, "#ffb27a", PAPER)))
    if season == "autumn":
        return mushroom(pen, x, y, dice.choice((56, 80)) * big)
    return tulip(pen, x, y, dice.choice((80, 105)) * big, dice.choice((LEFT, SUN, PLUM)))


def place(season, width, height):
    """What stands below the sky, by day."""
    _, bottom, grounds = SEASONS[season]
    dice = random.Random(season)
    base = height - (520 if height > width else 330)
    drawn = "".join(
        cloud(Layer(bottom, 0.1), width * x, y, size)
        for x, y, size in ((0.15, 220, 200), (0.47, 240, 130), (0.83, 330, 170), (0.3, 420, 110))
    )
    if season == "summer":  # the sea
        drawn += flat(f"M0 {base - 20}H{width}V{height}H0z", grounds[0]) + "".join(
            flat(f"M{width * x:.0f} {base + y}q22 -12 44 0t44 0q-22 7 -44 5t-44 -5z", PAPER, 0.7)
            for x, y in ((0.2, 20), (0.6, 45), (0.85, 15), (0.4, 70))
        )
    else:
        if season == "winter":
            drawn += "".join(
                mountain(Layer(bottom, 0.55), width * x, base + 40, size, "#8fb3dd")
                for x, size in ((0.2, 320), (0.44, 240), (0.76, 360))
            )
        drawn += flat(ridge(width, height, base, 50, 2, 0.7), grounds[0])
        pen = Layer(mix(grounds[0], bottom, 0.4), 0.6)
        for x in (0.08, 0.13, 0.36, 0.57, 0.63, 0.91):
            y = height_of(width, base, 50, 2, 0.7, width * x) + 8
            drawn += grow(season, pen, width * x, y, dice.choice((90, 110, 130)), dice)

    big = 1.35 if height > width else 1
    pen = distant(season)
    rise, waves, phase = (40, 1, 2.2) if season != "summer" else (25, 1, 0.4)
    drawn += flat(ridge(width, height, base + 150, rise, waves, phase), grounds[1])

    def foot(x):
        return width * x, height_of(width, base + 150, rise, waves, phase, width * x) + 14

    for x in (0.1, 0.24, 0.72, 0.88):
        drawn += grow(season, pen, *foot(x), dice.choice((190, 220, 250)) * big, dice)
    if season != "summer":
        drawn += house(pen, *foot(0.34), 140 * big, lit=LAMP, snow=season == "winter")

    pen = Layer(grounds[2], 0.15)
    drawn += flat(ridge(width, height, base + 270, 24, 2, 4), grounds[2])
    for i in range(11):
        x = width * (0.05 + 0.09 * i + dice.uniform(-0.02, 0.02))
        drawn += small(season, pen, round(x), round(height - dice.uniform(20, 150)), big, dice)
    leaves = {"autumn": "#d99a58", "winter": "#dcebfa", "summer": "#7fd6a0"}.get(season, mix(grounds[2], "#2f9f6f", 0.25))
    for x, size in ((0, 380), (0.13, 230), (0.9, 260), (1, 400)):
        drawn += bush(Layer(), width * x, height + 40, size * big, leaves)
    return drawn


def lit(drawing, light, lamp):
    """The same in another light."""

    def colour(old):
        shares = zip(bytes.fromhex(old[0][1:]), bytes.fromhex(light[1:]))
        return lamp if old[0] == lamp else "#" + "".join(f"{a * b // 255:02x}" for a, b in shares)

    return re.sub("#[0-9a-f]{6}", colour, drawing)


def landscapes(season, width, height):
    """By the ending of its name."""
    drawn = place(season, width, height)
    top, bottom, *_ = SEASONS[season]
    lamp = distant(season).colour(LAMP)
    where = width * 0.7, 270 if height > width else 190, 75
    above = sun(*where, "#fff0a8") if season == "summer" else ""
    found = {"": (sky(width, height, top, bottom), above, drawn)}
    for hour, (top, bottom, light) in HOURS.items():
        above = sun(*where, "#ffe6c4") if hour == "evening" else stars(width, height * 0.7, 100, 7) + moon(*where)
        found[f"-{hour}"] = sky(width, height, top, bottom), above, lit(drawn, light, lamp)
    if season == "winter":
        found = {ending: (*parts, snowflakes(width, height * 0.8, 60, 3)) for ending, parts in found.items()}
    return found


def pictures():
    found = {}
    for ending, width, height in (("", 1440, 1920), ("-wide", 2340, 1080)):
        found[f"backgrounds/playroom{ending}"] = picture(width, height, playroom(width, height))
        for season in SEASONS:
            for hour, parts in landscapes(season, width, height).items():
                if not (hour and ending):
                    found[f"backgrounds/{season}{hour}{ending}"] = picture(width, height, *parts)
    return found
