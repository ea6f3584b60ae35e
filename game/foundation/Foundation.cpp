#include "Foundation.h"

#include "AchievementChecks.h"
#include "AchievementsHandlerPS4.h"
#include "AudioManager.h"
#include "AutoMagnifyLabel.h"
#include "ButtonSign.h"
#include "Cache.h"
#include "CheckerFontPlaceholder.h"
#include "Configuration.h"
#include "CopyTMPText.h"
#include "FoundationSteps.h"
#include "GameInitialization.h"
#include "GameLayouts.h"
#include "GameWindow.h"
#include "LocalizedLabel.h"
#include "ManagerAchievements.h"
#include "ManagerEvents.h"
#include "ManagerInitialization.h"
#include "ManagerInput.h"
#include "ManagerSplash.h"
#include "PlatformSpecificActivation.h"
#include "PlatformSpecificSpriteSetter.h"
#include "RecordPictures.h"
#include "RuntimeFontSetter.h"
#include "SceneTitle.h"
#include "SceneUIAutoLoader.h"
#include "Screen.h"
#include "ServiceFootsteps.h"
#include "ShadowTMP.h"
#include "SkeletonGraphicMaterialSetter.h"
#include "StandaloneButtonIndicator.h"
#include "Texture.h"

namespace {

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

RecordPictures::Picture PreviewOf(std::string_view name) {
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(name);
    return species ? Cache::GetPreview(*species) : nullptr;
}

void GivePicturesToRecords() {
    RecordPictures::link.Fill({
        .elementIcon = [](std::string_view element,
                          std::string_view variant) { return Cache::GetElementIconSprite(element, variant); },
        .effectIcon = Cache::GetEffectIconSprite,
        .journalPicture = Cache::GetJournalPicture,
        .speciesPreview = PreviewOf,
    });
}

void AnswerAchievements() {
    AchievementChecks::link.Fill({.wantToCheckSwitches = ManagerAchievements::WantToCheckSwitches,
                                  .wantToCheckVariables = ManagerAchievements::WantToCheckVariables});
}

}  // namespace

void Foundation::Register() {
    RegisterClasses();
    GivePicturesToRecords();
    AnswerAchievements();
    GameWindow::link.Fill({.size = Screen::Size,
                           .listTextureSizes = Texture::LoadedSizes,
                           .putAwayUnshownPictures = Texture::PutAwayUnshown});
    GameLayouts::Provide();
    FoundationSteps::AddToStartup();
}
