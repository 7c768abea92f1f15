#pragma once
#include "profile/PlayerScriptCariera.h"
#include <string_view>

// The first hour of a new player, from lesson to lesson. What is done is in his profile; ending the program at any
// moment costs him the lesson that was open, at most.
namespace TutorialRoad
{
// Into the first lesson that is still open, or into the garage. The picture covers the way there.
void GoOn(std::string_view splash = "");
void Skip(); // all of them
// The box at the end of a lesson; behind it the road goes on. Both are kept by one save, so nothing is won twice.
void GiveBox(PlayerScriptCariera::Tutorials lesson);
}
