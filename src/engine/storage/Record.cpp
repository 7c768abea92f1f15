#include "engine/storage/Record.h"

std::string Storing::NameOf(std::string_view spelled)
{
    std::string name;
    for (const char c : spelled)
        if (c != ':')
            name += c;
        else if (name.back() != '+')
            name += '+';
    return name;
}
