#!/usr/bin/env python3
"""Draws a soft light without a colour, for layouts to tint: light.py FILE.png."""

import math
import sys

from canvas import Canvas

SIZE = 128
MIDDLE = (SIZE - 1) / 2

picture = Canvas(SIZE, SIZE, (1.0, 1.0, 1.0), 0.0)
for y, row in enumerate(picture.alpha):
    for x in range(SIZE):
        far = min(1.0, math.hypot(x - MIDDLE, y - MIDDLE) / MIDDLE)
        row[x] = (0.5 + 0.5 * math.cos(math.pi * far)) ** 1.8
picture.save(sys.argv[1], with_alpha=True)
