#pragma once
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include <string>

class LootboxData;

// A loot box that the player has received. Once started, opening it takes some time; then it is ready.
class LootBoxUnopened
{
public:
    static inline Signal<> onLootBoxStateChanged; // opening was started or its time changed

    LootBoxUnopened() = default;
    LootBoxUnopened(int boxIndex, int league) : m_index(boxIndex), m_league(league) {}
    int boxIndx() const { return m_index; } // box type
    int league() const { return m_league; } // determines the contents, like the box type
    DateTime openDate() const { return m_openDate; }
    bool isDateAssigned() const { return m_openDate.IsSet(); }
    void SetCustomOpenTime(int seconds) { m_customOpenSeconds = seconds; }

    int WaitOpen() const; // seconds the opening takes
    bool BeginOpen();     // starts opening and saves; false if already started, or if the time isn't known yet
    bool IsCanOpenNow() const;
    bool IsOnOpening() const;
    TimeSpan GetWaitTime() const; // SmallestSpan if it isn't being opened
    int GetSkipCost() const;      // crystals: 1 per 5 minutes left, at least 1
    void SkipAllTime();
    void SkipTime(TimeSpan time);

    int minCoins() const;
    int maxCoins() const;
    int cardsCount() const;
    std::string title() const;
    std::string description() const;
    std::string header() const;

private:
    void MoveOpenDate(DateTime date);
    const LootboxData& Data() const;

    int m_index = 0, m_league = 0;
    int m_customOpenSeconds = -1; // overrides the box type's time if positive
    DateTime m_openDate;          // not set until opening is started
};
