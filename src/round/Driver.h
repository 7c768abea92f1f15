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

// A participant of a round, human or bot: identity, car and results.
class Driver : public Referable
{
public:
    explicit Driver(std::string udid);
    Driver(std::string udid, const DriverData& brings);
    ~Driver() override;
    // Return the local player with their own car, the delivery truck or the car of a test drive.
    static std::unique_ptr<Driver> CreateDriver(bool truck);
    static std::unique_ptr<Driver> CreateTestDriver();

    // --- identity
    int index = 0; // index in the round's list of players
    std::string name;
    std::string udid; // PlayerScript::ID(), or the user id of an online player; not unique for bots
    bool isAI = false;
    int teamIndex = 0;   // 1 or 2 in trashball, otherwise 0
    bool IsHero() const; // returns true for the local player

    // --- car and equipment
    int carModel = 0; // index into Library::shop_Cars; -1: delivery truck
    CarCustomization customization;
    int upgrdLvl() const { return customization.upgradeLvl; }
    std::unique_ptr<PowerUpsManager> powerups; // null in results
    Ref<CarScript> currentCar;                 // null before the car has spawned and after it was removed
    void UpdatePerkList();                     // call after changing the equipment
    const Perk* GetPerk(Perk::BonusType type) const { return customization.GetPerk(type); }
    int GetPerkValue(Perk::BonusType type) const { return customization.GetPerkValue(type); }
    int generatedPower() const; // gold for destroying this driver's car; cached
    int materialsForKillCount() const;
    static float GetMaterialsCountForKill(float power);

    // --- standing
    float scores = 0;                 // never below 0
    int laps = -1;                    // completed laps; 0 after first crossing the start line. In a hunt: deliveries
    int lastCheckpoint = -1;          // index into MapInfo::checkPoints, or a delivery's IndexChekpoint; -1: none
    float lastCheckpointTime = -1000; // play time, seconds
    float endRaceTime = 0;            // play time at the finish
    bool DNF = false; // did not finish in time; `laps` is then greater than the number of laps in the race
    int goals = 0;
    int LvlDeath = 0, LvlKill = 0;
    int LvlKillScore = 0;   // gold for all kills, including the rewards booster; not used in deliveries
    int multikilCount = 0;  // local player only: kills in the current chain, without the first
    float lastKillTime = 0; // local player only: Clock::Now() at the last kill

    // --- loading
    bool ready = false;         // set for bots and for players who have left; not read
    bool readyForStart = false; // local player only: the loading screen is gone
    bool readyForHide = false;  // online: was present when the round started

    // --- online
    Ref<NetPlayer> netPlayer;
    int _multiplayerID = -1; // user id on the game server
    void SetMultiplayerID(int id) { _multiplayerID = id; }
    int netPlayerID() const;
    struct Tally
    {
        int kills = 0, deaths = 0;
    };
    Tally serverTally;               // counted from server messages: the same on all clients
    std::optional<Tally> finalTally; // counts at the finish, which replace the local ones in the results

    int CompareTo(const Driver* other) const; // by score: -1 if this driver comes first, 0 if equal, 1 if behind
    void CopyDriver(const Driver& from);      // copies what the results need
    void ClearRaceStats();                    // back to the start of a round, with fresh power-ups

private:
    mutable int __generatedPower = -1;
};
