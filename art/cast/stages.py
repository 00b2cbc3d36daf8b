"""The stages of the dance game, one for each level: 2340 x 1080 units, the floor from 790 down.

Each has what is far (a wall, the sky), what stands on the stage, and white lights, which the game
colours. The middle stays quiet: that is where the dancers are.
"""

import random

from cast import people, things, tracks
from cast.rooms import bathroom
from cast.scenery import Layer, cloud, fir, house, moon, mountain, mushroom, palm, ridge, sky, snowflakes, stars, tree
from cast.toothfolk import bubble
from cast.vehicles import rocket
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, RED, STEEL, STONE, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, dark, fade, flat, line, mix, oval, points_on, polygon, put, solid, star

WIDTH, HEIGHT, FLOOR = 2340, 1080, 790
MIDDLE = WIDTH / 2


def both_sides(piece):
    return piece + put(piece, WIDTH, flip=True)


def boards(colour, second=None, count=14):
    """The floor, its stripes running together far away."""
    second = second or dark(colour, 0.08)
    text = flat(box(0, FLOOR, WIDTH, HEIGHT - FLOOR), colour)
    for i in range(-count, count, 2):
        near, far = 260, 130
        text += flat(
            polygon(
                [
                    (MIDDLE + i * far, FLOOR),
                    (MIDDLE + (i + 1) * far, FLOOR),
                    (MIDDLE + (i + 1) * near, HEIGHT),
                    (MIDDLE + i * near, HEIGHT),
                ]
            ),
            second,
        )
    return text + flat(box(0, FLOOR, WIDTH, 14), dark(colour, 0.2))


def tiles(colours):
    """A floor of coloured squares."""
    text, rows = "", (FLOOR, 838, 902, 982, HEIGHT)
    for row, (top, bottom) in enumerate(zip(rows, rows[1:])):
        for i in range(-10, 10):

            def at(column, y):
                return MIDDLE + column * (130 + 130 * (y - FLOOR) / (HEIGHT - FLOOR)), y

            corners = [at(i, top), at(i + 1, top), at(i + 1, bottom), at(i, bottom)]
            text += flat(polygon(corners), colours[(i * 2 + row * 3) % len(colours)])
    return text


def speaker(x, size=1.0, colour="#3a3f66"):
    """Two boxes on each other."""
    text = ""
    for y, height, radius in ((0, 190, 62), (-196, 150, 44)):
        text += solid(box(-90, y - height, 180, height, 14), colour)
        text += solid(oval(0, y - height / 2, radius), dark(colour, 0.3))
        text += solid(oval(0, y - height / 2, radius * 0.45), STONE, width=4)
    return put(text, x, FLOOR + 34, size)


def truss(y, left=150, right=WIDTH - 150):
    """A beam for lamps."""
    zigzag = "M" + "L".join(f"{x} {y + (14 if i % 2 else -14)}" for i, x in enumerate(range(left, right + 1, 40)))
    return line(zigzag, 4, "#8b93ad") + line(f"M{left} {y - 14}H{right}M{left} {y + 14}H{right}", 7, "#6f7794")


def bulbs(points, radius=13):
    return "".join(flat(oval(x, y, radius), PAPER) for x, y in points)


def curtain(colour, width=330):
    text = ""
    for i in range(5):
        x = i * width / 5
        shade = colour if i % 2 else dark(colour, 0.14)
        text += flat(f"M{x:.0f} 0h{width / 5 + 4:.0f}q{-30 - 8 * i} 380 {-10 - 14 * i} 810h{-width / 5 - 4:.0f}z", shade)
    return both_sides(text)


def arch(radius, colour, width=46):
    """A half circle behind the dancers."""
    d = f"M{MIDDLE - radius} {FLOOR}A{radius} {radius} 0 0 1 {MIDDLE + radius} {FLOOR}"
    return line(d, width, colour)


def on_arch(radius, count):
    return [p for p in points_on((MIDDLE, FLOOR), radius, count * 2, 180)][: count + 1]


