"""A child in parts, for games that give it a look of its own and move it.

All parts are white where the game colours them. The figure stands on (0, 0), y up.
`places.json` says where each part's middle belongs, where limbs begin (left and right), and
how long their upper and lower halves and how thick they are. `moves.json` says how it moves:
how many pictures a second, and for each picture the angles of upper and lower limbs (0 hangs
down, 90 points to the right), the turn of the head and of the whole to the left, and how far
it is off the ground.
"""

import math

from cast import people
from cast.behind import hair_outline, strands
from cast.face import mouth
from cast.people import BACK, FRONT, FRONTS, SKULL
from cast.toothfolk import TOOTH
from colours import CHEEK, INK, LEFT, PAPER, SUN, UP
from draw import box, flat, line, oval, picture, points_on, polygon, put, solid, star, table

BOYS = ("curls", "tousled", "fro", "long", "mullet", "short", "spikes", "mohawk")
GIRLS = ("big", "bob", "buns", "cloud", "fro", "long", "braids", "ponytail")
# What lies behind the head is all of it.
WHOLE = ("big", "bob", "cloud", "fro", "long", "mullet")
STRIP = "M-10 -58H10Q14 -20 8 20H-8Q-14 -20 -10 -58z"
WHITE = "#ffffff"
SHADE = "#dcdcdc"
HEAD = -126


def white(d, width=5, inside=""):
    return solid(d, WHITE, SHADE, (-4, -5), width, inside)


def logos():
    """Shirt badges; 1 is worn in front, 8 on the back."""
    star_ = solid(star(0, 2, 17), SUN, width=4)
    ball = solid(oval(0, 0, 15), PAPER, width=4) + flat(polygon(points_on((0, 0), 6, 5)), INK)
    bolt = solid("M4 -18L-12 4H-2L-4 18L12 -5H3z", SUN, width=4)
    tooth = put(solid(TOOTH["molar"], PAPER, width=9), 0, 15, 0.32)
    heart = put(
        solid("M0 38Q-44 8 -40 -16Q-36 -36 -18 -36Q-6 -36 0 -24Q6 -36 18 -36Q36 -36 40 -16Q44 8 0 38z", LEFT, width=9),
        0,
        0,
        0.42,
    )
    drop = solid("M0 -18Q15 2 12 10Q0 22 -12 10Q-15 2 0 -18z", UP, width=4)
    crown = put(solid("M-22 14L-26 -12L-12 0L0 -18L12 0L26 -12L22 14z", SUN, width=6), 0, 0, 0.7)
    rocket = put(solid("M0 -40Q22 -14 14 26H-14Q-22 -14 0 -40z", LEFT, width=8), 0, 4, 0.45)
    seven = line("M-10 -15H10L-2 16", 12) + line("M-10 -15H10L-2 16", 6, PAPER)
    return [tooth, star_, ball, bolt, heart, drop, crown, rocket, seven]


def moves():
    """States by the names that games call."""

    def wave(f):
        return [f(2 * math.pi * i / 8) for i in range(8)]

    def pose(arms, legs=((-4, 0), (4, 0)), tilt=0, lean=0, lift=0):
        return {"arms": arms, "legs": legs, "tilt": tilt, "lean": lean, "lift": lift}

    sin, cos = math.sin, math.cos
    idle = wave(lambda a: pose(((-25 - 4 * sin(a), -10), (25 + 4 * sin(a), 10)), lift=1.5 * sin(a)))
    bounce = wave(
        lambda a: pose(
            ((-50 - 20 * sin(a), -130), (50 + 20 * sin(a), 130)),
            ((-14, 8 + 10 * cos(a)), (14, -8 - 10 * cos(a))),
            3 * sin(a),
            0,
            -6 * abs(sin(a)),
        )
    )
    hands = wave(
        lambda a: pose(
            ((-125, -150 - 22 * sin(a)), (125, 150 - 22 * sin(a))),
            ((-10 - 8 * sin(a), 0), (10 - 8 * sin(a), 0)),
            8 * sin(a),
            4 * sin(a),
            -5 * abs(cos(a)),
        )
    )
    twist = wave(
        lambda a: pose(
            ((-70, -70 - 60 * sin(a)), (70, 70 - 60 * sin(a))),
            ((-12, 20 * sin(a)), (12, 20 * sin(a))),
            -8 * sin(a),
            0,
            -4 * abs(sin(a)),
        )
    )

    # The shot: run up, swing back, kick, follow through.
    kick = [
        pose(((-25, -10), (25, 10))),
        pose(((-40, -60), (30, 60)), ((-20, -20), (18, -30)), lean=6),
        pose(((30, 60), (-40, -20)), ((22, 0), (-34, -80)), lean=10, lift=-3),
        pose(((60, 80), (-60, -40)), ((10, 0), (-58, -112)), lean=12, lift=-5),
        pose(((-30, -20), (50, 80)), ((4, 0), (10, -20)), lean=2),
        pose(((-80, -70), (80, 100)), ((-4, 0), (74, 80)), lean=-10, lift=-4),
        pose(((-90, -80), (95, 110)), ((-6, 0), (88, 84)), lean=-12, lift=-6),
        pose(((-50, -30), (50, 40)), ((-4, 0), (30, 20)), lean=-4),
    ]

    def dive(side):
        """Crouch, leap to the side with both arms, land."""
        found = []
        for crouch, turn, lift, reach in (
            (0.3, 0, 0, 0.2),
            (1, -4, 6, 0.1),
            (0.6, 18, -12, 0.7),
            (0, 42, -34, 1),
            (0, 62, -44, 1),
            (0, 74, -36, 1),
            (0, 84, -16, 1),
            (0.2, 88, -6, 0.9),
        ):
            arms = ((-25 - 90 * reach, -20 - 135 * reach), (25 + 90 * reach, 20 + 135 * reach))
            legs = ((-8 - 30 * crouch, 26 * crouch - 4), (8 + 30 * crouch, 4 - 26 * crouch))
            found.append(pose(arms, legs, 0, side * turn, lift))
        return found

    walk = [
        dict(pose(step["arms"], step["legs"], step["tilt"], step["lean"], step["lift"]))
        for step in (people.walk(i / 8) for i in range(8))
    ]
    return {
        "CharacterIdle": (8, idle), "CharacterIdle_1": (10, bounce), "CharacterWalk": (12, walk),
        "CharacterDance_2": (12, twist), "CharacterDance_4": (12, hands), "CharacterDance_6": (10, kick),
        "GoalKeeper_Jump_Left": (10, dive(-1)), "GoalKeeper_Jump_Right": (10, dive(1)),
    }  # fmt: skip


