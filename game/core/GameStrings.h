#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Numbers.h"
#include "game/core/DatabaseLanguages.h"

// Every text that a player reads, in the language of the moment. A text is addressed by the id of its string file, such
// as "ui/shop", and its line, counted from 1. Whoever shows texts compares `updateFlag` with the value seen last, and
// fetches them anew when it differs.
class GameStrings {
  public:
    static constexpr std::string_view MissingText = "<?>";

    // Parameters that are not given are left in the text as "[1]", "[2]" ... A missing text reads `MissingText`.
    static std::string Get(std::string_view id, int line);
    template <class... Parameters>
    static std::string Get(std::string_view id, int line, const Parameters&... parameters) {
        return Fill(Get(id, line), {TextOf(parameters)...});
    }
    // A text without the colour that a developer's flag gives to all of them, for what goes into saved games.
    static std::string WithoutDebugColor(std::string_view text);

    static std::string GenericOK() { return Get("ui/generic", 1); }
    static std::string GenericYES() { return Get("ui/generic", 2); }
    static std::string GenericNO() { return Get("ui/generic", 3); }
    static std::string GenericACCEPT() { return Get("ui/generic", 4); }
    static std::string GenericDECLINE() { return Get("ui/generic", 5); }
    static std::string GenericNEVERMIND() { return Get("ui/generic", 6); }

    using Language = DatabaseLanguages::Entry;
    // Loads a language over the next frames; none means the device's own. The callback comes once, when its texts are
    // there, just before `updateFlag` changes. A language that is asked for while another one loads follows after it.
    // `useAsyncLoading`: in the background, so that the frames go on.
    static void SetupLanguage(const Language* language, std::function<void()> setupCallback, bool useAsyncLoading);
    static bool IsLoading();
    static bool HasTexts();  // false before the first language has come; while another one does, the old texts stay
    // For tools and tests: loads it before it returns. Reads the table of languages if nobody has.
    static bool LoadNow(std::string_view language);

    // Forgets all texts, so that tests can go on with other packs.
    static void Reset();

    // None only when there is no table of languages.
    static const Language* GetCurrentLanguage();
    static const Language* GuessSystemLanguage();
    // The device's language as the system writes it: "en", "pt-BR", "zh-Hant", or "ca_ES:es" with others that its owner
    // reads. Told by the program's start.
    static std::string systemLanguage;

    static inline int32_t updateFlag = 0;

    // Changes a line of the present table; a missing one is logged.
    static void Set(std::string_view id, int line, std::string_view text);
    // Keeps the last word of a French question or exclamation together with its mark.
    static std::string SanitizeFrenchString(std::string_view text);
    static std::string RemoveTextmeshProTags(std::string_view text);
    // Writes all texts to files, with those left out that nobody uses. The table keeps the gaps.
    static void DiscardUnusedLines(const std::map<std::string, std::set<int>>& usedLines);

  private:
    static std::string TextOf(std::string_view text) { return std::string(text); }
    static std::string TextOf(const char* text) { return text; }
    static std::string TextOf(bool value) { return Numbers::ToText(value); }
    static std::string TextOf(float value) { return Numbers::ToText(value); }
    static std::string TextOf(double value) { return Numbers::ToText(value); }
    template <std::integral Number>
    static std::string TextOf(Number value) {
        return std::to_string(value);
    }
    static std::string Fill(std::string_view text, const std::vector<std::string>& parameters);
};
