"""Measures the rendered files and draws their spectrograms to the folder SHEETS."""
import os
import tempfile
from pathlib import Path
import numpy as np
from PIL import Image, ImageDraw
import finish
from engines import ENGINES, STEPS, heard
from recipe import SOUNDS
from synth import RATE

OUT = Path(__file__).resolve().parent.parent
SHEETS = Path(os.environ.get("SHEETS") or tempfile.mkdtemp(prefix="sounds-"))


def spectrum(x):
    power = np.abs(np.fft.rfft(x * np.hanning(len(x)))) ** 2
    return np.fft.rfftfreq(len(x), 1 / RATE), power


def measure(name):
    s = SOUNDS[name]
    y = finish.read(OUT / f"{name}.ogg")
    x = y if y.ndim == 1 else y.mean(1)
    f, p = spectrum(x)
    size = int(0.005 * RATE)
    env = np.sqrt(np.convolve(x ** 2, np.ones(size) / size, "same"))
    loud = env > env.max() * 0.1
    m = dict(seconds=len(x) / RATE, lufs=finish.loudness(y, s["kind"], s["loop"]),
             peak=20 * np.log10(np.abs(y).max()), dc=abs(x.mean()), centroid=(f * p).sum() / p.sum(),
             harsh=100 * p[f > 10000].sum() / p.sum(), bass=100 * p[f < 200].sum() / p.sum(),
             rise=np.argmax(env > env.max() * 0.7) / RATE, body=loud.sum() / RATE,
             goal=finish.LOUDNESS[s["kind"]] + s["offset"])
    if s["loop"]:
        m["seam"] = finish.seam(y)
    return x, m


def faults(m):
    out = []
    if abs(m["lufs"] - m["goal"]) > 0.7:
        out.append(f"loudness off by {m['lufs'] - m['goal']:+.1f}")
    if m["peak"] > -0.3:
        out.append("peak")
    if m["dc"] > 0.002:
        out.append("dc")
    if m["harsh"] > 0.5:
        out.append("harsh")
    if m["bass"] > 88:
        out.append("inaudible on small speakers")
    if "seam" in m and max(m["seam"]) > 1.3:
        out.append("seam")
    return ", ".join(out)


def picture(x, width=300, height=170):
    """Draws the envelope, and below it the spectrogram from 60 Hz to 12 kHz."""
    image = np.zeros((height, width))
    top = 50
    edges = np.linspace(0, len(x), width + 1).astype(int)
    for c in range(width):
        h = int(np.abs(x[edges[c]:max(edges[c] + 1, edges[c + 1])]).max() * top / 2)
        image[top // 2 - h:top // 2 + h + 1, c] = 0.9
    size = 2048
    padded = np.pad(x, size // 2)
    rows = np.geomspace(12000, 60, height - top)
    bins = np.clip(rows * size / RATE, 1, size / 2 - 1)
    for c in range(width):
        at = int(c / width * len(x))
        power = np.abs(np.fft.rfft(padded[at:at + size] * np.hanning(size)))
        image[top:, c] = np.clip((20 * np.log10(np.interp(bins, np.arange(len(power)), power) + 1e-6) + 45) / 80, 0, 1)
    warm = np.stack([image ** 0.7, image ** 1.5, 0.25 + 0.5 * image * (1 - image)], 2)
    return Image.fromarray((warm * 255).clip(0, 255).astype(np.uint8))


def sheet(items, path, columns=6, width=300):
    rows = -(-len(items) // columns)
    page = Image.new("RGB", (columns * (width + 10), rows * 195), (20, 20, 26))
    pen = ImageDraw.Draw(page)
    for i, (name, x) in enumerate(items):
        left, top = i % columns * (width + 10), i // columns * 195
        page.paste(picture(x, width), (left, top + 18))
        pen.text((left + 4, top + 3), f"{name}  {len(x) / RATE:.2f} s", fill=(255, 255, 255))
    page.save(path)


def blended(engine, revs):
    """Approximates what the game plays at constant revolutions: a blend of the two nearest loops. See BlendAt() in
    src/engine/sound/EngineSound.cpp."""
    steps = list(STEPS.values())
    below = max(i for i in range(len(steps) - 1) if steps[i] <= revs or i == 0)
    way = np.log(heard(revs) / heard(steps[below])) / np.log(heard(steps[below + 1]) / heard(steps[below]))
    way = np.clip((way - 0.2) / 0.6, 0, 1)
    out = 0
    for i, level in (below, np.cos(way * np.pi / 2)), (below + 1, np.sin(way * np.pi / 2)):
        x = finish.read(OUT / f"engine_{engine}_{list(STEPS)[i]}.ogg")
        at = np.arange(int(1.5 * RATE)) * heard(revs) / heard(steps[i])
        out = out + level * np.interp(at % len(x), np.arange(len(x) + 1), np.append(x, x[0]))
    return out


def engine_table():
    print("engine: loudness (LUFS) and spectral centre (Hz) by revolutions")
    for engine in ENGINES:
        row = []
        for revs in (200, 500, 800, 1200, 1700, 2200, 2900, 3800, 4800, 6100, 6500):
            x = blended(engine, revs)
            f, p = spectrum(x)
            row.append(f"{revs}: {finish.loudness(x, 'engine', True):.1f}/{(f * p).sum() / p.sum():.0f}")
        print(f"  {engine:8}" + "  ".join(row))


def main(names):
    SHEETS.mkdir(parents=True, exist_ok=True)
    print(f"{'name':28}{'s':>6}{'LUFS':>7}{'peak':>6}{'centre':>7}{'<200':>6}{'>10k':>6}{'rise':>6}{'body':>6}  seam, faults")
    by_kind, bad = {}, 0
    for name in sorted(names, key=lambda n: list(SOUNDS).index(n)):
        x, m = measure(name)
        by_kind.setdefault(SOUNDS[name]["kind"], []).append((name, x))
        seam = " ".join(f"{v:.2f}" for v in m.get("seam", ()))
        bad += bool(faults(m))
        print(f"{name:28}{m['seconds']:6.2f}{m['lufs']:7.1f}{m['peak']:6.1f}{m['centroid']:7.0f}{m['bass']:6.0f}"
              f"{m['harsh']:6.2f}{m['rise']:6.3f}{m['body']:6.2f}  {seam} {faults(m)}")
    for kind, items in by_kind.items():
        sheet(items, SHEETS / f"{kind}.png", *((1, 1500) if kind == "music" else (6, 300)))
    if "engine" in by_kind:
        engine_table()
    size = sum(p.stat().st_size for p in OUT.glob("*.ogg"))
    print(f"{len(names)} sounds, {bad} with faults, {size / 1e6:.2f} MB in total; images in {SHEETS}")
