"""The emoticons of the chat and the battle."""
from creatures import cheeks, eyes
from icons import HEART, star_shape
from style import *
from towers import body


def pair(one, x=27, y=-10):
    return "".join(at(s * x, y, one) for s in (-1, 1))


def thin(d, width=8, colour=INK):
    return path(d, "none", line(width, colour))


TEAR = path("M0,-12 Q12,6 0,10 Q-12,6 0,-12 Z", "#5CC8FF", line(4))
LOOKS = {
    "open": eyes(27, -12, 14),
    "wide": eyes(28, -14, 18, (0, 0)),
    "angry": eyes(27, -8, 14, (0.1, 0.1), brow=0.7),
    "sad": eyes(27, -8, 14, (0, 0.3)) + thin("M-44,-26 L-18,-36 M44,-26 L18,-36", 6),
    "happy": pair(thin("M-14,6 Q0,-14 14,6")),
    "closed": pair(thin("M-14,-2 Q0,10 14,-2")),
    "flat": pair(thin("M-13,0 H13")),
    "dizzy": pair(thin("M-11,-11 L11,11 M11,-11 L-11,11")),
    "wink": at(-27, -10, thin("M-14,4 Q0,-12 14,4"))
    + at(
        27,
        -12,
        oval(0, 0, 17, 20, INK)
        + oval(0, 0, 14, 17, "#fff")
        + circle(2, 2, 8, INK)
        + circle(0, -2, 3, "#fff"),
    ),
    "love": pair(path(HEART, "#FF4D6D", 'transform="scale(.42)" ' + line(10))),
    "star": pair(path(star_shape(19, 9), "#FFC02E", line(5))),
    "cool": path(
        "M-54,-24 H54 V-14 Q52,10 30,10 Q8,10 4,-10 H-4 Q-8,10 -30,10 Q-52,10 -54,-14 Z", INK, line(5)
    )
    + thin("M-42,-14 L-30,-2 M14,-14 L26,-2", 5, "#8FA4FF"),
    "coin": pair(circle(0, 0, 18, INK) + circle(0, 0, 14, "#FFC02E") + thin("M0,-7 V7", 5, "#A14F00")),
}
MOUTHS = {
    "smile": thin("M-18,22 Q0,38 18,22", 7),
    "laugh": path("M-28,16 H28 Q26,48 0,48 Q-26,48 -28,16 Z", "#7A1638", line(6))
    + path("M-15,40 Q0,28 15,40 Q0,50 -15,40 Z", "#FF6F8E"),
    "sad": thin("M-18,36 Q0,18 18,36", 7),
    "flat": thin("M-16,28 H16", 7),
    "gasp": oval(0, 30, 11, 14, "#7A1638", line(6)),
    "teeth": path("M-26,18 H26 V28 Q26,40 14,40 H-14 Q-26,40 -26,28 Z", "#FFFFFF", line(6))
    + thin("M-26,29 H26 M-9,18 V40 M9,18 V40", 3),
    "tongue": thin("M-20,22 Q0,34 20,22", 7)
    + path("M0,29 H17 V40 Q17,49 8.5,49 Q0,49 0,40 Z", "#FF6F8E", line(5)),
    "wavy": thin("M-24,30 Q-16,20 -8,30 T8,30 T24,30", 7),
    "smirk": thin("M-12,30 Q10,32 20,18", 7),
    "kiss": thin("M-2,18 Q14,20 4,28 Q14,34 -2,40", 6),
    "none": "",
}
BESIDE = {
    "": "",
    "tears": at(-38, 18, TEAR, 1.1) + at(38, 18, TEAR, 1.1),
    "sweat": at(52, -38, TEAR, 1.5),
    "anger": at(46, -46, thin("M-12,-4 H-4 V-12 M4,-12 V-4 H12 M12,4 H4 V12 M-4,12 V4 H-12", 7, "#FF3B5C")),
    "sleep": words(48, -32, "Z", 34, "#9BE0FF") + words(68, -56, "z", 26, "#9BE0FF"),
    "heart": at(56, -44, path(HEART, "#FF4D6D", 'transform="scale(.42)" ' + line(12)), 1, 14),
    "question": words(54, -26, "?", 50, "#FFD65C"),
    "bang": words(56, -26, "!", 54, "#FF5B4A"),
    "blush": cheeks(46, 16, 13),
    "stars": at(50, -46, path(star_shape(19, 8), "#FFD65C", line(5)))
    + at(-54, -40, path(star_shape(13, 6), "#FFD65C", line(4))),
    "thumb": at(
        44,
        40,
        solid(
            "M-20,-2 H-6 L2,-26 Q14,-28 12,-12 L10,-4 H22 Q30,-2 26,8 L22,24 Q20,30 12,30 H-20 Z", GOLD, 6, 0
        ),
    ),
    "flag": at(
        44,
        10,
        thin("M0,44 V-40", 12)
        + thin("M0,44 V-40", 5, "#D69B66")
        + path("M2,-40 H36 V-14 H2 Z", "#FFFFFF", line(5)),
    ),
    "crown": at(0, -64, path("M-34,18 L-40,-16 L-18,2 L0,-26 L18,2 L40,-16 L34,18 Z", "#FFC02E", line(6))),
}


