"""Ribbons, tags, the wheel of fortune, and the hand that guides beginners."""
import math

from creatures import king_face
from icons import crown, star_shape
from panels import FACES, SHADOW
from style import *


def ribbon(name, face):
    rim, top, body, foot = FACES[face]
    tail = "M{0},34 H{1} V104 H{0} L{2},69 Z"
    inner = "".join(
        path(tail.format(a, b, c), INK, line(10)) + path(tail.format(a, b, c), down(foot, rim))
        for a, b, c in ((8, 70, 28), (292, 230, 272))
    )
    inner += path("M40,90 V104 L62,90 Z M260,90 V104 L238,90 Z", INK, line(4))
    inner += (
        box(35, 9, 230, 84, 12, INK)
        + box(40, 14, 220, 74, 8, rim)
        + box(40, 14, 220, 68, 8, down(top, (body, 1, 0.4), foot))
        + box(52, 20, 196, 14, 7, "#FFFFFF", 'opacity=".4"')
    )
    picture(f"ribbon/{name}", 300, 112, inner, (90, 52, 90, 56))


def wheel():
    """The wheel without its slots and its hub. The game tints the slots by their rarity."""
    out = (
        circle(0, 8, 290, SHADOW, f'opacity=".5" {blur(8)}')
        + circle(0, 0, 294, INK)
        + circle(0, 0, 286, down(*GOLD))
        + circle(0, 0, 258, INK)
    )
    for i in range(12):
        x, y = 272 * math.cos(math.radians(30 * i)), 272 * math.sin(math.radians(30 * i))
        out += circle(x, y, 9, INK) + circle(x, y, 6, "#FFFFFF" if i % 2 else "#FF5B7E")
    return out


HAND = (
    "M-10,-50 Q-10,-62 1,-62 Q12,-62 12,-50 V-14 Q14,-22 24,-20 Q33,-18 32,-8 Q36,-14 44,-10 Q52,-6 50,4 Q56,2 60,8 Q62,12 61,20 "
    "Q60,52 44,62 H2 Q-10,58 -26,30 Q-34,18 -26,12 Q-18,8 -10,18 Z"
)

for face in ("gold", "violet", "red", "green"):
    ribbon(face, face)
picture("wheel/disc", 610, 610, at(305, 302, wheel()))
TONES = (STEEL, BLUE, STEEL, VIOLET, STEEL, GOLD)
sign = "".join(path("M0,0 L-24,-41.6 A48,48 0 0 1 24,-41.6 Z", tone[1], f'{line(4)} transform="rotate({60 * i})"') for i, tone in enumerate(TONES))
icon("wheel/sign", circle(0, 0, 56, INK) + circle(0, 0, 51, down(*GOLD)) + sign + circle(0, 0, 15, INK) + circle(0, 0, 10, GOLD[1]), 96)
SLOT = "M0,0 L-66.5,-243 A252,252 0 0 1 66.5,-243 Z"  # slightly more than a twelfth of the circle
picture("wheel/slot", 134, 254, at(67, 253, path(SLOT, "#FFFFFF") + path(SLOT, "none", line(5))))
picture("wheel/hub", 134, 134, at(67, 67, circle(0, 0, 66, INK) + circle(0, 0, 59, down(*GOLD)) + at(0, 2, crown(), 0.85)))
picture(
    "wheel/pointer",
    90,
    110,
    at(45, 52, solid("M-34,-38 Q0,-54 34,-38 L0,46 Z", RED, 6, 0.3) + circle(0, -24, 9, "#FFFFFF")),
)
picture(
    "guide/hand",
    140,
    150,
    at(
        52,
        74,
        path(HAND, SHADOW, f'opacity=".5" {blur(4)} transform="translate(4,8)"')
        + solid(HAND, ("#FFFFFF", "#FFF1E0", "#F2C9A0"), 6, 0)
        + path("M12,-14 V10 M32,-8 V12 M50,4 V16", "none", line(5, "#C98A5B")),
    ),
)
picture(
    "guide/portrait",
    300,
    300,
    at(150, 156, circle(0, -6, 140, halo("#B99CFF", 0.5)) + at(0, 6, king_face("soul"), 1.35)),
)
picture(
    "guide/ring",
    120,
    120,
    box(8, 8, 104, 104, 36, "none", line(14, "#FFC02E"))
    + box(8, 8, 104, 104, 36, "none", line(5, "#FFF3B0")),
    (50, 50, 50, 50),
)
picture(
    "badge/tier",
    120,
    132,
    at(
        60,
        62,
        solid("M0,-54 L50,-28 V24 Q44,46 0,62 Q-44,46 -50,24 V-28 Z", GOLD, 5, 0.3)
        + path(
            "M0,-38 L36,-19 V18 Q30,34 0,44 Q-30,34 -36,18 V-19 Z",
            down("#8B4FF0", "#4A1FA6"),
            line(4, "#A14F00"),
        ),
    ),
)
picture(
    "badge/level",
    96,
    96,
    at(
        48,
        48,
        circle(0, 0, 44, INK) + circle(0, 0, 39, down(*GOLD)) + circle(0, 0, 29, down("#F39A0B", "#FFC02E")),
    ),
)
picture(
    "badge/sale",
    150,
    150,
    at(
        75,
        75,
        path(star_shape(70, 58, 14), INK, line(8))
        + path(star_shape(70, 58, 14), down("#FF8A9E", "#FF3B5C", "#C9163C"))
        + circle(0, 0, 48, "none", 'stroke="#FFFFFF" stroke-width="3" stroke-dasharray="6 8" opacity=".7"'),
    ),
)
picture(
    "badge/tag",
    64,
    64,
    box(3, 3, 58, 56, 20, INK) + box(7, 7, 50, 48, 16, down("#86F5CB", "#2ED39A", "#14A97A")),
    (30, 30, 30, 30),
)


def versus():
    """The sign for two opponents, around (0, 0) and about 230 units high."""
    return (
        path(star_shape(112, 66, 9), INK, line(12))
        + path(star_shape(112, 66, 9), down(*RED))
        + words(0, 38, "VS", 112, down("#FFFFFF", "#FFE27D"))
    )


def together():
    """The sign for two partners, as large as that for opponents."""
    plus = "M0,-44 V44 M-44,0 H44"
    return (
        path(star_shape(112, 88, 9), INK, line(12))
        + path(star_shape(112, 88, 9), down(*GREEN))
        + path(plus, "none", line(42))
        + path(plus, "none", line(26, "#FFFFFF"))
    )


picture("art/versus", 260, 250, at(130, 126, versus()))
picture("art/together", 260, 250, at(130, 126, together()))