def pop():
    far = sky(WIDTH, HEIGHT, "#ff9ecb", "#ffd6b8", "pop")
    for x, y, size in ((260, 260, 120), (560, 480, 66), (1800, 430, 80), (2080, 240, 130), (1560, 150, 50), (800, 170, 54)):
        far += flat(star(x, y, size, 0.6), "#ffb9d6")
    near = arch(640, "#ff6fae") + arch(560, "#ffc845") + arch(480, "#5bc6ee") + boards("#b86fd6", "#c684df")
    near += both_sides(speaker(330, 1, "#7a4fb0"))
    return far, near, bulbs(on_arch(640, 16), 15)


def magic():
    far = sky(WIDTH, HEIGHT, "#231a5a", "#7a4fb0", "magic") + stars(WIDTH, 620, 130, 4) + moon(1700, 210, 90)
    far += flat(ridge(WIDTH, HEIGHT, 600, 60, 2, 1), "#5a3f9a")
    pen = Layer("#4a3690", 0.3)
    near = "".join(fir(pen, x, FLOOR + 20, size, "#5b49a8") for x, size in ((90, 520), (2230, 560), (700, 230), (1640, 250)))
    near += flat(box(0, FLOOR, WIDTH, 400), "#3c2d80") + flat(oval(MIDDLE, 930, 760, 130), "#6a54bd")
    clear = Layer("#6a54bd", 0.1, 5)
    near += "".join(
        mushroom(clear, x, y, size, colour)
        for x, y, size, colour in ((250, 870, 400, LEFT), (520, 880, 190, TEAL), (2060, 880, 440, VIOLET), (1790, 875, 180, SUN))
    )
    dice = random.Random(3)
    lights = "".join(
        flat(star(x, y, dice.uniform(9, 24), 0.35, 4), PAPER)
        for x, y in ((dice.uniform(80, 2260), dice.uniform(330, 760)) for _ in range(46))
    )
    return far, near, lights


def punk():
    wall = flat(box(0, 0, WIDTH, HEIGHT), "#c9705c")
    for row in range(17):
        for i in range(21):
            x = i * 120 - 60 * (row % 2)
            wall += flat(box(x + 4, row * 48 + 4, 112, 40, 5), mix("#d98069", "#b85f4f", (i * 7 + row * 5) % 5 / 5))
    near = ""
    for x, y, turn, colour, motif in ((420, 300, -6, SUN, "bolt"), (690, 360, 4, PAPER, "star"), (1700, 330, -4, UP, "tooth"), (1960, 300, 6, LEAF, "note")):
        sheet = solid(box(-90, -120, 180, 240, 4), colour)
        drawn = {
            "bolt": flat("M16 -80L-50 24H-4L-18 84L52 -20H4z", LEFT),
            "star": flat(star(0, 0, 74), BERRY),
            "tooth": flat("M-50 -54Q0 -84 50 -54Q66 10 34 74Q18 84 10 40Q0 20 -10 40Q-18 84 -34 74Q-66 10 -50 -54z", PAPER),
            "note": line("M-20 50V-56L46 -70V34", 14, VIOLET) + flat(oval(-36, 52, 24, 18), VIOLET) + flat(oval(30, 36, 24, 18), VIOLET),
        }[motif]
        near += put(sheet + drawn, x, y, turn=turn)
    near += line("M850 250l60 -60l50 70l60 -70l50 60M1290 210q60 -60 120 0t120 0", 18, "#ffe27a")
    near += boards("#6d6f86", "#7a7c94") + both_sides(speaker(220, 1.25, "#4a3f55") + speaker(450, 0.9, "#4a3f55"))
    lamps = "".join(f"M{x - 46} 0h92l-16 62h-60z" for x in (500, 940, 1400, 1840))
    return wall, near, flat(lamps, PAPER)


