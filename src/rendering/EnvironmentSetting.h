#pragma once
#include "engine/core/Component.h"

class ColorGrading;
class EnvironmentMaterialSetting;
class Model;
class Camera;

enum class EnviromentEnum
{
    Day,
    NightRain,
    Night,
    Rain
};

struct SwitchMaterial // by name
{
    std::string from, to;
};

// Another light and weather for a level: night, rain. The round hangs it below its camera once the level is there.
class EnvironmentSetting : public Component
{
public:
    std::string postFix; // of the map's picture, and of the round's template
    std::string recipe;  // ending of the level's own recipe in this light; empty: the plain one
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> weather;    // not at low quality
    std::string lutTexture; // recolors the picture; empty: what the camera has
    float blendAmount = 0;
    Ref<Camera> colorMaskCamera; // what is on `layers` keeps its colors
    std::uint32_t layers = 0;
    Ref<Object> Quad, LigtBeam;            // templates that cars wear: a shadow, their lights
    std::vector<SwitchMaterial> materials; // in this order; a later one sees what an earlier one did

    Ref<ColorGrading> mapCamera; // of the round's camera; the round sets it
    std::vector<Ref<EnvironmentMaterialSetting>> mesh;

    Routine Init(); // once all that belongs to the level has registered
    void AddMeshRenderer(EnvironmentMaterialSetting& renderer) { mesh.push_back(renderer); }
};

// On a model of the level whose material a variant may change.
class EnvironmentMaterialSetting : public Component // placed by nobody
{
public:
    Ref<Model> mesh; // none: the one beside it

private:
    void OnStarted() override;
    Routine Register();
};

// Models that wear a simpler material on weak machines.
class QualityChanger : public Component // placed by nobody
{
public:
    std::vector<Ref<Model>> renderers;
    std::string lowQualityMaterial, highQualityMaterial;

private:
    void OnCreated() override;
};

// Tells the material beside it where the light comes from.
class MaterialSetter : public Component // placed by nobody
{
public:
    Ref<Object> ligtVector;
    std::string shaderVariableName;

private:
    void OnStarted() override;
};

// Tells the material beside it which box it mirrors.
class InfoToReflMaterial : public Component // placed by nobody
{
public:
    Ref<Object> boundingBox;

private:
    void OnStarted() override { StartRoutine(Tell()); }
    Routine Tell();
};
