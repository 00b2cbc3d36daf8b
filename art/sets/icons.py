"""Signs of the interface, each in 100 x 100 units, readable at 40 pixels."""

import math

from cast.nubo import head
from colours import (
    BERRY,
    BLUE,
    GOLD,
    INK,
    LEAF,
    LEFT,
    MIST,
    ORANGE,
    PAPER,
    PLUM,
    RIGHT,
    SIDES,
    STEEL,
    STONE,
    SUN,
    TEAL,
    UP,
    VIOLET,
)
from draw import box, clipped, flat, light, line, numbers, oval, picture, polygon, put, shape, solid, star

W = 6  # outline of small signs


def sign(d, fill, shift=(-4, -5), inside=""):
    return solid(d, fill, None, shift, W, inside)


def thick(d, colour=PAPER, width=13):
    """A stroke with an outline, for signs that are drawn with one line."""
    return line(d, width + 2 * W) + line(d, width, colour)


def arrow_up(colour):
    return sign(
        "M50 12Q54 12 57 16L85 48Q90 56 81 57H67V80Q67 87 60 87H40Q33 87 33 80V57H19Q10 56 15 48L43 16Q46 12 50 12z",
        colour,
    )


def gear(colour, teeth=8):
    points = []
    for i in range(teeth):
        for offset, radius in ((-14, 28), (-9, 39), (9, 39), (14, 28)):
            angle = math.radians(360 * i / teeth + offset)
            points.append((50 + radius * math.sin(angle), 50 - radius * math.cos(angle)))
    return sign(polygon(points), colour) + shape(oval(50, 50, 13), PAPER, W)


def speaker(colour=UP):
    return sign("M14 40Q14 36 18 36H30L48 20Q54 16 54 24V76Q54 84 48 80L30 64H18Q14 64 14 60z", colour)


def small_brush(colour=UP):
    """Upright and seen from the side: bristles to the left."""
    bristles = "".join(
        shape(box(29, 10 + i * 8, 16, 8, 2), c, 5)
        for i, c in enumerate((PAPER, light(colour, 0.6), PAPER, light(colour, 0.6)))
    )
    return (
        bristles
        + sign("M45 9Q45 5 50 5Q62 5 62 18V46Q66 52 66 62V84Q66 95 55 95Q44 95 44 84V62Q44 52 48 46z", colour)
        + flat(box(51, 62, 8, 14, 4), PAPER)
    )


def brush_sign(colour=UP):
    return put(small_brush(colour), 50, 50, turn=40, about=(50, 50))


def battery(level, colour, extra=""):
    cells = "".join(flat(box(19 + i * 18, 38, 14, 24, 3), colour) for i in range(level))
    return shape(box(82, 41, 11, 18, 4), STEEL, W) + shape(box(9, 28, 75, 44, 10), PAPER, W) + cells + extra


def bolt(x, y, scale, colour=SUN):
    d = polygon(
        [(x + px * scale, y + py * scale) for px, py in ((6, -30), (-18, 5), (-3, 5), (-7, 30), (18, -7), (3, -7))]
    )
    return shape(d, colour, W)


def bin_():
    return (
        sign("M24 34H76L71 84Q70 91 63 91H37Q30 91 29 84z", BERRY)
        + line("M42 48L44 76M58 48L56 76", W)
        + shape("M38 22V16Q38 10 44 10H56Q62 10 62 16V22", PAPER, W)
        + sign(box(15, 21, 70, 14, 7), BERRY)
    )


def person(colour, x=50):
    return (
        sign(f"M{x - 34} 92Q{x - 34} 58 {x} 58Q{x + 34} 58 {x + 34} 92z", colour)
        + sign(oval(x, 36, 23), "#ffe0c7")
        + flat(oval(x - 8, 37, 3), INK)
        + flat(oval(x + 8, 37, 3), INK)
        + line(f"M{x - 6} 45q6 6 12 0", 4)
    )


def coin():
    ring = sign(oval(50, 50, 43), GOLD)
    return ring + flat(oval(50, 50, 34), "#ffe08a") + put(head(), 50, 48, 0.4, about=(100, 96))


def coin_small_star():
    return sign(oval(50, 50, 43), GOLD) + flat(star(50, 51, 27), "#fff2c4")


