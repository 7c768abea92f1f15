#include "framework/core/GlobalContext.h"

#include <algorithm>
#include <stdexcept>

namespace Vek
{
GlobalContext::~GlobalContext()
{
    while (!_managers.empty())
        _managers.pop_back(); // in reverse order, so that destructors can use managers that were added earlier
}

void GlobalContext::Add(std::type_index type, std::string_view name, std::shared_ptr<void> manager)
{
    if (Exist(type))
        throw std::invalid_argument(std::string("Manager was already added: ").append(name));
    _managers.emplace_back(type, std::move(manager));
}

void* GlobalContext::Find(std::type_index type, std::string_view name) const
{
    for (const auto& [known, manager] : _managers)
        if (known == type)
            return manager.get();
    throw std::invalid_argument(std::string("Manager not found: ").append(name));
}

bool GlobalContext::Exist(std::type_index type) const
{
    return std::any_of(_managers.begin(), _managers.end(), [type](const auto& known) { return known.first == type; });
}
}
