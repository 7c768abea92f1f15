#pragma once
// A car on flat ground, in a minimal round whose rules each test can change.
#include "engine/core/Component.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include <gtest/gtest.h>

class CarScript;

class TestRound : public Component, public RoundView
{
public:
    Ref<CarScript> myCar;
    bool drive = true, waitsAfterDeath = true, names = true;
    int respawns = 0;
    std::vector<std::unique_ptr<Driver>> drivers;

    bool IsRound() const override { return true; }
    bool CarsDrive() const override { return drive; }
    bool SetName() const override { return names; }
    bool RespaunAfter() const override { return waitsAfterDeath; }
    std::span<const std::unique_ptr<Driver>> Drivers() const override { return drivers; }
    CarScript* MyCar() const override { return myCar.Get(); }
    void RespawnCar(CarScript& car) override;
};

struct CarTest : testing::Test
{
    void SetUp() override;
    void TearDown() override;
    static void Run(float seconds, float frame = 1 / 60.f);
    static void Drive(CarScript& car, float heading, float seconds, bool gas = true, bool brake = false);
    CarScript& AddCar(Vector3 at = Vector3(0), float yaw = 0);

    Ref<TestRound> round;
    int errors = 0;
};
