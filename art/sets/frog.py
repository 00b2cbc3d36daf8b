"""The frog game. The frog sits in the middle of a pond and looks at us; its pupils and its tongue are
pictures of their own. Insects are seen from above and look to the right, each in its side's colour.
"""

import math
import random

from cast import animals, people
from cast.scenery import Layer, flower
from colours import BERRY, INK, ORANGE, PAPER, RED, SIDES, SUN, TEAL, TONGUE, VIOLET
from draw import box, fade, flat, light, line, mix, oval, picture, points_on, put, shape, smooth, solid, table

BUGS = {"left": "ladybird", "up": "dragonfly", "right": "bee", "down": "beetle"}
THEMES = {
    "day": ("#7fd6dc", "#68c7cf", "#6fcf72", "#57b85f"),
    "night": ("#34508f", "#2c457f", "#3f8f7f", "#2f7568"),
    "winter": ("#cfeaf8", "#b7def2", "#ffffff", "#dcebf8"),
}
THEMES["winter-night"] = ("#5573b5", "#4866a8", "#c7d8f0", "#a7bce0")


def bug(side, i, scared=False):
    colour = SIDES[side]
    flap = abs(math.sin(2 * math.pi * (i + 0.5) / 8))
    kind = BUGS[side]
    wing = "M0 0Q-36 -20 -34 -40Q-20 -54 -4 -38Q8 -22 0 0z"
    if kind == "dragonfly":
        wing = "M2 0Q-8 -50 0 -56Q12 -56 8 0zM-6 0Q-30 -44 -24 -52Q-12 -56 -2 0z"
    wings = put(shape(wing, "#eefaff", 4), -2, -10, scale=(1, 0.45 + 0.55 * flap)) + put(
        shape(wing, "#eefaff", 4), -2, 10, scale=(1, -0.45 - 0.55 * flap)
    )
    if kind == "bee":
        body = solid(
            oval(-8, 0, 30, 20), colour, inside=flat(box(-26, -30, 9, 60), INK) + flat(box(-8, -30, 9, 60), INK)
        ) + flat("M-38 -4l-10 4l10 4z", INK)
    elif kind == "ladybird":
        body = (
            solid(oval(-6, 0, 28, 24), colour)
            + line("M-34 0H20", 4)
            + "".join(flat(oval(x, y, 4), INK) for x, y in ((-18, -11), (-18, 11), (0, -12), (0, 12)))
        )
    elif kind == "beetle":
        body = (
            solid(oval(-8, 0, 30, 22), colour)
            + line("M-38 0H20M-14 -20Q-6 0 -14 20", 4)
            + flat(oval(-22, -10, 6, 4), light(colour, 0.6))
        )
    else:
        body = solid(box(-52, -7, 60, 14, 7), colour, None, (-3, -3)) + line("M-38 -6V6M-26 -6V6M-14 -6V6", 3.5)
    feelers = line("M34 -8Q44 -16 50 -14M34 8Q44 16 50 14", 3.5)
    skull = solid(oval(24, 0, 16, 17), mix(colour, "#ffffff", 0.35))
    eyes = "".join(
        shape(oval(28, y, 7.5), PAPER, 3.5) + flat(oval(30.5 if not scared else 29, y, 3.4 if not scared else 2), INK)
        for y in (-9, 9)
    )
    brows = line("M38 -17L30 -21M38 17L30 21", 4) if scared else ""
    return (wings if kind != "dragonfly" else wings) + body + feelers + skull + eyes + brows


def flake(colour, arms):
    """A snowflake in its side's colour."""
    branch = "M0 0V-44M0 -20L-11 -31M0 -20L11 -31M0 -33L-8 -41M0 -33L8 -41"
    d = "".join(put(line(branch, 14), turn=360 / arms * i) for i in range(arms)) + "".join(
        put(line(branch, 6, light(colour, 0.25)), turn=360 / arms * i) for i in range(arms)
    )
    return (
        d
        + solid(oval(0, 0, 15), light(colour, 0.4), width=4)
        + flat(oval(-5, -1, 2.4, 3), INK)
        + flat(oval(5, -1, 2.4, 3), INK)
        + line("M-3 5q3 3 6 0", 2.4)
    )


def splash():
    """White; coloured by the game."""
    blobs = [p for a, b in zip(points_on((0, 0), 50, 8), points_on((0, 0), 25, 8, -67)) for p in (a, b)]
    return flat(smooth(blobs), "#ffffff") + "".join(
        flat(oval(x, y, 7), "#ffffff") for x, y in points_on((0, 0), 66, 7, 10)
    )


