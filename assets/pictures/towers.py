"""The dice. All kinds are drawn in the same way, with the colour and the emblem of the kind."""
import math
import re

from icons import BOLT, star_shape
from style import *


def ring(r, hole):
    """A disc with a hole. The hole's outline runs in the opposite direction, so that it stays transparent."""
    return (
        f"M{-r},0 A{r},{r} 0 1 1 {r},0 A{r},{r} 0 1 1 {-r},0 Z "
        f"M{-hole},0 A{hole},{hole} 0 1 0 {hole},0 A{hole},{hole} 0 1 0 {-hole},0 Z"
    )


def disc(x, y, r):
    return f"M{x - r},{y} A{r},{r} 0 1 1 {x + r},{y} A{r},{r} 0 1 1 {x - r},{y} Z"


def hole(x, y, r):
    return f"M{x - r},{y} A{r},{r} 0 1 0 {x + r},{y} A{r},{r} 0 1 0 {x - r},{y} Z"


def at_spot(shape, dx, dy):
    """Moves a shape that contains only M, L and Z commands."""
    return re.sub(r"(-?[\d.]+),(-?[\d.]+)", lambda m: f"{float(m[1]) + dx:.1f},{float(m[2]) + dy:.1f}", shape)


def bar(x1, y1, x2, y2, w=14):
    """A straight line as a shape."""
    l = math.hypot(x2 - x1, y2 - y1)
    dx, dy = (y2 - y1) / l * w / 2, -(x2 - x1) / l * w / 2
    return (
        f"M{x1 + dx:.1f},{y1 + dy:.1f} L{x2 + dx:.1f},{y2 + dy:.1f} L{x2 - dx:.1f},{y2 - dy:.1f} "
        f"L{x1 - dx:.1f},{y1 - dy:.1f} Z"
    )


def rays(count, near, far, w=12, turn=-90):
    parts = []
    for i in range(count):
        a = math.radians(turn + 360 * i / count)
        parts.append(bar(near * math.cos(a), near * math.sin(a), far * math.cos(a), far * math.sin(a), w))
    return " ".join(parts)


def grain(x, y, turn=0):
    a = math.radians(turn)

    def p(u, v):
        return f"{x + u * math.cos(a) - v * math.sin(a):.1f},{y + u * math.sin(a) + v * math.cos(a):.1f}"

    return f"M{p(0, -15)} Q{p(13, -1)} {p(0, 15)} Q{p(-13, -1)} {p(0, -15)} Z"


def swirl(count, r, turn=0):
    """The blades of a propeller or a storm."""
    parts = []
    for i in range(count):

        def p(radius, angle):
            a = math.radians(angle + turn + 360 * i / count)
            return f"{radius * math.cos(a):.1f},{radius * math.sin(a):.1f}"

        parts.append(f"M{p(7, 0)} Q{p(r * .75, -50)} {p(r, 0)} Q{p(r * .85, 40)} {p(r * .36, 62)} Z")
    return " ".join(parts)


FLAME = "M4,-48 C30,-20 36,0 31,20 C26,40 12,48 0,48 C-14,48 -28,40 -31,18 C-32,4 -22,-6 -18,-18 C-9,-10 -8,-4 -6,4 C4,-8 8,-28 4,-48 Z"
GHOST = "M0,-44 C26,-44 36,-24 34,-4 C32,16 38,30 30,44 C22,36 14,36 8,44 C2,36 -4,36 -8,44 C-16,36 -24,36 -30,44 C-38,28 -32,14 -34,-4 C-36,-26 -24,-44 0,-44 Z"
WHEAT = " ".join(
    [bar(0, 20, 0, 50, 6), grain(0, -36)]
    + [grain(side * 13, y, side * 32) for y in (-17, 3, 23) for side in (-1, 1)]
)
SHIELD = "M0,-46 Q20,-34 38,-34 V0 Q36,30 0,48 Q-36,30 -38,0 V-34 Q-20,-34 0,-46 Z"
CHEVRON = "M0,{0} L38,{1} V{2} L0,{3} L-38,{2} V{1} Z"


