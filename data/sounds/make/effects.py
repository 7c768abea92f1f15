"""All effects except engines and tyres.

Melodies only use the notes E, G, A, B and D, because they belong to the key of every music track.
Good news rises, bad news falls, prizes are in G major.
"""
from recipe import sound
from synth import *

# ---------------------------------------------------------------- the car

@sound("car_landing", "impact", "car lands on its wheels")
def _():
    springs = ringing(0.4, (310, 0.3, 0.03), (470, 0.2, 0.025), (733, 0.1, 0.02))
    return mix(sine(0.35, curve(0.35, (0, 130), (0.08, 62), (0.35, 48), smooth=True)) * decay(0.35, 0.05) * 0.6,
               noise(0.2, 150, 1100, -1) * decay(0.2, 0.025) * 1.6, (springs, 0.02, 1.2),
               (noise(0.25, 300, 2500) * decay(0.25, 0.04), 0.05, 0.4))


@sound("car_passby", "event", "car drives past or through an arch")
def _():
    shape = curve(0.7, (0, 0), (0.22, 1), (0.32, 0.7), (0.7, 0)) ** 2
    return sweep(noise(0.7, 100, 5000, -2), curve(0.7, (0, 500), (0.24, 2100), (0.7, 320), smooth=True), 0.7) * shape


@sound("car_horn", "event", "car horn")
def _():
    two = horn(0.16, note("G4")) + horn(0.16, note("B4"))
    return mix(two, (horn(0.34, note("G4")) + horn(0.34, note("B4")), 0.2))


# ---------------------------------------------------------------- impacts, strength 1 to 5

for _s in range(1, 6):
    _soft = dict(offset=2.0 * (_s - 4))

    @sound(f"impact_metal_{_s}", "impact", f"hit on metal, strength {_s}", **_soft)
    def _(s=_s):
        length = 0.18 + 0.16 * s
        plate = struck(length, METAL, 1050 / (1 + 0.22 * s), 0.02 + 0.02 * s, 0.85)
        dent = sine(length, curve(length, (0, 260 - 25 * s), (0.06, 120 - 12 * s), (length, 70), smooth=True))
        crunch = drive(noise(length, 300, 2200 + 500 * s, -2) * decay(length, 0.008 + 0.008 * s), 2.5)
        parts = [plate * 0.6, dent * decay(length, 0.02 + 0.008 * s) * 0.2 * s, crunch * 0.8]
        parts += [(struck(0.2, METAL, rng.uniform(900, 1700), 0.02), 0.06 + 0.07 * i, 0.12) for i in range(s - 2)]
        return mix(*parts)

    @sound(f"impact_wood_{_s}", "impact", f"hit on wood, strength {_s}", **_soft)
    def _(s=_s):
        length = 0.14 + 0.11 * s
        knock = struck(length, WOOD, 520 / (1 + 0.25 * s), 0.014 + 0.006 * s, 0.5)
        parts = [knock, noise(length, 200, 1800, -3) * decay(length, 0.006 + 0.003 * s) * 0.9]
        for i in range(2 * (s - 1)):                # splinters
            parts.append((struck(0.08, WOOD, rng.uniform(500, 1300), 0.008, 0.6), rng.uniform(0.02, 0.05 * s), 0.3))
        return mix(*parts)

    @sound(f"impact_rock_{_s}", "impact", f"hit on rock, strength {_s}", **_soft)
    def _(s=_s):
        length = 0.16 + 0.14 * s
        thud = sine(length, curve(length, (0, 190 - 15 * s), (length, 55), smooth=True)) * decay(length, 0.02 + 0.012 * s)
        crack = noise(length, 350, 3000, -4) * decay(length, 0.007 + 0.004 * s, 0.001) * 2
        parts = [thud * (0.2 + 0.15 * s), crack, struck(length, ROCK, 520 / (1 + 0.12 * s), 0.014, 0.8) * 0.6]
        for i in range(3 * (s - 1)):                # pebbles
            parts.append((noise(0.03, 700, 2600) * decay(0.03, 0.005), rng.uniform(0.04, 0.1 * s), 0.5))
        return mix(*parts)


@sound("tyre_bump", "impact", "rubber barrier, tyre stack", offset=-2)
def _():
    return mix(sine(0.3, curve(0.3, (0, 190), (0.05, 105), (0.3, 140), smooth=True)) * decay(0.3, 0.045, 0.004) * 0.6,
               ringing(0.2, (265, 0.5, 0.03), (410, 0.35, 0.02)), noise(0.12, 200, 900) * decay(0.12, 0.015) * 1.3)


# ---------------------------------------------------------------- weapons

