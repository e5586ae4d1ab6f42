"""Icons of buttons, currencies and the navigation bar, and some flags."""
import math

from style import *


def star_shape(outer, inner, points=5, turn=-90, y=0):
    corners = []
    for i in range(points * 2):
        r, a = (outer, inner)[i % 2], math.radians(turn + 180 * i / points)
        corners.append(f"{r * math.cos(a):.1f},{y + r * math.sin(a):.1f}")
    return "M" + " L".join(corners) + " Z"


def gear_shape(outer, inner, teeth=8):
    corners = []
    for i in range(teeth):
        for part, r in ((-0.30, inner), (-0.19, outer), (0.19, outer), (0.30, inner)):
            a = 2 * math.pi * (i + part) / teeth - math.pi / 2
            corners.append(f"{r * math.cos(a):.1f},{r * math.sin(a):.1f}")
    return "M" + " L".join(corners) + " Z"


HEART = "M0,42 C-62,4 -50,-44 -20,-42 C-8,-41 0,-32 0,-26 C0,-32 8,-41 20,-42 C50,-44 62,4 0,42 Z"
CROWN = "M-40,32 L-48,-20 L-22,2 L0,-36 L22,2 L48,-20 L40,32 Q0,42 -40,32 Z"
BOLT = "M12,-50 L-30,8 H-6 L-14,50 L32,-12 H8 Z"
WHITE = ("#FFFFFF", "#FFFFFF", "#D9CCF6")


def shine(x, y, rx=9, ry=5, turn=-25):
    return f'<ellipse transform="translate({x},{y}) rotate({turn})" rx="{rx}" ry="{ry}" fill="#fff" opacity=".9"/>'


def coin(tone=GOLD, mark=None):
    light, body, shade = tone
    mark = mark or star_shape(20, 9)
    return (
        circle(0, 4, 48, INK)
        + circle(0, 0, 48, INK)
        + circle(0, 3, 42, shade)
        + circle(0, -1, 42, down(light, body))
        + circle(0, 0, 31, shade)
        + circle(0, 2, 30, down(body, light))
        + path(mark, shade, 'transform="translate(0,-2)"')
        + path(mark, "#FFF7D0", 'transform="translate(0,1)"')
        + shine(-24, -27, 10, 5, -40)
    )


def gem(tone, shape="diamond"):
    light, body, shade = tone
    if shape == "diamond":
        rim = "M-46,-12 L-25,-38 H25 L46,-12 L0,44 Z"
        cuts = [
            ("M-46,-12 L-25,-38 L-16,-12 Z", "#FFFFFF", 0.45),
            ("M-25,-38 H25 L16,-12 H-16 Z", "#FFFFFF", 0.7),
            ("M25,-38 L46,-12 H16 Z", "#FFFFFF", 0.2),
            ("M-46,-12 H-16 L0,44 Z", "#FFFFFF", 0.15),
            ("M-16,-12 H16 L0,44 Z", "#FFFFFF", 0.32),
            ("M16,-12 H46 L0,44 Z", shade, 0.55),
        ]
    else:
        rim = "M-26,-42 H26 L44,-22 V22 L26,42 H-26 L-44,22 V-22 Z"
        cuts = [
            ("M-26,-42 H26 L17,-24 H-17 Z", "#FFFFFF", 0.7),
            ("M-44,-22 L-26,-42 L-17,-24 L-26,-14 Z", "#FFFFFF", 0.5),
            ("M-44,-22 L-26,-14 V14 L-44,22 Z", "#FFFFFF", 0.25),
            ("M-17,-24 H17 L26,-14 V14 L17,24 H-17 L-26,14 V-14 Z", "#FFFFFF", 0.3),
            ("M44,-22 L26,-14 V14 L44,22 Z", shade, 0.5),
            ("M-26,42 H26 L17,24 H-17 Z", shade, 0.6),
            ("M44,22 L26,42 L17,24 L26,14 Z", shade, 0.8),
        ]
    return (
        path(rim, INK, line(12))
        + path(rim, down(light, body, shade))
        + "".join(path(d, c, f'opacity="{o}"') for d, c, o in cuts)
        + shine(-22, -24, 6, 4)
    )


