"""How dancers move: for each move the poses on its beats, between which they swing.

A limb has the angles of its upper and lower half: 0 hangs down, 90 points outwards, 180 up. `x` is
a step to the dancer's own side of the picture, `jump` how far the feet are off the ground, `turn` a
lean to the left, `flip` a turn around the middle of the body, `spin` one around its own length. `reach` stretches the arms, which are too short to be seen
above such a large head.
Sideways moves go to the left of the picture; the game mirrors them.
"""

import math

PICTURES = 8  # for each beat
HIP, HALF_LEG, FOOT = 52, 25, 2
MIDDLE = 86
HAIR = 24


def both(upper, lower):
    return (-upper, -lower), (upper, lower)


STAND = {
    "arms": both(25, 10), "legs": both(4, 0), "reach": 1,
    "head": 0, "turn": 0, "x": 0, "jump": 0, "flip": 0, "spin": 0,
}  # fmt: skip
SQUAT = both(68, -32)
DEEP = both(84, -52)
WIDE = both(32, 14)


def pose(**parts):
    return STAND | parts


def mirrored(one):
    def swapped(limbs):
        (a, b), (c, d) = limbs
        return (-c, -d), (-a, -b)

    turned = {part: -one[part] for part in ("head", "turn", "x", "flip", "spin")}
    return one | turned | {"arms": swapped(one["arms"]), "legs": swapped(one["legs"])}


def alternately(*poses):
    """The poses, and then the same to the other side."""
    return [*poses, *map(mirrored, poses)]


def up_moves():
    def high(arms, reach=1.8, **parts):
        return pose(arms=arms, reach=reach, **parts)

    return [
        # Both arms sway like trees.
        alternately(
            high(((-122, -140), (168, 192)), head=8, turn=6, x=-4, legs=both(12, 2)),
            high(both(146, 166), legs=both(30, -18)),
        ),
        # Lifting the roof.
        [
            high(both(100, 176), 1.3, legs=both(40, -26)),
            high(both(150, 166), 2, legs=both(5, 2), jump=6),
        ],
        # Jumping with arms like a Y.
        [
            high(both(112, 130), 1.4, legs=both(42, -28), head=4),
            high(both(140, 142), 1.9, legs=WIDE, jump=24),
            high(both(112, 130), 1.4, legs=both(42, -28), head=-4),
            high(both(140, 142), 1.9, legs=WIDE, jump=24),
        ],
        # Clapping overhead.
        alternately(
            high(both(118, 140), legs=both(20, -6), x=-5, turn=4),
            high(both(142, 214), 2.3, legs=both(8, 0), jump=6, head=6),
        ),
        # One fist after the other to the sky.
        alternately(
            high(((-158, -164), (104, 190)), 2, head=6, turn=4, x=-4, legs=((-6, 0), (30, -22))),
            high(both(116, 182), 1.6, legs=both(26, -16)),
        ),
        # A lasso of both hands.
        [
            high(((-126, -130), (146, 218)), 2, legs=both(18, -6), x=-6, turn=5),
            high(both(150, 172), 1.9, legs=both(34, -22)),
            high(((-146, -218), (126, 130)), 2, legs=both(18, -6), x=6, turn=-5),
            high(both(140, 160), 2, legs=both(6, 2), jump=10),
        ],
    ]


def down_moves():
    on_knees = both(38, 20)
    return [
        # Sitting down with the hands on the knees.
        [pose(arms=on_knees, legs=SQUAT, head=5), pose(arms=both(48, 8), legs=DEEP, head=-5)],
        # Kicking legs out of a deep squat.
        alternately(
            pose(arms=both(62, -60), legs=((-78, -66), (84, -52)), turn=-4, jump=2),
            pose(arms=both(62, -60), legs=DEEP, jump=4),
        ),
        # Drumming on the floor.
        alternately(
            pose(arms=((-8, -4), (52, 96)), legs=DEEP, turn=8, head=6),
            pose(arms=both(40, 60), legs=SQUAT),
        ),
        # Knees that open and close.
        [pose(arms=both(46, -34), legs=both(80, -44), head=4), pose(arms=both(30, 52), legs=both(22, -64), head=-4)],
        # Twisting down to the ground.
        alternately(
            pose(arms=((-56, 24), (18, 70)), legs=((-84, -30), (40, -60)), x=-5, turn=5, head=6),
            pose(arms=both(36, 30), legs=SQUAT),
        ),
        # Hopping like a frog.
        [
            pose(arms=both(16, 4), legs=DEEP),
            pose(arms=both(34, 12), legs=both(78, -40), jump=16, x=-7),
            pose(arms=both(16, 4), legs=DEEP),
            pose(arms=both(34, 12), legs=both(78, -40), jump=16, x=7),
        ],
    ]


