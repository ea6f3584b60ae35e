/*
 * Answers questions about the save, the map and the platform, and writes the answers into switches
 * of the current save. Many verbs share the CheckHolds switch, so a script has to read it before
 * the next such check overwrites it. Others write to a fixed switch of their own or to one whose
 * number stands in the line. Checks lists the verbs, with the shorter ones written out in the
 * table.
 */
#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Switches.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/Whereabouts.h"

// Facts of the game become story switches, so that the next branch of a script can ask for them.

namespace {

using Call = VerbTable::Call;

// A save must be current before one of these verbs runs, since the pointer is followed as it is.
SaveData& Save() {
    return *SaveData::current;
}

void Set(int32_t id, bool value) {
    Save().SetSwitch(id, value);
}

int32_t DefeatsOf(std::string_view tamer) {
    return Save().beatenTamers.CheckDefeats(tamer);
}

void OwnTamer(const Call& call, int32_t into, int32_t times) {
    // Without an event, or with one that names no tamer, the switch keeps its former value; it is
    // not cleared.
    if (call.event != nullptr && !call.event->savedTamerID.empty())
        Set(into, DefeatsOf(call.event->savedTamerID) >= times);
}

void RunningPlatform(const Call&) {
    const std::string& platform = Configuration::GetSystemPlatform();
    // All four switches are written each time, so nothing stays behind from an earlier check. A
    // platform that matches none of them leaves all four off.
    Set(Switches::IsPhone, Configuration::IsSystemPlatformMobile());
    Set(Switches::IsSwitchConsole, platform == "console-switch");
    Set(Switches::IsPlayStation, platform == "console-ps4");
    Set(Switches::IsXbox, platform == "console-xbox-one");
}

void PlatformSetting(const Call&) {
    const std::string& platform = Configuration::PLATFORM;
    Set(Switches::IsPhone, false);
    // Decided by exclusion: a setting that is none of the three names here counts as this console.
    // With "standalone-win" all four switches end up off.
    Set(Switches::IsSwitchConsole,
        platform != "console-ps4" && platform != "standalone-win" && platform != "standalone-osx");
    Set(Switches::IsPlayStation, platform == "console-ps4");
    Set(Switches::IsXbox, false);
}

void PlayerDirection(const Call& call) {
    const Entity* hero = call.map.player.Hero();
    // Without a hero the answer is no.
    Set(Switches::CheckHolds, hero != nullptr && hero->directionName == call.line.Text(1));
}

void CanMine(const Call&) {
    const Inventory& inventory = Save().inventory;
    // One of the four is enough: either tool in the bag, or either switch already set.
    Set(Switches::CheckHolds, inventory.GetQuantity("pickaxe") > 0 || Save().GetSwitch(Switches::HasPickaxe) ||
                                  inventory.GetQuantity("special-ultra-pickaxe") > 0 ||
                                  Save().GetSwitch(Switches::UltraPickaxeEarned));
}

void Owned(const Call& call) {
    const int32_t owned = Save().ComputeOwnedLumoranByElement(call.line.Text(1));
    // Field 3 names the switch and field 2 the number needed. Without that number 0 is needed, and
    // the check holds.
    Set(call.line.Int(3).value_or(0), owned >= call.line.Int(2).value_or(0));
}

void ElizaAfterTheEnd(const Call&) {
    constexpr int32_t FirstQuest = 521, LastQuest = 536;
    bool isReady = Save().GetSwitch(Switches::StoryWon);
    // Once the abyssal story is won the quests no longer matter. Before that, all sixteen from 521
    // to 536 must be completed, on top of the main story.
    if (isReady && !Save().GetSwitch(Switches::AbyssalStoryWon)) {
        for (int32_t id = FirstQuest; id <= LastQuest; ++id) {
            const auto* quest = DatabaseQuests::GetEntry(id);
            if (quest == nullptr) Log::Info("Unknown quest ID {}", id);
            // A quest missing from the tables counts as done. The loop runs to its end even after
            // a no, so that every unknown number is logged.
            isReady = isReady && (quest == nullptr || quest->IsCompleted(Save()));
        }
    }
    Set(Switches::CheckHolds, isReady);
}

void TundraThieves(const Call& call) {
    constexpr std::string_view Thieves[] = {"tamer-149-7",  "tamer-154-22", "tamer-157-8",
                                            "tamer-168-10", "tamer-171-7",  "tamer-172-7"};
    // A tamer missing from the tables is not counted, whatever the save says about defeats.
    const auto beaten = std::ranges::count_if(
        Thieves, [](std::string_view id) { return DatabaseTamers::GetEntry(id) != nullptr && DefeatsOf(id) > 0; });
    // The count is kept as a variable besides the yes or no. With three beaten and 4 asked for in
    // field 2, the variable becomes 3 and the switch goes off.
    Save().SetVariable("defeated_thieves_frozen_tundra", static_cast<int32_t>(beaten));
    Set(call.line.Int(1).value_or(0), beaten >= call.line.Int(2).value_or(0));
}

void Nihilune(const Call& call) {
    const int32_t into = call.line.Int(1).value_or(0);
    // Only switches 1 to 2000 are accepted; with another number, or none, nothing is written.
    if (into < 1 || into > 2000) return;
    const auto& units = Save().party.units;
    // One unit may come along at first, two after a defeat.
    const size_t limit = Save().HasLostAgainstNihilune() ? 2 : 1;
    // An empty party passes, as there is nobody in it to object to. A unit without species data
    // makes the answer no.
    const bool areAllWelcome = std::ranges::all_of(units, [](const UnitPtr& unit) {
        const auto* species = unit->GetData();
        if (species == nullptr) return false;
        // Compared in lower case, so "Plant" and "plant" are the same element.
        const std::string element = Text::LowerAscii(species->element);
        return element == "plant" || element == "mineral";
    });
    Set(into, units.size() <= limit && areAllWelcome);
}

}  // namespace

