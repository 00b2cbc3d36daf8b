"""Writes notes as a MIDI file."""

import struct

TICKS = 960  # in a beat


def _number(value):
    """A number in as many bytes of seven bits as it needs."""
    encoded = [value & 0x7F]
    while value := value >> 7:
        encoded.insert(0, value & 0x7F | 0x80)
    return bytes(encoded)


def write(path, score, times=1):
    """The score, played that many times without a pause."""
    events = [(0, 0, b"\xff\x51\x03" + struct.pack(">I", round(60e6 / score.tempo))[1:])]
    free = [channel for channel in range(16) if channel != 9]
    for part in score.parts.values():
        channel = 9 if part.is_drums else free.pop(0)
        events.append((0, 0, bytes([0xC0 | channel, part.program])))
        events.append((0, 0, bytes([0xB0 | channel, 7, round(88 * 10 ** (-part.excess / 40))])))
        events.append((0, 0, bytes([0xB0 | channel, 10, max(0, min(127, 64 + part.place * 63 // 100))])))
        for note in score.notes:
            if note.part is not part:
                continue
            velocity = min(127, round(note.loudness * 1.27))
            for time in range(times):
                start, end = (round((beat + time * score.length) * TICKS) for beat in (note.start, note.end))
                events.append((start, 2, bytes([0x90 | channel, note.pitch, velocity])))
                events.append((end, 1, bytes([0x80 | channel, note.pitch, 0])))
    events.sort(key=lambda event: event[:2])

    track, now = b"", 0
    for tick, _, message in events:
        track += _number(tick - now) + message
        now = tick
    track += _number(TICKS * 4) + b"\xff\x2f\x00"
    with open(path, "wb") as file:
        file.write(b"MThd" + struct.pack(">IHHH", 6, 0, 1, TICKS) + b"MTrk" + struct.pack(">I", len(track)) + track)
