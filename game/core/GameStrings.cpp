/*
 * Holds the texts of one language and gives them out by file id and line, counted from 1.
 * SetupLanguage queues requests that the routine LoadAll works through one by one, while LoadNow
 * fills the same table before it returns. Both pass through Begin, which names the new language,
 * and Finish, which runs callbacks and changes updateFlag. Get then copies a line from the table
 * and fills in marks, player name and the fitting half, so the table itself keeps the raw texts.
 */
#include "game/core/GameStrings.h"

#include <algorithm>
#include <deque>
#include <filesystem>
#include <optional>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/LanguageLoader.h"
#include "game/core/Markup.h"
#include "game/core/Player.h"
#include "game/core/StandaloneButtonMapping.h"
#include "game/core/TerminologyTable.h"

namespace {

using Language = GameStrings::Language;
using Callback = std::function<void()>;
using Button = StandaloneButtonMapping::ButtonType;

constexpr std::string_view RedBegin = "<color=#ff0000>";
constexpr std::string_view ColorEnd = "</color>";
constexpr std::string_view ExportFolder = "Assets/logs/string-export";

struct LanguageLoad {
    Language language;
    bool isAsync;
    std::vector<Callback> callbacks;
};

LanguageLoader::Table data;
std::optional<Language> currentLanguage;
// Empty from Begin until the texts are in place. If a load is broken off, SetupLanguage therefore
// doesn't take the language for loaded.
std::string loadedLanguage;      // whose texts the table holds
// Appending to a deque leaves references to its first entry valid, which matters because requests
// can arrive while LoadAll is suspended in the middle of one.
std::deque<LanguageLoad> loads;  // the first one is running
RoutineHandle runner;

// ---- Loading

void Finish(const std::vector<Callback>& callbacks) {
    for (const Callback& callback : callbacks) {
        if (callback) callback();
    }
    // Changes after the callbacks have run. A number drawn from so wide a range hardly ever equals
    // the one before, so comparing it with a remembered value shows that texts were replaced.
    GameStrings::updateFlag = Random::Presentation().Int(1'000'000, 10'000'000);
}

void Begin(const Language& language) {
    // Set before the texts arrive: during a queued load GetCurrentLanguage already names the new
    // language while Get still reads the old table.
    currentLanguage = language;
    loadedLanguage.clear();
}

// Belongs to the application: whoever asked for a language may be gone before its texts are there.
Routine LoadAll() {
    while (!loads.empty()) {
        Begin(loads.front().language);
        // Loads into a table of its own, so the old texts stay readable until the new ones are
        // complete and moved over.
        const auto table = std::make_shared<LanguageLoader::Table>();
        co_await LanguageLoader::Load(loads.front().language, loads.front().isAsync, table);
        data = std::move(*table);
        loadedLanguage = loads.front().language.id;
        // The callbacks are taken out and the entry removed before any of them runs. A callback
        // that asks for the same language again then finds it loaded, instead of joining a list
        // that nobody will call any more.
        const std::vector<Callback> callbacks = std::move(loads.front().callbacks);
        loads.pop_front();
        Finish(callbacks);
    }
}

// ---- Reading

const std::string* FindLine(std::string_view id, int line) {
    // Ids are lowered before the search, so the keys of the table have to be in lower case.
    const auto found = data.find(Text::LowerAscii(id));
    if (found == data.end() || line < 1 || line > static_cast<int>(found->second.size())) return nullptr;
    return &found->second[static_cast<size_t>(line - 1)];
}

void ReplaceMarks(std::string& text) {
    static constexpr std::pair<std::string_view, std::string_view> Marks[] = {
        {"[FFFF00]", "[E2DF1D]"},
        {"[ffff00]", "[E2DF1D]"},
        {"<color=#ffff00>", "<color=#E2DF1D>"},
        {"<color=#FFFF00>", "<color=#E2DF1D>"},
        {"[symbol_tm]", "™"},
        {"[symbol_copyright]", "©"},
        {"[symbol_registered]", "®"},
    };
    // Marks are matched exactly, capitals included, which is why both spellings of the yellow are
    // listed.
    for (const auto& [mark, shown] : Marks) text = Text::Replace(text, mark, shown);
    if (Configuration::IsGameplayPlatformStandalone()) {
        const auto key = [](Button button) { return StandaloneButtonMapping::GetTextForButtonType(button); };
        text = Text::Replace(text, "[button_skip]", fmt::format("({})", key(Button::R3)));
        text = Text::Replace(text, "[button_capture_left]", key(Button::SHOULDER_L));
        text = Text::Replace(text, "[button_capture_right]", key(Button::SHOULDER_R));
    } else {
        text = Text::Replace(text, "[button_skip]", "");
    }
}

// A text of a male half, "+++" and a female half.
void ChooseHalf(std::string& text, const Player& player) {
    constexpr std::string_view Between = "+++";
    constexpr int LongerThan = 3;
    const size_t at = text.find(Between);
    // Leaves the text alone unless "+++" occurs exactly once and there is no "}". Both halves must
    // also be longer than three UTF-16 units, so "a+++b" stays as it is.
    if (at == std::string::npos || text.find(Between, at + Between.size()) != std::string::npos ||
        text.find('}') != std::string::npos) {
        return;
    }
    const std::string male = text.substr(0, at);
    const std::string female = text.substr(at + Between.size());
    if (Text::Utf16Length(male) <= LongerThan || Text::Utf16Length(female) <= LongerThan) return;
    text = Text::Trim(player.isMale ? male : female);
}

void ReplaceName(std::string& text, const std::string& name) {
    if (name.empty()) return;
    // Measured in bytes, so that a first letter of several bytes isn't cut apart: "éMILE" becomes
    // "Émile" for [Playername].
    const size_t first = static_cast<size_t>(Text::ReadLetter(name, 0).length);
    text = Text::Replace(text, "[Playername]", Text::Upper(name.substr(0, first)) + Text::Lower(name.substr(first)));
    text = Text::Replace(text, "[PLAYERNAME]", Text::Upper(name));
    text = Text::Replace(text, "[playername]", Text::Lower(name));
}

void AddressPlayer(std::string& text) {
    const bool hasHalves = text.find("+++") != std::string::npos;
    // Spares texts without halves or a possible name mark the fetching of the player.
    if (!hasHalves && text.find("[P") == std::string::npos && text.find("[p") == std::string::npos) return;
    const std::optional<Player> player = Player::Current();
    // Before there is a player, marks and both halves stay in the text.
    if (!player) return;
    // The half is chosen before the name goes in, because a name containing "+++" or "}" would
    // upset the choice.
    ChooseHalf(text, *player);
    ReplaceName(text, Markup::Escape(player->name));
}

// The year under the title; phones have room for its first sentence only.
void ShortenLegalLine(std::string& text) {
    text = Text::Replace(text, "2020", "2022");
    const size_t stop = text.find('.');
    // The first full stop must have text on both sides. On phones "© 2020 Us. All rights
    // reserved." becomes "© 2022 Us."; elsewhere just the year changes.
    const bool isInside = stop != std::string::npos && stop > 0 && stop + 1 < text.size();
    if (Configuration::IsGameplayPlatformMobile() && isInside) text.resize(stop + 1);
}

}  // namespace

