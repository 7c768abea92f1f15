#pragma once
// A process can only have one world, so each core runs its own process and takes the next number when it is done.
#include <cstddef>
#include <functional>
#include <new>
#include <sys/mman.h>

template <class T>
T* NewShared(std::size_t count) // memory shared by all processes, initialised with zeros
{
    void* room = mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (room == MAP_FAILED)
        throw std::bad_alloc();
    return static_cast<T*>(room);
}

// Calls the function for 0 to count - 1. Only changes in shared memory are kept.
void OnAllCores(int count, const std::function<void(int)>& play);
