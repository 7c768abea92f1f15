#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class EndlessMap_Info;
class EndlessModeSection;
class Graph;

// Obstacles on the delivery road, all created while the level loads. Placing one reuses the oldest.
class EndlessPool : public Component
{
public:
    Ref<Object> tire, box, big, barikade, barrel; // templates

    void InitPoolObject();
    Object& GetObj(const Object& point) { return GetSomeItem(FreeObj, point, point.Rotation()); } // a tyre or a box
    Object& GetBigObj(const Object& point) { return GetSomeItem(FreeBigObj, point, point.Rotation()); }
    Object& GetBarikadeObj(const Object& point) { return GetSomeItem(FreeBarikade, point, point.Rotation()); }
    Object& GetBurrel(const Object& point) { return GetSomeItem(Burrel, point, NoTurn); } // upright
    std::vector<Object*> OnRoad() const;

private:
    using Objects = std::vector<Ref<Object>>;
    static Object& GetSomeItem(Objects& list, const Object& point, Quaternion rotation);
    Objects FreeObj, FreeBigObj, FreeBarikade, Burrel;
};

// Builds the delivery road ahead of the truck, section by section, and removes the sections behind it.
class Generator : public Component
{
public:
    static inline Ref<Generator> instance;

    void TruckEnterSection(const EndlessModeSection& section); // the truck has reached a checkpoint in this section
    int CheckpointsOfPlan() const;                             // excludes the first section and the depot
    const std::vector<Ref<EndlessModeSection>>& Road() const { return currentWay; } // oldest section first
    Graph* Roads() const;

private:
    void OnStarted() override;
    void InitSections();
    void StartInit();
    void PasteSectionByID(const EndlessModeSection& kind, int planIndex);
    void AttachSection(EndlessModeSection& section);
    void InitObj(const EndlessModeSection& section, int count);
    void AddNextSection();
    void CropLast();
    Ref<EndlessModeSection> CopyOf(const EndlessModeSection& kind) const; // the copy that was used longest ago

    std::vector<Ref<EndlessModeSection>> _listOfSectionPrafab; // templates; the road starts with the first one
    Ref<EndlessModeSection> _finishSection;
    Ref<Object> waterPrefab;
    Ref<EndlessMap_Info> mapInfo;
    Ref<EndlessPool> pool;
    Ref<Graph> graph;
    std::vector<Ref<EndlessModeSection>> currentWay;
    std::vector<Ref<EndlessModeSection>> listOfSpawnedSections; // least recently used first
    std::vector<Ref<Object>> listOfSpawnedWaters;               // least recently used first
    int nowCheckpointIndex = 0;
    int currentSection = 0; // index into EndlessMap_Info::LevelSettings; the depot follows the last one
};
