#include "tutorial/ShopTutorial.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/Screens.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "boxes/UI_OpenBoxConfirm.h"
#include "engine/core/Clock.h"
#include "engine/core/FirstCopy.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "tutorial/TutorialHand.h"
#include "tutorial/UI_GameModeTutorDisabler.h"
#include "ui/ModalWindows.h"
#include "ui/UI_ReciveItemWindow.h"

using Tutorials = PlayerScriptCariera::Tutorials;

// ----------------------------------------------------------------------------------------------------- which one is next
bool ShopTutorial::RunNext()
{
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    if (cariera.CheckTutorial(Tutorials::NewModes))
        return false;
    if (onItsWay && Preloader::isVisibleNow()) // the garage was shown twice in a row
        return true;
    ShopTutorial& tutorial = FirstCopy(instance, "ShopTutorial", /*active*/ false);
    for (std::size_t i = 0; i < tutorial.lessons.size(); ++i)
    {
        const ShopLesson& lesson = tutorial.lessons[i];
        if (cariera.CheckTutorial(lesson.id))
            continue;
        if (i == 0)
            BeginAnew();
        if (lesson.laps > 0 && begun == lesson.id && !TakeAnotherTry()) // he has left it, and doesn't want it
        {
            cariera.CompleateTutorial(lesson.id);
            continue;
        }
        if (lesson.laps > 0)
        {
            tutorial.LaunchRace(lesson);
            return true;
        }
        tutorial.Owner().SetActive(true);
        tutorial.StopRoutines();
        tutorial.StartRoutine(tutorial.RunTutorial(int(i)));
        return false;
    }
    return false;
}

// Learned once it has been driven to the end, whatever the place.
void ShopTutorial::LaunchRace(const ShopLesson& race)
{
    const bool isSecond = std::exchange(begun, race.id) == race.id;
    Preloader::nextHint = race.id == Tutorials::Race1   ? "ID_tutor_race_1"
                          : race.id == Tutorials::Race2 ? "ID_tutor_race_2"
                                                        : "ID_tutor_race_3";
    const auto start = [race]
    {
        PreloaderMapSet map(Template<GameMissionController>("Desert_Race_03"));
        map.laps = race.laps;
        Preloader& lobby = Preloader::LobbyForMap(map, false);
        Preloader::onStartGame.Add(
            &lobby,
            [race](GameMissionController& gmc)
            {
                onItsWay = nullptr;
                dynamic_cast<RaceMissionController&>(gmc).SetCustomLaps(race.laps);
                gmc.onEndGame.AddFree([id = race.id] { PlayerScript::playerScript().cariera.CompleateTutorial(id); });
            });
        onItsWay = lobby;
        lobby.ButtonPlay();
    };
    if (!isSecond)
        return start();
    Preloader::HidePreloaderStatic();
    ModalWindows::Message(Texts::Get("ID_tutor_try_again", "tutor"), Texts::Get("ID_tutor_try_again1", "tutor"), start);
}

// ------------------------------------------------------------------------------------------------------------ a lesson
Routine ShopTutorial::RunTutorial(int lesson)
{
    ShowShade(nullptr);
    while (Preloader::isVisibleNow())
        co_yield NextFrame();
    co_yield StartRoutine(Prepare(lessons[std::size_t(lesson)].id));
    current = lesson;
    for (int step = 0; step < int(lessons[std::size_t(lesson)].steps.size()); ++step)
    {
        co_yield StartRoutine(Launch(step));
        if (lessons[std::size_t(lesson)].steps[std::size_t(step)].video)
            co_yield StartRoutine(AskAgain(step));
    }
    FinishTutorial(lessons[std::size_t(lesson)].id);
}

