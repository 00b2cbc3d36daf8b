"""The enemies of the two shooting games: bacteria on two short legs, dressed up and full of themselves.

They are about 100 high around (0, 0). `view` is "front", "back" or "side", which looks to the left.
"""

import math

from cast.face import face
from cast.toothfolk import bubble
from colours import BERRY, LEAF, PAPER, SUN, UP
from draw import box, dark, fade, flat, light, line, mix, oval, points_on, put, shape, smooth, solid, star, tube

# What each is made of: body, second colour.
KINDS = {"imp": ("#9be36a", "#7a57c9"), "tinker": ("#ff9d5c", "#3d7fd6"), "pirate": ("#d77be0", "#3fb8a8")}

BODY = {
    "imp": [(0, -38), (28, -26), (36, 4), (24, 28), (0, 33), (-24, 28), (-36, 4), (-28, -26)],
    "tinker": [(-26, -30), (0, -35), (26, -30), (34, -4), (31, 24), (0, 32), (-31, 24), (-34, -4)],
    "pirate": [(-4, -38), (24, -26), (38, 4), (26, 29), (0, 33), (-26, 29), (-38, 4), (-26, -24)],
}


def headgear(kind, wave, back):
    second = KINDS[kind][1]
    if kind == "imp":  # a nightcap with a moon at its end
        tip = (34 + 4 * wave, -44 - 3 * wave)
        return (
            solid(f"M-28 -26C-26 -56 0 -66 {tip[0] - 6} {tip[1] - 8}L{tip[0]} {tip[1] + 4}Q14 -46 28 -26z", second, None, (-4, -3))
            + solid(box(-32, -33, 64, 13, 6.5), PAPER, None, (-2, -3))
            + solid(star(*tip, 11), SUN, width=4)
        )
    if kind == "tinker":  # a helmet with a propeller
        spin = 20 * math.cos(math.pi * wave)
        return (
            line("M0 -48V-60", 9)
            + solid(f"M0 -60Q{spin} -70 {1.5 * spin} -60Q{spin} -52 0 -60Q{-spin} -70 {-1.5 * spin} -60Q{-spin} -52 0 -60z", SUN, width=4)
            + solid("M-31 -24C-32 -54 32 -54 31 -24Q0 -34 -31 -24z", second, None, (-4, -3))
            + line("M-36 -24Q0 -36 36 -24", 12)
            + line("M-36 -24Q0 -36 36 -24", 4, light(second, 0.4))
        )
    knot = solid("M28 -30L48 -40L42 -26L50 -16z", second, width=4) if not back else ""
    return knot + solid(
        "M-33 -20C-34 -50 34 -50 33 -20Q0 -32 -33 -20z",
        second,
        None,
        (-4, -3),
        inside="".join(flat(oval(x, y, 4), PAPER) for x, y in ((-18, -34), (0, -40), (18, -34), (-8, -28), (10, -28))),
    )


def leg(x, lift, side, colour):
    return put(
        line("M0 0V12", 13) + line("M0 0V12", 5, colour) + solid(oval(-3 if side else 0, 14, 11, 7), dark(colour, 0.3), width=4),
        x,
        26 - lift,
    )


def rascal(kind, view="front", phase=0.0, feeling="cheeky", scared=0.0, bare=False, legs=True):
    """One that waddles; `bare` leaves out what it wears on its head."""
    colour, second = KINDS[kind]
    wave = math.sin(2 * math.pi * phase)
    side = view == "side"
    steps = [max(0, wave) * 9, max(0, -wave) * 9]
    feet = "".join(leg(x, up, side, colour) for x, up in zip((-13, 13), steps)) if legs else ""
    squash = 1 + 0.05 * math.cos(4 * math.pi * phase)
    hands = ""
    for i, x in enumerate((-1, 1)):
        swing = (wave if i else -wave) * 9
        high = -30 if scared else 0
        hands += tube([(x * 28, 4), (x * 46, 6 + swing + high)], 8, colour, 4)
    inside = flat(oval(18, 20, 6), dark(colour, 0.22)) + flat(oval(8, 27, 4), dark(colour, 0.22)) + flat(oval(-20, -10, 6, 4), light(colour, 0.5))
    looks = "" if view == "back" else face(-8 if side else 0, -1, 33, feeling, look=-0.5 if side else 0, cheek=dark(colour, 0.3))
    if view != "back" and feeling == "cheeky":
        looks += flat("M-13 15l3 7l3 -7z" if side else "M-8 15l3 7l3 -7z", PAPER)
    patch = ""
    if view == "back":  # a little flag sewn on: somebody's pride
        patch = solid(box(-11, -6, 22, 18, 4), second, width=3.5) + flat(star(0, 4, 7), SUN)
        inside += flat(oval(0, 24, 4, 6), dark(colour, 0.3))
    body = solid(smooth(BODY[kind]), colour, None, (-4, -5), inside=inside)
    whole = put((hands + body + patch + looks + ("" if bare else headgear(kind, wave, view == "back"))), 0, -2 * abs(wave), (1 / squash, squash))
    return put(feet + whole, turn=5 * wave)


