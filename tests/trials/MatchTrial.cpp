#include "MatchTrial.h"

#include "ai/AI_Football.h"
#include "combat/PowerUpsManager.h"
#include "devtools/Trial.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "modes/FootballGate.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "vehicle/CarScript.h"

using namespace Trial;

static constexpr float LongestMatch = 600; // seconds

// Plays like a person: reacts to the ball with a delay, and steers inaccurately.
class MatchPlayer : public Component
{
public:
    bool isPractised = false;

private:
    void OnFrame() override
    {
        match = FootBallMissionController::Instance();
        ball = FootBallItem::instance.Get();
        car = match ? match->MyCar() : nullptr;
        if (!ball || !car || !match->IsPlay() || car->isDestroyed)
            return;
        constexpr Habits practised{0.18f, 12, 1, 60, 14}, newcomer{0.4f, 34, 1};
        const Habits& habits = isPractised ? practised : newcomer;
        simulated.Slip(habits);
        const Driver& me = *match->Me();
        theirs = match->AnotherTeam(me.teamIndex).gate->Owner().Position();
        mine = match->TeamByIndex(me.teamIndex)->gate->Owner().Position();
        here = Flat(car->Owner().Position()), there = Flat(ball->Owner().Position());
        const bool carries = ball->owner == &me;
        const Vector3 mouth = isPractised ? OpenMouth() : theirs, goal = mouth * 1.07f;
        if (isPractised && carries && IsHeadingHome())
            car->SetTargetAngle(Heading(theirs - mine)), car->SetAcceleration(true, /*isBack*/ true);
        else if (isPractised)
            simulated.Drive(*car, carries ? PastRivals(goal) : WithoutBall(), habits);
        else
            simulated.Drive(*car, carries ? goal : there, habits);

        const double now = Clock::Now();
        if (!carries)
            kicksAt = now + double(isPractised ? 0.3f : Dice::Float(1, 6));
        else if (now > kicksAt)
        {
            if (!isPractised || IsClearance() || IsShot())
                match->CarActivateAnility(0, me.index);
        }
        UsePowerUps();
    }

    float HalfMouth() const // metres
    {
        return match->AnotherTeam(match->Me()->teamIndex).gate->Owner().Get<BoxCollider>()->Size().z / 2;
    }

    // True if a shot would pass between the posts and past all rivals in front of the car.
    bool IsShot() const
    {
        constexpr float Farthest = 30, Post = 1.8f, Gap = 3.8f; // metres
        const Vector3 nose = Flat(car->Owner().Forward()), side{-nose.z, 0, nose.x}, way = theirs - here;
        const float along = nose.x * (way.x > 0 ? 1.f : -1.f);
        if (Length(way) > Farthest || along < 0.3f ||
            std::abs(here.z + nose.z / along * std::abs(way.x)) > HalfMouth() - Post)
            return false;
        bool isOpen = true;
        ForRivals([&](Vector3 rival)
                  { isOpen = isOpen && (Dot(rival - here, nose) < 0 || std::abs(Dot(rival - here, side)) > Gap); });
        return isOpen;
    }

    // True if the player should reverse: turning around would push the ball into their own goal.
    bool IsHeadingHome() const
    {
        constexpr float Home = 15; // metres
        return Distance(here, mine) < Home && Dot(car->Owner().Forward(), theirs - mine) < 0;
    }

    // True if a kick would clear the ball from in front of the player's own goal.
    bool IsClearance() const
    {
        constexpr float Home = 15, Away = 60; // metres, degrees
        return Distance(here, mine) < Home && AngleBetween(Flat(car->Owner().Forward()), theirs - mine) < Away;
    }

    static Vector3 OnField(Vector3 point) { return {Clamp(point.x, -37, 37), 0, Clamp(point.z, -15, 15)}; }

    template <class Look>
    void ForRivals(const Look& look) const
    {
        for (const Ref<Driver>& rival : match->AnotherTeam(match->Me()->teamIndex).teamList)
            if (rival->currentCar && !rival->currentCar->isDestroyed)
                look(Flat(rival->currentCar->Owner().Position()));
    }

    // Returns the middle of the opponents' goal, or the side that a rival in front of it doesn't cover.
    Vector3 OpenMouth() const
    {
        const float corner = 0.43f * HalfMouth();
        float nearest = 14;
        Vector3 mouth = theirs;
        ForRivals(
            [&](Vector3 rival)
            {
                if (Distance(rival, theirs) < nearest)
                    nearest = Distance(rival, theirs), mouth = theirs + Vector3(0, 0, rival.z > 0 ? -corner : corner);
            });
        return mouth;
    }

