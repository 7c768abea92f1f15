#include "Report.h"

#include "profile/GlobalCalculator.h"
#include "profile/Library.h"
#include <cstdio>

REPORT(kills, "materials earned by a knock-out, by the victim's power")
{
    std::puts(Library::instance().calculator().MatsForKills().c_str());
}

REPORT(levels, "number of races in each player level, and the gold that each pays")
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
