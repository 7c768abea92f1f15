#pragma once
// Ref<T> is the only way to keep an object or a component: it reads none from the moment its target is destroyed.
// Parameters and short locals are plain references and pointers; whatever outlives a frame or a wait is a Ref.
#include <cstdint>
#include <string_view>
#include <type_traits>

class Referable
{
public:
    Referable();
    virtual ~Referable();
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    bool IsGone() const { return gone; } // destroyed, and only still here for its last callbacks

private:
    friend class RefBase;
    friend class World;
    friend class Object;
    friend class Copier;
    void Forget();   // all references read none from now on
    void Remember(); // and can read it again, for its last callbacks
    std::uint32_t place, generation;
    bool gone = false;
    mutable Referable* twin = nullptr; // while a tree is copied: what this one became
};

class RefBase
{
public:
    RefBase() = default;
    explicit RefBase(const Referable* thing);
    Referable* Find() const
    {
        const Place& found = places[place];
        return found.generation == generation ? found.thing : nullptr;
    }
    bool operator==(const RefBase&) const = default;
    void PointToCopy(); // references into a tree that is being copied point into the copy

private:
    friend class Referable;
    struct Place
    {
        Referable* thing;
        std::uint32_t generation;
    };
    static constexpr std::uint32_t Places = 1 << 20;
    static Place places[Places]; // zeroed memory: works before and after every static object
    std::uint32_t place = 0, generation = 0;
};

template <class T>
constexpr std::string_view TypeName()
{
    constexpr std::string_view text = __PRETTY_FUNCTION__, before = "T = ", nameless = ")::"; // of one source file
    constexpr auto space = text.rfind(nameless);
    constexpr auto from = space == text.npos ? text.find(before) + before.size() : space + nameless.size();
    return text.substr(from, text.find_first_of(";]", from) - from);
}

[[noreturn]] void UsedNone(std::string_view type);

// T may be a component class, Object, or an interface that a component implements; it may be only declared here.
template <class T>
class Ref : public RefBase
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : RefBase(Base(thing)) {}
    Ref(T& thing) : RefBase(Base(&thing)) {}
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other) : RefBase(other) {}

    T* Get() const
    {
        Referable* found = Find();
        if constexpr (std::is_base_of_v<Referable, T>)
            return static_cast<T*>(found);
        else
            return dynamic_cast<T*>(found);
    }
    explicit operator bool() const { return Find() != nullptr; }
    T& operator*() const
    {
        if (T* found = Get())
            return *found;
        UsedNone(TypeName<T>());
    }
    T* operator->() const { return &**this; }
    bool operator==(const Ref& other) const { return RefBase::operator==(other); }
    bool operator==(const T* other) const // the same one, even if gone
    {
        return RefBase::operator==(RefBase(Base(other)));
    }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    static const Referable* Base(const T* thing)
    {
        if constexpr (std::is_base_of_v<Referable, T>)
            return thing;
        else
            return dynamic_cast<const Referable*>(thing);
    }
};
