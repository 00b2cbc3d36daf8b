"""The race: cars in parts, tyres, stickers, drivers, tracks, and what lies on the road.

`cars.json` tells for each car where its parts belong, measured from the middle of the body's
picture with y up, in the picture's units, and what it costs; `paints` are the body colours.
"""

import math
import random

from cast import animals, cars, people, toothfolk, tracks, vehicles
from cast.face import face
from cast.scenery import Layer, balloon, sky
from colours import (
    BERRY,
    BLUE,
    CHEEK,
    GOLD,
    INK,
    LEAF,
    LEFT,
    ORANGE,
    PAPER,
    RED,
    SIDES,
    SKINS,
    STEEL,
    SUN,
    UP,
    VIOLET,
    WOOD,
)
from draw import (
    box,
    clipped,
    dark,
    flat,
    line,
    mix,
    number,
    oval,
    picture,
    put,
    shape,
    smooth,
    solid,
    star,
    table,
    tube,
)

from sets.sky import flying_unicorn, ufo

FRAMES = 8
SIZE = 320, 220  # of a car's picture; the ground is 12 units above its lower edge
MIDDLE = -98  # the middle of the picture, measured from the ground

DRIVERS = (
    ("child", "leo"), ("animal", "fox"), ("animal", "pig"), ("child", "ada"), ("animal", "dog"),
    ("animal", "cat"), ("child", "max"), ("animal", "bear"), ("child", "zoe"), ("animal", "panda"),
)  # fmt: skip


def driver(who, i):
    """Sits in the car and bobs; the head is round (0, 0)."""
    kind, name = who
    beat = math.sin(2 * math.pi * i / FRAMES)
    feeling = "laughing" if 2 <= i < 6 else "happy"
    if kind == "child":
        person = people.CHILDREN[name]
        top, colour, skin = people.head(person, feeling, 0.25), person.shirt, SKINS[person.skin]
        behind = people.hair_behind(person)
    else:
        top, colour, skin, behind = (
            animals.head(name, feeling, 0.15),
            animals.SITTING[name][0],
            animals.SITTING[name][0],
            "",
        )
    arm = tube([(8, 48), (30, 62 + 2 * beat), (54, 50 + 3 * beat)], 12, skin if kind == "animal" else colour)
    body = solid("M-24 64Q-30 40 0 38Q30 40 26 64z", colour)
    return behind + body + arm + put(top, 0, 2 * beat, turn=3 * beat)


def standing(who, i):
    """The driver beside the car in the garage."""
    kind, name = who
    wave = math.sin(2 * math.pi * i / FRAMES)
    if kind == "child":
        return people.stand(people.CHILDREN[name], "laughing", arms=((-30, -12), (112, 155 + 18 * wave)), tilt=3 * wave)
    return put(animals.animal(name, "laughing", paws=(0, 0.85 + 0.15 * wave), wag=4 * wave), scale=1.25)


def rubble(i, steps=12):
    """A rock that is brushed away, crack by crack."""
    t = i / (steps - 1)
    cracks = (
        "M-60 -130L-30 -90L-44 -50",
        "M40 -150L20 -100L52 -70",
        "M-20 -170L0 -130",
        "M70 -90L40 -50L60 -20",
        "M-90 -60L-60 -30",
    )
    size = 1 - 0.72 * max(0, t - 0.25) / 0.75
    edge = [(-120, 0, 0), (-112, -70), (-70, -128), (-16, -176), (44, -164), (96, -112), (122, -50), (124, 0, 0)]
    dice = random.Random(4)
    worn = [(x * size + dice.uniform(-8, 8) * t, y * size, *rest) for x, y, *rest in edge]
    body = solid(
        smooth(worn), "#a9b4cc", "#8793b0", (-8, -10), 6, line("".join(cracks[: min(5, 1 + int(t * 7))]), 6, "#6f7a99")
    )
    eyes = put(
        face(0, 0, 56, "grumpy" if t < 0.4 else "worried" if t < 0.75 else "crying", cheeks=False),
        4 * size,
        -86 * size,
        max(0.45, size),
    )
    crumbs = "".join(
        solid(oval(dice.uniform(-150, 150), -dice.uniform(4, 12), dice.uniform(7, 15) * (0.4 + t)), "#a9b4cc", width=4)
        for _ in range(int(t * 11))
    )
    return body + eyes + crumbs


