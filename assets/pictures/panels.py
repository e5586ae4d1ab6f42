"""Stretchable panels, buttons and boxes. Their middle is plain, so that they look right in any size."""
from style import *

SHADOW = "#090421"

# The rim, and then the face: its upper part, its middle and its lower part.
FACES = {
    "gold": ("#A14F00", "#FFE27D", "#FFC02E", "#F39A0B"),
    "violet": ("#3D1A8F", "#C9A2FF", "#9A5CFA", "#6F35DC"),
    "green": ("#0A6B52", "#86F5CB", "#2ED39A", "#14A97A"),
    "red": ("#8F1420", "#FFA28A", "#FF5B4A", "#DB3030"),
    "blue": ("#0F4A9E", "#9BE0FF", "#3FB0FF", "#1F80DE"),
    "dark": ("#6A52BE", "#5540A8", "#3D2C8A", "#2E2070"),
}


def shadow(x, y, w, h, r, soft=5, depth=0.55):
    return box(x, y, w, h, r, SHADOW, f'opacity="{depth}" {blur(soft)}')


def shaded(x, y, w, h, r, top, body, foot, reach=44):
    """A face that is lighter in its top `reach` pixels, darker in its bottom ones, and plain between them."""
    a, b = min(0.5, reach / h), max(0.5, 1 - reach / h)
    return box(x, y, w, h, r, down((top, 1, 0), (body, 1, a), (body, 1, b), (foot, 1, 1)))


def button(name, face, pressed=False, disabled=False):
    rim, top, body, foot = FACES[face]
    if disabled:
        rim, top, body, foot = "#3B2F66", "#8E82B4", "#75689F", "#62558C"
    x, y, w, h, r = 8, 6, 104, 98, 46
    sink = 7 if pressed else 0
    inner = shadow(x + 3, y + 10, w - 6, h - 2, r)
    inner += box(x, y + sink, w, h - sink, r, INK)
    inner += box(x + 3, y + sink + 3, w - 6, h - sink - 6, r - 3, rim)
    fx, fy, fw, fh = x + 7, y + sink + 7, w - 14, h - 24
    if pressed:
        top, foot = body, body
    inner += box(fx, fy, fw, fh, r - 7, top)
    inner += shaded(fx, fy + 3, fw, fh - 3, r - 8, top, body, foot, 36)
    if not pressed:
        inner += box(fx + 18, fy + 6, fw - 36, 20, 10, down(("#FFFFFF", 0.62), ("#FFFFFF", 0.18)))
    picture(f"button/{name}", 120, 120, inner, (58, 56, 58, 60))


def window(name, header):
    """The paper background of popups, with or without a coloured band for the title."""
    band = 130 if header else 0
    top = 160 if header else 78
    w, h = 164, top + 4 + 86
    x, y, iw, ih, r = 10, 8, w - 20, h - 26, 62
    inner = shadow(x + 2, y + 12, iw - 4, ih - 4, r, 6, 0.6)
    inner += box(x, y, iw, ih, r, INK) + box(x + 4, y + 4, iw - 8, ih - 8, r - 4, "#B79BFF")
    inner += box(x + 10, y + 10, iw - 20, ih - 24, r - 10, PAPER)
    inner += box(x + 10, y + ih - 90, iw - 20, 76, r - 10, down(("#F3DFBC", 0, 0.3), ("#F3DFBC", 1, 1)))
    if header:
        l, t, e, q = x + 10, y + 10, x + iw - 10, r - 10
        shape = f"M{l},{t + band} V{t + q} Q{l},{t} {l + q},{t} H{e - q} Q{e},{t} {e},{t + q} V{t + band} Z"
        inner += path(shape, down("#B98AFF", ("#8B4FF0", 1, 0.5), "#6C32D8"))
        inner += box(l + 34, t + 8, e - l - 68, 30, 15, down(("#FFFFFF", 0.42), ("#FFFFFF", 0.06)))
        inner += box(l, t + band - 8, e - l, 8, 0, "#4A1FA6") + box(l, t + band, e - l, 8, 0, "#E2CDAA")
    picture(f"panel/{name}", w, h, inner, (80, top, 80, 86))


