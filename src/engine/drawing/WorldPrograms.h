#pragma once
// The programs that draw the world, and what they are told about it.
#include "engine/maths/Maths.h"
#include "Gl.h"
#include <array>
#include <string>

class DrawnLevel;

enum Variant : unsigned // of the program for levels and models; any sum of them
{
    WithParts = 1,
    WithLookup = 2,
    Dissolving = 4,
    SeeThrough = 8,
    Mirrored = 16, // in the ground
    Sunny = 32,    // without any shadows
    Near = 64,     // in the shadow of what moves
    VariantCount = 128
};

enum Unit // where the pictures are bound, for all programs
{
    ShadowUnit = 1, // 0 takes each new picture while it is made
    NoiseUnit,
    LookupUnit,
    NearUnit,
    FallenUnit
};

struct Program
{
    GlProgram program;
    int view, eye, toSun, sun, sky, ground, fog, gradeA, gradeB, gradeC; // of the camera and the theme
    int toShadows, toNear;
    int parts, slots, cover, look; // of a model
    int plane, darkness, lift, placed, finer, background;
    unsigned knows = 0; // the view whose values it has
    const DrawnLevel* level = nullptr;

    void Make(const char* name, const std::string& corner, std::string_view pixel, const std::string& defines);
};

struct WorldPrograms
{
    Program pressed, fallen, nearest;               // shadows of what moves
    Program blend, blendLookup, paint, paintLookup; // what is seen through; what is painted on a level
    Program sky, skyLookup;

    WorldPrograms();
    Program& Lit(unsigned variant); // for levels and models; made when it is wanted first

private:
    std::array<Program, VariantCount> lit;
};
