#pragma once
// Reflection: a line at the end of a source file lists the fields and operations that data files can use.
//   DESCRIBE(Toggle, Component, interactable, value, changed, SetValue);
//   DESCRIBE_RECORD(SpawnItem, powerUpType, probability);     for plain structs in fields and tables
//   DESCRIBE_CHECK(MapInfo, laps, Within<1, 20>);             validates a value when it is read; see below
// Loading, copying, calls by name and animation clips rely on it. List a member in the class that declares it.
// Operations can't be overloaded and take at most one argument.
#include "engine/core/DataFile.h"
#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"

#include <algorithm>
#include <array>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

class Component;
class Object;
struct Class;
struct Field;
struct Type;
class Reader;

// File and line that a record was read from. Records with a described field of this type can still report the line of
// an error after the whole table has been read.
struct WrittenAt
{
    std::string_view file;
    int line = 0;
};
inline void Append(std::string& to, const WrittenAt& place)
{
    to += Join(place.file, ":", place.line);
}

template <class T>
inline Class* classOf = nullptr; // set by the DESCRIBE line, before main; T may be an incomplete type
template <class T>
inline std::vector<Field>* fieldsOf = nullptr; // set by the DESCRIBE_RECORD line, before main

struct Argument
{
    double number = 0; // also for flags and enum values
    std::string text;
    RefBase target;
    Argument() = default;
    Argument(double value) : number(value) {}
    Argument(std::string value) : text(std::move(value)) {}
    Argument(const Referable& value) : target(&value) {}
};

struct Type
{
    enum class Kind
    {
        Flag,
        Whole,
        Number, // one to four floats
        Turn,   // a quaternion, written in degrees: yaw, or pitch,yaw,roll
        Text,
        Enum,
        Curve,
        Reference,
        List,
        Record,
        Actions,
        WrittenAt
    };
    Kind kind;
    std::string_view name;
    std::uint32_t size;
    std::uint8_t floats = 0;                     // if Number
    Class* const* target = nullptr;              // if Reference; null for a Ref<Object>
    std::vector<Field>* const* fields = nullptr; // if Record
    const Type* element = nullptr;               // if List
    // If List: resizes it and returns the first element. Null if the size is fixed.
    void* (*resize)(void* list, std::size_t count) = nullptr;
    std::size_t (*count)(const void* list) = nullptr;
    const void* (*first)(const void* list) = nullptr;
    std::span<const std::string_view> names = {}; // if Enum: indexed by value
    bool plain = true;                            // can be copied with memcpy

    void Read(void* field, const DataValue& value, Reader& reader) const;
    // References into a tree that is being copied are redirected to the copy.
    void Copy(void* to, const void* from) const;
    double Get(const void* field) const; // for a flag, whole number, enum or single float
    void Set(void* field, double value) const;
};

struct Field
{
    std::string_view name;
    std::uint32_t offset;
    const Type* type;
    void (*check)(const void* field, const DataValue& written, std::string_view name, Reader& reader) = nullptr;
    void Read(void* owner, const DataValue& value, Reader& reader) const;
    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

struct Operation
{
    std::string_view name;
    const Type* takes; // null if it has no argument
    void (*call)(Component& on, const Argument& value);
};

namespace Callback // bit mask of the callbacks that a class overrides
{
enum : unsigned
{
    Created = 1 << 0,
    Enabled = 1 << 1,
    Started = 1 << 2,
    Stepped = 1 << 3,
    Framed = 1 << 4,
    LateFramed = 1 << 5,
    Disabled = 1 << 6,
    Destroyed = 1 << 7,
    Prepared = 1 << 8,
    ContactBegan = 1 << 9,
    ContactStays = 1 << 10,
    ContactEnded = 1 << 11,
    TriggerEntered = 1 << 12,
    TriggerLeft = 1 << 13,
    Paused = 1 << 14,
    Focused = 1 << 15,
    Quit = 1 << 16
};
}

struct Class
{
    std::string_view name;
    Class* const* base;   // null for Component itself
    Component* (*make)(); // null for an abstract class
    unsigned callbacks;
    std::vector<Field> fields;
    std::vector<Operation> operations;
    // Components whose object has been active, including those of derived classes, oldest first. Can contain
    // destroyed components.
    std::vector<Component*> live;

