"""What the pictures of the opening are drawn with: polygons with smooth edges on a canvas of reals.

Colours are (red, green, blue) from 0 to 1, places are pixels from the upper left corner.
"""

import math
import struct
import zlib

SUBROWS = 4


def mix(a, b, part):
    return tuple(x + (y - x) * part for x, y in zip(a, b))


def ramp(stops, at):
    """The colour at a place between stops of (place, colour)."""
    for (start, first), (end, second) in zip(stops, stops[1:]):
        if at <= end:
            return mix(first, second, max(0.0, (at - start) / (end - start)))
    return stops[-1][1]


def curve(points, steps=10):
    """A smooth closed line through the points."""
    line = []
    for i in range(len(points)):
        a, b, c, d = (points[(i + k) % len(points)] for k in (-1, 0, 1, 2))
        for step in range(steps):
            t = step / steps
            line.append(tuple(
                0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t * t
                       + (3 * q - p - 3 * r + s) * t ** 3)
                for p, q, r, s in zip(a, b, c, d)))
    return line


def ellipse(x, y, across, down, steps=72):
    return [(x + across * math.cos(2 * math.pi * i / steps),
             y + down * math.sin(2 * math.pi * i / steps)) for i in range(steps)]


class Canvas:
    def __init__(self, width, height, colour=(0, 0, 0), alpha=1.0):
        self.width, self.height = width, height
        self.rows = [[colour] * width for _ in range(height)]
        self.alpha = [[alpha] * width for _ in range(height)]

    def coverage(self, polygons):
        """How much of each pixel lies inside, row by row: (y, first x, parts). Even-odd."""
        edges = [(a, b) for line in polygons for a, b in zip(line, line[1:] + line[:1])]
        ys = [y for line in polygons for _, y in line]
        for y in range(max(0, int(min(ys))), min(self.height, int(max(ys)) + 1)):
            parts = {}
            for sub in range(SUBROWS):
                at = y + (sub + 0.5) / SUBROWS
                cuts = sorted(a[0] + (b[0] - a[0]) * (at - a[1]) / (b[1] - a[1])
                              for a, b in edges if (a[1] <= at) != (b[1] <= at))
                for left, right in zip(cuts[::2], cuts[1::2]):
                    left, right = max(0.0, left), min(float(self.width), right)
                    for x in range(int(left), math.ceil(right)):
                        inside = min(x + 1, right) - max(x, left)
                        if inside > 0:
                            parts[x] = parts.get(x, 0) + inside / SUBROWS
            if parts:
                first = min(parts)
                yield y, first, [min(1.0, parts.get(x, 0)) for x in range(first, max(parts) + 1)]

    def fill(self, polygons, colour, alpha=1.0):
        """`colour` is one, or a function of x and y."""
        paint = colour if callable(colour) else lambda x, y: colour
        for y, first, parts in self.coverage(polygons):
            row, opaque = self.rows[y], self.alpha[y]
            for x, part in enumerate(parts, first):
                if part <= 0:
                    continue
                part *= alpha
                whole = part + opaque[x] * (1 - part)
                row[x] = mix(row[x], paint(x, y), part / whole)
                opaque[x] = whole

    def glow(self, x0, y0, radius, colour, strength=1.0, flat=1.0):
        """Adds light that fades with the distance; `flat` below 1 makes it lie down."""
        down = radius * flat
        for y in range(max(0, int(y0 - down * 3)), min(self.height, int(y0 + down * 3))):
            row = self.rows[y]
            part = strength * math.exp(-((y - y0) / down) ** 2)
            for x in range(max(0, int(x0 - radius * 3)), min(self.width, int(x0 + radius * 3))):
                light = part * math.exp(-((x - x0) / radius) ** 2)
                if light > 0.002:
                    row[x] = tuple(1 - (1 - min(1.0, v)) * (1 - c * light)
                                   for v, c in zip(row[x], colour))

    def save(self, name, with_alpha=False):
        def byte(value):
            return max(0, min(255, round(value * 255)))

        lines = bytearray()
        for row, opaque in zip(self.rows, self.alpha):
            lines.append(0)
            for colour, alpha in zip(row, opaque):
                lines.extend(map(byte, colour))
                if with_alpha:
                    lines.append(byte(alpha))

        def chunk(kind, data):
            return (struct.pack(">I", len(data)) + kind + data
                    + struct.pack(">I", zlib.crc32(kind + data)))

        header = struct.pack(">IIBBBBB", self.width, self.height, 8, 6 if with_alpha else 2, 0, 0, 0)
        with open(name, "wb") as file:
            file.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header)
                       + chunk(b"IDAT", zlib.compress(bytes(lines), 9)) + chunk(b"IEND", b""))
