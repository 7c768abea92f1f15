#include "engine/physics/Contact.h"
#include "engine/physics/Simulation.h"

bool PhysicsEvents::HasCallback(const Object& object, unsigned callback)
{
    for (const Component* component : object.Components())
        if (component->Kind().callbacks & callback)
            return true;
    return false;
}

static bool IsThere(const Object& object)
{
    return !object.IsGone() && object.IsActive();
}

template <class Event>
void PhysicsEvents::NotifyAll(Object& to, const Object& about, unsigned callback, const Event& event)
{
    static std::vector<Ref<Component>> listeners; // can be static, because handlers are never nested
    listeners.clear();
    for (Component* component : to.Components())
        if (component->Kind().callbacks & callback)
            listeners.emplace_back(component);
    for (std::size_t i = 0; i < listeners.size() && IsThere(to) && IsThere(about); ++i)
        if (Component* component = listeners[i].Get())
            try
            {
                Call(*component, callback, event);
            }
            catch (const std::exception& error)
            {
                LogError("error in ", to.Path(), ": ", component->Kind().name, ", contact or trigger: ", error.what());
            }
}

void PhysicsEvents::Call(Component& component, unsigned callback, const Contact& hit)
{
    if (callback == Callback::ContactBegan)
        component.OnContactBegan(hit);
    else if (callback == Callback::ContactStays)
        component.OnContactStays(hit);
    else
        component.OnContactEnded(hit);
}

void PhysicsEvents::Call(Component& component, unsigned callback, const Trigger& entry)
{
    if (callback == Callback::TriggerEntered)
        component.OnTriggerEntered(entry);
    else
        component.OnTriggerLeft(entry);
}

void PhysicsEvents::Notify(Object& to, const Object& about, unsigned callback, const Contact& hit)
{
    NotifyAll(to, about, callback, hit);
}

void PhysicsEvents::Notify(Object& to, const Object& about, unsigned callback, const Trigger& entry)
{
    NotifyAll(to, about, callback, entry);
}
