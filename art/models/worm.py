"""Writes worm.glb: a small skin on three bones, to try skins with. `python3 worm.py`

Nothing in the room has a skin, for only plain meshes can be tapped.
"""
import json, math, os, struct, zlib

RINGS, SIDES, HEIGHT, BONES = 13, 12, 2.4, 3
STRIPES = [(255, 143, 56), (255, 203, 61), (92, 198, 83), (79, 180, 247)]


def png(colours):
    """One row, a pixel for each colour."""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    row = b"\0" + bytes(part for colour in colours for part in colour)
    size = struct.pack(">IIBBBBB", len(colours), 1, 8, 2, 0, 0, 0)
    return b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", size) + chunk(b"IDAT", zlib.compress(row)) + chunk(b"IEND", b"")


def body():
    places, uv, joints, weights, triangles = [], [], [], [], []
    for ring in range(RINGS):
        share = ring / (RINGS - 1)
        end = min(share, 1 - share) * 6
        radius = 0.36 * (math.sqrt(1 - (1 - end) ** 2) if end < 1 else 1) * (1 + 0.08 * math.cos(ring * math.pi))
        bone = share * (BONES - 1)
        low = min(int(bone), BONES - 2)
        for side in range(SIDES):
            turn = side / SIDES * math.tau
            places.append((radius * math.cos(turn), share * HEIGHT, radius * math.sin(turn)))
            uv.append(((ring // 2 % len(STRIPES) + 0.5) / len(STRIPES), 0.5))
            joints.append((low, low + 1, 0, 0))
            weights.append((1 - (bone - low), bone - low, 0, 0))
            if ring:
                a, b = ring * SIDES + side, ring * SIDES + (side + 1) % SIDES
                triangles += [(a, b, b - SIDES), (a, b - SIDES, a - SIDES)]
    return places, uv, joints, weights, triangles


def main():
    data, views, accessors = bytearray(), [], []

    def add(rows, kind, code, target=None):
        while len(data) % 4:
            data.append(0)
        flat = [n for row in rows for n in (row if isinstance(row, tuple) else (row,))]
        packed = struct.pack(f"<{len(flat)}{code}", *flat)
        views.append({"buffer": 0, "byteOffset": len(data), "byteLength": len(packed)} | ({"target": target} if target else {}))
        data.extend(packed)
        count = len(flat) // {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}[kind]
        made = {"bufferView": len(views) - 1, "componentType": {"f": 5126, "H": 5123, "B": 5121}[code], "count": count, "type": kind}
        if kind in ("VEC3", "SCALAR") and code == "f":
            width = len(flat) // count
            made |= {"min": [min(flat[i::width]) for i in range(width)], "max": [max(flat[i::width]) for i in range(width)]}
        accessors.append(made)
        return len(accessors) - 1

    places, uv, joints, weights, triangles = body()
    step = HEIGHT / (BONES - 1)
    shape = {"POSITION": add(places, "VEC3", "f", 34962), "TEXCOORD_0": add(uv, "VEC2", "f", 34962),
             "JOINTS_0": add(joints, "VEC4", "B", 34962), "WEIGHTS_0": add(weights, "VEC4", "f", 34962)}
    indices = add([i for triangle in triangles for i in triangle], "SCALAR", "H", 34963)
    poses = add([(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -i * step, 0, 1) for i in range(BONES)], "MAT4", "f")

    times = add([i / 4 for i in range(9)], "SCALAR", "f")
    samplers, channels = [], []
    for bone in range(BONES):
        turns = [math.radians(24) * math.sin(i / 8 * math.tau - bone * 0.9) for i in range(9)]
        samplers.append({"input": times, "interpolation": "LINEAR",
                         "output": add([(0.0, 0.0, math.sin(t / 2), math.cos(t / 2)) for t in turns], "VEC4", "f")})
        channels.append({"sampler": bone, "target": {"node": bone + 2, "path": "rotation"}})

    while len(data) % 4:
        data.append(0)
    image = png(STRIPES)
    views.append({"buffer": 0, "byteOffset": len(data), "byteLength": len(image)})
    data.extend(image + b"\0" * (-len(image) % 4))

    file = {
        "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}],
        "nodes": [{"name": "worm", "children": [1, 2]}, {"name": "skin", "mesh": 0, "skin": 0}]
        + [{"name": f"bone{i}"} | ({"children": [i + 3]} if i < BONES - 1 else {}) | ({"translation": [0, step, 0]} if i else {}) for i in range(BONES)],
        "meshes": [{"name": "worm", "primitives": [{"attributes": shape, "indices": indices, "material": 0}]}],
        "skins": [{"joints": [2 + i for i in range(BONES)], "skeleton": 2, "inverseBindMatrices": poses}],
        "materials": [{"name": "stripes", "emissiveFactor": [1, 1, 1], "emissiveTexture": {"index": 0}, "pbrMetallicRoughness": {"baseColorFactor": [0, 0, 0, 1]}}],
        "textures": [{"source": 0}], "images": [{"name": "stripes", "bufferView": len(views) - 1, "mimeType": "image/png"}],
        "animations": [{"name": "worm|wave", "samplers": samplers, "channels": channels}],
        "accessors": accessors, "bufferViews": views, "buffers": [{"byteLength": len(data)}],
    }
    text = json.dumps(file, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "worm.glb"), "wb") as out:
        out.write(struct.pack("<4sII", b"glTF", 2, 12 + 8 + len(text) + 8 + len(data)))
        out.write(struct.pack("<I4s", len(text), b"JSON") + text)
        out.write(struct.pack("<I4s", len(data), b"BIN\0") + data)


main()
