#!/usr/bin/python3
"""Makes the sound effects that a file of sounds/effects lists, each into files/NAME.ogg and all equally
loud. content/make calls it.

    slash  noise 0.15 5000 1200  +  ring 0.2 2400 @0.04 *0.3

A sound is layers joined by "+", each perhaps with @start in seconds and *loudness:

    noise SECONDS FROM TO      a hiss whose colour slides between two frequencies, struck and dying away
    wind SECONDS FROM TO       the same, swelling and fading
    tone SECONDS FROM TO       a sliding tone; "buzz" is a harsh one, "wobble" a trembling one,
                               "growl" a rough one, "swell" one that grows
    ring SECONDS FREQUENCY     struck metal
    bell STEP PITCH...         notes, so many seconds apart; also "harp", "pluck", "wood" and "chirp"
"""
import sys
import zlib

import numpy as np

from wave_files import RATE, key_of, levelled, lines_of, write

# Overtones: multiple of the pitch, loudness, seconds until a third is left.
STRUCK = {
    "harp": [(1, 1, 0.3), (2, 0.45, 0.2), (3, 0.2, 0.14), (4, 0.1, 0.08)],
    "pluck": [(1, 1, 0.09), (2, 0.4, 0.06), (3, 0.15, 0.04)],
    "bell": [(1, 1, 0.14), (2.76, 0.25, 0.05), (5.4, 0.1, 0.02)],
    "wood": [(1, 1, 0.04), (3.9, 0.25, 0.015)],
}


def course(seconds):
    return np.linspace(0, 1, int(seconds * RATE))


def struck(part):
    return np.minimum(1, np.arange(len(part)) / (0.003 * RATE)) * np.exp(-3 * part) * (1 - part)


def swelling(part):
    return np.sin(np.pi * part ** 1.4) ** 2


def phases(part, start, end, tremble=0):
    shake = 1 + tremble * np.sin(2 * np.pi * 13 * np.arange(len(part)) / RATE)
    return 2 * np.pi * np.cumsum(start * (end / start) ** part * shake) / RATE


def hiss(part, start, end, chance):
    """Noise through a resonating band that slides."""
    low = band = 0
    samples = []
    for sample, tuning in zip(chance.uniform(-1, 1, len(part)),
                              2 * np.sin(np.pi * np.minimum(start * (end / start) ** part, 5500) / RATE)):
        low += tuning * band
        band += tuning * (sample - low - 0.7 * band)
        samples.append(band)
    samples = np.convolve(samples, (0.25, 0.5, 0.25), "same")  # without what hisses painfully
    return samples / np.std(samples) / 2


def harsh(phase):
    return sum(np.sin(n * phase) / n for n in range(1, 7)) * 0.6


def partials(frequency, overtones):
    time = np.arange(int(5 * overtones[0][2] * RATE)) / RATE
    waves = (loud * np.sin(2 * np.pi * frequency * multiple * time) * np.exp(-time / decay)
             for multiple, loud, decay in overtones if frequency * multiple < 0.45 * RATE)
    return sum(waves) * np.minimum(1, time / 0.002) * np.minimum(1, time[::-1] / 0.02)


def note(kind, pitch):
    frequency = 440 * 2 ** ((key_of(pitch) - 69) / 12)
    if kind != "chirp":
        return partials(frequency, STRUCK[kind])
    part = course(0.09)
    phase = phases(part, frequency * 0.9, frequency * 1.06)
    return (np.sin(phase) + 0.25 * np.sin(2 * phase)) * np.sin(np.pi * part)


def mixed(layers):
    """Of pairs of a start and samples."""
    total = np.zeros(max(int(start * RATE) + len(samples) for start, samples in layers))
    for start, samples in layers:
        total[int(start * RATE):][:len(samples)] += samples
    return total


def layer(kind, words, chance):
    if kind in STRUCK or kind == "chirp":
        return mixed([(i * float(words[0]), note(kind, pitch)) for i, pitch in enumerate(words[1:])])
    seconds, *slide = map(float, words)
    if kind == "ring":
        return partials(slide[0], [(m, 1 / m, seconds / 4 / m ** 0.5) for m in (1, 1.47, 2.09, 2.56, 3.39)]) / 2
    part = course(seconds)
    return {
        "noise": lambda: hiss(part, *slide, chance) * struck(part),
        "wind": lambda: hiss(part, *slide, chance) * swelling(part),
        "tone": lambda: np.sin(phases(part, *slide)) * struck(part),
        "buzz": lambda: harsh(phases(part, *slide)) * struck(part) ** 0.6,
        "wobble": lambda: np.sin(phases(part, *slide, 0.12)) * struck(part) ** 0.5,
        "growl": lambda: harsh(phases(part, *slide, 0.08)) * (1 + hiss(part, 40, 40, chance)) * swelling(part ** 0.5),
        "swell": lambda: np.sin(phases(part, *slide, 0.01)) * swelling(part),
    }[kind]()


def sound(name, text):
    chance = np.random.default_rng(zlib.crc32(name.encode()))
    layers = []
    for kind, *words in map(str.split, text.split(" + ")):
        marks = {word[0]: float(word[1:]) for word in words if word[0] in "@*"}
        samples = layer(kind, [word for word in words if word[0] not in "@*"], chance)
        layers.append((marks.get("@", 0), marks.get("*", 1) * samples))
    return mixed(layers)


if __name__ == "__main__":
    for place, (name, *words) in lines_of(sys.argv[1]):
        try:
            samples = sound(name, " ".join(words))
        except (KeyError, ValueError, IndexError, TypeError) as fault:
            sys.exit(f"{place}: {fault!r}")
        write(name, np.pad(levelled(samples, 0.22, 0.1), (0, RATE // 100)))  # or the encoder ends with a click
    print("read sounds/synthesise.py")