    const Class* Base() const { return base ? *base : nullptr; }
    bool Is(const Class& other) const;
    const Field* FindField(std::string_view name) const;         // searches base classes too
    const Operation* FindOperation(std::string_view name) const; // searches base classes too
    std::vector<std::string_view> FieldNames() const;
    static const Class* Find(std::string_view name);
    static const std::vector<Class*>& All();
};

[[noreturn]] void NotDescribed(std::string_view type);
template <class T>
Class& ClassOf()
{
    if (!classOf<T>)
        NotDescribed(TypeName<T>());
    return *classOf<T>;
}

// ---------------------------------------------------------------------------------------------- implementation
class Actions;
namespace Describing
{
extern const Type flag, number, vector2, vector3, vector4, color, turn, text, curve, object, actions, writtenAt;
extern const Type byte, ubyte, shortWhole, ushortWhole, whole, uwhole, longWhole;
void Register(Class& made);

template <auto value>
constexpr std::string_view NameOf() // of a member or an enum value
{
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr auto from = text.find("value = ") + 8;
    constexpr auto to = text.find_first_of(";]", from);
    constexpr auto all = text.substr(from, to - from);
    constexpr auto name = all.substr(all.rfind(':') + 1);
    return name.back() == ')' ? name.substr(0, name.size() - 1) : name;
}

template <auto value>
constexpr std::string_view EnumName()
{
    constexpr std::string_view name = NameOf<value>();
    return name.front() == '(' ? std::string_view() : name; // values without a name are printed as a cast: "(Kind)7"
}
template <class T, int... values>
constexpr auto NamesOf(std::integer_sequence<int, values...>)
{
    return std::array{EnumName<static_cast<T>(values)>()...};
}
template <class T>
inline constexpr auto enumNames = NamesOf<T>(std::make_integer_sequence<int, 32>());

template <class T>
struct IsRef : std::false_type
{
};
template <class T>
struct IsRef<Ref<T>> : std::true_type
{
    using Target = T;
};
template <class T>
struct IsList : std::false_type
{
};
template <class T>
struct IsList<std::vector<T>> : std::true_type
{
    using Element = T;
    static void* Resize(void* list, std::size_t count)
    {
        auto& all = *static_cast<std::vector<T>*>(list);
        all.clear();
        all.resize(count);
        return all.data();
    }
    static std::size_t Count(const void* list) { return static_cast<const std::vector<T>*>(list)->size(); }
    static const void* First(const void* list) { return static_cast<const std::vector<T>*>(list)->data(); }
};
template <class T, std::size_t size>
struct IsList<std::array<T, size>> : std::true_type
{
    using Element = T;
    static constexpr std::nullptr_t Resize = nullptr;
    static std::size_t Count(const void*) { return size; }
    static const void* First(const void* list) { return list; }
};

template <class T>
const Type& TypeOf()
{
    if constexpr (std::is_same_v<T, bool>)
        return flag;
    else if constexpr (std::is_same_v<T, float>)
        return number;
    else if constexpr (std::is_same_v<T, Vector2>)
        return vector2;
    else if constexpr (std::is_same_v<T, Vector3>)
        return vector3;
    else if constexpr (std::is_same_v<T, Vector4>)
        return vector4;
    else if constexpr (std::is_same_v<T, Color>)
        return color;
    else if constexpr (std::is_same_v<T, Quaternion>)
        return turn;
    else if constexpr (std::is_same_v<T, std::string>)
        return text;
    else if constexpr (std::is_same_v<T, ::Curve>)
        return curve;
    else if constexpr (std::is_same_v<T, ::Actions>)
        return actions;
    else if constexpr (std::is_same_v<T, WrittenAt>)
        return writtenAt;
    else if constexpr (std::is_same_v<T, Ref<::Object>>)
        return object;
    else if constexpr (std::is_integral_v<T>)
    {
        constexpr bool isUnsigned = std::is_unsigned_v<T>;
        static_assert(sizeof(T) < 8 || !isUnsigned, "a double can't hold all 64-bit numbers");
        return sizeof(T) == 1   ? isUnsigned ? ubyte : byte
               : sizeof(T) == 2 ? isUnsigned ? ushortWhole : shortWhole
               : sizeof(T) == 4 ? isUnsigned ? uwhole : whole
                                : longWhole;
    }
    else if constexpr (std::is_enum_v<T>)
    {
        static const Type type{
            .kind = Type::Kind::Enum, .name = TypeName<T>(), .size = sizeof(T), .names = enumNames<T>};
        return type;
    }
    else if constexpr (IsRef<T>::value)
    {
        using Target = std::remove_const_t<typename IsRef<T>::Target>;
        static const Type type{.kind = Type::Kind::Reference,
                               .name = TypeName<Target>(),
                               .size = sizeof(T),
                               .target = &classOf<Target>,
                               .plain = false};
        return type;
    }
    else if constexpr (IsList<T>::value)
    {
        static const Type type{.kind = Type::Kind::List,
                               .name = "list",
                               .size = sizeof(T),
                               .element = &TypeOf<typename IsList<T>::Element>(),
                               .resize = IsList<T>::Resize,
                               .count = IsList<T>::Count,
                               .first = IsList<T>::First,
                               .plain = false};
        return type;
    }
    else
    {
        static const Type type{.kind = Type::Kind::Record,
                               .name = TypeName<T>(),
                               .size = sizeof(T),
                               .fields = &fieldsOf<T>,
                               .plain = false};
        return type;
    }
}

template <class T>
T From(const Argument& value)
{
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<Plain, bool>)
        return value.number != 0;
    else if constexpr (std::is_arithmetic_v<Plain> || std::is_enum_v<Plain>)
        return static_cast<Plain>(value.number);
    else if constexpr (std::is_convertible_v<const std::string&, T>)
        return value.text;
    else if constexpr (IsRef<Plain>::value)
    {
        Plain ref;
        static_cast<RefBase&>(ref) = value.target;
        return ref;
    }
    else if constexpr (std::is_pointer_v<Plain>)
        return From<Ref<std::remove_pointer_t<Plain>>>(value).Get();
    else
        return *From<Ref<std::remove_reference_t<T>>>(value);
}
// In data, an argument is written in the same way for a pointer, a reference and a Ref.
template <class T>
const Type& TakenType()
{
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<Plain, std::string_view>)
        return text;
    else if constexpr (std::is_pointer_v<Plain>)
        return TypeOf<Ref<std::remove_pointer_t<Plain>>>();
    else if constexpr (std::is_reference_v<T> && !std::is_const_v<std::remove_reference_t<T>>)
        return TypeOf<Ref<Plain>>();
    else
        return TypeOf<Plain>();
}

