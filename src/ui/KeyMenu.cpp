#include "ui/KeyMenu.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Widgets.h"
#include "vehicle/PlayerInputJoystick.h"

static bool WentDown(const EitherKey& keys, Key another = Key::None)
{
    return !Interface::HasTapped() && (keys.WentDown() || Input::WentDown(another));
}

static bool IsUppermost(const Button& button)
{
    if (!button.Owner().IsActive() || Interface::IsBlocked())
        return false;
    const Rectangle* place = button.Owner().Get<Rectangle>();
    const Object* hit = place && place->IsShown() ? Interface::ObjectAt(Interface::PointToPress(*place)) : nullptr;
    return hit && hit->IsBelow(button.Owner());
}

bool KeyMenu::CanBePressed(const Button* button)
{
    return button && button->interactable && IsUppermost(*button);
}

// The tab of the open page can't be pressed, but arrows lead from it to the other tabs and into the page.
static bool IsOpenTab(const Button* button)
{
    return button && !button->interactable && button->Owner().Get<TabFace>() &&
           Rectangle::Of(button->Owner()).IsShown();
}

// Enter only continues while no menu has a button that can be pressed.
bool KeyMenu::WantsToContinue()
{
    return UpKey.WentDown() || PlayerInputJoystick::Gas.WentDown() || WentDown({Key::Space}) ||
           (WentDown(PressKey) && std::ranges::none_of(World::FindAll<KeyMenu>(), &KeyMenu::IsInUse));
}

bool KeyMenu::WantsToDrive()
{
    return UpKey.IsHeld() || PlayerInputJoystick::Gas.IsHeld();
}

bool KeyMenu::HandlesBack()
{
    return std::ranges::any_of(World::FindAll<KeyMenu>(),
                               [](const KeyMenu* menu) { return CanBePressed(menu->back.Get()); });
}

bool KeyMenu::IsBackFree()
{
    return WentDown(BackKey) && !HandlesBack();
}

// Returns zero in the dead zone, otherwise left, right, up or down, as a stick is never pushed perfectly straight.
static Vector2 Stick(float rest = 0.6f)
{
    const Vector2 stick{Input::GetAxis(Axis::Horizontal), Input::GetAxis(Axis::Vertical)};
    if (Length(stick) <= rest)
        return {0, 0};
    return std::abs(stick.y) > std::abs(stick.x) ? Vector2(0, stick.y) : Vector2(stick.x, 0);
}

Vector2 KeyMenu::Direction()
{
    const bool isTyping = TextInput::IsAnyTyping(); // letter keys and the gamepad enter text
    // Hysteresis, as a held stick is never perfectly still.
    const Vector2 stick = isTyping ? Vector2(0) : wasPushed ? Stick(0.4f) : Stick();
    const bool isPushed = stick != Vector2(0);
    if (!std::exchange(wasPushed, isPushed) && isPushed)
        return stick;
    const auto isPressed = [=](const EitherKey& keys, Key cross)
    { return float(isTyping ? WentDown({keys.one}) : WentDown(keys, cross)); };
    return {isPressed(RightKey, PadRight) - isPressed(LeftKey, PadLeft),
            isPressed(UpKey, PadUp) - isPressed(DownKey, PadDown)};
}

// Returns true if the button is hidden, disabled or scrolled out of view. False for null.
static bool IsOff(const Button* button)
{
    if (!button)
        return false;
    const ScrollView* const list = button->Owner().GetAbove<ScrollView>();
    return !button->interactable || !button->Owner().IsActive() ||
           (list && !Rectangle::Of(list->Owner()).Pixels().Overlaps(Rectangle::Of(button->Owner()).Pixels()));
}

// Returns true if the button is visible and enabled, even while it still slides in.
static bool IsThere(const Button* button)
{
    return button && !IsOff(button) && Rectangle::Of(button->Owner()).IsShown();
}

static Slider* SliderOf(const Button* button)
{
    return button ? button->Owner().Get<Slider>() : nullptr;
}

void KeyMenu::OnEnabled()
{
    shownAt = Clock::UnscaledNow();
    wasPushed = Stick() != Vector2(0); // still pushed from steering, or from the window before
}

