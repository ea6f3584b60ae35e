/*
 * Compares the text of a map with the books of things, grounds and names, and reports what they
 * don't know with its file and line. The three checks don't build on each other, and none stops at
 * the first finding, so one run can report many.
 */
#include "tools/places/TilesCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/places/CheckedMap.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"

namespace {

void CheckThings(const CheckedMap& map) {
    for (const auto& thing : map.source.Things()) {
        if (!map.scenery.Things().Find(thing.thing))
            map.findings.Fail(map.source.File(), thing.line, fmt::format("there is no thing \"{}\"", thing.thing));
    }
}

// What stands above the grid.
void CheckSettings(const CheckedMap& map, ContentSource& content, NameBook& names) {
    const std::vector<std::string_view> known{"ground", "land", "sign", "layers", "grass"};
    int number = 0;
    const auto fail = [&](std::string text) { map.findings.Fail(map.source.File(), number, std::move(text)); };
    for (const std::string& line : Text::Split(content.ReadText(map.source.File()), '\n')) {
        number++;
        // The settings end at the line that begins with "=="; the grid below must not be read as
        // settings. Counting before this test makes the first line number 1.
        if (line.starts_with("==")) return;
        std::vector<std::string> words = Text::Split(Text::Trim(std::string_view(line).substr(0, line.find('#'))), ' ');
        // Several spaces in a row could leave empty words, which would be taken for settings or
        // names.
        std::erase(words, "");
        if (words.empty()) continue;
        if (std::ranges::find(known, words[0]) == known.end())
            fail(fmt::format("there is no setting \"{}\"{}", words[0], Spelling::Hint(words[0], known)));
        // A ground takes exactly one name. The count is tested first, because words[1] need not
        // exist.
        if (words[0] == "ground" && (words.size() != 2 || !map.scenery.Grounds().Find(words[1])))
            fail(fmt::format("\"{}\" names no ground", line));
        // A land may list several names, and each is checked by itself; for other settings the
        // loop ends at once.
        for (size_t i = 1; i < words.size() && words[0] == "land"; i++) {
            const std::string problem = names.Check("land", words[i]);
            if (!problem.empty()) fail(problem);
        }
    }
}

void CheckSigns(const CheckedMap& map) {
    for (int y = 0; y < map.source.Height(); y++) {
        const auto fail = [&](int x, const char* what, char sign) {
            map.findings.Fail(map.source.File(), map.source.LineOf(y),
                              fmt::format("tile {},{}: no {} has the sign \"{}\"", x, y, what, sign));
        };
        for (int x = 0; x < map.source.Width(); x++) {
            const auto tile = map.source.At(x, y);
            if (!map.scenery.Grounds().Find(tile.ground)) fail(x, "ground", tile.ground);
            // A blank means that no thing stands there, but every tile needs a ground.
            if (tile.thing != ' ' && !map.scenery.Things().Find(tile.thing)) fail(x, "thing", tile.thing);
        }
    }
}

}  // namespace

void TilesCheck::Run(const CheckedMap& map, ContentSource& content, NameBook& names) {
    CheckThings(map);
    CheckSettings(map, content, names);
    CheckSigns(map);
}
