#include "Fight.h"

#include "ai/AI_Deathmatch.h"
#include "profile/Library.h"

const std::vector<Ref<Driver>>& PlainFight::GetRacers()
{
    racers.clear();
    for (const auto& driver : players)
        racers.emplace_back(driver.get());
    return racers;
}
DESCRIBE(PlainFight, GameMissionController);

void Fight::SetUp()
{
    OverrideData("scenes/Plain.txt", R"(
/Map MapInfo
/Ground layer=ground MeshCollider points=[-900,0,-900 -900,0,900 900,0,900 900,0,-900] corners=[0 1 2 0 2 3]
/A position=0,0.1,0 RespawnPoint
/B position=60,0.1,0 RespawnPoint pos=1
/C position=120,0.1,0 RespawnPoint pos=2
/D position=180,0.1,0 RespawnPoint pos=3
)");
    OverrideData("templates/Plain.txt",
                 "/PlainRound PlainFight levelName=Plain AI_Deathmatch AI_Deathmatch AI_Deathmatch AI_Deathmatch\n");
    WithRound::SetUp();
    round = Start<GameMissionController>("PlainRound");
    for (AI_Deathmatch* bot : round->Owner().GetAll<AI_Deathmatch>())
        bot->SetOn(false);
    PlayerScript::playerScript().cariera.gameWins[round->GameType()] = 1; // disables the protection for new players
    round->FirstTap();
    RunUntil([&] { return round->IsPlay(); }, 6);
    for (int i = 0; i < int(round->players.size()); ++i)
    {
        Health(i).SetMaxHP(100);
        Health(i).Reborn();
    }
    Run(0.1f);
}

void Fight::Place(int player, Vector3 at, float yaw, float speed)
{
    Car(player).CarReborn(true);
    Car(player).NetRespawnSync(at, Turn(yaw, Up));
    Car(player).cachedRigidBody()->SetVelocity(Car(player).Owner().Forward() * speed);
}

PowerUpsManager::PowerUp& Fight::Use(int player, PowerUpType type, int kind)
{
    const Library& library = Library::instance();
    const std::vector<ShopPowerUp>* const lists[] = {&library.shop_PowerUpFire, &library.shop_PowerUpDrop,
                                                     &library.shop_PowerUpBuff};
    auto& slot = round->players[std::size_t(player)]->powerups->powerups[std::size_t(type)];
    slot = PowerUpsManager::GetPowerUp(lists[int(type)]->at(std::size_t(kind)), 0);
    slot->myDriver = round->players[std::size_t(player)].get();
    round->CarActivateAnility(int(type), player);
    return *slot;
}
