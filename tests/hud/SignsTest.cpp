#include "../profile/Player.h"
#include "combat/Damage.h"
#include "engine/core/DataFolder.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/GUIinGame2.h"
#include "hud/KillMenuController.h"
#include "hud/MaterialPanel.h"
#include "hud/UI_Message.h"
#include "ui/ShownName.h"

// The HUD, without a running round.
struct SignsTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        OverrideData("scenes/Signs.txt", "/Hud =GameGUI_edit\n");
        World::Load("Signs");
        Run(0.1f);
        hud = GUIinGame2::instance.Get();
        ASSERT_TRUE(hud);
    }
    void TearDown() override
    {
        OverrideData("scenes/Signs.txt", std::nullopt);
        WithPlayer::TearDown();
    }
    static void Run(float seconds)
    {
        for (float time = 0; time < seconds; time += 0.02f)
            World::RunFrame(0.02f);
    }
    template <class Condition>
    static float Until(Condition condition) // returns the seconds that it took, at most 30
    {
        float time = 0;
        for (; time < 30 && !condition(); time += 0.02f)
            World::RunFrame(0.02f);
        return time;
    }
    Object& Find(std::string_view path) const { return *hud->Owner().Find(path); }
    std::string Toast() const // visible text, or an empty string
    {
        std::string words;
        if (hud->messager->root->IsActive())
            for (const Ref<Text>& text : {hud->messager->text, hud->messager->scoreText, hud->messager->xpText})
                if (text->Owner().IsActive())
                    words += text->GetText() + ' ';
        return words;
    }
    std::vector<std::string> Rows() const // kill feed, oldest entry first
    {
        std::vector<std::string> rows;
        for (const Object* row : hud->KillController->MyTransform->Children())
        {
            const KillMenuItem& item = *row->Get<KillMenuItem>();
            rows.push_back(Join(item.killer->Owner().IsActive() ? item.killer->GetText() : "", ' ', item.weapon->sprite,
                                ' ', item.killed->GetText()));
        }
        return rows;
    }

    GUIinGame2* hud = nullptr;
};

TEST_F(SignsTest, ToastsAreShownOneByOne)
{
    const std::string treasure = Texts::Get("ID_message_Hunt_Collected");
    hud->messager->Message("One", 25);
    hud->messager->Message(treasure, 5);
    hud->messager->Message("Three", -3);
    const std::vector<std::pair<std::string, float>> expected = {
        {"One +25 XP ", 0.5f}, {treasure + " +5 ", 1.5f}, {"Three ", 1.5f}};
    constexpr float moving = 0.45f; // seconds to fade in and out
    for (const auto& [words, reading] : expected)
    {
        Until([&] { return Toast() == words; });
        EXPECT_NEAR(Until([&] { return Toast() != words; }), reading + moving, 0.15f) << words;
    }
    EXPECT_EQ(Toast(), "");

    hud->root->SetActive(false); // the pause window is open
    hud->messager->Message("Nobody sees this", 1);
    hud->root->SetActive(true);
    Run(0.1f);
    EXPECT_EQ(Toast(), "");
}

TEST_F(SignsTest, KnockOutsAreListedInOrder)
{
    KillMenuController& feed = *hud->KillController;
    feed.KillMessage("Ann", "Bob", DamageType::rocket);
    feed.KillMessage("", "<b>Cy", DamageType::mine); // self-inflicted
    feed.KillMessage("Dee", "Eve", DamageType::waterDeath);
    EXPECT_EQ(Rows(), (std::vector<std::string>{"Ann rocket Bob", " skull <b>Cy", "Dee skull Eve"}));
    Run(2);
    feed.KillMessage("", "Gus", DamageType::deepDeath);
    feed.KillMessage("Hal", "Ida", DamageType::emp);
    feed.KillMessage("Jim", "Kay", DamageType::gatling); // waits for a free row
    EXPECT_EQ(Rows().size(), 5u);
    EXPECT_EQ(Rows()[3], " skull Gus");
    EXPECT_NEAR(Until([&] { return Rows().front() != "Ann rocket Bob"; }), 3 - 2 + 0.1f + 1.1f / 1.5f, 0.1f);
    Run(0.05f);
    EXPECT_EQ(Rows().back(), "Jim gatling Kay");
    EXPECT_GT(Until([&] { return Rows().empty(); }), 3.f);

    feed.KillMessage("Ann", "Bob", DamageType::mine);
    hud->root->SetActive(false);
    feed.KillMessage("Nobody", "sees this", DamageType::mine);
    hud->root->SetActive(true); // the existing entry fades out now
    EXPECT_EQ(Rows().size(), 1u);
    EXPECT_LT(Until([&] { return Rows().empty(); }), 1.f);
}

