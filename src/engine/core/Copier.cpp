#include "engine/core/Copier.h"

#include "engine/core/World.h"

#include <algorithm>

Object& Copier::New(std::string_view name)
{
    Object& made = *new Object(name);
    made.inert = true;
    return made;
}

Object& NewObject(std::string_view name, Object* parent, bool active)
{
    Object& made = Copier::New(name);
    Copier::Awake(made, parent, active);
    return made;
}

// First creates all objects and components, and stores each copy as the `twin` of its original. Then copies the fields:
// references inside the tree find their new target through the twin.
Object& Copier::CopyInert(const Object& original)
{
    Object& copy = CopyTree(original);
    CopyFields(original);
    ClearTwins(original);
    return copy;
}

Object& Copier::CopyTree(const Object& original)
{
    Object& copy = New(original.name);
    original.twin = &copy;
    copy.tag = original.tag;
    copy.layer = original.layer;
    copy.switchedOn = original.switchedOn;
    copy.localPosition = original.localPosition;
    copy.localRotation = original.localRotation;
    copy.localScale = original.localScale;
    copy.components.reserve(original.components.size());
    for (const Component* component : original.components)
    {
        Component& made = World::MakeComponent(*component->kind, copy);
        made.on = component->on;
        component->twin = &made;
    }
    copy.children.reserve(original.children.size());
    for (const Object* child : original.children)
        Adopt(copy, CopyTree(*child));
    return copy;
}

void Copier::CopyFields(const Object& original)
{
    for (const Component* component : original.components)
        for (const Class* kind = component->kind; kind; kind = kind->Base())
            for (const Field& field : kind->fields)
                field.type->Copy(field.In(static_cast<Component*>(component->twin)), field.In(component));
    for (const Object* child : original.children)
        CopyFields(*child);
}

void Copier::ClearTwins(const Object& original)
{
    original.twin = nullptr;
    for (const Component* component : original.components)
        component->twin = nullptr;
    for (const Object* child : original.children)
        ClearTwins(*child);
}

void Copier::Adopt(Object& parent, Object& child)
{
    child.parent = &parent;
    parent.children.push_back(&child);
}

std::vector<Object*> Copier::Release(Object& holder)
{
    for (Object* child : holder.children)
        child->parent = nullptr;
    return std::exchange(holder.children, {});
}

void Copier::Awake(Object& made, Object* parent, bool active)
{
    made.switchedOn = active;
    if (parent && parent->inert)
        return Adopt(*parent, made);
    made.SetInert(false);
    made.Link(parent);
    made.MarkStale(true);
    made.UpdateActivity();
    World::RunWaiting();
}

Component& Copier::Twin(const Component& original, Object& copy)
{
    const auto& originals = original.owner->components;
    return *copy.components[std::size_t(std::find(originals.begin(), originals.end(), &original) - originals.begin())];
}

static Object& Finish(Object& copy, Object* parent, const Vector3* position, const Quaternion* rotation, bool active)
{
    if (position) // the pose must be set before the first callback runs
    {
        copy.SetLocalPosition(parent ? parent->ToLocal(*position) : *position);
        copy.SetLocalRotation(parent ? Inverse(parent->Rotation()) * *rotation : *rotation);
    }
    Copier::Awake(copy, parent, active);
    return copy;
}

Object& Copy(const Object& original, Object* parent, bool active)
{
    return Finish(Copier::CopyInert(original), parent, nullptr, nullptr, active);
}

Object& Copy(const Object& original, Vector3 position, const Quaternion& rotation, Object* parent, bool active)
{
    return Finish(Copier::CopyInert(original), parent, &position, &rotation, active);
}

Component& CopyOwner(const Component& original, Object* parent, const Vector3* position, const Quaternion* rotation,
                     bool active)
{
    Object& copy = Copier::CopyInert(original.Owner());
    Component& twin = Copier::Twin(original, copy); // looked up before the copy's callbacks, which can remove it
    Finish(copy, parent, position, rotation, active);
    return twin;
}
