#!/usr/bin/env python3
"""Plays the notes of the text files beside it on real instruments.

  render.py FOLDER FILE ...    writes FOLDER/sounds/NAME.ogg for every sound of the files, and FOLDER/music/NAME.ogg
                               for every piece

How notes are written is told at the top of effects.txt. Wants Debian's packages fluidsynth,
musescore-general-soundfont-small and vorbis-tools.
"""
import array
import itertools
import math
import multiprocessing
import operator
import os
import random
import re
import struct
import subprocess
import sys
import tempfile

INSTRUMENTS = '/usr/share/sounds/sf3/MuseScore_General_Lite.sf3'
RATE = 44100
LEAD = 0.1  # seconds before the first beat, for notes that begin early
SLOT = 5  # seconds from one sound to the next when several are played in a row
SEMITONES = {'C': 0, 'D': 2, 'E': 4, 'F': 5, 'G': 7, 'A': 9, 'B': 11}
PLAYER = {'strength': 80, 'volume': 100, 'side': 0, 'room': 0, 'tone': 100, 'soft': 0, 'breath': 0, 'loose': 0,
          'early': 0, 'strum': 0, 'ring': 0}
# Where the recordings of an instrument are louder or softer than its others: from which key on, and decibels.
UNEVEN = {
    'Accordion': {79: 5},
    'Glockenspiel': {100: 6},
    'Harp': {60: 4, 63: 0, 69: 4, 72: 0, 76: -5, 82: -9},
    'Kalimba': {0: -4, 66: 4, 70: 0, 79: -2, 85: 0},
    'Nylon String Guitar': {0: 2, 59: 0, 70: -2, 76: -7},
    'Recorder': {74: -3, 76: 2, 80: 5, 81: 7, 83: 4},
    'Ukulele': {0: 3, 59: 0, 76: -4, 79: -7},
    'Vibraphone': {79: -10, 82: -7, 89: 0},
}
# How the ear weighs frequencies: the two filters of ITU-R BS.1770 at 44.1 kHz (b0, b1, b2, a1, a2). The second's b are 1, -2, 1.
EAR = ((1.5308412300498355, -2.6509799951536985, 1.1690790799210682, -1.6636551132560204, 0.7125954280732254),
       (-1.9891696736297957, 0.9891990357870394))


# Reading the text

class Sound:
    def __init__(self, name, settings):
        self.name, self.settings = name, settings
        self.lines = {}  # what each player plays; "harp.swell" and "harp.tone" are curves


def read(path, instruments):
    """The sounds of a text file, and its players."""
    common, order, players, sounds = {}, None, {}, []
    with open(path, encoding='utf-8') as file:
        for number, line in enumerate(file, 1):
            line = re.sub(r'(^|\s)#.*', '', line).strip()
            word, _, rest = line.partition(' ')
            rest = rest.strip()
            try:
                if not line:
                    continue
                if word == 'play':
                    order = rest.split()
                elif rest.startswith('='):
                    instrument, _, rest = rest[1:].partition(',')
                    name = instrument.strip()
                    players[word] = {**PLAYER, **settings(rest), 'preset': instruments[name],
                                     'uneven': UNEVEN.get(name, {})}
                elif line.startswith('['):
                    name, _, rest = line[1:].partition(']')
                    sounds.append(Sound(name, {**common, **settings(rest)}))
                elif not sounds:
                    common.update(settings(line))
                else:
                    lines = sounds[-1].lines
                    text = lines[rest[5:]] if rest.startswith('like ') else rest
                    lines[word] = f'{lines.get(word, "")} {text}'
                    if '.' in word:
                        list(curve(lines[word]))
                    elif word != '*':
                        notes(lines[word].replace('*', 'C4'), players[word]['strength'], common.get('bar'))
            except KeyError as name:
                sys.exit(f'{path}, line {number}: {name} is unknown')
            except ValueError as problem:
                sys.exit(f'{path}, line {number}: {problem}')
    if not order:
        return [one for sound in sounds for one in series(sound)], players
    passages = {sound.name: sound for sound in sounds}
    if not passages.keys() >= set(order):
        sys.exit(f'{path} has no passages for all of "play {" ".join(order)}"')
    return [joined(os.path.basename(path)[:-4], [passages[name] for name in order])], players


