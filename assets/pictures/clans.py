"""Clan badges, and the colour picker for them."""
from style import *
from towers import KINDS

EMBLEMS = [
    "Fire",
    "Electric",
    "Steel",
    "Soul",
    "Frozen",
    "Growth",
    "Lucky",
    "Inferno",
    "Sniper",
    "Summoner",
    "Typhoon",
    "Virus",
    "SolarWind",
    "Ninja",
    "Joker",
    "Arrow",
    "Boxer",
    "Magnet",
    "Power",
    "Reactor",
]
HERALDRY = [
    "M-44,-22 L-22,-4 L0,-40 L22,-4 L44,-22 L36,24 H-36 Z M-36,32 H36 V44 H-36 Z",  # crown
    "M-36,-44 H-20 V-30 H-8 V-44 H8 V-30 H20 V-44 H36 V-12 L28,-4 V44 H11 V26 Q11,14 0,14 Q-11,14 -11,26 V44 H-28 V-4 L-36,-12 Z",  # tower
    "M0,42 C-62,4 -50,-44 -20,-42 C-8,-41 0,-32 0,-26 C0,-32 8,-41 20,-42 C50,-44 62,4 0,42 Z",  # heart
    "M14,-46 A47,47 0 1 0 46,14 A38,38 0 0 1 14,-46 Z",  # moon
    "M0,-48 L12,-34 V14 H30 V26 H8 V46 H-8 V26 H-30 V14 H-12 V-34 Z",  # sword
    "M-36,-46 L-20,-26 H20 L36,-46 L44,-6 Q40,28 0,46 Q-40,28 -44,-6 Z M-22,-4 L-20,10 L-8,4 Z M22,-4 L8,4 L20,10 Z",  # cat
    "M0,-46 L40,0 L0,46 L-40,0 Z M0,-24 L-20,0 L0,24 L20,0 Z",  # gem
    "M-8,-46 H8 V-30 H26 V-18 H8 V26 Q26,22 30,6 L20,8 L38,-10 L48,12 L40,9 Q32,42 0,46 Q-32,42 -40,9 L-48,12 L-38,-10 L-20,8 L-30,6 Q-26,22 -8,26 V-18 H-26 V-30 H-8 Z",  # anchor
    "M-34,-44 H34 Q44,-44 44,-34 V34 Q44,44 34,44 H-34 Q-44,44 -44,34 V-34 Q-44,-44 -34,-44 Z M-29,-20 a9,9 0 1 0 18,0 a9,9 0 1 0 -18,0 Z M-9,0 a9,9 0 1 0 18,0 a9,9 0 1 0 -18,0 Z M11,20 a9,9 0 1 0 18,0 a9,9 0 1 0 -18,0 Z",  # die
    "M-30,-42 H30 V-14 Q30,10 8,16 V30 H22 V44 H-22 V30 H-8 V16 Q-30,10 -30,-14 Z M-48,-36 H-36 V-8 Q-48,-12 -48,-36 Z M48,-36 H36 V-8 Q48,-12 48,-36 Z",  # cup
]
BANNER = "M-54,-60 H54 V20 Q54,44 0,66 Q-54,44 -54,20 Z"
picture(
    "clan/panel",
    140,
    156,
    at(
        70,
        76,
        path(BANNER, "#FFFFFF", line(14, INK))
        + path(BANNER, down("#FFFFFF", "#E9E3F7", "#B9AEDB"))
        + path(BANNER, "none", 'stroke="#FFFFFF" stroke-width="7" transform="scale(.88)" opacity=".7"'),
    ),
)
picture(
    "clan/none",
    140,
    156,
    at(70, 76, path(BANNER, "#33237A", line(10, "#6A52BE")) + words(0, 34, "?", 84, "#8E7CC9", 0.14)),
)
for i, kind in enumerate([KINDS[name][3] for name in EMBLEMS] + HERALDRY):
    picture(f"clan/emblem_{i}", 140, 156, at(70, 70, path(kind, INK, line(14)) + path(kind, "#FFFFFF"), 1.08))


# ---- The colour picker, and marks for the chosen emblem and for members who are online
def pill(name, fill, rim=""):
    picture(f"picker/{name}", 480, 44, box(2, 2, 476, 40, 20, fill, rim))


pill("pill", "#FFFFFF")
pill("fade", across("#FFFFFF", ("#FFFFFF", 0)))
pill("rainbow", across("#FF0000", "#FFFF00", "#00FF00", "#00FFFF", "#0000FF", "#FF00FF", "#FF0000"), line(4))
pill("rim", "none", line(4))
picture("picker/square", 52, 52, box(2, 2, 48, 48, 22, "#FFFFFF", line(4)), (25, 25, 25, 25))
picture(
    "picker/shades",
    380,
    380,
    box(0, 0, 380, 380, 20, across("#FFFFFF", ("#FFFFFF", 0)))
    + box(0, 0, 380, 380, 20, down(("#000000", 0), "#000000"))
    + box(2, 2, 376, 376, 19, "none", line(4)),
)
picture("picker/mark", 90, 90, at(45, 45, path("M-20,2 L-6,16 L22,-14", "none", line(22)) + path("M-20,2 L-6,16 L22,-14", "none", line(11, "#FFFFFF"))))
picture("picker/chosen", 56, 56, circle(28, 28, 21, "none", line(12)) + circle(28, 28, 21, "none", line(6, "#FFFFFF")))
picture("clan/chosen", 144, 144, box(5, 5, 134, 134, 34, "none", line(10, "#9A5CFA")) + at(116, 28, circle(0, 0, 24, "#9A5CFA") + path("M-10,1 L-3,8 L11,-7", "none", line(7, "#FFFFFF"))))
picture("badge/online", 32, 32, circle(16, 16, 14, INK) + circle(16, 16, 10, down("#B4FFE0", "#2ED39A")))
