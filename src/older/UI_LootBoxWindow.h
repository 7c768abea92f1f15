#pragma once
// An older screen for opening boxes: the player holds the box until it bursts, then all cards appear. Only the
// developer tools open it.
#include "engine/core/Component.h"
#include "garage/boxes/OtherCameras.h"
#include "profile/LootDropData.h"

class Animator;
class Bar;
class Text;
class UI_LootCard;

class LootBoxOpen : public Component // opens the box when the player has held it for openTime
{
public:
    void Restart();

private:
    void OnFrame() override;
    std::vector<Ref<Animator>> anims;
    float openTime = 1.2f;    // seconds to hold
    float animationTime = 2;  // seconds that the opening animation takes
    Ref<Bar> filler;          // progress of holding
    Ref<Object> sawTransform; // spins faster with the progress
    float _animVal = 0;       // progress of holding, up to openTime; falls when released
};

class UI_LootBoxWindow : public Component
{
public:
    static void PreloadLootboxReciver();
    static bool isLoaded() { return bool(_instance); }
    static bool isOnShowBox();
    static void ShowLootboxReciver(int lootBoxIndex); // index into the player's boxes
    static void OnBoxOpenAnimationFinished(float delay);
    void ClaimClick() { CloseThis(false); }
    void CloseThis(bool isCheckAfter);

private:
    void OnCreated() override { _instance = this; }
    Routine ShowCards(float delay);
    Ref<Object> myRoot, helperText, claimBtnsGroup;
    Ref<Text> headerText;
    Ref<LootBoxOpen> cameraController;
    std::vector<Ref<UI_LootCard>> lootCards; // further cards are granted but not shown
    std::vector<LootCard> generatedLoot;
    OtherCameras cams;
    int currentLootBox = -1;
    static inline Ref<UI_LootBoxWindow> _instance;
};
