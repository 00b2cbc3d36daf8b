"""Things that children play with, eat or find."""

from cast.face import face
from cast.scenery import NEAR, fir
from colours import BERRY, INK, LEAF, LEFT, ORANGE, PAPER, RED, STEEL, SUN, UP, VIOLET, WOOD
from draw import box, dark, flat, light, line, numbers, oval, points_on, polygon, put, shape, solid, star


def ball():
    """A football, round (0, 0), 68 wide."""
    patches = flat(polygon(points_on((0, 0), 13, 5)), INK) + "".join(
        flat(polygon(points_on(p, 12, 5, 90)), INK) for p in points_on((0, 0), 33, 5)
    )
    seams = "".join(f"M{numbers(x * 0.4, y * 0.4)}L{numbers(x * 0.75, y * 0.75)}" for x, y in points_on((0, 0), 33, 5))
    return solid(oval(0, 0, 34), PAPER, "#ccd7ea", (-4, -5), inside=patches + line(seams, 3))


def tent(colour=ORANGE):
    """Stands on (0, 0), 220 wide."""
    return (
        solid(
            "M-110 0L0 -150L110 0z",
            colour,
            inside="".join(flat(f"M{x} 10L0 -150L{x + 26} 10z", light(colour, 0.4)) for x in (-96, 60)),
        )
        + solid("M-34 0L0 -110L34 0z", "#5a4a78")
        + solid("M0 -110L-52 0H-24z", light(colour, 0.25))
        + line("M0 -150V-170", 6)
    )


def campfire(flicker=0.0):
    """Burns on (0, 0), 90 high."""
    f = 6 * flicker
    return (
        put(solid(box(-46, -8, 92, 16, 8), WOOD), 0, -6, turn=12)
        + put(solid(box(-46, -8, 92, 16, 8), "#c98756"), 0, -6, turn=-12)
        + solid(
            f"M0 {-88 - f}Q34 -50 26 -24Q18 -8 0 -8Q-18 -8 -26 -24Q-32 -46 -14 -58Q-8 -48 -6 -44Q-6 -66 0 {-88 - f}z",
            ORANGE,
        )
        + flat(f"M0 {-54 - f}Q18 -32 12 -20Q6 -12 0 -12Q-6 -12 -12 -20Q-14 -34 0 {-54 - f}z", SUN)
    )


def sandcastle():
    return (
        solid("M-80 0V-54H-60V-66H-44V-54H-24V-90H-12V-102H12V-90H24V-54H44V-66H60V-54H80V0z", "#ffdf9a")
        + solid("M-14 0V-26A14 14 0 0 1 14 -26V0z", "#c98f5a")
        + line("M0 -102V-136", 5)
        + solid("M2 -136L34 -126L2 -114z", LEFT)
        + flat(oval(-52, -26, 6), "#e8bd6f")
        + flat(oval(52, -26, 6), "#e8bd6f")
    )


def present(colour=BERRY, ribbon=SUN, size=80):
    """A wrapped box, standing on (0, 0)."""
    w = size / 2
    return (
        solid(box(-w, -size * 0.8, size, size * 0.8, 6), colour)
        + shape(box(-size * 0.09, -size * 0.8, size * 0.18, size * 0.8), ribbon, 4)
        + solid(box(-w - 5, -size * 0.88, size + 10, size * 0.2, 6), colour)
        + shape(box(-size * 0.09, -size * 0.88, size * 0.18, size * 0.2), ribbon, 4)
        + shape(
            f"M0 {-size * 0.88}q{-size * 0.34} 0 {-size * 0.3} {-size * 0.16}q{size * 0.1} {-size * 0.14} {size * 0.3} {size * 0.16}q{size * 0.2} {-size * 0.3} {size * 0.3} {-size * 0.16}q{size * 0.04} {size * 0.16} {-size * 0.3} {size * 0.16}z",
            ribbon,
            4,
        )
    )


def pumpkin(lit=True, feeling="happy"):
    """Lies on (0, 0), 110 wide."""
    ribs = "".join(line(f"M{x * 0.6} -76Q{x} -40 {x * 0.6} -4", 4, dark(ORANGE, 0.2)) for x in (-30, 0, 30))
    text = solid("M-6 -74Q-10 -96 6 -104L14 -96Q6 -88 8 -74z", LEAF) + solid(
        "M0 -78Q56 -88 56 -40Q56 0 0 0Q-56 0 -56 -40Q-56 -88 0 -78z", ORANGE, inside=ribs
    )
    return text + (put(face(0, 0, 40, feeling), 0, -46) if lit else "")