def die_head(hue, look, mouth, beside):
    return body(tones(hue), 126) + at(0, -2, LOOKS[look] + MOUTHS[mouth]) + BESIDE[beside]


DICE = """46 happy laugh, 12 angry teeth anger, 204 sad sad tears, 340 love smile heart, 160 wink tongue, 264 wide gasp bang, 28 cool smirk,
96 open smile thumb, 216 closed flat sleep, 2 angry sad anger, 46 star laugh stars, 190 open flat question, 320 happy smile blush,
230 dizzy wavy stars, 130 coin laugh, 12 open laugh thumb, 280 flat flat sweat, 204 sad wavy sweat, 46 happy laugh crown, 350 closed kiss heart,
178 wide wavy sweat, 60 wink smirk, 300 open gasp question, 100 dizzy tongue, 250 flat sad, 20 happy teeth, 215 sad sad flag, 46 cool laugh stars"""


def girl(look, mouth, beside):
    hair = "M0,-70 C56,-72 74,-30 70,10 C70,40 78,56 62,62 C40,66 -40,66 -62,62 C-78,56 -70,40 -70,10 C-74,-30 -56,-72 0,-70 Z"
    face = "M0,-48 C40,-48 52,-18 50,8 C48,42 24,56 0,56 C-24,56 -48,42 -50,8 C-52,-18 -40,-48 0,-48 Z"
    return (
        solid(hair, tones(300), 6, 0)
        + path(face, down("#FFEBD2", "#F9C795"), line(5))
        + path(
            "M-52,-8 C-46,-30 -10,-30 6,-50 C14,-34 44,-34 52,-8 C60,-44 34,-62 0,-62 C-34,-62 -60,-44 -52,-8 Z",
            tones(300)[1],
        )
        + at(0, 8, cheeks(36, 22, 9) + f'<g transform="scale(.82)">{LOOKS[look] + MOUTHS[mouth]}</g>')
        + at(-46, -52, path("M0,0 L-20,-14 V14 Z M0,0 L20,-14 V14 Z", "#FFD65C", line(5)))
        + BESIDE[beside]
    )


