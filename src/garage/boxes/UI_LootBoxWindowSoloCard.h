#pragma once
// The screen on which a box opens: it rattles and bursts open, its cards come out one by one, and then all are seen
// side by side. What was won is in the profile before the first card shows.
#include "engine/core/Component.h"
#include "garage/boxes/OtherCameras.h"
#include "profile/LootBoxUnopened.h"
#include "profile/LootDropData.h"
#include <deque>
#include <functional>
#include <optional>

class Animator;
class AudioSource;
class AnimationPlayer;
class Model;
class Particles;
class PlayerScript;
class Text;
class UI_LootCard;
class UI_SmallCardsPanel;

class UI_LootBoxWindowSoloCard : public Component
{
public:
    static void PreloadLootboxReciver(); // ahead of use; once, until its scene is gone
    static void UnloadScene();
    static bool isLoaded() { return bool(_instance); }
    static bool isOnShowBox();
    static bool IsDue(); // shown, or about to be: its scene may still be loading

    using Box = std::shared_ptr<const LootBoxUnopened>;
    using Cards = std::vector<LootCard>;
    // A won box stays the player's until it has burst open. Any other one, and any list of cards, is granted and saved
    // right here, together with what was paid for it. Shown as soon as the screen is there and free.
    static void ShowLootboxReciver(Box box, std::optional<Cards> customList = {});
    static LootCard CardOf(const ShopItemObj& item, int parts);
    static LootCard Coins(int count);

    // --- for lessons, before a box is shown
    static inline int tutorialIndex = -1;                 // 0 or 1: the next box holds that lesson's cards
    static Cards LessonCards(int lesson = tutorialIndex); // none without one
    static inline std::function<void()> onClose;          // in place of the way back to the garage

    void ShowNextCard(); // a tap anywhere; while the box still rattles, it bursts open at once
    void HideLootBoxReciver(bool isCheckAfter);
    void HideSilent();

private:
    struct Opening
    {
        Box box;
        Cards cards;
        bool isGranted = false;
        Ref<PlayerScript> player; // whose it is
    };
    void OnStarted() override;
    Routine ShowWaiting();
    void Open();
    Routine Burst(); // the box rattles before it does
    void Grant();
    Routine ShowCard(const int index);
    void ShowSummary();
    void Shine(const Color& colour, float strength); // behind everything
    void Close();
    void OnHideNow();
    void UpdateCardsCountText(int modif);
    void ShowParticles(bool isOn);

    Ref<Object> root, nextCardBtn, tapToContinue, countPlate;
    Ref<UI_LootCard> card;
    Ref<AnimationPlayer> cardAnumator;
    Ref<Text> cardsInBoxCountText;
    Ref<UI_SmallCardsPanel> smallCardsPanel;
    Ref<Particles> cardParticles;
    Ref<Model> rays;   // behind the card, in its colour
    Ref<Object> light; // that falls out of the open box
    Ref<AudioSource> sound;
    Ref<AnimationPlayer> curtain;            // over everything while the screens change
    std::vector<Ref<Animator>> boxAnimators; // a box for each type
    Ref<Animator> boxAnimator;               // the one that opens

    Opening now;
    int currentCard = -1;
    bool isHurried = false, isClosing = false, isCheckWanted = false;
    RoutineHandle opening, showCardAnim, showWaiting;
    OtherCameras cams;

    static inline std::deque<Opening> waiting;
    static inline Ref<UI_LootBoxWindowSoloCard> _instance;
};

// Steps back on narrow screens.
class LootBoxCameraScaler : public Component
{
    void OnStarted() override { OnFrame(); }
    void OnFrame() override;
    Curve scaleCurve = Curve::Linear(1.3333f, -8, 1.7777778f, -6.2f); // distance over width / height of the screen
};

// Dresses body and lid of a box in the colours of its kind.
class LootBoxLook : public Component
{
    void OnCreated() override;
    std::string box; // "box_round"
    Ref<Object> top; // what tells it from the others
};
