"""The music. Song.section in band.py explains the notation. All keys contain the notes E, G, A, B and D, which the
effects use. `python3 music.py` checks the songs without rendering them."""
from band import Song, above
from recipe import sound


def track(name, use, loop=False):
    def add(write):
        def make():
            song = write()
            return song.mixdown(0 if song.loop else 1)
        make.write = write
        sound(name, "music", use, loop=loop)(make)
        return write
    return add


BACKBEAT = "....X.......X..."
FILL = "....X..o..X.XoXX"
EIGHTHS = "x.x.x.x.x.x.x.x."


@track("drOMvex_GarageMusic", "garage and menus", loop=True)
def garage():
    """Synth-funk."""
    s = Song("E", "dorian", 102, swing=0.57)
    groove = dict(kick="X.....x.x.......X.....x...x.x...", snare="....X..o.o..X..o", hat="x.xox.xox.xox.xo",
                  funk_bass="R..r..o.v.r.f.n.R..r..o...fvo.n.", clank="..............x.......x.........")
    comp = "x--...x....x-...x--...x......x-."
    hook = ("r:2 5:2 8:3 7:1 5:2 r:2 4:2 5:2 | 6:3 5:1 4:4 r:2 3:2 4:2 r:2 |"
            "r:2 5:2 8:3 7:1 5:2 r:2 7:2 8:2 | 9:3 8:1 6:6 r:6 |"
            "r:2 5:2 8:3 7:1 5:2 r:2 4:2 5:2 | 6:3 5:1 4:4 r:2 3:2 4:2 r:2 |"
            "r:2 5:2 8:3 7:1 10:2 r:2 9:2 8:2 | 6:3 5:1 4:4 r:8")
    s.section("intro", "1s 4s 1s 4s", **{**groove, "snare": 32 * "." + BACKBEAT + FILL}, piano=comp, ratchet="..x.......x.....")
    s.section("A", "1s 4s 1s 4s 1s 4s 1s 4s", **{**groove, "snare": 7 * "....X..o.o..X..o" + FILL},
              piano=comp, wah=hook, cymbal="X" + 127 * ".")
    s.section("B", "3 7 4 1 3 7 4 5", **{**groove, "funk_bass": "R.-.r.o.r.-.f.n."}, clap=BACKBEAT, pad="x---------------",
              brass=("......x..x......", -3), cymbal="X" + 127 * ".", shaker=EIGHTHS,
              lead="7:6 8:2 9:4 10:4 | 9:6 8:2 7:8 | 6:6 7:2 8:4 9:4 | 8:6 7:2 5:8 |"
                   "7:6 8:2 9:4 10:4 | 11:6 10:2 9:8 | 8:3 r:1 8:3 r:1 6:4 4:4 | 5:4 r:4 5:2 7:2 9:2 r:2")
    s.section("machines", "1s 1s 4s 4s", kick="X...x...X...x...", clank="..x..x....x..x..", ratchet="....x.......x...",
              piston="........X.......", funk_bass=groove["funk_bass"], hat=EIGHTHS, snare=48 * "." + FILL,
              bell="r:8 8:2 10:2 8:2 7:2 | 5:4 r:12 | r:8 8:2 11:2 10:2 8:2 | 6:4 r:12")
    s.section("A2", "1s 4s 1s 4s 1s 4s 1s 4s", **{**groove, "snare": 7 * "....X..o.o..X..o" + FILL}, clap=BACKBEAT,
              clav="x.x..x.x.x..x.x.", piano=comp, wah=hook, cymbal="X" + 127 * ".", shaker=EIGHTHS,
              brass=(112 * "." + "x--x--x---......", 0),
              bell="r:16 | r:8 8:2 6:2 4:2 r:2 | r:16 | r:8 6:2 8:2 11:2 r:2")
    return s


