"""The monsters, the bosses and the kings."""
from icons import CROWN, shine, star_shape
from style import *
from towers import GHOST, SHIELD, body

PINK = ("#FFD3DB", "#FF8FA3", "#D63A5E")
SKY = ("#DDF7FF", "#7CE0FF", "#1E86D6")
PLUM = ("#EBDDFF", "#B98BFF", "#6A35C9")
BONE = ("#FFFFFF", "#FFF1D6", "#D9BC8C")
CLOAK = ("#7C62D6", "#3F2A93", "#1C1052")
TEAL = ("#C4FFF0", "#35CDB4", "#0D7A78")
MOSS = ("#E4FFB8", "#8FD14A", "#3F8426")
WOOD = ("#D69B66", "#A3653A", "#6B3A1E")


def eyes(x, y, r, look=(0.22, 0.18), white="#FFFFFF", pupil=INK, brow=0):
    """Two eyes, left and right of the middle. `brow` adds angry eyebrows."""
    out = ""
    for s in (-1, 1):
        out += oval(s * x, y, r + 3, r * 1.2 + 3, INK) + oval(s * x, y, r, r * 1.2, white)
        out += circle(s * x + r * look[0], y + r * look[1], r * 0.56, pupil)
        out += circle(s * x + r * look[0] - r * 0.18, y + r * look[1] - r * 0.22, r * 0.19, "#FFFFFF")
        if brow:
            out += path(
                f"M{s * (x + r * 1.25)},{y - r * 1.35} L{s * (x - r * 1.15)},{y - r * (1.35 - brow)}",
                "none",
                line(r * 0.42),
            )
    return out


def smile(y, w, open=False, fill="#7A1638"):
    if open:
        return path(
            f"M{-w},{y} Q0,{y + w * .35} {w},{y} Q{w * .8},{y + w * 1.2} 0,{y + w * 1.2} Q{-w * .8},{y + w * 1.2} {-w},{y} Z",
            fill,
            line(5),
        )
    return path(f"M{-w},{y} q{w},{w * .8} {2 * w},0", "none", line(6))


def blob(tone, w=84, h=84):
    """A soft body that stands on the ground at y = h."""
    light, mid, shade = tone
    d = f"M{-w},{h * .38} C{-w * 1.06},{-h * 1.25} {w * 1.06},{-h * 1.25} {w},{h * .38} C{w * 1.03},{h * .95} {w * .5},{h} 0,{h} C{-w * .5},{h} {-w * 1.03},{h * .95} {-w},{h * .38} Z"
    return (
        path(d, INK, line(12))
        + path(d, ball(light, (mid, 1, 0.55), shade))
        + oval(0, h * 0.8, w * 0.6, h * 0.14, light, 'opacity=".35"')
        + shine(-w * 0.5, -h * 0.55, w * 0.17, h * 0.09, -35)
    )


def ground(w, y=88):
    return oval(0, y, w, w * 0.2, "#090421", f'opacity=".45" {blur(3)}')


def cheeks(x, y, r=10):
    return oval(-x, y, r, r * 0.6, "#FF5B7E", 'opacity=".5"') + oval(
        x, y, r, r * 0.6, "#FF5B7E", 'opacity=".5"'
    )


def creature(name, size, inner):
    """Adds the picture of a creature, and a white copy that flashes over it when it is hit. `inner` is drawn around
    (0, 0) and about 200 units high."""
    art = at(size / 2, size / 2, inner, size / 232)
    picture(name, size, size, at(size / 2, size / 2, ground(76), size / 232) + art)
    white = '<filter id="white"><feColorMatrix values="0 0 0 0 1  0 0 0 0 1  0 0 0 0 1  0 0 0 1 0"/></filter>'
    picture(f"{name}_flash", size, size, f'<defs>{white}</defs><g filter="url(#white)">{art}</g>')


def normal():
    return (
        path("M0,-66 Q-4,-92 18,-96", "none", line(18))
        + path("M0,-66 Q-4,-92 18,-96", "none", line(8, "#FF8FA3"))
        + circle(20, -95, 12, INK)
        + circle(20, -95, 8, "#FFD65C")
        + blob(PINK)
        + eyes(30, 2, 17)
        + cheeks(56, 28)
        + smile(36, 14)
    )


