"""Towers in the landscape around a battle. They consist of dice, whose pips are lit windows."""
from icons import CROWN, star_shape
from landscape import MOONLIGHT, NIGHT, height, mix
from style import *

LAMP = "#FFD98A"
PIPS = {
    1: ((0, 0),),
    2: ((-1, -1), (1, 1)),
    3: ((-1, -1), (0, 0), (1, 1)),
    4: ((-1, -1), (1, -1), (-1, 1), (1, 1)),
    5: ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)),
    6: ((-1, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (1, 1)),
}


def floor(size, pips, wall, lamp):
    """One die of a tower. Its bottom is at (0, 0)."""
    face = down(mix(wall, "#FFFFFF", 0.17), (wall, 1, 0.3), mix(wall, NIGHT, 0.4))
    out = box(-size / 2, -size, size, size, size * 0.24, face)
    for x, y in PIPS[pips]:
        x, y = x * size * 0.24, y * size * 0.24 - size / 2
        out += circle(x, y, size * 0.2, halo(lamp, 0.4)) + circle(x, y, size * 0.075, mix(wall, lamp, 0.8))
    return out


# The roofs are for a tower about 100 units wide. `tower` scales them.
def crown(wall, lamp):
    return at(0, -30, path(CROWN, mix(wall, lamp, 0.3)), 0.95)


def cone(wall, lamp):
    flag = mix(wall, lamp, 0.3)
    roof = across(mix(wall, MOONLIGHT, 0.1), mix(wall, NIGHT, 0.5))
    return path("M0,-120 V-185 l55,18 l-55,18", flag, line(4, flag)) + path("M-62,4 Q0,-10 62,4 L7,-125 H-7 Z", roof)


def hat(wall, lamp):
    """A magician's hat."""
    cloth = mix(wall, "#A768FF", 0.22)
    felt = "M-62,-6 Q-20,-70 -6,-150 Q10,-185 52,-150 Q20,-140 34,-80 Q44,-30 62,-6 Z"
    return (
        path(felt, across(mix(cloth, "#FFFFFF", 0.1), mix(cloth, NIGHT, 0.45)))
        + oval(0, -4, 86, 13, mix(cloth, NIGHT, 0.15))
        + at(6, -62, path(star_shape(17, 8), mix(cloth, lamp, 0.6)))
    )


def tower(x, y, size, pips, roof, wall, lamp=LAMP):
    """Dice on top of each other, each a little smaller than the one below."""
    out = ""
    for count in pips:
        out += at(x, y, floor(size, count, wall, lamp))
        y -= size * 0.96
        size *= 0.86
    return out + (at(x, y + size * 0.05, roof(wall, lamp), size / 100) if roof else "")


def town(ridge, wall, lamp, *towers):
    """Towers behind a ridge: x, size, pips and roof."""
    return "".join(tower(x, height(x, ridge) + 40, size, pips, roof, wall, lamp) for x, size, pips, roof in towers)