// What the steps need: parts, coins, a box. Nobody has less than before.
Routine ShopTutorial::Prepare(Tutorials id)
{
    PlayerScript& player = PlayerScript::playerScript();
    const auto atLeast = [&player](int gold)
    {
        if (player.GetGold() < gold)
            player.AddGold(gold - player.GetGold(), false);
    };
    switch (id)
    {
    case Tutorials::UpgradeCar:
    {
        constexpr int parts = 2;
        ShopCar& car = Library::instance().shop_Cars.front();
        if (car.GetPartsCount() < parts && car.GetLevel() == 0)
            car.AddCards(parts - car.GetPartsCount());
        atLeast(112);
        ModalWindows::Rename(Texts::Get("ID_tutor_name", "tutor"));
        while (ModalWindows::IsOpen())
            co_yield NextFrame();
        break;
    }
    case Tutorials::Lootbox:
    {
        constexpr int steel = 1;
        Inventory& inventory = player.inventory();
        isGift = !inventory.IsHaveBoxes();
        if (isGift)
            inventory.AddLootBox(steel);
        inventory.GetBox(0)->BeginOpen();
        UI_OpenBoxConfirm::isFreeOpenTrigger = true;
        UI_LootBoxWindowSoloCard::tutorialIndex = 1;
        atLeast(95);
        break;
    }
    case Tutorials::Recolor:
        atLeast(100);
        break;
    default:
        break;
    }
}

Object* ShopTutorial::Find(const std::string& path) const
{
    if (const std::size_t bar = path.find('|'); bar != std::string::npos)
    {
        Object* const first = Find(path.substr(0, bar));
        return first ? first : Find(path.substr(bar + 1));
    }
    const std::size_t colon = path.find(':');
    Object* found = Interface::FindShown(path.substr(0, colon));
    if (!found || colon == std::string::npos)
        return found;
    const int child = std::atoi(path.c_str() + colon + 1);
    return child < found->ChildCount() ? &found->Child(child) : nullptr;
}

bool ShopTutorial::CanBePressed(const Object& button) const
{
    const Rectangle* place = button.Get<Rectangle>();
    const Object* hit = place && place->IsShown() ? Interface::ObjectAt(place->Middle()) : nullptr;
    return hit && hit->IsBelow(button);
}

// Something that opened by itself comes first.
static bool IsCovered()
{
    return ModalWindows::IsOpen() || UI_ReciveItemWindow::IsOpen() || UI_LootBoxWindowSoloCard::isOnShowBox() ||
           Preloader::isVisibleNow();
}

Routine ShopTutorial::Launch(int step)
{
    constexpr float patience = 15, rest = 0.25f; // seconds: until it gives up, and that a button has to lie still
    const ShopTutorialStep now = lessons[std::size_t(current)].steps[std::size_t(step)];
    plateText->SetKeyOf(isGift && now.says == "ID_tutor_box_slot" ? "ID_tutor_box_gift" : now.says, "tutor");
    wasPressed = false;
    Vector2 before{0, 0};
    bool isOpened = false;
    for (float still = 0, missing = 0; !wasPressed && missing < patience; co_yield NextFrame())
    {
        Object* const button = IsCovered() ? nullptr : Find(now.press);
        if (button && button->Get<TabFace>() && !button->Get<Button>()->interactable)
            break; // it is open already
        if (now.skips && !PlayerScript::playerScript().inventory().IsAnyLootBoxInOpening())
            break;
        opening = button; // the shade has its hole there, whether it is seen or not
        const bool isThere = button && CanBePressed(*button);
        covered = button && !isThere ? covered + Clock::UnscaledFrameTime() : 0;
        const Vector2 place = isThere ? button->Get<Rectangle>()->Middle() : Vector2(0);
        still = isThere && Length(std::exchange(before, place) - place) < 1 ? still + Clock::UnscaledFrameTime() : 0;
        missing = button || IsCovered() ? 0 : missing + Clock::UnscaledFrameTime();
        Point(isThere ? button : nullptr);
        isResting = still > rest;
        if (now.opens && target && !std::exchange(isOpened, true))
        {
            Copy(Template("NewModesScraps"));
            UI_GameModeTutorDisabler::Open();
        }
    }
    opening = nullptr;
    Point(nullptr);
    if (isOpened)
        co_yield Seconds(1.2f); // until all covers are gone
}

// A button that still stands there after the video has brought nothing.
Routine ShopTutorial::AskAgain(int step)
{
    do
        co_yield NextFrame();
    while (IsCovered() || Interface::FindShown("Video/Screen"));
    if (Find(lessons[std::size_t(current)].steps[std::size_t(step)].press))
        co_yield StartRoutine(Launch(step));
}

void ShopTutorial::Point(Object* at)
{
    if (target == at)
        return;
    if (target)
        target->Get<Button>()->onTap.RemoveAll(this);
    target = at;
    if (!at)
        return;
    at->Get<Button>()->onTap.Add(this, [this] { wasPressed = true; });
    AudioSystemManager::ClickSound("ui_toast");
}

