/*
 * Finds the screens that a map's event scripts could open and queues their layouts and opening
 * sounds to be read ahead. The scripts are walked recursively and their verbs looked up in one
 * table; the names found gather in a set, so a screen opened from ten places is queued once. Each
 * name then goes through the overload for a single screen, which can also be called by itself.
 */
#include "game/overworld/ScreensOfMap.h"

#include <algorithm>
#include <set>

#include "game/foundation/assets/GameLayouts.h"
#include "game/overworld/MapScreens.h"

namespace {

struct Opener {
    std::string_view verb, screen, sound;
};
// Searched by verb when scripts are read and by screen when sounds are fetched. Several verbs may
// share a screen; the search by screen stops at the first such row, so that row's sound counts.
constexpr Opener Openers[] = {
    {"shop", MapScreens::Shop, "p1-ui-shop-open"},
    {"crafting", MapScreens::Crafting, "p1-ui-menu-open"},
    {"learning", MapScreens::Learning, "p1-ui-menu-open"},
    {"trade", MapScreens::Trade, "trade-success"},
    {"autotrader", MapScreens::Trade, "trade-success"},
    {"storage", MapScreens::Storage, "ui-storage-open"},
    {"warp", MapScreens::Warpstones, "ui-enter-warpstone"},
    {"quest", MapScreens::QuestPopup, "quest-completed"},
    {"rewardspopup", MapScreens::QuestPopup, "quest-completed"},
    {"numberguessing", MapScreens::NumberGuessing, "p1-ui-cursor"},
    {"prologue", "ui-prologue", ""},
    {"epilogue", "ui-epilogue", ""},
};

// Unknown verbs are passed over. The set may keep views because they point into the constant
// table, not into the script.
void CollectScreens(const EventCommand::List& commands, std::set<std::string_view>& screens) {
    if (commands == nullptr) return;
    for (const EventCommand& command : *commands) {
        if (const auto* call = std::get_if<EventCommand::NativeCall>(&command.what)) {
            for (const VerbLine& line : call->lines) {
                const auto opener = std::ranges::find(Openers, std::string_view(line.Verb()), &Opener::verb);
                if (opener != std::end(Openers)) screens.insert(opener->screen);
            }
        } else if (const auto* choices = std::get_if<EventCommand::ShowChoices>(&command.what)) {
            for (const EventCommand::Answer& answer : choices->answers) CollectScreens(answer.actions, screens);
        } else if (const auto* branch = std::get_if<EventCommand::ConditionalBranch>(&command.what)) {
            // Which way the script will go is not known yet, so both sides are collected.
            CollectScreens(branch->whenTrue, screens);
            CollectScreens(branch->whenFalse, screens);
        } else if (const auto* block = std::get_if<EventCommand::CommandBlock>(&command.what)) {
            CollectScreens(block->actions, screens);
        }
    }
}

}  // namespace

void ScreensOfMap::Prefetch(const MapData& map, ReadAhead& into) {
    std::set<std::string_view> screens;
    for (const EventScript& event : map.events) {
        // Every page counts, whatever its conditions, as the active page can change while the map
        // is shown.
        for (const EventPage& page : event.pages) CollectScreens(page.commands, screens);
    }
    for (const std::string_view screen : screens) Prefetch(screen, into);
}

void ScreensOfMap::Prefetch(std::string_view screen, ReadAhead& into) {
    GameLayouts::Prefetch(screen, into);
    const auto opener = std::ranges::find(Openers, screen, &Opener::screen);
    // A screen that is not in the table still gets its layout, just no sound. For the shop this
    // fetches "sfx-common/p1-ui-shop-open".
    if (opener != std::end(Openers) && !opener->sound.empty())
        into.FetchSound("sfx-common/" + std::string(opener->sound));
}
