#pragma once
#include "engine/core/Ref.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

namespace Vek
{
// A callback that doesn't keep its owner alive, and is skipped once the owner no longer exists:
//   task.AddOnFail({this, &AuthTask::OnRequestFailed});
//   task.AddOnFail({this, [this](auto&) { ... }});           the lambda may capture its owner
//   task.AddOnFail([](auto& failed) { ... });                no owner: always called
// Owners must derive from Referable, as components, managers and tasks do.
template <class... Arguments>
class WeakDelegate
{
public:
    WeakDelegate() = default;
    template <class Code>
        requires std::invocable<Code&, Arguments...>
    WeakDelegate(Code code) : _methodInfo(std::make_shared<const Method>(std::move(code))), _isStaticMethod(true)
    {
    }
    template <class Owner, class Code>
        requires std::invocable<Code&, Arguments...>
    WeakDelegate(Owner* owner, Code code)
        : _methodInfo(std::make_shared<const Method>(std::move(code))), _targetRef(static_cast<const Referable*>(owner))
    {
    }
    template <class Owner, class Base, class Result, class... Taken>
    WeakDelegate(Owner* owner, Result (Base::*method)(Taken...))
        : WeakDelegate(owner, [owner, method](Arguments... arguments)
                       { (owner->*method)(std::forward<Arguments>(arguments)...); })
    {
    }

    void Set(WeakDelegate callback) { *this = std::move(callback); }
    void Clear() { *this = {}; }
    bool IsSet() const { return _methodInfo != nullptr; }
    bool Invoke(Arguments... arguments) // returns false if there is no callback, or its owner no longer exists
    {
        if (!_isStaticMethod && !_targetRef.Find())
            Clear();
        if (!IsSet())
            return false;
        const auto call = _methodInfo; // the call may clear or replace this delegate, or destroy its owner
        (*call)(std::forward<Arguments>(arguments)...);
        return true;
    }

private:
    using Method = std::function<void(Arguments...)>;
    std::shared_ptr<const Method> _methodInfo;
    RefBase _targetRef;
    bool _isStaticMethod = false;
};

using InvokeDelegate = std::function<void()>;
// Calls the code in its constructor. Define a static instance for setup that must run once, at program start.
struct InvokeOnceHelper
{
    explicit InvokeOnceHelper(const InvokeDelegate& code) { code(); }
};
}
