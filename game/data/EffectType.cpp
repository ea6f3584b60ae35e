/*
 * Turns the text id of a lasting effect into a 16-bit number and back. The constructor sorts an id
 * into one of three ranges: a plain background number, a place in LastingEffects, or, for other
 * texts, a place in a list that grows while the program runs. Id() undoes this range by range.
 * Places in that list depend on which text turned up first, so the text, not the number, is what
 * lasts beyond one run.
 */
#include "game/data/EffectType.h"

#include <algorithm>
#include <limits>
#include <mutex>
#include <vector>

#include "engine/core/Numbers.h"

namespace {

constexpr std::string_view BackgroundPrefix = "background";
constexpr int MostBackgrounds = 1000;

// What nobody has foreseen keeps its text here. Saved games are also read by other threads.
struct OtherIds {
    std::mutex mutex;
    std::vector<std::string> ids;
} others;

int PlaceIn(const auto& ids, std::string_view id) {
    const auto found = std::ranges::find(ids, id);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

// The number behind "background"; -1 for anything else, "background07" included.
int BackgroundNumber(std::string_view id) {
    if (!id.starts_with(BackgroundPrefix)) return -1;
    const std::string_view digits = id.substr(BackgroundPrefix.size());
    const int number = Numbers::ParseInt(digits).value_or(-1);
    // The number must give the same digits again, or Id() would return another text than was read.
    // "background66" gives 66; "background1000" is past the range and goes to the other ids.
    return number >= 0 && number < MostBackgrounds && std::to_string(number) == digits ? number : -1;
}

int OtherNumber(std::string_view id) {
    // 32767 - 1000 - 100 = 31667 places. The 100 leave room for the named effects, whose numbers
    // come before the backgrounds, so that the sum still fits into number_.
    constexpr int Most = std::numeric_limits<int16_t>::max() - MostBackgrounds - 100;
    const std::lock_guard lock(others.mutex);
    int place = PlaceIn(others.ids, id);
    if (place >= 0) return place;
    if (others.ids.size() < Most) others.ids.emplace_back(id);
    return static_cast<int>(others.ids.size()) - 1;
}

}  // namespace

EffectType::EffectType(std::string_view id) {
    if (id.empty()) return;
    if (const int background = BackgroundNumber(id); background >= 0) {
        *this = Background(background);
    } else if (const auto named = std::ranges::find(LastingEffects, id, &LastingEffect::id);
               named != std::end(LastingEffects)) {
        *this = Primary(static_cast<int>(named - std::begin(LastingEffects)));
    } else {
        *this = Background(MostBackgrounds + OtherNumber(id));
    }
}

std::string EffectType::Id() const {
    if (IsNone()) return "";
    if (const LastingEffect* named = Record()) return std::string(named->id);
    if (Place() < MostBackgrounds) return std::string(BackgroundPrefix) + std::to_string(Place());
    const std::lock_guard lock(others.mutex);
    // Copied while the lock is held, since an id added by another thread may move the strings.
    return others.ids[Place() - MostBackgrounds];
}
