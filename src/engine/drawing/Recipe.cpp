#include "engine/drawing/Recipe.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/drawing/RecipeShapes.h"
#include <set>
#include <stdexcept>

// --- contents of the files; data/models/README.md explains the fields
namespace
{
constexpr float HalfStep = -360; // default of Part::first; turns the lathe so that a side faces +x

struct Ring
{
    int n = 1;
    Vector3 offset{0, 0, 0};
};

struct Row
{
    int n = 1;
    Vector3 step{0, 0, 0};
};

struct SideColors
{
    std::string top, bottom, front, rear, sides, lower, upper;
};

struct Part
{
    std::string shape, model; // exactly one of them is set
    Vector3 size{0, 0, 0};
    Vector2 top{1, 1}, shift{0, 0};
    float bevel = 0;
    bool bottom = false;
    std::vector<Vector2> profile;
    float depth = 0;
    std::string along = "z";
    int sides = 0;
    float first = HalfStep;
    bool open = false;
    std::vector<std::array<float, 7>> sections;
    std::vector<Vector3> points;
    std::vector<std::vector<int>> faces;

    Ring ring;
    float scale = 1;
    Vector3 stretch{1, 1, 1}, rot{0, 0, 0}, at{0, 0, 0};
    Row repeat;
    std::string mirror, move;

    std::string color, ends, cap;
    std::vector<std::string> bands;
    SideColors colors;
    bool glow = false, flat = false, sky = false;
    float light = 0;
    WrittenAt written;
};

struct Wheel
{
    std::string tyre;
    Vector3 at{0, 0, 0};
    float scale = 1;
};

struct Sticker
{
    std::string name;
    Vector3 at{0, 0, 0};
    float width = 1, length = 1, tilt = 0;
    bool mirror = false;
};

struct Page
{
    std::string name;
    std::vector<Part> parts;
    Color paint, accent, accent2;
    float scale = 1;
    std::vector<Mover> moves;
    std::vector<MountPoint> mounts;
    std::vector<Wheel> wheels;
    std::vector<Sticker> stickers;
    std::vector<SolidBox> boxes;
    std::vector<Lamp> lamps;
    std::vector<Mark> marks;
    Touch touch = Touch::nothing;
    std::string effect;
    WrittenAt written;

    std::string file;
    bool undersides = false, busy = false;
};

struct NamedColor
{
    std::string name;
    Color color;
    bool glow = false;
};

struct ModelFile
{
    bool undersides = false; // applies `bottom` to all parts, for models that can be seen from below
    std::vector<NamedColor> colors;
    std::vector<Page> models;
};
}

DESCRIBE_RECORD(Ring, n, offset);
DESCRIBE_RECORD(Row, n, step);
DESCRIBE_RECORD(SideColors, top, bottom, front, rear, sides, lower, upper);
DESCRIBE_RECORD(Part, shape, model, size, top, shift, bevel, bottom, profile, depth, along, sides, first, open,
                sections, points, faces, ring, scale, stretch, rot, at, repeat, mirror, move, color, ends, cap, bands,
                colors, glow, flat, sky, light, written);
DESCRIBE_RECORD(Wheel, tyre, at, scale);
DESCRIBE_RECORD(Sticker, name, at, width, length, tilt, mirror);
DESCRIBE_RECORD(Mover, name, at, axis, turns);
DESCRIBE_RECORD(MountPoint, name, at);
DESCRIBE_RECORD(SolidBox, at, size, yaw);
DESCRIBE_RECORD(Lamp, at, color, radius, power);
DESCRIBE_RECORD(Mark, kind, color, alpha, strength, steady, at, inner, radius, height, n, step, width, depth, thick,
                from, to);
DESCRIBE_RECORD(Page, name, parts, paint, accent, accent2, scale, moves, mounts, wheels, stickers, boxes, lamps, marks,
                touch, effect, written);
DESCRIBE_RECORD(NamedColor, name, color, glow);
DESCRIBE_RECORD(ModelFile, undersides, colors, models);

