#pragma once
#include "engine/core/Component.h"

class Model;
struct Material;
struct MeshVertex;

// Merges all models below this object into one mesh before the first frame, to save draw calls. They can't move after
// that. The colours of their materials are baked into the mesh.
class MeshBaker : public Component
{
public:
    struct Mark // for each vertex
    {
        std::uint8_t grey;     // 50 times the index of the merged model, modulo 256
        std::uint8_t material; // index into `materials`
    };
    const std::vector<Mark>& marks() const { return colors; }

private:
    void OnStarted() override;
    void Gather();
    void Merge();
    void Paint(MeshVertex& corner, const Model& from) const;
    std::vector<Ref<Model>> meshFilters; // the first is the Model of this object
    Ref<Model> myMesh;
    std::vector<std::shared_ptr<Material>> materials;
    std::vector<int> materialsGroup; // index into `materials` for each mesh; 0 without a material
    std::vector<Mark> colors;
};
