"""Pictures of the bonus jigsaw, 1000 x 1000, to be cut into 5 x 5 pieces. A child waits for them piece
by piece, so there is something to find in every piece.
"""

import math
import random

from cast import animals, brush, cars, people, toothfolk, tracks, vehicles
from sets import music, race, tiles
from cast.face import face
from cast.nubo import nubo
from cast.rooms import bathroom
from cast.scenery import (
    Layer,
    NEAR,
    balloon,
    bush,
    cloud,
    fence,
    fir,
    flower,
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
from cast.things import (
    apple,
    ball,
    barn,
    basket,
    cake,
    campfire,
    carrot,
    christmas_tree,
    egg,
    ghost,
    kite,
    planet,
    present,
    pumpkin,
    sandcastle,
    tent,
    wheel_of_fun,
)
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, PLUM, RED, STEEL, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, dark, fade, flat, line, numbers, oval, picture, points_on, put, shape, solid, star

BRUSHING = dict(
    feeling="brushing", arms=((-25, -10), (62, 178)), held=("", put(brush.in_hand(SUN), turn=-68, scale=0.68))
)
WAVING = dict(feeling="laughing", arms=((-25, -10), (110, 165)))
CHEERING = dict(feeling="excited", arms=((-115, -155), (115, 155)))
SIZE = 1000


def child(name, scale=1.3, **how):
    return put(people.stand(people.CHILDREN[name], **how), scale=scale)


def beast(kind, feeling="happy", scale=1.1, **how):
    return put(animals.animal(kind, feeling, **how), scale=scale)


def friend(feeling="happy", scale=1.0, **how):
    return put(nubo(feeling, **how), scale=scale, about=(100, 205))


def scene(ground, *places):
    """Puts things on the ground, the farther ones (smaller y) behind the nearer. A place is x, y, thing."""
    return ground + "".join(put(thing, x, y) for x, y, thing in sorted(places, key=lambda place: place[1]))


def meadow(top="#9fe0f5", low="#f0fbe8", colours=("#c4efb8", "#a8e59c", "#8fdc84"), horizon=430, seed=1):
    dice = random.Random(seed)
    text = (
        sky(SIZE, SIZE, top, low)
        + flat(ridge(SIZE, SIZE, horizon, 34, 1, 0.6), colours[0])
        + flat(ridge(SIZE, SIZE, horizon + 130, 30, 1, 2.6), colours[1])
        + flat(ridge(SIZE, SIZE, horizon + 310, 24, 1, 4.4), colours[2])
    )
    for _ in range(46):
        x, y = dice.uniform(10, 990), dice.uniform(horizon + 60, 990)
        text += line(f"M{x:.0f} {y:.0f}l-5 -13M{x:.0f} {y:.0f}l1 -16M{x:.0f} {y:.0f}l7 -12", 4, dark(colours[2], 0.14))
    return text


def blossoms(seed, count=12, low=620, high=990, colours=(PAPER, SUN, BERRY, PLUM)):
    dice = random.Random(seed)
    return [
        (dice.uniform(20, 980), dice.uniform(low, high), flower(NEAR, 0, 0, dice.uniform(60, 84), dice.choice(colours)))
        for _ in range(count)
    ]


def bathroom_():
    wall = bathroom(SIZE, SIZE, floor=800, furnished=False)
    mirror = solid(
        box(250, 90, 500, 330, 60),
        "#e8f7ff",
        "#c5e4f5",
        (-10, -10),
        9,
        flat("M300 420L460 80H540L380 420z", PAPER, 0.6),
    )
    reflection = clipped(
        box(255, 95, 490, 320, 55),
        put(people.bust(people.CHILDREN["mia"], "laughing"), 270, 180, 1.25)
        + put(people.bust(people.CHILDREN["leo"], "laughing"), 485, 180, 1.25),
    ) + line(box(250, 90, 500, 330, 60), 9)
    shelf = (
        solid(box(40, 330, 170, 20, 8), WOOD)
        + put(brush.paste(), 50, 214, 0.9)
        + put(brush.beaker(LEFT), 118, 240, 0.95)
        + solid(box(800, 300, 170, 20, 8), WOOD)
        + put(
            solid("M-24 0V-50Q-24 -60 -14 -60H14Q24 -60 24 -50V0z", LEAF)
            + solid(box(-8, -78, 16, 18, 4), PAPER, width=4),
            850,
            300,
        )
        + put(animals.chick(), 920, 300, 0.9)
    )
    bubbles = "".join(
        toothfolk.bubble(x, y, r)
        for x, y, r in (
            (120, 120, 34),
            (190, 60, 20),
            (60, 190, 17),
            (850, 130, 30),
            (920, 70, 18),
            (800, 60, 14),
            (500, 480, 22),
            (240, 520, 16),
            (760, 510, 26),
            (690, 470, 13),
            (330, 470, 14),
        )
    )
    basin = (
        solid("M60 790H940Q940 1010 760 1030H240Q60 1010 60 790z", PAPER, "#dbe6f5", (-12, -12), 9)
        + solid(oval(500, 790, 442, 50), "#d9f0fb", width=9)
        + "".join(
            toothfolk.bubble(x, y, r)
            for x, y, r in (
                (200, 780, 30),
                (260, 760, 40),
                (330, 786, 28),
                (640, 770, 36),
                (710, 784, 44),
                (800, 776, 30),
            )
        )
    )
    people_ = put(child("mia", 1.9, **BRUSHING), 245, 925) + put(child("leo", 1.9, **BRUSHING), 755, 925)
    return (
        wall
        + mirror
        + reflection
        + shelf
        + bubbles
        + people_
        + basin
        + put(friend("excited", 1.15, arms=(150, 150)), 500, 836)
        + put(toothfolk.tooth("milk", "laughing", (40, 140), "foam"), 140, 900, 0.95)
        + put(toothfolk.tooth("molar", "proud", (60, 60), "clean", "crown"), 860, 920, 1.0)
        + toothfolk.bubble(420, 900, 26)
        + toothfolk.bubble(580, 930, 20)
        + put(animals.fish(ORANGE, SUN), 500, 960, 0.8)
    )


def farm():
    return scene(
        meadow() + sun(860, 110, 60) + cloud(Layer(), 180, 130, 190) + cloud(Layer(), 520, 90, 130) + cloud(Layer(), 700, 230, 110),
        (330, 520, fence(NEAR, 0, 0, 250, 46)), (760, 560, put(barn(), scale=1.15)), (110, 500, tree(NEAR, 0, 0, 240, LEAF, fruit=LEFT)), (500, 470, tree(NEAR, 0, 0, 160, "#8fdc7c")), (400, 480, house(NEAR, 0, 0, 150)),
        (270, 610, put(vehicles.tractor(), scale=1.4)), (920, 650, beast("dog", "laughing", 1.1)), (560, 700, beast("pig", "happy", 1.25)), (430, 720, beast("pig", "laughing", 0.9)),
        (120, 790, child("ivy", 1.35, **WAVING)), (880, 840, child("ben", 1.35, feeling="laughing")), (700, 800, put(animals.chick(), scale=1.1)), (770, 840, put(animals.chick(), scale=0.9)), (640, 850, put(animals.chick(), scale=0.8)),
        (260, 870, put(basket(), scale=1.1)), (240, 812, apple()), (280, 810, apple(LEAF)), (380, 940, beast("rabbit", "excited", 1.15)), (500, 960, carrot()), (560, 975, carrot()), (950, 975, put(pumpkin(), scale=0.9)),
        (60, 960, put(animals.snail(), scale=1.0)), (190, 330, put(animals.butterfly(), scale=0.8)), (620, 330, put(animals.bee(), scale=0.7)), (340, 300, put(kite(), scale=0.9)), *blossoms(3, 10, 880),
    )  # fmt: skip


def sea():
    dice = random.Random(5)
    water = sky(SIZE, SIZE, "#6fd6ee", "#1f78b8") + "".join(
        flat(f"M{x} 0h{w}L{x + w + 130} 1000H{x - w}z", PAPER, 0.08)
        for x, w in ((90, 70), (350, 40), (560, 90), (820, 50))
    )
    water += flat(ridge(SIZE, SIZE, 800, 30, 1, 0.4), "#4f9fd0") + flat(ridge(SIZE, SIZE, 880, 20, 2, 2), "#f2d59a")
    water += "".join(
        toothfolk.bubble(dice.uniform(20, 980), dice.uniform(60, 860), dice.uniform(6, 20)) for _ in range(26)
    )
    fishes = [
        (
            dice.uniform(60, 940),
            y,
            put(
                animals.fish(*dice.choice(((ORANGE, SUN), (BERRY, PAPER), (VIOLET, SUN), (LEAF, SUN), (RED, ORANGE)))),
                0,
                0,
                dice.uniform(0.55, 0.95),
                flip=dice.random() < 0.5,
            ),
        )
        for y in (110, 190, 280, 350, 430, 500, 590, 660)
    ]
    return scene(
        water, *fishes, (700, 210, put(animals.whale(), scale=1.5)), (260, 330, put(vehicles.submarine(ORANGE), scale=1.55)), (580, 520, put(tracks.octopus(), scale=1.7)), (880, 560, put(race.seahorse(), scale=0.95)), (110, 640, put(animals.turtle(), 0, 0, 1.15, turn=-14)),
        (90, 930, tracks.coral(NEAR, 0, 0, 230, BERRY)), (230, 900, tracks.weed(NEAR, 0, 0, 260)), (930, 930, tracks.coral(NEAR, 0, 0, 250, VIOLET)), (800, 900, tracks.weed(NEAR, 0, 0, 200, "#7fd06a")), (370, 960, put(tracks.chest(), scale=1.25)), (640, 950, tracks.coral(NEAR, 0, 0, 170, ORANGE)),
        (530, 980, put(solid(star(0, 0, 40), BERRY) + face(0, 2, 22, "happy"), 0, -20)), (750, 985, put(animals.snail(), scale=0.9)), (480, 800, child("finn", 1.1, feeling="excited", arms=((-100, -120), (100, 120)), legs=((-40, -20), (40, 20)), cap=line(oval(0, 2, 34, 17), 12) + line(oval(0, 2, 34, 17), 5, SUN))), (160, 985, rock_(120)),
    )  # fmt: skip


def rock_(size, colour="#8fa8d8"):
    return tracks.rock(NEAR, 0, 0, size, colour)


def space():
    night = (
        flat(box(0, 0, SIZE, SIZE), "#2c3676")
        + flat(oval(200, 820, 420, 260), "#343f86")
        + flat(oval(860, 240, 380, 240), "#353f88")
        + stars(SIZE, SIZE, 120, 9)
    )
    alien = lambda i, feeling: put(toothfolk.bacterium(i, feeling), scale=1.25)  # noqa: E731
    return scene(
        night + line("M-20 700Q420 560 1020 760", 12, "#46519c") + line("M-20 380Q500 260 1020 420", 12, "#46519c") + put(planet(700, "#b9c2e8"), 500, 1550),
        (150, 150, planet(84, ORANGE, SUN)), (860, 150, planet(96, UP, None, "happy")), (500, 90, planet(44, BERRY)), (90, 470, planet(60, LEAF, None, "sleeping")), (930, 520, planet(54, VIOLET, PLUM)),
        (500, 420, put(vehicles.rocket(feeling="laughing"), 0, 0, 2.2, turn=24)), (700, 300, put(solid(star(0, 0, 40), SUN) + face(0, 2, 22, "wink"))), (300, 300, put(solid(star(0, 0, 32), SUN) + face(0, 2, 18, "happy"))),
        (220, 935, child("zoe", 1.25, feeling="excited", arms=((-115, -155), (70, 100)), cap=helmet())), (760, 930, child("omar", 1.25, **{**WAVING, "cap": helmet()})),
        (490, 900, friend("cheeky", 1.05, arms=(70, 150))), (80, 960, alien(5, "laughing")), (920, 960, alien(1, "excited")), (310, 700, put(ufo(), scale=0.9)), (640, 700, put(ufo(BERRY), scale=0.8)), (370, 975, alien(3, "happy")), (620, 970, alien(0, "cheeky")), (860, 930, put(solid(box(-4, -110, 8, 110, 4), STEEL) + solid("M4 -108H80V-56H4z", LEFT) + put(flat(toothfolk.TOOTH["molar"], PAPER), 42, -62, 0.4))),
        (130, 640, beast("cat", "laughing", 0.9)), (800, 640, beast("dog", "excited", 0.9)),
    )  # fmt: skip


def helmet():
    """A glass ball round the head."""
    return (
        f'<g opacity=".2">{flat(oval(0, -4, 58), "#bfe9ff")}</g>'
        + line(oval(0, -4, 58), 6)
        + line("M-40 -28Q-30 -46 -12 -50", 6, PAPER)
    )


def ufo(colour=TEAL):
    return (
        solid("M-40 -10Q-38 -56 0 -56Q38 -56 40 -10z", "#d9f3ff")
        + face(0, -26, 24, "happy")
        + solid("M-90 6Q-50 -20 0 -20Q50 -20 90 6Q50 34 0 34Q-50 34 -90 6z", colour)
        + "".join(flat(oval(x, 10, 7), SUN) for x in (-54, -18, 18, 54))
    )


def jungle():
    ground = meadow("#a5ecc8", "#eefbd8", ("#8fd8a4", "#64c088", "#45a873"), 400, 2)
    back = "".join(
        tree(Layer("#dff7dc", 0.35), x, 470, s, c)
        for x, s, c in (
            (60, 330, "#3fae7c"),
            (250, 280, "#5cc48c"),
            (470, 350, "#46b482"),
            (700, 300, "#5cc48c"),
            (920, 360, "#3fae7c"),
        )
    )
    vine = (
        line("M-10 30Q150 200 320 40T650 60T1010 20", 15)
        + line("M-10 30Q150 200 320 40T650 60T1010 20", 7, "#5fb36a")
        + "".join(
            put(solid("M0 0Q18 10 0 34Q-18 10 0 0z", LEAF, width=4), x, y)
            for x, y in ((60, 96), (130, 118), (230, 108), (420, 40), (500, 60), (740, 80), (850, 70))
        )
    )
    return scene(
        ground + back + vine,
        (200, 205, beast("monkey", "laughing", 0.95, paws=(1, 0.3))), (820, 190, put(animals.owl(BERRY), scale=1.0)), (560, 190, put(animals.butterfly(VIOLET), scale=0.9)), (380, 250, put(animals.bee(), scale=0.7)),
        (90, 620, palm(NEAR, 0, 0, 300)), (930, 640, palm(NEAR, 0, 0, 290)), (320, 640, beast("elephant", "laughing", 1.7)), (640, 620, beast("tiger", "happy", 1.35)), (800, 700, tracks.totem()),
        (180, 800, beast("lion", "laughing", 1.3)), (500, 800, child("kai", 1.35, **WAVING)), (640, 830, child("ada", 1.35, feeling="excited")), (850, 870, beast("panda", "happy", 1.3)), (380, 880, beast("koala", "laughing", 1.0)),
        (70, 900, tracks.fern(NEAR, 0, 0, 170)), (950, 960, tracks.fern(NEAR, 0, 0, 180)), (740, 970, put(animals.turtle(), scale=1.2)), (540, 980, put(animals.frog("open"), scale=1.05)), (260, 975, mushroom(NEAR, 0, 0, 110)), (140, 985, mushroom(NEAR, 0, 0, 80, SUN)), (430, 990, put(animals.snail(BERRY), scale=0.9)), *blossoms(8, 7, 700, colours=(BERRY, SUN)),
    )  # fmt: skip


def town():
    ground = sky(SIZE, SIZE, "#9fe0f7", "#fff6e0") + cloud(Layer(), 160, 110, 170) + cloud(Layer(), 760, 90, 190)
    ground += "".join(
        flat(box(x, y, 110, 500, 10), c)
        + "".join(flat(box(x + 16 + i * 42, y + 20 + k * 44, 26, 26, 4), "#fff3c8") for i in range(2) for k in range(4))
        for x, y, c in (
            (30, 190, "#cfd8f5"),
            (180, 250, "#f7d6dc"),
            (390, 160, "#d6e9f7"),
            (560, 240, "#e6daf7"),
            (710, 180, "#d3f0e2"),
            (860, 240, "#f9e4c4"),
        )
    )
    ground += (
        flat(box(0, 520, SIZE, 480), "#c8cfe4")
        + flat(box(0, 600, SIZE, 160), "#7f8ab4")
        + "".join(flat(box(x, 674, 70, 12, 6), PAPER) for x in range(20, 1000, 130))
        + "".join(flat(box(430 + i * 34, 606, 20, 148, 4), PAPER) for i in range(4))
        + flat(box(0, 850, SIZE, 150), "#a8e59c")
    )
    shops = "".join(
        put(house(NEAR, 0, 0, 230, w, r, d), x, 560)
        for x, w, r, d in (
            (120, "#ffe9b8", LEFT, UP),
            (340, "#d9f3ff", VIOLET, SUN),
            (560, "#ffe0e6", TEAL, LEFT),
            (780, "#e8f7d6", ORANGE, VIOLET),
        )
    )
    return scene(
        ground + shops,
        (930, 570, tree(NEAR, 0, 0, 190)), (230, 150, put(vehicles.plane(), scale=0.85)), (620, 190, balloon(NEAR, 0, 0, 190)), (220, 690, put(vehicles.bus(), scale=1.1)), (760, 670, put(vehicles.engine(), scale=1.1)), (540, 770, put(vehicles.car(VIOLET), scale=1.05)), (120, 780, put(vehicles.car(SUN), scale=0.9)), (880, 775, put(vehicles.digger(), scale=0.85)),
        (100, 930, child("tom", 1.15, **WAVING)), (220, 940, put(people.stand(people.GROWN_UPS["mother"]), scale=1.15)), (340, 960, beast("dog", "laughing", 0.95)), (470, 950, child("nia", 1.15, feeling="laughing")), (580, 955, put(people.stand(people.GROWN_UPS["grandmother"], "laughing"), scale=1.1)), (700, 970, beast("cat", "happy", 0.9)), (810, 950, child("max", 1.15, **CHEERING)), (920, 960, tree(NEAR, 0, 0, 170, "#8fdc7c")), (400, 985, put(ball(), scale=0.8)), (30, 990, bush(NEAR, 0, 0, 110)), (640, 995, bush(NEAR, 0, 0, 90)),
    )  # fmt: skip


def building():
    ground = meadow("#bfe6fb", "#fff4dc", ("#e8cf9f", "#dfbf88", "#d3ad72"), 470, 6)
    frame = (
        "".join(solid(box(x, 190, 20, 350, 4), ORANGE) for x in (390, 520, 650))
        + "".join(solid(box(370, y, 320, 18, 4), ORANGE) for y in (190, 310, 430))
        + shape(box(410, 450, 110, 88), "#f2a07f", 5)
        + line("M412 480H518M412 508H518M450 452V480M490 480V508M440 508V536", 4)
    )
    crane = (
        line("M830 560V90H420M830 90H960M830 60L540 90M830 60L940 90", 22)
        + line("M830 560V90H420M830 90H960M830 60L540 90M830 60L940 90", 11, SUN)
        + line("M560 90V160", 6)
        + solid(box(520, 160, 80, 30, 5), WOOD)
        + solid(box(920, 84, 44, 50, 5), STEEL)
    )
    hat = solid("M-42 -16C-42 -48 -22 -58 0 -58C22 -58 42 -48 42 -16z", SUN) + solid(box(-50, -22, 100, 12, 6), SUN)
    return scene(
        ground + cloud(Layer(), 170, 130, 180) + frame + crane,
        (180, 560, put(vehicles.digger(), scale=1.7)), (880, 680, put(vehicles.train(), scale=1.15)), (500, 700, put(vehicles.tractor(ORANGE), scale=1.25)), (560, 430, beast("cat", "proud", 0.75)), (450, 310, beast("mouse", "laughing", 0.6)),
        (90, 760, child("sam", 1.3, cap=hat, **WAVING)), (270, 780, child("amy", 1.3, cap=hat, feeling="laughing")), (690, 830, child("ben", 1.3, cap=hat, **CHEERING)), (870, 860, beast("bear", "laughing", 1.3, paws=(0, 1))),
        (390, 880, put(solid("M-70 0L-10 -80L30 -50L80 0z", "#e8bd6f"))), (530, 930, "".join(put(solid(box(-34, -30, 68, 30, 4), "#f2876b"), x, y) for x, y in ((-40, 0), (34, 0), (-4, -32)))), (130, 950, put(solid("M-26 0L0 -80L26 0z", ORANGE, inside=flat(box(-30, -44, 60, 16), PAPER)) + solid(box(-38, -8, 76, 12, 5), ORANGE))), (250, 965, put(solid("M-26 0L0 -80L26 0z", ORANGE, inside=flat(box(-30, -44, 60, 16), PAPER)) + solid(box(-38, -8, 76, 12, 5), ORANGE))), (960, 985, friend("happy", 0.6)), (700, 975, put(animals.snail(), scale=1.0)), (390, 985, put(solid("M-40 -40H40L28 0H-28z", UP) + line("M-34 -42Q0 -90 34 -42", 6))), (820, 985, put(ball(), scale=0.6)),
    )  # fmt: skip


def fairy_tale():
    ground = meadow("#b9b5f7", "#ffe3ee", ("#cfe8c0", "#b3dda4", "#97d08e"), 480, 4)
    rainbow = "".join(
        line(f"M{-60 + i * 18} 560A{520 - i * 18} {470 - i * 18} 0 0 1 {980 - i * 18} 560", 18, c)
        for i, c in enumerate(("#ff9fb2", "#ffc59a", "#fff0a8", "#b8ecb0", "#a5dcf5", "#cdb8f5"))
    )
    return scene(
        ground + fade(rainbow, 0.75) + cloud(Layer(), 110, 170, 170) + cloud(Layer(), 880, 130, 180) + cloud(Layer(), 700, 60, 110),
        (500, 560, put(tracks.castle(NEAR, 0, 0, 360))), (130, 570, tree(NEAR, 0, 0, 230, PLUM)), (880, 580, tree(NEAR, 0, 0, 220, "#ffb8cb")), (760, 330, put(animals.butterfly(), scale=0.9)), (270, 340, put(animals.butterfly(UP, PAPER), scale=0.8)),
        (250, 740, beast("unicorn", "laughing", 1.5)), (760, 750, beast("dragon", "happy", 1.65, paws=(0, 0.8))), (500, 770, child("lea", 1.35, feeling="excited", arms=((-40, -20), (115, 135)), held=("", put(brush.in_hand(SUN), scale=1.1)), cap=tiles.wizard_hat())),
        (90, 850, child("eva", 1.3, feeling="laughing", cap=put(solid("M-24 0L-28 -26L-13 -14L0 -32L13 -14L28 -26L24 0z", GOLD, width=5), 0, -40))), (910, 890, child("noah", 1.3, **{**WAVING, "cap": put(solid("M-24 0L-28 -26L-13 -14L0 -32L13 -14L28 -26L24 0z", GOLD, width=5), 0, -40)})),
        (370, 900, toothfolk.tooth("canine", "proud", (50, 50), "clean", "cape")), (630, 910, toothfolk.tooth("molar", "laughing", (40, 140), "clean", "crown")), (200, 960, mushroom(NEAR, 0, 0, 150)), (290, 985, mushroom(NEAR, 0, 0, 90, VIOLET)), (770, 985, put(animals.frog(), scale=0.95) + put(solid("M-18 0L-21 -20L-10 -10L0 -24L10 -10L21 -20L18 0z", GOLD, width=4), 0, -100)), (500, 985, put(animals.snail(TEAL), scale=1.0)), *blossoms(33, 9, 790),
    )  # fmt: skip


def beach():
    ground = (
        sky(SIZE, SIZE, "#8fdcf5", "#e6f8fb")
        + sun(800, 130, 66)
        + cloud(Layer(), 200, 130, 190)
        + cloud(Layer(), 560, 210, 110)
        + flat(box(0, 360, SIZE, 640), "#54bfe0")
        + "".join(
            line(f"M{x} {y}q20 -14 40 0t40 0", 6, "#9be0f2")
            for x, y in ((60, 400), (300, 430), (640, 395), (850, 440), (480, 480), (160, 500))
        )
    )
    ground += (
        flat(ridge(SIZE, SIZE, 560, 24, 1, 0.8), "#d9f5fa")
        + flat(ridge(SIZE, SIZE, 576, 24, 1, 0.8), "#ffe6ad")
        + flat(ridge(SIZE, SIZE, 780, 20, 1, 2.8), "#ffdc94")
    )
    return scene(
        ground,
        (250, 460, put(vehicles.ship(), scale=1.25)), (730, 500, put(animals.whale(), 0, 0, 1.0)), (500, 300, kite()), (900, 640, palm(NEAR, 0, 0, 330)), (70, 650, palm(NEAR, 0, 0, 280)), (480, 700, put(tracks.parasol(), scale=1.35)), (470, 720, beast("hippo", "proud", 1.1)),
        (230, 780, child("lin", 1.3, **CHEERING)), (700, 760, child("finn", 1.3, feeling="laughing")), (600, 860, put(sandcastle(), scale=1.5)), (340, 880, friend("laughing", 0.85, arms=(35, 150))), (840, 860, beast("dog", "laughing", 1.15, paws=(0, 1))), (120, 900, put(solid(oval(0, 0, 52), PAPER, inside="".join(flat(f"M0 0L{numbers(*a)}L{numbers(*b)}z", c) for a, b, c in zip(list(points_on((0, 0), 70, 6))[::2], list(points_on((0, 0), 70, 6))[1::2], (LEFT, UP, SUN)))), 0, -50)),
        (790, 960, put(animals.turtle(), scale=1.1)), (450, 970, put(tracks.ice(), scale=0.85)), (230, 975, put(solid("M-40 -50H40L30 0H-30z", LEFT) + line("M-36 -52Q0 -100 36 -52", 6) + solid("M-34 -50Q0 -84 34 -50z", "#ffe6ad"))), (930, 975, put(solid(star(0, 0, 36), ORANGE) + face(0, 2, 20, "happy"), 0, -26)), (600, 985, put(solid("M0 0Q-40 -6 -34 -40Q0 -66 34 -40Q40 -6 0 0z", PLUM, inside=line("M0 0L-24 -44M0 0L-9 -54M0 0L9 -54M0 0L24 -44", 4)))), (60, 985, put(animals.snail(LEFT), scale=0.85)),
        (380, 260, gull()), (620, 150, gull()), (300, 200, gull()), (920, 280, gull()),
    )  # fmt: skip


def gull():
    return line("M-30 0Q-18 -18 0 0Q18 -18 30 0", 9) + line("M-30 0Q-18 -18 0 0Q18 -18 30 0", 3.5, PAPER)


def camping():
    ground = (
        sky(SIZE, SIZE, "#25316d", "#6c6fc0")
        + stars(SIZE, 470, 80, 12)
        + moon(790, 150, 70)
        + "".join(
            mountain(Layer("#4a529c", 0.2), x, 520, s, "#5560a8", False)
            for x, s in ((180, 320), (480, 260), (820, 350))
        )
        + flat(ridge(SIZE, SIZE, 500, 26, 1, 1), "#3f5a92")
        + flat(ridge(SIZE, SIZE, 640, 26, 1, 3), "#3a7484")
        + flat(ridge(SIZE, SIZE, 830, 20, 1, 5), "#2f6474")
    )
    glow = "".join(flat(oval(500, 800, r, r * 0.5), "#ffc45a", 0.1) for r in (330, 250, 170))
    return scene(
        ground + glow,
        (60, 600, fir(NEAR, 0, 0, 330, "#3f8f8a")), (190, 570, fir(NEAR, 0, 0, 230, "#4a9f92")), (940, 610, fir(NEAR, 0, 0, 350, "#3f8f8a")), (810, 570, fir(NEAR, 0, 0, 220, "#4a9f92")), (370, 660, put(tent(), scale=1.45)), (690, 640, put(tent(TEAL), scale=1.2)),
        (500, 830, put(campfire(), scale=1.5)), (250, 830, child("ivy", 1.3, feeling="laughing", arms=((-25, -10), (60, 95)), held=("", put(line("M0 0V-60", 6) + solid(box(-11, -82, 22, 24, 7), PAPER, width=4), scale=0.9)))), (740, 840, child("sam", 1.3, feeling="excited", arms=((-60, -95), (25, 10)), held=(put(line("M0 0V-60", 6) + solid(box(-11, -82, 22, 24, 7), PAPER, width=4), scale=0.9), ""))),
        (110, 880, beast("fox", "happy", 1.2)), (900, 890, beast("bear", "laughing", 1.45)), (590, 960, friend("sleeping", 0.75, squash=0.9, arms=(12, 12))), (400, 970, put(tooth_bag())), (690, 446, put(animals.owl(), scale=0.85)), (250, 985, put(animals.turtle(), scale=1.0)), (760, 985, mushroom(NEAR, 0, 0, 110)), (60, 990, mushroom(NEAR, 0, 0, 80)),
        *[(x, y, "".join(flat(oval(0, 0, r), "#fff3a8", o) for r, o in ((14, 0.25), (8, 0.5), (4, 1)))) for x, y in ((130, 700), (320, 540), (560, 520), (640, 720), (880, 700), (460, 690), (950, 770), (40, 780))],
    )  # fmt: skip


def tooth_bag():
    """A wash bag with a brush and a tube looking out."""
    return (
        put(brush.brush("kestrel", side=True), -46, -200, 0.6)
        + put(brush.paste(), 0, -112, 0.7)
        + solid("M-54 -62H54L48 0H-48z", VIOLET)
        + solid(box(-58, -70, 116, 14, 7), PLUM)
        + flat(star(0, -28, 15), PAPER)
    )


def fair():
    ground = meadow("#c0b3f5", "#ffe6d6", ("#c4efb8", "#a8e59c", "#8fdc84"), 520, 9)
    lights = line("M0 60Q250 170 500 60Q750 170 1000 60", 5) + "".join(
        shape(oval(x, 60 + 55 * abs(math.sin(math.pi * x / 500)), 11), c, 4)
        for x, c in zip(range(40, 1000, 65), (SUN, LEFT, UP, LEAF, BERRY) * 4)
    )
    booth = (
        lambda c, sign: solid(box(-70, -120, 140, 120, 6), "#fff3df")
        + "".join(
            solid(f"M{x} -150H{x + 32}V-112Q{x + 16} -96 {x} -112z", c if i % 2 else PAPER, width=4)
            for i, x in enumerate(range(-80, 80, 32))
        )
        + solid(box(-80, -50, 160, 50, 6), c)
        + put(sign, 0, -60, 0.7)
    )  # noqa: E731
    return scene(
        ground + lights,
        (320, 360, put(wheel_of_fun(), scale=1.05)), (800, 330, balloon(NEAR, 0, 0, 250)), (620, 210, balloon(NEAR, 0, 0, 150, (VIOLET, SUN, LEAF))), (640, 640, booth(LEFT, animals.animal("pig"))), (850, 660, booth(UP, tracks.lollipop())), (110, 690, booth(TEAL, cake())),
        (250, 800, music.player("cat", 2)), (390, 800, music.player("bear", 5)), (530, 800, music.player("fox", 1)), (670, 810, music.player("rabbit", 3)),
        (80, 900, child("mia", 1.25, **CHEERING)), (200, 930, child("kai", 1.25, feeling="laughing")), (820, 880, child("omar", 1.25, **WAVING)), (930, 920, child("amy", 1.25, feeling="excited")), (380, 960, friend("excited", 0.7, arms=(150, 150))), (520, 970, beast("mouse", "laughing", 0.9)), (670, 975, put(animals.penguin(), scale=0.95)), (300, 985, put(tracks.ice(), scale=0.6)), (780, 990, put(ball(), scale=0.7)),
    )  # fmt: skip


def picnic():
    cloth_ = clipped(
        "M180 730H820L940 960H60z",
        flat(box(0, 700, SIZE, 300), PAPER)
        + "".join(flat(box(x, 700, 44, 300), BERRY, 0.5) for x in range(20, 1000, 88))
        + "".join(flat(box(0, y, SIZE, 34), BERRY, 0.5) for y in range(740, 980, 68)),
    ) + line("M180 730H820L940 960H60z", 7)
    return scene(
        meadow(seed=12) + sun(140, 120, 62) + cloud(Layer(), 460, 120, 180) + cloud(Layer(), 830, 170, 150) + "".join(tree(Layer("#e8f7dc", 0.3), x, 480, s) for x, s in ((300, 160), (560, 140), (690, 170))),
        (90, 560, tree(NEAR, 0, 0, 330, LEAF, fruit=LEFT)), (900, 560, tree(NEAR, 0, 0, 300, "#8fdc7c")), (620, 260, kite(UP, SUN)), (330, 300, put(animals.butterfly(ORANGE), scale=0.9)), (760, 360, put(animals.bee(), scale=0.85)), (480, 560, put(vehicles.car(TEAL), scale=0.9)),
        (500, 690, put(cloth_, -500, -690)), (250, 735, child("ada", 1.25, feeling="laughing")), (400, 725, beast("rabbit", "excited", 1.1)), (560, 725, child("tom", 1.25, **WAVING)), (720, 735, beast("bear", "laughing", 1.25)),
        (500, 840, put(cake(), scale=1.1)), (320, 850, put(basket(), scale=1.0)), (650, 850, apple()), (700, 870, apple(LEAF)), (620, 900, carrot()), (230, 900, put(brush.beaker(UP), -40, -90, 0.7)), (390, 930, put(brush.beaker(LEFT), -40, -90, 0.7)), (780, 920, put(tooth_bag(), scale=0.75)), (520, 940, apple(SUN)),
        (70, 860, beast("dog", "laughing", 1.1)), (930, 850, friend("happy", 0.75)), (900, 985, put(animals.snail(), scale=0.9)), (110, 985, put(animals.ladybird(turn=60), 0, -20)), (40, 930, put(ball(), scale=0.8)), *blossoms(21, 8, 560, 690),
    )  # fmt: skip


def tooth_town():
    """Where teeth live: molars with roofs, a river of foam, and bacteria that are chased away."""
    ground = (
        sky(SIZE, SIZE, "#ffc9d6", "#fff0f3")
        + flat(ridge(SIZE, SIZE, 420, 30, 1, 0.4), "#ffb3c2")
        + flat(ridge(SIZE, SIZE, 600, 26, 1, 2.2), "#ff9fb2")
        + flat("M0 800Q250 740 480 800T1000 780V1000H0z", "#d9f4fc")
        + "".join(
            toothfolk.bubble(x, y, r)
            for x, y, r in (
                (60, 900, 34),
                (180, 950, 26),
                (330, 880, 22),
                (560, 960, 30),
                (700, 880, 24),
                (860, 940, 38),
                (950, 860, 18),
                (450, 910, 14),
            )
        )
    )

    def home(roof, door, size):
        return put(
            solid(toothfolk.TOOTH["molar"], PAPER, "#d3def5", (-6, -6), 5)
            + solid("M-50 -72L0 -122L50 -72Q0 -92 -50 -72z", roof)
            + solid("M-11 -30V-48A11 11 0 0 1 11 -48V-30z", door, width=4)
            + shape(oval(-26, -58, 7), SUN, 4)
            + shape(oval(26, -58, 7), SUN, 4),
            scale=size,
        )

    return scene(
        ground,
        (150, 430, home(LEFT, UP, 1.9)), (390, 400, home(TEAL, ORANGE, 1.5)), (620, 420, home(VIOLET, LEAF, 1.8)), (870, 430, home(ORANGE, BERRY, 2.0)), (500, 200, cloud(NEAR, 0, 0, 130)), (230, 150, cloud(NEAR, 0, 0, 160)), (770, 130, cloud(NEAR, 0, 0, 140)),
        (120, 620, toothfolk.tooth("incisor", "laughing", (40, 140), "clean", "cape")), (260, 640, toothfolk.tooth("molar", "happy", (40, 40))), (400, 620, toothfolk.tooth("milk", "excited", (140, 140), "clean", "bow")), (560, 660, friend("excited", 1.05, arms=(150, 150))), (740, 640, toothfolk.tooth("canine", "proud", (60, 60), "clean", "crown")), (890, 640, toothfolk.tooth("molar", "laughing", (140, 40), "shining")),
        (200, 790, put(brush.brush("curlew", side=True), -30, -230, 1.0, turn=0)), (90, 800, toothfolk.tooth("milk", "laughing", (40, 140), "clean", "helmet")), (330, 790, put(toothfolk.bacterium(0, "worried"), 0, -30, 1.1)), (450, 800, put(toothfolk.bacterium(1, "surprised"), 0, -30, 1.1)), (700, 790, put(toothfolk.bacterium(2, "crying"), 0, -30, 1.1)), (830, 800, put(toothfolk.bacterium(4, "worried"), 0, -30, 1.1)), (950, 790, put(toothfolk.bacterium(5, "crying"), 0, -30, 0.95)),
        (270, 960, put(vehicles.ship(TEAL), scale=1.0) + put(toothfolk.tooth("milk", "laughing"), 50, -56, 0.7)), (640, 980, put(paper_boat(), scale=1.2) + put(toothfolk.tooth("canine", "excited", (140, 140)), 0, -44, 0.75)), (480, 985, put(animals.fish(ORANGE, SUN), 0, -30, 0.8)), (900, 985, put(animals.fish(VIOLET, PAPER), 0, -30, 0.8, flip=True)), (60, 985, put(toothfolk.bacterium(3, "surprised"), 0, -30, 0.9)),
    )  # fmt: skip


def paper_boat():
    return solid("M0 -76L-40 -30H40z", PAPER) + solid("M-84 -36L0 -30L84 -36L50 8H-50z", "#fff3df")


def christmas():
    ground = (
        sky(SIZE, SIZE, "#33407f", "#a9b5ea")
        + stars(SIZE, 420, 60, 2)
        + moon(150, 140, 56)
        + "".join(
            mountain(Layer("#8f9ad8", 0.3), x, 480, s, "#8f9fdc") for x, s in ((200, 300), (520, 360), (860, 300))
        )
        + flat(ridge(SIZE, SIZE, 450, 26, 1, 1), "#dfe9fb")
        + flat(ridge(SIZE, SIZE, 610, 26, 1, 3), "#eef5ff")
        + flat(ridge(SIZE, SIZE, 800, 20, 1, 5), PAPER)
    )
    hats = [people.hat(c, PAPER, k) for c, k in ((RED, "pointed"), (UP, "bobble"), (LEAF, "muffs"), (VIOLET, "fur"))]
    return scene(
        ground + snowflakes(SIZE, SIZE * 0.8, 70, 4),
        (130, 520, house(NEAR, 0, 0, 270, snow=True)), (860, 530, house(NEAR, 0, 0, 290, "#ffe0e6", TEAL, LEFT, snow=True)), (320, 480, fir(NEAR, 0, 0, 190, snow=True)), (700, 490, fir(NEAR, 0, 0, 210, snow=True)), (510, 730, christmas_tree(1.35)),
        (180, 700, put(tracks.snowman(), scale=1.15)), (350, 740, child("finn", 1.25, feeling="excited", cap=hats[0], arms=((-115, -155), (115, 155)))), (690, 750, child("lin", 1.25, feeling="laughing", cap=hats[1])), (850, 720, beast("bear", "laughing", 1.3)), (70, 840, beast("fox", "happy", 1.15)), (930, 880, child("sam", 1.25, **{**WAVING, "cap": hats[2]})),
        (430, 810, present(BERRY, SUN, 90)), (540, 830, present(UP, PAPER, 74)), (620, 815, present(LEAF, LEFT, 84)), (500, 900, present(VIOLET, SUN, 66)), (240, 900, sledge() + put(friend("laughing", 0.75, arms=(35, 150)), 0, -36)), (760, 900, put(animals.penguin(), scale=1.1)), (660, 960, put(animals.penguin("laughing"), scale=0.8)), (390, 975, beast("rabbit", "excited", 0.95)), (100, 980, bush(NEAR, 0, 0, 110, "#dcebfa")), (860, 990, present(SUN, LEFT, 70)), (540, 985, put(animals.chick(), scale=0.8)),
    )  # fmt: skip


def sledge():
    return (
        line("M-84 -6H70Q98 -6 96 -34M-60 -8V-34M50 -8V-34", 15)
        + line("M-84 -6H70Q98 -6 96 -34M-60 -8V-34M50 -8V-34", 6, STEEL)
        + solid(box(-80, -46, 150, 16, 6), RED)
    )


def easter():
    dice = random.Random(31)
    eggs = [
        (
            dice.uniform(30, 970),
            dice.uniform(640, 985),
            egg(dice.choice((LEFT, UP, SUN, VIOLET, LEAF, BERRY, ORANGE)), i, dice.uniform(0.7, 1.0)),
        )
        for i in range(15)
    ]
    return scene(
        meadow("#aee4f7", "#fff3f7", ("#cdf2bc", "#b3e8a2", "#9bde8c"), 430, 15) + sun(150, 120, 58) + cloud(Layer(), 480, 110, 170) + cloud(Layer(), 820, 190, 150),
        (100, 540, tree(NEAR, 0, 0, 290, "#ffb8cb")), (900, 550, tree(NEAR, 0, 0, 310, "#a5e38b")), (640, 480, house(NEAR, 0, 0, 190, "#fff0d2", VIOLET, SUN)), (330, 470, tree(NEAR, 0, 0, 170, PLUM)), (480, 300, put(animals.butterfly(), scale=0.9)), (700, 290, put(animals.butterfly(UP, PAPER), scale=0.8)),
        (260, 680, beast("rabbit", "laughing", 1.5, paws=(0.2, 1))), (480, 670, beast("rabbit", "excited", 1.1)), (760, 700, child("eva", 1.3, **CHEERING)), (900, 740, child("leo", 1.3, feeling="laughing")), (100, 760, child("nia", 1.3, **WAVING)), (620, 790, put(basket(), scale=1.3) + "".join(put(egg(c, i, 0.7), x, -50) for i, (x, c) in enumerate(((-40, LEFT), (-4, SUN), (34, UP))))),
        (350, 850, friend("excited", 0.85, arms=(150, 60))), (790, 900, put(animals.chick(), scale=1.1)), (860, 940, put(animals.chick("laughing"), scale=0.9)), (200, 930, beast("mouse", "happy", 0.95)), (500, 960, put(animals.snail(BERRY), scale=1.0)), *eggs, *[(x, y, tulip(NEAR, 0, 0, 110, c)) for x, y, c in ((40, 900, LEFT), (560, 900, SUN), (960, 870, PLUM), (420, 760, LEFT), (700, 980, BERRY), (300, 985, SUN))],
    )  # fmt: skip


def halloween():
    ground = (
        sky(SIZE, SIZE, "#3b2f77", "#f29a6e")
        + stars(SIZE, 340, 50, 3)
        + flat(oval(720, 220, 110), "#ffe9a8")
        + flat(oval(690, 190, 16), "#f7d98a")
        + flat(oval(760, 250, 22), "#f7d98a")
        + flat(ridge(SIZE, SIZE, 470, 30, 1, 1), "#7a5a9f")
        + flat(ridge(SIZE, SIZE, 630, 26, 1, 3), "#8a5f8f")
        + flat(ridge(SIZE, SIZE, 820, 20, 1, 5), "#a5686f")
    )
    bat = (
        solid(
            "M0 -6Q-10 -26 -46 -22Q-30 -8 -34 6Q-18 -2 -8 10L0 4L8 10Q18 -2 34 6Q30 -8 46 -22Q10 -26 0 -6z", "#5a4a88"
        )
        + flat(oval(-5, -4, 2.4), PAPER)
        + flat(oval(5, -4, 2.4), PAPER)
    )
    return scene(
        ground,
        (250, 540, put(tracks.castle(Layer("#3b2f77", 0.35, 6), 0, 0, 330))), (80, 560, tree(NEAR, 0, 0, 260, ORANGE)), (900, 570, tree(NEAR, 0, 0, 300, GOLD)), (520, 500, house(NEAR, 0, 0, 210, "#c9b3ea", VIOLET, ORANGE)), (440, 150, put(bat, scale=1.3)), (580, 250, bat), (880, 130, bat), (120, 190, put(bat, scale=1.1)),
        (400, 330, put(ghost("excited"), scale=1.2)), (840, 400, put(ghost("cheeky"), scale=1.0)), (160, 700, child("max", 1.3, feeling="excited", cap=tiles.wizard_hat(), arms=((-115, -155), (25, 10)))), (340, 720, beast("cat", "laughing", 1.2)), (700, 720, child("zoe", 1.3, **{**WAVING, "cap": tiles.wizard_hat(TEAL)})), (860, 740, beast("dragon", "laughing", 1.3)),
        (510, 720, put(pumpkin(True, "laughing"), scale=1.7)), (90, 850, put(pumpkin(), scale=1.2)), (930, 880, put(pumpkin(True, "cheeky"), scale=1.35)), (400, 870, friend("cheeky", 0.85, arms=(70, 150))), (640, 880, put(animals.owl(), scale=1.1)), (240, 930, put(pumpkin(True, "wink"), scale=0.95)), (760, 960, put(basket(), scale=1.0) + put(apple(), -20, -66) + put(apple(SUN), 20, -66)), (530, 975, beast("mouse", "happy", 0.9)), (110, 985, mushroom(NEAR, 0, 0, 120)), (340, 990, mushroom(NEAR, 0, 0, 80, VIOLET)), (880, 990, mushroom(NEAR, 0, 0, 90)), (640, 990, put(animals.snail(LEAF), scale=0.9)),
    )  # fmt: skip


def carnival():
    """Confetti, costumes and a parade: for the end of winter."""
    dice = random.Random(77)
    ground = (
        sky(SIZE, SIZE, "#8fd6f7", "#fff3d6")
        + "".join(
            flat(box(x, 210 + (x // 130 % 2) * 50, 124, 420, 8), c)
            + "".join(
                flat(box(x + 20 + i * 48, 240 + (x // 130 % 2) * 50 + k * 60, 30, 38, 6), "#fff8dc")
                for i in range(2)
                for k in range(4)
            )
            for x, c in zip(
                range(0, 1000, 130),
                ("#f7d6dc", "#d6e9f7", "#fbe6bf", "#d9f0d6", "#e6daf7", "#f9dcc4", "#d3ecee", "#f7d6dc"),
            )
        )
        + flat(box(0, 600, SIZE, 400), "#d8def0")
    )
    ground += "".join(
        line(f"M{x} 130Q{x + 125} 230 {x + 250} 130", 5)
        + "".join(
            solid(f"M{x + d} {130 + 100 * 4 * (d / 250) * (1 - d / 250) / 2:.0f}h34l-17 38z", c, width=4)
            for d, c in ((20, LEFT), (75, SUN), (130, UP), (185, LEAF))
        )
        for x in range(0, 1000, 250)
    )
    paper = "".join(
        put(
            flat(box(-7, -3, 14, 6, 2), dice.choice((LEFT, SUN, UP, LEAF, VIOLET, BERRY))),
            round(dice.uniform(0, 1000)),
            round(dice.uniform(20, 980)),
            turn=round(dice.uniform(0, 180)),
        )
        for _ in range(150)
    )
    mask = (
        line("M-40 -6Q-20 -20 0 -6Q20 -20 40 -6", 2)
        + solid(
            "M-36 2Q-34 -14 -16 -14Q-4 -14 0 -6Q4 -14 16 -14Q34 -14 36 2Q30 18 16 16Q4 14 0 6Q-4 14 -16 16Q-30 18 -36 2z",
            VIOLET,
            width=4,
        )
        + shape(oval(-17, 2, 8), PAPER, 3.5)
        + shape(oval(17, 2, 8), PAPER, 3.5)
        + flat(oval(-17, 3, 4), INK)
        + flat(oval(17, 3, 4), INK)
    )
    cone = solid(
        "M-26 -34L0 -104L26 -34Q0 -24 -26 -34z",
        SUN,
        inside=flat(oval(-8, -48, 5), LEFT) + flat(oval(8, -60, 5), UP) + flat(oval(-2, -78, 4), LEAF),
    ) + solid(oval(0, -106, 9), LEFT, width=4)
    return scene(
        ground,
        (210, 690, put(cars.painted("MiningTrolley", BERRY, 4, 6, put(friend("laughing", 0.75, arms=(150, 150)), 0, 62)), scale=1.35)), (680, 690, put(cars.painted("SchoolBus", UP, 0, 2, animals.head("lion", "laughing")), scale=1.25)),
        (90, 840, child("ada", 1.3, **{**CHEERING, "cap": cone})), (250, 860, child("ben", 1.3, feeling="laughing", cap=mask)), (400, 850, music.player("bear", 2)), (540, 860, music.player("fox", 5)), (680, 850, child("lea", 1.3, **{**WAVING, "cap": tiles.wizard_hat(LEFT)})), (820, 860, beast("tiger", "excited", 1.2)), (930, 870, child("omar", 1.2, feeling="excited", cap=cone)),
        (160, 975, beast("rabbit", "laughing", 0.9)), (330, 980, put(animals.penguin("laughing"), scale=0.9)), (500, 985, put(cake(), scale=0.85)), (640, 985, beast("pig", "laughing", 0.85)), (780, 990, put(animals.frog("open"), scale=0.8)), (910, 985, put(tracks.lollipop(), scale=0.55)), (860, 330, put(balloon(NEAR, 0, 0, 190, (SUN, LEFT, VIOLET)))), (140, 330, put(balloon(NEAR, 0, 0, 170, (TEAL, PAPER, LEFT)))),
    ) + paper  # fmt: skip


SCENES = {
    "bathroom": bathroom_, "farm": farm, "sea": sea, "space": space, "jungle": jungle, "town": town, "building": building,
    "fairy-tale": fairy_tale, "beach": beach, "camping": camping, "fair": fair, "picnic": picnic, "tooth-town": tooth_town,
    "season-christmas": christmas, "season-carnival": carnival, "season-easter": easter, "season-halloween": halloween,
}  # fmt: skip


def pictures():
    return {f"jigsaws/{name}": picture(SIZE, SIZE, draw()) for name, draw in SCENES.items()}
