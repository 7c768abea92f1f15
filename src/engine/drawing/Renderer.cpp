#include "Renderer.h"
#include "engine/core/Log.h"
#include "Frustum.h"
#include "Noise.h"
#include "SmoothEdges.h"
#include "WorldPrograms.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <ranges>
#include <string>

Matrix4 Perspective(float height, float widthToHeight, float near, float far)
{
    return glm::perspectiveLH_NO(height * ToRadians, widthToHeight, near, far);
}

Matrix4 Parallel(float height, float widthToHeight, float near, float far)
{
    const float y = height / 2, x = y * widthToHeight;
    return glm::orthoLH_NO(-x, x, -y, y, near, far);
}

struct Renderer::Parts
{
    WorldPrograms programs;
    ShadowTools levelShadows;
    GlTexture modelShadows; // shadows of models on the ground, in screen space
    GlTexture nearToSun;    // depth map of models, seen from the sun
    Matrix4 toNear{1};      // world to `nearToSun`: texture coordinates, and depth from 0 to 1
    int finer = 2;          // resolution of `modelShadows` relative to the view
    GlGeometry box;         // from -1 to 1
    GlGeometry grid;        // covers the view
    GlTexture noise, noShadows;
    SmoothEdges edges;
    GlTarget smooth; // multisampled, at least as large as the view
    // Resolved copy of `smooth`. Resolving directly into the window fails if the window has another format.
    GlTexture joined;

    // --- the view that is being drawn
    unsigned viewNumber = 0;
    const View* view = nullptr;
    const Theme* theme = nullptr;
    Matrix4 toClip{1};
    const GlTexture* boundShadows = nullptr;
    struct Seen
    {
        float depth;
        const DrawnModel* model;
        const DrawnLevel* level; // casts shadows on the model
        bool hasGround = false;  // the ground below shows its shadow and reflection
        Vector4 ground{0};       // plane of the ground: normal, and distance from the origin
        Vector4 shadowed{0};     // plane on which the shadow falls: `ground`, tilted toward the end of the shadow
        Vector3 fall{0};         // from the top of the model to the end of its shadow
    };
    std::vector<Seen> seen;
    std::vector<const DrawnLevel*> levels;
    struct SeenSquare
    {
        float depth;
        const DrawnMesh* square;
    };
    std::vector<SeenSquare> squares;
    std::array<Matrix4, MeshVertex::PartCount> placed;

    void Use(Program& program, const DrawnLevel* level);
    void SetShadows(Program& program, const DrawnLevel* level);
    void BindShadows(const DrawnLevel* level);
    void ShowSmooth(const View& view);
    void FindSeen(std::span<const DrawnModel> models, const Frustum& frustum);
    void DrawSolid(const Frustum& frustum);
    void DrawOnGround(const Frustum& frustum);
    void DrawSeeThrough(const Blends* blends);
    void PlaceParts(const Program& program, const DrawnModel& model);
    void DrawModel(const DrawnModel& model, const DrawnLevel* level, const Vector4* mirror = nullptr);
    static constexpr float HighestCaster = 15; // metres; models that are higher above the ground cast no shadow on it
    void FindGround(Seen& each, const Bounds& bounds) const;
    // Returns the vector from a point at this height above the ground to its shadow.
    Vector3 ShadowFall(float height) const { return theme->toSun * (-height / std::max(theme->toSun.y, 0.2f)); }
    void DrawMirrored();
    void DrawLevel(const DrawnLevel& level, const Frustum& frustum);
    bool SeesSky() const;
    void DrawSky();
    void DrawMarks(const DrawnLevel& level, const Frustum& frustum);
    void PressShadows();
    void LookFromSun();
    void DrawShadows();
    void UseBlend(float lift, const Matrix4& placed, const DrawnLevel* shadows = nullptr);
};

constexpr int GridWidth = 20, GridHeight = 12;
constexpr float AboveGround = 0.1f; // metres that marks are moved toward the camera, or the ground would hide them

static GlGeometry Grid() // from -1 to 1
{
    std::vector<Vector3> corners;
    for (int y = 0; y < GridHeight; y++)
        for (int x = 0; x < GridWidth; x++)
            for (const Vector2 corner :
                 {Vector2(0, 0), Vector2(1, 0), Vector2(0, 1), Vector2(0, 1), Vector2(1, 0), Vector2(1, 1)})
                corners.emplace_back((Vector2(x, y) + corner) / Vector2(GridWidth, GridHeight) * 2.f - 1.f, 0);
    GlGeometry grid(sizeof(Vector3), {{GlType::Float, 3, 0}});
    grid.SetVertices(corners.data(), corners.size() * sizeof(Vector3));
    return grid;
}

