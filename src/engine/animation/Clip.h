#pragma once
// An animation that can be played on any object. data/clips/*.txt has one line per object that moves:
//     /LobbyShow time=0.4                          seconds; uses motion=Slide by default
//       .Top dy=160,0                              from, to; dx and dy are relative to its normal position
//       .Play scale=0.6,1 motion=Pop start=0.2 time=0.25
//       .Title Text color.a=[0,0 0.1,1 0.4,1]      a numeric field of a component; keys: time,value[,slope]
//       .Box call=Open start=0.3                   calls an operation of one of its components
//     /Shake time=0.3 loop=true dx=[0,0 0.1,8 0.2,-8 0.3,0]      fields here move the object that plays the clip
// Objects have x, y, z, dx, dy, scale, turn (clockwise on the screen), yaw, pitch, alpha and active.
#include "engine/animation/Motion.h"
#include "engine/core/Object.h"
#include <string>
#include <string_view>
#include <vector>

struct ClipTrack
{
    std::string path, component, field; // without a component: a field of the object, or a call
    int number = 1;                     // 2 for the second component of that class
    Curve curve;
    float start = 0;
    std::string call; // including its argument: "Open(3)"
    int line = 0;
};

struct Clip
{
    std::string name, file;
    float length = 0; // in seconds
    bool loop = false;
    std::vector<ClipTrack> tracks;

    static const Clip* Find(std::string_view name); // logs an error and returns null if there is none
    static int LoadAll();                           // returns the number of errors; they are logged
    static void Forget();
};

// A clip together with the objects that it moves.
class BoundClip
{
public:
    void Bind(const Clip& clip, Object& root); // logs everything that `root` lacks
    const Clip* Bound() const { return clip; }
    void Sample(float time, float weight = 1) const; // sets everything to its value at that time, or blends towards it
    void Call(float from, float to) const;           // runs calls later than `from`, up to and including `to`

private:
    struct Target
    {
        const ClipTrack* track;
        Ref<Object> object;
        Ref<Component> component;
        const Field* field = nullptr;
        int axis = -1; // index of the number in a field that has several
    };
    static std::string FindField(Target& target);
    static void Set(const Target& target, float value, float weight);
    const Clip* clip = nullptr;
    std::vector<Target> targets;
};