namespace
{
constexpr float CapFrom = 0.7f; // faces whose normal has at least this y take the color of the cap

[[noreturn]] void Fail(const std::string& why)
{
    throw std::runtime_error(why);
}

ShapeFaces BuildShape(const Part& part, bool underside)
{
    if (part.shape == "box")
        return BoxShape{part.size, part.top, part.shift, part.bevel, underside}.Build();
    if (part.shape == "prism" && part.profile.size() > 2)
        return PrismShape{part.profile, part.along[0], part.depth, part.bevel, underside}.Build();
    if (part.shape == "lathe" && part.profile.size() > 1 && part.sides > 2)
    {
        const float first = part.first == HalfStep ? 90 - 180.f / float(part.sides) : part.first;
        return LatheShape{part.profile, part.sides, first, !part.open}.Build();
    }
    if (part.shape == "loft" && part.sections.size() > 1)
    {
        LoftShape loft;
        loft.underside = underside;
        for (const auto& s : part.sections)
            loft.sections.push_back({s[0], s[1], s[2], s[3], s[4], s[5], s[6]});
        return loft.Build();
    }
    if (part.shape == "mesh")
    {
        ShapeFaces faces;
        for (const std::vector<int>& corners : part.faces)
        {
            ShapeFace& face = faces.emplace_back();
            for (int corner : corners)
                if (corner >= 0 && corner < int(part.points.size()))
                    face.corners.push_back(part.points[std::size_t(corner)]);
                else
                    Fail(Join("a face has the point ", corner, "; write 0 to ", part.points.size() - 1));
        }
        return faces;
    }
    Fail(Join("\"", part.shape, "\" isn't a shape, or its size is missing"));
}

struct Stand // transform of one copy of a part
{
    Matrix4 matrix;
    bool mirrored = false;
};

// Returns the transforms of all copies of a part: in a ring, repeated, mirrored.
std::vector<Stand> StandsOf(const Part& part)
{
    const Matrix4 turned =
        glm::mat4_cast(FromEuler(part.rot)) * glm::scale(Matrix4(1), part.stretch * Vector3(part.scale));
    std::vector<Stand> stands;
    for (int i = 0; i < part.repeat.n; ++i)
        for (int k = 0; k < part.ring.n; ++k)
        {
            const Matrix4 around = glm::mat4_cast(Turn(360.f * float(k) / float(part.ring.n), Up)) *
                                   glm::translate(Matrix4(1), part.ring.offset);
            const Matrix4 at = glm::translate(Matrix4(1), part.at + part.repeat.step * float(i));
            stands.push_back({at * turned * around, false});
        }
    for (const char axis : part.mirror)
    {
        const Matrix4 mirror = glm::scale(Matrix4(1), axis == 'x' ? Vector3(-1, 1, 1) : Vector3(1, 1, -1));
        for (std::size_t i = 0, count = stands.size(); i < count; ++i)
            stands.push_back({mirror * stands[i].matrix, !stands[i].mirrored});
    }
    return stands;
}

const std::string& ColorOf(const Part& part, const std::string& side, Vector3 normal)
{
    if (!part.bands.empty() && !side.empty())
        return part.bands.at(std::size_t(std::stoi(side)));
    static constexpr std::pair<const char*, std::string SideColors::*> Sides[] = {
        {"top", &SideColors::top},    {"bottom", &SideColors::bottom}, {"front", &SideColors::front},
        {"rear", &SideColors::rear},  {"sides", &SideColors::sides},   {"lower", &SideColors::lower},
        {"upper", &SideColors::upper}};
    for (const auto& [name, color] : Sides)
        if (side == name && !(part.colors.*color).empty())
            return part.colors.*color;
    if (side == "ends" && !part.ends.empty())
        return part.ends;
    return !part.cap.empty() && normal.y > CapFrom ? part.cap : part.color;
}

int MoverNamed(const Recipe& recipe, const std::string& name) // from 1; 0 if there is none
{
    for (std::size_t i = 0; i < recipe.movers.size(); ++i)
        if (recipe.movers[i].name == name)
            return int(i) + 1;
    return 0;
}

int MirroredMover(Recipe& recipe, int mover) // returns a mover for the other side, which turns the other way
{
    Mover other = recipe.movers[std::size_t(mover) - 1];
    other.name += " mirrored";
    if (const int known = MoverNamed(recipe, other.name))
        return known;
    other.at.x *= -1;
    other.axis.x *= -1;
    other.turns *= -1;
    recipe.movers.push_back(other);
    return int(recipe.movers.size());
}
}

