"""Pictures of the menus: the start screen, children's tiles, settings, the parents' area, and a splash
for each game while it loads.
"""

from cast import animals, brush, people, toothfolk, tracks
from sets import icons, tiles
from cast.lettering import small_word
from cast.nubo import nubo
from cast.scenery import NEAR, cloud, flower, mushroom
from cast.scenes import vignette
from colours import BERRY, BLUE, INK, LEAF, LEFT, ORANGE, PAPER, RED, STONE, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, flat, light, line, oval, picture, put, solid, star, table

LANGUAGES = {
    "en": UP, "de": SUN, "fr": BLUE, "es": RED, "ru": VIOLET, "nl": ORANGE, "pl": BERRY,
    "ja": LEFT, "ko": TEAL, "it": LEAF, "uk": "#5f86e0", "hr": "#e8687c", "hu": "#4fb87c",
}  # fmt: skip


def bubble(code, colour):
    """A speech bubble with the language's letters."""
    tall = max(1 if letter in "dfhklt" else 0 for letter in code)
    word = small_word(code, 50, 62 if tall else 58, 0.44)
    return icons.speech(colour) + word


def settings():
    """Signs of the settings, in the hand of the other icons."""
    plain = icons.signs().get
    plane = sign(
        "M50 8Q58 8 58 22V38L90 58V70L58 61V78L70 87V94L50 89L30 94V87L42 78V61L10 70V58L42 38V22Q42 8 50 8z", UP
    )
    grey = sign(
        "M50 8Q58 8 58 22V38L90 58V70L58 61V78L70 87V94L50 89L30 94V87L42 78V61L10 70V58L42 38V22Q42 8 50 8z", STONE
    )
    hourglass = (
        sign(
            "M26 14H74V24Q74 40 56 50Q74 60 74 76V86H26V76Q26 60 44 50Q26 40 26 24z",
            "#e9f7ff",
            inside=flat("M30 78Q40 66 50 66Q60 66 70 78V90H30zM36 30H64Q58 42 50 46Q42 42 36 30z", SUN),
        )
        + sign(box(18, 6, 64, 13, 6), WOOD)
        + sign(box(18, 81, 64, 13, 6), WOOD)
    )
    target = (
        sign(oval(50, 50, 41), PAPER)
        + flat(oval(50, 50, 28), LEFT)
        + flat(oval(50, 50, 16), PAPER)
        + flat(oval(50, 50, 7), LEFT)
    )
    friends = put(icons.person(TEAL), 34, 54, 0.78, about=(50, 50)) + put(
        icons.heart(LEFT), 74, 34, 0.46, about=(50, 50)
    )
    memory = (
        put(icons.small_brush(UP), 30, 50, 0.9, about=(50, 50))
        + line("M52 50H66", 7)
        + put(icons.bars(), 76, 52, 0.42, about=(50, 50))
    )
    brush_ = put(icons.small_brush(TEAL), 36, 50, 0.9, about=(50, 50)) + put(
        icons.gear(SUN), 70, 66, 0.52, about=(50, 50)
    )
    apps = "".join(
        sign(box(x, y, 32, 32, 9), fill) for x, y, fill in ((14, 14, SUN), (54, 14, LEAF), (14, 54, UP), (54, 54, BERRY))
    )
    sun_ = "".join(
        put(solid(box(44, 2, 12, 22, 6), SUN, width=5), 50, 50, turn=t, about=(50, 50)) for t in range(0, 360, 45)
    ) + sign(oval(50, 50, 25), SUN)
    return {
        "general": plain("settings"), "account": plain("profile"), "reminder": plain("bell"), "brushing-time": hourglass, "calibration": target, "refer-a-friend": friends, "brushing-mode": plain("motor"),
        "offline-data": memory, "language": plain("language"), "delete-profile": plain("trash"), "onboarding": plain("info"), "brush-settings": brush_, "flight-mode-on": plane, "flight-mode-off": grey,
        "theme-light": sun_, "theme-dark": sign("M58 10A42 42 0 1 0 90 66A36 36 0 0 1 58 10z", "#8fa8f0"), "theme-noir": sign(oval(50, 50, 40), PAPER) + flat("M50 13A37 37 0 0 1 50 87z", INK),
        "terms": sign(box(22, 8, 56, 84, 10), PAPER) + line("M34 30H66M34 46H66M34 62H54", 6, STONE), "sound-on": plain("sound-on"), "sound-off": plain("sound-off"), "support": plain("question"),
        "dentist": plain("tooth"), "other-apps": apps,
    }  # fmt: skip


def sign(d, fill, inside=""):
    return icons.sign(d, fill, inside=inside)


