#include "engine/core/Signal.h"

#include "engine/core/Log.h"

#include <exception>
#include <memory>
#include <vector>

struct SignalBase::List
{
    struct Handler
    {
        bool owned;
        RefBase owner;
        std::shared_ptr<void> code;
        Call call;
        alignas(std::max_align_t) char method[2 * sizeof(void*)]; // the member function, for Remove
    };
    std::vector<Handler> handlers;
    int readers = 0; // Raise calls that are using it
    bool dropped = false;
};

SignalBase::~SignalBase()
{
    Clear();
}

SignalBase::List& SignalBase::Own()
{
    if (!list)
        list = new List;
    else if (list->readers > 0)
    {
        List* copy = new List{list->handlers, 0, false};
        list->dropped = true; // the last reader frees it
        list = copy;
    }
    std::erase_if(list->handlers, [](const List::Handler& h) { return h.owned && !h.owner.Find(); });
    return *list;
}

void SignalBase::AddHandler(const Referable* owner, void* code, Call call, Free free, const void* method,
                            std::size_t methodSize)
{
    List::Handler handler{owner != nullptr, RefBase(owner), std::shared_ptr<void>(code, free), call, {}};
    if (method)
        std::memcpy(handler.method, method, methodSize);
    Own().handlers.push_back(std::move(handler));
}

void SignalBase::RemoveAll(const Referable* owner)
{
    if (list)
        std::erase_if(Own().handlers, [&](const List::Handler& h) { return h.owned && h.owner == RefBase(owner); });
}

void SignalBase::RemoveMethod(const Referable* owner, const void* method, std::size_t size)
{
    if (list)
        std::erase_if(Own().handlers, [&](const List::Handler& h)
                      { return h.owned && h.owner == RefBase(owner) && !std::memcmp(h.method, method, size); });
}

void SignalBase::Clear()
{
    if (!list)
        return;
    if (list->readers > 0)
        list->dropped = true;
    else
        delete list;
    list = nullptr;
}

int SignalBase::Count() const
{
    int count = 0;
    if (list)
        for (const List::Handler& handler : list->handlers)
            count += !handler.owned || handler.owner.Find();
    return count;
}

void SignalBase::Raise(void** arguments, void (*first)(void*), void* code) const
{
    List* const read = list;
    if (read)
        ++read->readers;
    if (first)
        first(code);
    if (!read)
        return;
    for (const List::Handler& handler : read->handlers)
    {
        if (handler.owned && !handler.owner.Find())
            continue;
        try
        {
            handler.call(handler.code.get(), arguments);
        }
        catch (const std::exception& error)
        {
            LogError("error in a signal handler: ", error.what());
        }
    }
    if (--read->readers == 0 && read->dropped)
        delete read;
}
