"""The seven tracks of the race. A track is a strip that repeats: sky, two far layers that stand
still, two layers of ground, the road, a foreground, and things that stand beside the road.
"""

import math
import random

from cast import animals, vehicles
from cast.face import face
from cast.scenery import (
    Layer,
    NEAR,
    balloon,
    bush,
    cloud,
    fir,
    flower,
    height_of,
    house,
    mountain,
    mushroom,
    palm,
    ridge,
    tree,
)
from cast.toothfolk import TOOTH
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, RED, STONE, SUN, TEAL, VIOLET, WOOD
from draw import box, dark, flat, light, line, mix, number, oval, polygon, put, smooth, solid, star, tube

WIDTH = 2400

# sky above and below; far, middle and near ground; road, its edge and the line on it
COLOURS = {
    "Winter": ("#8fc9f0", "#e8f6ff", "#cfe3f6", "#e3f0fb", "#ffffff", "#9fb4d6", "#dcebf8", "#ffffff"),
    "Lava": ("#5a3468", "#f29a5e", "#a8557a", "#7f4468", "#5f3658", "#4a3350", "#f2703f", "#ffc845"),
    "Pirate": ("#7fd6ee", "#fff3cf", "#86cfd8", "#ffe3a0", "#f7cf82", "#c98f5a", "#8a5a3c", "#fff3df"),
    "Summer": ("#8fdcf5", "#f2fbe6", "#b8eab0", "#98df92", "#7fd47c", "#6f7aa6", "#ffffff", "#ffffff"),
    "Jungle": ("#9fe6c8", "#eafbd8", "#7fd0a0", "#55b884", "#3a9f6c", "#b58a5a", "#7a5538", "#ffe9b8"),
    "Clouds": ("#a5b8ff", "#ffe3f2", "#dccfff", "#f2e3ff", "#ffffff", "#ffd1e3", "#ffffff", "#ff9fcf"),
    "Underwater": ("#4fc3e0", "#1f6fb0", "#3fa0cf", "#2f86bd", "#e8cf9a", "#c9a46a", "#f7e3b0", "#ffffff"),
}


def rows(count, seed, width=WIDTH):
    """Places along a strip, well spread, away from its ends."""
    dice = random.Random(seed)
    step = (width - 240) / count
    return [(round(120 + step * (i + dice.uniform(0.2, 0.8))), dice) for i in range(count)]


def far(track):
    """What stands on the horizon; the ground line is at y = 500 of 540."""
    sky, low, back, *_ = COLOURS[track]
    pen = Layer(low, 0.45)
    text = ""
    for x, dice in rows(7, track):
        size = dice.uniform(230, 400)
        if track in ("Winter", "Summer"):
            text += mountain(pen, x, 520, size, "#8fb3dd" if track == "Winter" else "#9fc6c0", snow=True)
        elif track == "Lava":
            text += volcano(pen, x, 520, size)
        elif track == "Pirate":
            text += island(pen, x, 448, size * 0.7)
        elif track == "Jungle":
            text += tree(pen, x, 520, size * 1.1, dice.choice(("#3fae7c", "#55c48a")))
        elif track == "Clouds":
            text += cloud(pen, x, dice.uniform(160, 480), size * 0.8) + (
                castle(pen, x, 480, size * 0.8) if dice.random() < 0.35 else ""
            )
        else:
            text += reef(pen, x, 520, size, dice.choice(("#7f7fd0", "#5f9fd8", "#8f6fc4")))
    ground = {"Pirate": "#8fdbe6", "Clouds": "#efe3ff"}.get(track, back)
    return text + flat(ridge(WIDTH, 540, 440 if track == "Pirate" else 500, 14, 3, 1.0), ground)


