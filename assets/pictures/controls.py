"""Small controls: tabs, bars, sliders, toggles, badges, round buttons."""
from panels import FACES, SHADOW
from style import *


def tab(name, face, on):
    rim, top, body, _ = FACES[face]
    w, h, r = 112, 120, 34
    y = 6 if on else 18
    shape = f"M8,{h} V{y + r} Q8,{y} {8 + r},{y} H{w - 8 - r} Q{w - 8},{y} {w - 8},{y + r} V{h} Z"
    inner = (
        path(shape, INK) + f'<g transform="translate(4,4) scale({(w - 8) / w:.4f},1)">{path(shape, rim)}</g>'
    )
    inner += (
        f'<g transform="translate(8,9) scale({(w - 16) / w:.4f},1)">'
        + path(shape, down((top, 1, 0), (body, 1, 0.4), (body, 1, 1)))
        + "</g>"
    )
    if on:
        inner += box(30, y + 14, w - 60, 16, 8, down(("#FFFFFF", 0.6), ("#FFFFFF", 0.15)))
    picture(f"tab/{name}", w, h, inner, (54, 66, 54, 20))


def track(name, height):
    r = height / 2
    inner = box(0, 0, height + 4, height, r, "#6A52BE", 'opacity=".8"')
    inner += box(0, 0, height + 4, height - 3, r, "#0D072B")
    inner += box(5, 5, height - 6, height * 0.3, height * 0.15, "#000000", 'opacity=".4"')
    m = int(r) - 1
    picture(name, height + 4, height, inner, (m + 1, m, m + 1, m))


def fill(name, face, height):
    """The filling of a track. It is `height` - 12 pixels high."""
    _, top, body, foot = FACES[face]
    h, r = height - 12, (height - 12) / 2
    inner = box(0, 0, h + 4, h, r, foot) + box(
        0, 0, h + 4, h - 4, r - 1, down(top, (body, 1, 0.5), (body, 1, 1))
    )
    inner += box(r * 0.7, h * 0.16, h + 4 - r * 1.4, h * 0.2, h * 0.1, "#FFFFFF", 'opacity=".65"')
    m = int(r) - 1
    picture(name, h + 4, h, inner, (m + 1, m, m + 1, m))


def toggle(name, face, on):
    rim, _, body, foot = FACES[face]
    w, h = 190, 100
    inner = box(6, 6, w - 12, h - 14, 43, INK) + box(10, 10, w - 20, h - 22, 39, rim)
    inner += box(13, 15, w - 26, h - 30, 35, down(foot, body))
    inner += at(w - 50 if on else 50, 48, knob(36))
    picture(f"toggle/{name}", w, h, inner)


def knob(r):
    return (
        circle(0, 6, r, SHADOW, blur(3))
        + circle(0, 0, r + 1, INK)
        + circle(0, 0, r - 4, "#C9B7FF")
        + circle(0, -3, r - 6, down("#FFFFFF", "#FFF4DF", "#E6D3F2"))
        + oval(-r * 0.25, -r * 0.5, r * 0.28, r * 0.14, "#fff")
    )


def round_button(name, face, sign, r=52):
    rim, top, body, foot = FACES[face]
    for state, sink in (("", 0), ("_pressed", 6)):
        inner = circle(0, 8, r - 2, SHADOW, f'opacity=".55" {blur(4)}')
        inner += circle(0, sink / 2, r, INK) + circle(0, sink / 2, r - 4, "#FFFFFF" if face == "red" else rim)
        inner += circle(0, sink - 2, r - 10, down((body if sink else top), (body, 1, 0.5), foot))
        if not sink:
            inner += oval(0, -r * 0.5, r * 0.52, r * 0.2, down(("#FFFFFF", 0.75), ("#FFFFFF", 0.1)))
        inner += at(0, sink - 2, sign)
        picture(f"button/{name}{state}", 124, 124, at(62, 58, inner))


def stroke(d, width=13, colour="#FFFFFF"):
    return path(d, "none", line(width + 9)) + path(d, "none", line(width, colour))


SIGNS = {
    "close": stroke("M-17,-17 L17,17 M17,-17 L-17,17"),
    "back": stroke("M8,-20 L-13,0 L8,20"),
    "plus": stroke("M-20,0 H20 M0,-20 V20"),
    "minus": stroke("M-20,0 H20"),
    "info": stroke("M0,-3 V20") + stroke("M0,-21 V-20.9", 15),
    "next": stroke("M-8,-20 L13,0 L-8,20"),
}

for name, face in (("on", "violet"), ("off", "dark")):
    tab(name, face, name == "on")
track("bar/track", 48)
for face in ("gold", "green", "violet", "blue"):
    fill(f"bar/{face}", face, 48)
track("slider/track", 36)
fill("slider/fill", "green", 36)
picture("slider/knob", 96, 96, at(48, 44, knob(38)))
toggle("on", "green", True)
toggle("off", "dark", False)
for name, sign in SIGNS.items():
    round_button(name, "red" if name == "close" else "green" if name == "plus" else "violet", sign)

picture(
    "badge/number",
    64,
    60,
    box(2, 2, 60, 56, 28, "#FFFFFF")
    + box(7, 7, 50, 46, 23, down("#FF8A9E", "#FF3B5C", "#D81E44"))
    + oval(32, 15, 14, 5, "#fff", 'opacity=".6"'),
    (30, 28, 30, 28),
)
picture(
    "badge/dot",
    44,
    44,
    circle(22, 22, 20, "#FFFFFF")
    + circle(22, 22, 15, down("#FF8A9E", "#FF3B5C", "#D81E44"))
    + oval(18, 15, 5, 3.5, "#fff", 'opacity=".8"'),
)
picture(
    "badge/alert",
    64,
    64,
    circle(32, 32, 30, "#FFFFFF")
    + circle(32, 32, 25, down("#FF8A9E", "#FF3B5C", "#D81E44"))
    + path("M32,18 V34", "none", line(9, "#FFFFFF"))
    + circle(32, 46, 5, "#FFFFFF"),
)
picture("panel/dim", 8, 8, box(0, 0, 8, 8, 0, "#05021A", 'opacity=".72"'))
picture("panel/plate", 48, 48, box(0, 0, 48, 48, 20, "#FFFFFF"), (22, 22, 22, 22))  # tinted by the game
picture(
    "panel/tooltip_arrow",
    56,
    40,
    path("M4,0 L28,34 L52,0 Z", INK, line(6)) + path("M6,-4 L28,28 L50,-4 Z", "#F1DFC0", line(4, "#C9B7FF")),
)
