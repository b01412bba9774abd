"""What the makers of music and of effects share: pitches, loudness, and the way into Ogg Vorbis."""
import subprocess
import sys
from pathlib import Path

import numpy as np

RATE = 32000
MOST_PEAK = 0.89


def key_of(pitch):
    """The MIDI key of "A4", "F#3" or "Bb2"."""
    return 12 * (int(pitch[-1]) + 1) + tone_of(pitch[:-1])


def tone_of(name):
    return "C.D.EF.G.A.B".index(name[0]) + name[1:].count("#") - name[1:].count("b")


def lines_of(source):
    """The words of every line that is no comment, with the place to name in a complaint."""
    for number, line in enumerate(Path(source).read_text().splitlines(), 1):
        if line.strip() and not line.lstrip().startswith("#"):
            yield f"{source}:{number}", line.split()


def as_heard(samples):
    """As a phone plays it and the ear takes it: hardly any bass, and most of what lies above 2000 Hz."""
    size = 1 << len(samples).bit_length()
    pitch = np.fft.rfftfreq(size, 1 / RATE)[:, None]
    gain = pitch / np.hypot(pitch, 250) * (1 + 0.6 * pitch / np.hypot(pitch, 1500))
    return np.fft.irfft(np.fft.rfft(samples, size, axis=0) * gain, axis=0)[:len(samples)]


def loudness(samples, seconds):
    """The root mean square of the loudest stretch of that length."""
    power = np.square(as_heard(samples.reshape(len(samples), -1))).mean(axis=1)
    width = int(seconds * RATE)
    sums = np.cumsum(np.concatenate(([0], power, np.zeros(width))))
    return float(np.sqrt((sums[width:] - sums[:-width]).max() / width))


def levelled(samples, wanted, seconds):
    """As loud as wanted; peaks that would clip are bent."""
    for _ in range(3):
        samples = MOST_PEAK * np.tanh(samples * wanted / loudness(samples, seconds) / MOST_PEAK)
    return samples * min(1, 0.8 / np.abs(samples).max())


def write(name, samples, loops=False):
    """Encodes it, and measures what players will hear: nothing clips, and a loop has no click."""
    channels = samples.size // len(samples)
    file = f"files/{name}.ogg"
    subprocess.run(["oggenc", "-Q", "-r", f"-C{channels}", f"-R{RATE}", "-q1", "-s1", "-o", file, "-"],
                   input=(samples * 32767).astype("<i2").tobytes(), check=True)
    raw = subprocess.run(["oggdec", "-Q", "-R", "-o", "-", file], capture_output=True, check=True).stdout
    heard = np.frombuffer(raw, "<i2").reshape(-1, channels) / 32768
    if np.abs(heard).max() > 0.99:
        sys.exit(f"{file} clips")
    if loops and np.abs(heard[0] - heard[-1]).max() > np.percentile(np.abs(np.diff(heard, axis=0)), 99.5):
        sys.exit(f"{file} clicks where it loops")
    print("made", file)
    print("read sounds/wave_files.py")
