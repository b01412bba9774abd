#!/usr/bin/python3
"""Plays a tune of sounds/music with FluidSynth into files/NAME.ogg. content/make calls it.

    tempo 96                               beats a minute
    beats 4                                of a bar
    once                                   a jingle; all others loop
    section A
      chords  Am | F G | C7                one or more to a bar
      melody  E5:2 A5 B5 | C6:3 r | G5:4   pitch:beats, one beat unless said; r rests
    play A  flute:melody  harp:ripple@3*60  drums:march

A line that begins with "chords" or "melody" again goes on. Each "play" is the section once more, with its
voices: an instrument, the melody or a pattern of patterns.txt, then perhaps @octave (for the melody: how
many octaves up or down) and *loudness up to 127.
"""
import random
import re
import struct
import subprocess
import sys
import tempfile
from pathlib import Path

import numpy as np

from wave_files import RATE, key_of, levelled, lines_of, tone_of, write

SOUND_FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"
TICKS = 480  # of a beat
RINGING = 3  # seconds after the last note
INSTRUMENTS = dict(
    piano=0, celesta=8, glockenspiel=9, musicbox=10, vibraphone=11, marimba=12, xylophone=13, bells=14,
    organ=19, accordion=21, guitar=24, bass=32, violin=40, cello=42, contrabass=43, tremolo=44, pizzicato=45,
    harp=46, timpani=47, strings=48, slowstrings=49, choir=52, trumpet=56, trombone=57, tuba=58, horn=60,
    brass=61, oboe=68, bassoon=70, clarinet=71, piccolo=72, flute=73, recorder=74, panflute=75, ocarina=79,
    pad=89, kalimba=108)
DRUMS = dict(k=36, s=38, h=42, t=45, T=41, c=49, b=54, w=76, x=70, i=81)
CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 10), "m7": (0, 3, 10), "dim": (0, 3, 6), "sus": (0, 5, 7)}


def parts_of(word, pattern):
    match = re.fullmatch(pattern, word)
    if not match:
        raise ValueError(f"{word} cannot be read")
    return match.groups()


