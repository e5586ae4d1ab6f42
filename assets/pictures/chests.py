"""Chests and piles of money for the shop and the rewards. The game puts together their names."""
from icons import HEART, coin, crown, gem, star_shape
from style import *

WOOD = ("#E0A46C", "#B06B3A", "#6E3B1C")
DARK = ("#6A5AA8", "#3A2A78", "#1B1048")
WHITE = ("#FFFFFF", "#F3EEFF", "#BFB2E6")

# Name: box, metal, sign on the lock
CHESTS = {
    "support": (GREEN, GOLD, "heart"),
    "common": (WOOD, STEEL, "star"),
    "rare": (BLUE, STEEL, "star"),
    "epic": (VIOLET, GOLD, "star"),
    "legend": (RED, GOLD, "crown"),
    "gold": (GOLD, WHITE, "coin"),
    "diamond": (("#E3FAFF", "#7CE0FF", "#2E9AD6"), WHITE, "gem"),
    "platinum": (STEEL, GOLD, "star"),
    "starter": (tones(100), GOLD, "heart"),
    "lkings": (("#8E5BFF", "#5A22C0", "#2E0F78"), GOLD, "crown"),
    "llight": (WHITE, GOLD, "star"),
    "ldark": (DARK, ROSE, "star"),
    "lqueen": (ROSE, GOLD, "crown"),
    "3": (VIOLET, GOLD, "gem"),
}
DRAGONS = {"b": BLUE, "c": tones(185), "g": GREEN, "k": DARK, "p": tones(300), "r": RED, "y": GOLD}
for i, metal in ((1, STEEL), (2, GOLD), (3, WHITE)):
    for letter, tone in DRAGONS.items():
        CHESTS[f"ld{i}{letter}"] = (tone, metal, "dragon")

SIGNS = {
    "star": path(star_shape(17, 8), "#FFF7D0", line(4)),
    "heart": at(0, 0, path(HEART, "#FF4D6D", line(10)), 0.36),
    "crown": at(0, 0, crown(), 0.36),
    "coin": at(0, 0, coin(), 0.36),
    "gem": at(0, 0, gem(BLUE), 0.36),
    "dragon": path("M0,-18 Q15,0 0,18 Q-15,0 0,-18 Z", "#FFD65C", line(4))
    + path("M0,-11 Q4,0 0,11 Q-4,0 0,-11 Z", INK),
}


def plank(d, tone):
    return path(d, INK, line(12)) + path(d, down(*tone))


def metal(d, tone):
    return path(d, INK, line(7)) + path(d, down(*tone))


def chest_box(tone, trim):
    front = "M-84,0 H84 L78,76 Q77,84 68,84 H-68 Q-77,84 -78,76 Z"
    return (
        plank(front, tone)
        + path("M-82,28 H82 M-80,54 H80", "none", line(4, tone[2], 0.55))
        + metal("M-84,0 H-58 L-55,84 H-68 Q-77,84 -78,76 Z", trim)
        + metal("M84,0 H58 L55,84 H68 Q77,84 78,76 Z", trim)
        + "".join(
            circle(s * 68, y, 5, trim[2]) + circle(s * 68 - 1, y - 1, 2.5, "#fff")
            for s in (-1, 1)
            for y in (22, 62)
        )
    )


def chest_lid(tone, trim, sign, part="all"):
    lid = "M-90,2 V-24 Q-88,-76 -40,-78 H40 Q88,-76 90,-24 V2 Z"
    out = (
        plank(lid, tone)
        + path("M-82,-26 H82", "none", line(4, tone[2], 0.5))
        + box(-44, -70, 88, 12, 6, "#FFFFFF", 'opacity=".45"')
        + metal("M-90,2 V-24 Q-88,-66 -60,-76 L-58,2 Z", trim)
        + metal("M90,2 V-24 Q88,-66 60,-76 L58,2 Z", trim)
        + metal("M-90,-8 H90 V8 H-90 Z", trim)
        + metal("M-26,-24 H26 V14 Q26,30 0,38 Q-26,30 -26,14 Z", trim)
        + at(0, 5, SIGNS[sign])
    )
    if part == "all":
        return out
    x = -120 if part == "left" else 0
    return f'<clipPath id="half"><rect x="{x}" y="-130" width="120" height="260"/></clipPath><g clip-path="url(#half)">{out}</g>'


def chest_open(tone, trim, part="all"):
    """The open lid: its lined inside above a glow."""
    inside = "M-84,-4 L-92,-58 Q-90,-96 -48,-98 H48 Q90,-96 92,-58 L84,-4 Z"
    out = plank(inside, trim) + path(
        "M-74,-8 L-80,-56 Q-78,-84 -46,-86 H46 Q78,-84 80,-56 L74,-8 Z", down(tone[2], DARK[2]), line(4)
    )
    if part == "all":
        return out + oval(0, -6, 76, 26, halo("#FFF0A6", 0.95))
    x = -120 if part == "left" else 0
    return f'<clipPath id="half"><rect x="{x}" y="-130" width="120" height="260"/></clipPath><g clip-path="url(#half)">{out}</g>'


