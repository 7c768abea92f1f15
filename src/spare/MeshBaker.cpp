#include "spare/MeshBaker.h"

#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Model.h"

void MeshBaker::OnStarted()
{
    myMesh = Owner().Get<Model>();
    Gather();
    Merge();
    for (std::size_t i = meshFilters.size(); i-- > 0;)
        if (meshFilters[i] != myMesh)
            meshFilters[i]->Owner().Destroy(*meshFilters[i]);
}

void MeshBaker::Gather()
{
    for (Model* model : Owner().GetAllBelow<Model>(/*alsoInactive*/ true))
        meshFilters.emplace_back(model);
    materialsGroup.assign(meshFilters.size(), 0);
    for (std::size_t i = 0; i < meshFilters.size(); ++i)
    {
        const std::shared_ptr<Material>& material = meshFilters[i]->SharedMaterial();
        if (meshFilters[i] == myMesh || !material)
            continue;
        const auto known = std::ranges::find(materials, material);
        materialsGroup[i] = int(known - materials.begin());
        if (known == materials.end())
            materials.push_back(material);
    }
}

void MeshBaker::Merge()
{
    constexpr int greyStep = 50;
    Mesh merged;
    merged.name = Join(Owner().Name(), " merged");
    std::vector<std::uint16_t> receivers; // triangles that cast no shadow; added last
    const Matrix4 toRoot = glm::inverse(Owner().World());
    for (std::size_t i = 0; i < meshFilters.size(); ++i)
    {
        const Mesh* mesh = meshFilters[i]->SharedMesh();
        if (meshFilters[i] == myMesh || !mesh)
            continue;
        const std::size_t first = merged.vertices.size();
        if (first + mesh->vertices.size() > 65536)
        {
            LogError(merged.name, " has more vertices than one mesh can hold");
            break;
        }
        const Matrix4 toOwn = toRoot * meshFilters[i]->Owner().World();
        const glm::mat3 turned(toOwn);
        const bool isMirrored = glm::determinant(turned) < 0;
        for (MeshVertex corner : mesh->vertices)
        {
            corner.place = Vector3(toOwn * Vector4(corner.place, 1));
            const Vector3 normal =
                Normalized(turned * Vector3(corner.normal[0], corner.normal[1], corner.normal[2])) * 127.f;
            for (int axis = 0; axis < 3; ++axis)
                corner.normal[axis] = std::int8_t(std::lround(normal[axis]));
            Paint(corner, *meshFilters[i]);
            merged.bounds.low = merged.vertices.empty() ? corner.place : glm::min(merged.bounds.low, corner.place);
            merged.bounds.high = merged.vertices.empty() ? corner.place : glm::max(merged.bounds.high, corner.place);
            merged.vertices.push_back(corner);
            colors.push_back({std::uint8_t(greyStep * i), std::uint8_t(materialsGroup[i])});
        }
        for (std::size_t at = 0; at + 2 < mesh->indices.size(); at += 3)
        {
            std::vector<std::uint16_t>& triangles = at < mesh->casters ? merged.indices : receivers;
            for (const std::size_t corner : {at, at + (isMirrored ? 2 : 1), at + (isMirrored ? 1 : 2)})
                triangles.push_back(std::uint16_t(first + mesh->indices[corner]));
        }
    }
    merged.casters = std::uint32_t(merged.indices.size());
    merged.indices.insert(merged.indices.end(), receivers.begin(), receivers.end());
    LogInfo("Colors count: ", colors.size(), " vertexes: ", merged.vertices.size());
    myMesh->SetOwnMesh(std::move(merged));
}

// Bakes the colours that the material or the model would add when drawing.
void MeshBaker::Paint(MeshVertex& corner, const Model& from) const
{
    const BuiltModel* model = BuiltModel::Find(from.mesh);
    const Material none, &material = from.SharedMaterial() ? *from.SharedMaterial() : none;
    const auto choose = [](const Color& wanted, const Color& own) { return wanted.a > 0 ? wanted : own; };
    Color color{1, 1, 1, 1};

    switch (corner.Slot())
    {
    case ColorSlot::Paint:
    case ColorSlot::PaintDark:
        color = choose(material.color, model ? model->paint : color);
        if (corner.Slot() == ColorSlot::PaintDark)
            color = {color.r * DarkPaintBrightness, color.g * DarkPaintBrightness, color.b * DarkPaintBrightness, 1};
        break;
    case ColorSlot::Accent:
        color = choose(material.accent, model ? model->accent : color);
        break;
    case ColorSlot::Accent2:
        color = choose(material.accent2, model ? model->accent2 : color);
        break;
    default:
        break;
    }
    const float parts[] = {color.r, color.g, color.b}, cover[] = {material.cover.r, material.cover.g, material.cover.b};
    for (int i = 0; i < 3; ++i)
        corner.color[i] =
            std::uint8_t(std::lround(Lerp(float(corner.color[i]) * parts[i], 255 * cover[i], material.cover.a)));
    corner.slotAndPart = 0; // no colour slot and no moving part
}

DESCRIBE(MeshBaker, Component);
