#pragma once
// Records that can be saved: plain structs with one line at the end of the source file that lists their fields. The
// line can include private fields. Inherited fields must be listed again.
//     STORED(CupSave, contractSaves, isCompleted, isOpen);
// That line also lets tables fill the record. Fields can be flags, whole numbers, floats, strings, dates, enums,
// records, optionals and smart pointers, and lists and dictionaries of all these.
// Names are part of the players' files. If a field is renamed, players lose the value stored in it. If a record or an
// enum type is renamed, files that contain it can't be read at all.
#include "engine/core/Describe.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Dictionary.h"
#include <deque>
#include <memory>
#include <optional>

struct StoredField;

// How a C++ type is stored. Code accesses containers through count, at and add; an optional or a pointer is a container
// with at most one element.
struct StoredType
{
    enum class Kind
    {
        Flag,
        Whole, // 32 bits
        Long,
        Float,
        Double,
        Text,
        Date,
        Enum,
        Record,
        Maybe,
        Array, // fixed size
        List,
        Dictionary
    };
    Kind kind;
    std::string name;                                    // as written to files, for example Outer+Inner or List[Whole]
    std::vector<StoredField>* const* fields = nullptr;   // if Record
    const StoredType *key = nullptr, *element = nullptr; // types of a container's keys and elements
    std::size_t (*count)(const void* holder) = nullptr;
    void* (*at)(void* holder, std::size_t index) = nullptr;
    const void* (*keyAt)(const void*, std::size_t) = nullptr; // if Dictionary
    void* (*add)(void* holder, const void* key) = nullptr;    // returns the new element; an Array has no such function
    void (*clear)(void* holder) = nullptr;
};

struct StoredField
{
    std::string_view name;
    const StoredType* type;
    void* (*in)(void* record);
};

template <class T>
const StoredType& StoredTypeOf();

#define STORED(T, ...)                                                                                                 \
    DESCRIBE_RECORD(T, __VA_ARGS__);                                                                                   \
    template struct Storing::Record<T DESCRIBE_MEMBERS(T, __VA_ARGS__)>