def calendar():
    dots = "".join(
        flat(box(25 + c * 19, 47 + r * 17, 11, 11, 4), LEAF if (r, c) == (0, 1) else STONE if (r, c) != (1, 2) else SUN)
        for r in range(2)
        for c in range(3)
    )
    return (
        sign(box(12, 17, 76, 72, 13), PAPER)
        + clipped(box(12, 17, 76, 72, 13), flat(box(12, 17, 76, 22), BERRY))
        + line(box(12, 17, 76, 72, 13), W)
        + line("M13 39H87", W)
        + thick("M32 12V22M68 12V22", PAPER, 5)
        + dots
    )


def envelope():
    return (
        sign(box(9, 22, 82, 58, 10), PAPER) + line("M13 28L45 53Q50 57 55 53L87 28", W) + flat(oval(50, 53, 0.1), PAPER)
    )


def letter_badge(mark, colour):
    return sign(oval(50, 50, 41), colour) + mark


def download(up=False):
    arrow = "M50 10Q56 10 56 16V38H68Q75 39 70 45L54 62Q50 66 46 62L30 45Q25 39 32 38H44V16Q44 10 50 10z"
    arrow = put(sign(arrow, LEAF if not up else UP), 50, 38, turn=180 if up else 0, about=(50, 38))
    return thick("M16 66V78Q16 84 22 84H78Q84 84 84 78V66", PAPER, 9) + arrow


def speech(colour):
    return sign("M50 14Q92 14 92 46Q92 78 52 78Q46 78 41 77L22 90Q18 92 19 87L22 70Q8 62 8 46Q8 14 50 14z", colour)


def lock(open_):
    ring = "M32 48V33Q32 14 50 14Q68 14 68 33V{}".format("34" if open_ else "48")
    if open_:
        ring = "M32 48V29Q32 10 50 10Q68 10 68 27"
    return (
        thick(ring, STEEL, 8) + sign(box(19, 45, 62, 45, 12), SUN) + flat(oval(50, 62, 6.5), INK) + line("M50 64V75", 6)
    )


def eye(closed):
    if closed:
        return line("M12 46Q50 84 88 46M24 60L16 70M50 65V79M76 60L84 70", 8)
    return (
        shape("M8 50Q50 4 92 50Q50 96 8 50z", PAPER, W)
        + flat(oval(50, 50, 19), UP)
        + flat(oval(50, 50, 10), INK)
        + flat(oval(54, 45, 4), PAPER)
    )


def heart(colour):
    return sign("M50 88Q6 58 10 34Q14 14 32 14Q44 14 50 26Q56 14 68 14Q86 14 90 34Q94 58 50 88z", colour)


def radio(colour):
    """A brush that speaks by radio."""
    waves = line("M31 37Q24 50 31 63M20 27Q7 50 20 73M69 37Q76 50 69 63M80 27Q93 50 80 73", 6, PAPER)
    return sign(box(4, 8, 92, 84, 30), colour) + waves + put(small_brush(SUN), 50, 50, 0.74, about=(50, 50))


def motor():
    waves = line("M17 30Q8 50 17 70M83 30Q92 50 83 70", W + 1)
    return waves + put(small_brush(TEAL), 50, 50, 0.92, about=(52, 50))


def cup():
    return (
        thick("M28 24H14Q14 48 32 50M72 24H86Q86 48 68 50", GOLD, 6)
        + sign("M26 12H74V36Q74 62 50 62Q26 62 26 36z", GOLD)
        + sign("M44 61H56V76H44z", GOLD)
        + sign(box(28, 75, 44, 14, 6), VIOLET)
        + flat(star(50, 35, 13), PAPER)
    )


def gift():
    return (
        sign(box(16, 44, 68, 46, 7), BERRY)
        + shape(box(43, 44, 14, 46), SUN, W)
        + sign(box(9, 30, 82, 18, 7), BERRY)
        + shape(box(43, 30, 14, 18), SUN, W)
        + shape("M50 30Q24 34 24 20Q26 6 50 30Q74 6 76 20Q76 34 50 30z", SUN, W)
    )


def clock(colour=PAPER):
    return sign(oval(50, 53, 38), colour) + line("M50 53V31M50 53L64 61", 7) + flat(oval(50, 53, 5), INK)


def bell():
    return shape(oval(50, 83, 10), SUN, W) + sign(
        "M50 10Q76 12 76 42Q76 62 86 70Q89 78 80 78H20Q11 78 14 70Q24 62 24 42Q24 12 50 10z", SUN
    )