def fog(i, steps=12):
    """A cloud of fog that gets thinner."""
    t = i / (steps - 1)
    puffs = [(-86, -60, 52), (-34, -104, 58), (34, -96, 62), (92, -56, 50), (-40, -44, 56), (40, -42, 54)]
    text = "".join(
        flat(oval(x * (1 + 0.25 * t), y, r * (1 - 0.4 * t)), ("#e4ebf6", "#d3dded")[k % 2], round(1 - 0.3 * t, 2))
        for k, (x, y, r) in enumerate(puffs)
    )
    return text + put(face(0, 0, 60, "sleeping" if t < 0.5 else "surprised", cheeks=True), 0, -78, 1 - 0.3 * t)


def trash(i, steps=12):
    """A heap that is tidied up, thing by thing."""
    heap = (
        put(solid("M-40 0L-34 -64H34L40 0z", "#b98a5e", inside=line("M0 -70V0", 6, "#9a6f48")), -60, 0),
        put(solid("M-16 0V-60Q-16 -70 -8 -74V-92H8V-74Q16 -70 16 -60V0z", "#8fd0a8"), 96, 0, turn=10),
        put(
            solid(
                "M-50 0Q-60 -70 -14 -84L-22 -104H22L14 -84Q60 -70 50 0z",
                "#6f7a99",
                inside=line("M-8 -82Q-20 -50 -12 -20M10 -82Q24 -50 18 -20", 5, "#55607f"),
            ),
            24,
            0,
        ),
        put(solid(box(-22, -48, 44, 48, 6), LEFT, inside=flat(box(-30, -34, 60, 14), PAPER)), -112, 0, turn=-12),
        put(solid(oval(0, 0, 26), SUN, inside=flat(oval(0, 0, 10), "#46527a")), -30, -82),
        put(solid("M-30 0L-20 -34L0 -20L20 -40L34 0z", "#fff3df"), 70, -64),
        put(solid("M0 0Q-30 -10 -26 -34Q0 -30 4 -8z", SUN) + line("M0 0L8 -12", 5), 20, -104, turn=30),
        put(toothfolk.bacterium(0, "grumpy"), -10, -128, 0.7),
    )
    left = round(len(heap) * (1 - i / steps))
    return "".join(heap[: max(1, left)]) if i < steps - 1 else heap[3]


def sign(side):
    colour = SIDES[side]
    return solid(box(6, 6, 148, 148, 34), colour, None, (-6, -7), 8) + line(box(20, 20, 120, 120, 24), 5, PAPER)


def arrow():
    """Points to the left; the game turns it."""
    return solid(
        "M44 14Q52 8 52 18V36H88Q96 36 96 44V60Q96 68 88 68H52V86Q52 96 44 90L10 58Q6 52 10 46z",
        PAPER,
        None,
        (-3, -4),
        6,
    )


def magnet(face_):
    poles = shape("M-62 22H-26V60H-62zM26 22H62V60H26z", PAPER, 6)
    bow = solid("M-62 28V-10A62 62 0 0 1 62 -10V28H26V-10A26 26 0 0 0 -26 -10V28z", RED, None, (-5, -6), 6)
    return (
        poles
        + bow
        + put(face(0, 0, 40, "happy" if face_ else "excited", cheeks=False, size=0.8), 0, -54, 0.62)
        + (
            line("M-66 74Q-44 86 -22 74M22 74Q44 86 66 74M-66 92Q-44 104 -22 92M22 92Q44 104 66 92", 6, SUN)
            if not face_
            else ""
        )
    )


def seahorse():
    return (
        solid(
            "M-4 66Q-30 60 -22 40Q-14 28 -4 38Q4 30 -6 10Q-30 -14 -22 -46Q-14 -78 18 -74Q40 -70 38 -52L64 -44Q68 -32 54 -30L30 -32Q22 -24 30 -4Q42 30 20 58Q10 70 -4 66z",
            ORANGE,
            None,
            (-5, -5),
            6,
            flat(oval(6, 6, 12, 24), "#ffe0b0"),
        )
        + solid("M-20 -12Q-48 -14 -44 12Q-28 18 -10 12z", SUN, width=5)
        + flat(oval(20, -54, 5.5, 6.5), INK)
        + flat(oval(22, -57, 2), PAPER)
        + flat(oval(14, -42, 6, 5), CHEEK)
        + solid("M-18 -66L-14 -88L0 -78L10 -92L18 -74z", SUN, width=5)
    )


