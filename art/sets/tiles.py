"""Tiles of the games page, 400 x 400: the game at a glance, the lower fifth quiet for its name.
The tabs of the main menu are here too.
"""

from cast import animals, brush, flyers, heroes, people, rascals, toothfolk, vehicles
from sets import icons
from cast.face import face
from cast.nubo import nubo
from cast.scenery import Layer, cloud, stars
from cast.things import ball
from colours import BERRY, DOWN, INK, LEFT, PAPER, PLUM, RIGHT, SIDES, SUN, TEAL, TONGUE, UP, VIOLET, WOOD
from draw import box, clipped, flat, light, line, muted, oval, picture, points_on, put, shape, smooth, solid, star

SIZE = 400


def tile(ground, scene, floor=""):
    """A card with round corners. The scene is cut at them."""
    edge = box(5, 5, 390, 390, 56)
    inside = flat(box(0, 0, 400, 400), ground) + scene + floor
    return clipped(edge, inside) + line(edge, 9)


def rays(x, y, colour, count=12, length=420):
    return "".join(
        put(flat(f"M0 0L{-length * 0.13:.0f} {-length}H{length * 0.13:.0f}z", colour), x, y, turn=360 / count * i)
        for i in range(count)
    )


def hills(colour, y=300, height=26):
    return flat(f"M0 {y}Q100 {y - height} 200 {y}T400 {y}V400H0z", colour)


def cell(colour, x, y, size=84):
    """A block of the block game with its side's arrow."""
    side = next(name for name, tint in SIDES.items() if tint == colour)
    turn = {"up": 0, "right": 90, "down": 180, "left": 270}[side]
    arrow = put(flat("M0 -22L22 4H9V20H-9V4H-22z", PAPER), x + size / 2, y + size / 2, size / 84, turn)
    return solid(box(x, y, size, size, size * 0.2), colour, None, (-6, -7), 6) + arrow


def block():
    rows = ((LEFT, UP, None, RIGHT), (DOWN, LEFT, LEFT, UP))
    blocks = "".join(
        cell(colour, 30 + x * 86, 150 + y * 86) for y, row in enumerate(rows) for x, colour in enumerate(row) if colour
    )
    falling = flat(box(206, 0, 76, 60), light(VIOLET, 0.45), 0.6) + cell(LEFT, 202, 46)
    return tile(
        "#b9a4ec", flat(box(0, 0, 400, 400), "#b9a4ec") + falling + blocks, flat(box(0, 325, 400, 80), "#8f76d6")
    )


def mix(spring=False):
    """In spring a rabbit stirs, as in the game."""
    bars = ""
    for i, (colour, level) in enumerate(((LEFT, 150), (UP, 210), (DOWN, 100), (RIGHT, 170))):
        x = 38 + i * 85
        bars += (
            shape(box(x, 70, 68, 300, 26), "#fff6e4", 6)
            + clipped(
                box(x, 70, 68, 300, 26),
                flat(box(x, 370 - level, 68, level), colour)
                + flat(oval(x + 34, 370 - level, 40, 9), light(colour, 0.4)),
            )
            + line(box(x, 70, 68, 300, 26), 6)
        )
    stars = solid(star(242, 84, 42), SUN, width=6) + put(solid(star(0, 0, 30), SUN, width=6), 72, 62, turn=-14)
    if spring:
        who = put(animals.animal("rabbit", "laughing", paws=(0.8, 0.8)), 200, 345, 1.05)
    else:
        who = put(nubo("excited", (150, 150), squash=-0.5), 157, 250, 0.62, about=(100, 205))
    wall, ray, floor = ("#a9e3b4", "#bdeec6", "#6cc47e") if spring else ("#ff9fb2", "#ffb0c0", "#f27a92")
    return tile(wall, rays(200, 220, ray) + bars + stars + who, flat(box(0, 325, 400, 80), floor, 0.92))


