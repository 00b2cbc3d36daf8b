"""The adults' edition: the same signs in plain white lines, to be coloured by the theme, and its logos."""

from cast import brush, toothfolk
from sets import icons, menu, tiles
from cast.lettering import LETTERS, SPACE, small_word, width_of
from colours import DOWN, INK, LEFT, PAPER, RIGHT, UP
from draw import box, flat, line, muted, oval, picture, plain, put, solid, star

# Signs whose thick lines would run together.
OWN = {
    "star": flat(star(50, 54, 44, 0.56), PAPER),
    "heart": flat("M50 88Q6 58 10 34Q14 14 32 14Q44 14 50 26Q56 14 68 14Q86 14 90 34Q94 58 50 88z", PAPER),
    "again": line("M76 30A34 34 0 1 0 84 54", 8) + line("M80 10V34H56", 8),
    "wifi": line("M12 42Q50 8 88 42M28 58Q50 38 72 58", 8) + flat(oval(50, 76, 7), PAPER),
    "offline": line("M12 42Q50 8 88 42M28 58Q50 38 72 58M16 86L84 18", 8) + flat(oval(50, 76, 7), PAPER),
    "link": put(
        line("M44 34H28A16 16 0 0 0 28 66H44M56 34H72A16 16 0 0 1 72 66H56M36 50H64", 8),
        50,
        50,
        turn=-40,
        about=(50, 50),
    ),
    "token": line(oval(50, 50, 42), 6) + put(line(toothfolk.TOOTH["molar"], 9), 50, 76, 0.56),
    "battery-charging": line(box(9, 28, 75, 44, 10), 6)
    + line("M91 44V56", 8)
    + flat("M50 33L34 53H45L41 68L59 47H48z", PAPER),
}


def name(colour, accent):
    """The app's name in quiet letters; the tuft of bristles stands on its i."""
    bristles = "".join(
        line(f"M{x} -112L{x + (i - 1.5) * 5} -134", 9, c) for i, (x, c) in enumerate(zip((-10, -3, 4, 11), accent))
    )
    left = sum(LETTERS[letter][0] + SPACE for letter in "molar") - width_of("molarix") / 2 + 5
    return small_word("molarix", 300, 150, 0.95, colour) + put(bristles, 300 + left * 0.95, 150, 0.95)


def pictures():
    signs = icons.signs() | menu.settings()
    found = {
        f"plain/{key}": picture(100, 100, f'<g stroke="#ffffff">{OWN[key]}</g>' if key in OWN else plain(drawing))
        for key, drawing in signs.items()
    }
    found["brand-adult/logo"] = picture(600, 200, name(INK, (LEFT, UP, DOWN, RIGHT)))
    found["brand-adult/logo-white"] = picture(600, 200, name(PAPER, (PAPER,) * 4))
    found["apps/adult"] = picture(
        256,
        256,
        solid(box(4, 4, 248, 248, 62), "#3d4a78", None, (-6, -8), 8),
        put(brush.brush("plover"), 128, 128, 0.86, turn=28, about=(30, 130)),
    )
    cards = tiles.games()
    for game in ("glimmora", "magic", "sky", "paint", "dance"):
        found[f"apps/{game}"] = picture(256, 256, cards[game], view=(0, 0, 400, 400))
        found[f"apps/{game}-off"] = picture(256, 256, muted(cards[game]), view=(0, 0, 400, 400))
    return found
