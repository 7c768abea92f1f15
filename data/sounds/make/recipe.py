"""The list of all sounds. A recipe is a function with @sound above it that returns the samples."""
SOUNDS = {}


def sound(name, kind, use, loop=False, offset=0.0):
    """The kind sets the loudness of the file; `offset` in dB makes a single one softer or louder.
    sounds.json sets how the game plays the file."""
    def add(make):
        SOUNDS[name] = dict(name=name, kind=kind, use=use, loop=loop, offset=offset, make=make)
        return make
    return add