def runner():
    lanes = "".join(
        flat(f"M{a} 110H{b}L{c} 400H{d}z", tint)
        for a, b, c, d, tint in (
            (110, 155, 100, -60, LEFT),
            (155, 200, 200, 100, UP),
            (200, 245, 300, 200, DOWN),
            (245, 290, 460, 300, RIGHT),
        )
    )
    child = put(people.stand(people.CHILDREN["sam"], "laughing", **people.walk(0.3, 1.35)), 200, 320, 1.25)
    return tile(
        "#a9e6f5",
        cloud(Layer(), 70, 70, 90)
        + cloud(Layer(), 330, 90, 110)
        + flat(box(0, 110, 400, 300), "#8fdc7c")
        + lanes
        + line("M155 110L100 400M200 110V400M245 110L300 400", 5, PAPER)
        + child,
        flat(box(0, 335, 400, 70), "#62c56a", 0.85),
    )


def map_():
    nodes = "".join(flat(oval(50 + x * 60, 50 + y * 60, 7), "#ffffff") for x in range(6) for y in range(6))
    way = "".join(
        line(d, 15, INK) + line(d, 8, c)
        for d, c in (("M110 290H230", RIGHT), ("M230 290V170", UP), ("M230 170H290", RIGHT), ("M290 170V110", UP))
    )
    way += (
        line("M110 290V230", 15, INK)
        + line("M110 290V230", 8, UP)
        + line("M110 230H170", 15)
        + line("M110 230H170", 8, RIGHT)
    )
    pencil = put(
        solid("M-16 -120H16V-34L0 0L-16 -34z", SUN, None, (-4, 0), 6)
        + flat("M-7 -16L0 0L7 -16z", INK)
        + shape(box(-16, -140, 32, 24, 6), LEFT, 6),
        290,
        110,
        turn=24,
    )
    return tile(
        "#7fd6d0",
        flat(box(0, 0, 400, 400), "#7fd6d0") + nodes + way + pencil + put(ladybird_(), 60, 110, 1.1, turn=30),
        flat(box(0, 325, 400, 80), "#43b5ad"),
    )


def ladybird_():
    return animals.ladybird(LEFT)


def music():
    notes = "".join(
        put(
            solid("M-14 30A14 11 0 1 1 0 22V-30L34 -40V12A14 11 0 1 1 20 4V-18L14 -16V22z", c, None, (-3, -3), 6),
            x,
            y,
            s,
            turn=t,
        )
        for x, y, s, t, c in ((70, 120, 1.0, -12, LEFT), (330, 100, 1.2, 10, SUN), (300, 220, 0.8, -8, UP))
    )
    keys = "".join(shape(box(20 + i * 45, 270, 45, 140, 8), PAPER, 5) for i in range(8)) + "".join(
        shape(box(52 + i * 45, 262, 26, 62, 5), INK, 4) for i in (0, 1, 3, 4, 5)
    )
    singer = put(animals.animal("rabbit", "laughing", paws=(1, 1)), 185, 285, 1.35)
    return tile(
        "#8f7be0", rays(200, 180, "#a08eea") + notes + singer + keys, flat(box(0, 330, 400, 80), "#6a55c4", 0.94)
    )


def coach():
    jaw = solid("M40 60Q200 -10 360 60V150Q200 110 40 150z", "#ff9aaa", None, (-4, -5), 6) + "".join(
        put(solid(toothfolk.TOOTH["incisor"], PAPER, "#d3def5", (-4, -4), 6), x, y, 0.8, turn=180)
        for x, y in ((84, 92), (142, 78), (200, 74), (258, 78), (316, 92))
    )
    germs = put(toothfolk.bacterium(0), 90, 225, 0.8) + put(toothfolk.bacterium(1), 318, 232, 0.8)
    big = put(brush.brush("kestrel", side=True), 250, 170, 1.15, turn=62, about=(30, 40))
    return tile(
        "#ffd5dc",
        flat(box(0, 0, 400, 400), "#e8657c")
        + jaw
        + germs
        + big
        + toothfolk.bubble(150, 200, 20)
        + toothfolk.bubble(190, 240, 13)
        + toothfolk.bubble(130, 250, 10),
        flat(box(0, 325, 400, 80), "#c44862"),
    )


