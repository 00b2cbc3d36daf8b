"""Pictures that explain: how games are played, the manual of the brushes, and how a brush is connected."""

from cast import animals, brush, cars, people, toothfolk
from sets import block, coach, football, frog, icons, music, race
from cast.behind import run_behind
from cast.face import face
from cast.nubo import nubo
from cast.scenery import ridge
from cast.scenes import big_arrow, hand, number_badge, phone, vignette, waves
from cast.things import ball
from colours import BERRY, DOWN, LEAF, LEFT, ORANGE, PAPER, RIGHT, SIDES, STEEL, SUN, TEAL, TONGUE, UP, VIOLET, WOOD
from draw import box, clipped, dark, flat, light, line, oval, picture, put, shape, solid, star

W, H = 700, 460


def player(name="tom", side=None, scale=1.75):
    """A child that brushes, and the arrow of the side."""
    drawing = put(
        people.stand(
            people.CHILDREN[name],
            "brushing",
            arms=((-25, -10), (62, 178)),
            held=("", put(brush.in_hand(SUN), turn=-68, scale=0.68)),
        ),
        scale=scale,
    )
    if side:
        turn = {"up": 0, "right": 90, "down": 180, "left": 270}[side]
        drawing += put(icons.arrow_up(SIDES[side]), 128, -300, 0.95, turn=turn, about=(50, 50))
    return drawing


def tinted(drawing, colour):
    """A picture that is white for the game, in its colour."""
    return (
        drawing.replace("#f4f4f4", colour)
        .replace("#d9d9d9", dark(colour, 0.2))
        .replace("#b4b4b4", dark(colour, 0.3))
        .replace("#d4d4d4", dark(colour, 0.2))
    )


def games():
    """Left who brushes, right what it does."""
    arrow = (330, 250, big_arrow(PAPER))
    blocks_ = "".join(
        put(tinted(block.block(side), SIDES[side]), x, y, 0.9)
        for side, x, y in (
            ("left", 0, 90),
            ("left", 90, 90),
            ("up", 180, 90),
            ("down", 0, 180),
            ("right", 90, 180),
            ("up", 180, 180),
            ("left", 180, -60),
        )
    )
    bars = "".join(
        shape(box(i * 66, 0, 54, 270, 22), "#fff6e4", 6)
        + clipped(box(i * 66, 0, 54, 270, 22), flat(box(i * 66, 270 - h, 54, h), c))
        + line(box(i * 66, 0, 54, 270, 22), 6)
        for i, (c, h) in enumerate(((LEFT, 90), (UP, 210), (DOWN, 60), (RIGHT, 130)))
    ) + put(solid(star(0, 0, 32), SUN, width=5) + face(0, 2, 18, "happy"), 93, -14)
    lanes = (
        clipped(
            box(-140, -300, 280, 320, 30),
            "".join(flat(box(-140 + i * 70, -300, 70, 320), c) for i, c in enumerate(SIDES_IN_ROW))
            + line("M-70 -300V20M0 -300V20M70 -300V20", 5, PAPER),
        )
        + line(box(-140, -300, 280, 320, 30), 7)
        + put(run_behind(people.CHILDREN["mia"], 0.2, 1.1), -35, 0, 1.15)
    )
    way = (
        "".join(flat(oval(x * 60, y * 60, 8), "#c5d9e6") for x in range(5) for y in range(5))
        + "".join(
            line(d, 18) + line(d, 9, c)
            for d, c in (("M0 240H120", RIGHT), ("M120 240V120", UP), ("M120 120H180", RIGHT), ("M180 120V60", UP))
        )
        + put(animals.ladybird(), 180, 44, 1.1)
    )
    notes = "".join(
        put(tinted(music.note(), c), x, y, (0.62, s))
        for x, y, s, c in ((0, 60, 1.0, LEFT), (70, -60, 0.9, UP), (140, 20, 1.0, DOWN), (210, -40, 1.1, RIGHT))
    ) + put(music.player("cat", 2), 130, 290, 1.0)
    teeth = (
        put(coach.jaws("front"), 0, 0, 0.31)
        + put(brush.brush("kestrel", side=True), 250, 40, 0.85, turn=48, about=(10, 36))
        + put(toothfolk.bacterium(0, "worried"), 40, 60, 0.8)
    )
    goal = (
        put(football.goal(), 0, 0, 0.42)
        + put(
            people.stand(people.CHILDREN["zoe"], "excited", arms=((-115, -140), (115, 140)), lean=-30), 130, 160, 0.72
        )
        + put(ball(), 250, 60, 0.9)
    )
    pond = (
        put(animals.frog("open"), 0, 0, 1.5)
        + line("M0 -82Q70 -130 116 -190", 20)
        + line("M0 -82Q70 -130 116 -190", 11, TONGUE)
        + put(frog.bug("right", 1), 128, -206, 0.95, flip=True)
    )
    return {
        "block": vignette(
            W, H, "#d9cff7", (170, 430, player("tom", "left")), arrow, (395, 110, blocks_), floor="#c5b7f0"
        ),
        "mix": vignette(W, H, "#ffd9df", (170, 430, player("eva", "up")), arrow, (400, 110, bars), floor="#ffc4ce"),
        "runner": vignette(W, H, "#c9edf7", (170, 430, player("sam", "up")), arrow, (535, 410, lanes), floor="#a9e3b0"),
        "map": vignette(W, H, "#fff6e0", (170, 430, player("lin", "up")), arrow, (420, 100, way), floor="#fbe9c2"),
        "music": vignette(W, H, "#dcd3f9", (170, 430, player("ben", "up")), arrow, (400, 130, notes), floor="#c8bbf2"),
        "coach": vignette(W, H, "#ffe1e6", (170, 430, player("ada")), arrow, (390, 70, teeth), floor="#ffccd5"),
        "football": vignette(
            W, H, "#cdeef9", (170, 430, player("leo", "right")), arrow, (385, 220, goal), floor="#a3e09a"
        ),
        "frog": vignette(W, H, "#c9f0e6", (170, 430, player("ivy", "right")), arrow, (520, 400, pond), floor="#8fdbd4"),
    }