std::string GameStrings::systemLanguage = "en";

void GameStrings::SetupLanguage(const Language* language, Callback setupCallback, bool useAsyncLoading) {
    // No language means the one guessed from the system, which can still be none if the language
    // table lacks English too.
    if (language == nullptr) language = GuessSystemLanguage();
    // Entries left behind by a routine that no longer runs would block the queue; they go, and
    // their callbacks are not called.
    if (!runner.IsRunning()) loads.clear();
    // Only the last request can be joined, since it decides which language remains. With French
    // and German waiting, another wish for French needs a third load. The joined load keeps its
    // own `isAsync`.
    if (!loads.empty() && language != nullptr && loads.back().language.id == language->id) {
        loads.back().callbacks.push_back(std::move(setupCallback));
        return;
    }
    // Nothing to load, yet the callback still runs, before this call returns.
    if (language == nullptr || (loads.empty() && loadedLanguage == language->id)) return Finish({setupCallback});
    loads.push_back({*language, useAsyncLoading, {std::move(setupCallback)}});
    if (!runner.IsRunning()) runner = Routines::Start(LoadAll());
}

bool GameStrings::IsLoading() {
    return !loads.empty();
}

bool GameStrings::HasTexts() {
    return !data.empty();
}

bool GameStrings::LoadNow(std::string_view language) {
    // Makes this usable before the language table has been read. The entry is fetched afterwards,
    // as Initialize replaces the entries.
    if (!DatabaseLanguages::Exists(language)) DatabaseLanguages::Initialize();
    const Language* entry = DatabaseLanguages::Get(language);
    // An unknown id leaves the current language and its texts untouched.
    if (entry == nullptr) return false;
    Begin(*entry);
    data = LanguageLoader::LoadNow(*entry);
    loadedLanguage = entry->id;
    Finish({});
    return !data.empty();
}