Vector3 Face::Normal() const
{
    Vector3 sum{0, 0, 0};
    for (std::size_t i = 1; i + 1 < corners.size(); ++i)
        sum += Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);
    return Normalized(sum);
}

float Face::Area() const
{
    Vector3 sum{0, 0, 0};
    for (std::size_t i = 1; i + 1 < corners.size(); ++i)
        sum += Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);
    return Length(sum) / 2;
}

void Move(Face& face, const Matrix4& by)
{
    for (Vector3& corner : face.corners)
        corner = Vector3(by * Vector4(corner, 1));
    if (glm::determinant(glm::mat3(by)) < 0)
    {
        std::reverse(face.corners.begin(), face.corners.end());
        std::reverse(face.tints.begin(), face.tints.end());
    }
}

SolidBox BoxAround(const Faces& faces)
{
    Vector3 low(1e9f), high(-1e9f);
    for (const Face& face : faces)
        for (const Vector3& corner : face.corners)
        {
            low = glm::min(low, corner);
            high = glm::max(high, corner);
        }
    return {(low + high) * 0.5f, high - low};
}

struct RecipeBook::Pages
{
    std::map<std::string, Page> written;
    std::map<std::string, Recipe> built;
    std::map<std::string, NamedColor> colors;

    void Read(const std::string& file);
    const Recipe& Get(const std::string& name);
    Recipe Build(const Page& page);
    void CheckMounts(const Page& page, const Recipe& recipe);
    void AddPart(Recipe& recipe, const Part& part, bool undersides);
    void Paint(Face& face, const std::string& color) const;
};

void RecipeBook::Pages::Read(const std::string& file)
{
    ModelFile read;
    if (!ReadTable(file, read))
        Fail(Join(file, " cannot be read"));
    for (const NamedColor& color : read.colors)
        colors[color.name] = color;
    for (Page& page : read.models)
    {
        page.file = file;
        page.undersides = read.undersides;
        const std::string name = page.name;
        if (!written.emplace(name, std::move(page)).second)
            Fail(Join(file, ": model \"", name, "\" is defined twice"));
    }
}

const Recipe& RecipeBook::Pages::Get(const std::string& name)
{
    if (const auto known = built.find(name); known != built.end())
        return known->second;
    const auto found = written.find(name);
    if (found == written.end())
        Fail(Join("there is no model \"", name, "\"",
                  Instead(name, written, [](const auto& one) { return std::string_view(one.first); })));
    Page& page = found->second;
    if (page.busy)
        Fail(Join(page.file, ": ", name, " is a part of itself"));
    page.busy = true;
    return built.emplace(name, Build(page)).first->second;
}

Recipe RecipeBook::Pages::Build(const Page& page)
{
    Recipe recipe{.name = page.name,
                  .faces = {},
                  .paint = page.paint,
                  .accent = page.accent,
                  .accent2 = page.accent2,
                  .scale = page.scale,
                  .movers = page.moves,
                  .mounts = page.mounts,
                  .boxes = page.boxes,
                  .lamps = page.lamps,
                  .marks = page.marks,
                  .touch = page.touch,
                  .effect = page.effect,
                  .prop = page.file.find("/props/") != std::string::npos};
    for (MountPoint& mount : recipe.mounts)
        mount.mirrored = mount.name == "side";
    for (const Wheel& wheel : page.wheels) // a larger wheel isn't wider
        recipe.mounts.push_back(
            {"wheel", wheel.tyre, wheel.at, {0, 0, 0}, {1, wheel.scale, wheel.scale}, /*mirrored=*/true});
    for (const Sticker& sticker : page.stickers)
        recipe.mounts.push_back(
            {sticker.name, {}, sticker.at, {sticker.tilt, 0, 0}, {sticker.width, 1, sticker.length}, sticker.mirror});
    for (std::size_t i = 0; i < page.parts.size(); ++i)
        try
        {
            AddPart(recipe, page.parts[i], page.undersides);
        }
        catch (const std::exception& error)
        {
            Fail(Join(page.parts[i].written, ": ", page.name, ", part ", i + 1, ": ", error.what()));
        }
    CheckMounts(page, recipe);
    return recipe;
}

