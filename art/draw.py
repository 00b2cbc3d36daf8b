"""The pen: turns points and colours into SVG.

Every function returns a piece of SVG as text; pieces are joined and put into a
`picture`. A picture's root carries the round dark outline, so that a shape only says
its fill.
"""

import json
import math
import re

INK = "#042751"
LINE = 5

_ids = iter(range(10**9))


def number(value):
    text = f"{value:.1f}".rstrip("0").rstrip(".")
    return "0" if text in ("-0", "") else text


def numbers(*values):
    text = ""
    for value in map(number, values):
        text += value if not text or value.startswith("-") else " " + value
    return text


def mix(colour, other, share):
    pairs = zip(bytes.fromhex(colour[1:]), bytes.fromhex(other[1:]))
    return "#" + "".join(f"{round(a + (b - a) * share):02x}" for a, b in pairs)


def dark(colour, share=0.16):
    return mix(colour, "#3a2a80", share)


def light(colour, share=0.45):
    return mix(colour, "#ffffff", share)


def points_on(centre, radius, count, start=-90, squash=1):
    """Points on a circle, clockwise from the top."""
    x, y = centre
    for i in range(count):
        angle = math.radians(start + 360 * i / count)
        yield x + radius * math.cos(angle), y + radius * math.sin(angle) * squash


def smooth(points, closed=True):
    """A soft line through points. A point with a third value is a corner."""
    points = list(points)
    count = len(points)

    def at(i):
        return points[i % count] if closed else points[max(0, min(count - 1, i))]

    def handle(i, length):
        if len(at(i)) > 2:
            return 0, 0
        (ax, ay), (bx, by) = at(i - 1)[:2], at(i + 1)[:2]
        size = math.hypot(bx - ax, by - ay) or 1
        return (bx - ax) / size * length, (by - ay) / size * length

    text = "M" + numbers(*points[0][:2])
    for i in range(count if closed else count - 1):
        (ax, ay), (bx, by) = at(i)[:2], at(i + 1)[:2]
        length = math.hypot(bx - ax, by - ay) * 0.37
        (ux, uy), (vx, vy) = handle(i, length), handle(i + 1, length)
        text += "C" + numbers(ax + ux, ay + uy, bx - vx, by - vy, bx, by)
    return text + ("z" if closed else "")


def polygon(points):
    return "M" + "L".join(numbers(*p[:2]) for p in points) + "z"


def box(x, y, width, height, radius=0):
    """A rectangle with round corners."""
    r = min(radius, width / 2, height / 2)
    if not r:
        return f"M{numbers(x, y)}h{number(width)}v{number(height)}h{number(-width)}z"
    w, h = number(width - 2 * r), number(height - 2 * r)
    back_w, back_h = number(2 * r - width), number(2 * r - height)
    a = f"a{numbers(r, r)} 0 0 1 "
    return (
        f"M{numbers(x + r, y)}h{w}{a}{numbers(r, r)}v{h}{a}{numbers(-r, r)}"
        f"h{back_w}{a}{numbers(-r, -r)}v{back_h}{a}{numbers(r, -r)}z"
    )


def oval(x, y, rx, ry=None):
    ry = rx if ry is None else ry
    a = f"a{numbers(rx, ry)} 0 1 1 "
    return f"M{numbers(x - rx, y)}{a}{numbers(2 * rx, 0)}{a}{numbers(-2 * rx, 0)}z"


def star(x, y, radius, inner=0.55, count=5, turn=0):
    points = []
    for i in range(2 * count):
        r = radius if i % 2 == 0 else radius * inner
        angle = math.radians(turn - 90 + 180 * i / count)
        points.append((x + r * math.cos(angle), y + r * math.sin(angle)))
    return polygon(points)


def flat(d, fill, opacity=1):
    """A shape without an outline."""
    faint = f' opacity="{opacity:g}"' if opacity != 1 else ""
    return f'<path d="{d}" fill="{fill}" stroke="none"{faint}/>'


def shape(d, fill, width=LINE):
    """A shape with the outline."""
    thick = f' stroke-width="{number(width)}"' if width != LINE else ""
    return f'<path d="{d}" fill="{fill}"{thick}/>'


