#pragma once
// Images by name: files in data/pictures, models as they look in a tile ("models/car_tinker", see Portraits.h), and a
// copy of the screen.
#include "engine/maths/Maths.h"
#include <string>
#include <string_view>

class GlTexture;

struct Sprite
{
    const GlTexture* texture = nullptr; // null until it is loaded
    // From the lower left corner of the texture. Upside down by default, because files start with the top row.
    Rect part{0, 1, 1, -1};
    Vector2 size{0, 0}; // pixels
};

class Sprites
{
public:
    static bool Exists(std::string_view name); // doesn't load it
    // Only call this if Drawing::IsOn(). The reference is valid for the whole run; in real time, the texture can be
    // loaded a few frames later. "maps/Football_00" is data/pictures/maps/Football_00.png. "models/" is followed by the
    // name of a model, its parts and its paint, see Portraits.h. A missing image is logged once, and drawn as a
    // checkerboard.
    static const Sprite& Find(std::string_view name);
    // For images of models: returns the name of a larger version, for half a screen. There is only one of these at a
    // time. Returns other names unchanged.
    static std::string Large(std::string_view name);
    static void Expect(std::string_view name);      // starts to load a file on a worker thread, before it is needed
    static void SetToScreen(std::string_view name); // copies the last frame, with the interface; only one at a time
    static void Unload(); // frees all images except the copy of the screen; Find loads them again
};
