#pragma once
// Renders levels, models and effects for one camera after another.
// All faces are flat-shaded, so light, fog and grading are computed for each vertex, once in sunlight and once in
// shade; a pixel only mixes the two. SmoothEdges and Blur are the only post-processing.
#include "engine/drawing/Blends.h"
#include "engine/drawing/Drawn.h"
#include "engine/drawing/Theme.h"

enum class Quality
{
    Low,    // no shadows, except the soft disc that cars have at any quality
    Medium, // shadows, and edges smoothed by SmoothEdges
    High    // multisampling instead of SmoothEdges, and models also cast shadows on themselves and each other
};

struct DrawnModel // one model in one frame
{
    const DrawnMesh* mesh = nullptr;
    Matrix4 place{1}; // model to world
    // Matrices within the model, at least as many as the mesh has parts; null: all parts are at rest.
    const Matrix4* parts = nullptr;
    std::array<Vector3, 4> colors{Vector3(1), Vector3(1), Vector3(1), Vector3(1)}; // paint, paintDark, accent, accent2
    Vector4 cover{0, 0, 0, 0}; // overlay color, blended over the surface by its alpha
    float ownLight = 0;        // emission, in addition to the theme's `ownLight`
    float cutoff = 0;          // how much has dissolved, 0 to 1
    float alpha = 1;           // below 1 it is transparent
    std::uint32_t layers = 1;  // bit mask: the layer of its object
    bool castsShadow = true;
};

struct View // one camera in one frame
{
    Matrix4 toCamera{1}, projection{1};
    Viewpoint viewpoint;
    Rect pixels;
    const GlTarget* into = nullptr; // null: the window
    Quality quality = Quality::Medium;
    bool HasShadows() const { return quality != Quality::Low; }
    std::uint32_t layers = ~0u;
    const Color* background = nullptr; // null: draws on top of what is there
    bool clearsDepth = true;
    float edge = 0;  // vignette, in addition to the theme's
    float shine = 0; // how clearly the ground reflects models
    // Lookup table for colors, applied after the theme's grading. `lookupBlend`: how strongly, from 0 to 1.
    const GlTexture* lookup = nullptr;
    float lookupBlend = 0;
    bool IsRecolored() const { return lookup && lookupBlend > 0; }
    std::uint32_t ownColors = 0; // layers whose models and levels the lookup table doesn't change
};

// Projections to clip space, where depth goes from -1 at `near` to 1 at `far`.
Matrix4 Perspective(float height, float widthToHeight, float near, float far); // `height`: field of view in degrees
Matrix4 Parallel(float height, float widthToHeight, float near, float far);    // `height`: metres

class Renderer
{
public:
    Renderer();
    ~Renderer();
    void WarmUp(); // allocates the shadow maps of large levels

    void Draw(const View& view, const Theme& theme, std::span<DrawnLevel* const> levels,
              std::span<const DrawnModel> models, const Blends* blends);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