def pad(colour, flower=None, size=1.0):
    leaf = solid(
        "M6 0L70 -22A74 44 0 1 0 72 14z",
        colour,
        None,
        (-4, -6),
        inside=line("M6 0L-60 -18M6 0L-62 16M6 0L-18 -38M6 0L-14 40", 4, light(colour, 0.3)),
    )
    if flower:
        petals = "".join(
            put(solid("M0 0Q-12 -20 0 -32Q12 -20 0 0z", flower, width=4), -14, -2, turn=t)
            for t in (-70, 70, -35, 35, 0)
        )
        leaf += petals + flat(oval(-14, -4, 5), SUN)
    return put(leaf, scale=size)


def lily(side, i):
    """A water lily that opens while its side is brushed, from the bud to the flower."""
    share = i / 7
    colour = SIDES[side]
    drawing = put(pad("#5cc268"), scale=0.62)
    for count, length, tint in ((8, 46, light(colour, 0.15)), (7, 34, light(colour, 0.45)), (5, 22, light(colour, 0.75))):
        reach = length * (0.65 + 0.35 * share)
        wide = 13 + share
        petal = solid(f"M0 2C{-wide} {-reach * 0.4:.0f} {-wide * 0.7:.0f} {-reach * 0.8:.0f} 0 {-reach:.0f}"
                      f"C{wide * 0.7:.0f} {-reach * 0.8:.0f} {wide} {-reach * 0.4:.0f} 0 2z", tint, None, (-2, -2), 4)
        seen = max(3 if length > 40 else 0, round(count * share))
        turn = 360 / count * max(share, 0.45)
        drawing += "".join(put(petal, turn=turn * (k - (seen - 1) / 2)) for k in range(seen))
    return drawing + (flat(oval(0, 0, 4 + 5 * share), SUN) if i > 3 else "")


def pond(width, height, theme):
    """Seen from above, banks at the edges."""
    water, deep, bank, far = THEMES[theme]
    dice = random.Random(theme[:3])
    text = flat(box(0, 0, width, height), water)
    middle = width / 2, height / 2
    for r in (0.43, 0.3, 0.17):
        text += flat(
            smooth(
                [
                    (x + dice.uniform(-18, 18), y)
                    for x, y in points_on(middle, width * r, 12, squash=height / width * 0.85)
                ]
            ),
            mix(water, deep, 1.2 - r * 2),
        )
    for _ in range(int(width * height / 90000)):
        x, y = dice.uniform(0.14, 0.86) * width, dice.uniform(0.12, 0.88) * height
        text += line(
            f"M{x:.0f} {y:.0f}q22 -14 44 0t44 0", 7, mix(water, "#ffffff", 0.35 if "night" not in theme else 0.15)
        )
    for colour, inset in ((far, 0.085), (bank, 0.055)):
        rim = [(x + dice.uniform(-14, 14), y + dice.uniform(-14, 14)) for x, y in frame_points(width, height, inset)]
        text += f'<path fill-rule="evenodd" stroke="none" fill="{colour}" d="{box(-20, -20, width + 40, height + 40)}{smooth(rim)}"/>'
    for _ in range(int((width + height) / 130)):
        x = (
            dice.choice((dice.uniform(0, 0.05), dice.uniform(0.95, 1))) * width
            if dice.random() < 0.6
            else dice.random() * width
        )
        y = dice.random() * height if x < width * 0.06 or x > width * 0.94 else dice.choice((0.03, 1.0)) * height
        if theme.startswith("winter"):
            text += flat(oval(x, y, dice.uniform(16, 44), dice.uniform(12, 26)), far, 0.8)
        else:
            pen = Layer(bank, 0.25)
            text += flower(pen, round(x), round(y), dice.choice((70, 90)), dice.choice((PAPER, SUN, "#ffb8cb")))
    return text


def frame_points(width, height, inset):
    """Points along a rectangle with round corners, for a wavy bank."""
    edge = inset * min(width, height) * 1.3
    w, h = width - 2 * edge, height - 2 * edge
    for i in range(36):
        a = 2 * math.pi * i / 36
        c, s = math.cos(a), math.sin(a)
        k = (abs(c) ** 5 + abs(s) ** 5) ** -0.2
        yield width / 2 + c * k * w / 2, height / 2 + s * k * h / 2