def foam(phase, seed=0):
    """What good brushing leaves on them."""
    text = ""
    for i in range(7):
        a = 2.4 * i + seed + 0.8 * math.sin(2 * math.pi * phase + i)
        r = 24 + 7 * math.sin(3 * i)
        text += bubble(r * 1.1 * math.cos(a), r * math.sin(a), 7 + 4 * math.sin(2 * math.pi * phase + 2 * i))
    return text


def hit(kind, view, phase):
    """It squirms under the foam."""
    shake = 4 * math.sin(4 * math.pi * phase)
    return put(rascal(kind, view, phase, "surprised" if phase < 0.5 else "worried", 1), shake) + foam(phase)


def puff(t, colour=PAPER):
    """A cloud that opens and thins; `t` from 0 to 1."""
    text = ""
    for i, (x, y) in enumerate(points_on((0, 0), 12 + 34 * t, 8, -80)):
        r = (17 if i % 2 else 13) * (1.1 - t * 0.9)
        text += shape(oval(x, y, max(1, r)), mix(colour, PAPER, 0.5 if i % 2 else 0), max(1, 4 * (1 - t)))
    return fade(text, round(min(1, 1.6 - 1.5 * t), 2))


def spellbound(view, step, steps=12):
    """Magic turns it into a flower that bows and goes."""
    t = step / (steps - 1)
    if step < 3:
        return rascal("imp", view, 0.25 * step, "surprised", 1, legs=step < 2) + puff(step / 6, "#ffe9a8")
    grow = min(1, (step - 2) / 4)
    shrink = max(0, (t - 0.75) * 4)
    flower = (
        line("M0 38Q4 16 0 -4", 12)
        + line("M0 38Q4 16 0 -4", 5, LEAF)
        + solid("M2 24Q22 22 26 6Q6 6 2 24z", LEAF, width=4)
        + "".join(solid(oval(x, y, 13), BERRY, width=4) for x, y in points_on((0, -14), 19, 6, -90 + 30 * t))
        + solid(oval(0, -14, 16), SUN, width=4)
        + face(0, -16, 13, "laughing" if step < 9 else "wink")
    )
    sparks = "".join(flat(star(x, y, 7 * (1 - t) + 2, 0.35, 4), SUN) for x, y in points_on((0, 0), 30 + 22 * t, 7, 50 * t))
    scale = max(0.05, grow * (1 + 0.25 * math.sin(math.pi * grow)) * (1 - shrink))
    return put(flower, 0, 38, scale, 10 * math.sin(9 * t), about=(0, 38)) + sparks + (puff(min(1, step / 7), "#ffe9a8") if step < 7 else "")


def washed(kind, view, step, steps=8):
    """It slips on the soap, turns over and is clean."""
    t = step / (steps - 1)
    hop = -14 * math.sin(math.pi * t)
    hat = put(headgear(kind, 1, False), 22 * t, -14 * t, 1 - 0.5 * t, turn=70 * t)
    return put(rascal(kind, view, t, "surprised" if t < 0.6 else "laughing", 1, bare=True), 0, hop, turn=-360 * t if view != "side" else 360 * t) + hat + put(foam(t), 0, hop + 6 * t, 1 + 0.15 * t)


def floats_off(kind, step, steps=8):
    """It leaves in a soap bubble, which bursts."""
    t = step / (steps - 1)
    if t < 0.7:
        inside = put(rascal(kind, "front", t, "laughing", 1, legs=False, bare=True), scale=0.62 - 0.2 * t)
        ball = fade(shape(oval(0, 0, 40), "#dff6ff", 4), 0.4) + line("M-24 -16Q-18 -28 -6 -31", 6, PAPER)
        return put(inside + ball, 5 * math.sin(8 * t), -30 * t, 1 - 0.25 * t)
    burst = (t - 0.7) / 0.3
    return "".join(
        shape(oval(x, y - 24, max(1.2, 7 * (1 - burst))), UP if i % 2 else PAPER, 3)
        for i, (x, y) in enumerate(points_on((0, 0), 26 + 20 * burst, 9, 14))
    )
