#pragma once
// What rounds show to the player at this device. Rounds run without a HUD too: then nothing happens here.
#include <string>
#include <string_view>

class CarScript;
class Driver;
class GameMissionController;
class MapInfo;
enum class DamageType;

namespace RoundHud
{
// --- the way in and out, also without a HUD
void LoadLevel(GameMissionController& round, bool isAdvertShown, std::string_view splash);
void Make(MapInfo& map);                      // the HUD of its round
void ShowRound(GameMissionController& round); // the loading screen goes, and the buttons use the player's power-ups
void LeaveLostRound(bool noServer = true);    // to the garage, and says that the server is gone
void ShowLobby();                             // who takes part, in a garage with a list of them

void Follow(CarScript& car); // the controls and the power-up buttons are those of this car
void CarReborn();            // the steering wheel turns to its heading
void Pause();                // as soon as the HUD is in place
void Hide();                 // all of it
void ShowFinishBanner();     // leads to the results
void ShowDelivery(bool failed);
void CloseWindows();               // pause and results go with their round
void ShowBars();                   // dark, above and below, until somebody drives
void SetControll(int controlType); // of the settings
void FlipControll();               // mirrored for left-handed play, or not

// --- before and after the start
void EndlessModStart();        // as if the player tapped, unless he may choose a booster
void GiveControl(bool given);  // of the steering
void LeaveBriefing();          // whoever ended it
void KeepTaps();               // they belong to a comic from now on
void ShowCounter(int seconds); // large
void HideCounter();
void ShowPowerUpTimer(int seconds); // until power-ups can be used
void HidePowerUpTimer();
void ShowAbilityButtons(bool usable); // grey until then
void ShowMap(bool shown);
void ShowOnMap(CarScript& car, bool isMe);
void TakeOffMap(CarScript& car);
void ShowWaitPlayers(bool shown);
void ShowConnectionProblem(bool shown); // online: the server isn't heard of

// --- while it runs
void ShowTime(float seconds);
void ShowPlace(int place, int count);
void ShowInfo(const std::string& text);                            // laps or score
void ShowInfoLabel(std::string_view key, const std::string& icon); // what it counts
void ShowTimeIsUp();                                               // the clock has run out, and the round goes on
void Announce(const std::string& text);                            // in the middle, for 3 s
void ShowWrongWay();                                               // for 3 s
void HideWrongWay();
void Toast(const std::string& text, int score, const std::string& icon);
void ShowTimer(float seconds, std::string_view what); // how long until that happens
// Who did what, for 2 s. Newer ones take its place.
void ShowNews(const Driver& driver, std::string_view what, const std::string& icon);
void ShowKill(const Driver* killer, const Driver& victim, DamageType type); // without a killer: an accident
void ShowDisconnected(const std::string& name);

// --- trashball
void ShowMatchTime(float seconds);
void ShowScore(int blue, int red);
void ShowGoal(const std::string& scorer, bool isRedTeam, bool isScorerRed); // the band over the picture
void HideGoal();
void ShowOvertime(bool shown);
}
