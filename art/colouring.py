"""Makes a colouring picture of any drawing: white shapes, each to be painted in the colour of one
side of the mouth, and what is never painted, such as eyes, above them.

    parts, lines = take_apart(put(animals.animal("lion"), 425, 1250, 6))
    sheet, places = lay_out(parts, lines)

Large shapes with an outline become parts. Small ones, stripes and spots belong to the part they lie
on and take its colour in a darker shade. Neighbours get different sides, and each side about as much
to paint.
"""

import itertools
import random
import xml.etree.ElementTree as ElementTree

from colours import CHEEK, INK, MOUTH, PAPER, TONGUE
from draw import LINE, mix, number, numbers
from outline import bounds, flatten, matrix, moved, multiply, spans

EDGE = 11  # the outline, in the picture's units
CELL = 10  # of the grid on which it is found out what covers what
GAP = 6  # between the shapes on the sheet

_names = itertools.count(10**6)  # of clips; draw.picture makes them short


class Piece:
    """A shape as it is drawn, in the picture's coordinates."""

    def __init__(self, d, transform, fill, edge, clip=None, thick=0, opacity=1):
        self.d, self.transform, self.fill, self.edge = d, transform, fill, edge
        self.clip, self.thick, self.opacity = clip, thick, opacity
        self.scale = abs(transform[0] * transform[3] - transform[1] * transform[2]) ** 0.5
        self.lines = moved(flatten(d), transform)
        self.box = bounds(self.lines, (thick * self.scale + EDGE) / 2 if thick else 0)
        if clip:
            self.box = common(self.box, clip.box)
        self.cells = set()

    def is_tube(self):
        return bool(self.thick) and bool(self.edge)

    def find_cells(self, width, height):
        """The cells of the grid that it covers."""
        if self.thick:
            reach = max(CELL * 0.7, self.thick * self.scale / 2)
            for line in self.lines:
                for (ax, ay), (bx, by) in zip(line, line[1:]):
                    steps = max(1, int(max(abs(bx - ax), abs(by - ay)) / CELL))
                    for i in range(steps + 1):
                        x, y = ax + (bx - ax) * i / steps, ay + (by - ay) * i / steps
                        for cx in range(int((x - reach) / CELL), int((x + reach) / CELL) + 1):
                            for cy in range(int((y - reach) / CELL), int((y + reach) / CELL) + 1):
                                if ((cx + 0.5) * CELL - x) ** 2 + ((cy + 0.5) * CELL - y) ** 2 <= reach**2:
                                    self.cells.add((cx, cy))
        else:
            for row in range(int(self.box[1] / CELL), int((self.box[1] + self.box[3]) / CELL) + 1):
                for left, right in spans(self.lines, (row + 0.5) * CELL):
                    for column in range(round(left / CELL), round(right / CELL)):
                        self.cells.add((column, row))
        if self.clip:
            self.cells &= self.clip.cells
        self.cells = {(x, y) for x, y in self.cells if 0 <= x < width / CELL and 0 <= y < height / CELL}

    def middle(self):
        x, y, width, height = self.box
        return int((x + width / 2) / CELL), int((y + height / 2) / CELL)

    def svg(self, fill):
        """With the fill replaced; lines keep their own width in proportion."""
        a, b, c, d, e, f = self.transform
        place = f' transform="matrix({a:.4g} {b:.4g} {c:.4g} {d:.4g} {numbers(e, f)})"'
        width = number(EDGE / self.scale)
        faint = f' opacity="{self.opacity:g}"' if self.opacity != 1 else ""
        if self.is_tube():
            body = (
                f'<path d="{self.d}" stroke-width="{number(self.thick + 2 * EDGE / self.scale * 0.9)}"/>'
                f'<path d="{self.d}" stroke="{fill}" stroke-width="{number(self.thick)}"/>'
            )
            return f"<g{place}{faint}>{body}</g>"
        if self.thick:
            return f'<path d="{self.d}"{place} stroke="{fill}" stroke-width="{number(self.thick)}"{faint}/>'
        edge = f' stroke-width="{width}"' if self.edge else ' stroke="none"'
        return f'<path d="{self.d}"{place} fill="{fill}"{edge}{faint}/>'

    def shade(self):
        """A darker edge at the lower right, which gives volume in any colour."""
        if self.thick or min(self.box[2:]) < 90:
            return ""
        name = f"@{next(_names)}@"
        a, b, c, d, e, f = self.transform
        place = f"matrix({a:.4g} {b:.4g} {c:.4g} {d:.4g} {numbers(e, f)})"
        return (
            f'<clipPath id="{name}"><path d="{self.d}" transform="{place}"/></clipPath>'
            f'<g clip-path="url(#{name})" stroke="none"><path d="{self.d}" transform="{place}" fill="#dde3ee"/>'
            f'<path d="{self.d}" transform="translate(-13 -14){place}" fill="{PAPER}"/></g>'
        )


