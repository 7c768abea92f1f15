#include "modes/EndlessMap_Info.h"

DESCRIBE_RECORD(EndlessMap_Info::Settigs, sectionIndex, count, water);
DESCRIBE(EndlessMap_Info, MapInfo, LevelSettings, truckSpeed, truckPower, truckHandling, taxiCust, burrelCust,
         fireCust);
