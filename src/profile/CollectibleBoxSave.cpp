#include "profile/CollectibleBoxSave.h"

#include "app/RealTimeManager.h"
#include "engine/storage/Record.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"

static DateTime Today()
{
    return RealTimeManager::Now().Date();
}

CollectibleBoxSave::CollectibleBoxSave(int need, int boxIndex)
    : m_needCount(need), m_startDate(Today()), m_lootBoxInex(boxIndex)
{
}

CollectibleBoxSave::Status CollectibleBoxSave::GetStatus() const
{
    if (m_count >= m_needCount)
        return Status::canOpen;
    // More than a day can only mean that the clock was ahead when the date was set: ignore it.
    const TimeSpan wait = m_startDate.Date() - Today();
    return wait > 0 && wait <= OneDay ? Status::onWait : Status::onCollect;
}

bool CollectibleBoxSave::Consume()
{
    if (GetStatus() != Status::canOpen)
        return false;
    m_count = 0;
    m_startDate = Today() <= m_startDate ? Today() + OneDay : Today();
    ProfileServices::GiveBox(LootBoxUnopened(m_lootBoxInex, PlayerScript::playerLeague()));
    return true;
}

STORED(CollectibleBoxSave, m_count, m_needCount, m_startDate, m_lootBoxInex);
