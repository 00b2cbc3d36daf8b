"""The race's cars. They drive to the right on (0, 0).

A car has a body, which is white and painted in the game, details that keep their colours,
two wheels that turn, a place for a sticker, and a driver who looks out at the top.
"""

from dataclasses import dataclass
from colours import BERRY, GOLD, INK, LEAF, LEFT, ORANGE, PAPER, STEEL, SUN, TEAL, UP, VIOLET, WOOD
from draw import box, dark, flat, line, oval, put, shape, solid, star

WHITE = "#ffffff"
SHADE = "#d4d4d4"
GLASS = "#d9f3ff"


@dataclass(frozen=True)
class Car:
    body: str
    details: str
    wheels: tuple = ((62, -26), (-62, -26))  # front, back
    size: float = 1.0  # of a wheel, whose own radius is 26
    driver: tuple = (-8, -104)  # middle of the head
    sticker: tuple = (-10, -50)
    paint: int = 0  # its colour when it is new


def paint(*shapes):
    return "".join(solid(d, WHITE, SHADE, (-6, -7), 6) for d in shapes)


def lamp(x, y, r=8):
    return shape(oval(x, y, r), "#fff3b8", 5)


def trolley():
    body = "M-104 -96H104L84 -26H-84z"
    rim = solid(box(-112, -108, 224, 20, 9), STEEL, width=6)
    ribs = line("M-56 -84L-46 -34M56 -84L46 -34", 6, SHADE)
    ore = "".join(
        solid(d, c, width=5)
        for d, c in (
            ("M50 -104L58 -132L78 -138L92 -112L88 -104z", TEAL),
            ("M-92 -104L-88 -126L-66 -130L-58 -104z", BERRY),
        )
    )
    return Car(
        paint(body),
        ore + rim + ribs + lamp(92, -62),
        driver=(0, -126),
        sticker=(0, -60),
        wheels=((54, -22), (-54, -22)),
        size=0.85,
        paint=5,
    )


def beetle():
    """A beetle on wheels."""
    body = "M-108 -34Q-108 -104 -30 -110Q30 -112 56 -84Q104 -80 110 -44Q112 -26 96 -26H-98Q-108 -26 -108 -34z"
    feelers = (
        line("M78 -80Q88 -104 106 -104M64 -86Q66 -112 82 -120", 6)
        + flat(oval(108, -104, 6), INK)
        + flat(oval(84, -121, 6), INK)
    )
    eye = shape(oval(86, -56, 15), PAPER, 5) + flat(oval(90, -55, 7), INK) + flat(oval(92, -58, 2.6), PAPER)
    wing = line("M-30 -108Q-22 -70 -40 -28M52 -82Q46 -50 54 -28", 5)
    dots = "".join(
        flat(oval(x, y, r), INK, 0.8) for x, y, r in ((-82, -62, 11), (-58, -88, 8), (14, -92, 9), (32, -44, 7))
    )
    return Car(
        paint(body),
        feelers + wing + dots + eye + line("M96 -36q6 4 10 -2", 4),
        driver=(-6, -122),
        sticker=(-8, -62),
        paint=0,
    )


def ice_cream():
    body = "M-112 -26V-118Q-112 -126 -104 -126H40V-92H76Q92 -92 98 -72L108 -48V-26z"
    awning = "".join(
        solid(f"M{x} -122H{x + 25}V-100Q{x + 12} -88 {x} -100z", c, width=5)
        for x, c in zip(range(-100, 20, 25), (BERRY, PAPER, BERRY, PAPER, BERRY))
    )
    window = shape(box(-100, -102, 124, 34, 4), GLASS, 5) + solid(box(-108, -72, 140, 12, 5), WOOD, width=5)
    cone = put(
        solid("M-16 0L0 44L16 0z", "#e8b06a", width=5, inside=line("M-12 8L6 30M12 8L-6 30", 3, "#c98a4a"))
        + solid("M-22 2A14 14 0 0 1 -16 -22A18 18 0 0 1 16 -22A14 14 0 0 1 22 2z", BERRY, width=5)
        + flat(oval(0, -36, 7), LEFT),
        -92,
        -156,
        turn=-14,
    )
    return Car(
        paint(body),
        cone + awning + window + shape("M50 -84H74Q82 -84 86 -72L90 -58H50z", GLASS, 5) + lamp(100, -40),
        driver=(14, -142),
        sticker=(-36, -44),
        paint=3,
    )


