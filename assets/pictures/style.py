"""The colours, gradients and shapes that all pictures share."""
import colorsys
import re

from light import spread

INK = "#120B30"

# Tuples contain three tones: light, middle, dark
GOLD = ("#FFE888", "#FFC02E", "#E88A00")
VIOLET = ("#E3CCFF", "#A768FF", "#5E2BC9")
GREEN = ("#B4FFE0", "#2ED39A", "#0E8B6B")
RED = ("#FFB08A", "#FF5B37", "#C4291B")
ROSE = ("#FFC2CE", "#FF4D6D", "#B81E48")
BLUE = ("#B6EBFF", "#3FB8FF", "#1668C9")
STEEL = ("#F1F4FF", "#A9B4D6", "#5B668F")
PAPER = "#FFF6E6"

_definitions = {}
pictures = {}
colours = {}


def tones(hue, saturation=1.0, lightness=1.0):
    """Three tones of a hue in degrees. The dark one is closer to blue and the light one to yellow, as in warm light."""
    glare = max(0, 1 - abs(hue % 360 - 125) / 80)  # greens look brighter than their values
    saturation, lightness = saturation * (1 - 0.3 * glare), lightness * (1 - 0.12 * glare)

    def tone(turn, s, l):
        r, g, b = colorsys.hls_to_rgb(
            ((hue + turn) % 360) / 360, min(1, l * lightness), min(1, s * saturation)
        )
        return f"#{round(r * 255):02X}{round(g * 255):02X}{round(b * 255):02X}"

    lean = 10 if 60 < hue < 240 else -10
    return tone(-lean, 1, 0.82), tone(0, 0.95, 0.58), tone(lean, 0.8, 0.36)


def _define(kind, attributes, stops):
    inner = "".join(f'<stop offset="{o:g}" stop-color="{c}" stop-opacity="{a:g}"/>' for o, c, a in stops)
    key = f"{kind}{attributes}{inner}"
    if key not in _definitions:
        name = f"d{len(_definitions)}"
        _definitions[key] = (name, f'<{kind} id="{name}" {attributes}>{inner}</{kind}>')
    return f"url(#{_definitions[key][0]})"


def _stops(colours):
    """Returns the stops of a gradient. Each item of `colours` is a colour, (colour, opacity) or (colour, opacity,
    position). Without positions, the stops are spaced evenly."""
    full = [(c, 1) if isinstance(c, str) else c for c in colours]
    last = max(1, len(full) - 1)
    return [(c[2] if len(c) > 2 else i / last, c[0], c[1]) for i, c in enumerate(full)]


def down(*colours):
    """A gradient from top to bottom."""
    return _define("linearGradient", 'x1="0" y1="0" x2="0" y2="1"', _stops(colours))


def across(*colours):
    return _define("linearGradient", 'x1="0" y1="0" x2="1" y2="0"', _stops(colours))


def ball(*colours):
    """A radial gradient whose centre is above and left of the middle, as on a ball in the light."""
    return _define("radialGradient", 'cx=".38" cy=".3" r=".78"', _stops(colours))


def halo(colour, opacity=1):
    """A glow that fades towards its edge."""
    return _define("radialGradient", 'cx=".5" cy=".5" r=".5"', _stops([(colour, opacity), (colour, 0)]))


def blur(size):
    key = f"blur{size}"
    _definitions[key] = (
        key,
        f'<filter id="{key}" x="-50%" y="-50%" width="200%" height="200%">'
        f'<feGaussianBlur stdDeviation="{size}"/></filter>',
    )
    return f'filter="url(#{key})"'


def box(x, y, w, h, r, fill, extra=""):
    return (
        f'<rect x="{x:g}" y="{y:g}" width="{w:g}" height="{h:g}" rx="{max(0, r):g}" fill="{fill}" {extra}/>'
    )


def circle(x, y, r, fill, extra=""):
    return f'<circle cx="{x:g}" cy="{y:g}" r="{r:g}" fill="{fill}" {extra}/>'


def oval(x, y, rx, ry, fill, extra=""):
    return f'<ellipse cx="{x:g}" cy="{y:g}" rx="{rx:g}" ry="{ry:g}" fill="{fill}" {extra}/>'


def path(d, fill="none", extra=""):
    return f'<path d="{d}" fill="{fill}" {extra}/>'


def line(width, colour=INK, opacity=1):
    """Attributes for a line with round ends, also used for outlines."""
    dim = f' stroke-opacity="{opacity:g}"' if opacity < 1 else ""
    return f'stroke="{colour}" stroke-width="{width:g}" stroke-linecap="round" stroke-linejoin="round"{dim}'


def solid(d, tone, outline=6, shine=0.5):
    """A shape with a dark outline, light from above, and a bright upper part inside its edge."""
    light, body, shade = tone
    lit = (
        (
            f'<g transform="translate(0,-2) scale(.8)" opacity="{shine:g}">'
            + path(d, down(("#FFFFFF", 0.9, 0), ("#FFFFFF", 0, 0.6)))
            + "</g>"
        )
        if shine
        else ""
    )
    return path(d, INK, line(2 * outline)) + path(d, down(light, (body, 1, 0.4), shade)) + lit


def at(x, y, inner, scale=1, turn=0):
    return f'<g transform="translate({x:g},{y:g}) rotate({turn:g}) scale({scale:g})">{inner}</g>'


def words(x, y, text, size, fill="#fff", ink=0.2, extra=""):
    return (
        f'<text x="{x:g}" y="{y:g}" font-family="Noto Sans" font-weight="900" font-size="{size:g}" '
        f'text-anchor="middle" fill="{fill}" stroke="{INK}" stroke-width="{size * ink:g}" '
        f'stroke-linejoin="round" paint-order="stroke" {extra}>{text}</text>'
    )


def picture(name, width, height, inner, slice=None):
    """Adds a picture. `slice` are its nine-slice margins: left, top, right, bottom."""
    assert name not in pictures, f"two pictures are called {name}"
    texts = dict(_definitions.values())
    used = [key for key in dict.fromkeys(re.findall(r"url\(#(\w+)\)", inner)) if key in texts]
    # Numbers the gradients separately in each picture, so that a new one doesn't change the files of other pictures.
    short = {key: f"c{i}" for i, key in enumerate(used)}
    definitions = "".join(texts[key].replace(f'id="{key}"', f'id="{short[key]}"') for key in used)
    inner = re.sub(r"url\(#(\w+)\)", lambda m: f"url(#{short.get(m[1], m[1])})", inner)
    margins = f' data-slice="{" ".join(map(str, slice))}"' if slice else ""
    pictures[name] = spread(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
        f'viewBox="0 0 {width} {height}"{margins}><defs>{definitions}</defs>{inner}</svg>\n'
    )


def icon(name, inner, size=120):
    """Adds a square picture. `inner` is drawn around (0, 0), and the picture shows 120 x 120 units of it."""
    picture(name, size, size, at(size / 2, size / 2, inner, size / 120))


def colour(name, value):
    """Adds a colour to the list that the game reads."""
    colours[name] = value
