"""The pictures that children paint by brushing, four to a chapter, each 850 x 1300 at most."""

import math
import random
import re

import colouring
from cast import animals, toothfolk
from cast.face import face
from cast.scenery import NEAR, Layer, cloud, fence, house, mushroom, palm, ridge, sky, stars, tree
from colours import BERRY, INK, LEAF, LEFT, ORANGE, PAPER, PLUM, SUN, TEAL, UP, VIOLET
from draw import box, fade, flat, line, muted, number, numbers, oval, picture, points_on, polygon, put, smooth, solid, star, table, tube


def sun(x, y, radius, feeling="happy"):
    rays = [p for a, b in zip(points_on((x, y), radius * 1.45, 12), points_on((x, y), radius * 1.12, 12, -75)) for p in (a, b)]
    return solid(polygon(rays), ORANGE) + solid(oval(x, y, radius), SUN) + face(x, y - radius * 0.1, radius * 0.8, feeling)


def waves(x, y, width, height, count, colour=UP):
    """Water with a wavy edge."""
    step = width / count
    top = "".join(f"q{numbers(step / 4, -34, step / 2, 0)}t{numbers(step / 2, 0)}" for _ in range(count))
    return solid(f"M{numbers(x, y)}{top}v{number(height - 40)}q0 40 -40 40h{number(80 - width)}q-40 0 -40 -40z", colour)


def leafy(x, y, height, width, turn=0, colour=LEAF):
    """A large leaf or a blade of grass, growing from (x, y)."""
    w = width / 2
    blade = f"M0 0Q{numbers(-w * 1.5, -height * 0.5, 0, -height)}Q{numbers(w * 1.5, -height * 0.5, 0, 0)}z"
    return put(solid(blade, colour) + line(f"M0 0V{number(-height * 0.75)}", 7), x, y, turn=turn)


def hill(x, y, width, height, colour=LEAF):
    """A round piece of ground, its foot at y."""
    return solid(f"M{numbers(x, y)}Q{numbers(x + width * 0.06, y - height, x + width / 2, y - height)}T{numbers(x + width, y)}z", colour)


def puff(x, y, size, colour=UP):
    return cloud(NEAR, x, y, size, colour)


def blossom(x, y, size, colour=BERRY, feeling="happy"):
    """A large flower with a face."""
    d = "M" + numbers(*next(points_on((x, y), size * 0.62, 7, -90 - 180 / 7)))
    for point in list(points_on((x, y), size * 0.62, 7, -90 + 180 / 7)):
        d += f"A{numbers(size * 0.3, size * 0.3)} 0 0 1 {numbers(*point)}"
    return solid(d + "z", colour) + solid(oval(x, y, size * 0.46), SUN) + face(x, y - size * 0.06, size * 0.36, feeling)


def starfish(x, y, size, feeling="happy"):
    return put(solid(smooth([p for a, b in zip(points_on((0, 0), size, 5), points_on((0, 0), size * 0.55, 5, -54)) for p in (a, b)]), ORANGE), x, y) + face(x, y - size * 0.05, size * 0.5, feeling)


def beast(kind, x, y, scale, feeling="happy", **how):
    """Sits on (x, y). White fur is painted, too; only eyes stay white."""
    body = re.sub('(<use [^>]*fill=)"#ffffff"', r'\1"#fdf6ff"', animals.animal(kind, feeling, **how))
    return put(body, x, y, scale)


def window(x, y, radius, inside):
    """Somebody looks out of a round window."""
    return solid(oval(x, y, radius), UP) + inside + line(oval(x, y, radius), 11)


# The sea.


def whale():
    """It swims in the sea, and a penguin rides on its fountain."""
    blowing = animals.whale()
    quiet = blowing[: blowing.rindex("<path")]  # the fountain comes apart
    jet = "M0 0V-192Q-50 -206 -110 -200Q-215 -190 -215 -95Q-215 -50 -175 -50Q-135 -55 -130 -95Q-120 -125 -85 -120Q-55 -115 -60 0z"
    return (
        puff(170, 190, 240)
        + put(solid(jet, UP), 500, 530)
        + put(solid(jet, SUN), 500, 530, flip=True)
        + put(animals.penguin("laughing", 30), 500, 350, 2.65)
        + put(quiet, 432, 680, 4.0)
        + waves(10, 770, 830, 330, 3)
        + waves(10, 920, 830, 330, 4, TEAL)
        + put(animals.fish(ORANGE, ORANGE), 230, 1060, 2.7)
        + put(animals.fish(LEAF, LEAF), 630, 1080, 2.5, flip=True)
        + hill(10, 1290, 420, 130, SUN)
        + hill(420, 1290, 420, 110, ORANGE)
        + starfish(420, 1190, 80)
    )


