#pragma once
// What a round shows to the local player. A round can run without a HUD; then most of these functions do nothing.
#include <string>
#include <string_view>

class CarScript;
class Driver;
class GameMissionController;
class MapInfo;
enum class DamageType;

namespace RoundHud
{
// --- entering and leaving; these work without a HUD too
void LoadLevel(GameMissionController& round, bool isAdvertShown, std::string_view splash);
void Make(MapInfo& map);
void ShowRound(GameMissionController& round); // hides the loading screen and connects the ability buttons
void LeaveLostRound(bool noServer = true); // loads the garage; with noServer, a message says why the online round ended

void AttachControls(CarScript& car); // steering and ability buttons now control this car
void CarReborn();                    // turns the steering wheel to the car's heading
void Pause();                        // ignored until the HUD has appeared, and while it is covered
void Hide();
void ShowFinishBanner(); // followed by the results
void ShowDelivery(bool failed);
void CloseWindows();               // closes the pause and result windows
void ShowBars();                   // black bars at the top and bottom, until the briefing ends
void SetControll(int controlType); // a CarServices::ControlType
void FlipControll();               // mirrors the controls if left-handed play is on

// --- before and after the start
void EndlessModStart();       // ends the briefing at once, unless the player can choose a booster or is away
void GiveControl(bool given); // false: the HUD ignores steering input
void LeaveBriefing();
void DisableTapToStart(); // a comic is shown: taps don't start the round
void ShowCounter(int seconds);
void HideCounter();
void ShowPowerUpTimer(int seconds); // seconds until power-ups can be used
void HidePowerUpTimer();
void ShowAbilityButtons(bool usable); // false: greyed out
void ShowMap(bool shown);
void ShowOnMap(CarScript& car, bool isMe);
void TakeOffMap(CarScript& car);
void ShowWaitPlayers(bool shown);
void ShowConnectionProblem(bool shown); // online: the server doesn't respond

// --- during play
void ShowTime(float seconds);
void ShowPlace(int place, int count);
void ShowInfo(const std::string& text);                            // laps or score
void ShowInfoLabel(std::string_view key, const std::string& icon); // label and icon for ShowInfo
void ShowTimeIsUp();                                               // colours the clock red; the round continues
void Announce(const std::string& text);                            // in the middle of the screen, for 3 s
void ShowWrongWay();                                               // for 3 s
void HideWrongWay();
void Toast(const std::string& text, int score, const std::string& icon);
void ShowTimer(float seconds, std::string_view what); // countdown to an event; appears at least 3 s after the call
// Shows "<driver> <what>" for 2 s. Replaces the previous news.
void ShowNews(const Driver& driver, std::string_view what, const std::string& icon);
void ShowKill(const Driver* killer, const Driver& victim, DamageType type); // killer is null for accidents
void ShowDisconnected(const std::string& name);

// --- trashball
void ShowMatchTime(float seconds);
void ShowScore(int blue, int red);
void ShowGoal(const std::string& scorer, bool isRedTeam, bool isScorerRed); // banner across the screen
void HideGoal();
void ShowOvertime(bool shown);
}