EventVerbs::List EventVerbs::Checks() {
    using T = VerbTable;
    return {
        {"checkbeatentamer",
         T::Simply<[](const Call& call) { Set(Switches::TamerBeaten, DefeatsOf(call.line.Text(1)) > 0); }>},
        {"checkbeatentamertwice",
         T::Simply<[](const Call& call) { Set(Switches::TamerBeatenTwice, DefeatsOf(call.line.Text(1)) > 1); }>},
        {"autocheckbeatentamer", T::Simply<[](const Call& call) { OwnTamer(call, Switches::TamerBeaten, 1); }>},
        {"autocheckbeatentamertwice",
         T::Simply<[](const Call& call) { OwnTamer(call, Switches::TamerBeatenTwice, 2); }>},
        {"checkplatform", T::Simply<RunningPlatform>},
        {"check_platform", T::Simply<PlatformSetting>},
        {"check_grandmaster_reputation", T::Simply<[](const Call& call) {
             Set(call.line.Int(1).value_or(0),
                 Save().ComputeReputation() >= Configuration::GAME_GRANDMASTER_REPUTATION);
         }>},
        {"check_player_direction", T::Simply<PlayerDirection>},
        {"check_here", T::Simply<[](const Call& call) {
             const Entity* entity = call.SelfOr(1);
             // An entity that is not on the map gives no, just like one that is there but not
             // active.
             Set(Switches::CheckHolds, entity != nullptr && entity->IsActiveEvent());
         }>},
        {"check_owned_lumoran_for_element", T::Simply<Owned>},
        {"check_can_mine_ore", T::Simply<CanMine>},
        {"check_has_vezizev", T::Simply<[](const Call&) {
             Set(Switches::CheckHolds, Save().IsCurrentlyOwningLumoran(DatabaseMonsters::GetEntry("vezizev"), false));
         }>},
        {"check_full_encyclopedia", T::Simply<[](const Call&) {
             const auto hasOwned = [](const auto* species) { return Save().HasEverOwnedLumoran(species); };
             Set(Switches::CheckHolds, std::ranges::all_of(DatabaseMonsters::data, hasOwned));
         }>},
        {"check_known_lumoran", T::Simply<[](const Call& call) {
             // Without a number in field 1 the bound is 0, which every save reaches.
             Set(Switches::CheckHolds, Save().GetTotalLumoranEverOwned() >= call.line.Int(1).value_or(0));
         }>},
        {"next_lead", T::Simply<[](const Call& call) {
             // Only the word "loners" chooses them; any other text asks about the missing.
             const bool isAlone = call.line.Text(1) == "loners";
             const auto among = isAlone ? Whereabouts::Among::Loners : Whereabouts::Among::Missing;
             Set(Switches::CheckHolds, Whereabouts::NextLead(Save(), among) != nullptr);
         }>},
        {"check_can_use_eliza_postgame", T::Simply<ElizaAfterTheEnd>},
        {"check_defeated_tundra_thieves", T::Simply<TundraThieves>},
        {"check_item", T::Simply<[](const Call& call) {
             // Without a number one piece is enough, unlike the other counts here, which fall back
             // to 0.
             Set(Switches::HasItem, Save().inventory.GetQuantity(call.line.Text(1)) >= call.line.Int(2).value_or(1));
         }>},
        {"check_nihilune_willing_to_fight", T::Simply<Nihilune>}};
}
