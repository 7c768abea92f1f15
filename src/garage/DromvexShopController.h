#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "profile/PlayerScriptCariera.h"

class GameMissionController;
class ShopItemObj;
class ShopTutorial;
class ShopTutorialStepShadowButtonLaunchGame;

namespace Boxhold
{
// The garage controller: keeps track of the selected car and item, notifies subscribers, and starts the garage each
// time the player enters it.
class DromvexShopController : public Component
{
public:
    static inline Ref<DromvexShopController> instance;

    // --- selection
    static void ObjectSelected(const ShopItemObj* obj);
    static void CarChanged(int indx);
    static void CarCustomizationChanged() { onCarCustomizationChanged(); }
    static void ExitRoot() { onEnterRoot(); } // called when the main screen opens
    static inline Signal<const ShopItemObj*> onSelectObject;
    static inline Signal<int> onCarChanged;
    static inline Signal<> onCarCustomizationChanged, onEnterRoot;
    int selectedCar() const { return selectedCarIndex; }                     // -1 until a car is shown
    const ShopItemObj* selectedObject() const { return lastSelectedObject; } // may be null

    static void GivePendingRewards(); // rewards and gifts; call it once the player can see them
    static void GiveBoxesForStars();  // without a free slot, the box is lost, and a message says so
    static void UpdateNotificationForEveryDay();
    void ReStart() { StartRoutine(StartGarage()); }
    virtual void OpenInitWindow(); // opens the play menu after an online round, but Enter() closes it again

    // --- tutorial races
    static void LoadAliveScene(ShopTutorialStepShadowButtonLaunchGame& race);
    static void LoadAliveScene(const GameMissionController& mission, PlayerScriptCariera::Tutorials tutr);

protected:
    virtual void Enter(); // called once everything is loaded

private:
    void OnCreated() override { instance = this; }
    void OnStarted() override { ReStart(); }
    void OnDestroyed() override;
    Routine StartGarage();
    bool RunNextTutorial(); // returns true if a race is starting, or the player is asked whether to repeat one
    Routine GiveOnEachDay();
    RoutineHandle visit;
    static void CountAbandonedRound();
    int selectedCarIndex = -1;
    const ShopItemObj* lastSelectedObject = nullptr;
    Ref<Object> pluginsObject; // activated once the car is shown; not set in any scene
    Ref<ShopTutorial> tutorialUpDuster, tutorialLootBox, tutorialRecolor, tutorialNewMode;
    Ref<ShopTutorialStepShadowButtonLaunchGame> race_1, race_2, race_3; // between the tutorials
};
}
