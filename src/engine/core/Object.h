#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Ref.h"

#include <string>
#include <vector>

class Scene;

// A thing in the world or on the screen: a name, a place in a hierarchy, and components that act.
// Order of children matters: it is draw order and more. Made by NewObject, Copy and scene files.
class Object final : public Referable
{
public:
    const std::string& Name() const { return name; }
    void SetName(std::string_view newName) { name = newName; }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string_view newTag) { tag = newTag; }
    int Layer() const { return layer; } // 0 to 31
    void SetLayer(int newLayer);
    void SetLayerOfTree(int newLayer); // with all children
    std::string Path() const;          // "Level/Meteor", for messages

    // Switches. A request from inside OnEnabled or OnDisabled of the same tree is done right after.
    bool IsActive() const { return active; } // with all its parents
    bool IsSwitchedOn() const { return switchedOn; }
    void SetActive(bool on);

    Object* Parent() const { return parent; }
    void SetParent(Object* newParent, bool keepWorldPose = true); // becomes the last child
    int ChildCount() const { return int(children.size()); }
    Object& Child(int index) const { return *children[std::size_t(index)]; }
    std::vector<Object*> Children() const { return children; } // a copy: loops that destroy or move them are safe
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // clamped
    Object& Root();
    Object* Find(std::string_view path) const; // "Panel/Label" below this one, inactive ones too
    bool IsBelow(const Object& other) const;   // or the same

    template <class T>
    T& Add()
    {
        return static_cast<T&>(AddComponent(ClassOf<T>()));
    }
    template <class T>
    T* Get() const; // the first one of that class, or derived from it, or that implements that interface
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    T* GetAbove() const; // here or on the nearest parent
    template <class T>
    T* GetBelow(bool inactiveToo = false) const; // here or on the first child in order
    template <class T>
    std::vector<T*> GetAllBelow(bool inactiveToo = false) const
    {
        std::vector<T*> all;
        AddAllBelow(all, inactiveToo);
        return all;
    }
    Component& AddComponent(const Class& kind);
    const std::vector<Component*>& Components() const { return components; }

    // Place. Setting a pose teleports a body.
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
    Vector3 WorldScale() const; // without the shear of turned, unevenly scaled parents
    void SetPosition(Vector3 position);
    void SetRotation(const Quaternion& rotation);
    void SetPose(Vector3 position, const Quaternion& rotation);
    const Matrix4& World() const // from own to world space
    {
        if (stale)
            FindWorld();
        return world;
    }
    Vector3 ToWorld(Vector3 point) const { return Vector3(World() * Vector4(point, 1)); }
    Vector3 ToLocal(Vector3 point) const;
    Vector3 Forward() const { return Rotation() * ::Forward; }
    Vector3 Right() const { return Rotation() * ::Right; }
    Vector3 Up() const { return Rotation() * ::Up; }

    // References read none from now on; its last callbacks and the memory follow at the end of the frame.
    void Destroy();
    void Destroy(Component& component);
    void Survive(); // stays when its scene is unloaded, also from inside a hierarchy

    // For physics: an object that is watched is noted whenever it or a parent moves, or its layer or parent changes.
    void Watch();                                                      // noted at once, as new
    static void SwapMoved(std::vector<Ref<Object>>& into);             // each once, and forgotten
    void SetPoseQuietly(Vector3 position, const Quaternion& rotation); // by the simulation: notes nothing
    bool IsTemplate() const { return inert; }

private:
    friend class World;
    friend class Copier;
    friend class Component;
    friend class Scene;
    friend Object& NewObject(std::string_view name, Object* parent, bool active);
    explicit Object(std::string_view name) : name(name) {}
    ~Object();
    void FindWorld() const;
    void Stale(bool note);
    void Note();
    void Link(Object* newParent); // only the lists, no callbacks
    void Unlink();
    void UpdateActivity();
    void SetActivity(bool now, std::vector<Component*>& changed);
    void SetInert(bool now);
    void ForgetTree();
    template <class T>
    void AddAllBelow(std::vector<T*>& all, bool inactiveToo) const;

    std::string name, tag;
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<Component*> components;
    Scene* scene = nullptr; // of a root
    Vector3 localPosition{0}, localScale{1};
    Quaternion localRotation = NoTurn;
    mutable Matrix4 world{1};
    mutable Quaternion worldRotation = NoTurn;
    mutable bool mirrored = false;  // a scale is negative, its own or one above
    mutable std::uint8_t stale = 2; // 0 world pose is known, 1 not, 2 not, and all watched ones below are noted
    std::uint8_t layer = 0;
    bool switchedOn = true, active = false;
    bool inert = false; // a template, or a scene that is still loading
    bool persistent = false;
    bool watched = false, noted = false;
};

Object& NewObject(std::string_view name, Object* parent = nullptr,
                  bool active = true); // a root goes into the active scene

// Copies of templates and of live objects: described fields, with references inside the tree pointing into the copy.
// The copy keeps its local pose, or takes a world pose; it is complete and awake when the call returns.
Object& CopyObject(const Object& original, Object* parent = nullptr, bool active = true);
Object& CopyObject(const Object& original, Vector3 position, const Quaternion& rotation, Object* parent = nullptr,
                   bool active = true);
Component& CopyOwner(const Component& original, Object* parent, const Vector3* position, const Quaternion* rotation,
                     bool active);
inline Object& Copy(const Object& original, Object* parent = nullptr, bool active = true)
{
    return CopyObject(original, parent, active);
}
inline Object& Copy(const Object& original, Vector3 position, const Quaternion& rotation, Object* parent = nullptr)
{
    return CopyObject(original, position, rotation, parent);
}
template <class T> // copies the whole object that carries the component, and gives the copied component
T& Copy(const T& original, Object* parent = nullptr, bool active = true)
{
    return static_cast<T&>(CopyOwner(original, parent, nullptr, nullptr, active));
}
template <class T>
T& Copy(const T& original, Vector3 position, const Quaternion& rotation, Object* parent = nullptr, bool active = true)
{
    return static_cast<T&>(CopyOwner(original, parent, &position, &rotation, active));
}

// ---------------------------------------------------------------------------------------------- machinery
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
