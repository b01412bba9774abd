#!/usr/bin/env python3
"""Turns SVG below art/ into the pictures at the same place below content/; content/make calls it.

    art/resources/Scenes/Sign.svg      a picture: resources/Scenes/Sign.png
    art/bundles/Shop/Shop.atlas/*.svg  an atlas: bundles/Shop/Shop.layout and its picture

Each SVG of an atlas is one sprite with the name of its file, and as large as its width and height say. With
data-border="LEFT RIGHT TOP BOTTOM" on its svg element, so much of it keeps its size when it is sliced.
"""

import base64
import math
import subprocess
import sys
from pathlib import Path
from xml.etree import ElementTree

GAP = 2  # keeps neighbours from shining into each other


class Sprite:
    def __init__(self, file):
        self.file = file
        try:
            svg = ElementTree.parse(file).getroot()
            self.width, self.height = (math.ceil(float(svg.get(side, "").removesuffix("px")))
                                       for side in ("width", "height"))
            self.border = [int(number) for number in svg.get("data-border", "").split()]
        except (ElementTree.ParseError, ValueError) as error:
            sys.exit(f"content/{file}: no SVG with a width and a height in pixels ({error})")
        self.x = self.y = 0

    def line(self):
        numbers = [self.x, self.y, self.width, self.height, *self.border]
        return f"      - {self.file.stem} {' '.join(map(str, numbers))}\n"

    def element(self):
        data = base64.b64encode(self.file.read_bytes()).decode()
        return (f'<image x="{self.x}" y="{self.y}" width="{self.width}" height="{self.height}" '
                f'href="data:image/svg+xml;base64,{data}"/>')


def arrange(sprites):
    """Puts them on shelves, the tallest first, and returns the size of the sheet."""
    area = sum((sprite.width + GAP) * (sprite.height + GAP) for sprite in sprites)
    width = max(math.ceil(math.sqrt(area) / 64) * 64, *(sprite.width for sprite in sprites))
    x = y = height = 0
    for sprite in sorted(sprites, key=lambda sprite: -sprite.height):
        if x + sprite.width > width:
            x, y = 0, height + GAP
        sprite.x, sprite.y = x, y
        x += sprite.width + GAP
        height = max(height, y + sprite.height)
    return width, height


def draw(svg, picture):
    picture.parent.mkdir(parents=True, exist_ok=True)
    if subprocess.run(["rsvg-convert", "--output", picture], input=svg).returncode != 0:
        sys.exit(f"content/{picture} could not be drawn")
    print("made", picture)


def make_atlas(folder, target):
    sprites = [Sprite(file) for file in sorted(folder.glob("*.svg"))]
    if not sprites:
        sys.exit(f"content/{folder}: there is no SVG in it")
    width, height = arrange(sprites)
    picture = target.with_name(target.name + "Sheet.png")
    elements = "".join(sprite.element() for sprite in sprites)
    draw(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{elements}</svg>'.encode(),
         picture)
    # Resources are named by their path, the files of a bundle by their name.
    texture = "/".join(picture.with_suffix("").parts[1 if target.parts[0] == "resources" else 2:])
    layout = target.with_name(target.name + ".layout")
    layout.write_text(f"# Made from {folder}.\nobject {target.name}\n  Atlas\n    texture: {texture}\n"
                      "    sprites:\n" + "".join(sprite.line() for sprite in sprites))
    print("made", layout)


def main(source):
    target = source.relative_to("art").with_suffix("")
    print("read art/svg.py")
    if source.suffix == ".atlas":
        make_atlas(source, target)
    else:
        draw(source.read_bytes(), target.with_name(target.name + ".png"))


if __name__ == "__main__":
    main(Path(sys.argv[1]))