SIDES_IN_ROW = LEFT, UP, DOWN, RIGHT


def race_pages():
    """Five pages: drive left and right, jump, clear the road, collect, boost."""
    car = cars.painted("Beetle", driver=race.driver(race.DRIVERS[1], 3))
    road = flat(box(0, 340, W, 120), "#7f8ab4") + "".join(
        flat(box(x, 394, 60, 10, 5), PAPER) for x in range(20, W, 110)
    )

    def page(sky_, *things):
        return clipped(
            box(0, 0, W, H, 60),
            flat(box(0, 0, W, H), sky_)
            + flat(ridge(W, H, 300, 20, 1, 1), "#a8e59c")
            + road
            + "".join(put(thing, x, y) for x, y, thing in things),
        )

    def sign(side, scale=0.9):
        turn = {"left": 0, "up": 90, "right": 180, "down": 270}[side]
        return put(race.sign(side) + put(race.arrow(), 80, 80, turn=turn, about=(52, 52)), scale=scale)

    return {
        "race-1": page("#c9edf9", (130, 60, sign("left")), (420, 60, sign("right")), (350, 430, put(car, scale=1.25))),
        "race-2": page(
            "#d9e4ff",
            (60, 50, sign("up")),
            (300, 440, put(race.ramp(), scale=0.9)),
            (500, 250, put(car, 0, 0, 1.05, turn=-16)),
        ),
        "race-3": page(
            "#ffeccb",
            (60, 50, sign("down")),
            (200, 430, put(car, scale=1.0)),
            (520, 430, put(race.rubble(3), scale=1.0)),
        ),
        "race-4": page(
            "#d9f7e6",
            *((x, y, put(race.coin(0), scale=0.75)) for x, y in ((400, 330), (470, 290), (545, 280), (620, 300))),
            (200, 430, put(car, scale=1.2)),
            (560, 140, put(icons.coin(), scale=1.2, about=(50, 50))),
        ),
        "race-5": page(
            "#e6d9ff",
            (430, 430, put(put(race.flame(1), -62, -26) + put(race.flame(3), -110, -40) + car, scale=1.25)),
            (80, 60, put(solid("M8 -60L-34 10H-6L-14 60L36 -14H6z", SUN, width=7), 40, 60, 1.1)),
        ),
    }


