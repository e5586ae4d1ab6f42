"""The landscape around a battle. The board floats above a valley, with hills on both sides.

The middle of the window is (0, 0). A ridge is (base, rise): its y position behind the board, and how much higher it is
on both sides.
"""
import random

from style import *

EDGE = 2280  # the pictures of the landscape end here
NIGHT, MOONLIGHT = "#170E3D", "#A9A0FF"


def mix(a, b, share):
    """Mixes two colours. `share` is that of the second one."""
    parts = ((int(a[i : i + 2], 16), int(b[i : i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(x + (y - x) * share):02X}" for x, y in parts)


def layers(tones):
    """Four colours of the landscape, from far to near. Nearer ones are darker."""
    top, middle, light = tones
    return mix(middle, light, 0.24), mix(middle, top, 0.3), mix(top, NIGHT, 0.45), mix(top, NIGHT, 0.75)


def height(x, ridge):
    base, rise = ridge
    way = min(1, max(0, (abs(x) - 480) / 1000))
    return base - rise * way * way * (3 - 2 * way)


def outline(seed, ridge, rough):
    dice = random.Random(seed)
    end = EDGE + 400
    points = [(x, height(x, ridge) + dice.uniform(-rough, rough)) for x in range(-end, end + 1, 170)]
    d = f"M{-end},1300 L{-end},{points[0][1]:.0f}"
    for (x, y), (nx, ny) in zip(points[1:], points[2:]):  # a smooth curve through the middle between each two points
        d += f" Q{x:.0f},{y:.0f} {(x + nx) / 2:.0f},{(y + ny) / 2:.0f}"
    return d + " V1300 Z"


def land(seed, ridge, rough, fill):
    d = outline(seed, ridge, rough)
    earth = down(fill, (fill, 1, 0.3), mix(fill, NIGHT, 0.55))
    return path(d, mix(fill, MOONLIGHT, 0.13)) + at(0, 7, path(d, earth))


def hanging(inner):
    return f'<g transform="scale(1,-1)">{inner}</g>'


def leafy(fill):
    crown = ((0, -62, 27), (-20, -44, 21), (20, -44, 21))
    return box(-4, -40, 8, 60, 2, fill) + "".join(circle(x, y, r, fill) for x, y, r in crown)


def fir(fill):
    return path("M0,-104 L20,-64 H12 L30,-30 H16 L36,10 H-36 L-16,-30 H-30 L-12,-64 H-20 Z", fill)


def trees(seed, ridge, fill, shape=leafy, count=30):
    dice = random.Random(seed)
    places = [(dice.choice((-1, 1)) * dice.uniform(700, EDGE), dice.uniform(0.7, 1.5)) for _ in range(count)]
    return "".join(at(x, height(x, ridge) + 20, shape(fill), size) for x, size in places)


def cloud(x, y, size, fill):
    puffs = ((-95, 6, 70, 26), (-30, -16, 66, 40), (42, -8, 74, 34), (110, 8, 60, 22), (0, 14, 170, 20))
    return f'<g opacity=".14">{at(x, y, "".join(oval(*puff, fill) for puff in puffs), size)}</g>'


def moon(x, y, colour):
    craters = ((-26, -17, 17), (29, 26, 23), (17, -43, 10))
    return at(
        x,
        y,
        circle(0, 0, 280, halo(colour, 0.24))
        + circle(0, 0, 86, mix(colour, NIGHT, 0.33))
        + "".join(circle(a, b, r, mix(colour, NIGHT, 0.42)) for a, b, r in craters),
    )
