"""The objects of the battlefield: boards, shots, effects, installations, obstacles and their items.

Shots and effects are white where the game tints them.
"""
import math

from creatures import eyes
from icons import BOLT, shine, star_shape
from panels import SHADOW, shaded, shadow
from style import *
from towers import GHOST, SNOW


def board(name, rim, top, body, foot):
    w, h, r = 220, 220, 46
    inner = (
        shadow(12, 16, w - 24, h - 26, r, 6, 0.6)
        + box(8, 6, w - 16, h - 20, r, INK)
        + box(12, 10, w - 24, h - 28, r - 4, rim)
        + shaded(19, 17, w - 38, h - 46, r - 10, top, body, foot, 60)
    )
    picture(f"board/{name}", w, h, inner, (90, 90, 90, 100))


board("mine", "#52C7CF", "#2A93A0", "#1C7382", "#12566A")
board("theirs", "#D9669E", "#A5437B", "#7D2D62", "#5A1E4E")
board("shared", "#8FA4FF", "#4F62C8", "#3A489F", "#28327A")
picture("board/clock", 140, 140, box(7, 7, 126, 126, 34, "none", line(9, "#FFFFFF")))
picture(
    "board/sp",
    96,
    96,
    at(
        48,
        48,
        circle(0, 0, 44, INK)
        + circle(0, 0, 39, ball(*VIOLET))
        + path(BOLT, "#FFF0A6", 'transform="scale(.5)" ' + line(10))
        + shine(-16, -24, 9, 5),
    ),
)


def white(name, size, inner):
    picture(name, size, size, at(size / 2, size / 2, inner))


white("shot/glow", 96, circle(0, 0, 48, halo("#FFFFFF")))
white("shot/arrow", 72, path("M-32,-5 H6 V-16 L32,0 L6,16 V5 H-32 L-24,0 Z", "#FFFFFF", line(5)))
white("shot/small_arrow", 44, path("M-18,-3 H3 V-10 L19,0 L3,10 V3 H-18 Z", "#FFFFFF", line(4)))
white(
    "shot/boomerang",
    72,
    at(
        0,
        4,
        solid(
            "M-46,36 Q-52,24 -42,12 L-12,-36 Q0,-52 12,-36 L42,12 Q52,24 46,36 Q36,44 26,32 L0,-4 L-26,32 Q-36,44 -46,36 Z",
            GOLD,
            7,
            0.3,
        ),
        0.62,
    ),
)
white(
    "shot/railgun",
    84,
    path("M-36,-11 H8 L38,0 L8,11 H-36 Z", "#FFFFFF", line(6))
    + path("M-30,0 H20", "none", line(6, "#9BE0FF")),
)
white(
    "shot/satellite",
    64,
    circle(0, 0, 30, halo("#C8F23A"))
    + circle(0, 0, 13, INK)
    + circle(0, 0, 10, ball("#FFFFFF", "#F4FFB0", "#B6D92A")),
)
white(
    "effect/ring",
    160,
    circle(0, 0, 66, "none", 'stroke="#FFFFFF" stroke-width="12"') + circle(0, 0, 78, halo("#FFFFFF", 0.35)),
)
white(
    "effect/burst",
    160,
    circle(0, 0, 78, halo("#FFFFFF", 0.9)) + path(star_shape(78, 40, 10), halo("#FFFFFF", 0.9)),
)
white("effect/spark", 64, path(star_shape(30, 6, 4), "#FFFFFF"))
white("effect/star", 48, path(star_shape(21, 10), "#FFFFFF", line(4, "#FFFFFF")))
white(
    "effect/smoke",
    120,
    "".join(
        circle(x, y, r, "#FFFFFF", 'opacity=".85"')
        for x, y, r in ((-24, 8, 26), (20, 14, 28), (-4, -18, 28), (26, -14, 18))
    ),
)
white("effect/snow", 96, path(SNOW, "#FFFFFF", 'transform="scale(.9)"'))
picture("monster/gauge", 52, 14, box(0, 0, 52, 14, 7, INK))
picture("monster/gauge_fill", 44, 6, box(0, 0, 44, 6, 3, "#FFFFFF"))
white("effect/drop", 48, circle(0, 0, 20, "#FFFFFF"))
white("effect/chip", 48, path("M-20,6 L-8,-18 L14,-14 L20,6 L0,18 Z", "#FFFFFF"))


def ray(degrees, length=198, half_width=30):
    turn = math.radians(degrees)
    along, across = (math.sin(turn), -math.cos(turn)), (math.cos(turn), math.sin(turn))
    ends = (
        f"{along[0] * length + across[0] * side:.1f},{along[1] * length + across[1] * side:.1f}"
        for side in (-half_width, half_width)
    )
    return "M0,0 L" + " L".join(ends) + " Z"


