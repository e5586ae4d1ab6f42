"""The night sky, the game's title, the podium of the loading screen, and the backgrounds of towers by rarity."""
import random

from creatures import king_face
from icons import crown, star_shape
from panels import shaded
from style import *
from towers import KINDS, body, emblem, pip


def die(kind, size, turn=0, dots=()):
    hue, saturation, lightness, shape = KINDS[kind]
    tone = tones(hue, saturation, lightness)
    face = emblem(shape, tone, size / 122 * 0.86, not dots) + "".join(
        at(x * size * 0.22, y * size * 0.22, pip(tone, size * 0.1)) for x, y in dots
    )
    return at(0, 0, body(tone, size, face), turn=turn)


def sky(width, height, seed):
    dice = random.Random(seed)
    out = (
        f'<rect width="{width}" height="{height}" fill="{down("#2A1B66", ("#3A2488", 1, .45), "#170E3D")}"/>'
    )
    for x, y, rx, ry, c, a in (
        (0.5, 0.42, 0.62, 0.36, "#8A63FF", 0.5),
        (0.12, 0.16, 0.45, 0.2, "#4D7BFF", 0.28),
        (0.92, 0.72, 0.5, 0.22, "#C14BFF", 0.24),
        (0.2, 0.9, 0.5, 0.16, "#2E8BFF", 0.16),
    ):
        out += oval(x * width, y * height, rx * width, ry * height, halo(c, a))
    for _ in range(15):  # faint dice in the distance
        x, y, size, turn = (
            dice.random() * width,
            dice.random() * height,
            dice.uniform(60, 170),
            dice.uniform(-35, 35),
        )
        dots = dice.choice(
            (((0, 0),), ((-1, -1), (1, 1)), ((-1, -1), (0, 0), (1, 1)), ((-1, -1), (1, -1), (-1, 1), (1, 1)))
        )
        out += at(
            x,
            y,
            f'<g opacity=".055">{box(-size / 2, -size / 2, size, size, size * .26, "none", line(size * .07, "#FFFFFF"))}'
            + "".join(circle(a * size * 0.22, b * size * 0.22, size * 0.09, "#FFFFFF") for a, b in dots)
            + "</g>",
            turn=turn,
        )
    for _ in range(150):
        x, y, r = dice.random() * width, dice.random() * height, dice.choice((1.5, 2, 2, 3, 4))
        out += circle(x, y, r, "#DCCFFF", f'opacity="{dice.uniform(.15, .65):.2f}"')
    for _ in range(9):
        x, y, r = dice.random() * width, dice.random() * height, dice.uniform(9, 17)
        out += circle(x, y, r * 2, halo("#CDBBFF", 0.35)) + at(
            x, y, path(star_shape(r, r * 0.16, 4), "#FFFFFF", 'opacity=".85"')
        )
    return out


def letters(x, y, text, size, fill, edge):
    """Thick letters with a dark outline, a deep lower edge and a bright face."""

    def layer(dy, colour, width, stroke):
        return (
            f'<text x="{x}" y="{y + dy}" font-family="Noto Sans" font-weight="900" font-size="{size}" text-anchor="middle" '
            f'fill="{colour}" stroke="{stroke}" stroke-width="{width}" stroke-linejoin="round" letter-spacing="2">{text}</text>'
        )

    d = size * 0.07
    return (
        layer(d * 1.1, INK, size * 0.24, INK)
        + layer(0, INK, size * 0.24, INK)
        + layer(d, edge, size * 0.1, edge)
        + layer(d * 0.5, edge, size * 0.1, edge)
        + layer(0, "#FFFFFF", size * 0.1, "#FFFFFF")
        + layer(0, fill, 0, "none")
    )


def title():
    four = ((-1, -1), (1, -1), (-1, 1), (1, 1))
    return (
        oval(450, 240, 440, 215, halo("#B99CFF", 0.45))
        + at(96, 150, die("Fire", 118, -16, four))
        + at(804, 150, die("Frozen", 118, 14, ((-1, -1), (0, 0), (1, 1))))
        + letters(450, 215, "TOWER", 132, down("#FFFFFF", ("#E9DBFF", 1, 0.5), "#B48CFF"), "#5E2BC9")
        + letters(450, 380, "QUORIN", 186, down("#FFF3B0", ("#FFC02E", 1, 0.55), "#F08A00"), "#A14F00")
        + at(450, 62, crown(), 1.05)
    )


def podium():
    steps = ""
    for y, rx, h, top, side in (
        (716, 470, 74, ("#6A4FD0", "#8F75F0"), ("#4A34A8", "#241758")),
        (640, 300, 62, ("#B79BFF", "#D9C6FF"), ("#8F6BF5", "#5A3CC4")),
    ):
        wall = f"M{540 - rx},{y} V{y + h} A{rx},{rx * .2} 0 0 0 {540 + rx},{y + h} V{y} Z"
        steps += (
            path(wall, INK, line(14))
            + path(wall, down(*side))
            + oval(540, y, rx, rx * 0.2, INK, line(8))
            + oval(540, y, rx - 3, rx * 0.2 - 2, down(*top))
        )
        steps += oval(540, y + 3, rx * 0.9, rx * 0.165, "none", line(5, "#FFFFFF", 0.3))
    beams = "".join(
        path(f"M540,640 L{540 + a},-20 H{540 + a + w} Z", down(("#FFFFFF", 0), ("#CDBBFF", 0.22)))
        for a, w in ((-420, 150), (-150, 130), (110, 130), (330, 150))
    )
    return (
        beams
        + oval(540, 420, 430, 380, halo("#C9A2FF", 0.6))
        + oval(540, 800, 500, 90, "#090421", f'opacity=".5" {blur(14)}')
        + steps
        + at(212, 640, die("Wind", 170, -12, ((-1, -1), (0, 0), (1, 1))))
        + at(868, 640, die("Fire", 170, 12, ((-1, -1), (1, -1), (-1, 1), (1, 1))))
        + at(342, 566, die("Frozen", 150, -6))
        + at(742, 566, die("Electric", 150, 8, ((-1, -1), (1, 1))))
        + at(540, 430, king_face("iron"), 2.05)
        + "".join(
            at(x, y, path(star_shape(r, r * 0.2, 4), "#FFF3B0"))
            for x, y, r in ((270, 250, 26), (810, 210, 34), (180, 400, 18), (900, 400, 20), (420, 130, 16))
        )
    )


def frame(name, tone):
    """The background of a tower's picture, in the colour of its rarity."""
    light, middle, shade = tone
    inner = (
        box(10, 14, 140, 166, 36, "#090421", f'opacity=".5" {blur(5)}')
        + box(6, 4, 148, 168, 38, INK)
        + shaded(10, 8, 140, 160, 34, light, middle, shade, 50)
        + shaded(18, 16, 124, 140, 27, middle, shade, "#241758", 42)
    )
    picture(f"frame/{name}", 160, 184, inner, (60, 60, 60, 72))


picture("art/sky", 1440, 1920, sky(1440, 1920, 7))
picture("art/title", 900, 460, title())
picture("art/podium", 1080, 900, podium())
for name, tone in (("common", STEEL), ("rare", BLUE), ("epic", VIOLET), ("legend", GOLD)):
    frame(name, tone)
    colour(f"rarity/{name}", tone[1])