class Part:
    """What is painted as one: a shape and the small things on it."""

    def __init__(self, piece):
        self.pieces = [piece]
        self.piece = piece
        self.seen = set()
        self.side = None

    def box(self):
        boxes = [piece.box for piece in self.pieces if not piece.clip or piece is self.piece]
        x, y = min(b[0] for b in boxes), min(b[1] for b in boxes)
        right, low = max(b[0] + b[2] for b in boxes), max(b[1] + b[3] for b in boxes)
        margin = EDGE / 2 + 1
        return x - margin, y - margin, right - x + 2 * margin, low - y + 2 * margin

    def svg(self):
        text = ""
        for piece in self.pieces:
            drawn = ""
            if piece is self.piece or piece.edge:
                drawn = piece.svg(PAPER)
                shade = piece.shade()
                if shade:
                    drawn = shade + piece.svg("none")
            elif piece.fill in (INK, None):
                drawn = piece.svg(INK)
            else:
                drawn = piece.svg(pale(piece.fill))
            text += clipped_by(piece.clip, drawn)
        return text


def pale(colour):
    """How much darker than its ground a mark is."""
    red, green, blue = bytes.fromhex(colour[1:])
    return mix("#b9c3d8", PAPER, min(1, (0.3 * red + 0.59 * green + 0.11 * blue) / 255) ** 2)


def clipped_by(clip, drawn):
    if not clip:
        return drawn
    name = f"@{next(_names)}@"
    a, b, c, d, e, f = clip.transform
    place = f"matrix({a:.4g} {b:.4g} {c:.4g} {d:.4g} {numbers(e, f)})"
    return (
        f'<clipPath id="{name}"><path d="{clip.d}" transform="{place}"/></clipPath><g clip-path="url(#{name})">{drawn}</g>'
    )


def read(drawing):
    """The pieces of a drawing in their order."""
    root = ElementTree.fromstring("<g>" + drawing + "</g>")
    pieces, known = [], {}

    def visit(element, transform, stroke, clip, opacity):
        transform = multiply(transform, matrix(element.get("transform")))
        stroke = element.get("stroke", stroke)
        opacity *= float(element.get("opacity", 1))
        width = float(element.get("stroke-width", LINE))
        if element.tag == "clipPath":
            path = element[0]
            shape = Piece(path.get("d"), transform, PAPER, True, clip)
            known[element.get("id")] = shape
            if path.get("id"):
                known[path.get("id")] = shape
            return
        if element.tag == "g":
            if element.get("clip-path"):
                clip = known[element.get("clip-path")[5:-1]]
                uses = element.findall("use")
                if uses:  # the volume of a solid, which says its colour
                    clip.fill = uses[-1].get("fill")
                    pieces.append(clip)
                    return
            for child in element:
                visit(child, transform, stroke, clip, opacity)
            return
        if element.tag == "use":  # a solid's outline, which its piece draws
            return
        d, fill = element.get("d"), element.get("fill")
        if fill and fill != "none":
            pieces.append(Piece(d, transform, fill, stroke != "none", clip, 0, opacity))
        elif pieces and pieces[-1].d == d and pieces[-1].thick and stroke and stroke != INK:
            pieces[-1] = Piece(d, transform, stroke, True, clip, width)
        else:
            pieces.append(Piece(d, transform, stroke or INK, False, clip, width, opacity))

    visit(root, (1, 0, 0, 1, 0, 0), None, None, 1)
    return pieces


