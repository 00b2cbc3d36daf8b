"""The dance game: its stages, how its dancers move, and what belongs to the show.

A stage is `far`, `near` that lies before it, and white `lights` in the colour of the moment.
"""

from cast import dancing, stages
from colours import PAPER, SUN
from draw import flat, line, oval, picture, points_on, shape, solid, star, table


SUNNY = ("beach", "football", "playground")


def mirror_ball():
    tiles = ""
    for row in range(-5, 6):
        for column in range(-6, 7):
            x, y = column * 22 + 11 * (row % 2), row * 22
            tone = ("#eaf3ff", "#c5d3ea", "#9fb3d6", "#ffffff", "#b8a8e8")[(row * 3 + column * 2) % 5]
            tiles += flat(f"M{x - 9} {y - 9}h18v18h-18z", tone)
    return solid(oval(0, 0, 100), "#8b9cc4", inside=tiles)


def beam():
    """White light that falls from its upper end and grows faint."""
    fading = (
        '<linearGradient id="fade" x2="0" y2="1"><stop stop-color="#ffffff" stop-opacity=".75"/>'
        '<stop offset="1" stop-color="#ffffff" stop-opacity="0"/></linearGradient>'
    )
    return fading + '<path d="M160 0h60l150 880h-360z" fill="url(#fade)" stroke="none"/>'


def glow():
    fading = (
        '<radialGradient id="glow"><stop stop-color="#ffffff" stop-opacity=".8"/>'
        '<stop offset="1" stop-color="#ffffff" stop-opacity="0"/></radialGradient>'
    )
    return fading + f'<path d="{oval(300, 75, 300, 75)}" fill="url(#glow)" stroke="none"/>'


def curtain():
    """The left half, 1200 wide; it hides the stage between two scenes."""
    folds = "".join(
        flat(f"M{x} 0h{84}q-14 700 0 1440h-84q-14 -720 0 -1440z", ("#c93f55", "#b3364c", "#d94f63")[i % 3])
        for i, x in enumerate(range(0, 1200, 80))
    )
    hem = flat("M0 1350H1200V1390H0z", "#ffc845") + "".join(flat(f"M{x} 1390h26l-6 50h-14z", "#ffc845") for x in range(4, 1200, 34))
    return folds + hem + flat("M1160 0H1200V1440H1160z", "#ffc845")


def props():
    rays = "".join(
        line(f"M{x:.0f} {y:.0f}L{x * 1.25:.0f} {y * 1.25:.0f}", 12, "#ffe27a")
        for x, y in points_on((0, 0), 100, 12)
    )
    return {
        "sun": picture(280, 280, rays + flat(oval(0, 0, 84), "#ffe27a"), view=(-140, -140, 280, 280)),
        "star": picture(240, 240, solid(star(0, 8, 106, 0.56), SUN, inside=flat(star(0, 8, 60, 0.56), "#ffe9a8")), view=(-120, -120, 240, 240)),
        "ball": picture(220, 220, mirror_ball(), view=(-110, -110, 220, 220)),
        "beam": picture(380, 880, beam()),
        "glow": picture(600, 150, glow()),
        "curtain": picture(1200, 1440, curtain()),
        "hanger": picture(100, 100, line("M50 34V28Q50 16 40 18", 6) + solid("M50 34L90 56V62H10V56z", "#e0a76b") + solid("M30 50Q50 62 70 50L90 62L80 78L72 73V92H28V73L20 78L10 62z", "#ff8fa0")),
        # To be dyed.
        "trousers": picture(100, 100, solid("M26 12H74L82 88H57L50 44L43 88H18z", PAPER, "#dcdcdc")),
        "shirt": picture(100, 100, solid("M34 14Q50 26 66 14L94 32L82 52L72 46V88H28V46L18 52L6 32z", PAPER, "#dcdcdc")),
        "arrow": picture(200, 200, shape("M100 14L184 104Q190 114 178 114H134V178Q134 186 126 186H74Q66 186 66 178V114H22Q10 114 16 104z", PAPER, 8)),
    }


def pictures():
    moves = {name: {"speed": speed, "pictures": made} for name, (speed, made) in dancing.moves().items()}
    found = {"dance/moves.json": table(moves)}
    found |= {f"dance/{name}": drawing for name, drawing in props().items()}
    for name, draw in stages.STAGES.items():
        far, near, lights = draw()
        # Only the sun comes between them.
        layers = {"far": far, "near": near} if name in SUNNY else {"far": far + near}
        for layer, drawing in (layers | {"lights": lights}).items():
            found[f"dance-stages/{name}/{layer}"] = picture(stages.WIDTH, stages.HEIGHT, drawing)
    found["dance/welcome"] = picture(stages.WIDTH, stages.HEIGHT, "".join(stages.STAGES["pop"]()))
    return found
