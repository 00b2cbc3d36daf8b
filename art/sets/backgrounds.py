"""Grounds of pages: quiet in the middle, life at the lower edge, three depths.

Each theme comes upright (1440 x 1920) and wide (2340 x 1080); the middle always shows.
`THEME-far`, `-middle` and `-near` are its layers alone, wide, for pages that move them;
each repeats without a seam.
"""

import random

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

# theme: sky above, sky below, ground far / middle / near, what grows
THEMES = {
    "day": ("#aee9f5", "#e9fbf3", ("#c4efd0", "#a6e6ae", "#86dc92"), "trees"),
    "evening": ("#b7b5f2", "#ffdcd2", ("#d9c3ec", "#bda9e0", "#a08fd2"), "trees"),
    "night": ("#26336f", "#5a68b4", ("#48569f", "#3c4a90", "#313e80"), "firs"),
    "spring": ("#bfeaf7", "#fff2f6", ("#d3f2c6", "#b6e9a4", "#9be08a"), "spring"),
    "summer": ("#92dff2", "#fdf6d8", ("#8fdbe0", "#ffe9b0", "#ffdd90"), "palms"),
    "autumn": ("#cdeaf0", "#fff1d8", ("#f7dfa4", "#f1c987", "#e6b26e"), "autumn"),
    "winter": ("#b4dcf3", "#eff8ff", ("#dcebfa", "#eaf4fd", "#ffffff"), "snow"),
}


def grow(kind, pen, x, y, size, dice):
    if kind == "palms":
        return palm(pen, x, y, size, "#63cf9a")
    if kind in ("firs", "snow"):
        return fir(pen, x, y, size, "#4fb8a0" if kind == "snow" else "#3f6f9f", kind == "snow")
    colours = {"autumn": AUTUMN, "spring": SPRING}.get(kind, ("#7fd98c", LEAF, "#9be08a"))
    return tree(pen, x, y, size, dice.choice(colours))


def small(kind, pen, x, y, big, dice):
    if kind == "snow":
        return bush(pen, x, y, 70 * big, "#dcebfa")
    if kind == "palms":
        return pen(star(x, y, 22 * big, 0.5), dice.choice((LEFT, "#ffb27a", PAPER)))
    if kind == "firs":
        return bush(pen, x, y, 80 * big, "#2c3876")
    if kind == "autumn":
        return mushroom(pen, x, y, dice.choice((56, 80)) * big)
    if kind == "spring":
        return tulip(pen, x, y, dice.choice((80, 105)) * big, dice.choice((LEFT, SUN, PLUM)))
    return flower(pen, x, y, dice.choice((75, 100)) * big, dice.choice((PAPER, SUN, "#ffb8cb")))


def layers(theme, width, height):
    """Sky, far, middle and near."""
    top, bottom, grounds, kind = THEMES[theme]
    dice = random.Random(theme)
    base = height - (520 if height > width else 330)
    if theme == "night":
        above = stars(width, base, 90 if height > width else 110, 5) + moon(
            width * 0.69, 250 if height > width else 170, 70
        )
    elif theme in ("summer", "day", "evening"):
        above = sun(width * 0.7, 270 if height > width else 190, 75, "#fff0a8" if theme != "evening" else "#ffe6c4")
    else:
        above = ""
    found = [sky(width, height, top, bottom) + above]
    air = Layer(bottom, 0.1)
    white = PAPER if theme != "night" else "#6775bd"
    far = "".join(
        cloud(air, width * x, y, size, white)
        for x, y, size in ((0.15, 220, 200), (0.47, 130, 130), (0.83, 330, 170), (0.3, 420, 110))
    )
    if kind == "palms":  # the sea
        far += flat(f"M0 {base - 20}H{width}V{height}H0z", grounds[0]) + "".join(
            flat(f"M{width * x:.0f} {base + y}q22 -12 44 0t44 0q-22 7 -44 5t-44 -5z", PAPER, 0.7)
            for x, y in ((0.2, 20), (0.6, 45), (0.85, 15), (0.4, 70))
        )
    else:
        if kind in ("firs", "snow"):
            far += "".join(
                mountain(
                    Layer(bottom, 0.55 if kind == "snow" else 0),
                    width * x,
                    base + 40,
                    size,
                    "#8fb3dd" if kind == "snow" else "#4a589f",
                    kind == "snow",
                )
                for x, size in ((0.2, 320), (0.44, 240), (0.76, 360))
            )
        far += flat(ridge(width, height, base, 50, 2, 0.7), grounds[0])
        pen = Layer(mix(grounds[0], bottom, 0.4), 0.6)
        for x in (0.08, 0.13, 0.36, 0.57, 0.63, 0.91):
            far += grow(
                kind,
                pen,
                width * x,
                height_of(width, base, 50, 2, 0.7, width * x) + 8,
                dice.choice((90, 110, 130)),
                dice,
            )
    found.append(far)

    pen = Layer(bottom, 0.3 if theme != "night" else 0)
    big = 1.35 if height > width else 1
    rise, waves, phase = (40, 1, 2.2) if kind != "palms" else (25, 1, 0.4)
    middle = flat(ridge(width, height, base + 150, rise, waves, phase), grounds[1])
    for x in (0.1, 0.24, 0.72, 0.88):
        middle += grow(
            kind,
            pen,
            width * x,
            height_of(width, base + 150, rise, waves, phase, width * x) + 14,
            dice.choice((190, 220, 250)) * big,
            dice,
        )
    if kind != "palms":
        x = width * 0.34
        middle += house(
            pen,
            x,
            height_of(width, base + 150, rise, waves, phase, x) + 14,
            140 * big,
            lit=SUN,
            roof=LEFT if theme != "night" else "#6a4f95",
            wall="#fff0d2" if theme != "night" else "#8b8fd0",
            door=UP if theme != "night" else "#4a589f",
            snow=kind == "snow",
        )
    found.append(middle)

    pen = Layer(grounds[2], 0.15)
    near = flat(ridge(width, height, base + 270, 24, 2, 4), grounds[2])
    for i in range(11):
        x = width * (0.05 + 0.09 * i + dice.uniform(-0.02, 0.02))
        near += small(kind, pen, round(x), round(height - dice.uniform(20, 150)), big, dice)
    leaves = {"autumn": "#d99a58", "snow": "#dcebfa", "palms": "#7fd6a0", "firs": "#27336c"}.get(
        kind, mix(grounds[2], "#2f9f6f", 0.25)
    )
    for x, size in ((0, 380), (0.13, 230), (0.9, 260), (1, 400)):
        near += bush(Layer(), width * x, height + 40, size * big, leaves)
    found.append(near + (snowflakes(width, height * 0.8, 60, 3) if kind == "snow" else ""))
    return found


def pictures():
    found = {
        "backgrounds/playroom": picture(1440, 1920, playroom(1440, 1920)),
        "backgrounds/playroom-wide": picture(2340, 1080, playroom(2340, 1080)),
    }
    for theme in THEMES:
        found[f"backgrounds/{theme}"] = picture(1440, 1920, *layers(theme, 1440, 1920))
        wide = layers(theme, 2340, 1080)
        found[f"backgrounds/{theme}-wide"] = picture(2340, 1080, *wide)
        for name, layer in zip(("sky", "far", "middle", "near"), wide):
            found[f"backgrounds/{theme}-{name}"] = picture(2340, 1080, layer)
    return found
