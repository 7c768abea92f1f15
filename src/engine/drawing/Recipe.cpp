#include "engine/drawing/Recipe.h"
#include "engine/core/Log.h"
#include "engine/drawing/RecipeShapes.h"
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

using Json = nlohmann::json;

namespace
{
constexpr float CapFrom = 0.7f; // faces whose normal points up at least so much take the cap's color

const Json& In(const Json& in, const char* key) // empty when it is not there
{
    static const Json nothing;
    return in.contains(key) ? in[key] : nothing;
}

[[noreturn]] void Fail(const std::string& why)
{
    throw std::runtime_error(why);
}

// A misspelt field would otherwise be a thing that silently looks different.
void Allow(const Json& in, const std::set<std::string>& keys)
{
    for (const auto& [key, value] : in.items())
        if (!keys.contains(key))
            Fail(Join("unknown field \"", key, "\""));
}

Vector3 ToVector(const Json& list)
{
    if (!list.is_array() || list.size() != 3)
        Fail(Join("three numbers are wanted, not ", list.dump()));
    return {list[0].get<float>(), list[1].get<float>(), list[2].get<float>()};
}

Vector2 ToPair(const Json& list)
{
    if (!list.is_array() || list.size() != 2)
        Fail(Join("two numbers are wanted, not ", list.dump()));
    return {list[0].get<float>(), list[1].get<float>()};
}

Vector3 VectorIn(const Json& in, const char* key, Vector3 otherwise = {0, 0, 0})
{
    return in.contains(key) ? ToVector(in[key]) : otherwise;
}

Vector2 PairIn(const Json& in, const char* key, Vector2 otherwise = {0, 0})
{
    return in.contains(key) ? ToPair(in[key]) : otherwise;
}

Vector3 ScaleIn(const Json& in)
{
    const Json& scale = in.contains("scale") ? in["scale"] : Json(1);
    return scale.is_number() ? Vector3(scale.get<float>()) : ToVector(scale);
}

std::vector<Vector2> ProfileIn(const Json& in)
{
    std::vector<Vector2> points;
    for (const Json& point : in.at("profile"))
        points.push_back(ToPair(point));
    if (points.size() < 2)
        Fail("the profile is too short");
    return points;
}

Color ToColor(const std::string& hex)
{
    if (hex.size() != 7 || hex[0] != '#' || hex.find_first_not_of("0123456789abcdefABCDEF", 1) != hex.npos)
        Fail(Join("no color: \"", hex, "\""));
    return Color::Hex(unsigned(std::stoul(hex.substr(1), nullptr, 16)));
}

Color ColorIn(const Json& in, const char* key)
{
    return in.contains(key) ? ToColor(in[key].get<std::string>()) : Color();
}

ShapeFaces BuildShape(const Json& part, bool undersides)
{
    const std::string shape = part.at("shape");
    const bool underside = part.value("bottom", undersides);
    if (shape == "box")
        return BoxShape{ToVector(part.at("size")), PairIn(part, "top", {1, 1}), PairIn(part, "shift"),
                        part.value("bevel", 0.f), underside}
            .Build();
    if (shape == "prism")
        return PrismShape{ProfileIn(part), part.value("along", std::string("z"))[0], part.at("depth").get<float>(),
                          part.value("bevel", 0.f), underside}
            .Build();
    if (shape == "lathe")
    {
        const int sides = part.at("sides");
        const float halfStepFromRight = 90 - 180.f / float(sides);
        return LatheShape{ProfileIn(part), sides, part.value("first", halfStepFromRight), !part.value("open", false)}
            .Build();
    }
    if (shape == "loft")
    {
        LoftShape loft;
        loft.underside = underside;
        for (const Json& s : part.at("sections"))
            loft.sections.push_back({s.at(0), s.at(1), s.at(2), s.at(3), s.at(4), s.at(5), s.at(6)});
        return loft.Build();
    }
    if (shape == "mesh")
    {
        ShapeFaces faces;
        for (const Json& corners : part.at("faces"))
        {
            ShapeFace& face = faces.emplace_back();
            for (const Json& corner : corners)
                face.corners.push_back(ToVector(part.at("points").at(corner.get<size_t>())));
        }
        return faces;
    }
    Fail(Join("unknown shape \"", shape, "\""));
}

// All places where a part stands: in a ring, turned, repeated, mirrored.
struct Stand
{
    Matrix4 matrix;
    bool mirrored = false;
};

std::vector<Stand> StandsOf(const Json& part)
{
    std::vector<Matrix4> around = {Matrix4(1)};
    if (part.contains("ring"))
    {
        const Json& ring = part["ring"];
        const int count = ring.at("n");
        around.clear();
        for (int i = 0; i < count; ++i)
            around.push_back(glm::mat4_cast(Turn(360.f * float(i) / float(count), Up)) *
                             glm::translate(Matrix4(1), VectorIn(ring, "offset")));
    }
    const Matrix4 turned = glm::mat4_cast(FromEuler(VectorIn(part, "rot"))) * glm::scale(Matrix4(1), ScaleIn(part));
    const Json repeat = part.value("repeat", Json::object());
    const Vector3 at = VectorIn(part, "at"), step = VectorIn(repeat, "step");

    std::vector<Stand> stands;
    for (int i = 0; i < repeat.value("n", 1); ++i)
        for (const Matrix4& one : around)
            stands.push_back({glm::translate(Matrix4(1), at + step * float(i)) * turned * one, false});
    for (const char axis : part.value("mirror", std::string()))
        for (size_t i = 0, count = stands.size(); i < count; ++i)
            stands.push_back(
                {glm::scale(Matrix4(1), axis == 'x' ? Vector3(-1, 1, 1) : Vector3(1, 1, -1)) * stands[i].matrix,
                 !stands[i].mirrored});
    return stands;
}

Lamp ToLamp(const Json& in)
{
    Allow(in, {"at", "color", "radius", "power"});
    return {VectorIn(in, "at"), ColorIn(in, "color"), in.at("radius"), in.at("power")};
}

Mark ToMark(const Json& in)
{
    Allow(in, {"kind", "color", "alpha", "strength", "at", "inner", "radius", "height", "n", "step", "width", "depth",
               "thick", "from", "to"});
    static const std::map<std::string, MarkKind> Kinds = {
        {"disc", MarkKind::Disc},     {"ring", MarkKind::Ring},         {"halo", MarkKind::Halo},
        {"column", MarkKind::Column}, {"chevrons", MarkKind::Chevrons}, {"sweep", MarkKind::Sweep}};
    const auto kind = Kinds.find(in.at("kind").get<std::string>());
    if (kind == Kinds.end())
        Fail(Join("unknown kind of mark ", in.at("kind").dump()));
    Mark mark;
    mark.kind = kind->second;
    mark.color = ColorIn(in, "color").WithAlpha(in.value("alpha", 0.f));
    mark.strength = in.value("strength", 0.f);
    mark.at = VectorIn(in, "at");
    mark.inner = in.value("inner", 0.f);
    mark.radius = in.value("radius", 0.f);
    mark.height = in.value("height", 0.f);
    mark.count = in.value("n", 0);
    mark.step = VectorIn(in, "step");
    mark.width = in.value("width", 0.f);
    mark.depth = in.value("depth", 0.f);
    mark.thick = in.value("thick", 0.f);
    mark.from = PairIn(in, "from");
    mark.to = PairIn(in, "to");
    return mark;
}
} // namespace

