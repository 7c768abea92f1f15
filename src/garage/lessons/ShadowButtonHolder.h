#pragma once
#include "engine/core/Component.h"
#include <map>
#include <optional>

// Beside what a lesson may ask to press: lends copies of its object by a key. The first one with a key keeps it.
class ShadowButtonHolder : public Component
{
public:
    void SetNewKey(const std::string& newKey);
    static Object* GetOriginal(const std::string& key);                 // none: there is no such key
    static Object* GetItem(const std::string& key, Object& willParent); // a copy that lies exactly over it
    static Object& CopyOver(const Object& original, Object& parent);

private:
    void OnCreated() override { Register(); }
    void Register();
    std::string shadowBtnKey;
    static inline std::optional<std::map<std::string, Ref<ShadowButtonHolder>>> lib; // whoever is gone is none
};
