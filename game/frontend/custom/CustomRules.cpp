/*
 * Puts together the rows that the rules screen lists: for each rule an icon, the numbers of its
 * text lines, its options and when it may be changed. Small builders fill the slots, and Join
 * strings the groups together in the order in which the player sees them. Both public lists share
 * the rules of Playing and the rows of Beginning. Between these, the setup offers copies from
 * other saves, while a running game reports what was copied. Nothing is kept here, so each call
 * builds a new list from the saves or rules as they are at that moment.
 */
#include "game/frontend/custom/CustomRules.h"

#include "game/save/SaveData.h"

namespace {

using Id = Custom::SETTING_ID;
using Slot = CustomSettingSlot;
using Slots = CustomRules::Slots;
using When = Slot::Toggable;

// Rows with this can be picked before the game begins and are merely shown while it is played.
constexpr When OnlyAtSetup{true, false};
constexpr When Never{false, false};

// Where a rule's texts begin: its title, and after it what holds while no option is in effect.
struct Texts {
    int32_t title;
    int32_t none;
    explicit Texts(int32_t title) : title(title), none(title + 1) {}
    Texts(int32_t title, int32_t none) : title(title), none(none) {}
};

Slot Toggles(const char* icon, Texts texts, std::vector<Slot::Option> options, When when = {}) {
    return {.titleLineNumber = texts.title,
            .disabledLineNumber = texts.none,
            .options = std::move(options),
            .iconName = icon,
            .isToggable = when};
}

// One number, offered in these steps.
Slot Number(const char* icon, Texts texts, Id setting, const std::vector<int32_t>& values, When when = {}) {
    Slot slot = Toggles(icon, texts, {}, when);
    slot.isNumber = true;
    for (const int32_t value : values) slot.options.push_back({setting, texts.title + 2, value});
    return slot;
}

Slot ItemLimit() {
    Slot slot = Number("item", Texts(35), Id::item_limit_per_battle, {5, 4, 3, 2, 1});
    slot.options.push_back({Id::item_limit_per_battle, 38, 0});
    return slot;
}

Slots Playing() {
    const std::vector<int32_t> coins{25, 50, 100, 200, 300};
    return {
        Toggles("starter", Texts(1),
                {{Id::randomize_starters_to_tier1_only, 3},
                 {Id::randomize_starters_any_tier, 4},
                 {Id::randomize_starters_any_tier_including_legendaries, 5}}),
        Toggles("grass", Texts(8),
                {{Id::randomize_wild_distributions, 10}, {Id::randomize_wild_encounters_completely, 11}}),
        Toggles("versus", Texts(131),
                {{Id::randomize_tamer_parties_keeping_original_tier, 133},
                 {Id::randomize_tamer_parties_with_equal_or_greater_tiers, 134},
                 {Id::randomize_tamer_parties_completely, 135}}),
        Toggles("randomversus", Texts(126), {{Id::mutate_tamer_teams_per_defeat, 128}}),
        Toggles("boss", Texts(61), {{Id::randomize_bosses, 63}}),
        Toggles("lumotrap", Texts(66), {{Id::allow_capture_once_per_map_first_encounter, 68}}),
        Toggles("chest", Texts(71), {{Id::randomize_overworld_items, 73}}),
        Toggles("ore", Texts(143), {{Id::randomize_ore_boulders, 145}}),
        Toggles("maxlevel", Texts(81), {{Id::disable_level_cap, 83}}),
        Toggles("evolution", Texts(20), {{Id::allow_high_tier_encounters, 22}}),
        Number("difficulty", Texts(25), Id::difficulty_extra_weight, {5, 10, 15, 20, 30, 40, 50, 60, 70, 80, 90}),
        Toggles("permadeath", Texts(30), {{Id::permadeath, 32}, {Id::permadeath_and_lock_file_on_game_over, 153}}),
        ItemLimit(),
        Toggles("shop", Texts(138), {{Id::disable_shops, 140}}),
        Toggles("run", Texts(121), {{Id::disable_run_from_battles, 123}}),
        Number("coins", Texts(41), Id::multiplier_income_wild, coins),
        Number("coins", Texts(46), Id::multiplier_income_tamers, coins),
        Number("exp", Texts(86), Id::multiplier_experience, {50, 100, 200, 300, 400, 500}),
        Toggles("skills", Texts(51),
                {{Id::randomize_skilltrees_keeping_original_element, 53}, {Id::randomize_skilltrees_completely, 54}}),
    };
}

// What concerns the creatures that come along, and the seed.
Slots Beginning() {
    // The seed row has no options and can't be toggled even at setup. The screen knows it by
    // isSeed and lets the player type a number instead.
    return {
        Number("resetlevel", Texts(106), Id::reset_player_lumoran_levels, {6, 10, 15, 20, 30, 40, 50, 60, 70, 80, 90},
               OnlyAtSetup),
        Toggles("revert", Texts(148), {{Id::revert_evolution_stage_for_copied_lumoran, 150}}, OnlyAtSetup),
        {.titleLineNumber = 57, .disabledLineNumber = 58, .iconName = "random", .isSeed = true, .isToggable = Never},
    };
}

// Empty pages have nothing to give, and neither has the one on which the story begins.
Slots FromOtherGames(int32_t ownSlot) {
    std::vector<int32_t> saves{1, 2, 3, 4};
    // With saves in slots 1, 2 and 4 and a story that begins in slot 2, the steps offered are 1
    // and 4.
    std::erase_if(saves, [ownSlot](int32_t slot) { return slot == ownSlot || !SaveData::DoesSaveDataExist(slot); });
    // With no save left to copy from, the three rows still appear, but without options, so they
    // must not be toggled.
    const When when = saves.empty() ? Never : OnlyAtSetup;
    return {
        Number("transferparty", Texts(91), Id::copy_party_from_another_file, saves, when),
        Number("transferstorage", Texts(96), Id::copy_storage_from_another_file, saves, when),
        Number("transferitems", Texts(101), Id::copy_items_from_another_file, saves, when),
    };
}

Slots CopyReports(const Custom& rules) {
    // A game that copied nothing gets no reports, and Join then adds no rows for it.
    if (!rules.DidCopyAnyData()) return {};
    struct Report {
        const char* icon;
        Texts texts;
        Id setting;
        int32_t count;
    };
    // The titles are those of the matching rows at setup, while the second lines, 116 to 118,
    // belong to the reports alone.
    const Report reports[] = {
        {"transferparty",
         {91, 116},
         Id::recorded_count_monsters_copied_from_another_party,
         rules.GetNumberOfCopiedTeamUnits()},
        {"transferstorage",
         {96, 117},
         Id::recorded_count_monsters_copied_from_another_storage,
         rules.GetNumberOfCopiedStorageUnits()},
        {"transferitems",
         {101, 118},
         Id::recorded_count_items_copied_from_another_inventory,
         rules.GetNumberOfCopiedItems()},
    };
    Slots slots;
    for (const Report& report : reports) {
        // A player may have copied items but no party, so each kind is left out on its own when
        // its count is zero.
        if (report.count <= 0) continue;
        // The single option carries the count as its value and uses the same line as the state
        // without an option. Both therefore lead to the same text, and Never keeps the player from
        // changing what is a record.
        slots.push_back(Toggles(report.icon, report.texts, {{report.setting, report.texts.none, report.count}}, Never));
        slots.back().isNumber = true;
        slots.back().isCopyReport = true;
    }
    return slots;
}

Slots Join(std::initializer_list<Slots> parts) {
    Slots all;
    // The parts of an initializer list are const, so the slots are copied out of them and not
    // moved.
    for (const Slots& part : parts) all.insert(all.end(), part.begin(), part.end());
    return all;
}

}  // namespace

Slots CustomRules::AtSetup(int32_t ownSlot) {
    const Slot lock = Toggles("lock", Texts(111), {{Id::locked, 113}}, OnlyAtSetup);
    // The lock comes last, after the seed. It is missing from InGame, so a running game can't set
    // or lift it from this list.
    return Join({Playing(), FromOtherGames(ownSlot), Beginning(), {lock}});
}

Slots CustomRules::InGame(const Custom& rules) {
    return Join({Playing(), CopyReports(rules), Beginning()});
}