void RecipeBook::Pages::CheckMounts(const Page& page, const Recipe& recipe)
{
    static constexpr const char* OfACar[] = {"hub", "front", "side", "back", "weapon"};
    for (const char* const needed : OfACar)
        if (page.name.starts_with("car_") &&
            std::ranges::find(recipe.mounts, needed, &MountPoint::name) == recipe.mounts.end())
            Fail(Join(page.written, ": ", page.name, " has no mount \"", needed, "\"; add one as in the other cars"));
    for (const MountPoint& mount : recipe.mounts)
        try
        {
            if (!mount.holds.empty())
                Get(mount.holds);
        }
        catch (const std::exception& error)
        {
            Fail(Join(page.written, ": ", page.name, ", ", mount.name, ": ", error.what()));
        }
}

void RecipeBook::Pages::AddPart(Recipe& recipe, const Part& part, bool undersides)
{
    const std::vector<Stand> stands = StandsOf(part);
    if (!part.model.empty())
    {
        for (const Stand& stand : stands)
            for (Face face : Get(part.model).faces)
            {
                Move(face, stand.matrix);
                recipe.faces.push_back(std::move(face));
            }
        return;
    }
    const int mover = MoverNamed(recipe, part.move);
    if (!mover && !part.move.empty())
        Fail(Join("\"moves\" has no \"", part.move, "\""));

    const ShapeFaces shape = BuildShape(part, part.bottom || undersides);
    for (const Stand& stand : stands)
    {
        const int movedBy = mover && stand.mirrored ? MirroredMover(recipe, mover) : mover;
        for (const ShapeFace& side : shape)
        {
            Face face;
            face.corners = side.corners;
            face.mover = movedBy;
            face.footShade = !part.flat;
            face.ownLight = part.light;
            Move(face, stand.matrix);
            Paint(face, ColorOf(part, side.side, face.Normal()));
            if (part.glow || part.sky)
                face.ownLight = 1;
            if (part.sky)
                face.slot = ColorSlot::Sky;
            recipe.faces.push_back(std::move(face));
        }
    }
}

void RecipeBook::Pages::Paint(Face& face, const std::string& color) const
{
    static const std::map<std::string, ColorSlot> Slots = {{"paint", ColorSlot::Paint},
                                                           {"paintDark", ColorSlot::PaintDark},
                                                           {"accent", ColorSlot::Accent},
                                                           {"accent2", ColorSlot::Accent2}};
    if (const auto slot = Slots.find(color); slot != Slots.end())
        face.slot = slot->second;
    else if (const auto named = colors.find(color); named != colors.end())
    {
        face.color = named->second.color;
        if (named->second.glow)
            face.ownLight = 1;
    }
    else if (color.size() == 7 && color[0] == '#' && color.find_first_not_of("0123456789abcdefABCDEF", 1) == color.npos)
        face.color = Color::Hex(unsigned(std::stoul(color.substr(1), nullptr, 16)));
    else
    {
        std::vector<std::string_view> names;
        for (const auto& [name, slot] : Slots)
            names.push_back(name);
        for (const auto& [name, named] : colors)
            names.push_back(name);
        Fail(Join("\"", color, "\" isn't a color", Instead(color, names)));
    }
}

RecipeBook::RecipeBook() : pages(std::make_unique<Pages>())
{
    for (const std::string& file : ListData("models", ".json"))
        pages->Read(file);
}

RecipeBook::~RecipeBook() = default;

const Recipe& RecipeBook::Get(const std::string& name)
{
    return pages->Get(name);
}

std::vector<std::string> RecipeBook::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, page] : pages->written)
        names.push_back(name);
    return names;
}
