"""The surroundings of battles under the open sky. They are darker than the board, so that they don't distract."""
import random

from landscape import *
from style import *
from town import LAMP, cone, crown, floor, hat, tower, town

FAR, MIDWAY, NEAR, NEXT = (640, 560), (760, 470), (900, 330), (1010, 250)


def valley(seed, tones, distant, close):
    far, near, front, last = layers(tones)
    return (
        trees(3, FAR, mix(far, near, 0.3))
        + town(FAR, mix(far, near, 0.4), mix(far, LAMP, 0.6), *distant)
        + land(seed + 2, FAR, 50, far)
        + trees(6, MIDWAY, mix(near, front, 0.3))
        + town(MIDWAY, mix(near, front, 0.3), LAMP, *close)
        + land(seed + 5, MIDWAY, 40, near)
        + trees(8, NEAR, front)
        + land(seed + 9, NEAR, 40, front)
        + land(seed + 12, NEXT, 30, last)
    )


def kingdoms(tones):
    """Two castles facing each other."""
    light = tones[2]
    distant = (
        (-2130, 90, (2, 1), cone),
        (-1720, 104, (4, 2, 3), cone),
        (-1590, 84, (1, 2), cone),
        (1590, 100, (5, 3, 1), cone),
        (1700, 80, (1, 2), cone),
        (2080, 96, (2, 4), cone),
    )
    close = (
        (-2010, 128, (4, 1), cone),
        (-1290, 120, (3, 1), cone),
        (-930, 124, (5, 3), cone),
        (-1115, 156, (6, 4, 2), crown),
        (-1010, 92, (1,), None),
        (-1215, 92, (2,), None),
        (1010, 118, (2, 1), cone),
        (1390, 128, (4, 3), cone),
        (1200, 164, (6, 5, 3), crown),
        (1300, 92, (1,), None),
        (1100, 92, (3,), None),
        (2010, 120, (3, 2), cone),
    )
    clouds = cloud(-1500, -560, 1.5, light) + cloud(-900, -720, 0.9, light) + cloud(1780, -430, 1.3, light)
    return moon(1000, -640, "#D9C6FF") + clouds + valley(0, tones, distant, close)


def lantern(x, y, size):
    paper = down(mix(LAMP, "#8A3F4A", 0.7), mix(LAMP, "#A8562E", 0.3))
    return at(x, y, circle(0, 0, 84, halo(LAMP, 0.22)) + path("M-20,-30 Q0,-38 20,-30 L26,22 Q0,32 -26,22 Z", paper), size)


def school(tones):
    """A school of magic, with lanterns that rise into the air."""
    dice = random.Random(21)
    lights = "".join(
        lantern(side * (740 + 175 * i + dice.uniform(-60, 60)), -180 - (i * 307 + side * 90) % 640, dice.uniform(0.35, 0.85))
        for side in (-1, 1)
        for i in range(9)
    )
    distant = (
        (-2060, 90, (2, 1), hat),
        (-1650, 100, (4, 2), hat),
        (1560, 100, (5, 1), hat),
        (1960, 84, (1, 2), hat),
    )
    close = (
        (-1950, 128, (4,), hat),
        (-1260, 116, (3,), hat),
        (-1060, 156, (6, 4), hat),
        (1000, 112, (2,), hat),
        (1380, 120, (4,), hat),
        (1190, 164, (5, 3, 1), hat),
        (2010, 120, (3, 2), hat),
    )
    clouds = cloud(-1300, -640, 1.4, tones[2]) + cloud(1650, -600, 1.5, tones[2])
    return clouds + valley(20, tones, distant, close) + lights


def lake(tones):
    """A lake that reflects its shore."""
    top, middle, light = tones
    far, near, front, last = layers(tones)
    shore = 150
    beach, hills, mountains = (shore + 10, 60), (shore + 80, 260), (shore + 130, 520)
    towers = (
        (-1990, 120, (5, 3, 1), cone),
        (-1560, 118, (4, 3), cone),
        (-1380, 104, (3, 1), cone),
        (-1010, 112, (2, 1), cone),
        (1010, 112, (2, 1), cone),
        (1390, 118, (4, 3), cone),
        (1200, 150, (6, 5, 3), crown),
        (1300, 90, (1,), None),
        (1100, 90, (3,), None),
        (1960, 110, (3, 2), cone),
    )
    above = (
        moon(-860, -440, "#CFE8FF")
        + "".join(cloud(x, y, size, light) for x, y, size in ((1500, -560, 1.5), (960, -700, 0.9), (-1850, -420, 1.2)))
        + land(4, mountains, 60, mix(far, middle, 0.5))
        + trees(3, hills, mix(far, near, 0.5), fir, 40)
        + land(2, hills, 30, far)
        + trees(6, beach, mix(near, front, 0.3), fir, 40)
        + town(beach, mix(near, front, 0.3), LAMP, *towers)
        + land(5, beach, 16, near)
    )
    above = f'<g clip-path="url(#shore)">{above}</g>'
    dice = random.Random(5)
    ripples = ""
    for _ in range(70):
        x, y = dice.choice((-1, 1)) * dice.uniform(560, EDGE), shore + 12 + 700 * dice.random() ** 1.7
        ripples += box(x - 80, y, dice.uniform(60, 260), 4, 2, light, f'opacity="{dice.uniform(.1, .3):.2f}"')
    return (
        f'<clipPath id="shore">{box(-2 * EDGE, -1300, 4 * EDGE, 1300 + shore, 0, "#000")}</clipPath>'
        + above
        + box(-2 * EDGE, shore, 4 * EDGE, 1100, 0, down(mix(middle, light, 0.16), (middle, 1, 0.3), top))
        + f'<g transform="translate(0,{2 * shore})" opacity=".42">{hanging(above)}</g>'
        + ripples
        + land(12, (1130, 420), 30, front)
        + land(15, (1200, 370), 30, last)
    )


