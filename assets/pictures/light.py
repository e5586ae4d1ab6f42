"""Enlarges the gradients of rotated shapes.

They then cover the upright bounding box of the rotated shape, which gives softer light.
"""
import math
import re
from xml.etree import ElementTree

SVG = "{http://www.w3.org/2000/svg}"
ElementTree.register_namespace("", SVG[1:-1])
STEPS = 16  # points calculated on each curve


def _times(m, n):
    a, b, c, d, e, f = m
    p, q, r, s, t, u = n
    return (a * p + c * q, b * p + d * q, a * r + c * s, b * r + d * s, a * t + c * u + e, b * t + d * u + f)


def _matrix(transform):
    result = (1, 0, 0, 1, 0, 0)
    for kind, inner in re.findall(r"(\w+)\(([^)]*)\)", transform):
        values = _numbers(inner)
        if kind == "translate":
            step = (1, 0, 0, 1, *(values + [0])[:2])
        elif kind == "scale":
            step = (values[0], 0, 0, values[-1], 0, 0)
        else:
            turn = math.radians(values[0])
            x, y = (values + [0, 0])[1:3]
            step = (math.cos(turn), math.sin(turn), -math.sin(turn), math.cos(turn), 0, 0)
            step = _times(_times((1, 0, 0, 1, x, y), step), (1, 0, 0, 1, -x, -y))
        result = _times(result, step)
    return result


def _numbers(text):
    return [float(n) for n in re.findall(r"-?(?:\d+\.?\d*|\.\d+)(?:e-?\d+)?", text)]


def _path(shape):
    """The shape's outline as path data."""
    get = lambda name: float(shape.get(name, 0))
    if shape.tag == f"{SVG}path":
        return shape.get("d")
    if shape.tag == f"{SVG}rect":
        x, y, w, h = map(get, ("x", "y", "width", "height"))
        rx = ry = min(get("rx"), w / 2, h / 2)
    else:
        rx, ry = get("rx") or get("r"), get("ry") or get("r")
        x, y, w, h = get("cx") - rx, get("cy") - ry, 2 * rx, 2 * ry
    i, j = 0.448 * rx, 0.448 * ry  # control points that make a curve look like a quarter of an ellipse
    r, b = x + w, y + h
    return (
        f"M{x + rx},{y} H{r - rx} C{r - i},{y} {r},{y + j} {r},{y + ry} V{b - ry} C{r},{b - j} {r - i},{b} {r - rx},{b} "
        f"H{x + rx} C{x + i},{b} {x},{b - j} {x},{b - ry} V{y + ry} C{x},{y + j} {x + i},{y} {x + rx},{y}"
    )


def _points(path):
    x = y = 0
    for command, inner in re.findall(r"([A-Z])([^A-Z]*)", path):
        values = _numbers(inner)
        if command in "HV":
            x, y = (values[-1], y) if command == "H" else (x, values[-1])
            yield x, y
            continue
        size = {"M": 2, "L": 2, "Q": 4, "C": 6, "A": 7, "Z": 1}[command]  # only the ends of arcs count
        for at in range(0, len(values), size):
            part = values[at : at + size]
            through = [(x, y), *zip(part[::2], part[1::2])] if command in "QC" else [tuple(part[-2:])]
            for step in range(1, STEPS + 1) if len(through) > 1 else [1]:
                yield _on_curve(through, step / STEPS)
            x, y = part[-2:]


def _on_curve(points, share):
    while len(points) > 1:
        points = [
            (p[0] + (q[0] - p[0]) * share, p[1] + (q[1] - p[1]) * share) for p, q in zip(points, points[1:])
        ]
    return points[0]


def _box(points):
    xs, ys = zip(*points)
    return min(xs), min(ys), max(xs), max(ys)


def _seen_box(shape, place):
    """Returns the box, in the shape's own coordinates, around the upright bounding box of the rotated shape."""
    a, b, c, d, _, _ = place
    left, top, right, foot = _box([(a * x + c * y, b * x + d * y) for x, y in _points(_path(shape))])
    size = a * d - b * c
    corners = [(x, y) for x in (left, right) for y in (top, foot)]
    return _box([((d * x - c * y) / size, (a * y - b * x) / size) for x, y in corners])


def spread(svg):
    """Returns the picture with enlarged gradients for its rotated shapes."""
    if "rotate(" not in svg or "url(#" not in svg:
        return svg
    root = ElementTree.fromstring(svg)
    definitions = root.find(f"{SVG}defs")
    gradients = {f"url(#{each.get('id')})": each for each in definitions if "Gradient" in each.tag}
    made = {}

    def visit(element, place):
        place = _times(place, _matrix(element.get("transform", "")))
        gradient = gradients.get(element.get("fill"))
        if gradient is not None and element.tag != f"{SVG}g" and abs(place[1]) + abs(place[2]) > 1e-6:
            left, top, right, foot = _seen_box(element, place)
            box = f"matrix({right - left:.4g} 0 0 {foot - top:.4g} {left:.4g} {top:.4g})"
            name = made.setdefault((gradient.get("id"), box), f"t{len(made)}")
            element.set("fill", f"url(#{name})")
        for child in element:
            visit(child, place)

    visit(root, (1, 0, 0, 1, 0, 0))
    for (gradient, box), name in made.items():
        own = ElementTree.fromstring(ElementTree.tostring(gradients[f"url(#{gradient})"]))
        own.attrib |= {"id": name, "gradientUnits": "userSpaceOnUse", "gradientTransform": box}
        definitions.append(own)
    return ElementTree.tostring(root, encoding="unicode") + "\n" if made else svg
