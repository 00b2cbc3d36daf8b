"""The virtual pet: Nubo from the egg to the grown form, what it wears, eats and lives with.

`items.json` names every item as the catalogue does: its type, price and picture.
"""

import math

from cast import animals, home, toothfolk, vehicles, wardrobe
from cast.face import face
from cast.nubo import nubo
from cast.scenery import moon, sun
from cast.things import apple, basket
from colours import BERRY, BLUE, DOWN, GOLD, LEAF, LEFT, ORANGE, PAPER, PLUM, RIGHT, STEEL, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, dark, flat, line, oval, picture, points_on, put, shape, smooth, solid, table

VIEW = (-30, -50, 260, 275)


def egg_of(i):
    """Nine pictures from a whole egg to one that is about to burst."""
    spots = "".join(
        flat(oval(x, y, r), c)
        for x, y, r, c in (
            (70, 90, 13, LEFT),
            (128, 70, 11, UP),
            (136, 138, 15, DOWN),
            (80, 160, 12, RIGHT),
            (104, 116, 8, VIOLET),
        )
    )
    cracks = (
        "M100 20L92 44L108 58",
        "M108 58L94 76L112 96",
        "M60 110L78 122L70 140",
        "M150 100L132 112L142 130",
        "M112 96L98 116L116 134",
        "M70 140L88 156L80 176",
        "M116 134L104 156L122 176",
    )
    shell = solid(
        "M100 14Q170 66 170 138Q170 206 100 206Q30 206 30 138Q30 66 100 14z", "#fff6e4", "#ead9bd", (-9, -9), 7, spots
    )
    peep = (
        clipped(
            "M78 60L100 48L124 64L118 92L86 90z",
            flat(box(60, 40, 80, 60), "#3a3560") + flat(oval(92, 74, 5, 6), PAPER) + flat(oval(112, 74, 5, 6), PAPER),
        )
        + line("M78 60L100 48L124 64L118 92L86 90z", 5)
        if i == 8
        else ""
    )
    return shell + line("".join(cracks[: min(i, 7)]) or "M0 0", 6 if i else 0) + peep


def form(age, feeling="happy", arms=(35, 35), **how):
    """baby, child and grown: the tuft gets a bristle more each time, and the eyes smaller."""
    return nubo(
        feeling,
        arms,
        bristles={"baby": 2, "child": 3, "grown": 4}[age],
        eyes={"baby": 1.35, "child": 1.15, "grown": 1}[age],
        **how,
    )


def parts():
    """The body without its face, and faces to lay on it, for the kitchen and the bath."""
    found = {}
    for age, eyes in (("baby", 1.35), ("child", 1.15), ("grown", 1)):
        found[f"{age}/body"] = form(age, None)
        for i in range(8):
            wave = math.sin(2 * math.pi * i / 8)
            found[f"{age}/stand-{i}"] = form(
                age, "happy" if i != 5 else "proud", (35 + 5 * wave, 35 - 5 * wave), squash=0.12 * wave, sway=3 * wave
            )
            found[f"{age}/jump-{i}"] = put(
                form(
                    age,
                    "laughing",
                    (60 + 80 * abs(wave), 60 + 80 * abs(wave)),
                    squash=(0.7, -0.3, -0.7, -0.4, 0, -0.3, 0.5, 0.8)[i],
                ),
                0,
                (0, -8, -16, -20, -20, -14, -6, 0)[i],
            )
            found[f"{age}/sleep-{i}"] = form(age, "sleeping", (12, 12), squash=0.9 + 0.12 * wave, sway=11, lean=2)
        for name, feeling in (
            ("happy", "happy"),
            ("eat", "surprised"),
            ("chew", "brushing"),
            ("full", "worried"),
            ("sad", "sad"),
            ("sleep", "sleeping"),
            ("laugh", "laughing"),
        ):
            found[f"{age}/face-{name}"] = face(100, 104, 50, feeling, size=eyes)
    return found


