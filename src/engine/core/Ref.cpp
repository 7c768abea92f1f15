#include "engine/core/Ref.h"

#include "engine/core/Log.h"

#include <stdexcept>
#include <vector>

// The braces save clang 200 MB of memory when it compiles this file.
RefBase::Slot RefBase::slots[RefBase::SlotCount] = {};
static std::uint32_t used; // number of slots that were ever used
// Never destroyed, because static objects can release their slots later.
static std::vector<std::uint32_t>& Free()
{
    static auto* const free = new std::vector<std::uint32_t>;
    return *free;
}

Referable::Referable()
{
    if (Free().empty())
    {
        if (used + 1 == RefBase::SlotCount)
            throw std::length_error("more than a million objects exist");
        slot = ++used;
    }
    else
    {
        slot = Free().back();
        Free().pop_back();
    }
    RefBase::Slot& mine = RefBase::slots[slot];
    mine.thing = this;
    generation = ++mine.generation;
}

Referable::~Referable()
{
    RefBase::Slot& mine = RefBase::slots[slot];
    mine.thing = nullptr;
    mine.generation = generation + 1;
    Free().push_back(slot);
}

void Referable::Forget()
{
    gone = true;
    RefBase::slots[slot].generation = generation + 1;
}

void Referable::Remember()
{
    RefBase::slots[slot].generation = generation;
}

RefBase::RefBase(const Referable* thing)
{
    if (thing)
        slot = thing->slot, generation = thing->generation;
}

void RefBase::PointToCopy()
{
    const Referable* target = Find();
    if (target && target->twin)
        *this = RefBase(target->twin);
}

void ThrowNullRef(std::string_view type)
{
    throw std::runtime_error(Join("null reference to a ", type));
}
