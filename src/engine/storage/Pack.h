#pragma once
// Binary serialisation for generated files: plain values, strings, and lists of them. One function defines the order
// for both reading and writing:
//   template <class Way> void Pass(Way& way, Mesh& mesh) { way(mesh.name, mesh.vertices); }
// Reading checks every length. After an error, IsWhole returns false, and the remaining strings and lists are empty.
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

template <class T, class Way> // can be copied as bytes and has no Pass function
concept IsPlain = std::is_trivially_copyable_v<T> && !requires(Way& way, T& value) { Pass(way, value); };

class Packer
{
public:
    std::string bytes;

    template <class... Fields>
    void operator()(Fields&... fields)
    {
        (Put(fields), ...);
    }

private:
    template <class T>
    void Put(T& value)
    {
        if constexpr (IsPlain<T, Packer>)
            Add(&value, 1);
        else
            Pass(*this, value);
    }
    void Put(std::string& text) { PutList(text); }
    template <class T>
    void Put(std::vector<T>& list)
    {
        if constexpr (IsPlain<T, Packer>)
            return PutList(list);
        std::uint32_t count = std::uint32_t(list.size());
        Add(&count, 1);
        for (T& item : list)
            Put(item);
    }
    template <class List>
    void PutList(List& list)
    {
        std::uint32_t count = std::uint32_t(list.size());
        Add(&count, 1);
        Add(list.data(), list.size());
    }
    template <class T>
    void Add(const T* items, std::size_t count)
    {
        bytes.append(reinterpret_cast<const char*>(items), count * sizeof(T));
    }
};

class Unpacker
{
public:
    explicit Unpacker(std::string_view bytes) : left(bytes) {}
    bool IsWhole() const { return good && left.empty(); }

    template <class... Fields>
    void operator()(Fields&... fields)
    {
        (Get(fields), ...);
    }

private:
    template <class T>
    void Get(T& value)
    {
        if constexpr (IsPlain<T, Unpacker>)
            Take(&value, 1);
        else
            Pass(*this, value);
    }
    void Get(std::string& text) { GetList(text); }
    template <class T>
    void Get(std::vector<T>& list)
    {
        if constexpr (IsPlain<T, Unpacker>)
            return GetList(list);
        list.resize(Count(1)); // each item takes at least one byte
        for (T& item : list)
            Get(item);
    }
    template <class List>
    void GetList(List& list)
    {
        list.resize(Count(sizeof(typename List::value_type)));
        Take(list.data(), list.size());
    }
    template <class T>
    void Take(T* to, std::size_t count)
    {
        const std::size_t size = count * sizeof(T);
        good = good && size <= left.size();
        if (!good || !size)
            return;
        std::memcpy(static_cast<void*>(to), left.data(), size);
        left.remove_prefix(size);
    }
    std::size_t Count(std::size_t itemSize)
    {
        std::uint32_t count = 0;
        Take(&count, 1);
        good = good && count <= left.size() / itemSize;
        return good ? count : 0;
    }
    std::string_view left;
    bool good = true;
};