def decorations():
    """One for each colour of a child's tile, 300 x 120: it lies over the tile's lower edge."""
    grass = solid("M6 112Q10 70 26 78Q30 46 48 66Q62 40 76 70Q96 52 100 84Q120 74 122 112z", LEAF, width=6)
    right = put(grass, 300, flip=True)
    return (
        grass + put(flower(NEAR, 0, 0, 80, BERRY), 256, 112) + put(flower(NEAR, 0, 0, 60, SUN), 218, 112),
        put(cloud(NEAR, 0, 0, 110), 70, 110) + put(solid(star(0, 0, 24), SUN, width=5), 248, 84),
        right + put(mushroom(NEAR, 0, 0, 84), 52, 112) + put(mushroom(NEAR, 0, 0, 58, VIOLET), 100, 112),
        put(animals.chick(), 50, 114, 0.9)
        + put(flower(NEAR, 0, 0, 80, PAPER), 250, 112)
        + put(flower(NEAR, 0, 0, 64, BERRY), 212, 112),
        put(tracks.coral(NEAR, 0, 0, 90, BERRY), 54, 112) + put(tracks.weed(NEAR, 0, 0, 90), 246, 112),
        put(animals.snail(), 76, 112, 0.9) + right,
    )


def splash(drawing):
    """A game's card in a round light, to stand on the game's colour."""
    rays = "".join(put(flat("M0 0L-60 -480H60z", PAPER, 0.1), 500, 500, turn=30 * i) for i in range(12))
    glow = "".join(flat(oval(500, 500, r), PAPER, 0.12) for r in (490, 400, 310))
    return picture(1000, 1000, glow, clipped(oval(500, 500, 490), rays), put(drawing, 500, 500, 1.75, about=(200, 200)))


def start_children(winter):
    """The two who look forward to brushing, 420 x 520 each."""
    cap = dict(cap=people.hat(LEFT, PAPER)) if winter else {}
    cap2 = dict(cap=people.hat(RED, PAPER, "pointed")) if winter else {}
    girl = put(
        people.stand(
            people.CHILDREN["mia"],
            "laughing",
            arms=((-112, -150), (30, 60)),
            held=(put(brush.in_hand(SUN), scale=1.0), ""),
            tilt=-4,
            **cap,
        ),
        scale=2.4,
    )
    boy = put(
        people.stand(
            people.CHILDREN["leo"],
            "excited",
            arms=((-30, -60), (112, 150)),
            held=("", put(brush.in_hand(UP), scale=1.0)),
            tilt=4,
            **cap2,
        ),
        scale=2.4,
    )
    return girl, boy


def scene(width, height, *things, **look):
    return picture(width, height, vignette(width, height, *things, **look))