def explosion(length, deep, half, scraps):
    """A crack, a fireball that gets duller, a falling bass and `scraps` pieces of metal that rain down. `deep`: bass in
    hertz. `half`: half-life in seconds."""
    fire = sweep(noise(length, 40, 7000, -2), curve(length, (0, 5000), (0.08, 1800), (length, 220), smooth=True), kind="low")
    drop = sine(length, curve(length, (0, deep * 3), (0.12, deep), (length, deep * 0.6), smooth=True))
    boom = drive(fire * decay(length, half, 0.003) * 3 + drop * decay(length, half * 0.9, 0.003) * 0.9, 1.6)
    rain = [(struck(0.18, METAL, rng.uniform(700, 1900), 0.025), rng.uniform(0.15, length * 0.7), 0.07) for _ in range(scraps)]
    return mix(boom, (noise(0.03, 800, 6000) * decay(0.03, 0.004), 0, 1.2), *rain)


@sound("rocket_launch", "weapon", "rocket leaves the car")
def _():
    rush = sweep(noise(0.8, 80, 7000, -1), curve(0.8, (0, 500), (0.1, 2600), (0.8, 800), smooth=True), 0.9)
    return mix(rush * curve(0.8, (0, 0), (0.02, 1), (0.2, 0.6), (0.8, 0)) * 2.2,
               sine(0.3, curve(0.3, (0, 170), (0.3, 60), smooth=True)) * decay(0.3, 0.05),
               tone(0.5, curve(0.5, (0, 220), (0.5, 520), smooth=True), 1500) * decay(0.5, 0.12) * 0.35)


@sound("rocket_flight", "loop", "rocket in flight", loop=True)
def _():
    at = np.arange(samples(1.0))
    flutter = 1 + 0.35 * np.sin(2 * np.pi * 22 * at / RATE)
    return noise(1.0, 250, 3200, -3) * flutter * 1.2 + ring_filter(
        np.sin(2 * np.pi * 180 * at / RATE + 0.8 * np.sin(2 * np.pi * 22 * at / RATE)) * 0.35, "low", 3000)


@sound("explosion_small", "weapon", "explosion of a rocket or barrel")
def _():
    return explosion(1.1, 62, 0.10, 4)


@sound("explosion_big", "weapon", "large explosion", offset=1.5)
def _():
    return explosion(2.0, 44, 0.20, 9)


def sparks(length, rate, low=900, high=7000):
    """Irregular electric crackle."""
    n = samples(length)
    strikes = (rng.random(n) < rate / RATE) * rng.uniform(0.3, 1, n)
    ends = signal.lfilter([1], [1, -np.exp(-1 / (0.0025 * RATE))], strikes)
    return noise(length, low, high, -1) * np.minimum(ends, 1.2) * 3


@sound("tesla_arc", "weapon", "tesla is fired")
def _():
    buzz = tone(0.6, 110 * (1 + 0.06 * noise(0.6, 5, 60)), 4500, "saw")
    zap = tone(0.25, curve(0.25, (0, 2400), (0.25, 180), smooth=True), 5000, "square") * decay(0.25, 0.05)
    return mix(drive(buzz + sparks(0.6, 260) * 1.3, 2) * decay(0.6, 0.13), (zap, 0, 0.9))


@sound("tesla_hit", "weapon", "tesla bolt hits a car", offset=-2)
def _():
    return mix(sparks(0.35, 400) * decay(0.35, 0.06), tone(0.3, 165, 3500, "square") * decay(0.3, 0.045) * 0.7,
               noise(0.04, 500, 6000) * decay(0.04, 0.006))


def shot():
    return mix(noise(0.09, 250, 5500, -2) * decay(0.09, 0.011, 0.0008) * 2,
               sine(0.09, curve(0.09, (0, 240), (0.09, 80), smooth=True)) * decay(0.09, 0.014),
               (struck(0.07, METAL, 1350, 0.008) * 0.12, 0.022))


@sound("gatling_shot", "weapon", "single shot of the gatling", offset=-5)
def _():
    return shot()


@sound("gatling_hit", "weapon", "bullet hits", offset=-7)
def _():
    return mix(struck(0.16, METAL, 1500, 0.018), noise(0.05, 600, 5000) * decay(0.05, 0.005),
               (tone(0.12, curve(0.12, (0, 2300), (0.12, 1200), smooth=True), 4000) * decay(0.12, 0.03), 0.01, 0.15))


@sound("mine_drop", "weapon", "mine is dropped", offset=-4)
def _():
    return mix(ringing(0.1, (420, 1, 0.012), (880, 0.5, 0.01)), (struck(0.3, METAL, 430, 0.03, 0.5), 0.12, 0.8),
               (noise(0.06, 150, 900) * decay(0.06, 0.012), 0.12, 1.0))