def bars():
    return "".join(sign(box(x, y, 20, 88 - y, 6), c) for x, y, c in ((13, 54, LEFT), (40, 34, RIGHT), (67, 13, UP)))


def puzzle():
    return sign(
        "M16 30H36Q32 12 48 12Q64 12 60 30H80V50Q96 46 96 60Q96 74 80 70V90H16V70Q30 73 30 60Q30 47 16 50z", VIOLET
    )


def phone():
    return sign(box(25, 7, 50, 86, 12), VIOLET) + shape(box(33, 18, 34, 56, 4), UP, 4) + flat(oval(50, 83, 4), PAPER)


def camera():
    return (
        sign(
            "M34 22L38 15Q40 12 44 12H56Q60 12 62 15L66 22H80Q91 22 91 33V74Q91 85 80 85H20Q9 85 9 74V33Q9 22 20 22z",
            VIOLET,
        )
        + shape(oval(50, 54, 20), UP, W)
        + flat(oval(44, 48, 5), PAPER)
        + flat(oval(77, 36, 4), SUN)
    )


def cart():
    return (
        line("M8 18H18Q22 18 23 22L32 62H76", 8)
        + sign("M25 30H90L82 60H32z", SUN)
        + shape(oval(40, 80, 8), PAPER, W)
        + shape(oval(70, 80, 8), PAPER, W)
    )


def globe():
    inside = flat("M20 20Q50 10 52 34Q38 38 40 50Q20 56 12 40zM60 50Q84 44 92 60Q84 84 66 90Q54 74 60 50z", LEAF)
    return sign(oval(50, 50, 41), UP, inside=inside)


def wifi(off=False):
    colour = STONE if off else UP
    text = (
        thick("M14 40Q50 10 86 40", colour, 7) + thick("M28 56Q50 38 72 56", colour, 7) + sign(oval(50, 74, 9), colour)
    )
    return text + (thick("M20 84L80 16", BERRY, 7) if off else "")


def pin():
    return sign("M50 94Q18 58 18 40Q18 8 50 8Q82 8 82 40Q82 58 50 94z", LEFT) + shape(oval(50, 39, 13), PAPER, W)


def tooth(colour=PAPER):
    return sign(
        "M50 21C38 8 12 10 12 40C12 58 22 68 25 82C27 92 40 94 42 78Q44 62 50 62Q56 62 58 78C60 94 73 92 75 82C78 68 88 58 88 40C88 10 62 8 50 21z",
        colour,
    )


def drop(colour):
    return sign("M50 8Q80 46 80 63Q80 92 50 92Q20 92 20 63Q20 46 50 8z", colour)


def gauge(colour, angle):
    hand = (50 + 26 * math.sin(math.radians(angle)), 66 - 26 * math.cos(math.radians(angle)))
    return (
        sign("M10 70Q10 26 50 26Q90 26 90 70Q90 78 82 78H18Q10 78 10 70z", colour)
        + line(f"M50 66L{numbers(*hand)}", 7)
        + flat(oval(50, 66, 7), INK)
    )


