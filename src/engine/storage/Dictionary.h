#pragma once
#include <deque>
#include <utility>

// A small table that keeps the order in which its keys came and is searched from the start: for some dozens of entries.
// Values keep their place while it grows.
template <class Key, class Value>
class Dictionary
{
public:
    using Entry = std::pair<Key, Value>;

    const Value* Find(const Key& key) const
    {
        for (const Entry& entry : entries)
            if (entry.first == key)
                return &entry.second;
        return nullptr;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    Value Get(const Key& key, Value otherwise = {}) const
    {
        const Value* found = Find(key);
        return found ? *found : otherwise;
    }
    Value& operator[](const Key& key) // made when missing
    {
        Value* found = Find(key);
        return found ? *found : entries.emplace_back(key, Value()).second;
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