def octopus():
    text = ""
    for points in (
        [(330, 640), (190, 760), (90, 700), (70, 570)],
        [(520, 640), (660, 760), (760, 700), (780, 570)],
        [(340, 700), (250, 890), (110, 900), (75, 1010)],
        [(510, 700), (600, 890), (740, 900), (775, 1010)],
        [(380, 720), (355, 930), (240, 1040), (290, 1150)],
        [(470, 720), (495, 930), (610, 1040), (560, 1150)],
    ):
        text += tube(points, 96, VIOLET)
    return (
        text
        + solid("M180 490C170 270 270 210 425 210C580 210 680 270 670 490C680 680 580 770 425 770C270 770 170 680 180 490z", BERRY)
        + face(425, 490, 230, "laughing")
        + solid("M425 720Q300 620 250 680Q220 760 270 820Q330 830 425 750Q520 830 580 820Q630 760 600 680Q550 620 425 720z", ORANGE)
        + solid(oval(425, 735, 45), SUN)
        + solid("M290 260V90Q425 40 560 90V260Q425 190 290 260z", TEAL)
        + solid("M205 330Q425 200 645 330L610 390Q425 280 240 390z", SUN)
        + put(animals.fish(LEAF, LEAF), 125, 350, 2.0)
        + starfish(425, 1190, 105)
        + leafy(90, 1290, 240, 110, -8)
        + leafy(760, 1290, 240, 110, 8, TEAL)
    )


def turtle():
    return (
        sun(690, 170, 105)
        + puff(190, 200, 250)
        + put(animals.snail(), 330, 440, 3.6)
        + put(animals.turtle(), 380, 810, 6.1)
        + solid("M62 700Q300 760 636 700Q640 720 648 737Q350 786 51 737z", SUN)
        + starfish(150, 960, 120)
        + put(animals.fish(BERRY, BERRY), 590, 960, 3.7)
        + leafy(110, 1290, 260, 140, -12)
        + hill(190, 1290, 300, 170, SUN)
        + hill(440, 1290, 300, 150, ORANGE)
        + leafy(745, 1290, 280, 140, 10, TEAL)
    )


def submarine():
    return (
        tube([(500, 330), (500, 130), (640, 130)], 60, TEAL)
        + solid("M280 480L320 300H600L640 480z", SUN)
        + solid("M80 640Q0 480 25 470Q90 480 120 640Q90 800 25 810Q0 800 80 640z", LEFT)
        + solid("M90 640C90 470 260 430 450 430C690 430 830 500 830 640C830 790 690 860 450 860C260 860 90 820 90 640z", TEAL)
        + solid("M108 720H815Q770 860 450 860C280 860 145 830 108 720z", SUN)
        + window(310, 630, 130, put(animals.head("cat", "laughing"), 310, 655, 2.5))
        + window(620, 630, 130, put(animals.head("mouse", "surprised"), 620, 660, 2.2))
        + put(animals.fish(BERRY, BERRY), 200, 980, 3.0)
        + put(animals.fish(SUN, SUN), 655, 985, 3.2, flip=True)
        + leafy(90, 1290, 260, 130, -8)
        + hill(150, 1290, 300, 150, ORANGE)
        + hill(420, 1290, 290, 170, SUN)
        + leafy(760, 1290, 270, 130, 8, TEAL)
    )


# The farm.


def tractor():
    return (
        sun(160, 170, 100)
        + puff(620, 190, 280)
        + solid(box(150, 380, 330, 60, 30), LEFT)
        + line("M190 440V640M440 440V640", 24)
        + put(animals.head("pig", "laughing"), 310, 570, 3.0)
        + tube([(640, 700), (640, 500)], 50, ORANGE)
        + solid("M130 640H480L510 690H720Q800 690 800 770V930H130z", LEAF)
        + solid(box(560, 750, 180, 90, 30), SUN)
        + put(animals.chick(), 745, 700, 2.2)
        + solid(oval(250, 890, 190), VIOLET)
        + solid(oval(250, 890, 95), SUN)
        + solid(oval(690, 965, 115), BERRY)
        + flat(oval(690, 965, 36), INK)
        + hill(20, 1290, 410, 190, LEAF)
        + hill(420, 1290, 410, 190, TEAL)
    )


def rabbit():
    return (
        beast("rabbit", 425, 1080, 6.0, "excited", paws=(0.2, 0.2))
        + solid("M425 1000Q310 800 350 740Q425 690 500 740Q540 800 425 1000z", ORANGE)
        + line("M372 800h50M480 850h-40M400 900h36", 11)
        + solid("M425 730Q330 690 340 610Q400 620 425 680Q450 620 510 610Q520 690 425 730z", LEAF)
        + blossom(125, 880, 150)
        + leafy(125, 1170, 180, 100, -20)
        + blossom(735, 860, 150, PLUM, "laughing")
        + leafy(735, 1170, 190, 100, 20)
        + hill(20, 1290, 410, 170, LEAF)
        + hill(420, 1290, 410, 170, TEAL)
    )