def ramp():
    return solid(
        "M0 0L300 -120V0z",
        SUN,
        None,
        (-6, -8),
        7,
        "".join(flat(f"M{x} 0l40 0l30 -140h-40z", LEFT) for x in range(30, 300, 90)),
    ) + line("M300 -118V0M210 -82V0", 7)


def gap():
    """A pit across the road, behind the ramp."""
    edge = "M60 0L1040 0L1072 60L1040 120L1076 190L1050 260L40 260L66 200L30 130L72 70z"
    depth = "M60 0L1040 0L1060 38L80 38z"
    return flat(edge, "#2b2f5c") + flat(depth, "#454b86") + line(edge, 8)


def whale_ramp():
    """Under water a whale is the ramp; its fin is a picture of its own."""
    return (
        solid(
            "M0 0Q60 -10 110 -70Q170 -134 250 -128Q316 -120 316 -50Q314 -10 300 0z",
            BLUE,
            None,
            (-7, -9),
            7,
            flat("M60 0Q180 -40 330 -30V20H40z", "#e6f3ff"),
        )
        + flat(oval(270, -74, 9, 11), INK)
        + flat(oval(273, -79, 3.4), PAPER)
        + line("M284 -46Q300 -40 312 -50", 7)
        + flat(oval(252, -54, 13, 9), CHEEK)
    )


def finish():
    flags = "".join(
        flat(box(x * 30, y * 30, 30, 30), INK if (x + y) % 2 else PAPER) for x in range(12) for y in range(2)
    )
    banner = clipped(box(0, 0, 360, 60), flags) + line(box(0, 0, 360, 60), 8)
    posts = "".join(
        solid(
            box(x, 20, 22, 400, 8),
            c,
            width=7,
            inside="".join(flat(f"M{x - 10} {y}l44 -26v26l-44 26z", PAPER) for y in range(60, 440, 70)),
        )
        for x, c in ((6, LEFT), (332, UP))
    )
    return posts + banner + "".join(solid(oval(x, -14, 16), c, width=6) for x, c in ((17, SUN), (343, SUN)))


def flame(i):
    """Behind a wheel while the car is boosted."""
    t = math.sin(2 * math.pi * i / FRAMES)
    return solid(
        f"M0 -16Q-50 {number(-30 - 6 * t)} {number(-96 - 14 * t)} {number(-4 + 5 * t)}Q-70 2 -58 10Q-84 {number(20 + 5 * t)} {number(-74 - 10 * t)} 24Q-30 34 0 16z",
        ORANGE,
        width=5,
        inside=flat(f"M0 -8Q-34 -14 {number(-58 - 8 * t)} {number(2 + 3 * t)}Q-30 18 0 8z", SUN),
    )


def coin(i):
    """Turns about its upright axis."""
    angle = 2 * math.pi * i / FRAMES / 2
    width = max(0.12, abs(math.cos(angle)))
    return put(
        solid(oval(0, 0, 40), GOLD, None, (-5, -5), 6) + flat(oval(0, 0, 28), "#ffe08a") + flat(star(0, 1, 20), PAPER),
        scale=(width, 1),
    )


def guests():
    """Who comes along after a while to watch the race, in the air or under water."""
    return {
        "air": (put(balloon(Layer(edge=6), 0, 0, 250), 0, 125), put(flying_unicorn(), scale=1.1), put(ufo(), scale=1.1)),
        "sea": (put(animals.turtle(), scale=1.4), put(animals.whale(), scale=1.3), put(vehicles.submarine(), scale=1.2)),
    }