def chevron(y):
    return CHEVRON.format(y, y + 26, y + 44, y + 18)


SNOW = (
    rays(6, 0, 46, 9)
    + " "
    + " ".join(
        bar(28 * math.cos(a), 28 * math.sin(a), 42 * math.cos(a + s), 42 * math.sin(a + s), 8)
        for a in (math.radians(60 * i - 90) for i in range(6))
        for s in (0.42, -0.42)
    )
)

# Kind: hue in degrees, saturation, lightness, emblem. Related kinds (fire and inferno, wind and typhoon) have similar
# hues.
KINDS = {
    "Arrow": (96, 0.75, 0.95, "M0,-48 L34,-10 H14 V10 H-14 V-10 H-34 Z M-14,18 H14 V46 L0,34 L-14,46 Z"),
    "Blizzard": (196, 1, 1, SNOW + " " + ring(17, 8)),
    "Block": (
        28,
        0.75,
        0.9,
        "M-44,-34 H-4 V-4 H-44 Z M6,-34 H44 V-4 H6 Z M-44,6 H-22 V36 H-44 Z M-12,6 H22 V36 H-12 Z M32,6 H44 V36 H32 Z",
    ),
    "Boxer": (
        352,
        0.95,
        1,
        "M-30,-16 Q-30,-44 0,-44 H10 Q40,-44 40,-14 V6 Q40,18 28,22 H-16 Q-24,16 -24,8 Q-44,12 -44,-6 Q-42,-18 -30,-16 Z M-18,30 H30 V46 H-18 Z",
    ),
    "Capital": (
        46,
        1,
        0.95,
        "M-34,-10 V38 H-20 V-10 Z M-7,-10 V38 H7 V-10 Z M20,-10 V38 H34 V-10 Z M0,-48 L44,-24 V-16 H-44 V-24 Z M-44,40 H44 V48 H-44 Z",
    ),
    "Circuit": (
        150,
        0.9,
        0.95,
        bar(-30, -30, 30, -30, 10)
        + bar(30, -30, 30, 30, 10)
        + bar(-30, -30, -30, 10, 10)
        + bar(-30, 10, 4, 10, 10)
        + " "
        + disc(-30, -30, 14)
        + disc(30, -30, 14)
        + disc(30, 30, 14)
        + disc(4, 10, 14),
    ),
    "Combo": (18, 1, 1, chevron(-46) + chevron(-18) + chevron(10)),
    "Cross": (268, 0.9, 1, bar(-36, -36, 36, 36, 22) + bar(36, -36, -36, 36, 22)),
    "Digital": (168, 1, 0.85, "M-32,-46 H34 V-20 L10,46 H-18 L6,-20 H-32 Z"),
    "Disorder": (
        310,
        0.85,
        1,
        "M-44,-30 H-24 L12,18 H22 V4 L46,25 L22,46 V32 H4 L-32,-16 H-44 Z M-44,18 H-32 L-22,6 L-13,18 L-24,32 H-44 Z M-2,-8 L12,-30 H22 V-46 L46,-24 L22,-3 V-16 H20 L8,4 Z",
    ),
    "Electric": (46, 1, 1, BOLT),
    "Factory": (216, 0.55, 0.9, "M-44,44 V-2 L-20,-18 V-2 L4,-18 V-2 L12,-8 V-46 H30 V-8 L44,0 V44 Z"),
    "Fire": (12, 1, 1, FLAME),
    "Flood": (
        206,
        1,
        0.9,
        " ".join(
            f"M-46,{y} Q-34,{y - 20} -22,{y} T2,{y} T26,{y} T46,{y - 6} V{y + 12} Q34,{y + 22} 22,{y + 14} T-2,{y + 14} T-26,{y + 14} T-46,{y + 16} Z"
            for y in (-28, 0, 28)
        ),
    ),
    "Frozen": (204, 1, 1, star_shape(48, 20, 6)),
    "Fusion": (
        284,
        0.9,
        1,
        ring(20, 8)
        + " "
        + disc(-32, -26, 13)
        + disc(32, -26, 13)
        + disc(0, 38, 13)
        + bar(-28, -22, -14, -10, 8)
        + bar(28, -22, 14, -10, 8)
        + bar(0, 32, 0, 18, 8),
    ),
    "Growth": (
        112,
        0.85,
        0.95,
        "M-6,46 V4 C-44,8 -46,-20 -42,-34 C-18,-36 -4,-24 0,-6 C2,-30 20,-46 44,-44 C46,-18 32,-2 6,0 V46 Z",
    ),
    "Increment": (84, 0.9, 0.9, "M-14,-46 H14 V-14 H46 V14 H14 V46 H-14 V14 H-46 V-14 H-14 Z"),
    "Infect": (
        128,
        0.75,
        0.85,
        disc(0, 0, 22)
        + rays(8, 20, 38, 9)
        + " "
        + " ".join(
            disc(round(40 * math.cos(i * math.pi / 4)), round(40 * math.sin(i * math.pi / 4)), 8)
            for i in range(8)
        ),
    ),
    "Inferno": (
        2,
        1,
        0.92,
        "M0,-50 C10,-30 18,-26 22,-34 C40,-14 44,8 36,26 C28,44 14,48 0,48 C-14,48 -30,44 -38,26 C-46,6 -38,-12 -24,-32 C-20,-22 -16,-20 -10,-24 C-6,-32 -4,-40 0,-50 Z M0,2 C-14,12 -18,22 -14,32 C-10,40 10,40 14,32 C18,22 10,14 0,2 Z",
    ),
    "Joker": (
        322,
        0.95,
        1,
        "M-34,26 C-44,14 -52,-10 -40,-26 C-30,-26 -18,-16 -14,-2 C-14,-22 -6,-38 0,-46 C6,-38 14,-22 14,-2 C18,-16 30,-26 40,-26 C52,-10 44,14 34,26 Z M-36,32 H36 V46 H-36 Z "
        + disc(-42, -32, 9)
        + disc(0, -44, 9)
        + disc(42, -32, 9),
    ),
    "Landmine": (
        22,
        0.8,
        0.8,
        disc(-4, 10, 36) + " M14,-30 L26,-18 L36,-28 L24,-40 Z " + at_spot(star_shape(14, 6, 6), 38, -38),
    ),
    "Laser": (340, 1, 1, bar(-42, 42, 10, -10, 15) + " " + at_spot(star_shape(34, 12, 8), 16, -16)),
    "Lucky": (
        138,
        0.9,
        0.95,
        " ".join(
            f"M0,-2 C{a},{b} {c},{d} {e},{f} C{g},{h} {i},{j} 0,-2 Z"
            for a, b, c, d, e, f, g, h, i, j in (
                (-30, -8, -50, -30, -30, -40, -10, -50, -6, -24),
                (30, -8, 50, -30, 30, -40, 10, -50, 6, -24),
                (-30, 4, -50, 26, -30, 36, -10, 44, -6, 20),
                (30, 4, 50, 26, 30, 36, 10, 44, 6, 20),
            )
        )
        + " M-4,8 H4 L12,46 H2 Z",
    ),
    "Ninja": (246, 0.45, 0.75, star_shape(50, 17, 4) + " " + hole(0, 0, 7)),
    "Power": (
        8,
        0.95,
        0.98,
        "M-46,-12 H-34 V-24 H-20 V-8 H20 V-24 H34 V-12 H46 V12 H34 V24 H20 V8 H-20 V24 H-34 V12 H-46 Z",
    ),
    "Random": (
        300,
        0.8,
        1,
        "M-26,-16 C-28,-54 32,-54 30,-16 C28,2 10,2 10,18 H-10 C-12,-4 8,-6 8,-16 C8,-28 -8,-28 -8,-16 Z "
        + disc(0, 36, 11),
    ),
    "Reactor": (
        72,
        1,
        0.85,
        disc(0, 0, 10)
        + " "
        + " ".join(
            "M{:.1f},{:.1f} L{:.1f},{:.1f} A46,46 0 0 1 {:.1f},{:.1f} L{:.1f},{:.1f} A17,17 0 0 0 {:.1f},{:.1f} Z".format(
                *(
                    v
                    for r, a in ((17, s), (46, s), (46, s + 60), (17, s + 60), (17, s))
                    for v in (r * math.cos(math.radians(a)), r * math.sin(math.radians(a)))
                )
            )
            for s in (-120, 0, 120)
        ),
    ),
    "Sniper": (356, 0.85, 0.92, ring(34, 24) + rays(4, 16, 48, 9) + " " + disc(0, 0, 6)),
    "SolarWind": (
        36,
        1,
        1,
        disc(0, 0, 20)
        + " "
        + " ".join(
            f"M{26 * math.cos(a - .2):.1f},{26 * math.sin(a - .2):.1f} L{49 * math.cos(a + .25):.1f},{49 * math.sin(a + .25):.1f} L{26 * math.cos(a + .3):.1f},{26 * math.sin(a + .3):.1f} Z"
            for a in (i * math.pi / 4 for i in range(8))
        ),
    ),
    "Soul": (264, 1, 1, WHEAT),
    "Speed": (
        188,
        0.95,
        0.95,
        "M-40,-38 L-2,0 L-40,38 V14 L-26,0 L-40,-14 Z M4,-38 L42,0 L4,38 V14 L18,0 L4,-14 Z",
    ),
    "Steel": (222, 0.3, 0.95, SHIELD),
    "Summoner": (
        276,
        0.85,
        0.95,
        "M0,-48 L12,-14 L46,-14 L18,6 L30,42 L0,20 L-30,42 L-18,6 L-46,-14 L-12,-14 Z",
    ),
    "Switch": (
        178,
        0.85,
        0.9,
        "M-46,-18 L-18,-42 V-28 H42 V-8 H-18 V6 Z M46,18 L18,42 V28 H-42 V8 H18 V-6 Z",
    ),
    "Tesla": (
        232,
        0.95,
        1,
        "M-28,44 H28 V32 H-28 Z M-20,28 H20 V18 H-20 Z M-14,14 H14 V4 H-14 Z M-34,-22 Q-34,-46 0,-46 Q34,-46 34,-22 Q34,0 0,0 Q-34,0 -34,-22 Z M6,-40 L-12,-20 H-1 L-6,-6 L13,-26 H2 Z",
    ),
    "Thermo": (
        6,
        0.9,
        1,
        "M-13,10 V-34 A13,13 0 0 1 13,-34 V10 A23,23 0 1 1 -13,10 Z M20,-34 H38 V-26 H20 Z M20,-16 H34 V-8 H20 Z",
    ),
    "Trap": (
        30,
        0.6,
        0.8,
        "M-46,-40 H46 V-16 L36,4 L24,-16 L12,4 L0,-16 L-12,4 L-24,-16 L-36,4 L-46,-16 Z M-46,42 V26 L-30,8 L-18,26 L-6,8 L6,26 L18,8 L30,26 L46,8 V42 Z",
    ),
    "Typhoon": (158, 0.85, 0.85, swirl(4, 48) + " " + disc(0, 0, 9)),
    "Virus": (
        104,
        0.95,
        0.8,
        "M0,-46 C30,-46 42,-26 40,-4 C39,8 30,12 28,18 V34 H14 V24 H6 V40 H-6 V24 H-14 V34 H-28 V18 C-30,12 -39,8 -40,-4 C-42,-26 -30,-46 0,-46 Z M-18,-14 A11,11 0 1 0 -17.9,-14 Z M18,-14 A11,11 0 1 0 18.1,-14 Z",
    ),
    "Weakener": (292, 0.6, 0.85, "M0,48 L-40,6 H-18 V-46 H-6 V6 H6 V-46 H18 V6 H40 Z"),
    "Web": (
        252,
        0.45,
        0.95,
        rays(8, 0, 48, 6)
        + " "
        + " ".join(
            bar(
                r * math.cos(a),
                r * math.sin(a),
                r * math.cos(a + math.pi / 4),
                r * math.sin(a + math.pi / 4),
                6,
            )
            for r in (20, 38)
            for a in (i * math.pi / 4 for i in range(8))
        ),
    ),
    "Wind": (
        160,
        1,
        1,
        "M-46,-8 V-22 H8 A8,8 0 1 0 0,-30 H-14 A22,22 0 1 1 8,-8 Z M-46,0 H22 A21,21 0 1 1 1,21 H15 A7,7 0 1 0 22,14 H-46 Z M-34,22 H-8 V36 H-34 Z",
    ),
    "Medic": (
        346,
        0.8,
        1.08,
        "M0,44 C-62,6 -50,-42 -20,-40 C-8,-39 0,-30 0,-24 C0,-30 8,-39 20,-40 C50,-42 62,6 0,44 Z M-6,-16 V-5 H-17 V7 H-6 V18 H6 V7 H17 V-5 H6 V-16 Z",
    ),
    "ComboII": (200, 1, 0.98, chevron(-40) + chevron(-6) + " M-38,46 H38 V38 H-38 Z"),
    "Rebuilder": (236, 0.6, 1.05, f"{GHOST} {hole(-12, -10, 7)} {hole(12, -10, 7)}"),
    "Boomerang": (
        40,
        0.95,
        0.88,
        "M-46,36 Q-52,24 -42,12 L-12,-36 Q0,-52 12,-36 L42,12 Q52,24 46,36 Q36,44 26,32 L0,-4 L-26,32 Q-36,44 -46,36 Z",
    ),
    "Railgun": (
        214,
        0.85,
        0.85,
        "M-46,-46 H34 V-32 H-46 Z M-46,32 H34 V46 H-46 Z M-46,-12 H18 L48,0 L18,12 H-46 Z",
    ),
    "RedCross": (
        0,
        1,
        0.95,
        "M-15,-46 H15 V-15 H46 V15 H15 V46 H-15 V15 H-46 V-15 H-15 Z M-5,-26 V-5 H-26 V5 H-5 V26 H5 V5 H26 V-5 H5 V-26 Z",
    ),
    "Architect": (190, 0.6, 0.85, "M0,-48 L46,-10 H34 V44 H-34 V-10 H-46 Z M-12,8 V44 H12 V8 Z"),
    "Solo": (50, 0.9, 1.02, ring(46, 33) + " " + disc(0, 0, 19)),
    "Magnet": (350, 0.9, 0.9, "M-42,44 V-4 A42,42 0 0 1 42,-4 V44 H16 V-4 A16,16 0 0 0 -16,-4 V44 Z"),
    "Blender": (318, 0.8, 0.92, swirl(3, 48, 30) + " " + ring(14, 6)),
}


