#pragma once
// Runs another test in its own process, which is killed at a given moment.
#include <string>
#include <vector>

namespace KilledGame
{
// --- in the process that will be killed. Its test is named DISABLED_ and is skipped without a folder.
const char* Folder();  // folder of its profile; null if the test wasn't started by Run()
void Tell(int number); // reaches the other process even if this one is killed right after

// --- in the test that kills it
// Kills the child process `microseconds` after its first Tell(). A negative value waits for the second one instead, and
// is replaced by the time that it took. Returns all numbers that the child sent.
std::vector<int> Run(const std::string& test, const std::string& folder, int& microseconds);
std::string NewFolder(); // creates an empty folder
int Kills(int usually);  // DROMVEX_KILLS=1000 overrides the usual number: slower, but finds more
}