def ghost(feeling="laughing"):
    """Floats round (0, 0), 100 high."""
    return solid(
        "M-36 44V-10C-36 -40 -18 -52 0 -52C18 -52 36 -40 36 -10V44Q26 34 18 44Q9 54 0 44Q-9 34 -18 44Q-26 54 -36 44z",
        PAPER,
        "#dfe3f7",
    ) + face(0, -12, 28, feeling)


def bauble(colour, y=0):
    return solid(oval(0, y, 9), colour, width=4) + flat(oval(-3, y - 3, 2.4), PAPER)


def christmas_tree(size=1.0):
    """Stands on (0, 0), 330 high."""
    balls = "".join(
        put(bauble(c), x, y)
        for x, y, c in (
            (-44, -92, LEFT),
            (6, -84, SUN),
            (50, -98, UP),
            (-34, -158, SUN),
            (24, -166, BERRY),
            (-10, -212, UP),
            (18, -232, LEFT),
            (-62, -66, VIOLET),
            (70, -64, SUN),
            (-6, -128, VIOLET),
        )
    )
    chains = line("M-66 -108Q0 -74 74 -116M-50 -176Q0 -146 52 -182M-30 -236Q0 -218 30 -238", 5, "#fff3b8")
    return put(fir(NEAR, 0, 0, 310) + chains + balls + solid(star(0, -312, 24), SUN), scale=size)


def egg(colour, pattern=0, size=1.0):
    """A painted egg, standing on (0, 0), 70 high."""
    inside = (
        line("M-30 -28Q-15 -40 0 -28T30 -28", 6, PAPER) + line("M-30 -14Q-15 -26 0 -14T30 -14", 6, PAPER),
        "".join(
            flat(oval(x, y, 4.5), PAPER) for x, y in ((-12, -42), (8, -50), (14, -30), (-6, -24), (-16, -14), (10, -10))
        ),
        flat(box(-40, -42, 80, 9), SUN) + flat(box(-40, -24, 80, 9), PAPER),
        flat(star(0, -28, 14), PAPER),
    )[pattern % 4]
    return put(
        solid("M0 -70Q27 -52 27 -27Q27 0 0 0Q-27 0 -27 -27Q-27 -52 0 -70z", colour, None, (-4, -5), inside=inside),
        scale=size,
    )


def planet(radius, colour, ring=None, feeling=None):
    spots = "".join(
        flat(oval(x * radius, y * radius, r * radius), dark(colour, 0.14))
        for x, y, r in ((-0.4, -0.3, 0.22), (0.35, 0.1, 0.16), (-0.1, 0.5, 0.18), (0.3, -0.6, 0.1))
    )
    text = solid(oval(0, 0, radius), colour, None, (-7, -8), inside=spots)
    if ring:
        back, front = (
            f"M{-radius * 1.6} 0A{radius * 1.6} {radius * 0.42} 0 0 1 {radius * 1.6} 0",
            f"M{-radius * 1.6} 0A{radius * 1.6} {radius * 0.42} 0 0 0 {radius * 1.6} 0",
        )
        text = (
            put(line(back, 19) + line(back, 10, ring), turn=-16)
            + text
            + put(line(front, 19) + line(front, 10, ring), turn=-16)
        )
    return text + (face(0, 0, radius * 0.7, feeling) if feeling else "")


def barn():
    """Stands on (0, 0), 300 wide."""
    return (
        solid(
            "M-140 0V-130L-100 -200L0 -240L100 -200L140 -130V0z",
            RED,
            inside="".join(line(f"M{x} -240V10", 4, dark(RED, 0.16)) for x in range(-120, 140, 30)),
        )
        + solid("M-160 -120L-112 -206L0 -256L112 -206L160 -120L140 -116L98 -190L0 -232L-98 -190L-140 -116z", PAPER)
        + solid(box(-56, -110, 112, 110, 5), "#b5423f")
        + line("M-56 -110L56 0M56 -110L-56 0M0 -110V0", 9, PAPER)
        + line(box(-56, -110, 112, 110, 5), 5)
        + shape(oval(0, -170, 22), "#ffe9a8", 6)
    )


