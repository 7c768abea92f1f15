#include "engine/storage/ObjectGraphMarks.h"

#include <cstring>
#include <stdexcept>
#include <unordered_map>

using namespace ObjectGraph;

namespace
{
struct Broken : std::runtime_error
{
    using runtime_error::runtime_error;
};

struct Value
{
    enum Kind : std::uint8_t
    {
        Null,
        Number, // any primitive; `bits` has its bytes
        Link    // `bits` is the id of an object, array or string
    };
    Kind kind = Null;
    Primitive primitive = Primitive::None;
    std::uint64_t bits = 0;
};

struct ClassInfo
{
    std::string_view name;
    std::vector<std::string_view> members;
    std::vector<std::pair<Member, Primitive>> types;
};

struct Object
{
    const ClassInfo* of = nullptr; // null for arrays and strings
    std::string_view text;
    bool isText = false, isTaken = false;
    std::vector<Value> values;
};

// Splits the bytes into objects, whatever their classes are.
class GraphParser
{
public:
    explicit GraphParser(std::string_view bytes) : bytes(bytes), room(bytes.size())
    {
        if (Get<Part>() != Part::Header)
            throw Broken("does not begin like an object graph");
        rootId = Get<int>();
        Get<int>();
        if (Get<int>() != 1 || Get<int>() != 0)
            throw Broken("has an unknown version");
        while (Peek() != Part::End)
            Next(0);
        if (this->bytes.size() != 1)
            throw Broken("continues after its end");
    }
    Object& At(std::uint64_t id)
    {
        const auto found = objects.find(int(id));
        if (found == objects.end())
            throw Broken("refers to a missing object");
        return found->second;
    }
    int rootId = 0;

private:
    std::string_view Take(std::size_t count)
    {
        if (count > bytes.size())
            throw Broken("ends too early");
        const std::string_view taken = bytes.substr(0, count);
        bytes.remove_prefix(count);
        return taken;
    }
    template <class T>
    T Get()
    {
        T value;
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    Part Peek() const
    {
        if (bytes.empty())
            throw Broken("ends too early");
        return Part(bytes.front());
    }
    std::string_view Text()
    {
        std::uint32_t length = 0;
        for (int shift = 0;; shift += 7)
        {
            const auto byte = Get<std::uint8_t>();
            if (shift == 28 && byte > 7)
                throw Broken("has a text of invalid length");
            length |= std::uint32_t(byte & 127) << shift;
            if (byte < 128)
                return Take(length);
        }
    }
    // The writer uses at least one byte for every value. So a count is wrong if it exceeds the remaining bytes, or if
    // all counts together exceed the size of the file.
    std::size_t Count()
    {
        const int count = Get<int>();
        if (count < 0 || std::size_t(count) > std::min(bytes.size(), room))
            throw Broken("has an impossible count");
        room -= std::size_t(count);
        return std::size_t(count);
    }
    Value Number(Primitive type)
    {
        const std::size_t size = SizeOf(type);
        if (size == 0)
            throw Broken("has a number of unknown type");
        Value value{Value::Number, type};
        std::memcpy(&value.bits, Take(size).data(), size);
        return value;
    }
    Object& Add(int id)
    {
        const auto [place, isNew] = objects.try_emplace(id);
        if (!isNew)
            throw Broken("uses an object id twice");
        return place->second;
    }
    std::pair<Member, Primitive> Details(Member type)
    {
        Primitive primitive = Primitive::None;
        if (type > Member::PrimitiveArray)
            throw Broken("has a member of unknown type");
        if (type == Member::Primitive || type == Member::PrimitiveArray)
            primitive = Get<Primitive>();
        if (type == Member::SystemClass || type == Member::Class)
            Text();
        if (type == Member::Class)
            Get<int>();
        return {type, primitive};
    }

    const ClassInfo* ReadClass(bool system)
    {
        ClassInfo& read = classes.emplace_back();
        read.name = Text();
        read.members.resize(Count());
        for (std::string_view& name : read.members)
            name = Text();
        read.types.resize(read.members.size());
        for (auto& type : read.types)
            type.first = Get<Member>();
        for (auto& type : read.types)
            type = Details(type.first);
        if (!system)
            Get<int>();
        return &read;
    }

    Value Next(int depth)
    {
        if (depth > DeepestNesting)
            throw Broken("is nested too deeply");
        const Part part = Get<Part>();
        switch (part)
        {
        case Part::Library:
            Get<int>();
            Text();
            return depth == 0 ? Value() : Next(depth + 1);
        case Part::ObjectNull:
            return {};
        case Part::MemberReference:
            return {Value::Link, Primitive::None, std::uint32_t(Get<int>())};
        case Part::MemberPrimitiveTyped:
            return Number(Get<Primitive>());
        case Part::ObjectString:
        {
            const int id = Get<int>();
            Object& text = Add(id);
            text.isText = true;
            text.text = Text();
            return {Value::Link, Primitive::None, std::uint32_t(id)};
        }
        case Part::ClassWithId:
        case Part::ClassWithMembersAndTypes:
        case Part::SystemClassWithMembersAndTypes:
            return ReadObject(part, depth);
        case Part::ArraySinglePrimitive:
        case Part::ArraySingleObject:
        case Part::ArraySingleString:
        case Part::BinaryArray:
            return ReadArray(part, depth);
        default:
            throw Broken("has an unknown kind of record");
        }
    }

    Value ReadObject(Part part, int depth)
    {
        const int id = Get<int>();
        Object& object = Add(id);
        if (part == Part::ClassWithId)
            object.of = At(std::uint32_t(Get<int>())).of;
        else
            object.of = ReadClass(part == Part::SystemClassWithMembersAndTypes);
        if (!object.of)
            throw Broken("has an object without a class");
        for (const auto& [type, primitive] : object.of->types)
            object.values.push_back(type == Member::Primitive ? Number(primitive) : Next(depth + 1));
        return {Value::Link, Primitive::None, std::uint32_t(id)};
    }

    Value ReadArray(Part part, int depth)
    {
        const int id = Get<int>();
        Object& array = Add(id);
        if (part == Part::BinaryArray && (Get<std::uint8_t>() > 1 || Get<int>() != 1))
            throw Broken("has a multidimensional array");
        const std::size_t count = Count();
        std::pair<Member, Primitive> element{Member::Object, Primitive::None};
        if (part == Part::ArraySinglePrimitive)
            element = {Member::Primitive, Get<Primitive>()};
        else if (part == Part::BinaryArray)
            element = Details(Get<Member>());
        while (array.values.size() < count)
            if (element.first == Member::Primitive)
                array.values.push_back(Number(element.second));
            else if (Peek() == Part::ObjectNullMultiple || Peek() == Part::ObjectNullMultiple256)
            {
                const bool isLong = Get<Part>() == Part::ObjectNullMultiple;
                const std::size_t nulls = isLong ? Get<std::uint32_t>() : Get<std::uint8_t>();
                if (nulls > count - array.values.size())
                    throw Broken("skips more elements than there are");
                array.values.resize(array.values.size() + nulls);
            }
            else
                array.values.push_back(Next(depth + 1));
        return {Value::Link, Primitive::None, std::uint32_t(id)};
    }

    std::string_view bytes;
    std::size_t room; // how many more values the file can contain
    std::deque<ClassInfo> classes;
    std::unordered_map<int, Object> objects; // references stay valid when more are added
};

// Fills a record with those objects that it needs.
class GraphReader
{
public:
    explicit GraphReader(std::string_view bytes) : graph(bytes) {}

