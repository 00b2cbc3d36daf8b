"""What the bigger games share: a mouth and a brush that show how a side is brushed."""

from cast.face import eye
from colours import CHEEK, HAIRS, MOUTH, PAPER, SKINS, SUN, TEAL, TONGUE
from draw import box, clipped, dark, flat, light, line, oval, picture, shape, solid

SIZE = 300
BROW = 70  # above it, with the eyes


def head(inside):
    """A face, so near that the mouth fills its lower half."""
    skin = SKINS[1]
    nose = line("M138 48Q150 58 162 48", 6, dark(skin, 0.3))
    cheeks = "".join(flat(oval(x, 96, 26, 18), CHEEK, 0.6) for x in (34, 266))
    eyes = "".join(eye("open", x, 14, 13, x < 150) for x in (98, 202))
    hair = shape("M20 -6C22 -50 84 -63 150 -63C216 -63 278 -50 280 -6C246 -12 218 -26 198 -42C150 -20 72 -24 20 -6z", HAIRS["brown"], 6)
    return solid(box(8, -BROW + 8, 284, SIZE + BROW - 16, 120), skin, None, (-8, -8)) + hair + nose + eyes + cheeks + inside


def teeth(top, height, count=6):
    width = 176 / count
    return "".join(shape(box(62 + i * width, top, width, height, 11), PAPER, 4) for i in range(count))


def mouth_open():
    hole = "M150 78Q248 78 248 166Q248 262 150 262Q52 262 52 166Q52 78 150 78z"
    tongue = flat(oval(150, 186, 60, 40), TONGUE)
    return head(
        shape(hole, MOUTH, 6) + clipped(hole, tongue + teeth(70, 58) + teeth(184, 58)) + shape(hole, "none", 7)
    )


def mouth_closed():
    """Teeth on teeth, as wide as they can be shown."""
    smile = "M48 128Q150 108 252 128Q262 226 150 232Q38 226 48 128z"
    return head(
        shape(smile, MOUTH, 6) + clipped(smile, teeth(108, 62) + teeth(172, 62)) + shape(smile, "none", 7)
    )


def held_brush():
    """Lies with its bristles up, and a hand around its end."""
    skin = SKINS[1]
    fingers = "".join(solid(box(150 + i * 17, 28, 20, 44, 10), skin, None, (-3, -3)) for i in range(4))
    stick = solid(box(48, 34, 182, 24, 12), TEAL, None, (-3, -4)) + flat(box(126, 40, 20, 9, 4), light(TEAL, 0.5))
    hairs = "".join(shape(box(54 + i * 13, 10, 13, 26, 4), PAPER if i % 2 else SUN, 4) for i in range(5))
    return solid(oval(198, 66, 40, 26), skin, None, (-4, -4)) + hairs + stick + fingers


def pictures():
    return {
        "brushing/mouth-open": picture(SIZE, SIZE + BROW, mouth_open(), view=(0, -BROW, SIZE, SIZE + BROW)),
        "brushing/mouth-closed": picture(SIZE, SIZE + BROW, mouth_closed(), view=(0, -BROW, SIZE, SIZE + BROW)),
        "brushing/brush": picture(250, 100, held_brush()),
    }