def garage(inside):
    floor = flat(box(0, 780, 2340, 300), "#8f9cc4" if inside else "#7fd47c") + flat(
        box(0, 780, 2340, 14), "#7f8cb6" if inside else "#6cc46a"
    )
    if not inside:
        text = sky(2340, 1080, "#8fdcf5", "#f2fbe6") + put(tracks.far("Summer"), 0, 250) + floor
        text += (
            flat("M760 790V330Q760 300 790 300H1550Q1580 300 1580 330V790z", "#ffd98a")
            + flat("M700 310L1170 150L1640 310z", "#f58a8f")
            + flat(box(840, 420, 660, 370, 20), "#6f7aa6")
        )
        return text + "".join(flat(box(840, y, 660, 8), "#8793bd") for y in range(460, 620, 40))
    text = (
        flat(box(0, 0, 2340, 1080), "#dfe6f7")
        + "".join(flat(box(x, 0, 10, 780), "#d0d9ef") for x in range(0, 2340, 195))
        + floor
    )
    # Below the buttons in the corners, and beside the panel.
    text += flat(box(300, 340, 420, 26, 10), WOOD) + "".join(
        put(cars.tyre(i), 360 + i * 90, 308, 1.25) for i in range(4)
    )
    return text + flat(box(970, 340, 420, 26, 10), WOOD) + "".join(
        flat(f"M{x} 340v-70h60v70z", c) + flat(f"M{x - 4} 282h68v-14h-68z", PAPER)
        for x, c in ((1000, LEFT), (1090, UP), (1180, SUN), (1270, LEAF))
    )


def card(track, i):
    """The picture of a track in the menu; its lower part is quiet for the name."""
    colours = tracks.COLOURS[track]
    edge = box(6, 6, 468, 348, 44)
    scene = (
        sky(480, 360, colours[0], colours[1], f"sky{i}")
        + put(tracks.far(track), -600, 0, 0.5)
        + put(tracks.middle(track), -500, 130, 0.6)
        + put(tracks.near(track), -300, 200, 0.5)
        + flat(box(0, 260, 480, 100), colours[4])
    )
    items = tracks.things(track)
    scene += (
        put(items[0], 70, 262, 0.72)
        + put(items[1], 410, 262, 0.66)
        + put(
            cars.painted(
                list(cars.CARS)[(1, 0, 7, 2, 6, 8, 9)[i]], driver=driver(DRIVERS[(1, 0, 7, 2, 6, 8, 9)[i]], 3)
            ),
            240,
            288,
            0.9,
        )
    )
    return clipped(edge, scene + flat(box(0, 286, 480, 80), mix(colours[5], INK, 0.65), 0.92)) + line(edge, 10)


