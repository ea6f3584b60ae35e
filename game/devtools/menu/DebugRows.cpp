/*
 * Builds the fixed table of menu rows, each a caption with a std::function to run when the row is
 * chosen. Small adapters turn plain functions, save edits, printouts, map operations and battle
 * actions into that one signature and add the checks they need. An adapter stores its function and
 * arguments when the table is built, but looks up the current save, map or battle only when the
 * row runs, so the table stays usable while games, maps and battles come and go. Adapters can be
 * nested, which is how an edit is also kept out of battles.
 */
#include "game/devtools/menu/DebugRows.h"

#include "game/battle/scene/ManagerBattle.h"
#include "game/devtools/bars/FrameCounter.h"
#include "game/devtools/menu/PreparedSaves.h"
#include "game/devtools/menu/SaveEdits.h"
#include "game/devtools/menu/SavePrintouts.h"
#include "game/devtools/menu/ServiceChecks.h"
#include "game/devtools/menu/UIDebugger.h"
#include "game/foundation/assets/BundleAssetPool.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PurchaseLog.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/FreeBoxSeeds.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

using Action = std::function<void(UIDebugger&)>;

// For functions that need neither the menu nor a game. The parameter is a plain function pointer,
// so the function must return void and take no arguments; a lambda fits too as long as it captures
// nothing, as the row that logs the purchases does.
Action Run(void (*action)()) {
    return [action](UIDebugger&) { action(); };
}

// The flag is held by reference, since a copy would flip only itself. The rows live until the
// program ends, so pass only flags that live as long, never a local or a member of something that
// can be destroyed.
Action Flip(bool& flag) {
    return [&flag](UIDebugger&) { flag = !flag; };
}

// For functions that take the menu first and then fixed arguments. Nothing is checked here: a
// function that needs a running game has to test SaveData::current itself, as ShowWeights and
// PreparedSaves::Teleport do.
template <class Function, class... Parameters>
Action WithMenu(Function function, Parameters... parameters) {
    // std::invoke accepts a free function and a member function alike, so
    // &UIDebugger::ShowAuthenticator is called on the menu itself. The capture is by value because
    // the arguments of the adapter are gone long before the row runs.
    return [=](UIDebugger& menu) { std::invoke(function, menu, parameters...); };
}

// For functions that change a save. The save is put in front of the stored arguments:
// Edit(GiveCoins, 50000) later calls GiveCoins(*SaveData::current, 50000), and
// Edit(&SaveData::SetFriendshipPoints, 0) calls that member on the current save. String literals
// are stored as pointers, which is fine as literals live as long as the program. The change is
// made in memory; this adapter doesn't write the slot.
template <class Function, class... Parameters>
Action Edit(Function edit, Parameters... parameters) {
    return [=](UIDebugger&) {
        // Tested on every run, not when the table is built, because the current game can be
        // dropped or replaced in between.
        if (!SaveData::current) return;
        std::invoke(edit, *SaveData::current, parameters...);
        // An edit may change creatures whose values a battle is showing, so a running battle
        // refreshes its boxes after each edit. This has to follow the edit, or the boxes would be
        // refreshed from the old values.
        if (ManagerBattle* battle = ManagerBattle::Test_Instance.Live()) battle->RefreshStatusBoxes();
    };
}

// For functions that describe a save in one text. Unlike Edit, it calls the function directly and
// not through std::invoke, so pointers to members of SaveData don't work here.
template <class Function, class... Parameters>
Action Report(Function describe, Parameters... parameters) {
    return [=](UIDebugger& menu) {
        // Without a game the text is empty, which joins that case with a description that found
        // nothing to say: both end at the test below and show no message.
        const std::string text = SaveData::current ? describe(*SaveData::current, parameters...) : "";
        if (!text.empty()) menu.Tell(text, UIDebugger::SlowClose);
    };
}

// Stands apart from Report because the weights go to the menu's queue and not into a single
// message. WithMenu makes no check for a game, so it is made here.
void ShowWeights(UIDebugger& menu, SavePrintouts::Uniques uniques) {
    if (SaveData::current) menu.ProcessQueue(SavePrintouts::EncounterWeights(*SaveData::current, uniques));
}