def ticket(tone, mark):
    shape = "M-46,-28 H46 Q50,-28 50,-24 V-10 A10,10 0 0 0 50,10 V24 Q50,28 46,28 H-46 Q-50,28 -50,24 V10 A10,10 0 0 0 -50,-10 V-24 Q-50,-28 -46,-28 Z"
    return at(
        0,
        0,
        solid(shape, tone, 6, 0.35)
        + path("M26,-20 V20", "none", 'stroke="#fff" stroke-width="4" stroke-dasharray="5 7" opacity=".8"')
        + at(-10, 0, mark),
        turn=-14,
    )


def trophy():
    return (
        path("M-24,-30 H-44 V-20 Q-44,4 -18,6 M24,-30 H44 V-20 Q44,4 18,6", "none", line(20))
        + path("M-24,-30 H-44 V-20 Q-44,4 -18,6 M24,-30 H44 V-20 Q44,4 18,6", "none", line(9, "#F39A0B"))
        + solid(
            "M-28,-44 H28 V-8 Q28,18 7,22 V30 H20 Q24,30 24,34 V44 H-24 V34 Q-24,30 -20,30 H-7 V22 Q-28,18 -28,-8 Z",
            GOLD,
            6,
            0.3,
        )
        + path(star_shape(15, 7, y=-14), "#FFF7D0")
        + shine(-19, -28, 4, 11, 0)
    )


def crown(tone=GOLD):
    return (
        solid(CROWN, tone, 6, 0.3)
        + path("M-38,20 Q0,30 38,20", "none", line(5, tone[2]))
        + "".join(
            circle(x, y, 10, INK) + circle(x, y, 6, c)
            for x, y, c in ((-48, -22, "#3FB8FF"), (0, -38, "#FF4D6D"), (48, -22, "#3FB8FF"))
        )
        + circle(0, 12, 6, "#FF4D6D")
    )


def heart(tone=ROSE):
    return solid(HEART, tone, 6, 0) + shine(-26, -22, 11, 7, -35)


def lock(open=False):
    bow = "M-20,-6 V-22 A20,20 0 0 1 20,-22 V-6" if not open else "M-20,-6 V-28 A20,20 0 0 1 18,-36"
    return (
        path(bow, "none", line(22))
        + path(bow, "none", line(11, "#C9D2EE"))
        + solid(
            "M-32,-8 H32 Q38,-8 38,-2 V34 Q38,42 30,42 H-30 Q-38,42 -38,34 V-2 Q-38,-8 -32,-8 Z",
            GOLD,
            6,
            0.35,
        )
        + circle(0, 12, 7, INK)
        + path("M0,14 V26", "none", line(7))
    )


def die(tone, pips=((-1, -1), (0, 0), (1, 1)), turn=-8):
    light, body, shade = tone
    dots = "".join(
        circle(x * 17, y * 17 + 1, 9, shade)
        + circle(x * 17, y * 17 - 1, 8, body)
        + circle(x * 17 - 2, y * 17 - 4, 2.5, "#fff")
        for x, y in pips
    )
    return at(
        0,
        0,
        box(-46, -44, 92, 92, 26, INK)
        + box(-40, -38, 80, 80, 21, down(light, body, shade))
        + box(-33, -33, 66, 64, 16, down("#FFFFFF", "#FFF4DF", "#EBCFA6"))
        + dots,
        turn=turn,
    )


def flag_pole():
    return (
        path("M-26,48 V-42", "none", line(18))
        + path("M-26,48 V-42", "none", line(7, "#E9D6B0"))
        + solid("M-20,-42 Q4,-52 20,-40 Q32,-32 46,-40 V6 Q30,14 16,6 Q2,-4 -20,6 Z", VIOLET, 6, 0.3)
        + path(star_shape(13, 6, y=-17), "#fff", 'transform="translate(10,0)"')
    )