    Vector3 PastRivals(Vector3 goal) const
    {
        constexpr float Look = 16, Dodge = 7; // metres
        const Vector3 way = Normalized(goal - here), side{-way.z, 0, way.x};
        float nearest = Look;
        Vector3 target = goal;
        ForRivals(
            [&](Vector3 rival)
            {
                const float along = Dot(rival - here, way), across = Dot(rival - here, side);
                if (along > 0 && along < nearest && std::abs(across) < Dodge)
                    nearest = along, target = OnField(here + way * Look - side * (across >= 0 ? Dodge : -Dodge));
            });
        return target;
    }

    Vector3 WithoutBall() const
    {
        const Driver* const owner = ball->owner.Get();
        if (owner && owner->teamIndex == match->Me()->teamIndex) // moves to where a pass can be received
            return (there + theirs) / 2.f + Vector3(0, 0, there.z > 0 ? -8.f : 8.f);
        if (owner && Distance(here, mine) > Distance(there, mine) - 3) // the ball is closer to the goal: defends it
            return Lerp(there, mine, 0.3f);
        if (!ball->isCanBeOwned && Distance(here, theirs) <= Distance(there, theirs)) // drives around the puck
        {
            const Vector3 way = Normalized(theirs - there), side{-way.z, 0, way.x};
            return OnField(there - way * 10.f + side * (Dot(here - there, side) >= 0 ? 5.f : -5.f));
        }
        const Vector3 rolls =
            owner ? owner->currentCar->cachedRigidBody()->Velocity() : ball->localRigidbody().Velocity();
        const Vector3 soon = there + Flat(rolls) * std::min(0.6f, Distance(here, there) / 20);
        constexpr float Rim = 1.6f; // metres: aims at the side of the puck away from the opponents' goal
        return ball->isCanBeOwned ? soon : soon - Normalized(theirs - soon) * Rim;
    }

    // A car that is hit loses the ball to the attacker, so practised players save their weapon for that.
    void UsePowerUps()
    {
        const Driver& me = *match->Me();
        const double now = Clock::Now();
        const bool aims = isPractised && ball->isCanBeOwned;
        const bool isAhead = ball->owner && ball->owner->teamIndex != me.teamIndex && Distance(here, there) < 30 &&
                             AngleBetween(Flat(car->Owner().Forward()), there - here) < 15;
        if (!isAhead)
            seesRivalAt = now;
        else if (aims && now > seesRivalAt + 0.3)
            match->CarActivateAnility(0, me.index);
        if (ball->owner == &me || now < firesAt)
            return;
        firesAt = now + double(Dice::Float(2, 5));
        for (int slot = aims ? 1 : 0; slot < PowerUpsManager::Count; ++slot)
            match->CarActivateAnility(slot, me.index);
    }

    FootBallMissionController* match = nullptr;
    const FootBallItem* ball = nullptr;
    CarScript* car = nullptr;
    Vector3 theirs{0}, mine{0}, here{0}, there{0}; // positions of the goals, the player, and the ball
    SimulatedPlayer simulated;
    double kicksAt = 0, firesAt = 0, seesRivalAt = 0;
};
DESCRIBE(MatchPlayer, Component, isPractised);

// Watches the match and collects the statistics of the trial.
class Spectator
{
public:
    Spectator(FootBallMissionController& match, bool isPlayerDriving)
        : match(match), isPlayerDriving(isPlayerDriving), standing(match.players.size()), goals(match.players.size())
    {
    }

    bool SeesTheEnd() // call once per frame; true when the match is over
    {
        if (match.gameState == GameMissionController::GameState::EndGame)
            return true;
        const FootBallItem& ball = *FootBallItem::instance;
        NoteGoal(ball);
        if (!match.IsPlay() || match.isGoalAnimation())
        {
            free = left = untouched = 0, stoodAt = Vector3(1000);
            std::ranges::fill(standing, 0.f);
            return false;
        }
        trial.time += Frame;
        NoteTouch(ball);
        NoteBall(ball);
        NoteCars();
        return false;
    }

