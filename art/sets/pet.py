"""The virtual pet: Nubo from the egg to the grown form, what it wears, eats and lives with.

`items.json` names every item as the catalogue does: its type, place and picture. `parts.json`
says where the parts of a form lie on the page of its clothes, and around which point each turns; `points.json`
where the teeth are in the open mouth.
"""

from cast import animals, home, pet, toothfolk, vehicles, wardrobe
from cast.scenery import moon, sun
from cast.things import apple, basket
from colours import (
    BERRY,
    BLUE,
    GOLD,
    LEAF,
    LEFT,
    MOUTH,
    ORANGE,
    PAPER,
    PLUM,
    STEEL,
    SUN,
    TEAL,
    TONGUE,
    UP,
    VIOLET,
    WOOD,
)
from draw import box, clipped, dark, flat, line, oval, picture, points_on, put, shape, smooth, solid, star, table

VIEW = (-30, -50, 260, 275)

# What takes the same place in a room or on the pet.
PLACES = {
    "main_rug": "Rug", "main_frame": "Frame", "main_plant": "Plant", "main_shelf": "Shelf", "main_wall": "Wall", "main_floor": "Floor",
    "kitchen_fridge": "Fridge", "kitchen_wall": "KitchenWall", "kitchen_floor": "KitchenFloor", "kitchen_table": "Table",
    "clothing_vest": "Veste", "clothing_hat": "Hat", "clothing_accessory": "Accessories", "clothing_babypacifier": "Pacifier", "clothing_babyhat": "BabyHat", "clothing_babyclothes": "BabyVeste",
    "bathroom_sink": "Sink", "bathroom_shelf": "BathroomShelf", "bathroom_tub": "Tub", "bathroom_pot": "BathroomPot", "bathroom_rug": "BathroomRug", "bathroom_wall": "BathroomWall", "bathroom_floor": "BathroomFloor",
    "food": "Food",
}  # fmt: skip
# What somebody wears who wears nothing there.
NOTHING = {"clothing_vest": "No Clothes", "clothing_hat": "No Hat", "clothing_accessory": "No Accessory", "clothing_babypacifier": "No Pacifier", "clothing_babyhat": "No Baby Hat", "clothing_babyclothes": "No Baby Clothes"}  # fmt: skip


def items():
    """type: name -> drawing, view."""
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
        "main_rug": {name: (home.rug(c, k), round_(570, 180)) for name, c, k in (("Red Rug", LEFT, "round"), ("Blue Rug", UP, "box"), ("Cloud Rug", PLUM, "cloud"), ("Grass Rug", LEAF, "cloud"), ("Sun Rug", SUN, "round"))},
        "main_frame": {name: (home.frame(c, m), round_(200, 170)) for name, (m, c) in motifs.items()},
        "main_plant": {name: (home.pot_plant(k, c), stand(250, 290)) for name, k, c in (("Green Plant", "leaves", LEFT), ("Palm", "palm", UP), ("Cactus", "cactus", SUN), ("Flowers", "flowers", VIOLET), ("Orange Tree", "tree", TEAL))},
        "main_shelf": {name: (home.shelf(c, k), (-175, -120, 350, 180)) for name, c, k in (("Toy Shelf", WOOD, "toys"), ("Book Shelf", "#c98756", "books"), ("Cup Shelf", PAPER, "trophies"))},
        "main_wall": {name: (home.wallpaper(c, k), flat_(600, 600)) for name, c, k in (("Striped Wall", "#ffe3b8", "stripes"), ("Starry Wall", "#a9b4ec", "stars"), ("Dotted Wall", "#ffccd5", "dots"), ("Cloudy Wall", "#a8def5", "clouds"), ("Heart Wall", "#e3cdf7", "hearts"))},
        "main_floor": {name: (home.floor_(c, k), flat_(600, 300)) for name, c, k in (("Wooden Floor", "#e8b27c", "boards"), ("Carpet", "#8fb8e8", "soft"), ("Green Carpet", "#8fd6a0", "soft"))},
        "kitchen_fridge": {name: (home.fridge(c, k), stand(210, 345)) for name, c, k in (("White Fridge", PAPER, "magnets"), ("Red Fridge", LEFT, ""), ("Happy Fridge", "#8fdcd4", "face"), ("Striped Fridge", UP, "stripes"))},
        "kitchen_wall": {name: (home.wallpaper(c, k), flat_(600, 600)) for name, c, k in (("Yellow Tiles", "#ffe08a", "tiles"), ("Green Tiles", "#a5dfae", "tiles"), ("Dotted Tiles", "#ffc4a0", "dots"))},
        "kitchen_floor": {name: (home.floor_(c, k), flat_(600, 300)) for name, c, k in (("Checked Floor", "#d98f7a", "tiles"), ("Blue Checked Floor", "#7f9fd0", "tiles"), ("Kitchen Boards", "#c99a6a", "boards"))},
        "kitchen_table": {name: (home.table_(c, k), stand(570, 220)) for name, c, k in (("Wooden Table", WOOD, ""), ("Party Table", "#c98756", "cloth"), ("Round Table", TEAL, "round"))},
        "clothing_vest": {name: (d, VIEW) for name, d in wardrobe.vests().items()},
        "clothing_hat": {name: (d, VIEW) for name, d in wardrobe.hats().items()},
        "clothing_accessory": {name: (d, VIEW) for name, d in wardrobe.accessories().items()},
        "clothing_babypacifier": {name: (d, VIEW) for name, d in baby["pacifiers"].items()},
        "clothing_babyhat": {name: (d, VIEW) for name, d in baby["baby-hats"].items()},
        "clothing_babyclothes": {name: (d, VIEW) for name, d in baby["baby-clothes"].items()},
        "bathroom_sink": {name: (home.sink(c, k), stand(290, 310)) for name, c, k in (("White Sink", PAPER, ""), ("Cupboard Sink", "#d9f3ff", "cabinet"), ("Shell Sink", BERRY, "shell"), ("Frog Sink", "#8fdc7c", "frog"))},
        "bathroom_shelf": {name: (home.shelf(c, "bath"), (-175, -120, 350, 180)) for name, c in (("Bath Shelf", WOOD), ("White Bath Shelf", PAPER), ("Blue Bath Shelf", UP))},
        "bathroom_tub": {name: (home.tub(c, k), stand(600, 245)) for name, c, k in (("White Tub", PAPER, ""), ("Dotted Tub", BERRY, "dots"), ("Ship Tub", BLUE, "ship"), ("Duck Tub", SUN, "duck"))},
        "bathroom_pot": {name: (home.pot_plant(k, c), stand(250, 290)) for name, k, c in (("Bath Plant", "leaves", PAPER), ("Bath Palm", "palm", TEAL), ("Bath Flowers", "flowers", UP))},
        "bathroom_rug": {name: (home.rug(c, k), round_(570, 180)) for name, c, k in (("Bath Mat", TEAL, "box"), ("Round Bath Mat", BERRY, "round"), ("Cloud Bath Mat", UP, "cloud"))},
        "bathroom_wall": {name: (home.wallpaper(c, k), flat_(600, 600)) for name, c, k in (("Blue Tiles", "#a8dff0", "tiles"), ("Pink Tiles", "#ffc9d8", "tiles"), ("Drop Wall", "#9fd6ee", "drops"))},
        "bathroom_floor": {name: (home.floor_(c, k), flat_(600, 300)) for name, c, k in (("White Tiles", "#dfe9f2", "tiles"), ("Green Bath Floor", "#a5dcc4", "tiles"), ("Bath Boards", "#d9b58a", "boards"))},
        "food": {name: (home.food(name), stand(170, 130)) for name in home.FOODS},
    }  # fmt: skip


