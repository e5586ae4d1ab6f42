"""The background of each kind of battle in one picture: sky, paths, boards and slots, where SideLayout places them.
Also the landscape around the lobby.

The picture is opaque, so that it is the fastest to draw. Two more pictures continue the landscape in wide windows.
"""
import random

from arena import PORTAL
from caves import forge, grotto, ice
from icons import star_shape
from landscape import EDGE, NIGHT
from panels import SHADOW, shaded, shadow
from style import *
from vistas import kingdoms, lake, school, sky_islands

WIDTH, HEIGHT = 1440, 2400
MIDDLE = 136  # how far the boards are above the window's middle, because the hand is below them
BOARD, LANE, END, TOP, BEND = 412, 478, 612, 94, 66  # as in SideLayout
UNDER = 12  # how far the pictures of both sides overlap the one in the middle
NEAR, ASIDE = 330, 78  # partners' boards: beside the path, and left of the middle, because of the kings

MINE = (("#7C86F0", "#3C3A98", "#4A49AE"), ("#52C7CF", "#2A93A0", "#1C7382", "#12566A"))
THEIRS = (("#A874DC", "#55308C", "#653CA0"), ("#D9669E", "#A5437B", "#7D2D62", "#5A1E4E"))


def sky(tones, name):
    dice = random.Random(name)
    top, middle, light = tones
    out = box(-2 * EDGE, -HEIGHT / 2, 4 * EDGE, HEIGHT, 0, down(NIGHT, (top, 1, 0.2), (middle, 1, 0.5), (top, 1, 0.8), NIGHT))
    out += oval(0, -136, 1250, 760, halo(light, 0.42))
    for _ in range(450):
        x, y, r = dice.uniform(-EDGE, EDGE), dice.uniform(-HEIGHT / 2, HEIGHT / 2), dice.choice((1.5, 2, 2, 3))
        out += circle(x, y, r, "#DCCFFF", f'opacity="{dice.uniform(.12, .5):.2f}"')
    for _ in range(24):
        x, y, r = dice.uniform(-EDGE, EDGE), dice.uniform(-HEIGHT / 2, HEIGHT / 2), dice.uniform(8, 15)
        out += at(x, y, path(star_shape(r, r * 0.16, 4), "#FFFFFF", 'opacity=".6"'))
    return out


def road(d, tones, danger):
    rim, edge, face = tones
    return (
        path(d, "none", f'{line(106, SHADOW, 0.5)} {blur(6)} transform="translate(0,6)"')
        + "".join(path(d, "none", line(width, c)) for width, c in ((108, INK), (100, rim), (88, edge), (66, face)))
        + danger
    )


def reach(x, y, up):
    """Marks the part of the path that is in the king's range. Monsters there have almost reached him."""
    stops = (("#FF4D6D", 0, 0), ("#FF4D6D", 0.34, 0.5), ("#FF4D6D", 0.62, 1))
    if up:
        glow = down(*((colour, part, 1 - place) for colour, part, place in reversed(stops)))
        return at(x, y, path("M-33,300 H33 V0 A33,33 0 0 0 -33,0 Z", glow))
    return at(x, y, path("M-33,-300 H33 V0 A33,33 0 0 1 -33,0 Z", down(*stops)))


def steps(points):
    """Small arrows that show where the monsters go."""
    arrow = path("M-14,8 L0,-8 L14,8", "none", line(8, "#FFFFFF", 0.13))
    return "".join(at(x, y, arrow, turn=turn) for x, y, turn in points)


def dais(x, y):
    side = "M-66,0 V14 A66,22 0 0 0 66,14 V0 Z"
    return at(
        x,
        y + 40,
        oval(0, 16, 72, 26, SHADOW, f'opacity=".6" {blur(4)}')
        + path(side, INK, line(8))
        + path(side, down("#8F6BF5", "#4A34A8"))
        + oval(0, 0, 66, 22, "#E3CCFF")
        + oval(0, 1, 57, 17, down("#8B6BEA", "#B79BFF")),
    )


