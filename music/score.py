"""Reads scores: music written down as text, in the way that README.md describes."""

import random
import re
from dataclasses import dataclass

STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}

# The program of each, and by how many decibels it is louder than others at the same stroke
INSTRUMENTS = {
    "piano": (0, -2), "electric piano": (4, 4), "celesta": (8, 2), "glockenspiel": (9, 2), "music box": (10, 2),
    "vibraphone": (11, -3), "marimba": (12, 2), "xylophone": (13, -7), "accordion": (21, 0), "harmonica": (22, 3),
    "guitar": (24, -1), "steel guitar": (25, 0), "jazz guitar": (26, 6), "muted guitar": (28, -7),
    "double bass": (32, 3), "bass guitar": (33, 3), "fretless bass": (35, 4), "cello": (42, -3),
    "tremolo strings": (44, 2), "pizzicato": (45, 2), "harp": (46, -2), "timpani": (47, -1), "strings": (49, 2),
    "choir": (52, 1), "trumpet": (56, 2), "trombone": (57, 3), "tuba": (58, 2), "muted trumpet": (59, 4),
    "horn": (60, 2), "brass": (61, 3), "alto saxophone": (65, 4), "oboe": (68, 2), "bassoon": (70, 2),
    "clarinet": (71, 6), "piccolo": (72, 4), "flute": (73, 4), "recorder": (74, 4), "pan flute": (75, 2),
    "whistle": (78, 9), "ocarina": (79, 3), "soft pad": (89, -7), "banjo": (105, -1), "kalimba": (108, -4),
    "fiddle": (110, -2), "tinkle bell": (112, -2), "steel drums": (114, -1), "woodblock": (115, -7),
    "taiko": (116, 3), "melodic tom": (117, -1), "reverse cymbal": (119, -7), "birds": (123, 5),
    "applause": (126, -4), "organ": (17, 4), "overdriven guitar": (29, 4), "distorted guitar": (30, 6),
    "synth bass": (38, 3), "square lead": (80, 3), "saw lead": (81, 1), "koto": (107, -1),
}
DRUM_KITS = {"drums": (0, -3), "brushes": (40, -2)}
DRUMS = {
    "k": 36, "r": 37, "s": 38, "c": 39, "h": 42, "o": 46, "p": 44, "y": 49, "x": 41, "f": 45,  # the drum set
    "t": 54, "e": 56, "b": 60, "d": 61, "q": 62, "g": 63, "l": 64, "a": 69, "m": 70, "u": 73, "U": 74, "n": 75,
    "w": 76, "v": 77, "j": 80, "i": 81, "z": 82, "J": 83,
}
CHORDS = {
    "": (0, 4, 7), "m": (0, 3, 7), "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10),
    "maj7": (0, 4, 7, 11), "9": (0, 4, 7, 10, 14), "add9": (0, 4, 7, 14), "sus2": (0, 2, 7), "sus4": (0, 5, 7),
    "7sus4": (0, 5, 7, 10), "dim": (0, 3, 6), "dim7": (0, 3, 6, 9), "m7b5": (0, 3, 6, 10), "aug": (0, 4, 8),
    "5": (0, 7),
}


class ScoreError(Exception):
    pass


@dataclass
class Part:
    name: str
    program: int
    excess: int  # in decibels
    is_drums: bool
    loudness: int
    place: int = 0  # from -100, left, to 100
    lowest: int = 48
    length: float = 0.95  # the share of a note's time that it sounds


@dataclass
class Note:
    part: Part
    start: float  # in beats
    end: float
    pitch: int
    loudness: int


def pitch_class(name):
    return (STEPS[name[0].lower()] + name.count("#") - name[1:].count("b")) % 12