def speed():
    fin = "M-8,-52 Q-50,-104 -92,-84 Q-70,-66 -62,-30 Z"
    return (
        "".join(
            path(f"M{x},{y} h{w}", "none", line(9, "#BFEFFF", 0.75))
            for x, y, w in ((-102, 10, 26), (-98, 38, 20), (-96, 64, 26))
        )
        + solid(fin, SKY, 6, 0)
        + at(12, 10, blob(SKY, 74, 76) + eyes(28, -4, 17, (0.45, 0.1), brow=0.5) + smile(34, 12))
    )


def big():
    return (
        solid("M-72,-30 Q-98,-70 -84,-104 Q-58,-94 -32,-64 Z", BONE, 6, 0)
        + solid("M72,-30 Q98,-70 84,-104 Q58,-94 32,-64 Z", BONE, 6, 0)
        + blob(PLUM, 94, 88)
        + eyes(34, -8, 18, brow=0.6)
        + smile(28, 32, True)
        + path("M-22,32 L-14,50 L-6,34 Z M22,32 L14,50 L6,34 Z", "#FFFFFF", line(2))
    )


def shaman():
    feathers = "".join(
        at(
            0,
            -30,
            solid("M-13,0 Q-20,-46 0,-72 Q20,-46 13,0 Z", t, 5, 0)
            + path("M0,-8 V-54", "none", line(3, "#FFFFFF", 0.7)),
            turn=a,
        )
        for a, t in ((-58, ROSE), (58, ROSE), (-30, GOLD), (30, GOLD), (0, TEAL))
    )
    staff = (
        path("M82,84 L70,-50", "none", line(20))
        + path("M82,84 L70,-50", "none", line(9, "#A3653A"))
        + at(68, -62, solid(star_shape(24, 12, 6), TEAL, 5, 0.3))
    )
    return (
        feathers
        + blob(MOSS, 78, 84)
        + path("M-62,-22 Q0,-42 62,-22 L58,-2 Q0,-20 -58,-2 Z", "#FFC02E", line(5))
        + eyes(28, 16, 16, brow=0.4)
        + path("M-16,50 H16 M-8,44 V56 M8,44 V56", "none", line(5))
        + staff
    )


def shaman_tail():
    return at(0, 14, blob(MOSS, 64, 70) + eyes(22, 0, 12) + smile(24, 9))


def chaos_ghost():
    d = GHOST
    shift = "".join(
        path(d, c, f'opacity=".8" transform="translate({x},0) scale(2.05)"')
        for x, c in ((-13, "#FF4D8D"), (13, "#2EE6D6"))
    )
    curl = "M2,0 A4,4 0 0 1 -6,0 A9,9 0 0 1 12,0 A14,14 0 0 1 -14,4"
    return (
        at(0, 0, shift)
        + path(d, INK, f'transform="scale(2.05)" {line(5.5)}')
        + path(d, down("#FFFFFF", "#D9C6FF", "#8B5CF0"), 'transform="scale(2.05)"')
        + shine(-34, -58, 13, 7)
        + "".join(
            circle(s * 29, -16, 23, INK)
            + circle(s * 29, -16, 19, "#FFFFFF")
            + at(s * 29, -16, path(curl, "none", line(5, "#5E2BC9")))
            for s in (-1, 1)
        )
        + path("M-24,28 L-12,18 L0,28 L12,18 L24,28 L12,38 L0,30 L-12,38 Z", INK, line(4))
    )


def skull(tone=BONE):
    d = "M0,-62 C52,-62 66,-24 62,4 C60,22 44,26 40,34 V52 Q40,60 32,60 H-32 Q-40,60 -40,52 V34 C-44,26 -60,22 -62,4 C-66,-24 -52,-62 0,-62 Z"
    return (
        solid(d, tone, 6, 0)
        + "".join(path(f"M{x},40 V58", "none", line(5)) for x in (-18, 0, 18))
        + path("M0,14 L-7,26 H7 Z", INK, line(3))
    )


