#pragma once
// The screen on which a box opens: it rattles and bursts, its cards come out one by one, and then all are shown side by
// side. Everything won is in the profile before the first card appears.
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
    static void PreloadLootboxReciver(); // does nothing if the scene is loaded
    static void UnloadScene();
    static bool isLoaded() { return bool(_instance); }
    static bool isOnShowBox();
    static bool IsDue(); // a box is shown, or waits for the screen to be loaded and free

    using Box = std::shared_ptr<const LootBoxUnopened>;
    using Cards = std::vector<LootCard>;
    // A box from the player's slots stays in its slot until it has burst. Any other box is granted and saved
    // immediately, together with its payment. The screen opens as soon as it is loaded and free.
    // customList: the contents, if they aren't random.
    static void ShowLootboxReciver(Box box, std::optional<Cards> customList = {});
    static LootCard CardOf(const ShopItemObj& item, int parts);
    static LootCard Coins(int count);

    // --- tutorials
    static inline int tutorialIndex = -1; // the next box contains LessonCards(tutorialIndex); -1: random cards
    static Cards LessonCards(int lesson = tutorialIndex); // empty if `lesson` is -1
    static inline std::function<void()> onClose;          // replaces the return to the garage; set by driving lessons

    void ShowNextCard(); // called on any tap; a box that still rattles bursts immediately
    void HideLootBoxReciver(bool isCheckAfter);
    void HideSilent();

private:
    struct Opening
    {
        Box box;
        Cards cards;
        bool isGranted = false;
        Ref<PlayerScript> player; // owner; if this profile is replaced, the box isn't shown
    };
    void OnStarted() override;
    Routine ShowWaiting();
    void Open();
    Routine Burst(); // lets the box rattle and burst, and shows its first card
    void Grant();
    Routine ShowCard(const int index);
    void ShowSummary();
    void Shine(const Color& colour, float strength); // sets the colour and opacity of the rays
    void Close();
    void OnHideNow();
    void UpdateCardsCountText(); // counts the cards after the current one
    void ShowParticles(bool isOn);

    Ref<Object> root, nextCardBtn, tapToContinue, countPlate;
    Ref<UI_LootCard> card;
    Ref<AnimationPlayer> cardAnumator;
    Ref<Text> cardsInBoxCountText;
    Ref<UI_SmallCardsPanel> smallCardsPanel;
    Ref<Particles> cardParticles;
    Ref<Model> rays;   // behind box and card
    Ref<Object> light; // shines out of the open box
    Ref<AudioSource> sound;
    Ref<AnimationPlayer> curtain;            // covers everything while the screen changes
    std::vector<Ref<Animator>> boxAnimators; // indexed by box type
    Ref<Animator> boxAnimator;               // the box that opens

    Opening now;
    int currentCard = -1;
    bool isHurried = false, isClosing = false, isCheckWanted = false;
    RoutineHandle opening, showCardAnim, showWaiting;
    OtherCameras cams;

    static inline std::deque<Opening> waiting;
    static inline Ref<UI_LootBoxWindowSoloCard> _instance;
};

// Moves the camera back on narrow screens.
class LootBoxCameraScaler : public Component
{
    void OnStarted() override { OnFrame(); }
    void OnFrame() override;
    Curve scaleCurve = Curve::Linear(1.3333f, -8, 1.7777778f, -6.2f); // camera z over the screen's width / height
};

// Paints the body and lid of a box in the colours of its type.
class LootBoxLook : public Component
{
    void OnCreated() override;
    std::string box; // model name, for example "box_round"
    Ref<Object> top; // the part whose shape depends on the type
};
