#pragma once
// Rules of a game mode in online rounds. The room forwards what clients report about their own cars. For laps, ball and
// treasure it asks the referee of the mode. Each referee has a source file of its own.
#include "server/Room.h"

namespace Dromvex::Server
{
class Referee
{
public:
    explicit Referee(Room& room) : _room(room) {}
    virtual ~Referee() = default;

    // Checks an action that is specific to the mode, and returns who receives it.
    virtual Recipients Judge(Member& sender, const MainParam& action, std::int64_t now) = 0;
    // Handles requests about the ball.
    virtual void Take(Member& /*sender*/, const Network::INetworkRequest&, std::int64_t /*now*/) {}
    virtual void Watch(std::int64_t /*now*/) {} // called five times per second
    virtual void Leave(const Member&) {}
    virtual bool HasClock() const { return true; } // returns false if rounds have no time limit

protected:
    using enum Recipients;
    using Type = Network::ActionInfoParam::Type;
    Room& _room;
};

// To add a mode, declare its referee here and add it to the table.
std::unique_ptr<Referee> RaceReferee(Room& room);
std::unique_ptr<Referee> HuntReferee(Room& room);
std::unique_ptr<Referee> FootballReferee(Room& room);
inline const std::map<Gameplay::RoomType, std::unique_ptr<Referee> (*)(Room&)> Referees{
    {Gameplay::RoomType::RegularRacing, RaceReferee},
    {Gameplay::RoomType::Hunting, HuntReferee},
    {Gameplay::RoomType::Trashball, FootballReferee}};
}
