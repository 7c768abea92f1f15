#include "engine/interface/Interface.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Gl.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Layout.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/TextLines.h"

namespace
{
struct Range
{
    size_t first, last; // `last` is exclusive
};

struct Root
{
    Ref<Canvas> canvas;
    size_t number; // order of creation; later canvases are on top
    Range drawn{}, touchable{};
};

struct Finger
{
    Pointer pointer;
    Ref<Object> touched;     // searches for receivers begin at this object and continue with its parents
    Ref<Object> pressed;     // `touched` or its nearest parent with a receiver; null after a parent is dragged
    Ref<Object> dragged;     // null until the finger has moved far enough
    std::size_t meaning = 0; // TapMeaning() of the pressed object when the finger came down
    bool isMeant = true;     // false for the second click of a double click that would hit something else
    double since = 0;        // unscaled time of the press
};

struct PastTap
{
    Ref<Object> on;
    std::size_t meaning = 0;
    Vector2 at{0, 0};
    double when = -1;
    uint64_t frame = 0;
};

struct BlockedBy
{
    RefBase owner;
    int count;
};

struct State
{
    Painter painter;
    Layout layout;
    std::vector<Root> roots;
    std::vector<Finger> fingers;
    std::vector<BlockedBy> blocks;
    PastTap lastTap, tapBefore;
};

State& All()
{
    static State* const all = new State; // never freed, because objects can still use it while the program ends
    return *all;
}

// --- events

// Calls `code` for the receivers on an object, in their order. Skips disabled ones unless `alsoOff` is set. `code` may
// add or remove components.
template <class Code>
void ForReceivers(Object* object, Code code, bool alsoOff = false)
{
    if (!object)
        return;
    std::vector<Ref<Component>> receivers;
    for (Component* component : object->Components())
        if (dynamic_cast<PointerReceiver*>(component))
            receivers.push_back(component);
    for (const Ref<Component>& receiver : receivers)
        if (receiver && (alsoOff || receiver->IsRunning()))
            try
            {
                code(dynamic_cast<PointerReceiver&>(*receiver));
            }
            catch (const std::exception& error)
            {
                LogError("error in ", object->Path(), ": a touch: ", error.what());
            }
}

Object* ReceiverAbove(Object* object, bool ofDrags)
{
    for (; object; object = object->Parent())
        for (Component* component : object->Components())
            if (const auto* receiver = dynamic_cast<PointerReceiver*>(component))
                if (component->IsRunning() && (!ofDrags || receiver->WantsDrags()))
                    return object;
    return nullptr;
}

bool Catches(const Object& object)
{
    for (Component* component : object.Components())
        if (component->IsRunning())
            if (const auto* graphic = dynamic_cast<Graphic*>(component);
                graphic ? graphic->CatchesTouch() : dynamic_cast<PointerReceiver*>(component) != nullptr)
                return true;
    return false;
}

std::size_t TapMeaningOf(const Object* object)
{
    if (object)
        for (Component* component : object->Components())
            if (const auto* receiver = dynamic_cast<PointerReceiver*>(component))
                if (const std::size_t meaning = component->IsRunning() ? receiver->TapMeaning() : 0)
                    return meaning;
    return 0;
}

// If a list is gliding, the player wants to stop it, not to press what is on it.
Object* GlidingListOr(Object* below)
{
    for (Object* object = below; object; object = object->Parent())
        if (const ScrollView* const list = object->Get<ScrollView>(); list && list->IsRunning() && list->IsGliding())
            return object;
    return below;
}

// Fingers move by about two millimetres during a tap, which must not drag a list or miss a small button.
bool IsTapping(const Finger& finger)
{
    constexpr double longest = 0.3; // seconds
    return Clock::UnscaledNow() < finger.since + longest &&
           glm::distance(finger.pointer.position, finger.pointer.pressedAt) < 1.5f * Interface::dragThreshold;
}

void Press(Finger& finger, Object* touched)
{
    finger.since = Clock::UnscaledNow();
    finger.isMeant = !Interface::IsSecondClick(finger.pointer.position);
    finger.touched = touched;
    finger.pressed = ReceiverAbove(finger.touched.Get(), false);
    finger.meaning = TapMeaningOf(finger.pressed.Get());
    ForReceivers(finger.pressed.Get(), [&](PointerReceiver& r) { r.OnPress(finger.pointer); });
}

void Move(Finger& finger, Vector2 to)
{
    Pointer& pointer = finger.pointer;
    pointer.moved = to - pointer.position;
    pointer.position = to;
    if (!finger.dragged && glm::distance(to, pointer.pressedAt) > Interface::dragThreshold && !IsTapping(finger))
        if (Object* const dragged = ReceiverAbove(finger.touched.Get(), true))
        {
            finger.dragged = dragged;
            if (finger.pressed && !(finger.pressed == dragged)) // dragging a list releases the button under the finger
            {
                ForReceivers(finger.pressed.Get(), [&](PointerReceiver& r) { r.OnRelease(pointer); });
                finger.pressed = nullptr;
            }
            ForReceivers(dragged, [&](PointerReceiver& r) { r.OnDragBegan(pointer); });
            pointer.moved = to - pointer.pressedAt;
        }
    if (finger.dragged && pointer.moved != Vector2(0, 0))
        ForReceivers(finger.dragged.Get(), [&](PointerReceiver& r) { r.OnDrag(pointer); });
}

// A tap only counts if the finger is lifted on the object that it pressed, and if a tap there still means the same. If
// HasTapped is true, the player hasn't seen the result of an earlier tap yet, so this one is ignored.
bool EndsInTap(const Finger& finger)
{
    if (finger.dragged || !finger.pressed || !finger.isMeant || Interface::HasTapped())
        return false;
    const std::size_t meaning = TapMeaningOf(finger.pressed.Get()); // 0: no check
    if (meaning && meaning != finger.meaning)
        return false;
    const Object* const below =
        Interface::ObjectAt(IsTapping(finger) ? finger.pointer.pressedAt : finger.pointer.position);
    return below && below->IsBelow(*finger.pressed);
}

// `isLifted` is false if the touch ends for another reason, which is never a tap.
void Release(const Finger& finger, bool isLifted)
{
    // These are determined first, because the receivers can change the interface.
    const bool isTap = isLifted && EndsInTap(finger);
    const std::size_t meaning = TapMeaningOf(finger.pressed.Get());

    ForReceivers(finger.dragged.Get(), [&](PointerReceiver& r) { r.OnDragEnded(finger.pointer); });
    const auto holdsIt = [&](const Finger& other) { return other.pressed == finger.pressed; };
    if (std::ranges::none_of(All().fingers, holdsIt))
        ForReceivers(finger.pressed.Get(), [&](PointerReceiver& r) { r.OnRelease(finger.pointer); });
    if (!isTap)
        return;
    All().tapBefore = All().lastTap;
    All().lastTap = {finger.pressed, meaning, finger.pointer.position, Clock::UnscaledNow(), Clock::Frame()};
    ForReceivers(finger.pressed.Get(), [&](PointerReceiver& r) { r.OnTap(finger.pointer); });
}

// Releases objects that were hidden while a finger was on them. Their receivers are notified although they are
// disabled.
void ReleaseHidden(Finger& finger)
{
    const auto release = [&](Ref<Object>& held, void (PointerReceiver::*end)(const Pointer&))
    {
        const Rectangle* const place = held ? held->Get<Rectangle>() : nullptr;
        if (place && !(held->IsActive() && place->IsShown()))
            ForReceivers(
                std::exchange(held, {}).Get(), [&](PointerReceiver& r) { (r.*end)(finger.pointer); }, /*alsoOff*/ true);
    };
    release(finger.dragged, &PointerReceiver::OnDragEnded);
    release(finger.pressed, &PointerReceiver::OnRelease);
    while (finger.touched && !finger.touched->IsActive()) // otherwise the finger could drag it when it is shown again
        finger.touched = finger.touched->Parent();
}

void HandOutTouches()
{
    std::vector<Finger>& fingers = All().fingers;
    if (All().lastTap.when > Clock::UnscaledNow()) // in tests, the clock starts again with each world
        All().lastTap = {};
    const auto isGone = [](const Finger& finger)
    {
        const auto touch = std::ranges::find(Input::Touches(), finger.pointer.finger, &Touch::finger);
        return touch == Input::Touches().end() || touch->phase == TouchPhase::Began;
    };
    std::erase_if(fingers, isGone); // left over from the previous test
    for (size_t i = 0; i < fingers.size(); i++)
        ReleaseHidden(fingers[i]);
    if (Interface::IsBlocked())
        while (!fingers.empty())
        {
            const Finger finger = fingers.back();
            fingers.pop_back();
            Release(finger, false);
        }
    for (size_t i = 0; i < Input::Touches().size(); i++)
    {
        const Touch touch = Input::Touches()[i];
        const auto found =
            std::ranges::find(fingers, touch.finger, [](const Finger& finger) { return finger.pointer.finger; });
        if (found == fingers.end())
        {
            if (!touch.IsDown() || Interface::IsBlocked())
                continue;
            Finger finger{{touch.finger, touch.position, touch.position, {0, 0}}};
            // A finger that was already down, for example while the interface was blocked, presses nothing.
            if (touch.phase == TouchPhase::Began)
                Press(finger, GlidingListOr(Interface::ObjectAt(touch.position)));
            fingers.push_back(finger);
            continue;
        }
        Move(*found, touch.position);
        if (!touch.IsDown())
        {
            Finger finger = *found;
            fingers.erase(found);
            ReleaseHidden(finger); // another finger might just have hidden the objects
            Release(finger, touch.phase == TouchPhase::Ended);
        }
    }
}

// The mouse wheel scrolls the list below the mouse. If a horizontal list is part of a vertical one, it scrolls the
// vertical one.
void HandOutWheel()
{
    constexpr float notch = 120; // units per notch of the wheel
    const Wheel& wheel = Input::MouseWheel();
    if (wheel.turned == Vector2(0, 0) || Interface::IsBlocked())
        return;
    ScrollView* list = nullptr;
    for (Object* object = Interface::ObjectAt(wheel.position); object; object = object->Parent())
        if (ScrollView* const found = object->Get<ScrollView>();
            found && found->IsRunning() && (!list || (found->vertical && !list->vertical)))
            list = found;
    const auto holdsIt = [&](const Finger& finger) { return finger.dragged == &list->Owner(); };
    if (!list || std::ranges::any_of(All().fingers, holdsIt))
        return;
    const Vector2 turned =
        list->vertical ? Vector2(-wheel.turned.x, -wheel.turned.y) : Vector2(wheel.turned.y - wheel.turned.x, 0);
    const Vector2 moved = turned * (notch * Canvas::PixelsPerUnit());
    const Pointer pointer{-1, wheel.position + moved, wheel.position, moved};
    Object& dragged = list->Owner();
    ForReceivers(&dragged, [&](PointerReceiver& r) { r.OnDragBegan(pointer); });
    ForReceivers(&dragged, [&](PointerReceiver& r) { r.OnDrag(pointer); });
    ForReceivers(&dragged, [&](PointerReceiver& r) { r.OnDragEnded(pointer); });
}

// --- a frame

Camera* CameraOf(const Canvas& canvas)
{
    Camera* const camera = canvas.camera.Get();
    return camera || canvas.space != CanvasSpace::World ? camera : Camera::First();
}

bool Lower(const Root& a, const Root& b)
{
    const auto key = [](const Root& root)
    {
        const Canvas& canvas = *root.canvas;
        const Camera* const camera = canvas.space == CanvasSpace::Over ? nullptr : canvas.camera.Get();
        const int layer = canvas.space == CanvasSpace::World ? 0 : camera ? 1 : 2;
        return std::tuple(layer, camera ? camera->order : 0, canvas.order, root.number);
    };
    return key(a) < key(b);
}

void LayOut()
{
    if (!Interface::isUsed)
        return;
    State& all = All();
    all.roots.clear();
    for (Component* component : ClassOf<Canvas>().live)
        if (component && component->Owner().IsActive())
            if (const Object* parent = component->Owner().Parent(); !parent || !parent->GetAbove<Canvas>())
                all.roots.push_back({static_cast<Canvas*>(component), all.roots.size()});
    std::sort(all.roots.begin(), all.roots.end(), Lower);

    Layout& layout = all.layout;
    layout.Begin();
    for (Root& root : all.roots)
    {
        root.drawn.first = layout.drawn.size();
        root.touchable.first = layout.touchable.size();
        if (root.canvas->space == CanvasSpace::World)
            layout.AddWorld(root.canvas->Owner());
        else
            layout.AddScreen(root.canvas->Owner(), Canvas::ScreenSize(), Canvas::PixelsPerUnit());
        root.drawn.last = layout.drawn.size();
        root.touchable.last = layout.touchable.size();
    }
}

void DrawRoot(const Root& root)
{
    State& all = All();
    for (size_t i = root.drawn.first; i < root.drawn.last; i++)
    {
        const Layout::Drawn& drawn = all.layout.drawn[i];
        drawn.rectangle->Apply(all.painter);
        all.painter.ink = drawn.ink;
        all.painter.accent = *drawn.accent;
        Rect r = drawn.rectangle->Pixels();
        if (drawn.onAnother)
            r.y += std::round(drawn.rectangle->contentShift.y * drawn.rectangle->PixelsPerUnit());
        try
        {
            drawn.graphic->Draw(all.painter, r);
        }
        catch (const std::exception& error)
        {
            LogError("error in ", drawn.graphic->Owner().Path(), ".", drawn.graphic->Kind().name, ": ", error.what());
        }
    }
}

void DrawCamera(Camera& camera)
{
    Painter& paint = All().painter;
    const auto show = [&](CanvasSpace space, const Rect& viewport)
    {
        paint.Begin(Screen::width, Screen::height);
        for (const Root& root : All().roots)
            if (const Canvas* canvas = root.canvas.Get(); canvas && canvas->space == space)
                if (canvas->camera ? canvas->camera == &camera
                                   : space == CanvasSpace::World && camera.layers >> canvas->Owner().Layer() & 1)
                {
                    const Matrix4 view = camera.Projection() * camera.ToCamera() * canvas->Owner().World();
                    paint.SetView(space == CanvasSpace::World ? &view : nullptr);
                    DrawRoot(root);
                }
        paint.Show(viewport);
    };
    const Vector2 world = Drawing::WorldSize();
    show(CanvasSpace::World, camera.PixelsOf(world));
    show(CanvasSpace::Camera, {0, 0, world.x, world.y});
}

void DrawOver()
{
    if (!Drawing::IsOn())
        return;
    if (Camera::All().empty())
    {
        const Color black{0, 0, 0, 1};
        Gl::NoScissor();
        Gl::Clear(&black, true);
    }
    Painter& paint = All().painter;
    paint.Begin(Screen::width, Screen::height);
    for (const Root& root : All().roots)
        if (root.canvas && root.canvas->space != CanvasSpace::World &&
            (root.canvas->space == CanvasSpace::Over || !root.canvas->camera))
            DrawRoot(root);
    paint.Show();
    Glyphs::Instance().ClearWhenFull(); // texts are laid out again in the next frame
}

// Converts a pixel to the coordinates of Rectangle::Pixels on a canvas. Returns a point far outside if the canvas is in
// the world and not below that pixel.
Vector2 OnCanvas(const Canvas& canvas, Vector2 pixel)
{
    if (canvas.space != CanvasSpace::World)
        return pixel;
    const Camera* const camera = CameraOf(canvas);
    if (!camera)
        return Vector2(-1e9f);
    Vector3 from, direction;
    camera->RayThrough(pixel, from, direction);
    const Vector3 start = canvas.Owner().ToLocal(from), way = canvas.Owner().ToLocal(from + direction) - start;
    const float distance = way.z != 0 ? -start.z / way.z : -1;
    return distance > 0 ? Vector2(start + way * distance) : Vector2(-1e9f);
}

const bool joined = World::Join(Phase::Input, HandOutTouches, 1) && World::Join(Phase::Input, HandOutWheel, 2) &&
                    World::Join(Phase::Layout, LayOut) && World::Join(Phase::Drawing, DrawOver, 10);

Vector2 ToPixel(const Object& object, Vector2 onCanvas)
{
    const Canvas* canvas = nullptr; // the outermost one
    for (const Object* above = &object; above; above = above->Parent())
        if (const Canvas* found = above->Get<Canvas>())
            canvas = found;
    const Camera* const camera = canvas && canvas->space == CanvasSpace::World ? CameraOf(*canvas) : nullptr;
    return camera ? Vector2(camera->ToScreen(canvas->Owner().ToWorld(Vector3(onCanvas, 0)))) : onCanvas;
}

void FreeGraphics()
{
    All().painter.FreeGraphics();
    Sprites::Unload();
}

void WarmUp() // draws one shape of each kind; see Drawing::WarmUp
{
    constexpr int side = 16;
    const Rect all{0, 0, side, side}, whole{0, 0, 1, 1};
    const GlTexture texture({.width = side, .height = side});
    TextLines letter;
    letter.LayOut("0", {.size = side}, {0, 0});
    Painter& paint = All().painter;
    paint.Begin(side, side);
    paint.Shape(all, Color(0, 0, 0));
    paint.Text(letter, {0, 0});
    paint.Picture(texture, whole, all);
    paint.Picture(texture, whole, all, Cuts(), {.tint = {}, .cutOff = 0.5f});
    paint.Show();
    paint.Begin(side, side); // drops the painter's pointer to the local texture
}

const bool hooked =
    (Drawing::afterCamera = DrawCamera) && (Drawing::beforeStop = FreeGraphics) && (Drawing::alsoWarmsUp = WarmUp);
}

