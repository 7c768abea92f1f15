#include "Drawn.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <ranges>

Bounds Moved(const Bounds& bounds, const Matrix4& by)
{
    const Vector3 middle = Vector3(by * Vector4(bounds.Middle(), 1)), half = bounds.Size() * 0.5f;
    const Vector3 reach =
        glm::abs(Vector3(by[0])) * half.x + glm::abs(Vector3(by[1])) * half.y + glm::abs(Vector3(by[2])) * half.z;
    return {middle - reach, middle + reach};
}

static GlGeometry CornersOfMesh()
{
    return {sizeof(MeshVertex),
            {{GlType::Float, 3, 0},
             {GlType::SignedByte, 3, offsetof(MeshVertex, normal), true},
             {GlType::Byte, 1, offsetof(MeshVertex, slotAndPart)},
             {GlType::Byte, 4, offsetof(MeshVertex, color), true}}};
}

DrawnMesh::DrawnMesh(const Mesh& mesh)
    : geometry(CornersOfMesh()), indices(mesh.indices.size()), casters(mesh.casters), bounds(mesh.bounds)
{
    geometry.SetVertices(mesh.vertices.data(), mesh.vertices.size() * sizeof(MeshVertex));
    geometry.SetIndices(std::span(mesh.indices));
    for (const MeshVertex& corner : mesh.vertices)
        parts = std::max(parts, corner.Part() + 1);
}

DrawnLevel::DrawnLevel(const std::vector<Mesh>& meshes, const MarkMesh& markMesh)
{
    squares.reserve(meshes.size());
    bounds = meshes.empty() ? Bounds{} : meshes.front().bounds;
    for (const Mesh& mesh : meshes)
    {
        squares.emplace_back(mesh);
        bounds.low = glm::min(bounds.low, mesh.bounds.low);
        bounds.high = glm::max(bounds.high, mesh.bounds.high);
        for (const std::uint16_t corner : std::span(mesh.indices).first(mesh.casters))
        {
            const Vector3 at = mesh.vertices[corner].place;
            casters = {glm::min(casters.low, at), glm::max(casters.high, at)};
        }
    }
    marks = GlGeometry(sizeof(MarkVertex), {{GlType::Float, 3, 0}, {GlType::Byte, 4, 12, true}});
    marks.SetVertices(markMesh.vertices.data(), markMesh.vertices.size() * sizeof(MarkVertex));
    marks.SetIndices(std::span(markMesh.indices));
    constexpr std::size_t piece = 100 * 3; // indices; consecutive marks are usually close to each other
    for (std::size_t first = 0; first < markMesh.indices.size(); first = markPieces.back().end)
    {
        const Vector3 start = markMesh.vertices[markMesh.indices[first]].place;
        MarkPiece& next = markPieces.emplace_back();
        next = {std::min(first + piece, markMesh.indices.size()), {start, start}, {}};
        for (std::size_t i = first; i < next.end; ++i)
        {
            const Vector3 corner = markMesh.vertices[markMesh.indices[i]].place;
            next.bounds = {glm::min(next.bounds.low, corner), glm::max(next.bounds.high, corner)};
        }
    }
    FindBounds();
    FindHeights(meshes);
}

void DrawnLevel::FindBounds()
{
    for (DrawnMesh& square : squares)
        square.inWorld = Moved(square.bounds, place);
    for (MarkPiece& piece : markPieces)
        piece.inWorld = Moved(piece.bounds, place);
}

void DrawnLevel::Place(const Matrix4& wanted)
{
    if (wanted == place)
        return;
    place = wanted;
    fromWorld = glm::inverse(place);
    shadowsFrom = Vector3(0);
    FindBounds();
}

// --- shadows

// The shadow map flattens everything that casts a shadow onto the ground, along the sunlight. Each texel holds the mean
// height of the objects there, and how much of the texel they cover. This coverage gives shadows smooth edges, where
// comparing heights alone would give them steps. To measure the coverage, each tile is first drawn at a higher
// resolution.
static constexpr int Finer = 2; // resolution of a tile relative to the shadow map
static constexpr int TileSize = 512, Margin = 3, Inner = TileSize - 2 * Margin; // texels of the shadow map