Renderer::Renderer() : parts(std::make_unique<Parts>())
{
    const std::uint8_t low = 0;
    parts->noShadows = GlTexture({.width = 1, .height = 1, .format = GlFormat::Grey}, &low);
    parts->noise = GlTexture({.width = 32, .height = 32, .format = GlFormat::Grey, .depth = 32, .repeat = true},
                             CloudyNoise(32, 32, 32, 4).data());
    constexpr Vector3 corners[] = {{-1, -1, -1}, {1, -1, -1}, {-1, 1, -1}, {1, 1, -1},
                                   {-1, -1, 1},  {1, -1, 1},  {-1, 1, 1},  {1, 1, 1}};
    constexpr std::uint16_t sides[] = {0, 1, 3, 0, 3, 2, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
                                       2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 3, 7, 1, 7, 5};
    parts->box = GlGeometry(sizeof(Vector3), {{GlType::Float, 3, 0}});
    parts->box.SetVertices(corners, sizeof corners);
    parts->box.SetIndices(std::span(sides));
    parts->grid = Grid();
}

Renderer::~Renderer() = default;

void Renderer::WarmUp()
{
    for (int i = 0; i < 2; ++i)
        parts->levelShadows.large.emplace_back(ShadowTools::Large);
}

void Renderer::Parts::Use(Program& program, const DrawnLevel* level)
{
    program.program.Use();
    BindShadows(level); // all programs share this texture unit, and the last one might have drawn another level
    if (program.knows == viewNumber)
    {
        if (program.level != level)
            SetShadows(program, level);
        return;
    }
    program.knows = viewNumber;
    const Theme& t = *theme;
    const Grading& g = t.grading;
    GlProgram::Set(program.view, toClip);
    GlProgram::Set(program.eye, view->viewpoint.eye);
    GlProgram::Set(program.toSun, t.toSun);
    GlProgram::Set(program.sun, t.sun);
    GlProgram::Set(program.sky, t.sky);
    GlProgram::Set(program.ground, t.ground);
    GlProgram::Set(program.fog, Vector4(t.fog.r, t.fog.g, t.fog.b, t.fogFrom));
    GlProgram::Set(program.gradeA,
                   Vector4(g.contrast, g.pivot, g.saturation, 1 / std::max(0.01f, t.fogTo - t.fogFrom)));
    constexpr float darkestEdge = 0.8f; // cars at the edge of the screen remain visible
    GlProgram::Set(program.gradeB, Vector4(g.shadows, std::min(darkestEdge, g.edge + view->edge)));
    GlProgram::Set(program.gradeC, Vector4(g.lights, view->lookup ? view->lookupBlend : 0));
    GlProgram::Set(program.darkness, t.ShadowTint());
    GlProgram::Set(program.toNear, toNear);
    SetShadows(program, level);
}

void Renderer::Parts::SetShadows(Program& program, const DrawnLevel* level)
{
    program.level = level;
    GlProgram::Set(program.toShadows, level && level->shadows ? level->toShadows : Matrix4(0));
}

void Renderer::Parts::BindShadows(const DrawnLevel* level)
{
    const GlTexture* wanted = level && level->shadows ? &level->shadows : &noShadows;
    if (wanted == boundShadows)
        return;
    boundShadows = wanted;
    wanted->Bind(ShadowUnit);
}

void Renderer::Parts::ShowSmooth(const View& view)
{
    if (view.into)
        return smooth.CopyTo(view.into, view.pixels, view.pixels);
    if (joined.Form().width != smooth.Width() || joined.Form().height != smooth.Height())
        joined = GlTexture({.width = smooth.Width(), .height = smooth.Height()});
    const GlTarget between(joined);
    smooth.CopyTo(&between, view.pixels, view.pixels);
    between.CopyTo(nullptr, view.pixels, view.pixels);
}

static void BeginPicture(const Rect& pixels, bool hasDepth)
{
    Gl::SetViewport(pixels);
    Gl::SetScissor(pixels);
    Gl::SetStencilOnce(false);
    Gl::SetBlend(GlBlend::Off);
    Gl::SetFaces(false);
    Gl::SetDepth(hasDepth, hasDepth);
}