Vector2 Canvas::ScreenSize()
{
    return Vector2(Screen::width, Screen::height) / PixelsPerUnit();
}

float Canvas::PixelsPerUnit()
{
    return std::min(float(Screen::width) / 1920, float(Screen::height) / 1080);
}

void Interface::Block(const Referable& owner)
{
    for (BlockedBy& block : All().blocks)
        if (block.owner == RefBase(&owner))
        {
            block.count++;
            return;
        }
    All().blocks.push_back({RefBase(&owner), 1});
}

void Interface::Unblock(const Referable& owner)
{
    for (BlockedBy& block : All().blocks)
        if (block.owner == RefBase(&owner) && block.count > 0)
            block.count--;
}

bool Interface::IsBlocked()
{
    std::vector<BlockedBy>& blocks = All().blocks;
    std::erase_if(blocks, [](const BlockedBy& block) { return block.count <= 0 || !block.owner.Find(); });
    return !blocks.empty();
}

void Interface::LayOutNow()
{
    LayOut();
}

Object* Interface::ObjectAt(Vector2 pixel)
{
    const State& all = All();
    for (size_t i = all.roots.size(); i-- > 0;)
    {
        const Root& root = all.roots[i];
        if (!root.canvas)
            continue;
        const Vector2 place = OnCanvas(*root.canvas, pixel);
        for (size_t j = root.touchable.last; j-- > root.touchable.first;)
            if (const Rectangle* r = all.layout.touchable[j].Get();
                r && r->Owner().IsActive() && r->IsShown() && r->Contains(place) && Catches(r->Owner()))
                return &r->Owner();
    }
    return nullptr;
}

