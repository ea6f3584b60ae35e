/*
 * Drives the rest of the start-up from its scene, by polling instead of callbacks. `Update` passes
 * through three stages: it waits for the base range, begins the database range and waits for that,
 * then leaves once. `Leave` tries the ways out in a fixed order: a test battle, a quick load,
 * whatever `BootScreens::enterGame` offers, and last the save notice, which leads to the title.
 */
#include "game/foundation/start/ManagerInitialization.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/start/BootOverlays.h"
#include "game/foundation/start/BootScreens.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/foundation/start/GameInitialization.h"
#include "game/foundation/start/PhoneAccounts.h"
#include "game/foundation/start/TestBattle.h"
#include "game/save/SaveData.h"

namespace {

#ifdef __OPTIMIZE__
// GCC and Clang define `__OPTIMIZE__` in builds with optimisation, so it is the optimisation level
// that decides here, not `NDEBUG`.
constexpr bool IsDevelopmentBuild = false;
#else
constexpr bool IsDevelopmentBuild = true;
#endif
constexpr int32_t TestSlot = 0;
constexpr int32_t TestLevel = 25;
constexpr const char* TestSpecies = "zirezu";
constexpr int32_t TestSkills[] = {152, 82};
constexpr double SecondsUntilNoticeGoes = 2;

Party OnlyOne(const char* species, int32_t level) {
    Party party;
    party.units.push_back(Unit::Create(species, level, false));
    return party;
}

}  // namespace

void ManagerInitialization::Declare(Fields<ManagerInitialization>& fields) {
    fields("battle", &ManagerInitialization::battle);
    fields("developerSetter", &ManagerInitialization::developerSetter);
    fields("QuickLoad", &ManagerInitialization::QuickLoad);
    fields("QuickLoadSlot", &ManagerInitialization::QuickLoadSlot);
    fields("verboseCache", &ManagerInitialization::verboseCache);
}

void ManagerInitialization::Started() {
    // Does nothing if the splash scene has already begun it; needed when this scene is the first
    // to ask.
    GameInitialization::instance->BeginBaseInitialization();
    if (!Configuration::IsGameplayPlatformMobile()) return;
    PhoneAccounts::link->setUp();
    PhoneAccounts::link->creditPendingPurchases();
}

void ManagerInitialization::Update() {
    GameInitialization& start = *GameInitialization::instance;
    if (!doneWithBaseInitialization_) {
        doneWithBaseInitialization_ = start.GetBaseInitializationStatus().completed;
        // Begun in the same frame in which the base is seen to be complete. Its own status is
        // looked at from the next `Update` on.
        if (doneWithBaseInitialization_) start.BeginDatabaseInitialization();
    } else if (!doneWithDatabaseInitialization_) {
        doneWithDatabaseInitialization_ = start.GetDatabaseInitializationStatus().completed;
    } else if (!std::exchange(leavingScene_, true)) {
        // The exchange sets the flag before this call, so later frames, while the next scene is
        // still loading, don't leave again.
        Leave();
    }
}

void ManagerInitialization::Leave() {
    BootOverlays::link->clearLoadingIndicators();
    Cache::superVerboseActivity = verboseCache;
    AudioSource::SetListenerVolume(Configuration::MASTER_VOLUME_GENERAL);
    // Comes before the touch overlays, the developer menu and quick loading, so a test battle gets
    // none of them.
    if (battle) return StartTestBattle();
    if (Configuration::IsGameplayPlatformMobile()) BootOverlays::link->createTouchOverlays();
    const bool isDeveloping = Configuration::AUTO_ENABLE_DEBUGGER_ALWAYS || Settings::GetBool("debugger") ||
                              (Configuration::AUTO_ENABLE_DEBUGGER_WHEN_DEBUG_BUILD && IsDevelopmentBuild);
    if (isDeveloping) DeveloperTools::link->openMenu();
    // Both are needed: slot 0 is valid, while the default of -1 keeps quick loading off even when
    // the flag is set.
    if (QuickLoad && QuickLoadSlot >= 0) {
        SaveData::current = SaveData::RetrieveSaveData(QuickLoadSlot);
        return World::Load("SceneMap");
    }
    // The hook is optional. When it returns true it has taken over, and neither notice nor title
    // follows.
    if (BootScreens::enterGame != nullptr && BootScreens::enterGame()) return;
    ShowSaveNotice();
}

void ManagerInitialization::StartTestBattle() const {
    if (SaveData::DoesSaveDataExist(TestSlot)) SaveData::current = SaveData::RetrieveSaveData(TestSlot);
    // The null test has to come first. Missing and faulty saves both end in a new one for the test
    // slot.
    if (SaveData::current == nullptr || SaveData::current->HasErrors()) {
        SaveData::current = std::make_shared<SaveData>(TestSlot);
    }
    TestBattle test{OnlyOne(TestSpecies, TestLevel), OnlyOne(TestSpecies, TestLevel), developerSetter};
    std::vector<int32_t>& skills = test.playerParty.units[0]->skills;
    // Grows the list if needed but never shortens it: one skill becomes two, while of four the
    // first two are replaced and the others stay.
    skills.resize(std::max(skills.size(), std::size(TestSkills)));
    std::ranges::copy(TestSkills, skills.begin());
    // Stored after the skills are changed, so the save and the battle start with the same party.
    SaveData::current->party = test.playerParty;
    TestBattle::stage->start(test);
}

void ManagerInitialization::ShowSaveNotice() {
    const auto goOn = [this] {
        // Still empty if no notice was shown, in which case only the scene changes.
        if (saveNotice_) {
            saveNotice_->SetActive(false);
            Tween::DestroyAfter(*saveNotice_, SecondsUntilNoticeGoes);
        }
        World::Load("SceneTitle");
    };
    Object* notice = BootScreens::link->showSaveNotice(goOn);
    // Without a notice nobody would ever call `goOn`, and the game would stay in this scene.
    if (notice == nullptr) return goOn();
    saveNotice_ = notice;
}