@sound("mine_arm", "weapon", "mine is armed", offset=-6)
def _():
    blip = lambda name: tone(0.06, note(name), 3500, "square") * decay(0.06, 0.03, 0.003)
    return mix(blip("E5"), (blip("E5"), 0.11), (blip("B5"), 0.22, 1.1))


@sound("mine_blast", "weapon", "mine explodes")
def _():
    sand = sweep(noise(0.9, 200, 5000, -2), curve(0.9, (0, 3000), (0.9, 700), smooth=True), 0.8)
    return mix(explosion(1.0, 74, 0.075, 2), (sand * curve(0.9, (0, 0), (0.1, 1), (0.9, 0)) ** 2, 0.08, 0.8))


@sound("oil_drop", "weapon", "oil or slow puddle appears", offset=-4)
def _():
    gulps = [(sine(0.12, curve(0.12, (0, 170 + 30 * i), (0.12, 420 + 40 * i), smooth=True)) * decay(0.12, 0.025, 0.01),
              0.10 * i, 0.9) for i in range(4)]
    wet = sweep(noise(0.6, 150, 2500, -3), curve(0.6, (0, 1400), (0.6, 350), smooth=True), 0.7) * decay(0.6, 0.13, 0.02)
    return mix(*gulps, (wet, 0.05, 1.3))


@sound("blast_ring", "weapon", "shock wave around the car")
def _():
    wave = sweep(noise(0.9, 60, 5000, -2), curve(0.9, (0, 250), (0.12, 1500), (0.9, 200), smooth=True), 0.6)
    return mix(wave * curve(0.9, (0, 0), (0.05, 1), (0.9, 0)) ** 2 * 2.4,
               sine(0.7, curve(0.7, (0, 160), (0.7, 38), smooth=True)) * decay(0.7, 0.14),
               (struck(0.7, METAL, 260, 0.12, 0.6), 0, 0.25))


@sound("emp", "weapon", "electric hit that makes power-ups reload")
def _():
    fall = curve(1.1, (0, 1300), (0.15, 700), (1.1, 45), smooth=True)
    wobble = 1 + 0.5 * sine(1.1, curve(1.1, (0, 34), (1.1, 7)))
    return mix(tone(1.1, fall, fall * 4 + 300, "square") * decay(1.1, 0.25) * wobble * 0.7,
               noise(0.08, 200, 6000) * decay(0.08, 0.012), sparks(0.8, 120) * decay(0.8, 0.15))


# ---------------------------------------------------------------- power-ups

@sound("power_empty", "buff", "power-up is empty or still reloading", offset=-4)
def _():
    dud = lambda f: tone(0.07, f, 900, "square") * decay(0.07, 0.03, 0.003)
    return mix(dud(note("E3")), (dud(note("D3")), 0.09))


@sound("power_ready", "buff", "power-up is ready again", offset=-3)
def _():
    return mix(struck(0.05, METAL, 700, 0.006), (chime(0.35, note("B5"), 0.07), 0.05), (chime(0.35, note("E6"), 0.08), 0.11))


@sound("nitro_start", "buff", "nitro starts", offset=1)
def _():
    jet = sweep(noise(0.9, 80, 7000, -1), curve(0.9, (0, 300), (0.18, 2800), (0.9, 1500), smooth=True), 0.8)
    return mix(jet * curve(0.9, (0, 0), (0.05, 1), (0.3, 0.6), (0.9, 0)) * 2,
               tone(0.9, curve(0.9, (0, 90), (0.3, 270), (0.9, 330), smooth=True), 1800) * curve(0.9, (0, 0), (0.1, 1), (0.9, 0)) * 0.5,
               sine(0.3, curve(0.3, (0, 140), (0.3, 50), smooth=True)) * decay(0.3, 0.05))


@sound("nitro_loop", "loop", "nitro burns", loop=True)
def _():
    at = np.arange(samples(1.2)) / RATE
    howl = sum(np.sin(2 * np.pi * f * at + 0.6 * np.sin(2 * np.pi * 10 * at)) / i for i, f in enumerate((330, 660, 990), 1))
    return noise(1.2, 200, 4500, -2) * (1 + 0.2 * np.sin(2 * np.pi * 30 * at)) * 1.3 + howl * 0.14


@sound("shield_up", "buff", "shield starts")
def _():
    rise = [(tone(0.7, note(n), curve(0.7, (0, 300), (0.25, 2600), (0.7, 700), smooth=True), "saw")
             * curve(0.7, (0, 0), (0.12, 1), (0.7, 0)) * 0.4, 0.05 * i) for i, n in enumerate(("E3", "B3", "E4", "G4"))]
    return mix(*rise, (chime(0.6, note("E5"), 0.12), 0.2, 0.35))