bool Interface::HoldByAnyFinger(const Object& controls, const Object* ground)
{
    bool hasBegun = false;
    for (Finger& finger : All().fingers)
    {
        const bool isFree = !finger.dragged && (!finger.pressed || finger.pressed == ground);
        Object* const below = isFree ? ObjectAt(finger.pointer.position) : nullptr;
        if (!below || !below->IsBelow(controls))
            continue;
        hasBegun = true;
        ForReceivers(finger.pressed.Get(), [&](PointerReceiver& r) { r.OnRelease(finger.pointer); });
        finger.pointer.pressedAt = finger.pointer.position;
        Press(finger, below);
    }
    return hasBegun;
}

const Pointer* Interface::LastPointerOn(const Object& controls)
{
    const Pointer *last = nullptr, *beside = nullptr;
    for (const Finger& finger : All().fingers)
        if (Object* const held = finger.pressed.Get(); held && held->IsBelow(controls))
            (Rectangle::Of(*held).Pixels().Contains(finger.pointer.pressedAt) ? last : beside) = &finger.pointer;
    return last ? last : beside;
}

Object* Interface::FindShown(std::string_view path)
{
    for (const Ref<Rectangle>& ref : All().layout.touchable)
        if (const Rectangle* r = ref.Get(); r && r->Owner().IsActive() && r->IsShown())
        {
            const std::string whole = "/" + r->Owner().Path();
            if (whole.ends_with(Join("/", path)))
                return &r->Owner();
        }
    return nullptr;
}

