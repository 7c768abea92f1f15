#pragma once
// Runs simulations in parallel. Each needs a process of its own, because the game's world is global.
#include <cstddef>
#include <functional>
#include <new>
#include <sys/mman.h>

template <class T>
T* NewShared(std::size_t count) // zeroed memory that all processes share, for their results
{
    void* room = mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (room == MAP_FAILED)
        throw std::bad_alloc();
    return static_cast<T*>(room);
}

// Calls the function with 0 to count - 1, in one process per core. Results must be written to shared memory.
void OnAllCores(int count, const std::function<void(int)>& play);
