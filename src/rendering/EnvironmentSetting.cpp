#include "rendering/EnvironmentSetting.h"

#include "app/Constants.h"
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

void QualityChanger::OnCreated()
{
    const bool low = Constants::instance().isLowWuality;
    for (const Ref<Model>& each : renderers)
        if (each)
            each->SetSharedMaterial(Material::Find(low ? lowQualityMaterial : highQualityMaterial));
        else
            LogError("QualityChanger miss renderer (", Owner().Name(), ")");
}

void MaterialSetter::OnStarted()
{
    const Vector3 from = -ligtVector->Forward();
    if (const Model* model = Owner().Get<Model>(); model && model->SharedMaterial())
        model->SharedMaterial()->Set(shaderVariableName, Vector4(from, 1));
}

Routine InfoToReflMaterial::Tell()
{
    const Vector3 middle = boundingBox->Position(), half = boundingBox->LocalScale() / 2.f;
    while (!Owner().Get<Model>()->SharedMaterial())
        co_yield EndOfFrame();
    Material& material = *Owner().Get<Model>()->SharedMaterial();
    material.Set("_BBoxMin", Vector4(middle - half, 0));
    material.Set("_BBoxMax", Vector4(middle + half, 0));
    material.Set("_EnviCubeMapPos", Vector4(middle, 0));
}

DESCRIBE_RECORD(SwitchMaterial, from, to);
DESCRIBE(EnvironmentSetting, Component, postFix, recipe, env, weather, lutTexture, blendAmount, colorMaskCamera, layers,
         Quad, LigtBeam, materials);
DESCRIBE(EnvironmentMaterialSetting, Component, mesh);
DESCRIBE(QualityChanger, Component, renderers, lowQualityMaterial, highQualityMaterial);
DESCRIBE(MaterialSetter, Component, ligtVector, shaderVariableName);
DESCRIBE(InfoToReflMaterial, Component, boundingBox);