// Takes a pointer to a member of MapAutomata and applies it to the automata of the map that is
// present when the row runs. Keeping the automata themselves in the action would tie the row to
// one map and leave it dangling after the next.
Action OnMap(void (MapAutomata::*operation)()) {
    return [operation](UIDebugger&) {
        if (ManagerMap::instance) (ManagerMap::instance->automata.*operation)();
    };
}

// For actions on the running battle. Both the battle and a current save must exist before the
// action is called, so the functions given to it take the battle by reference and test neither
// again.
Action InBattle(void (*action)(UIDebugger&, ManagerBattle&)) {
    return [action](UIDebugger& menu) {
        if (ManagerBattle* battle = ManagerBattle::Test_Instance.Live(); battle && SaveData::current)
            action(menu, *battle);
    };
}

// A battle can't go on when the place of its fighter is taken out of the party.
Action OutsideBattle(Action action) {
    // Wraps a finished action, so the conditions add up: OutsideBattle(Edit(ClearParty)) first
    // asks that no battle is live, and Edit then asks for a current save. The inner action is
    // copied into the new one and doesn't depend on the temporary it came from.
    return [action](UIDebugger& menu) {
        if (!ManagerBattle::Test_Instance.Live()) action(menu);
    };
}

void WeakenEnemy(UIDebugger& menu, ManagerBattle& battle) {
    battle.NearDeathEnemyParty();
    // Actions given to InBattle don't pass through Edit, so they have to refresh the boxes
    // themselves, and only after the battle has changed.
    battle.RefreshStatusBoxes();
    SFX::PlayGenericSelect();
    menu.Close();
}

// The same steps as WeakenEnemy with a different call on the battle. A change to the order or the
// closing of one probably belongs in the other too.
void WeakenEnemyParty(UIDebugger& menu, ManagerBattle& battle) {
    battle.NearDeathEntireEnemyParty();
    battle.RefreshStatusBoxes();
    SFX::PlayGenericSelect();
    menu.Close();
}

void ShowEnemy(UIDebugger& menu, ManagerBattle& battle) {
    // With cores "a" and skills "b" the message reads "CORES: (a) // SKILLS: (b)". It is shown
    // even when both are empty, as a pair of empty brackets, whereas Report stays silent for an
    // empty text.
    menu.Tell(fmt::format("CORES: ({}) // SKILLS: ({})", battle.GetEnemyCoresString(), battle.GetEnemySkillsString()),
              UIDebugger::SlowClose);
}

}  // namespace

