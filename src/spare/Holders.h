#pragma once
// Lists of templates, names and images, to search by name. Not used by the game.
#include "engine/core/Component.h"
#include <map>
#include <string>

class TemplatesHolder : public Component
{
public:
    std::vector<Ref<Object>> templates;
    const Object* GetTemplate(std::string_view name) const; // null if there is none
};

// Names of images, texts or sounds.
class SomeItemsHolder : public Component
{
public:
    std::vector<std::string> items;
    std::string GetItemByName(std::string_view n) const; // with its original spelling; ignores case
};

// Image in a folder below data/pictures, which is searched on first use.
class ResourceLinkSprite
{
public:
    std::string path, spriteName;
    const std::string& Get(); // name for an Image, or empty
    void LoadResource();
    void Clear() { _loadedItem.clear(), wasLoaded = false; }
    static void ClearCachedLiv() { saveLib.clear(); }

private:
    std::string _loadedItem;
    bool wasLoaded = false;                                                // also if nothing was found
    static inline std::map<std::string, std::vector<std::string>> saveLib; // images of each folder
};