@track("drOMvex_ingame_02", "round: desert", loop=True)
def desert():
    """Rock."""
    s = Song("E", "minor", 138, swing=0.52, borrowed="5b 7#")
    beat = dict(kick="X..x..x.X.x...x.", snare=BACKBEAT, hat=EIGHTHS)
    gallop = "R.rrR.rrR.rrR.rn"
    riff = ("1:2 1:1 1:1 3:2 1:2 4:2 3:2 1:2 0:2 | 1:2 1:1 1:1 3:2 1:2 5b:2 4:2 3:2 1:2")
    verse = ("1:3 3:3 5:2 8:6 r:2 | 7:3 5:3 4:2 5:6 r:2 | 6:3 5:3 3:2 5:4 3:4 | 4:3 5:3 4:2 2:6 r:2 |"
             "1:3 3:3 5:2 8:6 r:2 | 9:3 10:3 9:2 8:6 r:2 | 10:3 9:3 8:2 6:4 5:4 | 7:3 6:3 4:2 7:4 r:4")
    s.section("riff", "1 1 1 1", octave=2, guitar=riff, pick_bass=gallop, hat=EIGHTHS, kick=32 * "." + 2 * "X...x...X...x...",
              snare=48 * "." + "X.x.X.x.XxXxXXXX", cymbal="X" + 63 * ".")
    s.section("A", "1 1 6 7 1 1 6 7", **beat, pick_bass=gallop, muted="x.xxx.xxx.xxx.xx", twang=verse,
              cymbal="X" + 127 * ".", clank="....x.......x..x")
    s.section("B", "6 3 7 1 6 3 4 5M", kick="X.....x.X.x.....", snare=7 * BACKBEAT + FILL, open_hat="x...x...x...x...",
              guitar="X-----x-X-------", pick_bass="R.r.r.r.r.r.r.n.", cymbal="X" + 63 * ".",
              lead="8:6 7:2 8:4 10:4 | 9:2 10:2 9:2 7:6 r:4 | 7:6 6:2 7:4 9:4 | 8:8 r:4 5:2 7:2 |"
                   "8:6 7:2 8:4 10:4 | 12:6 11:2 10:4 9:4 | 11:4 10:4 8:4 6:4 | 7#:4 9:4 12:4 r:4",
              bell=("10:8 8:8 | 7:8 5:8 | 9:8 7:8 | 10:8 8:8 | 10:8 8:8 | 7:8 5:8 | 8:8 6:8 | 9:8 7#:8", -4))
    s.section("riff 2", "1 1 1 1", octave=2, guitar=riff, pick_bass=gallop, tom="X..x..x.X..x..x.", kick="X...X...X...X...",
              anvil="X...............", snare=48 * "." + FILL)
    s.section("canyon", "1 6 4 5M 1 6 4 5M", octave=4, kick="X.........x.....", snare="........X.......", shaker=EIGHTHS,
              pick_bass="R-----r-f-----n.", pad="x---------------", clank="......x.......x.",
              whistle="5:8 3:4 4:4 | 3:12 r:4 | 4:8 6:4 5:4 | 2:4 5:8 r:4 |"
                      "8:8 7:4 5:4 | 6:8 5:4 3:4 | 4:6 5:2 6:4 8:4 | 7#:12 r:4",
              tom=112 * "." + "x...x...x.x.XXXX")
    s.section("A2", "1 1 6 7 1 1 6 7", **{**beat, "snare": 7 * BACKBEAT + FILL}, pick_bass=gallop, guitar=("X-x.x-x.X-x.x-x.", -4),
              twang=verse, second=above(verse), cymbal="X" + 63 * ".", clank="....x.......x..x")
    return s


