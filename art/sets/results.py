"""What comes after brushing: statistics, medals, gifts, the jigsaw's pieces and eggs, the quiz, feedback."""

import math

from cast import people, toothfolk
from sets import coach, icons
from cast.face import face
from cast.nubo import nubo
from colours import BERRY, GOLD, INK, LEAF, LEFT, PAPER, SUN, UP, VIOLET
from draw import (
    box,
    clipped,
    dark,
    fade,
    flat,
    light,
    line,
    number,
    numbers,
    oval,
    picture,
    points_on,
    put,
    shape,
    smooth,
    solid,
    star,
)

CELL = 100  # of the jigsaw; a piece's picture is 174 wide, its cell in the middle
WINDOW = 174

# Edge letters of the pieces' outlines: bottom, left, top, right. E flat, M a tab, F a blank.
CORNERS = ("EEFF", "EEMF", "EEMM")
BORDERS = ("EFFF", "EFMF", "EMFF", "EMFM", "EMMF", "EMMM")
INNER = ("FFFF", "FFFM", "FMMF", "MFMF", "MFMM", "MMMM")


def edge_points(kind):
    """One side of a cell from (0, 0) to (100, 0); a tab goes to negative y."""
    if kind == "E":
        return ()
    s = -1 if kind == "M" else 1
    return (
        (0, 0),
        (35, s * -3),
        (38, s * 3),
        (44, s * 8),
        (30, s * 10),
        (30, s * 22),
        (30, s * 33),
        (40, s * 33),
        (50, s * 33),
        (60, s * 33),
        (70, s * 33),
        (70, s * 22),
        (70, s * 10),
        (56, s * 8),
        (62, s * 3),
        (65, s * -3),
        (100, 0),
        (100, 0),
    )


def outline(code):
    """The outline of a piece, the cell's upper left corner at (37, 37). Sides are walked clockwise from the top."""
    bottom, left, top, right = code
    corner = (WINDOW - CELL) / 2
    text = f"M{number(corner)} {number(corner)}"
    for kind, to in (
        (top, lambda x, y: (x, y)),
        (right, lambda x, y: (CELL - y, x)),
        (bottom, lambda x, y: (CELL - x, CELL - y)),
        (left, lambda x, y: (y, CELL - x)),
    ):
        points = edge_points(kind)
        if not points:
            x, y = to(CELL, 0)
            text += f"L{numbers(x + corner, y + corner)}"
            continue
        moved = [to(x, y) for x, y in points]
        for i in range(0, len(moved), 3):
            text += "C" + numbers(*[value + corner for point in moved[i : i + 3] for value in point])
    return text + "z"


def pieces():
    found = {}
    for name, codes in (("corner", CORNERS), ("border", BORDERS), ("inner", INNER)):
        for i, code in enumerate(codes):
            d = outline(code)
            found[f"rewards/{name}-{i}"] = picture(348, 348, flat(d, "#ffffff"), view=(0, 0, WINDOW, WINDOW))
            light_ = clipped(d, put(line(d, 5, "#ffffff"), 1.4, 1.4)) + clipped(d, put(line(d, 5, INK), -1.4, -1.4))
            found[f"rewards/{name}-{i}-bevel"] = picture(
                348, 348, fade(light_, 0.32) + line(d, 1.6, INK), view=(0, 0, WINDOW, WINDOW)
            )
    return found


def egg_(i, colour):
    """Shakes, cracks and opens; the piece lies in the lower half."""
    shake = (0, -7, 7, -9, 9, 0, 0, 0)[i]
    opened = max(0, i - 4) / 3
    crack = "M14 104L40 88L58 110L82 86L104 108L128 88L150 106"
    whole = "M82 12C122 12 156 74 156 122C156 164 124 190 82 190C40 190 8 164 8 122C8 74 42 12 82 12z"
    dots = "".join(
        flat(star(x, y, 13), light(colour, 0.6)) for x, y in ((54, 66), (110, 72), (46, 150), (104, 156), (80, 124))
    )
    if not opened:
        text = solid(whole, colour, None, (-8, -9), 7, dots) + (
            line(crack[: 18 + i * 12].rsplit("L", 1)[0], 6) if i else ""
        )
        return put(text, 82, 190, turn=shake, about=(82, 190))
    lower = clipped(
        "M-40 104L14 104L40 88L58 110L82 86L104 108L128 88L150 106L220 106V240H-40z",
        solid(whole, colour, None, (-8, -9), 7, dots),
    ) + line(crack, 7)
    upper = clipped(
        "M-40 104L14 104L40 88L58 110L82 86L104 108L128 88L150 106L220 106V-60H-40z",
        solid(whole, colour, None, (-8, -9), 7, dots),
    ) + line(crack, 7)
    glow = "".join(flat(oval(82, 96, r), "#fff3b8", round(0.3 * opened, 2)) for r in (96, 70, 44))
    glow += "".join(flat(star(x, y, 13 * opened, 0.4, 4), PAPER) for x, y in ((30, 44), (130, 34), (82, 18)))
    return glow + put(upper, -46 * opened, -56 * opened, turn=-26 * opened) + lower


