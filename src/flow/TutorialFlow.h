#pragma once
#include "profile/PlayerScriptCariera.h"
#include <string_view>

// The lessons for new players. Progress is stored in the profile, so quitting the game costs at most one lesson.
namespace TutorialFlow
{
// Loads the first lesson that isn't complete, or the garage. splash: image shown meanwhile.
void Continue(std::string_view splash = "");
void Skip(); // skips all lessons
// Gives the loot box of a lesson, then continues. Box and progress are saved together, so nothing can be won twice.
void GiveBox(PlayerScriptCariera::Tutorials lesson);
}
