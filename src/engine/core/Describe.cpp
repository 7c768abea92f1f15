#include "engine/core/Describe.h"

#include "engine/core/Actions.h"
#include "engine/core/Component.h"
#include "engine/core/Layers.h"
#include "engine/core/Reader.h"

#include <algorithm>
#include <charconv>
#include <numeric>
#include <unordered_map>

namespace
{
std::vector<Class*>& Classes()
{
    static auto* const all = new std::vector<Class*>;
    return *all;
}

// Splits "1,2,3" and returns the number of parts: 5 if there are more than four.
std::size_t Split(std::string_view text, std::string_view (&parts)[4])
{
    std::size_t count = 0;
    for (std::size_t from = 0; from <= text.size(); ++count)
    {
        const std::size_t to = std::min(text.find(',', from), text.size());
        if (count == 4)
            return 5;
        parts[count] = text.substr(from, to - from);
        from = to + 1;
    }
    return count;
}

// Reads up to four numbers. Returns how many the value has, or 0 if one of them is not a number.
std::size_t ReadNumbers(const DataValue& value, double (&numbers)[4])
{
    std::string_view parts[4];
    std::size_t count;
    if (value.kind == DataValue::Kind::List)
    {
        count = value.items.size();
        for (std::size_t i = 0; i < std::min<std::size_t>(count, 4); ++i)
            parts[i] = value.items[i].text;
    }
    else
        count = Split(value.text, parts);
    for (std::size_t i = 0; i < std::min<std::size_t>(count, 4); ++i)
    {
        const auto number = ParseNumber(parts[i]);
        if (!number)
            return 0;
        numbers[i] = *number;
    }
    return count;
}

bool ReadColor(std::string_view text, Color& color) // #rrggbb or #rrggbbaa
{
    if (text.empty() || text.front() != '#' || (text.size() != 7 && text.size() != 9))
        return false;
    unsigned code = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), code, 16);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    color = text.size() == 9 ? Color::Hex(code >> 8, float(code & 255) / 255) : Color::Hex(code);
    return true;
}

bool ReadCurve(const DataValue& value, Curve& curve) // [time,value ...] or [time,value,inSlope,outSlope ...]
{
    curve.keys.clear();
    std::vector<bool> slopes;
    for (const DataValue& item : value.items)
    {
        double n[4];
        const std::size_t count = ReadNumbers(item, n);
        if (count != 2 && count != 4)
            return false;
        curve.keys.push_back({float(n[0]), float(n[1]), count == 4 ? float(n[2]) : 0, count == 4 ? float(n[3]) : 0});
        slopes.push_back(count == 4);
    }
    for (std::size_t i = 0; i + 1 < curve.keys.size(); ++i) // keys without slopes are joined by straight lines
    {
        CurveKey &a = curve.keys[i], &b = curve.keys[i + 1];
        if (b.time <= a.time)
            return false;
        const float slope = (b.value - a.value) / (b.time - a.time);
        if (!slopes[i])
            a.outSlope = slope;
        if (!slopes[i + 1])
            b.inSlope = slope;
    }
    return value.kind == DataValue::Kind::List;
}
}

std::optional<double> ParseNumber(std::string_view word)
{
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (word.empty() || error != std::errc() || end != word.data() + word.size())
        return std::nullopt;
    return number;
}

