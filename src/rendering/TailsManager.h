#pragma once
#include "engine/core/Component.h"

class AudioSource;
class CarScript;
class Collider;
class Particles;
class Trail;
class WheelPower;

// Shows skid marks and dust, and plays tyre sounds, on one type of ground.
class Tail : public Component
{
public:
    std::string tagName = "Asphalt";
    std::vector<std::string> audioClips;      // one is chosen at random
    Ref<Object> trailPrefab, particlesPrefab; // templates, copied for each rear wheel
    bool isParticlesAlways = false, isTrailsAlways = false, isAudioAlways = false; // also without sliding
    float volumeChangeSpeed = 5;                                                   // per second

    void InitForCar(const CarScript& car);
    void SetCurrentTailTag(const Collider* surface, bool isNeedToShow, bool isCarMove);

private:
    struct Mark
    {
        Ref<Trail> trail;
        Ref<WheelPower> wheel;
    };
    void StartTrail();
    void StopTrail();
    void StartDust();
    void StopDust();
    void StartAudio();
    void StopAudio();
    void FadeTo(float volume);
    Routine Fade();
    std::vector<Ref<Particles>> particles;
    std::vector<Mark> trails;
    Ref<AudioSource> audioSource;
    float target = 0; // target volume
    RoutineHandle soundVolRount;
};

// Controls the skid marks, dust and tyre sounds of the player's car, and of all cars in test scenes without a round.
// Each child is a Tail for one type of ground. Must be inside a car.
class TailsManager : public Component
{
public:
    static bool IsFor(const CarScript& car); // returns false for cars that use TrailManagerVer

private:
    void OnStarted() override;
    void OnFrame() override;
    void CropTrails(CarScript&);
    Ref<CarScript> car;
    Ref<WheelPower> wheel; // rear wheel that determines the ground
    std::vector<Ref<Tail>> myTails;
};