def signs():
    """All signs by name."""
    found = {
        # on buttons
        "back": sign("M40 13Q48 8 48 18V34H82Q90 34 90 42V58Q90 66 82 66H48V82Q48 92 40 87L12 56Q7 50 12 44z", PAPER),
        "forward": put(
            sign("M40 13Q48 8 48 18V34H82Q90 34 90 42V58Q90 66 82 66H48V82Q48 92 40 87L12 56Q7 50 12 44z", PAPER),
            100,
            0,
            flip=True,
        ),
        "close": thick("M24 24L76 76M76 24L24 76", PAPER, 15),
        "home": sign("M22 46V82Q22 90 30 90H70Q78 90 78 82V46", PAPER)
        + shape("M41 90V70Q41 61 50 61Q59 61 59 70V90z", UP, W)
        + sign("M46 12Q50 8 54 12L91 46Q93 54 84 54H16Q7 54 9 46z", LEFT),
        "play": sign("M26 18Q26 8 35 13L84 43Q91 50 84 57L35 87Q26 92 26 82z", LEAF),
        "pause": sign(box(19, 14, 24, 72, 9), SUN) + sign(box(57, 14, 24, 72, 9), SUN),
        "stop": sign(box(17, 17, 66, 66, 13), BERRY),
        "again": thick("M77 37A31 31 0 1 0 80 56", PAPER, 10)
        + sign("M87 14V44Q87 48 83 48H56Q50 46 54 42L81 12Q86 9 87 14z", PAPER),
        "settings": gear(PLUM),
        "parents": put(person(VIOLET), 62, 47, 0.94, about=(50, 50)) + put(person(TEAL), 30, 62, 0.66, about=(50, 50)),
        "menu": thick("M20 27H80M20 50H80M20 73H80", PAPER, 8),
        "more": "".join(sign(oval(x, 50, 11), PAPER) for x in (20, 50, 80)),
        "sound-on": speaker() + line("M65 36Q74 50 65 64M76 24Q92 50 76 76", 7),
        "sound-off": speaker(STONE) + line("M66 38L88 62M88 38L66 62", 8),
        "music": sign(oval(28, 74, 15, 13), VIOLET)
        + sign(oval(72, 66, 15, 13), VIOLET)
        + sign("M35 22Q35 17 40 16L80 9Q87 8 87 14V66H76V30L46 35V74H35z", VIOLET),
        "voice": speech(UP) + line("M30 42V50M42 34V58M54 40V52M66 32V60M78 42V50", 6),
        "check": thick("M18 53L41 75L82 28", LEAF, 15),
        "cross": thick("M24 24L76 76M76 24L24 76", BERRY, 15),
        "plus": thick("M50 19V81M19 50H81", LEAF, 15),
        "minus": thick("M19 50H81", BERRY, 15),
        "pen": put(
            sign("M38 8H62V70L50 92L38 70z", SUN)
            + flat("M43 80L50 92L57 80z", INK)
            + shape(box(38, 8, 24, 13, 3), LEFT, W)
            + line("M38 70H62", W),
            50,
            50,
            turn=42,
            about=(50, 50),
        ),
        "trash": bin_(),
        "lock": lock(False),
        "unlock": lock(True),
        "key": thick("M50 50L82 82M74 74L84 64", GOLD, 8)
        + sign("M34 11A23 23 0 1 1 33.9 11zM32 25A8 8 0 1 0 32.1 25z", GOLD),
        "eye": eye(False),
        "eye-closed": eye(True),
        "pointer": sign(
            "M40 12Q50 4 56 16V44Q62 38 68 46Q76 42 80 50Q90 48 90 60Q92 92 62 94Q44 94 36 80L18 58Q16 46 30 50L40 58z",
            PAPER,
        ),
        "search": thick("M62 62L84 84", ORANGE, 11)
        + shape(oval(42, 42, 28), PAPER, W + 1)
        + line("M28 40Q30 28 42 27", 5, UP),
        "question": letter_badge(
            line("M38 40Q38 27 50 27Q63 27 63 39Q63 46 55 50Q50 53 50 59", 10, PAPER) + flat(oval(50, 73, 6), PAPER),
            VIOLET,
        ),
        "info": letter_badge(line("M50 47V72", 11, PAPER) + flat(oval(50, 29, 7), PAPER), UP),
        "warning": sign("M43 16Q50 6 57 16L92 78Q95 90 84 90H16Q5 90 8 78z", SUN)
        + line("M50 38V60", 10)
        + flat(oval(50, 75, 6), INK),
        "mail": envelope(),
        "calendar": calendar(),
        "clock": clock(),
        "alarm": line("M26 84L18 93M74 84L82 93", 8)
        + sign(oval(24, 21, 12), BERRY)
        + sign(oval(76, 21, 12), BERRY)
        + clock(),
        "bell": bell(),
        "download": download(),
        "upload": download(True),
        "cloud": sign("M28 78Q8 78 8 60Q8 44 25 43Q30 20 52 20Q72 20 77 42Q93 44 93 60Q93 78 75 78z", PAPER),
        "phone": phone(),
        "camera": camera(),
        "cart": cart(),
        "globe": globe(),
        "language": put(speech(UP), 42, 40, 0.8, about=(50, 50))
        + line("M22 40H60M41 28V40M28 56Q40 50 50 40M34 47Q42 56 54 57", 5, PAPER)
        + put(speech(SUN), 70, 72, 0.52, about=(50, 50), flip=True),
        "link": put(
            thick("M44 50H28A13 13 0 0 1 28 24H50A13 13 0 0 1 60 46", STEEL, 8)
            + thick("M56 50H72A13 13 0 0 1 72 76H50A13 13 0 0 1 40 54", UP, 8),
            50,
            50,
            turn=-35,
            about=(50, 50),
        ),
        "wifi": wifi(),
        "offline": wifi(True),
        "location": pin(),
        "share": line("M28 50L72 26M28 50L72 74", 9)
        + sign(oval(27, 50, 15), UP)
        + sign(oval(74, 24, 15), LEAF)
        + sign(oval(74, 76, 15), SUN),
        "profile": person(TEAL),
        "statistics": bars(),
        "jigsaw": puzzle(),
        # the brush
        "brush": brush_sign(),
        "brush-2": brush_sign(ORANGE),
        "brush-missing": brush_sign(STONE) + thick("M20 20L80 80", BERRY, 7),
        "bluetooth": radio(BLUE),
        "bluetooth-off": radio(STONE) + thick("M20 82L80 18", BERRY, 7),
        "battery-empty": battery(0, LEFT, line("M46 40V52", 7, LEFT) + flat(oval(46, 62, 4), LEFT)),
        "battery-low": battery(1, LEFT),
        "battery-medium": battery(2, SUN),
        "battery-full": battery(3, LEAF),
        "battery-charging": battery(3, light(LEAF), bolt(46, 50, 0.95)),
        "motor": motor(),
        "motor-off": put(small_brush(STONE), 50, 50, 0.92, about=(52, 50)) + line("M10 42V58M90 42V58", W + 1),
        "motor-massage": drop(PLUM) + line("M36 60q7 -9 14 0t14 0M36 74q7 -9 14 0t14 0", 6),
        "motor-sensitive": put(
            sign("M50 92Q8 80 12 22Q36 24 50 46Q64 24 88 22Q92 80 50 92z", LEAF) + line("M50 86V58", 5), 0, -6
        ),
        "motor-power": bolt(50, 50, 1.45),
        "motor-ultra-sensitive": put(
            sign("M50 92Q8 46 88 10Q94 78 50 92z", light(UP, 0.3)) + line("M36 94Q44 62 70 34", 5), -5, 0
        ),
        "pressure": sign(box(14, 68, 72, 20, 8), PAPER)
        + sign(
            "M50 62Q46 62 43 58L28 40Q26 35 33 35H42V15Q42 9 48 9H52Q58 9 58 15V35H67Q74 35 72 40L57 58Q54 62 50 62z",
            BERRY,
        ),
        "speed-slow": gauge(UP, -60),
        "speed-good": gauge(LEAF, 0),
        "speed-fast": gauge(LEFT, 60),
        "tooth": tooth(),
        # what is collected
        "star": sign(star(50, 54, 44, 0.56), SUN),
        "star-empty": shape(star(50, 54, 44, 0.56), MIST, W),
        "heart": heart(LEFT),
        "heart-empty": heart(MIST),
        "token": coin(),
        "coin": coin_small_star(),
        "cup": cup(),
        "gift": gift(),
        "medal": sign("M26 8H46L58 44H38z", LEFT)
        + sign("M74 8H54L42 44H62z", UP)
        + sign(oval(50, 64, 27), GOLD)
        + flat(star(50, 65, 17), PAPER),
        "crown": sign(
            "M10 30Q12 24 17 28L33 46L46 18Q50 12 54 18L67 46L83 28Q88 24 90 30L82 76Q81 82 74 82H26Q19 82 18 76z", GOLD
        )
        + flat(oval(50, 66, 6), LEFT)
        + flat(oval(32, 66, 4), UP)
        + flat(oval(68, 66, 4), LEAF),
        "gem": sign("M30 16H70L92 42L50 90L8 42z", TEAL) + line("M8 42H92M30 16L36 42L50 90L64 42L70 16", 4),
    }
    for side, colour in SIDES.items():
        turn = {"up": 0, "right": 90, "down": 180, "left": 270}[side]
        found[f"side-{side}"] = (
            arrow_up(colour) if not turn else put(arrow_up(colour), 50, 50, turn=turn, about=(50, 50))
        )
    return found


def players():
    """One plays, or two: on cards as large as half a page."""
    two = put(person(UP), 27, 50, 0.66, about=(50, 50)) + put(person(ORANGE), 73, 50, 0.66, about=(50, 50))
    return {"one": person(UP), "two": two}


def pictures():
    found = {f"icons/{name}": picture(100, 100, drawing) for name, drawing in signs().items()}
    for name, drawing in players().items():
        found[f"players/{name}"] = picture(350, 350, drawing, view=(0, 0, 100, 100))
    return found
