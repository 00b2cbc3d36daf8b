#!/usr/bin/env python3
"""Draws all pictures of the app into resources/pictures.

    art/make.py                      writes all sets
    art/make.py icons nubo           writes these sets
    art/make.py --sheet icons x.png  shows a set on one page (needs rsvg-convert)
"""

import importlib
import pathlib
import re
import subprocess
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
TARGET = HERE.parent / "resources" / "pictures"
SETS = sorted(path.stem for path in (HERE / "sets").glob("*.py") if path.stem != "__init__")


def pictures(name):
    """All pictures of a set, by their path below resources/pictures."""
    return importlib.import_module(f"sets.{name}").pictures()


def write(name):
    written = {TARGET / (path if "." in path else f"{path}.svg"): text for path, text in pictures(name).items()}
    for file, text in written.items():
        file.parent.mkdir(parents=True, exist_ok=True)
        if not file.exists() or file.read_text() != text:
            file.write_text(text)
    print(f"{name}: {len(written)} pictures, {sum(map(len, written.values())) // 1024} KiB")
    return written


def tidy(written):
    """Removes what no set draws any longer."""
    for file in TARGET.rglob("*.svg"):
        if file not in written:
            file.unlink()


def sheet(name, output, ground="#c7f2f6", cell=150, columns=10, only=""):
    """A page with the pictures whose path contains `only`, each with its name."""
    shown = {path: text for path, text in pictures(name).items() if only in path and text.startswith("<svg")}
    rows = -(-len(shown) // columns)
    width, height = columns * cell, rows * (cell + 20)
    parts = []
    for i, (path, text) in enumerate(shown.items()):
        x, y = i % columns * cell, i // columns * (cell + 20)
        text = re.sub(r'((?:id="|url\(#|href="#))s', rf"\1p{i}s", text)
        wide, high = map(float, re.search(r' width="([\d.]+)" height="([\d.]+)"', text).groups())
        scale = (cell - 12) / max(wide, high)
        wide, high = wide * scale, high * scale
        place = f' x="{x + (cell - wide) / 2}" y="{y + (cell - high) / 2}" width="{wide}" height="{high}"'
        text = re.sub(r' width="[\d.]+" height="[\d.]+"', place, text, count=1)
        parts.append(
            text + f'<text x="{x + cell / 2}" y="{y + cell + 10}" font-size="12" text-anchor="middle" '
            f'font-family="sans-serif">{path.rsplit("/", 1)[1]}</text>'
        )
    page = (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">'
        f'<rect width="100%" height="100%" fill="{ground}"/>{"".join(parts)}</svg>'
    )
    subprocess.run(["rsvg-convert", "--unlimited", "-o", output], input=page.encode(), check=True)


if __name__ == "__main__":
    arguments = sys.argv[1:]
    if arguments[:1] == ["--sheet"]:
        options = dict(argument.split("=", 1) for argument in arguments[3:])
        sheet(
            arguments[1],
            arguments[2],
            options.get("ground", "#c7f2f6"),
            int(options.get("cell", 150)),
            int(options.get("columns", 10)),
            options.get("only", ""),
        )
    else:
        drawn = [file for each in arguments or SETS for file in write(each)]
        if not arguments:
            tidy(set(drawn))
