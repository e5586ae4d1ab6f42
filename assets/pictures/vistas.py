"""What lies around a battle: its board floats over a valley, and the land rises to both sides.

Towers are dice here too, and their pips are lit windows. All of it stays darker than the board. Everything is drawn
around the middle of the window.
"""
import math
import random

from icons import CROWN, star_shape
from style import *

EDGE = 2280  # the widest windows end here
NIGHT = "#170E3D"
PIPS = {
    1: ((0, 0),),
    2: ((-1, -1), (1, 1)),
    3: ((-1, -1), (0, 0), (1, 1)),
    4: ((-1, -1), (1, -1), (-1, 1), (1, 1)),
    5: ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1)),
    6: ((-1, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (1, 1)),
}


def mix(a, b, share):
    """Some of the first colour, and so much of the second."""
    parts = ((int(a[i : i + 2], 16), int(b[i : i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(x + (y - x) * share):02X}" for x, y in parts)


def slope(x, base, rise):
    """How high the land is: flat behind the board, higher beside it."""
    way = min(1, max(0, (abs(x) - 480) / 1000))
    return base - rise * way * way * (3 - 2 * way)


def smooth(points):
    """A line that bends softly through the middles between its points."""
    d = f"L{points[0][0]:.0f},{points[0][1]:.0f}"
    for (x, y), (nx, ny) in zip(points[1:], points[2:]):
        d += f" Q{x:.0f},{y:.0f} {(x + nx) / 2:.0f},{(y + ny) / 2:.0f}"
    return d


def outline(seed, base, rise, rough):
    dice = random.Random(seed)
    end = EDGE + 400
    points = [(x, slope(x, base, rise) + dice.uniform(-rough, rough)) for x in range(-end, end + 1, 170)]
    return f"M{-end},1300 {smooth(points)} V1300 Z"


def land(seed, base, rise, rough, fill):
    """A range of hills, with a little light on its ridge."""
    d = outline(seed, base, rise, rough)
    return path(d, mix(fill, "#A9A0FF", 0.13)) + at(0, 7, path(d, down(fill, (fill, 1, 0.3), mix(fill, NIGHT, 0.55))))


def ceiling(seed, base, rise, rough, fill):
    """The same, hanging from above."""
    return f'<g transform="scale(1,-1)">{land(seed, base, rise, rough, fill)}</g>'


def block(size, pips, wall, lamp):
    """A die that somebody lives in, standing on (0, 0)."""
    out = box(-size / 2, -size, size, size, size * 0.24, down(mix(wall, "#FFFFFF", 0.17), (wall, 1, 0.3), mix(wall, NIGHT, 0.4)))
    for x, y in PIPS[pips]:
        x, y = x * size * 0.24, y * size * 0.24 - size / 2
        out += circle(x, y, size * 0.2, halo(lamp, 0.4)) + circle(x, y, size * 0.075, mix(wall, lamp, 0.8))
    return out


def crown(size, wall, lamp):
    return at(0, -size * 0.3, path(CROWN, mix(wall, lamp, 0.3)), size / 105)


def cone(size, wall, lamp):
    flag = f"M0,{-size * 1.2} V{-size * 1.85} l{size * .55},{size * .18} l{-size * .55},{size * .18}"
    roof = f"M{-size * .62},4 Q0,-10 {size * .62},4 L{size * .07},{-size * 1.25} H{-size * .07} Z"
    return path(flag, mix(wall, lamp, 0.3), line(4, mix(wall, lamp, 0.3))) + path(roof, across(mix(wall, "#FFFFFF", 0.06), mix(wall, NIGHT, 0.5)))


def hat(size, wall, lamp):
    """A magician's, with a star."""
    d = f"M{-size * .62},-6 Q{-size * .2},{-size * .7} {-size * .06},{-size * 1.5} Q{size * .1},{-size * 1.85} {size * .52},{-size * 1.5} Q{size * .2},{-size * 1.4} {size * .34},{-size * .8} Q{size * .44},{-size * .3} {size * .62},-6 Z"
    cloth = mix(wall, "#A768FF", 0.22)
    return (
        path(d, across(mix(cloth, "#FFFFFF", 0.1), mix(cloth, NIGHT, 0.45)))
        + oval(0, -4, size * 0.86, size * 0.13, mix(cloth, NIGHT, 0.15))
        + at(size * 0.06, -size * 0.62, path(star_shape(size * 0.17, size * 0.08), mix(cloth, lamp, 0.6)))
    )


def tower(x, y, size, floors, wall, lamp, roof=None):
    """Dice on each other, each a little smaller than the one below."""
    out = ""
    for pips in floors:
        out += at(x, y, block(size, pips, wall, lamp))
        y -= size * 0.96
        size *= 0.86
    return out + (at(x, y + size * 0.05, roof(size, wall, lamp)) if roof else "")


def town(places, base, rise, wall, lamp):
    """Towers behind a ridge: where, how large, their floors and the roof."""
    return "".join(tower(x, slope(x, base, rise) + 40, size, floors, wall, lamp, roof) for x, size, floors, roof in places)


def trees(seed, base, rise, fill, shape, count=26):
    dice = random.Random(seed)
    out = ""
    for _ in range(count):
        x = dice.choice((-1, 1)) * dice.uniform(700, EDGE)
        out += at(x, slope(x, base, rise) + 20, shape(fill), dice.uniform(0.7, 1.5))
    return out


def leafy(fill):
    return box(-4, -40, 8, 60, 2, fill) + "".join(circle(x, y, r, fill) for x, y, r in ((0, -62, 27), (-20, -44, 21), (20, -44, 21)))


def fir(fill):
    return path("M0,-104 L20,-64 H12 L30,-30 H16 L36,10 H-36 L-16,-30 H-30 L-12,-64 H-20 Z", fill)


def cloud(x, y, size, fill, opacity):
    puffs = ((-95, 6, 70, 26), (-30, -16, 66, 40), (42, -8, 74, 34), (110, 8, 60, 22), (0, 14, 170, 20))
    return f'<g opacity="{opacity:g}">{at(x, y, "".join(oval(*puff, fill) for puff in puffs), size)}</g>'


def moon(x, y, r, colour):
    craters = "".join(
        circle(x + a * r, y + b * r, c * r, mix(colour, NIGHT, 0.42)) for a, b, c in ((-0.3, -0.2, 0.2), (0.34, 0.3, 0.27), (0.2, -0.5, 0.12))
    )
    return circle(x, y, r * 3.2, halo(colour, 0.24)) + circle(x, y, r, mix(colour, NIGHT, 0.33)) + craters


LAMP = "#FFD98A"


def grounds(tones):
    """From far to near."""
    top, middle, light = tones
    return mix(middle, light, 0.24), mix(middle, top, 0.3), mix(top, NIGHT, 0.45), mix(top, NIGHT, 0.75)


def kingdoms(tones):
    """Two castles look at each other across the valley."""
    light = tones[2]
    far, near, front, last = grounds(tones)
    return (
        moon(1290, -640, 86, "#D9C6FF")
        + cloud(-1500, -560, 1.5, light, 0.16) + cloud(-900, -720, 0.9, light, 0.12) + cloud(1780, -430, 1.3, light, 0.14)
        + town(((-1720, 104, (4, 2, 3), cone), (-1590, 84, (1, 2), cone), (-2130, 90, (2, 1), cone), (1590, 100, (5, 3, 1), cone), (1700, 80, (1, 2), cone), (2080, 96, (2, 4), cone)), 640, 560, mix(far, near, 0.3), mix(far, LAMP, 0.6))
        + trees(3, 640, 560, mix(far, near, 0.5), leafy)
        + land(2, 640, 560, 50, far)
        + trees(6, 760, 470, mix(near, front, 0.3), leafy)
        + town(((-1290, 120, (3, 1), cone), (-930, 124, (5, 3), cone), (-1115, 156, (6, 4, 2), crown), (-1010, 92, (1,), None), (-1215, 92, (2,), None), (-2010, 128, (4, 1), cone)), 760, 470, mix(near, front, 0.3), LAMP)
        + town(((1010, 118, (2, 1), cone), (1390, 128, (4, 3), cone), (1200, 164, (6, 5, 3), crown), (1300, 92, (1,), None), (1100, 92, (3,), None), (2010, 120, (3, 2), cone)), 760, 470, mix(near, front, 0.3), LAMP)
        + land(5, 760, 470, 40, near)
        + trees(8, 900, 330, front, leafy, 34)
        + land(9, 900, 330, 40, front)
        + land(12, 1010, 250, 30, last)
    )


def lake(tones):
    """Still water, which shows the shore a second time."""
    light = tones[2]
    far, near, front, last = grounds(tones)
    shore = 150
    above = (
        moon(-860, -440, 84, "#CFE8FF")
        + cloud(1500, -560, 1.5, light, 0.16) + cloud(960, -700, 0.9, light, 0.13) + cloud(-1850, -420, 1.2, light, 0.14)
        + land(4, shore + 130, 520, 60, mix(far, tones[1], 0.5))
        + trees(3, shore + 80, 260, mix(far, near, 0.5), fir, 40)
        + land(2, shore + 80, 260, 30, far)
        + trees(6, shore + 10, 60, mix(near, front, 0.3), fir, 40)
        + town(((1010, 112, (2, 1), cone), (1390, 118, (4, 3), cone), (1200, 150, (6, 5, 3), crown), (1300, 90, (1,), None), (1100, 90, (3,), None), (1960, 110, (3, 2), cone)), shore + 10, 60, mix(near, front, 0.3), LAMP)
        + town(((-1010, 112, (2, 1), cone), (-1560, 118, (4, 3), cone), (-1380, 104, (3, 1), cone), (-1990, 120, (5, 3, 1), cone)), shore + 10, 60, mix(near, front, 0.3), LAMP)
        + land(5, shore + 10, 60, 16, near)
    )
    dice = random.Random(5)
    ripples = "".join(
        box(dice.choice((-1, 1)) * dice.uniform(560, EDGE) - 80, shore + 12 + 700 * dice.random() ** 1.7, dice.uniform(60, 260), 4, 2, light, f'opacity="{dice.uniform(.1, .3):.2f}"')
        for _ in range(70)
    )
    clip = f'<clipPath id="shore">{box(-2 * EDGE, -1300, 4 * EDGE, 1300 + shore, 0, "#000")}</clipPath>'
    above = f'<g clip-path="url(#shore)">{above}</g>'
    return (
        clip
        + above
        + box(-2 * EDGE, shore, 4 * EDGE, 1100, 0, down(mix(tones[1], light, 0.16), (tones[1], 1, 0.3), tones[0]))
        + f'<g transform="translate(0,{2 * shore}) scale(1,-1)" opacity=".42">{above}</g>'
        + ripples
        + land(12, 1130, 420, 30, front)
        + land(15, 1200, 370, 30, last)
    )


def lantern(x, y, size, colour=LAMP):
    paper = "M-20,-30 Q0,-38 20,-30 L26,22 Q0,32 -26,22 Z"
    return at(x, y, circle(0, 0, 84, halo(colour, 0.22)) + path(paper, down(mix(colour, "#8A3F4A", 0.7), mix(colour, "#A8562E", 0.3))), size)


def school(tones):
    """Where magicians learn: hats for roofs, and lanterns in the air."""
    light = tones[2]
    far, near, front, last = grounds(tones)
    dice = random.Random(21)
    lights = "".join(
        lantern(side * (740 + 175 * i + dice.uniform(-60, 60)), -180 - (i * 307 + side * 90) % 640, dice.uniform(0.35, 0.85)) for side in (-1, 1) for i in range(9)
    )
    return (
        cloud(-1300, -640, 1.4, light, 0.14) + cloud(1650, -600, 1.5, light, 0.14)
        + town(((-1650, 100, (4, 2), hat), (-2060, 90, (2, 1), hat), (1560, 100, (5, 1), hat), (1960, 84, (1, 2), hat)), 640, 560, mix(far, near, 0.3), mix(far, LAMP, 0.6))
        + trees(3, 640, 560, mix(far, near, 0.5), leafy)
        + land(22, 640, 560, 50, far)
        + trees(6, 760, 470, mix(near, front, 0.3), leafy)
        + town(((-1260, 116, (3,), hat), (-1060, 156, (6, 4), hat), (-1950, 128, (4,), hat)), 760, 470, mix(near, front, 0.3), LAMP)
        + town(((1000, 112, (2,), hat), (1380, 120, (4,), hat), (1190, 164, (5, 3, 1), hat), (2010, 120, (3, 2), hat)), 760, 470, mix(near, front, 0.3), LAMP)
        + land(25, 760, 470, 40, near)
        + trees(8, 900, 330, front, leafy, 34)
        + land(29, 900, 330, 40, front)
        + land(32, 1010, 250, 30, last)
        + lights
    )


def balloon(x, y, size, cloth, lamp):
    silk = "M0,70 C-34,40 -82,6 -82,-46 A82,82 0 0 1 82,-46 C82,6 34,40 0,70 Z"
    stripe = "M0,70 C-16,30 -30,0 -30,-48 Q-28,-110 0,-128 Q28,-110 30,-48 C30,0 16,30 0,70 Z"
    return at(
        x,
        y,
        path("M-26,52 L-16,104 M26,52 L16,104", "none", line(3, mix(cloth, NIGHT, 0.3)))
        + path(silk, down(mix(cloth, "#FFFFFF", 0.18), (cloth, 1, 0.4), mix(cloth, NIGHT, 0.5)))
        + path(stripe, lamp, 'opacity=".16"')
        + circle(0, 84, 46, halo(LAMP, 0.4))
        + at(0, 142, block(42, 1, mix(cloth, NIGHT, 0.3), LAMP)),
        size,
    )


def island(x, y, size, grass, rock, things=""):
    stone = "M-210,0 Q-190,50 -130,76 L-96,140 L-50,128 L-6,226 L38,140 L84,156 L120,80 Q196,54 210,0 Z"
    return at(x, y, things + path(stone, down(rock, mix(rock, NIGHT, 0.6))) + oval(0, 0, 212, 26, grass) + oval(0, 5, 204, 20, mix(grass, NIGHT, 0.2)), size)


def sky_islands(tones):
    """Friends live on islands in the sky, with a bridge between them."""
    light = tones[2]
    far, near, front, last = grounds(tones)
    wall = mix(near, front, 0.2)

    def friends(side, near_home, far_home):
        rope = f"M{side * 1170},40 Q{side * 1285},130 {side * 1400},-108"
        lamps = "".join(
            lantern(side * (1170 + 230 * t), (1 - t) ** 2 * 40 + 2 * t * (1 - t) * 130 - t * t * 108 + 24, 0.36) for t in (0.15, 0.38, 0.62, 0.85)
        )
        return (
            path(rope, "none", line(9, mix(near, light, 0.45)))
            + lamps
            + island(side * 1000, 40, 0.95, mix(near, light, 0.25), near, near_home)
            + island(side * 1560, -110, 0.85, mix(near, light, 0.25), near, far_home)
        )

    def home(*towers):
        return "".join(tower(x, 14, size, floors, wall, LAMP, roof) for x, size, floors, roof in towers)

    return (
        cloud(-1500, -640, 1.5, light, 0.16) + cloud(-880, -520, 0.9, light, 0.12) + cloud(1250, -690, 1.4, light, 0.14)
        + island(2010, -400, 0.45, mix(far, light, 0.1), far, tower(0, 12, 130, (3, 1), far, LAMP, cone))
        + island(-2030, -330, 0.5, mix(far, light, 0.1), far, tower(0, 12, 130, (2, 1), far, LAMP, cone))
        + balloon(-1180, -500, 0.85, mix("#D9669E", NIGHT, 0.45), "#FFFFFF") + balloon(-1340, -400, 0.7, mix("#52C7CF", NIGHT, 0.5), "#FFFFFF")
        + balloon(880, -430, 0.7, mix("#FFC02E", NIGHT, 0.5), "#FFFFFF") + balloon(1860, -640, 0.5, mix("#52C7CF", NIGHT, 0.55), "#FFFFFF")
        + friends(-1, home((-40, 128, (5, 3), cone), (74, 84, (1,), None)), home((-84, 84, (2,), cone), (30, 140, (6, 4, 2), crown)))
        + friends(1, home((-76, 96, (2,), cone), (44, 140, (4, 5, 1), crown)), home((-30, 124, (3, 2), cone), (92, 80, (4,), None)))
        + billows(41, 640, 280, far) + billows(42, 720, 250, near) + billows(43, 860, 260, front) + billows(44, 980, 250, last)
    )


def billows(seed, base, rise, fill):
    """A sea of clouds."""
    dice = random.Random(seed)
    puffs = "".join(
        oval(x, slope(x, base, rise) + dice.uniform(-14, 30), dice.uniform(90, 170), dice.uniform(50, 90), mix(fill, "#A9A0FF", 0.12))
        for x in range(-EDGE - 100, EDGE + 101, 130)
    )
    return puffs + at(0, 12, puffs.replace(mix(fill, "#A9A0FF", 0.12), fill)) + path(outline(seed, base + 50, rise, 10), fill)


def mushroom(fill, glow):
    return (
        circle(0, -110, 150, halo(glow, 0.26))
        + path("M-15,-90 Q-8,-40 -20,20 H20 Q8,-40 15,-90 Z", down(mix(fill, glow, 0.4), fill))
        + path("M-70,-80 Q-66,-154 0,-158 Q66,-154 70,-80 Q0,-62 -70,-80 Z", down(mix(fill, glow, 0.55), mix(fill, glow, 0.16)))
        + "".join(circle(x, y, r, glow, 'opacity=".55"') for x, y, r in ((-34, -110, 8), (2, -130, 10), (36, -106, 7)))
    )


def crystals(fill, glow):
    out = circle(0, -70, 190, halo(glow, 0.24))
    for x, turn, w, h in ((-42, -22, 26, 120), (44, 20, 28, 130), (0, 0, 36, 200)):
        left, right = f"M{-w},30 V{-h + w} L0,{-h} V30 Z", f"M{w},30 V{-h + w} L0,{-h} V30 Z"
        out += at(x, 0, path(left, down(mix(fill, glow, 0.62), mix(fill, glow, 0.15))) + path(right, down(mix(fill, glow, 0.38), fill)), turn=turn)
    return out


def spikes(seed, base, rise, fill, hang=False, count=30):
    """Stone that has dripped for a long time."""
    dice = random.Random(seed)
    out = ""
    for _ in range(count):
        x, w, h = dice.choice((-1, 1)) * dice.uniform(640, EDGE), dice.uniform(24, 56), dice.uniform(90, 260)
        out += at(x, slope(x, base, rise) + 40, path(f"M{-w},0 Q{-w * .3},{-h * .5} 0,{-h} Q{w * .3},{-h * .5} {w},0 Z", fill))
    return f'<g transform="scale(1,-1)">{out}</g>' if hang else out


def cave(tones, seed, back, middle, close=""):
    """Rock above and below, with what grows or flows there between its layers."""
    far, near, front, last = grounds(tones)
    return (
        back
        + spikes(seed, 960, 330, far, True) + ceiling(seed, 960, 330, 40, far)
        + spikes(seed + 1, 640, 470, far) + land(seed + 1, 640, 470, 50, far)
        + middle
        + spikes(seed + 2, 1040, 270, near, True) + ceiling(seed + 2, 1040, 270, 40, near)
        + land(seed + 3, 780, 430, 40, near)
        + spikes(seed + 4, 920, 330, front, False, 14) + close
        + land(seed + 4, 920, 330, 40, front)
        + ceiling(seed + 5, 1090, 190, 30, front)
        + land(seed + 6, 1030, 250, 30, last)
    )


def scattered(shape, places, base, rise):
    return "".join(at(x, slope(x, base, rise) + 20, shape, size, turn) for x, size, turn in places)


def grotto(tones):
    """Mushrooms shine on what is left of an old town."""
    far, near, front, _ = grounds(tones)
    glow = "#8CF5C8"
    return cave(
        tones, 51,
        town(((-1500, 130, (4, 2), None), (1620, 130, (5, 3, 1), None)), 640, 470, mix(far, near, 0.4), glow),
        scattered(mushroom(near, glow), ((-1180, 1.3, -4), (-1010, 0.8, 6), (-1900, 1.1, 4), (1080, 1, 5), (1270, 1.5, -3), (2010, 1.2, 4)), 740, 430),
        scattered(mushroom(front, glow), ((-1560, 0.8, 5), (-1650, 0.5, -8), (1520, 0.7, -5), (940, 0.5, 4)), 880, 330),
    )


def forge(tones):
    """Glowing rock runs down the walls."""
    far, near, front, _ = grounds(tones)
    glow = "#FF9A4D"

    def fall(x, w):
        stream = f"M{-w},-800 H{w} Q{w * .5},-100 {w * 1.6},460 H{-w * 1.6} Q{-w * .5},-100 {-w},-800 Z"
        heat = oval(0, 300, w * 11, 420, halo(glow, 0.3))
        return at(x, 0, heat + path(stream, down(mix(near, glow, 0.12), mix(near, glow, 0.5))) + at(0, 0, path(f"M{-w * .3},-800 Q0,-100 {-w * .5},460 H{w * .2} Q0,-100 0,-800 Z", glow, 'opacity=".22"')))

    return cave(
        tones, 61,
        fall(-1440, 26) + fall(-1530, 10) + fall(1700, 30) + fall(1590, 9),
        town(((-1080, 140, (6, 3), cone), (-1230, 100, (2,), None), (-1960, 130, (5, 1), cone), (1370, 150, (6, 4, 1), cone), (1240, 100, (3,), None), (2060, 110, (2, 1), cone)), 740, 430, mix(near, front, 0.5), glow),
    )


def ice(tones):
    """Crystals, and dice that froze long ago."""
    far, near, front, _ = grounds(tones)
    glow = "#9FE4FF"
    return cave(
        tones, 71,
        scattered(crystals(far, glow), ((-1700, 1.5, 4), (1480, 1.6, -4)), 640, 470),
        town(((-1400, 120, (3, 1), None), (1760, 130, (5, 2), None)), 740, 430, mix(near, tones[2], 0.2), glow)
        + scattered(crystals(near, glow), ((-1130, 1.5, -6), (-1960, 1.2, 5), (1150, 1.3, 6), (2090, 1.3, -5)), 740, 430),
        scattered(crystals(front, glow), ((-1560, 0.7, 5), (1480, 0.8, -5), (-960, 0.5, 6)), 880, 330),
    )
