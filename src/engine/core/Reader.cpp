#include "engine/core/Reader.h"

#include "engine/core/Component.h"
#include "engine/core/Templates.h"

#include <set>

Reader::Reader(DataErrors& errors) : errors(errors)
{
    static const bool set = (Describing::SetChecks(), true);
    static_cast<void>(set);
}

void Reader::Error(int line, std::string_view what)
{
    errors.Add(line, where.empty() ? std::string(what) : Join(where, ": ", what));
}

WrittenAt Reader::PlaceOf(const DataValue& value) const
{
    static std::set<std::string> files; // never removed, because WrittenAt points to them
    return {*files.insert(errors.file).first, value.line};
}

void Reader::ReadField(void* owner, const Field& field, const DataValue& value)
{
    root = field.In(owner);
    // If data writes a field twice, the last value counts.
    std::erase_if(pending, [this](const Pending& one) { return one.root == root; });
    field.Read(owner, value, *this);
}

void Reader::Refer(RefBase& field, const Type& type, const DataValue& value)
{
    if (value.kind == DataValue::Kind::List || value.kind == DataValue::Kind::Record || value.text.empty())
        return Error(value.line, "expected a reference: a name, @Template or none");
    field = {};
    if (value.text != "none" && value.kind != DataValue::Kind::Nothing)
        pending.push_back({root, &field, &type, nullptr, from, value.text, where, value.line});
}

// A value is one action or a list of them: Lobby:Play   Shop:OpenShop(3)   Volume:SetValue(*)   Panel:SetActive(true)
void Reader::Bind(Actions& actions, const DataValue& value)
{
    const std::span<const DataValue> calls =
        value.kind == DataValue::Kind::List ? std::span<const DataValue>(value.items) : std::span(&value, 1);
    actions.list.clear();
    actions.list.resize(calls.size());
    for (std::size_t i = 0; i < calls.size(); ++i)
        pending.push_back({root, nullptr, nullptr, &actions.list[i], from, calls[i].text, where, calls[i].line});
}

void Reader::Resolve()
{
    for (const Pending& one : pending)
    {
        where = one.where;
        if (one.action)
            ResolveAction(one);
        else if (Referable* found = Search(one, one.text, *one.type))
            *one.reference = RefBase(found);
    }
    pending.clear();
}

namespace
{
// `path` can be the end of the object's path: Label, Play/Label.
bool EndsWith(const Object& object, std::string_view path)
{
    const std::size_t slash = path.rfind('/');
    if (object.Name() != (slash == path.npos ? path : path.substr(slash + 1)))
        return false;
    return slash == path.npos || (object.Parent() && EndsWith(*object.Parent(), path.substr(0, slash)));
}

Referable* Wanted(Object& object, const Class* kind)
{
    return kind ? static_cast<Referable*>(object.Get(*kind)) : &object;
}

struct Nearest
{
    Referable* found = nullptr;
    int depth = 0, count = 0;
};

void Look(Object& at, std::string_view path, const Class* kind, int depth, Nearest& nearest)
{
    if (nearest.found && depth > nearest.depth)
        return;
    if (EndsWith(at, path))
        if (Referable* thing = Wanted(at, kind))
        {
            if (!nearest.found || depth < nearest.depth)
                nearest = {thing, depth, 0};
            ++nearest.count;
        }
    for (int i = 0; i < at.ChildCount(); ++i)
        Look(at.Child(i), path, kind, depth + 1, nearest);
}
}

Referable* Reader::Search(const Pending& wanted, std::string_view path, const Type& type)
{
    const Class* kind = type.target ? *type.target : nullptr;
    if (type.target && !kind)
        throw std::logic_error(Join(type.name, " has no DESCRIBE line"));
    const auto component = [&](Object& object)
    {
        Referable* found = Wanted(object, kind);
        if (!found)
            Error(wanted.line, Join("\"", path, "\" has no ", type.name));
        return found;
    };
    if (path.starts_with('@'))
    {
        const std::size_t slash = path.find('/');
        const Object* found = FindTemplate(path.substr(1, slash == path.npos ? path.npos : slash - 1));
        if (found && slash != path.npos)
            found = found->Find(path.substr(slash + 1));
        if (found)
            return component(const_cast<Object&>(*found));
        Error(wanted.line, Join("there is no template \"", path, "\""));
        return nullptr;
    }
    if (path == "." && wanted.from)
        return component(*wanted.from);
    for (Object* at = wanted.from; at; at = at->Parent())
    {
        Nearest nearest;
        Look(*at, path, kind, 0, nearest);
        if (nearest.count == 1)
            return nearest.found;
        if (nearest.count > 1)
        {
            Error(wanted.line, Join("\"", path, "\" could be ", nearest.count, " objects; write more of its path"));
            return nullptr;
        }
    }
    Error(wanted.line, Join("there is no \"", path, "\"", kind ? Join(" with a ", type.name) : ""));
    return nullptr;
}

void Reader::ResolveAction(const Pending& wanted)
{
    const std::string_view text = wanted.text;
    const std::size_t colon = text.find(':'), bracket = text.find('(', colon == text.npos ? 0 : colon);
    if (colon == text.npos || (bracket != text.npos && text.back() != ')'))
        return Error(wanted.line,
                     Join("\"", text, "\" isn't an action; write Object:Operation or Object:Operation(value)"));
    const std::string_view path = text.substr(0, colon), name = text.substr(colon + 1, bracket - colon - 1);
    const std::string_view value = bracket == text.npos ? "" : text.substr(bracket + 1, text.size() - bracket - 2);

    auto* const object = static_cast<Object*>(Search(wanted, path, Describing::object));
    if (!object)
        return;
    BoundAction& action = *wanted.action;
    for (Component* component : object->Components())
        if (const Operation* operation = component->Kind().FindOperation(name); operation && !action.operation)
            action.component = component, action.operation = operation;
    // The message shows the full path: a nearer object might have the same name as the intended one.
    if (!action.operation && name != "SetActive")
        return Error(wanted.line, Join(object->Path(), " has no operation \"", name, "\""));
    action.object = object;
    ReadArgument(wanted, name, value);
}

void Reader::ReadArgument(const Pending& wanted, std::string_view operation, std::string_view value)
{
    BoundAction& action = *wanted.action;
    const Type* const takes = action.operation ? action.operation->takes : &Describing::flag; // SetActive takes a flag
    if (!takes)
    {
        if (!value.empty())
            Error(wanted.line, Join(operation, " takes no value"));
        return;
    }
    if (value.empty())
        return Error(wanted.line, Join(operation, " needs a value"));
    if (value == "*")
    {
        action.ownValue = true;
        return;
    }
    if (takes->kind == Type::Kind::Reference)
    {
        if (value != "none")
            action.argument.target = RefBase(Search(wanted, value, *takes));
        return;
    }
    DataValue written{.line = wanted.line, .text = std::string(value)};
    if (value.size() >= 2 && value.front() == '"')
        written = {
            .kind = DataValue::Kind::Text, .line = wanted.line, .text = std::string(value.substr(1, value.size() - 2))};
    if (takes->kind == Type::Kind::Text)
        return takes->Read(&action.argument.text, written, *this);
    alignas(8) char room[16] = {};
    if (takes->size > 8)
        return Error(wanted.line, Join(operation, " takes a ", takes->name, ", which cannot be written in an action"));
    takes->Read(room, written, *this);
    action.argument.number = takes->Get(room);
}
