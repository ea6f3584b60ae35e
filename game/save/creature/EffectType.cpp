/*
 * Translates between the text ids of effects and the numbers by which an EffectType tells them
 * apart. The constructor tries the numbered backgrounds, then the primary and the secondary list,
 * and at last a shared table that gives any other id a place of its own. Id() goes the opposite
 * way by the same ranges. Since a place in a list decides the number, the assertions tie the order
 * of the lists to that of the effects.
 */
#include "EffectType.h"

#include <algorithm>
#include <limits>
#include <mutex>
#include <vector>

#include "BattleEffects.h"
#include "BattleStatus.h"
#include "LastingEffects.h"
#include "Numbers.h"

namespace {

using Kind = LastingEffect::Kind;
constexpr int Illnesses = CountEffects(Kind::Illness), Ailments = CountEffects(Kind::Ailment);
constexpr int Boons = CountEffects(Kind::Boon);

// A new effect that isn't everywhere yet doesn't compile.
static_assert(std::ranges::equal(BattleStatus::Effect::primaryEffectIDs, IdsOfEffects<Kind::Illness>()));
static_assert(std::ranges::equal(BattleStatus::Effect::secondaryEffectIDs, IdsOfEffects<Kind::Ailment, Kind::Boon>()));
static_assert(std::ranges::equal(BattleStatus::Effect::positiveSecondaryEffectIDs, IdsOfEffects<Kind::Boon>()));
// The ranges adjoin: secondary effects start right after the last illness, and backgrounds right
// after the last boon.
static_assert(EffectType::Primary(Illnesses) == EffectType::Secondary(0));
static_assert(EffectType::Secondary(Ailments + Boons) == EffectType::Background(0));
// Among the secondary effects all ailments come before the boons, so one border tells them apart.
static_assert(EffectType::Secondary(Ailments).IsPositiveSecondary() && EffectType::Secondary(Ailments - 1).IsAilment());
static_assert(BattleEffects::Demotivated == EffectType::Primary(Illnesses - 1));
static_assert(BattleEffects::Recover == EffectType::Secondary(Ailments));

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
    // Writing the number back and comparing keeps Id() exact, as 7 would never come back as "07".
    // Numbers from 1000 on are refused because those places belong to the table of other ids.
    return number >= 0 && number < MostBackgrounds && std::to_string(number) == digits ? number : -1;
}

int OtherNumber(std::string_view id) {
    // 32767 - 1000 - 100 = 31667 entries. The last has place 31666 and so becomes background
    // 32666, which leaves room below the limit of int16_t for the primary and secondary effects in
    // front.
    constexpr int Most = std::numeric_limits<int16_t>::max() - MostBackgrounds - 100;
    // Search and insertion share one lock, or two threads could both miss an id and add it twice.
    // Entries are never removed or reordered, so a place stays valid once given out.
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
    } else if (const int primary = PlaceIn(BattleStatus::Effect::primaryEffectIDs, id); primary >= 0) {
        *this = Primary(primary);
    } else if (const int secondary = PlaceIn(BattleStatus::Effect::secondaryEffectIDs, id); secondary >= 0) {
        *this = Secondary(secondary);
    } else {
        *this = Background(MostBackgrounds + OtherNumber(id));
    }
}

std::string EffectType::Id() const {
    if (IsNone()) return "";
    if (IsPrimary()) return std::string(BattleStatus::Effect::primaryEffectIDs[Place()]);
    if (IsSecondary()) return std::string(BattleStatus::Effect::secondaryEffectIDs[Place()]);
    if (Place() < MostBackgrounds) return std::string(BackgroundPrefix) + std::to_string(Place());
    // The text is copied while the lock is held: a new id from another thread can make the vector
    // move its strings.
    const std::lock_guard lock(others.mutex);
    return others.ids[Place() - MostBackgrounds];
}
