#pragma once
#include "engine/core/Component.h"
#include <functional>

// A window that comes by itself once it is due.
class PopUpWindow : public Component
{
public:
    virtual bool IsNeedToShow() { return false; } // true also means that it has been dealt with: ask only to show it
    virtual void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    virtual bool IsNews() const { return false; } // comes only now and then: nobody waits for it

protected:
    void OnEnabled() override;  // also one that somebody has opened himself: no other comes over it
    void OnDisabled() override; // the next one may be due
};

// Shows due windows one after the other: those that matter most, then whatever a screen plays meanwhile, then the rest.
// In the garage two at a time are enough; others wait for the next occasion. News come alone, and once a day.
class PopUpManager : public Component
{
public:
    static bool IsOpen();       // one of them, or what was won: nobody looks at anything else
    static void CheckWindows(); // not behind the loading screen, and in a round only with its rewards
    static void Arrive();       // the same for a player who has just come into the garage
    template <class T>
    static T& Window() // to tell it what it will show
    {
        return *instance().Owner().template GetBelow<T>(/*inactiveToo*/ true);
    }
    using Done = std::function<void()>;
    static inline std::function<void(Done)> customAction; // of the screen; tells when it is over

private:
    friend class PopUpWindow;
    static PopUpManager& instance(); // made on first use
    static constexpr int AtOnce = 2; // windows
    static bool IsBusy();
    void OnEnabled() override;
    void OnDisabled() override;
    void CheckAutoWindows(); // anew, unless something is shown
    Routine Check();
    bool CheckArray(const std::vector<Ref<PopUpWindow>>& list);
    std::vector<Ref<PopUpWindow>> popUpWindows, popUpWindowsSecond;
    Ref<PopUpWindow> currentWindow; // nothing else comes until it is closed
    RoutineHandle checkRout;
    int room = 0; // for so many more now
    bool isArrival = false;
    static inline Ref<PopUpManager> _instance;
};
