#include "engine/storage/ObjectGraph.h"

#include "engine/core/Log.h"
#include <bit>
#include <cstring>
#include <deque>
#include <functional>
#include <stdexcept>
#include <unordered_map>

static_assert(std::endian::native == std::endian::little, "numbers are written as they lie in memory");

namespace
{
using Kind = StoredType::Kind;

enum class Part : std::uint8_t
{
    Header,
    ClassWithId,
    SystemClassWithMembers,
    ClassWithMembers,
    SystemClassWithMembersAndTypes,
    ClassWithMembersAndTypes,
    ObjectString,
    BinaryArray,
    MemberPrimitiveTyped,
    MemberReference,
    ObjectNull,
    End,
    Library,
    ObjectNullMultiple256,
    ObjectNullMultiple,
    ArraySinglePrimitive,
    ArraySingleObject,
    ArraySingleString
};

enum class Member : std::uint8_t
{
    Primitive,
    String,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    StringArray,
    PrimitiveArray
};

enum class Primitive : std::uint8_t
{
    None = 0,
    Boolean = 1,
    Double = 6,
    Int32 = 8,
    Int64 = 9,
    Single = 11,
    DateTime = 13
};

constexpr int LibraryId = 1, RootId = 2, DeepestNesting = 64;
constexpr const char* LibraryName = "Dromvex";
constexpr const char* EnumValue = "value__";

Primitive PrimitiveOf(const StoredType& type)
{
    switch (type.kind)
    {
    case Kind::Flag:
        return Primitive::Boolean;
    case Kind::Whole:
        return Primitive::Int32;
    case Kind::Long:
        return Primitive::Int64;
    case Kind::Float:
        return Primitive::Single;
    case Kind::Double:
        return Primitive::Double;
    case Kind::Date:
        return Primitive::DateTime;
    default:
        return Primitive::None;
    }
}

std::size_t SizeOf(Primitive type)
{
    switch (type)
    {
    case Primitive::Boolean:
        return 1;
    case Primitive::Int32:
    case Primitive::Single:
        return 4;
    case Primitive::Int64:
    case Primitive::Double:
    case Primitive::DateTime:
        return 8;
    default:
        return 0;
    }
}

std::string PairName(const StoredType& dictionary)
{
    return "KeyValuePair[" + dictionary.key->name + "," + dictionary.element->name + "]";
}

// ---------------------------------------------------------------------------------------------------------------------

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
        // Arrays may not stand inside of objects: they follow one by one, each may bring further ones.
        for (; !arrays.empty(); arrays.pop_front())
            arrays.front()();
        Put(Part::End);
        return std::move(out);
    }

private:
    struct Declared // a member, or the elements of an array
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

    // The first object of a class tells its members, later ones only name the first.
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
        Put(std::uint8_t(0)); // a plain array of one dimension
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
    std::unordered_map<std::string, int> classes; // name to the first object
    int nextId = RootId + 1;
};

// ---------------------------------------------------------------------------------------------------------------------

struct Broken : std::runtime_error
{
    using runtime_error::runtime_error;
};

struct Value
{
    enum Kind : std::uint8_t
    {
        Null,
        Number, // any primitive, its bytes in `bits`
        Link    // `bits` is the id of an object or text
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
    const ClassInfo* of = nullptr; // none: an array or a text
    std::string_view text;
    bool isText = false, isTaken = false;
    std::vector<Value> values;
};

// Takes the bytes apart into objects, whatever they are.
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
            throw Broken("has a version that nobody knows");
        while (Peek() != Part::End)
            Next(0);
        if (this->bytes.size() != 1)
            throw Broken("goes on behind its end");
    }
    Object& At(std::uint64_t id)
    {
        const auto found = objects.find(int(id));
        if (found == objects.end())
            throw Broken("refers to an object that is not there");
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
                throw Broken("has a text without an end");
            length |= std::uint32_t(byte & 127) << shift;
            if (byte < 128)
                return Take(length);
        }
    }
    // Every value takes at least a byte, so a count beyond the bytes that are left is a lie, also when all counts of
    // the file are summed up.
    std::size_t Count()
    {
        const int count = Get<int>();
        if (count < 0 || std::size_t(count) > std::min(bytes.size(), room))
            throw Broken("counts more than it holds");
        room -= std::size_t(count);
        return std::size_t(count);
    }
    Value Number(Primitive type)
    {
        const std::size_t size = SizeOf(type);
        if (size == 0)
            throw Broken("holds a kind of number that no record has");
        Value value{Value::Number, type};
        std::memcpy(&value.bits, Take(size).data(), size);
        return value;
    }
    Object& Add(int id)
    {
        const auto [place, isNew] = objects.try_emplace(id);
        if (!isNew)
            throw Broken("names two objects alike");
        return place->second;
    }
    std::pair<Member, Primitive> Details(Member type)
    {
        Primitive primitive = Primitive::None;
        if (type > Member::PrimitiveArray)
            throw Broken("has a member of an unknown kind");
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
            throw Broken("is nested too deep");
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
            throw Broken("holds something that no record has");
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
            throw Broken("has an array of several dimensions");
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
                    throw Broken("leaves out more than there is");
                array.values.resize(array.values.size() + nulls);
            }
            else
                array.values.push_back(Next(depth + 1));
        return {Value::Link, Primitive::None, std::uint32_t(id)};
    }

    std::string_view bytes;
    std::size_t room; // values that may still come
    std::deque<ClassInfo> classes;
    std::unordered_map<int, Object> objects; // keep their place while more are added
};

// Fills a record from the objects, as far as it asks for them.
class GraphReader
{
public:
    explicit GraphReader(std::string_view bytes) : graph(bytes) {}

    void Read(void* root, const StoredType& type)
    {
        Fill(root, type, {Value::Link, Primitive::None, std::uint32_t(graph.rootId)});
    }

private:
    // Each object is taken once: our records never share any, and a file that does could grow without end.
    Object& Take(const Value& value, const StoredType& type)
    {
        if (value.kind != Value::Link)
            throw Broken(Join("holds a number where a ", type.name, " belongs"));
        Object& object = graph.At(value.bits);
        if (std::exchange(object.isTaken, true))
            throw Broken("uses an object twice");
        return object;
    }
    Object& TakeClass(const Value& value, const StoredType& type, std::string_view name)
    {
        Object& object = Take(value, type);
        if (!object.of || object.of->name != name)
            throw Broken(Join("holds a ", object.of ? object.of->name : "list or text", " where a ", name, " belongs"));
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
                throw Broken("lacks a text");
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

std::string WriteGraph(const void* root, const StoredType& type)
{
    return GraphWriter().Write(root, type);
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

static std::uint64_t CheckSum(std::string_view bytes)
{
    std::uint64_t sum = 14695981039346656037u;
    for (const char byte : bytes)
        sum = (sum ^ std::uint8_t(byte)) * 1099511628211u;
    return sum;
}

std::string SealGraph(std::string graph)
{
    const std::uint64_t sum = CheckSum(graph);
    graph.append(reinterpret_cast<const char*>(&sum), sizeof sum);
    return graph;
}

std::optional<std::string_view> OpenSeal(std::string_view file)
{
    std::uint64_t sum;
    if (file.size() < sizeof sum)
        return {};
    std::memcpy(&sum, file.end() - sizeof sum, sizeof sum);
    file.remove_suffix(sizeof sum);
    return CheckSum(file) == sum ? std::optional(file) : std::nullopt;
}