TEST_F(SignsTest, KnockOutsMoveUpGradually)
{
    std::map<const Object*, float> heights;
    for (int frame = 0; frame < 1000; ++frame)
    {
        if (frame % 60 == 0)
            hud->KillController->KillMessage("Ann", "Bob", DamageType::car);
        World::RunFrame(0.02f);
        for (Object* row : hud->KillController->MyTransform->Children())
        {
            const float height = Rectangle::Of(*row).Middle().y - Rectangle::Of(*row->Parent()).Middle().y;
            const bool isLeaving = row->Get<Fade>()->alpha < 0.7f;
            if (const auto before = heights.find(row); before != heights.end() && !isLeaving)
                EXPECT_NEAR(height, before->second, 8) << "frame " << frame;
            heights[row] = height;
        }
        std::erase_if(heights, [](const auto& row) { return !row.first->IsActive(); });
    }
}

// Ten minutes with ten toasts and ten knock-outs per second, far more than in any round.
TEST_F(SignsTest, ManyEventsLeaveNoObjectsBehind)
{
    const int objects = World::ObjectCount();
    for (int i = 0; i < 6000; ++i)
    {
        hud->messager->Message(Join("Toast ", i), i);
        hud->KillController->KillMessage(Join("Killer ", i), "Victim", DamageType(i % 11));
        Run(0.1f);
    }
    EXPECT_LE(Rows().size(), hud->KillController->items.size());
    Run(15); // enough time for all messages that can wait
    EXPECT_EQ(Toast(), "");
    EXPECT_TRUE(Rows().empty());
    EXPECT_EQ(World::ObjectCount(), objects);
}

TEST_F(SignsTest, NoticesStayForThreeSeconds)
{
    hud->FinalLap->SetText("Lap 2");
    hud->showFinalLap();
    hud->showWrongWay();
    Run(2);
    hud->showFinalLap(); // must not extend it
    const Object &announcement = hud->FinalLap->Owner(), &wrongWay = *hud->wrongWayObject;
    EXPECT_TRUE(announcement.IsActive() && wrongWay.IsActive());
    hud->HideWrongWay();
    hud->showWrongWay(); // shown again: the timer of the first call must not hide it
    EXPECT_NEAR(Until([&] { return !announcement.IsActive(); }), 1, 0.1f);
    EXPECT_TRUE(wrongWay.IsActive());
    EXPECT_NEAR(Until([&] { return !wrongWay.IsActive(); }), 2, 0.1f);
}

TEST_F(SignsTest, NoticesMakeWayForToastsOnce)
{
    hud->news->Show(6, "<b>Road Rash</b> cashed in", 0, 32);
    Run(0.5f);
    const Rectangle &notice = Rectangle::Of(hud->news->Owner()), &toast = Rectangle::Of(*hud->messager->root);
    std::vector<float> heights{notice.Middle().y};
    hud->messager->Message("Direct hit", 65);
    for (int frame = 0; frame < 200; ++frame)
    {
        World::RunFrame(0.02f);
        if (notice.Middle().y != heights.back())
            heights.push_back(notice.Middle().y);
        EXPECT_FALSE(toast.IsShown() && toast.Middle().y < notice.Middle().y) << frame;
    }
    EXPECT_EQ(heights.size(), 3) << "down and up again";
    EXPECT_EQ(heights.front(), heights.back());
}

