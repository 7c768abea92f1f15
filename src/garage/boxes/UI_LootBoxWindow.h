#pragma once
// An older screen on which a won box opens: held for a moment it bursts, and all its cards lie side by side. No way of
// the game leads here.
#include "engine/core/Component.h"
#include "garage/boxes/OtherCameras.h"
#include "profile/LootDropData.h"

class Animator;
class Bar;
class Text;
class UI_LootCard;

class LootBoxOpen : public Component // the box
{
public:
    void Restart();

private:
    void OnFrame() override;
    std::vector<Ref<Animator>> anims;
    float openTime = 1.2f;    // seconds for which it has to be held
    float animationTime = 2;  // seconds that it takes to open then
    Ref<Bar> filler;          // how far it is
    Ref<Object> sawTransform; // turns faster the nearer it is
    float _animVal = 0;       // seconds
};

class UI_LootBoxWindow : public Component
{
public:
    static void PreloadLootboxReciver();
    static bool isLoaded() { return bool(_instance); }
    static bool isOnShowBox();
    static void ShowLootboxReciver(int lootBoxIndex); // among those that wait
    static void OnBoxOpenAnimationFinished(float delay);
    void ClaimClick() { CloseThis(false); }
    void CloseThis(bool isCheckAfter);

private:
    void OnCreated() override { _instance = this; }
    void ShowClaim(bool shown);
    Routine ShowCards(float delay);
    Ref<Object> myRoot, helperText, claimBtnsGroup;
    Ref<Text> headerText;
    Ref<LootBoxOpen> cameraController;
    std::vector<Ref<UI_LootCard>> lootCards; // more than that are granted unseen
    std::vector<LootCard> generatedLoot;
    OtherCameras cams;
    int currentLootBox = -1;
    static inline Ref<UI_LootBoxWindow> _instance;
};
