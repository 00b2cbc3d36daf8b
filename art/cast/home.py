"""Furniture and food of Nubo's home, each in a place of its own: it stands on (0, 0) or hangs round it."""

from cast.animals import fish
from cast.brush import beaker, paste
from cast.face import face
from cast.scenery import NEAR, flower, palm
from cast.things import apple, ball, carrot
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, RED, STEEL, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, dark, flat, light, line, mix, oval, points_on, put, shape, smooth, solid, star


def rug(colour, kind):
    """Lies flat, 560 x 170."""
    d = {
        "round": oval(0, 0, 270, 78),
        "box": "M-230 -72H230L276 72H-276z",
        "cloud": "M-250 18A70 45 0 0 1 -190 -45A90 45 0 0 1 -40 -63A100 41 0 0 1 130 -56A80 43 0 0 1 240 -13A60 40 0 0 1 200 56A90 36 0 0 1 40 67A110 32 0 0 1 -150 60A70 36 0 0 1 -250 18z",
    }[kind]
    second = light(colour, 0.5)
    inside = {
        "round": "".join(line(oval(0, 0, r, r * 0.29), 13, second) for r in (210, 140, 70)),
        "box": "".join(flat(f"M{-300} {y}H300v15H-300z", second) for y in (-50, -14, 22, 54)),
        "cloud": "".join(
            put(flat(star(0, 0, 22), second), x, y, scale=(1, 0.55))
            for x, y in ((-150, 0), (-40, -30), (70, 14), (160, -14), (-40, 36))
        ),
    }[kind]
    return solid(d, colour, None, (-4, -7), 6, inside)


def frame(colour, motif):
    """A picture on the wall, 190 x 160."""
    return (
        solid(box(-95, -80, 190, 160, 12), colour, None, (-5, -6), 6)
        + clipped(box(-75, -60, 150, 120, 6), motif)
        + line(box(-75, -60, 150, 120, 6), 5)
    )


def pot_plant(kind, colour):
    """Stands in a pot, 250 high."""
    pot = solid("M-46 -78H46L34 0H-34z", colour) + solid(box(-54, -94, 108, 22, 9), colour)
    if kind == "palm":
        return palm(NEAR, 0, -84, 150) + pot
    if kind == "cactus":
        return (
            solid(
                "M-26 -86V-180A26 26 0 0 1 26 -180V-86z",
                "#5fc47c",
                inside=line("M-9 -200V-80M9 -200V-80", 4, dark("#5fc47c", 0.2)),
            )
            + line("M26 -130H46V-156", 26)
            + line("M26 -130H46V-156", 16, "#5fc47c")
            + flat(oval(0, -206, 11), BERRY)
            + pot
        )
    if kind == "flowers":
        return (
            "".join(
                put(flower(NEAR, 0, 0, 150, c), x, -84, turn=t)
                for x, t, c in ((-18, -16, BERRY), (18, 16, SUN), (0, 0, VIOLET))
            )
            + pot
        )
    if kind == "leaves":
        return (
            "".join(
                put(
                    solid("M0 0Q34 -60 0 -130Q-34 -60 0 0z", LEAF, inside=line("M0 0V-116", 4, dark(LEAF, 0.2))),
                    0,
                    -84,
                    turn=t,
                )
                for t in (-52, 52, -26, 26, 0)
            )
            + pot
        )
    return (
        solid(
            smooth(list(points_on((0, -150), 58, 9))),
            "#6fd08a",
            inside="".join(flat(oval(x, y, 7), ORANGE) for x, y in ((-26, -160), (18, -176), (26, -136), (-8, -130))),
        )
        + solid(box(-7, -100, 14, 20), WOOD)
        + pot
    )