void ShopTutorial::FinishTutorial(Tutorials id)
{
    LogInfo("End of Tutorial");
    UI_OpenBoxConfirm::isFreeOpenTrigger = false; // his box may have opened by itself
    PluginsManager::SubmitAchivment(Achievements::Tutorial, 100);
    PlayerScript::playerScript().cariera.CompleateTutorial(id);
    Owner().SetActive(false);
    RunNext();
}

// ------------------------------------------------------------------------------------------------------------ its look
void ShopTutorial::OnLateFrame()
{
    if (!Screens::IsGarageShown()) // the player is elsewhere; the lesson begins anew when he comes back
        return Owner().SetActive(false);
    constexpr float fadeIn = 0.2f; // seconds
    shade->alpha = Clamp01(shade->alpha + Clock::UnscaledFrameTime() / fadeIn);
    const Rectangle* const place = target ? target->Get<Rectangle>() : nullptr;
    ShowShade(opening ? opening->Get<Rectangle>() : nullptr);
    const bool isShown = place && isResting; // the hand waits until it lies still
    plate->Owner().SetActive(isShown);
    if (!isShown)
        return hand->Hide();
    if (hand->Target() != target.Get())
        hand->Show(*target, /*isHeld=*/false);
    PutPlate(*place);
    if (Input::WentDown(Key::Enter) || Input::WentDown(Input::PadButton(0))) // everything else is covered
        target->Get<Button>()->Tap();
}

static void Stretch(Rectangle& part, Vector2 from, Vector2 to)
{
    part.SetAnchors({0, 0});
    part.SetOffsets(from, to);
}

// Dark all around the button; without one, nothing is dark, and yet nothing can be pressed.
void ShopTutorial::ShowShade(const Rectangle* hole)
{
    constexpr float gap = 14;
    const Vector2 screen = Canvas::ScreenSize();
    Vector2 low{0, 0}, high{0, 0};
    if (hole)
    {
        const Vector2 middle = Canvas::ToUnits(hole->Middle()),
                      half = hole->Size() * hole->Owner().WorldScale().x / 2.f;
        low = middle - half - Vector2(gap), high = middle + half + Vector2(gap);
    }
    const bool isOpen = IsCovered() || covered > 0.5f; // something else has the screen for itself
    for (const Ref<Rectangle>& part : {above, below, leftSide, rightSide})
        part->Owner().SetActive(!isOpen);
    Stretch(*above, {0, high.y}, screen);
    Stretch(*below, {0, 0}, {screen.x, std::max(low.y, 0.f)});
    Stretch(*leftSide, {0, low.y}, {std::max(low.x, 0.f), high.y});
    Stretch(*rightSide, {high.x, low.y}, {screen.x, high.y});
}

// Beyond the hand, and never off the screen.
void ShopTutorial::PutPlate(const Rectangle& place)
{
    constexpr float handLength = 250, handWidth = 150, edge = 40;
    const Vector2 screen = Canvas::ScreenSize(), size = plate->Size(), way = hand->Direction();
    const Vector2 middle = Canvas::ToUnits(place.Middle()), half = place.Size() / 2.f;
    constexpr float tall = 150;
    Vector2 at = middle + way * (half + Vector2(handLength) + size / 2.f);
    if (half.y > tall && way.y < 0) // there is room on its other side
        at.y = middle.y + half.y + size.y / 2 + edge / 2;
    if (way.y != 0 && way.x == 0)
        at.x = middle.x + size.x / 2 - half.x;
    if (way.y < 0 && at.y < edge + size.y / 2) // no room beyond the hand, so beside it
        at.x = middle.x - handWidth / 2 - size.x / 2;
    at.x = Clamp(at.x, edge + size.x / 2, screen.x - edge - size.x / 2);
    at.y = Clamp(at.y, edge + size.y / 2, screen.y - edge - size.y / 2);
    plate->SetAnchoredPosition({at.x - size.x / 2, at.y}); // it grows to the right
}

DESCRIBE_RECORD(ShopTutorialStep, press, says, opens, video, skips);
DESCRIBE_RECORD(ShopLesson, id, steps, laps);
DESCRIBE(ShopTutorial, Component, lessons, above, below, leftSide, rightSide, shade, plate, plateText, hand);
