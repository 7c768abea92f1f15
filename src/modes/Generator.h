#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class EndlessMap_Info;
class EndlessModeSection;
class Graph;

// What lies about on the delivery road. All of it is made at loading; what was placed longest ago is placed anew.
class EndlessPool : public Component
{
public:
    Ref<Object> tire, box, big, barikade, barrel; // templates

    void InitPoolObject();
    Object& GetObj(const Object& point) { return GetSomeItem(FreeObj, point, point.Rotation()); } // a tyre or a box
    Object& GetBigObj(const Object& point) { return GetSomeItem(FreeBigObj, point, point.Rotation()); }
    Object& GetBarikadeObj(const Object& point) { return GetSomeItem(FreeBarikade, point, point.Rotation()); }
    Object& GetBurrel(const Object& point) { return GetSomeItem(Burrel, point, NoTurn); } // upright
    std::vector<Object*> OnRoad() const;                                                  // all that has been placed

private:
    using Objects = std::vector<Ref<Object>>;
    static Object& GetSomeItem(Objects& list, const Object& point, Quaternion rotation);
    Objects FreeObj, FreeBigObj, FreeBarikade, Burrel;
};

// Lays the delivery road ahead of the truck, piece by piece, and takes away what lies behind it.
class Generator : public Component
{
public:
    static inline Ref<Generator> instance;

    void TruckEnterSection(const EndlessModeSection& section); // the truck has reached a checkpoint of it
    int CheckpointsOfPlan() const;                             // without those of the first piece and the depot
    const std::vector<Ref<EndlessModeSection>>& Road() const { return currentWay; } // the oldest piece first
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
    Ref<EndlessModeSection> CopyOf(const EndlessModeSection& kind) const; // the one laid longest ago

    std::vector<Ref<EndlessModeSection>> _listOfSectionPrafab; // the first one also begins the road
    Ref<EndlessModeSection> _finishSection;
    Ref<Object> waterPrefab;
    Ref<EndlessMap_Info> mapInfo;
    Ref<EndlessPool> pool;
    Ref<Graph> graph;
    std::vector<Ref<EndlessModeSection>> currentWay;
    std::vector<Ref<EndlessModeSection>> listOfSpawnedSections; // the one laid longest ago first
    std::vector<Ref<Object>> listOfSpawnedWaters;               // as these
    int nowCheckpointIndex = 0;
    int currentSection = 0; // next of the plan; behind its end comes the depot
};