def barn():
    return (
        put(animals.animal("cat", "proud"), 290, 330, 2.0)
        + solid("M60 620L150 420L425 290L700 420L790 620H640L425 420L210 620z", LEFT)
        + solid("M130 1130V600L210 530L425 400L640 530L720 600V1130z", ORANGE)
        + solid("M425 400L640 530L720 600V1130H425z", PLUM)
        + solid(oval(425, 600, 85), SUN)
        + put(animals.owl(), 425, 660, 1.1)
        + solid(box(240, 740, 190, 390, 10), TEAL)
        + solid(box(430, 740, 190, 390, 10), VIOLET)
        + line("M250 750L420 1120M610 750L440 1120", 12)
        + sun(690, 160, 90)
        + put(animals.chick(), 130, 1190, 3.1)
        + put(animals.animal("pig", "laughing"), 700, 1200, 2.4)
        + hill(20, 1290, 400, 120, LEAF)
        + hill(420, 1290, 410, 130, SUN)
    )


def bath():
    return (
        puff(200, 170, 250)
        + beast("dog", 425, 900, 5.6, "laughing", paws=(0.9, 0.9))
        + puff(425, 265, 270, PLUM)
        + put(animals.chick(), 690, 760, 2.7)
        + solid("M70 770H780Q800 1130 640 1170H210Q50 1130 70 770z", TEAL, inside=flat(box(0, 930, 850, 110), SUN))
        + solid(box(30, 730, 790, 90, 45), BERRY)
        + puff(210, 770, 260)
        + solid(box(190, 1160, 130, 110, 40), ORANGE)
        + solid(box(530, 1160, 130, 110, 40), LEFT)
    )


# On the road.


def bus():
    return (
        solid(box(60, 560, 90, 200, 40), ORANGE)
        + solid(box(700, 560, 90, 200, 40), ORANGE)
        + solid(box(140, 1080, 150, 170, 40), VIOLET)
        + solid(box(560, 1080, 150, 170, 40), VIOLET)
        + beast("monkey", 590, 215, 1.55, "laughing")
        + solid(box(150, 205, 550, 900, 90), SUN)
        + solid(box(230, 240, 390, 100, 40), LEFT)
        + "".join(solid(star(x, 290, 34), SUN) for x in (300, 425, 550))
        + solid(box(195, 375, 460, 350, 60), UP)
        + put(animals.head("bear", "happy"), 425, 580, 3.5)
        + solid(box(110, 760, 630, 250, 60), TEAL)
        + solid(oval(215, 880, 75), ORANGE)
        + solid(oval(635, 880, 75), ORANGE)
        + solid(box(320, 830, 210, 110, 40), BERRY)
        + solid(box(80, 1000, 690, 110, 50), LEFT)
    )


def fire_engine():
    steps = "".join(line(f"M{110 + 76 * i} {620 - 62 * i}l80 90", 16) for i in range(1, 7))
    return (
        puff(190, 220, 300)
        + beast("cat", 690, 290, 1.9, "surprised")
        + tube([(110, 620), (600, 220)], 36, ORANGE)
        + tube([(190, 710), (680, 310)], 36, ORANGE)
        + steps
        + solid("M40 700H520V1040H40z", LEFT)
        + solid(box(80, 750, 180, 200, 20), SUN)
        + solid(box(290, 750, 190, 200, 20), TEAL)
        + solid("M520 1040V540Q520 500 560 500H700Q740 500 755 540L810 760V1040z", ORANGE)
        + solid("M570 560H690L745 770H570z", UP)
        + put(animals.head("dog", "excited"), 640, 700, 1.75)
        + solid(box(570, 430, 120, 70, 30), VIOLET)
        + solid(box(20, 960, 810, 100, 30), SUN)
        + solid(oval(210, 1100, 125), VIOLET)
        + solid(oval(210, 1100, 55), SUN)
        + solid(oval(640, 1100, 125), VIOLET)
        + solid(oval(640, 1100, 55), SUN)
    )


def digger():
    return (
        sun(170, 180, 105)
        + tube([(420, 640), (590, 250), (720, 520)], 80, ORANGE)
        + beast("mouse", 690, 600, 2.0, "laughing", paws=(0.9, 0.9))
        + solid("M530 560H830Q850 760 690 770Q560 760 530 560z", LEFT)
        + solid("M60 920V700Q60 660 100 660H480L530 740V920z", SUN)
        + solid("M130 680V440Q130 400 170 400H380Q410 400 420 430L470 680z", TEAL)
        + solid("M175 650V460H360L405 650z", UP)
        + put(animals.head("rabbit", "happy"), 285, 605, 1.9)
        + solid(box(20, 900, 580, 200, 100), VIOLET)
        + "".join(solid(oval(x, 1000, 62), colour) for x, colour in ((120, SUN), (310, BERRY), (500, SUN)))
        + hill(20, 1290, 330, 150, ORANGE)
        + hill(340, 1290, 260, 150, LEAF)
        + solid("M560 1290Q570 950 710 880Q820 980 830 1290z", ORANGE)
        + put(animals.snail(), 690, 915, 1.3)
    )


