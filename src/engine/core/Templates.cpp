#include "engine/core/Templates.h"

#include "engine/core/Copier.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Layers.h"
#include "engine/core/Reader.h"
#include "engine/core/World.h"

#include <unordered_map>

namespace
{
struct Entry
{
    DataNode node;
    std::string file;
    Object* object = nullptr; // set before references are resolved, so that templates can refer to each other
    bool begun = false;
    bool done = false; // references are resolved, so it can be copied
};
std::unordered_map<std::string, Entry>& Entries()
{
    static auto* const entries = new std::unordered_map<std::string, Entry>;
    return *entries;
}
bool indexed = false;
int templateErrors = 0;

std::vector<Class* const*>& ObjectFieldOwners()
{
    static auto* const all = new std::vector<Class* const*>;
    return *all;
}

constexpr std::string_view ObjectWords[] = {"position", "rotation", "scale", "active", "tag", "layer"};

bool IsObjectWord(const std::string& name)
{
    return std::ranges::find(ObjectWords, name) != std::end(ObjectWords) ||
           std::ranges::any_of(ObjectFieldOwners(), [&](Class* const* owner) { return (*owner)->FindField(name); });
}

int Report(const DataErrors& errors)
{
    for (const std::string& line : errors.lines)
        LogError(line);
    return int(errors.lines.size());
}

class Builder
{
public:
    explicit Builder(DataErrors& errors) : errors(errors), reader(errors) {}
    Object& Build(const DataNode& node, Object* parent);
    void Resolve() { reader.Resolve(); }

private:
    void Fill(Object& object, const DataNode& node, bool isNew);
    void ReadWord(Object& object, const std::string& name, const DataValue& value);
    Component* FindPart(Object& object, const DataNode::Part& part, bool add);
    DataErrors& errors;
    Reader reader;
};

Object& Builder::Build(const DataNode& node, Object* parent)
{
    if (node.kind == DataNode::Kind::Existing)
    {
        if (Object* found = parent->Find(node.name))
        {
            Fill(*found, node, false);
            return *found;
        }
        errors.Add(node.line, Join(parent->Path(), " has no object \"", node.name, "\""));
        return *parent;
    }
    Object* object = nullptr;
    if (!node.madeFrom.empty())
    {
        const Object* original = FindTemplate(node.madeFrom);
        const auto entry = Entries().find(node.madeFrom);
        if (entry == Entries().end())
            errors.Add(node.line, Join("there is no template \"", node.madeFrom, "\"",
                                       Instead(node.madeFrom, Entries(),
                                               [](const auto& one) { return std::string_view(one.first); })));
        else if (!entry->second.done)
            errors.Add(node.line, Join("\"", node.madeFrom,
                                       "\" can't be copied here, because it copies or refers to this template"));
        else
        {
            object = &Copier::CopyInert(*original);
            object->SetName(node.name);
        }
    }
    if (!object)
        object = &Copier::New(node.name);
    if (parent)
        Copier::Adopt(*parent, *object);
    Fill(*object, node, node.madeFrom.empty());
    return *object;
}

void Builder::Fill(Object& object, const DataNode& node, bool isNew)
{
    const std::string path = object.Path();
    reader.from = &object;
    reader.where = path;
    for (const auto& [name, value] : node.parts.front().fields)
        ReadWord(object, name, value);
    for (std::size_t i = 1; i < node.parts.size(); ++i)
    {
        const DataNode::Part& part = node.parts[i];
        reader.from = &object;
        reader.where = path;
        Component* component = FindPart(object, part, isNew || part.added);
        if (!component)
            continue;
        reader.where = Join(path, ".", part.component);
        for (const auto& [name, value] : part.fields)
            if (name == "on")
            {
                bool on = true;
                Describing::flag.Read(&on, value, reader);
                component->SetOn(on);
            }
            else if (const Field* field = component->Kind().FindField(name))
                reader.ReadField(component, *field, value);
            else
                reader.Error(value.line, Join(part.component, " has no field \"", name, "\"",
                                              IsObjectWord(name) ? "; write it before the first component"
                                                                 : Instead(name, component->Kind().FieldNames())));
    }
    for (const DataNode& child : node.children)
        Build(child, &object);
}

Component* Builder::FindPart(Object& object, const DataNode::Part& part, bool add)
{
    const Class* kind = Class::Find(part.component);
    if (!kind)
    {
        reader.Error(part.line, Join("there is no component \"", part.component, "\"",
                                     Instead(part.component, Class::All(), &Class::name)));
        return nullptr;
    }
    if (add)
    {
        if (!kind->make)
            reader.Error(part.line, Join(part.component, " is abstract"));
        return kind->make ? &object.AddComponent(*kind) : nullptr;
    }
    if (Component* const found = object.Get(*kind, part.number))
        return found;
    reader.Error(part.line,
                 Join("the template has no ", part.component, part.number > 1 ? Join(" number ", part.number) : "",
                      " here; write +", part.component, " to add one"));
    return nullptr;
}

void Builder::ReadWord(Object& object, const std::string& name, const DataValue& value)
{
    using namespace Describing;
    const auto read = [&](const Type& type, auto otherwise)
    {
        type.Read(&otherwise, value, reader);
        return otherwise;
    };
    if (name == "position")
        object.SetLocalPosition(read(vector3, Vector3(0)));
    else if (name == "rotation")
        object.SetLocalRotation(read(turn, NoTurn));
    else if (name == "scale")
    {
        const auto same = ParseNumber(value.text);
        object.SetLocalScale(same ? Vector3(float(*same)) : read(vector3, Vector3(1)));
    }
    else if (name == "active")
        object.SetActive(read(flag, true));
    else if (name == "tag")
        object.SetTag(value.text);
    else if (name == "layer")
    {
        const auto number = ParseNumber(value.text);
        const int layer = number ? int(*number) : Layers::Number(value.text);
        if (layer < 0 || layer > 31)
            reader.Error(value.line, Join("there is no layer \"", value.text, "\""));
        else
            object.SetLayer(layer);
    }
    else
    {
        for (Class* const* owner : ObjectFieldOwners())
            if (const Field* field = (*owner)->FindField(name))
            {
                Component* const component = object.Get(**owner);
                return reader.ReadField(component ? component : &object.AddComponent(**owner), *field, value);
            }
        reader.Error(value.line, Join("an object has no field \"", name, "\""));
    }
}

void Index()
{
    if (std::exchange(indexed, true))
        return;
    for (const std::string& path : ListData("templates", ".txt"))
    {
        DataErrors errors{path, {}};
        for (DataNode& node : ParseObjects(ReadData(path).value_or(""), errors))
        {
            const std::string name = node.name;
            const int line = node.line;
            if (node.kind == DataNode::Kind::Existing)
                errors.Add(line, "a template begins with /");
            else if (!Entries().try_emplace(name, Entry{std::move(node), path}).second)
                errors.Add(line, Join("template \"", name, "\" is also defined in ", Entries()[name].file));
        }
        templateErrors += Report(errors);
    }
}

void BuildEntry(Entry& entry)
{
    DataErrors errors{entry.file, {}};
    Builder builder(errors);
    entry.begun = true;
    entry.object = &builder.Build(entry.node, nullptr);
    builder.Resolve();
    entry.done = true;
    templateErrors += Report(errors);
}
}

