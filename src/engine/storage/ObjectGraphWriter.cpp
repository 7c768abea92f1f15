#include "engine/storage/ObjectGraphMarks.h"

#include <deque>
#include <functional>
#include <unordered_map>

using namespace ObjectGraph;

namespace
{
class GraphWriter
{
public:
    std::string Write(const void* root, const StoredType& type)
    {
        Put(Part::Header);
        Put(RootId);
        Put(-1);
        Put(1);
        Put(0);
        Put(Part::Library);
        Put(LibraryId);
        Text(LibraryName);
        Object(root, type, RootId);
        // The format doesn't allow arrays inside objects. They follow afterwards, and each can add more arrays.
        for (; !arrays.empty(); arrays.pop_front())
            arrays.front()();
        Put(Part::End);
        return std::move(out);
    }

private:
    struct Declared // the type of a member, or of an array's elements
    {
        Member type;
        Primitive primitive = Primitive::None;
        std::string className = {};
    };
    static Declared Declare(const StoredType& type)
    {
        if (PrimitiveOf(type) != Primitive::None)
            return {Member::Primitive, PrimitiveOf(type)};
        switch (type.kind)
        {
        case Kind::Text:
            return {Member::String};
        case Kind::Array:
            return DeclareArray(*type.element);
        case Kind::List:
        case Kind::Dictionary:
            return {Member::SystemClass, Primitive::None, type.name};
        default:
            return {Member::Class, Primitive::None, type.name};
        }
    }
    static Declared DeclareArray(const StoredType& element)
    {
        Declared declared = Declare(element);
        if (declared.type == Member::Primitive)
            declared.type = Member::PrimitiveArray;
        else if (declared.type == Member::String)
            declared.type = Member::StringArray;
        else
            declared.className += "[]";
        return declared;
    }

    template <class T>
    void Put(T value)
    {
        out.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void Text(std::string_view text)
    {
        std::size_t length = text.size();
        for (; length >= 128; length >>= 7)
            out += char(length | 128);
        out += char(length);
        out += text;
    }
    void Details(const Declared& declared)
    {
        if (declared.primitive != Primitive::None)
            Put(declared.primitive);
        if (!declared.className.empty())
            Text(declared.className);
        if (declared.type == Member::Class)
            Put(LibraryId);
    }

    using Members = std::vector<std::pair<std::string_view, Declared>>;

    // The first object of a class lists its members. Later ones refer to the first.
    void Begin(int id, const std::string& className, bool system, const Members& members)
    {
        const auto [first, isNew] = classes.try_emplace(className, id);
        if (!isNew)
        {
            Put(Part::ClassWithId);
            Put(id);
            Put(first->second);
            return;
        }
        Put(system ? Part::SystemClassWithMembersAndTypes : Part::ClassWithMembersAndTypes);
        Put(id);
        Text(className);
        Put(int(members.size()));
        for (const auto& [name, declared] : members)
            Text(name);
        for (const auto& [name, declared] : members)
            Put(declared.type);
        for (const auto& [name, declared] : members)
            Details(declared);
        if (!system)
            Put(LibraryId);
    }

    void Object(const void* value, const StoredType& type, int id)
    {
        static const Declared number{Member::Primitive, Primitive::Int32};
        switch (type.kind)
        {
        case Kind::Enum:
            Begin(id, type.name, false, {{EnumValue, number}});
            Put(*static_cast<const std::int32_t*>(value));
            break;
        case Kind::List:
            Begin(id, type.name, true,
                  {{"_items", DeclareArray(*type.element)}, {"_size", number}, {"_version", number}});
            Later([=, this, &type](int array) { Elements(value, type, array); });
            Put(int(type.count(value)));
            Put(0);
            break;
        case Kind::Dictionary:
            Begin(id, type.name, true,
                  {{"Version", number},
                   {"Comparer", {Member::Object}},
                   {"HashSize", number},
                   {"KeyValuePairs", {Member::SystemClass, Primitive::None, PairName(type) + "[]"}}});
            Put(0);
            Put(Part::ObjectNull);
            Put(int(type.count(value)));
            Later([=, this, &type](int array) { Pairs(value, type, array); });
            break;
        case Kind::Record:
        {
            Members members;
            for (const StoredField& field : **type.fields)
                members.emplace_back(field.name, Declare(*field.type));
            Begin(id, type.name, false, members);
            for (const StoredField& field : **type.fields)
                Value(field.in(const_cast<void*>(value)), *field.type);
            break;
        }
        default:
            throw std::logic_error("only records, lists and dictionaries can be a graph's root");
        }
    }

    void Value(const void* value, const StoredType& type)
    {
        if (type.kind == Kind::Date)
            Put(static_cast<const DateTime*>(value)->ToBinary());
        else if (const Primitive primitive = PrimitiveOf(type); primitive != Primitive::None)
            out.append(static_cast<const char*>(value), SizeOf(primitive));
        else if (type.kind == Kind::Text)
        {
            Put(Part::ObjectString);
            Put(nextId++);
            Text(*static_cast<const std::string*>(value));
        }
        else if (type.kind == Kind::Array)
            Later([=, this, &type](int array) { Elements(value, type, array); });
        else if (type.kind != Kind::Maybe)
            Object(value, type, nextId++);
        else if (type.count(value))
            Value(type.at(const_cast<void*>(value), 0), *type.element);
        else
            Put(Part::ObjectNull);
    }

    void Later(std::function<void(int)> write)
    {
        const int id = nextId++;
        Put(Part::MemberReference);
        Put(id);
        arrays.push_back([=] { write(id); });
    }

    void BeginArray(int id, int count, const Declared& element)
    {
        if (element.type == Member::Primitive || element.type == Member::String)
        {
            Put(element.type == Member::String ? Part::ArraySingleString : Part::ArraySinglePrimitive);
            Put(id);
            Put(count);
            if (element.type == Member::Primitive)
                Put(element.primitive);
            return;
        }
        Put(Part::BinaryArray);
        Put(id);
        Put(std::uint8_t(0)); // one-dimensional
        Put(1);
        Put(count);
        Put(element.type);
        Details(element);
    }
    void Elements(const void* holder, const StoredType& type, int id)
    {
        const std::size_t count = type.count(holder);
        BeginArray(id, int(count), Declare(*type.element));
        for (std::size_t i = 0; i < count; ++i)
            Value(type.at(const_cast<void*>(holder), i), *type.element);
    }
    void Pairs(const void* dictionary, const StoredType& type, int id)
    {
        const std::size_t count = type.count(dictionary);
        BeginArray(id, int(count), {Member::SystemClass, Primitive::None, PairName(type)});
        for (std::size_t i = 0; i < count; ++i)
        {
            Begin(nextId++, PairName(type), true, {{"key", Declare(*type.key)}, {"value", Declare(*type.element)}});
            Value(type.keyAt(dictionary, i), *type.key);
            Value(type.at(const_cast<void*>(dictionary), i), *type.element);
        }
    }

    std::string out;
    std::deque<std::function<void()>> arrays;
    std::unordered_map<std::string, int> classes; // class name to the id of its first object
    int nextId = RootId + 1;
};
}

std::string WriteGraph(const void* root, const StoredType& type)
{
    return GraphWriter().Write(root, type);
}