def upwards(pose):
    """For a program in which y points up and turns go to the left."""
    limbs = {part: [[round(angle) for angle in limb] for limb in pose[part]] for part in ("arms", "legs")}
    return limbs | {"head": round(-pose["tilt"]), "turn": round(-pose["lean"]), "lift": round(-pose["lift"])}


def pictures():
    found = {}
    places = {
        "head": [0, -HEAD],
        "hair": [0, -HEAD],
        "neck": [0, 92],
        "torso": [0, 70],
        "logo": [0, 72],
        "shadow": [0, 0],
        "arms": [[-18, 84], [18, 84]],
        "legs": [[-11, 52], [11, 52]],
        "arm": [24, 24, 12],
        "leg": [25, 25, 15],
    }

    def part(name, drawing, width, height=None):
        height = height or width
        found[f"figure/{name}"] = picture(width, height, drawing, view=(-width / 2, -height / 2, width, height))

    ears = white(oval(-39, 2, 8, 10)) + white(oval(39, 2, 8, 10))
    part("head", ears + white(SKULL), 180)
    part("eyes", flat(oval(-17.5, 2, 5.4, 6.4), WHITE) + flat(oval(17.5, 2, 5.4, 6.4), WHITE), 180)
    lids = flat(oval(-17.5, 2, 7, 9), WHITE) + flat(oval(17.5, 2, 7, 9), WHITE)
    part("blink", lids + line("M-23 2q5.5 7 11 0M12 2q5.5 7 11 0", 4.5), 180)
    shine = flat(oval(-16, 0, 1.9), PAPER) + flat(oval(19, 0, 1.9), PAPER)
    cheeks = flat(oval(-25, 13, 5.5, 4.2), CHEEK) + flat(oval(25, 13, 5.5, 4.2), CHEEK)
    smile = line("M-8 11q8 9 16 0", 3.6)
    part("face-girl", shine + cheeks + smile, 180)
    part("face-boy", shine + cheeks + mouth("laugh", 0, 11, 9), 180)
    for who, styles in (("girl", GIRLS), ("boy", BOYS)):
        for i, style in enumerate(styles):
            # Behind the face, and all of the head for whoever turns away.
            tail = white(BACK[style]) if style in BACK and style not in WHOLE else ""
            outline = BACK[style] if style in WHOLE else STRIP if style == "mohawk" else hair_outline(style)
            cover = white(outline, inside=strands("#a8a8a8"))
            part(f"hair-{who}-{i}", tail + cover, 180)
            part(f"fringe-{who}-{i}", white(FRONT[FRONTS.get(style, style)]), 180)
    part("neck", white(box(-9, -8, 18, 20, 6)), 40)
    # Below a head that is seen alone; they fit into a circle.
    part("shoulders", white("M-41 57Q-38 43 -14 42Q0 50 14 42Q38 43 41 57Q22 71 0 71Q-22 71 -41 57z"), 180)
    part("torso", white("M-21 -10Q-18 -26 0 -26Q18 -26 21 -10L23 22Q0 30 -23 22z"), 70)
    part("hand", white(oval(0, 0, 8), 4), 30)
    part("foot", white("M-9 -9H6Q20 -8 21 7Q21 10 17 10H-9Q-13 0 -9 -9z", 4.5), 56)
    fading = (
        '<radialGradient id="light"><stop stop-color="#ffffff"/>'
        '<stop offset="1" stop-color="#ffffff" stop-opacity="0"/></radialGradient>'
    )
    part("glow", fading + f'<path d="{oval(0, 0, 100)}" fill="url(#light)" stroke="none"/>', 200)
    part("shadow", flat(oval(0, 0, 42, 8), INK, 0.16), 100, 24)
    for i, logo in enumerate(logos()):
        part(f"logo-{i}", logo, 50)
    found["figure/places.json"] = table(places)
    found["figure/moves.json"] = table(
        {
            name: {"speed": speed, "pictures": [upwards(pose) for pose in poses]}
            for name, (speed, poses) in moves().items()
        }
    )
    return found
