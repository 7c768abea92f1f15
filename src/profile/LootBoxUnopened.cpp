#include "profile/LootBoxUnopened.h"

#include "app/RealTimeManager.h"
#include "engine/storage/Record.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

const LootboxData& LootBoxUnopened::Data() const
{
    return Library::instance().lootBoxSettings.boxes.at(std::size_t(m_index));
}

int LootBoxUnopened::WaitOpen() const
{
    return m_customOpenSeconds > 0 ? m_customOpenSeconds : Data().openSeconds();
}

void LootBoxUnopened::MoveOpenDate(DateTime date)
{
    m_openDate = date;
    onLootBoxStateChanged();
    PlayerScript::playerScript().Save();
}

bool LootBoxUnopened::BeginOpen()
{
    if (isDateAssigned() || !RealTimeManager::ready())
        return false;
    MoveOpenDate(RealTimeManager::Now() + WaitOpen() * OneSecond);
    return true;
}

bool LootBoxUnopened::IsCanOpenNow() const
{
    return RealTimeManager::ready() && isDateAssigned() && RealTimeManager::Now() > m_openDate;
}

bool LootBoxUnopened::IsOnOpening() const
{
    return isDateAssigned() && !IsCanOpenNow();
}

TimeSpan LootBoxUnopened::GetWaitTime() const
{
    return IsOnOpening() ? m_openDate - RealTimeManager::Now() : SmallestSpan;
}

int LootBoxUnopened::GetSkipCost() const
{
    return int(std::max<TimeSpan>(1, GetWaitTime() / OneMinute / 5));
}

void LootBoxUnopened::SkipAllTime()
{
    MoveOpenDate(RealTimeManager::Now() - OneSecond);
}

void LootBoxUnopened::SkipTime(TimeSpan time)
{
    if (isDateAssigned())
        MoveOpenDate(m_openDate - time);
}

int LootBoxUnopened::minCoins() const
{
    return Data().minimalCoins() + Data().perLeagueDeltha() * (m_league - 1);
}
int LootBoxUnopened::maxCoins() const
{
    return Data().maximalCoins() + Data().perLeagueDeltha() * (m_league - 1);
}
int LootBoxUnopened::cardsCount() const
{
    return Data().GetPartsCount(m_league);
}
std::string LootBoxUnopened::title() const
{
    return Data().boxTitle();
}
std::string LootBoxUnopened::description() const
{
    return Data().boxDescription();
}
std::string LootBoxUnopened::header() const
{
    return Data().boxHeader();
}

STORED(LootBoxUnopened, m_index, m_league, m_customOpenSeconds, m_openDate);
