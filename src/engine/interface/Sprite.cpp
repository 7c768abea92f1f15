#include "engine/interface/Sprite.h"
#include "engine/core/Files.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Picture.h"
#include <filesystem>

namespace
{
struct Entry
{
    Sprite sprite;
    GlTexture own; // of a file
    bool missing = false;
};

std::map<std::string, Entry, std::less<>>& All()
{
    static std::map<std::string, Entry, std::less<>> all;
    return all;
}

std::string FileOf(std::string_view name)
{
    return DataPath(Join("pictures/", name, ".png"));
}

Entry& EntryOf(std::string_view name)
{
    const auto found = All().find(name);
    return found != All().end() ? found->second : All()[std::string(name)];
}

void Read(Entry& entry, std::string_view name)
{
    Picture picture = std::filesystem::exists(FileOf(name)) ? Picture::Load(FileOf(name)) : Picture();
    if (!picture)
    {
        LogError("no picture ", FileOf(name));
        entry.missing = true;
        picture = Picture(8, 8); // chequered, so that it is seen
        for (size_t i = 0; i < picture.texels.size(); i += 4)
        {
            const uint8_t texel[] = {uint8_t((i / 4 + i / 32) % 2 ? 255 : 40), 40, 200, 255};
            std::copy_n(texel, 4, &picture.texels[i]);
        }
    }
    entry.own =
        GlTexture({.width = picture.width, .height = picture.height, .smooth = !entry.missing, .smallerCopies = true},
                  picture.texels.data());
    entry.own.MakeSmallerCopies();
    entry.sprite = {&entry.own, {0, 1, 1, -1}, {float(picture.width), float(picture.height)}};
}
}

bool Sprites::Exists(std::string_view name)
{
    const auto found = All().find(name);
    return (found != All().end() && found->second.sprite.texture && !found->second.missing) ||
           std::filesystem::exists(FileOf(name));
}

const Sprite& Sprites::Find(std::string_view name)
{
    Entry& entry = EntryOf(name);
    if (!entry.sprite.texture)
        Read(entry, name);
    return entry.sprite;
}

void Sprites::Set(std::string_view name, const Sprite& sprite)
{
    Entry& entry = EntryOf(name);
    entry.own = {};
    entry.missing = false;
    entry.sprite = sprite;
}

void Sprites::Unload()
{
    for (auto& [name, entry] : All())
        if (entry.own)
        {
            entry.own = {};
            entry.sprite = {};
            entry.missing = false;
        }
}
