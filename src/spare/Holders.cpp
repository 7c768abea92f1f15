#include "spare/Holders.h"

#include "engine/core/DataFolder.h"

const Object* TemplatesHolder::GetTemplate(std::string_view name) const
{
    const auto found = std::ranges::find_if(templates, [name](const auto& one) { return one && one->Name() == name; });
    return found == templates.end() ? nullptr : found->Get();
}

std::string SomeItemsHolder::GetItemByName(std::string_view n) const
{
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    const auto found =
        std::ranges::find_if(items, [&](const std::string& item) { return std::ranges::equal(item, n, isSame); });
    return found == items.end() ? "" : *found;
}

const std::string& ResourceLinkSprite::Get()
{
    if (!std::exchange(wasLoaded, true))
        LoadResource();
    return _loadedItem;
}

void ResourceLinkSprite::LoadResource()
{
    if (path.empty())
        return;
    const std::string folder = "pictures/" + path, ending = ".png";
    const auto [known, isNew] = saveLib.try_emplace(path);
    if (isNew)
        known->second = ListData(folder, ending);
    if (std::ranges::find(known->second, folder + "/" + spriteName + ending) != known->second.end())
        _loadedItem = path + "/" + spriteName;
}

DESCRIBE(TemplatesHolder, Component, templates);
DESCRIBE(SomeItemsHolder, Component, items);
