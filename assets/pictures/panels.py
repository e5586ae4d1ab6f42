"""Surfaces that stretch: panels, buttons, tabs, bars, boxes. Their middle is flat, so that any size looks right."""
from style import *

SHADOW = "#090421"


def surface(x, y, w, h, r, rim, top, body, foot, soft=6, lip=10):
    """A thing that lies on the ground: shadow, rim, and a face that is lighter above and darker at its foot."""
    face = h - 12 - (lip - 6)
    return (box(x + 2, y + 8, w - 4, h - 2, r, SHADOW, f'opacity=".5" {blur(soft)}')
            + box(x, y, w, h, r, rim)
            + box(x + 6, y + 6, w - 12, face, r - 6, body)
            + f'<g opacity=".9">{box(x + 6, y + 6, w - 12, face, r - 6, down((top, 1, 0), (top, 0, .45)))}'
            + box(x + 6, y + 6, w - 12, face, r - 6, down((foot, 0, .55), (foot, 1, 1))) + "</g>")


def panels():
    picture("panel/dark", 136, 144, surface(10, 6, 116, 122, 46, "#6A52BE", "#3F2C8E", "#2D1E6C", "#241758"),
            (62, 62, 62, 70))


panels()
