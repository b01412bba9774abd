#!/usr/bin/env python3
"""Films movies/NAME.movie into files/NAME.mp4, for content/make. Its lines:

    seconds  LENGTH
    picture  FILE  FIRST_ZOOM  LAST_ZOOM     fills the screen; the camera moves from one zoom to the other
    overlay  FILE  START  TOP                fades in at that second, so many pixels below the top
    sound    FILE

The movie fades in from black and out again. Any other MP4 file can simply be put into files/.
"""

import subprocess
import sys
from pathlib import Path

RATE = 24
SIZE = "640x1136"


def film(source):
    lines = (line.split() for line in source.read_text().splitlines())
    shot = {words[0]: words[1:] for words in lines if words and not words[0].startswith("#")}
    seconds = float(shot["seconds"][0])
    picture, first, last = shot["picture"]
    overlay, start, top = shot["overlay"]
    frames = int(seconds * RATE)
    # The camera moves in whole pixels, so it looks at an enlarged picture.
    graph = (
        f"[0]scale=iw*4:-1,zoompan=z='{last}+({first}-{last})*pow(1-on/{frames},2)'"
        f":x='(iw-iw/zoom)/2':y='(ih-ih/zoom)*0.65':d={frames}:s={SIZE}:fps={RATE}[back];"
        f"[1]format=rgba,fade=in:st={start}:d=1.5:alpha=1[front];"
        f"[back][front]overlay=(W-w)/2:{top},fade=in:d=1,fade=out:st={seconds - 1}:d=1,format=yuv420p;"
        f"[2]afade=out:st={seconds - 2}:d=2"
    )
    movie = Path("files") / f"{source.stem}.mp4"
    subprocess.run(
        ["ffmpeg", "-v", "error", "-y", "-i", picture, "-loop", "1", "-framerate", str(RATE), "-i", overlay,
         "-i", shot["sound"][0], "-filter_complex", graph, "-t", str(seconds),
         "-c:v", "libx264", "-preset", "veryfast", "-crf", "28", "-threads", "1", "-c:a", "aac", "-b:a", "64k",
         "-map_metadata", "-1", "-bitexact", "-movflags", "+faststart", movie],
        check=True)
    for path in ("movies/film.py", picture, overlay, shot["sound"][0]):
        print("read", path)
    print("made", movie)


if __name__ == "__main__":
    film(Path(sys.argv[-1]))