@sound("shield_loop", "loop", "shield is active", loop=True, offset=-3)
def _():
    at = np.arange(samples(2.0)) / RATE
    hum = sum(a * np.sin(2 * np.pi * f * at + p) for f, a, p in
              ((165, 1, 0), (165.5, 0.8, 1), (247, 0.6, 2), (330.5, 0.4, 3), (494, 0.2, 1), (660, 0.12, 0)))
    return hum * (1 + 0.25 * np.sin(2 * np.pi * 3 * at)) * 0.3 + noise(2.0, 900, 2600, -3) * 0.08


@sound("shield_hit", "buff", "shield takes a hit")
def _():
    return mix(ringing(0.5, (494, 0.8, 0.07), (988, 0.5, 0.05), (1319, 0.4, 0.05), (1760, 0.2, 0.03)),
               tone(0.3, curve(0.3, (0, 420), (0.3, 160), smooth=True), 1500, "square") * decay(0.3, 0.04) * 0.8,
               noise(0.05, 400, 4000) * decay(0.05, 0.007))


@sound("shield_down", "buff", "shield ends")
def _():
    fall = [(tone(0.5, note(n) * curve(0.5, (0, 1), (0.5, 0.7)), curve(0.5, (0, 2200), (0.5, 250), smooth=True))
             * decay(0.5, 0.11, 0.01) * 0.5, 0.07 * i) for i, n in enumerate(("G4", "E4", "B3", "E3"))]
    return mix(*fall)


@sound("teleport", "buff", "car teleports")
def _():
    suck = curve(0.35, (0, 180), (0.35, 1900), smooth=True)
    spill = curve(0.5, (0, 1500), (0.5, 200), smooth=True)
    return mix(tone(0.35, suck, suck * 2.5, "pulse") * curve(0.35, (0, 0), (0.33, 1), (0.35, 0)) ** 2,
               (sweep(noise(0.4, 100, 6000), curve(0.4, (0, 300), (0.4, 3500), smooth=True), 0.5) * curve(0.4, (0, 0), (0.36, 1), (0.4, 0)) ** 2, 0, 1.2),
               (tone(0.5, spill, spill * 2.5, "pulse") * decay(0.5, 0.09, 0.004) * (1 + 0.5 * sine(0.5, 26)), 0.42, 0.8),
               (sine(0.3, curve(0.3, (0, 150), (0.3, 55), smooth=True)) * decay(0.3, 0.05), 0.42))


@sound("stealth", "buff", "car turns invisible")
def _():
    breath = sweep(noise(1.0, 200, 6000, -2), curve(1.0, (0, 3000), (1.0, 350), smooth=True), 0.45)
    chord = [(sine(1.0, note(n) * (1 + 0.006 * sine(1.0, 5.5))) * curve(1.0, (0, 0), (0.15, 1), (1.0, 0)) ** 1.5 * 0.22, 0.03 * i)
             for i, n in enumerate(("A4", "B4", "E5", "B5"))]
    return mix(breath * curve(1.0, (0, 0), (0.1, 1), (1, 0)) * 0.9, *chord)


@sound("stealth_end", "buff", "car becomes visible again", offset=-2)
def _():
    breath = sweep(noise(0.5, 200, 6000, -2), curve(0.5, (0, 400), (0.5, 2600), smooth=True), 0.45)
    return mix(breath * curve(0.5, (0, 0), (0.42, 1), (0.5, 0)) ** 2, (chime(0.35, note("E5"), 0.06), 0.4, 0.5))


# ---------------------------------------------------------------- items on the road

def picked(colour, *notes):
    return mix(noise(0.05, 500, 3500) * decay(0.05, 0.008) * 0.6,
               *[(colour(note(n)), 0.01 + 0.065 * i) for i, n in enumerate(notes)])


@sound("orb_fire", "buff", "red orb: charges the front weapon")
def _():
    return picked(lambda f: tone(0.3, f, curve(0.3, (0, 3500), (0.3, 600)), "saw") * decay(0.3, 0.06, 0.004), "E4", "B4", "E5")


@sound("orb_drop", "buff", "yellow orb: charges the dropped weapon")
def _():
    return picked(lambda f: struck(0.3, WOOD, f, 0.045, 0.4), "G4", "G4", "D5")


@sound("orb_buff", "buff", "blue orb: charges the buff")
def _():
    return picked(lambda f: chime(0.5, f, 0.10), "B4", "E5", "G5", "B5")


@sound("pick_nitro", "buff", "violet bottle: nitro")
def _():
    fizz = sweep(noise(0.5, 800, 7000), curve(0.5, (0, 1500), (0.5, 4500), smooth=True), 0.5) * decay(0.5, 0.10, 0.02)
    return mix(ringing(0.3, (740, 1, 0.03), (1480, 0.5, 0.02)), (fizz, 0.05, 0.8),
               (tone(0.25, curve(0.25, (0, 330), (0.25, 660), smooth=True), 2500) * decay(0.25, 0.07, 0.01), 0.05, 0.6))