void GameStrings::Reset() {
    // Stops the routine before the queue is emptied, because LoadAll goes back to the first entry
    // after its wait. Waiting callbacks are dropped uncalled.
    runner.Stop();
    loads.clear();
    data.clear();
    loadedLanguage.clear();
    currentLanguage.reset();
}

const GameStrings::Language* GameStrings::GetCurrentLanguage() {
    if (!currentLanguage) {
        const Language* guessed = GuessSystemLanguage();
        if (guessed == nullptr) return nullptr;
        // The guess is kept, so later changes of systemLanguage have no effect until Reset. If
        // nothing could be guessed, the next call tries again.
        currentLanguage = *guessed;
    }
    return &*currentLanguage;
}

const GameStrings::Language* GameStrings::GuessSystemLanguage() {
    // The first match wins, so the longer Chinese codes must stand before "zh", which would match
    // them as well.
    static constexpr std::pair<std::string_view, std::string_view> Languages[] = {
        {"zh-hant", "chinese-traditional"},
        {"zh-tw", "chinese-traditional"},
        {"zh-hk", "chinese-traditional"},
        {"zh", "chinese-simplified"},
        {"fr", "french"},
        {"de", "german"},
        {"it", "italian"},
        {"ja", "japanese"},
        {"ko", "korean"},
        {"pt", "portuguese-brazil"},
        {"ru", "russian"},
        {"es", "spanish"},
        {"th", "thai"},
        {"en", "english"},
    };
    // The system may name several languages in order of preference: "pt_BR:en" becomes "pt-br" and
    // "en".
    for (const std::string& code : Text::Split(Text::Replace(Text::LowerAscii(systemLanguage), "_", "-"), ':')) {
        const auto* found = std::ranges::find_if(Languages, [&code](const auto& each) {
            const std::string_view begin = each.first;
            // The code must end or go on with "-" after the match: "fr-ca" is French, "fra" is
            // not.
            return code.starts_with(begin) && (code.size() == begin.size() || code[begin.size()] == '-');
        });
        if (found == std::end(Languages)) continue;
        const std::string_view id = found->second;
        // A language that this build doesn't offer passes the turn to the next code: "zh_TW:de"
        // ends up as German.
        if (Configuration::IsLanguageSupportedAndAllowed(id) && DatabaseLanguages::Exists(id))
            return DatabaseLanguages::Get(id);
    }
    return DatabaseLanguages::Get("english");
}

std::string GameStrings::Get(std::string_view id, int line) {
    if (const int other = TerminologyTable::LineFor(id, line); other != 0) {
        Log::Info("Converted line #{} to #{} due to platform", line, other);
        line = other;
    }
    const bool isRed = Configuration::DEBUG_RECOLOR_ALL_LOCALIZED_STRINGS;
    const std::string* found = FindLine(id, line);
    std::string text(found ? std::string_view(*found) : GameStrings::MissingText);
    if (found != nullptr) {
        if (text.find_first_of("[<") != std::string::npos) ReplaceMarks(text);
        AddressPlayer(text);
    }
    if (isRed) text = fmt::format("{}{}{}", RedBegin, text, ColorEnd);
    if (found != nullptr && line == 7 && id == "ui/title") ShortenLegalLine(text);
    return text;
}

std::string GameStrings::WithoutDebugColor(std::string_view text) {
    // Undoes the colouring of Get. Texts that lack either end come back unchanged.
    if (!text.starts_with(RedBegin) || !text.ends_with(ColorEnd)) return std::string(text);
    return std::string(text.substr(RedBegin.size(), text.size() - RedBegin.size() - ColorEnd.size()));
}