ShadowTools::ShadowTools()
    : heights("shadow heights",
              "layout(location = 0) in vec3 place; uniform mat4 toPicture; out float vHeight;"
              "void main() { vec4 p = toPicture * vec4(place, 1.0);"
              "vHeight = p.z; gl_Position = vec4(p.xy * 2.0 - 1.0, 0.0, 1.0); }",
              "in float vHeight; out vec4 o; void main() { o = vec4(vHeight, min(vHeight * 2.4, 1.0), 0.0, 1.0); }"),
      edges("shadow edges", "layout(location = 0) in vec2 place; void main() { gl_Position = vec4(place, 0.0, 1.0); }",
            R"(
out vec4 o;
uniform sampler2D tile;
uniform vec2 start; // corner of the tile in the shadow map, including its margin
vec2 Look(vec2 at) { return texture(tile, at / vec2(textureSize(tile, 0))).rg; }
void main()
{
    vec2 middle = (gl_FragCoord.xy - start) * 2.0, sum = vec2(0.0);
    for (float y = -1.9; y < 2.0; y += 1.9)
        for (float x = -1.9; x < 2.0; x += 1.9)
            sum += Look(middle + vec2(x, y));
    // Texels next to a shadow also need the height of its caster.
    vec2 around = Look(middle + vec2(4.0, 4.0)) + Look(middle + vec2(4.0, -4.0)) + Look(middle - vec2(4.0, 4.0)) +
                  Look(middle - vec2(4.0, -4.0));
    vec2 all = sum + 0.02 * around;
    o = vec4(all.r / max(all.g, 0.001), sum.g / 9.0, 0.0, 1.0); // mean height of the casters, and coverage
}
)"),
      toPicture(heights.Find("toPicture")), start(edges.Find("start"))
{
}

GlTexture ShadowTools::Take(int width, int height)
{
    const bool isLarge = std::max(width, height) > Large.width * 2 / 3;
    if (!isLarge || large.empty())
        return GlTexture(isLarge ? Large : GlTextureForm{.width = width, .height = height, .format = GlFormat::Pair});
    GlTexture taken = std::move(large.back());
    large.pop_back();
    return taken;
}

DrawnLevel::~DrawnLevel()
{
    if (tools && shadows.Form().width == ShadowTools::Large.width)
        tools->large.push_back(std::move(shadows));
}

void DrawnLevel::PrepareShadows(ShadowTools& with, Vector3 toSun, bool isAlone)
{
    tools = &with;
    if (shadowsFrom != toSun)
        StartShadows(toSun, isAlone);
    constexpr int atOnce = 4; // squares of the level, about as many as in one tile; more would cause a stutter
    for (int drawn = 0; drawn < atOnce && tile < tilesAcross * tilesAlong; ++tile)
        drawn += DrawShadows();
}

void DrawnLevel::StartShadows(Vector3 worldToSun, bool isAlone)
{
    shadowsFrom = worldToSun;
    // Levels are never scaled, so the transpose is the inverse.
    const Vector3 toSun = glm::transpose(glm::mat3(place)) * worldToSun;
    const float rise = std::max(toSun.y, 0.2f);
    const Vector2 lean = Vector2(toSun.x, toSun.z) / rise;
    const float bottom = bounds.low.y;
    const Vector2 tip = lean * (casters.high.y - bottom); // distance of the highest object from the tip of its shadow
    const Vector2 low = Vector2(casters.low.x, casters.low.z) - glm::max(tip, Vector2(0)) - 0.5f;
    const Vector2 high = Vector2(casters.high.x, casters.high.z) - glm::min(tip, Vector2(0)) + 0.5f;
    const Vector2 needed = high - low;
    // Texels are as small as the largest texture allows, separately in each direction: large texels round the corners
    // of shadows. Pieces of road that are added during a delivery have larger texels, to be ready sooner.
    constexpr float hall = 60, fine = 0.03f, coarse = 0.06f; // metres, and metres per texel
    const float finest = isAlone || std::max(needed.x, needed.y) < hall ? fine : coarse;
    const Vector2 texel = glm::max(needed / float(ShadowTools::Large.width - 1), Vector2(finest));
    const int columns = int(needed.x / texel.x) + 1, rows = int(needed.y / texel.y) + 1;
    if (shadows.Form().width < columns || shadows.Form().height < rows)
        shadows = tools->Take(columns, rows);
    const Vector2 size = Vector2(shadows.Form().width, shadows.Form().height) * texel;

    // Height in metres for which the map stores 0, relative to the lowest ground. It is far below, because the map
    // counts texels with low values as partly covered, and low objects must cover as much as high ones.
    constexpr float nothing = -6;
    press = Matrix4(0); // indices are [column][row]
    press[0][0] = 1 / size.x;
    press[1] = Vector4(-lean.x / size.x, -lean.y / size.y, 1 / ShadowHeight, 0);
    press[2][1] = 1 / size.y;
    press[3] = Vector4((lean.x * bottom - low.x) / size.x, (lean.y * bottom - low.y) / size.y,
                       -(bottom + nothing) / ShadowHeight, 1);
    // The lookup is shifted a little toward the sun, or the foot of a lit wall would be dark.
    const Vector2 nearer = Normalized(lean) * (texel * 1.5f) / size;
    toShadows = glm::translate(Matrix4(1), {nearer.x, nearer.y, 0}) * press * fromWorld;
    tile = 0;
    tilesAcross = (columns + Inner - 1) / Inner;
    tilesAlong = (rows + Inner - 1) / Inner;
    const GlTarget intoShadows(shadows);
    intoShadows.Bind();
    Gl::NoScissor();
    const Color nothingCasts{0, 0, 0, 0};
    Gl::Clear(&nothingCasts, false);
}