@sound("pick_water", "buff", "water: cools the delivery truck's load")
def _():
    drop = lambda f: sine(0.11, curve(0.11, (0, f), (0.11, f * 2.1), smooth=True)) * decay(0.11, 0.025, 0.006)
    return mix(drop(420), (drop(560), 0.09), (drop(760), 0.18), (noise(0.3, 400, 2500, -3) * decay(0.3, 0.05, 0.01), 0, 0.8))


# ---------------------------------------------------------------- events of a round

@sound("light_chain", "event", "traffic light is lowered or raised on its chain")
def _():
    links = [(struck(0.09, METAL, rng.uniform(1100, 1700), 0.011, 0.6), 0.055 * i, 0.4 + 0.04 * i) for i in range(11)]
    return mix(*links, (struck(0.35, METAL, 380, 0.05, 0.6), 0.66, 1.3), (noise(0.08, 100, 900) * decay(0.08, 0.015), 0.66, 1))


@sound("round_start", "event", "round is launched from the lobby")
def _():
    rev = curve(0.9, (0, 60), (0.35, 190), (0.5, 130), (0.9, 260), smooth=True)
    return mix(tone(0.9, rev, rev * 9) * curve(0.9, (0, 0.2), (0.3, 1), (0.5, 0.7), (0.8, 1), (0.9, 0)),
               *[(horn(0.3, note(n), half=0.12), 0.5, 0.3) for n in ("E4", "B4", "E5")])


def beep(length, *names):
    return sum(horn(length, note(n), 2800, half=length * 0.45) for n in names)


@sound("count_3", "event", "yellow light, three")
def _():
    return mix(beep(0.3, "D4", "D5"), (struck(0.1, METAL, 900, 0.012), 0, 0.4))


@sound("count_2", "event", "yellow light, two")
def _():
    return mix(beep(0.3, "G4", "G5"), (struck(0.1, METAL, 900, 0.012), 0, 0.4))


@sound("count_1", "event", "yellow light, one")
def _():
    return mix(beep(0.3, "B4", "B5"), (struck(0.1, METAL, 900, 0.012), 0, 0.4))


@sound("count_go", "event", "green light", offset=2)
def _():
    return mix(beep(0.9, "G4", "B4", "D5", "G5"), (struck(0.4, METAL, 600, 0.05), 0, 0.5),
               (sine(0.4, curve(0.4, (0, 150), (0.4, 50), smooth=True)) * decay(0.4, 0.07), 0, 0.8))


def tune(names, gap, half=0.10, last=0.22, echo=0.0):
    """A series of bells, `gap` seconds apart. The last one rings longer."""
    bells = [(chime(5 * (last if i == len(names) - 1 else half), note(n), last if i == len(names) - 1 else half), gap * i)
             for i, n in enumerate(names)]
    x = mix(*bells)
    return mix(x, (x, 0.16, echo)) if echo else x


@sound("checkpoint", "event", "checkpoint passed")
def _():
    return mix(tune(("B4", "E5"), 0.08, last=0.14), (noise(0.12, 600, 3500) * decay(0.12, 0.02), 0, 0.3))


@sound("lap", "event", "lap completed")
def _():
    return mix(tune(("E5", "G5", "A5", "B5"), 0.09, echo=0.2), (horn(0.2, note("E4"), half=0.07), 0.27, 0.35))


@sound("final_lap", "event", "last lap begins", offset=1)
def _():
    call = [(horn(0.14, note(n), half=0.08), 0.13 * i, 0.6) for i, n in enumerate(("E4", "E4", "G4"))]
    end = [(horn(0.7, note(n), 3000, half=0.2), 0.39, 0.45) for n in ("E4", "B4", "E5")]
    return mix(*call, *end, *[(chime(0.3, note("E6"), 0.06), 0.39 + 0.1 * i, 0.3) for i in range(5)])


@sound("place_up", "event", "player gains a place", offset=-3)
def _():
    return mix(tune(("A4", "B4", "E5"), 0.055, 0.05, 0.09))


@sound("place_down", "event", "player loses a place", offset=-3)
def _():
    fall = lambda n: tone(0.16, note(n), 1400, "square") * decay(0.16, 0.045, 0.005)
    return mix(fall("B3"), (fall("A3"), 0.09), (fall("E3"), 0.18))


@sound("time_low", "event", "last seconds of a round, one tick", offset=-4)
def _():
    return mix(struck(0.12, METAL, 820, 0.02, 0.5), (chime(0.2, note("E5"), 0.03), 0, 0.8))