namespace Describing
{
const Type flag{.kind = Type::Kind::Flag, .name = "flag", .size = sizeof(bool)};
const Type number{.kind = Type::Kind::Number, .name = "number", .size = sizeof(float), .floats = 1};
const Type vector2{.kind = Type::Kind::Number, .name = "x,y", .size = sizeof(Vector2), .floats = 2};
const Type vector3{.kind = Type::Kind::Number, .name = "x,y,z", .size = sizeof(Vector3), .floats = 3};
const Type vector4{.kind = Type::Kind::Number, .name = "x,y,z,w", .size = sizeof(Vector4), .floats = 4};
const Type color{.kind = Type::Kind::Number, .name = "color", .size = sizeof(Color), .floats = 4};
const Type turn{.kind = Type::Kind::Turn, .name = "turn in degrees", .size = sizeof(Quaternion)};
const Type text{.kind = Type::Kind::Text, .name = "text", .size = sizeof(std::string), .plain = false};
const Type curve{.kind = Type::Kind::Curve, .name = "curve", .size = sizeof(::Curve), .plain = false};
const Type object{.kind = Type::Kind::Reference, .name = "Object", .size = sizeof(RefBase), .plain = false};
const Type actions{.kind = Type::Kind::Actions, .name = "actions", .size = sizeof(::Actions), .plain = false};
const Type writtenAt{.kind = Type::Kind::WrittenAt, .name = "line", .size = sizeof(WrittenAt)};
const Type byte{.kind = Type::Kind::Whole, .name = "whole number", .size = 1};
const Type ubyte{.kind = Type::Kind::Whole, .name = "whole number from 0", .size = 1};
const Type shortWhole{.kind = Type::Kind::Whole, .name = "whole number", .size = 2};
const Type ushortWhole{.kind = Type::Kind::Whole, .name = "whole number from 0", .size = 2};
const Type whole{.kind = Type::Kind::Whole, .name = "whole number", .size = 4};
const Type uwhole{.kind = Type::Kind::Whole, .name = "whole number from 0", .size = 4};
const Type longWhole{.kind = Type::Kind::Whole, .name = "whole number", .size = 8};

void Register(Class& made)
{
    made.name.remove_prefix(made.name.rfind(':') + 1); // data uses class names without their namespace
    Classes().push_back(&made);
}

struct Rule // one DESCRIBE_CHECK; the DESCRIBE line of its class might run later
{
    std::vector<Field>* const* record;
    Class* const* component;
    std::string_view name;
    decltype(Field::check) check;
};
static std::vector<Rule>& Rules()
{
    static auto* const all = new std::vector<Rule>;
    return *all;
}

void AddCheck(std::vector<Field>* const* record, Class* const* component, std::string_view name,
              decltype(Field::check) check)
{
    Rules().push_back({record, component, name, check});
}

void SetChecks()
{
    for (const Rule& rule : std::exchange(Rules(), {}))
    {
        std::vector<Field>* const fields = *rule.record      ? *rule.record
                                           : *rule.component ? &(*rule.component)->fields
                                                             : nullptr;
        const auto found =
            fields ? std::ranges::find(*fields, rule.name, &Field::name) : std::vector<Field>::iterator();
        if (!fields || found == fields->end())
            throw std::logic_error(Join("\"", rule.name, "\" has a DESCRIBE_CHECK, but is not described"));
        found->check = rule.check;
    }
}

void Refuse(Reader& reader, const DataValue& written, std::string_view name, std::string_view problem)
{
    reader.Error(written.line, Join(name, ": ", problem));
}
}

static int Difference(std::string_view a, std::string_view b) // edit distance, ignoring case
{
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i)
    {
        int diagonal = std::exchange(row[0], int(i) + 1);
        for (std::size_t k = 0; k < b.size(); ++k)
        {
            const int changed = diagonal + (std::tolower(a[i]) != std::tolower(b[k]));
            diagonal = row[k + 1];
            row[k + 1] = std::min({changed, row[k] + 1, diagonal + 1});
        }
    }
    return row.back();
}

std::string Instead(std::string_view word, std::span<const std::string_view> known)
{
    constexpr std::size_t Few = 12;
    const auto difference = [&](std::string_view name) { return name.empty() ? 1000 : Difference(word, name); };
    const auto nearest = std::ranges::min_element(known, {}, difference);
    if (nearest != known.end() && difference(*nearest) <= 1 + int(word.size()) / 4)
        return Join("; write \"", *nearest, "\"");
    const auto isBegun = [&](std::string_view name) { return !word.empty() && name.starts_with(word); };
    const bool isAnyBegun = std::ranges::any_of(known, isBegun); // "Button" is the start of ButtonIcon and ButtonLarge
    std::string all;
    std::size_t count = 0;
    for (const std::string_view name : known)
        if (!name.empty() && (!isAnyBegun || isBegun(name)))
            all += Join(count++ ? ", " : "; write ", name);
    return count > Few ? "" : all;
}

void Field::Read(void* owner, const DataValue& value, Reader& reader) const
{
    type->Read(In(owner), value, reader);
    if (check)
        check(In(owner), value, name, reader);
}

