"""The mascot in all its feelings."""

from cast.nubo import FEELINGS, HEIGHT, WIDTH, head, nubo
from draw import picture


def pictures():
    found = {
        f"nubo/{name}": picture(WIDTH, HEIGHT, nubo(**pose), view=(-20, 0, WIDTH, HEIGHT))
        for name, pose in FEELINGS.items()
    }
    found["nubo/head"] = picture(150, 150, head(), view=(22, 11, 156, 156))
    return found
