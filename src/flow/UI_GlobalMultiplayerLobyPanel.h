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

// How many want something: a plate with a check for each of them.
class UI_Votes : public Component
{
public:
    void SetVotes(int count);

private:
    Ref<Object> etalon; // template of a plate
    float step = 60;    // units from one to the next; less where they would not fit
    std::vector<Ref<Object>> vots;
};

class UI_LobbyPlayer : public Component // a place in the group, taken or still free
{
public:
    void Show(int number, const std::string& name, bool isMe, std::string_view state);
    void ShowFree();
    static void ShowRound(const std::vector<Ref<UI_LobbyPlayer>>& rows, std::string_view state); // who is in it

private:
    Ref<Shape> plate;
    Ref<Text> indexText, nameText, ipText;
    Ref<Object> waits;
    bool isTaken = false;
};

class UI_GlobalMultiplayerCollector : public Component // who is in the round; placed by nobody
{
public:
    void UpdatePlayersList();

private:
    std::vector<Ref<UI_LobbyPlayer>> players;
};

class UI_VoteTile : public Component // a map or a length to vote for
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

// A group that gathers for a round: who is there, what they vote for, and when it begins.
class UI_GlobalMultiplayerLobyPanel : public Component
{
public:
    void UpdateLobby();
    void VoteMap(int tile);
    void SetNotVoted() { SetVoted(-1, -1); }
    void SetVoted(int mapIndex, int durationIndex); // only these tiles can be pressed, until the group changes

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