template <class T, class Member, class Owner>
std::uint32_t Offset(Member Owner::* member)
{
    alignas(T) static char room[sizeof(T)]; // only its address is used
    return std::uint32_t(reinterpret_cast<const char*>(&(reinterpret_cast<const T*>(room)->*member)) - room);
}

template <auto member>
struct Member;
template <class Owner, class Value, Value Owner::* member>
    requires(!std::is_function_v<Value>)
struct Member<member>
{
    template <class T>
    static void Add(std::vector<Field>& fields, std::vector<Operation>*)
    {
        fields.push_back({NameOf<member>(), Offset<T>(member), &TypeOf<Value>()});
    }
};
template <class Owner, class Result, auto method>
void AddOperation(std::vector<Operation>& operations, std::string_view name)
{
    operations.push_back({name, nullptr, [](Component& on, const Argument&) { (static_cast<Owner&>(on).*method)(); }});
}
template <class Owner, class Result, class Taken, auto method>
void AddOperation(std::vector<Operation>& operations, std::string_view name)
{
    operations.push_back({name, &TakenType<Taken>(), [](Component& on, const Argument& value)
                          { (static_cast<Owner&>(on).*method)(From<Taken>(value)); }});
}
#define DESCRIBED_METHOD(CONST)                                                                                        \
    template <class Owner, class Result, class... Taken, Result (Owner::*method)(Taken...) CONST>                      \
    struct Member<method>                                                                                              \
    {                                                                                                                  \
        template <class T>                                                                                             \
        static void Add(std::vector<Field>&, std::vector<Operation>* operations)                                       \
        {                                                                                                              \
            AddOperation<Owner, Result, Taken..., method>(*operations, NameOf<method>());                              \
        }                                                                                                              \
    };
