"""Pictures for children's profiles: 18, and the same children in winter. `NN` is the avatar's index."""

from cast.people import CHILDREN, bust, hat
from colours import LEAF, LEFT, PAPER, RED, SUN, TEAL, UP, VIOLET
from draw import clipped, picture

HATS = ("bobble", "pointed", "muffs", "antlers", "fur")
WOOLS = (LEFT, TEAL, SUN, VIOLET, LEAF, UP)


def badge(drawing):
    """The bust in a round badge; the head may look over its upper edge."""
    return picture(200, 200, clipped("M0 0H200V100A100 96 0 0 1 0 100z", drawing))


def pictures():
    found = {}
    for i, person in enumerate(CHILDREN.values()):
        found[f"avatars/{i:02}"] = badge(bust(person))
        kind = HATS[i % len(HATS)] if person.hair != "scarf" else "muffs"
        wool = RED if kind == "pointed" else WOOLS[i % len(WOOLS)]
        cap = hat(wool, PAPER if kind != "fur" else "#e9d3b8", kind)
        found[f"avatars/winter-{i:02}"] = badge(
            bust(person, "laughing" if i % 3 == 0 else "happy", cap, WOOLS[(i + 2) % len(WOOLS)])
        )
    return found
