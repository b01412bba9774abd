#!/usr/bin/env python3
"""Draws the gate of the opening: gate.py FILE.png. The game has it as a JPEG of 640 x 1136."""

import math
import random
import sys

from canvas import Canvas, curve, ellipse, mix, ramp

WIDTH, HEIGHT = 640, 1136
GROUND = 828  # where the gate stands
LIGHT = (1.0, 0.72, 0.34)
SKY = [(0, (0.035, 0.045, 0.13)), (260, (0.10, 0.11, 0.28)), (470, (0.30, 0.20, 0.42)),
       (620, (0.66, 0.33, 0.42)), (730, (0.95, 0.60, 0.42)), (800, (0.99, 0.78, 0.53))]

draw = random.Random(7)


def ridge(base, height, roughness, seed):
    """The outline of mountains, down to the lower edge."""
    waves = random.Random(seed)
    parts = [(height / k ** roughness, k * waves.uniform(0.7, 1.3) / 150, waves.uniform(0, 7))
             for k in (1, 2, 3, 5, 8, 13, 21)]
    line = [(x, base - sum(abs(math.sin(x * f + p)) * a for a, f, p in parts))
            for x in range(-4, WIDTH + 8, 4)]
    return line + [(WIDTH + 4, HEIGHT), (-4, HEIGHT)]


def sky(picture):
    for y in range(HEIGHT):
        picture.rows[y] = [ramp(SKY, y)] * WIDTH
    for _ in range(170):
        x, y = draw.uniform(0, WIDTH), draw.uniform(0, 1) ** 1.6 * 560
        picture.glow(x, y, draw.choice((0.7, 0.8, 1.0, 1.5)), (0.85, 0.9, 1.0),
                     draw.uniform(0.3, 1.0) * (1 - y / 640))
    x0, y0 = 534, 372
    picture.glow(x0, y0, 110, (0.5, 0.5, 0.8), 0.30)
    picture.fill([ellipse(x0, y0, 42, 42)], (0.95, 0.91, 0.84))
    for x, y, size in ((-14, -13, 10), (12, 12, 13), (7, -18, 5), (-18, 15, 6)):
        picture.fill([ellipse(x0 + x, y0 + y, size, size * 0.9)], (0.80, 0.76, 0.76), 0.5)


def mountains(picture):
    for base, height, seed, colour, haze in (
            (720, 108, 3, (0.42, 0.25, 0.42), (0.90, 0.55, 0.45)),
            (770, 84, 11, (0.27, 0.17, 0.34), (0.66, 0.36, 0.42)),
            (822, 58, 5, (0.15, 0.10, 0.24), (0.34, 0.19, 0.32))):
        picture.fill([ridge(base, height, 1.25, seed)],
                     lambda x, y: mix(colour, haze, min(1, max(0, (y - base + height * 1.5) / 170))))


def stone(picture, points, shade):
    """One block: lit from the opening, a little worn on top, with a dark joint around it."""
    x0, y0 = (sum(p[k] for p in points) / len(points) for k in (0, 1))
    top = min(y for _, y in points)

    def paint(x, y):
        near = math.exp(-(math.hypot(x - 320, (y - 700) * 0.7) / 118) ** 2)
        edge = 0.07 * max(0.0, 1 - (y - top) / 9)
        cold = mix((0.17, 0.15, 0.27), (0.10, 0.085, 0.17), min(1, max(0, (y - 430) / 400)))
        return mix(tuple(c * shade + edge for c in cold), LIGHT, near * 0.58 * shade)

    inner = [(x0 + (x - x0) * 0.96, y0 + (y - y0) * 0.95) for x, y in points]
    picture.fill([points], (0.055, 0.045, 0.10))
    picture.fill([inner], paint)


