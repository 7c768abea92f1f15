#pragma once
// Runs another test in a process of its own, which is killed in the middle of whatever it does.
#include <string>
#include <vector>

namespace KilledGame
{
// --- in the process that will be killed; such tests are called DISABLED_, and skip when they have no folder
const char* Folder();  // where its profile is; none: nobody wants to kill it
void Tell(int number); // is known even if it dies right after

// --- in the test that kills: the child is given `microseconds` after its first number. Below 0: until its second one,
// and how long that took is put there.
std::vector<int> Run(const std::string& test, const std::string& folder, int& microseconds);
std::string NewFolder(); // empty
int Kills(int usually);  // DROMVEX_KILLS=1000 takes longer and finds more
}
