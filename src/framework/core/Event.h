#pragma once
// Events of the framework and the online game.
//   class MatchMakerEvent : public Event { ... };
//   EventObserver<MatchMakerEvent> _onRefresh;                     a member of the subscriber
//   _onRefresh.Subscribe({this, &LobbyPanel::OnRefresh});
//   MatchMakerEvent().Launch();                                    returns after all handlers were called
// Handlers are called in the order of subscription, and only for exactly this class, not for derived ones.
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
    int Id() const { return IdOf(typeid(*this)); }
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
    struct Subscription // shared by dispatcher and observer, because OnEvent() may destroy the observer
    {
        virtual ~Subscription() = default;
        virtual bool OnEvent(Event& event) = 0; // returns false if its owner no longer exists
        bool ended = false;
    };
    void Dispatch(Event& event);
    void Register(int eventId, std::shared_ptr<Subscription> observer);
    void Unregister(int eventId, Subscription& observer);

private:
    struct EventObserverAggregator
    {
        std::vector<std::shared_ptr<Subscription>> _activeObservers;
        int _callCounter = 0; // running calls of Invoke(); observers are only removed at 0
        void Invoke(Event& event);
        void Add(std::shared_ptr<Subscription> observer) { _activeObservers.push_back(std::move(observer)); }
        void Remove(Subscription& observer);
        void RecycleObservers();
    };
    std::vector<std::unique_ptr<EventObserverAggregator>> _eventObserverAggregators; // index: Event::Id()
};

// Calls a handler for every event of one class, until it unsubscribes or is destroyed.
template <class T>
class EventObserver
{
public:
    static int EventId() { return Event::GetTypeId<T>(); }
    EventObserver() = default;
    EventObserver(const EventObserver&) = delete;
    EventObserver& operator=(const EventObserver&) = delete;
    ~EventObserver() { Unsubscribe(); }

    void Subscribe(WeakDelegate<T&> handler) // replaces the previous handler; the new one is called last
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