def gate(picture):
    """Two pillars and a round arch; behind it stairs lead down into the light."""
    inner, outer, spring = 92, 156, 620
    opening = ([(320 - inner, GROUND)]
               + [(320 - inner * math.cos(a), spring - 8 - inner * math.sin(a))
                  for a in (math.pi * i / 40 for i in range(41))] + [(320 + inner, GROUND)])
    picture.fill([opening], lambda x, y: mix(
        (0.08, 0.04, 0.09), (1.0, 0.80, 0.46),
        min(1, 1.12 * math.exp(-((x - 320) / 74) ** 2 - ((y - 742) / 118) ** 2))))
    for step in range(7):
        top, half = 758 + step * 11, 30 + step * 10
        picture.fill([[(320 - half, top), (320 + half, top), (320 + half + 9, top + 6),
                       (320 - half - 9, top + 6)]],
                     mix((1.0, 0.88, 0.60), (0.62, 0.34, 0.20), step / 6), 0.85)
    for side in (-1, 1):
        y = GROUND
        row = 0
        while y > spring + 2:
            top = max(spring, y - 30)
            split = 0.62 if row % 2 else 0.38
            middle = inner + (outer - inner) * split
            for near, far in ((inner, middle), (middle, outer)):
                stone(picture, [(320 + side * near, y), (320 + side * far, y),
                                (320 + side * far, top), (320 + side * near, top)],
                      draw.uniform(0.85, 1.2))
            y, row = top, row + 1
        picture.fill([[(320 + side * (inner - 8), spring + 7), (320 + side * (outer + 12), spring + 7),
                       (320 + side * (outer + 12), spring - 9), (320 + side * (inner - 8), spring - 9)]],
                     (0.30, 0.23, 0.30))
    stones = 13
    for i in range(stones):
        a, b = (math.pi * (i + k) / stones for k in (0, 1))
        reach = outer + (16 if i == stones // 2 else 0)
        middle = (a + b) / 2
        stone(picture, [(320 - r * math.cos(t), spring - 8 - r * math.sin(t))
                        for r, t in ((inner, a), (reach, a), (reach, middle), (reach, b), (inner, b),
                                     (inner, middle))],
              draw.uniform(0.9, 1.25))
    # The keystone bears the sign of the three: a flame, a wave and a leaf that share one ring.
    picture.glow(320, spring - 8 - 136, 17, (1.0, 0.8, 0.45), 0.8)
    picture.fill([ellipse(320, spring - 144, 13, 13), ellipse(320, spring - 144, 10, 10)],
                 (1.0, 0.90, 0.65))
    for turn in range(3):
        a = 2 * math.pi * turn / 3 - math.pi / 2
        picture.fill([ellipse(320 + 4.6 * math.cos(a), spring - 144 + 4.6 * math.sin(a), 3, 3)],
                     (1.0, 0.93, 0.72))


def ground(picture):
    hill = [(-4, 872), (90, 846), (190, 828), (450, 828), (550, 842), (WIDTH + 4, 866),
            (WIDTH + 4, HEIGHT + 4), (-4, HEIGHT + 4)]
    picture.fill([hill], lambda x, y: mix((0.105, 0.075, 0.15), (0.030, 0.026, 0.062),
                                          min(1, (y - 828) / 190)))
    path = [(238, 826), (402, 826), (424, 880), (470, 960), (560, HEIGHT + 4), (80, HEIGHT + 4),
            (170, 960), (216, 880)]
    picture.fill([path], lambda x, y: mix((0.60, 0.35, 0.21), (0.05, 0.038, 0.075),
                                          min(1, (y - 826) / 230) ** 0.55))
    for _ in range(90):
        y = 832 + 290 * draw.uniform(0, 1) ** 1.3
        size = 4 + (y - 826) / 14
        x = 320 + draw.uniform(-1, 1) * (78 + (y - 826) * 0.42)
        light = math.exp(-(y - 826) / 80)
        picture.fill([curve([(x - size, y), (x - size * 0.3, y - size * 0.3), (x + size, y - 1),
                             (x + size * 0.2, y + size * 0.32)], 5)],
                     mix((0.085, 0.064, 0.115), (0.78, 0.47, 0.26), light), 0.6)
    picture.glow(320, 838, 120, LIGHT, 0.42, 0.24)


def grass(picture):
    for _ in range(900):
        x = draw.uniform(-10, WIDTH + 10)
        away = abs(x - 320) / 320
        y = 858 + away * 10 + draw.uniform(0, 1) * 280
        if abs(x - 320) < 92 + (y - 826) * 0.50:
            continue
        length = (8 + (y - 840) / 9) * draw.uniform(0.7, 1.3)
        lean = draw.uniform(-0.5, 0.5) * length
        near = math.exp(-math.hypot(x - 320, y - 830) / 120)
        shade = mix((0.06, 0.055, 0.115), (0.022, 0.022, 0.05), min(1, (y - 850) / 220))
        picture.fill([[(x - 1.7, y), (x + 1.7, y), (x + lean, y - length)]],
                     mix(shade, LIGHT, near * 0.5))


def figures(picture):
    """The player, seen from behind, and three vorns: dark against the light."""
    dark = (0.040, 0.028, 0.062)
    rim = (0.98, 0.66, 0.34)

    def shape(*lines):
        picture.fill([[(x - 1.3, y - 1.6) for x, y in line] for line in lines[:1]], rim, 0.75)
        for line in lines:
            picture.fill([line], dark)

    for x, wide in ((322, 54), (248, 34), (398, 38), (430, 20)):
        picture.fill([ellipse(x, 958, wide, 7)], (0.02, 0.015, 0.03), 0.55)
    # The player: cloak, hood, a staff with a lantern.
    shape(curve([(322, 846), (338, 858), (343, 880), (352, 925), (358, 957), (322, 961), (287, 956),
                 (295, 922), (302, 880), (306, 858)]))
    shape(curve([(322, 832), (336, 842), (338, 858), (322, 869), (306, 858), (308, 842)]))
    picture.fill([[(359, 838), (362, 838), (366, 958), (362, 958)]], dark)
    picture.fill([curve([(341, 884), (352, 880), (363, 888), (360, 895), (344, 898)])], dark)
    picture.glow(361, 832, 26, LIGHT, 0.85)
    picture.fill([ellipse(361, 832, 4.5, 6)], (1.0, 0.95, 0.78))
    # A fox with a great tail.
    shape(curve([(238, 918), (252, 912), (262, 924), (264, 944), (262, 957), (234, 957), (230, 938)]))
    shape([(237, 920), (235, 899), (246, 910), (255, 909), (264, 898), (265, 920), (251, 932)])
    shape(curve([(236, 950), (218, 946), (206, 926), (210, 904), (218, 916), (226, 930), (240, 938)]))
    # A small dragon.
    shape(curve([(392, 922), (406, 920), (416, 936), (416, 956), (386, 957), (384, 938)]))
    shape(curve([(388, 912), (400, 902), (412, 910), (412, 924), (400, 930), (388, 924)]))
    shape([(391, 910), (387, 893), (398, 906)])
    shape([(404, 905), (414, 892), (412, 911)])
    shape([(412, 934), (440, 908), (437, 926), (446, 930), (434, 938), (437, 947), (415, 946)])
    shape([(388, 934), (362, 914), (367, 930), (360, 936), (371, 941), (370, 948), (387, 946)])
    # One that floats.
    picture.glow(452, 876, 20, (0.45, 0.75, 1.0), 0.55)
    shape(curve([(452, 862), (463, 872), (461, 886), (455, 898), (450, 890), (442, 884), (441, 871)]))


def main(name):
    picture = Canvas(WIDTH, HEIGHT)
    sky(picture)
    mountains(picture)
    picture.glow(320, 690, 190, LIGHT, 0.30)
    ground(picture)
    gate(picture)
    picture.glow(320, 742, 82, LIGHT, 0.34, 1.35)
    grass(picture)
    figures(picture)
    picture.save(name)


main(sys.argv[1])
