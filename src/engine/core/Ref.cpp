#include "engine/core/Ref.h"

#include "engine/core/Log.h"

#include <stdexcept>
#include <vector>

// Without the braces the compiler makes a million of them, in 200 MB.
RefBase::Place RefBase::places[RefBase::Places] = {};
static std::uint32_t used;                // places ever given out
static std::vector<std::uint32_t>& Free() // never destroyed: statics of the game may hold the last objects
{
    static auto* const free = new std::vector<std::uint32_t>;
    return *free;
}

Referable::Referable()
{
    if (Free().empty())
    {
        if (used + 1 == RefBase::Places)
            throw std::length_error("more than a million objects live at once");
        place = ++used;
    }
    else
    {
        place = Free().back();
        Free().pop_back();
    }
    RefBase::Place& mine = RefBase::places[place];
    mine.thing = this;
    generation = ++mine.generation;
}

Referable::~Referable()
{
    RefBase::Place& mine = RefBase::places[place];
    mine.thing = nullptr;
    mine.generation = generation + 1;
    Free().push_back(place);
}

void Referable::Forget()
{
    gone = true;
    RefBase::places[place].generation = generation + 1;
}

void Referable::Remember()
{
    RefBase::places[place].generation = generation;
}

RefBase::RefBase(const Referable* thing)
{
    if (thing)
        place = thing->place, generation = thing->generation;
}

void RefBase::PointToCopy()
{
    const Referable* target = Find();
    if (target && target->twin)
        *this = RefBase(target->twin);
}

void UsedNone(std::string_view type)
{
    throw std::runtime_error(Join("a ", type, " is used that is none"));
}
