#include "multiplayer/NetProblemIndicator.h"

#include "combat/InvulCar.h"
#include "engine/drawing/Model.h"
#include "profile/Library.h"

void NetProblemIndicator::SetEffect(bool isEnable)
{
    if (std::exchange(isOnEffect, isEnable) == isEnable)
        return;
    if (!isEnable)
    {
        for (const Worn& worn : std::exchange(wasLib, {}))
            if (worn.model)
                worn.model->SetSharedMaterial(worn.material);
        return;
    }
    if (InvulCar* blinking = Owner().Get<InvulCar>())
        blinking->SwitchMeshSolid(true); // solid, because the current materials are restored later
    const std::shared_ptr<Material> effectMat = Material::Find(Library::instance().networkProbkemMaterial);
    for (Model* model : Owner().GetAllBelow<Model>(/*inactiveToo*/ true))
    {
        wasLib.push_back({*model, model->SharedMaterial()});
        model->SetSharedMaterial(effectMat);
    }
}

DESCRIBE(NetProblemIndicator, Component);
