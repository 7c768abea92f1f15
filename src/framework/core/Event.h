#pragma once
// Small event objects by which the framework and the online game tell each other what happened.
//   class MatchMakerEvent : public Event { ... };
//   EventObserver<MatchMakerEvent> _onRefresh;                     a member of whoever listens
//   _onRefresh.Subscribe({this, &LobbyPanel::OnRefresh});
//   MatchMakerEvent().Launch();                                    returns after everybody has heard it
// Delivered in the order of subscription, to observers of exactly that class.
#include "framework/core/GlobalContext.h"
#include "framework/core/WeakDelegate.h"

#include <memory>
#include <typeinfo>
#include <vector>

namespace Vek
{
class Event
{
public:
    virtual ~Event() = default;
    int Id() const { return IdOf(typeid(*this)); } // of its own class
    template <class T>
    static int GetTypeId()
    {
        static const int id = IdOf(typeid(T));
        return id;
    }
    void Launch();

private:
    static int IdOf(const std::type_info& type);
};

class EventDispatcher : public StaticSingleton<EventDispatcher>
{
public:
    struct Subscription // shared with its observer, which may end while it is being called
    {
        virtual ~Subscription() = default;
        virtual bool OnEvent(Event& event) = 0; // false when its owner is gone
        bool ended = false;
    };
    void Dispatch(Event& event);
    void Register(int eventId, std::shared_ptr<Subscription> observer);
    void Unregister(int eventId, Subscription& observer);

private:
    struct EventObserverAggregator
    {
        std::vector<std::shared_ptr<Subscription>> _activeObservers;
        int _callCounter = 0; // deliveries that run just now; nothing is removed meanwhile
        void Invoke(Event& event);
        void Add(std::shared_ptr<Subscription> observer) { _activeObservers.push_back(std::move(observer)); }
        void Remove(Subscription& observer);
        void RecycleObservers();
    };
    std::vector<std::unique_ptr<EventObserverAggregator>> _eventObserverAggregators; // by event id
};

// One handler for one class of events, until it unsubscribes or is destroyed.
template <class T>
class EventObserver
{
public:
    static int EventId() { return Event::GetTypeId<T>(); }
    EventObserver() = default;
    EventObserver(const EventObserver&) = delete;
    EventObserver& operator=(const EventObserver&) = delete;
    ~EventObserver() { Unsubscribe(); }

    void Subscribe(WeakDelegate<T&> handler) // in place of an earlier one, and then last in order
    {
        Unsubscribe();
        _observer = std::make_shared<Observer>();
        _observer->_weakHandler.Set(std::move(handler));
        EventDispatcher::Instance().Register(EventId(), _observer);
    }
    void Unsubscribe()
    {
        if (_observer)
            EventDispatcher::Instance().Unregister(EventId(), *_observer);
        _observer.reset();
    }
    bool IsSubscribed() const { return _observer && !_observer->ended; }

private:
    struct Observer : EventDispatcher::Subscription
    {
        WeakDelegate<T&> _weakHandler;
        bool OnEvent(Event& event) override { return _weakHandler.Invoke(static_cast<T&>(event)); }
    };
    std::shared_ptr<Observer> _observer;
};
}
