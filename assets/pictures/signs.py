"""White signs for buttons and rows."""
from icons import thick
from style import *


def plate(d):
    """A white shape with a dark outline."""
    return path(d, INK, line(12)) + path(d, down("#FFFFFF", ("#FFFFFF", 1, 0.5), "#D9CCF6"))


def dark(d, width=7):
    return path(d, "none", line(width))


SIGNS = {
    "chat": plate(
        "M-34,-38 H34 Q46,-38 46,-26 V12 Q46,24 34,24 H4 L-20,44 V24 H-34 Q-46,24 -46,12 V-26 Q-46,-38 -34,-38 Z"
    )
    + "".join(circle(x, -6, 6, "#6F35DC") for x in (-20, 0, 20)),
    "search": thick("M-6,-6 m-26,0 a26,26 0 1 1 52,0 a26,26 0 1 1 -52,0 M14,14 L38,38", width=13),
    "edit": plate("M-42,42 L-36,16 L18,-38 Q24,-44 32,-36 L38,-30 Q44,-24 38,-18 L-16,36 Z")
    + dark("M8,-28 L28,-8 M-34,18 L-18,34", 5),
    "copy": plate("M-40,-42 H12 V18 H-40 Z")
    + plate("M-14,-20 H40 V42 H-14 Z")
    + dark("M0,0 H26 M0,20 H26", 6),
    "refresh": thick("M32,-22 A38,38 0 1 0 38,10 M36,-44 V-18 H10", width=12),
    "globe": circle(0, 0, 48, INK)
    + circle(0, 0, 42, down("#FFFFFF", "#D9CCF6"))
    + dark("M-40,0 H40 M-34,-22 H34 M-34,22 H34 M0,-40 Q-38,0 0,40 Q38,0 0,-40", 5),
    "bell": plate("M0,-46 Q32,-40 32,-2 Q32,16 44,26 H-44 Q-32,16 -32,-2 Q-32,-40 0,-46 Z")
    + circle(0, 38, 13, INK)
    + circle(0, 36, 8, "#FFC02E"),
    "film": plate("M-46,-32 H46 V32 H-46 Z")
    + "".join(box(x, y, 9, 9, 2, INK) for x in (-38, -19, 0 + 10, 29) for y in (-27, 18))
    + path("M-10,-13 L14,0 L-10,13 Z", "#6F35DC"),
    "trash": plate("M-32,-18 H32 L26,44 H-26 Z")
    + plate("M-40,-32 H-12 V-42 H12 V-32 H40 V-20 H-40 Z")
    + dark("M-10,-4 V30 M10,-4 V30", 6),
    "link": thick(
        "M-8,14 L-20,26 A17,17 0 0 1 -44,2 L-24,-18 A17,17 0 0 1 0,-18 M8,-14 L20,-26 A17,17 0 0 1 44,-2 L24,18 A17,17 0 0 1 0,18",
        width=10,
    ),
    "sort": thick("M-24,-32 V32 M-38,18 L-24,32 L-10,18 M24,32 V-32 M10,-18 L24,-32 L38,-18", width=10),
    "person": plate("M-38,44 Q-40,4 0,4 Q40,4 38,44 Z")
    + circle(0, -20, 26, INK)
    + circle(0, -20, 20, "#FFFFFF"),
    "friend": at(
        -8,
        0,
        plate("M-38,44 Q-40,4 0,4 Q40,4 38,44 Z") + circle(0, -20, 26, INK) + circle(0, -20, 20, "#FFFFFF"),
        0.9,
    )
    + thick("M32,-34 V-6 M18,-20 H46", "#86F5CB", 10),
    "history": thick("M-32,-22 A38,38 0 1 1 -38,10 M-36,-44 V-18 H-10 M0,-18 V4 L16,14", width=10),
    "question": words(0, 32, "?", 92),
}
for name, art in SIGNS.items():
    icon(f"sign/{name}", art, 96)