TEST_F(SignsTest, TimedMessagesWaitForAFreePanel)
{
    const auto shown = [&] { return std::ranges::count_if(hud->materialPanels, [](auto& p) { return !p->isFree; }); };
    for (int i = 0; i < 4; ++i)
        hud->SendMessageUI(5, "Hot", i == 0, 32);
    EXPECT_NEAR(Until([&] { return shown() == 3; }), 3, 0.1f);
    const MaterialPanel& countdown = *hud->materialPanels[0];
    EXPECT_EQ(countdown.textUI->GetText(), "0:06");
    EXPECT_TRUE(countdown.messageUI->Owner().IsActive()) << "description of the countdown";
    Run(2);
    EXPECT_EQ(countdown.textUI->GetText(), "0:03");
    Run(4); // the first three have ended, and the fourth has just appeared
    EXPECT_EQ(shown(), 1);
    EXPECT_EQ(countdown.messageUI->GetText(), "Hot");
    Run(6);
    EXPECT_EQ(shown(), 0);
}

TEST_F(SignsTest, GlyphsArePreparedBeforeATextAppears)
{
    int first = 0, last = 0;
    Glyphs::Instance().TakeChangedRows(first, last);
    hud->messager->text->Prepare("Quick Zebra, 0123");
    EXPECT_FALSE(Glyphs::Instance().TakeChangedRows(first, last));
}

TEST(RoundTexts, TimesAreFormatted)
{
    const std::vector<std::tuple<float, bool, const char*>> times = {{65.4375f, true, "1:05:43"},
                                                                     {9.0625f, true, "0:09:06"},
                                                                     {125.9f, false, "2:05"},
                                                                     {59.999f, true, "0:59:99"},
                                                                     {7325, false, "122:05"}};
    for (const auto& [seconds, hundredths, text] : times)
        EXPECT_EQ(GUIinGame2::FloatToTimeString(seconds, hundredths), text);
    EXPECT_EQ(GUIinGame2::FloatToPingString(0.004f), "ping 04");
    EXPECT_EQ(GUIinGame2::FloatToPingString(0.25f), "ping 250");
}

TEST(RoundTexts, PlayerNamesAreCleanedAndShortened)
{
    EXPECT_EQ(ShownName("Bumper Betty"), "Bumper Betty");
    EXPECT_EQ(ShownName("Восемнадцать-буквы"), "Восемнадцать-бук…");
    EXPECT_EQ(ShownName("a\nb\tc"), "a b c");
    EXPECT_EQ(ShownName("  "), "Player");
    EXPECT_EQ(ShownName("                  x"), "Player");
    EXPECT_EQ(ShownName("中文"), "Player") << "the font doesn't contain these letters";
}

TEST_F(SignsTest, DelayedCountdownsEndOnTime)
{
    hud->SendMessageUI(7, "Lands", 1, 32); // after 10 s in total
    Run(1);
    hud->root->SetActive(false);
    Run(6);
    hud->root->SetActive(true);
    Run(0.1f);
    const auto shown = std::ranges::find_if(hud->materialPanels, [](const auto& panel) { return !panel->isFree; });
    ASSERT_NE(shown, hud->materialPanels.end());
    EXPECT_EQ((*shown)->textUI->GetText(), "0:03");
}

TEST_F(SignsTest, MessagesInterruptedByAPauseStillEnd)
{
    MaterialPanel& message = *hud->materialPanels[0];
    for (MaterialPanel* panel : {&message, hud->news.Get()})
        panel->Show(2, "Hot", 0, 32);
    Run(0.5f);
    hud->root->SetActive(false);
    Run(1);
    hud->root->SetActive(true);
    Run(4);
    EXPECT_TRUE(message.isFree);
    EXPECT_FALSE(message.Owner().IsActive() || hud->news->Owner().IsActive());
}
