"""The names of the app and its editions, the splash and the app's sign."""

from cast.lettering import LETTERS, SPACE, lettering, width_of
from cast.nubo import head, nubo, shadow
from cast.scenery import Layer, cloud, ridge, sky
from colours import DOWN, LEFT, PLUM, SUN, TEAL, UP, VIOLET
from draw import box, flat, picture, put, solid

# Names of the sister games, with the colours of their world.
GAMES = {
    "glimmora": (VIOLET, TEAL),
    "magic": (VIOLET, LEFT, SUN),
    "sky": (UP, "#8adcf5"),
    "paint": (LEFT, SUN, DOWN, UP, VIOLET),
    "dance": (LEFT, PLUM),
}


def logo(x, y, scale=1.0):
    """The app's name: Nubo looks out of the o."""
    word = "molarix"
    middle = -width_of(word) / 2 + LETTERS["m"][0] + SPACE + LETTERS["o"][0] / 2
    face = put(head("laughing"), middle, -34, 0.72, about=(100, 100))
    return put(lettering(word, 0, 0, skip="o") + face, x, y, scale)


def splash(width, height):
    air = Layer("#ffffff", 0.1)
    ground = height * 0.72
    clouds = "".join(
        cloud(air, width * x, height * y, size)
        for x, y, size in ((0.14, 0.14, 260), (0.84, 0.2, 310), (0.4, 0.08, 170), (0.72, 0.4, 170), (0.22, 0.42, 200))
    )
    hills = flat(ridge(width, height, ground, 40, 1, 1.0), "#c4efd0") + flat(
        ridge(width, height, ground + 110, 40, 1, 3.4), "#9be3a6"
    )
    size = min(height * 0.5, width * 0.62) / 220
    stand = height * (0.865 if height > width else 0.93)
    figure = put(shadow() + nubo("laughing", (35, 150), lean=-3, sway=4), width / 2, stand, size, about=(100, 205))
    return (
        sky(width, height, "#8fdcf2", "#eafaf4")
        + clouds
        + hills
        + logo(width / 2, height * (0.33 if height > width else 0.3), min(width * 0.74, 1100) / 520)
        + figure
    )


def app_sign():
    rays = "".join(put(flat("M-16 0L-34 -190H34L16 0z", "#8adcf5"), 128, 140, turn=30 * i) for i in range(12))
    return solid(box(4, 4, 248, 248, 62), UP, None, (-6, -8), 8, rays) + put(
        nubo("laughing", (35, 150), sway=4), 128, 232, 1.0, about=(100, 205)
    )


def pictures():
    found = {
        "brand/logo": picture(600, 200, logo(300, 140)),
        "brand/splash": picture(1440, 1920, splash(1440, 1920)),
        "brand/splash-wide": picture(2340, 1080, splash(2340, 1080)),
        "brand/app": picture(256, 256, app_sign()),
    }
    for game, colours in GAMES.items():
        found[f"brand/{game}"] = picture(
            600, 200, lettering(game, 300, 130, min(1.08, 560 / (width_of(game) + 50)), colours)
        )
    return found
