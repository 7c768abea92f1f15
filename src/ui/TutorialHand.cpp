#include "ui/TutorialHand.h"

#include "engine/core/Clock.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "ui/KeyNames.h"

static constexpr float Gap = 14;                     // units between fingertip and border, and around the target
static constexpr float Reach = 24, TapTime = 0.8f;   // units that the hand moves, seconds per tap
static constexpr Vector2 Fingertip{-0.094f, 0.458f}; // from the centre of the image, relative to its size
static constexpr float Steps = 45;                   // degrees; the hand comes straight or diagonally
static constexpr float Tall = 150;                   // units; a button counts as tall if half its height exceeds this

void TutorialHand::Show(Object& what, bool isHeldDown)
{
    target = what;
    isHeld = isHeldDown;
    held = time = 0;
    Owner().SetActive(true);
    OnLateFrame();
}

void TutorialHand::Hide()
{
    target = nullptr;
    Owner().SetActive(false);
}

// Returns the direction from a rectangular button to the hand. The hand comes from below, or from above if there is no
// room below. For buttons on the right of the screen, it comes from the direction of the centre, unless they are tall.
static Vector2 ComesFrom(Vector2 place, Vector2 half)
{
    const Vector2 screen = Canvas::ScreenSize(), way = screen / 2.f - place;
    constexpr float hand = 250; // units, including its movement
    if (place.x < screen.x * 0.65f || half.y > Tall)
        return {0, place.y - half.y < hand && place.y + half.y + hand < screen.y ? 1.f : -1.f};
    const float angle = std::round(std::atan2(way.y, way.x) * ToDegrees / Steps) * Steps * ToRadians;
    return {std::cos(angle), std::sin(angle)};
}

// Returns the direction from a round button to the hand. The hand comes diagonally, or from the side if it would cover
// another round button.
static Vector2 BetweenNeighbours(const Object& button, Vector2 place)
{
    constexpr float covered = 30; // degrees
    const Vector2 way = Canvas::ScreenSize() / 2.f - place, side{way.x < 0 ? -1 : 1, 0};
    const Vector2 diagonal = Normalized(side + Vector2(0, way.y < 0 ? -1 : 1));
    const Object& all = *button.Parent();
    for (int i = 0; i < all.ChildCount(); ++i)
    {
        const Object& other = all.Child(i);
        if (&other != &button && other.Get<Ring>() &&
            AngleBetween(diagonal, Canvas::ToUnits(other.Get<Rectangle>()->Middle()) - place) < covered)
            return side;
    }
    return diagonal;
}

void TutorialHand::OnLateFrame()
{
    const Rectangle* place = target ? target->Get<Rectangle>() : nullptr;
    // The power-up buttons slide in when a race starts. The hand would always lag behind, so it waits.
    const Vector2 middle = place ? place->Middle() : Vector2(0);
    const bool isArriving = Length(std::exchange(before, middle) - middle) > 1 && target && target->Get<KeyName>();
    const bool isThere = place && place->IsShown() && !isArriving;
    for (const Ref<Object>& part : {Ref<Object>(hand->Owner()), Ref<Object>(frame->Owner()), Ref<Object>(halo->Owner()),
                                    Ref<Object>(ring->Owner()), Ref<Object>(key->Owner())})
        part->SetActive(isThere);
    if (isThere)
        LookAt(*place);
}

static void Surround(Graphic& border, Vector2 middle, Vector2 size, bool isShown)
{
    Rectangle& place = Rectangle::Of(border.Owner());
    place.SetSize(size);
    place.SetAnchoredPosition(middle);
    border.Owner().SetActive(isShown);
}

// Shows the name of the key on the side away from the hand: above or beside a rectangular button, and at a corner of a
// round one. If a round button already shows its key, the halo covers that name, so it is shown again on top.
void TutorialHand::ShowName(const Object& button, Vector2 middle, Vector2 half)
{
    const std::string_view name = KeyNameOf(button);
    key->Owner().SetActive(!name.empty());
    key->SetText(name);
    Rectangle& plate = Rectangle::Of(key->Owner());
    const Vector2 size =
        glm::max(plate.minSize, {key->PreferredSize(0).x, plate.OwnSize().y}); // the plate isn't laid out yet
    const Vector2 screen = Canvas::ScreenSize();
    const float side = way.x > 0 ? -1 : 1;
    const Object* const own = button.Get<KeyName>() ? button.Find("Key") : nullptr;
    Vector2 place = middle;
    if (own)
        place = Canvas::ToUnits(own->Get<Rectangle>()->Middle());
    else if (button.Get<Ring>())
        place += Vector2(side, 1) * (half + Vector2(isHeld ? 2 * Gap : 0)) * 0.8f;
    else if (half.x > size.x && half.y < Tall && middle.y + half.y + Gap + size.y < screen.y)
        place += Vector2(side * (half.x + Gap - size.x / 2), half.y + Gap + size.y / 2);
    else
        place += Vector2(side * (half.x + Gap + size.x / 2), half.y + Gap - size.y / 2);
    plate.SetAnchoredPosition({std::min(place.x - size.x / 2, screen.x - size.x), place.y});
}

void TutorialHand::LookAt(const Rectangle& place)
{
    time += Clock::UnscaledFrameTime();
    const Vector2 middle = Canvas::ToUnits(place.Middle());
    const Vector2 size = place.Size() * place.Owner().WorldScale().x;
    const bool isDial = place.Owner().Get<Ring>();
    Surround(*frame, middle, size + Vector2(2 * Gap), !isDial);
    Surround(*halo, middle, size + Vector2(4 * Gap), isDial && !isHeld);
    const Object* const count = place.Owner().Find("Count"); // badge at the lower right, in a gap of the halo
    halo->fill = count && count->IsActive() ? 0.8f : 1;
    Surround(*ring, middle, size + Vector2(5 * Gap), isDial && isHeld);
    ring->fill = held;

    const Vector2 half = size / 2.f;
    way = isDial ? BetweenNeighbours(place.Owner(), middle) : ComesFrom(middle, half);
    ShowName(place.Owner(), middle, half);
    const float edge =
        isDial ? half.x + 2 * Gap
               : std::min(half.x / std::max(std::abs(way.x), 0.001f), half.y / std::max(std::abs(way.y), 0.001f)) + Gap;
    const float share = isHeld ? 0 : 0.5f + 0.5f * std::cos(time / TapTime * 2 * Pi);
    const float length = hand->OwnSize().y;
    const Vector2 tip = middle + way * (edge + Gap + Reach * share), aside{-way.y, way.x};
    hand->SetAnchoredPosition(tip + way * (Fingertip.y * length) - aside * (Fingertip.x * length));
    hand->Owner().SetLocalRotation(Turn(std::atan2(way.x, -way.y) * ToDegrees, Forward));
}

DESCRIBE(TutorialHand, Component, hand, frame, halo, ring, key);