# All rays are one path, so that the light fades from their common middle.
white("effect/rays", 400, path(" ".join(ray(degrees) for degrees in range(0, 360, 36)), halo("#FFFFFF")))
white("effect/confetti", 28, box(-9, -5, 18, 10, 3, "#FFFFFF"))


def bomb(tone):
    return (
        path("M22,-26 L38,-42", "none", line(14))
        + path("M22,-26 L38,-42", "none", line(6, "#D69B66"))
        + at(42, -46, path(star_shape(18, 8, 7), "#FFC02E", line(5)))
        + circle(-2, 8, 42, INK)
        + circle(-2, 8, 36, ball(*tone))
        + shine(-18, -10, 9, 5)
        + box(8, -36, 22, 14, 4, tone[2], line(5) + ' transform="rotate(40 19 -29)"')
    )


TEETH = "M-46,8 L-38,-18 L-28,4 L-18,-22 L-8,4 L0,-24 L8,4 L18,-22 L28,4 L38,-18 L46,8 Z"
icon("install/landmine", bomb(("#9C8CD0", "#4B3A86", "#241758")), 58)
icon("install/special_landmine", bomb(ROSE) + at(-4, 10, path(star_shape(17, 8), "#FFE888")), 68)
icon(
    "install/trap",
    solid(TEETH, STEEL, 6, 0)
    + solid("M-48,8 H48 Q48,30 0,32 Q-48,30 -48,8 Z", ("#D69B66", "#A3653A", "#6B3A1E"), 6, 0),
    84,
)
JOINTS = [
    "M-40,-12 H40 M-40,18 H40 M-6,-38 V-12 M18,-12 V18 M-12,18 V40",
    "M-40,-16 H40 M-40,14 H40 M14,-38 V-16 M-16,-16 V14 M8,14 V40",
    "M-40,2 H40 M-14,-38 V2 M16,-38 V2 M2,2 V40",
]
for i, joints in enumerate(JOINTS):
    icon(
        f"install/block_{i + 1}",
        solid(
            "M-36,-42 H36 Q44,-42 44,-34 V36 Q44,44 36,44 H-36 Q-44,44 -44,36 V-34 Q-44,-42 -36,-42 Z",
            tones(28 - 5 * i, 0.75, 0.95),
            6,
            0.35,
        )
        + path(joints, "none", line(5, "#7A3F14")),
        96,
    )
icon(
    "install/virus",
    "".join(
        circle(x, y, r, tones(104, 0.95, 0.8)[i % 2 + 1], 'opacity=".8"')
        for i, (x, y, r) in enumerate(((-26, 10, 24), (24, 12, 26), (0, -14, 30), (0, 20, 26), (-10, 4, 16)))
    )
    + eyes(14, -6, 9, (0, 0.1), brow=0.4),
    100,
)
icon(
    "install/freeze",
    solid("M0,-48 L16,-16 L44,-26 L34,8 L48,38 H-48 L-34,8 L-44,-26 L-16,-16 Z", BLUE, 6, 0.4),
    100,
)

ROCK = "M-52,44 Q-64,10 -44,-14 Q-40,-48 -4,-50 Q30,-56 46,-24 Q66,6 54,44 Q30,56 0,54 Q-32,56 -52,44 Z"
STONE = ("#D9D3EE", "#9388BA", "#54497E")
SAND = ("#FFEBCB", "#D9AE84", "#8E6450")
CRACKS = ["M30,-40 L18,-14 L34,6 L20,26 M-14,-46 L-4,-22 L-22,-2 L-8,20", "M-14,-46 L-4,-22 L-18,-4"]  # for one merge left, and for two
PEBBLE = "M-19,12 Q-25,-2 -14,-12 Q2,-21 15,-12 Q25,0 18,13 Q0,19 -19,12 Z"
PEBBLES = [(-37, 40), (3, 44), (-37, 9), (-2, 14), (-19, -20)]  # on the left, because the item is on the right
for merges in range(1, 9):  # that are still needed: one pebble for each above three, and cracks for the last two
    cracks = "".join(path(d, "none", line(6, "#3A3060")) for d in CRACKS[merges - 1 : merges])
    pebbles = "".join(at(x, y, solid(PEBBLE, SAND, 5, 0.25), 0.95) for x, y in PEBBLES[: max(0, merges - 3)])
    picture(
        f"obstacle/rock_{merges}",
        130,
        130,
        at(
            65,
            66,
            oval(0, 50, 56, 12, SHADOW, 'opacity=".45"')
            + solid(ROCK, STONE, 6, 0.25)
            + shine(-22, -28, 12, 6)
            + cracks
            + pebbles,
        ),
    )
