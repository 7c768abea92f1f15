#include "CarInView.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Rectangle.h"
#include "hud/TitleScript.h"
#include "round/RoundView.h"
#include "ui/Confetti.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

// Returns an empty rectangle if any part of the car is behind the camera.
static Rect OnScreen(const CarScript& car, const Camera& camera)
{
    Vector2 low{1e9f}, high{-1e9f};
    for (int corner = 0; corner < 8; ++corner)
    {
        const Vector3 part{corner & 1 ? 0.8f : -0.8f, corner & 2 ? 1.2f : 0.1f, corner & 4 ? 1.5f : -1.5f};
        const Vector3 place = camera.ToScreen(car.Owner().ToWorld(part));
        if (place.z <= 0)
            return {};
        low = glm::min(low, Vector2(place)), high = glm::max(high, Vector2(place));
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static bool IsInWorld(const Object& object)
{
    const Canvas* const canvas = object.GetAbove<Canvas>();
    return object.GetAbove<OverObject>() || (canvas && canvas->space == CanvasSpace::World);
}

static bool Covers(const Graphic& graphic, const Rect& car)
{
    const Rectangle* const place = graphic.Owner().Get<Rectangle>();
    if (!graphic.IsOn() || !place || !place->IsShown() || IsInWorld(graphic.Owner()) ||
        dynamic_cast<const EmptyGraphic*>(&graphic) || dynamic_cast<const Confetti*>(&graphic))
        return false;
    // Banners are tilted, and signs are scaled while they pop up.
    const Vector2 low = place->ToFlat({car.x, car.y}), high = place->ToFlat({car.Right(), car.Top()});
    return place->Pixels().Overlaps({low.x, low.y, high.x - low.x, high.y - low.y});
}

// True for letterbox bars and full-width windows, which are only shown while the player doesn't drive.
static bool InterruptsRound(const Rect& r)
{
    return r.x <= 0 && r.Right() >= float(Screen::width) && (r.y <= 0 || r.Top() >= float(Screen::height));
}

void CarInView::Look(float moment)
{
    const CarScript* const car = RoundView::Now().MyCar();
    const Camera* const camera = Camera::First();
    const bool isFlight = CameraCar::current && !CameraCar::current->IsOn(); // intro flight over the level
    const Rect area = car && car->Owner().IsActive() && camera && !isFlight ? OnScreen(*car, *camera) : Rect{};
    const std::vector<std::string> before = std::exchange(now, {});
    if (area.width <= 0 || area.x < 0 || area.y < 0 || area.Right() > float(Screen::width) ||
        area.Top() > float(Screen::height))
        return; // the car isn't completely on the screen, for example during the intro flight
    for (const Graphic* graphic : World::FindAll<Graphic>())
        if (Covers(*graphic, area))
        {
            if (InterruptsRound(graphic->Owner().Get<Rectangle>()->Pixels()))
                return;
            now.push_back(graphic->Owner().Path());
        }
    ++looks;
    const auto isKnown = [&](const std::string& path)
    { return std::ranges::any_of(covered, [&](const std::string& one) { return one.starts_with(path + ' '); }); };
    for (const std::string& path : now)
        if (std::ranges::count(before, path) && !isKnown(path))
            covered.push_back(Join(path, " after ", moment, " s"));
}