def bag():
    return (
        path("M-18,-18 V-28 A18,18 0 0 1 18,-28 V-18", "none", line(20))
        + path("M-18,-18 V-28 A18,18 0 0 1 18,-28 V-18", "none", line(8, "#FFE888"))
        + solid("M-40,-20 H40 L46,36 Q47,46 38,46 H-38 Q-47,46 -46,36 Z", ROSE, 6, 0.3)
        + at(0, 14, path(star_shape(18, 8), "#FFE888", line(3, "#B81E48")))
    )


def swords():
    one = (
        solid("M-7,18 V-40 L0,-52 L7,-40 V18 Z", STEEL, 5, 0)
        + path("M0,-44 V16", "none", line(3, "#FFFFFF"))
        + solid("M-20,16 H20 V25 H-20 Z", GOLD, 5, 0)
        + solid("M-5,26 H5 V44 H-5 Z", ("#C98A5B", "#9B5B34", "#6B3A1E"), 5, 0)
    )
    return at(0, 2, one, 0.98, 42) + at(0, 2, one, 0.98, -42)


def calendar():
    return (
        solid(
            "M-36,-34 H36 Q44,-34 44,-26 V36 Q44,44 36,44 H-36 Q-44,44 -44,36 V-26 Q-44,-34 -36,-34 Z",
            ("#FFFFFF", "#FFF6E6", "#E6D3F2"),
            6,
            0,
        )
        + path("M-44,-8 V-26 Q-44,-34 -36,-34 H36 Q44,-34 44,-26 V-8 Z", down("#FF9A7A", "#E8412F"))
        + "".join(
            path(f"M{x},-44 V-26", "none", line(16)) + path(f"M{x},-44 V-26", "none", line(7, "#FFE888"))
            for x in (-20, 20)
        )
        + at(0, 17, path(star_shape(21, 10), "#FFC02E", line(4, "#E88A00")))
    )


ARROWS = {  # each drawn separately, because the light of a rotated arrow would come from the side
    "up": "M0,-44 L42,0 H18 V42 H-18 V0 H-42 Z",
    "right": "M44,0 L0,-42 V-18 H-42 V18 H0 V42 Z",
    "down": "M0,44 L42,0 H18 V-42 H-18 V0 H-42 Z",
}


def clock():
    return (
        circle(0, 0, 48, INK)
        + circle(0, 0, 42, down(*BLUE))
        + circle(0, 0, 32, down("#FFFFFF", "#E6DDFA"))
        + path("M0,-20 V0 L13,9", "none", line(8))
        + circle(0, 0, 5, "#FF5B37")
    )


def gift():
    return (
        solid("M-38,-8 H38 V38 Q38,44 32,44 H-32 Q-38,44 -38,38 Z", VIOLET, 6, 0)
        + solid("M-44,-24 H44 V-6 H-44 Z", VIOLET, 6, 0.3)
        + box(-9, -24, 18, 68, 0, down("#FFE888", "#FFC02E"))
        + path(
            "M0,-24 C-10,-52 -38,-46 -30,-30 C-27,-24 -10,-24 0,-24 C10,-24 27,-24 30,-30 C38,-46 10,-52 0,-24 Z",
            "#FFC02E",
            line(6),
        )
    )


def mail():
    return (
        solid(
            "M-42,-30 H42 Q48,-30 48,-24 V28 Q48,34 42,34 H-42 Q-48,34 -48,28 V-24 Q-48,-30 -42,-30 Z",
            ("#FFFFFF", "#FFF4DF", "#E8CFA8"),
            6,
            0,
        )
        + path("M-44,-24 L0,8 L44,-24", "none", line(7, "#C59A5E"))
        + at(0, 12, path(HEART, "#FF4D6D"), 0.3)
    )


def people():
    def one(x, y, s, tone):
        return at(
            x,
            y,
            solid("M-30,44 Q-32,6 0,6 Q32,6 30,44 Z", tone, 6, 0.2)
            + circle(0, -16, 24, INK)
            + circle(0, -16, 18, down("#FFE9CF", "#F7BE8B")),
            s,
        )

    return one(-24, 4, 0.78, BLUE) + one(24, 4, 0.78, ROSE) + one(0, 2, 0.98, VIOLET)


