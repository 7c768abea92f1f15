#pragma once
#include "engine/core/Component.h"

class Model;
struct Material;

// Tints a car whose player has connection problems.
class NetProblemIndicator : public Component
{
public:
    void SetEffect(bool isEnable);

private:
    struct Worn
    {
        Ref<Model> model;
        std::shared_ptr<Material> material;
    };
    std::vector<Worn> wasLib; // original materials, while the car is tinted
    bool isOnEffect = false;
};