    MatchTrial Result()
    {
        const int team = match.Me()->teamIndex;
        trial.goals = {match.TeamByIndex(team)->score, match.AnotherTeam(team).score};
        trial.playersGoals = match.Me()->goals;
        trial.crowded = float(heaps) / float(std::max(1, frames));
        trial.playersShare = float(playersTouches) / float(std::max(1, touches));
        trial.place = match.GetMyFinishPosition() + 1;
        for (const auto& driver : match.players)
            trial.knockOuts += driver->LvlKill;
        return trial;
    }

private:
    void NoteGoal(const FootBallItem& ball)
    {
        const int now = match.TeamByIndex(1)->score + match.TeamByIndex(2)->score;
        if (now <= sum)
            return;
        sum = now;
        const auto scorer = std::ranges::find_if(match.players, [&](const auto& driver)
                                                 { return driver->goals > goals[std::size_t(driver->index)]; });
        if (scorer == match.players.end())
        {
            ++trial.ownGoals, trial.scorers.emplace_back("own goal");
            trial.playersOwnGoals += ball.lastHiter == match.me;
        }
        else
            ++goals[std::size_t((*scorer)->index)], trial.scorers.push_back((*scorer)->name);
        trial.scorers.back() += isCarried ? "+" : "";
    }

    void NoteTouch(const FootBallItem& ball)
    {
        if (ball.lastHiter != lastHiter && ball.lastHiter >= 0)
        {
            ++touches, playersTouches += ball.lastHiter == match.me;
            const int its = match.players[std::size_t(ball.lastHiter)]->teamIndex;
            trial.possessions += lastTeam != 0 && its != lastTeam;
            lastTeam = its;
        }
        lastHiter = ball.lastHiter;
        isCarried = bool(ball.owner);
    }

    void NoteBall(const FootBallItem& ball)
    {
        const Vector3 place = ball.Owner().Position();
        if (ball.owner || Distance(place, stoodAt) > 3)
            free = left = 0, stoodAt = place;
        trial.ballStood = std::max(trial.ballStood, free += Frame);
        int near = 0;
        bool isTouched = false, isAttended = false;
        for (const auto& driver : match.players)
        {
            const CarScript& car = *driver->currentCar;
            const float far = Distance(car.Owner().Position(), place);
            near += far < 7, isTouched |= far < 4, isAttended |= far < 8 && !car.isDestroyed;
        }
        ++frames, heaps += near > 3;
        left = isAttended ? 0 : left + Frame;
        trial.ballLeft = std::max(trial.ballLeft, left);
        untouched = isTouched ? 0 : untouched + Frame;
        trial.untouched = std::max(trial.untouched, untouched);
    }

    void NoteCars()
    {
        for (const auto& driver : match.players)
        {
            const CarScript& car = *driver->currentCar;
            const bool stands = !car.isDestroyed && Length(car.cachedRigidBody()->Velocity()) < 0.7f;
            float& seconds = standing[std::size_t(driver->index)];
            seconds = stands ? seconds + Frame : 0;
            if (isPlayerDriving || driver->index != match.me)
                trial.carStood = std::max(trial.carStood, seconds);
        }
    }

    FootBallMissionController& match;
    const bool isPlayerDriving;
    MatchTrial trial;
    std::vector<float> standing; // seconds, per player
    std::vector<int> goals;      // per player
    int sum = 0, lastTeam = 0, lastHiter = -1;
    int frames = 0, heaps = 0, touches = 0, playersTouches = 0;
    float free = 0, left = 0, untouched = 0; // seconds
    Vector3 stoodAt{0};
    bool isCarried = false; // in the previous frame, because a goal takes the ball from its owner
};

MatchTrial MatchTrial::Play(const std::string& map, Who who)
{
    auto& match = *Copy(Template(map)).Get<FootBallMissionController>();
    Begin(match);
    DisableControls();
    CarScript& mine = *match.MyCar();
    if (who == Who::Autopilot)
    {
        AI_Football& bot = mine.Owner().Add<AI_Football>();
        bot.botPlayerIndex = match.Me();
        bot.InitBot();
        bot.botFavoriteSpeedMin = match.players[3]->currentCar->myAi->botFavoriteSpeedMin;
    }
    else if (who != Who::Nobody)
        mine.Owner().Add<MatchPlayer>().isPractised = who == Who::Practised;
    else
        mine.SetAcceleration(false, false, 0);

    Spectator spectator(match, who != Who::Nobody);
    RunUntil([&] { return spectator.SeesTheEnd(); }, LongestMatch);
    RunUntil([&] { return match.IsDriverFinished(match.me); }, 1);
    return spectator.Result();
}