def settings(text):
    """'loudness -18, wide' as a dictionary."""
    pairs = [part.split() for part in text.split(',') if part.strip()]
    return {pair[0]: float(pair[1]) if len(pair) > 1 else 1 for pair in pairs}


def joined(name, passages):
    """One piece that plays the passages one after another."""
    piece, beats = Sound(name, dict(passages[0].settings)), 0
    for passage in passages:
        lengths = {player: length(text) for player, text in passage.lines.items() if '.' not in player}
        if len(set(lengths.values())) > 1:
            sys.exit(f'{name}: the players of "{passage.name}" end at different beats: {lengths}')
        for player, text in passage.lines.items():
            before = piece.lines.get(player, '')
            piece.lines[player] = f'{before} .:{beats - length(before)} @ {text}'
        beats += max(lengths.values())
    piece.settings['beats'] = beats
    return piece


def series(sound):
    """For a sound called "coin-*" one for each note of its line "*"; else the sound itself."""
    if '*' not in sound.lines:
        return [sound]
    made = []
    for number, note in enumerate(sound.lines.pop('*').split(), 1):
        made.append(Sound(sound.name.replace('*', str(number)), sound.settings))
        made[-1].lines = {player: text.replace('*', note) for player, text in sound.lines.items()}
    return made


def tokens(text):
    """(what stands before the colon, beats, how much louder) for everything in a line."""
    for token in text.replace('|', ' | ').split():
        body, _, beats = re.sub('[!?]', '', token).partition(':')
        yield body, 0 if body[0] in '|@' else float(beats or 1), token.count('!') - token.count('?')


def length(text):
    return round(sum(beats for _, beats, _ in tokens(text)), 6)


def notes(text, strength, bar):
    """(beat, beats, chord, glide, strength) of every note."""
    played, beat, usual = [], 0, strength
    for body, beats, louder in tokens(text):
        if body == '|':
            if bar and abs(beat / bar - round(beat / bar)) > 1e-6:
                raise ValueError(f'a bar line stands at beat {beat:g}')
        elif body[0] == '@':
            strength = float(body[1:] or usual)
        elif body == '-' and played:
            played[-1][1] += beats
        elif body != '.':
            chord, *glide = [[key(name) for name in step.split('+')] for step in body.split('>')]
            played.append([beat, beats, chord, [step[0] - chord[0] for step in glide], strength + 14 * louder])
        beat += beats
    return played


def key(name):
    """The MIDI key of 'C4', 'F#5' or "Bb3'" (an octave higher). A number is a key already."""
    if name.isdigit():
        return int(name)
    match = re.fullmatch(r"([A-G])([#b]?)(\d)('*)", name)
    if not match:
        raise ValueError(f'"{name}" is no note')
    letter, sign, octave, higher = match.groups()
    return 12 + SEMITONES[letter] + {'#': 1, 'b': -1, '': 0}[sign] + 12 * (int(octave) + len(higher))


def curve(text):
    """(beat, value) along '0>100:2 100>20:4'."""
    beat = 0
    for body, beats, _ in tokens(text):
        if body not in '.@':
            points = [float(value) for value in body.split('>')]
            for step in range(21):
                yield beat + beats * step / 20, between(points, step / 20)
        beat += beats


def between(points, part):
    """The value at a part (0 to 1) of the way along the points."""
    place = part * (len(points) - 1)
    left, right = points[math.floor(place)], points[math.ceil(place)]
    return left + (right - left) * (place % 1)


# Playing