def train():
    return (
        puff(590, 180, 310)
        + puff(300, 310, 230, PLUM)
        + solid("M330 560L290 380H560L520 560z", LEFT)
        + solid(oval(425, 790, 330), TEAL)
        + solid(oval(425, 790, 245), SUN)
        + solid("M195 705A245 245 0 0 1 655 705Q425 600 195 705z", BERRY)
        + face(425, 800, 220, "laughing")
        + solid(box(60, 530, 130, 420, 40), ORANGE)
        + solid(box(660, 530, 130, 420, 40), ORANGE)
        + solid(oval(125, 590, 80), SUN)
        + solid(oval(725, 590, 80), SUN)
        + solid(box(60, 1010, 730, 90, 40), VIOLET)
        + solid("M425 1090H160L60 1280H425z", LEFT)
        + solid("M425 1090H690L790 1280H425z", BERRY)
        + line("M290 1100L230 1270M560 1100L620 1270", 14)
        + put(animals.chick(), 425, 395, 2.0)
    )


# The jungle.


def lion():
    return (
        leafy(190, 700, 480, 240, -16)
        + leafy(660, 700, 480, 240, 16, TEAL)
        + beast("lion", 405, 1140, 5.7, "laughing", paws=(0, 0.85))
        + put(animals.butterfly(), 405, 110, 2.4, -12)
        + solid("M310 400L280 230L360 300L405 190L450 300L530 230L500 400Q405 360 310 400z", SUN)
        + leafy(80, 1290, 330, 170, 10)
        + leafy(770, 1290, 330, 170, -10, TEAL)
        + hill(150, 1290, 290, 150, ORANGE)
        + hill(420, 1290, 290, 140, LEAF)
    )


def elephant():
    return (
        beast("elephant", 425, 1130, 5.3, "happy")
        + solid("M270 520Q425 580 580 520L560 400Q425 460 290 400z", BERRY)
        + put(animals.owl(), 425, 445, 2.7)
        + sun(150, 170, 95)
        + puff(700, 190, 240)
        + leafy(70, 1290, 300, 150, 6)
        + leafy(780, 1290, 300, 150, -6, TEAL)
        + hill(130, 1290, 300, 160, ORANGE)
        + hill(420, 1290, 300, 150, LEAF)
    )


def monkey():
    banana = "M0 0Q-120 90 -50 260Q-20 300 10 270Q-10 130 60 20Q40 -20 0 0z"
    return (
        tube([(110, 1230), (70, 800), (130, 420)], 90, ORANGE)
        + "".join(leafy(130, 440, 420, 190, turn, colour) for turn, colour in ((70, LEAF), (30, TEAL), (-8, LEAF)))
        + beast("monkey", 490, 1190, 5.2, "laughing", paws=(0.2, 0.95))
        + put(solid(banana, SUN), 175, 470, 0.9, -4)
        + put(solid(banana, ORANGE), 268, 1075, 0.85, 172)
        + put(animals.snail(), 130, 1240, 1.7)
        + hill(20, 1290, 300, 80, TEAL)
        + hill(300, 1290, 530, 130, LEAF)
        + sun(650, 210, 110)
    )


def frog():
    return (
        sun(150, 150, 90)
        + put(animals.butterfly(), 660, 210, 3.0, 14)
        + put(animals.frog(), 425, 1010, 6.4)
        + solid("M30 1030Q425 900 820 1040Q780 1180 425 1190Q70 1180 30 1040z", LEAF, inside=line("M425 1100L160 1000", 9))
        + solid("M425 945Q620 950 820 1030Q780 1180 425 1190z", TEAL)
        + blossom(150, 960, 150, BERRY, "laughing")
        + put(animals.ladybird(), 700, 960, 2.4, 20)
        + waves(20, 1180, 280, 110, 2)
        + waves(285, 1190, 280, 100, 2, TEAL)
        + waves(550, 1180, 280, 110, 2)
    )


# Space.


def planet(x, y, radius, colour, feeling, ring=None):
    ball = solid(oval(x, y, radius), colour, inside=flat(box(x - radius, y + radius * 0.35, 2 * radius, radius * 0.3), ORANGE))
    text = ball + face(x, y - radius * 0.15, radius * 0.75, feeling)
    if ring:
        band = f"M{numbers(x - radius * 1.02, y - 10)}Q{numbers(x - radius * 1.9, y + radius * 0.55, x, y + radius * 0.55)}T{numbers(x + radius * 1.02, y - 10)}Q{numbers(x + radius * 1.2, y + radius * 0.2, x, y + radius * 0.25)}T{numbers(x - radius * 1.02, y - 10)}z"
        text += solid(band, ring)
    return text