static bool IsUnsigned(const Type& type)
{
    using namespace Describing;
    return &type == &ubyte || &type == &ushortWhole || &type == &uwhole;
}

double Type::Get(const void* field) const
{
    switch (kind)
    {
    case Kind::Flag:
        return *static_cast<const bool*>(field);
    case Kind::Number:
        return *static_cast<const float*>(field);
    case Kind::Whole:
    case Kind::Enum:
    {
        std::int64_t value = 0; // assumes little-endian
        std::memcpy(&value, field, size);
        const int unused = 64 - int(size) * 8;
        return double(IsUnsigned(*this) ? value : value << unused >> unused);
    }
    default:
        return 0;
    }
}

void Type::Set(void* field, double value) const
{
    if (kind == Kind::Flag)
        *static_cast<bool*>(field) = value != 0;
    else if (kind == Kind::Number)
        *static_cast<float*>(field) = float(value);
    else if (kind == Kind::Whole || kind == Kind::Enum)
    {
        const auto whole = std::int64_t(value);
        std::memcpy(field, &whole, size);
    }
}

void Type::Read(void* field, const DataValue& value, Reader& reader) const
{
    const auto refuse = [&](std::string_view instead = "")
    {
        const std::string_view shown = value.kind == DataValue::Kind::List     ? "a list"
                                       : value.kind == DataValue::Kind::Record ? "a record"
                                                                               : std::string_view(value.text);
        reader.Error(value.line, Join("\"", shown, "\" is no ", name, instead));
    };
    switch (kind)
    {
    case Kind::Flag:
        if (value.text != "true" && value.text != "false")
            return refuse();
        *static_cast<bool*>(field) = value.text == "true";
        return;
    case Kind::Whole:
    {
        if (value.kind == DataValue::Kind::List && this == &Describing::uwhole) // a layer mask: layers=[cars ground]
        {
            std::uint32_t layers = 0;
            for (const DataValue& item : value.items)
                if (const int layer = Layers::Number(item.text); layer >= 0)
                    layers |= 1u << layer;
                else
                    reader.Error(item.line, Join("there is no layer \"", item.text, "\""));
            return Set(field, layers);
        }
        const auto number = ParseNumber(value.text);
        const double limit = std::ldexp(1.0, int(size) * 8 - !IsUnsigned(*this));
        if (!number || *number != std::floor(*number) || *number >= limit || *number < (IsUnsigned(*this) ? 0 : -limit))
            return refuse();
        return Set(field, *number);
    }
    case Kind::Number:
    {
        if (this == &Describing::color && ReadColor(value.text, *static_cast<Color*>(field)))
            return;
        double numbers[4];
        const std::size_t count = ReadNumbers(value, numbers);
        const bool opaque = this == &Describing::color && count == 3;
        if (count != floats && !opaque)
            return value.kind == DataValue::Kind::List
                       ? reader.Error(value.line, Join("expected ", floats, " numbers, found ", count))
                       : refuse();
        for (std::size_t i = 0; i < count; ++i)
            static_cast<float*>(field)[i] = float(numbers[i]);
        if (opaque)
            static_cast<float*>(field)[3] = 1;
        return;
    }
    case Kind::Turn:
    {
        double n[4];
        const std::size_t count = ReadNumbers(value, n);
        if (count != 1 && count != 3)
            return refuse();
        *static_cast<Quaternion*>(field) =
            count == 1 ? FromEuler(0, float(n[0]), 0) : FromEuler(float(n[0]), float(n[1]), float(n[2]));
        return;
    }
    case Kind::Text:
        if (value.kind != DataValue::Kind::Text && value.kind != DataValue::Kind::Word)
            return refuse();
        *static_cast<std::string*>(field) = value.text;
        return;
    case Kind::Enum:
        for (std::size_t i = 0; i < names.size(); ++i)
            if (!names[i].empty() && names[i] == value.text)
                return Set(field, double(i));
        return refuse(Instead(value.text, names));
    case Kind::Curve:
        if (!ReadCurve(value, *static_cast<::Curve*>(field)))
            refuse();
        return;
    case Kind::Reference:
        return reader.Refer(*static_cast<RefBase*>(field), *this, value);
    case Kind::Actions:
        return reader.Bind(*static_cast<::Actions*>(field), value);
    case Kind::List:
    {
        if (value.kind != DataValue::Kind::List)
            return refuse();
        char* first = static_cast<char*>(field);
        if (resize) // resized only once, because pending references point into the list
            first = static_cast<char*>(resize(field, value.items.size()));
        else if (count(field) != value.items.size())
            return reader.Error(value.line, Join("expected a list of ", count(field)));
        for (std::size_t i = 0; i < value.items.size(); ++i)
            element->Read(first + i * element->size, value.items[i], reader);
        return;
    }
    case Kind::Record:
        if (value.kind != DataValue::Kind::Record)
            return refuse();
        if (!*fields)
            throw std::logic_error(Join(name, " has no DESCRIBE_RECORD line"));
        for (const Field& own : **fields)
            if (own.type == &Describing::writtenAt)
                *static_cast<WrittenAt*>(own.In(field)) = reader.PlaceOf(value);
        for (const auto& [key, item] : value.fields)
        {
            const auto found = std::ranges::find(**fields, key, &Field::name);
            if (found == (*fields)->end())
                reader.Error(item.line,
                             Join(name, " has no field \"", key, "\"", Instead(key, **fields, &Field::name)));
            else
                found->Read(field, item, reader);
        }
        return;
    case Kind::WrittenAt:
        return refuse();
    }
}

