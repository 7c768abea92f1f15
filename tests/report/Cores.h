#pragma once
// There is one world in a process, so each core has its own. Whoever is done takes the next number.
#include <cstddef>
#include <functional>
#include <new>
#include <sys/mman.h>

template <class T>
T* NewShared(std::size_t count) // all cores write into the same, which begins as zeros
{
    void* room = mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (room == MAP_FAILED)
        throw std::bad_alloc();
    return static_cast<T*>(room);
}

// Calls it for 0 up to count. Everything but shared memory is forgotten.
void OnAllCores(int count, const std::function<void(int)>& play);
