#!/usr/bin/env python3
"""Draws the film that every start of the program begins with: assets/videos/intro.mp4.

The sun rises, the rabbit hops to its place, the name of the school appears. The first picture stands in the window
until the film is read: assets/pictures/intro.png. The last one is what the sign-in screen shows
(assets/layouts/SignInLand.xml), so that screen seems to grow out of the film. Change both together.

Needs rsvg-convert and ffmpeg (Debian: librsvg2-bin, ffmpeg).
"""
import math
import os
import re
import shutil
import subprocess
import tempfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ART = Path(__file__).resolve().parent
ASSETS = ART.parent / "assets"
WIDTH, HEIGHT, FPS, SECONDS = 1280, 800, 30, 5.6
CANVAS = 1920, 1200
RABBIT_X, RABBIT_FEET = 530, 994.5   # where the sign-in screen has them
TITLE = 530, 310, 0.85


def drawing(name):
    """The inside of a drawing. Its ids get its name, so that several fit into one picture."""
    text = (ART / "kit" / f"{name}.svg").read_text()
    text = text[text.index(">", text.index("<svg")) + 1:text.rindex("</svg>")]
    text = re.sub(r'\bid="([^"]+)"', rf'id="{name}-\1"', text)
    return re.sub(r'(url\(|href=")#', rf"\1#{name}-", text)


def share(time, begin, end):
    return min(1, max(0, (time - begin) / (end - begin)))


def ease_out(t):
    return 1 - (1 - t) ** 3


def overshoot(t):
    return 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2


LAND, HERO, NAME = drawing("start"), drawing("mascot-hello"), drawing("title")


def land(time):
    sun = 520 * (1 - ease_out(share(time, 0, 1.7)))
    moved = re.sub(r'(<circle cx="530" cy="640")', rf'\1 transform="translate(0 {sun:.1f})"', LAND)
    return f'<g transform="translate(0 60)">{moved}</g>'


def rabbit(time):
    way = share(time, 0.7, 2.2)
    x = RABBIT_X - 700 * (1 - way)
    height = 130 * abs(math.sin(way * 3 * math.pi))
    arm = 9 * math.sin(max(0, time - 2.6) * 7) * (1 - share(time, 4.4, 4.8))
    hero = HERO.replace(
        '<g id="mascot-hello-arm-up-left">',
        f'<g id="mascot-hello-arm-up-left" transform="rotate({arm:.2f} 236 508)">',
    )
    # the shadow stays on the ground
    hero = hero.replace('<g id="mascot-hello-figure">', f'<g transform="translate(0 {-height:.1f})"><g>') + "</g>"
    return f'<g transform="translate({x:.1f} {RABBIT_FEET}) scale(0.7) translate(-300 -700)">{hero}</g>'


def title(time):
    scale = TITLE[2] * overshoot(share(time, 2.2, 2.7))
    if time < 2.2 or scale <= 0:
        return ""
    return f'<g transform="translate({TITLE[0]} {TITLE[1]}) scale({scale:.4f}) translate(-520 -184)">{NAME}</g>'


def draw(folder, number):
    time = number / FPS
    svg = f"""<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"
        width="{WIDTH}" height="{HEIGHT}" viewBox="0 0 {CANVAS[0]} {CANVAS[1]}">
        {land(time)}{rabbit(time)}{title(time)}</svg>"""
    subprocess.run(["rsvg-convert", "-o", f"{folder}/{number:04}.png"], input=svg.encode(), check=True)


def main():
    frames = round(SECONDS * FPS)
    sounds = ASSETS / "sounds"
    with tempfile.TemporaryDirectory() as folder:
        with ThreadPoolExecutor(max(1, (os.cpu_count() or 2) // 2)) as workers:
            list(workers.map(lambda number: draw(folder, number), range(frames)))
        shutil.copy(f"{folder}/0000.png", ASSETS / "pictures" / "intro.png")
        subprocess.run([
            "ffmpeg", "-v", "error", "-y", "-framerate", str(FPS), "-i", f"{folder}/%04d.png",
            "-i", sounds / "music" / "MainMenu_1.ogg",
            "-i", sounds / "effects" / "General_10_2_1.ogg",
            "-filter_complex",
            f"[1:a]atrim=0:{SECONDS},afade=out:st={SECONDS - 1.2}:d=1.2[music];"
            "[2:a]adelay=2200:all=1[chime];[music][chime]amix=duration=first:normalize=0[sound]",
            "-map", "0:v", "-map", "[sound]", "-c:v", "libx264", "-preset", "veryslow", "-crf", "20",
            "-pix_fmt", "yuv420p", "-vf", "scale=out_color_matrix=bt601:out_range=tv",
            "-color_range", "tv", "-colorspace", "smpte170m",
            "-c:a", "aac", "-b:a", "128k", "-movflags", "+faststart",
            ASSETS / "videos" / "intro.mp4",
        ], check=True)


if __name__ == "__main__":
    main()
