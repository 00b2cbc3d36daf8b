"""What Nubo wears and what stands in its home. Clothes are drawn in Nubo's own place, so that they lie
exactly on it: put both pictures over each other.
"""

import math

from cast.nubo import puffs
from cast.toothfolk import TOOTH
from colours import BERRY, BLUE, GOLD, LEAF, LEFT, ORANGE, PAPER, PLUM, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, clipped, dark, flat, light, line, oval, put, shape, solid, star


def dress(colour, pattern="", low=186, high=124):
    """A piece that follows the body from `high` to `low`."""
    band = f"M0 {high}Q100 {high + 26} 200 {high}V{low}Q100 {low + 10} 0 {low}z"
    white = light(colour, 0.6)
    inside = {
        "stripes": "".join(
            flat(f"M0 {y}Q100 {y + 22} 200 {y}v8Q100 {y + 30} 0 {y + 8}z", white) for y in range(high + 12, low, 20)
        ),
        "dots": "".join(
            flat(oval(x + (y // 18 % 2) * 11, y, 4.5), white)
            for x in range(34, 176, 22)
            for y in range(high + 20, low + 10, 18)
        ),
        "star": flat(star(100, 164, 18), white),
        "heart": put(
            flat("M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", white),
            100,
            162,
            0.42,
        ),
        "tooth": put(flat(TOOTH["molar"], PAPER), 100, 182, 0.36),
        "overall": flat(box(62, 150, 76, 60), dark(colour, 0.25))
        + line("M70 120V156M130 120V156", 11, dark(colour, 0.25))
        + flat(oval(72, 158, 4), SUN)
        + flat(oval(128, 158, 4), SUN),
        "buttons": line("M100 130V200", 4) + "".join(flat(oval(108, y, 3.6), SUN) for y in (152, 166, 180)),
        "number": line("M92 156L102 148V176", 8, PAPER),
        "rainbow": "".join(
            flat(
                f"M0 {high + 8 + i * 10}Q100 {high + 32 + i * 10} 200 {high + 8 + i * 10}v10Q100 {high + 42 + i * 10} 0 {high + 18 + i * 10}z",
                c,
            )
            for i, c in enumerate((LEFT, ORANGE, SUN, LEAF, UP, VIOLET))
        ),
    }.get(pattern, "")
    cloth = (
        flat(band, colour)
        + inside
        + flat(f"M{150} {high}Q168 150 {140} {low + 16}H200V{high}z", dark(colour, 0.3), 0.35)
    )
    return clipped(
        puffs(),
        clipped(band, cloth + line(puffs(), 10))
        + line(f"M0 {high}Q100 {high + 26} 200 {high}M0 {low}Q100 {low + 10} 200 {low}", 5),
    )


def vests():
    skirt = "".join(solid(f"M{x} 176Q{x + 13} 214 {x + 26} 176z", BERRY, width=4) for x in range(36, 150, 22))
    return {
        "Striped Shirt": dress(LEFT, "stripes"), "Star Shirt": dress(UP, "star"), "Dotted Dress": dress(VIOLET, "dots", 190), "Rain Coat": dress(SUN, "buttons", 194), "Dungarees": dress(BLUE, "overall", 196),
        "Football Shirt": dress(LEAF, "number"), "Ballet Dress": dress(BERRY, "heart", 178) + skirt, "Rainbow Jumper": dress(PAPER, "rainbow"), "Tooth Shirt": dress(TEAL, "tooth"),
    }  # fmt: skip


def nightcap(colour):
    """Hangs to the right and covers the ears."""
    return put(
        solid(oval(80, 22, 13), PAPER)
        + solid(
            "M-58 2Q-60 -50 -6 -54Q62 -54 84 10Q56 -4 54 2z",
            colour,
            inside="".join(line(f"M{x} -60L{x + 14} 10", 9, light(colour, 0.6)) for x in (-40, -10, 20, 50)),
        )
        + solid(box(-66, -8, 128, 22, 11), PAPER),
        100,
        66,
    )


def hats():
    """They sit on the top puff, its upper edge at (100, 44)."""
    tall = dict(x=100, y=66)
    return {
        "Crown": put(solid("M-40 6L-46 -36L-23 -16L0 -44L23 -16L46 -36L40 6Q0 16 -40 6z", GOLD) + "".join(flat(oval(x, -2, 4), c) for x, c in ((-20, LEFT), (0, UP), (20, LEAF))), **tall),
        "Wizard Hat": put(solid("M-30 -8L-4 -62Q8 -68 12 -58L30 -8z", VIOLET, inside=flat(star(-2, -26, 9), SUN) + flat(star(12, -12, 6), SUN)) + solid("M-58 -2Q0 -26 58 -2Q0 20 -58 -2z", VIOLET), **tall),
        "Cap": put(solid("M-42 2Q-42 -40 0 -40Q42 -40 42 2Q0 -8 -42 2z", LEFT) + solid("M-4 -6Q50 -14 64 8Q30 6 -4 6z", dark(LEFT, 0.2)) + flat(star(-14, -20, 9), PAPER), **tall),
        "Party Hat": put(solid("M-28 2L0 -62L28 2Q0 12 -28 2z", SUN, inside="".join(flat(oval(x, y, 5), c) for x, y, c in ((-8, -12, LEFT), (10, -20, UP), (-2, -36, LEAF)))) + solid(oval(0, -62, 9), LEFT), **tall),
        "Woolly Hat": put(solid(oval(0, -46, 12), PAPER) + solid("M-46 2Q-46 -42 0 -42Q46 -42 46 2z", UP, inside="".join(line(f"M{x} -42V0", 4, dark(UP, 0.2)) for x in (-24, -8, 8, 24))) + solid(box(-50, -8, 100, 18, 9), PAPER), **tall),
        "Chef's Hat": put(solid("M-36 0V-26Q-60 -36 -46 -56Q-34 -70 -20 -60Q0 -78 20 -60Q34 -70 46 -56Q60 -36 36 -26V0Q0 10 -36 0z", PAPER), **tall),
        "Pirate Hat": put(solid("M-62 4Q-40 -50 0 -50Q40 -50 62 4Q0 -20 -62 4z", "#3d4a78") + put(solid(TOOTH["molar"], PAPER, width=6), 0, -10, 0.3), **tall),
        "Flower Wreath": put("".join("".join(solid(oval(x + 8 * math.cos(a), y + 8 * math.sin(a), 6), c, width=3) for a in (0, 1.26, 2.51, 3.77, 5.03)) + flat(oval(x, y, 4.5), SUN) for x, y, c in ((-42, 0, BERRY), (-16, -10, PAPER), (14, -10, PLUM), (42, 0, LEFT))), **tall),
        "Headphones": line("M44 92Q40 24 100 24Q160 24 156 92", 15) + line("M44 92Q40 24 100 24Q160 24 156 92", 6, TEAL) + solid(box(28, 84, 24, 40, 12), TEAL) + solid(box(148, 84, 24, 40, 12), TEAL),
        "Pajama Hat": nightcap(VIOLET),
    }  # fmt: skip


def accessories():
    glasses = lambda c, lens: "".join(
        shape(oval(x, 104, 20), lens, 5) + line(oval(x, 104, 20), 5, c) for x in (75, 125)
    ) + line(
        "M95 102q5 -4 10 0", 5, c
    )  # noqa: E731
    return {
        "Round Glasses": f'<g>{line(oval(75, 104, 19), 9) + line(oval(125, 104, 19), 9) + line(oval(75, 104, 19), 4, LEFT) + line(oval(125, 104, 19), 4, LEFT) + line("M94 102q6 -5 12 0", 5)}</g>',
        "Sunglasses": glasses("#3d4a78", "#3d4a78") + line("M66 98l8 -6M116 98l8 -6", 4, PAPER),
        "Bow Tie": put(solid("M0 0Q-26 -20 -28 0Q-26 18 0 0Q26 -20 28 0Q26 18 0 0z", LEFT) + solid(oval(0, 0, 7), LEFT), 100, 150),
        "Scarf": solid("M120 150L146 148L150 190L126 194z", TEAL, inside=line("M124 180L152 176", 6, PAPER)) + solid("M40 134Q100 164 160 134Q166 150 150 158Q100 176 50 158Q34 150 40 134z", TEAL, inside=line("M70 140V176M100 146V180M130 140V176", 7, PAPER)),
        "Medal": line("M72 132L100 160L128 132", 11) + line("M72 132L100 160L128 132", 5, UP) + solid(oval(100, 170, 16), GOLD) + flat(star(100, 171, 9), PAPER),
        "Bag": line("M58 118Q110 150 142 168", 12) + line("M58 118Q110 150 142 168", 5, WOOD) + solid(box(126, 158, 44, 36, 9), ORANGE) + solid(box(122, 152, 52, 16, 8), dark(ORANGE, 0.15)) + flat(oval(148, 168, 4), SUN),
        "Necklace": "".join(solid(oval(x, y, 7), c, width=3.5) for x, y, c in ((54, 138, LEFT), (70, 148, SUN), (87, 154, UP), (104, 155, LEAF), (121, 152, BERRY), (138, 144, VIOLET))),
        "Moustache": solid("M100 126Q88 112 76 122Q66 132 56 124Q62 142 82 138Q94 136 100 130Q106 136 118 138Q138 142 144 124Q134 132 124 122Q112 112 100 126z", "#8a5a3c", width=4),
    }  # fmt: skip


def baby_things():
    """For the baby form: pacifiers, caps and rompers."""

    def pacifier(colour):
        return (
            shape(oval(100, 150, 12), PAPER, 4)
            + line(oval(100, 150, 10), 4, colour)
            + solid("M78 128Q100 116 122 128Q126 142 100 144Q74 142 78 128z", colour, width=4.5)
            + flat(oval(100, 132, 6), PAPER)
        )

    def bonnet(colour, ears_=""):
        return put(
            ears_
            + solid("M-50 6Q-50 -44 0 -44Q50 -44 50 6Q0 -12 -50 6z", colour)
            + solid("M-54 2Q0 -18 54 2Q58 14 48 14Q0 -4 -48 14Q-58 14 -54 2z", PAPER, width=4),
            100,
            70,
        )

    bear = solid(oval(-36, -36, 15), "#c98756") + solid(oval(36, -36, 15), "#c98756")
    bunny = solid("M-34 -30Q-48 -80 -32 -84Q-16 -84 -16 -36z", PLUM) + solid(
        "M34 -30Q48 -80 32 -84Q16 -84 16 -36z", PLUM
    )
    return {
        "pacifiers": {
            "Blue Pacifier": pacifier(UP),
            "Red Pacifier": pacifier(LEFT),
            "Yellow Pacifier": pacifier(SUN),
            "Green Pacifier": pacifier(LEAF),
        },
        "baby-hats": {
            "Baby Cap": bonnet(UP),
            "Bear Cap": bonnet("#c98756", bear),
            "Bunny Cap": bonnet(PLUM, bunny),
            "Strawberry Cap": bonnet(LEFT, solid("M-18 -38L0 -62L18 -38z", LEAF)),
            "Baby Pajama Hat": nightcap(TEAL),
        },
        "baby-clothes": {
            "Blue Romper": dress(UP, "star", 200, 130),
            "Yellow Romper": dress(SUN, "dots", 200, 130),
            "Pink Romper": dress(BERRY, "heart", 200, 130),
            "Nappy": dress(PAPER, "", 204, 166),
        },
    }