def solid(d, fill, shade=None, shift=(-5, -6), width=LINE, inside=""):
    """A shape with volume: its lower right edge lies in the shade. `inside` is drawn on it and cut at its edge."""
    name = f"@{next(_ids)}@"
    thick = f' stroke-width="{number(width)}"' if width != LINE else ""
    return (
        f'<clipPath id="{name}c"><path id="{name}" d="{d}"/></clipPath>'
        f'<g clip-path="url(#{name}c)" stroke="none"><use href="#{name}" fill="{shade or dark(fill)}"/>'
        f'<use href="#{name}" x="{number(shift[0])}" y="{number(shift[1])}" fill="{fill}"/></g>'
        + (f'<g clip-path="url(#{name}c)">{inside}</g>' if inside else "")
        + f'<use href="#{name}"{thick}/>'
    )


def clipped(d, inside):
    name = f"@{next(_ids)}@"
    return f'<clipPath id="{name}"><path d="{d}"/></clipPath><g clip-path="url(#{name})">{inside}</g>'


def line(d, width=LINE, colour=None):
    tint = f' stroke="{colour}"' if colour else ""
    thick = f' stroke-width="{number(width)}"' if width != LINE else ""
    return f'<path d="{d}"{tint}{thick}/>'


def tube(points, width, fill, edge=LINE):
    """An arm, a leg, a pipe: a thick soft line with the outline around it."""
    d = points if isinstance(points, str) else smooth(points, closed=False)
    return line(d, width + 2 * edge * 0.9) + line(d, width, fill)


def put(content, x=0, y=0, scale=1, turn=0, flip=False, about=(0, 0)):
    """Moves a piece; `about` is the point of the piece that comes to lie on (x, y)."""
    steps = []
    if x or y:
        steps.append(f"translate({numbers(x, y)})")
    if turn:
        steps.append(f"rotate({number(turn)})")
    if flip or scale != 1:
        sx, sy = scale if isinstance(scale, tuple) else (scale, scale)
        steps.append(f"scale({-sx if flip else sx:.3g} {sy:.3g})")
    if about != (0, 0):
        steps.append(f"translate({numbers(-about[0], -about[1])})")
    return f'<g transform="{"".join(steps)}">{content}</g>' if steps else content


def fade(content, opacity):
    return f'<g opacity="{opacity:g}">{content}</g>'


def muted(drawing, tint="#8fa0b4"):
    """The same drawing in shades of one pale colour, for what is off or not there yet."""

    def pale(found):
        red, green, blue = bytes.fromhex(found[1])
        grey = (0.3 * red + 0.59 * green + 0.11 * blue) / 255
        return mix(tint, "#ffffff", 0.15 + 0.85 * grey) if found[0] != INK else tint

    return f'<g stroke="{tint}">{re.sub("#([0-9a-f]{6})", pale, drawing)}</g>'


def plain(drawing):
    """The same drawing in white lines, to be coloured by a program."""
    drawn = set()

    def simpler(found):
        shape_ = found[0]
        path = re.search(r' d="([^"]*)"', shape_)
        stroke = re.search(r' stroke="([^"]*)"', shape_)
        if stroke and stroke[1] == "none":
            keeps = path and "opacity" not in shape_
            return re.sub(r'fill="#\w+"', 'fill="#ffffff"', shape_) if keeps else ""
        if stroke and path and path[1] in drawn:  # the colour in a thick line
            return ""
        drawn.add(path and path[1])
        return re.sub(r'fill="#\w+"', 'fill="none"', re.sub(r'stroke="#\w+"', "", shape_))

    lines = re.sub(r"<(?:path|use)[^>]*/>", simpler, re.sub(r'<g clip-path="[^"]*" stroke="none">.*?</g>', "", drawing))
    return f'<g stroke="#ffffff">{lines}</g>'


def picture(width, height, *parts, view=None):
    """A whole file. `view` is the part of the plane that it shows: x, y, width, height."""
    body = "".join(parts)
    seen = {}
    body = re.sub(r"@(\d+)@", lambda m: "s" + seen.setdefault(m[1], str(len(seen))), body)
    x, y, w, h = view or (0, 0, width, height)
    return (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{number(width)}" height="{number(height)}" '
        f'viewBox="{number(x)} {number(y)} {number(w)} {number(h)}" fill="none" stroke="{INK}" '
        f'stroke-width="{LINE}" stroke-linecap="round" stroke-linejoin="round">{body}</svg>\n'
    )


def table(places):
    """A JSON file with a line for each thing, for what a program has to know about pictures."""
    rows = []
    for name, value in places.items():
        if isinstance(value, dict):
            inner = ",\n".join(f"    {json.dumps(key)}: {json.dumps(entry)}" for key, entry in value.items())
            rows.append(f"  {json.dumps(name)}: {{\n{inner}\n  }}")
        else:
            rows.append(f"  {json.dumps(name)}: {json.dumps(value)}")
    return "{\n" + ",\n".join(rows) + "\n}\n"
