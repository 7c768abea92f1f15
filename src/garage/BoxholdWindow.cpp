#include "garage/BoxholdWindow.h"

#include "app/Screens.h"
#include "engine/interface/Canvas.h"
#include "flow/Preloader.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/DromvexShopController.h"

using namespace BoxholdUI;

// -------------------------------------------------------------------------------------------------------- screen stack
static void SwapTo(BoxholdCommands command)
{
    if (BoxholdWindowTimer* timer = BoxholdWindowTimer::instance.Get())
        timer->SwapAnimation(command);
}

void BoxholdWindow::Push(BoxholdCommands command)
{
    if (command == BoxholdCommands::root)
    {
        windowStack.clear();
        return SwapTo(command);
    }
    if (!windowStack.empty() && windowStack.back() == command)
        return;
    windowStack.push_back(command);
    onPush(command);
    SwapTo(command);
}

void BoxholdWindow::Pop()
{
    if (windowStack.empty())
        return SwapTo(BoxholdCommands::root);
    const bool isPlayMenu = windowStack == std::vector{BoxholdCommands::selectGame} ||
                            windowStack == std::vector{BoxholdCommands::multiplayer};
    if (!Screens::IsGarageShown() && isPlayMenu)
    {
        ClearStack();
        return Preloader::LoadBoxhold();
    }
    windowStack.pop_back();
    if (windowStack.empty())
        GoToRoot();
    else
        SwapTo(windowStack.back());
}

void BoxholdWindow::GoToRoot()
{
    ClearStack();
    SwapTo(BoxholdCommands::root);
    Boxhold::DromvexShopController::ExitRoot();
}

void BoxholdWindow::ClearStack()
{
    windowStack.clear();
    onClearStack();
}

BoxholdCommands BoxholdWindow::TopCommand()
{
    return windowStack.empty() ? BoxholdCommands::root : windowStack.back();
}

// ---------------------------------------------------------------------------------------------------------- one window
bool BoxholdWindow::IsVisibleOnMode(BoxholdCommands command) const
{
    using Window = BoxholdWindow;
    static constexpr std::pair<BoxholdCommands, bool Window::*> seenOn[] = {
        {BoxholdCommands::root, &Window::root},
        {BoxholdCommands::cars, &Window::cars},
        {BoxholdCommands::missions, &Window::missions},
        {BoxholdCommands::shop, &Window::shop},
        {BoxholdCommands::events, &Window::events},
        {BoxholdCommands::gears, &Window::gears},
        {BoxholdCommands::decor, &Window::decor},
        {BoxholdCommands::weapon, &Window::weapon},
        {BoxholdCommands::selectGame, &Window::selectGame},
        {BoxholdCommands::lootBoxWindow, &Window::lootBoxWindow},
        {BoxholdCommands::blackMarket, &Window::black_Market},
        {BoxholdCommands::settings, &Window::settings},
        {BoxholdCommands::multiplayer, &Window::multiplayer},
        {BoxholdCommands::profile, &Window::profile},
        {BoxholdCommands::campain, &Window::campain},
        {BoxholdCommands::credits, &Window::credits},
        {BoxholdCommands::leagueList, &Window::leagueList}};
    const auto found = std::ranges::find(seenOn, command, &std::pair<BoxholdCommands, bool Window::*>::first);
    return found != std::end(seenOn) && this->*found->second;
}

Canvas* BoxholdWindow::FindCanvas() const
{
    Canvas* const canvas = Owner().Get<Canvas>();
    if (!canvas)
        LogError("no Canvas ", Owner().Name());
    return canvas;
}

bool BoxholdWindow::IsVisible() const
{
    const Canvas* own = FindCanvas();
    return own && own->IsOn();
}

void BoxholdWindow::SetVisible(bool isVisible)
{
    Canvas* own = FindCanvas();
    if (!own)
        return;
    own->SetOn(isVisible);
    SetReachable(isVisible);
}

void BoxholdWindow::SetReachable(bool isReachable)
{
    Raycaster* const reach = Owner().Get<Raycaster>();
    (reach ? *reach : Owner().Add<Raycaster>()).SetOn(isReachable);
}

// --------------------------------------------------------------------------------------------------------- all windows
void BoxholdWindow::AddWindow(BoxholdWindow& window)
{
    listOfWindows.emplace_back(window);
    if (Canvas* own = window.Owner().Get<Canvas>())
        own->SetOn(false); // until one of its screens opens
}

void BoxholdWindow::RemoveWindow(BoxholdWindow& window)
{
    std::erase_if(listOfWindows, [&](const Ref<BoxholdWindow>& one) { return one == &window; });
}

void BoxholdWindow::DestroyAllWindows()
{
    for (const Ref<BoxholdWindow>& window : std::exchange(listOfWindows, {}))
        if (window)
            window->Owner().Destroy();
    UI_Loader::ResetUIs();
}

// Iterates over a copy, so that `action` can add and remove windows.
template <class Do>
static void ForEachWindow(const std::vector<Ref<BoxholdWindow>> windows, Do action)
{
    for (const Ref<BoxholdWindow>& window : windows)
        if (window)
            action(*window);
}

void BoxholdWindow::SetPreHideAnim(BoxholdCommands toCommand)
{
    ForEachWindow(listOfWindows,
                  [=](BoxholdWindow& window)
                  {
                      window.PreAnimHide(toCommand);
                      window.SetReachable(window.IsVisibleOnMode(toCommand)); // no clicks on windows that slide out
                  });
}

void BoxholdWindow::SetHideAnimValue(float lerpVal, BoxholdCommands toCommand)
{
    ForEachWindow(listOfWindows, [=](BoxholdWindow& window) { window.SetHideAnim(lerpVal, toCommand); });
}

void BoxholdWindow::SetHideAnim(BoxholdCommands toCommand)
{
    ForEachWindow(listOfWindows, [=](BoxholdWindow& window) { window.PostAnimHide(toCommand); });
}

void BoxholdWindow::SetApplyCommand(BoxholdCommands command)
{
    std::erase_if(listOfWindows, [](const Ref<BoxholdWindow>& window) { return !window; });
    ForEachWindow({listOfWindows.rbegin(), listOfWindows.rend()},
                  [=](BoxholdWindow& window) { window.ApplyComand(command); });
}

void BoxholdWindow::SetShowAnim(BoxholdCommands toCommand)
{
    ForEachWindow(listOfWindows, [=](BoxholdWindow& window) { window.PreAnimShow(toCommand); });
}

void BoxholdWindow::SetShowAnimValue(float lerpVal, BoxholdCommands toCommand)
{
    ForEachWindow(listOfWindows, [=](BoxholdWindow& window) { window.SetShowAnim(lerpVal, toCommand); });
}

DESCRIBE(BoxholdWindow, Component, root, cars, missions, shop, events, gears, decor, weapon, selectGame, lootBoxWindow,
         black_Market, settings, multiplayer, profile, campain, credits, leagueList);
