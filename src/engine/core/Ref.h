#pragma once
// A weak reference: it becomes null as soon as its object or component is destroyed. Always store a Ref. Plain
// references and pointers are for parameters, and for locals that aren't used across frames or waits.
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
    bool IsGone() const { return gone; } // destroyed, and only kept for its last callbacks

private:
    friend class RefBase;
    friend class World;
    friend class Object;
    friend class Copier;
    void Forget();   // makes all references to it null
    void Remember(); // makes the references valid again for the last callbacks
    std::uint32_t slot, generation;
    bool gone = false;
    mutable Referable* twin = nullptr; // its copy, while the tree is being copied
};

class RefBase
{
public:
    RefBase() = default;
    explicit RefBase(const Referable* thing);
    Referable* Find() const
    {
        const Slot& found = slots[slot];
        return found.generation == generation ? found.thing : nullptr;
    }
    bool operator==(const RefBase&) const = default;
    void PointToCopy(); // if the target is being copied, refers to its copy instead

private:
    friend class Referable;
    struct Slot
    {
        Referable* thing;
        std::uint32_t generation;
    };
    static constexpr std::uint32_t SlotCount = 1 << 20;
    static Slot slots[SlotCount]; // zero-initialised: usable before static objects are constructed
    std::uint32_t slot = 0, generation = 0;
};

template <class T>
constexpr std::string_view TypeName()
{
    constexpr std::string_view text = __PRETTY_FUNCTION__, start = "T = ", anonymous = "(anonymous namespace)::";
    constexpr auto found = text.rfind(anonymous);
    constexpr auto from = found == text.npos ? text.find(start) + start.size() : found + anonymous.size();
    return text.substr(from, text.find_first_of(";]", from) - from);
}

[[noreturn]] void ThrowNullRef(std::string_view type);

// T can be a component class, Object, or an interface that a component implements. It may be an incomplete type here.
template <class T>
class Ref : public RefBase
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : RefBase(Base(thing)) {}
    Ref(T& thing) : RefBase(Base(&thing)) {}
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : RefBase(other)
    {
    }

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
        ThrowNullRef(TypeName<T>());
    }
    T* operator->() const { return &**this; }
    bool operator==(const Ref& other) const { return RefBase::operator==(other); }
    bool operator==(const T* other) const // also works if the target has been destroyed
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
