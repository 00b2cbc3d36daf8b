"""Small scenes that explain something: a soft round ground with figures on it, without words."""

from colours import LEFT, PAPER, SKINS, SUN, UP
from draw import box, clipped, flat, line, oval, put, solid


def vignette(width, height, ground, *things, floor=None):
    """A card without an edge. Things are x, y, drawing; y is where they stand."""
    text = flat(box(0, 0, width, height, 60), ground)
    if floor:
        text = clipped(
            box(0, 0, width, height, 60),
            text
            + flat(
                f"M0 {height * 0.74:.0f}Q{width / 2:.0f} {height * 0.66:.0f} {width} {height * 0.74:.0f}V{height}H0z",
                floor,
            ),
        )
    return text + "".join(put(drawing, x, y) for x, y, drawing in things)


def phone(screen, inside="", width=190, height=330):
    """Upright, its middle on (0, 0). `inside` is drawn round (0, 0)."""
    w, h = width / 2, height / 2
    return (
        solid(box(-w, -h, width, height, 34), "#5a6aa0", None, (-6, -6), 7)
        + clipped(
            box(-w + 16, -h + 26, width - 32, height - 68, 14),
            flat(box(-w, -h, width, height), screen) + put(inside, 0, -8),
        )
        + line(box(-w + 16, -h + 26, width - 32, height - 68, 14), 5)
        + flat(oval(0, h - 21, 9), PAPER)
    )


def waves(colour=UP, count=3):
    """Radio waves to the right of (0, 0)."""
    return "".join(
        line(f"M{20 + i * 20} {-14 - i * 12}q{14 + i * 5} {14 + i * 12} 0 {28 + i * 24}", 14)
        + line(f"M{20 + i * 20} {-14 - i * 12}q{14 + i * 5} {14 + i * 12} 0 {28 + i * 24}", 6, colour)
        for i in range(count)
    )


def big_arrow(colour=SUN):
    """Points to the right, its middle on (0, 0)."""
    return solid(
        "M10 -40Q2 -48 2 -34V-16H-38Q-46 -16 -46 -8V8Q-46 16 -38 16H2V34Q2 48 10 40L44 6Q48 0 44 -6z",
        colour,
        None,
        (-4, -5),
        6,
    )


def number_badge(n, colour=LEFT):
    """1 to 4 in a disc of radius 26."""
    digit = (
        "M-6 -8L2 -13V13",
        "M-8 -6Q-7 -13 0 -13Q9 -13 8 -5Q7 0 -9 13H10",
        "M-8 -11Q10 -17 8 -5Q6 0 -1 0Q10 1 9 8Q6 17 -9 11",
        "M3 14V-13L-9 5H10",
    )[n - 1]
    return solid(oval(0, 0, 24), colour, None, (-3, -4), 5) + line(digit, 6, PAPER)


def hand(skin=0):
    """A hand that holds something upright at (0, 0), seen from the back; the arm comes from below right."""
    tone = SKINS[skin]
    fingers = "".join(solid(box(-34, -36 + i * 19, 50, 20, 10), tone, None, (-3, -3), 5) for i in range(4))
    return (
        line("M20 8Q70 60 96 130", 66)
        + line("M20 8Q70 60 96 130", 55, tone)
        + solid(oval(16, 4, 34, 42), tone)
        + fingers
    )
