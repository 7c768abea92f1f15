#pragma once
// Keeps the player's folder for this program until it ends. False when another one has it: each would undo what the
// other saves.
bool LockPrivateFolder();