def tokyo():
    far = sky(WIDTH, HEIGHT, "#2b2a6b", "#ff9aa8", "tokyo") + flat(oval(1180, 420, 190), "#ffd0a8")
    dice = random.Random(8)
    far += mountain(Layer("#ff9aa8", 0.55), 1180, 800, 520)
    x = 0
    while x < WIDTH:
        width, height = dice.randint(90, 170), dice.randint(220, 520)
        if 820 < x < 1450:
            height = height * 0.4
        far += flat(box(x, FLOOR - height, width, height + 20, 6), dice.choice(("#4a3f8f", "#3c3580", "#5a4a9e")))
        for i in range(int(height // 60)):
            for k in range(2):
                if dice.random() < 0.5:
                    far += flat(box(x + 18 + k * 44, FLOOR - height + 22 + i * 58, 26, 26, 4), "#ffe08a", 0.8)
        x += width + 6

    def gate(x, size):
        pillars = solid(box(-170, -330, 34, 330, 6), RED) + solid(box(136, -330, 34, 330, 6), RED)
        bars = solid(box(-190, -270, 380, 28, 6), RED) + solid("M-250 -366Q0 -330 250 -366L236 -322Q0 -296 -236 -322z", RED)
        return put(pillars + bars, x, FLOOR + 30, size)

    near = boards("#5a3f7a", "#66488a") + gate(330, 0.95) + gate(2010, 0.95)
    lanterns, lights = "", ""
    for i, x in enumerate(range(120, 2300, 210)):
        y = 130 + 60 * ((i % 2) + 0.3 * (i % 3))
        lanterns += line(f"M{x} 0V{y}", 4) + flat(box(x - 20, y - 4, 40, 12, 4), INK) + flat(box(x - 20, y + 92, 40, 12, 4), INK)
        lights += flat(oval(x, y + 50, 46, 46), PAPER)
    return far, near + lanterns, lights


def orchestra():
    far = flat(box(0, 0, WIDTH, HEIGHT), "#8a3048")
    for i in range(9):
        x = 330 + i * 190
        far += flat(box(x, 120, 150, 600, 75), "#9c3d55") + flat(box(x + 14, 136, 122, 570, 61), "#933850")
    near = curtain("#c93f55", 380)
    swag = "".join(f"q97 130 195 0" for _ in range(12))
    near += flat(f"M0 0V70{swag}V0z", "#d94f63") + line(f"M0 70{swag}", 12, GOLD)
    near += boards("#d99a5e", "#cf8f54")

    def stand(x, turn):
        return put(
            line("M0 0V-150M-40 0L0 -40L40 0", 12) + line("M0 0V-150M-40 0L0 -40L40 0", 5, GOLD)
            + solid("M-66 -150H66L54 -236H-54z", "#5a3a55") + flat("M-48 -160H-4V-226H-42zM4 -160H48L42 -226H4z", PAPER),
            x, FLOOR + 46, turn=turn,
        )

    cello = solid("M0 -210Q44 -206 40 -160Q30 -130 44 -104Q62 -20 0 -16Q-62 -20 -44 -104Q-30 -130 -40 -160Q-44 -206 0 -210z", ORANGE) + line("M0 -330V-40", 14) + line("M0 -330V-40", 6, "#5a3a55")
    near += both_sides(stand(520, -3) + stand(690, 2) + put(cello, 340, FLOOR + 50, turn=-8))
    chandelier = [(MIDDLE + x, 190 + abs(x) * -0.12) for x in (-150, -90, -30, 30, 90, 150)]
    near += line(f"M{MIDDLE} 0V150M{MIDDLE - 160} 210Q{MIDDLE} 290 {MIDDLE + 160} 210", 12, GOLD)
    return far, near, bulbs(chandelier, 20) + bulbs([(x, 1052) for x in range(90, 2300, 120)], 16)


def disco():
    far = sky(WIDTH, HEIGHT, "#46206e", "#a33f8f", "disco")
    for i in range(7):
        x = 180 + i * 330
        far += flat(f"M{x - 110} {FLOOR}V430a110 110 0 0 1 220 0V{FLOOR}z", "#7d358f") + flat(f"M{x - 78} {FLOOR}V440a78 78 0 0 1 156 0V{FLOOR}z", "#6a2c80")
    near = tiles(("#ff8fa0", "#ffc845", "#5bc6ee", "#b98be8", "#4fd08f"))
    near += both_sides(speaker(270, 1.1, "#5b3a8a"))
    squares = "".join(flat(box(x, y, 40, 40, 8), PAPER, 0.5 + 0.4 * ((x // 52 + y // 52) % 2)) for x in range(470, 740, 52) for y in range(560, 770, 52))
    return far, near, both_sides(squares) + bulbs([(x, 36) for x in range(60, 2300, 92)], 12)


def school():
    far = flat(box(0, 0, WIDTH, HEIGHT), "#ffe7b8") + "".join(flat(box(x, 0, 70, HEIGHT), "#ffdfa6") for x in range(0, WIDTH, 140))
    near = solid(box(690, 130, 960, 440, 18), WOOD) + flat(box(716, 156, 908, 388, 8), "#3f8f74")
    near += fade(line("M800 300q60 -90 120 0t120 0M1240 250h150M1240 300h220M1240 350h110M830 420l50 -70l50 70zM1010 390a36 36 0 1 0 .1 0", 9, PAPER), 0.75)
    for x, colour in ((300, UP), (2040, "#9be08a")):
        near += solid(box(x - 150, 180, 300, 330, 14), PAPER) + flat(box(x - 130, 200, 260, 290, 8), "#aee3f7") + flat(f"M{x - 130} 420q70 -60 130 0t130 0V490H{x - 130}z", colour) + flat(box(x - 6, 196, 12, 300), PAPER)
    near += solid(oval(590, 150, 66), PAPER) + line("M590 150V108M590 150H618", 8)
    near += boards("#e0a76b", "#d89d60")

    def desk(x, colour):
        return solid(box(x - 120, FLOOR - 74, 240, 26, 8), WOOD) + solid(box(x - 100, FLOOR - 48, 22, 90, 4), STEEL) + solid(box(x + 78, FLOOR - 48, 22, 90, 4), STEEL) + solid(box(x - 70, FLOOR - 100, 90, 24, 4), colour) + solid(box(x - 60, FLOOR - 122, 78, 22, 4), SUN)

    near += desk(250, LEFT) + desk(2090, UP)
    lamps = "".join(flat(box(x - 110, 0, 220, 34, 14), PAPER) for x in (520, MIDDLE, 1820))
    garland = "".join(flat(f"M{x} 58h70l-35 66z", PAPER) for x in range(20, 2300, 100))
    return far, near, lamps + garland


def beach():
    far = sky(WIDTH, HEIGHT, "#7fdcf2", "#fdf6d8", "beach")
    far += "".join(cloud(Layer("#e9fbf3", 0.1), x, y, size) for x, y, size in ((360, 190, 190), (1900, 250, 170), (1250, 120, 110)))
    near = flat(box(0, 560, WIDTH, 300), "#4fc4d9") + "".join(flat(f"M{x} {y}q40 -20 80 0t80 0q-40 14 -80 10t-80 -10z", PAPER, 0.7) for x, y in ((200, 620), (700, 690), (1180, 610), (1560, 700), (2000, 640)))
    near += flat(f"M0 740Q400 700 800 750T1600 745T{WIDTH} 730V{HEIGHT}H0z", "#ffe2a0") + flat(f"M0 800Q500 760 1100 810T{WIDTH} 790V{HEIGHT}H0z", "#ffd889")
    pen = Layer(edge=6)
    near += palm(pen, 170, 880, 640) + palm(pen, 2190, 890, 680)
    near += put(things.sandcastle(), 620, 850, 1.1) + put(tracks.parasol(), 1830, 870, 1.5)
    near += flat(star(430, 960, 40), ORANGE) + flat(star(1960, 1000, 46), BERRY)
    lights = bulbs([(x, 96 + 46 * ((x - 40) % 390 / 195 - 1) ** 2 * -1 + 60) for x in range(40, 2320, 65)], 15)
    return far, near, lights


def club():
    far = sky(WIDTH, HEIGHT, "#0f1c4d", "#27408f", "club")
    near = "".join(flat(box(x, 0, 8, FLOOR), "#1a2b6b") for x in range(30, WIDTH, 78))
    near += boards("#1c2a66", "#22337a") + both_sides(speaker(250, 1.25, "#26336f"))
    desk = solid(box(-230, -150, 460, 150, 16), "#3a4a9e") + solid(oval(-120, -158, 82, 20), INK) + solid(oval(120, -158, 82, 20), INK) + solid(box(-24, -176, 48, 26, 6), STEEL)
    near += put(desk, MIDDLE, FLOOR + 8)
    rods = "".join(flat(box(x, y, 22, height, 11), PAPER) for x, y, height in ((470, 120, 520), (560, 200, 360), (650, 90, 470), (740, 240, 260)))
    rings = line(oval(MIDDLE, 330, 210), 20, PAPER) + line(oval(MIDDLE, 330, 150), 10, PAPER)
    return far, near, both_sides(rods) + rings


def rock():
    far = sky(WIDTH, HEIGHT, "#2a2440", "#c9583f", "rock")
    far += "".join(flat(f"M{x} {FLOOR}Q{x + 40} {FLOOR - h} {x + 90} {FLOOR - h - 60}Q{x + 80} {FLOOR - h + 60} {x + 170} {FLOOR}z", "#e0703f", 0.5) for x, h in ((60, 260), (300, 360), (560, 230), (1500, 240), (1760, 370), (2020, 280)))
    near = truss(60) + boards("#4a4358", "#544c64")
    amp = solid(box(-110, -170, 220, 170, 12), "#3a3350", inside="".join(line(f"M-90 {y}H90", 5, "#5a5175") for y in range(-120, 0, 18))) + flat(box(-96, -158, 192, 26, 6), SUN)
    near += both_sides(put(amp, 260, FLOOR + 40, 1.25) + put(amp, 260, FLOOR - 172, 1.1) + put(amp, 530, FLOOR + 40))
    drum = solid(oval(0, -90, 100), LEFT) + solid(oval(0, -90, 78), PAPER) + flat(star(0, -90, 50), SUN)
    small = solid("M-48 -30H48V30Q0 46 -48 30z", LEFT) + solid(oval(0, -30, 48, 13), PAPER)
    cymbal = line("M0 0V150", 8, STEEL) + solid(oval(0, 0, 74, 13), SUN)
    near += put(put(cymbal, -170, -250, turn=-8) + put(cymbal, 170, -250, turn=8) + put(small, -74, -196) + put(small, 74, -196) + drum, MIDDLE, FLOOR + 10, 0.95)
    lamps = "".join(put(flat("M-34 -30h68l14 66h-96z", PAPER), x, 112) for x in range(300, 2100, 248))
    return far, near, lamps


def techno():
    far = flat(box(0, 0, WIDTH, HEIGHT), "#10263f")
    for i in range(1, 9):
        size = i / 8
        far += line(box(MIDDLE - 1170 * size, 400 - 400 * size, 2340 * size, 790 * size, 20), 5, mix("#10263f", TEAL, 0.12 + 0.06 * i))
    near = boards("#14344f", "#1a4260")
    bot = solid(box(-70, -250, 140, 110, 26), STEEL) + flat(box(-50, -226, 100, 46, 20), INK) + flat(oval(-22, -203, 12), SUN) + flat(oval(22, -203, 12), SUN) + line("M0 -250V-290", 8) + solid(oval(0, -296, 14), LEFT) + solid(box(-86, -132, 172, 120, 24), TEAL) + solid(oval(0, -72, 30), SUN)
    near += both_sides(put(bot, 300, FLOOR + 40, 1.3)) + truss(48)
    bars = "".join(flat(box(480 + i * 46, FLOOR - 20 - k * 42, 38, 32, 6), PAPER, 1 - k * 0.06) for i, count in enumerate((4, 8, 6, 11, 7, 3)) for k in range(count))
    return far, near, both_sides(bars)


def christmas():
    far = sky(WIDTH, HEIGHT, "#2f4a9a", "#b9cdf2", "noel") + stars(WIDTH, 420, 70, 6)
    far += flat(ridge(WIDTH, HEIGHT, 600, 50, 2, 2), "#dcebfa")
    pen = Layer("#b9cdf2", 0.12)
    near = "".join(house(pen, x, FLOOR + 10, size, wall, roof, snow=True) for x, size, wall, roof in ((480, 330, "#ffe0b8", LEFT), (1860, 340, "#f7c8b8", LEFT), (760, 220, "#d8e6f7", UP), (1590, 210, "#ffe9c4", UP)))
    near += flat(box(0, FLOOR, WIDTH, 400), "#f4f9ff") + flat(oval(MIDDLE, 940, 800, 120), "#d9e9fb")
    near += put(things.christmas_tree(1.7), 200, 900) + put(things.christmas_tree(1.7), 2140, 900)
    near += "".join(put(things.present(c, r, s), x, y) for x, y, c, r, s in ((420, 920, LEFT, SUN, 120), (520, 940, UP, PAPER, 90), (1830, 930, LEAF, BERRY, 120), (1940, 950, VIOLET, SUN, 96)))
    near += snowflakes(WIDTH, 760, 70, 2)
    lights = bulbs([(x, 70 + 46 * ((x % 390) / 195 - 1) ** 2 * -1 + 60) for x in range(30, 2330, 50)], 14)
    return far, near, lights


def football():
    far = sky(WIDTH, HEIGHT, "#8fdcf5", "#e9fbf3", "pitch")
    near = flat("M0 300Q1170 440 2340 300V800H0z", "#7a86b8")
    dice = random.Random(5)
    for row in range(6):
        for x in range(20, WIDTH, 56):
            y = 360 + row * 56 + 66 * (1 - abs(x - MIDDLE) / MIDDLE)
            if y < 690:
                near += flat(oval(x + 28 * (row % 2), y, 17), dice.choice(people.SKINS)) + flat(box(x - 20 + 28 * (row % 2), y + 15, 40, 30, 12), dice.choice((LEFT, SUN, UP, LEAF, PAPER)))
    near += flat(box(0, 690, WIDTH, 110), "#2f5f9a") + "".join(flat(star(x, 742, 26), "#ffe27a") for x in range(80, WIDTH, 240))
    for i in range(-8, 8):
        near += flat(polygon([(MIDDLE + i * 170, FLOOR), (MIDDLE + (i + 1) * 170, FLOOR), (MIDDLE + (i + 1) * 300, HEIGHT), (MIDDLE + i * 300, HEIGHT)]), ("#63c96f", "#71d47c")[i % 2])
    near += line(f"M0 {FLOOR + 24}H{WIDTH}", 10, PAPER) + put(things.ball(), 560, 980, 1.5) + put(things.ball(), 1840, 940, 1.2)
    mast = line("M0 0V-560", 22) + line("M0 0V-560", 12, STEEL)
    near += both_sides(put(mast, 190, 800))
    lamps = "".join(flat(oval(100 + i * 60, 160 + k * 56, 24), PAPER) for i in range(4) for k in range(2))
    return far, near, both_sides(lamps)


def playground():
    far = sky(WIDTH, HEIGHT, "#a6e6f7", "#fff6d8", "yard")
    far += "".join(cloud(Layer("#e9fbf3", 0.1), x, y, size) for x, y, size in ((420, 150, 170), (1750, 190, 200)))
    wall = flat(box(520, 250, 1300, 560, 10), "#f7b58f") + flat("M480 260L1170 110L1860 260z", "#e0705c")
    for i in range(6):
        for k in range(2):
            wall += flat(box(590 + i * 206, 310 + k * 190, 120, 120, 12), "#bfe9f7") + flat(box(590 + i * 206 + 56, 310 + k * 190, 8, 120), PAPER)
    near = wall + tree(Layer("#fff6d8", 0.1), 170, 820, 620) + tree(Layer("#fff6d8", 0.1), 2190, 830, 640, "#9be08a")
    near += flat(box(0, FLOOR, WIDTH, 400), "#c9cfe0") + flat(box(0, FLOOR, WIDTH, 16), "#b3bbd2")
    slide = line("M-120 0V-260M-60 0V-260", 20) + line("M-120 0V-260M-60 0V-260", 10, STEEL) + "".join(line(f"M-120 {y}H-60", 9) for y in (-60, -120, -180)) + solid("M-130 -262H-40Q60 -230 120 -70Q140 -16 210 -14V12Q110 14 80 -56Q30 -190 -40 -226H-130z", SUN)
    near += put(slide, 460, FLOOR + 60, 1.15) + put(slide, 1880, FLOOR + 60, 1.15, flip=True)
    for i, colour in enumerate((LEFT, SUN, LEAF, UP, VIOLET)):
        near += flat(polygon([(1050 + 8 * i, 850 + i * 44), (1290 - 8 * i, 850 + i * 44), (1300 + 6 * i, 886 + i * 44), (1040 - 6 * i, 886 + i * 44)]), mix(colour, "#c9cfe0", 0.45))
    flags = "".join(flat(f"M{x} {40 + (i % 2) * 12}h84l-42 74z", PAPER) for i, x in enumerate(range(10, 2320, 112)))
    return far, near, flags


def bathroom_():
    far = bathroom(WIDTH, HEIGHT, "#cdeff2", FLOOR, furnished=False)
    near = boards("#bfe3ea", "#cdeef2")
    mirror = solid(oval(0, 0, 190, 230), SUN) + flat(oval(0, 0, 160, 200), "#e3f6fb") + flat("M-100 60L20 -140L60 -120L-60 110z", PAPER, 0.7)
    near += put(mirror, MIDDLE, 330)
    tub = solid("M-300 -190H300Q300 0 180 0H-180Q-300 0 -300 -190z", PAPER) + solid(box(-330, -212, 660, 36, 18), PAPER) + "".join(bubble(x, y, r) for x, y, r in ((-200, -226, 42), (-120, -250, 56), (-30, -230, 44), (60, -256, 58), (150, -230, 46), (220, -232, 36)))
    near += put(tub, 300, FLOOR + 90, 1.05)
    paste = solid("M-50 0H50L60 -250H-60z", LEAF) + flat("M-56 -120H56L58 -180H-58z", PAPER) + solid(box(-34, 0, 68, 34, 8), PAPER) + solid(box(-70, -270, 140, 24, 6), "#3fb87c")
    brush = solid(box(-14, -360, 28, 360, 14), UP) + solid(box(-40, -360, 30, 76, 6), PAPER)
    cup = solid("M-90 -190H90L72 0H-72z", BERRY)
    near += put(put(brush, -26, -80, turn=-8) + put(brush, 40, -70, turn=10, flip=True) + cup, 2090, FLOOR + 80, 1.05) + put(paste, 1840, FLOOR + 66, 0.85)
    duck = solid("M-70 -6Q-84 -60 -20 -58Q-30 -110 20 -112Q62 -108 52 -62Q90 -60 84 -70Q96 0 20 0H-40z", SUN) + solid("M50 -92L84 -84L52 -72z", ORANGE) + flat(oval(26, -88, 7), INK)
    near += put(duck, 640, 960, 1.2) + put(duck, 1700, 990, 1.2, flip=True)
    dice = random.Random(1)
    lights = "".join(line(oval(x, y, r), 7, PAPER) + flat(oval(x - r * 0.35, y - r * 0.35, r * 0.2), PAPER) for x, y, r in ((dice.uniform(60, 2280), dice.uniform(60, 700), dice.uniform(18, 52)) for _ in range(34)) if abs(x - MIDDLE) > 260)
    return far, near, lights


def camp():
    far = sky(WIDTH, HEIGHT, "#243a72", "#e89a7a", "camp") + stars(WIDTH, 420, 90, 9)
    far += "".join(mountain(Layer("#e89a7a", 0.35), x, 760, size, "#5a5f9a", False) for x, size in ((420, 430), (900, 330), (1900, 470)))
    near = flat(ridge(WIDTH, HEIGHT, 690, 40, 2, 0.5), "#3f7a6a")
    near += "".join(fir(Layer("#3f7a6a", 0.15), x, y, size, "#2f6a62") for x, y, size in ((90, 830, 560), (300, 800, 400), (760, 770, 230), (1580, 770, 240), (2030, 800, 420), (2250, 840, 580)))
    near += flat(box(0, FLOOR, WIDTH, 400), "#5fa36f") + flat(oval(MIDDLE, 940, 820, 130), "#c99f6a")
    near += put(things.tent(ORANGE), 520, 870, 1.5) + put(things.tent(TEAL), 1850, 875, 1.6)
    near += put(things.campfire(), 300, 960, 1.4) + put(things.campfire(), 2060, 970, 1.4)
    dice = random.Random(11)
    flies = "".join(fade(flat(oval(x, y, 20), PAPER), 0.3) + flat(oval(x, y, 8), PAPER) for x, y in ((dice.uniform(60, 2280), dice.uniform(330, 780)) for _ in range(40)))
    return far, near, flies + bulbs([(x, 60 + 46 * ((x % 390) / 195 - 1) ** 2 * -1 + 60) for x in range(30, 2330, 65)], 13)


def space():
    far = sky(WIDTH, HEIGHT, "#120f3a", "#4a2f86", "space") + stars(WIDTH, 780, 190, 12)
    far += put(things.planet(150, "#ff9f7a", "#ffe0a8"), 430, 300) + put(things.planet(86, TEAL), 1960, 200) + put(things.planet(46, BERRY), 1530, 380) + put(things.planet(34, SUN), 780, 160)
    near = put(rocket(), 2080, FLOOR - 30, 2.3) + flat(f"M0 800Q{MIDDLE} 730 {WIDTH} 800V{HEIGHT}H0z", "#b9b4e0")
    near += "".join(flat(oval(x, y, rx, rx * 0.26), "#9d97cf") + flat(oval(x, y + rx * 0.07, rx * 0.84, rx * 0.18), "#8f88c4") for x, y, rx in ((260, 880, 130), (720, 1010, 110), (1660, 1010, 130), (2080, 930, 150), (1180, 850, 70)))
    alien = solid("M-56 0Q-70 -120 0 -130Q70 -120 56 0Q40 -16 24 0Q0 -18 -24 0Q-40 -16 -56 0z", LEAF) + flat(oval(0, -78, 26), PAPER) + flat(oval(3, -76, 13), INK) + line("M-30 -120L-46 -166M30 -120L46 -166", 7) + solid(oval(-48, -170, 12), SUN, width=4) + solid(oval(48, -170, 12), SUN, width=4)
    near += put(alien, 330, 870, 1.25) + put(alien, 540, 850, 0.8)
    dice = random.Random(2)
    lights = "".join(flat(star(dice.uniform(60, 2280), dice.uniform(50, 700), dice.uniform(12, 30), 0.3, 4), PAPER) for _ in range(44))
    return far, near, lights


STAGES = {
    "pop": pop, "magic": magic, "punk": punk, "tokyo": tokyo, "orchestra": orchestra, "disco": disco, "school": school,
    "beach": beach, "club": club, "rock": rock, "techno": techno, "christmas": christmas, "football": football,
    "playground": playground, "bathroom": bathroom_, "camp": camp, "space": space,
}  # fmt: skip
