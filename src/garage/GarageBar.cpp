#include "garage/GarageBar.h"

void GarageBar::ShowAll(bool shown)
{
    areShown = shown;
    for (const Component* bar : ClassOf<GarageBar>().live)
        if (!bar->IsGone())
            bar->Owner().SetActive(shown);
}

DESCRIBE(GarageBar, Component);