    void Read(void* root, const StoredType& type)
    {
        Fill(root, type, {Value::Link, Primitive::None, std::uint32_t(graph.rootId)});
    }

private:
    // Returns an object or array. Each can only be taken once: our records never share any, and a manipulated file
    // could otherwise refer to the same objects again and again until the memory is full.
    Object& Take(const Value& value, const StoredType& type)
    {
        if (value.kind != Value::Link)
            throw Broken(Join("has a number instead of a ", type.name));
        Object& object = graph.At(value.bits);
        if (std::exchange(object.isTaken, true))
            throw Broken("uses an object twice");
        return object;
    }
    Object& TakeClass(const Value& value, const StoredType& type, std::string_view name)
    {
        Object& object = Take(value, type);
        if (!object.of || object.of->name != name)
            throw Broken(Join("has a ", object.of ? object.of->name : "list or text", " instead of a ", name));
        return object;
    }
    static const Value& MemberOf(const Object& object, std::string_view name)
    {
        for (std::size_t i = 0; i < object.of->members.size(); ++i)
            if (object.of->members[i] == name)
                return object.values[i];
        throw Broken(Join("has a ", object.of->name, " without ", name));
    }
    static int NumberIn(const Object& object, std::string_view name)
    {
        const Value& value = MemberOf(object, name);
        if (value.primitive != Primitive::Int32)
            throw Broken(Join("has a ", object.of->name, " without a number in ", name));
        return int(value.bits);
    }