def volcano(pen, x, y, size):
    s = size / 100
    text = pen(
        f"M{x - 66 * s:.0f} {y}L{x - 18 * s:.0f} {y - 82 * s:.0f}H{x + 18 * s:.0f}L{x + 66 * s:.0f} {y}z", "#8a4a6e"
    )
    text += pen.detail(
        f"M{x - 18 * s:.0f} {y - 82 * s:.0f}H{x + 18 * s:.0f}l{9 * s:.0f} {16 * s:.0f}q{-7 * s:.0f} {14 * s:.0f} {-12 * s:.0f} 0q{-6 * s:.0f} {26 * s:.0f} {-14 * s:.0f} 2q{-8 * s:.0f} {16 * s:.0f} {-14 * s:.0f} -2z",
        "#ff8a4a",
    )
    return text + "".join(
        pen.detail(oval(x + dx * s, y - dy * s, r * s), "#b58aa6")
        for dx, dy, r in ((0, 92, 9), (9, 104, 11), (-4, 116, 13))
    )


def island(pen, x, y, size):
    return pen(f"M{x - size * 0.6:.0f} {y}Q{x:.0f} {y - size * 0.42:.0f} {x + size * 0.6:.0f} {y}z", "#ffe09a") + palm(
        pen, x - size * 0.1, y - size * 0.16, size * 0.8
    )


def castle(pen, x, y, size):
    s = size / 100
    text = pen(box(x - 34 * s, y - 60 * s, 68 * s, 60 * s), "#f7d6f0") + "".join(
        pen(box(x + dx * s, y - h * s, 18 * s, h * s), "#ffe9fa")
        + pen(
            polygon(
                [(x + (dx - 4) * s, y - h * s), (x + (dx + 9) * s, y - (h + 30) * s), (x + (dx + 22) * s, y - h * s)]
            ),
            "#c9a5f2",
        )
        for dx, h in ((-44, 74), (-9, 92), (26, 74))
    )
    text += "".join(
        pen.detail(box(x + dx * s, y - h * s, 8 * s, 13 * s, 4 * s), "#a98be8")
        for dx, h in ((-39, 60), (-4, 76), (31, 60), (-22, 46), (14, 46))
    )
    return text + pen.detail(box(x - 8 * s, y - 26 * s, 16 * s, 26 * s, 8 * s), "#c9a5f2")


def reef(pen, x, y, size, colour):
    s = size / 100
    return pen(
        smooth(
            [
                (x - 60 * s, y + 30),
                (x - 50 * s, y - 30 * s),
                (x - 26 * s, y - 44 * s),
                (x - 12 * s, y - 74 * s),
                (x + 14 * s, y - 80 * s),
                (x + 26 * s, y - 48 * s),
                (x + 52 * s, y - 34 * s),
                (x + 60 * s, y + 30),
            ]
        ),
        colour,
    )


def coral(pen, x, y, size, colour=BERRY):
    s = size / 100
    branches = [
        [(0, 0), (0, -40), (-6, -86)],
        [(0, -30), (-24, -46), (-28, -72)],
        [(0, -44), (22, -58), (26, -88)],
        [(-24, -48), (-42, -58)],
        [(22, -58), (42, -62)],
    ]
    if pen.edge:
        return "".join(
            line(smooth([(x + px * s, y + py * s) for px, py in b], closed=False), 13 * s + 2 * pen.edge)
            for b in branches
        ) + "".join(
            line(smooth([(x + px * s, y + py * s) for px, py in b], closed=False), 13 * s, colour) for b in branches
        )
    return "".join(
        line(smooth([(x + px * s, y + py * s) for px, py in b], closed=False), 13 * s, pen.colour(colour))
        for b in branches
    )


def weed(pen, x, y, size, colour="#4fd08f"):
    s = size / 100
    text = ""
    for dx, h, lean in ((-16, 74, -8), (0, 100, 6), (16, 62, 12)):
        d = f"M{x + (dx - 6) * s:.1f} {y}q{-8 * s:.1f} {-h * s * 0.5:.1f} {lean * s:.1f} {-h * s:.1f}q{18 * s:.1f} {h * s * 0.5:.1f} {(12 - lean) * s:.1f} {h * s:.1f}z"
        text += pen(d, colour)
    return text