def football():
    goal = line("M60 250V90H340V250", 16) + line("M60 250V90H340V250", 8, PAPER)
    net = line(
        "".join(f"M{x} 96V250" for x in range(88, 340, 28)) + "".join(f"M64 {y}H336" for y in range(118, 250, 26)),
        2.5,
        "#ffffff",
    )
    keeper = put(
        people.stand(people.CHILDREN["zoe"], "excited", arms=((-115, -140), (115, 140)), legs=((-25, -10), (25, 10))),
        170,
        270,
        0.95,
    )
    shot = put(ball(), 285, 240, 1.25)
    return tile(
        "#a9e0f7",
        cloud(Layer(), 90, 70, 90)
        + flat(box(0, 240, 400, 200), "#7fd676")
        + flat(box(0, 285, 400, 40), "#92e088")
        + f'<g opacity=".7">{net}</g>'
        + goal
        + keeper
        + shot,
        flat(box(0, 325, 400, 80), "#4fb35a"),
    )


def frog():
    tongue = line("M200 232Q280 190 312 118", 24) + line("M200 232Q280 190 312 118", 14, TONGUE)
    pond = (
        flat(box(0, 0, 400, 400), "#8fe0c8")
        + flat(oval(200, 300, 230, 100), "#5bc6c8")
        + flat(oval(200, 300, 120, 36), "#5fbf62")
        + flat("M200 300L330 280L330 320z", "#5bc6c8")
    )
    reeds = "".join(
        line(f"M{x} 260V{y}", 7, "#3f9f62") + solid(box(x - 8, y - 20, 16, 44, 8), "#a8704c")
        for x, y in ((42, 130), (74, 160), (366, 190))
    )
    return tile(
        "#8fe0c8",
        pond
        + reeds
        + put(animals.frog("open"), 200, 310, 1.6)
        + tongue
        + put(animals.bee(), 318, 96, 0.95)
        + put(animals.butterfly(VIOLET), 90, 86, 0.9, turn=-14),
        flat(box(0, 328, 400, 80), "#3d9fa3", 0.9),
    )


def race():
    road = flat("M0 400V262Q200 236 400 262V400z", "#6b77a8") + line("M20 276Q200 252 380 276", 5, PAPER)
    flags = "".join(
        flat(box(x * 20, 20 + y * 20, 20, 20), INK if (x + y) % 2 else PAPER) for x in range(20) for y in range(2)
    )
    return tile(
        "#ffd98a",
        flat(box(0, 0, 400, 400), "#ffd98a")
        + flags
        + hills("#9be08a", 220)
        + road
        + put(racer(LEFT, SUN), 200, 315, 1.5),
        flat(box(0, 330, 400, 80), "#46527a", 0.9),
    )


def racer(colour, second, turn=0):
    """A soap-box racer with a big driver."""
    driver = put(
        people.head(
            people.CHILDREN["kai"],
            "laughing",
            cap=solid("M-42 -2C-46 -44 -24 -54 0 -54C24 -54 46 -44 42 -2L34 -10H-34z", second)
            + flat(star(0, -34, 10), PAPER),
        ),
        -12,
        -66,
        0.78,
    )
    body = solid(
        "M-88 -20Q-96 -46 -70 -50L-40 -40H16L58 -52Q92 -44 92 -26Q92 -14 80 -14H-78Q-86 -14 -88 -20z",
        colour,
        inside=flat("M-100 -32H100V-24H-100z", second),
    )
    wing = solid("M-98 -74H-62V-62H-74L-70 -46H-84L-88 -62H-98z", second)
    return (
        wing
        + driver
        + body
        + shape(oval(40, -35, 10), PAPER, 4)
        + line("M37 -38L41 -41V-30", 3.5)
        + vehicles.wheel(-58, -16, 21, turn, second)
        + vehicles.wheel(58, -16, 21, turn, second)
    )