// Runs late in the frame. A window that was opened by a key press in this frame isn't displayed yet, so it ignores that
// key press.
void KeyMenu::OnLateFrame()
{
    if (frame && chosen && !Interface::IsBlocked()) // while a dialog covers the button, the border is hidden
        frame->SetActive(IsUppermost(*chosen));
    if (opensAutomatically && Clock::UnscaledNow() < shownAt + Interface::ReactionTime)
        return;
    if (WentDown(BackKey, PadStart) && CanBePressed(back.Get()))
        return back->Tap();
    if (TurnsPage() || FocusActionButton())
        return;
    LeaveOrRestoreFocus();

    const Vector2 direction = Direction();
    const bool isEntered = WentDown(PressKey);
    if (isEntered && leadsOn && IsOnTab() && PrimaryButton())
        return Choose(PrimaryButton());
    Button* now = IsOnTab() || CanBePressed(chosen.Get()) ? chosen.Get()
                  : CanBePressed(first.Get())             ? first.Get()
                                                          : nullptr;
    if (Slider* const slider = SliderOf(now); slider && std::abs(direction.x) > std::abs(direction.y))
    {
        constexpr float step = 0.1f; // fraction of the slider
        return slider->SetShare(slider->Share() + (direction.x < 0 ? -step : step));
    }
    if (!now && (isEntered || (!first && direction != Vector2(0))))
        now = PrimaryButton();
    if (direction != Vector2(0))
        now = Move(now, direction);
    else if (NeedsVisibleFocus(now))
        ShowFocus(now);
    if (now && isEntered && !SliderOf(now)) // also in the same frame as an arrow
    {
        Interface::TapByKey(now->Owner());
        hasPicked = leadsOn && now->Owner().GetAbove<ScrollView>();
    }
}

bool KeyMenu::FocusActionButton()
{
    if (std::exchange(hasPicked, false))
        for (const ButtonKind kind : {ButtonKind::Primary, ButtonKind::Video})
            if (Button* const action = First(kind))
            {
                Choose(action);
                return true;
            }
    return false;
}

// A shared button loses the focus when none of the menu's own buttons can be pressed.
void KeyMenu::LeaveOrRestoreFocus()
{
    const bool isShared = chosen && !chosen->Owner().IsBelow(Owner());
    if (chosen && (remembers || isShared) && !IsInUse())
        Leave();
    else if (CanBePressed(left.Get()) && IsInUse())
        Choose(std::exchange(left, nullptr).Get());
}

bool KeyMenu::IsOnTab() const
{
    return IsOpenTab(chosen.Get()) && IsUppermost(*chosen);
}

// Scrolls when an arrow leads to no other button, as there may be more to read. The focused button stays in view.
void KeyMenu::ScrollOn(float up)
{
    ScrollView* const around = chosen->Owner().GetAbove<ScrollView>();
    ScrollView* const list = around ? around : Owner().GetBelow<ScrollView>();
    if (!list || !list->vertical || up == 0 || (!around && list->Owner().GetBelow<Button>()))
        return;
    const Rect window = Rectangle::Of(list->Owner()).Pixels(), place = Rectangle::Of(chosen->Owner()).Pixels();
    const float hidden = list->content->Pixels().height - window.height, below = place.y - window.y;
    const float room = !around ? window.height / 2 : up > 0 ? below : window.height - below - place.height;
    if (hidden > 0 && room > 0)
        list->SetVertical(Clamp01(list->Position().y + std::copysign(room / hidden, up)));
}

// The first arrow key only makes the focus visible, except in a question, where it already moves the focus.
Button* KeyMenu::Move(Button* from, Vector2 direction)
{
    Button* next = from;
    if (!from)
        next = Any();
    else if (frame)
        next = Next(*chosen, direction); // `chosen` might be disabled by now: still start at its position
    else if (IsQuestion())
        next = Next(*from, direction);
    if (!next) // while a dialog is on top, for example: keep the focus for later
        return nullptr;
    if (scrolls && frame && next == chosen)
        ScrollOn(direction.y);
    else
        Choose(next);
    return next;
}

// With a gamepad, the focus is always visible, as there is no pointer. With a keyboard, it appears at the first arrow
// key, or earlier if players might not expect what Enter does: because the focused button has disappeared, or because
// Enter would press a button that isn't orange.
bool KeyMenu::NeedsVisibleFocus(const Button* now) const
{
    if (Input::LastUsed() != Device::Keyboard)
        return Input::LastUsed() == Device::Gamepad;
    const ButtonFace* const face = now ? now->Owner().Get<ButtonFace>() : nullptr;
    return IsOff(chosen.Get()) || (face && face->kind != ButtonKind::Primary);
}

