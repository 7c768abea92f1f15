#include "ui/ModalWindows.h"
#include "../Person.h"
#include "../profile/Player.h"
#include "app/LocalPlatform.h"
#include "engine/app/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Widgets.h"
#include "flow/AdsController.h"
#include "flow/UI_AdVideoUniversal.h"

struct ModalWindowsTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
    }
    void TearDown() override
    {
        LocalPlatform::behaviour = {};
        WithPlayer::TearDown();
    }
    std::function<void()> Says(const char* word)
    {
        return [this, word] { said += word; };
    }
    Person person;
    std::string said;
};

TEST_F(ModalWindowsTest, EachAnswerRunsItsOwnActionAndClosesTheWindow)
{
    ModalWindows::Confirm("Really?", "", Says("yes "), Says("no "));
    person.Tap("Confirm/Panel/Answers/No");
    EXPECT_FALSE(ModalWindows::IsOpen());
    ModalWindows::Confirm("Really?", "", Says("yes "), [this] { ModalWindows::Message("Then not", "", Says("ok ")); });
    person.Wait(0.3f);
    person.Press(Key::Escape);
    EXPECT_EQ(person.Read("Message/Panel/Title"), "Then not") << "an answer may open the next question";
    person.Wait(0.3f);
    person.Press(Input::PadButton(0));
    EXPECT_FALSE(ModalWindows::IsOpen());
    EXPECT_EQ(said, "no ok ");
}

TEST_F(ModalWindowsTest, HiddenQuestionsCannotBeAnswered)
{
    ModalWindows::Message("Box is full", "", Says("ok "));
    ModalWindows::Confirm("Buy for 50 crystals?", "", Says("bought "), Says("kept "));
    EXPECT_FALSE(person.Sees("ModalWindows/Message"));
    ModalWindows::Message("A star", "");
    ModalWindows::Confirm("Sell it?", "", Says("sold "));
    person.Tap("Confirm/Panel/Answers/No");
    EXPECT_EQ(person.Read("Message/Panel/Title"), "A star");
    person.Tap("Message/Panel/Answers/Yes");
    EXPECT_EQ(said, "");
    EXPECT_EQ(person.Read("Confirm/Panel/Title"), "Buy for 50 crystals?")
        << "the first question still waits for its answer";
    person.Tap("Confirm/Panel/Answers/No");
    person.Tap("Message/Panel/Answers/Yes");
    EXPECT_EQ(said, "kept ok ");
    EXPECT_FALSE(ModalWindows::IsOpen());
}

TEST_F(ModalWindowsTest, ArrowKeysSelectTheAnswerInTheirDirection)
{
    for (const auto& [arrow, answer] : {std::pair{Key::Left, "no "}, {Key::Right, "yes "}, {Key::Up, "yes "}})
    {
        said.clear();
        ModalWindows::Confirm("Really?", "", Says("yes "), Says("no "));
        person.Wait(0.5f);
        person.Press(arrow);
        person.Press(Key::Enter);
        EXPECT_EQ(said, answer);
    }
}

TEST_F(ModalWindowsTest, EnterKeyDeclinesWarnings)
{
    ModalWindows::Warn("All is lost", "", Says("yes "));
    person.Wait(1);
    person.Press(Key::Enter);
    EXPECT_FALSE(ModalWindows::IsOpen());
    EXPECT_EQ(said, "");
    ModalWindows::Warn("All is lost", "", Says("yes "));
    person.Wait(1);
    EXPECT_TRUE(person.Sees("No/ChosenByKeys")) << "Enter would press this button";
    person.Press(Key::D); // works like the right arrow
    person.Press(Key::Enter);
    EXPECT_EQ(said, "yes ") << "selected deliberately";
    ModalWindows::Confirm("Really?", "", Says("yes "));
    person.Wait(1);
    person.Press(Key::Enter);
    EXPECT_EQ(said, "yes yes ");
}

