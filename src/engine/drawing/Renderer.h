#pragma once
// Draws the world: levels, models and what floats between them, as seen by one camera after another.
// All faces are flat, so light, fog and grading are worked out at their corners, once in sunlight and once in shade;
// a pixel only mixes the two. Nothing but the smoothing of edges passes over the finished picture.
#include "engine/drawing/Blends.h"
#include "engine/drawing/Drawn.h"
#include "engine/drawing/Theme.h"

enum class Quality
{
    Low,    // soft discs below what moves instead of shadows
    Medium, // shadows, and edges smoothed afterwards
    High    // several samples a pixel instead, and cars throw shadows on themselves
};

struct DrawnModel // one model in one frame
{
    const DrawnMesh* mesh = nullptr;
    Matrix4 place{1};               // from the model to the world
    const Matrix4* parts = nullptr; // within the model, as many as the mesh has; none: all parts are at rest
    std::array<Vector3, 4> colors{Vector3(1), Vector3(1), Vector3(1), Vector3(1)}; // paint, paintDark, accent, accent2
    Vector4 cover{0, 0, 0, 0}; // a color over everything, by its alpha
    float ownLight = 0;        // on top of the theme's
    float cutoff = 0;          // 0 to 1: so much of it has dissolved
    float alpha = 1;           // below 1 it is see-through
    std::uint32_t layers = 1;  // as a bit: which views show it
    bool castsShadow = true;
};

struct View // one camera in one frame
{
    Matrix4 toCamera{1}, projection{1};
    Sight sight;
    Rect pixels;
    const GlTarget* into = nullptr; // none: the window
    Quality quality = Quality::Medium;
    bool HasShadows() const { return quality != Quality::Low; }
    std::uint32_t layers = ~0u;
    const Color* background = nullptr; // none: draws over what is there
    bool clearsDepth = true;
    float edge = 0;                    // darkens the edges, on top of the theme
    float shine = 0;                   // how clearly the ground mirrors what moves on it
    const GlTexture* lookup = nullptr; // grading by a picture, and how far it replaces the theme's
    float lookupBlend = 0;
    bool IsRecolored() const { return lookup && lookupBlend > 0; }
    std::uint32_t ownColors = 0; // layers that the lookup picture leaves alone
};

// From -1 to 1 across the picture and into it, near things first. `height` in degrees or, seen flat, in metres.
Matrix4 Perspective(float height, float widthToHeight, float near, float far);
Matrix4 Parallel(float height, float widthToHeight, float near, float far);

class Renderer
{
public:
    Renderer();
    ~Renderer();
    void WarmUp(); // gets what large levels need

    void Draw(const View& view, const Theme& theme, std::span<DrawnLevel* const> levels,
              std::span<const DrawnModel> models, const Blends* blends);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
