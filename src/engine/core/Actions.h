#pragma once
// Operations that data binds to the events of a button, slider or other widget: tap=Lobby:Play,
// tap=[Shop:OpenShop(3) Panel:Hide], or changed=Settings:SetVolume(*) to pass the widget's own value. Every object also
// supports SetActive(true).
#include "engine/core/Describe.h"

struct BoundAction
{
    Ref<Object> object;
    Ref<Component> component;
    const Operation* operation = nullptr; // null: calls SetActive on the object itself
    Argument argument;
    bool ownValue = false; // written as (*): passes the widget's own value
};

class Actions
{
public:
    std::vector<BoundAction> list;
    void Run(const Argument& own = {}) const; // in list order; skips destroyed targets
    bool IsEmpty() const { return list.empty(); }
};

// Returns false if the component has no such operation.
bool CallByName(Component& on, std::string_view operation, const Argument& value = {});