STEEL_BOX = "M-44,-52 H44 Q54,-52 54,-42 V42 Q54,52 44,52 H-44 Q-54,52 -54,42 V-42 Q-54,-52 -44,-52 Z"
picture(
    "obstacle/steel_block",
    130,
    130,
    at(
        65,
        65,
        solid(STEEL_BOX, STEEL, 6, 0.3)
        + box(-34, -30, 68, 60, 12, "#2E355C", line(4, "#5B668F"))
        + "".join(
            circle(x, y, 5, "#5B668F") + circle(x - 1, y - 1, 2, "#fff") for x in (-44, 44) for y in (-42, 42)
        ),
    ),
)

soul = at(
    0,
    2,
    path(GHOST, INK, line(12))
    + path(GHOST, down(*VIOLET))
    + "".join(oval(s * 13, -8, 6, 9, INK) for s in (-1, 1)),
    0.72,
)
PRIZES = {
    "shuriken": solid(star_shape(50, 17, 4), STEEL, 6, 0) + circle(0, 0, 8, INK),
    "erase": solid(
        "M-40,14 L-2,-38 Q4,-46 13,-40 L38,-20 Q46,-13 40,-5 L6,38 H-22 L-38,26 Q-45,21 -40,14 Z",
        ROSE,
        6,
        0.2,
    )
    + path("M-22,-10 L22,22", "none", line(6)),
    "soul1": soul,
    "soul2": at(-16, -6, soul, 0.8) + at(16, 8, soul, 0.8),
    "soul3": at(-24, 10, soul, 0.68) + at(24, 10, soul, 0.68) + at(0, -10, soul, 0.8),
    "change": solid("M-46,-18 L-18,-42 V-28 H42 V-8 H-18 V6 Z", BLUE, 6, 0)
    + solid("M46,18 L18,42 V28 H-42 V8 H18 V-6 Z", ROSE, 6, 0),
    "change_with_n_s_e_w": solid(
        "M0,-50 L18,-30 H8 V-8 H30 V-18 L50,0 L30,18 V8 H8 V30 H18 L0,50 L-18,30 H-8 V8 H-30 V18 L-50,0 L-30,-18 V-8 H-8 V-30 H-18 Z",
        BLUE,
        6,
        0,
    ),
    "summon": solid("M-14,-46 H14 V-14 H46 V14 H14 V46 H-14 V14 H-46 V-14 H-14 Z", GREEN, 6, 0.3),
}
for name, art in PRIZES.items():
    icon(f"obstacle/{name}", art, 80)

# Signs for effects on dice and slots
picture(
    "cover/prison",
    140,
    140,
    box(12, 8, 116, 14, 7, STEEL[2], line(5))
    + box(12, 116, 116, 14, 7, STEEL[2], line(5))
    + "".join(
        box(x, 12, 12, 112, 6, across(STEEL[0], STEEL[1], STEEL[2]), line(5))
        for x in (18, 44, 70 - 6 + 20, 110)
    ),
)
picture(
    "cover/silence",
    140,
    140,
    at(
        70,
        70,
        box(-61, -61, 122, 122, 32, "#1668C9", 'opacity=".45"')
        + circle(0, 0, 36, INK)
        + circle(0, 0, 30, down(*BLUE))
        + path("M-14,-14 L14,14 M14,-14 L-14,14", "none", line(11, "#FFFFFF")),
    ),
)
icon(
    "buff/speed",
    solid("M-40,-38 L-2,0 L-40,38 V14 L-26,0 L-40,-14 Z M4,-38 L42,0 L4,38 V14 L18,0 L4,-14 Z", BLUE, 7, 0),
    56,
)
icon("buff/critical", solid(star_shape(50, 24, 8), ROSE, 7, 0), 56)
icon("buff/damage", solid(BOLT, GOLD, 8, 0), 56)

for name, sign in [(str(i), str(i)) for i in range(10)] + [
    ("dot", "."),
    ("k", "K"),
    ("m", "M"),
    ("b", "B"),
    ("t", "T"),
    ("plus", "+"),
]:
    wide = {"dot": 28, "k": 49, "m": 63, "b": 48}.get(name, 44)  # the width of the character, and 13 for its outline
    picture(f"digit/{name}", wide, 62, words(wide / 2, 50, sign, 52, "#FFFFFF", 0.2))
    gold = down("#FFF7C4", ("#FFD23E", 1, 0.5), "#FF8A1F")
    picture(f"digit/gold_{name}", wide, 62, words(wide / 2, 50, sign, 52, gold, 0.2))