Vector3 Face::Normal() const
{
    Vector3 sum{0, 0, 0};
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        sum += Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);
    return Normalized(sum);
}

float Face::Area() const
{
    Vector3 sum{0, 0, 0};
    for (size_t i = 1; i + 1 < corners.size(); ++i)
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

struct RecipeBook::Pages
{
    struct Page
    {
        std::string file;
        Json json;
        bool undersides = false; // of boxes and plans; only things that a camera sees from below need them
        bool busy = false;
    };
    std::map<std::string, Page> written;
    std::map<std::string, Recipe> built;
    std::map<std::string, Color> colors;
    std::set<std::string> glowing;

    void Read(const std::filesystem::path& file);
    const Recipe& Get(const std::string& name);
    Recipe Build(const std::string& name, const Page& page);
    void AddPart(Recipe& recipe, const Json& part, bool undersides);
    void Paint(Face& face, const std::string& color) const;
};

void RecipeBook::Pages::Read(const std::filesystem::path& file)
{
    std::ifstream in(file);
    Json all = Json::parse(in, nullptr, true, true);
    Allow(all, {"colors", "glowing", "undersides", "models"});
    for (const auto& [name, hex] : In(all, "colors").items())
        colors[name] = ToColor(hex.get<std::string>());
    for (const Json& name : In(all, "glowing"))
        glowing.insert(name.get<std::string>());
    if (all.contains("models"))
        for (auto& [name, json] : all["models"].items())
            if (!written.emplace(name, Page{file.filename(), std::move(json), all.value("undersides", false)}).second)
                Fail(Join("there are two models \"", name, "\""));
}

const Recipe& RecipeBook::Pages::Get(const std::string& name)
{
    if (const auto known = built.find(name); known != built.end())
        return known->second;
    const auto page = written.find(name);
    if (page == written.end())
        Fail(Join("there is no model \"", name, "\""));
    if (page->second.busy)
        Fail(Join("model \"", name, "\" is a part of itself"));
    page->second.busy = true;
    try
    {
        Recipe recipe = Build(name, page->second);
        page->second.busy = false;
        return built.emplace(name, std::move(recipe)).first->second;
    }
    catch (const std::exception& error)
    {
        page->second.busy = false;
        Fail(Join(page->second.file, ": ", name, ": ", error.what()));
    }
}

Recipe RecipeBook::Pages::Build(const std::string& name, const Page& page)
{
    const Json& in = page.json;
    Allow(in, {"parts", "paint", "accent", "accent2", "scale", "moves", "mounts", "wheels", "stickers", "boxes",
               "lamps", "marks", "touch"});
    Recipe recipe;
    recipe.name = name;
    recipe.paint = ColorIn(in, "paint");
    recipe.accent = ColorIn(in, "accent");
    recipe.accent2 = ColorIn(in, "accent2");
    recipe.scale = in.value("scale", 1.f);
    recipe.touch = in.value("touch", std::string());
    for (const auto& [mover, m] : In(in, "moves").items())
    {
        Allow(m, {"at", "axis", "turns"});
        recipe.movers.push_back({mover, VectorIn(m, "at"), VectorIn(m, "axis"), m.value("turns", 0.f)});
    }
    for (const auto& [mount, at] : In(in, "mounts").items())
        recipe.mounts.push_back({mount, {}, ToVector(at), {0, 0, 0}, {1, 1, 1}, mount == "side"});
    for (const Json& wheel : In(in, "wheels"))
    {
        Allow(wheel, {"tyre", "at", "scale"});
        const float scale = wheel.value("scale", 1.f); // a bigger wheel is not wider
        recipe.mounts.push_back({"wheel", wheel.at("tyre"), VectorIn(wheel, "at"), {0, 0, 0}, {1, scale, scale}, true});
    }
    for (const auto& [place, s] : In(in, "stickers").items())
    {
        Allow(s, {"at", "width", "length", "tilt", "mirror"});
        recipe.mounts.push_back({place,
                                 {},
                                 VectorIn(s, "at"),
                                 {s.value("tilt", 0.f), 0, 0},
                                 {s.at("width"), 0, s.at("length")},
                                 s.value("mirror", false)});
    }
    for (const Json& box : In(in, "boxes"))
    {
        Allow(box, {"at", "size"});
        recipe.boxes.push_back({VectorIn(box, "at"), ToVector(box.at("size"))});
    }
    for (const Json& lamp : In(in, "lamps"))
        recipe.lamps.push_back(ToLamp(lamp));
    for (const Json& mark : In(in, "marks"))
        recipe.marks.push_back(ToMark(mark));
    int number = 0;
    for (const Json& part : in.at("parts"))
        try
        {
            ++number;
            AddPart(recipe, part, page.undersides);
        }
        catch (const std::exception& error)
        {
            Fail(Join("part ", number, ": ", error.what()));
        }
    return recipe;
}

void RecipeBook::Pages::AddPart(Recipe& recipe, const Json& part, bool undersides)
{
    if (part.contains("prop")) // another model as a part of this one
    {
        Allow(part, {"prop", "at", "rot", "scale", "repeat", "mirror"});
        const Faces& faces = Get(part["prop"]).faces;
        for (const Stand& stand : StandsOf(part))
            for (Face face : faces)
            {
                Move(face, stand.matrix);
                recipe.faces.push_back(std::move(face));
            }
        return;
    }
    Allow(part, {"shape",  "size",  "top",      "shift",  "bevel", "bottom", "profile", "depth", "along", "sides",
                 "first",  "open",  "sections", "points", "faces", "ring",   "rot",     "scale", "at",    "repeat",
                 "mirror", "color", "colors",   "ends",   "cap",   "glow",   "light",   "flat",  "move"});

    Face look;
    const std::string color = part.at("color");
    look.ownLight = part.value("glow", false) ? 1 : part.value("light", 0.f);
    look.footShade = !part.value("flat", false);

    int mover = 0;
    if (part.contains("move"))
    {
        const auto named = std::find_if(recipe.movers.begin(), recipe.movers.end(),
                                        [&](const Mover& m) { return m.name == part["move"].get<std::string>(); });
        if (named == recipe.movers.end())
            Fail(Join("nothing moves by the name ", part["move"].dump()));
        mover = int(named - recipe.movers.begin()) + 1;
    }

    const Json colors = In(part, "colors");
    const ShapeFaces shape = BuildShape(part, undersides);
    for (const Stand& stand : StandsOf(part))
    {
        int movedBy = mover;
        if (mover && stand.mirrored) // the other one turns the other way
        {
            Mover other = recipe.movers[mover - 1];
            other.name += " mirrored";
            other.at.x *= -1;
            other.axis.x *= -1;
            other.turns *= -1;
            const auto known = std::find_if(recipe.movers.begin(), recipe.movers.end(),
                                            [&](const Mover& m) { return m.name == other.name; });
            movedBy = int(known - recipe.movers.begin()) + 1;
            if (known == recipe.movers.end())
                recipe.movers.push_back(other);
        }
        for (const ShapeFace& side : shape)
        {
            Face face = look;
            face.mover = movedBy;
            face.corners = side.corners;
            Move(face, stand.matrix);
            std::string own = color;
            if (colors.is_array() && !side.side.empty())
                own = colors.at(size_t(std::stoi(side.side)));
            else if (colors.is_object() && colors.contains(side.side))
                own = colors[side.side];
            else if (side.side == "ends" && part.contains("ends"))
                own = part["ends"];
            else if (part.contains("cap") && face.Normal().y > CapFrom)
                own = part["cap"];
            Paint(face, own);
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
    {
        face.slot = slot->second;
        return;
    }
    if (const auto named = colors.find(color); named != colors.end())
        face.color = named->second;
    else
        face.color = ToColor(color);
    if (glowing.contains(color))
        face.ownLight = 1;
}

RecipeBook::RecipeBook(const std::filesystem::path& folder) : pages(std::make_unique<Pages>())
{
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".json")
            files.push_back(entry.path());
    std::sort(files.begin(), files.end()); // the same errors on every machine
    for (const std::filesystem::path& file : files)
        try
        {
            pages->Read(file);
        }
        catch (const std::exception& error)
        {
            Fail(Join(file.string(), ": ", error.what()));
        }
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
