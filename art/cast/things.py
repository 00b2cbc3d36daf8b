"""Things that children play with, eat or find."""

from colours import INK, PAPER
from draw import flat, line, numbers, oval, points_on, polygon, solid


def ball():
    """A football, round (0, 0), 68 wide."""
    patches = flat(polygon(points_on((0, 0), 13, 5)), INK) + "".join(
        flat(polygon(points_on(p, 12, 5, 90)), INK) for p in points_on((0, 0), 33, 5)
    )
    seams = "".join(f"M{numbers(x * 0.4, y * 0.4)}L{numbers(x * 0.75, y * 0.75)}" for x, y in points_on((0, 0), 33, 5))
    return solid(oval(0, 0, 34), PAPER, "#ccd7ea", (-4, -5), inside=patches + line(seams, 3))
