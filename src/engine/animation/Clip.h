#pragma once
// A movement, written once and played on any object: data/clips/*.txt, a line for each thing that moves.
//     /LobbyShow time=0.4                          seconds; motion=Slide if not told
//       .Top dy=160,0                              from, to. dx and dy count from where it stands
//       .Play scale=0.6,1 motion=Pop start=0.2 time=0.25
//       .Title Text color.a=[0,0 0.1,1 0.4,1]      any field of a component; keys: time,value or time,value,slope
//       .Box call=Open start=0.3                   an operation of one of its components
//     /Shake time=0.3 loop=true dx=[0,0 0.1,8 0.2,-8 0.3,0]      words on its own line: the object that plays it
// Objects have x y z, dx dy, scale, turn (clockwise on the screen), yaw, pitch, alpha and active.
#include "engine/animation/Motion.h"
#include "engine/core/Object.h"
#include <string>
#include <string_view>
#include <vector>

struct ClipTrack
{
    std::string path, component, field; // without a component: a word of the object, or a call
    int number = 1;                     // the second component of a class
    Curve curve;
    float start = 0;
    std::string call; // with its value: "Open(3)"
    int line = 0;
};

struct Clip
{
    std::string name, file;
    float length = 0; // seconds
    bool loop = false;
    std::vector<ClipTrack> tracks;

    static const Clip* Find(std::string_view name); // none, and logged, when there is none
    static int LoadAll();                           // how many errors there were; they are logged
    static void Forget();
};

// A clip on one object.
class BoundClip
{
public:
    void Bind(const Clip& clip, Object& root); // what is not there is logged
    const Clip* Bound() const { return clip; }
    void Sample(float time, float weight = 1) const; // puts everything to where it is at that time
    void Call(float from, float to) const;           // what lies between: after `from`, up to `to`

private:
    struct Target
    {
        const ClipTrack* track;
        Ref<Object> object;
        Ref<Component> component;
        const Field* field = nullptr;
        int axis = -1; // of a field with several numbers
    };
    static void Set(const Target& target, float value, float weight);
    const Clip* clip = nullptr;
    std::vector<Target> targets;
};
