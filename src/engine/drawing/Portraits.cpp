#include "Portraits.h"
#include "ModelShape.h"
#include <charconv>
#include <glm/gtc/matrix_transform.hpp>
#include <optional>

static constexpr int SheetSide = 512; // small, because each new image updates the mipmaps of its whole sheet
static constexpr int PerRow = SheetSide / Portraits::Side, PerSheet = PerRow * PerRow;

static constexpr std::string_view OfLarge = "large/";

namespace
{
struct Kind // selected by the start of a model's name
{
    std::string_view begins, mount; // `mount`: where it is attached to a car
    float turn;                     // degrees, to show its best side
};
constexpr Kind kinds[] = {{"fire_", "weapon", 132}, {"front_", "front", 132},    {"side_", "side", 50},
                          {"back_", "back", -42},   {"wheel_", "wheel", 50},     {"tyre_", "", 50},
                          {"box_", "", -42},        {"trailer", "trailer", 132}, {"", "", 132}};

const Kind& KindOf(std::string_view model)
{
    return *std::find_if(std::begin(kinds), std::end(kinds),
                         [&](const Kind& kind) { return model.starts_with(kind.begins); });
}

}

struct Portraits::Assembly
{
    std::vector<DrawnModel> models;
    std::vector<const Mesh*> meshes; // one for each entry in `models`
    std::array<Vector3, 4> colors;

    void Add(const ModelShape& shape, const Matrix4& place)
    {
        DrawnModel& model = models.emplace_back();
        model.mesh = &shape.Drawn();
        model.place = place;
        model.colors = colors;
        model.castsShadow = false;
        meshes.push_back(&shape.built.mesh);
    }
    void AddChest(const ModelShape& onLid, bool open)
    {
        const ModelShape *body = ModelShape::Find("box_body"), *lid = ModelShape::Find("box_lid");
        if (!body || !lid || body->built.mounts.empty())
            return;
        Add(*body, Matrix4(1));
        const Matrix4 hinge =
            glm::translate(Matrix4(1), body->built.mounts[0].at) * glm::mat4_cast(Turn(open ? 105 : 0, Right));
        Add(*lid, hinge);
        Add(onLid, hinge);
    }
    void AddWhole(const ModelShape& shape, const Matrix4& place) // including attached models, such as wheels
    {
        Add(shape, place);
        for (const MountPoint& mount : shape.built.mounts)
            if (!mount.holds.empty())
                if (const ModelShape* held = ModelShape::Find(mount.holds))
                    Mount(*held, mount, place);
    }
    void Mount(const ModelShape& shape, const MountPoint& mount, const Matrix4& on = Matrix4(1))
    {
        Matrix4 place = glm::translate(Matrix4(1), mount.at) * glm::mat4_cast(FromEuler(mount.turn));
        place = glm::scale(place, mount.size);
        AddWhole(shape, on * place);
        if (mount.mirrored)
            AddWhole(shape, on * glm::scale(Matrix4(1), Vector3(-1, 1, 1)) * place);
    }
    void Attach(std::string_view part, const ModelShape& car)
    {
        const ModelShape* const shape = ModelShape::Find(part);
        if (!shape)
            return;
        bool isPlaced = false;
        for (const MountPoint& mount : car.built.mounts)
            if (mount.name == KindOf(part).mount)
            {
                Mount(*shape, mount);
                isPlaced = true;
            }
        if (!isPlaced)
            Add(*shape, Matrix4(1));
    }
};

namespace
{
struct Wanted // contents of a name such as "large/car_tinker+fire_rocket+wheel_gold#FFC83D"
{
    bool isLarge = false;
    std::string_view model;
    std::vector<std::string_view> attached;
    std::optional<Color> paint;
};

Wanted ReadName(std::string_view name)
{
    Wanted wanted;
    wanted.isLarge = name.starts_with(OfLarge);
    if (wanted.isLarge)
        name.remove_prefix(OfLarge.size());
    if (const std::size_t mark = name.find('#'); mark != name.npos)
    {
        unsigned code = 0;
        std::from_chars(name.data() + mark + 1, name.data() + name.size(), code, 16);
        wanted.paint = Color::Hex(code);
        name = name.substr(0, mark);
    }
    std::size_t end = name.find('+');
    wanted.model = name.substr(0, end);
    while (end != name.npos)
    {
        name.remove_prefix(end + 1);
        end = name.find('+');
        wanted.attached.push_back(name.substr(0, end));
    }
    return wanted;
}
}

bool Portraits::CanTake(std::string_view name)
{
    return BuiltModel::Find(ReadName(name).model);
}