TEST_F(ModalWindowsTest, HeldSticksDoNotSelectAnAnswer)
{
    ModalWindows::Message("Pause", "", [this] { ModalWindows::Warn("All is lost", "", Says("yes ")); });
    Input::SetAxis(Axis::Horizontal, 1); // still held from steering
    person.Wait(1);
    person.Press(Input::PadButton(0));
    person.Wait(1);
    person.Press(Input::PadButton(0));
    EXPECT_EQ(said, "");

    ModalWindows::Warn("All is lost", "", Says("yes "));
    for (const float way : {0.f, 1.f})
    {
        person.Wait(1);
        Input::SetAxis(Axis::Horizontal, way);
    }
    person.Wait(0.1f);
    person.Press(Input::PadButton(0));
    EXPECT_EQ(said, "yes ");
}

TEST_F(ModalWindowsTest, RepeatedKeyPressesAnswerOnlyOneQuestion)
{
    ModalWindows::Confirm("Really?", "", [this] { ModalWindows::Confirm("Really really?", "", Says("yes ")); });
    person.Wait(0.5f);
    for (const char* answer : {"", "", "yes "})
    {
        person.Press(Key::Enter);
        person.Wait(0.25f);
        EXPECT_EQ(said, answer);
    }
}

TEST_F(ModalWindowsTest, DoubleClickClosesOnlyOneMessage)
{
    ModalWindows::Message("First", "");
    ModalWindows::Message("Second", "");
    person.DoubleTap("Message/Panel/Answers/Yes");
    EXPECT_EQ(person.Read("Message/Panel/Title"), "First");
}

TEST_F(ModalWindowsTest, NamesCanBeTypedRightAway)
{
    Player().SetNewName("Rookie");
    ModalWindows::Rename();
    person.Tap("Rename/Panel/Space/Name"); // out of habit, or to open a screen keyboard
    person.Wait(0.3f);
    Input::Type("No");
    person.Wait(0.1f);
    Input::Type("va");
    person.Wait(0.1f);
    person.Press(Key::Enter);
    EXPECT_EQ(Player().data.name, "Nova");

    ModalWindows::Rename();
    person.Wait(0.3f);
    person.Press(Key::Enter);
    EXPECT_EQ(Player().data.name, "Nova") << "the name is unchanged";

    ModalWindows::Rename();
    person.Wait(0.3f);
    person.Press(Key::Backspace);
    Input::Type("i");
    person.Wait(0.1f);
    person.Press(Key::Enter);
    EXPECT_EQ(Player().data.name, "Novi") << "only the last letter is replaced";

    ModalWindows::Rename();
    person.Wait(0.3f);
    person.Hold(Key::Backspace, 1);
    Input::Type("Nova");
    person.Wait(0.1f);
    person.Press(Key::Enter);
    EXPECT_EQ(Player().data.name, "Nova") << "the key repeats while it is held";

    ModalWindows::Rename();
    person.Wait(0.3f);
    person.Press(Key::D);
    EXPECT_FALSE(person.Sees("ChosenByKeys")) << "the key types a letter instead of moving the focus";
}

TEST_F(ModalWindowsTest, RepeatedKeyPressesDoNotSkipTheNameInput)
{
    for (const Key key : {Key::Enter, Input::PadButton(0)})
    {
        Player().SetNewName("Rookie");
        ModalWindows::Rename("Who drives?");
        for (int presses = 0; presses < 3; ++presses)
        {
            person.Wait(0.2f);
            person.Press(key);
            EXPECT_TRUE(ModalWindows::IsOpen());
        }
        person.Wait(0.5f);
        Input::Type("Nova");
        person.Wait(0.1f);
        person.Press(key);
        EXPECT_FALSE(ModalWindows::IsOpen());
        EXPECT_EQ(Player().data.name, "Nova");
    }
}