def hunter():
    hood = (
        "M0,-98 C62,-96 92,-44 88,10 C86,50 70,78 52,88 H-52 C-70,78 -86,50 -88,10 C-92,-44 -62,-96 0,-98 Z"
    )
    bow = "M58,-52 Q112,14 58,82"
    return (
        solid(hood, ("#B8E07A", "#4E9B45", "#1F5B35"), 6, 0)
        + at(0, 8, skull(), 0.94)
        + "".join(
            oval(s * 25, 2, 16, 18, INK)
            + circle(s * 25 + 2, 4, 7, "#FF5B37")
            + circle(s * 25, 1, 2.5, "#fff")
            for s in (-1, 1)
        )
        + path("M-70,-44 Q0,-92 70,-44", "none", line(9, "#1F5B35"))
        + path(bow, "none", line(18))
        + path(bow, "none", line(8, "#D69B66"))
        + path("M58,-52 V82", "none", line(3, "#FFFFFF"))
        + path("M98,15 H34", "none", line(12))
        + path("M98,15 H34", "none", line(5, "#FFF1D6"))
        + path("M26,15 L42,4 V26 Z", "#C9D2EE", line(5))
    )


def reaper():
    cloak = "M0,-100 C56,-96 84,-44 80,4 C78,40 92,66 84,90 C66,76 56,92 40,90 C24,78 12,94 0,92 C-12,94 -24,78 -40,90 C-56,92 -66,76 -84,90 C-92,66 -78,40 -80,4 C-84,-44 -56,-96 0,-100 Z"
    blade = "M66,-86 C20,-112 -50,-104 -84,-62 C-46,-82 6,-82 60,-62 Z"
    return (
        solid(cloak, CLOAK, 6, 0)
        + oval(0, -22, 47, 52, INK)
        + oval(0, -18, 40, 44, "#0A0524")
        + "".join(
            oval(s * 17, -22, 15, 15, halo("#FF5B7E", 0.8))
            + path(
                f"M{s * 6},{-18} Q{s * 18},{-36} {s * 28},{-28} Q{s * 22},{-12} {s * 6},{-18} Z", "#FF8FA3"
            )
            for s in (-1, 1)
        )
        + path("M-16,4 L-8,12 L0,4 L8,12 L16,4", "none", line(4, "#FF5B7E", 0.8))
        + path("M74,92 L62,-84", "none", line(20))
        + path("M74,92 L62,-84", "none", line(9, "#A3653A"))
        + solid(blade, STEEL, 6, 0)
        + path("M50,-76 C10,-90 -40,-86 -66,-72", "none", line(4, "#FFFFFF"))
        + circle(68, 22, 15, INK)
        + circle(68, 22, 10, "#FFF1D6")
    )


def beholder():
    stalks = ""
    for x, y in ((-78, -62), (-36, -92), (36, -92), (78, -62)):
        stalks += path(f"M{x * .5},{y * .4} Q{x * .9},{y * .6} {x},{y}", "none", line(22)) + path(
            f"M{x * .5},{y * .4} Q{x * .9},{y * .6} {x},{y}", "none", line(11, "#E0486E")
        )
        stalks += circle(x, y, 17, INK) + circle(x, y, 13, "#FFFFFF") + circle(x + 2, y + 2, 6, INK)
    d = "M0,-66 A76,76 0 1 1 -.1,-66 Z"
    return (
        stalks
        + path(d, INK, line(12))
        + path(d, ball("#FFC2CE", ("#F2577F", 1, 0.5), "#9C1C55"))
        + oval(0, -8, 46, 42, INK)
        + oval(0, -8, 41, 37, down("#FFFFFF", "#FFF4DF", "#F0C9D6"))
        + circle(0, -6, 25, "#8A5A00")
        + circle(0, -6, 23, ball("#FFF0A6", "#FFC02E", "#E06A00"))
        + path("M0,-26 Q10,-6 0,14 Q-10,-6 0,-26 Z", INK)
        + circle(-10, -18, 6, "#fff")
        + path("M-44,48 Q0,66 44,48 Q34,78 0,80 Q-34,78 -44,48 Z", "#4A0B2C", line(5))
        + path("M-30,54 L-22,70 L-13,58 Z M30,54 L22,70 L13,58 Z M-6,60 L0,74 L7,60 Z", "#FFF6E6")
    )