const Portrait* Portraits::Find(std::string_view name, Renderer& renderer)
{
    if (const auto found = known.find(name); found != known.end())
        return found->second.texture ? &found->second : nullptr;

    Portrait& portrait = known[std::string(name)];
    const Wanted wanted = ReadName(name);
    const ModelShape* const base = ModelShape::Find(wanted.model);
    if (!base)
        return nullptr;

    const Color paint = wanted.paint.value_or(base->built.paint);
    Assembly assembly;
    assembly.colors = {Rgb(paint), Rgb(paint) * DarkPaintBrightness, Rgb(base->built.accent), Rgb(base->built.accent2)};
    if (wanted.model.starts_with("box_")) // a box is named after the object on its lid
        assembly.AddChest(*base, wanted.attached == std::vector<std::string_view>{"open"});
    else
    {
        assembly.AddWhole(*base, Matrix4(1));
        for (const std::string_view part : wanted.attached)
            assembly.Attach(part, *base);
    }
    const float turn = KindOf(wanted.model).turn;
    if (wanted.isLarge)
        TakeLarge(assembly, turn, renderer, name, portrait);
    else
        Take(assembly, turn, renderer, MakeRoom(name), portrait);
    return &portrait;
}

std::size_t Portraits::MakeRoom(std::string_view name)
{
    const std::size_t number = taken++ % Most;
    if (number == names.size())
    {
        names.emplace_back(name);
        if (number % PerSheet == 0)
            sheets.push_back(
                std::make_unique<GlTexture>(GlTextureForm{.width = SheetSide, .height = SheetSide, .mipmaps = true}));
        return number;
    }
    Drop(std::exchange(names[number], std::string(name)));
    return number;
}

void Portraits::Drop(const std::string& name)
{
    known.erase(name);
    if (onDropped)
        onDropped(name);
}

// Draws the models as large as possible, rotated by `turn` degrees and seen from slightly above.
Vector2 Portraits::Draw(const Assembly& assembly, float turn, Renderer& renderer, const GlTexture& onto)
{
    const float side = float(onto.Form().width);
    constexpr float tilt = 24, margin = 1.04f;
    const Matrix4 turned = glm::mat4_cast(FromEuler(0, turn, 0)), toCamera = glm::mat4_cast(FromEuler(-tilt, 0, 0));
    std::vector<DrawnModel> models = assembly.models;
    Vector3 low(1e9f), high(-1e9f);
    for (std::size_t i = 0; i < models.size(); i++)
    {
        models[i].place = turned * models[i].place;
        for (const MeshVertex& corner : assembly.meshes[i]->vertices)
        {
            const Vector3 seen(toCamera * models[i].place * Vector4(corner.place, 1));
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
    }
    const Vector3 middle = (low + high) * 0.5f, size = high - low;

    Theme light; // without fog
    light.toSun = Normalized(Vector3(0.35f, 0.8f, -0.6f));
    light.sun = {0.72f, 0.66f, 0.56f};
    light.sky = {0.52f, 0.54f, 0.66f};
    light.ground = {0.42f, 0.38f, 0.46f};
    light.fogFrom = 1e6f;
    light.fogTo = 2e6f;
    light.grading = {.contrast = 1.08f, .saturation = 1.08f};

    const Color clear{0, 0, 0, 0};
    const GlTarget target(onto, true);
    View view;
    view.toCamera = toCamera;
    view.toCamera[3] = Vector4(-middle.x, -middle.y, 1 - low.z, 1);
    view.projection = Parallel(std::max(size.x, size.y) * margin, 1, 0.5f, size.z + 2);
    view.pixels = {0, 0, side, side};
    view.into = &target;
    view.quality = Quality::High;
    view.background = &clear;
    renderer.Draw(view, light, {}, models, nullptr);
    GlTarget::BindWindow();
    return glm::min(Vector2(size) / std::max(size.x, size.y) * margin, Vector2(1)) * side;
}

void Portraits::Take(const Assembly& assembly, float turn, Renderer& renderer, std::size_t number, Portrait& into)
{
    const int place = int(number % PerSheet);
    GlTexture& sheet = *sheets[number / PerSheet];
    if (!last)
        last = GlTexture({.width = Side, .height = Side});
    const Vector2 shown = Draw(assembly, turn, renderer, last);

    const Rect slot{float(place % PerRow * Side), float(place / PerRow * Side), Side, Side};
    const GlTarget drawn(last), copy(sheet);
    drawn.CopyTo(&copy, {0, 0, Side, Side}, slot);
    GlTarget::BindWindow();
    sheet.MakeMipmaps();
    const Vector2 corner = Vector2(slot.x, slot.y) + (float(Side) - shown) * 0.5f;
    into = {&sheet, {corner.x / SheetSide, corner.y / SheetSide, shown.x / SheetSide, shown.y / SheetSide}, shown};
}

void Portraits::TakeLarge(const Assembly& assembly, float turn, Renderer& renderer, std::string_view name,
                          Portrait& into)
{
    if (const std::string before = std::exchange(nameOfLarge, std::string(name)); !before.empty())
        Drop(before);
    if (!large)
        large = GlTexture({.width = LargeSide, .height = LargeSide, .mipmaps = true});
    const Vector2 shown = Draw(assembly, turn, renderer, large) / float(LargeSide);
    large.MakeMipmaps();
    into = {&large, {(1 - shown.x) / 2, (1 - shown.y) / 2, shown.x, shown.y}, shown * float(LargeSide)};
}
