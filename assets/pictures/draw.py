"""Writes the pictures as SVG files into the folder given as argument, and a list of the named colours beside it.

Deletes all other SVG files in the folder. Unchanged pictures aren't written, so that they aren't rendered again.
"""
import importlib
import pathlib
import sys

from style import colours, pictures

for family in sorted(
    pathlib.Path(__file__).parent.glob("*.py")
):  # each module adds its pictures when it is imported
    if family.stem != "draw":
        importlib.import_module(family.stem)

target = pathlib.Path(sys.argv[1])
for name, svg in pictures.items():
    file = target / f"{name}.svg"
    if not file.exists() or file.read_text() != svg:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(svg)
for file in target.rglob("*.svg"):
    if file.relative_to(target).with_suffix("").as_posix() not in pictures:
        file.unlink()
(target.parent / "colours.txt").write_text("".join(f"{name} {value}\n" for name, value in colours.items()))
