#include "devtools/PlainHud.h"

#include "app/Preloader.h"
#include "engine/input/Input.h"
#include "modes/GameMissionController.h"

void PlainHud::OnFrame()
{
    if (GameMissionController::Instance() && !Preloader::isVisibleNow() && Input::WentDown(Key::Escape))
        Preloader::LoadBoxhold();
}

DESCRIBE(PlainHud, Component);
