#include "garage/UI_LeagueItemsBuilder.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Drawing.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_SmallCardsPanel.h"
#include "garage/BoxholdWindow.h"
#include "garage/UI_ShopItemInfo.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"
#include <map>

using namespace BoxholdUI;

static constexpr int steps = int(std::size(LootBoxLibrary::leagueSteps));

// Returns the number of trophies that a league requires. Beyond the highest league, returns that of the highest one.
static int FirstTrophiesOf(int league)
{
    return league < 2 ? 0 : LootBoxLibrary::leagueSteps[std::min(league - 2, steps - 1)];
}

// ---------------------------------------------------------------------------------------------------------- one league
void UI_LeagueItemsPanel::InitForLeague(const std::vector<LootDropDataShopItem*>& cards, int league)
{
    myLeague = league;
    trophyCountText->SetText(MoneyFormater::IntToMoneyString(FirstTrophiesOf(league)) + "+");
    leagueIndex->SetText(Join(league));
    leagueName->SetKeyOf(LootBoxLibrary::GetLeagueName(league), "MainMenu");
    for (const LootDropDataShopItem* card : cards)
    {
        UI_SmallCard& tile = *Copy(*itemPrefab, rootForItems.Get()).Get<UI_SmallCard>();
        tile.InitWithItem(*card);
        tile.SetClickable(true);
        tile.onClick = [item = card->target()]
        {
            AudioSystemManager::ClickSound("ui_tab");
            UI_ShopItemInfo::ShopItemInfo(*item);
        };
    }
    Rectangle::Of(*frame).Fill();
    Rectangle::Of(*frame).SetOffsets(Vector2(-6), Vector2(6));
    CheckEnabled();
}

void UI_LeagueItemsPanel::CheckEnabled()
{
    const int league = PlayerScript::playerLeague();
    const bool isLocked = league < myLeague, isHere = league == myLeague;
    lockImage->SetActive(isLocked);
    youAreHere->SetActive(isHere);
    frame->SetActive(isHere);
    indexPlate->color = Color::Hex(isHere ? 0xFF8A1F : isLocked ? 0x3D4967 : 0xF4F6FB);
    indexPlate->ground = isLocked ? Ground::Dark : Ground::Bright;
    leagueName->faint = isLocked;
}

// --------------------------------------------------------------------------------------------------------- league list
void UI_LeagueItemsBuilder::OnStarted()
{
    std::map<int, std::vector<LootDropDataShopItem*>, std::greater<>> leagues;
    for (const auto& card : LootBoxLibrary::instance().listOfAll())
        if (card->league() > 0)
            leagues[card->league()].push_back(card.get());
    for (int league = leagues.empty() ? 0 : leagues.begin()->first; league > 0; --league)
    {
        std::vector<LootDropDataShopItem*>& cards = leagues[league];
        if (cards.empty())
        {
            LogError("No Items In League ", league);
            continue;
        }
        std::ranges::stable_sort(cards, {}, &LootDropDataShopItem::GetRarity);
        leaguePanels.emplace_back(Copy(*itemsPanelPrefab, rootForPads.Get()).Get<UI_LeagueItemsPanel>());
        leaguePanels.back()->InitForLeague(cards, league);
    }
}

void UI_LeagueItemsBuilder::ShowLeagueList()
{
    AudioSystemManager::ClickSound();
    for (const Ref<UI_LeagueItemsPanel>& panel : leaguePanels)
        panel->CheckEnabled();
    framesToScroll = 2;
    BoxholdWindow::Push(BoxholdCommands::leagueList);
}

