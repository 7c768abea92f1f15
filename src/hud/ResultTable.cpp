#include "hud/ResultTable.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/UI_MVPmessage.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "profile/LootBoxSettings.h"
#include "ui/ShownName.h"

static const Color textDefault; // white, which texts replace by the color for their background

Color ResultTable::PlaceColor(int place)
{
    static const Color medals[] = {Color::Hex(0xFFC83D), Color::Hex(0xD3DAE6), Color::Hex(0xE08A4E)};
    return place < int(std::size(medals)) ? medals[place] : textDefault;
}

void ResultTable::Clear()
{
    appearing.Stop();
    shown = filled = 0;
    for (const Ref<ResultLine>& line : lines)
        line->Owner().SetActive(false);
}

void ResultTable::Build(const GameMissionController& round, const ValueOf& valueOf)
{
    filled = 0;
    for (const auto& driver : round.GetRacersResult())
        Add(round, *driver, valueOf(*driver), /*isLost*/ false);
    for (const Ref<Driver>& lost : round.networkLost)
        if (lost && lost->readyForHide && !round.IsDriverFinished(lost->index))
            Add(round, *lost, Texts::Get("ID_Disconnected"), /*isLost*/ true);
    ShowFilled();
}

void ResultTable::Add(const GameMissionController& round, const Driver& driver, const std::string& value, bool isLost)
{
    if (filled == int(lines.size()))
        return LogError("no row for ", driver.name);
    ResultLine& line = *lines[std::size_t(filled)];
    line.Write(round, &driver, filled, filled);
    ++filled;
    line.value->SetText(value);
    line.value->isWarning = driver.index != round.me && (driver.DNF || isLost); // red on orange is hard to read
    if (!isLost)
        return;
    for (const Ref<Text>& unknown : {line.kills, line.deaths, line.car})
        unknown->SetText("");
    line.winIcon->sprite.clear();
}

void ResultLine::Write(const GameMissionController& round, const Driver* who, int itsPlace, int row)
{
    const bool isMe = who && who->index == round.me;
    fon->color = Color::Hex(isMe ? 0xFF9A3D : row % 2 ? 0x22293C : 0x2A3247);
    fon->bottom = isMe ? Color::Hex(0xFF8A1F) : Color(0, 0, 0, -1);
    fon->ground = isMe ? Ground::Orange : Ground::Dark;

    place->SetText(Join(itsPlace + 1));
    place->color = isMe ? textDefault : ResultTable::PlaceColor(itsPlace);
    place->faint = itsPlace > 2;
    const Library& library = Library::instance();
    const ShopItemObj* const model =
        who ? library.GetShopItemOfTypeByIndex(ShopItemTypes::car, who->carModel) : nullptr;
    driver->SetText(who ? ShownName(who->name) : "---");
    car->SetText(model ? model->itemNameTranslated() : "---");
    kills->SetText(Join(who ? who->LvlKill : 0));
    deaths->SetText(Join(who ? who->LvlDeath : 0));

    mvpIcon->SetActive(itsPlace == 0 && isMe && UI_MVPmessage::isNeedToShow());
    const int box = !who ? -1 : isMe ? round.recivedLootBox : RoundRewards::BoxForPlace(itsPlace);
    winIcon->sprite = box < 0 ? "" : library.lootBoxSettings.boxes.at(std::size_t(box)).boxSprite();
}

void ResultTable::ShowFilled()
{
    if (!appearing.IsRunning())
        appearing = StartRoutine(Appear());
}

// Shows the rows one after the other, including those that are added meanwhile.
Routine ResultTable::Appear()
{
    while (shown < filled)
    {
        ResultLine& line = *lines[std::size_t(shown++)];
        line.Owner().SetActive(true);
        line.appearance->Play();
        co_yield Seconds(0.06f);
    }
}

DESCRIBE(ResultLine, Component, fon, place, driver, value, kills, deaths, car, mvpIcon, winIcon, appearance);
DESCRIBE(ResultTable, Component, lines);