def twinkle(x, y, size, colour=SUN, feeling="happy"):
    return solid(star(x, y, size, 0.55), colour) + face(x, y - size * 0.02, size * 0.42, feeling)


def rocket():
    return (
        solid("M320 1000Q300 1190 425 1280Q550 1190 530 1000z", ORANGE)
        + solid("M375 1000Q370 1110 425 1160Q480 1110 475 1000z", SUN)
        + solid("M265 690Q80 800 110 1060L290 960z", LEFT)
        + solid("M585 690Q770 800 740 1060L560 960z", BERRY)
        + solid("M425 70Q650 280 620 650Q610 880 540 1010H310Q240 880 230 650Q200 280 425 70z", TEAL)
        + solid("M238 760H612Q596 900 540 1010H310Q254 900 238 760z", PLUM)
        + solid("M425 70Q550 185 598 350Q425 280 252 350Q300 185 425 70z", LEFT)
        + window(425, 560, 155, put(animals.head("fox", "excited"), 425, 580, 2.9))
        + solid(star(425, 885, 80), SUN)
        + twinkle(130, 330, 120)
        + twinkle(725, 260, 110, ORANGE, "laughing")
        + planet(720, 560, 95, VIOLET, "happy")
    )


def saucer():
    return (
        twinkle(140, 170, 115)
        + planet(700, 180, 115, ORANGE, "laughing")
        + solid("M190 560C190 330 300 250 425 250C550 250 660 330 660 560z", UP)
        + put(toothfolk.bacterium(1, "laughing"), 425, 440, 2.7, about=(0, 0))
        + solid("M20 600Q80 500 425 500Q770 500 830 600Q770 740 425 740Q80 740 20 600z", VIOLET)
        + solid("M20 600Q80 500 425 500Q770 500 830 600Q770 560 425 560Q80 560 20 600z", ORANGE)
        + "".join(solid(oval(x, y, 76), SUN) for x, y in ((190, 635), (425, 650), (660, 635)))
        + solid("M280 735L120 1200H425V740z", SUN)
        + solid("M570 735L730 1200H425V740z", ORANGE)
        + beast("pig", 425, 1120, 2.4, "surprised", paws=(0.9, 0.9))
        + hill(20, 1290, 410, 130, LEAF)
        + hill(420, 1290, 410, 130, TEAL)
    )


def astronaut():
    return (
        planet(160, 190, 120, VIOLET, "happy")
        + twinkle(710, 160, 115)
        + solid(box(180, 640, 490, 420, 100), ORANGE)
        + tube([(280, 760), (110, 700), (70, 560)], 110, TEAL)
        + tube([(570, 760), (740, 840), (770, 970)], 110, TEAL)
        + solid(box(270, 1010, 140, 220, 50), TEAL)
        + solid(box(440, 1010, 140, 220, 50), TEAL)
        + solid(box(250, 690, 350, 380, 90), SUN)
        + solid(box(310, 850, 230, 130, 30), LEFT)
        + solid(oval(425, 510, 260), BERRY)
        + solid(oval(425, 510, 200), UP)
        + put(animals.head("bear", "excited"), 425, 530, 3.6)
        + hill(20, 1290, 410, 110, PLUM)
        + hill(420, 1290, 410, 110, ORANGE)
    )


def robot():
    return (
        line("M425 250V120", 20)
        + solid(star(425, 120, 95), SUN)
        + solid(box(90, 380, 100, 160, 40), ORANGE)
        + solid(box(660, 380, 100, 160, 40), ORANGE)
        + solid(box(170, 240, 510, 420, 110), TEAL)
        + solid(box(230, 310, 390, 280, 80), BERRY)
        + face(425, 430, 190, "laughing")
        + tube([(230, 790), (90, 860), (90, 1010)], 80, ORANGE)
        + tube([(620, 790), (760, 730), (760, 600)], 80, ORANGE)
        + solid(box(210, 690, 430, 400, 70), VIOLET)
        + solid("M425 1010Q280 900 300 800Q340 740 425 810Q510 740 550 800Q570 900 425 1010z", LEFT)
        + solid(box(190, 1080, 200, 170, 80), TEAL)
        + solid(box(460, 1080, 200, 170, 80), TEAL)
        + put(animals.animal("mouse", "happy"), 90, 1250, 1.4)
        + twinkle(130, 200, 95, ORANGE)
    )


# Fairy tales.


