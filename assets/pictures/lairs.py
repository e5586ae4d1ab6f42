"""The background of each boss when it is announced."""
import random

from icons import gear_shape, star_shape
from style import *
from towers import swirl

WIDTH, HEIGHT = 360, 312  # of the picture; the scenery is drawn around (0, 0)


def ground(colour, top=96):
    return path(f"M-180,{top} Q-90,{top - 26} 0,{top - 6} T180,{top - 10} V156 H-180 Z", colour)


def row(shape, places, fill):
    """The same silhouette at several places: x, y and size."""
    return "".join(at(x, y, path(shape, fill), size) for x, y, size in places)


def moon(x, y, r, colour):
    return circle(x, y, 2.2 * r, halo(colour, 0.5)) + circle(x, y, r, colour, 'opacity=".9"')


FIR = "M0,-70 L26,-26 H14 L36,12 H18 L44,54 H-44 L-18,12 H-36 L-14,-26 H-26 Z"
STONE = "M-24,44 V-14 A24,26 0 0 1 24,-14 V44 Z M-4,-20 H4 V-8 H14 V0 H4 V22 H-4 V0 H-14 V-8 H-4 Z"
SPIKE = "M-22,0 H22 L3,92 H-3 Z"
LEAF = "M0,0 C-46,-40 -46,-116 0,-160 C46,-116 46,-40 0,0 Z"
TOWER = "M-22,90 V-40 H-32 V-66 H-16 V-54 H-8 V-66 H8 V-54 H16 V-66 H32 V-40 H22 V90 Z"
FLAME = "M0,-90 C16,-44 44,-30 40,10 A40,40 0 0 1 -40,10 C-42,-14 -22,-24 -18,-46 C-8,-42 -4,-60 0,-90 Z"
CROSS = "M-9,-28 H9 V-9 H28 V9 H9 V28 H-9 V9 H-28 V-9 H-9 Z"


def noise(colour):
    dice = random.Random(4)
    return "".join(
        box(dice.uniform(-180, 150), dice.uniform(-150, 130), dice.uniform(14, 70), 12, 2, colour, f'opacity="{dice.uniform(.15, .6):.2f}"')
        for _ in range(26)
    )


def stars(colour):
    dice = random.Random(9)
    return "".join(
        at(dice.uniform(-165, 165), dice.uniform(-140, 20), path(star_shape(9, 3, 4), colour), dice.uniform(0.5, 1.6))
        for _ in range(16)
    )


# The colours of the sky from the top to the ground, and the scenery in front of it
LAIRS = {
    "snake": (
        ("#1F5A3C", "#5DB84E", "#D9E86A"),
        "".join(at(x, 130, path(LEAF, c), 1.2, turn) for x, turn, c in ((-150, -18, "#1C6B3C"), (-80, 14, "#2A8A48"), (90, -16, "#2A8A48"), (150, 16, "#1C6B3C")))
        + ground("#15502F"),
    ),
    "matrix": (("#1B0F4A", "#5B2FB0", "#E06BC8"), noise("#5FE3FF") + path(swirl(4, 110), "#FFFFFF", 'opacity=".22"')),
    "hunter": (
        ("#0F2A3A", "#2F6B52", "#A9D88A"),
        moon(96, -74, 30, "#F4F7D0") + row(FIR, ((-140, 70, 1.3), (-70, 82, 1), (66, 84, 1), (140, 66, 1.4)), "#134032") + ground("#0C2E25"),
    ),
    "grim_reaper": (
        ("#140A33", "#3B1F6E", "#B0508C"),
        moon(-92, -66, 38, "#FFC2CE") + row(STONE, ((-120, 70, 1), (-52, 84, 0.7), (76, 82, 0.8), (140, 66, 1.1)), "#22124C") + ground("#150A35"),
    ),
    "beholder": (
        ("#3A0B24", "#8E1F3E", "#FF8A4D"),
        row(SPIKE, ((-150, -156, 1.2), (-96, -156, 0.8), (-30, -156, 0.6), (44, -156, 0.7), (104, -156, 1), (156, -156, 1.3)), "#3A0B24")
        + at(0, 156, row(SPIKE, ((-140, 0, 0.9), (-80, 0, 0.5), (90, 0, 0.6), (146, 0, 1)), "#4A1029"), turn=180),
    ),
    "silencer": (
        ("#0E1B55", "#2C5FC0", "#8FD8FF"),
        stars("#FFF3B0") + row(TOWER, ((-126, 50, 1.1), (128, 62, 0.9)), "#142A6E") + ground("#0F1F58"),
    ),
    "healer": (
        ("#0E4A52", "#2FB0A0", "#D6FFE0"),
        row(CROSS, ((-130, -70, 0.9), (-84, 20, 0.6), (92, -84, 0.7), (136, -6, 1)), "#FFFFFF80") + ground("#14605A"),
    ),
    "souler": (
        ("#1C0A45", "#5E2BC9", "#D79BFF"),
        row(FLAME, ((-140, 92, 1.1), (-76, 112, 0.7), (80, 112, 0.8), (142, 88, 1.2)), "#35168A") + ground("#240E5E", 112),
    ),
    "reinforcer": (
        ("#1E2440", "#5B668F", "#FFD98A"),
        row(gear_shape(62, 46), ((-120, -50, 1), (-150, 60, 0.7), (122, 10, 1.2), (70, -104, 0.6)), "#39426B") + ground("#252C4C"),
    ),
}

for name, (sky, art) in LAIRS.items():
    clip = f'<clipPath id="frame">{box(-176, -152, 352, 304, 40, "#000")}</clipPath>'
    scene = box(-180, -156, 360, 312, 0, down(*sky)) + art
    picture(
        f"boss/{name}_back",
        WIDTH,
        HEIGHT,
        at(180, 156, f'{clip}<g clip-path="url(#frame)">{scene}</g>' + box(-174, -150, 348, 300, 38, "none", line(8))),
    )
