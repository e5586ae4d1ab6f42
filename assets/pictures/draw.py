"""Writes the drawn pictures as SVG files into the folder given as argument; leaves alone what has not changed."""
import pathlib
import sys

import controls  # noqa: F401  each family adds its pictures when it is imported
import icons  # noqa: F401
import panels  # noqa: F401
from style import pictures

target = pathlib.Path(sys.argv[1])
for name, svg in pictures().items():
    file = target / f"{name}.svg"
    if not file.exists() or file.read_text() != svg:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(svg)
for file in target.rglob("*.svg"):
    if file.relative_to(target).with_suffix("").as_posix() not in pictures():
        file.unlink()
