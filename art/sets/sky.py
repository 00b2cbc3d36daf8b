"""The sky game: vehicles and pilots, what lies on the way, and three moods of land and sky."""

import math
import random

from cast import animals, flyers, people, tracks, vehicles
from cast.face import face
from cast.scenery import (
    Layer,
    balloon,
    bush,
    cloud,
    fir,
    flower,
    house,
    moon,
    mushroom,
    sky,
    stars,
    sun,
    tree,
    tulip,
)
from cast.things import christmas_tree, present, pumpkin
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, RED, STEEL, SUN, UP, VIOLET, WOOD
from draw import box, clipped, dark, fade, flat, light, line, mix, number, oval, picture, polygon, put, smooth, solid, star
from sets import icons

# sky above and below; far mountains and their snow; woods on the hills; grass; earth
MOODS = {
    "day": ("#6fcdf2", "#e9fbff", "#a9cfe8", "#f4fbff", "#86d39a", "#5fc977", "#c98f5f"),
    "night": ("#3b2f77", "#f0a07c", "#7a6bb5", "#c3b1e6", "#5f64a8", "#4d6fae", "#5b4a7a"),
    "christmas": ("#86c6f0", "#f4f8ff", "#a9cfe8", "#f4fbff", "#c3d8ee", "#ffffff", "#a9bede"),
}


def sky_ground(mood):
    top, low, *_ = MOODS[mood]
    text = sky(720, 1070, top, low, "sky" + mood)
    if mood == "night":
        text += stars(720, 420, 70, 5) + moon(110, 380, 46)
    elif mood == "day":
        text += sun(120, 400, 54)
    else:
        text += stars(720, 500, 60, 8, PAPER)
    return picture(720, 1070, text)


def mountain(mood, i):
    """A peak whose sides meet those of any other."""
    _, low, rock, snow, *_ = MOODS[mood]
    dice = random.Random(f"mountain{i}")
    peak, top = 350 + dice.uniform(-70, 70), (60, 190, 120, 250)[i]
    edge = [(-10, 470), (90, 430 + dice.uniform(-30, 30)), (peak - 110, top + 150), (peak - 22, top + 16), (peak, top), (peak + 26, top + 24), (peak + 120, top + 170), (610, 430 + dice.uniform(-30, 30)), (710, 470)]
    d = polygon(edge + [(710, 830), (-10, 830)])
    shade = polygon([edge[4], edge[5], edge[6], edge[7], edge[8], (710, 830), (peak + 40, 830), (peak - 20, top + 300)])
    line_ = top + 130
    cap = polygon([(0, -10), (700, -10), (700, line_), (peak + 70, line_ - 10), (peak + 44, line_ + 34), (peak + 8, line_ - 12), (peak - 30, line_ + 40), (peak - 60, line_), (0, line_)])
    return picture(700, 820, clipped(d, flat(d, rock) + flat(shade, dark(rock, 0.09)) + flat(cap, snow)))


def grass(mood):
    """The edge of the ground, again and again. The surface lies a quarter from the top."""
    _, _, _, _, _, green, earth = MOODS[mood]
    dice = random.Random("grass")
    width = 420
    count = 14
    step = width / count
    blades = [(i * step, dice.uniform(8, 17)) for i in range(count)]
    top = "M-20 24" + "".join(f"L{number(x - 20 + 8)} {number(y)}L{number(x - 20 + step)} 22" for x, y in blades + [(width, blades[0][1]), (width + step, blades[1][1])])
    drips = [dice.uniform(54, 84) for _ in range(7)]
    low = "".join(
        f"Q{number(x)} {number(y)} {number(x - 30)} 46" for x, y in ((width + 30 - 60 * i, drips[i % 7]) for i in range(9))
    )
    deep = flat(f"{top}V52H{width + 60}{low}L-60 40z".replace(" 46", " 50").replace("V52", "V50"), dark(green, 0.22)) if mood != "christmas" else ""
    near = flat(f"{top}V46H{width + 60}{low}L-60 40z", green)
    shine = "".join(flat(oval(x + 14, 30, 9, 2.6), light(green, 0.4), 0.7) for x, _ in blades[::3])
    return picture(width, 100, put(deep, 0, 7) + near + shine)


