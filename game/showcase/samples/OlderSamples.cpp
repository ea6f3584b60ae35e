/*
 * Shows the older screens, which all open through OlderScreen with a subject, and the older
 * post-battle screen, which needs rewards instead. The table gives each of the former its name and
 * tells whether it comes from a template or a viewport. OpenOlder hangs the result on the stage,
 * opens it, and watches until it closes. ShowOlderResults changes the party of the current save
 * and then builds a ledger from it, in this order, because the amounts depend on the leader's new
 * level.
 */
#include "game/menus/older/ManagerPostBattle.h"
#include "game/menus/older/OlderScreen.h"
#include "game/save/SaveData.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/screen/ViewportLoader.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// A template or a viewport, and what it is about.
struct OlderSample {
    const char* name;
    const char* subject;
    // When null, the name is also the template to spawn. Otherwise the viewport is created and the
    // name only serves the showcase: "older/shop" is spawned, while "older/adventure" is made from
    // "adventure".
    const char* viewport = nullptr;
};
constexpr OlderSample OlderSamples[] = {{"older/adventure", "", "adventure"},
                                        {"older/inventory", "", "inventory"},
                                        {"older/rewardspopup", "1", "rewardspopup"},
                                        {"older/lumopad", ""},
                                        {"older/shop", "wickmoor"},
                                        {"older/trade", "trader-1801"},
                                        {"older/warp-menu", ""},
                                        {"older/starter-selection", ""},
                                        {"older/player-creation", ""},
                                        {"older/quest-popup", "1"}};

void OpenOlder(Showcase& stage, const OlderSample& sample) {
    SaveData::current->SetSwitches(true, {1, 6});  // the first quest is under way
    Object* root =
        sample.viewport != nullptr ? ViewportLoader::Create(sample.viewport) : UIPrefabLoader::SpawnObject(sample.name);
    if (root == nullptr) return;
    root->SetParent(&stage.Stage());
    root->Rect().Fill();
    const Ref<OlderScreen> screen = root->Get<OlderScreen>();
    screen->Open(sample.subject);
    stage.SetControl([&stage, screen] {
        // A screen tells that it has closed by becoming inactive. The control then takes itself
        // off, so this is reported once.
        if (screen->Owner().IsActive()) return;
        stage.SetControl(nullptr);
        stage.Report("closed");
    });
}

// The leader grows until it has skills to learn; the second one gains a little.
void ShowOlderResults(Showcase& stage) {
    const std::shared_ptr<SaveData> save = SaveData::current;
    Unit& leader = *save->party.units.front();
    leader.level = 5;
    // Stats and needed experience follow from the level, so both are worked out again after it has
    // changed.
    leader.RecalculateInternalStats();
    leader.nextEXP = Unit::ComputeExperienceNeededAtLevel(leader.level);
    leader.exp = 0;
    leader.skills = save->party.units.back()->skills;
    // The party is part of the save, so its pointer shares ownership with the save and keeps the
    // whole of it alive.
    const auto ledger = std::make_shared<BattleRewards>(save, std::shared_ptr<Party>(save, &save->party));
    ledger->coins = 240;
    ledger->experience[1] = 35;
    // Adds up what levels 5 to 19 need, which takes a leader without experience to level 20.
    for (int32_t level = leader.level; level < 20; ++level)
        ledger->experience[0] += Unit::ComputeExperienceNeededAtLevel(level);
    if (auto* screen = UIPrefabLoader::Spawn<ManagerPostBattle>("older/post-battle", &stage.Stage()))
        screen->Execute(ledger, [&stage] { stage.Report("closed"); });
}

}  // namespace

void Samples::AddOlder() {
    // The table lasts as long as the program, so a reference to its entry is enough.
    for (const OlderSample& sample : OlderSamples)
        Showcase::Add(sample.name, [&sample](Showcase& stage) { OpenOlder(stage, sample); });
    Showcase::Add("older/post-battle", ShowOlderResults);
}
