#pragma once
// An event that calls its handlers immediately. Handlers may add and remove handlers and raise signals; a change takes
// effect the next time the signal is raised.
//   RaceCheckpoint::onCarEnter.Add(this, &TutorialController::CarEnterCheckpoint);   removed with its owner, `this`
//   World::onQuit.AddFree([] { SaveLog(); });                                        has no owner, so it always runs
//   onCarEnter(*car, *this);                                                         raises the signal
// A handler may capture its owner's `this`. Capture any other object as a Ref.
#include "engine/core/Ref.h"

#include <cstddef>
#include <cstring>
#include <new>
#include <utility>

class SignalBase
{
public:
    void RemoveAll(const Referable* owner);
    void Clear();
    int Count() const;

protected:
    SignalBase() = default;
    ~SignalBase();
    SignalBase(const SignalBase&) = delete;
    SignalBase& operator=(const SignalBase&) = delete;

    using Call = void (*)(void* code, void** arguments);
    using Free = void (*)(void* code);
    void AddHandler(const Referable* owner, void* code, Call call, Free free, const void* method = nullptr,
                    std::size_t methodSize = 0);
    void RemoveMethod(const Referable* owner, const void* method, std::size_t size);
    void Raise(void** arguments, void (*first)(void*) = nullptr, void* code = nullptr) const;

private:
    struct List;
    List* list = nullptr; // Raise keeps it alive while handlers run
    List& Own();          // the list to change: a copy if handlers are running
};

template <class... Args>
class Signal : public SignalBase
{
public:
    template <class Owner, class Base, class Result, class... Taken>
    void Add(Owner* owner, Result (Base::*method)(Taken...))
    {
        AddCode(
            owner, [owner, method](Args... args) { (owner->*method)(std::forward<Args>(args)...); }, &method,
            sizeof method);
    }
    template <class Owner, class Code>
    void Add(Owner* owner, Code code)
    {
        AddCode(owner, std::move(code));
    }
    template <class Code>
    void AddFree(Code code)
    {
        AddCode(nullptr, std::move(code));
    }
    template <class Owner, class Base, class Result, class... Taken>
    void Remove(Owner* owner, Result (Base::*method)(Taken...))
    {
        RemoveMethod(owner, &method, sizeof method);
    }
    void operator()(Args... args) const
    {
        void* packed[] = {const_cast<void*>(static_cast<const volatile void*>(&args))..., nullptr};
        Raise(packed);
    }
    // Calls `first`, then the handlers as they were before, even if `first` changes them or destroys the signal.
    template <class Code>
    void RaiseAfter(Code first, Args... args) const
    {
        void* packed[] = {const_cast<void*>(static_cast<const volatile void*>(&args))..., nullptr};
        Raise(packed, [](void* code) { (*static_cast<Code*>(code))(); }, &first);
    }

private:
    template <class Code>
    void AddCode(const Referable* owner, Code code, const void* method = nullptr, std::size_t size = 0)
    {
        AddHandler(
            owner, new Code(std::move(code)),
            [](void* code, void** packed) { Unpack<Code>(code, packed, std::index_sequence_for<Args...>()); },
            [](void* code) { delete static_cast<Code*>(code); }, method, size);
    }
    template <class Code, std::size_t... places>
    static void Unpack(void* code, [[maybe_unused]] void** packed, std::index_sequence<places...>)
    {
        (*static_cast<Code*>(code))(static_cast<Args>(*static_cast<std::remove_reference_t<Args>*>(packed[places]))...);
    }
};