def board(y, columns, step, tones, x=0):
    rim, *face = tones
    w, h, r = columns * step + 36, 3 * step + 36, 40
    size = step - 26
    slot = box(0, 0, size, size, 34, "#FFFFFF", 'opacity=".1"') + box(
        0, 0, size, size - 4, 34, down(("#000000", 0.42, 0), ("#000000", 0.24, 0.3))
    )
    return at(
        x,
        0,
        shadow(-w / 2 + 2, y - h / 2 + 12, w - 4, h, r, 6, 0.6)
        + box(-w / 2 - 4, y - h / 2 - 4, w + 8, h + 12, r + 4, INK)
        + box(-w / 2, y - h / 2, w, h + 4, r, rim)
        + shaded(-w / 2 + 7, y - h / 2 + 7, w - 14, h - 12, r - 7, *face, 60)
        + "".join(
            at((column - columns / 2) * step + 13, y + (row - 1.5) * step + 13, slot)
            for row in range(3)
            for column in range(columns)
        ),
    )


def duel(mine, theirs):
    out = ""
    for side, (lane, plate) in ((-1, theirs), (1, mine)):  # the opponent's half is the player's, rotated
        start, end = -side * LANE, side * LANE
        inner, bend = side * (TOP + BEND), f"A{BEND},{BEND} 0 0 1"
        d = f"M{start},{side * END} V{inner} {bend} {start + side * BEND},{side * TOP} "
        d += f"H{end - side * BEND} {bend} {end},{inner} V{side * END}"
        way = [(start, side * y, 90 - side * 90) for y in (420, 280)] + [(end, side * 230, 90 + side * 90)]
        way += [(x, side * TOP, side * 90) for x in (-300, -100, 100, 300)]
        out += road(d, lane, reach(end, side * END, side < 0)) + steps(way) + board(side * BOARD, 5, 160, plate)
        out += at(start, side * END, PORTAL) + dais(end, side * END)
    return out


def shared(mine, theirs):
    """The path of two partners. It leads between their boards to both kings."""
    lane = mine[0]
    glow = across(("#FF4D6D", 0, 0), ("#FF4D6D", 0.34, 0.5), ("#FF4D6D", 0.62, 1))
    return (
        dais(LANE - 16, -116)
        + road(f"M{-LANE},0 H{LANE}", lane, at(LANE, 0, path("M-300,-33 V33 H0 A33,33 0 0 0 0,-33 Z", glow)))
        + steps((x, 0, 90) for x in (-260, -80, 100))
        + at(-LANE, 0, PORTAL)
        + dais(LANE - 16, 116)
        + board(-NEAR, 6, 140, theirs[1], -ASIDE)
        + board(NEAR, 6, 140, mine[1], -ASIDE)
    )


def field(name, tones, vista, ground):
    scene = sky(tones, name) + vista(tones) + at(0, -MIDDLE, ground)
    picture(f"field/{name}", WIDTH, HEIGHT, at(WIDTH / 2, HEIGHT / 2, scene))
    for side, x in (("left", EDGE), ("right", UNDER - WIDTH / 2)):
        picture(f"field/{name}_{side}", EDGE - WIDTH // 2 + UNDER, 1940, at(x, 970, scene))


TEAL_PARTNER = (MINE[0], ("#7E9BFF", "#4F6BD0", "#3A4FA6", "#283A82"))
field("battle", ("#21155A", "#33207C", "#6C48D8"), kingdoms, duel(MINE, THEIRS))
field("lobby", ("#2A1B66", "#3F2996", "#8A63FF"), kingdoms, oval(0, 920, 1000, 440, halo("#2F1F74")))
field("mirror", ("#0F2A5C", "#1B4480", "#3C8BE0"), lake, duel(MINE, MINE))
field("tutorial", ("#21155A", "#33207C", "#6C48D8"), school, duel(MINE, THEIRS))
field("coop", ("#1A1D60", "#2B3488", "#5B72E8"), sky_islands, shared(MINE, TEAL_PARTNER))
CAVES = (
    (grotto, ("#0F2E3A", "#17505A", "#2FB0A0"), ("#57C79A", "#2D5C58", "#377068"), ("#5BD0A0", "#2F8F76", "#1F6F60", "#14524A")),
    (forge, ("#36163A", "#5A1F44", "#E0583C"), ("#E08A5C", "#6B2F42", "#83394A"), ("#F08A5C", "#A8483C", "#7E3038", "#5A2030")),
    (ice, ("#12285E", "#1E4A8C", "#5FC8FF"), ("#9ADFFF", "#2F5FA0", "#3B74B8"), ("#8FD8FF", "#3F86C4", "#2C659E", "#1E4A7C")),
)
for i, (vista, tones, lane, plate) in enumerate(CAVES):
    field(f"dungeon_{i + 1}", tones, vista, shared((lane, plate), (lane, plate)))