void Type::Copy(void* to, const void* from) const
{
    if (plain)
    {
        std::memcpy(to, from, size);
        return;
    }
    switch (kind)
    {
    case Kind::Text:
        *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
        return;
    case Kind::Curve:
        *static_cast<::Curve*>(to) = *static_cast<const ::Curve*>(from);
        return;
    case Kind::Reference:
        *static_cast<RefBase*>(to) = *static_cast<const RefBase*>(from);
        static_cast<RefBase*>(to)->PointToCopy();
        return;
    case Kind::Actions:
    {
        auto& list = static_cast<::Actions*>(to)->list;
        list = static_cast<const ::Actions*>(from)->list;
        for (BoundAction& action : list)
        {
            action.object.PointToCopy();
            action.component.PointToCopy();
            action.argument.target.PointToCopy();
        }
        return;
    }
    case Kind::List:
    {
        const std::size_t all = count(from);
        const char* source = static_cast<const char*>(first(from));
        char* target = static_cast<char*>(resize ? resize(to, all) : to);
        for (std::size_t i = 0; i < all; ++i)
            element->Copy(target + i * element->size, source + i * element->size);
        return;
    }
    case Kind::Record:
        for (const Field& field : **fields)
            field.type->Copy(field.In(to), field.In(from));
        return;
    default:
        return;
    }
}

bool Class::Is(const Class& other) const
{
    for (const Class* at = this; at; at = at->Base())
        if (at == &other)
            return true;
    return false;
}

const Field* Class::FindField(std::string_view name) const
{
    for (const Class* at = this; at; at = at->Base())
        for (const Field& field : at->fields)
            if (field.name == name)
                return &field;
    return nullptr;
}

const Operation* Class::FindOperation(std::string_view name) const
{
    for (const Class* at = this; at; at = at->Base())
        for (const Operation& operation : at->operations)
            if (operation.name == name)
                return &operation;
    return nullptr;
}

std::vector<std::string_view> Class::FieldNames() const
{
    std::vector<std::string_view> names;
    for (const Class* at = this; at; at = at->Base())
        for (const Field& field : at->fields)
            names.push_back(field.name);
    return names;
}

const Class* Class::Find(std::string_view name)
{
    static const auto* const byName = []
    {
        auto* names = new std::unordered_map<std::string_view, Class*>;
        for (Class* one : Classes())
            if (!names->emplace(one->name, one).second)
                LogError("two component classes are named ", one->name);
        return names;
    }();
    const auto found = byName->find(name);
    return found == byName->end() ? nullptr : found->second;
}

const std::vector<Class*>& Class::All()
{
    return Classes();
}

void NotDescribed(std::string_view type)
{
    throw std::logic_error(Join(type, " has no DESCRIBE line"));
}

DESCRIBE(Component, void, SetOn);
