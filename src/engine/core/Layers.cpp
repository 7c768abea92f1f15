#include "engine/core/Layers.h"

#include "engine/core/DataFolder.h"

#include <sstream>

namespace Layers
{
namespace
{
struct Table
{
    std::array<std::string, 32> names;
    std::array<LayerMask, 32> meeting{};
};

Table table;
bool isRead = false;

void Load()
{
    isRead = true;
    if (const auto text = ReadData("layers.txt"))
        Layers::Read(*text, "layers.txt");
    else
        LogError("layers.txt is missing: nothing will collide");
}

const Table& The()
{
    if (!isRead)
        Load();
    return table;
}

// Reads "22 walls = 0 12 13 14": a layer's number, its name, and the layers up to its own number that it can touch.
// Returns what is wrong with the line, or an empty string.
std::string ReadLine(const std::string& line, Table& into)
{
    std::istringstream words(line);
    int number = -1;
    std::string name, equals;
    if (!(words >> number >> name >> equals) || equals != "=")
        return "expected a number, a name and =";
    if (number < 0 || number > 31)
        return "layers go from 0 to 31";
    if (!into.names[number].empty())
        return Join("layer ", number, " is defined twice");
    if (std::count(into.names.begin(), into.names.end(), name) > 0)
        return Join("there are two layers named ", name);
    into.names[number] = name;
    for (int other; words >> other;)
    {
        if (other < 0 || other > number)
            return Join("the pair ", number, " and ", other, " belongs in the line of the higher number");
        into.meeting[number] |= 1u << other;
        into.meeting[other] |= 1u << number;
    }
    return words.eof() ? "" : "expected numbers of layers after =";
}
}

bool Read(std::string_view text, std::string_view fileName)
{
    Table fresh;
    bool right = true;
    int lineNumber = 0;
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);)
    {
        ++lineNumber;
        line = line.substr(0, line.find("//"));
        if (line.find_first_not_of(" \t\r") == std::string::npos)
            continue;
        if (const std::string fault = ReadLine(line, fresh); !fault.empty())
        {
            LogError(fileName, ":", lineNumber, ": ", fault);
            right = false;
        }
    }
    for (int layer = 0; layer < 32; ++layer)
        for (int other = 0; other < layer; ++other)
            if (fresh.meeting[layer] >> other & 1 && fresh.names[other].empty())
            {
                LogError(fileName, ": layer ", layer, " collides with ", other, ", which has no line");
                right = false;
            }
    if (right)
        table = fresh;
    return right;
}

int Number(std::string_view name)
{
    const auto found = std::find(The().names.begin(), The().names.end(), name);
    return name.empty() || found == The().names.end() ? -1 : int(found - The().names.begin());
}

std::string_view Name(int layer)
{
    return The().names[layer];
}

bool Meet(int a, int b)
{
    return The().meeting[a] >> b & 1;
}

LayerMask MeetingWith(int layer)
{
    return The().meeting[layer];
}
}