int DrawnLevel::DrawShadows()
{
    const Vector2 size(shadows.Form().width, shadows.Form().height);
    const Vector2 start = Vector2(tile % tilesAcross, tile / tilesAcross) * float(Inner);
    const Vector2 from = (start - float(Margin)) / size, to = from + float(TileSize) / size;
    const auto isIn = [&](const DrawnMesh& square)
    {
        const Bounds pressed = Moved(square.bounds, press);
        return square.casters > 0 && pressed.low.x < to.x && pressed.low.y < to.y && pressed.high.x > from.x &&
               pressed.high.y > from.y;
    };
    if (std::ranges::none_of(squares, isIn))
        return 0;

    if (!tools->tile)
        tools->tile = GlTexture({.width = TileSize * Finer, .height = TileSize * Finer, .format = GlFormat::Pair});
    const GlTarget intoTile(tools->tile);
    intoTile.Bind();
    Gl::SetViewport({0, 0, TileSize * Finer, TileSize * Finer});
    Gl::NoScissor();
    Gl::SetStencilOnce(false);
    Gl::SetFaces(false);
    Gl::SetDepth(false, false);
    const Color nothing{0, 0, 0, 0};
    Gl::Clear(&nothing, false);
    Gl::SetBlend(GlBlend::Highest);
    tools->heights.Use();
    const Vector2 part = 1.f / (to - from);
    GlProgram::Set(tools->toPicture,
                   glm::scale(Matrix4(1), {part, 1}) * glm::translate(Matrix4(1), {-from, 0}) * press);
    int drawn = 0;
    for (const DrawnMesh& square : squares | std::views::filter(isIn))
    {
        square.geometry.Draw(0, square.casters);
        ++drawn;
    }

    const GlTarget intoShadows(shadows);
    intoShadows.Bind();
    Gl::SetViewport({start.x, start.y, Inner, Inner});
    Gl::SetBlend(GlBlend::Off);
    tools->edges.Use();
    GlProgram::Set(tools->start, start - float(Margin));
    tools->tile.Bind(0);
    tools->all.Draw(0, 3);
    return drawn;
}

// --- ground

static constexpr float Step = 1.2f;   // metres above the ground; lower objects, such as ramps, count as ground
static constexpr int FlatEnough = 80; // lowest `normal[1]` of faces that can be ground, or the top of a wall

void DrawnLevel::FindHeights(const std::vector<Mesh>& meshes)
{
    cellsWide = int(bounds.Size().x) + 2;
    cellsDeep = int(bounds.Size().z) + 2;
    heights.assign(std::size_t(cellsWide) * std::size_t(cellsDeep), NoGround);
    for (const Mesh& mesh : meshes)
        RaiseGround(mesh, mesh.casters + mesh.ledges, mesh.indices.size(), /*areObjects*/ false);
    FindWalls(meshes); // needs the heights of the ground without objects
    for (const Mesh& mesh : meshes)
        RaiseGround(mesh, 0, mesh.casters, /*areObjects*/ true);
}

