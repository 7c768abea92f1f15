#include "devtools/Postcard.h"

#include "engine/core/Templates.h"
#include "engine/drawing/Drawing.h"
#include "levels/LevelRecipe.h"
#include "profile/Library.h"
#include "vehicle/CarCustomizer.h"

static float HeadingAt(const LevelRecipe& recipe, int point)
{
    const auto& points = recipe.points;
    const std::size_t count = points.size(), at = std::size_t(point);
    const Vector2 way = Vector2(points[(at + 1) % count]) - Vector2(points[(at + count - 1) % count]);
    return glm::degrees(std::atan2(way.x, way.y));
}

void Postcard::OnStarted()
{
    Drawing::quality = Quality::High;
    if (!track.empty())
        PlaceOnRoad();
    PlaceCars();
    if (track.empty())
        return;
    if (isMap)
        return camera->SetPose(Owner().ToWorld({0, 0, -3.5f}) + Vector3(0, 11.5f, -13), FromEuler(40, 0, 0));
    const Vector3 from = Owner().ToWorld(eye), at = Owner().ToWorld(look);
    camera->SetPose(from, LookAlong(at - from));
}

void Postcard::PlaceOnRoad()
{
    const LevelRecipe recipe = LevelRecipe::Read(track);
    constexpr float toCamera = 160; // degrees; levels are designed to be seen from the south
    const auto isOff = [&](int at) { return std::abs(DeltaAngle(HeadingAt(recipe, at), toCamera)); };
    if (point < 0)
        for (int i = point = 0; i < int(recipe.points.size()); ++i)
            if (isOff(i) < isOff(point))
                point = i;
    const Vector4 middle = recipe.points.at(std::size_t(point));
    Owner().SetPose({middle.x, middle.w, middle.y}, Turn(HeadingAt(recipe, point), Up));
}

void Postcard::PlaceCars() const
{
    // Metres to the right, metres ahead, rotation in degrees.
    constexpr Vector3 places[] = {{1.1f, 0, 8}, {-2.3f, -2.6f, -7}, {3.4f, -4.6f, 14}, {-0.2f, -7.2f, 2}};
    const Library& library = Library::instance();
    for (std::size_t i = 0; i < std::min(cars.size(), std::size(places)); ++i)
    {
        const ShopCar& model = library.GetCar(cars[i]);
        const Vector3 place = track.empty() ? Vector3(0) : places[i];
        Object& car = Copy(Template(model.ModelName()), Owner().ToWorld({place.x, 0.1f, place.y}),
                           Owner().Rotation() * Turn(place.z, Up));
        CarCustomization loadout;
        loadout.usedColor = model.defaultColor;
        loadout.usedFrontGear = loadout.usedSideGear = loadout.usedBackGear = int(i + 1) % 6;
        car.Get<CarCustomizer>()->SetCustomization(&model, loadout, int(i + 2) % 3, /*onlyWheel*/ false);
    }
}

DESCRIBE(Postcard, Component, track, point, cars, isMap, eye, look, camera);
