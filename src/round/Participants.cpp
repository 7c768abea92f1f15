#include "round/Participants.h"

#include "round/Driver.h"

static const Participants::List* brought = nullptr;
static Ref<const Referable> broughtBy;

const Participants::List& Participants::Now()
{
    static const List none;
    return broughtBy ? *brought : none;
}

Driver* Participants::At(int index)
{
    const List& all = Now();
    return index >= 0 && index < int(all.size()) ? all[std::size_t(index)].get() : nullptr;
}

void Participants::Begin(const List& list, const Referable& owner)
{
    brought = &list;
    broughtBy = owner;
}
