/*
 * Opens screens over the map and moves story scenes along, mainly by handing the line's words to
 * the map's screens or scenes. The After value of a function decides how the script goes on once
 * the screen is open. Trades share the switch HasTraded, and the two quest verbs share one popup.
 * Screens() joins a fixed table with the verbs that MapScenes names itself, which all end in
 * LeadScene.
 */
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/scenes/SpecialSkyfall.h"
#include "game/overworld/scenes/UIBanner.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

// Screens that open over the map, and scenes of the story that a script leads step by step.

namespace {

using After = VerbTable::After;
using Call = VerbTable::Call;

// The opener is a template argument, so each screen gets a plain function that fits the table
// without capturing anything.
template <void (MapScreens::*Opener)()>
After Open(const Call& call) {
    (call.map.screens.*Opener)();
    return After::NextCommand;
}

After Shop(const Call& call) {
    call.map.screens.OpenShop(call.line.Text(1));
    return After::NextCommand;
}

After Crafting(const Call& call) {
    call.map.screens.OpenCrafting(call.line.Text(1));
    return After::NextCommand;
}

After Trade(const Call& call, const std::string& trade) {
    // Cleared before the screen opens, so a trade made earlier cannot pass for this one.
    SaveData::current->SetSwitch(Switches::HasTraded, false);
    call.map.screens.OpenTrade(trade);
    return After::NextCommand;
}

After AutoTrade(const Call& call) {
    // Empty both without an event and for an event with no saved trade. Then no screen opens, but
    // the switch is still cleared, so the script finds it as not traded.
    const std::string trade = call.event != nullptr ? call.event->savedTradeID : "";
    if (!trade.empty()) return Trade(call, trade);
    Log::Error("No known saved auto Trader ID for this entity!");
    SaveData::current->SetSwitch(Switches::HasTraded, false);
    return After::NextCommand;
}

After Quest(const Call& call) {
    call.map.screens.PopupQuest(call.line.Int(1).value_or(0), false);
    return After::NextLine;
}

After QuestWithRewards(const Call& call) {
    call.map.screens.PopupQuest(call.line.Int(1).value_or(0), true);
    return After::NextCommand;
}

After Warp(const Call& call) {
    call.map.screens.OpenWarpstoneMenu();
    return After::NextLine;
}

After Learning(const Call& call) {
    // An open learning screen is closed first, so the new one takes its place instead of joining
    // it.
    if (MapScreen* earlier = call.map.screens.Find(MapScreens::Learning)) call.map.screens.Close(*earlier);
    call.map.screens.Open(MapScreens::Learning);
    return After::NextLine;
}

After AskRating(const Call& call) {
    return call.map.screens.AskForMobileRating() ? After::NextCommand : After::NextLine;
}

// The script goes on when the place has been seen.
After ShowBanner(const Call& call) {
    constexpr double SecondsUntilGone = 2;
    const std::string& suffix = call.line.Text(3);
    // The suffix picks another text file: "x" reads from other-x/banners.
    const std::string file = suffix.empty() ? "other/banners" : fmt::format("other-{}/banners", suffix);
    auto* banner = UIPrefabLoader::Spawn<UIBanner>("ui-banner", call.map.containerUICanvas.Get());
    if (banner == nullptr) return After::NextCommand;
    // The banner is hidden and killed at once but destroyed only 2 seconds later, so the object
    // still exists while this callback returns.
    banner->Show(call.line.Text(1), GameStrings::Get(file, call.line.Int(2).value_or(0)), {}, [banner] {
        banner->Owner().SetActive(false);
        banner->Kill();
        Tween::DestroyAfter(banner->Owner(), SecondsUntilGone);
    });
    call.map.Remember();
    // The banner itself does not hold up the script; this fixed wait does.
    call.run.delayTimer = Configuration::BANNER_GLOBAL_WAIT;
    return After::NextCommand;
}

After ShowPopup(const Call& call) {
    call.map.scenes.ShowPopup(call.line.Text(1), call.map);
    return After::NextCommand;
}

// --- Scenes

void LeadScene(const Call& call) {
    // The whole line goes along, since one function serves all verbs of MapScenes.
    call.map.scenes.Perform(call.line, call.map.Owner());
}

template <auto Step>
void LeadSkyfall(const Call& call) {
    // Runs the step on each SpecialSkyfall found in the special layer; with none there nothing
    // happens.
    for (SpecialSkyfall* skyfall : call.map.stage->specialLayer->Collect<SpecialSkyfall>()) (skyfall->*Step)();
}

// Where no story can be kept, the title would be the end of it. There it goes on at once.
After GoToTitle(const Call&) {
    Configuration::UnloadUnusedAssetsIfPossible(false);
    World::Load(SlotStorage::Current().IsAvailable() ? "SceneTitle" : "SceneMap");
    return After::NextCommand;
}

// The game goes on elsewhere after the end.
After SaveAfterEpilogue(const Call&) {
    SaveData& save = *SaveData::current;
    // Map and tile must be set before SaveCurrent, or the save would keep the place where the
    // epilogue ran.
    save.mapID = Maps::AfterEpilogue.map;
    save.playerX = Maps::AfterEpilogue.x;
    save.playerY = Maps::AfterEpilogue.y;
    SaveData::SaveCurrent();
    return After::NextLine;
}

}  // namespace

EventVerbs::List EventVerbs::Screens() {
    List verbs{{"shop", Shop},
               {"crafting", Crafting},
               {"trade", [](const Call& call) { return Trade(call, call.line.Text(1)); }},
               {"autotrader", AutoTrade},
               {"storage", Open<&MapScreens::OpenStorageMenu>},
               {"starterselection", Open<&MapScreens::OpenStarterSelectionMenu>},
               {"numberguessing", Open<&MapScreens::OpenNumberGuessingMenu>},
               {"quest", Quest},
               {"rewardspopup", QuestWithRewards},
               {"warp", Warp},
               {"learning", Learning},
               {"tutorial_rewards_collection", Open<&MapScreens::ShowTutorialRewardsCollection>},
               {"ask_rating_if_not_yet_said_yes", AskRating},
               {"popup", ShowPopup},
               {"banner", ShowBanner},
               {"skyfallshields", VerbTable::Simply<LeadSkyfall<&SpecialSkyfall::ActivateWinds>>},
               {"skyfallkill", VerbTable::Simply<LeadSkyfall<&SpecialSkyfall::Kill>>},
               {"go_to_titlescreen", GoToTitle},
               {"perform_epilogue_save", SaveAfterEpilogue},
               {"remember", VerbTable::Simply<[](const Call& call) { call.map.Remember(); }>}};
    // A verb added to MapScenes::Verbs() works here without a new entry in the table above.
    for (const std::string_view verb : MapScenes::Verbs()) verbs.push_back({verb, VerbTable::Simply<LeadScene>});
    return verbs;
}