def middle(track):
    """Hills in front of the horizon, 320 high."""
    low, ground = COLOURS[track][1], COLOURS[track][3]
    pen = Layer(low, 0.25)
    text = flat(ridge(WIDTH, 320, 190, 34, 2, 2.0), mix(ground, low, 0.15))
    for x, dice in rows(12, track + "m"):
        y = height_of(WIDTH, 190, 34, 2, 2.0, x) + 12
        text += plant(track, pen, x, y, dice.uniform(90, 150), dice)
    return text


def plant(track, pen, x, y, size, dice):
    if track == "Winter":
        return fir(pen, x, y, size, snow=True)
    if track == "Lava":
        return rock(pen, x, y, size * 0.6, dice.choice(("#8a5578", "#734866")))
    if track == "Pirate":
        return palm(pen, x, y, size) if dice.random() < 0.7 else barrel(pen, x, y, size * 0.45)
    if track == "Summer":
        return tree(
            pen, x, y, size, dice.choice((LEAF, "#8fdc7c", "#6fd0a0")), fruit=LEFT if dice.random() < 0.4 else None
        )
    if track == "Jungle":
        return palm(pen, x, y, size * 1.1, "#4fc47c") if dice.random() < 0.5 else fern(pen, x, y, size * 0.7)
    if track == "Clouds":
        return cloud(pen, x, y, size)
    return (
        coral(pen, x, y, size, dice.choice((BERRY, ORANGE, VIOLET))) if dice.random() < 0.5 else weed(pen, x, y, size)
    )


def rock(pen, x, y, size, colour=STONE):
    s = size / 100
    return pen(
        f"M{x - 56 * s:.0f} {y}L{x - 46 * s:.0f} {y - 48 * s:.0f}L{x - 12 * s:.0f} {y - 84 * s:.0f}L{x + 30 * s:.0f} {y - 66 * s:.0f}L{x + 56 * s:.0f} {y}z",
        colour,
    ) + pen.detail(
        f"M{x - 34 * s:.0f} {y - 46 * s:.0f}L{x - 10 * s:.0f} {y - 70 * s:.0f}L{x + 4 * s:.0f} {y - 50 * s:.0f}z",
        light(colour, 0.35),
    )


def barrel(pen, x, y, size):
    s = size / 100
    return (
        pen(
            f"M{x - 32 * s:.1f} {y}q{-14 * s:.1f} {-46 * s:.1f} 0 {-92 * s:.1f}h{64 * s:.1f}q{14 * s:.1f} {46 * s:.1f} 0 {92 * s:.1f}z",
            WOOD,
        )
        + pen.detail(box(x - 38 * s, y - 74 * s, 76 * s, 9 * s), "#6f5a6a")
        + pen.detail(box(x - 38 * s, y - 28 * s, 76 * s, 9 * s), "#6f5a6a")
    )


def fern(pen, x, y, size, colour="#3fb87c"):
    s = size / 100
    return "".join(
        put(
            pen(f"M0 0Q{14 * s:.1f} {-50 * s:.1f} 0 {-96 * s:.1f}Q{-14 * s:.1f} {-50 * s:.1f} 0 0z", colour),
            x,
            y,
            turn=t,
        )
        for t in (-62, 62, -34, 34, 0)
    )


def cactus(pen, x, y, size, colour="#5fc47c"):
    s = size / 100
    return pen(
        f"M{x - 12 * s:.1f} {y}v{-84 * s:.1f}a{12 * s:.1f} {12 * s:.1f} 0 0 1 {24 * s:.1f} 0v{84 * s:.1f}z", colour
    )


