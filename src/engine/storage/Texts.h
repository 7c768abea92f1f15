#pragma once
// All texts that players read, by key, in every language of the game.
// One file for each sheet in data/texts, one line for each key.
#include "engine/core/Signal.h"
#include <span>
#include <string>
#include <string_view>

class Texts
{
public:
    // Look-ups without a sheet read "default", then "gears", where all item names are.
    // A missing key is its own text, and is logged once.
    static const std::string& Get(std::string_view key, std::string_view sheet = "");
    static bool Has(std::string_view key, std::string_view sheet = "");

    static std::span<const std::string> Languages(); // in their own words; the place in here is what is stored
    static int Language();
    static int Spoken(std::string_view locale); // "de_DE.UTF-8": the place of German; of others, English
    static void SetLanguage(int place);         // at once; texts with a key are looked up again
    static void Forget();                       // for tests: the files are read anew
    static inline Signal<> onLanguage;          // for texts that are put together
};