# Kinds that players can't own: plain dice, and placeholders for unknown towers.
for i in range(1, 6):
    KINDS[f"Std{i}"] = (225, 0.3, 1.05, disc(0, 0, 28))
for rarity, hue, saturation in (("Common", 222, 0.3), ("Rare", 202, 1), ("Epic", 266, 1), ("Legend", 44, 1)):
    KINDS[f"Unknown{rarity}"] = (hue, saturation, 1, KINDS["Random"][3])


def snake(name):
    """Returns the kind's name as used for pictures: SolarWind becomes solar_wind, ComboII becomes combo_i_i."""
    return "".join("_" + c.lower() if c.isupper() and i else c.lower() for i, c in enumerate(name))


def body(tone, size, inner=""):
    """A die around (0, 0), with a coloured rim, an ivory face and light on its upper edge."""
    light, colour, shade = tone
    h, r, rim, ink = size / 2, size * 0.26, size * 0.085, max(3, size / 30)
    return (
        box(
            -h + 3,
            -h + size * 0.07,
            size - 6,
            size,
            r,
            "#090421",
            f'opacity=".55" {blur(round(size * .035, 1))}',
        )
        + box(-h - ink, -h - ink, size + 2 * ink, size + 2 * ink + 2, r + ink, INK)
        + box(-h, -h, size, size, r, shade)
        + box(-h, -h, size, size * 0.95, r, down(light, (colour, 1, 0.4), (colour, 1, 1)))
        + box(-h + rim, -h + rim, size - 2 * rim, size - 2.5 * rim, r - rim * 0.6, shade)
        + box(
            -h + rim,
            -h + rim + size * 0.015,
            size - 2 * rim,
            size - 2.5 * rim - size * 0.015,
            r - rim * 0.6,
            down("#FFFFFF", ("#FFF6E6", 1, 0.5), "#F0DAB6"),
        )
        + inner
    )


