#pragma once
// Pictures by name, for images: files below data/pictures, models as they look in a tile ("car_tinker", see
// Portraits.h), and what is drawn while the game runs.
#include "engine/maths/Maths.h"
#include <string>
#include <string_view>

class GlTexture;

struct Sprite
{
    const GlTexture* texture = nullptr; // none: not read yet, or missing
    Rect part{0, 1, 1, -1};             // of the texture, from its lower left corner; files have their rows from above
    Vector2 size{0, 0};                 // pixels
};

class Sprites
{
public:
    static bool Exists(std::string_view name); // without reading it
    // Only while drawing. "maps/red-canyon" is data/pictures/maps/red-canyon.png; "models/" and the name of a model,
    // with what it wears and its paint, is taken of that model: see Portraits.h. A missing one is logged once and
    // drawn as a visible stand-in. The reference stays good for the whole run; in real time its texture may come a few
    // frames later.
    static const Sprite& Find(std::string_view name);
    static std::string Large(std::string_view name); // the same, but a model's is sharp on half a screen; one at a time
    static void Expect(std::string_view name);       // will be seen soon: its file is read meanwhile, by another thread

    // For pictures that are drawn while the game runs: the texture must stay until another one is set, or none.
    static void Set(std::string_view name, const Sprite& sprite);
    static void SetToScreen(std::string_view name); // the last frame, with the interface; one at a time
    static void Unload();                           // all but those; they are made again when they are next seen
};
