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
void Begin(const List& list, const Referable& owner); // until the owner is destroyed or the next call
}