def emblem(shape, tone, scale, strong):
    light, colour, shade = tone
    if strong:
        return at(
            0, 0, path(shape, INK, line(13, INK)) + path(shape, down(light, (colour, 1, 0.35), shade)), scale
        )
    return at(0, 0, path(shape, colour, 'opacity=".42"'), scale)


def glowing(shape, tone, scale):
    """A pale shape with a coloured edge, so that pips are visible on it."""
    light, colour, shade = tone
    return at(0, 0, path(shape, shade, line(11, shade)) + path(shape, down("#FFFFFF", light, colour)), scale)


def pip(tone, r):
    light, colour, shade = tone
    return (
        circle(0, 1, r + 2, INK)
        + circle(0, 0, r, shade)
        + circle(0, -r * 0.08, r * 0.9, ball(light, (colour, 1, 0.5), shade))
        + oval(-r * 0.3, -r * 0.45, r * 0.3, r * 0.2, "#fff")
    )


def on_board(name, tone, shape):
    picture(
        f"tower/{name}", 140, 144, at(70, 68, body(tone, 122) + at(0, -2, emblem(shape, tone, 0.86, False)))
    )
    lit = at(0, -2, glowing(shape, tone, 0.86))  # drawn over the emblem while the die glows
    picture(f"tower/{name}_lit", 140, 144, at(70, 68, lit))
    picture(f"tower/{name}_pip", 37, 37, at(18.5, 17.7, pip(tone, 14.6)))
    star = solid(star_shape(33, 18, 7), tone, 3, 0.35) + pip(tone, 13)
    picture(f"tower/{name}_max", 88, 88, at(44, 44, star, 1.15))