def pictures():
    found = {f"settings/{name}": picture(100, 100, drawing) for name, drawing in settings().items()}
    for code, colour in LANGUAGES.items():
        found[f"settings/language-{code}"] = picture(100, 100, bubble(code, colour))

    found["profiles/new"] = picture(
        200,
        200,
        flat(oval(100, 100, 92), PAPER),
        put(icons.thick("M50 19V81M19 50H81", LEAF, 15), 100, 100, 1.1, about=(50, 50)),
    )
    for i, drawing in enumerate(decorations()):
        found[f"profiles/decoration-{i}"] = picture(300, 120, drawing)
    for name, child_, colour in (("girl", "eva", BERRY), ("boy", "tom", UP), ("other", "kai", SUN)):
        found[f"profiles/{name}"] = picture(
            200,
            200,
            solid(oval(100, 100, 93), light(colour, 0.4), width=8),
            clipped("M0 0H200V100A93 93 0 0 1 7 100H0z", people.bust(people.CHILDREN[child_], "laughing")),
        )

    for suffix, winter in (("", False), ("-winter", True)):
        girl, boy = start_children(winter)
        found[f"home/girl{suffix}"] = picture(420, 560, girl, view=(-210, -545, 420, 560))
        found[f"home/boy{suffix}"] = picture(420, 560, boy, view=(-210, -545, 420, 560))
        young = put(
            people.stand(people.CHILDREN["ben"], "laughing", **({"cap": people.hat(UP, PAPER)} if winter else {})),
            110,
            210,
            1.0,
        ) + put(animals.animal("rabbit", "laughing"), 220, 210, 0.9)
        older = put(
            people.stand(
                people.CHILDREN["zoe"],
                "excited",
                arms=((-115, -155), (25, 10)),
                **({"cap": people.hat(LEFT, PAPER)} if winter else {}),
            ),
            100,
            210,
            1.0,
        ) + put(
            people.stand(
                people.CHILDREN["omar"], "laughing", **({"cap": people.hat(RED, PAPER, "pointed")} if winter else {})
            ),
            220,
            210,
            1.0,
        )
        found[f"home/age-3{suffix}"] = picture(320, 220, young)
        found[f"home/age-6{suffix}"] = picture(320, 220, older)
    found["home/snow"] = picture(
        600,
        90,
        flat(
            "M10 0H590Q596 30 570 34Q550 70 528 36Q500 30 486 44Q468 84 446 40Q420 28 400 42Q372 74 352 38Q320 28 300 40Q276 90 250 42Q226 26 204 40Q178 72 160 38Q130 28 112 42Q88 78 68 36Q40 30 26 34Q4 30 10 0z",
            PAPER,
        ),
    )

    parent = people.GROWN_UPS
    found["parents/gate"] = scene(
        420,
        320,
        "#e6dcfb",
        (130, 300, put(people.stand(parent["mother"], arms=((-25, -10), (60, 100))), scale=1.15)),
        (300, 170, put(icons.lock(False), scale=1.6, about=(50, 50))),
        floor="#d3c5f5",
    )
    found["parents/family"] = scene(
        700,
        460,
        "#fff0dc",
        (150, 430, put(people.stand(parent["father"]), scale=1.6)),
        (300, 430, put(people.stand(people.CHILDREN["leo"], "laughing"), scale=1.5)),
        (430, 430, put(people.stand(people.CHILDREN["zoe"], "excited", arms=((-115, -155), (115, 155))), scale=1.5)),
        (570, 430, put(people.stand(parent["mother"], "laughing"), scale=1.6)),
        floor="#ffdfb8",
    )
    found["parents/friends"] = scene(
        700,
        460,
        "#dff3fb",
        (160, 430, put(people.stand(parent["mother"], "laughing", arms=((-25, -10), (70, 95))), scale=1.6)),
        (540, 430, put(people.stand(parent["father"], arms=((-70, -95), (25, 10))), scale=1.6)),
        (350, 300, put(icons.gift(), scale=1.5, about=(50, 50))),
        (350, 120, put(icons.heart(LEFT), scale=0.9, about=(50, 50))),
        floor="#c3e7f3",
    )
    found["parents/dentist"] = scene(
        420,
        420,
        "#d9f3ef",
        (150, 400, put(people.stand(parent["dentist"], "laughing", arms=((-25, -10), (100, 150))), scale=1.5)),
        (305, 330, put(toothfolk.tooth("molar", "laughing", (40, 140), "shining"), scale=1.3)),
        floor="#bfe9e3",
    )
    found["parents/reminder"] = scene(
        420,
        320,
        "#e9f9fb",
        (130, 165, put(brush.brush("kestrel"), scale=1.0, about=(30, 130))),
        (290, 160, put(icons.calendar(), scale=1.6, about=(50, 50))),
        floor="#cdeef0",
    )
    found["parents/no-connection"] = scene(
        420,
        320,
        "#fdeef0",
        (140, 290, put(nubo("worried", (15, 15), 0.4), about=(100, 205))),
        (310, 150, put(icons.wifi(True), scale=1.4, about=(50, 50))),
        floor="#f9d9de",
    )
    found["parents/trouble"] = scene(
        420,
        320,
        "#fdeef0",
        (140, 290, put(nubo("thinking", (30, 140), look=0.5), about=(100, 205))),
        (310, 140, put(icons.gear(STONE), scale=1.1, about=(50, 50))),
        (350, 210, put(icons.gear(SUN), scale=0.7, about=(50, 50))),
        floor="#f9d9de",
    )
    found["parents/mail"] = scene(
        420,
        320,
        "#e9f9fb",
        (140, 290, put(nubo("laughing", (35, 150)), about=(100, 205))),
        (310, 150, put(icons.envelope(), scale=1.5, about=(50, 50))),
        floor="#cdeef0",
    )

    grounds = {"block": "#a48fe6", "mix": "#ff97ab", "runner": "#7cd08a", "map": "#5cc4bd", "music": "#7a66d2", "coach": "#f07f95", "football": "#69bf68", "frog": "#5cc3bd", "race": "#ffc46b", "pet": "#f2b079", "glimmora": "#3f8fd0", "magic": "#6a4fb0", "sky": "#6cc8ee", "paint": "#ffb673", "dance": "#7450b4"}  # fmt: skip
    cards = tiles.games()
    if missing := cards.keys() - grounds.keys():
        raise SystemExit(f"games without a ground in sets/menu.py: {', '.join(missing)}")
    for name in grounds:
        found[f"splash/{name}"] = splash(cards[name])
    found["splash/colours.json"] = table(grounds)
    return found