def bus():
    body = "M-118 -26V-112Q-118 -124 -106 -124H66Q84 -124 90 -106L98 -74Q118 -72 118 -52V-26z"
    windows = "".join(shape(box(x, -110, 32, 30, 6), GLASS, 5) for x in (-106, -66, -26, 14)) + shape(
        "M56 -110H68Q74 -110 77 -102L83 -80H56z", GLASS, 5
    )
    stripes = flat(box(-116, -66, 214, 7), INK) + flat(box(-116, -54, 230, 5), INK)
    return Car(
        paint(body),
        windows + stripes + solid(box(-44, -136, 44, 14, 5), LEFT, width=5) + lamp(110, -48),
        driver=(-22, -154),
        sticker=(-14, -40),
        paint=3,
    )


def fire_truck():
    body = "M-118 -26V-84H34V-118Q34 -126 42 -126H76Q88 -126 92 -114L102 -76Q116 -74 116 -56V-26z"
    ladder = put(
        line("M-104 0H34M-104 -16H34" + "".join(f"M{x} 0V-16" for x in range(-92, 34, 22)), 13)
        + line("M-104 0H34M-104 -16H34" + "".join(f"M{x} 0V-16" for x in range(-92, 34, 22)), 5, STEEL),
        0,
        -92,
        turn=-6,
    )
    hose = shape(oval(-74, -56, 18), SUN, 5) + line(oval(-74, -56, 9), 4)
    return Car(
        paint(body),
        ladder
        + hose
        + shape("M46 -112H72Q78 -112 80 -104L87 -80H46z", GLASS, 5)
        + solid(box(48, -140, 24, 15, 6), UP, width=5)
        + lamp(108, -50)
        + flat(box(-40, -60, 130, 8, 3), PAPER),
        driver=(-10, -146),
        sticker=(10, -42),
        paint=0,
    )


def brougham():
    """A round old coach with lanterns."""
    body = "M-84 -30Q-104 -64 -88 -112Q-84 -122 -74 -122H30Q42 -122 44 -112Q56 -74 92 -66Q112 -60 108 -30z"
    trim = line("M-92 -86H48", 5, GOLD) + line("M-92 -78H50", 3, GOLD)
    door = (
        solid("M-46 -32V-74H10V-32z", "#fff3df", width=5)
        + flat(oval(0, -52, 4), GOLD)
        + shape(box(-78, -112, 48, 24, 10), GLASS, 5)
        + shape(box(-18, -112, 48, 24, 10), GLASS, 5)
    )
    lantern = (
        line("M56 -84V-96", 5)
        + solid(box(48, -114, 18, 22, 5), "#fff3b8", width=5)
        + solid("M44 -114H70L57 -126z", GOLD, width=5)
    )
    roof = solid("M-96 -122Q-24 -146 52 -122z", "#5d3f96", width=6)
    return Car(
        paint(body),
        trim + door + roof + lantern,
        driver=(-20, -158),
        sticker=(-18, -54),
        wheels=((70, -24), (-62, -30)),
        size=1.05,
        paint=4,
    )


def jeep():
    body = "M-108 -26V-74Q-108 -82 -100 -82H30L36 -86H92Q108 -86 110 -68V-26z"
    bars = line("M-92 -82V-128H-4L22 -84", 16) + line("M-92 -82V-128H-4L22 -84", 6, STEEL)
    spare = shape(oval(-112, -62, 20), "#46527a", 5) + flat(oval(-112, -62, 10), STEEL)
    return Car(
        paint(body),
        bars
        + spare
        + line("M-60 -74V-34M16 -74V-34", 4)
        + flat(box(-54, -66, 12, 5, 2), INK)
        + line("M62 -74V-50M74 -74V-50M86 -74V-50", 5)
        + lamp(104, -56),
        driver=(-40, -112),
        sticker=(-22, -54),
        size=1.15,
        wheels=((66, -30), (-62, -30)),
        paint=1,
    )