    void Fill(void* target, const StoredType& type, const Value& value)
    {
        if (const Primitive primitive = PrimitiveOf(type); primitive != Primitive::None)
        {
            if (value.primitive != primitive)
                throw Broken(Join("lacks a ", type.name));
            if (type.kind == Kind::Flag)
                *static_cast<bool*>(target) = value.bits != 0;
            else if (type.kind == Kind::Date)
                *static_cast<DateTime*>(target) = DateTime::FromBinary(std::int64_t(value.bits));
            else
                std::memcpy(target, &value.bits, SizeOf(primitive));
            return;
        }
        if (value.kind == Value::Null)
        {
            if (type.clear)
                type.clear(target);
            return;
        }
        switch (type.kind)
        {
        case Kind::Text:
        {
            const Object& text = value.kind == Value::Link ? graph.At(value.bits) : Object();
            if (!text.isText)
                throw Broken("has no text where one is required");
            *static_cast<std::string*>(target) = text.text;
            break;
        }
        case Kind::Enum:
            *static_cast<std::int32_t*>(target) = NumberIn(TakeClass(value, type, type.name), EnumValue);
            break;
        case Kind::Maybe:
            type.clear(target);
            Fill(type.add(target, nullptr), *type.element, value);
            break;
        case Kind::Record:
        {
            const Object& object = TakeClass(value, type, type.name);
            for (std::size_t i = 0; i < object.of->members.size(); ++i)
                for (const StoredField& field : **type.fields)
                    if (field.name == object.of->members[i])
                        Fill(field.in(target), *field.type, object.values[i]);
            break;
        }
        case Kind::List:
        {
            const Object& list = TakeClass(value, type, type.name);
            Elements(target, type, MemberOf(list, "_items"), std::size_t(std::max(0, NumberIn(list, "_size"))));
            break;
        }
        case Kind::Array:
            Elements(target, type, value, SIZE_MAX);
            break;
        case Kind::Dictionary:
            Pairs(target, type, value);
            break;
        default:
            break;
        }
    }

    void Elements(void* holder, const StoredType& type, const Value& value, std::size_t most)
    {
        const Object& array = Take(value, type);
        if (array.of || array.isText)
            throw Broken(Join("lacks the elements of a ", type.name));
        type.clear(holder);
        for (std::size_t i = 0; i < std::min(most, array.values.size()); ++i)
        {
            if (!type.add && i >= type.count(holder))
                throw Broken(Join("holds too many elements for a ", type.name));
            Fill(type.add ? type.add(holder, nullptr) : type.at(holder, i), *type.element, array.values[i]);
        }
    }

    void Pairs(void* dictionary, const StoredType& type, const Value& value)
    {
        const Object& object = TakeClass(value, type, type.name);
        type.clear(dictionary);
        if (NumberIn(object, "HashSize") == 0)
            return;
        const Object& pairs = Take(MemberOf(object, "KeyValuePairs"), type);
        for (const Value& pair : pairs.values)
        {
            const Object& entry = TakeClass(pair, type, PairName(type));
            std::string text;
            std::int64_t number = 0;
            void* key = type.key->kind == Kind::Text ? static_cast<void*>(&text) : &number;
            Fill(key, *type.key, MemberOf(entry, "key"));
            Fill(type.add(dictionary, key), *type.element, MemberOf(entry, "value"));
        }
    }

    GraphParser graph;
};
}

std::string ReadGraph(std::string_view bytes, void* root, const StoredType& type)
{
    try
    {
        GraphReader(bytes).Read(root, type);
        return {};
    }
    catch (const Broken& broken)
    {
        return broken.what();
    }
}
