"""The brushing coach: two views of the jaws, and what lies on each of their areas.

The arches open towards each other, like a mouth that says "aah", right and left as in a
mirror. "front" shows outer sides and chewing surfaces, "back" inner sides and chewing
surfaces. The lights and stains of an area are cut out; `places.json` says where their
middle belongs, where bacteria sit, and how the brush lies: between which two points its
bristles move, how far it is turned to the left, and whether it is mirrored first. Points are
measured from the middle of the jaws, y up.
"""

import math
import random

from cast import animals, brush
from cast.face import face
from cast.rooms import bathroom
from colours import PLUM, UP
from draw import box, flat, line, oval, picture, points_on, put, shape, smooth, solid, table

WIDTH, HEIGHT = 900, 1080
RX, RY = 296, 318
TEETH = 10
GUM = "#ff9aaa"
SEEN = (0, 0, 60, 260)
# The parts of an arch, by tooth from left to right.
SIDES = {"LEFT": range(0, 3), "CENTRE": range(3, 7), "RIGHT": range(7, 10)}


def place(jaw, i):
    """Middle of a tooth, and the turn that makes its up point out of the mouth."""
    angle = math.radians(180 - 18 * (i + 0.5))
    x, y = WIDTH / 2 + RX * math.cos(angle), RY * math.sin(angle)
    turn = math.degrees(math.atan2(math.cos(angle) / RX, math.sin(angle) / RY))
    return (x, 455 - y, turn) if jaw == "TOP" else (x, 625 + y, 180 - turn)


def broad(i):
    """Back teeth are broad and have a chewing surface."""
    return i not in SIDES["CENTRE"]


def wall(i, outside):
    """The side of a tooth, in its own frame: the chewing edge at y = 0."""
    w = 47 if broad(i) else 43
    if outside:
        return f"M{-w} 6C{-w - 4} -40 {-w + 4} -84 {-w + 18} -88Q0 -98 {w - 18} -88C{w - 4} -84 {w + 4} -40 {w} 6z"
    w -= 5
    return f"M{-w} -6C{-w} 30 {-w + 8} 70 {-w + 16} 76Q0 84 {w - 16} 76C{w - 8} 70 {w} 30 {w} -6z"


def surface(i):
    if not broad(i):
        return box(-42, -16, 84, 32, 15)
    return "M-46 -8C-48 -34 -28 -38 0 -34C28 -38 48 -34 46 -8C48 26 28 36 0 32C-28 36 -48 26 -46 -8z"


def tooth(i, outside):
    side = solid(wall(i, outside), "#ffffff", "#d3def5", (-5, 5) if outside else (-5, -5))
    top = solid(surface(i), "#f6faff", "#dbe5f7", (-4, -4))
    if broad(i):
        top += line("M-20 -4Q0 8 20 -4M0 2V14M-10 -14v4M12 -14v4", 4, "#b9c8e6")
    return side + top


def plate(jaw, offset):
    """The arch, moved outwards by `offset`, and closed across its ends."""
    points = []
    for i in range(-3, 22):
        x, y, turn = place(jaw, max(-0.8, min(9.8, i / 2)))
        a = math.radians(turn)
        points.append((x + offset * math.sin(a), y - offset * math.cos(a)))
    points[0], points[-1] = (*points[0], 0), (*points[-1], 0)
    return smooth(points)


def jaws(view):
    outside = view == "front"
    text = ""
    for jaw in ("TOP", "BOTTOM"):
        text += solid(plate(jaw, 118 if outside else 58), GUM, None, (-8, -8), 7)
        text += flat(plate(jaw, -30 if outside else -104), "#e8657c")
        if jaw == "TOP":
            text += line("M450 235V385M390 255Q372 295 372 355M510 255Q528 295 528 355", 9, "#d24f69")
    y = 55 if outside else 25
    tongue = f"M310 {590 + y}C300 {560 + y} 600 {560 + y} 590 {590 + y}C610 {700 + y} 560 {800 + y} 450 {800 + y}C340 {800 + y} 290 {700 + y} 310 {590 + y}z"
    text += solid(tongue, "#ff8fa0", "#f47288", (-8, -9), 7) + face(450, 680 + y, 84, "happy", cheek="#f2586b")
    for jaw in ("TOP", "BOTTOM"):
        for i in sorted(range(TEETH), key=lambda i: -abs(i - 4.5)):
            x, y, turn = place(jaw, i)
            text += put(tooth(i, outside), x, y, turn=turn)
    return text