DESCRIBED_METHOD()
DESCRIBED_METHOD(const)
#undef DESCRIBED_METHOD

template <class Of>
struct OwnerOf;
template <class Owner, class Value>
struct OwnerOf<Value Owner::*>
{
    using Type = Owner;
};
// &T::OnFrame is a member pointer of Component unless a derived class overrides it.
template <auto... callbacks>
constexpr unsigned Overridden()
{
    unsigned mask = 0, bit = 1;
    ((mask |= std::is_same_v<typename OwnerOf<decltype(callbacks)>::Type, Component> ? 0 : bit, bit <<= 1), ...);
    return mask;
}
}

template <class T, class Base, unsigned callbacks, auto... members>
struct Described
{
    static inline const bool done = []
    {
        static Class* const made = new Class{}; // never freed: components can outlive all static objects
        made->name = TypeName<T>();
        if constexpr (!std::is_same_v<Base, void>)
            made->base = &classOf<Base>;
        if constexpr (!std::is_abstract_v<T>)
            made->make = []() -> Component* { return new T; };
        made->callbacks = callbacks;
        (Describing::Member<members>::template Add<T>(made->fields, &made->operations), ...);
        classOf<T> = made;
        Describing::Register(*made);
        return true;
    }();
};
template <class T, auto... members>
struct DescribedRecord
{
    static inline const bool done = []
    {
        static std::vector<Field>* const fields = new std::vector<Field>;
        (Describing::Member<members>::template Add<T>(*fields, nullptr), ...);
        fieldsOf<T> = fields;
        return true;
    }();
};

// DESCRIBE_MEMBERS(Type, a, b) expands to `, &Type::a, &Type::b`. Each scan by the preprocessor adds one member, and
// the numbered macros only cause more scans.
#define DESCRIBE_AGAIN() DESCRIBE_NEXT
#define DESCRIBE_NEXT(Type, member, ...) , &Type::member __VA_OPT__(DESCRIBE_AGAIN DESCRIBE_BRACKETS(Type, __VA_ARGS__))
#define DESCRIBE_BRACKETS ()
#define DESCRIBE_4(...) DESCRIBE_3(DESCRIBE_3(DESCRIBE_3(DESCRIBE_3(__VA_ARGS__))))
#define DESCRIBE_3(...) DESCRIBE_2(DESCRIBE_2(DESCRIBE_2(DESCRIBE_2(__VA_ARGS__))))
#define DESCRIBE_2(...) DESCRIBE_1(DESCRIBE_1(DESCRIBE_1(DESCRIBE_1(__VA_ARGS__))))
#define DESCRIBE_1(...) DESCRIBE_0(DESCRIBE_0(DESCRIBE_0(DESCRIBE_0(__VA_ARGS__))))
#define DESCRIBE_0(...) __VA_ARGS__
#define DESCRIBE_MEMBERS(Type, ...) __VA_OPT__(DESCRIBE_4(DESCRIBE_NEXT(Type, __VA_ARGS__)))

