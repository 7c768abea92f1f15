#include "Report.h"

#include "engine/interface/Interface.h"
#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

Silence::Silence() : screen(dup(STDOUT_FILENO))
{
    std::fflush(stdout);
    const int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    close(nowhere);
}

Silence::~Silence()
{
    std::fflush(stdout);
    dup2(screen, STDOUT_FILENO);
    close(screen);
}

int main(int count, char** words)
{
    Interface::isUsed = false;
    for (const Report& report : Report::All())
        if (count > 1 && report.name == words[1])
        {
            report.print();
            return 0;
        }
    std::fprintf(stderr, "./test report NAME:\n");
    for (const Report& report : Report::All())
        std::fprintf(stderr, "  %-12.*s %.*s\n", int(report.name.size()), report.name.data(), int(report.about.size()),
                     report.about.data());
    return count > 1 ? 2 : 0;
}