def wood(mood):
    """What grows on the hills, as one soft row of crowns."""
    _, low, _, _, green, *_ = MOODS[mood]
    width = 715
    dice = random.Random("wood")
    text = ""
    for back in (True, False):
        colour = mix(green, low, 0.22) if back else green
        for i in range(13):
            x = (i + (0.5 if back else 0)) * width / 13
            size = dice.uniform(80, 118) if back else dice.uniform(58, 86)
            y = 142 if back else 146
            for shift in (-width, 0, width):
                if mood == "christmas" or i % 3 == 0:
                    text += fir(Layer(), x + shift, y, size, colour, snow=mood == "christmas")
                else:
                    text += flat(oval(x + shift, y - size * 0.42, size * 0.36, size * 0.42), colour)
        text += flat(box(-5, 122 if back else 128, width + 10, 44 if back else 40), colour)
    solid_ = {"day": "#9bdca8", "night": "#6f74b4", "christmas": "#d3e2f2"}[mood]
    return picture(600, 168, text + flat(f"M-5 140Q{width / 4:.0f} 128 {width / 2:.0f} 140T{width + 5} 140V198H-5z", solid_), view=(0, 0, width, 200))


SHOWN = 0.35  # of the size in which things on the ground are drawn
FAR = Layer(edge=13)


def trees(mood):
    """Six large things behind the edge of the ground, standing on (0, 0)."""
    lit = "#ffe27a" if mood != "day" else "#d9f3ff"
    if mood == "christmas":
        return (
            fir(FAR, 0, 0, 900, snow=True),
            house(FAR, 0, 0, 800, roof=RED, lit=lit, snow=True),
            put(christmas_tree(), scale=2.5),
            fir(FAR, 0, 0, 640, "#5fc4b0", snow=True),
            put(tracks.snowman(), scale=3),
            fir(FAR, 0, 0, 760, "#3fa58f", snow=True),
        )
    greens = (LEAF, "#8fdc7c", "#6fd0a0") if mood == "day" else ("#5b8fb8", "#6f7fc4", "#4f9fa8")
    wall = "#fff0d2" if mood == "day" else "#c9b4dc"
    return (
        tree(FAR, 0, 0, 900, greens[0], fruit=LEFT),
        house(FAR, 0, 0, 760, wall, lit=lit),
        tree(FAR, 0, 0, 760, greens[1]),
        toothbrush_tree(greens[2]),
        windmill(wall),
        tree(FAR, 0, 0, 640, greens[2], fruit=SUN),
    )


def toothbrush_tree(leaves):
    """It grows bristles."""
    bristles = "".join(solid(box(-150 + 60 * i, -860, 48, 210, 20), PAPER if i % 2 else leaves, width=13) for i in range(5))
    return solid("M-44 0L-30 -640H30L44 0z", UP, width=13) + bristles + solid(box(-170, -690, 340, 100, 46), UP, width=13)


def windmill(wall):
    sails = "".join(put(solid(box(-26, -330, 52, 270, 14), PAPER, width=12) + line("M0 -320V0", 12), 0, -560, turn=turn) for turn in (20, 110, 200, 290))
    return (
        solid("M-150 0L-100 -560H100L150 0z", wall, width=13)
        + solid("M-120 -550Q0 -760 120 -550z", LEFT, width=13)
        + solid("M-44 0V-130a44 44 0 0 1 88 0V0z", UP, width=12)
        + solid(oval(0, -330, 42), SUN, width=12)
        + sails
        + solid(oval(0, -560, 26), GOLD, width=12)
    )


