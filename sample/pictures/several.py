"""Draws the pictures to count: python3 sample/pictures/several.py. Needs Debian's python3-pil."""
import csv
from pathlib import Path

from PIL import Image

HERE = Path(__file__).resolve().parent
ROWS = ["1", "2", "12", "22", "212", "33", "232", "323", "333", "343"]  # seen at a glance, as on dice
SIZE = 256


def several(thing, rows):
    """Up to four are of one size, or a child would go by the size."""
    cell = min(118, SIZE // max(len(rows), *map(int, rows)))
    picture, small = Image.new("RGBA", (SIZE, SIZE)), thing.resize((cell - 6, cell - 6), Image.LANCZOS)
    for row, count in enumerate(map(int, rows)):
        for place in range(count):
            x, y = SIZE / 2 + (place - count / 2) * cell, SIZE / 2 + (row - len(rows) / 2) * cell
            picture.alpha_composite(small, (int(x) + 3, int(y) + 3))
    return picture.quantize(200, method=Image.Quantize.FASTOCTREE)


with open(HERE.parent / "pictures.csv", encoding="utf-8", newline="") as table:
    names = {row["word"]: row["picture"] for row in csv.DictReader(table)}
for line in (HERE.parent / "counting.txt").read_text(encoding="utf-8").splitlines():
    if line[0] != "#":
        name = names[line.split(",")[0]]
        for number, rows in enumerate(ROWS, 1):
            picture = several(Image.open(HERE / f"{name}.png").convert("RGBA"), rows)
            picture.save(HERE / f"several/{name}-{number}.png", optimize=True)
