#pragma once
#include <vector>

namespace Vek
{
// Ring of objects that are created once and used in turn.
template <class T>
class CyclicContainer
{
public:
    explicit CyclicContainer(int size) : _items(std::size_t(size)) {}
    T& Next()
    {
        _currentIndex = (_currentIndex + 1) % Size();
        return Current();
    }
    T& Current() { return (*this)[0]; }
    T& Previous() { return (*this)[1]; }
    T& operator[](int back) // number of steps back, less than the size
    {
        const int index = _currentIndex - back;
        return _items[std::size_t(index < 0 ? index + Size() : index)];
    }
    template <class Action>
    void ApplyForeach(Action action) // from the current one backwards
    {
        for (int back = 0; back < Size(); ++back)
            action((*this)[back]);
    }

private:
    int Size() const { return int(_items.size()); }
    std::vector<T> _items;
    int _currentIndex = 0;
};
}