def pictures():
    found = {}

    def middle(name, drawing, width, height=None):
        height = height or width
        found[name] = picture(width, height, drawing, view=(-width / 2, -height / 2, width, height))

    wide, high = SIZE
    table_ = {
        "paints": cars.PAINTS,
        "cars": {},
    }
    for i, (name, build) in enumerate(cars.CARS.items()):
        car = build()
        view = (-wide / 2, MIDDLE - high / 2, wide, high)
        found[f"race-cars/{name}/body"] = picture(wide, high, car.body, view=view)
        found[f"race-cars/{name}/details"] = picture(wide, high, car.details, view=view)
        for frame in range(FRAMES):
            found[f"race-cars/{name}/driver-{frame}"] = picture(
                160, 200, driver(DRIVERS[i], frame), view=(-80, -90, 160, 200)
            )
            found[f"race-garage/{name}-{frame}"] = picture(
                200, 240, standing(DRIVERS[i], frame), view=(-100, -230, 200, 240)
            )
        table_["cars"][name] = {
            "paint": car.paint, "wheels": [[x, MIDDLE - y] for x, y in car.wheels], "wheelSize": car.size,
            "driver": [car.driver[0], MIDDLE - car.driver[1] - 9], "driverSize": 0.9, "sticker": [car.sticker[0], MIDDLE - car.sticker[1]], "stickerSize": 0.7, "magnet": MIDDLE - car.driver[1] + 91,
        }  # fmt: skip
    found["race-cars/cars.json"] = table(
        {**{key: value for key, value in table_.items() if key != "cars"}, "cars": table_["cars"]}
    )
    for i in range(10):
        middle(f"race-cars/parts/wheel-{i}", cars.tyre(i), 60)
    for i in range(12):
        middle(f"race-cars/parts/sticker-{i}", cars.sticker(i), 70)

    for i, track in enumerate(tracks.COLOURS):
        colours = tracks.COLOURS[track]
        found[f"race-tracks/{track}/sky"] = picture(60, 480, sky(60, 480, colours[0], colours[1]))
        found[f"race-tracks/{track}/far"] = picture(2400, 540, tracks.far(track))
        found[f"race-tracks/{track}/middle"] = picture(2400, 320, tracks.middle(track))
        found[f"race-tracks/{track}/near"] = picture(2400, 240, tracks.near(track))
        found[f"race-tracks/{track}/road"] = picture(2400, 260, tracks.road(track))
        found[f"race-tracks/{track}/front"] = picture(2400, 150, tracks.front(track))
        for k, thing in enumerate(tracks.things(track)):
            found[f"race-tracks/{track}/thing-{k}"] = picture(240, 230, thing, view=(-120, -222, 240, 230))
        for frame in range(FRAMES):
            found[f"race-tracks/{track}/guide-{frame}"] = picture(
                200, 190, tracks.guide(track, frame), view=(-90, -180, 200, 190)
            )
        found[f"race-garage/track-{track}"] = picture(480, 360, card(track, i))

    for i in range(12):
        for name, drawing in (("rock", rubble(i)), ("fog", fog(i)), ("trash", trash(i))):
            found[f"race/{name}-{i:02}"] = picture(340, 220, drawing, view=(-170, -208, 340, 220))
    for side in SIDES:
        found[f"race/sign-{side}"] = picture(160, 160, sign(side))
    found["race/arrow"] = picture(104, 104, arrow())
    found["race/post"] = picture(30, 200, solid(box(5, 5, 20, 190, 8), STEEL))
    middle("race/magnet-0", magnet(0), 150, 220)
    middle("race/magnet-1", magnet(1), 150, 220)
    middle("race/seahorse", seahorse(), 150, 220)
    found["race/ramp"] = picture(320, 140, ramp(), view=(-10, -130, 320, 140))
    found["race/whale"] = picture(340, 150, whale_ramp(), view=(-10, -140, 340, 150))
    found["race/whale-fin"] = picture(100, 110, solid("M20 8H80Q84 70 40 100Q8 84 20 8z", dark(BLUE, 0.12), width=7))
    found["race/gap"] = picture(1100, 260, clipped(box(0, 0, 1100, 260), gap()))
    found["race/finish"] = picture(376, 470, finish(), view=(-8, -40, 376, 470))
    middle(
        "race/propeller",
        solid("M0 -8Q-22 -66 0 -70Q22 -66 0 -8Q22 66 0 70Q-22 66 0 8z", SUN, width=6) + shape(oval(0, 0, 11), STEEL, 6),
        70,
        160,
    )
    for i in range(FRAMES):
        found[f"race/flame-{i}"] = picture(130, 90, flame(i), view=(-120, -45, 130, 90))
        middle(f"race/coin-{i}", coin(i), 96)
    found["race/meter"] = picture(
        64, 260, shape(box(6, 6, 52, 248, 26), "#3d4a78", 8), flat("M36 60L18 100H30L26 130L46 88H34z", "#5a6aa0")
    )
    found["race/meter-fill"] = picture(
        64, 260, flat(box(14, 14, 36, 232, 18), SUN), flat(box(19, 24, 8, 212, 4), PAPER, 0.5)
    )
    for place, drawings in guests().items():
        for i, drawing in enumerate(drawings):
            middle(f"race/{place}-guest-{i}", drawing, 280)
    found["race/drop"] = picture(20, 50, flat("M10 2Q20 30 18 38Q16 48 10 48Q4 48 2 38Q0 30 10 2z", "#8fd0f5"))
    found["race/snowflake"] = picture(
        50, 50, "".join(put(line("M0 0V-20M0 -12L-6 -18M0 -12L6 -18", 4, PAPER), 25, 25, turn=60 * i) for i in range(6))
    )
    found["race/rays"] = picture(
        1200,
        1080,
        "".join(
            flat(f"M{x} -10h{w}L{x + w + 260} 1090h{-w * 3}z", "#ffffff", 0.12)
            for x, w in ((120, 90), (360, 50), (560, 120), (860, 60))
        ),
    )
    for i, (one, two) in enumerate(((ORANGE, SUN), (BERRY, PAPER), (VIOLET, UP), (LEAF, SUN))):
        middle(f"race/fish-{i}", animals.fish(one, two), 130, 100)
    found["grounds/race-garage-outside"] = picture(2340, 1080, garage(False))
    found["grounds/race-garage-inside"] = picture(2340, 1080, garage(True))
    found["race-garage/stand"] = picture(
        460,
        90,
        solid("M10 26V54Q120 86 230 86Q340 86 450 54V26z", ORANGE, width=7),
        solid(oval(230, 30, 220, 24), "#ffdf8f", width=7),
    )
    return found
