#pragma once
// Images of models for tiles and cards of the interface. New images replace the oldest, because bots come in endless
// variety.
#include "engine/drawing/Renderer.h"

struct Portrait
{
    const GlTexture* texture = nullptr;
    Rect part;          // texture coordinates of the model, from 0 to 1, from the lower left corner
    Vector2 size{0, 0}; // pixels
};

class Portraits
{
public:
    static constexpr int Side = 256; // pixels, the longer side of an image
    static constexpr int Most = 128; // images at a time, 43 MB; far more than are ever visible together
    static constexpr int LargeSide = 1024;
    // Called when an image is dropped. It has to be requested again.
    static inline void (*onDropped)(std::string_view name) = nullptr;

    // Returns the image of a model, or null if there is no such model (logged once).
    // Names look like "car_tinker+fire_rocket+wheel_gold#FFC83D": a model, the parts attached to it, and its paint.
    // Parts are placed where they belong: weapons on the roof, gears around the car, wheels on the axles.
    // "box_wins+open" shows a box with an open lid. The prefix "large/" gives an image for half a screen; there is only
    // one of these at a time.
    const Portrait* Find(std::string_view name, Renderer& renderer);

    static bool CanTake(std::string_view name); // whether there is such a model

private:
    struct Assembly;
    // Returns the size of the model in pixels.
    static Vector2 Draw(const Assembly& assembly, float turn, Renderer& renderer, const GlTexture& onto);
    void Take(const Assembly& assembly, float turn, Renderer& renderer, std::size_t number, Portrait& into);
    void TakeLarge(const Assembly& assembly, float turn, Renderer& renderer, std::string_view name, Portrait& into);
    std::size_t MakeRoom(std::string_view name); // returns the slot
    void Drop(const std::string& name);
    std::map<std::string, Portrait, std::less<>> known;
    std::vector<std::unique_ptr<GlTexture>> sheets;
    std::vector<std::string> names; // by slot; a sheet has four
    std::size_t taken = 0;
    GlTexture last; // each image is drawn here, then copied to its slot
    GlTexture large;
    std::string nameOfLarge;
};