def small(mood):
    """Eight small things on the ground."""
    pen = Layer(edge=13)
    if mood == "christmas":
        return (
            put(present(BERRY, SUN), scale=3),
            put(animals.penguin(), scale=2.6),
            put(animals.animal("fox", "laughing"), scale=2.4),
            put(present(UP, LEFT), scale=2.4),
            put(animals.animal("rabbit", "sleeping"), scale=2.2),
            put(animals.penguin("laughing", 1), scale=2.2),
            bush(pen, 0, 0, 240, PAPER),
            put(animals.animal("bear", "happy", paws=(1, 0)), scale=2.6),
        )
    glow = mood == "night"
    return (
        flower(pen, 0, 0, 230, BERRY),
        mushroom(pen, 0, 0, 210, LEFT if not glow else "#8fe6e0"),
        put(animals.animal("rabbit", "happy" if not glow else "sleeping"), scale=2.2),
        tulip(pen, 0, 0, 230, ORANGE) + tulip(pen, 70, 0, 180, SUN),
        put(animals.snail(), scale=2.2),
        put(animals.owl(), scale=2.2) if glow else put(animals.animal("unicorn", "laughing"), scale=2.7),
        put(pumpkin(), scale=2) if glow else put(animals.chick("laughing"), scale=2),
        bush(pen, 0, 0, 300, "#4fb88a" if not glow else "#4f7fb8"),
    )


def den(mood, inside, width=430, height=330):
    """A hollow in the earth with a room in it. The way up leads to (0, 0)."""
    earth = MOODS[mood][6]
    wall = dark(earth, 0.55)
    room = smooth([(-width / 2, 250), (-width * 0.36, 120), (-10, 96), (width * 0.36, 120), (width / 2, 250), (width * 0.36, 250 + height * 0.36), (0, 270 + height * 0.4), (-width * 0.36, 250 + height * 0.36)])
    shaft = smooth([(60, 60), (86, 100), (60, 150)], closed=False)
    return line(shaft, 46, wall) + flat(room, wall) + flat(box(-width * 0.38, 338, width * 0.76, 14, 7), light(earth, 0.25)) + inside


def lamp(x, y):
    return line(f"M{x} {y - 60}V{y - 20}", 7, WOOD) + flat(oval(x, y, 74), SUN, 0.28) + solid(f"M{x - 26} {y}L{x - 12} {y - 28}H{x + 12}L{x + 26} {y}z", LEFT, width=7) + flat(oval(x, y + 4, 10), "#fff6c9")


def below(mood):
    """Who lives under the ground."""
    bed = solid(box(-120, 280, 230, 62, 20), UP, width=9) + solid(oval(-70, 278, 50, 30), PAPER, width=8)
    sleeper = put(animals.head("bear", "sleeping"), -70, 258, 1.2) + solid("M-40 290Q40 240 112 284V318H-40z", BERRY, width=9)
    tub = solid("M-110 250H110Q104 346 50 346H-50Q-104 346 -110 250z", PAPER, width=9)
    bather = put(animals.head("mouse", "laughing"), 0, 206, 1.3) + "".join(solid(oval(x, 250, r), PAPER, width=7) for x, r in ((-76, 22), (-40, 27), (40, 25), (74, 22)))
    bones = "".join(put(line("M-40 0H40", 30, INK) + line("M-40 0H40", 17, "#fff3df") + "".join(solid(oval(x, y, 14), "#fff3df", width=6) for x in (-48, 48) for y in (-12, 12)), x, y, turn=turn) for x, y, turn in ((-90, 250, 20), (80, 320, -30)))
    skull = solid("M-70 210Q-70 130 10 132Q104 134 120 190Q124 220 60 222L50 246H-44Q-70 240 -70 210z", "#fff3df", width=9) + flat(oval(24, 176, 17), INK) + line("M60 206H112", 7)
    table = solid(box(-70, 272, 140, 16, 6), WOOD, width=7) + line("M-50 288V342M50 288V342", 14) + solid(box(-22, 240, 36, 32, 6), UP, width=6)
    ants = "".join(put(solid(oval(-26, 0, 22, 18), LEFT, width=7) + solid(oval(6, -10, 16), LEFT, width=7) + solid(oval(36, -18, 20), LEFT, width=7) + flat(oval(42, -22, 5), INK) + line("M-30 16L-40 36M4 6V34M30 2L42 30", 6), x, 306, flip=flip) for x, flip in ((-112, False), (112, True)))
    worm = line("M-100 330C-120 250 -40 250 -30 300S50 350 70 270V230", 62) + line("M-100 330C-120 250 -40 250 -30 300S50 350 70 270V230", 46, "#ff9fb2") + put(face(0, 0, 30, "happy"), 70, 222) + line(oval(56, 222, 15), 6, VIOLET) + line(oval(86, 222, 15), 6, VIOLET) + put(solid(polygon([(-50, -26), (0, -16), (50, -26), (50, 30), (0, 40), (-50, 30)]), PAPER, width=7) + line("M0 -16V40", 6), -20, 236, 0.9)
    return (
        den(mood, lamp(110, 190) + bed + sleeper),
        den(mood, lamp(-120, 190) + tub + bather),
        bones + skull,
        den(mood, lamp(0, 178) + table + ants),
        put(tracks.chest(), 0, 300, 1.9),
        den(mood, lamp(-100, 186) + worm),
    )


