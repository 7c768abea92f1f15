#include "engine/drawing/DecalShape.h"
#include "engine/core/Log.h"
#include "engine/interface/Glyphs.h"
#include <stdexcept>

namespace
{
constexpr float OverPaint = 0.012f, OverEachOther = 0.003f; // metres

struct Edge // runs downward: from.y < to.y
{
    Vector2 from, to;
    float At(float y) const { return from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y); }
};

struct Strip
{
    const Edge *left, *right;
    float from, to;
};

// Returns the heights at which an edge begins, ends or crosses another, in ascending order.
std::vector<float> FindCuts(const std::vector<Edge>& edges)
{
    std::vector<float> heights;
    for (const Edge& a : edges)
    {
        heights.insert(heights.end(), {a.from.y, a.to.y});
        for (const Edge& b : edges)
        {
            const Vector2 u = a.to - a.from, v = b.to - b.from, w = b.from - a.from;
            const float cross = u.x * v.y - u.y * v.x;
            const float s = (w.x * v.y - w.y * v.x) / cross, t = (w.x * u.y - w.y * u.x) / cross;
            if (&a < &b && cross != 0 && s > 0 && s < 1 && t > 0 && t < 1)
                heights.push_back(a.from.y + s * u.y);
        }
    }
    std::sort(heights.begin(), heights.end());
    return heights;
}

// Returns the edges that cross a height, from left to right.
std::vector<const Edge*> EdgesAt(float height, const std::vector<Edge>& edges)
{
    std::vector<const Edge*> here;
    for (const Edge& edge : edges)
        if (edge.from.y < height && edge.to.y > height)
            here.push_back(&edge);
    std::sort(here.begin(), here.end(), [&](const Edge* a, const Edge* b) { return a->At(height) < b->At(height); });
    return here;
}

// Fills outlines by the even-odd rule: between two cuts, the gaps between neighbouring edges are alternately filled and
// empty. If a gap continues below the next cut, its strip does, too.
std::vector<Strip> Fill(const std::vector<Edge>& edges)
{
    const std::vector<float> heights = FindCuts(edges);
    std::vector<Strip> strips, open; // `open` strips reach the last cut and can continue
    for (std::size_t i = 0; i + 1 < heights.size(); ++i)
    {
        const float from = heights[i], to = heights[i + 1];
        if (to - from < 1e-3f)
            continue;
        const std::vector<const Edge*> here = EdgesAt((from + to) / 2, edges);
        std::vector<Strip> next;
        for (std::size_t k = 0; k + 1 < here.size(); k += 2)
        {
            const auto before = std::find_if(open.begin(), open.end(), [&](const Strip& strip)
                                             { return strip.left == here[k] && strip.right == here[k + 1]; });
            next.push_back({here[k], here[k + 1], before == open.end() ? from : before->from, to});
            if (before != open.end())
                open.erase(before);
        }
        strips.insert(strips.end(), open.begin(), open.end()); // strips that end here
        open = std::move(next);
    }
    strips.insert(strips.end(), open.begin(), open.end());
    return strips;
}
}

Faces BuildDecal(const std::string& icon)
{
    const IconShape* shape = Glyphs::Instance().FindIcon(icon);
    if (!shape)
        throw std::runtime_error(Join("there is no icon \"", icon, "\""));
    Faces faces;
    float height = OverPaint;
    for (const IconLayer& layer : shape->layers)
    {
        for (const auto& path : layer.paths)
        {
            std::vector<Edge> edges;
            for (const IconLayer::Outline& outline : path)
                for (std::size_t i = 0; i < outline.size(); ++i)
                {
                    const Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
                    if (a.y != b.y)
                        edges.push_back(a.y < b.y ? Edge{a, b} : Edge{b, a});
                }
            for (const Strip& strip : Fill(edges))
            {
                const auto at = [&](const Edge& edge, float y) -> Vector3
                { return {edge.At(y) / Glyphs::IconSize - 0.5f, height, 0.5f - y / Glyphs::IconSize}; };
                Face face;
                face.corners = {at(*strip.left, strip.from), at(*strip.right, strip.from), at(*strip.right, strip.to),
                                at(*strip.left, strip.to)};
                face.slot = layer.tone == Tone::First ? ColorSlot::Paint : ColorSlot::Accent2;
                faces.push_back(std::move(face));
            }
        }
        height += OverEachOther;
    }
    return faces;
}