@sound("goal_horn", "event", "goal", offset=2)
def _():
    blow = curve(1.7, (0, 0), (0.06, 1), (1.35, 0.9), (1.7, 0))
    horns = sum(tone(1.7, note(n) * curve(1.7, (0, 0.94), (0.09, 1), (1.4, 1), (1.7, 0.95)), 2300, peak=0.5)
                for n in ("E3", "A3", "B3", "E4"))
    return drive(horns * blow * 0.5, 1.5)


@sound("crowd_cheer", "event", "crowd of machines cheers")
def _():
    roar = sweep(noise(2.6, 200, 4000, -3), curve(2.6, (0, 450), (0.5, 1100), (2.6, 600), smooth=True), 0.8)
    parts = [roar * curve(2.6, (0, 0), (0.35, 1), (1.2, 0.8), (2.6, 0)) * 0.9]
    for i in range(26):                             # small horns and whistles
        f = note(("E4", "G4", "A4", "B4", "E5")[i % 5]) * rng.uniform(0.97, 1.03)
        d = rng.uniform(0.12, 0.4)
        voice = tone(d, f * curve(d, (0, 0.8), (d / 3, 1.1), (d, 0.9)), 1800, "pulse") * curve(d, (0, 0), (0.03, 1), (d, 0))
        parts.append((voice, rng.uniform(0.05, 1.9), rng.uniform(0.2, 0.6)))
    return room(mix(*parts), 0.8, 0.4)


@sound("ball_kick", "impact", "car hits the ball")
def _():
    return mix(sine(0.35, curve(0.35, (0, 330), (0.05, 130), (0.35, 90), smooth=True)) * decay(0.35, 0.045) * 0.8,
               noise(0.05, 300, 3500) * decay(0.05, 0.008) * 2, (ringing(0.3, (370, 0.6, 0.05), (590, 0.4, 0.03)), 0.004))


@sound("ball_bounce", "impact", "ball meets ground or wall", offset=-4)
def _():
    return mix(sine(0.25, curve(0.25, (0, 240), (0.04, 125), (0.25, 140), smooth=True)) * decay(0.25, 0.035) * 0.6,
               ringing(0.25, (390, 0.6, 0.04), (640, 0.3, 0.025)), noise(0.03, 200, 1500) * decay(0.03, 0.005) * 0.8)


# ---------------------------------------------------------------- treasure hunt

@sound("treasure_fall", "event", "treasure falls from the sky")
def _():
    whistle = curve(1.9, (0, 1650), (1.9, 330), smooth=True)
    rush = sweep(noise(1.9, 100, 5000, -2), curve(1.9, (0, 1800), (1.9, 500), smooth=True), 0.7)
    near = curve(1.9, (0, 0.05), (1.85, 1), (1.9, 0))
    return (sine(1.9, whistle * (1 + 0.01 * sine(1.9, 9))) * 0.5 + rush * 1.2) * near


@sound("treasure_land", "event", "treasure hits the ground", offset=2)
def _():
    return mix(explosion(1.1, 50, 0.09, 0), (struck(0.9, METAL, 300, 0.12, 0.7), 0.02, 0.35),
               *[(chime(0.4, note(n), 0.08), 0.2 + 0.09 * i, 0.45) for i, n in enumerate(("B5", "G5", "E5"))])


@sound("treasure_take", "event", "treasure is picked up")
def _():
    return mix((struck(0.2, METAL, 420, 0.03), 0, 0.5), tune(("E5", "B5", "G5", "B5", "E6"), 0.07, echo=0.25))


@sound("treasure_lost", "event", "treasure falls off the car")
def _():
    return mix(*[(struck(0.3, METAL, f, 0.04), t, l) for f, t, l in ((520, 0, 1), (430, 0.16, 0.7), (390, 0.27, 0.45))],
               (tone(0.4, curve(0.4, (0, 330), (0.4, 165), smooth=True), 1300, "square") * decay(0.4, 0.1, 0.01), 0, 0.5))


@sound("treasure_home", "event", "treasure is delivered", offset=1)
def _():
    coins = [(chime(0.2, rng.uniform(1900, 2900), 0.03), 0.5 + 0.045 * i, 0.25) for i in range(10)]
    return mix(tune(("D5", "G5", "B5", "D6"), 0.1, echo=0.2), *coins,
               *[(horn(0.6, note(n), half=0.15), 0.3, 0.25) for n in ("G4", "B4", "D5")])


# ---------------------------------------------------------------- delivery and damage

@sound("fire_loop", "loop", "fire", loop=True)
def _():
    flames = noise(2.5, 60, 900, -4) * (1 + 2 * np.abs(noise(2.5, 0.5, 7)))
    clicks = np.maximum(0, noise(2.5, 20, 900) - 0.85) * 5
    return flames + ring_filter(clicks * noise(2.5, 600, 4500), "high", 500) * 2.5


