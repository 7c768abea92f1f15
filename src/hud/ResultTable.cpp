#include "hud/ResultTable.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/ShownName.h"
#include "hud/UI_MVPmessage.h"
#include "loot/LootBoxSettings.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"

static const Color asItsGround;

Color ResultTable::PlaceColor(int place)
{
    static const Color medals[] = {Color::Hex(0xFFC83D), Color::Hex(0xD3DAE6), Color::Hex(0xE08A4E)};
    return place < int(std::size(medals)) ? medals[place] : asItsGround;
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
    const auto add = [&](const Driver& driver, bool isLost)
    {
        if (filled == int(lines.size()))
            return LogError("no line for ", driver.name);
        const Row row{driver, ++filled, driver.index == round.me, isLost};
        Write(round, row, isLost ? Texts::Get("ID_Disconnected") : valueOf(driver));
    };
    for (const auto& driver : round.GetRacersResult())
        add(*driver, false);
    for (const Ref<Driver>& lost : round.networkLost)
        if (lost && lost->readyForHide && !round.IsDriverFinished(lost->index))
            add(*lost, true);
    if (!appearing.IsRunning())
        appearing = StartRoutine(Appear());
}

void ResultTable::Write(const GameMissionController& round, const Row& row, const std::string& value)
{
    const Driver& driver = row.driver;
    ResultLine& line = *lines[std::size_t(row.place) - 1];
    line.fon->color = Color::Hex(row.isMe ? 0xFF9A3D : row.place % 2 ? 0x2A3247 : 0x22293C);
    line.fon->bottom = row.isMe ? Color::Hex(0xFF8A1F) : Color(0, 0, 0, -1);
    line.fon->ground = row.isMe ? Ground::Orange : Ground::Dark;

    line.place->SetText(Join(row.place));
    line.place->color = row.isMe ? asItsGround : PlaceColor(row.place - 1);
    line.place->faint = row.place > 3;
    line.driver->SetText(ShownName(driver.name));
    line.value->SetText(value);
    line.value->isWarning = !row.isMe && (driver.DNF || row.isLost); // red on orange is hard to read
    line.kills->SetText(row.isLost ? "" : Join(driver.LvlKill));
    line.deaths->SetText(row.isLost ? "" : Join(driver.LvlDeath));
    const ShopItemObj* car = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::car, driver.carModel);
    line.car->SetText(row.isLost || !car ? "" : car->itemNameTranslated());

    line.mvpIcon->SetActive(row.place == 1 && row.isMe && UI_MVPmessage::isNeedToShow());
    const int box = row.isMe ? round.recivedLootBox() : GameMissionController::BoxForPlace(row.place - 1);
    line.winIcon->sprite = box < 0 || row.isLost
                               ? std::string()
                               : Library::instance().lootBoxSettings.boxes.at(std::size_t(box)).boxSprite();
}

// One after the other, also those that come later.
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
