#pragma once
#include "engine/core/Object.h"

// Makes trees: copies, and what stands in files. For the core's own sources only.
class Copier
{
public:
    static Object& New(std::string_view name);                       // inert, without a parent
    static Object& CopyInert(const Object& original);                // the same
    static void Adopt(Object& parent, Object& child);                // inert both
    static void Awake(Object& made, Object* parent, bool active);    // into the world, or into an inert tree
    static Component& Twin(const Component& original, Object& copy); // the copy of a component of the copied root

    static std::vector<Object*> Release(Object& holder); // its children, without a parent again

private:
    static Object& CopyTree(const Object& original);
    static void CopyFields(const Object& original);
    static void ClearTwins(const Object& original);
};

std::optional<std::vector<Object*>>
ReadScene(std::string_view name); // inert roots; none, and an error, without its file
void ForgetTemplates();