def sheep(look, mouth, beside):
    wool = (
        "".join(circle(x, y, r + 6, INK) for x, y, r in WOOL)
        + "".join(circle(x, y, r, "#FFFFFF") for x, y, r in WOOL)
        + oval(0, 30, 54, 30, "#E3DAF8")
    )
    face = "M0,-30 C32,-30 40,-6 38,14 C36,40 18,52 0,52 C-18,52 -36,40 -38,14 C-40,-6 -32,-30 0,-30 Z"
    ears = "".join(
        path(f"M{s * 34},-10 Q{s * 72},-22 {s * 66},4 Q{s * 50},14 {s * 34},6 Z", "#A791E6", line(5))
        for s in (-1, 1)
    )
    return (
        wool
        + ears
        + path(face, down("#D9CBFF", "#A791E6"), line(5))
        + "".join(circle(x, -34, 15, "#FFFFFF") for x in (-20, 0, 20))
        + at(0, 8, f'<g transform="scale(.68)">{LOOKS[look] + MOUTHS[mouth]}</g>')
        + BESIDE[beside]
    )


WOOL = [
    (-44, -20, 24),
    (44, -20, 24),
    (-24, -46, 24),
    (24, -46, 24),
    (0, -54, 22),
    (-52, 14, 24),
    (52, 14, 24),
    (-36, 42, 24),
    (36, 42, 24),
    (0, 50, 24),
    (0, 0, 44),
]


def pumpkin(look, mouth, beside):
    ribs = "".join(oval(x, 8, rx + 6, 60, INK) for x, rx in ((-36, 32), (36, 32), (0, 34))) + "".join(
        oval(x, 8, rx, 54, down("#FFC27A", "#FF8A1F", "#C9500A")) for x, rx in ((-36, 32), (36, 32), (0, 34))
    )
    return (
        path("M-6,-40 Q-8,-66 14,-70 L20,-58 Q8,-54 10,-40 Z", "#4E9B45", line(6))
        + ribs
        + at(0, 8, LOOKS[look] + MOUTHS[mouth])
        + BESIDE[beside]
    )


def cat_with_coffee():
    head = "M-56,-60 L-24,-42 Q0,-48 24,-42 L56,-60 Q64,-20 58,6 Q50,44 0,44 Q-50,44 -58,6 Q-64,-20 -56,-60 Z"
    return (
        solid(head, ("#FFE3B8", "#F7A94A", "#C9701A"), 6, 0)
        + at(0, -2, LOOKS["closed"])
        + path("M-6,8 H6 L0,15 Z", "#FF6F8E", line(3))
        + thin("M0,15 Q-8,26 -16,18 M0,15 Q8,26 16,18", 5)
        + thin("M-40,10 L-66,4 M-40,18 L-66,22 M40,10 L66,4 M40,18 L66,22", 4)
        + at(
            22,
            48,
            solid("M-26,-18 H26 L20,22 H-20 Z", ("#FFFFFF", "#F3EEFF", "#BFB2E6"), 6, 0)
            + oval(0, -18, 24, 6, "#7A3F14", line(4))
            + thin("M-10,-30 Q-16,-40 -8,-48 M8,-30 Q2,-40 10,-48", 5, "#FFFFFF"),
        )
    )


def emoticon(name, art):
    picture(f"emoticon/{name}", 180, 180, at(90, 92, art))


for i, entry in enumerate(DICE.split(",")):
    hue, look, mouth, *beside = entry.split()
    emoticon(f"emo_{i + 1}", die_head(int(hue), look, mouth, "".join(beside)))
for i, face in enumerate(
    (
        ("happy", "laugh", "heart"),
        ("sad", "sad", "tears"),
        ("angry", "flat", "anger"),
        ("wink", "tongue", "stars"),
        ("wide", "gasp", "bang"),
    )
):
    emoticon(f"girl_{i + 1}", girl(*face))
    emoticon(f"sheep_{i + 1}", sheep(*face))
for i, face in enumerate(
    (
        ("angry", "teeth", ""),
        ("happy", "laugh", "stars"),
        ("wide", "gasp", "bang"),
        ("dizzy", "wavy", ""),
        ("love", "smile", "heart"),
    )
):
    emoticon(f"halloween_emo{i + 1}", pumpkin(*face))
emoticon("meow_coffee", cat_with_coffee())
