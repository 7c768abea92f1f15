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

struct SwitchMaterial // material names
{
    std::string from, to;
};

// Alternative light and weather for a level, such as night or rain. The round attaches it to its camera once the level
// is loaded.
class EnvironmentSetting : public Component
{
public:
    std::string postFix; // suffix of the names of map images and round templates
    std::string recipe;  // suffix of the level recipe for this light; empty: the normal recipe
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> weather;    // not shown at low quality
    std::string lutTexture; // colour grading; empty: keeps the camera's
    float blendAmount = 0;
    // Works as a switch: if it is set, `lutTexture` doesn't change objects on `layers`. The camera itself never renders
    // anything.
    Ref<Camera> colorMaskCamera;
    std::uint32_t layers = 0;
    Ref<Object> Quad, LigtBeam;            // templates for the shadow and lights of cars; null: the defaults
    std::vector<SwitchMaterial> materials; // not used in any scene; applied in this order to `mesh`

    Ref<ColorGrading> mapCamera; // colour grading of the round's camera; set by the round
    std::vector<Ref<EnvironmentMaterialSetting>> mesh;

    Routine Init(); // call it when all EnvironmentMaterialSettings of the level have registered
    void AddMeshRenderer(EnvironmentMaterialSetting& renderer) { mesh.push_back(renderer); }
};

// Registers a model whose material can be switched by EnvironmentSetting.
class EnvironmentMaterialSetting : public Component // not used in any scene
{
public:
    Ref<Model> mesh; // null: the Model on the same object

private:
    void OnStarted() override;
    Routine Register();
};