def manual():
    """Two families: a sensor that a manual brush is put into, and the electric brush."""
    sensor, electric = "ibis", "kestrel"
    sleeve = put(
        solid("M14 122Q14 112 24 112H36Q46 112 46 122V226Q46 254 30 254Q14 254 14 226z", VIOLET, None, (-5, -4))
        + shape(box(11, 116, 38, 16, 8), light(VIOLET, 0.5))
        + flat(oval(30, 158, 7), PAPER)
        + flat(star(30, 205, 10), light(VIOLET, 0.5)),
        about=(30, 180),
    )
    bare = put(brush.top(True, SUN, light(SUN, 0.5), 200), about=(30, 100))
    stand = put(brush.charger(), scale=1.7, about=(40, 30))
    plug = (
        stand
        + line("M85 34C90 76 172 10 172 66", 9)
        + solid(box(150, 64, 44, 46, 10), PAPER)
        + line("M162 110v14M182 110v14", 7)
    )
    lamp_on = "".join(flat(oval(0, 0, r), LEAF, o) for r, o in ((34, 0.25), (24, 0.4), (14, 1)))
    radio = phone("#d9f3ff", put(nubo("laughing", (35, 150)), scale=0.72, about=(100, 120)))
    full = put(icons.battery(3, LEAF), scale=1.0, about=(50, 50))

    def whole(name, scale=1.35, **how):
        return put(brush.brush(name, **how), scale=scale, about=(30, 130))

    room = dict(floor="#cdeef0")
    return {
        "sensor": vignette(500, 500, "#e6dcfb", (250, 250, whole(sensor, 1.7)), floor="#d3c5f5"),
        "electric": vignette(500, 500, "#d3f2ee", (250, 250, whole(electric, 1.7)), floor="#b9e8e2"),
        "sensor-1": vignette(
            W,
            H,
            "#e9f9fb",
            (180, 230, put(sleeve, scale=1.7)),
            (330, 230, put(bare, scale=1.6)),
            (460, 240, plug),
            **room,
        ),
        "sensor-2": vignette(
            W,
            H,
            "#e9f9fb",
            (100, 230, plug),
            (70, 70, number_badge(1)),
            (390, 300, stand),
            (370, 210, put(sleeve, scale=1.3)),
            (370, 181, lamp_on),
            (320, 70, number_badge(2, SUN)),
            (580, 230, put(full, scale=1.6)),
            (580, 70, number_badge(3, LEAF)),
            **room,
        ),
        "sensor-3": vignette(
            W,
            H,
            "#e9f9fb",
            (200, 145, put(bare, scale=1.2)),
            (200, 300, put(sleeve, scale=1.6)),
            (340, 230, big_arrow()),
            (520, 230, whole(sensor, 1.55)),
            **room,
        ),
        "sensor-4": vignette(
            W,
            H,
            "#e9f9fb",
            (210, 220, whole(sensor, 1.4)),
            (210, 300, hand(1)),
            (300, 120, waves()),
            (520, 230, radio),
            **room,
        ),
        "sensor-5": vignette(
            W, H, "#e9f9fb", (200, 440, player("mia")), (500, 230, radio), (312, 200, put(waves(), scale=0.9)), **room
        ),
        "sensor-6": vignette(
            W,
            H,
            "#e9f9fb",
            (180, 230, put(bare, scale=1.6)),
            (180, 390, put(drops(), scale=1.0)),
            (350, 230, big_arrow()),
            (
                540,
                250,
                put(whole(sensor, 0.9), 0, -40, turn=12) + put(brush.beaker(TEAL), 0, 60, 1.7, about=(40, 50)),
            ),
            **room,
        ),
        "electric-1": vignette(
            W,
            H,
            "#e9f9fb",
            (180, 240, put(handle(), scale=1.6)),
            (330, 230, put(loose_head(), scale=1.7)),
            (460, 250, plug),
            **room,
        ),
        "electric-2": vignette(
            W,
            H,
            "#e9f9fb",
            (100, 230, plug),
            (70, 70, number_badge(1)),
            (390, 320, stand),
            (380, 195, put(handle(), scale=1.2)),
            (380, 205, put(lamp_on, scale=0.7)),
            (320, 70, number_badge(2, SUN)),
            (580, 230, put(full, scale=1.6)),
            (580, 70, number_badge(3, LEAF)),
            **room,
        ),
        "electric-3": vignette(
            W,
            H,
            "#e9f9fb",
            (200, 310, put(handle(), scale=1.4)),
            (200, 100, put(loose_head(), scale=1.4)),
            (340, 230, big_arrow()),
            (520, 230, whole(electric, 1.55)),
            **room,
        ),
        "electric-4": vignette(
            W,
            H,
            "#e9f9fb",
            (210, 220, whole(electric, 1.4)),
            (210, 320, hand(3)),
            (300, 120, waves()),
            (520, 230, radio),
            **room,
        ),
        "electric-5": vignette(
            W,
            H,
            "#e9f9fb",
            (200, 440, player("noah")),
            (510, 230, put(whole(electric, 1.4, glow=LEAF), 0, 0)),
            (440, 140, put(waves(SUN, 2), flip=True)),
            (580, 140, waves(SUN, 2)),
            **room,
        ),
    }


