"""Rooms of a home. They have no outline, and are quiet in the middle, so that things can happen there."""

import math

from cast.scenery import Layer
from colours import BERRY, LEAF, LEFT, PAPER, PLUM, STEEL, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, dark, flat, light, mix, oval, put


def bathroom(width, height, wall="#d5f2f3", floor=None, furnished=True):
    """Tiles up to the middle, a shelf with beakers, a window, and a wash-basin at the lower edge."""
    floor = floor or height - 330
    tint = mix(wall, TEAL, 0.16)
    text = flat(box(0, 0, width, height), wall)
    size = 120
    for row in range(int(floor * 0.42 // size), int(floor // size) + 1):
        for column in range(int(width // size) + 1):
            if (row + column) % 2:
                text += flat(box(column * size + 4, row * size + 4, size - 8, size - 8, 14), tint)
    text += flat(box(0, floor * 0.42 // size * size - 22, width, 18, 9), light(TEAL, 0.55))
    if not furnished:
        return text + flat(box(0, floor, width, height - floor), mix(WOOD, "#ffffff", 0.45))
    pen = Layer(wall, 0.25)
    # window with a bit of the evening in it
    x = width * 0.74
    text += (
        pen(box(x - 130, 150, 260, 240, 30), PAPER)
        + pen.detail(box(x - 110, 170, 220, 200, 18), "#bfe4f7")
        + pen.detail(oval(x + 55, 225, 28), "#fff1b8")
    )
    text += pen.detail(box(x - 6, 160, 12, 220), PAPER) + pen.detail(box(x - 120, 264, 240, 12), PAPER)
    # shelf
    x = width * 0.24
    text += pen(box(x - 150, 350, 300, 20, 8), WOOD)
    for dx, colour, h in ((-105, BERRY, 74), (-30, SUN, 74), (52, VIOLET, 54)):
        text += pen(f"M{x + dx - 32} {350 - h}h64l-8 {h}h-48z", colour)
    text += pen(box(x - 100, 232, 10, 52, 5), UP) + pen(box(x - 24, 236, 10, 48, 5), LEAF)
    # basin
    pen = Layer(wall, 0.1)
    text += flat(box(0, floor, width, height - floor), mix(WOOD, "#ffffff", 0.45)) + flat(
        box(0, floor, width, 22), mix(WOOD, "#ffffff", 0.25)
    )
    middle = width / 2
    text += pen.detail(
        f"M{middle - 330} {floor + 66}h660q0 230 -250 {height - floor}h-160q-250 -40 -250 -{height - floor}z", PAPER
    )
    text += pen.detail(oval(middle, floor + 66, 330, 46), "#e8f3fa") + pen.detail(
        oval(middle, floor + 72, 270, 30), "#cfe3f1"
    )
    text += pen.detail(
        f"M{middle - 22} {floor + 50}v-96q0 -44 44 -44q44 0 44 40v26h-34v-20q0 -12 -10 -12t-10 12v94z", STEEL
    )
    return text


def playroom(width, height, wall="#ffe9c9", ground="#eec08f"):
    """A child's room: striped wall, garland, rug."""
    floor = height * 0.72
    text = flat(box(0, 0, width, height), wall) + "".join(
        flat(box(x, 0, 60, floor), dark(wall, 0.04)) for x in range(0, int(width), 120)
    )
    for i in range(int(width // 110) + 1):
        x, y = i * 110, 60 + 46 * math.sin(i * 0.9)
        text += flat(f"M{x:.0f} {y:.0f}h80l-40 74z", mix((BERRY, UP, SUN, LEAF, PLUM)[i % 5], wall, 0.35))
    text += flat(box(0, floor, width, height - floor), ground) + flat(box(0, floor, width, 18), dark(ground, 0.1))
    return (
        text
        + flat(
            oval(width / 2, floor + (height - floor) * 0.5, width * 0.36, (height - floor) * 0.28),
            mix(BERRY, ground, 0.35),
        )
        + flat(
            oval(width / 2, floor + (height - floor) * 0.5, width * 0.27, (height - floor) * 0.2),
            mix(PAPER, ground, 0.45),
        )
    )


def stage(width, height, ground="#5d3f96"):
    """Curtains, lights and boards."""
    floor = height * 0.705  # where the notes of the music game end
    text = flat(box(0, 0, width, height), ground)
    for i, colour in enumerate((BERRY, UP, SUN)):
        x = width * (0.25 + 0.25 * i)
        text += flat(
            f"M{x - 30:.0f} 0h60L{x + width * 0.2:.0f} {floor:.0f}H{x - width * 0.2:.0f}z",
            mix(colour, ground, 0.3),
            0.22,
        )
    for side in (0, 1):
        for i in range(3):
            x = i * width * 0.05
            d = f"M{x:.0f} 0h{width * 0.055:.0f}q{-width * 0.02:.0f} {floor * 0.5:.0f} 0 {floor:.0f}h{-width * 0.055:.0f}z"
            piece = flat(d, mix(LEFT, "#5d1f52", 0.35 + 0.1 * (i % 2)))
            text += put(piece, width, flip=True) if side else piece
    return (
        text
        + flat(box(0, floor, width, height - floor), "#b5793f")
        + "".join(flat(box(0, floor + i * 60, width, 6), "#99602e") for i in range(int((height - floor) // 60) + 1))
    )