void DrawnLevel::RaiseGround(const Mesh& mesh, std::size_t from, std::size_t to, bool areObjects)
{
    for (std::size_t i = from; i + 2 < to; i += 3)
    {
        if (mesh.vertices[mesh.indices[i]].normal[1] < FlatEnough)
            continue;
        Vector3 p[3];
        for (std::size_t k = 0; k < 3; k++)
            p[k] = mesh.vertices[mesh.indices[i + k]].place - bounds.low;
        const float area = (p[1].x - p[0].x) * (p[2].z - p[0].z) - (p[2].x - p[0].x) * (p[1].z - p[0].z);
        if (std::abs(area) < 1e-6f)
            continue;
        const int left = std::max(0, int(std::ceil(std::min({p[0].x, p[1].x, p[2].x}))));
        const int right = std::min(cellsWide - 1, int(std::max({p[0].x, p[1].x, p[2].x})));
        const int near = std::max(0, int(std::ceil(std::min({p[0].z, p[1].z, p[2].z}))));
        const int far = std::min(cellsDeep - 1, int(std::max({p[0].z, p[1].z, p[2].z})));
        for (int z = near; z <= far; z++)
            for (int x = left; x <= right; x++)
            {
                const Vector2 to0 = Vector2(x, z) - Vector2(p[0].x, p[0].z);
                const float second = (to0.x * (p[2].z - p[0].z) - (p[2].x - p[0].x) * to0.y) / area;
                const float third = ((p[1].x - p[0].x) * to0.y - to0.x * (p[1].z - p[0].z)) / area;
                if (second < -0.001f || third < -0.001f || second + third > 1.001f)
                    continue; // outside the triangle
                const float height = bounds.low.y + p[0].y + (p[1].y - p[0].y) * second + (p[2].y - p[0].y) * third;
                float& known = heights[std::size_t(z * cellsWide + x)];
                if (height > known && (!areObjects || (known != NoGround && height < known + Step)))
                    known = height;
            }
    }
}

void DrawnLevel::FindWalls(const std::vector<Mesh>& meshes)
{
    constexpr float lowest = 0.6f; // metres above the ground
    constexpr float every = 0.4f;  // metres between the points of a triangle that are marked as wall
    walls.assign(heights.size() * 4, false);
    for (const Mesh& mesh : meshes)
        for (std::size_t i = 0; i + 2 < mesh.casters; i += 3)
        {
            const MeshVertex& first = mesh.vertices[mesh.indices[i]];
            const Vector3 from = first.place - bounds.low;
            const float high = first.place.y - HeightAt(int(from.x + 0.5f), int(from.z + 0.5f));
            if (first.normal[1] < FlatEnough || high < lowest || high > Step)
                continue;
            const Vector3 one = mesh.vertices[mesh.indices[i + 1]].place - first.place,
                          other = mesh.vertices[mesh.indices[i + 2]].place - first.place;
            const int parts = 1 + int(std::max({Length(one), Length(other), Length(one - other)}) / every);
            for (int a = 0; a <= parts; a++)
                for (int b = 0; a + b <= parts; b++)
                {
                    const Vector3 at = from + (one * float(a) + other * float(b)) / float(parts);
                    walls[std::size_t(int(at.z * 2) * cellsWide * 2 + int(at.x * 2))] = true;
                }
        }
}

bool DrawnLevel::HasWall(Vector3 at) const
{
    const Vector3 own = Vector3(fromWorld * Vector4(at, 1)) - bounds.low;
    return Covers(at) && walls[std::size_t(int(own.z * 2) * cellsWide * 2 + int(own.x * 2))];
}

bool DrawnLevel::Covers(Vector3 at) const
{
    const Vector3 own = Vector3(fromWorld * Vector4(at, 1));
    return own.x >= bounds.low.x && own.z >= bounds.low.z && own.x <= bounds.high.x && own.z <= bounds.high.z;
}

float DrawnLevel::HeightAt(int x, int z) const
{
    return heights[std::size_t(Clamp(z, 0, cellsDeep - 1) * cellsWide + Clamp(x, 0, cellsWide - 1))];
}

bool DrawnLevel::FindGround(Vector3 below, Ground& found) const
{
    Vector3 own = Vector3(fromWorld * Vector4(below, 1));
    const Vector3 local = own - bounds.low;
    if (!Covers(below))
        return false;
    const int x = int(local.x), z = int(local.z);
    const float nearLeft = HeightAt(x, z), nearRight = HeightAt(x + 1, z);
    const float farLeft = HeightAt(x, z + 1), farRight = HeightAt(x + 1, z + 1);
    if (std::min({nearLeft, nearRight, farLeft, farRight}) == NoGround)
        return false;
    const float u = local.x - float(x), v = local.z - float(z);
    own.y = LerpUnclamped(LerpUnclamped(nearLeft, nearRight, u), LerpUnclamped(farLeft, farRight, u), v);
    const float slopeX = LerpUnclamped(nearRight - nearLeft, farRight - farLeft, v);
    const float slopeZ = LerpUnclamped(farLeft - nearLeft, farRight - nearRight, u);
    found.height = (place * Vector4(own, 1)).y;
    found.up = glm::mat3(place) * glm::normalize(Vector3(-slopeX, 1, -slopeZ));
    return true;
}