def drops():
    return "".join(
        solid(f"M{x} -16Q{x + 16} 6 {x + 12} 16Q{x} 28 {x - 12} 16Q{x - 16} 6 {x} -16z", UP, width=5)
        for x in (-40, 0, 40)
    )


def handle():
    """The electric brush without its head."""
    return put(
        clipped("M-20 108H80V270H-20z", brush.brush("kestrel")) + solid(box(22, 88, 16, 24, 4), STEEL, width=5),
        about=(30, 178),
    )


def loose_head():
    return put(clipped("M-20 -10H80V106H-20z", brush.brush("kestrel")) + line("M21 106H39", 5), about=(30, 56))


def connecting():
    """What the connection windows tell: 460 x 320."""
    w, h = 460, 320

    def whole(name="kestrel", scale=0.95, turn=0, **how):
        return put(brush.brush(name, **how), scale=scale, turn=turn, about=(30, 130))

    def small_phone(inside="", screen="#d9f3ff"):
        return put(phone(screen, inside), scale=0.78)

    sign = lambda drawing, scale=1.0: put(drawing, scale=scale, about=(50, 50))  # noqa: E731
    cross, check, wait = (
        sign(icons.thick("M24 24L76 76M76 24L24 76", BERRY, 15)),
        sign(icons.thick("M18 53L41 75L82 28", LEAF, 15)),
        sign(icons.clock()),
    )
    ground = dict(floor="#cdeef0")
    return {
        "search": vignette(
            w,
            h,
            "#e9f9fb",
            (120, 160, whole()),
            (165, 100, waves()),
            (
                340,
                160,
                small_phone(sign(shape(oval(42, 42, 28), PAPER, 7) + icons.thick("M62 62L84 84", ORANGE, 11), 1.1)),
            ),
            **ground,
        ),
        "found": vignette(
            w,
            h,
            "#e9f9fb",
            (120, 160, whole(glow=LEAF)),
            (230, 160, check),
            (340, 160, small_phone(put(nubo("excited", (150, 150)), scale=0.62, about=(100, 120)))),
            **ground,
        ),
        "not-found": vignette(
            w,
            h,
            "#fdeef0",
            (120, 160, whole()),
            (230, 160, cross),
            (340, 160, small_phone(put(nubo("worried", (15, 15)), scale=0.62, about=(100, 120)))),
            floor="#f9d9de",
        ),
        "bluetooth-off": vignette(
            w,
            h,
            "#fdeef0",
            (
                230,
                160,
                small_phone(
                    put(icons.radio("#a8b6c4") + icons.thick("M20 82L80 18", BERRY, 7), scale=1.2, about=(50, 50))
                ),
            ),
            floor="#f9d9de",
        ),
        "location-off": vignette(w, h, "#fdeef0", (230, 160, small_phone(sign(icons.pin(), 1.3))), floor="#f9d9de"),
        "wake": vignette(
            w,
            h,
            "#e9f9fb",
            (200, 150, whole(scale=1.0)),
            (200, 210, put(hand(0), scale=0.8)),
            (250, 90, waves(SUN, 2)),
            (150, 90, put(waves(SUN, 2), flip=True)),
            **ground,
        ),
        "battery-low": vignette(
            w, h, "#fdeef0", (150, 160, whole()), (310, 160, sign(icons.battery(1, LEFT), 1.5)), floor="#f9d9de"
        ),
        "charge": vignette(
            w,
            h,
            "#e9f9fb",
            (170, 250, put(brush.charger(), scale=1.3, about=(40, 30))),
            (164, 130, whole(scale=0.8)),
            (330, 160, sign(icons.battery(3, LEAF, icons.bolt(46, 50, 0.95)), 1.4)),
            **ground,
        ),
        "update": vignette(
            w,
            h,
            "#e9f9fb",
            (120, 160, whole("curlew")),
            (230, 160, sign(icons.download(), 1.1)),
            (
                340,
                160,
                small_phone(
                    sign(
                        icons.sign(
                            "M28 78Q8 78 8 60Q8 44 25 43Q30 20 52 20Q72 20 77 42Q93 44 93 60Q93 78 75 78z", PAPER
                        ),
                        1.2,
                    )
                ),
            ),
            **ground,
        ),
        "update-wait": vignette(
            w, h, "#e9f9fb", (150, 160, whole("curlew", glow=SUN)), (310, 160, put(wait, scale=1.4)), **ground
        ),
        "motor-on": vignette(
            w,
            h,
            "#e9f9fb",
            (230, 160, whole(scale=1.0, glow=LEAF)),
            (275, 90, waves(SUN, 2)),
            (185, 90, put(waves(SUN, 2), flip=True)),
            (230, 196, put(hand(2), scale=0.7)),
            **ground,
        ),
        "calibrate": vignette(
            w,
            h,
            "#e9f9fb",
            (230, 250, solid(box(-190, 0, 380, 22, 8), WOOD)),
            (230, 226, whole(scale=0.95, turn=90)),
            (230, 90, put(wait, scale=1.1)),
            **ground,
        ),
        "two-brushes": vignette(
            w,
            h,
            "#e9f9fb",
            (120, 160, whole()),
            (180, 160, whole("curlew")),
            (340, 160, small_phone(sign(icons.person(UP), 0.9))),
            **ground,
        ),
        "offline-data": vignette(
            w,
            h,
            "#e9f9fb",
            (110, 160, whole(glow=SUN)),
            (225, 160, put(big_arrow(UP), scale=0.9)),
            (345, 160, small_phone(sign(icons.bars(), 1.1))),
            **ground,
        ),
        "brush-head": vignette(
            w,
            h,
            "#e9f9fb",
            (130, 170, put(worn(), scale=1.9)),
            (235, 165, big_arrow(LEAF)),
            (340, 170, put(loose_head(), scale=1.9)),
            **ground,
        ),
    }


