#!/usr/bin/env python3
"""Writes the sample game's sounds into content/files. Run it after a change:

    python3 content/sounds/compose.py

A sound is a list of notes (start and length in beats, pitch as in "A4", instrument, loudness). What
rings on after the end of a loop is heard at its start, so that loops have no seam.
"""
import array
import math
import pathlib
import random
import wave

# Overtones as (multiple of the pitch, loudness, seconds until a third is left), and the seconds of
# the attack. An instrument that holds its notes has no decay: it ends with the note, softly.
INSTRUMENTS = {
    "harp": ([(1, 1, 0.45), (2, 0.45, 0.3), (3, 0.2, 0.2), (4, 0.1, 0.12)], 0.004),
    "pluck": ([(1, 1, 0.14), (2, 0.4, 0.08), (3, 0.15, 0.05)], 0.003),
    "bell": ([(1, 1, 0.12), (2.76, 0.3, 0.05), (5.4, 0.12, 0.02)], 0.002),
    "wood": ([(1, 1, 0.07), (3.9, 0.25, 0.02)], 0.002),
    "bass": ([(1, 1, 1.2), (2, 0.35, 0.6)], 0.01),
    "flute": ([(1, 1, None), (2, 0.22, None), (3, 0.06, None)], 0.06),
    "strings": ([(0.996, 0.6, None), (1.004, 0.6, None), (2, 0.25, None), (3, 0.1, None)], 0.35),
}


def frequency(pitch):
    steps = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}
    return 440 * 2 ** ((steps[pitch[0]] + pitch.count("#")) / 12 + int(pitch[-1]) - 4)


def ring(note, rate, beat):
    """The samples of one note."""
    _, length, pitch, instrument, loudness = note
    overtones, attack = INSTRUMENTS[instrument]
    held = length * beat
    holds = overtones[0][2] is None
    release = max(attack, 0.12) if holds else 0
    count = int(rate * (held + release if holds else 5 * max(decay for _, _, decay in overtones)))
    samples = [0.0] * count
    for multiple, level, decay in overtones:
        turn = 2 * math.pi * frequency(pitch) * multiple / rate
        if turn > 0.9 * math.pi:  # too high for this rate
            continue
        phase = random.random() if holds else 0
        fade = 1 if holds else math.exp(-1 / (decay * rate))
        level *= loudness
        for i in range(count):
            vibrato = 0.25 * math.sin(32 * i / rate) if instrument == "flute" else 0
            samples[i] += level * math.sin(turn * i + vibrato + phase)
            level *= fade
    for i in range(count):
        seconds = i / rate
        shape = min(1, seconds / attack)
        if holds:
            shape *= min(1, (held + release - seconds) / release)
        samples[i] *= shape * min(1, (count - i) / (0.005 * rate))
    return samples


def in_hall(samples, rate):
    """A second round in a hall still hears the first one."""
    wet = [0.0] * len(samples)
    for delay, gain in ((0.0297, 0.74), (0.0371, 0.71), (0.0411, 0.69), (0.0437, 0.67)):
        line = [0.0] * int(delay * rate)
        for i, sample in enumerate(samples + samples):
            echo = line[i % len(line)]
            line[i % len(line)] = sample + gain * echo
            if i >= len(samples):
                wet[i - len(samples)] += echo
    return [dry + 0.09 * echo for dry, echo in zip(samples, wet)]


def write(name, notes, rate, beat, peak, beats=None):
    """With a number of beats, a loop."""
    random.seed(name)
    rung = [(round(note[0] * beat * rate), ring(note, rate, beat)) for note in notes]
    count = round(beats * beat * rate) if beats else max(start + len(r) for start, r in rung)
    samples = [0.0] * count
    for start, ringing in rung:
        for i, sample in enumerate(ringing):
            samples[(start + i) % count] += sample
    if beats:
        samples = in_hall(samples, rate)
    scale = peak * 32767 / max(map(abs, samples))
    file = pathlib.Path(__file__).parent.parent / "files" / (name + ".wav")
    with wave.open(str(file), "wb") as output:
        output.setparams((1, 2, rate, 0, "NONE", ""))
        output.writeframes(array.array("h", [round(s * scale) for s in samples]).tobytes())


def title():
    chords = [
        ("A2", "E3 A3 C4"), ("F2", "F3 A3 C4"), ("C3", "E3 G3 C4"), ("G2", "D3 G3 B3"),
        ("A2", "E3 A3 C4"), ("F2", "F3 A3 C4"), ("D3", "F3 A3 D4"), ("E2", "E3 G#3 B3"),
    ]
    tune = [
        "E5 2, A5 1, B5 1", "C6 2, A5 2", "G5 2, E5 1, G5 1", "D5 3, B4 1",
        "E5 2, A5 1, B5 1", "C6 1.5, D6 0.5, C6 1, A5 1", "F5 2, A5 1, F5 1", "G#5 2, B5 1, G#5 1",
    ]
    notes = []
    for bar, ((root, triad), line) in enumerate(zip(chords, tune)):
        start = 4 * bar
        low, middle, high = triad.split()
        up = [p[:-1] + str(int(p[-1]) + 1) for p in (low, middle, high)]
        for i, pitch in enumerate((low, middle, high, up[0], up[1], up[0], high, middle)):
            notes.append((start + i / 2, 0.5, pitch, "harp", 0.30 if i else 0.38))
        notes += [(start, 3, root, "bass", 0.42), (start + 3, 1, root, "bass", 0.25)]
        notes += [(start, 4, pitch, "strings", 0.10) for pitch in (low, middle, high)]
        for note in line.split(", "):
            pitch, length = note.split()
            notes.append((start, float(length), pitch, "flute", 0.26))
            start += float(length)
    return notes


if __name__ == "__main__":
    write("bgm_title", title(), 11025, 60 / 92, 0.9, beats=32)
    write("button_on", [(0, 1, "E6", "bell", 0.7), (1, 1, "A6", "bell", 1)], 22050, 0.05, 0.7)
    write("button_home", [(0, 1, "C5", "pluck", 0.7), (1, 1, "G5", "pluck", 0.8),
                          (2, 1, "E6", "bell", 1)], 22050, 0.06, 0.7)
    write("cancel", [(0, 1, "A5", "wood", 1), (1, 1, "E5", "wood", 0.9)], 22050, 0.07, 0.7)