def wizard():
    hat = "M-86,-20 Q-44,-44 -36,-52 Q-22,-92 34,-104 Q24,-84 36,-52 Q44,-42 86,-20 Q0,8 -86,-20 Z"
    robe = "M0,-30 C54,-30 62,20 70,82 Q36,96 0,92 Q-36,96 -70,82 C-62,20 -54,-30 0,-30 Z"
    return (
        solid(robe, BLUE, 6, 0)
        + path("M0,34 V90", "none", line(6, "#1668C9"))
        + oval(0, 8, 48, 42, INK)
        + oval(0, 8, 42, 36, down("#FFE9CF", "#F2B98A"))
        + eyes(19, 4, 12, (0, 0.1), brow=0.3)
        + path("M-16,28 L-4,38 M-4,28 L-16,38 M4,28 L16,38 M16,28 L4,38", "none", line(5))
        + path(hat, INK, line(12))
        + path(hat, down("#8FD8FF", ("#2F8FF0", 1, 0.45), "#174FA8"))
        + path("M-38,-48 Q0,-30 38,-48 L42,-34 Q0,-16 -44,-34 Z", "#FFC02E", line(4))
        + at(4, -66, path(star_shape(12, 5), "#FFE888"))
        + at(
            76,
            22,
            circle(0, 0, 22, halo("#B6EBFF", 0.9))
            + circle(0, 0, 13, INK)
            + circle(0, 0, 9, ball("#fff", "#7CE0FF", "#1E86D6")),
        )
    )


def healer():
    leaf = "M0,-70 C-12,-104 -52,-104 -60,-88 C-48,-66 -20,-62 0,-70 C8,-98 44,-108 56,-94 C48,-70 20,-62 0,-70 Z"
    return (
        solid(leaf, MOSS, 6, 0)
        + blob(TEAL, 82, 82)
        + eyes(30, -12, 15, (0, 0.1))
        + cheeks(56, 12)
        + smile(16, 12)
        + at(
            0,
            56,
            path("M-9,-24 H9 V-9 H24 V9 H9 V24 H-9 V9 H-24 V-9 H-9 Z", "#FFFFFF", line(6))
            + path("M-9,-24 H9 V-9 H24 V9 H9 V24 H-9 V9 H-24 V-9 H-9 Z", "#FF4D6D"),
            0.95,
        )
    )


def souler():
    flame = "M4,-104 C40,-62 84,-38 82,20 C80,66 44,88 0,88 C-44,88 -80,66 -82,20 C-83,-14 -62,-30 -52,-60 C-38,-48 -30,-40 -24,-28 C-8,-48 6,-72 4,-104 Z"
    inner = "M4,-44 C22,-22 54,-8 54,30 C54,62 28,76 0,76 C-28,76 -54,62 -54,30 C-54,8 -38,-2 -32,-16 C-22,-6 -18,-2 -14,6 C-4,-8 4,-24 4,-44 Z"
    return (
        circle(0, 6, 100, halo("#A768FF", 0.55))
        + path(flame, INK, line(12))
        + path(flame, down("#F3CFFF", ("#B05CFF", 1, 0.45), "#5A22C0"))
        + path(inner, down("#FFFFFF", "#F0D2FF", "#C58BFF"))
        + "".join(oval(s * 21, 26, 12, 16, INK) + circle(s * 21 + 2, 20, 4, "#fff") for s in (-1, 1))
        + oval(0, 54, 8, 10, INK)
    )


def reinforcer():
    return (
        "".join(at(s * 70, 14, solid(SHIELD, GOLD, 6, 0.3), 0.78, s * 10) for s in (-1, 1))
        + solid(
            "M-46,-70 H46 Q62,-70 62,-54 V66 Q62,86 42,86 H-42 Q-62,86 -62,66 V-54 Q-62,-70 -46,-70 Z",
            STEEL,
            6,
            0.3,
        )
        + box(-46, -36, 92, 36, 16, INK)
        + "".join(oval(s * 21, -18, 11, 9, "#FFD65C") + circle(s * 21, -18, 4, "#FFFFFF") for s in (-1, 1))
        + path("M-34,20 H34 M-34,38 H34 M-34,56 H34", "none", line(7, "#5B668F"))
        + "".join(circle(s * 48, y, 5, "#5B668F") for s in (-1, 1) for y in (-56, 72))
        + solid("M-12,-72 Q-14,-104 0,-106 Q14,-104 12,-72 Z", ROSE, 6, 0)
    )


def unknown():
    return blob(("#5B45A8", "#33237A", "#1E1350"), 80, 84) + words(0, 42, "?", 110, "#CDBBFF", 0.14)


