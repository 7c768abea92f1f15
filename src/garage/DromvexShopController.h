#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class ShopItemObj;

namespace Boxhold
{
// The garage: knows which car and item are looked at, tells everybody about it, and starts the garage whenever the
// player comes in.
class DromvexShopController : public Component
{
public:
    static inline Ref<DromvexShopController> instance;

    // --- what is looked at
    static void ObjectSelected(const ShopItemObj* obj);
    static void CarChanged(int indx);
    static void CarCustomizationChanged() { onCarCustomizationChanged(); }
    static void ExitRoot() { onEnterRoot(); } // the garage itself is shown again
    static inline Signal<const ShopItemObj*> onSelectObject;
    static inline Signal<int> onCarChanged;
    static inline Signal<> onCarCustomizationChanged, onEnterRoot;
    int selectedCar() const { return selectedCarIndex; }
    const ShopItemObj* selectedObject() const { return lastSelectedObject; }

    static void GiveWhatIsDue(); // goals and presents, once the player can see it
    static void UpdateNotificationForEveryDay();
    void ReStart() { StartRoutine(StartGarage()); }
    virtual void OpenInitWindow(); // after an online round

protected:
    virtual void Enter(); // all that it needs is loaded

private:
    void OnCreated() override { instance = this; }
    void OnStarted() override { ReStart(); }
    void OnDestroyed() override;
    Routine StartGarage();
    Routine WaitForTomorrow();
    RoutineHandle tomorrow;
    static void CountAbandonedRound();
    int selectedCarIndex = -1;
    const ShopItemObj* lastSelectedObject = nullptr;
    Ref<Object> pluginsObject; // shown with the car
};
}
