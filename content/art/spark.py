#!/usr/bin/env python3
"""Draws a spark, to be added to what lies below it: spark.py FILE.png."""

import sys

from canvas import Canvas

picture = Canvas(32, 32)
picture.glow(15.5, 15.5, 5.2, (1.0, 0.85, 0.6), 0.8)
picture.glow(15.5, 15.5, 2.2, (1.0, 1.0, 0.9), 1.0)
picture.save(sys.argv[1])
