#include "framework/core/Event.h"

#include "framework/core/Log.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace Vek
{
int Event::IdOf(const std::type_info& type)
{
    static auto& ids = *new std::unordered_map<std::type_index, int>;
    return ids.try_emplace(type, int(ids.size())).first->second;
}

void Event::Launch()
{
    EventDispatcher::Instance().Dispatch(*this);
}

void EventDispatcher::Dispatch(Event& event)
{
    const std::size_t id = std::size_t(event.Id());
    if (id < _eventObserverAggregators.size() && _eventObserverAggregators[id])
        _eventObserverAggregators[id]->Invoke(event);
}

void EventDispatcher::Register(int eventId, std::shared_ptr<Subscription> observer)
{
    const std::size_t id = std::size_t(eventId);
    if (id >= _eventObserverAggregators.size())
        _eventObserverAggregators.resize(id + 1);
    if (!_eventObserverAggregators[id])
        _eventObserverAggregators[id] = std::make_unique<EventObserverAggregator>();
    _eventObserverAggregators[id]->Add(std::move(observer));
}

void EventDispatcher::Unregister(int eventId, Subscription& observer)
{
    const std::size_t id = std::size_t(eventId);
    if (id < _eventObserverAggregators.size() && _eventObserverAggregators[id]) // missing after ResetInstance()
        _eventObserverAggregators[id]->Remove(observer);
}

void EventDispatcher::EventObserverAggregator::Invoke(Event& event)
{
    RecycleObservers();
    ++_callCounter;
    const std::size_t count = _activeObservers.size(); // observers added during the loop get the next event
    for (std::size_t i = 0; i < count; ++i)
    {
        const auto observer = _activeObservers[i];
        try
        {
            if (!observer->ended && !observer->OnEvent(event))
                observer->ended = true;
        }
        catch (...)
        {
            Log::Error(std::current_exception());
        }
    }
    --_callCounter;
}

void EventDispatcher::EventObserverAggregator::Remove(Subscription& observer)
{
    observer.ended = true;
    RecycleObservers();
}

void EventDispatcher::EventObserverAggregator::RecycleObservers()
{
    if (_callCounter == 0)
        std::erase_if(_activeObservers, [](const auto& observer) { return observer->ended; });
}
}
