#pragma once
// An image in memory, which can be loaded from and saved to a PNG file.
#include <cstdint>
#include <string>
#include <vector>

struct Picture
{
    int width = 0, height = 0;
    std::vector<std::uint8_t> texels; // RGBA, rows from top to bottom

    Picture() = default;
    Picture(int wide, int high) : width(wide), height(high), texels(std::size_t(wide) * std::size_t(high) * 4) {}
    explicit operator bool() const { return width > 0; }
    const std::uint8_t* At(int x, int y) const
    {
        return &texels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
    }

    static Picture Load(const std::string& path);   // empty and logged if it can't be read
    bool Save(const std::string& path) const;       // without alpha; false and logged if it fails
    static Picture OfScreen(int width, int height); // copy of the current render target
};