def take_apart(drawing, width=850, height=1300, smallest=150, least=90):
    """The parts, in the order in which they are drawn, and the pieces that stay as they are."""
    pieces = read(drawing)
    for piece in pieces:
        if piece.clip and not piece.clip.cells:
            piece.clip.find_cells(width, height)
        piece.find_cells(width, height)

    def stays(piece):
        """Eyes, mouths and cheeks keep their colours; a white belly is painted."""
        if piece.fill == PAPER and max(piece.box[2:]) > (190 if piece.edge else 60):
            return False
        return piece.fill in (INK, PAPER, MOUTH) or piece.fill in (TONGUE, CHEEK) and not piece.edge and not piece.thick

    def is_part(piece):
        is_closed = piece.edge or (piece.clip and not piece.thick)
        is_large = max(piece.box[2:]) >= smallest and len(piece.cells) >= least
        return is_closed and is_large and piece.opacity == 1 and not stays(piece)

    top = {}
    for i, piece in enumerate(pieces):
        for cell in piece.cells if is_part(piece) else ():
            top[cell] = i
    seen = {}
    for cell, i in top.items():
        seen.setdefault(i, set()).add(cell)

    parts, owner = [], {}
    for i, piece in enumerate(pieces):
        if is_part(piece) and len(seen.get(i, ())) >= least * 0.7:
            piece.edge = True
            part = Part(piece)
            part.seen = seen[i]
            owner[i] = part
            parts.append(part)

    lines = []
    for i, piece in enumerate(pieces):
        if i in owner or not piece.cells and not piece.box[2]:
            continue
        around = piece.cells or {piece.middle()}
        touched = {}
        for cell in around:
            j = top.get(cell)
            if j in owner:
                touched[j] = touched.get(j, 0) + 1
        host = max(touched, key=touched.get) if touched else None
        if stays(piece) and (host is None or host < i):
            lines.append(piece)
            continue
        under = [j for j in owner if j < i and owner[j].piece.cells & around]
        if piece.clip:
            mine = [j for j in owner if owner[j].piece is piece.clip]
            under = mine or under
        near = under[-1] if under else min(owner, key=lambda j: (apart(owner[j].piece, piece), abs(i - j)))
        part = owner[near]
        if near < i:
            part.pieces.append(piece)
        else:
            part.pieces.insert(0, piece)
    return parts, lines


def common(a, b):
    """What two boxes share."""
    x, y = max(a[0], b[0]), max(a[1], b[1])
    return x, y, max(0, min(a[0] + a[2], b[0] + b[2]) - x), max(0, min(a[1] + a[3], b[1] + b[3]) - y)


def apart(a, b):
    """How far two boxes are from each other."""
    (ax, ay, aw, ah), (bx, by, bw, bh) = a.box, b.box
    return max(0, bx - ax - aw, ax - bx - bw) + max(0, by - ay - ah, ay - by - bh)


def share_out(parts, seed=1):
    """Gives each part a side: neighbours different ones, all four about as much."""
    count = len(parts)
    touching = [[0] * count for _ in parts]
    for i, a in enumerate(parts):
        near = {(x + dx, y + dy) for x, y in a.seen for dx, dy in ((0, 0), (2, 0), (-2, 0), (0, 2), (0, -2))}
        for j in range(i):
            touching[i][j] = touching[j][i] = len(near & parts[j].seen)
    whole = sum(len(part.seen) for part in parts)

    def cost(sides):
        text = 0.0
        for i in range(count):
            for j in range(i):
                if sides[i] == sides[j]:
                    text += 3 * touching[i][j] + (20 if touching[i][j] else 0)
        for side in range(4):
            mine = [len(parts[i].seen) for i in range(count) if sides[i] == side]
            text += abs(sum(mine) - whole / 4) * 0.6 + 400 * max(0, 3 - len(mine)) + 400 * max(0, len(mine) - 5)
        return text

    dice, best, least = random.Random(seed), None, float("inf")
    for _ in range(12):
        sides = [dice.randrange(4) for _ in parts]
        now, changed = cost(sides), True
        while changed:
            changed = False
            for i in range(count):
                for side in range(4):
                    before, sides[i] = sides[i], side
                    then = cost(sides)
                    if then < now - 0.01:
                        now, changed = then, True
                    else:
                        sides[i] = before
        if now < least:
            least, best = now, sides[:]
    for part, side in zip(parts, best):
        part.side = side
    return parts


def lay_out(parts, lines):
    """All shapes side by side on one page, and where each belongs: side, then x, y, width and height on
    the page, then x and y in the picture. The last one, without a side, is what stays as it is.
    """
    drawn = [(part.side, part.box(), part.svg()) for part in parts]
    if lines:
        boxes = [line.box for line in lines]
        x, y = min(b[0] for b in boxes) - EDGE, min(b[1] for b in boxes) - EDGE
        right, low = max(b[0] + b[2] for b in boxes) + EDGE, max(b[1] + b[3] for b in boxes) + EDGE
        text = "".join(clipped_by(line.clip, line.svg(line.fill or INK)) for line in lines)
        drawn.append((-1, (x, y, right - x, low - y), text))
    page, places = "", [None] * len(drawn)
    width = max(1150, *(int(box[2]) + 2 * GAP for _, box, _ in drawn))
    x = y = GAP
    row = 0
    for i in sorted(range(len(drawn)), key=lambda i: -drawn[i][1][3]):
        side, box, text = drawn[i]
        w, h = int(box[2]) + 1, int(box[3]) + 1
        if x + w + GAP > width:
            x, y, row = GAP, y + row + GAP, 0
        page += f'<g transform="translate({numbers(x - box[0], y - box[1])})">{text}</g>'
        places[i] = [side, x, y, w, h, round(box[0], 1), round(box[1], 1)]
        x, row = x + w + GAP, max(row, h)
    return page, (width, y + row + GAP), places