def tools():
    """For bath, teeth and needs."""
    drop = "M0 -30Q24 4 18 16Q0 34 -18 16Q-24 4 0 -30z"
    return {
        "sign-hat": put(wardrobe.hats()["Cap"], 0, 4, 1.5, about=(106, 54)),
        "sign-accessory": put(wardrobe.accessories()["Round Glasses"], 0, 0, 1.6, about=(100, 104)),
        "sign-clothes": solid("M-30 -62Q0 -40 30 -62L74 -36L58 0L40 -10V62H-40V-10L-58 0L-74 -36z", UP, inside=flat(star(0, 12, 24), PAPER)),
        "loofah": solid(smooth([p for a, b in zip(points_on((0, 0), 62, 10), points_on((0, 0), 52, 10, -72)) for p in (a, b)]), SUN, inside="".join(flat(oval(x, y, 6), dark(SUN, 0.2)) for x, y in ((-26, -14), (8, -30), (28, 4), (-6, 8), (-24, 28), (16, 32)))),
        "towel": solid("M-70 -60H70V56Q35 70 0 56T-70 56z", UP, inside=flat(box(-80, 20, 160, 14), PAPER) + flat(box(-80, 42, 160, 8), PAPER)) + solid(box(-84, -74, 168, 18, 9), WOOD),
        "tap": line("M-50 40V-10Q-50 -50 -6 -50H30Q56 -50 56 -20", 40) + line("M-50 40V-10Q-50 -50 -6 -50H30Q56 -50 56 -20", 28, STEEL) + solid(box(-24, -96, 48, 18, 8), LEFT) + solid(box(-6, -82, 12, 20, 4), STEEL),
        "foam": "".join(shape(oval(x, y, r), "#e8f8ff", 4.5) for x, y, r in ((-40, 14, 26), (34, 16, 28), (-4, -12, 34), (-20, 34, 18), (18, 38, 16))),
        "bubble": toothfolk.bubble(0, 0, 50), "drop": solid(drop, UP), "dirt": flat(smooth([p for a, b in zip(points_on((0, 0), 50, 7, 10), points_on((0, 0), 36, 7, 36)) for p in (a, b)]), "#ffffff"),
        "heart": put(solid("M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", LEFT), 0, 0, 1.3),
        "speech": solid("M-70 -50Q-70 -66 -50 -66H50Q70 -66 70 -50V14Q70 30 50 30H-6L-36 62L-32 30H-50Q-70 30 -70 14z", PAPER), "plate": solid(oval(0, 10, 66, 20), PAPER, "#d7e2f0") + line(oval(0, 7, 42, 10), 4, "#d7e2f0"), "basket": put(basket(), 0, 62, 1.1),
    }  # fmt: skip


