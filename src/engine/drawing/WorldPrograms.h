#pragma once
// The shader programs that draw the world, and their uniforms.
#include "engine/maths/Maths.h"
#include "Gl.h"
#include <array>
#include <string>

class DrawnLevel;

enum Variant : unsigned // flags: variants of the program for levels and models
{
    WithParts = 1,
    WithLookup = 2,
    Dissolving = 4,
    SeeThrough = 8,
    Mirrored = 16, // reflected in the ground
    Sunny = 32,    // without shadows
    Near = 64,     // with the shadows that models cast on each other
    VariantCount = 128
};

enum TextureUnit // the same for all programs
{
    ShadowUnit = 1, // unit 0 is used while textures are created
    NoiseUnit,
    LookupUnit,
    NearUnit,
    ModelShadowUnit
};

struct Program
{
    GlProgram program;
    int view, eye, toSun, sun, sky, ground, fog, gradeA, gradeB, gradeC; // uniforms of the camera and the theme
    int toShadows, toNear;
    int parts, slots, cover, look; // uniforms of a model
    int plane, darkness, lift, placed, finer, background;
    unsigned knows = 0; // number of the view whose uniforms are set
    const DrawnLevel* level = nullptr;

    void Make(const char* name, const std::string& corner, std::string_view pixel, const std::string& defines);
};

struct WorldPrograms
{
    Program pressed, modelShadow, nearest;          // shadows of models
    Program blend, blendLookup, paint, paintLookup; // effects; marks painted on a level
    Program sky, skyLookup;

    WorldPrograms();
    Program& Lit(unsigned variant); // for levels and models; compiled at the first use

private:
    std::array<Program, VariantCount> lit;
};
