#pragma once
#include "engine/core/Component.h"
#include <string>

class Image;
class Text;
enum class DamageType;

// Icon for one kind of damage, shown between the names of killer and victim.
struct IconDeathType
{
    std::string name, Icon;
};

class KillMenuItem : public Component
{
public:
    Ref<Text> killer, killed;
    Ref<Image> weapon;
    bool isFree = true;

private:
    friend class KillMenuController;
    float time = 0;        // seconds until the row can leave
    float way = 0;         // progress of its exit; 1: gone
    bool isDipping = true; // the exit starts with a small move in the other direction
    float below = 0;       // units below its position, while it moves up after an older row has left
    float alpha = 1;
};

// Kill feed: who knocked out whom, and with what. The oldest row is first. Rows are pooled.
class KillMenuController : public Component
{
public:
    static constexpr std::size_t MostWaiting = 8; // kills that can wait for a free row; the oldest are dropped first

    // The player's role in a kill. Comparing names wouldn't work, because they aren't unique.
    enum class Me
    {
        None,
        Killer,
        Victim
    };
    // killerName is empty for accidents. The call is ignored while the feed is hidden. Offline, it is also ignored in
    // deliveries and outside of play.
    void KillMessage(std::string_view killerName, std::string_view victimName, DamageType killType, Me me = Me::None);

    Ref<Object> MyTransform; // parent of the visible rows
    Ref<Object> offParrent;  // parent of the free rows
    std::vector<Ref<KillMenuItem>> items;
    std::vector<IconDeathType> damageType;
    float speed = 1.5f, speedStart = 1; // progress per second of the exit, and of the small move before it

private:
    struct Kill
    {
        std::string killer, victim;
        DamageType type;
        Me me;
    };
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void PlaceWaiting();
    const std::string& Sign(DamageType type) const;
    void Send(KillMenuItem& row, const Kill& kill);
    static void Place(KillMenuItem& row);
    bool Disable(KillMenuItem& row, float seconds); // moves a row out; returns true once it has left
    void Free(KillMenuItem& row);

    std::vector<Kill> waiting; // oldest first
};