// The table is built on the first call and kept, so the returned reference and the captions in it
// stay valid for the rest of the program. The using directives stay inside the function to let the
// rows name edits and printouts briefly without spreading those names over the file.
const std::vector<DebugRows::Row>& DebugRows::All() {
    using namespace SaveEdits;
    using namespace SavePrintouts;
    // Readable names for the bool arguments of the rows below. SetSwitches, SetSeen, SetCustomMode
    // and SetCustomLock each take one, and a bare true or false would not show which way a row
    // goes.
    constexpr bool On = true, Off = false;
    // The nine ids from 376 to 384, in no numeric order. Two rows share the list, one for on and
    // one for off, so that both change the same switches. It must be defined before the rows,
    // whose construction copies it.
    static const Ids dragons{377, 378, 380, 379, 376, 381, 384, 383, 382};
    // The vector's order is the order of the menu. A caption is only text: the levels, amounts and
    // ids in it must be kept in step with the arguments by hand. Names given to WriteCheckpoint
    // must match the table in PreparedSaves.cpp letter for letter, "LateraiRevelation" included,
    // because they are looked up by equality. An ItemRule names just the parts it needs: prefix
    // "core-" without "boss" takes "core-x" but passes over "core-boss-x". Arguments are bound
    // here but converted to the function's own parameter types only at compile time of the call
    // inside the adapter, so a mismatch is reported there.
    static const std::vector<Row> rows{
        {"Toggle Memory Viewer", Run(FrameCounter::Toggle)},
        {"Set OK Party Lv 35", Edit(SetStrongParty, 35)},
        {"Set Decent Party Lv 65", Edit(SetStrongParty, 65)},
        {"Set Party Lv 75", Edit(SetStrongParty, 75)},
        {"Set Strong Party Lv 95", Edit(SetStrongParty, 95)},
        {"Near Death Enemy", InBattle(WeakenEnemy)},
        {"Near Death ENTIRE Enemy Party", InBattle(WeakenEnemyParty)},
        {"Print Enemy Cores and Skills", InBattle(ShowEnemy)},
        {"Set Evolving Party", Edit(SetEvolvingParty)},
        {"Make Party Almost Leveling Up", Edit(AlmostLevelUp)},
        {"Make Party lvl 60", Edit(SetPartyLevel, 60)},
        {"Make Party lvl 80", Edit(SetPartyLevel, 80)},
        {"Make Party lvl 95", Edit(SetPartyLevel, 95)},
        {"Make Party lvl 300", Edit(SetPartyLevel, 300)},
        {"Make Party lvl 600", Edit(SetPartyLevel, 600)},
        {"Make Party lvl 900", Edit(SetPartyLevel, 900)},
        {"Make Party lvl 999", Edit(SetPartyLevel, 999)},
        {"Restore Entire Party", Edit(RestoreParty, Permadeath::Respected)},
        {"Restore Entire Party Ignoring Custom Mode", Edit(RestoreParty, Permadeath::Ignored)},
        {"Kill Entire Party", Edit(SetPartyHP, 0)},
        {"Set 0 coins", Edit(SpendAllCoins)},
        {"Receive 50,000 coins", Edit(GiveCoins, 50000)},
        {"Set 0 Friendship Points", Edit(&SaveData::SetFriendshipPoints, 0)},
        {"Receive 5 Friendship Points", Edit(&SaveData::ChangeFriendshipPoints, 5)},
        {"Receive 200 of every item except specials", Edit(GiveAllItems, Specials::Without, 200)},
        {"Receive 5 of max elixir", Edit(GiveItem, "elixir-max", 5)},
        {"Receive 1 of each special item", Edit(GiveItems, ItemRule{.prefix = "special-"}, 1)},
        {"Drop Portable Items", Edit(DropItems, ItemRule{.part = "-portable-"})},
        {"Receive 1 of each trap", Edit(GiveItems, ItemRule{.prefix = "lumotrap-"}, 1)},
        {"Receive 10 of each shard", Edit(GiveItems, ItemRule{.prefix = "shard-"}, 10)},
        {"Receive 5 of each core", Edit(GiveItems, ItemRule{.prefix = "core-", .without = "boss"}, 5)},
        {"Receive 5 of each food", Edit(GiveItems, ItemRule{.prefix = "food-", .without = "abyssal"}, 5)},
        {"Drop All Whistles", Edit(DropItems, ItemRule{.part = "-whistle-"})},
        {"Receive 1 of each whistle", Edit(GiveItems, ItemRule{.part = "-whistle-"}, 1)},
        {"Print Grass Encounter Simulation (Allow Unique)", Report(Encounters, Uniques::Allowed)},
        {"Print Grass Encounter Simulation (No Uniques)", Report(Encounters, Uniques::None)},
        {"Print Grass Encounter WEIGHT simulation (Allow Uniques)", WithMenu(ShowWeights, Uniques::Allowed)},
        {"Print Grass Encounter WEIGHT simulation (No Uniques)", WithMenu(ShowWeights, Uniques::None)},
        {"Load & Save debug data (First) to slot #4", WithMenu(PreparedSaves::Import, "first")},
        {"Load & Save debug data (SteamRecent) to slot #4", WithMenu(PreparedSaves::Import, "steamrecent")},
        {"Clear Linked Mobile Account", Run(MobileAccounts::ClearLinkedMobileAccount)},
        {"Print Linked Mobile Account", Run(ServiceChecks::PrintLinkedAccount)},
        {"Forget all recorded in-app purchases", Run(PurchaseLog::ClearPremiumPurchasesLog)},
        {"Print recorded in-app purchases (console)", Run([] { Log::Error(PurchaseLog::AsText()); })},
        {"Delete Cloud Data", Run(CloudCopy::DeleteCloudData)},
        {"Upload Corrupted Data to Cloud", Run(CloudCopy::UploadCorruptedSaveData)},
        {"Clear Party", OutsideBattle(Edit(ClearParty))},
        {"Clear Storage", Edit(ClearStorage)},
        {"Set Story Progress on Slot 4 (Starter Selection)",
         WithMenu(PreparedSaves::WriteCheckpoint, "StarterSelection")},
        {"Set Story Progress on Slot 4 (Capture Tutorial)",
         WithMenu(PreparedSaves::WriteCheckpoint, "CaptureTutorial")},
        {"Set Story Progress on Slot 4 (Early Game)", WithMenu(PreparedSaves::WriteCheckpoint, "EarlyGame")},
        {"Set Story Progress on Slot 4 (Frozen Cavern)", WithMenu(PreparedSaves::WriteCheckpoint, "FrozenCavern")},
        {"Set Story Progress on Slot 4 (Alfred)", WithMenu(PreparedSaves::WriteCheckpoint, "Alfred")},
        {"Set Story Progress on Slot 4 (MegaDarkness)", WithMenu(PreparedSaves::WriteCheckpoint, "MegaDarkness")},
        {"Set Story Progress on Slot 4 (Endgame)", WithMenu(PreparedSaves::WriteCheckpoint, "Endgame")},
        {"Set Story Progress on Slot 4 (To Ignitia Crater)", WithMenu(PreparedSaves::WriteCheckpoint, "ToIgnitia")},
        {"Set Story Progress on Slot 4 (Cinderhorn Fight)",
         WithMenu(PreparedSaves::WriteCheckpoint, "CinderhornFight")},
        {"Set Story Progress on Slot 4 (Xanders Drake)", WithMenu(PreparedSaves::WriteCheckpoint, "XandersDrake")},
        {"Set Story Progress on Slot 4 (ZurovReveal)", WithMenu(PreparedSaves::WriteCheckpoint, "ZurovReveal")},
        {"Set Story Progress on Slot 4 (SkyFall)", WithMenu(PreparedSaves::WriteCheckpoint, "SkyFall")},
        {"Set Story Progress on Slot 4 (FrozenBunker)", WithMenu(PreparedSaves::WriteCheckpoint, "FrozenBunker")},
        {"Set Story Progress on Slot 4 (To Cadium)", WithMenu(PreparedSaves::WriteCheckpoint, "ToCadium")},
        {"Set Story Progress on Slot 4 (Lateria Revelation)",
         WithMenu(PreparedSaves::WriteCheckpoint, "LateraiRevelation")},
        {"Set Story Progress on Slot 4 (To Zurov Deathrays)", WithMenu(PreparedSaves::WriteCheckpoint, "Deathrays")},
        {"Set Story Progress on Slot 4 (To Junglow Plan)", WithMenu(PreparedSaves::WriteCheckpoint, "JunglowPlan")},
        {"Set Story Progress on Slot 4 (CadiumMiasmord)", WithMenu(PreparedSaves::WriteCheckpoint, "CadiumMiasmord")},
        {"Set Story Progress on Slot 4 (Zurov Tower)", WithMenu(PreparedSaves::WriteCheckpoint, "ZurovTower")},
        {"Set Story Progress on Slot 4 (Zurov Mountain)", WithMenu(PreparedSaves::WriteCheckpoint, "ZurovMountain")},
        {"Set Story Progress on Slot 4 (PostGame)", WithMenu(PreparedSaves::WriteCheckpoint, "PostGame")},
        {"Turn ON all Abyssal Switches (1000 - 1085)", Edit(SetSwitchRange, On, 1000, 1085)},
        {"Turn OFF all Abyssal Switches (1000 - 1085)", Edit(SetSwitchRange, Off, 1000, 1085)},
        {"Turn OFF all Dragon Switches", Edit(SetSwitches, Off, dragons)},
        {"Turn ON all Dragon Switches", Edit(SetSwitches, On, dragons)},
        {"Turn OFF Abyssal Destruction (1006) - Guild Admin", Edit(SetSwitches, Off, Ids{1006})},
        {"Turn ON Abyssal Destruction (1006) - Guild Admin", Edit(SetSwitches, On, Ids{1006})},
        {"Turn OFF Pyrrovane (1015)", Edit(SetSwitches, Off, Ids{1015})},
        {"Turn OFF Spinnolk (1019 and 1060)", Edit(SetSwitches, Off, Ids{1019, 1060})},
        {"Turn OFF Nihilune (1021 and 1084)", Edit(SetSwitches, Off, Ids{1021, 1084})},
        {"Turn OFF Nimbralis (1023)", Edit(SetSwitches, Off, Ids{1023})},
        {"Turn OFF Decayon (1029)", Edit(SetSwitches, Off, Ids{1029})},
        {"Turn OFF Aurelyn (1042)", Edit(SetSwitches, Off, Ids{1042})},
        {"Turn OFF Scaldur (1044 and 1085)", Edit(SetSwitches, Off, Ids{1044, 1085})},
        {"Turn OFF Prismel (1046)", Edit(SetSwitches, Off, Ids{1046})},
        {"Turn OFF Noxalynx/Ending (1049,1074,1075)", Edit(SetSwitches, Off, Ids{1049, 1074, 1075})},
        {"Turn OFF Bonnie Cores (1082 and 1079)", Edit(SetSwitches, Off, Ids{1082, 1079})},
        {"Turn OFF Lure Event (1077)", Edit(SetSwitches, Off, Ids{1077})},
        {"Turn OFF Seen Amelie Lab (1053)", Edit(SetSwitches, Off, Ids{1053})},
        {"Turn OFF Seen Logan Lab (1054)", Edit(SetSwitches, Off, Ids{1054})},
        {"Turn OFF Seen Any Labs (1053 and 1054)", Edit(SetSwitches, Off, Ids{1053, 1054})},
        {"Complete All Quests", Edit(ChangeAllQuests, QuestChange::Complete)},
        {"Uncomplete All Quests", Edit(ChangeAllQuests, QuestChange::Clear)},
        {"Disable All Abyssal (Story) Switches (1003-2000)",
         Edit(&SaveData::ClearGlobalSwitchesRelatedToAbyssalStoryExpansion1003to1900)},
        {"Teleport to Parum", WithMenu(PreparedSaves::Teleport, Maps::Place{20, 24, 22})},
        {"Teleport to Noxalynx", WithMenu(PreparedSaves::Teleport, Maps::Place{527, 11, 1})},
        {"Complete Cydian Quest", Edit(ChangeQuest, QuestChange::Complete, 505)},
        {"Uncomplete Sundermoor Lab Quest", Edit(ChangeQuest, QuestChange::Uncomplete, 537)},
        {"Reset CHAOS lab event", Edit(SetSwitches, Off, Ids{1064, 1066})},
        {"Uncomplete Cydian Quest", Edit(ChangeQuest, QuestChange::Uncomplete, 505)},
        {"Receive Grimvale and Talonel", Edit(GiveSpecies, Names{"grimvale", "talonel"})},
        {"Clear Lures", Edit(ClearLures)},
        {"Print All Lures", Report(Lures)},
        {"Disable 'Update Enabled' Switch (1001)", Edit(SetSwitches, Off, Ids{1001})},
        {"Enable 'Update Enabled' Switch (1001)", Edit(SetSwitches, On, Ids{1001})},
        {"Disable 'Prerequisites Met' Switch (1002)", Edit(SetSwitches, Off, Ids{1002})},
        {"Enable 'Prerequisites Met' Switch (1002)", Edit(SetSwitches, On, Ids{1002})},
        {"Set Vezizev on first slot", Edit(SetFirstUnit, "vezizev")},
        {"Set Billowyrm on first slot", Edit(SetFirstUnit, "billowyrm")},
        {"Set Facetra on first slot", Edit(SetFirstUnit, "facetra")},
        {"Set Strong Party Lv 300", Edit(SetStrongParty, 300)},
        {"Set Strong Party Lv 600", Edit(SetStrongParty, 600)},
        {"Set Strong Party Lv 900", Edit(SetStrongParty, 900)},
        {"Set Strong Party Lv 999", Edit(SetStrongParty, 999)},
        {"Enable Custom Mode", Edit(SetCustomMode, On)},
        {"Disable Custom Mode", Edit(SetCustomMode, Off)},
        {"Lock Custom Mode", Edit(SetCustomLock, On)},
        {"Unlock Custom Mode", Edit(SetCustomLock, Off)},
        {"Ensure GPS Availability", Run(ServiceChecks::PrintGoogleAvailability)},
        {"Attempt GPS Authentication", Run(ServiceChecks::SignInWithGoogle)},
        {"Refresh Cached GPS Account", Run(ServiceChecks::RefreshGoogleAccount)},
        {"PlayFab Try Login/Register", Run(ServiceChecks::SignInWithTestAccount)},
        {"Show PlayFab Authenticator", WithMenu(&UIDebugger::ShowAuthenticator)},
        {"Clear Free LumoBox Nonces for this Save File", Edit(&SaveData::ClearFreeLumoBoxNonces)},
        {"Clear Free LumoBox Seed", Run(FreeBoxSeeds::ClearFreeLumoBoxRNGSeeds)},
        {"Clear All Permanently Killed Entities", Edit(RestoreEntities)},
        {"Receive Every Lumoran", Edit(GiveEvery, Origin::All, Variant::Plain)},
        {"See Every Lumoran", Edit(SetSeen, Origin::All, On)},
        {"Unsee Every Lumoran", Edit(SetSeen, Origin::All, Off)},
        {"Receive Every COSMIC Lumoran", Edit(GiveEvery, Origin::All, Variant::Cosmic)},
        {"Receive Every BASE Lumoran", Edit(GiveEvery, Origin::Base, Variant::Plain)},
        {"Receive Every ABYSSAL Lumoran", Edit(GiveEvery, Origin::Abyssal, Variant::Plain)},
        {"Receive Every ABYSSAL Lumoran as COSMIC", Edit(GiveEvery, Origin::Abyssal, Variant::Cosmic)},
        {"See Every BASE Lumoran", Edit(SetSeen, Origin::Base, On)},
        {"Unsee Every BASE Lumoran", Edit(SetSeen, Origin::Base, Off)},
        {"See Every ABYSSAL Lumoran", Edit(SetSeen, Origin::Abyssal, On)},
        {"Unsee Every ABYSSAL Lumoran", Edit(SetSeen, Origin::Abyssal, Off)},
        {"Forget Rating Choice", Run(ServiceMobile::ForgetOpeningOfRatingURL)},
        {"Forget UI Data Rating Ask", Run(ServiceMobile::ForgetAskedRatingUIData)},
        {"Forget UI Data Rating Count", Run(ServiceMobile::ForgetTimesBootedUIData)},
        {"ACTIVATE AUTOMATA ALL", OnMap(&MapAutomata::ActivateAutomataAll)},
        {"ACTIVATE AUTOMATA MAINLAND", OnMap(&MapAutomata::ActivateAutomataMainland)},
        {"ACTIVATE AUTOMATA ABYSSAL", OnMap(&MapAutomata::ActivateAutomataAbyssal)},
        {"DEACTIVATE AUTOMATA", OnMap(&MapAutomata::DeactivateAutomata)},
        {"Toggle loading of TOP layer for Abyssal Maps",
         Flip(Configuration::SHOULD_ABYSSAL_MAPS_477_TO_529_IGNORE_TOP_LAYER_LOADING)},
        {"ENABLE POSTPROCESSING", Run(Configuration::EnablePostProcessing)},
        {"DISABLE POSTPROCESSING", Run(Configuration::DisablePostProcessing)},
        {"PRINT BUNDLEASSET POOL INFO", Run(BundleAssetPool::PrintDebugInfo)},
        {"Set Dying Single Party", OutsideBattle(Edit(SetDyingSingleParty))},
        {"Set Dying Party", Edit(SetPartyHP, 1)},
        {"Toggle AssetPack Location Hints", Flip(Configuration::AllowAssetPackLoadingHints)},
        {"Toggle AssetPack Name Cache", Flip(Configuration::UseCachedAssetPackAssetNames)},
        {"Deactivate all Claimed Reward Switches", Edit(ForgetClaimedRewards)},
    };
    return rows;
}