def pictures():
    found = {}

    def frog(name, drawing):
        found[f"frog/{name}"] = picture(260, 240, drawing, view=(-65, -114, 130, 120))

    frog("frog", animals.frog(pupils=False))
    frog("open", animals.frog("open", pupils=False))
    frog("dizzy", animals.frog("dizzy", pupils=False))
    for i in range(4):
        frog(f"blink-{i}", animals.frog(lids=(0.4, 0.75, 1, 0.5)[i], pupils=False))
    for i in range(8):
        frog(f"chew-{i}", animals.frog("chewing", chew=math.sin(2 * math.pi * i / 8), lids=1 if i in (3, 4) else 0))
    # Measured from the middle of the frog's pictures, y up.
    found["frog/places.json"] = table({"eyes": [[-42, 76], [46, 76]], "eyeRadius": 9, "mouth": [0, 8], "hat": [0, 104]})
    found["frog/pupil"] = picture(20, 20, flat(oval(10, 10, 9.5), INK), flat(oval(13, 6.5, 2.8), PAPER))
    found["frog/tongue"] = picture(
        40,
        120,
        flat(box(0, 0, 40, 120), INK),
        flat(box(6, 0, 28, 120), TONGUE),
        flat(box(10, 0, 7, 120), light(TONGUE, 0.4)),
    )
    found["frog/tongue-tip"] = picture(
        60,
        60,
        solid("M10 58V28A20 20 0 0 1 50 28V58", TONGUE, None, (-4, 0), 6),
        flat(oval(24, 26, 5, 7), light(TONGUE, 0.5)),
    )
    for side in BUGS:
        for i in range(8):
            found[f"frog/{side}-{i}"] = picture(130, 130, bug(side, i), view=(-65, -65, 130, 130))
        found[f"frog/{side}-hunted"] = picture(130, 130, bug(side, 2, scared=True), view=(-65, -65, 130, 130))
        found[f"frog/{side}-flake"] = picture(
            130, 130, flake(SIDES[side], {"left": 6, "up": 8, "right": 5, "down": 7}[side]), view=(-65, -65, 130, 130)
        )
    found["frog/bubble"] = picture(
        140, 140, f'<g opacity=".3">{shape(oval(70, 70, 64), "#dff6ff", 4)}</g>', line("M28 54Q36 32 58 26", 8, PAPER)
    )
    found["frog/splash"] = picture(150, 150, splash(), view=(-75, -75, 150, 150))
    found["frog/glow"] = picture(
        160, 160, "".join(flat(oval(80, 80, r), "#ffffff", 0.16) for r in (78, 64, 50, 38, 26))
    )
    found["frog/firefly"] = picture(
        80, 80, "".join(flat(oval(40, 40, r), SUN, 0.22) for r in (38, 29, 21)), flat(oval(40, 40, 12), "#fff3b0")
    )
    flakes = ((30, 24, 9), (92, 40, 6), (58, 70, 11), (20, 96, 6), (98, 104, 8))
    found["frog/snow"] = picture(120, 120, "".join(flat(oval(x, y, r), PAPER, 0.85) for x, y, r in flakes))
    found["frog/hat"] = picture(130, 110, people.hat(RED, PAPER, "pointed"), view=(-60, -80, 130, 110))
    found["frog/pad"] = picture(340, 200, put(pad("#4fb35a"), scale=2), view=(-170, -100, 340, 200))
    found["frog/floe"] = picture(
        340,
        200,
        solid(
            "M-150 -20L-90 -74L30 -86L130 -50L156 20L80 78L-70 82z",
            "#eef8ff",
            "#b9dcf0",
            (0, -14),
            7,
            line("M-40 -50L-10 -10L-50 30M60 -40L40 10", 5, "#c7e3f4"),
        ),
        view=(-170, -100, 340, 200),
    )
    for i, (leaf, bloom) in enumerate((("#5fc46a", BERRY), ("#72d07a", None), ("#54b862", PAPER))):
        found[f"frog/leaf-{i}"] = picture(170, 110, pad(leaf, bloom), view=(-85, -55, 170, 110))
    for side in BUGS:
        for i in range(8):
            found[f"frog/{side}-lily-{i}"] = picture(120, 120, lily(side, i), view=(-60, -60, 120, 120))
    for i, (one, two) in enumerate(((ORANGE, SUN), (VIOLET, BERRY), (TEAL, SUN))):
        found[f"frog/fish-{i}"] = picture(130, 90, fade(animals.fish(one, two), 0.8), view=(-65, -45, 130, 90))
    for theme in THEMES:
        found[f"grounds/frog-{theme}"] = picture(1440, 1920, pond(1440, 1920, theme))
        found[f"grounds/frog-{theme}-wide"] = picture(2340, 1080, pond(2340, 1080, theme))
    return found
