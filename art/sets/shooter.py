"""Both shooting games: heroes, enemies, beams, places, and what moves in these. `places.json` says where.

What is white gets its colour in the game.
"""

import json
import math

from cast import animals, heroes, places, rascals
from cast.scenery import Layer, cloud
from colours import INK, ORANGE, PAPER, SUN, UP
from draw import box, fade, flat, light, line, oval, picture, put, shape, solid, star

HERO = (260, 280, (-130, -246, 260, 280))
REACHING = (280, 280, (-140, -246, 280, 280))  # the wand and its glow to the side
ENEMY = (150, 150, (-75, -80, 150, 150))
WAYS = {"idle": None, "up": "up", "down": "down", "side": "side"}
BEAM = (140, 1440)


def soft(radius, steps=9):
    """A white light that fades."""
    return "".join(flat(oval(0, 0, radius * (1 - i / steps)), PAPER, 0.17) for i in range(steps))


def magic_beam(i):
    """Stars that fly up a ray; repeats with its eight pictures."""
    text = flat(box(20, 0, 100, 1440, 50), PAPER, 0.22) + flat(box(38, 0, 64, 1440, 32), PAPER, 0.45) + flat(box(56, 0, 28, 1440, 14), PAPER)
    for k in range(20):
        y = (k * 72 - i * 9) % 1440
        x = 70 + 42 * math.sin(k * 2.1 + i * math.pi / 4)
        text += flat(star(x, y, 17 if k % 3 else 25, 0.42, 4), PAPER)
    return text


def world_beam(i):
    """A jet of foam."""
    text = flat(box(26, 0, 88, 1440, 44), PAPER, 0.35)
    for k in range(40):
        y = (k * 36 - i * 4.5) % 1440
        x = 70 + 30 * math.sin(k * 2.7)
        r = (22, 15, 27, 18)[k % 4]
        text += flat(oval(x, y, r), PAPER, 0.85) + line(oval(x, y, r), 3, "#b9d6e8")
    return text


def shock(i):
    """Lightning and stars round somebody who is stunned."""
    text = ""
    for k in range(3):
        a = 2 * math.pi * (k / 3 + i / 24)
        points = [(r * math.cos(a + s), r * math.sin(a + s) * 0.9) for r, s in ((52, 0.0), (60, 0.3), (50, 0.42), (62, 0.8))]
        d = "M" + "L".join(f"{x:.0f} {y:.0f}" for x, y in points)
        text += line(d, 12) + line(d, 6, PAPER)
    return text


def fairy_stars(i):
    return "".join(
        put(solid(star(0, 0, 10), SUN, width=3.5), 44 * math.cos(a), -50 + 11 * math.sin(a))
        for a in (2 * math.pi * (k / 3 + i / 24) for k in range(3))
    )


def arrow(colour):
    """Points up."""
    return solid("M-7 -33Q0 -40 7 -33L36 2Q40 12 28 12H14V30Q14 36 8 36H-8Q-14 36 -14 30V12H-28Q-40 12 -36 2L-7 -33z", colour, None, (-3, -4))


def bat(i):
    flap = 16 * math.sin(2 * math.pi * i / 8)
    wing = f"M0 -4Q22 {-30 - flap} 54 {-18 - flap}Q46 {-4 - flap * 0.4} 48 8Q34 -2 26 10Q14 2 0 14z"
    body = "#7a6bb8"
    return shape(wing, body, 4) + put(shape(wing, body, 4), flip=True) + solid(oval(0, 0, 15, 17), body, width=4) + flat(oval(-5, -3, 3.4), INK) + flat(oval(5, -3, 3.4), INK) + line("M-5 6q5 4 10 0", 2.5)


def bird(i):
    flap = 14 * math.sin(2 * math.pi * i / 8)
    return (
        solid("M-38 -4L-56 -14L-54 6z", UP, width=4)
        + solid("M-40 0Q-20 -24 8 -20Q30 -18 32 0Q26 18 -4 18Q-30 18 -40 0z", UP, None, (-3, -4))
        + solid("M30 -6L48 0L30 6z", ORANGE, width=4)
        + flat(oval(18, -6, 4), INK)
        + solid(f"M-12 -6Q{-22} {-34 - flap} {-36} {-36 - flap}Q{-30} -6 4 2z", light(UP, 0.4), width=4)
    )


