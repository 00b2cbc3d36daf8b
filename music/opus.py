"""Changes how an Opus file is played. The sound itself is not encoded once more."""

import struct

CHECKSUM, HEAD = 22, 28  # places in the first page


def checksum(page):
    value = 0
    for byte in page:
        value ^= byte << 24
        for _ in range(8):
            value = (value << 1 ^ (0x04C11DB7 if value >> 31 else 0)) & 0xFFFFFFFF
    return value


def change_head(path, kind, place, change):
    file = path.read_bytes()
    page = bytearray(file[:HEAD + file[HEAD - 1]])
    struct.pack_into(kind, page, HEAD + place, change(*struct.unpack_from(kind, page, HEAD + place)))
    struct.pack_into("<I", page, CHECKSUM, 0)
    struct.pack_into("<I", page, CHECKSUM, checksum(page))
    path.write_bytes(page + file[len(page):])


def skip(path, samples):
    """Begins later. What is left out is decoded all the same: the sound has a past."""
    change_head(path, "<H", 10, lambda skipped: skipped + samples)


def change_gain(path, decibels):
    change_head(path, "<h", 16, lambda gain: gain + round(decibels * 256))