BOSSES = {
    "none": unknown,
    "snake": shaman,
    "snake_tail": shaman_tail,
    "matrix": chaos_ghost,
    "hunter": hunter,
    "grim_reaper": reaper,
    "beholder": beholder,
    "silencer": wizard,
    "healer": healer,
    "souler": souler,
    "reinforcer": reinforcer,
}


def king_face(kind):
    """A king: a die with a face and a crown, in the colours of its kind."""
    tone = {"iron": STEEL, "frozen": BLUE, "soul": VIOLET}[kind]
    look = body(tone, 150)
    if kind == "iron":
        face = eyes(27, -14, 15, (0.1, 0.1), brow=0.55) + path(
            "M-46,20 Q-24,2 0,18 Q24,2 46,20 Q34,38 0,28 Q-34,38 -46,20 Z",
            down("#FFFFFF", "#A9B4D6", "#5B668F"),
            line(5),
        )
        crown_tone = GOLD
    elif kind == "frozen":
        face = eyes(27, -14, 15, (0.1, 0.1), pupil="#1668C9", brow=0.3) + path(
            "M-50,16 L-34,46 L-24,24 L-12,52 L0,26 L12,52 L24,24 L34,46 L50,16 Q0,6 -50,16 Z",
            down("#FFFFFF", "#B6EBFF", "#3FB8FF"),
            line(5),
        )
        crown_tone = ("#FFFFFF", "#A9E6FF", "#3C9BE8")
    else:
        face = "".join(
            oval(s * 27, -10, 24, 24, halo("#A768FF", 0.7))
            + oval(s * 27, -10, 13, 18, "#3A1A8A")
            + circle(s * 27 + 3, -16, 5, "#fff")
            for s in (-1, 1)
        ) + path("M-22,26 Q0,46 22,26", "none", line(7, "#3A1A8A"))
        crown_tone = ("#FFD9FB", "#E07BFF", "#8B2FD6")
    jewels = "".join(
        circle(x, y, 10, INK) + circle(x, y, 6, "#FF4D6D" if kind == "iron" else "#FFFFFF")
        for x, y in ((-48, -22), (0, -38), (48, -22))
    )
    return (
        ground(76, 92)
        + at(0, 18, look + face)
        + at(
            0,
            -68,
            solid(CROWN, crown_tone, 5, 0.3)
            + path("M-38,20 Q0,30 38,20", "none", line(5, crown_tone[2]))
            + jewels,
            1.08,
        )
    )


def king_lids(kind):
    """The king's closed eyes, to be drawn over his face."""
    if kind == "soul":
        lid, lash = oval(0, -10, 17, 22, "#FBEBD3"), "#3A1A8A"
    else:
        lid, lash = oval(0, -14, 18, 21, INK) + oval(0, -14, 15, 18, "#F3DFC2"), INK
    lid += path("M-11,-9 q11,9 22,0", "none", line(5, lash))
    return at(0, 18, at(-27, 0, lid) + at(27, 0, lid))


creature("monster/normal", 96, normal())
creature("monster/speed", 92, speed())
creature("monster/big", 130, big())
for name, draw in BOSSES.items():
    creature(f"boss/{name}", 124 if name == "snake_tail" else 210, draw())
for kind, tone in (("iron", STEEL), ("frozen", BLUE), ("soul", VIOLET)):
    picture(f"king/{kind}", 240, 240, at(120, 124, king_face(kind), 1.04))
    picture(
        f"king/{kind}_card",
        300,
        360,
        box(14, 16, 272, 334, 46, "#090421", f'opacity=".55" {blur(5)}')
        + box(10, 6, 280, 336, 48, INK)
        + box(15, 11, 270, 326, 43, down(*tone))
        + box(25, 21, 250, 302, 34, down("#5540A8", "#33237A", "#1E1350"))
        + circle(150, 175, 140, halo(tone[1], 0.7))
        + at(150, 186, king_face(kind), 1.12),
    )
    picture(
        f"king/{kind}_mugshot",
        128,
        128,
        circle(64, 64, 61, INK)
        + circle(64, 64, 56, down(*tone))
        + circle(64, 64, 48, down("#5540A8", "#241758"))
        + at(64, 72, king_face(kind), 0.46),
    )
    colour(f"king/{kind}", tone[1])