def pet():
    room = (
        flat(box(0, 0, 400, 400), "#ffe3b8")
        + "".join(flat(box(x, 0, 26, 270), "#ffdaa3") for x in range(0, 400, 52))
        + flat(box(0, 262, 400, 140), "#e8b27c")
        + flat(oval(200, 300, 150, 34), "#ffb3c1")
    )
    window = shape(box(250, 50, 110, 100, 12), "#bfeaf7", 6) + line("M305 50V150M250 100H360", 5)
    shelf = (
        shape(box(36, 120, 110, 12, 6), WOOD, 5)
        + put(solid(oval(0, 0, 17), LEFT), 66, 102)
        + solid(box(96, 84, 30, 35, 5), TEAL)
    )
    return tile(
        "#ffe3b8",
        room
        + window
        + shelf
        + put(nubo("laughing", (150, 60), sway=5), 200, 318, 1.15, about=(100, 205))
        + put(ball(), 330, 290, 0.7),
        flat(box(0, 332, 400, 80), "#c98a55", 0.9),
    )


def glimmora():
    air = Layer()
    foam = "".join(
        solid(oval(x, y, r), PAPER, "#d3e9f8", (-3, -3), 5)
        for x, y, r in ((238, 240, 12), (256, 226, 16), (266, 254, 14), (290, 238, 19), (300, 266, 14), (358, 286, 13))
    )
    return tile(
        "#8ed8f6",
        rays(300, 230, "#a5e2fa", 12)
        + cloud(air, 84, 92, 120)
        + hills("#9ade8e", 285)
        + flat("M-10 400Q160 270 410 300V400z", "#f6e0ae")
        + put(rascals.rascal("tinker", "side", 0.2, "surprised"), 334, 256, 1.1)
        + foam
        + put(heroes.hero("world-boy", "side"), 112, 326, 1.2)
        + toothfolk.bubble(270, 120, 16)
        + toothfolk.bubble(318, 84, 24)
        + toothfolk.bubble(236, 72, 11),
        flat(box(0, 332, 400, 80), "#5fae66", 0.9),
    )


def wizard_hat(colour=VIOLET):
    return solid(
        "M-36 -26L-4 -104Q8 -112 16 -100L8 -88L36 -26z",
        colour,
        inside=flat(star(-4, -52, 9), SUN) + flat(star(14, -36, 6), SUN) + flat(star(0, -80, 5), SUN),
    ) + solid("M-60 -26Q0 -48 60 -26Q0 -8 -60 -26z", colour)


def magic():
    sparks = "".join(
        flat(star(x, y, r, 0.4, 4), c)
        for x, y, r, c in (
            (250, 206, 15, SUN),
            (274, 232, 15, PAPER),
            (276, 186, 12, BERRY),
            (318, 150, 18, SUN),
            (362, 178, 13, UP),
            (230, 70, 14, DOWN),
        )
    )
    return tile(
        "#6a4fb0",
        rays(290, 230, "#785cc0")
        + stars(400, 220, 24, 8)
        + hills("#4d3a8e", 300)
        + put(rascals.rascal("imp", "side", 0.2, "surprised"), 334, 258, 1.1)
        + put(heroes.hero("magic-girl", "side", glow=1), 112, 328, 1.2)
        + sparks,
        flat(box(0, 332, 400, 80), "#3b2b75", 0.9),
    )


def sky_():
    air = Layer()
    return tile(
        "#7fd2f2",
        flat(oval(330, 74, 40), "#fff0a8")
        + cloud(air, 330, 300, 150)
        + put(flyers.whole("tub", 2, flyers.aviator), 200, 208, 1.1, turn=-7)
        + put(solid(star(0, 0, 34, 0.55), SUN, width=7), 66, 76, turn=-12),
        flat(box(0, 325, 400, 80), "#4aa6d8"),
    )