def bars():
    return "".join(
        solid(f"M{x},{y} H{x + 20} V42 H{x} Z", t, 6, 0.3)
        for x, y, t in ((-42, 8, BLUE), (-10, -38, GOLD), (22, -12, ROSE))
    )


def scroll():
    return solid(
        "M-30,-42 H34 V32 Q34,44 24,44 H-34 Q-26,40 -26,30 V-30 Q-26,-42 -30,-42 Z",
        ("#FFFFFF", "#FFF4DF", "#E8CFA8"),
        6,
        0,
    ) + path("M-12,-24 H20 M-12,-6 H20 M-12,12 H8", "none", line(7, "#8B4FF0"))


def play():
    return solid("M-28,-38 Q-28,-46 -20,-42 L40,-6 Q46,0 40,6 L-20,42 Q-28,46 -28,38 Z", GREEN, 6, 0.35)


def spinner():
    return "".join(
        circle(38 * math.cos(a), 38 * math.sin(a), 6 + i * 0.75, "#FFFFFF", f'opacity="{(i + 1) / 8:.2f}"')
        for i in range(8)
        for a in (i * math.pi / 4,)
    )


def thick(d, colour="#FFFFFF", width=18):
    return path(d, "none", line(width + 11)) + path(d, "none", line(width, colour))


SPEAKER = "M-44,-15 L-24,-15 L2,-38 L2,38 L-24,15 L-44,15 Z"

icon(
    "icon/settings",
    path(gear_shape(48, 35), INK, line(10))
    + path(gear_shape(48, 35), down("#FFFFFF", "#C9B7FF", "#8A6FE8"))
    + circle(0, 0, 19, INK)
    + circle(0, 0, 13, "#3A2488"),
)
icon("icon/check", thick("M-30,2 L-8,24 L32,-22", "#2ED39A"))
icon("icon/cross", thick("M-24,-24 L24,24 M24,-24 L-24,24", "#FF5B4A"))
# A player joins the clan, leaves it, or is removed.
PERSON = "M-16,-44 a20,20 0 1 0 .1,0 Z M-48,40 Q-48,4 -16,4 Q16,4 16,40 Z"
for name, mark, colour in (
    ("joined", "M32,-26 V10 M14,-8 H50", "#2ED39A"),
    ("left", "M12,-8 H48 M34,-22 L48,-8 L34,6", "#C9B4FF"),
    ("kicked", "M18,-22 L46,6 M46,-22 L18,6", "#FF5B4A"),
):
    icon(f"icon/member_{name}", solid(PERSON, WHITE, 6, 0) + thick(mark, colour, 10))
icon("icon/lock", lock())
icon("icon/unlock", lock(open=True))
icon("icon/star", solid(star_shape(48, 23), GOLD, 6, 0.4))
for name, shape in ARROWS.items():
    icon(f"icon/arrow_{name}", solid(shape, GREEN, 6, 0.3))
icon("icon/clock", clock())
icon("icon/gift", gift())
icon("icon/mail", mail())
icon("icon/ranking", bars())
icon("icon/news", scroll())
icon("icon/play", play())
icon("icon/bolt", solid(BOLT, GOLD, 6, 0))
icon("icon/spinner", spinner())
icon("icon/sound", thick("M20,-14 Q30,0 20,14 M32,-28 Q52,0 32,28", "#8ED8FF", 9) + solid(SPEAKER, BLUE, 6, 0.3))
icon("icon/music", thick("M-14,26 L-14,-30 L30,-38 L30,18", "#C9B4FF", 10) + oval(-24, 27, 14, 11, "#C9B4FF", line(5)) + oval(20, 19, 14, 11, "#C9B4FF", line(5)))
icon("icon/heart", heart())
icon("icon/die", die(RED, ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))))

