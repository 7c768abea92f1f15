#pragma once
#include <deque>
#include <utility>

// A small map that keeps the order of insertion. Lookups search all entries, so use it for a few dozen at most.
// References to values stay valid when more are added.
template <class Key, class Value>
class Dictionary
{
public:
    using Entry = std::pair<Key, Value>;

    template <class Like = Key> // finds strings by string_view, too
    const Value* Find(const Like& key) const
    {
        for (const Entry& entry : entries)
            if (entry.first == key)
                return &entry.second;
        return nullptr;
    }
    template <class Like = Key>
    Value* Find(const Like& key)
    {
        return const_cast<Value*>(std::as_const(*this).Find(key));
    }
    template <class Like = Key>
    Value Get(const Like& key, Value otherwise = {}) const
    {
        const Value* found = Find(key);
        return found ? *found : otherwise;
    }
    template <class Like = Key>
    Value& operator[](const Like& key)
    {
        Value* found = Find(key);
        return found ? *found : entries.emplace_back(Key(key), Value()).second;
    }

    bool empty() const { return entries.empty(); }
    std::size_t size() const { return entries.size(); }
    void clear() { entries.clear(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::deque<Entry> entries;
};