def panel(name, rim, top, body, foot, r=44, soft=True, ink=True):
    w, h = 2 * r + 40, 2 * r + 48
    x, y, iw, ih = 10, 6, w - 20, h - 24
    inner = shadow(x + 2, y + 10, iw - 4, ih - 4, r) if soft else ""
    if ink:
        inner += box(x - 1, y - 1, iw + 2, ih + 3, r + 1, INK)
    inner += box(x + 2, y + 2, iw - 4, ih - 4, r - 2, rim) + box(x + 7, y + 7, iw - 14, ih - 17, r - 7, top)
    inner += shaded(x + 7, y + 10, iw - 14, ih - 20, r - 8, body if top == body else top, body, foot, r)
    picture(f"panel/{name}", w, h, inner, (r + 14, r + 12, r + 14, r + 22))


def frame(name, rim, r=44):
    """The edge of a panel with this radius. Put it over the panel's contents, so that they have round corners."""
    w, h = 2 * r + 40, 2 * r + 48
    x, y, iw, ih = 10, 6, w - 20, h - 24
    inner = box(x - 1, y - 1, iw + 2, ih + 3, r + 1, INK) + box(x + 2, y + 2, iw - 4, ih - 4, r - 2, rim)
    inner += box(x + 7, y + 7, iw - 14, ih - 17, r - 7, INK)
    hole = box(0, 0, w, h, 0, "#FFFFFF") + box(x + 13, y + 13, iw - 26, ih - 29, r - 13, "#000000")
    inner = f'<mask id="hole">{hole}</mask><g mask="url(#hole)">{inner}</g>'
    picture(f"panel/{name}", w, h, inner, (r + 14, r + 12, r + 14, r + 22))


def hollow(name, fill, rim, r=30, top="#000000", beside=(0, 0, 0, 0)):
    """A sunken box: dark at the upper edge, and lighter below. `beside` adds transparent margins (left, top,
    right, bottom), so that a box looks as wide as a panel with a shadow."""
    left, upper, right, lower = beside
    size = 2 * r + 8
    inner = box(left, upper, size, size, r, rim) + box(left, upper, size, size - 3, r, fill)
    inner += box(left, upper, size, size - 3, r, down((top, 0.35, 0), (top, 0, 0.35)))
    picture(f"panel/{name}", size + left + right, size + upper + lower, inner, [r + 2 + free for free in beside])


for face in ("gold", "violet", "green", "red", "blue", "dark"):
    button(face, face)
    button(f"{face}_pressed", face, pressed=True)
button("disabled", "dark", disabled=True)
window("window", header=True)
window("paper", header=False)
panel("dark", "#6A52BE", "#45319A", "#33237A", "#241758")
frame("dark_frame", "#6A52BE")
panel("first", "#E0A93C", "#8C5F9C", "#5E3A80", "#3F2460")
panel("second", "#A9B9EC", "#5A6CC0", "#41509C", "#2C3874")
panel("third", "#C98350", "#7E4A86", "#57306A", "#3A1E4C")
panel("card", "#8A6FE8", "#5A45B4", "#46329A", "#352480", 34)
panel("toast", "#FFC02E", "#3B2887", "#2A1B66", "#1E1250", 44)
panel("tooltip", "#C9B7FF", "#FFFFFF", PAPER, "#F1DFC0", 30)
panel("bubble", "#FFFFFF", "#FFFFFF", "#FFFFFF", "#E4DBFF", 40)
hollow("row", "#EADCC4", "#FFFDF6", 26, "#8A6B3A")
hollow("row_beside", "#EADCC4", "#FFFDF6", 26, "#8A6B3A", (10, 6, 10, 18))
hollow("well", "#150C3C", "#4A37A0", 30)
hollow("field", "#FFFFFF", "#FFFDF6", 34, "#8A7BC4")
