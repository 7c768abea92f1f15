#pragma once
// The garage's screens. One stack of commands decides what the player sees: its top is the screen, and an empty stack
// is the garage itself. Every window knows on which screens it is seen. The stack outlives scene loads.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Canvas;

namespace BoxholdUI
{
enum class BoxholdCommands
{
    root = 1,
    cars,
    missions,
    shop,
    events,
    gears,
    decor,
    weapon,
    selectGame,
    lootBoxWindow,
    blackMarket,
    settings,
    multiplayer,
    profile,
    campain,
    credits,
    inGame, // no window of the garage is seen
    leagueList
};

class BoxholdWindow : public Component
{
public:
    // --- the stack
    static void Push(BoxholdCommands command); // opens a screen; nothing happens when it is open
    static void Pop();                         // back to the one below
    static void GoToRoot();
    static void ClearStack(); // without any movement
    static BoxholdCommands TopCommand();
    static int GetStackLenght() { return int(windowStack.size()); }
    static void PostCommand(BoxholdCommands) {}
    static inline Signal<BoxholdCommands> onPush;
    static inline Signal<> onClearStack;

    // --- the window
    // On which screens it is seen.
    bool root = false, cars = false, missions = false, shop = false, events = false, gears = false, decor = false,
         weapon = false, selectGame = false, lootBoxWindow = false, black_Market = false, settings = false,
         multiplayer = false, profile = false, campain = false, credits = false, leagueList = false;
    virtual bool IsVisibleOnMode(BoxholdCommands command) const;
    // While screens change, each window moves out, then is shown or hidden, then moves in. Shares of the way, 0 to 1.
    virtual void SetHideAnim(float /*lerpVal*/, BoxholdCommands /*toCommand*/) {}
    virtual void SetShowAnim(float /*lerpVal*/, BoxholdCommands /*toCommand*/) {}
    virtual void PreAnimShow(BoxholdCommands /*command*/) {}
    virtual void PreAnimHide(BoxholdCommands /*command*/) {}
    virtual void PostAnimHide(BoxholdCommands /*command*/) {}
    virtual bool IsVisible() const;
    virtual void SetVisible(bool isVisible); // only its canvas: a hidden window goes on running
    virtual void ApplyComand(BoxholdCommands command) { SetVisible(IsVisibleOnMode(command)); }

    // --- all windows, in the order in which they came
    static void AddWindow(BoxholdWindow& window);
    static void RemoveWindow(BoxholdWindow& window);
    static void DestroyAllWindows(); // the next start of the garage loads them anew
    static void SetPreHideAnim(BoxholdCommands toCommand);
    static void SetHideAnimValue(float lerpVal, BoxholdCommands toCommand);
    static void SetHideAnim(BoxholdCommands toCommand);
    static void SetApplyCommand(BoxholdCommands command); // the last one first
    static void SetShowAnim(BoxholdCommands toCommand);
    static void SetShowAnimValue(float lerpVal, BoxholdCommands toCommand);

protected:
    // The bar above opens these over any other screen: whoever comes back finds what he looked at.
    static constexpr bool IsVisit(BoxholdCommands command)
    {
        return command == BoxholdCommands::shop || command == BoxholdCommands::settings ||
               command == BoxholdCommands::leagueList;
    }
    void OnCreated() override { AddWindow(*this); }
    void OnDestroyed() override { RemoveWindow(*this); }
    // Where one window serves all scenes: void OnCreated() override { StayAsOnly(instance); }
    template <class Window>
    void StayAsOnly(Ref<Window>& instance)
    {
        if (!KeepFirst(instance, static_cast<Window*>(this)))
            return;
        Owner().Survive();
        AddWindow(*this);
    }

private:
    void SetReachable(bool isReachable);
    Canvas* FindCanvas() const;
    static inline std::vector<BoxholdCommands> windowStack;
    static inline std::vector<Ref<BoxholdWindow>> listOfWindows;
};
}
