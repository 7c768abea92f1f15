#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class ShopItemObj;
class Text;

// Badge on a menu button: the number of items of the chosen types that are new, or that became ready for an
// upgrade after the player last looked at them.
class AlertForCat : public Component
{
public:
    void VisualUpdate();
    bool IsEnabl(ShopItemTypes type) const;
    int GetCount() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnAlertChange(const ShopItemObj& item);
    bool cars = false, frontG = false, sideG = false, backG = false, fireP = false, dropP = false, buffP = false,
         wheels = false;
    Ref<Text> txt;
    Ref<Object> root;
};
