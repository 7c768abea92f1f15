"""Engine loops for the blend by revolutions, and the tyres.

All loops of an engine hold the same number of engine cycles. Started together and
pitched by the same rule they stay in step, so the blend never beats.
"""
import numpy as np
from recipe import sound
from synth import *

CYCLES = 48                                      # finish.write_loop turns loops by these
STEPS = {"idle": 200, "low": 1200, "middle": 2900, "high": 6100}    # the game's revolutions


def heard(revs):
    """What the ear gets: the game's 200..6500 would be five octaves, this is under three."""
    return 800 + 0.85 * revs


# firing: one number for each cylinder in firing order, its strength; fewer is buzzier.
# body: fixed resonances (pitch, width in octaves, gain). whine: partials of one engine cycle.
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
    load = (revs - 200) / 6000                      # 0 idle .. 1 high
    cycle = 120 / (heard(revs) * speed)             # seconds for two turns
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
    x = x + 3 * load * ring_filter(x, "high", 600, 1)             # it opens up with the revolutions
    x = x / np.abs(x).max()
    pushed = np.tanh(x * drive * (0.8 + 0.9 * load))
    turn = 2 * np.pi * CYCLES * at / length
    sway = 0.25 * np.sin(2 * np.pi * 3 * at / length)   # whole swings in a loop: no seam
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
    """A smooth random curve around 1 that ends as it began."""
    at = np.arange(samples(length)) / samples(length)
    return 1 + depth * sum(np.sin(2 * np.pi * (k * at + rng.uniform())) / parts for k in range(1, 2 * parts, 2))


def squeal(length, pitches, shake, grit):
    """Rubber that sticks and slips: a few wavering tones in noise. Whole turns in a loop."""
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