def tower(kind, hue, saturation, lightness, shape):
    tone, name = tones(hue, saturation, lightness), snake(kind)
    colour(f"tower/{name}", tone[1])
    on_board(name, tone, shape)
    picture(
        f"tower/{name}_card",
        140,
        144,
        at(70, 68, body(tone, 122) + at(0, -2, emblem(shape, tone, 0.76, True))),
    )
    picture(
        f"tower/{name}_full_card",
        240,
        248,
        at(120, 116, body(tone, 208) + at(0, -3, emblem(shape, tone, 1.32, True))),
    )


for kind, (hue, saturation, lightness, shape) in KINDS.items():
    tower(kind, hue, saturation, lightness, shape)

# For kinds whose pips change through all colours. The game tints them.
PEARL = ("#FFFFFF", "#F2F2F2", "#A8A8A8")
picture("tower/rainbow_pip", 37, 37, at(18.5, 17.7, pip(PEARL, 14.6)))
picture("tower/rainbow_max", 88, 88, at(44, 44, solid(star_shape(33, 18, 7), PEARL, 3, 0.35) + pip(PEARL, 13), 1.05))
# The cannon of a die. The game tints it as well.
BARREL = "M-19,0 A19,19 0 0 0 19,0 L13,-40 Q18,-42 18,-46 V-55 H-18 V-46 Q-18,-42 -13,-40 Z"
picture("tower/barrel", 46, 130, at(23, 65, solid(BARREL, PEARL, 4, 0) + circle(0, 1, 9, "#FFFFFF", line(4))))

# More faces: for kinds that change with their phase, and for the magnet, which changes with its number of pips
for kind, face, turn, lightness in (
    ("SolarWind", 1, -16, 1.02),
    ("SolarWind", 2, -34, 1.05),
    ("Typhoon", 1, 46, 1.05),
    ("Architect", 1, -140, 1.1),
    ("Magnet", 1, -132, 0.95),
):
    hue, saturation, _, shape = KINDS[kind]
    on_board(f"{snake(kind)}_face{face}", tones(hue + turn, max(saturation, 0.9), lightness), shape)