void Renderer::Draw(const View& view, const Theme& theme, std::span<DrawnLevel* const> levels,
                    std::span<const DrawnModel> models, const Blends* blends)
{
    Parts& p = *parts;
    p.levels.clear();
    for (DrawnLevel* level : levels)
        if (level->layers & view.layers)
        {
            p.levels.push_back(level);
            if (view.HasShadows())
                level->PrepareShadows(p.levelShadows, theme.toSun, levels.size() == 1);
        }

    const GlTarget* into = view.into;
    if (view.quality == Quality::High)
    {
        const int width = int(view.pixels.Right()), height = int(view.pixels.Top());
        if (p.smooth.Width() < width || p.smooth.Height() < height)
            p.smooth = GlTarget(std::max(width, p.smooth.Width()), std::max(height, p.smooth.Height()), 4);
        into = &p.smooth;
    }
    // The texture for smoothing begins at the lower left corner of the window. If the viewport begins elsewhere, old
    // pixels next to it would bleed in.
    const bool smoothsEdges = view.quality == Quality::Medium && !view.into && (view.background || view.clearsDepth) &&
                              view.pixels.x == 0 && view.pixels.y == 0;
    if (smoothsEdges)
        into = &p.edges.Into(view.pixels);
    if (smoothsEdges && !view.background)
        GlTarget::CopyWindow(*into, view.pixels, view.pixels);

    p.viewNumber++;
    p.view = &view;
    p.theme = &theme;
    p.toClip = view.projection * view.toCamera;
    p.boundShadows = nullptr;
    p.noise.Bind(NoiseUnit);
    if (view.lookup)
        view.lookup->Bind(LookupUnit);

    const Frustum frustum(p.toClip);
    p.FindSeen(models, frustum);
    if (view.HasShadows())
        p.PressShadows();
    if (view.quality == Quality::High && !p.seen.empty())
        p.LookFromSun();

    into ? into->Bind() : GlTarget::BindWindow();
    BeginPicture(view.pixels, true);
    Gl::Clear(view.background, view.clearsDepth);
    p.DrawSolid(frustum);
    p.DrawOnGround(frustum);
    p.DrawSeeThrough(blends);
    if (into == &p.smooth)
        p.ShowSmooth(view);
    if (smoothsEdges)
        p.edges.Show(view.pixels);
    GlTarget::BindWindow();
    Gl::NoScissor();
}

void Renderer::Parts::FindSeen(std::span<const DrawnModel> models, const Frustum& frustum)
{
    seen.clear();
    for (const DrawnModel& model : models)
    {
        if (!(model.layers & view->layers))
            continue;
        const Bounds bounds = Moved(model.mesh->bounds, model.place);
        const auto isSeen = [&](Vector3 fall) // objects outside the view can cast shadows into it
        {
            constexpr float swing = 0.5f; // metres by which moving parts can reach out of the bounds
            return frustum.Sees({glm::min(bounds.low, bounds.low + fall), glm::max(bounds.high, bounds.high + fall)},
                                swing);
        };
        // Finding the ground takes longer, so assume the longest shadow first.
        if (!isSeen(view->HasShadows() ? ShadowFall(bounds.high.y - model.place[3].y + HighestCaster) : Vector3(0)))
            continue;
        const Vector3 middle = bounds.Middle();
        const DrawnLevel* level = nullptr;
        for (const DrawnLevel* candidate : levels)
            if (!level || candidate->Covers(middle))
                level = candidate;
        Seen each{Dot(middle - view->viewpoint.eye, view->viewpoint.forward), &model, level};
        if (view->HasShadows())
            FindGround(each, bounds);
        if (isSeen(each.fall))
            seen.push_back(each);
    }
    std::sort(seen.begin(), seen.end(), [](const auto& a, const auto& b) { return a.depth < b.depth; });
}

void Renderer::Parts::DrawSolid(const Frustum& frustum)
{
    Gl::SetFaces(true);
    for (const Seen& each : seen)
        if (each.model->alpha >= 1)
            DrawModel(*each.model, each.level);
    for (const DrawnLevel* level : levels)
        DrawLevel(*level, frustum);
    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    if (view->background && view->clearsDepth)
        DrawSky();
}

