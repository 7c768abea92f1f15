#pragma once
#include "engine/core/Component.h"

class Model;
struct Material;

// Tints a car whose game is not heard of.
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
    std::vector<Worn> wasLib; // while it is tinted
    bool isOnEffect = false;
};