def bike():
    """A motor bike with a big tank."""
    body = "M-76 -70Q-70 -94 -36 -84H-8Q10 -106 44 -92Q56 -84 48 -70Q20 -56 -10 -60H-50Q-68 -58 -76 -70z"
    fork = line("M66 -26L36 -112H14", 15) + line("M66 -26L36 -112H14", 6, STEEL)
    frame = (
        line("M-66 -26L-30 -66L10 -30H-20z", 14)
        + line("M-66 -26L-30 -66L10 -30H-20z", 5, STEEL)
        + solid(oval(-4, -40, 18), STEEL, width=5)
        + line("M-14 -40H6M-12 -34H4M-12 -46H4", 3)
    )
    pipe = line("M-4 -26H-84", 15) + line("M-4 -26H-84", 6, STEEL)
    seat = solid("M-84 -88Q-60 -80 -14 -86Q-14 -98 -30 -98Q-62 -92 -84 -100z", "#5a4a78", width=5)
    return Car(
        paint(body),
        pipe + frame + fork + seat + lamp(54, -94, 10),
        driver=(-44, -140),
        sticker=(18, -78),
        size=1.2,
        wheels=((72, -31), (-70, -31)),
        paint=2,
    )


def racing_car():
    body = "M-112 -34Q-118 -62 -92 -68L-46 -56H10L40 -70Q84 -70 122 -36Q122 -26 112 -26H-102Q-110 -26 -112 -34z"
    wing = solid("M-126 -104H-78V-90H-92L-88 -64H-106L-110 -90H-126z", "#3d4a78", width=6)
    nose = solid("M96 -40H130Q134 -26 122 -22H92z", "#3d4a78", width=6)
    stripe = flat("M-108 -42H116V-34H-108z", PAPER) + shape(oval(56, -52, 13), PAPER, 4) + line("M52 -55L57 -59V-45", 4)
    return Car(
        paint(body),
        wing + stripe + nose + shape("M2 -58L18 -80H26L34 -66z", GLASS, 5),
        driver=(-28, -88),
        sticker=(-16, -46),
        wheels=((72, -26), (-74, -28)),
        size=1.05,
        paint=0,
    )


def submarine():
    body = "M-112 -70Q-106 -118 -30 -118H40Q112 -118 116 -70Q112 -22 40 -22H-30Q-106 -22 -112 -70z"
    tower = solid("M-44 -114L-36 -140H28L36 -114z", STEEL, width=6)
    ports = "".join(shape(oval(x, -70, 17), GLASS, 6) for x in (-12, 34)) + shape(
        "M68 -96Q104 -88 104 -66Q98 -50 70 -50z", GLASS, 6
    )
    fin = solid("M-104 -84L-138 -112V-32L-104 -56z", SUN, width=6)
    return Car(
        paint(body),
        fin + tower + ports + line("M-92 -70H-40", 5),
        driver=(-4, -164),
        sticker=(-62, -72),
        size=0.01,
        wheels=((50, -30), (-50, -30)),
        paint=5,
    )


CARS = {
    "MiningTrolley": trolley, "Beetle": beetle, "IceCreamTruck": ice_cream, "SchoolBus": bus, "FireTruck": fire_truck,
    "Brougham": brougham, "Jeep": jeep, "Bike": bike, "RacingCar": racing_car, "Submarine": submarine,
}  # fmt: skip


def tyre(i):
    """Ten sets of wheels, round (0, 0), radius 26."""
    hub = (STEEL, SUN, LEFT, TEAL, PAPER, VIOLET, "#e8b06a", UP, BERRY, LEAF)[i]
    rubber = ("#46527a", "#46527a", "#46527a", "#46527a", LEFT, "#46527a", "#a8704c", PAPER, "#ff9fb2", "#46527a")[i]
    text = shape(oval(0, 0, 23), rubber, 6)
    if i == 6:  # a biscuit
        return text + "".join(
            flat(oval(x, y, 3), "#5d3a28") for x, y in ((-9, -8), (8, -11), (0, 2), (-11, 7), (10, 8))
        )
    if i == 8:  # a doughnut
        sprinkles = "".join(
            put(flat(box(-3.5, -1.3, 7, 2.6, 1.3), c), x, y, turn=t)
            for x, y, t, c in (
                (-13, -7, 20, PAPER),
                (2, -15, 70, SUN),
                (14, -4, 0, UP),
                (9, 12, 50, PAPER),
                (-9, 12, 110, SUN),
            )
        )
        return text + sprinkles + shape(oval(0, 0, 7), "#fff3df", 4)
    text += flat(oval(0, 0, 14), hub)
    if i == 1:
        text += flat(star(0, 0, 12), PAPER)
    elif i == 2:
        text += "".join(put(flat("M0 0Q-7 -12 0 -13Q7 -12 0 0z", PAPER), turn=t) for t in range(0, 360, 60))
    elif i == 4:
        text += line("M0 0a4 4 0 1 1 4 -4a9 9 0 1 1 -11 2", 4, LEFT)
    elif i == 5:
        text += flat(oval(-5, -2, 2.4, 3), INK) + flat(oval(5, -2, 2.4, 3), INK) + line("M-5 4q5 5 10 0", 2.6)
    elif i == 7:
        text += "".join(put(line("M0 -4V-12M0 -9l-3 -3M0 -9l3 -3", 2.4, PAPER), turn=t) for t in range(0, 360, 60))
    elif i == 9:
        text += flat("M0 -11L10 6H-10z", PAPER)
    else:
        text += line("M-11 0H11M-5.5 -9.5L5.5 9.5M5.5 -9.5L-5.5 9.5", 4.5)
    return text + flat(oval(0, 0, 3.6), INK)


