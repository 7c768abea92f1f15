#pragma once
#include "engine/core/Ref.h"
#include <memory>
#include <vector>

class Driver;

// Who drives in the running round, by number.
namespace Participants
{
using List = std::vector<std::unique_ptr<Driver>>;
const List& Now();
Driver* At(int index);                                // none for other numbers
void Begin(const List& list, const Referable& owner); // they go with their owner
}