#define DESCRIBE(Type, Base, ...)                                                                                      \
    template struct Described<                                                                                         \
        Type, Base,                                                                                                    \
        Describing::Overridden<&Type::OnCreated, &Type::OnEnabled, &Type::OnStarted, &Type::OnStep, &Type::OnFrame,    \
                               &Type::OnLateFrame, &Type::OnDisabled, &Type::OnDestroyed, &Type::OnPrepare,            \
                               &Type::OnContactBegan, &Type::OnContactStays, &Type::OnContactEnded,                    \
                               &Type::OnTriggerEntered, &Type::OnTriggerLeft, &Type::OnPaused, &Type::OnFocus,         \
                               &Type::OnQuit>() DESCRIBE_MEMBERS(Type, __VA_ARGS__)>
#define DESCRIBE_RECORD(Type, ...) template struct DescribedRecord<Type DESCRIBE_MEMBERS(Type, __VA_ARGS__)>

// --- checks of data values
// A check gets the value, or each element of a list, curve or vector. It returns an empty string if the value is valid,
// otherwise a message that says what to write instead. File, line and field are added to the message.
#define DESCRIBE_CHECK(Type, member, ...) template struct DescribedCheck<Type, &Type::member, __VA_ARGS__>

template <auto least, auto most>
std::string Within(const double& value)
{
    return value >= least && value <= most ? "" : Join(float(value), " is out of range; write ", least, " to ", most);
}
// Returns the end of an error message for an unknown word: the most similar known word, or a list of known words if
// none is similar. Empty if that list would be too long.
std::string Instead(std::string_view word, std::span<const std::string_view> known);
template <class All, class Name>
std::string Instead(std::string_view word, const All& all, Name name)
{
    std::vector<std::string_view> known;
    for (const auto& one : all)
        known.push_back(std::invoke(name, one));
    return Instead(word, known);
}
// `names` is a function that returns all valid values. An empty value is valid, too.
template <auto names>
std::string OneOf(const std::string& value)
{
    const auto& known = names();
    return value.empty() || std::find(known.begin(), known.end(), value) != known.end()
               ? ""
               : Join("there is no \"", value, "\"", Instead(value, known, [](std::string_view name) { return name; }));
}

namespace Describing
{
void SetChecks(); // attaches all checks to their fields; called before the first value is read
void Refuse(Reader& reader, const DataValue& written, std::string_view name, std::string_view problem);
void AddCheck(std::vector<Field>* const* record, Class* const* component, std::string_view name,
              decltype(Field::check) check);

template <auto check, class T>
void Check(const T& value, const DataValue& written, std::string_view name, Reader& reader)
{
    if constexpr (std::is_invocable_v<decltype(check), const T&>)
    {
        if (const std::string problem = check(value); !problem.empty())
            Refuse(reader, written, name, problem);
    }
    else if constexpr (std::is_same_v<T, ::Curve>)
        for (const CurveKey& key : value.keys)
            Check<check>(key.value, written, name, reader);
    else if constexpr (IsList<T>::value)
        for (std::size_t i = 0; i < value.size(); ++i)
            Check<check>(value[i], i < written.items.size() ? written.items[i] : written, name, reader);
    else
        for (int i = 0; i < value.length(); ++i)
            Check<check>(value[i], written, name, reader);
}
}
template <class T, auto member, auto check>
struct DescribedCheck
{
    static inline const bool done = []
    {
        using Value = std::remove_cvref_t<decltype(std::declval<T&>().*member)>;
        Describing::AddCheck(&fieldsOf<T>, &classOf<T>, Describing::NameOf<member>(),
                             [](const void* field, const DataValue& written, std::string_view name, Reader& reader)
                             { Describing::Check<check>(*static_cast<const Value*>(field), written, name, reader); });
        return true;
    }();
};