TEST_F(ModalWindowsTest, NamesAreNeverEmpty)
{
    ModalWindows::Rename();
    person.Tap("Rename/Panel/Space/Name");
    for (int letters = 0; letters < 20; ++letters)
        person.Press(Key::Backspace);
    Input::Type(" ");
    person.Wait(0.1f);
    const std::string before = Player().data.name;
    person.Tap("Rename/Panel/Answers/Yes");
    EXPECT_EQ(Player().data.name, before);
    Input::Type(" Nova");
    person.Wait(0.1f);
    person.Tap("Rename/Panel/Answers/Yes");
    EXPECT_EQ(Player().data.name, "Nova");
}

TEST_F(ModalWindowsTest, NewPlayersWithoutANameAreCalledPlayer)
{
    ModalWindows::EnterName();
    person.Tap("Rename/Panel/Space/Name");
    for (int letters = 0; letters < 20; ++letters)
        person.Press(Key::Backspace);
    person.Tap("Rename/Panel/Answers/Yes");
    EXPECT_EQ(Player().data.name, "Player");
    EXPECT_FALSE(ModalWindows::IsOpen());
}

TEST_F(ModalWindowsTest, NamesCanBeEnteredWithAGamepad)
{
    enum Button
    {
        A = 0,
        Up = 11,
        Down = 12,
        Left = 15,
        Right = 16
    };
    const auto press = [&](std::initializer_list<int> buttons)
    {
        for (const int button : buttons)
            person.Press(Input::PadButton(button));
    };
    const auto name = [&] { return World::FindOne<TextInput>()->GetText(); };
    Player().data.name = "Rookie";
    ModalWindows::Rename();
    person.Wait(1);
    press({Up});
    EXPECT_EQ(name(), "Rookif") << "the old name can be edited";
    for (const float push : {0.62f, 0.58f, 0.63f, 0.57f, 0.f})
    {
        Input::SetAxis(Axis::Vertical, push);
        person.Wait(0.02f);
    }
    EXPECT_EQ(name(), "Rookig") << "a trembling stick changes only one letter";
    press({Left, Left, Left, Left, Left, Left, A});
    EXPECT_TRUE(ModalWindows::IsOpen()) << "the name is empty, but can still be entered";
    press({Up, Up, Right, Up, Right, Down, Right, Down, Right});
    press({A});
    EXPECT_EQ(Player().data.name, "Bb 9a");
    EXPECT_FALSE(ModalWindows::IsOpen());
}

// --- rewarded videos
TEST_F(ModalWindowsTest, OnlyCompletedVideosAreRewardedAndCounted)
{
    AdManager& counters = Player().data.adManager();
    Object& canvas = NewObject("Window");
    canvas.Add<Canvas>();
    UI_AdVideoUniversal& button =
        UI_AdVideoUniversal::InstallAdButton(canvas, Says("reward "), "Double it", nullptr, AdManager::kDoubleReward);
    const auto isOffered = [&] { return button.Owner().IsActive(); };
    button.RunAdChecker();
    person.Tap("Window/UniversalAdButton");
    person.Tap("Video/Screen/Close");
    EXPECT_EQ(said, "");
    EXPECT_TRUE(isOffered()) << "a cancelled video can be watched again";

    person.Tap("Window/UniversalAdButton");
    person.WaitFor("Video/Screen");
    person.Press(Key::Enter); // an extra key press
    person.Wait(4);
    EXPECT_EQ(said, "reward ");
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(counters.GetShowedTodayCount(AdManager::kDoubleReward), 1);

    button.RunAdChecker();
    LocalPlatform::behaviour.fails = true;
    person.Tap("Window/UniversalAdButton");
    person.Tap("Message/Panel/Answers/Yes");
    EXPECT_EQ(said, "reward ");

    counters.AddShowAd(AdManager::kDoubleReward);
    button.RunAdChecker();
    EXPECT_FALSE(isOffered()) << "only twice a day";
}

TEST_F(ModalWindowsTest, ReplacedVideoRequestsAreRejected)
{
    AdsController::ShowRewardedVideo(Says("one "), Says("not one "), "any");
    AdsController::ShowRewardedVideo(Says("two "), Says("not two "), "any");
    person.Wait(4);
    EXPECT_EQ(said, "not one two ");
}
