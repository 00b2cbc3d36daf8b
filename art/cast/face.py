"""Faces: two dots, a curve and pink cheeks. Everybody in the cast has one of these.

`wide` is the distance between the eyes; everything else follows from it. The middle
between the eyes lies on (x, y).
"""

from colours import CHEEK, INK, MOUTH, PAPER, TONGUE
from draw import clipped, flat, line, number, numbers, oval, put, shape

# eyes, mouth, brows
FEELINGS = {
    "happy": ("open", "smile", None),
    "laughing": ("arches", "laugh", None),
    "greeting": ("open", "laugh", None),
    "proud": ("closed", "smile", None),
    "wink": ("wink", "laugh", None),
    "excited": ("sparkle", "laugh", "high"),
    "surprised": ("open", "o", "high"),
    "worried": ("open", "wave", "sad"),
    "sad": ("open", "frown", "sad"),
    "crying": ("tears", "frown", "sad"),
    "grumpy": ("open", "frown", "angry"),
    "cheeky": ("open", "tongue", None),
    "sleeping": ("closed", "small_o", None),
    "thinking": ("up", "side", "one"),
    "calm": ("open", "small", None),
    "brushing": ("arches", "teeth", None),
}


def eye(kind, x, y, r, left):
    dot = flat(oval(x, y, r, r * 1.2), INK)
    if kind == "open":
        return dot + flat(oval(x + r * 0.3, y - r * 0.45, r * 0.32), PAPER)
    if kind == "sparkle":
        big = flat(oval(x, y, r * 1.3, r * 1.6), INK)
        return (
            big
            + flat(oval(x + r * 0.4, y - r * 0.6, r * 0.5), PAPER)
            + flat(oval(x - r * 0.4, y + r * 0.6, r * 0.3), PAPER)
        )
    if kind == "up":
        return dot + flat(oval(x + r * 0.35, y - r * 0.6, r * 0.4), PAPER)
    if kind == "arches" or (kind == "wink" and not left):
        return line(f"M{numbers(x - r * 1.2, y + r * 0.6)}q{numbers(r * 1.2, -r * 2, r * 2.4, 0)}", r * 0.9)
    if kind == "closed":
        return line(f"M{numbers(x - r * 1.2, y - r * 0.1)}q{numbers(r * 1.2, r * 1.7, r * 2.4, 0)}", r * 0.9)
    if kind == "tears":
        drop = flat(
            f"M{numbers(x, y + r * 2)}q{numbers(r * 1.8, r * 2.6, 0, r * 3.2)}q{numbers(-r * 1.8, -r * 0.6, 0, -r * 3.2)}z",
            "#5bc6ee",
        )
        return dot + drop
    return eye("open", x, y, r, left)


def mouth(kind, x, y, w):
    """`w` is half the mouth's width."""
    stroke = w * 0.36
    if kind in ("smile", "small"):
        k = 0.75 if kind == "smile" else 0.5
        return line(f"M{numbers(x - w * k, y)}q{numbers(w * k, w * k * 1.3, 2 * w * k, 0)}", stroke)
    if kind == "frown":
        return line(f"M{numbers(x - w * 0.6, y + w * 0.5)}q{numbers(w * 0.6, -w * 0.9, w * 1.2, 0)}", stroke)
    if kind == "wave":
        return line(
            f"M{numbers(x - w * 0.7, y + w * 0.3)}q{numbers(w * 0.35, -w * 0.6, w * 0.7, 0)}t{numbers(w * 0.7, 0)}",
            stroke,
        )
    if kind == "side":
        return line(f"M{numbers(x - w * 0.1, y + w * 0.35)}q{numbers(w * 0.4, w * 0.2, w * 0.7, -w * 0.3)}", stroke)
    if kind in ("o", "small_o"):
        r = w * (0.42 if kind == "o" else 0.25)
        return shape(oval(x, y + w * 0.4, r, r * 1.25), MOUTH, stroke)
    if kind == "teeth":
        d = f"M{numbers(x - w * 0.95, y)}q{numbers(w * 0.95, -w * 0.25, w * 1.9, 0)}q{numbers(-w * 0.1, w * 0.95, -w * 0.95, w * 0.95)}t{numbers(-w * 0.95, -w * 0.95)}z"
        return shape(d, PAPER, stroke) + line(f"M{numbers(x - w * 0.7, y + w * 0.4)}h{number(w * 1.4)}", stroke * 0.6)
    # laugh and tongue: an open mouth with a tongue in it
    d = f"M{numbers(x - w * 0.85, y - w * 0.05)}q{numbers(w * 0.85, w * 0.2, w * 1.7, 0)}q{numbers(0, w * 1.25, -w * 0.85, w * 1.25)}t{numbers(-w * 0.85, -w * 1.25)}z"
    if kind == "tongue":
        tip = shape(
            f"M{numbers(x, y + w * 0.5)}v{number(w * 0.5)}a{numbers(w * 0.28, w * 0.3)} 0 0 0 {numbers(w * 0.56, 0)}v{number(-w * 0.6)}z",
            TONGUE,
            stroke * 0.8,
        )
        return tip + line(f"M{numbers(x - w * 0.75, y)}q{numbers(w * 0.75, w, w * 1.5, 0)}", stroke)
    inside = flat(d, MOUTH) + clipped(d, flat(oval(x, y + w * 1.25, w * 0.6, w * 0.55), TONGUE))
    return inside + line(d, stroke)


def brow(kind, x, y, r, left):
    side = -1 if left else 1
    if kind == "one":
        kind = "high" if not left else None
    if kind == "high":
        return line(f"M{numbers(x - r, y - r * 3)}q{numbers(r, -r, 2 * r, 0)}", r * 0.7)
    if kind == "sad":
        return line(f"M{numbers(x - side * r, y - r * 3)}l{numbers(side * 2 * r, r * 0.9)}", r * 0.7)
    if kind == "angry":
        return line(f"M{numbers(x - side * r * 1.2, y - r * 1.9)}l{numbers(side * 2.3 * r, -r * 1.1)}", r * 0.8)
    return ""


def face(x, y, wide, feeling="happy", cheeks=True, look=0, cheek=CHEEK, size=1, blinks=False):
    """`look` shifts the face towards where its owner looks, -1 left to 1 right."""
    eyes, lips, brows = FEELINGS[feeling]
    eyes = "closed" if blinks else eyes
    r = wide * 0.135 * size
    half = wide / 2
    x += look * wide * 0.22
    squeeze = 1 - abs(look) * 0.12
    parts = []
    if cheeks:
        for side in (-1, 1):
            parts.append(
                flat(oval(x + side * half * 1.42 * squeeze, y + wide * 0.3, wide * 0.155, wide * 0.12), cheek, 0.85)
            )
    for side in (-1, 1):
        ex = x + side * half * squeeze
        parts.append(eye(eyes, ex, y, r, side < 0))
        parts.append(brow(brows, ex, y, r, side < 0))
    parts.append(mouth(lips, x, y + wide * 0.26, wide * 0.27 * size))
    return "".join(parts)


def turned(piece, x, y, angle):
    """A face that is tilted with its head."""
    return put(piece, x, y, turn=angle, about=(x, y))