def billows(seed, ridge, fill):
    """A sea of clouds."""
    dice = random.Random(seed)
    puffs = [
        (x, height(x, ridge) + dice.uniform(-14, 30), dice.uniform(90, 170), dice.uniform(50, 90))
        for x in range(-EDGE - 100, EDGE + 101, 130)
    ]
    lit, dim = ("".join(oval(*puff, colour) for puff in puffs) for colour in (mix(fill, MOONLIGHT, 0.12), fill))
    return lit + at(0, 12, dim) + path(outline(seed, (ridge[0] + 50, ridge[1]), 10), fill)


def balloon(x, y, size, colour):
    cloth = mix(colour, NIGHT, 0.5)
    ropes = path("M-26,52 L-16,104 M26,52 L16,104", "none", line(3, mix(cloth, NIGHT, 0.3)))
    silk = down(mix(cloth, "#FFFFFF", 0.18), (cloth, 1, 0.4), mix(cloth, NIGHT, 0.5))
    return at(
        x,
        y,
        ropes
        + path("M0,70 C-34,40 -82,6 -82,-46 A82,82 0 0 1 82,-46 C82,6 34,40 0,70 Z", silk)
        + path("M0,70 C-16,30 -30,0 -30,-48 Q-28,-110 0,-128 Q28,-110 30,-48 C30,0 16,30 0,70 Z", "#FFFFFF", 'opacity=".16"')
        + circle(0, 84, 46, halo(LAMP, 0.4))
        + at(0, 142, floor(42, 1, mix(cloth, NIGHT, 0.3), LAMP)),
        size,
    )


def island(x, y, size, colour, grass, *towers):
    stone = "M-210,0 Q-190,50 -130,76 L-96,140 L-50,128 L-6,226 L38,140 L84,156 L120,80 Q196,54 210,0 Z"
    ground = path(stone, down(colour, mix(colour, NIGHT, 0.6))) + oval(0, 0, 212, 26, grass)
    wall = mix(colour, NIGHT, 0.3)
    homes = "".join(tower(place, 14, width, pips, roof, wall) for place, width, pips, roof in towers)
    return at(x, y, homes + ground + oval(0, 5, 204, 20, mix(grass, NIGHT, 0.2)), size)


def sky_islands(tones):
    """Islands in the sky, connected by ropes with lanterns."""
    light = tones[2]
    far, near, front, last = layers(tones)
    grass = mix(near, light, 0.25)
    clouds = "".join(cloud(x, y, size, light) for x, y, size in ((-1500, -640, 1.5), (-880, -520, 0.9), (1250, -690, 1.4)))
    ropes = ""
    for side in (-1, 1):
        ropes += path(f"M{side * 1170},40 Q{side * 1285},130 {side * 1400},-108", "none", line(9, mix(near, light, 0.45)))
        for t in (0.15, 0.38, 0.62, 0.85):
            sag = (1 - t) ** 2 * 40 + 2 * t * (1 - t) * 130 - t * t * 108
            ropes += lantern(side * (1170 + 230 * t), sag + 24, 0.36)
    return (
        clouds
        + island(-2030, -330, 0.5, far, mix(far, light, 0.1), (0, 130, (2, 1), cone))
        + island(2010, -400, 0.45, far, mix(far, light, 0.1), (0, 130, (3, 1), cone))
        + balloon(-1180, -500, 0.85, "#D9669E")
        + balloon(-1340, -400, 0.7, "#52C7CF")
        + balloon(880, -430, 0.7, "#FFC02E")
        + balloon(1860, -640, 0.5, "#52C7CF")
        + ropes
        + island(-1000, 40, 0.95, near, grass, (-40, 128, (5, 3), cone), (74, 84, (1,), None))
        + island(-1560, -110, 0.85, near, grass, (-84, 84, (2,), cone), (30, 140, (6, 4, 2), crown))
        + island(1000, 40, 0.95, near, grass, (-76, 96, (2,), cone), (44, 140, (4, 5, 1), crown))
        + island(1560, -110, 0.85, near, grass, (-30, 124, (3, 2), cone), (92, 80, (4,), None))
        + billows(41, (640, 280), far)
        + billows(42, (720, 250), near)
        + billows(43, (860, 260), front)
        + billows(44, (980, 250), last)
    )
