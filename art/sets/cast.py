"""The shared figures, ready to use: children, teeth, bacteria, animals, vehicles and brushes."""

from cast import animals, brush, people, toothfolk, vehicles
from cast.animals import SITTING
from cast.brush import FAMILIES, charger, paste
from cast.people import CHILDREN, GROWN_UPS
from cast.toothfolk import TOOTH
from colours import LEAF, SUN, UP
from draw import picture, put

# What a child or a grown-up can be seen doing.
POSES = {
    "": {},
    "-waving": dict(feeling="laughing", arms=((-25, -10), (110, 165))),
    "-cheering": dict(feeling="excited", arms=((-115, -155), (115, 155)), lift=-8),
    "-brushing": dict(
        feeling="brushing", arms=((-25, -10), (62, 178)), held=("", put(brush.in_hand(UP), turn=-68, scale=0.68))
    ),
}


def pictures():
    found = {}

    def standing(name, drawing, width, height):
        """Feet at the bottom's middle."""
        found[name] = picture(width, height, drawing, view=(-width / 2, 8 - height, width, height))

    def round_(name, drawing, width, height=None):
        height = height or width
        found[name] = picture(width, height, drawing, view=(-width / 2, -height / 2, width, height))

    for name, person in CHILDREN.items():
        for pose, how in POSES.items():
            standing(f"children/{name}{pose}", people.stand(person, **how), 160, 210)
    for name, person in GROWN_UPS.items():
        standing(f"children/{name}", people.stand(person), 160, 240)

    for i, kind in enumerate(TOOTH):
        for feeling, state, wear in (
            ("happy", "clean", ""),
            ("laughing", "shining", ""),
            ("excited", "foam", ""),
            ("worried", "dirty", ""),
            ("crying", "hole", ""),
            ("proud", "clean", ("cape", "crown", "helmet", "bow")[i]),
        ):
            name = state if not wear else "hero"
            standing(
                f"teeth/{kind}-{name}",
                toothfolk.tooth(kind, feeling, (40, 140 if state == "shining" else 40), state, wear),
                140,
                140,
            )
    for i in range(6):
        for frame in range(8):
            round_(f"bacteria/{i}-{frame}", toothfolk.bacterium(i, phase=frame / 8), 110)
    for frame in range(8):
        round_(f"bacteria/burst-{frame}", toothfolk.burst(LEAF, frame), 130)

    for kind in SITTING:
        standing(f"animals/{kind}", animals.animal(kind), 170, 180)
        standing(f"animals/{kind}-happy", animals.animal(kind, "laughing", paws=(0, 1)), 170, 180)
    for name in ("frog", "penguin", "owl", "chick", "snail", "turtle"):
        standing(f"animals/{name}", getattr(animals, name)(), 140, 140)
    for name, size in (("bee", 110), ("butterfly", 100), ("ladybird", 90), ("fish", 130)):
        round_(f"animals/{name}", put(getattr(animals, name)(), 0, 14 if name == "bee" else 0), size)
    round_("animals/whale", animals.whale(), 220, 170)

    for name in ("car", "bus", "train", "tractor", "engine", "digger"):
        standing(f"vehicles/{name}", getattr(vehicles, name)(), 230, 130)
    for name, size in (("rocket", 220), ("plane", 200), ("submarine", 200)):
        round_(f"vehicles/{name}", getattr(vehicles, name)(), size)
    standing("vehicles/ship", put(vehicles.ship(), 0, -4), 200, 120)

    for family in FAMILIES:
        whole = (60, 260)
        found[f"brushes/{family}"] = picture(*whole, brush.brush(family))
        found[f"brushes/{family}-side"] = picture(*whole, brush.brush(family, side=True))
        found[f"brushes/{family}-on"] = picture(100, 260, brush.glowing(family, SUN), view=(-20, 0, 100, 260))
    found["brushes/charger"] = picture(100, 60, charger())
    found["brushes/paste"] = picture(60, 130, paste())
    found["brushes/beaker"] = picture(80, 100, brush.beaker())
    return found
