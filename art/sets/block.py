"""The block game. Blocks are white and get their side's colour in the game; everything that is
darker on them is a shade of it.
"""

from draw import box, flat, line, picture, put, shape, solid

SHADE = "#d9d9d9"
DEEP = "#b4b4b4"


def block(side):
    """A toy block with the arrow of its side and two studs."""
    turn = {"up": 0, "right": 90, "down": 180, "left": 270}[side]
    arrow = flat(
        "M50 24Q53 24 56 27L73 46Q76 52 69 53H60V70Q60 75 55 75H45Q40 75 40 70V53H31Q24 52 27 46L44 27Q47 24 50 24z",
        DEEP,
    )
    shine = line("M20 40V28Q20 20 28 20H36", 6, "#ffffff")
    return (
        solid(box(4, 4, 92, 92, 20), "#f4f4f4", SHADE, (-7, -8), 6)
        + put(arrow, 50, 50, turn=turn, about=(50, 50))
        + shine
    )


def ground(width, height):
    text = flat(box(0, 0, width, height), "#cfc3f3")
    for y in range(0, height, 240):
        for x in range(0, width, 240):
            text += flat(box(x + 20, y + 20, 200, 200, 40), "#c6b8ef" if (x + y) // 240 % 2 else "#d6cbf6")
    return text


def pictures():
    found = {f"block/{side}": picture(100, 100, block(side)) for side in ("up", "down", "left", "right")}
    found["block/link"] = picture(40, 100, shape(box(4, 22, 32, 56, 10), "#f4f4f4", 6))
    found["block/marker"] = picture(
        100,
        100,
        f'<g stroke-dasharray="17 13" opacity=".8">{line(box(7, 7, 86, 86, 18), 7, "#ffffff")}</g>',
        flat("M50 68L34 44H66z", "#ffffff", 0.8),
    )
    found["grounds/block"] = picture(1440, 1920, ground(1440, 1920))
    found["grounds/block-wide"] = picture(2340, 1080, ground(2340, 1080))
    return found
