#pragma once
#include "engine/core/Ref.h"
#include <memory>
#include <vector>

class Driver;

// The drivers of the running round or lesson, by index.
namespace Participants
{
using List = std::vector<std::unique_ptr<Driver>>;
const List& Now();
Driver* At(int index);                                // null for invalid indices
void Begin(const List& list, const Referable& owner); // the list is used until its owner is destroyed
}
