#include "rendering/EnvironmentSetting.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Model.h"
#include "round/RoundView.h"

Routine EnvironmentSetting::Init()
{
    if (mapCamera && colorMaskCamera)
    {
        ColorMask& mask = mapCamera->Owner().Add<ColorMask>();
        mask.camera = colorMaskCamera;
        mask.layers = layers;
    }
    if (mapCamera && !lutTexture.empty())
    {
        mapCamera->picture = lutTexture;
        mapCamera->blend = blendAmount;
    }
    for (const Ref<EnvironmentMaterialSetting>& each : mesh)
        for (const SwitchMaterial& change : materials)
        {
            if (!each || !each->mesh)
                break;
            const std::shared_ptr<Material>& worn = each->mesh->SharedMaterial();
            if (!worn)
                LogError("material missing at ", each->mesh->Owner().Name());
            else if (worn->name == change.from)
                each->mesh->SetSharedMaterial(Material::Find(change.to));
        }
    co_yield NextFrame();
}

void EnvironmentMaterialSetting::OnStarted()
{
    if (!mesh)
        mesh = Owner().Get<Model>();
    StartRoutine(Register());
}

Routine EnvironmentMaterialSetting::Register()
{
    co_yield NextFrame();
    co_yield NextFrame();
    while (!RoundView::Now().KnowsEnvironment())
        co_yield EndOfFrame();
    if (EnvironmentSetting* setting = RoundView::Now().Environment(); setting && mesh)
        setting->AddMeshRenderer(*this);
}

DESCRIBE_RECORD(SwitchMaterial, from, to);
DESCRIBE(EnvironmentSetting, Component, postFix, recipe, env, weather, lutTexture, blendAmount, colorMaskCamera, layers,
         Quad, LigtBeam, materials);
DESCRIBE(EnvironmentMaterialSetting, Component, mesh);