def board(mood):
    """A signpost, its foot at the bottom. Three digits stand in it."""
    wood_ = {"day": "#ffe0a8", "night": "#c9b4dc", "christmas": PAPER}[mood]
    snow = flat("M-62 -136Q-50 -158 0 -150T62 -136V-124Q40 -132 20 -122Q-10 -134 -30 -122Q-50 -132 -62 -124z", PAPER) if mood == "christmas" else ""
    return solid(box(-8, -92, 16, 92, 4), WOOD) + solid(box(-62, -136, 124, 62, 13), wood_) + snow


DIGITS = (
    "M16 6Q26 6 26 23T16 40T6 23T16 6z",
    "M9 14L18 6V40",
    "M7 14Q8 6 16 6Q25 6 25 14Q25 22 7 40H26",
    "M7 9Q12 6 17 6Q25 7 25 14Q25 21 15 22Q26 23 26 31Q25 40 16 40Q9 40 6 36",
    "M21 40V6L6 30H27",
    "M24 6H9L8 21Q12 18 17 19Q26 20 26 29Q25 40 15 40Q9 40 6 36",
    "M22 7Q6 14 6 29Q7 40 16 40Q26 40 26 30Q25 20 16 20Q8 21 6 29",
    "M6 6H26L13 40",
    "M16 22Q8 21 8 14Q8 6 16 6T24 14Q24 21 16 22Q6 23 6 31Q6 40 16 40T26 31Q26 23 16 22z",
    "M26 17Q24 26 16 26Q6 26 6 16Q6 6 16 6Q26 7 26 17Q26 32 10 39",
)


def digit(i):
    return line(DIGITS[i], 7)


def star_idle(colour, i):
    turn = 2 * math.pi * i / 8
    size = 46 + 3 * math.sin(turn)
    glow = flat(oval(60, 60, 56 + 3 * math.sin(turn)), light(colour, 0.4), 0.35)
    soft = smooth([p for k in range(5) for p in ((60 + size * math.sin(math.radians(72 * k)), 62 - size * math.cos(math.radians(72 * k))), (60 + size * 0.6 * math.sin(math.radians(72 * k + 36)), 62 - size * 0.6 * math.cos(math.radians(72 * k + 36))))])
    return glow + put(solid(soft, colour, None, (-4, -4), 5) + face(60, 60, 24, "happy" if i not in (5, 6) else "laughing", cheeks=False), 60, 60, turn=6 * math.sin(turn), about=(60, 60))


def star_burst(colour, i):
    share = (i + 1) / 8
    text = ""
    if i < 3:
        text += put(solid(star(0, 0, 42, 0.6), light(colour, 0.5), width=5), 60, 60, 1 + share * 0.4)
    for k in range(10):
        a = math.radians(36 * k + 10)
        reach = 14 + 40 * math.sin(share * math.pi / 2)
        size = (8 if k % 2 else 11) * (1.15 - share)
        text += flat(star(60 + reach * math.cos(a), 60 + reach * math.sin(a), size, 0.45), (colour, PAPER, SUN)[k % 3])
    return fade(text, round(1.1 - share * 0.8, 2) if i > 4 else 1)


def flying_unicorn():
    return put(animals.animal("unicorn", "laughing"), 0, 70, 1.0) + "".join(put(flyers.wing(2), side * 34, 10, 0.8, flip=side > 0) for side in (-1, 1))


def paper_plane():
    return solid("M-90 10L96 -50L20 56L-6 24z", PAPER, width=6) + solid("M-6 24L96 -50L-22 34L-16 62z", "#d8e4f5", width=6)


