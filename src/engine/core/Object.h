#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Ref.h"

#include <string>
#include <vector>

class Scene;

// Anything in the world or in the interface: a name, a position in a hierarchy, and components that give it behaviour.
// The order of children matters, among other things for drawing. Created by NewObject, Copy and scene files.
// Templates, and the objects of a scene that is still loading, are inert: they can't be active.
class Object final : public Referable
{
public:
    const std::string& Name() const { return name; }
    void SetName(std::string_view newName) { name = newName; }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string_view newTag) { tag = newTag; }
    int Layer() const { return layer; } // 0 to 31
    void SetLayer(int newLayer);
    void SetLayerOfTree(int newLayer);
    std::string Path() const; // names from the root down: "Level/Meteor"

    bool IsActive() const { return active; } // switched on, and so are all parents
    bool IsSwitchedOn() const { return switchedOn; }
    // If OnEnabled or OnDisabled calls this on its own object or a parent, the change takes effect after the callback.
    void SetActive(bool on);

    Object* Parent() const { return parent; }
    void SetParent(Object* newParent, bool keepWorldPose = true); // added as the last child
    int ChildCount() const { return int(children.size()); }
    Object& Child(int index) const { return *children[std::size_t(index)]; }
    std::vector<Object*> Children() const { return children; } // a copy, so loops can destroy or move children
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // clamped to the valid range
    Object& Root();
    // "Panel/Label" is a child of this object's child "Panel". Also finds inactive objects. Null if there is none.
    Object* Find(std::string_view path) const;
    bool IsBelow(const Object& other) const; // true for the object itself, too

    template <class T>
    T& Add()
    {
        return static_cast<T&>(AddComponent(ClassOf<T>()));
    }
    template <class T>
    T* Get() const; // the first component that is a T, or null; T can be an interface
    Component* Get(const Class& kind, int number = 1) const; // number: 2 for the second component of that class
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    T* GetAbove() const; // on this object or the nearest parent that has one
    template <class T>
    T* GetBelow(bool inactiveToo = false) const; // on this object or the first object below it that has one
    template <class T>
    std::vector<T*> GetAllBelow(bool inactiveToo = false) const
    {
        std::vector<T*> all;
        AddAllBelow(all, inactiveToo);
        return all;
    }
    Component& AddComponent(const Class& kind);
    const std::vector<Component*>& Components() const { return components; }

    // Pose. Setting it teleports a physics body.
    Vector3 LocalPosition() const { return localPosition; }
    Quaternion LocalRotation() const { return localRotation; }
    Vector3 LocalScale() const { return localScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(Vector3 scale);
    Vector3 Position() const { return Vector3(World()[3]); }
    Quaternion Rotation() const { return World(), worldRotation; }
    Vector3 Euler() const { return ToEuler(Rotation()); }
    float Yaw() const { return ToYaw(Rotation()); }
    Vector3 WorldScale() const; // inexact for rotated objects in an unevenly scaled parent, because they are sheared
    void SetPosition(Vector3 position);
    void SetRotation(const Quaternion& rotation);
    void SetPose(Vector3 position, const Quaternion& rotation);
    const Matrix4& World() const // local to world space
    {
        if (stale)
            UpdateWorld();
        return world;
    }
    Vector3 ToWorld(Vector3 point) const { return Vector3(World() * Vector4(point, 1)); }
    Vector3 ToLocal(Vector3 point) const;
    Vector3 Forward() const { return Rotation() * ::Forward; }
    Vector3 Right() const { return Rotation() * ::Right; }
    Vector3 Up() const { return Rotation() * ::Up; }

    // References become null immediately. The last callbacks run at the end of the frame, then the memory is freed.
    void Destroy();
    void Destroy(Component& component);
    void MakePersistent(); // the object survives when its scene is unloaded, even if its parent doesn't

    // For physics: a list of the watched objects that have moved (by themselves or with a parent) or have changed their
    // layer or parent.
    void Watch();                                                      // also adds the object to the list immediately
    static void SwapMoved(std::vector<Ref<Object>>& into);             // hands over the list, which has no duplicates
    void SetPoseQuietly(Vector3 position, const Quaternion& rotation); // without adding anything to the list
    void Unwatch() { watched = false; }

private:
    friend class World;
    friend class Copier;
    friend class Component;
    friend class Scene;
    explicit Object(std::string_view name) : name(name) {}
    ~Object();
    void UpdateWorld() const;
    void MarkStale(bool report);
    void ReportMoved();
    void Link(Object* newParent); // updates the lists only, without callbacks
    void Unlink();
    void UpdateActivity();
    void SetActivity(bool now); // adds the components to World::changing
    void SetInert(bool now);
    void ForgetTree();
    template <class T>
    void AddAllBelow(std::vector<T*>& all, bool inactiveToo) const;

    std::string name, tag;
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<Component*> components;
    Scene* scene = nullptr; // root objects only
    Vector3 localPosition{0}, localScale{1};
    Quaternion localRotation = NoTurn;
    mutable Matrix4 world{1};
    mutable Quaternion worldRotation = NoTurn;
    mutable bool mirrored = false; // this object or a parent has a negative scale
    // 0: `world` is valid. 1: `world` is outdated. 2: it is outdated, and all watched objects of this tree are in the
    // list of moved objects.
    mutable std::uint8_t stale = 2;
    std::uint8_t layer = 0;
    bool switchedOn = true, active = false;
    bool inert = false;
    bool persistent = false;
    bool watched = false, reported = false;
};