@sound("water_steam", "event", "water meets hot metal")
def _():
    hiss = sweep(noise(1.5, 500, 8000, -1), curve(1.5, (0, 4200), (1.5, 1500), smooth=True), 0.7)
    return mix(hiss * curve(1.5, (0, 0), (0.03, 1), (0.4, 0.55), (1.5, 0)) ** 1.3,
               (noise(0.3, 150, 1200) * decay(0.3, 0.05), 0, 0.8))


@sound("water_splash", "event", "car falls into water")
def _():
    wave = sweep(noise(1.2, 100, 6000, -2), curve(1.2, (0, 600), (0.12, 2200), (1.2, 450), smooth=True), 0.9)
    bubbles = [(sine(0.1, curve(0.1, (0, f), (0.1, 1.8 * f), smooth=True)) * decay(0.1, 0.02, 0.008), 0.45 + 0.08 * i, 0.3)
               for i, f in enumerate((260, 340, 230, 390, 300, 450))]
    return mix(wave * decay(1.2, 0.16, 0.02) * 2, sine(0.3, curve(0.3, (0, 120), (0.3, 45), smooth=True)) * decay(0.3, 0.06), *bubbles)


@sound("overheat_alarm", "loop", "load is too hot", loop=True)
def _():
    ring = lambda n: tone(0.2, note(n), 2400, "square") * curve(0.2, (0, 0), (0.006, 1), (0.15, 0.8), (0.2, 0))
    x = mix(ring("B4"), (ring("G4"), 0.25), (ring("B4"), 0.5), (ring("G4"), 0.75))
    return np.pad(x, (0, samples(1.0) - len(x)))


@sound("trailer_explosion", "weapon", "trailer explodes", offset=1.5)
def _():
    return mix(explosion(1.0, 58, 0.09, 0), (explosion(2.2, 40, 0.24, 12), 0.16))


@sound("wreck", "weapon", "car is destroyed")
def _():
    dying = curve(1.1, (0, 170), (1.1, 28), smooth=True)
    wheel = [(struck(0.25, METAL, 620 - 40 * i, 0.03), 0.5 + t, 0.22) for i, t in enumerate((0, 0.2, 0.34, 0.44, 0.5, 0.54))]
    return mix(explosion(1.3, 55, 0.11, 5), (tone(1.1, dying, dying * 8) * decay(1.1, 0.2, 0.01), 0.05, 0.4), *wheel)


@sound("respawn", "event", "car respawns")
def _():
    start = curve(0.7, (0, 45), (0.3, 60), (0.5, 170), (0.7, 120), smooth=True)
    return mix(tone(0.7, start, start * 10) * curve(0.7, (0, 0), (0.05, 0.7), (0.5, 1), (0.7, 0)) * 0.8,
               *[(chime(0.5, note(n), 0.09), 0.12 * i, 0.5) for i, n in enumerate(("E4", "B4", "E5"))])


# ---------------------------------------------------------------- interface

@sound("ui_click", "interface", "every button")
def _():
    return mix(ringing(0.07, (1250, 1, 0.006), (2100, 0.4, 0.004)), (ringing(0.05, (620, 0.7, 0.008)), 0.012))


@sound("ui_back", "interface", "back, close")
def _():
    return mix(ringing(0.07, (780, 1, 0.007), (1300, 0.3, 0.004)), (ringing(0.05, (430, 0.9, 0.01)), 0.016))


@sound("ui_tab", "interface", "another tab or page", offset=-1)
def _():
    return mix(sweep(noise(0.075, 500, 5000), curve(0.075, (0, 900), (0.075, 3000), smooth=True), 0.5) * curve(0.075, (0, 0), (0.04, 1), (0.075, 0)) * 0.8,
               (ringing(0.04, (1500, 0.6, 0.006)), 0.04))


@sound("ui_buy", "interface", "purchase", offset=2)
def _():
    return mix(struck(0.08, METAL, 700, 0.01), (chime(0.5, note("B5"), 0.06), 0.06), (chime(0.6, note("E6"), 0.12), 0.13),
               *[(chime(0.1, rng.uniform(2200, 3000), 0.02), 0.14 + 0.035 * i, 0.2) for i in range(4)])


@sound("ui_poor", "interface", "not enough money", offset=1)
def _():
    no = lambda f: tone(0.11, f, 1000, "square") * curve(0.11, (0, 0), (0.005, 1), (0.08, 0.8), (0.11, 0))
    return mix(no(note("G3")), (no(note("E3")), 0.13))


@sound("ui_gear", "interface", "part mounted on the car", offset=1)
def _():
    ratchet = [(struck(0.05, METAL, 1000 + 60 * i, 0.006), 0.035 * i, 0.5) for i in range(5)]
    return mix(*ratchet, (struck(0.25, METAL, 480, 0.03, 0.6), 0.19))


