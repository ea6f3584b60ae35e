/*
 * Connects this library to the rest of the program before it starts. Register enters the component
 * classes under their names, then fills links with functions, so that other parts can ask for
 * pictures, achievement checks and window services without naming the code that answers. The links
 * are given functions and not results, so no picture is loaded and no window measured while they
 * are filled. Layouts and start-up steps come last.
 */
#include "game/foundation/Foundation.h"

#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/input/PrintedKeys.h"
#include "game/core/Configuration.h"
#include "game/core/GameWindow.h"
#include "game/data/RecordPictures.h"
#include "game/foundation/AchievementsHandlerPS4.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/assets/SkeletonGraphicMaterialSetter.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/ServiceFootsteps.h"
#include "game/foundation/input/ButtonSign.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/input/StandaloneButtonIndicator.h"
#include "game/foundation/ManagerAchievements.h"
#include "game/foundation/ManagerEvents.h"
#include "game/foundation/PlatformSpecificActivation.h"
#include "game/foundation/PlatformSpecificSpriteSetter.h"
#include "game/foundation/start/FoundationSteps.h"
#include "game/foundation/start/GameInitialization.h"
#include "game/foundation/start/ManagerInitialization.h"
#include "game/foundation/start/ManagerSplash.h"
#include "game/foundation/start/SceneTitle.h"
#include "game/foundation/start/SceneUIAutoLoader.h"
#include "game/foundation/text/AutoMagnifyLabel.h"
#include "game/foundation/text/CheckerFontPlaceholder.h"
#include "game/foundation/text/CopyTMPText.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/foundation/text/RuntimeFontSetter.h"
#include "game/foundation/text/ShadowTMP.h"
#include "game/save/AchievementChecks.h"

namespace {

// Each class goes in under its own C++ name, written out as text. The compiler does not compare
// the two, so a class that is renamed needs its text looked at as well.
void RegisterClasses() {
    ComponentClass::Register<AudioManager>("AudioManager");
    ComponentClass::Register<AutoMagnifyLabel>("AutoMagnifyLabel");
    ComponentClass::Register<ButtonSign>("ButtonSign");
    ComponentClass::Register<CheckerFontPlaceholder>("CheckerFontPlaceholder");
    ComponentClass::Register<CopyTMPText>("CopyTMPText");
    ComponentClass::Register<GameInitialization>("GameInitialization");
    ComponentClass::Register<LocalizedLabel>("LocalizedLabel");
    ComponentClass::Register<ManagerAchievements>("ManagerAchievements");
    ComponentClass::Register<ManagerEvents>("ManagerEvents");
    ComponentClass::Register<ManagerInitialization>("ManagerInitialization");
    ComponentClass::Register<ManagerInput>("ManagerInput");
    ComponentClass::Register<ManagerSplash>("ManagerSplash");
    ComponentClass::Register<PlatformSpecificActivation>("PlatformSpecificActivation");
    ComponentClass::Register<PlatformSpecificSpriteSetter>("PlatformSpecificSpriteSetter");
    ComponentClass::Register<RuntimeFontSetter>("RuntimeFontSetter");
    ComponentClass::Register<RuntimeFontSetterOverridingStandardFont>("RuntimeFontSetterOverridingStandardFont");
    ComponentClass::Register<SceneTitle>("SceneTitle");
    ComponentClass::Register<SceneUIAutoLoader>("SceneUIAutoLoader");
    ComponentClass::Register<ServiceFootsteps>("ServiceFootsteps");
    ComponentClass::Register<ShadowTMP>("ShadowTMP");
    ComponentClass::Register<SkeletonGraphicMaterialSetter>("SkeletonGraphicMaterialSetter");
    ComponentClass::Register<AchievementsHandlerPS4>("AchievementsHandlerPS4");
    ComponentClass::Register<StandaloneButtonIndicator>("StandaloneButtonIndicator");
}

// Turns a species name into its preview. Cache wants the database entry and not the name, so that
// is looked up first; a name without an entry gives an empty picture, and Cache is not asked.
RecordPictures::Picture PreviewOf(std::string_view name) {
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(name);
    return species ? Cache::GetPreview(*species) : nullptr;
}

void GivePicturesToRecords() {
    // The records get four ways to a picture. elementIcon goes through a lambda that passes both
    // texts on; the others are functions that fit the link as they are.
    RecordPictures::link.Fill({
        .elementIcon = [](std::string_view element,
                          std::string_view variant) { return Cache::GetElementIconSprite(element, variant); },
        .effectIcon = Cache::GetEffectIconSprite,
        .journalPicture = Cache::GetJournalPicture,
        .speciesPreview = PreviewOf,
    });
}

void AnswerAchievements() {
    // Requests about switches and variables go through this link, those about monsters do not. The
    // functions given here just set a flag and restart a timer; the look itself comes later, in
    // ManagerAchievements::Update.
    AchievementChecks::link.Fill({.wantToCheckSwitches = ManagerAchievements::WantToCheckSwitches,
                                  .wantToCheckVariables = ManagerAchievements::WantToCheckVariables});
}

}  // namespace

void Foundation::Register() {
    RegisterClasses();
    GivePicturesToRecords();
    AnswerAchievements();
    // These four come from the engine's screen, texture and key code, which users of GameWindow
    // need not include.
    GameWindow::link.Fill({.size = Screen::Size,
                           .listTextureSizes = Texture::LoadedSizes,
                           .nameOfKey = PrintedKeys::On,
                           .putAwayUnshownPictures = Texture::PutAwayUnshown});
    GameLayouts::Provide();
    FoundationSteps::AddToStartup();
}