@track("drOMvex_ingame_01", "round: city", loop=True)
def city():
    """Funk with short notes and wide gaps."""
    s = Song("D", "dorian", 114, swing=0.56)
    groove = dict(kick="X..x..x...x.....X..x..x.....x.x.", snare="....X..o....X.o.", hat="xoxxxoxxxoxxxoxx", clap=BACKBEAT,
                  funk_bass="R.r.o..r..v.o.n.R.r.o..r..f.v.n.")
    clav = "..x.x..x..x.x.x."
    hook = ("8:1 r:1 8:2 r:2 7:2 8:3 r:1 5:2 7:2 | r:2 3:2 4:2 5:3 r:1 4:2 3:2 1:2 |"
            "8:1 r:1 8:2 r:2 7:2 8:3 r:1 9:2 8:2 | 6:3 r:1 4:3 r:1 6:4 r:4 |"
            "8:1 r:1 8:2 r:2 7:2 8:3 r:1 5:2 7:2 | r:2 3:2 4:2 5:3 r:1 4:2 3:2 1:2 |"
            "10:3 9:1 7:4 10:3 9:1 7:4 | 9:3 8:1 7:4 9:4 r:4")
    s.section("intro", "1s 1s 4s 4s", **{**groove, "snare": 48 * "." + FILL, "clap": BACKBEAT}, clav=clav, anvil="X" + 31 * ".")
    s.section("A", "1s 1s 4s 4s 1s 1s 3 7", **groove, clav=clav, lead=hook, cymbal="X" + 127 * ".",
              brass=(48 * "." + "........x..x.x.." + 48 * "." + "............x-x-", -2))
    s.section("B", "7 4 1 1 7 4 5 5", kick="X...x...X...x.x.", snare=7 * "....X..o....X.o." + FILL, hat="..x...x...x...x.", shaker="xxxxxxxxxxxxxxxx",
              funk_bass="R.o.r.o.r.o.r.n.", pad="x---------------", piano="x--x--x-..x--...", cymbal="X" + 63 * ".",
              wah="9:6 7:2 9:4 11:4 | 13:6 12:2 11:8 | 10:3 r:1 10:2 9:2 8:4 r:4 | r:4 5:2 7:2 8:2 7:2 5:4 |"
                  "9:6 7:2 9:4 11:4 | 13:4 15:4 13:4 11:4 | 12:6 11:2 9:8 | 12:3 r:1 12:3 r:1 12:2 11:2 9:2 r:2")
    s.section("machines", "1s 1s 4s 4s", kick="X...X...X...X...", clap=BACKBEAT, ratchet="..x...x...x...x.", clank="x..x..x.....x...",
              funk_bass=groove["funk_bass"], snare=48 * "." + "X.x.X.x.XxXxXXXX",
              brass=("8:1 r:1 8:1 r:3 10:2 9:2 r:2 8:1 r:3 | r:16", 0), bell="r:16 | r:8 12:2 10:2 9:2 8:2")
    s.section("A2", "1s 1s 4s 4s 1s 1s 3 7", **{**groove, "snare": 7 * "....X..o....X.o." + FILL}, clav=clav, lead=hook, bell_up=(hook, -4),
              piano="x--...x-....x-..", cymbal="X" + 63 * ".", shaker=EIGHTHS,
              brass=("x..x............" + 32 * "." + "........x..x.x..", -2))
    return s


@track("drOMvex_ingame_03", "round: works", loop=True)
def works():
    """Industrial rock to the rhythm of a press."""
    s = Song("B", "minor", 126, borrowed="2b")
    press = dict(kick="X...X...X...X.x.", snare=BACKBEAT, piston="......X.......X.", clank="x..x..x...x.x...", hat="..x...x...x...x.")
    riff = ("1:2 r:1 1:1 1:2 3:2 r:2 1:2 2b:2 1:2 | 1:2 r:1 1:1 1:2 4:2 r:2 3:2 2b:2 0:2")
    hook = ("5:4 r:2 5:2 6:4 5:4 | 3:6 4:2 1:4 r:4 | 5:4 r:2 5:2 8:4 7:4 | 6:6 5:2 3:4 r:4 |"
            "5:4 r:2 5:2 6:4 5:4 | 3:6 4:2 1:4 r:4 | 5:4 r:2 5:2 8:4 10:4 | 9:6 7:2 4:4 r:4")
    s.section("riff", "1 1 1 1", octave=1, growl=riff, kick="X...X...X...X...", piston="......X.......X.", clank=32 * "." + 2 * "x..x..x...x.x...",
              anvil="X" + 31 * ".", snare=48 * "." + FILL)
    s.section("A", "1 1 1 6 1 1 1 7", octave=3, **press, growl=("R..rr.f...r.o.r.", 0), muted="x.xx..x.x.xx..x.", siren=hook, cymbal="X" + 127 * ".")
    s.section("B", "6 7 1 1 6 7 4 5", octave=3, **{**press, "snare": 7 * BACKBEAT + FILL}, growl="R.r.r.r.r.r.r.n.", guitar="X-------X-----x-",
              pad="x---------------", cymbal="X" + 63 * ".", shaker="xxxxxxxxxxxxxxxx",
              lead="8:8 6:4 8:4 | 9:8 7:4 9:4 | 10:6 9:2 8:8 | r:4 5:4 8:4 10:4 |"
                   "13:6 12:2 10:8 | 11:6 9:2 7:8 | 8:4 11:4 13:8 | 12:12 r:4")
    s.section("machines", "1 1 1 1", octave=1, growl=(riff, -2), kick="X..X..X.X..X..X.", anvil="X.......x..x....", clank="..x.x...x.x...x.",
              ratchet="....x.......x.x.", piston="..X.......X.....", tom=48 * "." + "X.x.X.x.XxXxXXXX")
    s.section("A2", "1 1 1 6 1 1 1 7", octave=3, **press, growl="R..rr.f...r.o.r.", guitar="X--X--X-X--X--X-", siren=hook, bell_up=(hook, -3),
              cymbal="X" + 63 * ".", shaker="xxxxxxxxxxxxxxxx")
    s.section("riff 2", "1 1 1 1", octave=1, growl=riff, **{**press, "snare": 3 * BACKBEAT + FILL}, guitar="X---------------", anvil="X" + 31 * ".")
    return s