def dragon():
    return (
        solid("M300 760Q60 640 40 400Q150 440 190 380Q250 450 310 420Q360 560 380 700z", PLUM)
        + solid("M550 760Q790 640 810 400Q700 440 660 380Q600 450 540 420Q490 560 470 700z", PLUM)
        + beast("dragon", 425, 1140, 5.7, "excited", paws=(0.1, 0.75))
        + put(solid(box(-110, -420, 70, 130, 20), SUN) + solid(box(-40, -450, 80, 460, 40), BERRY), 690, 800, 0.9, 10)
        + sun(160, 170, 100)
        + puff(590, 210, 300)
        + hill(20, 1290, 410, 170, LEAF)
        + hill(420, 1290, 410, 170, TEAL)
        + put(animals.chick(), 130, 1170, 2.2)
    )


def unicorn():
    return (
        solid("M60 420A365 365 0 0 1 790 420L690 420A265 265 0 0 0 160 420z", LEFT)
        + solid("M160 420A265 265 0 0 1 690 420L600 420A175 175 0 0 0 250 420z", SUN)
        + beast("unicorn", 425, 1120, 5.5, "proud")
        + puff(140, 470, 240)
        + puff(722, 470, 240)
        + blossom(120, 1010, 140, BERRY)
        + blossom(735, 1040, 130, ORANGE, "laughing")
        + hill(20, 1290, 410, 160, LEAF)
        + hill(420, 1290, 410, 160, TEAL)
    )


def castle():
    def tower(x, y, width, low, wall, roof):
        teeth = solid(f"M{x - 20} {y}V{y - 70}h50v36h{(width - 110) / 2}v-36h50v36h{(width - 110) / 2}v-36h50v70z", roof)
        return solid(box(x, y - 10, width, low - y + 10), wall) + teeth

    return (
        puff(160, 150, 260)
        + sun(690, 120, 75)
        + solid("M210 420L135 190L60 420z", LEFT)
        + solid("M790 420L715 230L640 420z", LEFT)
        + solid(box(60, 410, 150, 730), ORANGE)
        + solid(box(640, 410, 150, 730), TEAL)
        + tower(290, 440, 270, 800, PLUM, SUN)
        + put(animals.head("dragon", "happy"), 425, 330, 2.4)
        + solid(oval(425, 560, 62), UP)
        + tower(190, 760, 470, 1150, BERRY, VIOLET)
        + solid("M300 1150V980A125 125 0 0 1 550 980V1150z", ORANGE)
        + put(animals.frog(), 425, 1150, 1.7)
        + hill(20, 1290, 290, 170, LEAF)
        + hill(540, 1290, 290, 170, TEAL)
        + solid("M310 1140H540L600 1290H250z", SUN)
    )


def frog_king():
    return (
        solid("M230 1130V330Q230 120 425 120Q620 120 620 330V1130z", PLUM)
        + solid(box(110, 760, 130, 400, 50), ORANGE)
        + solid(box(610, 760, 130, 400, 50), ORANGE)
        + put(animals.frog("happy"), 425, 1090, 5.2)
        + solid("M280 560L240 350L345 430L425 310L505 430L610 350L570 560z", SUN)
        + solid(oval(425, 500, 45), LEFT)
        + solid(box(150, 1070, 550, 110, 40), BERRY)
        + solid(box(90, 1170, 670, 110, 40), VIOLET)
        + put(animals.butterfly(), 130, 250, 2.6, -10)
        + put(solid(oval(0, 0, 95), SUN) + face(0, -10, 70, "happy"), 735, 640)
        + twinkle(720, 230, 100, ORANGE)
    )


CHAPTERS = {
    "sea": [octopus, whale, turtle, submarine],
    "farm": [tractor, rabbit, barn, bath],
    "road": [bus, fire_engine, digger, train],
    "jungle": [lion, elephant, monkey, frog],
    "space": [rocket, saucer, astronaut, robot],
    "fairy tale": [dragon, unicorn, castle, frog_king],
}


# Where the chapters play. Pale, so that the pictures stand out.


def ground(top, low, *parts):
    return picture(1440, 1920, sky(1440, 1920, top, low), *parts)


def hills(colours, base=1330):
    return "".join(
        flat(ridge(1440, 1920, base + 170 * i, 34 - 5 * i, 1, 0.6 + 2 * i), colour) for i, colour in enumerate(colours)
    )


def sea_ground():
    rays = "".join(flat(f"M{x} -10h{w}L{x + w * 3 - 300} 1500H{x - 420}z", PAPER, 0.16) for x, w in ((420, 90), (720, 150), (1080, 80)))
    weeds = "".join(
        flat(f"M{x} 1930q{-40 + turn} -{high / 2} 0 -{high}q{50 + turn} {high / 2} 44 {high}z", colour)
        for x, high, turn, colour in (
            (60, 520, 20, "#8ed6c4"), (160, 340, -20, "#7accb8"), (1230, 460, -20, "#8ed6c4"), (1330, 620, 20, "#7accb8"),
        )
    )  # fmt: skip
    bubbles = "".join(
        line(oval(x, y, r), 7, "#f4fdff") for x, y, r in ((150, 520, 30), (205, 430, 17), (1290, 700, 34), (1240, 600, 18), (1330, 300, 24))
    )
    return ground("#c9f1fa", "#8fd8ec", rays, bubbles, hills(("#a9e0e4", "#f6e7b8", "#efd99b"), 1420), weeds)


