#include "engine/core/Actions.h"

#include "engine/core/Component.h"

void Actions::Run(const Argument& own) const
{
    for (std::size_t i = 0; i < list.size(); ++i)
    {
        const BoundAction action = list[i];
        const Argument& value = action.ownValue ? own : action.argument;
        try
        {
            if (Component* on = action.component.Get())
                action.operation->call(*on, value);
            else if (Object* object = action.object.Get(); object && !action.operation)
                object->SetActive(value.number != 0);
        }
        catch (const std::exception& error)
        {
            LogError("error in an action", action.operation ? Join(" (", action.operation->name, ")") : "", ": ",
                     error.what());
        }
    }
}

bool CallByName(Component& on, std::string_view name, const Argument& value)
{
    const Operation* operation = on.Kind().FindOperation(name);
    if (operation)
        operation->call(on, value);
    return operation != nullptr;
}