def shelf(colour, kind):
    """Hangs on the wall, 330 x 200."""
    things = {
        "toys": put(ball(), -110, -34, 0.95)
        + put(cars_like(), 0, 0)
        + put(solid(box(-24, -48, 48, 48, 6), SUN) + flat(star(0, -24, 14), PAPER), 110, 0),
        "books": "".join(
            solid(box(x, -h, 22, h, 3), c, width=4.5)
            for x, h, c in (
                (-140, 74, LEFT),
                (-116, 66, UP),
                (-92, 78, SUN),
                (-68, 60, LEAF),
                (40, 70, VIOLET),
                (64, 76, ORANGE),
                (88, 62, TEAL),
            )
        )
        + put(pot_plant("cactus", PAPER), 0, 0, 0.36),
        "trophies": put(
            solid("M-22 -70H22V-50Q22 -26 0 -26Q-22 -26 -22 -50z", GOLD)
            + solid("M-6 -28H6V-14H-6z", GOLD)
            + solid(box(-18, -14, 36, 14, 4), VIOLET),
            -100,
            0,
            1.2,
        )
        + put(solid(star(0, -36, 34), SUN), 0, 0)
        + put(solid(oval(0, -34, 26), UP) + flat(star(0, -34, 15), PAPER), 100, 0),
        "bath": put(beaker(LEFT), -140, -80, 0.85)
        + put(paste(TEAL), -30, -104, 0.8)
        + put(
            solid("M-22 0V-50Q-22 -60 -12 -60H12Q22 -60 22 -50V0z", LEAF)
            + solid(box(-8, -76, 16, 16, 4), PAPER, width=4),
            60,
            0,
        )
        + put(solid(box(-30, -18, 60, 18, 9), BERRY) + solid(box(-30, -38, 60, 20, 9), PAPER), 125, 0),
    }[kind]
    return things + solid(box(-165, 0, 330, 22, 8), colour, None, (0, -6), 6) + line("M-120 22V48M120 22V48", 9)


def cars_like():
    return (
        solid("M-40 -14Q-40 -30 -26 -30L-16 -46H14L26 -30Q42 -30 42 -14z", LEFT, width=4.5)
        + solid(oval(-20, -11, 11), "#5a6688", width=4.5)
        + solid(oval(22, -11, 11), "#5a6688", width=4.5)
    )


