#pragma once
#include "engine/core/Component.h"

class Button;
class Image;
class Shape;
class Text;
namespace Dromvex::Client
{
struct MatchMakerModel;
}

// Number of votes, as a row of plates with check marks.
class UI_Votes : public Component
{
public:
    void SetVotes(int count);

private:
    Ref<Object> etalon; // template of a plate
    float step = 60;    // units between plates; less if they don't fit
    std::vector<Ref<Object>> vots;
};

// Slot for a player in the group, taken or free.
class UI_LobbyPlayer : public Component
{
public:
    void Show(int number, const std::string& name, bool isMe, std::string_view state);
    void ShowFree();
    // Lists the drivers of the current round.
    static void ShowRound(const std::vector<Ref<UI_LobbyPlayer>>& rows, std::string_view state);

private:
    Ref<Shape> plate;
    Ref<Text> indexText, nameText, ipText;
    Ref<Object> waits;
    bool isTaken = false;
};

// A map or a duration to vote for.
class UI_VoteTile : public Component
{
public:
    enum class Choice
    {
        Open,
        Mine,
        Others
    };
    void Show(int votes, Choice choice);
    void Show(Choice choice);
    Ref<Image> picture;
    Ref<Text> label;

private:
    Ref<Button> button;
    Ref<Object> selected;
    Ref<UI_Votes> votes;
};

// Lobby of a group that waits for a round: players, votes, and the time until it starts.
class UI_GlobalMultiplayerLobyPanel : public Component
{
public:
    void UpdateLobby();
    void VoteMap(int tile);
    void SetNotVoted() { SetVoted(-1, -1); }
    void SetVoted(int mapIndex, int durationIndex); // disables all other tiles until the group changes

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void ShowMaps(const Dromvex::Client::MatchMakerModel& group, int chosen);
    void ShowDurations(const Dromvex::Client::MatchMakerModel& group, int chosen);
    void ShowTimer(const Dromvex::Client::MatchMakerModel& group);

    Ref<Text> title, startTimer;
    Ref<Object> gathers, countdown;
    std::vector<Ref<UI_VoteTile>> createdMaps, durationButtons;
    std::vector<Ref<UI_LobbyPlayer>> createdPlayers;
    int _shownSecond = -1;
    std::size_t _wereThere = 0;
};
