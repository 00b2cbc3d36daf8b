"""The places where the shooting games are played: seen a little from above, with a way from each side
to a round clearing in the middle. Between the ways stands what makes the place.
"""

import math
import random
import re

from cast import animals, things, tracks, vehicles
from cast.scenery import (
    NEAR,
    Layer,
    balloon,
    bush,
    cloud,
    fir,
    flower,
    house,
    moon,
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
from colours import BERRY, BLUE, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, PLUM, STEEL, STONE, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, dark, fade, flat, light, line, mix, oval, polygon, put, solid, star

WIDTH, HEIGHT = 1440, 1920
MIDDLE = (720, 1030)


def distant(drawing, air, share):
    """The same drawing further away: its colours and lines take on that of the air."""
    text = re.sub("#[0-9a-f]{6}", lambda found: mix(found[0], air, share), drawing)
    return f'<g stroke="{mix(INK, air, min(0.9, share + 0.35))}">{text}</g>'


def glow(x, y, radius, colour, strength=0.5):
    return "".join(fade(flat(oval(x, y, radius * r), colour), round(strength * o, 2)) for r, o in ((1, 0.25), (0.66, 0.35), (0.36, 0.6)))


# Things of their own, standing on (0, 0).


def lantern(colour=SUN, height=150):
    return (
        line(f"M0 0V{-height}", 12)
        + line(f"M0 0V{-height}", 5, "#6a5f9c")
        + solid(box(-20, -height - 44, 40, 48, 12), colour, None, (-4, -4))
        + solid(f"M-28 {-height - 40}L0 {-height - 66}L28 {-height - 40}z", "#5a4f8c", width=4)
    )


def crystals(colour):
    return lambda: tracks.crystal(0, 0, 190, colour) + tracks.crystal(54, 8, 100, light(colour, 0.3))


def books(colours, count=4):
    text, y = "", 0
    for i in range(count):
        wide = 130 - 13 * (i % 3)
        text += solid(box(-wide / 2 + 7 * (i % 2), y - 30, wide, 30, 6), colours[i % len(colours)], None, (-4, -3)) + flat(
            box(-wide / 2 + 16 + 7 * (i % 2), y - 20, wide - 22, 6), PAPER, 0.6
        )
        y -= 30
    return text


def candle(height=90):
    return (
        solid(box(-20, -height, 40, height, 9), "#fff3df", None, (-5, -2))
        + solid(f"M0 {-height - 46}Q20 {-height - 18} 0 {-height - 8}Q-20 {-height - 18} 0 {-height - 46}z", SUN, width=4)
    )


def cauldron(colour="#6fe0a0"):
    return (
        line("M-44 -4L-54 12M44 -4L54 12", 12)
        + solid("M-70 -92Q-84 0 0 0Q84 0 70 -92z", "#4f4a7c", None, (-8, -6))
        + solid(oval(0, -92, 74, 20), "#6a649c")
        + flat(oval(0, -92, 60, 13), colour)
        + "".join(solid(oval(x, y, r), light(colour, 0.3), width=4) for x, y, r in ((-22, -104, 13), (16, -110, 16), (38, -98, 9), (4, -142, 9)))
    )


def bottle(colour=VIOLET):
    return (
        solid("M-14 -108H14V-74Q48 -56 46 -26Q42 0 0 0Q-42 0 -46 -26Q-48 -56 -14 -74z", "#e3f2ff", None, (-5, -5), inside=flat(box(-60, -48, 120, 60), colour))
        + solid(box(-17, -126, 34, 20, 5), WOOD)
        + flat(star(6, -26, 11), PAPER, 0.8)
    )


def tower(wall="#8f86c9", roof="#5a4a9c", lit=SUN):
    return (
        solid("M-44 0L-36 -190H36L44 0z", wall, None, (-9, -3))
        + solid("M-56 -186L0 -300L56 -186Q0 -168 -56 -186z", roof, None, (-8, -5))
        + "".join(solid(box(x, y, 22, 34, 11), lit, width=4) for x, y in ((-11, -160), (-24, -92), (4, -60)))
    )


def hedge(colour="#4a9c7c"):
    return solid(box(-76, -92, 152, 92, 24), colour, None, (-8, -8)) + "".join(
        flat(oval(x, y, 9), light(colour, 0.25)) for x, y in ((-48, -60), (-10, -36), (30, -64), (52, -26))
    )


def statue(colour="#b9b4dc"):
    return solid(box(-50, -40, 100, 40, 6), colour) + put(distant(animals.owl(), colour, 0.75), 0, -38, 1.1)


def telescope():
    return (
        line("M0 -96L-42 0M0 -96L42 0M0 -96V0", 13)
        + line("M0 -96L-42 0M0 -96L42 0M0 -96V0", 5, WOOD)
        + put(solid(box(-80, -20, 110, 40, 8), VIOLET, None, (-4, -5)) + solid(box(24, -26, 66, 52, 8), GOLD, None, (-4, -5)), 0, -108, turn=-34)
    )


def floating_rock(colour="#8a7fc4"):
    return solid("M-80 -80Q0 -104 80 -80Q64 -20 8 0Q-58 -26 -80 -80z", colour, None, (-8, -6)) + solid(
        "M-84 -84Q0 -118 84 -84Q60 -62 0 -66Q-60 -62 -84 -84z", "#6fc79c"
    )


def geyser(colour="#bfe8f2"):
    return solid(oval(0, -12, 78, 26), "#9f7fb4") + flat(oval(0, -16, 56, 15), colour) + "".join(
        fade(flat(oval(x, y, r), PAPER), 0.6) for x, y, r in ((-12, -54, 20), (16, -86, 25), (-8, -124, 30))
    )


def sails():
    """Round (0, 0)."""
    return "".join(put(solid("M-8 -14V-104H22V-14z", PAPER, width=4.5, inside=line("M7 -104V-14M-8 -74H22M-8 -44H22", 3)), turn=90 * i) for i in range(4)) + solid(oval(0, 0, 11), SUN)


def windmill():
    return (
        solid("M-52 0L-34 -170H34L52 0z", "#fff0d2", None, (-8, -4))
        + solid("M-40 -166Q0 -232 40 -166z", LEFT)
        + solid("M-14 0V-36A14 14 0 0 1 14 -36V0z", UP)
    )


def lighthouse():
    return (
        solid("M-44 0L-30 -210H30L44 0z", PAPER, None, (-8, -3), inside="".join(flat(box(-60, y, 120, 38), LEFT) for y in (-180, -104, -28)))
        + solid(box(-26, -250, 52, 42, 4), SUN)
        + solid("M-36 -246L0 -282L36 -246z", LEFT)
    )


def crane():
    return (
        line("M0 0V-250M-40 -250H130M0 -290L130 -250M0 -290L-40 -250M0 -290V-250", 17)
        + line("M0 0V-250M-40 -250H130M0 -290L130 -250M0 -290L-40 -250M0 -290V-250", 7, SUN)
        + line("M104 -250V-170", 5)
        + solid(box(76, -170, 56, 40, 5), LEFT)
        + solid(box(-60, -266, 34, 40, 5), STEEL)
        + solid(box(-38, -20, 76, 20, 5), STEEL)
    )


def cone():
    return solid("M-30 -8L-8 -84H8L30 -8z", ORANGE, None, (-4, -3), inside=flat(box(-40, -50, 80, 15), PAPER)) + solid(box(-40, -12, 80, 12, 5), ORANGE)


def block_of_flats(colour=UP, floors=4):
    h = floors * 50 + 24
    windows = "".join(solid(box(x, -h + 18 + 50 * i, 26, 28, 4), SUN if (i + x) % 3 else light(UP, 0.6), width=3.5) for i in range(floors) for x in (-46, -13, 20))
    return solid(box(-64, -h, 128, h, 8), colour, None, (-9, -5)) + windows


def traffic_light():
    return (
        line("M0 0V-120", 13)
        + line("M0 0V-120", 5, STEEL)
        + solid(box(-24, -206, 48, 96, 14), "#5a6aa0", None, (-4, -4))
        + "".join(flat(oval(0, y, 12), c) for y, c in ((-186, LEFT), (-158, SUN), (-130, LEAF)))
    )


def solar():
    panel = "M-76 -36L-44 -104H84L52 -36z"
    return line("M0 -40V0", 14) + line("M0 -40V0", 6, STEEL) + solid(panel, BLUE, None, (-4, -4), inside=line("M-34 -36L-2 -104M9 -36L41 -104M-60 -70H68", 4, light(BLUE, 0.5)))


def robot(colour=TEAL):
    return (
        line("M0 -150V-170", 6)
        + solid(oval(0, -176, 9), LEFT, width=4)
        + solid(box(-52, -82, 104, 70, 14), colour, None, (-6, -6))
        + solid(box(-44, -152, 88, 66, 18), light(colour, 0.45), None, (-6, -6))
        + flat(oval(-18, -122, 9), INK)
        + flat(oval(18, -122, 9), INK)
        + line("M-16 -102Q0 -92 16 -102", 5)
        + solid(box(-40, -14, 28, 14, 6), STEEL)
        + solid(box(12, -14, 28, 14, 6), STEEL)
        + flat(star(0, -48, 16), SUN)
    )


def gear(colour=GOLD, r=52):
    d = polygon([p for i in range(10) for p in ((r * math.cos(0.628 * i - 0.2), r * math.sin(0.628 * i - 0.2)), (r * math.cos(0.628 * i + 0.1), r * math.sin(0.628 * i + 0.1)), (0.78 * r * math.cos(0.628 * i + 0.16), 0.78 * r * math.sin(0.628 * i + 0.16)), (0.78 * r * math.cos(0.628 * i + 0.4), 0.78 * r * math.sin(0.628 * i + 0.4)))])
    return put(solid(d, colour, None, (-4, -4)) + solid(oval(0, 0, r * 0.3), light(colour, 0.6), width=4), 0, -r)


def container(colour):
    return solid(box(-86, -74, 172, 74, 5), colour, None, (-7, -5), inside="".join(line(f"M{x} -74V0", 4, dark(colour, 0.2)) for x in range(-66, 86, 22)))


def market_stall(colour=LEFT):
    return (
        line("M-64 0V-120M64 0V-120", 12)
        + line("M-64 0V-120M64 0V-120", 5, WOOD)
        + solid(box(-72, -56, 144, 56, 5), WOOD, None, (-5, -4))
        + solid("M-84 -112L-62 -164H62L84 -112Q63 -94 42 -112Q21 -94 0 -112Q-21 -94 -42 -112Q-63 -94 -84 -112z", colour, None, (-4, -4), inside="".join(flat(f"M{x - 10} -170H{x + 12}L{x + 18} -90H{x - 12}z", PAPER) for x in (-42, 2, 44)))
        + "".join(solid(oval(x, -64, 12), c, width=4) for x, c in ((-40, SUN), (-12, LEFT), (16, LEAF), (44, ORANGE)))
    )


def radio_mast():
    return (
        line("M-30 0L0 -190L30 0M-20 -60H20M-11 -120H11", 13)
        + line("M-30 0L0 -190L30 0M-20 -60H20M-11 -120H11", 5, LEFT)
        + solid("M-34 -196A40 40 0 0 0 34 -196z", STEEL, None, (-4, -4))
        + solid(oval(0, -206, 8), LEFT, width=4)
    )


def stand(pen_thing, *arguments, **more):
    return lambda: pen_thing(NEAR, 0, 0, *arguments, **more)


def bigger(drawing, scale, y=0):
    return lambda: put(drawing(), 0, y, scale)


def sitting(kind, feeling="happy"):
    return lambda: put(animals.animal(kind, feeling), scale=0.95)


class Thing:
    """Something that moves a little: `life` says what lies on it in the game, each with its kind, its
    picture, where it belongs, its size and its colour."""

    def __init__(self, draw, *life, scale=1.0):
        self.draw, self.life, self.scale = draw, life, scale

    def __call__(self):
        return put(self.draw(), scale=self.scale)


LANTERN = Thing(lantern, ("Glow", "glow", 0, -172, 1.5, SUN))
CANDLE = Thing(candle, ("Glow", "glow", 0, -112, 1.2, SUN))
CAULDRON = Thing(cauldron, ("Smoke", "puff", 0, -190, 0.9, "#b5f5d0"), scale=1.3)
VOLCANO = Thing(lambda: tracks.volcano(NEAR, 0, 0, 210), ("Smoke", "puff", 0, -250, 1.1, "#e5b5d0"))
GEYSER = Thing(geyser, ("Smoke", "puff", 0, -170, 1.0, PAPER))
TOADSTOOL = Thing(stand(mushroom, 210, "#8f7fe8"), ("Glow", "glow", 0, -150, 1.7, "#b5a5ff"))
HEDGE = Thing(hedge, ("Eyes", "eyes", 8, -44, 0.5, PAPER))
BUSH = Thing(stand(bush, 170, "#3f8f8a"), ("Eyes", "eyes", 0, -40, 0.5, PAPER))
CRYSTALS = Thing(crystals("#c79cf5"), ("Colours", "glow", 10, -110, 1.5, PAPER))
WINDMILL = Thing(windmill, ("Turn", "sails", 0, -164, 1.0, PAPER))
WHEEL = Thing(lambda: put(things.wheel_of_fun(130), 0, -150), ("Pop", "spark", 30, -250, 0.8, SUN))
GEARS = Thing(lambda: put(gear(TEAL, 36), 66, 0), ("Turn", "gear", 0, -52, 1.0, PAPER))
LIGHTHOUSE = Thing(lighthouse, ("Glow", "glow", 0, -229, 1.8, "#fff6a8"))
MAST = Thing(radio_mast, ("Pop", "ring", 0, -206, 1.2, PAPER))
ROCKET = Thing(lambda: put(vehicles.rocket(), 0, -120, 1.2), ("Smoke", "puff", 0, 0, 0.9, PAPER))


# name: sky (above, below), ground, way, air with its share, what stands there (large first), and the
# ground's own marks.
MAGIC = {
    "BackgroundLevel05": (("#33306b", "#8a6bb8"), "#3f6f82", "#5c8c98", ("#3d4a8a", 0.3), [stand(tree, 330, "#3f9c8c"), BUSH, stand(flower, 150, "#a9d5ff"), LANTERN, stand(flower, 120, "#ffc9ee")], "meadow"),
    "BackgroundLevel06": (("#2a2c63", "#6a5aa8"), "#4a5f8c", "#6b7fa8", ("#3a3c82", 0.26), [stand(mushroom, 300, "#e05f8c"), TOADSTOOL, stand(mushroom, 130, "#4fc9c9"), stand(bush, 150, "#4a7f9c"), lambda: animals.snail(PLUM)], "dots"),
    "BackgroundLevel07": (("#2a2558", "#5f4a9c"), "#57498c", "#7a68ac", ("#3f3580", 0.2), [crystals("#7fd6f5"), CRYSTALS, crystals("#ff9fd0"), lambda: tracks.rock(NEAR, 0, 0, 140, "#8a7fc4"), LANTERN], "shards"),
    "BackgroundLevel08": (("#3a2a58", "#a06a8c"), "#6a4a6f", "#96708c", ("#4a3568", 0.24), [bigger(lambda: books((LEFT, TEAL, SUN, VIOLET), 9), 1.05), lambda: books((BLUE, ORANGE, LEAF), 5), CANDLE, lambda: books((VIOLET, LEFT), 3), lambda: animals.owl()], "tiles"),
    "BackgroundLevel10": (("#2c3560", "#5f8c9c"), "#4f5a8f", "#7480b0", ("#3a4080", 0.22), [CAULDRON, bigger(bottle, 1.4), lambda: bottle(BERRY), lambda: cauldron("#ffb0d8"), CANDLE], "tiles"),
    "BackgroundLevel09": (("#ffd9e8", "#fff1dc"), "#f2dcf5", "#fffaf5", ("#fbe9f7", 0.35), [lambda: tracks.castle(NEAR, 0, 0, 280), stand(cloud, 190), bigger(tracks.lollipop, 1.1), sitting("unicorn"), stand(cloud, 130, "#fff6ff")], "puffs"),
    "BackgroundLevel04": (("#2f2c68", "#7f5fa8"), "#5a4f96", "#8074b8", ("#3d3a80", 0.24), [tower, lambda: tower("#a88fc0", "#8c4a86"), LANTERN, lambda: animals.owl(), lambda: statue()], "tiles"),
    "BackgroundLevel03": (("#25305f", "#5f6fb0"), "#3f7a78", "#7aa898", ("#33477c", 0.25), [HEDGE, bigger(hedge, 1.3), statue, lambda: tulip(NEAR, 0, 0, 150, "#ff9fc9"), LANTERN], "meadow"),
    "BackgroundLevel02": (("#4a2a60", "#e08a8c"), "#7c5288", "#a87aa4", ("#5a3a78", 0.22), [VOLCANO, GEYSER, sitting("dragon", "laughing"), lambda: tracks.rock(NEAR, 0, 0, 150, "#a0708f"), crystals(ORANGE)], "dots"),
    "BackgroundLevel01": (("#1f2258", "#4a4f9c"), "#3f4688", "#6a72b4", ("#30347a", 0.2), [bigger(telescope, 1.4), floating_rock, lambda: put(things.planet(54, "#f5a0c9", SUN), 0, -70), crystals(UP), lambda: put(things.planet(40, "#7fd6c9"), 0, -50)], "stars"),
    "BackgroundLevel11": (("#24325f", "#6f8fc9"), "#a9c3e8", "#dfeaf9", ("#5f7fc0", 0.24), [stand(fir, 330, "#4fa89c", snow=True), bigger(things.christmas_tree, 1.2), bigger(tracks.snowman, 0.95), lambda: things.present(LEFT, SUN, 110), LANTERN], "snow"),
}  # fmt: skip
WORLD = {
    "BackgroundLevel01": (("#7fd3f5", "#eafbff"), "#a5e08a", "#f7e3b0", ("#e8f7dc", 0.28), [WINDMILL, stand(tree, 270, LEAF, fruit=LEFT), stand(tulip, 140, LEFT), stand(bush, 160, "#7fd47c"), stand(tulip, 120, SUN)], "meadow"),
    "BackgroundLevel02": (("#6fcdf0", "#e6faff"), "#ffe6a8", "#fff6d9", ("#fff6dc", 0.28), [LIGHTHOUSE, stand(palm, 250), bigger(tracks.parasol, 1.0), things.sandcastle, lambda: animals.turtle()], "shells"),
    "BackgroundLevel03": (("#8fdaf2", "#fdf6dc"), "#cfe37f", "#e8cf9a", ("#f7f5d0", 0.28), [things.barn, lambda: put(vehicles.tractor(), 0, -6, 1.0), sitting("pig"), things.pumpkin, stand(tree, 230, "#8fdc7c", fruit=ORANGE)], "rows"),
    "BackgroundLevel04": (("#86d0f2", "#f2fbff"), "#c3cfdc", "#e9eef4", ("#eef4fa", 0.26), [lambda: block_of_flats("#ffb98a"), lambda: block_of_flats("#9fd8e8", 5), traffic_light, stand(tree, 190, LEAF), lambda: put(vehicles.car(), 0, -6)], "tiles"),
    "BackgroundLevel05": (("#74cdee", "#e3f8ff"), "#7fcfe3", "#e3c79a", ("#dff5fb", 0.26), [lambda: put(vehicles.ship(), 0, -6, 1.25), lambda: container(LEFT) + put(container(TEAL), 8, -74), lambda: container(SUN), LIGHTHOUSE, lambda: animals.whale()], "waves"),
    "BackgroundLevel06": (("#8fd4ee", "#fff6e0"), "#ecc98a", "#f7e6c4", ("#fff3d9", 0.26), [crane, lambda: put(vehicles.digger(), 0, -6, 1.1), cone, lambda: block_of_flats("#ffdf9a", 3), lambda: tracks.rock(NEAR, 0, 0, 120, STONE)], "dots"),
    "BackgroundLevel07": (("#8fe0c9", "#effce0"), "#7fcf8f", "#dcc08a", ("#e3f7d5", 0.26), [stand(palm, 300, "#4fc47c"), lambda: tracks.totem(), sitting("monkey", "laughing"), lambda: tracks.fern(NEAR, 0, 0, 170), lambda: things.tent(ORANGE)], "meadow"),
    "BackgroundLevel08": (("#8fd0ff", "#ffeaf5"), "#a8e0b8", "#ffe3c4", ("#fff0ee", 0.26), [WHEEL, lambda: market_stall(BERRY), stand(balloon, 220), lambda: things.tent(LEFT), sitting("bear", "laughing")], "confetti"),
    "BackgroundLevel09": (("#7fc4f5", "#eef7ff"), "#b5c4d9", "#dfe7f0", ("#e8f0f9", 0.24), [ROCKET, MAST, lambda: put(vehicles.plane(), 0, -60), lambda: container(UP), cone], "lines"),
    "BackgroundLevel10": (("#8fd6f0", "#fff0d0"), "#f2c98a", "#ffe9c0", ("#ffeed2", 0.26), [lambda: tracks.cactus(NEAR, 0, 0, 210), solar, bigger(solar, 1.25), lambda: tracks.rock(NEAR, 0, 0, 170, "#e0a070"), lambda: tracks.cactus(NEAR, 0, 0, 130)], "dunes"),
    "BackgroundLevel11": (("#a5c8ff", "#f5eeff"), "#c9c4ec", "#ece9fa", ("#f0ecfc", 0.24), [robot, lambda: robot(ORANGE), GEARS, MAST, lambda: gear(LEFT, 66)], "tiles"),
    "BackgroundLevel12": (("#9fd6f5", "#f5fbff"), "#e6f1fb", "#ffffff", ("#edf6fd", 0.22), [lambda: market_stall(LEFT), stand(fir, 260, snow=True), stand(house, 210, snow=True), bigger(tracks.snowman, 0.9), lambda: things.present(UP, LEFT, 110)], "snow"),
}  # fmt: skip

# Where things stand beside the ways, from the middle: how far across, how far down, how large.
SPOTS = [
    (-250, -690, 0.75, 1), (262, -700, 0.75, 0), (-450, -660, 0.8, 0), (470, -650, 0.8, 1), (-640, -680, 0.8, 1), (650, -690, 0.8, 0),
    (-330, -420, 1.15, 0), (345, -400, 1.15, 1), (-580, -420, 1.15, 1), (600, -440, 1.15, 0),
    (-262, -232, 0.85, 2), (262, -222, 0.85, 3), (-440, -190, 0.95, 3), (445, -180, 0.95, 2), (-640, -200, 1.0, 4), (645, -190, 1.0, 4),
    (-330, 345, 1.0, 4), (320, 355, 1.0, 4), (-560, 440, 1.2, 2), (560, 450, 1.2, 3),
    (-360, 640, 1.4, 1), (365, 655, 1.4, 0), (-640, 740, 1.4, 0), (650, 760, 1.4, 1),
    (-300, 868, 1.15, 3), (305, 872, 1.15, 2), (-480, 900, 1.2, 4), (490, 905, 1.2, 4),
]  # fmt: skip


def marks(kind, ground, seed):
    """Little things on the ground, hardly to be seen."""
    dice = random.Random(seed)
    pale, deep = light(ground, 0.22), dark(ground, 0.12)
    text = ""
    for _ in range(70):
        x, y = dice.uniform(0, WIDTH), dice.uniform(220, HEIGHT)
        r = dice.uniform(9, 22)
        colour = dice.choice((pale, deep))
        text += {
            "meadow": lambda: line(f"M{x:.0f} {y:.0f}q-4 -14 -10 -20M{x:.0f} {y:.0f}v-24M{x:.0f} {y:.0f}q4 -14 10 -20", 5, colour),
            "dots": lambda: flat(oval(x, y, r, r * 0.6), colour),
            "shards": lambda: flat(f"M{x:.0f} {y:.0f}l14 -26l12 26z", colour),
            "tiles": lambda: flat(box(x // 96 * 96, y // 72 * 72, 92, 68, 8), colour, 0.6),
            "puffs": lambda: flat(oval(x, y, 2.6 * r, 1.3 * r), colour, 0.7),
            "stars": lambda: flat(star(x, y, r, 0.45, 4), pale),
            "snow": lambda: flat(oval(x, y, 2.4 * r, r * 0.8), pale),
            "shells": lambda: flat(star(x, y, r * 0.9, 0.55), colour),
            "rows": lambda: line(f"M{x:.0f} {y:.0f}q30 -9 60 0t60 0", 6, colour),
            "waves": lambda: line(f"M{x:.0f} {y:.0f}q18 -14 36 0t36 0", 7, pale),
            "dunes": lambda: line(f"M{x:.0f} {y:.0f}q50 -22 100 0", 7, colour),
            "lines": lambda: flat(box(x, y // 90 * 90, 70, 9, 4), pale),
            "confetti": lambda: put(flat(box(-9, -5, 18, 10, 3), dice.choice((BERRY, SUN, UP, PAPER))), x, y, turn=dice.uniform(0, 180)),
        }[kind]()
    return text


def ways(colour, edge):
    """One from each side, and the clearing."""
    x, y = MIDDLE
    cross = (
        f"M{x - 62} 186Q{x - 100} {y - 480} {x - 128} {y - 230}Q{x - 220} {y - 170} {x - 270} {y - 104}Q{x - 500} {y - 84} 0 {y - 112}"
        f"V{y + 128}Q{x - 480} {y + 104} {x - 262} {y + 128}Q{x - 210} {y + 200} {x - 142} {y + 240}Q{x - 120} {y + 560} {x - 166} {HEIGHT}"
        f"H{x + 166}Q{x + 120} {y + 560} {x + 142} {y + 240}Q{x + 210} {y + 200} {x + 262} {y + 128}Q{x + 480} {y + 104} {WIDTH} {y + 128}"
        f"V{y - 112}Q{x + 500} {y - 84} {x + 270} {y - 104}Q{x + 220} {y - 170} {x + 128} {y - 230}Q{x + 100} {y - 480} {x + 62} 186z"
    )
    return (
        line(cross, 26, edge)
        + flat(cross, colour)
        + line(oval(x, y + 46, 205, 118), 12, light(colour, 0.25))
        + flat(oval(x, y + 46, 168, 92), light(colour, 0.14))
    )


# What floats, flies and sparkles in a place besides: kind, picture, how many, size, colour.
AIR = {
    "meadow": (("Light", "spark", 8, 0.55, "#fff6a8"), ("Bird", "bat-0", 1, 0.8, PAPER)),
    "dots": (("Light", "spark", 6, 0.5, "#c9f5ff"), ("Bird", "bat-0", 1, 0.8, PAPER)),
    "shards": (("Pop", "spark", 6, 0.9, "#d9f5ff"), ("Light", "spark", 4, 0.5, "#ffd9f5")),
    "tiles": (("Light", "spark", 6, 0.5, "#ffe9a8"), ("Cross", "owl", 1, 0.9, PAPER)),
    "puffs": (("Cloud", "cloud", 4, 1.2, PAPER), ("Pop", "spark", 5, 0.9, "#ffd166")),
    "stars": (("Pop", "spark", 8, 1.0, "#fff6c9"), ("Cross", "comet", 1, 1.1, PAPER)),
    "snow": (("Snow", "flake", 1, 1.0, PAPER),),
}
DAY_AIR = (("Cloud", "cloud", 3, 1.1, PAPER), ("Bird", "bird-0", 1, 0.8, PAPER))


def place(name, themes, is_dusk):
    """The picture, and what moves in it."""
    (above, below), ground, way, (air, share), stock, kind = themes[name]
    x, y = MIDDLE
    horizon = 175
    dice = random.Random(name + ground)
    text = sky(WIDTH, HEIGHT, above, below)
    if is_dusk:
        text += stars(WIDTH, horizon, 60, dice.random()) + moon(930, 66, 40) if sum(bytes.fromhex(above[1:])) < 500 else sun(950, 70, 44, "#fff6d0")
    else:
        text += sun(960, 66, 42, "#fff0a8")
    text += "".join(cloud(Layer(below, 0.3 if is_dusk else 0), cx, cy, size, mix(below, PAPER, 0.25 if is_dusk else 1)) for cx, cy, size in ((430, 86, 130), (640, 56, 80), (1180, 110, 150), (180, 120, 140)))
    back = mix(ground, below, 0.55)
    text += flat(ridge(WIDTH, HEIGHT, horizon - 24, 16, 2, dice.uniform(0, 6)), back)
    for i in range(7):
        far = stock[dice.randrange(2)]()
        text += put(distant(far, mix(back, below, 0.3), 0.72), 90 + 210 * i + dice.uniform(-50, 50), horizon + 6, dice.uniform(0.3, 0.4))
    text += flat(ridge(WIDTH, HEIGHT, horizon + 20, 8, 2, 1.5), ground)
    text += marks(kind, ground, name)
    text += ways(way, mix(way, ground, 0.5))
    life = []
    for dx, dy, size, which in sorted(SPOTS, key=lambda spot: spot[1]):
        shadow = fade(flat(oval(x + dx, y + dy + 3, 80 * size, 18 * size), dark(ground, 0.6)), 0.25)
        thing, px, flip = stock[which], x + dx + dice.uniform(-14, 14), dice.random() < 0.5
        text += shadow + put(distant(thing(), air, share), px, y + dy, size * 0.92, flip=flip)
        if isinstance(thing, Thing) and dy > -600:
            whole = size * 0.92 * thing.scale
            for what, shown, lx, ly, large, colour in thing.life:
                life.append(entry(what, shown, px + (-lx if flip else lx) * whole, y + dy + ly * whole, large * whole, colour))
    if kind == "snow":
        text += fade(snowflakes(WIDTH, HEIGHT, 60, 4), 0.7)
    for what, shown, count, large, colour in AIR[kind] if is_dusk or kind == "snow" else DAY_AIR:
        for _ in range(count):
            life.append(entry(what, shown, dice.uniform(250, 1190), dice.uniform(300, 1800), large, colour))
    return text, life


def entry(kind, shown, x, y, size, colour):
    """As the game reads it: in units of its world, from the middle of the picture."""
    return dict(Kind=kind, Picture=f"shooter/{shown}", X=round((x - WIDTH / 2) / 100, 2), Y=round((HEIGHT / 2 - y) / 100, 2), Size=round(size, 2), Color=colour)