class Tune:
    def __init__(self, source):
        self.tempo, self.beats, self.loops, self.length = 100, 4, True, 0
        self.sections, self.notes = {}, []  # a note: start, beats, instrument, key, loudness
        self.patterns = {words[0]: words[1:] for _, words in lines_of("sounds/patterns.txt")}
        for place, words in lines_of(source):
            try:
                self.read(words[0], words[1:])
            except (KeyError, ValueError, IndexError, TypeError) as fault:
                sys.exit(f"{place}: {fault!r}")

    def read(self, word, rest):
        if word in ("tempo", "beats"):
            setattr(self, word, int(rest[0]))
        elif word == "once":
            self.loops = False
        elif word == "section":
            self.section = self.sections[rest[0]] = {"chords": [], "melody": []}
        elif word == "play":
            for voice in rest[1:]:
                self.play(self.sections[rest[0]], voice)
            self.length += self.beats * len(self.sections[rest[0]]["chords"])
        else:
            bars = [bar.split() for bar in " ".join(rest).split("|")]
            self.section[word] += bars if word == "chords" else [self.bar_of(bar) for bar in bars]

    def bar_of(self, words):
        notes = [(word.partition(":")[0], float(word.partition(":")[2] or 1)) for word in words]
        if abs(sum(beats for _, beats in notes) - self.beats) > 0.02:
            raise ValueError(f"the bar {' '.join(words)} has not {self.beats} beats")
        return notes

    def play(self, section, voice):
        instrument, what, octave, loud = parts_of(voice, r"(\w+):(\w+)(?:@(-?\d))?(?:\*(\d+))?")
        if instrument not in (*INSTRUMENTS, "drums"):
            raise ValueError(f"there is no instrument {instrument}")
        for number, chords in enumerate(section["chords"]):
            if what == "melody":
                notes, usual = self.sung(section["melody"][number], int(octave or 0)), 92
            else:
                notes, usual = self.accompanied(self.patterns[what], chords, int(octave or 3), instrument), 62
            for start, beats, key in notes:
                stress = 6 if start == 0 else 0 if start % 1 == 0 else -6
                self.notes.append((self.length + number * self.beats + start, beats, instrument, key,
                                   int(loud or usual) + stress))

    @staticmethod
    def sung(bar, octaves):
        start = 0
        for pitch, beats in bar:
            if pitch != "r":
                yield start, beats, key_of(pitch) + 12 * octaves
            start += beats

    def accompanied(self, steps, chords, octave, instrument):
        step = self.beats / len(steps)
        chord_at = [chords[i * len(chords) // len(steps)] for i in range(len(steps))]
        held = None
        for i, sign in enumerate(steps):
            if sign != "-":
                held = sign
            elif chord_at[i] == chord_at[i - 1]:
                continue
            count = 1
            while steps[i + count:i + count + 1] == ["-"] and chord_at[i + count] == chord_at[i]:
                count += 1
            for mark in held.strip("."):
                key = DRUMS[mark] if instrument == "drums" else self.chord_key(chord_at[i], int(mark) - 1, octave)
                yield i * step, count * step, key

    @staticmethod
    def chord_key(chord, tone, octave):
        root, kind = parts_of(chord, r"([A-G][#b]?)(.*)")
        low = (tone_of(root) + 4) % 12 - 4  # roots stay close to each other
        return 12 * (octave + 1 + tone // 3) + low + CHORDS[kind][tone % 3]

    def midi(self):
        names = sorted({note[2] for note in self.notes} - {"drums"})
        channels = {name: i + (i >= 9) for i, name in enumerate(names)} | {"drums": 9}
        events = [(0, b"\xff\x51\x03" + (60_000_000 // self.tempo).to_bytes(3, "big"))]
        for i, name in enumerate(names):
            channel, side = channels[name], 64 + (-1) ** i * (8 + 5 * (i % 4))
            events += [(0, bytes([0xC0 | channel, INSTRUMENTS[name]])), (0, bytes([0xB0 | channel, 10, side])),
                       (0, bytes([0xB0 | channel, 91, 70]))]
        hand = random.Random(1)  # no two notes are struck alike
        for start, beats, name, key, loud in self.notes:
            strength = min(127, loud + hand.randint(-4, 4))
            events += [(round(start * TICKS) + 1, bytes([0x90 | channels[name], key, strength])),
                       (round((start + beats) * TICKS) - 12, bytes([0x80 | channels[name], key, 0]))]
        events.append((round((self.length + RINGING * self.tempo / 60) * TICKS), b"\xff\x2f\x00"))
        track, now = b"", 0
        for tick, event in sorted(events, key=lambda event: event[0]):
            wait, now = tick - now, tick
            track += bytes([0x80 | wait >> 14 & 127, 0x80 | wait >> 7 & 127, wait & 127]) + event
        return struct.pack(">4sIHHH4sI", b"MThd", 6, 0, 1, TICKS, b"MTrk", len(track)) + track


def render(tune):
    with tempfile.TemporaryDirectory() as folder:
        notes, raw = Path(folder, "tune.mid"), Path(folder, "tune.raw")
        notes.write_bytes(tune.midi())
        subprocess.run(["fluidsynth", "-niq", "-C0", "-g0.4", f"-r{RATE}", "-Traw", "-Ofloat", "-F", raw,
                        "-o", "synth.dynamic-sample-loading=1", "-o", "synth.reverb.room-size=0.6",
                        SOUND_FONT, notes], check=True, stdout=subprocess.DEVNULL)
        samples = np.fromfile(raw, "<f4").reshape(-1, 2).astype(float)
    end = round(tune.length * 60 / tune.tempo * RATE)
    ringing = samples[end:end + RINGING * RATE]
    ringing = ringing * np.linspace(1, 0, len(ringing))[:, None]
    if not tune.loops:
        return np.concatenate((samples[:end], ringing))
    # What rings on after the end is heard at the start, so that the loop has no seam.
    samples[:len(ringing)] += ringing
    # Some instruments swing about another level than zero, which only takes room from the rest.
    spectrum = np.fft.rfft(samples[:end], axis=0)
    spectrum[:30 * end // RATE] = 0
    samples = np.fft.irfft(spectrum, end, axis=0)
    silent = np.abs(samples[:RATE // 50]).max(axis=1).argmin()
    return np.roll(samples, -silent, axis=0)  # it begins there, without a click


if __name__ == "__main__":
    tune = Tune(sys.argv[1])
    write(Path(sys.argv[1]).stem, levelled(render(tune), 0.13, 30 if tune.loops else 3), tune.loops)
    print("read sounds/compose.py\nread sounds/patterns.txt")