def ufo():
    return (
        solid("M-46 -8Q-44 -60 0 -60Q44 -60 46 -8z", "#d9f3ff", width=6)
        + put(animals.head("mouse", "happy"), 0, -20, 0.55)
        + solid("M-96 12Q-92 -14 0 -14Q92 -14 96 12Q90 38 0 38Q-90 38 -96 12z", VIOLET, width=6)
        + "".join(flat(oval(x, 14, 9), SUN) for x in (-60, -20, 20, 60))
    )


def sky_things():
    """What floats by, high up."""
    return (
        put(balloon(Layer(edge=6), 0, 0, 280), 0, 140),
        put(balloon(Layer(edge=6), 0, 0, 240, (SUN, LEFT, PAPER)), 0, 120),
        put(flying_unicorn(), scale=1.3),
        put(paper_plane(), scale=1.2),
        put(ufo(), scale=1.3),
        put(vehicles.plane(LEFT), scale=1.5, flip=True),
    )


def pad():
    """From which a flight begins."""
    stripes = "".join(flat(f"M{x} -30L{x + 26} -30L{x + 6} 30H{x - 20}z", INK) for x in range(-190, 200, 56))
    top = solid(box(-180, -22, 360, 26, 8), SUN, None, (-3, -4), inside=stripes)
    return "".join(solid(box(x, 0, 18, 24, 4), STEEL) for x in (-150, -9, 132)) + top + "".join(solid(oval(x, -16, 9), LEFT, width=4) for x in (-166, 166))


def land(mood):
    """The ground of the menu's page: hills, and a lawn with a runway."""
    _, low, _, _, woods, green, _ = MOODS[mood]
    white = mood == "christmas"
    far = flat("M0 170Q180 60 420 130T860 110T1200 80T1440 150V700H0z", mix(woods, low, 0.45))
    near = flat("M0 260Q260 150 560 230T1080 220T1440 190V700H0z", woods)
    lawn = flat("M0 360Q360 270 720 300T1440 340V700H0z", green)
    shade = dark(green, 0.1)
    runway = flat("M640 306L800 306L1040 700H400z", mix(shade, STEEL, 0.5)) + "".join(flat(f"M{720 - w} {y}H{720 + w}L{720 + w + 4} {y + h}H{720 - w - 4}z", PAPER) for y, w, h in ((330, 5, 26), (390, 8, 40), (480, 12, 56), (600, 17, 80)))
    plants = "".join(put(drawn, x, y, scale) for drawn, x, y, scale in ((trees(mood)[0], 130, 380, 0.3), (trees(mood)[1], 470, 222, 0.2), (trees(mood)[4], 1050, 345, 0.3), (trees(mood)[5], 1340, 380, 0.3)))
    friends = put(small(mood)[2], 335, 505, 0.45) + put(small(mood)[6 if not white else 1], 1100, 490, 0.45)
    return far + near + lawn + runway + plants + friends


def welcome():
    """Behind the list of children."""
    top, low, *_ = MOODS["day"]
    clouds = "".join(cloud(Layer(), x, y, size) for x, y, size in ((250, 520, 380), (1150, 380, 460), (1250, 900, 320), (180, 1020, 300)))
    return picture(1440, 1920, sky(1440, 1920, top, low) + fade(clouds, 0.8) + put(land("day"), 0, 1220))


# Nine goals, in the order of a child's record: a sign with wings, as pilots wear them.
REWARDS = (("clock", SUN), ("calendar", LEAF), ("location", ORANGE), ("tooth", VIOLET), ("side-left", LEFT), ("side-right", "#ffd258"), ("side-down", "#72d856"), ("side-up", UP), ("star", BERRY))


def reward(i):
    sign, colour = REWARDS[i]
    wings = "".join(put(flyers.wing(0), side * 40, 4, 1.15, flip=side > 0) for side in (-1, 1))
    return wings + solid(oval(0, 0, 62), colour) + flat(oval(0, 0, 47), light(colour, 0.55)) + put(icons.signs()[sign], -36, -36, 0.72)


