"""Nubo, the mascot: a little cloud that would like to be a tooth.

Three puffs, two stubby roots to stand on, and on its head a tuft of bristles in the
colours of the four sides. It stands with its feet at (100, 205), in a view of 240 x 220 units from x -20.
"""

import math

from cast.face import face
from colours import DOWN, INK, LEFT, PAPER, RIGHT, UP
from draw import flat, numbers, oval, put, solid, tube

SHADE = "#cfdcf7"
WIDTH, HEIGHT = 240, 220
# Endings of the names under which it is drawn, and whether it closes its eyes there: for whoever lets it blink.
EYES = (("", False), ("-blink", True))


def tuft(x, y, sway=0, count=4):
    """A bristle for each side; `sway` bends them. A young Nubo has fewer."""
    parts = []
    for i, colour in enumerate((LEFT, UP, DOWN, RIGHT)[:count]):
        spread = i - (count - 1) / 2
        tip = (x + spread * 12 + sway, y - 27 + abs(spread) * 4)
        parts.append(tube([(x + spread * 6, y + 6), (x + spread * 8 + sway * 0.3, y - 10), tip], 7, colour, 4))
    return "".join(parts)


def puffs(squash=0):
    """The outline made of puffs. `squash` > 0 is flat and wide, < 0 tall and thin."""
    top, s = 44 + squash * 10, squash * 7
    puffs = [
        (70, top + 14),
        (128, top + 11, 31),
        (165 + s, 92, 27),
        (163 + s, 138, 26),
        (143 + s, 190, 60),
        (116, 192, 14),
        (84, 192, 20),
        (57 - s, 190, 14),
        (37 - s, 138, 60),
        (35 - s, 92, 26),
        (70, top + 14, 27),
    ]
    text = "M" + numbers(*puffs[0])
    for x, y, r in puffs[1:]:
        # The gap between the roots bends inwards.
        bend = 0 if (x, r) == (84, 20) else 1
        text += f"A{numbers(r, r)} 0 0 {bend} {numbers(x, y)}"
    return text + "z"


def arm(side, angle, length=34, bend=0):
    """An arm from the body's side; 0 hangs down, 180 points up."""
    x, y = 100 + side * 62, 132
    a = math.radians(angle)
    length += max(0, angle - 100) * 0.28
    hand = (x + side * math.sin(a) * length, y + math.cos(a) * length)
    elbow = ((x + hand[0]) / 2 + side * bend, (y + hand[1]) / 2 + bend)
    return tube([(x - side * 8, y), elbow, hand], 15, PAPER)


def nubo(feeling="happy", arms=(35, 35), squash=0, lean=0, look=0, sway=0, holding="", front="", bristles=4, eyes=1, blinks=False):
    """`arms` are the angles of left and right; `holding` lies behind the body, `front` before it."""
    left, right = arms
    figure = (
        holding
        + tuft(100, 48 + squash * 10, sway, bristles)
        + arm(-1, left)
        + arm(1, right)
        + solid(puffs(squash), PAPER, SHADE, (-7, -8))
        + (face(100, 104 + squash * 5, 50, feeling, look=look, size=eyes, blinks=blinks) if feeling else "")
        + front
    )
    return put(figure, 100, 205, turn=lean, about=(100, 205)) if lean else figure


def head(feeling="happy", look=0):
    """Only the upper puffs, for badges, bubbles and coins; the middle is (100, 100)."""
    d = "M70 58A31 31 0 0 1 128 55A27 27 0 0 1 165 92A30 30 0 0 1 146 144A34 34 0 0 1 100 150A34 34 0 0 1 54 144A30 30 0 0 1 35 92A27 27 0 0 1 70 58z"
    return tuft(100, 48) + solid(d, PAPER, SHADE, (-7, -8)) + face(100, 102, 50, feeling, look=look)


def shadow(x=100, y=205, rx=56):
    return flat(oval(x, y, rx, rx * 0.13), INK, 0.12)


FEELINGS = {
    "happy": dict(feeling="happy", arms=(35, 35)),
    "waving": dict(feeling="greeting", arms=(30, 150), lean=-4, sway=5),
    "cheering": dict(feeling="excited", arms=(150, 150), squash=-0.6),
    "proud": dict(feeling="proud", arms=(60, 60), squash=-0.4, look=0.2),
    "surprised": dict(feeling="surprised", arms=(100, 100), squash=-0.8),
    "worried": dict(feeling="worried", arms=(15, 15), squash=0.4),
    "sad": dict(feeling="sad", arms=(5, 5), squash=0.9, sway=-9),
    "grumpy": dict(feeling="grumpy", arms=(50, 50), squash=0.5),
    "sleeping": dict(feeling="sleeping", arms=(12, 12), squash=1, sway=12, lean=3),
    "thinking": dict(feeling="thinking", arms=(30, 140), lean=3, look=0.5),
    "cheeky": dict(feeling="cheeky", arms=(70, 70), lean=5),
}
