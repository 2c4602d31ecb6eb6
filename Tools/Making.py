"""What the scripts of this folder share."""
import pathlib
import struct
import sys
import zlib

ROOT = pathlib.Path(__file__).resolve().parent.parent


def is_wanted(name):
    """Whether it was named on the command line; without names, all are."""
    return len(sys.argv) == 1 or name in sys.argv[1:]


def write_png(path, size, pixel):
    """A square picture. `pixel(column, row)`, from the top left, gives red, green, blue and perhaps opacity, 0 to 255."""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    head = struct.pack(">IIBBBBB", size, size, 8, 6 if len(pixel(0, 0)) == 4 else 2, 0, 0, 0)
    rows = b"".join(b"\0" + b"".join(bytes(pixel(column, row)) for column in range(size)) for row in range(size))
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))