def areas():
    """All areas of both views: name, jaw, teeth, and what of them is seen."""
    for view, side in (("front", "OUTER"), ("back", "INNER")):
        for jaw in ("TOP", "BOTTOM"):
            for part, teeth in SIDES.items():
                name = f"{side}_{jaw}_{part}"
                if part == "CENTRE" and side == "OUTER":
                    name += "_Left"  # the app's own name for the whole centre
                yield view, name, jaw, teeth, "wall"
                if part != "CENTRE":
                    yield view, f"SURFACE_{jaw}_{part}", jaw, teeth, "surface"


def file_of(view, name):
    return f"coach/{view}-" + name.replace("CENTRE_Left", "CENTRE").lower().replace("_", "-")


def local(x, y, turn, dx, dy):
    a = math.radians(turn)
    return x + dx * math.cos(a) - dy * math.sin(a), y + dx * math.sin(a) + dy * math.cos(a)


def from_middle(point):
    return [round(point[0] - WIDTH / 2), round(HEIGHT / 2 - point[1])]


def lie(name, kind):
    """On chewing surfaces the bristles look at the teeth and the handle comes out of the mouth's middle."""
    flip = ("LEFT" in name) == ("TOP" in name)
    if kind == "wall":
        return {"turn": 0, "flip": "RIGHT" in name}
    return {"turn": -90 if "RIGHT" in name else 90, "flip": flip}


def pictures():
    found = {f"coach/{view}": picture(WIDTH, HEIGHT, jaws(view)) for view in ("front", "back")}
    found["grounds/coach"] = picture(1440, 1920, bathroom(1440, 1920))
    found["grounds/coach-wide"] = picture(2340, 1080, bathroom(2340, 1080, floor=860))
    places = {"size": [WIDTH, HEIGHT], "front": {}, "back": {}}
    for view, name, jaw, teeth, kind in areas():
        outside = view == "front"
        middle = (-46 if outside else 38) if kind == "wall" else 0
        dice = random.Random(name)
        glow, stains, spots = "", "", []
        for i in teeth:
            x, y, turn = place(jaw, i)
            d = wall(i, outside) if kind == "wall" else surface(i)
            glow += put(shape(d, "#ffffff", 0), x, y, turn=turn)
            for _ in range(2):
                dx, dy = dice.uniform(-20, 20), middle + dice.uniform(-18, 18)
                blob = [(px, py) for px, py in points_on((dx, dy), dice.uniform(9, 15), 6, dice.uniform(0, 60), 0.8)]
                stains += put(flat(smooth(blob), "#ffffff"), x, y, turn=turn)
            spots.append(local(x, y, turn, 0, middle))
        ends = [local(*place(jaw, i), 0, middle) for i in (teeth[0], teeth[-1])]
        xs, ys = [p[0] for p in spots], [p[1] for p in spots]
        cx, cy = (min(xs) + max(xs)) / 2, (min(ys) + max(ys)) / 2
        w, h = max(xs) - min(xs) + 170, max(ys) - min(ys) + 170
        seen = (cx - w / 2, cy - h / 2, w, h)
        path = file_of(view, name)
        found[path] = picture(w, h, glow, view=seen)
        found[path + "-stains"] = picture(w, h, stains, view=seen)
        places[view][name] = {
            "picture": path,
            "at": from_middle((cx, cy)),
            "germs": [from_middle(spot) for spot in spots],
            "brush": [from_middle(end) for end in ends],
            **lie(name, kind),
        }
    found["coach/places.json"] = table(places)

    for kind, family in (("electric", "kestrel"), ("manual", "petrel")):
        found[f"coach/{kind}-surface"] = found[f"coach/{kind}-inner"] = picture(
            120, 520, brush.brush(family, side=True), view=SEEN
        )
        found[f"coach/{kind}-outer"] = picture(120, 520, brush.brush(family, back=True), view=SEEN)
        found[f"coach/{kind}-rest"] = picture(120, 520, brush.brush(family), view=SEEN)

    for view in ("front", "back"):
        found[f"coach/flip-{view}"] = picture(
            120,
            120,
            solid(oval(60, 60, 53), UP if view == "front" else PLUM, width=6),
            put(jaws(view), 60, 60, 0.088, about=(WIDTH / 2, HEIGHT / 2)),
        )
    found["coach/glass"] = picture(
        160,
        240,
        put(brush.brush("gannet", side=True), 92, 8, 0.7, turn=10),
        put(brush.beaker(UP), 0, 40, 2, about=(0, 0)),
    )
    for i, kind in enumerate(animals.SITTING):
        found[f"coach/friend-{i:02}"] = picture(
            150, 150, animals.head(kind, "brushing" if i % 2 else "happy"), view=(-75, -90, 150, 150)
        )
    return found
