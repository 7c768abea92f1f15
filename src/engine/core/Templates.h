#pragma once
// Templates are live, typed, inert object trees from data/templates: code reads their fields and calls their
// operations without ever placing them. They load once and stay. Take them as const: a change lasts the whole run.
#include "engine/core/Component.h"

const Object* FindTemplate(std::string_view name); // none when there is none
const Object& Template(std::string_view name);     // throws when there is none
template <class T>
const T& Template(std::string_view name)
{
    if (const T* found = Template(name).Get<T>())
        return *found;
    throw std::runtime_error(Join("template ", name, " has no ", TypeName<T>()));
}

// Reads every template file, so that all errors show at once; how many errors there were. Errors are logged.
int LoadTemplates();

// Tables: JSON below data/ into a described record or a list of them. Each error names file, line and field.
// Fields that the file leaves out keep their values.
bool ReadTable(std::string_view path, const Type& type, void* into);
template <class T>
bool ReadTable(std::string_view path, T& into)
{
    return ReadTable(path, Describing::TypeOf<T>(), &into);
}

// Words of an object line beside position, rotation, scale, layer, tag and active can belong to a component that is
// added by itself: `at=192,24` makes a rectangle. Call from a static, before main.
bool ServeObjectWords(Class* const& component);
