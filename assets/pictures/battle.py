"""Signs of debuffs, flying aids with their crosshairs, and the kings' cannons."""
from creatures import skull
from icons import star_shape
from style import *
from towers import GHOST, disc, rays, swirl

ICE = "M-42,44 L-48,2 L-30,-36 L2,-48 L34,-34 L48,6 L40,44 Q0,54 -42,44 Z"
RIME = "M-44,44 L-46,22 L-30,8 L-16,24 L-2,4 L14,22 L30,6 L46,24 L42,44 Q0,54 -44,44 Z"
HALF = "M-44,44 L-48,4 L-34,-12 L-16,2 L0,-16 L18,0 L34,-14 L48,6 L42,44 Q0,54 -44,44 Z"
for i, (shape, part) in enumerate(((RIME, 0.6), (HALF, 0.7), (ICE, 0.5))):
    glass = down(("#FFFFFF", 0.75 * part), ("#8FE4FF", 0.5 * part), ("#2F9BEA", 0.7 * part))
    shines = path("M-26,-20 L-8,-34 M-32,4 L6,-30", "none", line(6, "#FFFFFF", 0.85)) if i == 2 else ""
    picture(f"debuff/ice{i + 1}", 110, 110, at(55, 55, path(shape, glass, line(5, "#E9FBFF")) + shines))

SKULL = at(0, 2, skull(), 0.72)
icon("debuff/stun", solid(swirl(3, 50), GOLD, 8, 0), 48)
icon("debuff/paralysis", solid(rays(8, 0, 48, 9) + " " + disc(0, 0, 16), ("#FFFFFF", "#D7CDF2", "#8F82C0"), 8, 0), 48)
icon("debuff/poison", solid("M0,-50 C26,-14 40,2 40,20 A40,36 0 0 1 -40,20 C-40,2 -26,-14 0,-50 Z", tones(110), 8, 0.3), 48)
icon("debuff/virus", solid(rays(8, 20, 48, 12) + " " + disc(0, 0, 30), tones(76, 1, 0.85), 8, 0), 48)
icon("debuff/weak", solid("M0,48 L-40,6 H-18 V-46 H18 V6 H40 Z", VIOLET, 8, 0), 48)
icon("debuff/dead", SKULL, 48)
icon("debuff/bubble", solid(disc(0, 0, 40), tones(76, 1, 0.9), 7, 0.5), 40)
FLAME = "M2,-52 C8,-30 40,-18 38,14 A38,36 0 0 1 -38,14 C-38,-4 -24,-10 -22,-26 C-12,-22 -8,-16 -8,-10 C0,-18 4,-34 2,-52 Z"
icon("debuff/burning", solid(FLAME, ("#FFE27D", "#FF7A2F", "#C4291B"), 8, 0.3), 56)


def drop(name, art, size=96):
    """Adds the picture of a flying aid."""
    picture(f"aid/{name}", size, size, at(size / 2, size / 2, art, size / 120))


def lit(colour, art):
    return circle(0, 0, 58, halo(colour, 0.75)) + art


CURE = solid("M-15,-42 H15 V-15 H42 V15 H15 V42 H-15 V15 H-42 V-15 H-15 Z", GREEN, 7, 0.3)
drop("shuriken", lit("#FF4D6D", solid(star_shape(50, 17, 4), STEEL, 6, 0) + circle(0, 0, 8, INK)))
drop("blender_juice", lit("#FF6BD0", solid(disc(0, 0, 34), tones(318, 0.8), 7, 0.4) + path(swirl(3, 26), "#FFFFFF", 'opacity=".85"')))
drop("cure", lit("#5CF0B0", CURE))
CHANGE = solid("M-46,-18 L-18,-42 V-28 H42 V-8 H-18 V6 Z", BLUE, 6, 0) + solid(
    "M46,18 L18,42 V28 H-42 V8 H18 V-6 Z", ROSE, 6, 0
)
drop("change", lit("#8FD8FF", CHANGE))
drop("change_with_n_e_s_w", lit("#8FD8FF", CHANGE + path(star_shape(14, 6, 4), "#FFFFFF", line(4))), 116)
drop(
    "ghost",
    lit("#B98BFF", path(GHOST, INK, line(12)) + path(GHOST, down("#FFFFFF", "#D9C6FF", "#8B5CF0")) + circle(-12, -10, 7, INK) + circle(12, -10, 7, INK)),
)
BLADE = "M52,-10 C24,-52 -34,-52 -54,-6 C-30,-28 14,-26 34,6 Z"
drop("sickle", lit("#FF4D6D", solid(BLADE, STEEL, 7, 0) + path("M30,-4 L46,40", "none", line(18)) + path("M30,-4 L46,40", "none", line(8, "#A3653A"))), 120)
BULLET = "M0,-50 C20,-34 24,-14 24,8 V40 H-24 V8 C-24,-14 -20,-34 0,-50 Z"
drop("m_g_bullet", lit("#FF8A1F", solid(BULLET, GOLD, 7, 0.3) + path("M-24,18 H24", "none", line(7))))
drop("reinforcer_bullet", lit("#5CF0B0", solid(BULLET, GREEN, 7, 0.3) + path("M-24,18 H24", "none", line(7))))


def crosshair(name, colour, mark=""):
    corner = "M-74,-40 V-56 Q-74,-74 -56,-74 H-40"
    corners = "".join(
        path(corner, "none", f'{line(w, c)} transform="rotate({a})"')
        for w, c in ((22, INK), (12, colour))
        for a in (0, 90, 180, 270)
    )
    picture(f"aid/{name}", 180, 180, at(90, 90, corners + mark))


crosshair("cure_crosshair", "#5CF0B0")
crosshair("erase_crosshair", "#FF4D6D", at(0, -62, SKULL, 0.5))
crosshair("hunter_crosshair", "#FF8A1F", path("M0,-82 V-52 M0,82 V52 M-82,0 H-52 M82,0 H52", "none", line(12, "#FF8A1F")))
crosshair("silence_crosshair", "#3FB8FF")

picture("shot/cannonball", 64, 64, at(32, 32, circle(0, 0, 31, halo("#FFD23E", 0.8)) + circle(0, 0, 17, INK) + circle(0, 0, 14, ball("#FFFFFF", "#FFE27D", "#E88A00"))))
BARREL = "M-17,26 V-18 Q-17,-24 -22,-26 V-36 H22 V-26 Q17,-24 17,-18 V26 Q17,34 0,34 Q-17,34 -17,26 Z"
picture("king/cannon", 60, 84, at(30, 42, solid(BARREL, STEEL, 5, 0.3) + path("M-17,4 H17", "none", line(5))))
picture("king/cannon_inverse", 60, 84, at(30, 42, solid(BARREL, STEEL[::-1], 5, 0) + path("M-17,4 H17", "none", line(5))))
