#pragma once
// Lists that a scene hands to whoever looks something up by its name.
#include "engine/core/Component.h"
#include <map>
#include <string>

class TemplatesHolder : public Component
{
public:
    std::vector<Ref<Object>> templates;
    const Object* GetTemplate(std::string_view name) const; // none when it holds none of that name
};

class SomeItemsHolder : public Component // pictures, texts, sounds: what is known by name
{
public:
    std::vector<std::string> items;
    std::string GetItemByName(std::string_view n) const; // as it is written there; the case of letters doesn't matter
};

// A picture of a folder below data/pictures that is looked for on first use.
class ResourceLinkSprite
{
public:
    std::string path, spriteName;
    const std::string& Get(); // for an image; empty when there is none
    void LoadResource();
    void Clear() { _loadedItem.clear(), wasLoaded = false; }
    static void ClearCachedLiv() { saveLib.clear(); }

private:
    std::string _loadedItem;
    bool wasLoaded = false;                                                // or looked for in vain
    static inline std::map<std::string, std::vector<std::string>> saveLib; // the pictures of each folder
};
