#pragma once
#include "engine/core/Component.h"

class AudioSource;
class CarScript;
class Collider;
class Particles;
class Trail;
class WheelPower;

// Skid marks, dust and the squeal of tyres on one kind of ground, known by the tag of its object.
class Tail : public Component
{
public:
    std::string tagName = "Asphalt";
    std::vector<std::string> audioClips;                                           // one of them, by chance
    Ref<Object> trailPrefab, particlesPrefab;                                      // templates, for each back wheel
    bool isParticlesAlways = false, isTrailsAlways = false, isAudioAlways = false; // also while it only rolls
    float volumeChangeSpeed = 5;                                                   // a second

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
    float target = 0; // volume
    RoutineHandle soundVolRount;
};

// What the player's car leaves behind; its children are the kinds of ground. Sits inside the car.
class TailsManager : public Component
{
public:
    static bool IsFor(const CarScript& car); // in a round only the player sees so closely what his wheels do

private:
    void OnStarted() override;
    void OnFrame() override;
    void CropTrails(CarScript&);
    Ref<CarScript> car;
    Ref<WheelPower> wheel; // the back one that decides
    std::vector<Ref<Tail>> myTails;
};
