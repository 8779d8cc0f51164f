#!/usr/bin/env python3
"""Draws the pages that greet a family at its first visit: sample/tutorials/*.jpg. Their titles stand in
sample/tutorials.json.

Needs rsvg-convert and ImageMagick (Debian: librsvg2-bin, imagemagick).
"""
import base64
import csv
import subprocess
from pathlib import Path

from intro import drawing

ROOT = Path(__file__).resolve().parent.parent
PAGES = ROOT / "sample" / "tutorials"
WIDTH, HEIGHT = 1216, 684

with open(ROOT / "sample/pictures.csv", encoding="utf-8", newline="") as table:
    FILES = {row["word"]: f"sample/pictures/{row['picture']}.png" for row in csv.DictReader(table)}


def kit(name, x, y, width, box):
    """A drawing by its middle. Its box is the viewBox of its file."""
    left, top, wide, high = box
    scale = width / wide
    return f'<g transform="translate({x} {y}) scale({scale}) translate({-left - wide / 2} {-top - high / 2})">' \
        f"{drawing(name)}</g>"


def picture(name, x, y, size):
    """A word's picture, or a subject's, by its middle."""
    file = ROOT / FILES.get(name, f"assets/pictures/subjects/{name}.png")
    data = base64.b64encode(file.read_bytes()).decode()
    return f'<image x="{x - size / 2}" y="{y - size / 2}" width="{size}" height="{size}" ' \
        f'xlink:href="data:image/png;base64,{data}"/>'


def rabbit(pose, x, y, width):
    boxes = {"hello": (60, 0, 480, 730), "point": (90, 0, 470, 730), "cheer": (50, -40, 500, 770)}
    return kit(f"mascot-{pose}", x, y, width, boxes[pose])


def land(name, scale=WIDTH / 1920, x=0, y=0):
    return f'<g transform="translate({x} {y}) scale({scale})">{drawing(name)}</g>'


def stop(look, subject, x, y, size=150):
    return kit(f"stop-{look}", x, y, size, (0, 0, 208, 208)) + picture(subject, x, y - size * 0.045, size * 0.5)


def tile(x, y, width, height, *inside):
    """A thick white card by its middle."""
    left, top = x - width / 2, y - height / 2
    card = f'x="{left}" width="{width}" height="{height}" rx="32"'
    return f'<rect {card} y="{top + 20}" fill="#35265E" opacity="0.14"/>' \
        f'<rect {card} y="{top + 11}" fill="#C8BCEA"/><rect {card} y="{top}" fill="#fff"/>{"".join(inside)}'


def week():
    """The road of a week: six stops, the rabbit at the first."""
    subjects = ["Environment", "ArtToEnviroment", "Sensory", "ArtToSensory", "SpeechDevelopment", "Story"]
    places = [(330, 690), (585, 350), (850, 690), (1105, 350), (1365, 690), (1610, 350)]
    scale = WIDTH / 1920
    stops = [
        stop("open" if number else "next", subject, x * scale, y * scale, 168)
        for number, (subject, (x, y)) in enumerate(zip(subjects, places))
    ]
    light = kit("glow", 330 * scale, 690 * scale, 330, (0, 0, 420, 420))
    return land("week-1-meadow") + land("road-1") + light + "".join(stops) + rabbit("point", 92, 452, 122)


def lesson():
    """A video and five games."""
    xs, ys = (238, 608, 978), (190, 494)
    games = ["кошка", "мяч", "яблоко", "машина", "цыплёнок"]
    places = [(x, y) for y in ys for x in xs]
    film = tile(
        *places[0], 330, 250,
        f'<svg x="{xs[0] - 149}" y="{ys[0] - 109}" width="298" height="218" viewBox="500 100 1100 805" '
        f'preserveAspectRatio="xMidYMid slice">{drawing("week-1-meadow")}</svg>',
        rabbit("hello", 128, 236, 84), kit("round-blue", *places[0], 128, (0, 0, 128, 148)),
        kit("icon-play", places[0][0], places[0][1] - 10, 72, (0, 0, 72, 72)),
    )
    cards = [tile(x, y, 330, 250, picture(word, x, y, 190)) for word, (x, y) in zip(games, places[1:])]
    return f'<rect width="{WIDTH}" height="{HEIGHT}" fill="#DDD0FF"/>{film}{"".join(cards)}'


def task():
    """The rabbit asks for the cat, and there it is."""
    words = '<path d="M470 70h196a56 56 0 0 1 56 56v116a56 56 0 0 1-56 56h-140l-74 50 18-50a56 56 0 0 1-56-56V126' \
        'a56 56 0 0 1 56-56z" fill="#fff"/>'
    return "".join([
        land("game-table"), rabbit("hello", 226, 400, 330), words, picture("кошка", 524, 184, 150),
        kit("badge-sound", 646, 184, 84, (0, 0, 72, 72)),
        tile(1000, 190, 270, 250, picture("мяч", 1000, 190, 180)),
        tile(1000, 494, 270, 250, picture("кошка", 1000, 494, 200)),
        kit("badge-done", 1128, 378, 92, (0, 0, 72, 72)),
    ])


def tickets():
    """What a game is won for."""
    places = [(190, 210, -14), (330, 420, 10), (150, 560, -6), (1010, 180, 12), (900, 420, -10), (1070, 560, 8)]
    flying = "".join(
        f'<g transform="rotate({lean} {x} {y})">{kit("ticket", x, y, 176, (0, 0, 128, 112))}</g>'
        for x, y, lean in places
    )
    light = kit("glow", WIDTH / 2, 350, 900, (0, 0, 420, 420))
    return land("win-rays") + light + flying + rabbit("cheer", WIDTH / 2, 350, 390)


def walk():
    """A lesson is done, the day is long."""
    return "".join([
        land("start"), rabbit("hello", 336, 420, 290), picture("воздушный змей", 640, 180, 230),
        picture("велосипед", 700, 500, 250), picture("мяч", 940, 540, 150), picture("дерево", 1080, 350, 330),
    ])


def draw(name, inside):
    svg = f"""<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"
        width="{WIDTH}" height="{HEIGHT}">{inside}</svg>"""
    png = subprocess.run(["rsvg-convert"], input=svg.encode(), capture_output=True, check=True).stdout
    subprocess.run(["convert", "png:-", "-quality", "90", PAGES / f"{name}.jpg"], input=png, check=True)


if __name__ == "__main__":
    PAGES.mkdir(exist_ok=True)
    for page in (week, lesson, task, tickets, walk):
        draw(page.__name__, page())