def wallpaper(colour, kind, width=600, height=600):
    """Repeats in both directions."""
    tint = mix(colour, "#ffffff", 0.4)
    text = flat(box(0, 0, width, height), colour)
    if kind == "stripes":
        return text + "".join(flat(box(x, 0, 50, height), tint) for x in range(0, width, 100))
    for x in range(0, width, 150):
        for y in range(0, height, 150):
            cx, cy = x + 75, y + 75
            if kind == "stars":
                text += flat(star(cx, cy, 26 if (x + y) // 150 % 2 else 16), tint)
            elif kind == "dots":
                text += flat(oval(cx, cy, 22), tint) + flat(oval(x, y, 12), tint)
            elif kind == "clouds":
                text += put(
                    flat("M-42 0a17 17 0 0 1 3 -33a24 24 0 0 1 43 -12a18 18 0 0 1 28 13a16 16 0 0 1 6 32z", tint),
                    cx,
                    cy + (20 if x // 150 % 2 else -10),
                    0.95,
                )
            elif kind == "hearts":
                text += put(
                    flat(
                        "M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", tint
                    ),
                    cx,
                    cy,
                    0.55,
                )
            elif kind == "tiles":
                text += flat(
                    box(x + 5, y + 5, 140, 140, 14), tint if (x + y) // 150 % 2 else mix(colour, "#ffffff", 0.18)
                )
            elif kind == "drops":
                text += flat(
                    f"M{cx} {cy - 30}Q{cx + 24} {cy + 4} {cx + 18} {cy + 16}Q{cx} {cy + 34} {cx - 18} {cy + 16}Q{cx - 24} {cy + 4} {cx} {cy - 30}z",
                    tint,
                )
    return text


def floor_(colour, kind, width=600, height=300):
    """Repeats sideways."""
    text = flat(box(0, 0, width, height), colour)
    if kind != "soft":
        text += flat(box(0, 0, width, 14), dark(colour, 0.14))
    shade = dark(colour, 0.08)
    if kind == "boards":
        text += "".join(flat(box(0, y, width, 5), shade) for y in range(70, height, 60)) + "".join(
            flat(box(x + (y // 60 % 2) * 100, y, 5, 60), shade)
            for y in range(70, height, 60)
            for x in range(0, width, 200)
        )
    elif kind == "tiles":
        text += "".join(
            flat(box(x, y, 75, 72), light(colour, 0.3))
            for x in range(0, width, 75)
            for y in range(14, height, 72)
            if (x // 75 + y // 72) % 2
        )
    else:
        text += "".join(
            flat(oval(x, y, 9, 5), light(colour, 0.35))
            for x in range(20, width, 50)
            for y in range(40 + x // 50 % 2 * 20, height, 44)
        )
    return text


def fridge(colour, kind):
    """Stands, 190 x 340."""
    door = {
        "": "",
        "magnets": put(solid(star(0, 0, 14), SUN, width=4), 30, -190)
        + put(solid(oval(0, 0, 12), LEFT, width=4), -10, -150)
        + shape(box(20, -140, 40, 50, 3), PAPER, 4)
        + line("M28 -126h24M28 -114h16", 3, UP),
        "face": face(0, -140, 56, "happy"),
        "stripes": "",
    }[kind]
    inside = (
        "".join(flat(box(-110, y, 220, 22), light(colour, 0.5)) for y in range(-330, 0, 52))
        if kind == "stripes"
        else ""
    )
    return (
        solid(box(-95, -332, 190, 322, 24), colour, None, (-8, -8), 7, inside)
        + line("M-92 -226H92", 6)
        + line("M-70 -300V-256M-70 -204V-130", 16)
        + line("M-70 -300V-256M-70 -204V-130", 7, STEEL)
        + door
        + solid(box(-74, -12, 24, 12, 3), "#5a6688")
        + solid(box(50, -12, 24, 12, 3), "#5a6688")
    )


def table_(colour, kind):
    """Stands, 560 x 210."""
    legs = "".join(solid(f"M{x} -170h26l-6 170h-14z", colour) for x in (-232, 206))
    top = solid(box(-275, -204, 550, 40, 16), colour, None, (0, -8), 7)
    if kind == "cloth":
        top = solid(
            "M-275 -204H275V-150Q240 -120 206 -150Q172 -120 138 -150Q104 -120 70 -150Q36 -120 0 -150Q-36 -120 -70 -150Q-104 -120 -138 -150Q-172 -120 -206 -150Q-240 -120 -275 -150z",
            PAPER,
            inside="".join(flat(box(x, -210, 26, 100), BERRY, 0.6) for x in range(-270, 280, 64)),
        )
    if kind == "round":
        return (
            solid("M-20 -170H20L30 -20H-30z", colour)
            + solid(oval(0, -14, 110, 18), colour)
            + solid(oval(0, -180, 270, 32), colour, None, (0, -9), 7)
        )
    return legs + top


def sink(colour, kind):
    """Stands, 260 x 300."""
    tap = line("M0 -206V-262Q0 -284 24 -284Q46 -284 46 -262", 22) + line(
        "M0 -206V-262Q0 -284 24 -284Q46 -284 46 -262", 11, STEEL
    )
    bowl = solid("M-130 -206H130Q126 -110 50 -104H-50Q-126 -110 -130 -206z", colour, None, (-7, -7), 7)
    foot = solid("M-38 -106H38L50 0H-50z", colour)
    if kind == "cabinet":
        foot = (
            solid(box(-112, -150, 224, 150, 10), WOOD)
            + line("M0 -146V-4", 5)
            + flat(oval(-16, -80, 6), INK)
            + flat(oval(16, -80, 6), INK)
        )
    if kind == "shell":
        bowl += line("M-84 -196Q-60 -140 -30 -112M84 -196Q60 -140 30 -112M0 -200V-108", 5, dark(colour, 0.2))
    if kind == "frog":
        bowl += "".join(
            shape(oval(x, -214, 22), colour, 6) + shape(oval(x, -214, 13), PAPER, 4) + flat(oval(x, -212, 6), INK)
            for x in (-70, 76)
        ) + line("M-40 -160Q0 -130 40 -160", 6)
    return foot + (tap if kind != "frog" else "") + bowl


def tub(colour, kind):
    """Stands, 520 x 230."""
    foam = "".join(
        shape(oval(x, y, r), "#e8f8ff", 4.5)
        for x, y, r in (
            (-200, -186, 26),
            (-156, -200, 32),
            (-100, -190, 30),
            (-44, -202, 34),
            (16, -190, 30),
            (72, -202, 34),
            (130, -190, 30),
            (184, -196, 30),
        )
    )
    feet = solid(oval(-170, -10, 26, 16), GOLD) + solid(oval(170, -10, 26, 16), GOLD)
    d = "M-250 -182H250Q246 -20 130 -16H-130Q-246 -20 -250 -182z"
    inside = {
        "": "",
        "dots": "".join(
            flat(oval(x, y, 14), light(colour, 0.55))
            for x in range(-220, 240, 70)
            for y in (-130 + (x // 70 % 2) * 20, -70 + (x // 70 % 2) * 20)
        ),
        "ship": flat("M-260 -110H260V-80H-260z", PAPER)
        + "".join(flat(oval(x, -140, 14), "#d9f3ff") for x in (-120, -40, 40, 120)),
        "duck": "",
    }[kind]
    text = (
        foam
        + feet
        + solid(d, colour, None, (-10, -9), 8, inside)
        + solid(box(-262, -196, 524, 26, 13), colour, None, (0, -7), 7)
    )
    if kind == "duck":
        text += (
            flat(oval(-170, -120, 9, 11), INK)
            + solid("M-250 -116L-292 -100L-246 -84z", ORANGE, width=6)
            + solid("M-20 -120Q80 -150 170 -110Q120 -50 30 -60Q-20 -70 -20 -120z", dark(colour, 0.1), width=6)
        )
    return text


# What each fills of a belly that holds 100. A token buys up to 35.
FOODS = {
    "Apple": 25, "Pear": 25, "Banana": 30, "Carrot": 25, "Strawberry": 25, "Melon": 30, "Grapes": 25, "Broccoli": 30, "Tomato": 25, "Cheese": 30, "Bread": 35, "Egg": 35,
    "Fish": 60, "Soup": 60, "Stew": 70, "Pasta": 65, "Pizza": 60, "Salad": 55, "Pancakes": 55, "Yoghurt": 30, "Milk": 25, "Rice": 60, "Corn": 25, "Nuts": 25,
}  # fmt: skip


def bowl(colour, content):
    return (
        content + solid("M-54 -46H54Q52 0 20 0H-20Q-52 0 -54 -46z", colour) + flat(star(0, -24, 10), light(colour, 0.6))
    )


def plate(content):
    return solid(oval(0, -10, 62, 14), PAPER, "#d7e2f0") + content


def food(name):
    """Stands on (0, 0), about 110 wide."""
    fruit = lambda d, c, extra="": solid(d, c) + extra  # noqa: E731
    leaf = solid("M2 -72Q12 -92 30 -86Q24 -70 2 -72z", LEAF, width=4)
    drawings = {
        "Apple": lambda: put(apple(), 0, -44, 1.5), "Carrot": lambda: put(carrot(), 0, -50, 1.1, turn=24),
        "Pear": lambda: line("M0 -84Q2 -98 10 -102", 6, "#8a5a3c") + fruit("M0 -88Q18 -88 18 -64Q40 -46 38 -26Q34 0 0 0Q-34 0 -38 -26Q-40 -46 -18 -64Q-18 -88 0 -88z", "#b8d84a"),
        "Banana": lambda: fruit("M-40 -84Q-30 -92 -24 -82Q-18 -36 40 -30Q52 -28 48 -18Q20 8 -20 -14Q-50 -40 -40 -84z", SUN, line("M-30 -66Q-20 -22 34 -20", 4, dark(SUN, 0.25))),
        "Strawberry": lambda: fruit("M0 0Q-44 -30 -40 -58Q-32 -76 0 -70Q32 -76 40 -58Q44 -30 0 0z", LEFT, "".join(flat(oval(x, y, 2.6, 3.6), SUN) for x, y in ((-18, -50), (0, -44), (18, -50), (-10, -28), (10, -28), (0, -14))) + solid("M-26 -72L-12 -86L0 -76L12 -86L26 -72Q0 -58 -26 -72z", LEAF, width=4)),
        "Melon": lambda: fruit("M-62 -56H62Q54 0 0 0Q-54 0 -62 -56z", LEAF, flat("M-48 -56H48Q40 -14 0 -14Q-40 -14 -48 -56z", LEFT) + "".join(flat(oval(x, y, 3, 4.4), INK) for x, y in ((-24, -44), (0, -36), (24, -44), (-10, -24), (12, -24))) + line("M-62 -56H62", 5)),
        "Grapes": lambda: line("M0 -84V-98", 6, "#8a5a3c") + "".join(solid(oval(x, y, 14), VIOLET, width=4.5) for x, y in ((-26, -74), (0, -78), (26, -74), (-14, -54), (14, -54), (-26, -50), (26, -50), (0, -34), (0, -14))) + leaf,
        "Broccoli": lambda: solid("M-14 0L-18 -44H18L14 0z", "#b8e08a") + solid("M-36 -40A18 18 0 0 1 -36 -70A20 20 0 0 1 -6 -84A20 20 0 0 1 28 -78A18 18 0 0 1 38 -44Q0 -30 -36 -40z", "#4fb35a"),
        "Tomato": lambda: fruit("M0 -66Q44 -76 46 -36Q44 0 0 0Q-44 0 -46 -36Q-44 -76 0 -66z", RED, solid("M-22 -72L0 -62L22 -72L12 -54L0 -50L-12 -54z", LEAF, width=4)),
        "Cheese": lambda: fruit("M-54 -40L30 -80Q56 -70 56 -40V0H-54z", SUN, flat(oval(-26, -20, 9), dark(SUN, 0.2)) + flat(oval(16, -26, 11), dark(SUN, 0.2)) + flat(oval(38, -10, 6), dark(SUN, 0.2)) + line("M-54 -40H56", 5)),
        "Bread": lambda: fruit("M-50 0V-44A24 24 0 0 1 -30 -80H30A24 24 0 0 1 50 -44V0z", "#d99a5e", flat("M-38 -8V-42A18 18 0 0 1 -26 -68H26A18 18 0 0 1 38 -42V-8z", "#fff0d2")),
        "Egg": lambda: plate(solid("M-44 -20Q-50 -40 -18 -40Q0 -56 24 -42Q54 -40 44 -20Q20 -4 -44 -20z", PAPER) + solid(oval(0, -29, 15, 11), SUN, width=4)),
        "Fish": lambda: plate(put(fish(UP, PAPER), 0, -32, 0.8) + solid("M34 -16L50 -30L56 -12z", SUN, width=4)),
        "Soup": lambda: bowl(UP, solid(oval(0, -46, 50, 13), ORANGE) + flat(oval(-14, -48, 7, 4), LEAF) + flat(oval(16, -46, 7, 4), SUN) + line("M-16 -70q8 -10 0 -20M12 -70q8 -10 0 -20", 5, "#ffffff")),
        "Stew": lambda: solid(box(-74, -38, 22, 12, 6), "#5a6688") + solid(box(52, -38, 22, 12, 6), "#5a6688") + "".join(solid(oval(x, -60, 14), c, width=4.5) for x, c in ((-30, ORANGE), (-4, "#c98756"), (24, LEAF))) + solid("M-56 -58H56V-12Q56 0 44 0H-44Q-56 0 -56 -12z", RED),
        "Pasta": lambda: bowl(LEAF, solid("M-46 -46Q-40 -84 0 -84Q40 -84 46 -46z", "#ffe08a", inside=line("M-40 -56Q-20 -86 4 -58T44 -62M-30 -74Q0 -50 30 -76", 5, dark("#ffe08a", 0.25))) + solid(oval(0, -82, 13), RED, width=4.5)),
        "Pizza": lambda: fruit("M-52 -84Q0 -102 52 -84L0 0z", "#ffd76e", flat(oval(-16, -64, 9), RED) + flat(oval(16, -62, 9), RED) + flat(oval(0, -38, 8), RED) + flat(oval(4, -78, 5, 3), LEAF) + line("M-52 -84Q0 -102 52 -84", 15) + line("M-52 -84Q0 -102 52 -84", 7, "#d99a5e")),
        "Salad": lambda: bowl(SUN, solid("M-48 -44A16 16 0 0 1 -36 -70A20 20 0 0 1 -4 -78A20 20 0 0 1 34 -70A16 16 0 0 1 48 -44z", "#8fdc6a") + solid(oval(-14, -58, 11), RED, width=4) + solid(oval(18, -60, 10), ORANGE, width=4)),
        "Pancakes": lambda: plate("".join(solid(box(-44, -32 - i * 14, 88, 16, 8), "#e8b06a", width=4.5) for i in range(3)) + solid("M-30 -62Q0 -70 30 -62Q36 -50 24 -44Q20 -54 8 -50Q0 -36 -10 -50Q-26 -44 -30 -62z", "#b5643a", width=4) + solid(oval(0, -70, 9), LEFT, width=4)),
        "Yoghurt": lambda: solid("M-36 -72H36L28 0H-28z", PAPER, inside=flat(box(-50, -52, 100, 30), BERRY)) + solid(oval(0, -73, 38, 10), "#fff3f6") + flat(oval(0, -37, 9), LEFT) + line("M18 -78L42 -108", 8) + line("M18 -78L42 -108", 3, STEEL),
        "Milk": lambda: solid("M-32 0V-70L-18 -92H18L32 -70V0z", UP, inside=flat("M-60 -34Q0 -54 60 -34V10H-60z", PAPER)) + solid(box(-20, -106, 40, 15, 4), PAPER) + flat(oval(-8, -52, 3, 4), INK) + flat(oval(8, -52, 3, 4), INK) + line("M-5 -44q5 5 10 0", 3),
        "Rice": lambda: bowl(LEFT, solid("M-44 -46Q-40 -88 0 -88Q40 -88 44 -46z", PAPER, inside="".join(flat(oval(x, y, 5, 3), "#d7e2f0") for x, y in ((-22, -58), (-8, -72), (10, -62), (24, -56), (4, -80))))),
        "Corn": lambda: fruit("M0 -100Q24 -90 22 -40Q18 0 0 0Q-18 0 -22 -40Q-24 -90 0 -100z", SUN, line("M-8 -94V-4M8 -94V-4M-20 -70H20M-21 -50H21M-20 -30H20", 3, dark(SUN, 0.25)) + solid("M0 0Q-40 -6 -40 -62Q-14 -46 0 0Q14 -46 40 -62Q40 -6 0 0z", LEAF)),
        "Nuts": lambda: solid("M-34 0Q-56 -6 -50 -34Q-34 -60 -14 -36Q4 0 -34 0z", "#c98756") + solid("M24 0Q-10 -4 0 -40Q20 -66 44 -40Q56 -6 24 0z", "#d99a5e") + solid("M-4 -40Q16 -62 46 -42Q40 -30 20 -36Q4 -30 -4 -40z", "#a8704c", width=4),
    }  # fmt: skip
    return drawings[name]()