def shower():
    """Jets of water that come from above the page, with glints."""
    jets = [(12 + 52 * i, (22, 34, 18, 30)[i % 4]) for i in range(8)]
    water = "".join(flat(box(x, -40, wide, 1420, wide / 2), "#8fdcf2", 0.6) for x, wide in jets)
    glints = "".join(flat(box(x + 6, 370 * i % 1000 + 20, 7, 260, 3), PAPER, 0.8) for i, (x, _) in enumerate(jets))
    return water + glints


UPPER_TEETH = [(-220 + 88 * i, -150 - (12, 26, 32, 32, 26, 12)[i]) for i in range(6)]
LOWER_TEETH = [(-172 + 86 * i, (150, 178, 188, 178, 150)[i]) for i in range(5)]
MOUTH_VIEW = (-330, -235, 660, 480)


def mouth():
    """Wide open, with the teeth that a brush has to reach, and the same teeth with what sticks to them."""
    lips = "M-300 -170Q0 -250 300 -170Q360 40 210 190Q0 290 -210 190Q-360 40 -300 -170z"
    upper, lower = UPPER_TEETH, LOWER_TEETH

    def teeth(colour, edge):
        rows = "".join(shape(box(x - 40, y - 10, 80, 118, 34), colour, edge) for x, y in upper)
        return rows + "".join(shape(box(x - 39, y - 88, 78, 118, 34), colour, edge) for x, y in lower)

    inside = flat(lips, MOUTH) + flat(oval(0, 190, 170, 120), TONGUE) + teeth(PAPER, 6)
    stains = "".join(
        flat(oval(x + dx, y + dy, r, r * 0.8), "#c9a227", 0.75)
        for x, y in [(x, y + 50) for x, y in upper] + [(x, y - 30) for x, y in lower]
        for dx, dy, r in ((-14, -16, 15), (14, 14, 17))
    )
    return clipped(lips, inside) + line(lips, 10), clipped(lips, teeth("#ffe08a", 6) + stains) + line(lips, 10)


def pictures():
    found = {f"pet/egg-{i}": picture(260, 275, pet.egg(i), view=VIEW) for i in range(5)}
    places = {}
    for age in pet.AGES:
        places[age] = {}
        for name, (drawing, (x, y)) in pet.parts(age).items():
            left, top, wide, high = pet.REACH.get(name) or pet.REACH[name.split("-")[0]]
            view = (x + left, y + top, wide, high)
            found[f"pet/{age}/{name}"] = picture(wide, high, drawing, view=view)
            places[age][name] = {"x": view[0] - VIEW[0], "y": view[1] - VIEW[1], "pivotX": x - VIEW[0], "pivotY": y - VIEW[1]}
    found["pet/parts.json"] = table(places)
    found["pet/stains"] = picture(260, 275, pet.stains(), view=VIEW)
    for name, drawing in tools().items():
        found[f"pet/things/{name}"] = picture(190, 190, drawing, view=(-95, -100, 190, 190))
    found["pet/things/shower"] = picture(420, 1380, shower())
    found["pet/teeth/mouth"], found["pet/teeth/dirt"] = (picture(660, 480, d, view=MOUTH_VIEW) for d in mouth())
    points = [(x, y + 50) for x, y in UPPER_TEETH] + [(x, y - 30) for x, y in LOWER_TEETH]
    left, top = MOUTH_VIEW[:2]
    found["pet/teeth/points.json"] = table(
        {f"tooth-{i:02}": {"x": x - left, "y": y - top} for i, (x, y) in enumerate(points)}
    )
    for i, (age, colour) in enumerate((("egg", "#fff6e4"), ("baby", BERRY), ("child", UP), ("grown", SUN))):
        figure = pet.egg(0) if age == "egg" else pet.form(age, "glad", "open")
        middle = put(figure, 0, 0, 0.42 if age != "grown" else 0.36, about=(100, 112))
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
        place = {"place": PLACES[kind]}
        catalogue[kind] = {}
        if kind in NOTHING:
            catalogue[kind][NOTHING[kind]] = {"picture": ""} | place | {"isDefault": True}
        for i, (name, (drawing, view)) in enumerate(entries.items()):
            path = f"pet-items/{kind}/{name.lower().replace(' ', '-').replace(chr(39), '')}"
            found[path] = picture(view[2], view[3], drawing, view=view)
            catalogue[kind][name] = {"picture": path} | place
            if kind == "food":
                catalogue[kind][name]["fillsbelly"] = home.FOODS[name]
            elif i == 0 and kind not in NOTHING:
                catalogue[kind][name]["isDefault"] = True
    found["pet-items/items.json"] = table(catalogue)
    return found