void Renderer::Parts::DrawOnGround(const Frustum& frustum)
{
    Gl::SetBlend(GlBlend::Over);
    for (const DrawnLevel* level : levels)
        if (!level->markPieces.empty())
        {
            UseBlend(AboveGround, level->Placed(), view->HasShadows() ? level : nullptr);
            DrawMarks(*level, frustum);
        }
    if (view->HasShadows())
        DrawShadows();
    if (view->shine > 0 && view->HasShadows())
        DrawMirrored();
}

void Renderer::Parts::DrawSeeThrough(const Blends* blends)
{
    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Over);
    if (blends)
    {
        UseBlend(AboveGround, Matrix4(1));
        blends->DrawGround();
    }
    Gl::SetFaces(true);
    for (const Seen& each : seen | std::views::reverse)
        if (each.model->alpha < 1)
            DrawModel(*each.model, each.level);
    Gl::SetFaces(false);
    if (blends)
    {
        UseBlend(0, Matrix4(1));
        blends->DrawAir();
    }
    Gl::SetBlend(GlBlend::Off);
}

void Renderer::Parts::PlaceParts(const Program& program, const DrawnModel& model)
{
    const int count = model.mesh->parts;
    for (int i = 0; i < count; i++)
        placed[std::size_t(i)] = model.parts ? model.place * model.parts[i] : model.place;
    GlProgram::Set(program.parts, std::span<const Matrix4>(placed.data(), std::size_t(count)));
}

void Renderer::Parts::DrawModel(const DrawnModel& model, const DrawnLevel* level, const Vector4* mirror)
{
    unsigned variant = WithParts;
    if (view->IsRecolored() && !(model.layers & view->ownColors))
        variant |= WithLookup;
    if (model.cutoff > 0)
        variant |= Dissolving;
    if (model.alpha < 1 || mirror)
        variant |= SeeThrough;
    if (mirror)
        variant |= Mirrored;
    else if (view->quality == Quality::High)
        variant |= Near;
    Program& program = programs.Lit(view->quality == Quality::Low ? variant | Sunny : variant);
    Use(program, level);
    if (mirror)
        GlProgram::Set(program.plane, *mirror);
    PlaceParts(program, model);
    const Vector3 slots[6] = {Vector3(1),      model.colors[0], model.colors[1],
                              model.colors[2], model.colors[3], Vector3(1)};
    GlProgram::Set(program.slots, std::span<const Vector3>(slots));
    GlProgram::Set(program.cover, model.cover);
    GlProgram::Set(program.look,
                   Vector3(model.cutoff, mirror ? view->shine : model.alpha, model.ownLight + theme->ownLight));
    const bool turnedOver = glm::determinant(glm::mat3(model.place)) < 0; // mirrored, as some parts on the left are
    if (mirror)
        Gl::SetFaces(false); // reflections show the underside, where cars have no faces
    else if (turnedOver)
        Gl::SetFaces(true, true);
    model.mesh->geometry.Draw(0, model.mesh->indices);
    if (mirror || turnedOver)
        Gl::SetFaces(true);
}

void Renderer::Parts::DrawLevel(const DrawnLevel& level, const Frustum& frustum)
{
    squares.clear();
    for (const DrawnMesh& square : level.squares)
        if (frustum.Sees(square.inWorld, 0))
            squares.push_back({Dot(square.inWorld.Middle() - view->viewpoint.eye, view->viewpoint.forward), &square});
    if (squares.empty())
        return;
    std::sort(squares.begin(), squares.end(), [](const auto& a, const auto& b) { return a.depth < b.depth; });

    const bool moved = level.Placed() != Matrix4(1);
    unsigned variant = moved ? unsigned(WithParts) : 0;
    if (view->IsRecolored() && !(level.layers & view->ownColors))
        variant |= WithLookup;
    Program& program = programs.Lit(view->quality == Quality::Low ? variant | Sunny : variant);
    Use(program, &level);
    if (moved)
    {
        const Vector3 slots[6] = {Vector3(1), Vector3(1), Vector3(1), Vector3(1), Vector3(1), Vector3(1)};
        GlProgram::Set(program.parts, level.Placed());
        GlProgram::Set(program.slots, std::span<const Vector3>(slots));
        GlProgram::Set(program.cover, Vector4(0));
        GlProgram::Set(program.look, Vector3(0, 1, 0));
    }
    for (const SeenSquare& seen : squares)
        seen.square->geometry.Draw(0, seen.square->indices);
}

