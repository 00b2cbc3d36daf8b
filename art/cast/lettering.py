"""Our own fat, round letters, for the names of the app and of the games.

A letter is one line in a box whose x-height is 60; the base line is y = 0.
"""

from colours import DOWN, INK, LEFT, PAPER, RIGHT, UP
from draw import dark, line, put

# letter: width, line
LETTERS = {
    "a": (58, "M55 -60V0M55 -30A27 30 0 1 1 54.9 -32"),
    "c": (50, "M50 -50A27 30 0 1 0 50 -10"),
    "d": (58, "M55 -92V0M55 -30A27 30 0 1 1 54.9 -32"),
    "e": (54, "M3 -32H52A26 30 0 1 0 46 -10"),
    "f": (34, "M12 0V-70Q12 -92 32 -90M0 -58H30"),
    "g": (58, "M55 -60V4Q55 30 28 30Q14 30 8 24M55 -30A27 30 0 1 1 54.9 -32"),
    "h": (54, "M5 0V-92M5 -32Q5 -60 28 -60Q50 -60 50 -32V0"),
    "i": (10, "M5 -58V0M5 -88V-87"),
    "j": (22, "M14 -58V8Q14 30 -4 28M14 -88V-87"),
    "k": (50, "M5 -92V0M46 -58L8 -28L48 0"),
    "l": (12, "M5 -92V-8Q5 0 13 0"),
    "m": (92, "M5 0V-58M5 -34Q5 -60 26 -60Q47 -60 47 -34V0M47 -34Q47 -60 68 -60Q89 -60 89 -34V0"),
    "n": (54, "M5 0V-58M5 -32Q5 -60 28 -60Q50 -60 50 -32V0"),
    "o": (60, "M30 -60A27 30 0 1 1 29.9 -60z"),
    "p": (58, "M5 -58V30M5 -30A27 30 0 1 0 5.1 -32"),
    "r": (34, "M5 0V-58M5 -30Q6 -58 34 -57"),
    "s": (46, "M43 -50Q36 -60 23 -60Q6 -59 6 -45Q6 -34 24 -31Q43 -28 43 -15Q42 0 23 0Q9 0 3 -10"),
    "t": (38, "M16 -84V-18Q16 0 36 -1M1 -58H34"),
    "u": (54, "M5 -58V-28Q5 0 27 0Q50 0 50 -28M50 -58V0"),
    "x": (50, "M4 -58L47 0M47 -58L4 0"),
    "y": (52, "M4 -58L27 -6M50 -58L22 22Q18 30 8 29"),
}
FAT = 25
SPACE = 31


def width_of(word):
    return sum(LETTERS[letter][0] + SPACE for letter in word) - SPACE


def lettering(word, x, y, scale=1.0, colours=(LEFT, UP, DOWN, RIGHT), skip="", edge=10, jump=4):
    """A word with its middle on x; every other letter jumps a little. `skip` leaves room for a picture."""
    left = -width_of(word) / 2
    back, shade, front, shine = "", "", "", ""
    for i, letter in enumerate(word):
        width, d = LETTERS[letter]
        colour = colours[i % len(colours)]
        lift = -jump if i % 2 else jump
        if letter not in skip:
            back += put(line(d, FAT + 2 * edge, INK) + put(line(d, FAT + 2 * edge, INK), 0, 7), left, lift)
            shade += put(line(d, FAT, dark(colour, 0.35)), left, lift + 6)
            front += put(line(d, FAT, colour), left, lift)
            shine += put(line(d, 4, PAPER), left - 4, lift - 5)
        left += width + SPACE
    return put(back + shade + front + f'<g opacity=".55">{shine}</g>', x, y, scale)


def small_word(word, x, y, scale=1.0, colour=PAPER):
    """Plain letters in one colour, for signs."""
    left, text = -width_of(word) / 2, ""
    for letter in word:
        width, d = LETTERS[letter]
        text += put(line(d, 17, colour), left)
        left += width + SPACE
    return put(text, x, y, scale)
