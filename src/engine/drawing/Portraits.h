#pragma once
// Pictures of models for tiles and cards of the interface. The oldest make room for new ones: bots never look alike.
#include "engine/drawing/Renderer.h"

struct Portrait
{
    const GlTexture* texture = nullptr;
    Rect part;          // of the texture, 0 to 1, from its lower left corner: just the model
    Vector2 size{0, 0}; // pixels
};

class Portraits
{
public:
    static constexpr int Side = 256; // pixels, of the longer side of a picture
    static constexpr int Most = 128; // at a time, 43 MB: far more than are ever seen together
    static constexpr int LargeSide = 1024;
    static inline void (*onDropped)(std::string_view name) = nullptr; // whoever keeps it asks for it again

    // "car_tinker+fire_rocket+wheel_gold#FFC83D": a model, what it wears, and its paint. Worn things sit where they
    // belong: weapons on the roof, gears around, wheels on the wheels. "box_wins+open" shows a box with its lid up.
    // "large/" before all that gives one for half a screen; there is one of these at a time.
    const Portrait* Find(std::string_view name, Renderer& renderer); // none, and logged once, if there is no such model

    static bool CanTake(std::string_view name); // there is such a model

private:
    struct Assembly;
    static Vector2 Draw(const Assembly& assembly, float turn, Renderer& renderer, const GlTexture& onto); // its size
    void Take(const Assembly& assembly, float turn, Renderer& renderer, std::size_t number, Portrait& into);
    void TakeLarge(const Assembly& assembly, float turn, Renderer& renderer, std::string_view name, Portrait& into);
    std::size_t MakeRoom(std::string_view name); // gives its place
    void Drop(const std::string& name);
    std::map<std::string, Portrait, std::less<>> known;
    std::vector<std::unique_ptr<GlTexture>> sheets;
    std::vector<std::string> names; // by place, four a sheet
    std::size_t taken = 0;
    GlTexture last; // where each is drawn before it is copied to its place
    GlTexture large;
    std::string nameOfLarge;
};