def items():
    """type: name -> price, drawing, view."""
    flat_ = lambda w, h: (0, 0, w, h)  # noqa: E731
    round_ = lambda w, h: (-w / 2, -h / 2, w, h)  # noqa: E731
    stand = lambda w, h: (-w / 2, 6 - h, w, h)  # noqa: E731
    motifs = {
        "Sea Picture": (flat(box(-80, -70, 160, 140), "#8fdcf2") + put(animals.fish(ORANGE, SUN), 0, 0, 0.9), WOOD), "Moon Picture": (flat(box(-80, -70, 160, 140), "#3f4f95") + moon(0, 0, 30), GOLD),
        "Tooth Picture": (flat(box(-80, -70, 160, 140), "#ffd5dc") + put(toothfolk.tooth("molar", "laughing"), 0, 52), TEAL),
        "Sun Picture": (flat(box(-80, -70, 160, 140), "#bfeaf7") + sun(0, -4, 28) + flat(box(-80, 40, 160, 40), LEAF), LEFT), "Rocket Picture": (flat(box(-80, -70, 160, 140), "#5a68b4") + put(vehicles.rocket(), 0, 0, 0.62, turn=30), UP),
    }  # fmt: skip
    baby = wardrobe.baby_things()
    return {
        "main_rug": {name: (p, home.rug(c, k), round_(570, 180)) for name, p, c, k in (("Red Rug", 0, LEFT, "round"), ("Blue Rug", 20, UP, "box"), ("Cloud Rug", 30, PLUM, "cloud"), ("Grass Rug", 30, LEAF, "cloud"), ("Sun Rug", 40, SUN, "round"))},
        "main_frame": {name: (i * 10, home.frame(c, m), round_(200, 170)) for i, (name, (m, c)) in enumerate(motifs.items())},
        "main_plant": {name: (p, home.pot_plant(k, c), stand(250, 290)) for name, p, k, c in (("Green Plant", 0, "leaves", LEFT), ("Palm", 20, "palm", UP), ("Cactus", 20, "cactus", SUN), ("Flowers", 30, "flowers", VIOLET), ("Orange Tree", 40, "tree", TEAL))},
        "main_shelf": {name: (p, home.shelf(c, k), (-175, -120, 350, 180)) for name, p, c, k in (("Toy Shelf", 0, WOOD, "toys"), ("Book Shelf", 25, "#c98756", "books"), ("Cup Shelf", 50, PAPER, "trophies"))},
        "main_wall": {name: (p, home.wallpaper(c, k), flat_(600, 600)) for name, p, c, k in (("Striped Wall", 0, "#ffe3b8", "stripes"), ("Starry Wall", 20, "#a9b4ec", "stars"), ("Dotted Wall", 20, "#ffccd5", "dots"), ("Cloudy Wall", 30, "#a8def5", "clouds"), ("Heart Wall", 30, "#e3cdf7", "hearts"))},
        "main_floor": {name: (p, home.floor_(c, k), flat_(600, 300)) for name, p, c, k in (("Wooden Floor", 0, "#e8b27c", "boards"), ("Carpet", 20, "#8fb8e8", "soft"), ("Green Carpet", 20, "#8fd6a0", "soft"))},
        "kitchen_fridge": {name: (p, home.fridge(c, k), stand(210, 345)) for name, p, c, k in (("White Fridge", 0, PAPER, "magnets"), ("Red Fridge", 30, LEFT, ""), ("Happy Fridge", 40, "#8fdcd4", "face"), ("Striped Fridge", 40, UP, "stripes"))},
        "kitchen_wall": {name: (p, home.wallpaper(c, k), flat_(600, 600)) for name, p, c, k in (("Yellow Tiles", 0, "#ffe08a", "tiles"), ("Green Tiles", 20, "#a5dfae", "tiles"), ("Dotted Tiles", 20, "#ffc4a0", "dots"))},
        "kitchen_floor": {name: (p, home.floor_(c, k), flat_(600, 300)) for name, p, c, k in (("Checked Floor", 0, "#d98f7a", "tiles"), ("Blue Checked Floor", 20, "#7f9fd0", "tiles"), ("Kitchen Boards", 20, "#c99a6a", "boards"))},
        "kitchen_table": {name: (p, home.table_(c, k), stand(570, 220)) for name, p, c, k in (("Wooden Table", 0, WOOD, ""), ("Party Table", 30, "#c98756", "cloth"), ("Round Table", 40, TEAL, "round"))},
        "clothing_vest": {name: (10 + 5 * i, d, VIEW) for i, (name, d) in enumerate(wardrobe.vests().items())},
        "clothing_hat": {name: (10 + 5 * i, d, VIEW) for i, (name, d) in enumerate(wardrobe.hats().items())},
        "clothing_accessory": {name: (10 + 5 * i, d, VIEW) for i, (name, d) in enumerate(wardrobe.accessories().items())},
        "clothing_babypacifier": {name: (5 * i, d, VIEW) for i, (name, d) in enumerate(baby["pacifiers"].items())},
        "clothing_babyhat": {name: (5 + 5 * i, d, VIEW) for i, (name, d) in enumerate(baby["baby-hats"].items())},
        "clothing_babyclothes": {name: (5 + 5 * i, d, VIEW) for i, (name, d) in enumerate(baby["baby-clothes"].items())},
        "bathroom_sink": {name: (p, home.sink(c, k), stand(290, 310)) for name, p, c, k in (("White Sink", 0, PAPER, ""), ("Cupboard Sink", 25, "#d9f3ff", "cabinet"), ("Shell Sink", 30, BERRY, "shell"), ("Frog Sink", 40, "#8fdc7c", "frog"))},
        "bathroom_shelf": {name: (p, home.shelf(c, "bath"), (-175, -120, 350, 180)) for name, p, c in (("Bath Shelf", 0, WOOD), ("White Bath Shelf", 20, PAPER), ("Blue Bath Shelf", 20, UP))},
        "bathroom_tub": {name: (p, home.tub(c, k), stand(600, 245)) for name, p, c, k in (("White Tub", 0, PAPER, ""), ("Dotted Tub", 30, BERRY, "dots"), ("Ship Tub", 40, BLUE, "ship"), ("Duck Tub", 50, SUN, "duck"))},
        "bathroom_pot": {name: (p, home.pot_plant(k, c), stand(250, 290)) for name, p, k, c in (("Bath Plant", 0, "leaves", PAPER), ("Bath Palm", 20, "palm", TEAL), ("Bath Flowers", 25, "flowers", UP))},
        "bathroom_rug": {name: (p, home.rug(c, k), round_(570, 180)) for name, p, c, k in (("Bath Mat", 0, TEAL, "box"), ("Round Bath Mat", 20, BERRY, "round"), ("Cloud Bath Mat", 25, UP, "cloud"))},
        "bathroom_wall": {name: (p, home.wallpaper(c, k), flat_(600, 600)) for name, p, c, k in (("Blue Tiles", 0, "#a8dff0", "tiles"), ("Pink Tiles", 20, "#ffc9d8", "tiles"), ("Drop Wall", 25, "#9fd6ee", "drops"))},
        "bathroom_floor": {name: (p, home.floor_(c, k), flat_(600, 300)) for name, p, c, k in (("White Tiles", 0, "#dfe9f2", "tiles"), ("Green Bath Floor", 20, "#a5dcc4", "tiles"), ("Bath Boards", 20, "#d9b58a", "boards"))},
        "food": {name: (max(1, belly // 5), home.food(name), stand(170, 130)) for name, belly in home.FOODS.items()},
    }  # fmt: skip


def tools():
    """For bath, teeth and needs."""
    drop = "M0 -30Q24 4 18 16Q0 34 -18 16Q-24 4 0 -30z"
    return {
        "loofah": solid(smooth([p for a, b in zip(points_on((0, 0), 62, 10), points_on((0, 0), 52, 10, -72)) for p in (a, b)]), SUN, inside="".join(flat(oval(x, y, 6), dark(SUN, 0.2)) for x, y in ((-26, -14), (8, -30), (28, 4), (-6, 8), (-24, 28), (16, 32)))),
        "towel": solid("M-70 -60H70V56Q35 70 0 56T-70 56z", UP, inside=flat(box(-80, 20, 160, 14), PAPER) + flat(box(-80, 42, 160, 8), PAPER)) + solid(box(-84, -74, 168, 18, 9), WOOD),
        "tap": line("M-50 40V-10Q-50 -50 -6 -50H30Q56 -50 56 -20", 40) + line("M-50 40V-10Q-50 -50 -6 -50H30Q56 -50 56 -20", 28, STEEL) + solid(box(-24, -96, 48, 18, 8), LEFT) + solid(box(-6, -82, 12, 20, 4), STEEL),
        "foam": "".join(shape(oval(x, y, r), "#e8f8ff", 4.5) for x, y, r in ((-40, 14, 26), (34, 16, 28), (-4, -12, 34), (-20, 34, 18), (18, 38, 16))),
        "bubble": toothfolk.bubble(0, 0, 50), "drop": solid(drop, UP), "dirt": flat(smooth([p for a, b in zip(points_on((0, 0), 50, 7, 10), points_on((0, 0), 36, 7, 36)) for p in (a, b)]), "#ffffff"),
        "heart": put(solid("M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", LEFT), 0, 0, 1.3),
        "speech": solid("M-70 -50Q-70 -66 -50 -66H50Q70 -66 70 -50V14Q70 30 50 30H-6L-36 62L-32 30H-50Q-70 30 -70 14z", PAPER), "plate": solid(oval(0, 10, 66, 20), PAPER, "#d7e2f0") + line(oval(0, 7, 42, 10), 4, "#d7e2f0"), "basket": put(basket(), 0, 62, 1.1),
    }  # fmt: skip


def pictures():
    found = {f"pet/egg-{i}": picture(260, 275, egg_of(i), view=VIEW) for i in range(9)}
    for name, drawing in parts().items():
        found[f"pet/{name}"] = picture(260, 275, drawing, view=VIEW)
    for name, drawing in tools().items():
        found[f"pet/things/{name}"] = picture(190, 190, drawing, view=(-95, -100, 190, 190))
    for i, (age, colour) in enumerate((("egg", "#fff6e4"), ("baby", BERRY), ("child", UP), ("grown", SUN))):
        middle = (
            put(egg_of(0), 0, 0, 0.42, about=(100, 112))
            if age == "egg"
            else put(form(age, "laughing", (20, 20)), 0, 0, 0.46, about=(100, 120))
        )
        found[f"pet/things/phase-{i}"] = picture(
            120, 120, solid(oval(0, 0, 53), colour, width=6), middle, view=(-60, -60, 120, 120)
        )
    for name, drawing in (
        ("belly", apple()),
        ("happiness", put(tools()["heart"], scale=0.6)),
        ("hygiene", put(tools()["drop"], scale=1.2)),
    ):
        found[f"pet/things/need-{name}"] = picture(100, 100, drawing, view=(-50, -50, 100, 100))

    catalogue = {}
    for kind, entries in items().items():
        catalogue[kind] = {}
        for name, (price, drawing, view) in entries.items():
            path = f"pet-items/{kind}/{name.lower().replace(' ', '-').replace(chr(39), '')}"
            found[path] = picture(view[2], view[3], drawing, view=view)
            catalogue[kind][name] = {"picture": path, "price": price} | (
                {"fills": home.FOODS[name]} if kind == "food" else {}
            )
    found["pet-items/items.json"] = table(catalogue)
    return found
