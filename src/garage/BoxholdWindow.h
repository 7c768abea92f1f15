#pragma once
// The windows of the garage. The top of a stack of commands is the current screen, and an empty stack is the garage's
// main screen. Each window knows on which screens it is visible. The stack survives scene loads.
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
    inGame, // hides the garage windows
    leagueList
};

class BoxholdWindow : public Component
{
public:
    // --- screen stack
    // Opens a screen. Does nothing if it is already on top of the stack. `root` clears the stack.
    static void Push(BoxholdCommands command);
    static void Pop();
    static void GoToRoot();
    static void ClearStack(); // doesn't show or hide any window; the next change of screen does
    static BoxholdCommands TopCommand();
    static int GetStackLenght() { return int(windowStack.size()); }
    static void PostCommand(BoxholdCommands) {}
    static inline Signal<BoxholdCommands> onPush;
    static inline Signal<> onClearStack;

    // --- one window
    // The screens on which the window is visible.
    bool root = false, cars = false, missions = false, shop = false, events = false, gears = false, decor = false,
         weapon = false, selectGame = false, lootBoxWindow = false, black_Market = false, settings = false,
         multiplayer = false, profile = false, campain = false, credits = false, leagueList = false;
    virtual bool IsVisibleOnMode(BoxholdCommands command) const;
    // When the screen changes, animated windows slide out, all windows are shown or hidden, and animated ones slide in
    // again. lerpVal: 0 to 1.
    virtual void SetHideAnim(float /*lerpVal*/, BoxholdCommands /*toCommand*/) {}
    virtual void SetShowAnim(float /*lerpVal*/, BoxholdCommands /*toCommand*/) {}
    virtual void PreAnimShow(BoxholdCommands /*command*/) {}
    virtual void PreAnimHide(BoxholdCommands /*command*/) {}
    virtual void PostAnimHide(BoxholdCommands /*command*/) {}
    virtual bool IsVisible() const;
    virtual void SetVisible(bool isVisible); // shows or hides the canvas; the object stays active
    virtual void ApplyComand(BoxholdCommands command) { SetVisible(IsVisibleOnMode(command)); }

    // --- all windows, in order of creation
    static void AddWindow(BoxholdWindow& window);
    static void RemoveWindow(BoxholdWindow& window);
    static void DestroyAllWindows(); // windows in UndeadUIs are loaded again the next time that the garage starts
    static void SetPreHideAnim(BoxholdCommands toCommand);
    static void SetHideAnimValue(float lerpVal, BoxholdCommands toCommand);
    static void SetHideAnim(BoxholdCommands toCommand);
    static void SetApplyCommand(BoxholdCommands command); // in reverse order of creation
    static void SetShowAnim(BoxholdCommands toCommand);
    static void SetShowAnimValue(float lerpVal, BoxholdCommands toCommand);

protected:
    // Returns true for screens that open on top of another screen. When they close, the screen below is restored
    // as it was.
    static constexpr bool OpensOnTop(BoxholdCommands command)
    {
        return command == BoxholdCommands::shop || command == BoxholdCommands::settings ||
               command == BoxholdCommands::leagueList;
    }
    void OnCreated() override { AddWindow(*this); }
    void OnDestroyed() override { RemoveWindow(*this); }
    // For windows that exist once for all scenes: void OnCreated() override { KeepSingleInstance(instance); }
    template <class Window>
    void KeepSingleInstance(Ref<Window>& instance)
    {
        if (!KeepFirst(instance, static_cast<Window*>(this)))
            return;
        Owner().MakePersistent();
        AddWindow(*this);
    }

private:
    void SetReachable(bool isReachable);
    Canvas* FindCanvas() const;
    static inline std::vector<BoxholdCommands> windowStack;
    static inline std::vector<Ref<BoxholdWindow>> listOfWindows;
};
}