def chest(key, tone, trim, sign):
    """The whole chest and its parts. The pictures have the same size, so that the game can draw them in one place."""
    shadow = oval(0, 84, 92, 18, "#090421", f'opacity=".5" {blur(4)}')
    parts = {
        "": shadow + chest_box(tone, trim) + chest_lid(tone, trim, sign),
        "_main": shadow + chest_box(tone, trim),
        "_lid": chest_lid(tone, trim, sign),
        "_lid_left": chest_lid(tone, trim, sign, "left"),
        "_lid_right": chest_lid(tone, trim, sign, "right"),
        "_lid_open": chest_open(tone, trim),
        "_lid_open_left": chest_open(tone, trim, "left"),
        "_lid_open_right": chest_open(tone, trim, "right"),
    }
    for part, inner in parts.items():
        picture(f"pool/{key}{part}", 220, 220, at(110, 112, inner))


def heap(piece, places):
    return oval(0, 74, 84, 16, "#090421", f'opacity=".5" {blur(4)}') + "".join(
        at(x, y, piece, s, t) for x, y, s, t in places
    )


COINS = [
    [(-24, 38, 0.62, -8), (26, 40, 0.62, 6), (2, 6, 0.7, 0)],
    [
        (-48, 44, 0.62, -8),
        (0, 48, 0.62, 0),
        (48, 44, 0.62, 8),
        (-24, 10, 0.62, 6),
        (26, 8, 0.62, -6),
        (0, -28, 0.72, 0),
    ],
    [
        (-64, 48, 0.6, -8),
        (-22, 54, 0.6, 4),
        (22, 54, 0.6, -4),
        (64, 48, 0.6, 8),
        (-44, 16, 0.6, 8),
        (0, 20, 0.6, 0),
        (44, 16, 0.6, -8),
        (-24, -18, 0.6, -6),
        (24, -18, 0.6, 6),
        (0, -54, 0.74, 0),
    ],
]
GEMS = [
    [(0, 20, 1, 0)],
    [(-30, 34, 0.74, -14), (30, 34, 0.74, 14)],
    [(-40, 40, 0.68, -16), (40, 40, 0.68, 16), (0, 10, 0.86, 0)],
    [(-48, 42, 0.66, -16), (48, 42, 0.66, 16), (0, 48, 0.66, 0), (-24, 4, 0.7, -8), (26, 2, 0.74, 8)],
    [
        (-56, 44, 0.64, -18),
        (56, 44, 0.64, 18),
        (-18, 50, 0.64, -4),
        (20, 50, 0.64, 6),
        (-36, 10, 0.68, -10),
        (36, 8, 0.68, 10),
        (0, -18, 0.86, 0),
    ],
    [
        (-64, 46, 0.62, -18),
        (64, 46, 0.62, 18),
        (-24, 54, 0.62, -4),
        (24, 54, 0.62, 6),
        (-46, 12, 0.64, -12),
        (46, 12, 0.64, 12),
        (0, 16, 0.7, 0),
        (-26, -24, 0.66, -8),
        (28, -24, 0.66, 8),
        (0, -54, 0.84, 0),
    ],
]

for name, (tone, trim, sign) in CHESTS.items():
    chest(f"shop_chest_{name}", tone, trim, sign)
# Rewards for ranks: 1 is for the best rank, 0 for an unknown one.
for i, (tone, trim) in enumerate(
    ((WOOD, STEEL), (GOLD, WHITE), (RED, GOLD), (ROSE, GOLD), (VIOLET, GOLD), (BLUE, STEEL), (GREEN, STEEL))
):
    picture(
        f"pool/rank_chest_{i}",
        220,
        220,
        at(110, 112, chest_box(tone, trim) + chest_lid(tone, trim, "crown" if i in (1, 2, 3) else "star")),
    )
for i, tone in enumerate((DARK, GOLD, RED, BLUE, tones(280))):
    picture(
        f"pool/dungeon_chest_{i}",
        220,
        220,
        at(110, 112, chest_box(tone, GOLD) + chest_lid(tone, GOLD, "heart")),
    )
for i, places in enumerate(COINS):
    picture(f"pool/shop_coin_{i + 1}", 220, 200, at(110, 108, heap(coin(), places)))
for i, places in enumerate(GEMS):
    picture(f"pool/shop_diamond_{i + 1}", 220, 200, at(110, 108, heap(gem(BLUE), places)))
