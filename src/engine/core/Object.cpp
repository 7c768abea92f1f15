#include "engine/core/Object.h"

#include "engine/core/Component.h"
#include "engine/core/World.h"

#include <algorithm>

static std::vector<Ref<Object>> moved;

Object::~Object() = default; // World frees the components and children one by one

std::string Object::Path() const
{
    return parent ? Join(parent->Path(), "/", name) : name;
}

// ---------------------------------------------------------------------------------------------- activity
void Object::SetActive(bool on)
{
    if (gone || World::MustWait(*this, on))
        return;
    if (switchedOn == on)
        return;
    switchedOn = on;
    UpdateActivity();
    World::RunWaiting();
}

void Object::UpdateActivity()
{
    const bool now = switchedOn && !inert && !gone && (parent ? parent->active : scene != nullptr);
    if (now == active)
        return;
    const std::size_t from = World::changing.size();
    SetActivity(now);
    if (now)
        World::Wake(from);
    else
        World::Sleep(from);
}

void Object::SetActivity(bool now)
{
    active = now;
    World::changing.insert(World::changing.end(), components.begin(), components.end());
    for (Object* child : children)
        if (child->switchedOn && child->active != now)
            child->SetActivity(now);
}

void Object::SetLayer(int newLayer)
{
    assert(newLayer >= 0 && newLayer < 32);
    if (layer == newLayer)
        return;
    layer = std::uint8_t(newLayer);
    ReportMoved();
}

void Object::SetLayerOfTree(int newLayer)
{
    SetLayer(newLayer);
    for (Object* child : children)
        child->SetLayerOfTree(newLayer);
}

// ---------------------------------------------------------------------------------------------- hierarchy
void Object::SetParent(Object* newParent, bool keepWorldPose)
{
    if (gone || newParent == parent)
        return;
    if (newParent && newParent->gone)
        return LogError(Path(), " can't become a child of ", newParent->name, ", which is destroyed");
    if (newParent && newParent->IsBelow(*this))
        return LogError(Path(), " can't become a child of its own child ", newParent->name);
    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 size = WorldScale();
    Unlink();
    Link(newParent);
    MarkStale(true);
    if (keepWorldPose)
    {
        const Vector3 above = newParent ? newParent->WorldScale() : Vector3(1);
        localScale = {above.x ? size.x / above.x : 1, above.y ? size.y / above.y : 1, above.z ? size.z / above.z : 1};
        SetPose(position, rotation);
    }
    UpdateActivity();
    World::RunWaiting();
}

void Object::Link(Object* newParent)
{
    parent = newParent;
    if (parent)
    {
        parent->children.push_back(this);
        if (inert != parent->inert)
            SetInert(parent->inert);
    }
    else if (!inert)
        World::AddRoot(*this);
}

void Object::SetInert(bool now)
{
    inert = now;
    for (Object* child : children)
        child->SetInert(now);
}

void Object::Unlink()
{
    if (parent)
        std::erase(parent->children, this);
    else if (scene)
        std::erase(scene->roots, this);
    parent = nullptr;
    scene = nullptr;
}

int Object::SiblingIndex() const
{
    const std::vector<Object*>* siblings = parent ? &parent->children : scene ? &scene->roots : nullptr;
    return siblings ? int(std::find(siblings->begin(), siblings->end(), this) - siblings->begin()) : 0;
}

void Object::SetSiblingIndex(int index)
{
    std::vector<Object*>* siblings = parent ? &parent->children : scene ? &scene->roots : nullptr;
    if (!siblings)
        return;
    std::erase(*siblings, this);
    siblings->insert(siblings->begin() + std::clamp(index, 0, int(siblings->size())), this);
}

Object& Object::Root()
{
    Object* at = this;
    while (at->parent)
        at = at->parent;
    return *at;
}

Object* Object::Find(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Object* child : children)
        if (child->name == first)
        {
            if (slash == path.npos)
                return child;
            if (Object* found = child->Find(path.substr(slash + 1)))
                return found;
        }
    return nullptr;
}

bool Object::IsBelow(const Object& other) const
{
    for (const Object* at = this; at; at = at->parent)
        if (at == &other)
            return true;
    return false;
}

Component& Object::AddComponent(const Class& kind)
{
    if (!kind.make)
        throw std::logic_error(Join(kind.name, " is abstract and cannot be added"));
    Component& made = World::MakeComponent(kind, *this);
    if (active)
    {
        World::changing.push_back(&made);
        World::Wake(World::changing.size() - 1);
        World::RunWaiting();
    }
    return made;
}

// ---------------------------------------------------------------------------------------------- pose