def pictures():
    found = {}

    def middle(name, drawing, width, height=None, x=0, y=0):
        height = height or width
        found[name] = picture(width, height, drawing, view=(x - width / 2, y - height / 2, width, height))

    def standing(name, drawing, width, height, floor=20, shown=SHOWN):
        found[name] = picture(
            width * shown, height * shown, drawing, view=(-width / 2, floor - height, width, height)
        )

    for mood in MOODS:
        found[f"grounds/sky-{mood}"] = sky_ground(mood)
        folder = f"sky-{mood}/"
        found[folder + "grass"] = grass(mood)
        found[folder + "wood"] = wood(mood)
        standing(folder + "board", board(mood), 136, 164, 4, 1)
        for i, thing in enumerate(trees(mood)):
            standing(f"{folder}tree-{i}", thing, 880, 960)
        for i, thing in enumerate(small(mood)):
            standing(f"{folder}small-{i}", thing, 440, 480)
        for i, thing in enumerate(below(mood)):
            found[f"{folder}below-{i}"] = picture(224, 214, thing, view=(-230, 0, 460, 440))
        if mood != "christmas":
            white = PAPER if mood == "day" else "#b9a4dc"
            for i, size in enumerate((300, 230, 340, 190)):
                puff = cloud(Layer(), 0, 60, size, white) + fade(cloud(Layer(), -10, 66, size * 0.8, light(white, 0.5) if mood == "night" else "#dff2fb"), 0.6)
                middle(f"{folder}cloud-{i}", puff, 430, 320, 0, -20)
                found[f"{folder}mountain-{i}"] = mountain(mood, i)

    for i in range(10):
        found[f"sky/digit-{i}"] = picture(32, 46, digit(i))
    for colour, tint in (("yellow", SUN), ("blue", UP), ("red", LEFT)):
        for i in range(8):
            found[f"sky/star-{colour}-{i}"] = picture(178, 178, star_idle(tint, i), view=(0, 0, 120, 120))
            found[f"sky/star-{colour}-burst-{i}"] = picture(178, 178, star_burst(tint, i), view=(0, 0, 120, 120))
    found["grounds/sky-welcome"] = welcome()
    for i, thing in enumerate(sky_things()):
        found[f"sky/flyer-{i}"] = picture(150, 160, thing, view=(-150, -160, 300, 320))

    for name in flyers.NAMES:
        middle(f"sky/{name}-back", flyers.BACKS[name](), 300, 220)
        middle(f"sky/{name}-hull", flyers.HULLS[name](), 300, 220)
        if name != "sleigh":
            middle(f"sky/{name}-wheel", flyers.wheel(name), 84)
    for i in range(8):
        middle(f"sky/propeller-{i}", flyers.propeller(i), 60, 120)
        middle(f"sky/wing-{i}", flyers.wing(i), 220, 200)
        middle(f"sky/flame-{i}", flyers.flame(i), 190, 60)
        middle(f"sky/flag-{i}", flyers.flag(i), 190, 190)
        middle(f"sky/reindeer-{i}", flyers.reindeer(i), 280, 240)
    middle("sky/pad", pad(), 380, 66, 0, -2)
    for mood in MOODS:
        found[f"sky-menu/land-{mood}"] = picture(1440, 700, land(mood))
    for i in range(len(REWARDS)):
        middle(f"sky-menu/reward-{i}", reward(i), 320, 150)
    middle("sky/pinwheel", flyers.pinwheel(), 80)
    found["sky/wind"] = picture(220, 10, flat(box(0, 2, 220, 6, 3), PAPER))
    for who in range(len(flyers.PILOTS)):
        middle(f"sky/body-{who}", flyers.body(who), 140, 120)
        for number_, helmet in enumerate(flyers.HELMETS):
            middle(f"sky/head-{who}-{number_}", flyers.pilot(who, helmet), 170, 260)

    for i, name in enumerate(flyers.NAMES):
        wide = 470 if name == "sleigh" else 350
        found[f"sky-menu/vehicle-{i}"] = picture(wide, 290, flyers.whole(name, i % 4), view=(-195, -178, wide, 290))
    for who in range(len(flyers.PILOTS)):
        middle(f"sky-menu/face-{who}", put(people.hair_behind(people.CHILDREN[flyers.PILOTS[who]]) + people.head(people.CHILDREN[flyers.PILOTS[who]]), scale=1.3), 180, 170)
    for number_, helmet in enumerate(flyers.HELMETS):
        middle(f"sky-menu/helmet-{number_}", helmet(), 140, 150, 0, -12)
    return found