class Chord:
    def __init__(self, text):
        match = re.fullmatch(r"([A-G][#b]?)([^/]*)(?:/([A-G][#b]?))?", text)
        if not match or match[2] not in CHORDS:
            raise ScoreError(f"no such chord: {text}")
        root = pitch_class(match[1])
        self.tones = [(root + step) % 12 for step in CHORDS[match[2]]]
        self.bass = pitch_class(match[3]) if match[3] else root

    def degree(self, number, lowest):
        """1 is the bass, 3, 5 and 7 the chord's tones over it; 8, 10 and 12 the same an octave higher."""
        octave, step = divmod(number - 1, 7)
        if step % 2:
            raise ScoreError(f"no such tone of a chord: {number}")
        tone = self.tones[min(step // 2, len(self.tones) - 1)] if step else self.bass
        return lowest + (self.bass - lowest) % 12 + (tone - self.bass) % 12 + 12 * octave

    def voicing(self, lowest, previous):
        """The chord's tones close together, each as near as can be to where it comes from."""
        choices = []
        for tone in self.tones:
            pitches = sorted(lowest + (tone - lowest) % 12 + (other - tone) % 12 for other in self.tones)
            for octave in (0, 12):
                choice = [pitch + octave for pitch in pitches]
                if choice[0] < lowest + 12:
                    choices.append(choice)

        def cost(choice):
            way = sum(min(abs(pitch - old) for old in previous) for pitch in choice) + abs(choice[-1] - previous[-1])
            # Two notes side by side sound muddy.
            return way + 30 * sum(high - low == 1 for low, high in zip(choice, choice[1:]))

        previous = previous or [lowest, lowest + 7]
        return min(choices, key=lambda choice: (cost(choice), choice[0]))


class Score:
    def __init__(self, text):
        self.title, self.tempo, self.beats, self.swing = "", 100, 4, 0.0
        self.parts, self.sections, self.order = {}, {}, []
        self._read(text)
        self.notes = []
        self.length = 0.0  # in beats
        self._voicings = {}
        for name in self.order:
            self._play(self.sections[name])
        self._humanise()

    def _read(self, text):
        section, unfinished = None, ""
        for number, line in enumerate(text.splitlines(), 1):
            line = unfinished + re.sub(r"(^|\s)//.*", "", line).rstrip()
            unfinished = line if line.endswith("|") else ""
            if not line or unfinished:
                continue
            try:
                if line[0] != " ":
                    section = self._read_heading(line)
                elif section is None:
                    self._read_part(line)
                else:
                    name, _, bars = line.strip().partition(" ")
                    if name not in self.parts and name != "chords":
                        raise ScoreError(f"no such part: {name}")
                    row, _, ending = bars.replace("(", "( ").replace(")", " )").partition(";")
                    section[name] = [[bar.split() for bar in part.split("|") if bar.strip()] for part in (row, ending)]
            except (ScoreError, KeyError, ValueError) as error:
                raise ScoreError(f"line {number}: {error}") from error
        if not self.order:
            raise ScoreError("nothing in which order the sections are played")

    def _read_heading(self, line):
        word, _, rest = line.partition(" ")
        rest = rest.strip()
        if word == "title":
            self.title = rest
        elif word == "tempo":
            self.tempo = float(rest)
        elif word == "beats":
            self.beats = int(rest)
        elif word == "swing":
            self.swing = float(rest)
        elif word == "parts":
            pass
        elif word == "order":
            self.order = rest.split()
            for name in self.order:
                if name not in self.sections:
                    raise ScoreError(f"no such section: {name}")
        else:
            like = rest.removeprefix("like").strip()
            self.sections[word] = dict(self.sections[like]) if like else {}
            return self.sections[word]
        return None

    def _read_part(self, line):
        name, _, rest = line.strip().partition(" ")
        instrument, *options = [option.strip() for option in rest.split(",")]
        instrument, _, loudness = instrument.rpartition(" ")
        is_drums = instrument in DRUM_KITS
        part = Part(name, *(DRUM_KITS | INSTRUMENTS)[instrument], is_drums, int(loudness))
        for option in options:
            word, _, value = option.partition(" ")
            if word in ("left", "right"):
                part.place = int(value) * (-1 if word == "left" else 1)
            elif word == "from":
                part.lowest = STEPS[value[0]] + 12 * (int(value[-1]) + 1) + value.count("#")
            elif word == "length":
                part.length = float(value)
            else:
                raise ScoreError(f"no such option: {option}")
        self.parts[name] = part

    def _play(self, section):
        bar_count = max(len(bars) for bars, _ in section.values())
        harmony = []  # (beat, chord)
        chords = section.get("chords", [[[]], []])[0]
        for bar in range(bar_count):
            tokens = chords[bar % len(chords)]
            for index, token in enumerate(tokens):
                if token != "-":
                    harmony.append(((bar + index / len(tokens)) * self.beats, Chord(token)))
        for name, (bars, ending) in section.items():
            if name in self.parts:
                if bar_count % len(bars) != 0:
                    raise ScoreError(f"{name}: {len(bars)} bars do not fit into {bar_count}")
                played = (bars * (bar_count // len(bars)))[: bar_count - len(ending)] + ending
                self._play_row(self.parts[name], played, harmony)
        self.length += bar_count * self.beats

    def _play_row(self, part, bars, harmony):
        state = {"octave": 5, "last": []}
        for number, bar in enumerate(bars):
            self._play_group(part, list(bar), number * self.beats, self.beats, harmony, state)

    def _play_group(self, part, tokens, start, length, harmony, state):
        steps = []
        while tokens:
            token = tokens.pop(0)
            if token == "(":
                depth, group = 1, []
                while depth:
                    token = tokens.pop(0)
                    depth += (token == "(") - (token == ")")
                    group.append(token)
                steps.append(group[:-1])
            else:
                steps.append(token)
        for index, step in enumerate(steps):
            at, share = start + length * index / len(steps), length / len(steps)
            if isinstance(step, list):
                self._play_group(part, step, at, share, harmony, state)
            elif step == "-":
                for note in state["last"]:
                    note.end = self.length + at + share
            elif step == ".":
                state["last"] = []
            else:
                loudness = part.loudness + 14 * step.count("!") - 18 * step.count("?")
                pitches = self._pitches(part, step.strip("!?"), at, harmony, state)
                state["last"] = [Note(part, self.length + at, self.length + at + share, pitch, loudness)
                                 for pitch in pitches]
                self.notes += state["last"]

    def _pitches(self, part, step, at, harmony, state):
        if part.is_drums:
            return [DRUMS[letter] for letter in step]
        chord = next((chord for beat, chord in reversed(harmony) if beat <= at + 0.001), None)
        if step[0] in "*wxyz" or step.isdigit():
            if chord is None:
                raise ScoreError(f"{part.name}: {step} without a chord")
            if step.isdigit():
                return [chord.degree(int(step), part.lowest)]
            last_chord, voicing = self._voicings.get(part.name, (None, None))
            if chord is not last_chord:
                voicing = chord.voicing(part.lowest, voicing)
                self._voicings[part.name] = (chord, voicing)
            return voicing if step == "*" else [voicing[min("wxyz".index(letter), len(voicing) - 1)] for letter in step]
        pitches = []
        for name in step.split("+"):
            match = re.fullmatch(r"([a-g])(#|b)?(\d)?", name)
            if not match:
                raise ScoreError(f"{part.name}: no such note: {name}")
            state["octave"] = int(match[3] or state["octave"])
            sign = {"#": 1, "b": -1, None: 0}[match[2]]
            pitches.append(STEPS[match[1]] + sign + 12 * (state["octave"] + 1))
        return pitches

    def _humanise(self):
        """Nobody plays like a clock: stress on the beats, swing, and small differences."""
        chance = random.Random(self.title)
        for note in self.notes:
            beat = note.start % self.beats
            note.loudness += 6 if beat == 0 else 2 if beat % 1 == 0 else -4
            note.loudness = max(10, min(100, note.loudness + chance.randint(-3, 3)))
            sounding = (note.end - note.start) * (1 if note.part.is_drums else note.part.length)
            note.start = self._swung(note.start) + max(0, chance.gauss(0.006, 0.004)) * self.tempo / 60
            note.end = note.start + max(sounding, 0.05)

    def _swung(self, beat):
        whole, part = divmod(beat + 1e-6, 1)
        middle = 0.5 + self.swing / 2
        return whole + (part / 0.5 * middle if part < 0.5 else middle + (part - 0.5) / 0.5 * (1 - middle))

    def seconds(self):
        return self.length * 60 / self.tempo
