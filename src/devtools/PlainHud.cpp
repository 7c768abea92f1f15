#include "devtools/PlainHud.h"

#include "app/Preloader.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "modes/GameMissionController.h"

void PlainHud::OnFrame()
{
    GameMissionController* round = GameMissionController::Instance();
    if (!round || Preloader::isVisibleNow())
        return;
    if (!controls)
    {
        controls = Copy(Template("DriveControls"));
        for (const char* other : {"stick", "arrows", "arrowsBig"})
            controls->Find(other)->SetActive(false);
    }
    if (Input::WentDown(Key::Escape))
        Preloader::LoadBoxhold();
    else if (round->gameState == GameMissionController::GameState::Briffing && !Input::Touches().empty())
        round->PreFirstTap();
}

DESCRIBE(PlainHud, Component);
