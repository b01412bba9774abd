#!/usr/bin/env python3
"""Draws the game's name in letters of its own: name.py FILE.png."""

import math
import sys

from canvas import Canvas, ellipse, mix, ramp

HIGH, THICK, THIN, FOOT = 100, 17, 7, 7  # of the letters, in units
GOLD = [(0.0, (1.0, 0.97, 0.82)), (0.42, (0.98, 0.80, 0.42)), (0.50, (0.80, 0.49, 0.20)),
        (0.56, (0.97, 0.76, 0.38)), (1.0, (0.72, 0.37, 0.15))]


def stroke(x0, y0, x1, y1, wide, foot0=FOOT, foot1=FOOT):
    """A straight stroke whose ends widen like those of cut letters; level at the ends."""
    def at(y, side, more):
        x = x0 + (x1 - x0) * (y - y0) / (y1 - y0)
        return x + side * (wide / 2 + more), y

    ease = 13 if y1 > y0 else -13
    left = [at(y0, -1, foot0), at(y0 + ease * 0.25, -1, foot0 * 0.55), at(y0 + ease, -1, 0),
            at(y1 - ease, -1, 0), at(y1 - ease * 0.25, -1, foot1 * 0.55), at(y1, -1, foot1)]
    right = [(2 * (x0 + (x1 - x0) * (y - y0) / (y1 - y0)) - x, y) for x, y in reversed(left)]
    return left + right


def arm(x0, x1, y, tip):
    """A level stroke with a hanging or standing tip at its ends."""
    return [(x0, y), (x1, y), (x1 + 2, y + tip), (x1 - 7, y + tip * 0.38), (x0 + 7, y + tip * 0.38),
            (x0 - 2, y + tip)]


def ring(x, y, across, down, thick, thin):
    return [ellipse(x, y, across, down), ellipse(x, y, across - thick, down - thin)]


def bowl(x, top, bottom, reach):
    """The round part of an R."""
    middle, half = (top + bottom) / 2, (bottom - top) / 2
    turn = [math.pi * i / 30 - math.pi / 2 for i in range(31)]
    outside = [(x + reach * math.cos(a), middle + half * math.sin(a)) for a in turn]
    inside = [(x + (reach - THICK) * math.cos(a), middle + (half - THIN) * math.sin(a))
              for a in reversed(turn)]
    return [(x - 14, top)] + outside + [(x - 14, bottom), (x - 14, bottom - THIN)] + inside + [
        (x - 14, top + THIN)]


# Each letter: its width, and the shapes that it is made of.
LETTERS = {
    "T": (76, [[stroke(38, 2, 38, HIGH, THICK, 0)], [arm(2, 74, 0, 21)]]),
    "A": (84, [[stroke(40, -4, 12, HIGH, THIN, 0)], [stroke(42, -4, 70, HIGH, THICK, 0)],
               [[(22, 64), (60, 64), (60, 70), (20, 70)]]]),
    "V": (84, [[stroke(14, 0, 42, HIGH + 3, THICK, FOOT, 0)],
               [stroke(72, 0, 44, HIGH + 3, THIN, FOOT, 0)]]),
    "R": (76, [[stroke(16, 0, 16, HIGH, THICK)], [bowl(34, 0, 54, 30)],
               [stroke(36, 50, 64, HIGH, THICK, 0)]]),
    "O": (92, [ring(46, 50, 45, 52, THICK + 1, THIN)]),
    "L": (62, [[stroke(16, 0, 16, HIGH, THICK)], [arm(12, 58, HIGH, -22)]]),
    "I": (36, [[stroke(18, 0, 18, HIGH, THICK)]]),
    "N": (92, [[stroke(14, 0, 14, HIGH, THIN)], [stroke(16, 0, 76, HIGH + 2, THICK, FOOT, 0)],
               [stroke(78, 0, 78, HIGH, THIN)]]),
}


def main(name):
    text, scale, margin = "TAVROLIN", 0.98, 16
    gap = 1
    width = sum(LETTERS[letter][0] + gap for letter in text) * scale + 2 * margin
    picture = Canvas(math.ceil(width), round(HIGH * scale) + 2 * margin, (0.05, 0.02, 0.07), 0.0)
    shapes, x = [], margin / scale
    for letter in text:
        advance, parts = LETTERS[letter]
        for lines in parts:
            shapes.append([[((x + px) * scale, margin + py * scale) for px, py in line]
                           for line in lines])
        x += advance + gap

    def moved(lines, dx, dy):
        return [[(px + dx, py + dy) for px, py in line] for line in lines]

    for reach, alpha in ((7, 0.05), (5, 0.09), (3.4, 0.5)):  # a soft rim that ends in a hard one
        for turn in range(16):
            a = math.pi * turn / 8
            for lines in shapes:
                picture.fill(moved(lines, reach * math.cos(a), reach * math.sin(a) + 1),
                             (0.10, 0.035, 0.08), alpha)

    def gold(x, y):
        return ramp(GOLD, (y - margin) / (HIGH * scale))

    for lines in shapes:
        picture.fill(moved(lines, -0.9, -1.2), (1.0, 0.98, 0.88))
    for lines in shapes:
        picture.fill(moved(lines, 0.8, 1.1), (0.42, 0.17, 0.09))
    for lines in shapes:
        picture.fill(lines, gold)
    picture.save(name, with_alpha=True)


main(sys.argv[1])