def eyes(i):
    """Somebody in a bush."""
    return "".join(shape(oval(x, 0, 19, 22), "#fff6a8", 5) + flat(oval(x + 4, 3, 8, 11), INK) for x in (-24, 24))


def pictures():
    found = {}

    def frames(name, count, draw, page):
        width, height, view = page
        for i in range(count):
            found[f"{name}{i}"] = picture(width, height, draw(i), view=view)

    for name in heroes.HEROES:
        for way, shot in WAYS.items():
            count = 12 if shot is None else 8
            page = REACHING if shot == "side" else HERO
            frames(f"{name}/{way}/", count, lambda i: heroes.hero(name, shot, i / count), page)
            frames(f"{name}/hurt-{way}/", 6, lambda i: heroes.hurt(name, i / 6, shot), HERO)
        frames(f"{name}/winner/", 16, lambda i: heroes.winning(name, i / 16), HERO)
    for kind, folder in (("imp", "magic"), ("tinker", "world"), ("pirate", "world-2")):
        for view, way in (("front", "up"), ("back", "down"), ("side", "side")):
            frames(f"{folder}/{way}-", 8, lambda i: rascals.rascal(kind, view, i / 8), ENEMY)
            frames(f"{folder}/hurt-{way}-", 8, lambda i: rascals.hit(kind, view, i / 8), ENEMY)
        if kind == "imp":
            frames(f"{folder}/gone-", 12, lambda i: rascals.spellbound("front", i), ENEMY)
        else:
            frames(f"{folder}/gone-", 16, lambda i: rascals.washed(kind, "front", i) if i < 8 else rascals.floats_off(kind, i - 8), ENEMY)
    for folder, beam in (("magic", magic_beam), ("world", world_beam)):
        frames(f"{folder}/beam/", 8, beam, (*BEAM, None))

    for i in range(8):
        found[f"shooter-shock/shock-{i}"] = picture(150, 150, shock(i), view=(-75, -75, 150, 150))
        found[f"shooter-shock/stars-{i}"] = picture(150, 150, fairy_stars(i), view=(-75, -75, 150, 150))
        found[f"shooter/bat-{i}"] = picture(120, 120, bat(i), view=(-60, -66, 120, 120))
        found[f"shooter/bird-{i}"] = picture(120, 120, bird(i), view=(-60, -66, 120, 120))

    def thing(name, drawing, width, height=None):
        height = height or width
        found[f"shooter/{name}"] = picture(width, height, drawing, view=(-width / 2, -height / 2, width, height))

    thing("arrow", arrow(SUN), 90)
    thing("arrow-off", fade(arrow("#8fa0b4"), 0.35), 90)
    thing("glow", soft(100), 200)
    thing("spark", soft(34, 5) + flat(star(0, 0, 34, 0.3, 4), PAPER), 80)
    thing("puff", "".join(flat(oval(x, y, r), PAPER, 0.55) for x, y, r in ((-26, 10, 28), (8, -12, 36), (34, 14, 26), (4, 24, 30))), 140)
    thing("ring", line(oval(0, 0, 44), 7, PAPER), 110)
    thing("flake", flat(oval(0, 0, 9), PAPER), 24)
    thing("eyes", eyes(0), 110, 70)
    thing("cloud", cloud(Layer(), 0, 26, 150), 190, 130)
    thing("sails", places.distant(places.sails(), "#e8f7dc", 0.28), 230)
    thing("gear", places.distant(put(places.gear(), 0, 52), "#f0ecfc", 0.24), 120)
    thing("owl", put(animals.owl(), 0, 56), 150, 150)
    thing("comet", flat("M40 0L-64 -12Q-40 0 -64 12z", PAPER, 0.5) + solid(star(44, 0, 22), SUN, width=4), 140, 70)

    life = {}
    for folder, themes in (("magic", places.MAGIC), ("world", places.WORLD)):
        for name in themes:
            drawing, life[f"{folder}-places/{name}/place"] = places.place(name, themes, folder == "magic")
            found[f"{folder}-places/{name}/place"] = picture(places.WIDTH, places.HEIGHT, drawing)
    rows = ",\n".join(f'  "{name}": [\n' + ",\n".join(f"    {json.dumps(entry)}" for entry in entries) + "\n  ]" for name, entries in life.items())
    found["shooter/places.json"] = "{\n" + rows + "\n}\n"
    return found