void KeyMenu::ShowFocus(Button* now)
{
    // `first` might be a button that stays disabled until a text has been typed.
    if (!now && !IsThere(first.Get()) && !TextInput::IsAnyTyping())
        now = PrimaryButton() ? PrimaryButton() : Any();
    if (now && !IsOnTab() && !IsThere(chosen.Get()))
        Choose(now); // the caller doesn't press a button found here, as the player hasn't seen it yet
    else if (chosen && chosen->Owner().Get<EmptyGraphic>()) // invisible button for taps anywhere: use the orange one
        if (Button* const primary = PrimaryButton())
            Choose(primary);
}

// The shoulder buttons switch between the tabs of the topmost row.
bool KeyMenu::TurnsPage()
{
    const int step = WentDown({PadShoulderRight}) - WentDown({PadShoulderLeft});
    if (step == 0)
        return false;
    const Button* open = nullptr;
    for (const Button* button : Owner().GetAllBelow<Button>())
        if (IsOpenTab(button) && IsUppermost(*button) &&
            (!open || Rectangle::Of(button->Owner()).Middle().y > Rectangle::Of(open->Owner()).Middle().y))
            open = button;
    if (!open)
        return false;
    const std::vector<Object*> tabs = open->Owner().Parent()->Children();
    for (int i = open->Owner().SiblingIndex() + step; i >= 0 && i < int(tabs.size()); i += step)
        if (Button* const tab = tabs[std::size_t(i)]->Get<Button>(); CanBePressed(tab) && tab->Owner().Get<TabFace>())
        {
            Choose(tab);
            tab->Tap();
            return true;
        }
    return false;
}

// If all buttons are siblings, like the answers to a question, the first arrow already moves the focus. In other menus,
// it only makes the focus visible, because players who are still steering after a race might select an offer by
// accident.
bool KeyMenu::IsQuestion() const
{
    std::vector<Button*> answers = Owner().GetAllBelow<Button>();
    std::erase_if(answers, [](const Button* button) { return !CanBePressed(button); });
    return std::ranges::all_of(answers, [&](const Button* answer)
                               { return answer->Owner().Parent() == answers[0]->Owner().Parent(); });
}

bool KeyMenu::IsInUse() const
{
    return std::ranges::any_of(Owner().GetAllBelow<Button>(), CanBePressed);
}

// Returns the orange button, which stands for the most likely next step, or null.
Button* KeyMenu::PrimaryButton() const
{
    return First(ButtonKind::Primary);
}

Button* KeyMenu::First(ButtonKind kind) const
{
    for (const ButtonFace* face : Owner().GetAllBelow<ButtonFace>())
        if (Button* const button = face->Owner().Get<Button>();
            face->kind == kind && face->Owner().GetAbove<KeyMenu>() == this && CanBePressed(button))
            return button;
    return nullptr;
}

// Returns where to start if neither the focused button nor `first` is visible: the open tab, or any button.
Button* KeyMenu::Any() const
{
    if (!first && back) // menus that only set `back` start at the orange button, or without a focus
        return nullptr;
    std::vector<Button*> own = Owner().GetAllBelow<Button>();
    std::erase_if(own, [this](const Button* button) { return button->Owner().GetAbove<KeyMenu>() != this; });
    if (const auto tab = std::ranges::find_if(own, IsOpenTab); tab != own.end())
        return IsUppermost(**tab) ? *tab : nullptr; // the tab might still be sliding in
    const auto any = std::ranges::find_if(own, CanBePressed);
    return any != own.end() ? *any : nullptr;
}

void KeyMenu::Leave()
{
    if (remembers && chosen)
        left = chosen;
    Choose(nullptr);
}

// Returns the scroll position along one axis, 0 to 1, at which the window shows the item and part of the next one.
static float Showing(float share, float hidden, float window, float windowSize, float place, float placeSize)
{
    // Room for a part of the next item, on each side.
    const float room = std::min(windowSize * 0.3f, (windowSize - placeSize) / 2);
    const float over = place + placeSize + room - window - windowSize, under = window + room - place;
    return hidden > 0 && (over > 0 || under > 0) ? Clamp01(share + (over > 0 ? over : -under) / hidden) : share;
}

