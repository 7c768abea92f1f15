#pragma once
// The junk yard: three wrecks hide three cards. A deal costs scraps, its second card a video, its third a crystal.
// Only the developer tools open it.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "spare/DumbController.h"

class AnimationPlayer;
class Body;
class Image;
class Model;
class Particles;
class ScreenBlur;
class Text;
class UI_Card;
struct Material;

class UI_JunkYardItem : public Component // label with a possible reward
{
public:
    void SetItem(const LootCard& card);
    void SetWon();

private:
    Ref<Image> imageIcon;
    Ref<Object> radionOn;
    Ref<Text> countText, nameText;
};

class UI_ScrapWrek : public Component
{
public:
    void CrashCar();
    void Resurect();

private:
    void OnStarted() override { Capture(); }
    void Capture();
    Ref<Model> mesh;
    std::string burntMaterial = "Burnt";
    Ref<Particles> particle;
    Ref<Body> rb;
    Vector3 angularForce{0, 0, 0}, jumpForce{0, 0, 0}; // angular impulse, N m s; velocity, m/s
    std::shared_ptr<Material> basicMaterial;
    Vector3 basicPosition{0, 0, 0};
    Quaternion basicRotation{1, 0, 0, 0};
    bool isCaptured = false;
};

class UI_JunkYardWindow : public Component
{
public:
    static void ShowJunkYard();
    static void PreloadJunkYard() {}
    static bool IsNeedToShow() { return false; } // never opens automatically
    static bool isOnShow();
    static inline Signal<> onShow, onHide;

    void WreckClick(int index);
    void BlockForCheck() { isCanClick = false; } // ignores taps until the next wreck is paid for
    void CancelPay() { BlockForCheck(); }
    void ClaimClick();
    void AdConfirm();
    void CryConfirm();
    void SkipClick();
    void HideJunkYard();

private:
    void OnCreated() override { _instance = this; }
    void OpenNext();
    void SetPossibleToOpenNext();
    Routine ShowWon(const int card);
    Ref<Object> myRoot, otherUI, exitBtn, adBtn, cryBtn, recivedItem;
    std::vector<Ref<UI_JunkYardItem>> labels;
    std::vector<Ref<UI_ScrapWrek>> wrecks;
    Ref<ScreenBlur> blur;
    Ref<AnimationPlayer> cameraAnimator; // plays when a wreck bursts
    Ref<UI_Card> cardUI;
    DumbController deal;
    std::vector<int> cardIndxs; // cards that haven't been won yet
    std::vector<bool> isCrashed;
    bool isCanClick = false;
    int carToHide = -1; // the last wreck tapped, or -1
    static inline Ref<UI_JunkYardWindow> _instance;
};

class UI_ScrapsCounter : public Component // text with the player's scraps and the price of a deal
{
public:
    void Rewrite();

private:
    void OnEnabled() override { Rewrite(); }
};