// Returns false if the ground of a level fills all corners of the view, as it does in a race.
bool Renderer::Parts::SeesSky() const
{
    constexpr float lowest = -3; // metres; lowest land beside a road
    const Matrix4& p = view->projection;
    const Viewpoint& viewpoint = view->viewpoint;
    for (const Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)})
    {
        const Vector3 way =
            viewpoint.forward + viewpoint.right * (corner.x / p[0][0]) + viewpoint.up * (corner.y / p[1][1]);
        const Vector3 at = viewpoint.eye - way * ((viewpoint.eye.y - lowest) / way.y);
        DrawnLevel::Ground ground;
        if (p[3][3] != 0 || way.y >= 0 ||
            std::ranges::none_of(levels, [&](const DrawnLevel* level) { return level->FindGround(at, ground); }))
            return true;
    }
    return false;
}

void Renderer::Parts::DrawSky()
{
    const bool graded = view->IsRecolored();
    if ((theme->grading.edge + view->edge <= 0 && !graded) || !SeesSky())
        return; // clearing the view was enough
    Program& sky = graded ? programs.skyLookup : programs.sky;
    Use(sky, nullptr);
    GlProgram::Set(sky.background, *view->background);
    grid.Draw(0, GridWidth * GridHeight * 6);
}

void Renderer::Parts::DrawMarks(const DrawnLevel& level, const Frustum& frustum)
{
    std::size_t first = 0, end = 0; // range of consecutive visible pieces, which become one draw call
    for (const DrawnLevel::MarkPiece& piece : level.markPieces)
    {
        if (!frustum.Sees(piece.inWorld, 0))
        {
            level.marks.Draw(first, end - first);
            first = piece.end;
        }
        end = piece.end;
    }
    level.marks.Draw(first, end - first);
}

void Renderer::Parts::FindGround(Seen& each, const Bounds& bounds) const
{
    const DrawnModel& model = *each.model;
    DrawnLevel::Ground below;
    if (!model.castsShadow || !model.mesh->casters || model.alpha < 1 || model.cutoff > 0.5f || !each.level)
        return;
    const Vector3 at(model.place[3]);
    if (!each.level->FindGround(at, below) || at.y > below.height + HighestCaster)
        return;
    each.hasGround = true;
    // The ground can be as steep as the sunlight beside rocks and wrecks. On such a plane, the shadow of a car that
    // passes them would reach across the screen.
    if (Dot(below.up, theme->toSun) < theme->toSun.y * 0.5f)
        below.up = Up;
    const Vector3 foot{at.x, below.height, at.z};
    each.ground = each.shadowed = Vector4(below.up, Dot(below.up, foot));

    // Shadows are long in a low sun. The plane is tilted, so that the shadow of a pole in the sand reaches the road.
    constexpr float shortest = 2;    // metres; the plane isn't tilted for shorter shadows
    constexpr float steepest = 0.3f; // highest slope of the tilted plane
    const float height = bounds.high.y - below.height;
    each.fall = ShadowFall(height);
    const Vector3 tip = foot + each.fall;
    const float length = Length(Flat(tip - foot));
    if (length < shortest || !each.level->FindGround(tip, below))
        return;
    const Vector3 along = Vector3(tip.x, below.height, tip.z) - foot;
    if (std::abs(along.y) > length * steepest)
        return;
    const Vector3 up = Normalized(glm::cross(glm::cross(along, Vector3(each.ground)), along));
    each.shadowed = Vector4(up, Dot(up, foot));
}

// Draws everything twice: first only its depth, or parts would shine through one another.
void Renderer::Parts::DrawMirrored()
{
    Gl::SetDepth(true, true);
    Gl::SetBlend(GlBlend::Over);
    for (const bool colors : {false, true})
    {
        Gl::SetColorWriting(colors);
        for (const Seen& each : seen)
            if (each.hasGround)
                DrawModel(*each.model, each.level, &each.ground);
    }
}

