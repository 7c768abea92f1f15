#pragma once
// The rules of a mode online. A round passes on what games tell of their own cars; of laps, ball and treasure it asks
// the referee of its mode, who has a file of his own with all that he remembers and all that he allows.
#include "server/Room.h"

namespace Dromvex::Server
{
class Referee
{
public:
    explicit Referee(Room& room) : _room(room) {}
    virtual ~Referee() = default;

    // Whether it counts what one game tells, and who hears of it.
    virtual Hearers Judge(Member& teller, const MainParam& told, std::int64_t now) = 0;
    virtual void Take(Member& /*teller*/, const Network::INetworkRequest&, std::int64_t /*now*/) {} // of the ball
    virtual void Watch(std::int64_t /*now*/) {} // five times a second
    virtual void Leave(const Member&) {}
    virtual bool HasClock() const { return true; } // or its rounds end by themselves

protected:
    using enum Hearers;
    using Type = Network::ActionInfoParam::Type;
    Room& _room;
};

// A new mode has its own here.
std::unique_ptr<Referee> RaceReferee(Room& room);
std::unique_ptr<Referee> HuntReferee(Room& room);
std::unique_ptr<Referee> FootballReferee(Room& room);
inline const std::map<Gameplay::RoomType, std::unique_ptr<Referee> (*)(Room&)> Referees{
    {Gameplay::RoomType::RegularRacing, RaceReferee},
    {Gameplay::RoomType::Hunting, HuntReferee},
    {Gameplay::RoomType::Trashball, FootballReferee}};
}
