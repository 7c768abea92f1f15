#pragma once
// The texts of the game, by key and language. Each file in data/texts is a sheet, with one line per key.
#include "engine/core/Signal.h"
#include <span>
#include <string>
#include <string_view>

class Texts
{
public:
    // Without a sheet, searches "default" and then "gears", which has the texts of the shop's items. If the key is
    // missing, logs it once and returns the key itself.
    static const std::string& Get(std::string_view key, std::string_view sheet = "");
    static bool Has(std::string_view key, std::string_view sheet = "");

    static std::span<const std::string> Languages(); // names, such as "Deutsch"; settings store the index
    static int Language();                           // index
    static int Spoken(std::string_view locale); // index of the language of a locale like "de_DE.UTF-8", or of English
    static void SetLanguage(int index);         // Text widgets with a key update themselves
    static void Forget();                       // for tests: reloads the files and resets the language
    static inline Signal<> onLanguage;          // raised after a change of language, for all other texts
};