def wheel_of_fun(radius=190):
    """A Ferris wheel, its axle on (0, 0)."""
    text = line(f"M0 0L{-radius * 0.62:.0f} {radius * 1.2:.0f}M0 0L{radius * 0.62:.0f} {radius * 1.2:.0f}", 22) + line(
        f"M0 0L{-radius * 0.62:.0f} {radius * 1.2:.0f}M0 0L{radius * 0.62:.0f} {radius * 1.2:.0f}", 11, STEEL
    )
    text += (
        line(oval(0, 0, radius), 19)
        + line(oval(0, 0, radius), 9, LEFT)
        + line(oval(0, 0, radius * 0.62), 15)
        + line(oval(0, 0, radius * 0.62), 6, SUN)
    )
    for i, (x, y) in enumerate(points_on((0, 0), radius, 8)):
        text += line(f"M0 0L{numbers(x, y)}", 6)
    for i, (x, y) in enumerate(points_on((0, 0), radius, 8)):
        colour = (UP, SUN, LEAF, BERRY)[i % 4]
        text += put(solid("M-34 8H34L26 44H-26z", colour) + line("M-34 8Q-34 -22 0 -22Q34 -22 34 8", 5), x, y + 16)
    return text + solid(oval(0, 0, 22), SUN)


def kite(colour=LEFT, second=SUN):
    return (
        line("M0 40Q20 70 -4 96T6 150", 4)
        + "".join(
            solid(f"M{x} {y}l-12 -7v14zM{x} {y}l12 -7v14z", c, width=3.5) for x, y, c in ((8, 74, UP), (-2, 108, LEAF))
        )
        + solid("M0 -60L40 -8L0 44L-40 -8z", colour, inside=flat("M0 -70V0H60V-70zM0 -8V60H-60V-8z", second))
        + line("M0 -60V44M-40 -8H40", 4)
    )


def cake():
    """A birthday cake, standing on (0, 0), 120 wide."""
    return (
        solid(box(-66, -12, 132, 12, 6), PAPER)
        + solid(box(-54, -62, 108, 50, 8), "#ffd9a8")
        + solid(
            "M-56 -62Q-56 -74 -44 -74H44Q56 -74 56 -62V-46Q44 -34 34 -46Q24 -34 12 -46Q0 -32 -12 -46Q-24 -34 -34 -46Q-44 -34 -56 -46z",
            BERRY,
        )
        + "".join(
            solid(box(x - 4, -98, 8, 26, 3), c, width=4) + flat(f"M{x} -116q7 10 0 14q-7 -4 0 -14z", ORANGE)
            for x, c in ((-28, UP), (0, SUN), (28, LEAF))
        )
    )


def apple(colour=LEFT):
    """Round (0, 0), 56 wide."""
    return (
        line("M0 -20Q2 -34 12 -38", 6, "#8a5a3c")
        + solid("M0 -20Q-28 -34 -28 -4Q-26 26 -8 26Q0 22 8 26Q26 26 28 -4Q28 -34 0 -20z", colour)
        + solid("M6 -24Q14 -38 28 -34Q24 -20 6 -24z", LEAF, width=4)
    )


def carrot():
    return solid("M-8 -16Q-22 -34 -8 -44L0 -20L8 -46Q24 -34 8 -16z", LEAF, width=4) + solid(
        "M-16 -16H16Q18 4 0 44Q-18 4 -16 -16z",
        ORANGE,
        inside=line("M-12 -2h10M4 10h10M-8 20h8", 3.5, dark(ORANGE, 0.2)),
    )


def basket(colour=WOOD):
    """Stands on (0, 0), 110 wide."""
    return (
        line("M-44 -50Q0 -130 44 -50", 14)
        + line("M-44 -50Q0 -130 44 -50", 5, colour)
        + solid(
            "M-54 -54H54L42 0H-42z",
            colour,
            inside=line("M-60 -36H60M-60 -18H60M-30 -60L-24 10M0 -60V10M30 -60L24 10", 4, dark(colour, 0.2)),
        )
    )