void KeyMenu::BringIntoView(const Button& button)
{
    ScrollView* view = button.Owner().GetAbove<ScrollView>();
    if (!view)
        return;
    const Rect list = view->content->Pixels(), window = Rectangle::Of(view->Owner()).Pixels(),
               place = Rectangle::Of(button.Owner()).Pixels();
    const Vector2 at = view->Position();
    if (view->horizontal)
        view->SetHorizontal(Showing(at.x, list.width - window.width, window.x, window.width, place.x, place.width));
    if (view->vertical)
        view->SetVertical(Showing(at.y, list.height - window.height, window.y, window.height, place.y, place.height));
}

void KeyMenu::Choose(Button* button)
{
    if (frame)
        frame->Destroy();
    chosen = button;
    if (!button)
        return;
    if (scrolls)
        BringIntoView(*button);
    int above = 0; // sibling index: above the selection frame, but below tags and badges
    for (const Object* child : button->Owner().Children())
        if (child->GetBelow<Frame>(/*inactiveToo*/ true))
            above = child->SiblingIndex() + 1;
    frame = Copy(Template("ChosenByKeys"), &button->Owner());
    frame->SetSiblingIndex(above);
    Rectangle::Of(*frame).Fill();
    Rectangle::Of(*frame).SetOffsets(Vector2(-8), Vector2(8));
}

namespace
{
// Rates a button as the target of an arrow key. Lower is better, and earlier members count more.
struct Detour
{
    bool isFarAside = true;   // the side gap is more than half the gap ahead
    bool isOtherGroup = true; // leads from the menu's own buttons to the shared ones, or back, except within a row
    bool leavesRow = true;    // a step to the left or right that also leads up or down
    float distance = INFINITY;
    auto operator<=>(const Detour&) const = default;
};
} // namespace

static bool IsShared(const Button& button)
{
    return button.Owner().GetAbove<SharedKeys>();
}

// Empty if `to` isn't in that direction. Buttons that overlap sideways have no side gap.
static std::optional<Detour> DetourTo(const Button& to, const Button& from, Vector2 direction)
{
    const int along = std::abs(direction.y) > std::abs(direction.x), across = 1 - along; // axes
    const Rectangle &start = Rectangle::Of(from.Owner()), &place = Rectangle::Of(to.Owner());
    const Rect one = start.Pixels(), other = place.Pixels();
    const Vector2 touching = Vector2(one.width + other.width, one.height + other.height) / 2.f;
    const Vector2 way = place.Middle() - start.Middle();
    const float ahead = direction[along] < 0 ? -way[along] : way[along], aside = std::abs(way[across]);
    const float gapAhead = std::max(0.f, ahead - touching[along]), gapAside = std::max(0.f, aside - touching[across]);
    if (ahead < std::max(touching[along] / 2, gapAside / 3)) // buttons of a row differ in size
        return {};
    const bool isInRow = along == 0 && aside < touching[across] / 2;
    // The first row of a page can begin beside its tab. It must not be skipped for a row further down.
    const bool leavesTab = along == 1 && from.Owner().Get<TabFace>();
    return Detour{gapAside > gapAhead / 2 && !leavesTab, !isInRow && IsShared(to) != IsShared(from),
                  along == 0 && !isInRow, gapAhead + gapAside * 8 + aside * 0.1f};
}

// Returns the nearest button in `direction`, or `from` if there is none.
Button* KeyMenu::Next(Button& from, Vector2 direction) const
{
    std::vector<Button*> buttons = Owner().GetAllBelow<Button>();
    for (const SharedKeys* shared : World::FindAll<SharedKeys>())
        std::ranges::copy(shared->Owner().GetAllBelow<Button>(), std::back_inserter(buttons));
    Button* best = &from;
    Detour least;
    for (Button* button : buttons)
        if (const auto detour = DetourTo(*button, from, direction);
            button != &from && detour && *detour < least && CanBePressed(button))
            least = *detour, best = button;
    return best;
}

DESCRIBE(KeyMenu, Component, first, back, scrolls, leadsOn, opensAutomatically, remembers);
DESCRIBE(SharedKeys, Component);