def near(track):
    """The verge right behind the road, 240 high, of one colour at its lower edge."""
    ground = COLOURS[track][4]
    text = flat(ridge(WIDTH, 240, 70, 12, 4, 0.5), ground)
    pen = Layer(ground, 0.2)
    for x, dice in rows(18, track + "n"):
        y = round(dice.uniform(96, 190))
        if track in ("Summer", "Jungle"):
            text += flower(pen, x, y, dice.uniform(40, 60), dice.choice((PAPER, SUN, BERRY)))
        elif track in ("Winter", "Clouds"):
            text += flat(oval(x, y, dice.uniform(24, 50), dice.uniform(8, 14)), dark(ground, 0.06))
        elif track == "Lava":
            text += flat(f"M{x - 30} {y}l18 -10l16 12l20 -8l14 10l-22 4l-16 -8l-14 8z", "#ff8a4a", 0.8)
        else:
            text += (
                pen(star(x, y, 14, 0.5), dice.choice((LEFT, ORANGE, PAPER)))
                if dice.random() < 0.5
                else flat(oval(x, y, 16, 5), dark(ground, 0.12))
            )
    return text


def road(track):
    """Two lanes, one for each of two sides; 260 high."""
    _, _, _, _, ground, surface, edge, mark = COLOURS[track]
    text = flat(box(0, 0, WIDTH, 260), surface) + flat(box(0, 0, WIDTH, 16), edge) + flat(box(0, 244, WIDTH, 16), edge)
    if track == "Pirate":  # planks
        text += "".join(flat(box(x, 16, 6, 228), dark(surface, 0.18)) for x in range(0, WIDTH, 80))
        text += "".join(
            flat(oval(x + dx, y, 4), dark(surface, 0.35))
            for x in range(0, WIDTH, 80)
            for dx in (18, 66)
            for y in (34, 226)
        )
    elif track == "Clouds":  # a rainbow
        for i, colour in enumerate(("#ff9fb2", "#ffc59a", "#fff0a8", "#b8ecb0", "#a5dcf5", "#cdb8f5")):
            text += flat(box(0, 16 + i * 38, WIDTH, 38), colour)
    elif track == "Jungle":
        text += "".join(
            flat(oval(x, y, dice.uniform(14, 30), 7), dark(surface, 0.1))
            for x, dice in rows(26, "mud")
            for y in (dice.uniform(40, 220),)
        )
    text += "".join(flat(box(x, 122, 110, 16, 8), mark) for x in range(45, WIDTH, 200))
    return text


