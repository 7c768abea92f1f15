#pragma once
#include "engine/core/Component.h"
#include <string>

class Image;
class Text;
enum class DamageType;

struct IconDeathType // what stands between the two names, by the kind of damage
{
    std::string name, Icon;
};

class KillMenuItem : public Component // one row
{
public:
    Ref<Text> killer, killed;
    Ref<Image> weapon;
    bool isFree = true;

private:
    friend class KillMenuController;
    float time = 0;        // seconds left to be read
    float way = 0;         // of its leaving: 1 when it is gone
    bool isDipping = true; // before it leaves
    float below = 0;       // units that it still stands below its place, since an older row left
    float alpha = 1;
};

// Who knocked out whom, and with what: a row for each, the oldest first. Rows are pooled.
class KillMenuController : public Component
{
public:
    static constexpr std::size_t MostWaiting = 8; // for a free row; later ones push out the oldest

    enum class Me // many players have the same name
    {
        None,
        Killer,
        Victim
    };
    // An accident has no killer. Lost while nobody can see the rows.
    void KillMessage(std::string_view killerName, std::string_view victimName, DamageType killType, Me me = Me::None);

    Ref<Object> MyTransform; // the shown rows
    Ref<Object> offParrent;  // the free ones
    std::vector<Ref<KillMenuItem>> items;
    std::vector<IconDeathType> damageType;
    float speed = 1.5f, speedStart = 1; // of leaving, and of the dip before it; per second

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
    bool Disable(KillMenuItem& row, float seconds); // true: it has left
    void Free(KillMenuItem& row);

    std::vector<Kill> waiting; // the next one first
};
