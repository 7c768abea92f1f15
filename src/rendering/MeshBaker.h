#pragma once
#include "engine/core/Component.h"

class Model;
struct Material;
struct MeshCorner;

// Makes one mesh of all models below it, before its first frame: one draw instead of many, for what never moves again.
// Each keeps its colours, painted over as its material says.
class MeshBaker : public Component
{
public:
    struct Mark // of each corner
    {
        std::uint8_t grey;     // tells the children apart: 50 more for each, beginning anew after 255
        std::uint8_t material; // in `materials`
    };
    const std::vector<Mark>& marks() const { return colors; }

private:
    void OnStarted() override;
    void Gather();
    void Merge();
    void Paint(MeshCorner& corner, const Model& from) const;
    std::vector<Ref<Model>> meshFilters; // the own one too, and first
    Ref<Model> myMesh;
    std::vector<std::shared_ptr<Material>> materials; // in order of their first appearance
    std::vector<int> materialsGroup;                  // for each mesh; 0 without a material
    std::vector<Mark> colors;
};
