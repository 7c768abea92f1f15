#pragma once
// All texts that players read, by key and language. Each file in data/texts is a sheet, with one line per key.
#include "engine/core/Signal.h"
#include <span>
#include <string>
#include <string_view>

class Texts
{
public:
    // Without a sheet, searches "default" and then "gears", which has the names of all items. A missing key is returned
    // as the text and logged once.
    static const std::string& Get(std::string_view key, std::string_view sheet = "");
    static bool Has(std::string_view key, std::string_view sheet = "");

    static std::span<const std::string> Languages(); // in their own language; settings store the index
    static int Language();
    static int Spoken(std::string_view locale); // index of the language of a locale like "de_DE.UTF-8", or of English
    static void SetLanguage(int place);         // takes effect immediately, also for texts on the screen
    static void Forget();                       // for tests: reloads the files and resets the language
    static inline Signal<> onLanguage;          // raised after a change of language, for texts that code puts together
};
