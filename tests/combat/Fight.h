#pragma once
// Rounds for tests of combat: two to four cars on an empty plain, with health 100, no defences and nobody driving.
#include "../modes/Rounds.h"
#include "app/Constants.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "engine/physics/Body.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarScript.h"

struct Fight : WithRound
{
    void SetUp() override
    {
        PretendData("scenes/Plain.txt", R"(
/Map MapInfo
/Ground layer=ground MeshCollider points=[-900,0,-900 -900,0,900 900,0,900 900,0,-900] corners=[0 1 2 0 2 3]
/A position=0,0.1,0 RespawnPoint
/B position=60,0.1,0 RespawnPoint pos=1
/C position=120,0.1,0 RespawnPoint pos=2
/D position=180,0.1,0 RespawnPoint pos=3
)");
        PretendData("templates/Plain.txt", "/PlainRound GameMissionController levelName=Plain AI_Deathmatch "
                                           "AI_Deathmatch AI_Deathmatch AI_Deathmatch\n");
        WithRound::SetUp();
        round = Start<GameMissionController>("PlainRound");
        PlayerScript::playerScript().cariera.gameWins[round->GameType()] = 1; // no newcomer's mercy
        round->FirstTap();
        RunUntil([&] { return round->IsPlay(); }, 6);
        for (int i = 0; i < int(round->players.size()); ++i)
        {
            Health(i).SetMaxHP(100);
            Health(i).Reborn();
        }
        Run(0.1f);
    }

    CarScript& Car(int player) { return *round->players[std::size_t(player)]->currentCar; }
    DamagerRootNode& Health(int player) { return *Car(player).GetRootNode(); }
    void Hit(int victim, float amount, DamageType type = DamageType::rocket, int by = 1)
    {
        Damage::SendDamage(amount, by, Health(victim), type);
    }
    void Place(int player, Vector3 at, float yaw = 0, float speed = 0)
    {
        Car(player).CarReborn(true);
        Car(player).NetRespawnSync(at, Turn(yaw, Up));
        Car(player).cachedRigidBody()->SetVelocity(Car(player).Owner().Forward() * speed);
    }
    Ref<GameMissionController> round;
};