// Marks the world poses of the object and everything below it as outdated. If `report` is true, also adds the watched
// ones to the list of moved objects. Skips objects where this was done before: everything below them is done, too.
void Object::MarkStale(bool report)
{
    const std::uint8_t wanted = report ? 2 : 1;
    if (stale >= wanted)
        return;
    stale = wanted;
    if (report && watched)
        ReportMoved();
    for (Object* child : children)
        child->MarkStale(report);
}

void Object::ReportMoved()
{
    if (!watched || reported || inert)
        return;
    reported = true;
    moved.emplace_back(this);
}

void Object::Watch()
{
    watched = true;
    ReportMoved();
}

void Object::SwapMoved(std::vector<Ref<Object>>& into)
{
    into.clear();
    if (moved.empty()) // the usual case: this is called on every access to a body
        return;
    into.swap(moved);
    for (const Ref<Object>& one : into)
        if (Object* object = one.Get())
        {
            object->reported = false;
            object->World(); // updates the pose, or the next move wouldn't be noticed
        }
}

void Object::UpdateWorld() const
{
    const glm::mat3 turned = glm::mat3_cast(localRotation);
    world = Matrix4(Vector4(turned[0] * localScale.x, 0), Vector4(turned[1] * localScale.y, 0),
                    Vector4(turned[2] * localScale.z, 0), Vector4(localPosition, 1));
    worldRotation = localRotation;
    mirrored = localScale.x < 0 || localScale.y < 0 || localScale.z < 0;
    if (parent)
    {
        world = parent->World() * world;
        if (parent->mirrored) // mirroring along one axis reverses rotations about the other two
        {
            const Vector3 s = glm::sign(parent->WorldScale());
            const float all = s.x * s.y * s.z;
            worldRotation = Quaternion(localRotation.w, all * s.x * localRotation.x, all * s.y * localRotation.y,
                                       all * s.z * localRotation.z);
            mirrored = true;
        }
        worldRotation = parent->worldRotation * worldRotation;
    }
    stale = 0;
}

Vector3 Object::WorldScale() const
{
    Vector3 scale = localScale;
    for (const Object* at = parent; at; at = at->parent)
        scale *= at->localScale;
    return scale;
}

Vector3 Object::ToLocal(Vector3 point) const
{
    return Vector3(glm::inverse(World()) * Vector4(point, 1));
}

void Object::SetLocalPosition(Vector3 position)
{
    localPosition = position;
    MarkStale(true);
}

void Object::SetLocalRotation(const Quaternion& rotation)
{
    localRotation = rotation;
    MarkStale(true);
}

void Object::SetLocalScale(Vector3 scale)
{
    localScale = scale;
    MarkStale(true);
}

void Object::SetPosition(Vector3 position)
{
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Object::SetRotation(const Quaternion& rotation)
{
    SetLocalRotation(parent ? Inverse(parent->Rotation()) * rotation : rotation);
}

void Object::SetPose(Vector3 position, const Quaternion& rotation)
{
    SetPosition(position);
    SetRotation(rotation);
}

void Object::SetPoseQuietly(Vector3 position, const Quaternion& rotation)
{
    localPosition = parent ? parent->ToLocal(position) : position;
    localRotation = parent ? Inverse(parent->Rotation()) * rotation : rotation;
    MarkStale(false);
}

// ---------------------------------------------------------------------------------------------- destruction
void Object::Destroy()
{
    if (gone)
        return;
    if (parent) // keeps its world pose for its last callbacks
    {
        const Vector3 position = Position();
        const Quaternion rotation = Rotation();
        const Vector3 scale = WorldScale();
        Unlink();
        localPosition = position, localRotation = rotation, localScale = scale;
    }
    else
        Unlink();
    ForgetTree();
    World::QueueForFreeing(*this);
}

void Object::ForgetTree()
{
    Forget();
    active = false;
    for (Component* component : components)
        World::Retire(*component);
    for (Object* child : children)
        child->ForgetTree();
}

Component* Object::Get(const Class& kind, int number) const
{
    for (Component* component : components)
        if (component->Kind().Is(kind) && --number == 0)
            return component;
    return nullptr;
}

void Object::Destroy(Component& component)
{
    if (component.IsGone())
        return;
    std::erase(components, &component);
    World::Retire(component);
    World::QueueForFreeing(component);
}

void Object::MakePersistent()
{
    persistent = true;
    if (!parent && scene && !gone)
    {
        Unlink();
        World::AddRoot(*this);
    }
}

namespace Searching
{
bool Is(const Component& component, const Class& kind)
{
    return component.Kind().Is(kind);
}
}
