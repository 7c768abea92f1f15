#pragma once
// What a button, slider, clip or timeline does, bound in data: tap=Lobby:Play, tap=[Shop:OpenShop(3) Panel:Hide],
// moved=Settings:SetVolume(*) with the widget's own value. Every object also understands SetActive(true).
#include "engine/core/Describe.h"

struct BoundAction
{
    Ref<Object> object;
    Ref<Component> component; // none: the object's own SetActive
    const Operation* operation = nullptr;
    Argument argument;
    bool ownValue = false; // (*)
};

class Actions
{
public:
    std::vector<BoundAction> list;
    void Run(const Argument& own = {}) const; // in their order; what is gone is skipped
    bool IsEmpty() const { return list.empty(); }
};

bool CallByName(Component& on, std::string_view operation, const Argument& value = {}); // false when it has none