def paint():
    blobs = "".join(
        solid(
            smooth(
                [p for a, b in zip(points_on((x, y), r, 7, t), points_on((x, y), r * 0.66, 7, t + 26)) for p in (a, b)]
            ),
            c,
            None,
            (-5, -5),
            6,
        )
        for x, y, r, t, c in (
            (90, 100, 66, 0, LEFT),
            (310, 90, 62, 20, UP),
            (70, 260, 44, 10, RIGHT),
            (335, 250, 52, 5, DOWN),
        )
    )
    roller = put(brush.brush("curlew", side=True), 262, 222, 0.8, turn=24, about=(30, 190))
    return tile(
        "#fff6e8",
        blobs + put(animals.animal("bear", "excited", paws=(0, 0.9)), 180, 325, 1.55) + roller,
        flat(box(0, 332, 400, 80), "#f2a25e", 0.95),
    )


def dance():
    floor = "".join(
        flat(
            f"M{200 + (x - 3) * 60} 270H{200 + (x - 2) * 60}L{200 + (x - 2) * 110} 400H{200 + (x - 3) * 110}z",
            (BERRY, SUN, UP, DOWN, PLUM, LEFT)[x],
        )
        for x in range(6)
    )
    lights = flat("M60 0L10 280H150z", "#ff9fcf", 0.35) + flat("M340 0L250 280H390z", "#9fe0ff", 0.35)
    ball = line("M200 0V30", 5) + solid(
        oval(200, 58, 32),
        "#d8e4f4",
        inside=line("M165 46H235M165 62H235M168 76H232M186 26Q176 58 186 90M200 26V90M214 26Q224 58 214 90", 2.5),
    )
    left = put(
        people.stand(
            people.CHILDREN["mia"],
            "laughing",
            arms=((-120, -165), (60, 130)),
            legs=((-30, 5), (10, 5)),
            tilt=-8,
            lean=-5,
        ),
        128,
        332,
        1.08,
    )
    right = put(
        people.stand(
            people.CHILDREN["leo"],
            "excited",
            arms=((-60, -130), (120, 165)),
            legs=((-10, -5), (34, -5)),
            tilt=8,
            lean=5,
        ),
        272,
        332,
        1.08,
    )
    return tile(
        "#5d3f96",
        rays(200, 60, "#6b4ba6") + lights + floor + ball + left + right,
        flat(box(0, 336, 400, 80), "#41297a", 0.9),
    )


def tabs():
    """Five tabs, lit and unlit."""
    pad = (
        solid(
            "M26 34H74Q94 34 94 62Q94 84 82 84Q74 84 66 72H34Q26 84 18 84Q6 84 6 62Q6 34 26 34z",
            VIOLET,
            None,
            (-4, -5),
            6,
        )
        + line("M30 46V62M22 54H38", 7, PAPER)
        + flat(oval(66, 50, 5), SUN)
        + flat(oval(77, 58, 5), LEFT)
    )
    tooth = put(
        solid(toothfolk.TOOTH["molar"], PAPER, "#d3def5", (-5, -5), 6) + face(0, -58, 30, "happy"), 50, 94, 0.92
    )
    sign = icons.signs().get
    return {
        "play": pad,
        "training": tooth,
        "stats": sign("statistics"),
        "rewards": sign("gift"),
        "more": sign("settings"),
    }


def games():
    """All cards by the game's name."""
    cards = {
        "block": block, "mix": mix, "runner": runner, "map": map_, "music": music, "coach": coach, "football": football,
        "frog": frog, "race": race, "pet": pet, "glimmora": glimmora, "magic": magic, "sky": sky_, "paint": paint, "dance": dance,
    }  # fmt: skip
    return {name: draw() for name, draw in cards.items()}


def pictures():
    found = {f"tiles/{name}": picture(SIZE, SIZE, card) for name, card in games().items()}
    found["tiles/mix-spring"] = picture(SIZE, SIZE, mix(spring=True))
    for name, drawing in tabs().items():
        found[f"tabs/{name}"] = picture(100, 100, drawing)
        found[f"tabs/{name}-off"] = picture(100, 100, muted(drawing))
    return found
