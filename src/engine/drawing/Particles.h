#pragma once
#include "engine/drawing/Effect.h"
#include <array>
#include <limits>

enum class ParticleLook : std::uint8_t
{
    Cloud, // dust, smoke or flames: a lump, darker on the side away from the light
    Halo,  // soft glow
    Spark, // streak along its path
    Chip   // tumbling splinter
};

// Emits particles that fly along the object's forward direction, drift and fade. They live on when emission stops.
class Particles : public Effect
{
public:
    // --- emission
    float delay = 0;          // seconds before the emission starts
    float rate = 20;          // particles per second
    float perMetre = 0;       // additional particles per metre that the object moves
    int burst = 0;            // additional particles at the start
    float duration = 0;       // seconds; 0: until Stop
    bool playsAtStart = true; // each time the object is enabled
    bool emits = true;        // false: keeps playing, but emits nothing new

    // --- each particle; pairs are random ranges
    ParticleLook look = ParticleLook::Cloud;
    Vector2 life{0.8f, 1.2f};
    Vector2 speed{1, 2};
    float spread = 20;             // degrees away from forward
    Vector3 area{0, 0, 0};         // size of the box in which particles start
    Vector3 push{0, 0, 0};         // acceleration in m/s²; y is negative for debris, positive for smoke
    float drag = 0;                // per second: at 5, particles lose a tenth of their speed in 0.02 s
    Vector2 startSize{0.5f, 0.5f}; // diameter in metres
    float grow = 2;                // final size, as a multiple of the start size
    float turn = 0;                // highest rotation speed in degrees per second, in either direction
    bool follows = false;          // particles move with the object instead of staying behind

    // --- color over the lifetime: start, middle, end
    std::array<Color, 3> colors{Color{1, 1, 1, 1}, Color{1, 1, 1, 1}, Color{1, 1, 1, 0}};
    float light = 0;    // 0: covers what is behind, 1: only adds light
    bool burns = false; // flames: the side away from the light isn't darker, but has the particle's next color

    // Starts, restarts or resumes the emission. Particles in the air stay.
    void Play();
    void Stop();  // ends the emission
    void Pause(); // freezes all particles until Play
    void Clear();
    void PlayTree(); // plays all Particles at and below the object
    void StopTree();
    void SetEmission(bool on) { emits = on; }
    void MakeRoom(); // reserves memory for all particles; otherwise that happens when the object is first enabled
    bool IsPlaying() const; // also true while particles are in the air; the same with and without drawing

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
    static constexpr double Infinity = std::numeric_limits<double>::infinity();
    // Start and end of the emission, in game time. `end` is Infinity if the emission lasts until Stop, and -Infinity if
    // there was none since Clear.
    double began = 0, end = -Infinity;
    float owed = 0; // fraction of a particle, carried over to the next frame
    Vector3 wasAt{0, 0, 0};
    bool playing = false, paused = false, burstDue = false;
};
