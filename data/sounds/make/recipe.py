"""The list of all sounds. A recipe is a function that returns the samples and is decorated with @sound."""
SOUNDS = {}


def sound(name, kind, use, loop=False, offset=0.0):
    """`kind` determines the loudness of the file; `offset` changes it, in dB. The volume in the game is set in
    sounds.json."""
    def add(make):
        SOUNDS[name] = dict(name=name, kind=kind, use=use, loop=loop, offset=offset, make=make)
        return make
    return add