// ---------------------------------------------------------------------------------------------- implementation
namespace Storing
{
template <class T>
inline std::vector<StoredField>* storedFieldsOf = nullptr; // set by the STORED line, before main

std::string NameOf(std::string_view spelled);

template <class>
inline constexpr bool isMaybe = false;
template <class>
inline constexpr bool isList = false;
template <class>
inline constexpr bool isArray = false;
template <class>
inline constexpr bool isDictionary = false;
template <class T>
inline constexpr bool isMaybe<std::optional<T>> = true;
template <class T>
inline constexpr bool isMaybe<std::unique_ptr<T>> = true;
template <class T>
inline constexpr bool isMaybe<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool isList<std::vector<T>> = true;
template <class T>
inline constexpr bool isList<std::deque<T>> = true;
template <class T, std::size_t size>
inline constexpr bool isArray<std::array<T, size>> = true;
template <class Key, class Value>
inline constexpr bool isDictionary<Dictionary<Key, Value>> = true;

template <class T>
StoredType Holder()
{
    using Kind = StoredType::Kind;
    StoredType type{};
    if constexpr (isMaybe<T>)
    {
        using Held = std::remove_reference_t<decltype(*std::declval<T&>())>;
        type.kind = Kind::Maybe;
        type.element = &StoredTypeOf<Held>();
        type.name = type.element->name;
        type.count = [](const void* holder) { return std::size_t(bool(*static_cast<const T*>(holder))); };
        type.at = [](void* holder, std::size_t) -> void* { return &**static_cast<T*>(holder); };
        type.clear = [](void* holder) { static_cast<T*>(holder)->reset(); };
        type.add = [](void* holder, const void*) -> void*
        {
            T& maybe = *static_cast<T*>(holder);
            if constexpr (std::is_same_v<T, std::optional<Held>>)
                maybe.emplace();
            else
                maybe.reset(new Held());
            return &*maybe;
        };
    }
    else if constexpr (isDictionary<T>)
    {
        using Key = typename T::Entry::first_type;
        type.kind = Kind::Dictionary;
        type.key = &StoredTypeOf<Key>();
        type.element = &StoredTypeOf<typename T::Entry::second_type>();
        type.name = "Dictionary[" + type.key->name + "," + type.element->name + "]";
        type.count = [](const void* holder) { return static_cast<const T*>(holder)->size(); };
        type.at = [](void* holder, std::size_t i) -> void*
        { return &static_cast<T*>(holder)->begin()[long(i)].second; };
        type.keyAt = [](const void* holder, std::size_t i) -> const void*
        { return &static_cast<const T*>(holder)->begin()[long(i)].first; };
        type.clear = [](void* holder) { static_cast<T*>(holder)->clear(); };
        type.add = [](void* holder, const void* key) -> void*
        { return &(*static_cast<T*>(holder))[*static_cast<const Key*>(key)]; };
    }
    else
    {
        type.kind = isArray<T> ? Kind::Array : Kind::List;
        type.element = &StoredTypeOf<typename T::value_type>();
        type.name = isArray<T> ? type.element->name + "[]" : "List[" + type.element->name + "]";
        type.count = [](const void* holder) { return static_cast<const T*>(holder)->size(); };
        type.at = [](void* holder, std::size_t i) -> void* { return &(*static_cast<T*>(holder))[i]; };
        if constexpr (isArray<T>)
            type.clear = [](void* holder) { *static_cast<T*>(holder) = T(); };
        else
        {
            type.clear = [](void* holder) { static_cast<T*>(holder)->clear(); };
            type.add = [](void* holder, const void*) -> void* { return &static_cast<T*>(holder)->emplace_back(); };
        }
    }
    return type;
}

template <class T>
StoredType Make()
{
    using Kind = StoredType::Kind;
    if constexpr (std::is_same_v<T, bool>)
        return {Kind::Flag, "Flag"};
    else if constexpr (std::is_same_v<T, std::int32_t>)
        return {Kind::Whole, "Whole"};
    else if constexpr (std::is_same_v<T, std::int64_t>)
        return {Kind::Long, "Long"};
    else if constexpr (std::is_same_v<T, float>)
        return {Kind::Float, "Float"};
    else if constexpr (std::is_same_v<T, double>)
        return {Kind::Double, "Double"};
    else if constexpr (std::is_same_v<T, std::string>)
        return {Kind::Text, "Text"};
    else if constexpr (std::is_same_v<T, DateTime>)
        return {Kind::Date, "Date"};
    else if constexpr (std::is_enum_v<T>)
    {
        static_assert(sizeof(T) == sizeof(std::int32_t), "stored enumerations are 32-bit numbers");
        return {Kind::Enum, NameOf(TypeName<T>())};
    }
    else if constexpr (isMaybe<T> || isList<T> || isArray<T> || isDictionary<T>)
        return Holder<T>();
    else
    {
        static_assert(std::is_class_v<T> && std::is_default_constructible_v<T>, "this type cannot be stored");
        return {Kind::Record, NameOf(TypeName<T>()), &storedFieldsOf<T>};
    }
}

template <class>
struct ValueOf;
template <class Value, class Owner>
struct ValueOf<Value Owner::*>
{
    using Type = Value;
};

template <class T, auto... members>
struct Record
{
    static inline const bool done = []
    {
        static auto* const fields = new std::vector<StoredField>{
            {Describing::NameOf<members>(), &StoredTypeOf<typename ValueOf<decltype(members)>::Type>(),
             [](void* record) -> void* { return &(static_cast<T*>(record)->*members); }}...};
        storedFieldsOf<T> = fields;
        return true;
    }();
};
}

template <class T>
const StoredType& StoredTypeOf()
{
    static const StoredType type = Storing::Make<T>();
    return type;
}