// In one go, so that a parameter that looks like a mark itself is left as it is.
std::string GameStrings::Fill(std::string_view text, const std::vector<std::string>& parameters) {
    std::string filled;
    size_t at = 0;
    while (at < text.size()) {
        const size_t begin = text.find('[', at);
        const size_t end = begin == std::string_view::npos ? begin : text.find(']', begin);
        if (end == std::string_view::npos) break;
        filled += text.substr(at, begin - at);
        const auto number = Numbers::ParseInt(text.substr(begin + 1, end - begin - 1));
        // The test of the first character keeps forms such as "[01]" as they are, even if they
        // parse as a number.
        const bool isGiven = number && *number >= 1 && *number <= static_cast<int>(parameters.size()) &&
                             text[begin + 1] >= '1' && text[begin + 1] <= '9';
        if (isGiven) {
            filled += parameters[static_cast<size_t>(*number - 1)];
            at = end + 1;
        } else {
            // Copies just the bracket and goes on right behind it, so a mark inside is still
            // found: "[[1]" with "x" gives "[x".
            filled += '[';
            at = begin + 1;
        }
    }
    if (at < text.size()) filled += text.substr(at);
    return filled;
}

void GameStrings::Set(std::string_view id, int line, std::string_view text) {
    const auto file = data.find(Text::LowerAscii(id));
    if (file == data.end()) {
        Log::Error("No such file: {}", id);
    } else if (line < 1 || line > static_cast<int>(file->second.size())) {
        Log::Error("No such line {} for file {}", line, id);
    } else {
        // Changes the table in memory, so the next load of a language overwrites it.
        file->second[static_cast<size_t>(line - 1)] = text;
    }
}

std::string GameStrings::SanitizeFrenchString(std::string_view text) {
    std::string sanitized(text);
    if (text.empty() || (text.back() != '?' && text.back() != '!')) return sanitized;
    const size_t last = text.rfind(' ');
    // A space at the very start has nothing before it, and last - 1 would wrap around and search
    // the whole text.
    const size_t before =
        last == std::string_view::npos || last == 0 ? std::string_view::npos : text.rfind(' ', last - 1);
    if (before == std::string_view::npos) return sanitized;
    // Keeps the last two pieces on one line, with the space before them: "Tu viens avec moi ?"
    // becomes "Tu viens avec<nobr> moi ?</nobr>".
    return sanitized.insert(before, "<nobr>") + "</nobr>";
}

std::string GameStrings::RemoveTextmeshProTags(std::string_view text) {
    return Text::Replace(Text::Replace(text, "<nobr>", ""), "</nobr>", "");
}

void GameStrings::DiscardUnusedLines(const std::map<std::string, std::set<int>>& usedLines) {
    // True for a line that is one single tag, such as "<b>", but not for "<b>x</b>". Such lines
    // survive in files that are used at least in part.
    const auto isTag = [](std::string_view line) {
        return line.size() > 1 && line.front() == '<' && line.back() == '>' && line.find('<', 1) == line.npos &&
               line.find('>') == line.size() - 1;
    };
    for (auto& [id, lines] : data) {
        // Compared exactly, so the ids in `usedLines` must be spelled like the keys of the table;
        // their line numbers count from 1.
        const auto used = usedLines.find(id);
        if (used == usedLines.end()) Log::Info("Entire file not used: {}", id);
        for (size_t i = 0; i < lines.size(); ++i) {
            if (used == usedLines.end()) {
                lines[i] = "<not used>";
            } else if (!used->second.contains(static_cast<int>(i) + 1) && !isTag(lines[i])) {
                // This overwrites the loaded texts too: Get returns the placeholder until the
                // table is replaced.
                lines[i] = "<discarded>";
            }
        }
        const std::filesystem::path path = std::filesystem::path(ExportFolder) / (id + ".txt");
        std::error_code error;
        std::filesystem::create_directories(path.parent_path(), error);
        // A failure, including a folder that couldn't be made, is logged here and the remaining
        // files are still written.
        const std::string reason = Files::ReplaceWith(path, Text::Join(lines, "\n") + "\n");
        if (!reason.empty()) Log::Error("[GameStrings] {} can't be written: {}", path.string(), reason);
    }
}