@sound("ui_upgrade", "interface", "part or power-up upgraded", offset=2)
def _():
    motor = curve(0.3, (0, 130), (0.3, 390), smooth=True)
    return mix(tone(0.3, motor, motor * 5) * curve(0.3, (0, 0), (0.02, 0.6), (0.26, 1), (0.3, 0)) * 0.6,
               (struck(0.2, METAL, 620, 0.02), 0.28, 0.7), *[(chime(0.5, note(n), 0.10), 0.3 + 0.06 * i, 0.7) for i, n in enumerate(("E5", "B5", "E6"))])


@sound("ui_level_up", "interface", "new player level or league", offset=4)
def _():
    return mix(tune(("E5", "G5", "B5", "D6", "E6"), 0.085, echo=0.25),
               *[(horn(0.9, note(n), 2400, half=0.22), 0.34, 0.25) for n in ("E4", "A4", "B4", "E5")])


@sound("box_shake", "interface", "loot box rattles", offset=2)
def _():
    return mix(*[(struck(0.12, WOOD, rng.uniform(260, 420), 0.015), 0.065 * i, rng.uniform(0.6, 1)) for i in range(6)],
               *[(struck(0.08, METAL, rng.uniform(1200, 1900), 0.012), 0.03 + 0.07 * i, 0.3) for i in range(5)])


@sound("box_open", "interface", "loot box bursts open", offset=5)
def _():
    lid = [(struck(0.25, WOOD, 240, 0.03), 0, 1), (noise(0.15, 150, 2500) * decay(0.15, 0.02), 0, 1.2)]
    glow = [(tone(1.1, note(n), curve(1.1, (0, 300), (0.3, 3200), (1.1, 600), smooth=True)) * curve(1.1, (0, 0), (0.15, 1), (1.1, 0)), 0.05, 0.25)
            for n in ("G3", "D4", "A4", "B4")]
    return mix(*lid, *glow, *[(chime(0.4, note(n), 0.08), 0.12 + 0.055 * i, 0.3) for i, n in enumerate(("G5", "B5", "D6", "G6", "B6"))])


def card(length, names, shine):
    flip = sweep(noise(0.12, 400, 6000), curve(0.12, (0, 900), (0.12, 3200), smooth=True), 0.6) * curve(0.12, (0, 0), (0.05, 1), (0.12, 0))
    bells = [(chime(length, note(n), length / 6), 0.09 + 0.07 * i, 0.8) for i, n in enumerate(names)]
    dust = [(chime(0.25, note(("G6", "B6", "D7", "A6")[i % 4]), 0.04), 0.35 + 0.06 * i, 0.16) for i in range(shine)]
    return mix((flip, 0, 1.4), *bells, *dust)


@sound("card_common", "interface", "card turned: common")
def _():
    return card(0.3, ("G5",), 0)


@sound("card_rare", "interface", "card turned: rare", offset=2)
def _():
    return card(0.6, ("G5", "B5", "D6"), 4)


@sound("card_mythic", "interface", "card turned: mythic", offset=5)
def _():
    chord = [(horn(1.4, note(n), 2600, half=0.35), 0.3, 0.28) for n in ("G3", "D4", "G4", "B4", "D5")]
    return room(mix(card(0.9, ("D5", "G5", "B5", "D6", "G6"), 14), *chord,
                    (sine(0.5, curve(0.5, (0, 130), (0.5, 45), smooth=True)) * decay(0.5, 0.1), 0.3, 0.8)), 0.9, 0.25)


@sound("coins_loop", "interface", "displayed amount is counting up", loop=True)
def _():
    x = mix(*[(chime(0.12, f, 0.02), 0.06 * i, l) for i, (f, l) in enumerate(
        ((2093, 1), (2349, 0.7), (2093, 0.8), (2637, 0.7), (2093, 1), (2349, 0.7), (1976, 0.8), (2637, 0.7)))])
    n = samples(0.48)
    x = np.pad(x, (0, 2 * n - len(x)))
    return x[:n] + x[n:]                            # the end of the last chimes continues at the start of the loop


@sound("ui_toast", "interface", "message slides in")
def _():
    return mix((sweep(noise(0.15, 300, 4000), curve(0.15, (0, 600), (0.15, 1800), smooth=True), 0.5) * curve(0.15, (0, 0), (0.1, 1), (0.15, 0)), 0, 0.8),
               (chime(0.35, note("G5"), 0.06), 0.1), (chime(0.4, note("B5"), 0.08), 0.17))


@sound("ui_timer", "interface", "waiting time is over, for example of a loot box", offset=2)
def _():
    bell = [(chime(0.25, note("E6"), 0.05, 0.8), 0.055 * i, 0.5) for i in range(6)]
    return mix(*bell, (chime(0.7, note("B5"), 0.14), 0.36, 0.9))
