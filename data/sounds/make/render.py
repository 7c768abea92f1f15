"""Renders all sounds. Use the script `run`, which checks the dependencies."""
import json
import sys
from multiprocessing import Pool
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parent))
import effects, engines, finish, music, synth       # noqa: effects, engines and music add their recipes to SOUNDS
from recipe import SOUNDS

OUT = Path(__file__).resolve().parent.parent
QUALITY = {"music": 1.5, "engine": 4.0}              # Vorbis quality; 3 for other kinds


def render(name):
    s = SOUNDS[name]
    synth.seed(name)
    x = finish.finish(s["make"](), s["kind"], s["loop"], s["offset"])
    save = finish.write_loop if s["loop"] and s["kind"] != "music" else finish.write
    save(OUT / f"{name}.ogg", x, QUALITY.get(s["kind"], 3.0))
    return name, round(len(x) / synth.RATE, 3)


def main():
    wanted = [a for a in sys.argv[1:] if not a.startswith("-")]
    unknown = [w for w in wanted if not any(w in n for n in SOUNDS)]
    if unknown:
        sys.exit(f"There is no sound with {' or '.join(unknown)} in its name. Available: {' '.join(sorted(SOUNDS))}")
    names = [n for n in SOUNDS if not wanted or any(w in n for w in wanted)]
    names.sort(key=lambda n: SOUNDS[n]["kind"] != "music")        # longest first
    with Pool() as pool:
        for name, seconds in pool.imap_unordered(render, names):
            print(f"{name:32} {seconds:7.2f} s", flush=True)
    table = json.loads((OUT / "sounds.json").read_text())
    known = {row["name"] for row in table}
    for s in SOUNDS.values():
        if s["name"] not in known:                    # existing entries may have been edited by hand
            loop = {"loop": True} if s["loop"] and s["kind"] != "music" else {}
            group = {"music": {"group": "Music"}, "interface": {"group": "Interface"}}.get(s["kind"], {})
            table.append(dict(name=s["name"], use=s["use"], volume=0.8, **loop, **group))
    (OUT / "sounds.json").write_text("[\n" + ",\n".join(json.dumps(row) for row in table) + "\n]\n")
    if "--check" in sys.argv:
        import check
        check.main(names)


if __name__ == "__main__":
    main()