const Object* FindTemplate(std::string_view name)
{
    Index();
    const auto found = Entries().find(std::string(name));
    if (found == Entries().end())
        return nullptr;
    if (!found->second.begun) // already set while a template is being built, because templates can refer to others
        BuildEntry(found->second);
    return found->second.object;
}

const Object& Template(std::string_view name)
{
    if (const Object* found = FindTemplate(name))
        return *found;
    throw std::runtime_error(Join("there is no template \"", name, "\""));
}

int LoadTemplates()
{
    Index();
    for (auto& [name, entry] : Entries())
        FindTemplate(name);
    return templateErrors;
}

void ForgetTemplates()
{
    for (auto& [name, entry] : Entries())
        if (entry.object)
            entry.object->Destroy();
    Entries().clear();
    indexed = false;
    templateErrors = 0;
}

std::optional<std::vector<Object*>> ReadScene(std::string_view name)
{
    const std::string path = Join("scenes/", name, ".txt");
    const auto text = ReadData(path);
    if (!text)
    {
        LogError("there is no scene \"", name, "\" (", path, ")");
        return std::nullopt;
    }
    DataErrors errors{path, {}};
    const std::vector<DataNode> nodes = ParseObjects(*text, errors);
    Builder builder(errors);
    // All roots are temporarily children of one object, so that references between them are found.
    Object& holder = Copier::New(name);
    for (const DataNode& node : nodes)
        builder.Build(node, &holder);
    builder.Resolve();
    const std::vector<Object*> roots = Copier::Release(holder);
    holder.Destroy();
    Report(errors);
    return roots;
}

bool ReadTable(std::string_view path, const Type& type, void* into)
{
    const auto text = ReadData(path);
    if (!text)
    {
        LogError("there is no table ", path);
        return false;
    }
    DataErrors errors{std::string(path), {}};
    const DataValue value = ParseJson(*text, errors);
    if (errors.lines.empty())
    {
        Reader reader(errors);
        type.Read(into, value, reader);
        reader.Resolve();
    }
    return Report(errors) == 0;
}

bool AllowFieldsOnObject(Class* const& component)
{
    ObjectFieldOwners().push_back(&component);
    return true;
}
