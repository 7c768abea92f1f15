#pragma once
#include "engine/core/Ref.h"
#include "profile/CarCustomization.h"
#include <memory>
#include <optional>
#include <string>

class CarScript;
class DriverData;
class NetPlayer;
class PowerUpsManager;

// One participant of a round, human or bot: who it is, what it drives, and how it does in this round.
class Driver : public Referable
{
public:
    explicit Driver(std::string udid);
    Driver(std::string udid, const DriverData& brings);
    ~Driver() override;
    static std::unique_ptr<Driver> CreateDriver(bool truck); // the player, as his profile says
    static std::unique_ptr<Driver> CreateTestDriver();       // in a car that he does not have

    // --- who
    int index = 0;    // place among the round's players; -1 before it is registered
    std::string name; // as players read it
    std::string udid; // the profile's id, the user id of a room player, "bot"
    bool isAI = false;
    int teamIndex = 0;   // 1 or 2 in trashball, 0 none
    bool IsHero() const; // the player at this device

    // --- what it drives
    int carModel = 0; // in the catalogue; -1 the delivery truck
    CarCustomization customization;
    int upgrdLvl() const { return customization.upgradeLvl; }
    std::unique_ptr<PowerUpsManager> powerups; // none in results
    Ref<CarScript> currentCar;                 // once it is placed
    void UpdatePerkList();                     // after a change of the loadout
    const Perk* GetPerk(Perk::BonusType type) const { return customization.GetPerk(type); }
    int GetPerkValue(Perk::BonusType type) const { return customization.GetPerkValue(type); }
    int generatedPower() const; // what a knock-out of it is worth; worked out once
    int materialsForKillCount() const;
    static float GetMaterialsCountForKill(float power);

    // --- how it does
    float scores = 0;        // never below 0
    int laps = -1;           // completed; the first crossing of the finish line makes it 0. Deliveries in a hunt
    int lastCheckpoint = -1; // index in the map's list
    float lastCheckpointTime = -1000; // play time, seconds
    float endRaceTime = 0;            // play time, 0 while it races
    bool DNF = false;                 // did not finish
    int goals = 0;
    int LvlDeath = 0, LvlKill = 0;
    int LvlKillScore = 0;   // the power of everybody it knocked out: the player gets as many coins at the end
    int multikilCount = 0;  // further knock-outs in the running chain
    float lastKillTime = 0; // scaled time since the start of the game

    // --- on the way into the round
    bool ready = false;         // its level has loaded
    bool readyForStart = false; // the loading screen is gone
    bool readyForHide = false;  // online: may leave the intro; whoever never did was never there

    // --- online
    Ref<NetPlayer> netPlayer;
    int _multiplayerID = -1; // user id on the game server
    void SetMultiplayerID(int id) { _multiplayerID = id; }
    int netPlayerID() const;
    struct Tally
    {
        int kills = 0, deaths = 0;
    };
    Tally told;                   // by the server: the same in all games at the same point
    std::optional<Tally> settled; // what his result says, whatever this game has seen

    int CompareTo(const Driver* other) const; // the higher score comes first: -1 before, 0 equal, 1 behind
    void CopyDriver(const Driver& from);      // what a result keeps of a participant
    void ClearRaceStats();                    // as at the start of a round, with fresh power-ups

private:
    mutable int __generatedPower = -1;
};
