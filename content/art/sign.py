#!/usr/bin/env python3
"""Draws the sign of the three, which stands on the gate: sign.py FILE.png."""

import math
import sys

from canvas import Canvas, curve, ellipse, ramp

SIZE = 220
GOLD = [(0, (1.0, 0.96, 0.80)), (SIZE * 0.5, (0.95, 0.72, 0.36)), (SIZE, (0.66, 0.33, 0.15))]

FLAME = [(0, -30), (9, -14), (18, 2), (13, 19), (0, 25), (-13, 19), (-17, 3), (-7, -4), (-5, -17)]
WAVE = [(-24, 4), (-12, -15), (6, -20), (20, -10), (18, 4), (8, 2), (4, -6), (-4, -1), (0, 12),
        (14, 17), (24, 14), (12, 25), (-8, 24), (-20, 16)]
LEAF = [(0, -29), (14, -12), (16, 6), (3, 20), (3, 30), (-3, 30), (-3, 20), (-16, 6), (-14, -12)]


def main(name):
    picture = Canvas(SIZE, SIZE, (0.98, 0.68, 0.30), 0.0)
    middle = SIZE / 2
    shapes = [[ellipse(middle, middle, 98, 98, 120), ellipse(middle, middle, 90, 90, 120)],
              [ellipse(middle, middle, 84, 84, 120), ellipse(middle, middle, 82, 82, 120)]]
    for turn, form in enumerate((FLAME, WAVE, LEAF)):
        a = 2 * math.pi * turn / 3 - math.pi / 2
        x, y = middle + 42 * math.cos(a), middle + 42 * math.sin(a) + 2
        shapes.append([curve([(x + px * 1.06, y + py * 1.06) for px, py in form], 8)])
    for lines in shapes:
        for reach in (6, 4, 2):
            for turn in range(10):
                a = 2 * math.pi * turn / 10
                picture.fill([[(x + reach * math.cos(a), y + reach * math.sin(a)) for x, y in line]
                              for line in lines], (0.98, 0.62, 0.26), 0.022)
    for lines in shapes:
        picture.fill(lines, lambda x, y: ramp(GOLD, y))
    picture.save(name, with_alpha=True)


main(sys.argv[1])
