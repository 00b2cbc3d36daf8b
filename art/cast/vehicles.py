"""Vehicles, seen from the side. They drive to the right on (0, 0); what flies or swims is round (0, 0)."""

from cast.face import face
from colours import LEAF, LEFT, ORANGE, PAPER, RED, STEEL, SUN, TEAL, UP
from draw import box, flat, light, line, number, oval, put, shape, solid, star


def wheel(x, y, r, turn=0, hub=STEEL):
    spokes = "".join(
        put(line(f"M0 {number(-r * 0.42)}V{number(r * 0.42)}", r * 0.14), x, y, turn=turn + a) for a in (0, 60, 120)
    )
    return shape(oval(x, y, r), "#46527a") + flat(oval(x, y, r * 0.56), hub) + spokes


def car(colour=LEFT, turn=0):
    return (
        solid(
            "M-66 -18Q-68 -42 -48 -44L-34 -44L-20 -68Q-17 -72 -12 -72H20Q26 -72 30 -67L44 -44Q70 -42 70 -24V-18Q70 -12 64 -12H-60Q-66 -12 -66 -18z",
            colour,
        )
        + shape("M-24 -46L-13 -62H2V-46z", "#d9f3ff", 4)
        + shape("M10 -46V-62H19Q22 -62 24 -59L32 -46z", "#d9f3ff", 4)
        + flat(oval(64, -31, 5), SUN)
        + line("M4 -34h10", 4)
        + wheel(-36, -14, 15, turn)
        + wheel(40, -14, 15, turn)
    )


def bus(colour=SUN, turn=0):
    windows = "".join(shape(box(x, -84, 24, 26, 6), "#d9f3ff", 4) for x in (-72, -42, -12, 18))
    return (
        solid(
            "M-84 -96Q-84 -104 -76 -104H62Q80 -104 84 -80L88 -48V-22Q88 -14 80 -14H-76Q-84 -14 -84 -22z",
            colour,
            inside=flat(box(-90, -50, 190, 10), PAPER),
        )
        + windows
        + shape("M50 -84H60Q66 -84 68 -76L72 -58H50z", "#d9f3ff", 4)
        + flat(oval(82, -32, 5), LEFT)
        + wheel(-50, -16, 17, turn)
        + wheel(50, -16, 17, turn)
    )


def train(colour=TEAL, turn=0):
    return (
        solid("M26 -70L20 -94H48L42 -70z", LEFT)
        + solid(box(-74, -98, 58, 80, 8), colour)
        + solid(box(-82, -108, 74, 14, 7), LEFT)
        + shape(box(-60, -84, 30, 28, 6), "#d9f3ff", 4)
        + solid("M-18 -72H54Q74 -72 74 -46Q74 -18 54 -18H-18z", light(colour, 0.3))
        + flat(box(-2, -70, 8, 50), SUN)
        + flat(oval(58, -46, 7), SUN)
        + solid("M60 -22L90 -6H50z", LEFT)
        + wheel(-54, -16, 17, turn)
        + wheel(-12, -12, 13, turn)
        + wheel(22, -12, 13, turn)
        + wheel(52, -12, 13, turn)
    )


def tractor(colour=LEAF, turn=0):
    return (
        line("M34 -62V-88", 9)
        + solid("M-44 -50V-96Q-44 -100 -40 -100H-2Q2 -100 3 -96L10 -58H56Q66 -58 66 -48V-20H-30z", colour)
        + shape("M-34 -56V-88H-8L-2 -56z", "#d9f3ff", 4)
        + line("M32 -46h22M32 -36h22", 4)
        + wheel(-30, -32, 31, turn, SUN)
        + wheel(48, -17, 17, turn, SUN)
    )


def engine(turn=0):
    """A fire engine."""
    return (
        solid(
            "M-92 -60Q-92 -66 -86 -66H30V-92Q30 -98 36 -98H66Q76 -98 79 -88L88 -56V-22Q88 -14 80 -14H-84Q-92 -14 -92 -22z",
            RED,
            inside=flat(box(-100, -38, 200, 9), PAPER),
        )
        + shape("M42 -86H62Q68 -86 70 -80L76 -58H42z", "#d9f3ff", 4)
        + shape(box(48, -108, 18, 11, 5), UP, 4)
        + put(
            line("M-80 -78H60M-80 -92H60" + "".join(f"M{x} -78V-92" for x in range(-66, 60, 20)), 5, STEEL),
            0,
            4,
            turn=-5,
            about=(0, 0),
        )
        + wheel(-54, -16, 17, turn)
        + wheel(52, -16, 17, turn)
    )


