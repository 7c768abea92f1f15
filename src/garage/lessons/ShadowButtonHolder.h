#pragma once
#include "engine/core/Component.h"
#include <map>
#include <optional>

// Makes its object available by key, so that tutorials can ask the player to press that button or a copy of it. If
// several objects have the same key, the first one is used.
class ShadowButtonHolder : public Component
{
public:
    void SetNewKey(const std::string& newKey);
    static Object* GetOriginal(const std::string& key);                 // null if there is no such object
    static Object* GetItem(const std::string& key, Object& willParent); // a copy at the same position, or null
    static Object& CopyOver(const Object& original, Object& parent);

private:
    void OnCreated() override { Register(); }
    void Register();
    std::string shadowBtnKey;
    static inline std::optional<std::map<std::string, Ref<ShadowButtonHolder>>> lib; // destroyed holders stay as null
};