Vector2 Interface::PointToPress(const Rectangle& place)
{
    const ScrollView* list = place.Owner().GetAbove<ScrollView>();
    if (!list)
        return place.Middle();
    const Rect whole = place.Pixels(), window = Rectangle::Of(list->Owner()).Pixels();
    const auto shift = [](float low, float high, float from, float to) // from the center to the visible part's center
    {
        const float first = std::max(low, from), last = std::min(high, to);
        return last - first > (high - low) / 3 ? (first + last - low - high) / 2 : 0;
    };
    return place.Middle() + Vector2(shift(whole.x, whole.Right(), window.x, window.Right()),
                                    shift(whole.y, whole.Top(), window.y, window.Top()));
}

static bool TapOn(Object& object, bool isMeant)
{
    const Rectangle* const place = object.Get<Rectangle>();
    if (!place || !place->IsShown() || Interface::IsBlocked())
        return false;
    const Vector2 pressed = ToPixel(object, Interface::PointToPress(*place));
    const Object* const hit = Interface::ObjectAt(pressed);
    if (!hit || !hit->IsBelow(object))
        return false;
    Finger finger{{-1, pressed, pressed, {0, 0}}};
    Press(finger, &object);
    finger.isMeant = isMeant;
    Release(finger, true);
    return true;
}