@track("drOMvex_victory", "end of a round: fanfare, then the results", loop=False)
def victory():
    s = Song("G", "major", 120, swing=0.55, loop=False)
    call = ("5:2 5:1 5:1 8:4 5:2 8:2 10:4 | 11:6 10:2 8:4 11:4 | 12:6 11:2 9:4 12:4 | 10:4 12:4 15:6 r:2")
    ride = ("r:2 5:2 8:3 7:1 5:2 r:2 6:2 5:2 | 4:3 r:1 6:4 8:4 r:4 | r:2 5:2 8:3 7:1 5:2 r:2 8:2 9:2 | 9:3 8:1 7:6 5:6 |"
            "10:3 r:1 10:2 9:2 8:4 6:4 | 8:3 r:1 8:2 6:2 4:4 6:4 | 7:4 9:4 12:4 11:4 | 10:6 8:2 8:4 r:4")
    groove = dict(kick="X.....x.X..x..x.", snare="....X..o....X..o", hat=EIGHTHS, clap=BACKBEAT, funk_bass="R..r..o.r.f.o.n.")
    s.section("fanfare", "1 4 5 1", octave=3, brass=call, guitar="X---X---X---X---", pick_bass="R...r...r...r.n.",
              kick="X...X...X...X...", snare="XxxxX...XxxxX..." * 3 + FILL, cymbal="X" + 15 * ".", bell_up=(48 * "r:1 " + "8:2 10:2 12:2 15:2 r:8", 0))
    s.section("ride", "1 4 1 5 6 4 5 1", **groove, piano="x--...x....x-...", lead=ride, cymbal="X" + 127 * ".")
    s.section("ride 2", "1 4 1 5 6 4 5 1", **{**groove, "snare": 7 * "....X..o....X..o" + FILL}, clav="x.x..x.x.x..x.x.", pad="x---------------",
              wah=ride, bell=(ride, -4), brass=("......x..x......", -4), cymbal="X" + 63 * ".", shaker=EIGHTHS)
    s.section("end", "1 4 5 1", octave=3, brass=call, guitar="X---X---X---X---" * 3 + "X---X---X-------", pick_bass="R...r...r...r.n." * 3 + "R...r...R-------",
              kick="X...X...X...X..." * 3 + "X...X...X.......", snare="XxxxX...XxxxX..." * 3 + "X...X...X.......",
              cymbal="X" + 15 * "." + 32 * "." + "........X.......")
    return s


