"""The surroundings of dungeon battles: three caves."""
import random

from landscape import *
from style import *
from town import cone, town

BACK, MIDWAY, NEAR = (640, 470), (740, 430), (880, 330)  # (base, rise) of the ridges; see landscape.py


def dripstones(seed, ridge, fill, count=30):
    dice = random.Random(seed)
    out = ""
    for _ in range(count):
        x, w, h = dice.choice((-1, 1)) * dice.uniform(640, EDGE), dice.uniform(24, 56), dice.uniform(90, 260)
        stone = f"M{-w},0 Q{-w * .3},{-h * .5} 0,{-h} Q{w * .3},{-h * .5} {w},0 Z"
        out += at(x, height(x, ridge) + 40, path(stone, fill))
    return out


def cave(seed, tones, back, middle, close=""):
    """Rock above and below, with the scenery between its layers."""
    far, near, front, last = layers(tones)

    def rock(i, ridge, fill, count=30):
        return dripstones(seed + i, ridge, fill, count) + land(seed + i, ridge, 40, fill)

    return (
        back
        + hanging(rock(0, (960, 330), far))
        + rock(1, BACK, far)
        + middle
        + hanging(rock(2, (1040, 270), near))
        + land(seed + 3, (780, 430), 40, near)
        + dripstones(seed + 4, (920, 330), front, 14)
        + close
        + land(seed + 4, (920, 330), 40, front)
        + hanging(land(seed + 5, (1090, 190), 30, front))
        + land(seed + 6, (1030, 250), 30, last)
    )


def scattered(ridge, shape, *places):
    """Draws the shape on the ridge at each place: x, size and rotation."""
    return "".join(at(x, height(x, ridge) + 20, shape, size, turn) for x, size, turn in places)


def mushroom(fill, glow):
    return (
        circle(0, -110, 150, halo(glow, 0.26))
        + path("M-15,-90 Q-8,-40 -20,20 H20 Q8,-40 15,-90 Z", down(mix(fill, glow, 0.4), fill))
        + path("M-70,-80 Q-66,-154 0,-158 Q66,-154 70,-80 Q0,-62 -70,-80 Z", down(mix(fill, glow, 0.55), mix(fill, glow, 0.16)))
        + "".join(circle(x, y, r, glow, 'opacity=".55"') for x, y, r in ((-34, -110, 8), (2, -130, 10), (36, -106, 7)))
    )


def grotto(tones):
    """Glowing mushrooms in front of an old town."""
    far, near, front, _ = layers(tones)
    glow = "#8CF5C8"
    tall, small = mushroom(near, glow), mushroom(front, glow)
    return cave(
        51,
        tones,
        town(BACK, mix(far, near, 0.4), glow, (-1500, 130, (4, 2), None), (1620, 130, (5, 3, 1), None)),
        scattered(MIDWAY, tall, (-1900, 1.1, 4), (-1180, 1.3, -4), (-1010, 0.8, 6), (1080, 1, 5), (1270, 1.5, -3), (2010, 1.2, 4)),
        scattered(NEAR, small, (-1560, 0.8, 5), (-1650, 0.5, -8), (1520, 0.7, -5), (940, 0.5, 4)),
    )


def forge(tones):
    """Lava runs down the walls."""
    far, near, front, _ = layers(tones)
    glow = "#FF9A4D"

    def fall(x, w):
        stream = f"M{-w},-800 H{w} Q{w * .5},-100 {w * 1.6},460 H{-w * 1.6} Q{-w * .5},-100 {-w},-800 Z"
        heart = f"M{-w * .3},-800 Q0,-100 {-w * .5},460 H{w * .2} Q0,-100 0,-800 Z"
        return at(
            x,
            0,
            oval(0, 300, w * 11, 420, halo(glow, 0.3))
            + path(stream, down(mix(near, glow, 0.12), mix(near, glow, 0.5)))
            + path(heart, glow, 'opacity=".22"'),
        )

    towers = (
        (-1960, 130, (5, 1), cone),
        (-1080, 140, (6, 3), cone),
        (-1230, 100, (2,), None),
        (1370, 150, (6, 4, 1), cone),
        (1240, 100, (3,), None),
        (2060, 110, (2, 1), cone),
    )
    return cave(
        61,
        tones,
        fall(-1440, 26) + fall(-1530, 10) + fall(1700, 30) + fall(1590, 9),
        town(MIDWAY, mix(near, front, 0.5), glow, *towers),
    )


def crystals(fill, glow):
    lit = down(mix(fill, glow, 0.62), mix(fill, glow, 0.15))
    out = circle(0, -70, 190, halo(glow, 0.24))
    for x, turn, w, h in ((-42, -22, 26, 120), (44, 20, 28, 130), (0, 0, 36, 200)):
        sides = (-w, lit), (w, down(mix(fill, glow, 0.38), fill))
        out += at(x, 0, "".join(path(f"M{s},30 V{w - h} L0,{-h} V30 Z", tone) for s, tone in sides), turn=turn)
    return out


def ice(tones):
    """Crystals and frozen dice."""
    far, near, front, _ = layers(tones)
    glow = "#9FE4FF"
    return cave(
        71,
        tones,
        scattered(BACK, crystals(far, glow), (-1700, 1.5, 4), (1480, 1.6, -4)),
        town(MIDWAY, mix(near, tones[2], 0.2), glow, (-1400, 120, (3, 1), None), (1760, 130, (5, 2), None))
        + scattered(MIDWAY, crystals(near, glow), (-1960, 1.2, 5), (-1130, 1.5, -6), (1150, 1.3, 6), (2090, 1.3, -5)),
        scattered(NEAR, crystals(front, glow), (-1560, 0.7, 5), (1480, 0.8, -5), (-960, 0.5, 6)),
    )