// Without a parent, the object becomes a root of the active scene.
Object& NewObject(std::string_view name, Object* parent = nullptr, bool active = true);

// Copies a template or a live object: all described fields, with references inside the tree pointing into the copy. The
// copy keeps its local pose unless a world pose is given. If the copy is active, its OnCreated and OnEnabled have run
// when Copy returns.
Object& Copy(const Object& original, Object* parent = nullptr, bool active = true);
Object& Copy(const Object& original, Vector3 position, const Quaternion& rotation, Object* parent = nullptr,
             bool active = true);
Component& CopyOwner(const Component& original, Object* parent, const Vector3* position, const Quaternion* rotation,
                     bool active);
// Copies the component's whole object and returns the component of the copy.
template <class T>
T& Copy(const T& original, Object* parent = nullptr, bool active = true)
{
    return static_cast<T&>(CopyOwner(original, parent, nullptr, nullptr, active));
}
template <class T>
T& Copy(const T& original, Vector3 position, const Quaternion& rotation, Object* parent = nullptr, bool active = true)
{
    return static_cast<T&>(CopyOwner(original, parent, &position, &rotation, active));
}

// ---------------------------------------------------------------------------------------------- implementation
namespace Searching
{
bool Is(const Component& component, const Class& kind);

template <class T>
T* As(Component* component)
{
    using Plain = std::remove_const_t<T>;
    if constexpr (std::is_base_of_v<Referable, T>)
        return Is(*component, ClassOf<Plain>()) ? static_cast<T*>(component) : nullptr;
    else
        return dynamic_cast<T*>(component);
}
}

template <class T>
T* Object::Get() const
{
    for (Component* component : components)
        if (T* found = Searching::As<T>(component))
            return found;
    return nullptr;
}
template <class T>
std::vector<T*> Object::GetAll() const
{
    std::vector<T*> all;
    for (Component* component : components)
        if (T* found = Searching::As<T>(component))
            all.push_back(found);
    return all;
}
template <class T>
T* Object::GetAbove() const
{
    for (const Object* object = this; object; object = object->parent)
        if (T* found = object->Get<T>())
            return found;
    return nullptr;
}
template <class T>
T* Object::GetBelow(bool inactiveToo) const
{
    if (T* found = Get<T>())
        return found;
    for (const Object* child : children)
        if (inactiveToo || child->switchedOn)
            if (T* found = child->GetBelow<T>(inactiveToo))
                return found;
    return nullptr;
}
template <class T>
void Object::AddAllBelow(std::vector<T*>& all, bool inactiveToo) const
{
    for (Component* component : components)
        if (T* found = Searching::As<T>(component))
            all.push_back(found);
    for (const Object* child : children)
        if (inactiveToo || child->switchedOn)
            child->AddAllBelow(all, inactiveToo);
}
