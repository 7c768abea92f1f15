#include "modes/Generator.h"

#include "ai/Graph.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/EndlessMap_Info.h"
#include "modes/EndlessModeGameController.h"
#include "modes/EndlessModeSection.h"

// Sections that exist at the same time: one behind the truck, the one it is on, and two ahead.
static constexpr int LivePieces = 4;

// ---------------------------------------------------------------------------------------------------------------- pool
void EndlessPool::InitPoolObject()
{
    constexpr int ofEach = 10;
    const auto make = [](Objects& list, const Ref<Object>& model) { list.emplace_back(Copy(*model, nullptr, false)); };
    for (int i = 0; i < ofEach; ++i)
    {
        make(FreeObj, tire);
        make(FreeObj, box);
        make(FreeBigObj, big);
        make(FreeBarikade, barikade);
        make(Burrel, barrel);
    }
}

Object& EndlessPool::GetSomeItem(Objects& list, const Object& point, Quaternion rotation)
{
    constexpr int roadObstacles = 19; // layer
    std::ranges::rotate(list, list.begin() + 1);
    Object& item = *list.back();
    item.SetActive(false); // restarts its components
    item.SetPose(point.Position(), rotation);
    for (Object* part : item.Children())
        part->SetLayer(roadObstacles);
    item.SetActive(true);
    if (Body* body = item.Get<Body>())
    {
        body->SetVelocity(Vector3(0));
        body->SetAngularVelocity(Vector3(0));
    }
    return item;
}

std::vector<Object*> EndlessPool::OnRoad() const
{
    std::vector<Object*> placed;
    for (const Objects* list : {&FreeObj, &FreeBigObj, &FreeBarikade, &Burrel})
        for (const Ref<Object>& item : *list)
            if (item && item->IsActive())
                placed.push_back(item.Get());
    return placed;
}

// ---------------------------------------------------------------------------------------------------------------- road
void Generator::OnStarted()
{
    instance = this;
    graph = Owner().Get<Graph>();
    pool = Owner().Get<EndlessPool>();
    mapInfo = dynamic_cast<EndlessMap_Info*>(MapInfo::instance());
    InitSections();
    pool->InitPoolObject();
    if (EndlessModeGameController::Instance()) // null if the scene was opened without a round
        StartInit();
}

void Generator::InitSections()
{
    constexpr int copies = 3, waters = 3;
    for (const Ref<EndlessModeSection>& kind : _listOfSectionPrafab)
        for (int i = 0; i < copies; ++i)
        {
            EndlessModeSection& copy = Copy(*kind);
            copy.idSection = kind;
            copy.Owner().SetActive(false);
            listOfSpawnedSections.emplace_back(copy);
        }
    _finishSection = Copy(*_finishSection);
    _finishSection->Owner().SetActive(false);
    for (int i = 0; i < waters; ++i)
        listOfSpawnedWaters.emplace_back(Copy(*waterPrefab, nullptr, false));
}

// The truck respawns at the first spawn point, which each checkpoint moves to its own position. Sections are removed
// later, so the point must not be a child of one.
void Generator::StartInit()
{
    PasteSectionByID(*_listOfSectionPrafab.front(), -1);
    mapInfo->InitRespawnPoints();
    mapInfo->respawns.at(0)->SetParent(&Owner());
}

Graph* Generator::Roads() const
{
    return graph.Get();
}

int Generator::CheckpointsOfPlan() const
{
    int count = 0;
    for (const EndlessMap_Info::Settigs& piece : mapInfo->LevelSettings)
        if (const Ref<EndlessModeSection> copy = CopyOf(*_listOfSectionPrafab.at(std::size_t(piece.sectionIndex))))
            count += int(copy->checkpoint.size());
    return count;
}

Ref<EndlessModeSection> Generator::CopyOf(const EndlessModeSection& kind) const
{
    const auto found =
        std::ranges::find_if(listOfSpawnedSections, [&](const auto& copy) { return copy->idSection == &kind; });
    return found == listOfSpawnedSections.end() ? Ref<EndlessModeSection>() : *found;
}

template <class T>
static void MoveToEnd(std::vector<Ref<T>>& list, const Ref<T>& item)
{
    const Ref<T> moved = item;
    std::erase(list, moved);
    list.push_back(moved);
}

void Generator::PasteSectionByID(const EndlessModeSection& kind, int planIndex)
{
    const Ref<EndlessModeSection> copy = CopyOf(kind);
    if (!copy)
        return LogError("Oops!");
    MoveToEnd(listOfSpawnedSections, copy);
    if (planIndex < 0)
        return AttachSection(*copy);
    const EndlessMap_Info::Settigs& plan = mapInfo->LevelSettings.at(std::size_t(planIndex));
    if (plan.water)
    {
        const Ref<Object> water = listOfSpawnedWaters.front();
        MoveToEnd(listOfSpawnedWaters, water);
        water->SetParent(copy->fireObjectPosition.Get(), /*keepWorldPose=*/false);
        water->SetLocalPosition(Vector3(0));
        water->SetLocalRotation(NoTurn);
        water->SetActive(true);
    }
    AttachSection(*copy);
    InitObj(*copy, plan.count);
}

void Generator::AttachSection(EndlessModeSection& section)
{
    const Object& anchor = currentWay.empty() ? Owner() : *currentWay.back()->exitPoint;
    section.Owner().SetPose(anchor.Position(), anchor.Rotation());
    section.Owner().SetActive(true);
    currentWay.emplace_back(section);
    graph->AddEndlessWay(section.Way);
    for (const Ref<EndlessCheckpoint>& checkpoint : section.checkpoint)
        checkpoint->IndexChekpoint = nowCheckpointIndex++;
}

void Generator::InitObj(const EndlessModeSection& section, int count)
{
    for (const Ref<Object>& point : section.GetSomeObjectPoints(count))
    {
        const float kind = Dice::Float(0, 11);
        if (kind < 5)
            pool->GetObj(*point);
        else if (kind < 7.5f)
            pool->GetBigObj(*point);
        else
            pool->GetBarikadeObj(*point);
    }
}

void Generator::TruckEnterSection(const EndlessModeSection& section)
{
    if (int(currentWay.size()) == LivePieces && currentWay[2] == &section)
        CropLast();
    while (int(currentWay.size()) < LivePieces && currentSection <= int(mapInfo->LevelSettings.size()))
        AddNextSection();
}

void Generator::AddNextSection()
{
    const std::vector<EndlessMap_Info::Settigs>& plan = mapInfo->LevelSettings;
    LogInfo("currentSection ", currentSection);
    if (const int next = currentSection++; next < int(plan.size()))
        PasteSectionByID(*_listOfSectionPrafab.at(std::size_t(plan[std::size_t(next)].sectionIndex)), next);
    else
        AttachSection(*_finishSection);
}

void Generator::CropLast()
{
    const Ref<EndlessModeSection> last = currentWay.front();
    currentWay.erase(currentWay.begin());
    last->Owner().SetActive(false);
    graph->DeleteEndlessWay(last->Way);
}

DESCRIBE(EndlessPool, Component, tire, box, big, barikade, barrel);
DESCRIBE(Generator, Component, _listOfSectionPrafab, _finishSection, waterPrefab);
