"""The one palette of all pictures. The first block is the interface's own (engine/ui/Palette.h)."""

from draw import INK  # noqa: F401 (one of the interface's colours)

PAPER = "#ffffff"
MIST = "#eef4f7"
STONE = "#a8b6c4"
SKY = "#c7f2f6"
LEAF = "#4fd08f"
SUN = "#ffc845"
BERRY = "#ff8fa0"
PLUM = "#d5bdf0"

# The four sides of the mouth.
UP = "#5bc6ee"
DOWN = "#72d856"
LEFT = "#ff7585"
RIGHT = "#ffd258"
SIDES = {"up": UP, "down": DOWN, "left": LEFT, "right": RIGHT}

CHEEK = "#ff8fa0"
TONGUE = "#ff7585"
MOUTH = "#8a2846"

SKINS = ["#ffe0c7", "#f9cda6", "#e8ac7c", "#c98756", "#a56b49", "#85583f"]
HAIRS = {
    "black": "#3b3450",
    "brown": "#8a5a3c",
    "chestnut": "#b4673a",
    "blond": "#ffd76e",
    "red": "#f4824a",
    "sand": "#d9a862",
}

WOOD = "#d99a5e"
EARTH = "#b97f55"
GOLD = "#ffc845"
STEEL = "#c5d3de"
VIOLET = "#a98be8"
TEAL = "#3fc1b8"
ORANGE = "#ffa04d"
RED = "#f2586b"
BLUE = "#4d9bf0"
