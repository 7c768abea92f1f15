#pragma once
#include "engine/core/Component.h"
#include <functional>

// A window that opens automatically when it is due.
class PopUpWindow : public Component
{
public:
    // Returns true if the window is due. The call can already grant a reward or mark the window as seen, so the caller
    // must then open the window.
    virtual bool IsNeedToShow() { return false; }
    virtual void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    virtual bool IsNews() const { return false; } // promotional: at most one such window opens per day

protected:
    void OnEnabled() override;  // blocks other pop-ups, even if the player has opened this window
    void OnDisabled() override; // opens the next due window
};

// Opens due windows one after the other: first popUpWindows, then customAction, then popUpWindowsSecond. In the garage
// at most two open in a row; the others wait for the next call of CheckWindows(). Promotional windows open only when
// the player arrives, if no other has opened before, and once a day.
class PopUpManager : public Component
{
public:
    static bool IsOpen();       // a pop-up, a received item or a box is on screen, or a box is about to open
    static void CheckWindows(); // does nothing while a window is open, during loading, or in a round before its rewards
    static void Arrive();       // like CheckWindows(), for a player who has just entered the garage
    template <class T>
    static T& Window() // to set up a window before it opens
    {
        return *instance().Owner().template GetBelow<T>(/*inactiveToo*/ true);
    }
    using Done = std::function<void()>;
    // Set by the rewards window of a round. It calls Done when it is finished.
    static inline std::function<void(Done)> customAction;

private:
    friend class PopUpWindow;
    static PopUpManager& instance(); // created on first use
    static constexpr int AtOnce = 2; // windows in a row
    static bool IsBusy();
    void CheckAutoWindows(); // restarts the check, unless something is on screen
    Routine Check();
    bool CheckArray(const std::vector<Ref<PopUpWindow>>& list);
    std::vector<Ref<PopUpWindow>> popUpWindows, popUpWindowsSecond;
    Ref<PopUpWindow> currentWindow; // no other window opens until it is closed
    RoutineHandle checkRout;
    int room = 0; // how many more windows may open now
    bool isArrival = false;
    static inline Ref<PopUpManager> _instance;
};