icon("nav/shop", bag())
icon(
    "nav/deck",
    at(-14, 4, die(BLUE, ((0, 0),), -16), 0.8) + at(14, 2, die(GREEN, ((-1, -1), (0, 0), (1, 1)), 10), 0.86),
)
icon("nav/battle", swords())
icon("nav/clan", people())
icon("nav/event", calendar())
icon("nav/flag", flag_pole())

icon("currency/coin", coin())
icon("currency/diamond", gem(BLUE))
icon("currency/ruby", gem(ROSE, "ruby"))
icon("currency/trophy", trophy())
icon("currency/crown", crown())
QUORIN_TICKET = ticket(GREEN, at(0, 0, path(HEART, "#fff"), 0.38))
icon("currency/coop_ticket", QUORIN_TICKET)
icon("currency/mirror_ticket", ticket(VIOLET, path("M-4,-14 L-20,0 L-4,14 Z M4,-14 L20,0 L4,14 Z", "#fff")))
icon("currency/platinum_ticket", ticket(STEEL, path(star_shape(17, 8), "#FFC02E", line(3, "#A14F00"))))
icon(
    "currency/dungeon_heart",
    solid(HEART, VIOLET, 6, 0)
    + shine(-26, -22, 11, 7, -35)
    + path(
        BOLT,
        "#FFE888",
        'transform="translate(0,-2) scale(.42)" stroke="#120B30" stroke-width="9" stroke-linejoin="round" paint-order="stroke"',
    ),
)
icon("currency/coop_admission", ticket(BLUE, at(0, 0, people(), 0.42)))

# Flags that the emoji font doesn't have. `tools/draw_flags.cpp` draws the others with this font.
picture(
    "flag/default",
    136,
    128,
    at(
        68,
        64,
        solid("M-60,-38 Q-30,-50 0,-40 T60,-42 V36 Q30,46 0,38 T-60,40 Z", VIOLET, 3, 0)
        + path(star_shape(20, 9), "#FFFFFF"),
    ),
)


def country(code, inner):
    """A waving flag like those of the font: the middle is at (68, 64), and the flag is 128 wide and 85 high."""
    cloth = "M4,25 C20,16 44,16 68,21.5 S116,26 132,17 V102 C116,111 92,112 68,106.5 S20,101 4,110 Z"
    folds = across(("#FFFFFF", 0.1, 0.2), ("#000000", 0.12, 0.65), ("#FFFFFF", 0.06, 1))
    picture(
        f"flag/{code}",
        136,
        128,
        f'<clipPath id="cloth"><path d="{cloth}"/></clipPath><g clip-path="url(#cloth)">'
        + inner
        + path(cloth, folds, line(4, "#000000", 0.2))
        + "</g>",
    )


country(
    "bq-sa",
    box(0, 0, 136, 128, 0, "#DA1A2C")
    + path("M0,68 L136,60 V128 H0 Z", "#0B3D91")
    + path("M68,21 L132,60 L68,107 L4,68 Z", "#FFFFFF")
    + at(68, 66, path(star_shape(22, 8.5), "#FFCB00")),
)
country(
    "bq-se",
    box(0, 0, 136, 128, 0, "#DA1A2C")
    + path("M8,29 Q34,16 64,25 V32 L24,63 L8,64 Z M72,26 Q104,32 128,22 V57 L112,60 L72,32 Z", "#0B3D91")
    + path("M8,71 L24,70 L64,97 V102 Q34,96 8,105 Z M72,97 L112,67 L128,64 V99 Q104,110 72,103 Z", "#0B3D91")
    + path("M68,34 L106,63 L68,94 L30,66 Z", "#FFFFFF")
    + path("M45,73 Q55,70 61,71 L72,59 H78 L90,73 Q68,79 45,73 Z", "#1E8A3C")
    + at(68, 50, path(star_shape(9, 3.5), "#FFCB00")),
)
country(  # the game's own flag: its die on a castle wall
    "quorin",
    box(0, 0, 136, 128, 0, BLUE[1])
    + path("M0,128 V74 H14 V86 H30 V74 H46 V86 H90 V74 H106 V86 H122 V74 H136 V128 Z", GOLD[1])
    + at(68, 62, die(GOLD), 0.68),
)