def medal(middle, colour, ribbon=LEFT):
    """A badge with ribbons, 160 x 190."""
    tails = solid("M44 110L24 184L52 168L68 186L82 116z", ribbon, width=6) + solid(
        "M116 110L136 184L108 168L92 186L78 116z", dark(ribbon, 0.1), width=6
    )
    rim = smooth([p for a, b in zip(points_on((80, 76), 72, 12), points_on((80, 76), 62, 12, -75)) for p in (a, b)])
    return (
        tails
        + solid(rim, colour, None, (-5, -6), 6)
        + shape(oval(80, 76, 48), light(colour, 0.55), 5)
        + put(middle, 80, 76)
    )


def child_quiz(name, act, i):
    beat = math.sin(2 * math.pi * i / 8)
    person = people.CHILDREN[name]
    if act == "idle":
        pose = dict(
            feeling="happy" if i % 8 < 6 else "thinking",
            arms=((-28 - 3 * beat, -10), (110, 195 + 4 * beat)),
            tilt=3 * beat,
        )
    elif act == "right":
        pose = dict(
            feeling="excited",
            arms=((-115 - 10 * beat, -155), (115 - 10 * beat, 155)),
            lift=-14 * abs(beat),
            tilt=5 * beat,
            legs=((-14, 20 * abs(beat)), (14, -20 * abs(beat))),
        )
    else:
        pose = dict(feeling="worried" if i < 4 else "sad", arms=((-12, -4), (12, 4)), tilt=-6 * min(1, i / 3), lift=2)
    return people.stand(person, **pose)


def day(kind):
    """Marks of calendar days: a tooth that was brushed well, a little, or not at all."""
    if kind == "blank":
        return line(oval(50, 50, 36), 6, "#d3dde7")
    if kind == "reminder":
        return flat(oval(50, 50, 46), PAPER) + put(icons.small_brush(VIOLET), 50, 50, 0.74, about=(50, 50))
    colour, feeling, inside = {"good": (LEAF, "laughing", ""), "ok": (SUN, "happy", ""), "bad": (BERRY, "sad", "")}[
        kind
    ]
    return solid(oval(50, 50, 43), colour, width=6) + put(
        solid(toothfolk.TOOTH["molar"], PAPER, "#d3def5", (-5, -5), 7, inside)
        + face(0, -58, 32, feeling, cheeks=False),
        50,
        82,
        0.66,
    )


def jaw_parts():
    """A jaw from above in six white parts, 380 x 250: left and right, each outer, surface and inner side.

    Together they are plain teeth with one outline.
    """
    tooth = smooth(((-38, -50), (0, -62), (38, -50), (41, -4), (30, 48), (0, 56), (-30, 48), (-41, -4)))
    # They lie over each other a little, so that no seam shows.
    bands = {"outer": box(-60, -80, 120, 62), "surface": box(-60, -24, 120, 46), "inner": box(-60, 16, 120, 64)}
    found = {}
    for side, teeth in (("left", range(0, 5)), ("right", range(5, 10))):
        for part, band in bands.items():
            text = ""
            for i in teeth:
                x, y, turn = coach.place("TOP", i)
                text += put(clipped(band, shape(tooth, "#ffffff", 9)), x, y, turn=turn)
            found[f"statistics/jaw-{side}-{part}"] = picture(380, 250, text, view=(0, -4, 900, 592))
    return found


