#pragma once
#include "engine/core/Object.h"

// Builds object trees, as copies or from data files. For the core's own sources only.
class Copier
{
public:
    static Object& New(std::string_view name);        // inert (see Object), without a parent
    static Object& CopyInert(const Object& original); // inert, without a parent
    static void Adopt(Object& parent, Object& child); // both must be inert
    // Puts an inert object into the world, or into the tree of an inert parent.
    static void Awake(Object& made, Object* parent, bool active);
    // Returns the component of `copy` that was copied from `original`.
    static Component& Twin(const Component& original, Object& copy);

    static std::vector<Object*> Release(Object& holder); // detaches and returns its children

private:
    static Object& CopyTree(const Object& original);
    static void CopyFields(const Object& original);
    static void ClearTwins(const Object& original);
};

// Returns the root objects, still inert. If the file is missing, logs an error and returns nullopt.
std::optional<std::vector<Object*>> ReadScene(std::string_view name);
void ForgetTemplates();
