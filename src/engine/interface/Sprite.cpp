#include "engine/interface/Sprite.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/Portraits.h"
#include <chrono>
#include <filesystem>
#include <future>

namespace
{
struct Entry
{
    Sprite sprite;
    GlTexture own; // texture of a file
    bool missing = false, isScreen = false;
};

constexpr std::string_view ofModel = "models/";

std::map<std::string, Entry, std::less<>>& All()
{
    static std::map<std::string, Entry, std::less<>> all;
    return all;
}

std::map<std::string, std::future<Picture>, std::less<>>& Expected()
{
    static std::map<std::string, std::future<Picture>, std::less<>> all;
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

Picture ReadFile(const std::string& path)
{
    Picture picture = std::filesystem::exists(path) ? Picture::Load(path) : Picture();
    for (size_t i = 0; i < picture.texels.size(); i += 4) // premultiplies alpha, or edges get a rim when scaled
        if (const uint8_t alpha = picture.texels[i + 3]; alpha < 255)
            for (size_t part = 0; part < 3; part++)
                picture.texels[i + part] = uint8_t(picture.texels[i + part] * alpha / 255);
    return picture;
}

void Read(Entry& entry, std::string_view name)
{
    if (name.starts_with(ofModel))
        if (const Portrait* portrait = Drawing::FindPortrait(name.substr(ofModel.size())))
        {
            entry.sprite = {portrait->texture, portrait->part, portrait->size};
            return;
        }
    if (!World::waitsForLoads) // in real time, a worker thread loads it
    {
        Sprites::Expect(name);
        if (Expected().find(name)->second.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return;
    }
    const auto expected = Expected().extract(std::string(name));
    Picture picture = expected ? expected.mapped().get() : ReadFile(FileOf(name));
    if (!picture)
    {
        LogError("no image ", FileOf(name));
        entry.missing = true;
        picture = Picture(8, 8);
        for (size_t i = 0; i < picture.texels.size(); i += 4)
        {
            const uint8_t texel[] = {uint8_t((i / 4 + i / 32) % 2 ? 255 : 40), 40, 200, 255};
            std::copy_n(texel, 4, &picture.texels[i]);
        }
    }
    const bool shrinks = picture.width <= 1024; // larger images are as wide as the screen, and mipmaps would take long
    entry.own =
        GlTexture({.width = picture.width, .height = picture.height, .smooth = !entry.missing, .mipmaps = shrinks},
                  picture.texels.data());
    if (shrinks)
        entry.own.MakeMipmaps();
    entry.sprite = {&entry.own, {0, 1, 1, -1}, {float(picture.width), float(picture.height)}};
}
}

// In real time, each frame uploads one image, and more if there is time, so that a window with many images opens
// without a stutter.
static bool HasTimeToRead()
{
    constexpr double enough = 0.006; // seconds
    static std::uint64_t frame;
    static std::chrono::steady_clock::time_point begin;
    if (World::waitsForLoads)
        return true;
    if (std::exchange(frame, Clock::Frame()) != Clock::Frame())
        begin = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() < enough;
}

bool Sprites::Exists(std::string_view name)
{
    const auto found = All().find(name);
    return (found != All().end() && found->second.sprite.texture && !found->second.missing) ||
           (name.starts_with(ofModel) && Portraits::CanTake(name.substr(ofModel.size()))) ||
           std::filesystem::exists(FileOf(name));
}

const Sprite& Sprites::Find(std::string_view name)
{
    Entry& entry = EntryOf(name);
    if (!entry.sprite.texture && HasTimeToRead())
        Read(entry, name);
    return entry.sprite;
}

std::string Sprites::Large(std::string_view name)
{
    return name.starts_with(ofModel) ? Join(ofModel, "large/", name.substr(ofModel.size())) : std::string(name);
}

void Sprites::Expect(std::string_view name)
{
    const auto found = All().find(name);
    if ((found == All().end() || !found->second.sprite.texture) && !Expected().contains(name))
        Expected().emplace(name, std::async(std::launch::async, ReadFile, FileOf(name)));
}

void Sprites::SetToScreen(std::string_view name)
{
    const GlTexture* const copy = Drawing::CopyScreen();
    if (!copy)
        return;
    Entry& entry = EntryOf(name);
    entry = {};
    entry.sprite = {copy, {0, 0, 1, 1}, {float(copy->Form().width), float(copy->Form().height)}};
    entry.isScreen = true;
}

void Sprites::Unload()
{
    for (auto& [name, entry] : All())
        if (!entry.isScreen)
            entry = {};
}

static void ForgetPortrait(std::string_view model)
{
    if (const auto found = All().find(Join(ofModel, model)); found != All().end())
        found->second = {};
}
[[maybe_unused]] static const bool hears = (Portraits::onDropped = ForgetPortrait);
