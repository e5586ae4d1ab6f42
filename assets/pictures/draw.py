"""Writes the drawn pictures as SVG files into the folder given as argument, and the named colours beside it.

A file that would not change is left alone, so that it is not rendered again.
"""
import pathlib
import sys

import chests  # noqa: F401
import controls  # noqa: F401  each family adds its pictures when it is imported
import creatures  # noqa: F401
import emoticons  # noqa: F401
import field  # noqa: F401
import icons  # noqa: F401
import panels  # noqa: F401
import quests  # noqa: F401
import scenery  # noqa: F401
import stats  # noqa: F401
import towers  # noqa: F401
from style import colours, pictures

target = pathlib.Path(sys.argv[1])
for name, svg in pictures().items():
    file = target / f"{name}.svg"
    if not file.exists() or file.read_text() != svg:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(svg)
for file in target.rglob("*.svg"):
    if file.relative_to(target).with_suffix("").as_posix() not in pictures():
        file.unlink()
(target.parent / "colours.txt").write_text("".join(f"{name} {value}\n" for name, value in colours.items()))
