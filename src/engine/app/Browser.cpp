#include "engine/app/Browser.h"

#include "engine/core/Log.h"
#include <algorithm>
#include <SDL.h>

bool Browser::IsPage(std::string_view address)
{
    for (const std::string_view scheme : {"https://", "http://"})
        if (address.starts_with(scheme))
            return address.size() > scheme.size() &&
                   std::ranges::all_of(address, [](char c) { return c > ' ' && c < 127 && c != '"' && c != '\\'; });
    return false;
}

bool Browser::Open(const std::string& address)
{
    const bool isOpen = IsPage(address) && SDL_OpenURL(address.c_str()) == 0;
    if (!isOpen)
        LogWarning("can't open the web page: ", address);
    return isOpen;
}