def front(track):
    """What passes before the car, 150 high."""
    ground = COLOURS[track][4]
    colour = {
        "Winter": "#f4faff",
        "Lava": "#43283f",
        "Pirate": "#5bc0dc",
        "Summer": "#5fc46a",
        "Jungle": "#27805a",
        "Clouds": "#ffffff",
        "Underwater": "#d9b878",
    }[track]
    text = ""
    for x, dice in rows(16, track + "f"):
        if track == "Pirate":
            continue
        size = dice.uniform(130, 210)
        text += (
            bush(Layer(ground, 0), x, 160, size, colour)
            if track != "Lava"
            else rock(Layer(ground, 0), x, 160, size * 0.7, colour)
        )
    wave = "M0 70" + "q37.5 -34 75 0t75 0" * (WIDTH // 150) + "V150H0z"
    return text + (
        flat(wave, colour) + flat(wave.replace("M0 70", "M0 100"), "#7fd6ee")
        if track == "Pirate"
        else flat(box(0, 112, WIDTH, 40), colour)
    )


def things(track):
    """Six things beside the road, with an outline, standing on (0, 0), up to 220 high."""
    pen = NEAR
    hut = house(pen, 0, 0, 190, snow=track == "Winter")
    found = {
        "Winter": (
            fir(pen, 0, 0, 200, snow=True),
            snowman(),
            hut,
            fir(pen, 0, 0, 140, "#5fc4b0", snow=True),
            put(animals.penguin(), scale=1.0),
            put(animals.animal("fox"), scale=1.1),
        ),
        "Lava": (
            rock(pen, 0, 0, 150, "#8a5578"),
            volcano(pen, 0, 0, 150),
            put(animals.animal("dragon", "laughing"), scale=1.2),
            rock(pen, 0, 0, 100, "#a0607e"),
            crystal(0, 0, 150, ORANGE),
            crystal(0, 0, 120, RED),
        ),
        "Pirate": (
            palm(pen, 0, 0, 180),
            barrel(pen, 0, 0, 110),
            chest(),
            put(flag(), -40, 0),
            put(animals.animal("monkey", "laughing", paws=(1, 0)), scale=1.1),
            put(vehicles.ship(), 0, -8),
        ),
        "Summer": (
            tree(pen, 0, 0, 200, LEAF, fruit=LEFT),
            parasol(),
            ice(),
            tree(pen, 0, 0, 150, "#8fdc7c"),
            put(animals.animal("dog", "laughing"), scale=1.1),
            hut,
        ),
        "Jungle": (
            palm(pen, 0, 0, 180, "#4fc47c"),
            fern(pen, 0, 0, 120),
            put(animals.animal("tiger"), scale=1.1),
            mushroom(pen, 0, 0, 130),
            totem(),
            put(animals.animal("elephant", "laughing"), scale=1.2),
        ),
        "Clouds": (
            put(animals.animal("unicorn", "laughing"), scale=1.2),
            cloud(pen, 0, 0, 150),
            castle(pen, 0, 0, 180),
            lollipop(),
            put(solid(star(0, 0, 50), SUN) + face(0, 2, 28, "happy"), 0, -60),
            put(balloon(pen, 0, 0, 200), 0, -4),
        ),
        "Underwater": (
            coral(pen, 0, 0, 170),
            weed(pen, 0, 0, 170),
            chest(),
            coral(pen, 0, 0, 130, VIOLET),
            rock(pen, 0, 0, 120, "#7f9fd0"),
            put(octopus(), 0, -50),
        ),
    }
    return found[track]


def snowman():
    arms = line("M-34 -92L-66 -112M34 -92L66 -112", 6, "#8a5a3c")
    return (
        arms
        + solid(oval(0, -40, 46, 42), PAPER, "#cfe0f2")
        + solid(oval(0, -108, 34, 32), PAPER, "#cfe0f2")
        + face(0, -114, 26, "happy")
        + solid("M-3 -108L24 -101L-3 -98z", ORANGE, width=4)
        + solid(box(-32, -146, 64, 10, 5), "#5a4a88")
        + solid(box(-20, -178, 40, 34, 5), "#5a4a88")
        + solid("M-32 -84Q0 -68 32 -84L30 -72Q0 -58 -30 -72z", LEFT, width=4)
        + "".join(flat(oval(0, y, 4), INK) for y in (-52, -34))
    )


def crystal(x, y, size, colour):
    s = size / 100
    return put(
        solid(
            "M-18 0L-26 -50L0 -90L26 -50L18 0z", colour, None, (-8, 0), inside=line("M0 -90V0M-26 -50L0 -36L26 -50", 3)
        ),
        x - 20 * s,
        y,
        s * 0.9,
        turn=-14,
    ) + put(
        solid(
            "M-18 0L-26 -50L0 -90L26 -50L18 0z",
            light(colour, 0.3),
            None,
            (-8, 0),
            inside=line("M0 -90V0M-26 -50L0 -36L26 -50", 3),
        ),
        x + 14 * s,
        y,
        s,
        turn=10,
    )


def chest():
    coins = "".join(
        solid(oval(x, y, 12), GOLD, width=4) for x, y in ((-34, -66), (-12, -74), (12, -72), (34, -66), (0, -60))
    )
    return (
        solid("M-58 -62L-64 -106Q0 -134 64 -106L58 -62z", "#b5743f")
        + coins
        + solid(
            box(-60, -58, 120, 58, 8), WOOD, inside=flat(box(-42, -60, 12, 70), GOLD) + flat(box(30, -60, 12, 70), GOLD)
        )
        + solid(box(-12, -52, 24, 24, 6), GOLD, width=4)
        + flat(oval(0, -40, 4), INK)
    )


def flag():
    return (
        solid(box(-5, -190, 10, 190, 5), WOOD)
        + solid("M5 -184Q44 -200 78 -180T140 -182V-116Q106 -110 78 -122T5 -118z", "#3d4a78")
        + put(solid(TOOTH["molar"], PAPER, width=5), 66, -128, 0.5)
        + flat(oval(59, -156, 4), INK)
        + flat(oval(73, -156, 4), INK)
    )


def parasol():
    return solid(box(-5, -150, 10, 150, 5), WOOD) + solid(
        "M-90 -120Q-80 -190 0 -192Q80 -190 90 -120Q60 -134 30 -120Q0 -134 -30 -120Q-60 -134 -90 -120z",
        LEFT,
        inside=flat("M-30 -118Q-40 -180 0 -194Q40 -180 30 -118Q0 -134 -30 -118z", PAPER),
    )


def ice():
    return (
        solid("M-26 -90L0 0L26 -90z", "#e8b06a", inside=line("M-20 -74L8 -30M20 -74L-8 -30", 4, "#c98a4a"))
        + solid("M-36 -86A20 20 0 0 1 -26 -118A28 28 0 0 1 26 -118A20 20 0 0 1 36 -86z", BERRY)
        + solid("M-22 -126A24 24 0 0 1 22 -126Q10 -112 0 -120Q-12 -112 -22 -126z", "#fff3df")
        + face(0, -100, 22, "happy")
    )


def totem():
    return (
        solid(box(-36, -70, 72, 70, 10), ORANGE)
        + face(0, -42, 32, "laughing")
        + solid(box(-40, -138, 80, 70, 10), TEAL)
        + solid("M-40 -120L-72 -132L-40 -92zM40 -120L72 -132L40 -92z", SUN)
        + face(0, -110, 32, "cheeky")
        + solid("M-30 -138L-20 -166L-4 -146L0 -172L6 -146L22 -166L30 -138z", LEFT)
    )


def lollipop():
    return solid(box(-5, -110, 10, 110, 5), PAPER) + solid(
        oval(0, -146, 44), BERRY, inside=line("M0 -146a9 9 0 1 1 9 -9a20 20 0 1 1 -25 -4a32 32 0 1 1 -2 38", 9, PAPER)
    )


def octopus():
    legs = "".join(tube([(x * 0.5, 16), (x, 34), (x * 1.25, 46)], 12, VIOLET) for x in (-44, -22, 0, 22, 44))
    return (
        legs
        + solid("M-42 14C-52 -40 -26 -60 0 -60C26 -60 52 -40 42 14Q0 34 -42 14z", VIOLET)
        + face(0, -14, 32, "laughing")
    )


def guide(track, i):
    """A friend at the roadside who waves a little flag, picture by picture."""
    kind = {
        "Winter": "rabbit",
        "Lava": "lion",
        "Pirate": "cat",
        "Summer": "pig",
        "Jungle": "monkey",
        "Clouds": "unicorn",
        "Underwater": "hippo",
    }[track]
    wave = math.sin(2 * math.pi * i / 8)
    pole = put(
        line("M0 6V-64", 13)
        + line("M0 6V-64", 5, WOOD)
        + solid(
            f"M3 -62Q24 {number(-72 + 6 * wave)} 46 {number(-58 + 8 * wave)}V{number(-28 + 8 * wave)}Q24 {number(-42 + 6 * wave)} 3 -32z",
            SUN,
        ),
        46,
        -66,
        turn=16 + 18 * wave,
    )
    return animals.animal(
        kind, "laughing" if i < 4 else "excited", paws=(0.2, 0.75 + 0.2 * wave), wag=3 * wave, holding=pole
    )