def pictures():
    found = {
        f"statistics/day-{kind}": picture(100, 100, day(kind)) for kind in ("good", "ok", "bad", "blank", "reminder")
    }
    found["statistics/sun"] = picture(
        100,
        100,
        "".join(
            put(solid(box(44, 2, 12, 22, 6), SUN, width=5), 50, 50, turn=t, about=(50, 50)) for t in range(0, 360, 45)
        )
        + solid(oval(50, 50, 25), SUN, width=6),
    )
    found["statistics/moon"] = picture(
        100,
        100,
        solid("M58 10A42 42 0 1 0 90 66A36 36 0 0 1 58 10z", "#8fa8f0", width=6),
        flat(star(74, 24, 12, 0.4, 4), SUN),
    )
    found |= jaw_parts()
    found["statistics/ball"] = picture(
        200, 200, solid(oval(100, 100, 93), "#ffffff", "#e2e2e2", (-9, -11), 8), flat(oval(66, 58, 24, 15), "#ffffff")
    )
    found["statistics/empty"] = picture(
        360,
        300,
        put(nubo("sleeping", (12, 12), 1, sway=12), 180, 280, 1.1, about=(100, 205))
        + line("M262 90h26l-26 30h26M300 50h18l-18 22h18", 6),
    )

    star_ = solid(star(0, 2, 34), SUN, width=5)
    cup = put(icons.cup(), 0, 0, 0.72, about=(50, 50))
    thumb = solid(
        "M-26 0H-12V32H-26zM-12 2L2 -30Q14 -32 12 -16L9 -4H26Q34 -2 32 8L26 28Q24 33 18 33H-12z", "#ffe0c7", width=5
    )
    up = solid("M0 -34L30 -4H14V12H-14V-4H-30z", LEAF, width=5) + solid(box(-14, 20, 28, 12, 5), LEAF, width=5)
    for name, middle, colour, ribbon in (
        ("high-score", star_, GOLD, LEFT),
        ("winner", cup, VIOLET, SUN),
        ("great", thumb, UP, LEFT),
        ("level-up", up, BERRY, UP),
        ("reward", put(icons.gift(), 0, 0, 0.68, about=(50, 50)), LEAF, VIOLET),
    ):
        found[f"rewards/medal-{name}"] = picture(160, 192, medal(middle, colour, ribbon))
    found["rewards/rays"] = picture(
        800, 800, "".join(put(flat("M0 0L-52 -400H52z", "#ffffff", 0.5), 400, 400, turn=30 * i) for i in range(12))
    )
    found["rewards/burst"] = picture(
        300,
        300,
        "".join(
            flat(star(x, y, r, 0.4, 4), c)
            for (x, y), r, c in zip(
                [*points_on((150, 150), 120, 8), *points_on((150, 150), 72, 6, 10)],
                (24, 15, 22, 13, 24, 16, 20, 14, 13, 17, 12, 16, 14, 12),
                (SUN, LEFT, UP, PAPER, SUN, LEAF, BERRY, PAPER) * 2,
            )
        ),
    )
    for i in range(8):
        lid = max(0, i - 2) / 5
        shine = "".join(flat(oval(130, 100, r), "#fff3b8", round(0.3 * lid, 2)) for r in (98, 74, 48))
        shaken = (0, -4, 4, 0, 0, 0, 0, 0)[i]
        box_ = solid(box(40, 122, 180, 118, 12), BERRY, width=7) + shape(box(112, 122, 36, 118), SUN, 6)
        cover = (
            solid(box(28, 92, 204, 42, 12), BERRY, width=7)
            + shape(box(112, 92, 36, 42), SUN, 6)
            + shape("M130 92Q74 96 76 64Q84 34 130 92Q176 34 184 64Q186 96 130 92z", SUN, 6)
        )
        found[f"rewards/present-{i}"] = picture(
            260,
            250,
            put(
                shine + box_ + put(cover, 40 * lid, -70 * lid, turn=24 * lid, about=(0, 0)),
                130,
                240,
                turn=shaken,
                about=(130, 240),
            ),
        )
        for k, colour in enumerate((LEFT, UP, SUN)):
            found[f"rewards/egg-{k}-{i}"] = picture(260, 290, egg_(i, colour), view=(-48, -86, 260, 290))
    found["rewards/coins-few"] = picture(
        160, 130, "".join(put(icons.coin(), x, y, 0.62) for x, y in ((16, 60), (84, 62), (48, 26)))
    )
    found["rewards/coins-many"] = picture(
        200,
        180,
        "".join(
            put(icons.coin(), x, y, 0.6) for x, y in ((6, 110), (70, 114), (132, 108), (36, 70), (102, 72), (68, 28))
        ),
    )
    found |= pieces()

    for who, name in (("girl", "mia"), ("boy", "leo")):
        for act in ("idle", "right", "wrong"):
            for i in range(8):
                found[f"quiz/{who}-{act}-{i}"] = picture(
                    200, 230, child_quiz(name, act, i), view=(-100, -222, 200, 230)
                )
        head_ = people.bust(people.CHILDREN[name], "happy")
        chosen = people.bust(people.CHILDREN[name], "laughing")
        for state, drawing, colour in (("", head_, "#dfe8f0"), ("-chosen", chosen, SUN)):
            found[f"quiz/{who}{state}"] = picture(
                200,
                200,
                solid(oval(100, 100, 93), colour, width=8),
                clipped("M0 0H200V100A93 93 0 0 1 7 100H0z", drawing),
            )
    for name, feeling, colour in (("bad", "sad", BERRY), ("ok", "calm", SUN), ("good", "laughing", LEAF)):
        found[f"quiz/feedback-{name}"] = picture(
            120, 120, solid(oval(60, 60, 52), colour, width=7), face(60, 54, 44, feeling)
        )
    for i, (feeling, arms, squash) in enumerate(
        (
            ("crying", (5, 5), 0.9),
            ("sad", (12, 12), 0.6),
            ("calm", (30, 30), 0),
            ("laughing", (60, 60), -0.3),
            ("excited", (150, 150), -0.7),
        )
    ):
        found[f"quiz/rating-{i + 1}"] = picture(240, 220, nubo(feeling, arms, squash), view=(-20, 0, 240, 220))
    return found