// Scrolls to the player's league, or to the nearest lower one that has a panel.
void UI_LeagueItemsBuilder::OnLateFrame()
{
    const auto here = std::ranges::find_if(leaguePanels, [](const Ref<UI_LeagueItemsPanel>& panel)
                                           { return panel->MyLeague() <= PlayerScript::playerLeague(); });
    if (here == leaguePanels.end() || !Owner().Get<Canvas>()->IsOn())
        return;
    for (const Image* picture : (*here)->Owner().GetAllBelow<Image>())
        if (Drawing::IsOn() && picture->sprite.starts_with("models/"))
            Sprites::Find(picture->sprite); // renders these images first, because new ones take a while
    if (framesToScroll > 0)
    {
        --framesToScroll;
        ScrollTo((*here)->Owner());
    }
}

void UI_LeagueItemsBuilder::ScrollTo(Object& league)
{
    const Rectangle &panel = Rectangle::Of(league), &content = Rectangle::Of(*rootForPads),
                    &view = Rectangle::Of(*scroller);
    const float hidden = content.Height() - view.Height();
    const float fromBelow = (panel.Pixels().Middle().y - content.Pixels().y) / content.PixelsPerUnit();
    if (hidden > 0)
        scroller->Get<ScrollView>()->SetVertical(Clamp01((fromBelow - view.Height() / 2) / hidden));
    Owner().Get<KeyMenu>()->first = league.GetBelow<Button>();
}

// ------------------------------------------------------------------------------------------------------------- widgets
void UI_TrophiesShower::OnEnabled()
{
    PlayerScriptCariera::onTrophysChange.Add(this, &UI_TrophiesShower::Redraw);
    Redraw();
}

void UI_TrophiesShower::OnDisabled()
{
    PlayerScriptCariera::onTrophysChange.RemoveAll(this);
}

void UI_TrophiesShower::Redraw()
{
    const int league = PlayerScript::playerLeague();
    if (text)
        text->SetText(Join(LootBoxLibrary::LeagueTitle(league), "\n", Texts::Get("ID_ui_next_league", "ui"), " ",
                           MoneyFormater::IntToMoneyString(FirstTrophiesOf(league + 1))));
    if (textPro)
        textPro->SetText(MoneyFormater::IntToMoneyString(PlayerScript::playerTrophies()));
}

void UI_TrophyCountSlider::OnEnabled()
{
    PlayerScriptCariera::onTrophysChange.Add(this, &UI_TrophyCountSlider::VisualUpdate);
    Texts::onLanguage.Add(this, &UI_TrophyCountSlider::VisualUpdate);
    VisualUpdate();
}

void UI_TrophyCountSlider::OnDisabled()
{
    PlayerScriptCariera::onTrophysChange.RemoveAll(this);
    Texts::onLanguage.RemoveAll(this);
}

void UI_TrophyCountSlider::VisualUpdate()
{
    const int league = PlayerScript::playerLeague(), now = PlayerScript::playerTrophies();
    const int need = FirstTrophiesOf(league + 1), base = std::min(FirstTrophiesOf(league), need);
    needTrophsText->SetText(MoneyFormater::IntToMoneyString(need));
    nowTrophsText->SetText(MoneyFormater::IntToMoneyString(now));
    botTrophsText->SetText(MoneyFormater::IntToMoneyString(base));
    leagueIndex->SetText(LootBoxLibrary::LeagueTitle(league));
    leagueName->SetKeyOf(LootBoxLibrary::GetLeagueName(league), "MainMenu");
    slider->fill = need > base ? Clamp01(float(now - base) / float(need - base)) : 1; // full at the highest league
}

DESCRIBE(UI_LeagueItemsPanel, Component, trophyCountText, leagueName, leagueIndex, itemPrefab, rootForItems, lockImage,
         youAreHere, frame, indexPlate);
DESCRIBE(UI_LeagueItemsBuilder, Component, itemsPanelPrefab, rootForPads, scroller, ShowLeagueList);
DESCRIBE(UI_TrophiesShower, Component, text, textPro);
DESCRIBE(UI_TrophyCountSlider, Component, needTrophsText, nowTrophsText, botTrophsText, leagueIndex, leagueName,
         slider);
