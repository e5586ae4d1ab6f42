"""Effects that briefly cover the battlefield: bands with news, and the flash when a king is hit."""
from arena import FIRE
from style import *


def band(name, body, rim):
    """A strip across the window that fades out at its ends, with a bright edge above and below."""
    w, h = 1080, 120
    edge = ((rim, 0, 0), (rim, 1, 0.3), ("#FFFFFF", 1, 0.5), (rim, 1, 0.7), (rim, 0, 1))
    inner = box(0, 0, w, h, 0, across((body, 0, 0), (body, 1, 0.2), (body, 1, 0.8), (body, 0, 1)))
    inner += box(0, 4, w, 6, 0, across(*edge)) + box(0, h - 10, w, 6, 0, across(*edge))
    picture(f"panel/{name}", w, h, inner, (0, 20, 0, 20))


band("band", "#170E3D", "#8A6FE8")
band("band_red", "#4A0D26", "#FF4D6D")

# The player's king is hit: red at all edges, transparent in the middle.
size, reach = 240, 0.42
picture(
    "effect/danger_edge",
    size,
    size,
    box(0, 0, size, size, 0, across((ROSE[1], 0.85, 0), (ROSE[1], 0, reach), (ROSE[1], 0, 1 - reach), (ROSE[1], 0.85, 1)))
    + box(0, 0, size, size, 0, down((ROSE[1], 0.85, 0), (ROSE[1], 0, reach), (ROSE[1], 0, 1 - reach), (ROSE[1], 0.85, 1))),
    (110, 110, 110, 110),
)

# The other side's king is hit: red from above.
picture("effect/danger_above", 60, size, box(0, 0, 60, size, 0, down((ROSE[1], 0.85, 0), (ROSE[1], 0.35, 0.35), (ROSE[1], 0, 1))))

# The sign for a series of defeats.
picture("icon/streak_cold", 120, 120, at(60, 60, solid(FIRE, ("#E9FBFF", "#5FB4FF", "#2A55C9"), 6, 0)))