def side_moves():
    """Everything goes to one side, so that a glance tells which."""

    def there(arms, legs, **parts):
        return pose(arms=arms, legs=legs, **({"reach": 1.4, "x": -60, "turn": 8, "head": -4} | parts))

    def back(arms, legs=both(16, -8), **parts):
        return pose(arms=arms, legs=legs, **({"reach": 1.2, "x": -14, "turn": 2} | parts))

    hip = (58, -52)
    return [
        # A step, and both arms show the way.
        [there(((-92, -90), (-62, -86)), ((-38, -28), (10, 4))), back(((-52, -96), (-20, -70)))],
        # Skating, with both arms ahead.
        [
            there(((-104, -92), (-70, -84)), ((-58, 10), (44, 42)), turn=12, jump=-2),
            back(((-60, -70), (-24, -60)), ((-26, -6), (8, -20)), turn=6),
        ],
        # A kick below the arm that points.
        [there(((-100, -94), hip), ((-76, -78), (4, 0)), turn=-6), back(((-60, -110), hip), ((-30, 14), (16, -10)))],
        # Waving somebody along.
        [there(((-98, -100), hip), ((-34, -18), (14, 0))), back(((-72, -150), hip), ((-20, 4), (24, -16)))],
        # Reaching far out, first low and then high.
        [
            there(((-70, -82), (-40, -78)), ((-50, -34), (22, 12)), turn=12, head=-8),
            back(((-112, -116), (-84, -108)), both(10, 2), x=-30, jump=8),
        ],
        # Galloping.
        [
            there(((-88, -84), (-34, -92)), ((-50, -40), (24, 16)), turn=6),
            back(((-70, -100), (-30, -80)), ((-14, 6), (6, -10)), turn=3, jump=14),
        ],
    ]


CROUCH = pose(arms=both(40, -10), legs=both(54, -30))
STAR = pose(arms=both(132, 136), legs=both(46, 44), reach=1.6)
POSE = pose(arms=((-146, -148), (62, -52)), reach=1.4, legs=((-12, -4), (28, 12)), head=8, turn=4)


def super_moves():
    """Each is grander than the one before; the last entry of a step is its time in beats, of 2.4."""

    def jump(height, **parts):
        return STAR | {"jump": height} | parts

    tuck = {"arms": both(50, -40), "legs": both(60, -70)}
    return [
        # A star that jumps.
        [(CROUCH, 0.4), (jump(52), 0.5), (CROUCH, 0.5), (jump(40), 0.4), (POSE, 0.6)],
        # Round and round on the toes.
        [(CROUCH | {"spin": -30}, 0.4), (pose(arms=both(160, 196), spin=360, jump=4), 0.8),
         (pose(arms=both(80, 110), spin=720, jump=4), 0.7), (POSE | {"spin": 720}, 0.5)],
        # The guitar in the air.
        [(pose(arms=((-84, -110), (34, -60)), legs=both(40, -10), head=12, turn=6), 0.4),
         (pose(arms=((-84, -110), (14, -96)), legs=both(30, -10), head=-12, turn=8, jump=16), 0.35),
         (pose(arms=((-84, -110), (40, -50)), legs=both(46, -10), head=12, turn=6), 0.35),
         (pose(arms=((-90, -112), (20, -90)), legs=((-64, -60), (50, -30)), turn=-10, jump=46), 0.5),
         (pose(arms=((-84, -110), (150, 160)), legs=both(34, 4), turn=6), 0.8)],
        # A wave through both arms, and a leap.
        [(pose(arms=((-90, -130), (90, 60)), turn=-6), 0.35), (pose(arms=((-90, -60), (90, 130)), turn=6), 0.35),
         (pose(arms=((-90, -130), (90, 60)), turn=-6), 0.35), (CROUCH, 0.3), (jump(60, arms=both(172, 178)), 0.45),
         (POSE, 0.6)],
        # Splits in the air.
        [(CROUCH, 0.35), (pose(arms=both(92, 94), legs=both(88, 90), jump=74), 0.5), (CROUCH, 0.45),
         (pose(arms=both(150, 160), legs=both(88, 90), jump=66), 0.45), (POSE, 0.65)],
        # A cartwheel to one side and back.
        [(pose(arms=both(150, 160), legs=WIDE, x=-20), 0.35),
         (pose(arms=both(160, 168), legs=both(44, 44), flip=-180, x=10, jump=10), 0.45),
         (pose(arms=both(150, 160), legs=WIDE, flip=-360, x=40), 0.45),
         (pose(arms=both(160, 168), legs=both(44, 44), flip=-180, x=10, jump=10), 0.45), (POSE, 0.7)],
        # A screw in the air.
        [(CROUCH | {"spin": -40}, 0.4), (pose(arms=both(166, 186), legs=both(2, 0), spin=540, jump=92), 0.75),
         (CROUCH | {"spin": 1080}, 0.55), (POSE | {"spin": 1080}, 0.7)],
        # Backwards through the air.
        [(CROUCH, 0.4), (pose(**tuck, flip=190, jump=96), 0.55), (CROUCH | {"flip": 360}, 0.5),
         (jump(34, flip=360), 0.35), (POSE | {"flip": 360}, 0.6)],
        # Spinning on the head.
        [(pose(arms=both(120, 150), legs=both(40, -20), flip=-60, x=-6), 0.35),
         (pose(arms=both(118, 176), legs=both(60, 64), flip=-180, spin=180), 0.35),
         (pose(arms=both(118, 176), legs=both(30, -60), flip=-180, spin=900), 0.8),
         (CROUCH | {"flip": -360, "spin": 1080}, 0.45), (POSE | {"flip": -360, "spin": 1080}, 0.45)],
        # Two somersaults, one to each side.
        [(CROUCH, 0.3), (pose(**tuck, flip=-180, x=24, jump=88), 0.4), (CROUCH | {"flip": -360, "x": 30}, 0.35),
         (pose(**tuck, flip=-180, x=0, jump=96), 0.45), (CROUCH | {"x": -10}, 0.35), (POSE, 0.55)],
        # A double somersault that ends in splits.
        [(CROUCH, 0.35), (pose(**tuck, flip=360, jump=104), 0.65), (pose(**tuck, flip=700, jump=40), 0.4),
         (pose(arms=both(140, 146), legs=both(86, 88), flip=720), 0.4),
         (jump(40, flip=720), 0.3), (POSE | {"flip": 720}, 0.3)],
        # Everything at once.
        [(CROUCH | {"spin": -60}, 0.3), (pose(arms=both(168, 188), spin=720, jump=112), 0.55),
         (pose(**tuck, spin=720, flip=-400, jump=92), 0.45), (CROUCH | {"spin": 720, "flip": -720}, 0.35),
         (jump(84, spin=720, flip=-720), 0.4), (POSE | {"spin": 720, "flip": -720}, 0.35)],
    ]  # fmt: skip