bool Interface::Tap(std::string_view path)
{
    Object* const object = FindShown(path);
    return object && TapOn(*object, true);
}

static bool IsJustAfterATap(double seconds)
{
    return Clock::UnscaledNow() < All().lastTap.when + seconds;
}

// Whether a tap hit this button while it meant the same as now.
static bool HasHit(const PastTap& tap, const Object* button)
{
    return tap.on == button && tap.meaning == TapMeaningOf(button);
}

bool Interface::TapByKey(Object& button)
{
    return TapOn(button, !TapMeaningOf(&button) || !IsJustAfterATap(DoubleClick) || HasHit(All().lastTap, &button));
}

bool Interface::IsSecondClick(Vector2 pixel)
{
    constexpr float near = 100; // units; the two clicks of a double click can be this far apart
    const PastTap &last = All().lastTap, &before = All().tapBefore;
    const auto buttonAt = [](Vector2 place) { return ReceiverAbove(ObjectAt(place), false); };
    const Object* const button = buttonAt(pixel);
    if (!TapMeaningOf(button) || !IsJustAfterATap(ReactionTime) ||
        glm::distance(pixel, last.at) >= near * Canvas::PixelsPerUnit())
        return false;
    if (HasHit(last, buttonAt(last.at))) // nothing has changed where the player tapped
        return false;
    // A button that was only covered for a moment isn't new. For example, a player taps "Upgrade", closes the window
    // that opens on top of it with "Great", and taps "Upgrade" again.
    const bool wasOnlyCovered = HasHit(before, button) && last.when < before.when + 2 * ReactionTime;
    return !wasOnlyCovered || IsJustAfterATap(DoubleClick);
}

bool Interface::HasTapped()
{
    const PastTap& last = All().lastTap;
    return last.meaning && last.frame == Clock::Frame();
}

void PointerTrigger::Tell(const Pointer& pointer, const Actions& actions, const Signal<const Pointer&>& signal)
{
    const Pointer* const before = now;
    now = &pointer;
    signal.RaiseAfter([&] { actions.Run(); }, pointer);
    now = before;
}

bool PointerTrigger::WantsDrags() const
{
    return !drag.IsEmpty() || !dragBegan.IsEmpty() || !dragEnded.IsEmpty() || onDrag.Count() || onDragBegan.Count() ||
           onDragEnded.Count();
}

DESCRIBE(Canvas, Component, space, camera, order);
DESCRIBE(Raycaster, Component);
DESCRIBE(PointerTrigger, Component, press, release, dragBegan, drag, dragEnded);