void Renderer::Parts::PressShadows()
{
    if (std::ranges::none_of(seen, &Seen::hasGround))
        return;
    constexpr float large = 2048; // pixels; some graphics cards don't support textures larger than twice that
    finer = std::max(view->pixels.Right(), view->pixels.Top()) > large ? 1 : 2;
    const int width = int(view->pixels.Right()) * finer, height = int(view->pixels.Top()) * finer;
    const GlTextureForm& form = modelShadows.Form();
    if (form.width < width || form.height < height)
        modelShadows = GlTexture(
            {.width = std::max(width, form.width), .height = std::max(height, form.height), .format = GlFormat::Grey});
    const GlTarget intoShadows(modelShadows);
    intoShadows.Bind();
    const float times = float(finer);
    const Rect pixels{view->pixels.x * times, view->pixels.y * times, view->pixels.width * times,
                      view->pixels.height * times};
    BeginPicture(pixels, false);
    const Color nothing{0, 0, 0, 0};
    Gl::Clear(&nothing, false);
    for (const Seen& each : seen)
        if (each.hasGround)
        {
            Use(programs.pressed, each.level);
            PlaceParts(programs.pressed, *each.model);
            GlProgram::Set(programs.pressed.plane, each.shadowed);
            each.model->mesh->geometry.Draw(0, each.model->mesh->casters);
        }
}

void Renderer::Parts::LookFromSun()
{
    constexpr float farthest = 40; // metres; models further away cast no shadows on others
    const Matrix4 turn = glm::lookAtLH(Vector3(0), -theme->toSun, std::abs(theme->toSun.y) > 0.99f ? Forward : Up);
    Bounds all{Vector3(1e9f), Vector3(-1e9f)};
    const auto casts = [](const Seen& each)
    {
        return each.depth < farthest && each.model->castsShadow && each.model->alpha >= 1 && each.model->cutoff <= 0.5f;
    };
    for (const Seen& each : seen | std::views::filter(casts))
    {
        const Bounds one = Moved(each.model->mesh->bounds, turn * each.model->place);
        all = {glm::min(all.low, one.low), glm::max(all.high, one.high)};
    }
    const Vector3 reach = glm::max(all.Size(), Vector3(0)) + 0.5f; // room for moving parts
    toNear = glm::scale(Matrix4(1), 1.f / reach) * glm::translate(Matrix4(1), reach * 0.5f - all.Middle()) * turn;

    constexpr float single = 10; // metres; a single car, as in the garage, needs fewer texels
    const int least = std::max(reach.x, reach.y) < single ? 1024 : 2048;
    if (nearToSun.Form().width < least)
        nearToSun = GlTexture({.width = least, .height = least, .format = GlFormat::Depth});
    const float size = float(nearToSun.Form().width);
    const GlTarget intoNear(nearToSun);
    intoNear.Bind();
    BeginPicture({0, 0, size, size}, true);
    Gl::Clear(nullptr, true);
    Gl::SetDepthOffset(2, 4);
    for (const Seen& each : seen | std::views::filter(casts))
    {
        Use(programs.nearest, each.level);
        PlaceParts(programs.nearest, *each.model);
        each.model->mesh->geometry.Draw(0, each.model->mesh->casters);
    }
    Gl::SetDepthOffset(0, 0);
    nearToSun.Bind(NearUnit);
}

void Renderer::Parts::DrawShadows()
{
    if (std::ranges::none_of(seen, &Seen::hasGround))
        return;
    Gl::SetDepth(true, false);
    Gl::SetFaces(false);
    Gl::SetBlend(GlBlend::Multiply);
    Gl::SetStencilOnce(true);
    modelShadows.Bind(ModelShadowUnit);
    constexpr float beside = 0.25f; // metres, for moving parts that reach out of the box
    Program& modelShadow = programs.modelShadow;
    modelShadow.program.Use();
    GlProgram::Set(modelShadow.finer, float(finer));
    for (const Seen& each : seen)
        if (each.hasGround)
        {
            Use(modelShadow, each.level);
            const Bounds& bounds = each.model->mesh->bounds;
            const Matrix4 around =
                glm::scale(glm::translate(each.model->place, bounds.Middle()), bounds.Size() * 0.5f + beside);
            GlProgram::Set(modelShadow.parts, around);
            GlProgram::Set(modelShadow.plane, each.shadowed);
            box.Draw(0, 36);
        }
    Gl::SetStencilOnce(false);
}

void Renderer::Parts::UseBlend(float lift, const Matrix4& placed, const DrawnLevel* shadows)
{
    const bool graded = view->IsRecolored();
    Program& program = shadows  ? graded ? programs.paintLookup : programs.paint
                       : graded ? programs.blendLookup
                                : programs.blend;
    Use(program, shadows);
    GlProgram::Set(program.lift, lift);
    GlProgram::Set(program.placed, placed);
}
