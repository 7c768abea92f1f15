#pragma once
#include <algorithm>
#include <utility>

namespace Vek
{
namespace ListExtensions
{
template <class List>
void FastRemoveAtIndex(List& list, std::size_t index) // in constant time, but changes the order
{
    if (index + 1 != list.size())
        list[index] = std::move(list.back());
    list.pop_back();
}
template <class List, class Item>
bool FastRemove(List& list, const Item& item) // removes the first match
{
    const auto found = std::find(list.begin(), list.end(), item);
    if (found == list.end())
        return false;
    FastRemoveAtIndex(list, std::size_t(found - list.begin()));
    return true;
}
template <class List, class Item>
void Push(List& list, Item&& item)
{
    list.push_back(std::forward<Item>(item));
}
template <class List>
typename List::value_type Pop(List& list) // the last item, or an empty value if there is none
{
    typename List::value_type last{};
    if (!list.empty())
    {
        last = std::move(list.back());
        list.pop_back();
    }
    return last;
}
template <class List>
void Resize(List& list, std::size_t size, const typename List::value_type& fill)
{
    list.resize(size, fill);
}
}

namespace DictionaryExtension
{
template <class Map>
void Merge(Map& target, const Map& source) // values from source replace those with equal keys
{
    for (const auto& [key, value] : source)
        target.insert_or_assign(key, value);
}
}
}