def sticker(i):
    """Twelve stickers, 60 wide round (0, 0)."""

    def edge(d, colour, inside=""):
        return line(d, 10, PAPER) + solid(d, colour, width=3.5, inside=inside)

    smile = flat(oval(-7, -3, 3, 4), INK) + flat(oval(7, -3, 3, 4), INK) + line("M-7 6q7 7 14 0", 3)
    return (
        edge(star(0, 2, 25), SUN), edge("M4 -26L-17 6H-3L-6 26L18 -7H4z", SUN), edge("M0 22Q-27 2 -24 -13Q-20 -25 -9 -21Q-3 -19 0 -12Q3 -19 9 -21Q20 -25 24 -13Q27 2 0 22z", LEFT),
        edge("M-4 24Q-28 12 -18 -8Q-14 -2 -10 -2Q-14 -20 4 -28Q2 -14 12 -8Q22 2 16 14Q12 24 -4 24z", ORANGE, flat("M0 22Q-12 14 -4 2Q8 8 8 16Q6 22 0 22z", SUN)),
        edge(oval(0, 0, 22), PAPER) + line("M-3 -9L3 -13V13", 6), edge(oval(0, 0, 22), PAPER) + line("M-8 -6Q-7 -13 0 -13Q9 -13 8 -5Q7 0 -9 13H10", 6),
        edge(oval(0, 0, 22), SUN) + smile, edge("M0 -24Q20 4 16 14Q10 24 0 24Q-10 24 -16 14Q-20 4 0 -24z", UP),
        edge("M-24 4Q-24 -18 0 -18Q24 -18 24 4L18 2L12 8L6 2L0 8L-6 2L-12 8L-18 2z", VIOLET) + flat(oval(-8, -6, 3), INK) + flat(oval(8, -6, 3), INK),
        edge("M0 0Q-26 -26 -25 -4Q-26 20 0 0Q26 -26 25 -4Q26 20 0 0z", BERRY), edge("M-22 12L-26 -12L-12 0L0 -20L12 0L26 -12L22 12z", GOLD),
        put(edge(oval(0, 0, 22), TEAL) + "".join(flat(oval(x, y, r), PAPER) for x, y, r in ((0, 6, 8), (-11, -4, 4.5), (-4, -11, 4.5), (5, -11, 4.5), (12, -3, 4.5))), 0, 0),
    )[i]  # fmt: skip


PAINTS = (
    "#f2586b",
    "#4fd08f",
    "#4d9bf0",
    "#ffc845",
    "#a98be8",
    "#3fc1b8",
    "#ffa04d",
    "#ff9fcf",
    "#8fd6f7",
    "#b8d84a",
    "#c58a5c",
    "#5f6fb8",
)


def painted(name, colour=None, wheels=0, badge=0, driver=""):
    """A whole car, for tiles and scenes."""
    car = CARS[name]()
    colour = colour or PAINTS[car.paint]
    body = car.body.replace(WHITE, colour).replace(SHADE, dark(colour, 0.2))
    discs = "".join(put(tyre(wheels), x, y, car.size) for x, y in car.wheels) if car.size > 0.1 else ""
    mark = put(sticker(badge), *car.sticker, 0.7) if badge is not None else ""
    return put(driver, *car.driver, 0.9) + body + car.details + mark + discs
