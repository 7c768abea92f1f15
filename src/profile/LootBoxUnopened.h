#pragma once
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include <string>

class LootboxData;

// A won box: it waits, opens for a while once the player starts it, and is then ready.
class LootBoxUnopened
{
public:
    static inline Signal<> onLootBoxStateChanged; // an opening was started or shortened

    LootBoxUnopened() = default;
    LootBoxUnopened(int boxIndex, int league) : m_index(boxIndex), m_league(league) {}
    int boxIndx() const { return m_index; } // box type
    int league() const { return m_league; } // the player's when it was won
    DateTime openDate() const { return m_openDate; }
    bool isDateAssigned() const { return m_openDate.IsSet(); }
    void SetCustomOpenTime(int seconds) { m_customOpenSeconds = seconds; }

    int WaitOpen() const; // seconds that its opening takes
    bool BeginOpen();     // saves; false when it was started before
    bool IsCanOpenNow() const;
    bool IsOnOpening() const;
    TimeSpan GetWaitTime() const; // SmallestSpan when no opening runs
    int GetSkipCost() const;      // crystals: one for each five minutes, at least one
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
    int m_customOpenSeconds = -1; // instead of the box type's; only when positive
    DateTime m_openDate;          // not set: not started
};