@track("drOMvex_defeat", "round lost: the engine dies, then the results", loop=False)
def defeat():
    s = Song("E", "minor", 92, swing=0.58, loop=False)
    groove = dict(kick="X.....x...x.....", snare="....x.......x..o", hat="x.x.x.x.x.x.x.xo", funk_bass="R--...o.v-..f.n.")
    sigh = ("r:2 5:2 8:4 5:2 7:2 4:4 | 3:6 5:2 3:4 r:4 | r:2 4:2 6:4 4:2 5:2 3:4 | 2:6 4:2 4:4 r:4 |"
            "r:2 5:2 8:4 5:2 7:2 4:4 | 3:6 5:2 8:4 r:4 | 9:4 7:4 4:4 2:4 | 5:8 3:4 r:4")
    s.section("run down", "1 5", octave=3, brass_up=("8:3 r:1 7:3 r:1 6:3 r:1 5:4 | 4:3 r:1 2:3 r:9", 4),
              second_up=("5:3 r:1 5:3 r:1 3:3 r:1 3:4 | 2:3 r:1 0:3 r:9", 3), run_down="r:16 | r:4 2:12",
              pick_bass="R---R---R---R---" + "R---R-----------", kick="X...X...X...X..." + "X...X...........",
              clank="x...x...x...x..." + "x...x..x...x....", tom="X...X...X...X..." + "X...X...........", cymbal="X" + 31 * ".",
              anvil=16 * "." + "..............X.")
    s.section("walk home", "1 3 4 7 1 6 7 3", **groove, piano="x--...x-....x-..", twang=sigh, shaker=EIGHTHS)
    s.section("plans", "1 3 4 7 1 6 7 3", **groove, pad="x---------------", piano="x--...x-....x-..", wah=(sigh, -1), clap=BACKBEAT,
              bell_up=("r:16 | r:4 5:2 7:2 10:4 r:4 | r:16 | r:4 4:2 7:2 9:4 r:4", 0))
    s.section("end", "1", kick="X...............", funk_bass="R-----------....", piano="x-----------....", pad="x---------------",
              twang="5:2 7:2 8:12", bell_up="r:4 5:2 8:2 10:2 12:6", anvil=("X...............", -4))
    return s


@track("drOMvex_boxes", "opening loot boxes", loop=True)
def boxes():
    """A music box that builds up suspense."""
    s = Song("G", "major", 108, swing=0.55)
    wonder = ("5:2 r:2 8:2 r:2 7:2 5:2 3:2 r:2 | 6:2 r:2 8:2 r:2 10:4 r:4 | 11:2 10:2 8:2 r:2 6:2 8:2 r:4 | 9:6 7:2 5:4 r:4 |"
              "5:2 r:2 8:2 r:2 7:2 5:2 3:2 r:2 | 6:2 r:2 8:2 r:2 12:4 r:4 | 13:2 11:2 9:2 r:2 11:2 9:2 r:4 | 7:2 r:2 9:2 r:2 12:4 r:4")
    clock = dict(ratchet="x.......x.......", clank=("....x.......x...", -3), shaker=EIGHTHS)
    s.section("A", "1 6 4 5 1 6 2 5", **clock, pizz="x...x...x...x...", pick_bass="R.....f.r.....n.", bell=wonder, kick="X.......x.......")
    s.section("B", "4 3 2 5 4 3 2 5", kick="X.....x.X.......", snare=96 * "." + BACKBEAT + "x.x.x.x.xxxxXXXX", hat=EIGHTHS, clap=BACKBEAT,
              funk_bass="R..r..o...r.f.n.", piano="x--...x-..x-....", pad="x---------------",
              wah="8:4 6:2 4:2 6:8 | 7:4 5:2 3:2 5:8 | 6:4 4:2 2:2 4:8 | 5:4 7:4 9:4 r:4 |"
                  "11:4 10:2 8:2 11:8 | 10:4 9:2 7:2 10:8 | 9:4 8:2 6:2 9:8 | 9:2 10:2 11:2 12:2 12:4 r:4")
    s.section("A2", "1 6 4 5 1 6 2 5", **clock, kick="X.....x.X..x..x.", snare=7 * BACKBEAT + FILL, hat=EIGHTHS, funk_bass="R..r..o...r.f.n.",
              clav="..x...x...x...x.", bell=wonder, lead=(wonder, -3), brass=("......x..x......", -5), cymbal="X" + 127 * ".")
    return s


if __name__ == "__main__":
    for write in (garage, city, desert, works, victory, defeat, boxes):
        song = write()
        print(f"{write.__name__:8} {song.at(song.bars * 16):5.1f} s, {song.check()}")