def worn():
    """A brush head that has done its work: the bristles are dull and lean to all sides."""
    tufts = "".join(
        line(way, 7) + line(way, 4, "#e0c08a" if (x + y) % 2 else "#f1e6cf")
        for y in range(5)
        for x in (0, -1, 1)
        for way in [f"M{30 + x * 8} {18 + y * 9}l{x * 8 + (y % 2) * 6 - 3} {y * 2 - 5}"]
    )
    ground = flat(box(18, 9, 24, 48, 11), dark(PAPER, 0.25))
    return put(
        clipped("M-20 -10H80V106H-20z", brush.brush("kestrel", back=True)) + line("M21 106H39", 5) + ground + tufts,
        about=(30, 56),
    )


def pictures():
    found = {f"tutorials/{name}": picture(W, H, drawing) for name, drawing in (games() | race_pages()).items()}
    for name, drawing in manual().items():
        size = (500, 500) if "-" not in name else (W, H)
        found[f"manual/{name}"] = picture(*size, drawing)
    found |= {f"connect/{name}": picture(460, 320, drawing) for name, drawing in connecting().items()}
    found["manual/head-new"] = picture(160, 280, put(loose_head(), 80, 140, 2.2))
    found["manual/head-worn"] = picture(160, 280, put(worn(), 80, 140, 2.2))
    return found
