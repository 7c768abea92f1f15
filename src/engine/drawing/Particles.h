#pragma once
#include "engine/drawing/Effect.h"
#include <array>

enum class ParticleLook : std::uint8_t
{
    Cloud, // dust, smoke, flames: flat, nine corners, a little darker below
    Halo,  // soft light
    Spark, // a streak along its way
    Chip   // a splinter that tumbles
};

// Small things that are thrown out, drift and fade. Emission and life are apart: without emission, what is in the air
// goes on. Directions are the object's: forward is where they fly.
class Particles : public Effect
{
public:
    // --- how many
    float delay = 0;    // seconds from the start
    float rate = 20;    // a second, while it plays
    float perMetre = 0; // as many more on its way
    int burst = 0;      // at once when it starts
    float duration = 0; // seconds that it emits; 0: until somebody stops it
    bool playsAtStart = true;
    bool emits = true; // off: it plays on and throws out nothing new

    // --- each one; pairs are from and to, by chance
    ParticleLook look = ParticleLook::Cloud;
    Vector2 life{0.8f, 1.2f};
    Vector2 speed{1, 2};
    float spread = 20;             // degrees away from forward
    Vector3 area{0, 0, 0};         // size of the box where they begin
    Vector3 push{0, 0, 0};         // m/s², in the world: -9.81 up is a stone, 1 is smoke
    float drag = 0;                // share of the speed lost in a second
    Vector2 startSize{0.5f, 0.5f}; // metres across
    float grow = 2;                // size at the end, in start sizes
    float turn = 0;                // degrees a second, to either side
    bool follows = false;          // they move with the object instead of staying behind

    // --- color over their life: start, middle, end; alpha fades
    std::array<Color, 3> colors{Color{1, 1, 1, 1}, Color{1, 1, 1, 1}, Color{1, 1, 1, 0}};
    float light = 0;    // 0 covers what is behind, 1 only adds light
    bool burns = false; // a flame: its dark side is not darker but as it will be a little later

    // Playing again starts anew; what is in the air stays.
    void Play();
    void Stop();     // ends the emission
    void Pause();    // everything stands in the air, until Play
    void Clear();    // nothing is in the air any more
    void PlayTree(); // with all particles below the object
    void StopTree();
    void SetEmission(bool on) { emits = on; }
    void MakeRoom();        // for all that can fly at once; else its first show does
    bool IsPlaying() const; // or something of it is still in the air; the same whether it is drawn or not

private:
    struct Particle
    {
        Vector3 place, speed;
        float age, life, size, turn, turnSpeed;
    };
    void OnEnabled() override;
    void Move(float seconds) override;
    void AddTo(Blends& blends) const override;
    void Emit(int count, Vector3 from, Vector3 to);
    std::vector<Particle> flying;
    double began = 0, ended = 0; // on the game's clock
    float owed = 0;              // parts of a particle that are still to come
    Vector3 wasAt{0, 0, 0};
    bool playing = false, paused = false, burstDue = false;
};
