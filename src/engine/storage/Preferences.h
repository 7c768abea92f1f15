#pragma once
// Small named values that persist between runs if Save is called. Reading a value that is missing, or that was set with
// another type, returns the fallback.
#include "engine/storage/Files.h"

class Preferences
{
public:
    static int GetInt(std::string_view name, int fallback = 0);
    static float GetFloat(std::string_view name, float fallback = 0);
    static std::string GetText(std::string_view name, std::string_view fallback = "");
    static bool Has(std::string_view name);

    static void SetInt(std::string_view name, int value);
    static void SetFloat(std::string_view name, float value);
    static void SetText(std::string_view name, std::string_view value);
    static void Remove(std::string_view name);
    static void RemoveAll();

    static void Load(); // from the private folder

    static bool Save(); // does nothing if no value has changed
    // Saves the values together with other files that must match them: all or none.
    static bool SaveWith(std::vector<Files::Content> others);
};