def presets():
    """Name to (bank, program) of every instrument there is."""
    with open(INSTRUMENTS, 'rb') as file:
        data = file.read()
    start = data.rfind(b'phdr') + 8
    size, = struct.unpack('<I', data[start - 4:start])
    found = {}
    for at in range(start, start + size, 38):
        program, bank = struct.unpack('<HH', data[at + 20:at + 24])
        found[data[at:at + 20].split(b'\0')[0].decode('latin-1')] = bank, program
    return found


def even(player, key, strength):
    """How hard a player strikes a key so that it is as loud as the others."""
    louder = [decibels for first, decibels in player['uneven'].items() if first <= key] or [0]
    return max(1, min(127, round(strength * 10 ** (-louder[-1] / 34))))


def messages(sound, players, begin):
    """(second, order, MIDI message) of a sound that begins at a second."""
    second, bar = 60 / sound.settings['tempo'], sound.settings.get('bar')
    made = []

    def send(time, *message):
        made.append((max(0, time + LEAD) + begin, len(made), bytes(message)))

    def adjust(time, channel, setting, amount):
        """Moves a setting that the sound font gives an instrument: 8 is its filter, 34 its attack."""
        for number, value in ((99, 120), (98, setting), (38, 8192 + amount & 127), (6, 8192 + amount >> 7)):
            send(time, 0xB0 | channel, number, value)

    for channel, name in enumerate(name for name in sound.lines if '.' not in name):
        player, control = players[name], 0xB0 | channel
        bank, program = player['preset']
        # Bank 128 holds the drums, which are reached by the other half of the bank's number.
        for number, value in ((121, 0), (0, 127 * (bank == 128)), (32, bank % 128), (7, player['volume']),
                              (10, 64 + player['side']), (91, player['room']), (101, 0), (100, 0), (6, 24)):
            send(-LEAD, control, number, int(value))
        send(-LEAD, 0xC0 | channel, program)
        adjust(-LEAD, channel, 8, int(45 * (player['tone'] - 100)))
        adjust(-LEAD, channel, 34, int(600 * math.log2(max(1, player['soft']))))

        chance = random.Random(f'{sound.name} {name}')
        struck = []
        for beat, beats, chord, glide, strength in notes(sound.lines[name], player['strength'], bar):
            if bar:
                # People lean on the first beat of a bar, pass lightly over what stands between beats,
                # and let four bars grow and fade like a breath.
                strength += 4 if beat % bar == 0 else -4 if beat % 1 else 0
                strength += 6 * math.sin(math.pi * (beat / bar / 4 % 1)) - 3 + chance.gauss(0, 3)
            start = beat * second + (max(-2, min(2, chance.gauss(0, 1))) * player['loose'] - player['early']) / 1000
            end = start + beats * second * 0.97
            if player['ring']:
                end = max(end, (beat // bar + 1) * bar * second)
            struck += [(start + number * player['strum'] / 1000, end, pitch, even(player, pitch, strength))
                       for number, pitch in enumerate(chord)]
            for step in range(101 if glide else 1):
                bend = round(8192 + 8191 * between([0, *glide], step / 100) / 24)
                send(start + beats * second * step / 100, 0xE0 | channel, bend & 127, bend >> 7)
            for step in range(21 if player['breath'] and end - start > 0.4 else 0):
                swell = 127 - player['breath'] * (1 - math.sin(math.pi * (step / 20) ** 0.7))
                send(start + (end - start) * step / 20, control, 11, int(swell))
        again = {}
        for start, end, pitch, strength in sorted(struck, reverse=True):
            # A string that is struck again stops first.
            send(start, 0x90 | channel, pitch, strength)
            send(min(end, again.get(pitch, end + 1) - 0.002), 0x80 | channel, pitch, 0)
            again[pitch] = start
        for beat, value in curve(sound.lines.get(f'{name}.swell', '')):
            send(beat * second, control, 11, int(value * 1.27))
        for beat, value in curve(sound.lines.get(f'{name}.tone', '')):
            adjust(beat * second, channel, 8, int(45 * (value - 100)))
        if 'beats' not in sound.settings:
            send(SLOT - 1, control, 120, 0)
    return made


def midi(played):
    """A MIDI file of one track that counts milliseconds."""
    track, now = b'\0\xff\x51\x03' + (500000).to_bytes(3, 'big'), 0
    for time, _, message in sorted(played):
        wait = round(time * 1000) - now
        now += wait
        digits = [wait & 127]
        while wait := wait >> 7:
            digits.insert(0, wait & 127 | 128)
        track += bytes(digits) + message
    track += b'\0\xff\x2f\0'
    return b'MThd' + struct.pack('>IHHH', 6, 0, 1, 500) + b'MTrk' + struct.pack('>I', len(track)) + track


def play(notes, hall, folder):
    """Left and right samples."""
    path = os.path.join(folder, 'notes')
    with open(path + '.mid', 'wb') as file:
        file.write(notes)
    subprocess.run(['fluidsynth', '-niq', '-C', '0', '-g', '0.5', '-r', str(RATE), '-O', 'float', '-T', 'raw',
                    '-o', 'synth.midi-bank-select=xg', '-o', 'synth.dynamic-sample-loading=1',
                    '-o', f'synth.reverb.room-size={hall}', '-o', 'synth.reverb.damp=0.3',
                    '-o', 'synth.reverb.width=0.8', '-F', path + '.raw', INSTRUMENTS, path + '.mid'],
                   check=True, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
    samples = array.array('f')
    with open(path + '.raw', 'rb') as file:
        samples.frombytes(file.read())
    return without_rumble(samples[0::2]), without_rumble(samples[1::2])


def without_rumble(side):
    """What is lower than any speaker plays would only take room."""
    low = 0
    for at, value in enumerate(side):
        low += (value - low) * 0.005
        side[at] = value - low
    return side


# Finishing

def looped(side, frames):
    """What sounds beyond the end sounds on at the beginning, so that the end leads into it."""
    first = round(LEAD * RATE)
    loop = side[first:first + frames] + array.array('f', [0]) * (first + frames - len(side))
    # What sounds before the first beat belongs to the end of the loop.
    for start, rest in (frames - first, side[:first]), (0, side[first + frames:]):
        for at, value in enumerate(rest, start):
            loop[at % frames] += value
    return loop


def trimmed(sides, seconds):
    """From the first sample that can be heard to the last, with soft ends."""
    peak = max(map(abs, itertools.chain(*sides)))
    start = min(next(at for at, value in enumerate(side) if abs(value) > peak / 100) for side in sides)
    start = max(0, start - 44)
    end = max(len(side) - next(at for at, value in enumerate(reversed(side)) if abs(value) > peak / 300)
              for side in sides)
    end = min(end, start + round(seconds * RATE))
    fade = (end - start) // 3
    shape = [min(1, at / 44) * math.sin(math.pi / 2 * min(1, (end - start - at) / fade)) ** 2
             for at in range(end - start)]
    return [array.array('f', map(float.__mul__, side[start:end], shape)) for side in sides]


def loudness(sides, seconds):
    """Decibels, as the ear weighs them, of the loudest stretch of so many seconds."""
    (b0, b1, b2, a1, a2), (c1, c2) = EAR
    power = [0] * len(sides[0])
    for side in sides:
        p = q = r = s = 0
        for at, x in enumerate(side):
            y = b0 * x + p
            p = b1 * x - a1 * y + q
            q = b2 * x - a2 * y
            z = y + r
            r = s - 2 * y - c1 * z
            s = y - c2 * z
            power[at] += z * z
    sums = list(itertools.accumulate(power, initial=0))
    frames = min(round(seconds * RATE), len(power))
    loudest = max(sums[at + frames] - sums[at] for at in range(0, len(sums) - frames, 441))
    # A sound in mono comes out of both speakers.
    return 10 * math.log10(loudest * (3 - len(sides)) / (seconds * RATE)) - 0.691


def levelled(sides, gain):
    """Music as loud as it is to be, and softer for a tenth of a second around plucks that would stand out."""
    most, step, near = 0.5, 64, 69
    parts = ([side[at:at + step] for side in sides] for at in range(0, len(sides[0]), step))
    gains = [min(gain, most / max(1e-6, *map(max, part), *(-min(side) for side in part))) for part in parts]
    for blend in min, lambda some: sum(some) / len(some):
        around = gains[-near:] + gains + gains[:near]
        gains = [blend(around[at:at + 2 * near + 1]) for at in range(len(gains))]
    return [array.array('f', map(operator.mul, side, itertools.chain.from_iterable(
        itertools.repeat(gain, step) for gain in gains))) for side in sides]


def write(path, sides, quality):
    samples = array.array('f', [0]) * (len(sides) * len(sides[0]))
    for number, side in enumerate(sides):
        samples[number::len(sides)] = side
    form = struct.pack('<HHIIHH', 3, len(sides), RATE, 4 * len(sides) * RATE, 4 * len(sides), 32)
    data = (b'WAVEfmt ' + struct.pack('<I', len(form)) + form +
            b'data' + struct.pack('<I', 4 * len(samples)) + samples.tobytes())
    subprocess.run(['oggenc', '-Q', '-q', str(quality), '-s', '1', '-o', path, '-'], check=True,
                   input=b'RIFF' + struct.pack('<I', len(data)) + data)


def render(job):
    """Plays a row of sounds and writes their files; tells name, seconds and peak of each."""
    sounds, played, target = job
    with tempfile.TemporaryDirectory() as folder:
        row = play(played, sounds[0][1].get('hall', 0.3), folder)
    told = []
    for number, (name, settings) in enumerate(sounds):
        if 'beats' in settings:
            sides = [looped(side, round(settings['beats'] * 60 / settings['tempo'] * RATE)) for side in row]
            # One second of four tells how loud it is.
            part = [array.array('f', itertools.chain(*(side[at:at + RATE] for at in range(0, len(side), 4 * RATE))))
                    for side in sides]
            gain = 10 ** ((settings['loudness'] - loudness(part, len(part[0]) / RATE)) / 20)
            sides = levelled(sides, gain)
        else:
            sides = [side[number * SLOT * RATE:(number + 1) * SLOT * RATE] for side in row]
            if not settings.get('wide'):
                sides = [array.array('f', [(left + right) / 2 for left, right in zip(*sides)])]
            sides = trimmed(sides, settings.get('seconds', 2))
            peak = max(map(abs, itertools.chain(*sides)))
            gain = min(10 ** ((settings['loudness'] - loudness(sides, 0.2)) / 20), 0.7 / peak)
            sides = [array.array('f', [value * gain for value in side]) for side in sides]
        write(os.path.join(target, name + '.ogg'), sides, settings.get('quality', 3))
        told.append((name, len(sides[0]) / RATE, max(map(abs, itertools.chain(*sides)))))
    return told


def main():
    if len(sys.argv) < 3:
        sys.exit(__doc__)
    target, files, instruments = sys.argv[1], sys.argv[2:], presets()
    for kind in ('sounds', 'music'):
        os.makedirs(os.path.join(target, kind), exist_ok=True)
    workers, jobs = len(os.sched_getaffinity(0)), []
    for file in files:
        sounds, players = read(file, instruments)
        # Waking the instruments takes longer than a short sound, so each worker plays a row of them.
        for row in (sounds[first::workers] for first in range(min(workers, len(sounds)))):
            played = [message for number, sound in enumerate(row)
                      for message in messages(sound, players, number * SLOT)]
            kind = 'music' if 'beats' in row[0].settings else 'sounds'
            jobs.append(([(sound.name, sound.settings) for sound in row], midi(played), os.path.join(target, kind)))
    # The long ones first.
    jobs.sort(key=lambda job: -len(job[1]))
    with multiprocessing.Pool(workers) as pool:
        for told in pool.imap_unordered(render, jobs):
            for name, seconds, peak in told:
                print(f'{name:14} {seconds:5.2f} s   peak {20 * math.log10(peak):5.1f} dB')


if __name__ == '__main__':
    main()