def digger():
    arm = line("M18 -60L62 -104L92 -58", 22) + line("M18 -60L62 -104L92 -58", 12, SUN)
    return (
        arm
        + solid("M76 -62H106V-34Q92 -24 78 -36z", STEEL)
        + solid("M-58 -36V-66Q-58 -70 -54 -70H-20V-100Q-20 -104 -16 -104H16Q20 -104 22 -100L30 -60V-36z", SUN)
        + shape("M-10 -66V-94H12L18 -66z", "#d9f3ff", 4)
        + solid(box(-66, -32, 108, 30, 15), "#5a6688")
        + "".join(shape(oval(x, -17, 8), STEEL, 4) for x in (-50, -24, 2, 26))
    )


def rocket(colour=PAPER, flame=1.0, feeling=None):
    """Upright round (0, 0), 170 high."""
    fire = (
        solid(
            f"M-16 58Q-18 {number(58 + 30 * flame)} 0 {number(58 + 44 * flame)}Q18 {number(58 + 30 * flame)} 16 58z",
            ORANGE,
            width=4,
        )
        + flat(
            f"M-8 60Q-8 {number(58 + 18 * flame)} 0 {number(58 + 26 * flame)}Q8 {number(58 + 18 * flame)} 8 60z", SUN
        )
        if flame
        else ""
    )
    window = face(0, -14, 18, feeling, size=1.1) if feeling else ""
    return (
        fire
        + solid("M-28 20Q-56 36 -50 70L-24 54z", LEFT)
        + solid("M28 20Q56 36 50 70L24 54z", LEFT)
        + solid(
            "M0 -88Q38 -54 32 12Q30 40 22 58H-22Q-30 40 -32 12Q-38 -54 0 -88z",
            colour,
            None,
            (-6, -3),
            inside=flat("M-50 -100H50V-48Q0 -60 -50 -48z", LEFT),
        )
        + shape(oval(0, -14, 17), UP if not feeling else "#d9f3ff", 5)
        + window
        + line("M-14 36H14", 5)
    )


def plane(colour=UP, spin=0):
    """Flies to the right round (0, 0), 170 long."""
    return (
        solid("M-66 -6L-80 -46Q-66 -48 -58 -40L-40 -12z", LEFT)
        + solid("M-74 -4Q-40 -26 20 -28Q66 -28 70 0Q68 24 26 26Q-40 24 -74 -4z", colour)
        + shape("M14 -28Q18 -50 38 -46Q52 -42 52 -24Q34 -20 14 -28z", "#d9f3ff", 4)
        + solid("M-24 4H28L-4 44Q-18 46 -22 38z", LEFT)
        + shape(box(68, -8, 9, 16, 4), SUN, 4)
        + put(
            solid("M-4 0Q-10 -40 0 -42Q10 -40 4 0Q10 40 0 42Q-10 40 -4 0z", PAPER, width=4),
            80,
            0,
            scale=(1, max(0.2, abs(1 - spin * 2))),
        )
        + flat(star(-34, -2, 9), PAPER)
    )


def ship(colour=LEFT):
    """Swims on (0, 0), 170 long."""
    return (
        solid(box(-8, -92, 18, 30, 3), SUN)
        + solid(box(22, -82, 16, 22, 3), SUN)
        + solid(box(-46, -64, 94, 34, 8), PAPER)
        + "".join(shape(oval(x, -47, 7), UP, 4) for x in (-28, 0, 28))
        + solid("M-84 -36H86Q82 4 56 8H-54Q-78 4 -84 -36z", colour, inside=flat(box(-100, -18, 200, 8), PAPER))
    )


def submarine(colour=TEAL, spin=0):
    """Dives to the right round (0, 0), 170 long."""
    return (
        line("M2 -50V-66H18", 15)
        + line("M2 -50V-66H18", 6, colour)
        + solid("M-24 -30L-18 -54H24L30 -30z", colour)
        + solid("M-76 0Q-72 -36 -10 -36H26Q74 -36 76 0Q74 36 26 36H-10Q-72 36 -76 0z", colour)
        + "".join(shape(oval(x, -2, 13), "#d9f3ff", 5) for x in (-26, 10, 46))
        + put(
            solid("M0 -3Q-10 -26 0 -28Q10 -26 0 -3Q10 26 0 28Q-10 26 0 3z", LEFT, width=4),
            -84,
            0,
            scale=(1, max(0.2, abs(1 - spin * 2))),
        )
    )