def between(one, other, share):
    def mix(a, b):
        return tuple(map(mix, a, b)) if isinstance(a, tuple) else a + (b - a) * share

    return {part: mix(one[part], other[part]) for part in one}


def eased(share):
    return (1 - math.cos(math.pi * share)) / 2


def upwards(one):
    """For the game: y points up, turns go to the left, and the feet stand on the ground."""
    legs = one["legs"]
    reach = max(HALF_LEG * sum(math.cos(math.radians(angle)) for angle in leg) for leg in legs)
    lift = one["jump"] + reach - (HIP - FOOT)
    flip = math.radians(one["flip"])
    # Around the middle of the body, which a somersault lifts by itself; hair needs more room than feet.
    x = one["x"] + MIDDLE * math.sin(flip)
    lift += (MIDDLE + HAIR / 2) * (1 - math.cos(flip))
    return {
        "arms": [[round(angle) for angle in limb] for limb in one["arms"]],
        "legs": [[round(angle) for angle in limb] for limb in legs],
        "reach": round(one["reach"], 2),
        "head": round(one["head"]),
        "turn": round(one["turn"] + one["flip"]),
        "lift": round(lift),
        "shift": round(x),
        "spin": round(one["spin"]),
    }


def swinging(poses):
    """From beat to beat and round again; the game begins anywhere."""
    found = []
    for i, one in enumerate(poses):
        following = poses[(i + 1) % len(poses)]
        found += [upwards(between(one, following, eased(k / PICTURES))) for k in range(PICTURES)]
    return found


def performed(steps):
    """Once, from standing: 24 pictures in 1.5 seconds."""
    total = sum(length for _, length in steps)
    found = []
    for k in range(25):
        time, before, i = k / 24 * total, STAND, 0
        while i < len(steps) - 1 and time > steps[i][1]:
            time -= steps[i][1]
            before, i = steps[i][0], i + 1
        found.append(upwards(between(before, steps[i][0], eased(min(1, time / steps[i][1])))))
    return found


def resting():
    return swinging([pose(arms=both(27, 12), legs=both(8, -4)), pose(arms=both(22, 10), jump=0, head=2)])


def greeting():
    wave = [pose(arms=((-25, -10), (118, angle)), head=head, reach=1.4) for angle, head in ((150, -6), (196, 4)) * 2]
    return performed([(one, 0.5) for one in wave] + [(STAND, 0.5)])


def moves():
    """By name: how many pictures a second, and the pictures."""
    beat = 96 / 60 * PICTURES
    found = {"CharacterIdle": (beat, resting()), "CharacterWave": (16, greeting())}
    for kind, made in (("Up", up_moves()), ("Down", down_moves()), ("Side", side_moves())):
        found |= {f"{kind}_{i}": (beat, swinging(poses)) for i, poses in enumerate(made)}
    return found | {f"Super_{i}": (16, performed(steps)) for i, steps in enumerate(super_moves())}
