"""Reads shapes back: where the path of an SVG shape runs, and how large it is."""

import math
import re

TOKEN = re.compile(r"[A-Za-z]|[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?")
STEPS = 8  # lines that stand for a curve


def multiply(a, b):
    """Two transforms, (a b c d e f) as in SVG; b is applied first."""
    return (
        a[0] * b[0] + a[2] * b[1],
        a[1] * b[0] + a[3] * b[1],
        a[0] * b[2] + a[2] * b[3],
        a[1] * b[2] + a[3] * b[3],
        a[0] * b[4] + a[2] * b[5] + a[4],
        a[1] * b[4] + a[3] * b[5] + a[5],
    )


def matrix(text):
    """The transform that an attribute describes."""
    result = (1, 0, 0, 1, 0, 0)
    for name, inner in re.findall(r"(\w+)\(([^)]*)\)", text or ""):
        v = [float(value) for value in re.findall(r"[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?", inner)]
        if name == "translate":
            step = (1, 0, 0, 1, v[0], v[1] if len(v) > 1 else 0)
        elif name == "scale":
            step = (v[0], 0, 0, v[-1], 0, 0)
        elif name == "rotate":
            c, s = math.cos(math.radians(v[0])), math.sin(math.radians(v[0]))
            step = (c, s, -s, c, 0, 0)
        else:
            step = tuple(v)
        result = multiply(result, step)
    return result


def moved(lines, m):
    return [[(m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]) for x, y in points] for points in lines]


def arc(start, rx, ry, turn, large, sweep, end):
    """Points on an arc, without the first."""
    (x1, y1), (x2, y2) = start, end
    if start == end or not rx or not ry:
        return [end]
    c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))
    dx, dy = (x1 - x2) / 2, (y1 - y2) / 2
    u, v = c * dx + s * dy, -s * dx + c * dy
    grow = max(1, math.sqrt(u * u / rx**2 + v * v / ry**2))
    rx, ry = rx * grow, ry * grow
    rest = max(0, rx**2 * ry**2 - rx**2 * v**2 - ry**2 * u**2) / (rx**2 * v**2 + ry**2 * u**2)
    k = math.sqrt(rest) * (-1 if large == sweep else 1)
    cu, cv = k * rx * v / ry, -k * ry * u / rx
    cx, cy = c * cu - s * cv + (x1 + x2) / 2, s * cu + c * cv + (y1 + y2) / 2
    first = math.atan2((v - cv) / ry, (u - cu) / rx)
    span = math.atan2((-v - cv) / ry, (-u - cu) / rx) - first
    if sweep and span < 0:
        span += 2 * math.pi
    if not sweep and span > 0:
        span -= 2 * math.pi
    points = []
    for i in range(1, 2 * STEPS + 1):
        a = first + span * i / (2 * STEPS)
        p, q = rx * math.cos(a), ry * math.sin(a)
        points.append((c * p - s * q + cx, s * p + c * q + cy))
    return points


def flatten(d):
    """The lines of a path, each a list of points."""
    tokens = TOKEN.findall(d)
    lines, points, at, begin, control, command, i = [], [], (0.0, 0.0), (0.0, 0.0), None, "M", 0

    def take(count):
        nonlocal i
        values = [float(token) for token in tokens[i : i + count]]
        i += count
        return values

    while i < len(tokens):
        if tokens[i].isalpha():
            command = tokens[i]
            i += 1
        kind, ox, oy = command.upper(), *(at if command.islower() else (0.0, 0.0))
        last, control = control, None
        if kind == "Z":
            points.append(begin)
            at = begin
        elif kind == "M":
            x, y = take(2)
            at = begin = (x + ox, y + oy)
            points = [at]
            lines.append(points)
            command = "l" if command == "m" else "L"
        elif kind in "LHV":
            if kind == "L":
                x, y = take(2)
                at = (x + ox, y + oy)
            elif kind == "H":
                at = (take(1)[0] + ox, at[1])
            else:
                at = (at[0], take(1)[0] + oy)
            points.append(at)
        elif kind == "A":
            rx, ry, turn, large, sweep, x, y = take(7)
            end = (x + ox, y + oy)
            points += arc(at, rx, ry, turn, bool(large), bool(sweep), end)
            at = end
        else:
            size = {"C": 6, "S": 4, "Q": 4, "T": 2}[kind]
            values = take(size)
            given = [(values[k] + ox, values[k + 1] + oy) for k in range(0, size, 2)]
            if kind in "ST":
                given.insert(0, (2 * at[0] - last[0], 2 * at[1] - last[1]) if last else at)
            a, b, c, e = (at, *given) if len(given) == 3 else (at, None, given[0], given[1])
            for k in range(1, STEPS + 1):
                t = k / STEPS
                u = 1 - t
                weights = (u**3, 3 * u * u * t, 3 * u * t * t, t**3) if b else (u * u, 0, 2 * u * t, t * t)
                corners = (a, b or (0, 0), c, e)
                points.append(tuple(sum(w * p[axis] for w, p in zip(weights, corners)) for axis in (0, 1)))
            control, at = given[-2], given[-1]
    return lines


def bounds(lines, margin=0):
    """x, y, width, height"""
    xs, ys = [p[0] for line in lines for p in line], [p[1] for line in lines for p in line]
    x, y = min(xs) - margin, min(ys) - margin
    return x, y, max(xs) + margin - x, max(ys) + margin - y


def spans(lines, y):
    """Where a level line at y lies inside the shape: pairs of x."""
    crossings = []
    for line in lines:
        for (ax, ay), (bx, by) in zip(line, line[1:] + line[:1]):
            if (ay <= y) != (by <= y):
                crossings.append(ax + (y - ay) / (by - ay) * (bx - ax))
    crossings.sort()
    return list(zip(crossings[::2], crossings[1::2]))