def farm_ground():
    pen = Layer("#e6f7e4", 0.3)
    return ground(
        "#c3ecf8", "#f3fbe9",
        cloud(pen, 260, 330, 250), cloud(pen, 1190, 210, 210), cloud(pen, 1060, 620, 130),
        hills(("#d3f0bd", "#f5e6a2", "#b5e2a0")),
        tree(pen, 130, 1560, 330, LEAF, fruit=LEFT), tree(pen, 1330, 1600, 380, LEAF, fruit=LEFT), fence(Layer("#b5e2a0", 0.2), 40, 1800, 1380, 90),
    )  # fmt: skip


def road_ground():
    pen = Layer("#eef5fb", 0.45)
    houses = "".join(
        house(pen, x, 1500, size, roof=roof) for x, size, roof in ((130, 420, LEFT), (420, 300, TEAL), (1040, 320, ORANGE), (1320, 440, VIOLET))
    )
    stripes = "".join(flat(box(x, 1700, 170, 26, 13), PAPER) for x in range(40, 1440, 300))
    return ground(
        "#cfe9fb", "#fdf3e3", cloud(pen, 240, 300, 240), cloud(pen, 1170, 420, 260), hills(("#d8ecc6",), 1400), houses,
        flat(box(0, 1540, 1440, 380), "#b9c3d3"), flat(box(0, 1540, 1440, 34), "#d5dce6"), stripes,
    )  # fmt: skip


def jungle_ground():
    pen = Layer("#d9f3d0", 0.35)
    leaves = "".join(
        put(flat("M0 0Q-150 -260 0 -560Q150 -260 0 0z", colour), x, y, turn=turn)
        for x, y, turn, colour in (
            (-20, 130, 120, "#a9dfa0"), (60, -40, 160, "#95d594"), (1460, 130, -120, "#a9dfa0"), (1380, -40, -160, "#95d594"),
            (20, 1940, 12, "#8acb8c"), (170, 1960, 28, "#9fd89a"), (1420, 1940, -12, "#8acb8c"), (1270, 1960, -28, "#9fd89a"),
        )
    )  # fmt: skip
    return ground(
        "#e3f7d6", "#fbfbdc", hills(("#cdeebd", "#b9e4a8", "#a4d896")), palm(pen, 240, 1500, 620), palm(pen, 1210, 1520, 560), leaves
    )


def space_ground():
    lights = stars(1440, 1920, 110, 4)
    rings = fade(flat(oval(180, 420, 130), "#8f9be0") + line("M10 470Q180 520 350 370", 22, "#b9c0f0"), 0.8)
    craters = "".join(flat(oval(x, y, r, r * 0.4), "#a3a9dc") for x, y, r in ((260, 1700, 90), (720, 1800, 120), (1180, 1690, 100)))
    return ground("#5562b4", "#98a0e4", lights, rings, flat(oval(1260, 260, 90), "#c4b2ee"), hills(("#8d96d8", "#b6bbe8"), 1430), craters)


def tale_ground():
    pen = Layer("#fbeaf7", 0.55)
    arch = "".join(
        line(f"M{-60 + 46 * i} 1300A{780 - 46 * i} {900 - 46 * i} 0 0 1 {1500 - 46 * i} 1300", 46, colour)
        for i, colour in enumerate(("#ffd3d8", "#ffe6c9", "#fff5c8", "#d8f3d3", "#cfeaf8"))
    )
    return ground(
        "#dcd8fa", "#ffeef4", arch, cloud(pen, 220, 360, 240), cloud(pen, 1200, 300, 260), hills(("#e2d6f6", "#cdeccb", "#b7e2b9")),
        mushroom(pen, 140, 1780, 260), mushroom(pen, 300, 1840, 170, ORANGE), mushroom(pen, 1290, 1800, 280, VIOLET),
    )  # fmt: skip


GROUNDS = [sea_ground, farm_ground, road_ground, jungle_ground, space_ground, tale_ground]


# What a child paints with.


def tool(i=0, asleep=False):
    """A toothbrush that paints, the end of its bristles at (72, 84); they are drawn apart."""
    bend = 7 * math.sin(math.pi * i / 4)
    handle = solid(
        f"M96 128Q{numbers(150 + bend, 96 - bend, 226 + bend, 182)}L344 330Q372 372 336 404Q296 426 264 392L140 262Q{numbers(78 - bend, 196, 60, 162)}z",
        TEAL,
        inside=flat("M230 330L330 250L420 360V440H250z", SUN) + line("M112 150Q160 136 200 186", 12, "#8fe3da"),
    )
    feeling = "sleeping" if asleep else ("laughing" if i % 8 < 4 else "happy")
    return handle + put(face(0, 0, 62, feeling), 186, 230, turn=-6)


