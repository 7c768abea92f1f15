#pragma once
// Object trees from data/templates that are never part of a scene. Code copies them, reads their fields and calls their
// const functions. They stay loaded, so never change them: all later copies would have the change, too.
#include "engine/core/Component.h"

const Object* FindTemplate(std::string_view name); // null if there is none
const Object& Template(std::string_view name);     // throws if there is none
template <class T>
const T& Template(std::string_view name)
{
    if (const T* found = Template(name).Get<T>())
        return *found;
    throw std::runtime_error(Join("template ", name, " has no ", TypeName<T>()));
}

// Loads every template, so that all errors are logged at once. Returns the number of errors.
int LoadTemplates();

// Reads a JSON table below data/ into a described record or a list of records. Fields that are missing in the file keep
// their values. Logs errors with file, line and field, and returns false if there are any.
bool ReadTable(std::string_view path, const Type& type, void* into);
template <class T>
bool ReadTable(std::string_view path, T& into)
{
    return ReadTable(path, Describing::TypeOf<T>(), &into);
}

// Lets data write the fields of a component class as fields of the object itself, like position and tag. The component
// is added automatically: `at=192,24` creates a Rectangle. Call this from a static initialiser, before main.
bool AllowFieldsOnObject(Class* const& component);
