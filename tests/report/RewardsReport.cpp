#include "Report.h"

#include "profile/GlobalCalculator.h"
#include "profile/Library.h"
#include <cstdio>

REPORT(kills, "how many materials a knock-out brings, by the power of the victim")
{
    std::puts(Library::instance().calculator().MatsForKills().c_str());
}

REPORT(levels, "what the races of a level pay, including the contract of that level")
{
    SetLogSink(
        [](LogLevel, std::string_view line)
        {
            if (line.starts_with("Level: "))
                std::printf("%.*s\n", int(line.size()), line.data());
        });
    Library::instance().calculator().CalculateGoldRewardsForLevels(50);
    SetLogSink({});
}