def tip(i=0):
    """The bristles, full of paint; white, to be tinted."""
    sway = 8 * math.sin(math.pi * i / 4)
    return solid(
        f"M{numbers(20 + sway, 52)}Q{numbers(44 + sway, 10, 84 + sway, 24)}Q140 70 124 138Q96 178 52 174Q0 120 {numbers(20 + sway, 52)}z",
        PAPER,
        "#d7dbe6",
    ) + line(f"M{numbers(44 + sway, 50)}L78 152M{numbers(72 + sway, 46)}L100 140", 5, "#b9c0d0")


def crayon():
    """Stands upright, white, to be tinted."""
    return (
        solid("M22 92L44 20Q50 8 56 20L78 92z", PAPER, "#d3d8e4")
        + solid(box(14, 86, 72, 210, 12), PAPER, "#d3d8e4")
        + flat(box(17, 122, 66, 14), "#9aa5bb")
        + flat(box(17, 246, 66, 14), "#9aa5bb")
        + line("M34 190q8 -22 16 0t16 0", 6, "#9aa5bb")
    )


def pot():
    """One for each side: it is filled from the bottom while the side is brushed."""
    return solid("M24 26H136L126 168Q124 178 114 178H46Q36 178 34 168z", PAPER, "#d3d8e4", width=6) + solid(box(14, 12, 132, 30, 12), PAPER, "#d3d8e4", width=6)


def hint(number):
    """What the pages before the first level show."""
    if number == 2:  # too fast
        swoosh = line("M60 420Q200 470 330 330Q450 190 610 250", 70, "#f7b9d6") + line("M60 420Q200 470 330 330Q450 190 610 250", 26, "#f58bc0")
        brush = tip(2).replace(PAPER, "#f58bc0") + tool(2)
        return swoosh + put(brush, 560, 170, 0.85) + "".join(flat(star(x, y, 26, 0.45, 4), SUN) for x, y in ((520, 130), (700, 100), (880, 200)))
    white = put(solid(box(0, 0, 330, 420, 30), PAPER), 120, 70, turn=-6)
    painted = put(solid(box(0, 0, 330, 420, 30), PAPER), 500, 40, turn=5)
    lock = line("M-60 0V-60A60 60 0 0 1 60 -60V-40", 26) + solid(box(-85, -10, 170, 140, 26), SUN) + flat(oval(0, 50, 20), INK)
    return (
        white
        + put(beast("cat", 0, 0, 2.4, "laughing"), 305, 420, turn=-6)
        + painted
        + put(muted(beast("lion", 0, 0, 2.4)), 655, 410, turn=5)
        + put(lock, 800, 410, 1.0)
    )


def splat(i):
    """A blot of paint, white; the game colours it."""
    dice = random.Random(i)
    arms = 7 + i
    points = [
        (radius * math.cos(math.pi * k / arms), radius * math.sin(math.pi * k / arms))
        for k, radius in ((k, dice.uniform(86, 128) if k % 2 else dice.uniform(48, 62)) for k in range(2 * arms))
    ]
    drops = "".join(flat(oval(x, y, dice.uniform(6, 13)), PAPER) for x, y in points_on((0, 0), 138, 5, dice.uniform(0, 70)))
    return flat(smooth(points), PAPER) + drops


def pictures():
    made, places = {}, {}
    for draw in (draw for chapter in CHAPTERS.values() for draw in chapter):
        parts, lines = colouring.take_apart(draw())
        page, size, shown = colouring.lay_out(colouring.share_out(parts), lines)
        name = f"{len(places) + 1:02}"
        made[f"paint/pictures/{name}/parts"] = picture(*size, page)
        places[name] = shown
    for i, draw in enumerate(GROUNDS, 1):
        made[f"paint/grounds/{i}/ground"] = draw()
    for i in range(8):
        made[f"paint/tool/brush-{i}"] = picture(360, 420, tool(i))
        made[f"paint/tool/tip-{i}"] = picture(360, 420, tip(i))
        made[f"paint/tool/idle-{i}"] = picture(360, 420, tip(0).replace("#ffffff", "#f4f6fa"), tool(i, asleep=True))
    for i in range(3):
        made[f"paint/tool/splat-{i}"] = picture(320, 320, splat(i), view=(-160, -160, 320, 320))
    for number in (2, 3):
        made[f"paint/tool/hint-{number}"] = picture(960, 560, hint(number))
    made["paint/tool/crayon"] = picture(100, 300, crayon())
    made["paint/tool/pot"] = picture(160, 190, pot())
    return made | {"paint/places.json": table(places)}
