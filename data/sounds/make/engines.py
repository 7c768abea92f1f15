"""Engines and tyres.

The game blends the loops of an engine, one for each engine speed. All have the same number of engine cycles, so
they stay in phase when the game changes their pitch.
"""
import numpy as np
from recipe import sound
from synth import *

CYCLES = 48                                      # in each loop; as many as `steps` of finish.write_loop
STEPS = {"idle": 200, "low": 1200, "middle": 2900, "high": 6100}    # revolutions on the game's scale


def heard(revs):
    """Converts revolutions of the game to rpm of the sound, because 200 to 6500 would span five octaves."""
    return 800 + 0.85 * revs


# speed: factor of the engine speed. firing: strength of each cylinder, in firing order. thump: seconds.
# knock: level of the clatter. drive: distortion. body: resonances (pitch in hertz, width in octaves, gain).
# whine: level of each harmonic of the engine cycle.
ENGINES = {
    "toy": dict(speed=1.25, firing=[1, 0.86], thump=0.0022, knock=0.10, drive=1.6,
                body=[(290, 0.35, 1.0), (680, 0.30, 2.0), (1600, 0.4, 3.0)],
                whine={11: 0.05, 22: 0.035, 33: 0.02}),
    "diesel": dict(speed=0.62, firing=[1, 0.8, 0.92, 0.75, 0.97, 0.84], thump=0.0042, knock=0.30, drive=2.2,
                   body=[(85, 0.5, 0.5), (210, 0.35, 1.2), (520, 0.35, 2.4), (1150, 0.4, 3.0), (2400, 0.35, 2.5)],
                   whine={62: 0.03, 93: 0.015}),
    "rod": dict(speed=0.80, firing=[1, 0.55, 0.95, 0.9, 0.5, 1, 0.6, 0.85], thump=0.0030, knock=0.06, drive=3.0,
                body=[(110, 0.4, 0.5), (270, 0.35, 1.4), (640, 0.4, 3.2), (1900, 0.5, 5.0)],
                whine={48: 0.22, 72: 0.13, 96: 0.06}),
}


def engine(speed, firing, thump, knock, drive, body, whine, revs):
    load = (revs - 200) / 6000                      # 0 when idle, nearly 1 in the loop "high"
    cycle = 120 / (heard(revs) * speed)             # seconds for two turns of the crankshaft
    n = int(round(CYCLES * cycle * RATE))
    length = n / RATE
    at = np.arange(n) / RATE
    thump = thump * (1 - 0.75 * load)
    pulses, clatter = np.zeros(n), np.zeros(n)
    span = min(n, int(thump * 14 * RATE))
    for c in range(CYCLES):
        for i, strength in enumerate(firing):
            start = (c + (i + rng.normal(0, 0.012 * (1 - load))) / len(firing)) * length / CYCLES
            first = int(np.ceil(start * RATE))
            t = (first + np.arange(span)) / RATE - start
            strength = strength * (1 + rng.normal(0, 0.07))
            where = (first + np.arange(span)) % n
            pulses[where] += strength * (t / thump) * np.exp(1 - t / thump) * np.cos(2.2 * t / thump)
            clatter[where] += strength * np.exp(-t / 0.004)
    x = pulses / np.abs(pulses).max()
    hiss = ring_filter(noise(length, 900, 5000, -3), "low", 4500)
    x = x + clatter / clatter.max() * hiss * knock * (1.6 - load) * 2
    x = ring_body(x, *body)
    x = x + 3 * load * ring_filter(x, "high", 600, 1)             # brighter at high speed
    x = x / np.abs(x).max()
    pushed = np.tanh(x * drive * (0.8 + 0.9 * load))
    turn = 2 * np.pi * CYCLES * at / length
    sway = 0.25 * np.sin(2 * np.pi * 3 * at / length)   # whole periods, so the loop has no seam
    for partial, level in whine.items():
        if partial * CYCLES / length < 6500:
            pushed = pushed + level * (0.35 + load) * np.sin(partial * turn + sway)
    air = noise(length, 300, 2500, -4) * (0.04 + 0.10 * load) * (0.7 + 0.3 * np.abs(x))
    return ring_filter(ring_filter(pushed, "high", 55 + 60 * load, 1) + air, "low", 2600 + 3600 * load, 2)


for _name, _engine in ENGINES.items():
    for _step, _revs in STEPS.items():
        sound(f"engine_{_name}_{_step}", "engine", f"{_name} engine, {_revs} revolutions", loop=True)(
            lambda e=_engine, r=_revs: engine(**e, revs=r))


def wander(length, parts, depth):
    """Returns a smooth random curve around 1 that can be looped."""
    at = np.arange(samples(length)) / samples(length)
    return 1 + depth * sum(np.sin(2 * np.pi * (k * at + rng.uniform())) / parts for k in range(1, 2 * parts, 2))


def squeal(length, pitches, shake, grit):
    """Squealing tyres: wavering tones plus the noise `grit`. Each tone has whole periods, so it can be looped."""
    n = samples(length)
    out = np.zeros(n)
    for pitch, level in pitches:
        bend = wander(length, 6, shake)
        turns = np.cumsum(pitch * bend) / RATE
        turns *= round(turns[-1]) / turns[-1]
        wave = np.sin(2 * np.pi * turns) + 0.4 * np.sin(4 * np.pi * turns) + 0.15 * np.sin(6 * np.pi * turns)
        out += level * wave * wander(length, 9, 0.5)
    return out + grit


for _i, _shift in (1, 1.0), (2, 1.12):
    @sound(f"skid_asphalt_{_i}", "skid", "sliding on asphalt, stone", loop=True)
    def _(s=_shift):
        return squeal(1.8, [(640 * s, 0.5), (815 * s, 0.42), (1270 * s, 0.16)], 0.035,
                      noise(1.8, 500, 3200, -3) * 0.9)

    @sound(f"skid_sand_{_i}", "skid", "sliding on sand, gravel", loop=True)
    def _(s=_shift):
        grains = np.maximum(0, noise(1.8, 20, 260 * s)) ** 2 * 6
        return noise(1.8, 250, 1900 * s, -4) * (0.5 + grains) + noise(1.8, 60, 200, 0) * 0.6

    @sound(f"skid_metal_{_i}", "skid", "sliding on steel plates", loop=True)
    def _(s=_shift):
        scrape = noise(1.8, 700, 5000, -2) * wander(1.8, 20, 0.9)
        plate = ring_body(scrape, *((p * s, 0.03, 6.0) for p in (930, 1480, 2210, 3170)))
        return plate + squeal(1.8, [(2210 * s, 0.05), (1480 * s, 0.08)], 0.02, 0)

    @sound(f"skid_ice_{_i}", "skid", "sliding on ice", loop=True)
    def _(s=_shift):
        edge = noise(1.8, 2200, 8200, -2) * wander(1.8, 14, 0.8)
        glass = ring_body(edge, *((p * s, 0.02, 4.0) for p in (2630, 3710, 5240)))
        return edge * 0.7 + glass * 0.8 + noise(1.8, 300, 1100, -4) * 0.35


@sound("roll_sand", "skid", "tyres roll over sand and gravel", loop=True, offset=-9)
def _():
    grains = np.maximum(0, noise(2.2, 30, 420)) ** 2 * 9
    return noise(2.2, 350, 2600, -3) * (0.35 + grains) + noise(2.2, 70, 240, 0) * 0.5


@sound("roll_wet", "skid", "tyres roll through water", loop=True, offset=-9)
def _():
    return noise(2.2, 900, 7000, -2) * wander(2.2, 10, 0.4) + noise(2.2, 150, 600, -3) * 0.4
