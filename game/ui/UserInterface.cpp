/*
 * Hooks the user interface into the engine and the game's start: component classes by name,
 * functions for layouts and boot, and one startup step. Register is the way in from outside and
 * runs the three helpers before it adds the step. The functions are handed over here, not called,
 * so the work behind them happens when the layout code, the boot code or the startup calls back.
 */
#include "game/ui/UserInterface.h"

#include "engine/interface/LayoutFile.h"
#include "game/core/Startup.h"
#include "game/foundation/start/BootOverlays.h"
#include "game/ui/GenericConfirmation.h"
#include "game/ui/lists/OSAUIContextMenuMobileVertical.h"
#include "game/ui/lists/OSAUICrafting.h"
#include "game/ui/lists/OSAUICustomConfiguration.h"
#include "game/ui/lists/OSAUIDebugger.h"
#include "game/ui/lists/OSAUILearning.h"
#include "game/ui/lists/OSAUILuring.h"
#include "game/ui/lists/OSAUIMenuDatabase.h"
#include "game/ui/lists/OSAUIMenuInventory.h"
#include "game/ui/lists/OSAUIMenuJournalMain.h"
#include "game/ui/lists/OSAUIMenuJournalSidequests.h"
#include "game/ui/lists/OSAUIMenuProfileBodies.h"
#include "game/ui/lists/OSAUIMenuSettings.h"
#include "game/ui/lists/OSAUIMenuSettingsLanguages.h"
#include "game/ui/lists/OSAUIPremiumProducts.h"
#include "game/ui/lists/OSAUIRadar.h"
#include "game/ui/lists/OSAUIRewardsCollection.h"
#include "game/ui/lists/OSAUIShop.h"
#include "game/ui/lists/OSAUIStorage.h"
#include "game/ui/lists/OSAUIWarpstones.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/Accessor.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/GenericBackgroundLine.h"
#include "game/ui/parts/LabelLocalizer.h"
#include "game/ui/parts/Spinner.h"
#include "game/ui/parts/UICursor.h"
#include "game/ui/parts/UIFader.h"
#include "game/ui/parts/UIIndicatorLoading.h"
#include "game/ui/parts/UIIndicatorXboxOneUser.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/screen/AutoShaderComponentSetup.h"
#include "game/ui/screen/CanvasBootstrap.h"
#include "game/ui/screen/FollowRT.h"
#include "game/ui/screen/ManagerScreenArea.h"
#include "game/ui/screen/OnMobileAutoSetup.h"
#include "game/ui/screen/ScreenCover.h"
#include "game/ui/screen/ScreenSafeAreaContainer.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/screen/TestViewportLoader.h"
#include "game/ui/screen/UIAdapter.h"
#include "game/ui/screen/UIResolutionAdapter.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIConfirmation.h"
#include "game/ui/UIConfirmationOverlayMobile.h"
#include "game/ui/UIContextMenuMobile.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UITextInput.h"
#include "game/ui/UITextInputStandalone.h"
#include "game/ui/UIVisor.h"
#include "game/ui/UIVisorBlock.h"
#include "game/ui/widgets/GenericBar.h"
#include "game/ui/widgets/PartyUnitSlot.h"
#include "game/ui/widgets/WidgetBar.h"
#include "game/ui/widgets/WidgetCategoriesItems.h"
#include "game/ui/widgets/WidgetContainerItems.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetContainerSkills.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoItem.h"
#include "game/ui/widgets/WidgetInfoSkill.h"
#include "game/ui/widgets/WidgetInfoUnit.h"
#include "game/ui/widgets/WidgetLetterBoard.h"
#include "game/ui/widgets/WidgetPostcard.h"
#include "game/ui/widgets/WidgetQuestInfo.h"
#include "game/ui/widgets/WidgetSlotCore.h"
#include "game/ui/widgets/WidgetSlotItem.h"
#include "game/ui/widgets/WidgetSlotUnit.h"
#include "game/ui/widgets/WidgetStatsUnit.h"

namespace {

// Ties each type to a name given as text, spelt like the type itself. The compiler doesn't compare
// the two, so a renamed class keeps its old name here until the string is changed as well, and a
// misspelt one still builds. A new component class needs its header above and its own line here.
void RegisterClasses() {
    ComponentClass::Register<Accessor>("Accessor");
    ComponentClass::Register<AutoShaderComponentSetup>("AutoShaderComponentSetup");
    ComponentClass::Register<ScreenCover>("ScreenCover");
    ComponentClass::Register<CanvasBootstrap>("CanvasBootstrap");
    ComponentClass::Register<FaderLayer>("FaderLayer");
    ComponentClass::Register<FollowRT>("FollowRT");
    ComponentClass::Register<GenericBackgroundLine>("GenericBackgroundLine");
    ComponentClass::Register<GenericBar>("GenericBar");
    ComponentClass::Register<GenericConfirmation>("GenericConfirmation");
    ComponentClass::Register<LabelLocalizer>("LabelLocalizer");
    ComponentClass::Register<ManagerScreenArea>("ManagerScreenArea");
    ComponentClass::Register<MobileButtonController>("MobileButtonController");
    ComponentClass::Register<OSAUIContextMenuMobileVertical>("OSAUIContextMenuMobileVertical");
    ComponentClass::Register<OSAUICrafting>("OSAUICrafting");
    ComponentClass::Register<OSAUICustomConfiguration>("OSAUICustomConfiguration");
    ComponentClass::Register<OSAUIDebugger>("OSAUIDebugger");
    ComponentClass::Register<OSAUILearning>("OSAUILearning");
    ComponentClass::Register<OSAUILuring>("OSAUILuring");
    ComponentClass::Register<OSAUIMenuDatabase>("OSAUIMenuDatabase");
    ComponentClass::Register<OSAUIMenuInventory>("OSAUIMenuInventory");
    ComponentClass::Register<OSAUIMenuJournalMain>("OSAUIMenuJournalMain");
    ComponentClass::Register<OSAUIMenuJournalSidequests>("OSAUIMenuJournalSidequests");
    ComponentClass::Register<OSAUIMenuProfileBodies>("OSAUIMenuProfileBodies");
    ComponentClass::Register<OSAUIMenuSettings>("OSAUIMenuSettings");
    ComponentClass::Register<OSAUIMenuSettingsLanguages>("OSAUIMenuSettingsLanguages");
    ComponentClass::Register<OSAUIPremiumProducts>("OSAUIPremiumProducts");
    ComponentClass::Register<OSAUIRewardsCollection>("OSAUIRewardsCollection");
    ComponentClass::Register<OSAUIShop>("OSAUIShop");
    ComponentClass::Register<OSAUIStorage>("OSAUIStorage");
    ComponentClass::Register<OSAUIRadar>("OSAUIRadar");
    ComponentClass::Register<OSAUIWarpstones>("OSAUIWarpstones");
    ComponentClass::Register<PartyUnitSlot>("PartyUnitSlot");
    // Has two ways in: by this name as a component, and through its Add, which AnswerLayouts hands
    // to the layout code.
    ComponentClass::Register<ScreenSafeAreaContainer>("ScreenSafeAreaContainer");
    // Besides this entry, its Initialize becomes a startup step in UserInterface::Register.
    ComponentClass::Register<ServiceMobile>("ServiceMobile");
    ComponentClass::Register<Spinner>("Spinner");
    ComponentClass::Register<TestViewportLoader>("TestViewportLoader");
    ComponentClass::Register<UIAdapter>("UIAdapter");
    // UITextInput fades this overlay out in Show, and in again in Hide unless a shade is to
    // remain; the boot link initializes it.
    ComponentClass::Register<UICancellationOverlayMobile>("UICancellationOverlayMobile");
    ComponentClass::Register<UIConfirmation>("UIConfirmation");
    ComponentClass::Register<UIConfirmationOverlayMobile>("UIConfirmationOverlayMobile");
    ComponentClass::Register<UIContextMenuMobile>("UIContextMenuMobile");
    ComponentClass::Register<UICursor>("UICursor");
    ComponentClass::Register<UIFader>("UIFader");
    ComponentClass::Register<UIIndicatorLoading>("UIIndicatorLoading");
    ComponentClass::Register<UIIndicatorXboxOneUser>("UIIndicatorXboxOneUser");
    ComponentClass::Register<UIMenu>("UIMenu");
    ComponentClass::Register<UIResolutionAdapter>("UIResolutionAdapter");
    ComponentClass::Register<UITextInput>("UITextInput");
    // UITextInput::OpenBox looks for this type on the root of ui-text-input-standalone. When it
    // isn't found, the question is answered at once as given up, with its default text.
    ComponentClass::Register<UITextInputStandalone>("UITextInputStandalone");
    ComponentClass::Register<UITransformStateStorage>("UITransformStateStorage");
    // UIVisor::Open looks for this type on the root of ui-visor and returns none when it isn't
    // there.
    ComponentClass::Register<UIVisor>("UIVisor");
    // A visor's bottomBlocks refer to these. They are found by the names of their objects, so this
    // class name plays no part in matching a button.
    ComponentClass::Register<UIVisorBlock>("UIVisorBlock");
    ComponentClass::Register<WidgetBar>("WidgetBar");
    ComponentClass::Register<WidgetCategoriesItems>("WidgetCategoriesItems");
    ComponentClass::Register<WidgetContainerItems>("WidgetContainerItems");
    ComponentClass::Register<WidgetContainerItemsOSA>("WidgetContainerItemsOSA");
    ComponentClass::Register<WidgetContainerSkills>("WidgetContainerSkills");
    ComponentClass::Register<WidgetContainerTeam>("WidgetContainerTeam");
    ComponentClass::Register<WidgetInfoItem>("WidgetInfoItem");
    ComponentClass::Register<WidgetInfoSkill>("WidgetInfoSkill");
    ComponentClass::Register<WidgetInfoUnit>("WidgetInfoUnit");
    ComponentClass::Register<WidgetLetterBoard>("WidgetLetterBoard");
    ComponentClass::Register<WidgetPostcard>("WidgetPostcard");
    ComponentClass::Register<WidgetQuestInfo>("WidgetQuestInfo");
    ComponentClass::Register<WidgetSlotCore>("WidgetSlotCore");
    ComponentClass::Register<WidgetSlotItem>("WidgetSlotItem");
    ComponentClass::Register<WidgetSlotUnit>("WidgetSlotUnit");
    ComponentClass::Register<WidgetStatsUnit>("WidgetStatsUnit");
}

// Adds two functions to the layout code's set. The present set is read first, changed and put back
// whole, so its other entries stay as they were; starting from an empty LayoutAssets would drop
// them.
void AnswerLayouts() {
    LayoutAssets assets = LayoutFile::Assets();
    // OnMobileAutoSetup has no entry in RegisterClasses; it comes in here, through Apply.
    assets.phoneSetup = OnMobileAutoSetup::Apply;
    assets.safeArea = ScreenSafeAreaContainer::Add;
    // The changes were made to a local copy, so they count only from here. The copy is moved from
    // and not used again.
    LayoutFile::SetAssets(std::move(assets));
}

// Gives the boot overlays their functions by way of BootOverlays::link. Passing them calls none of
// them: no indicator is shown and no touch overlay is made at this point.
void AnswerBoot() {
    // The names with dots must keep the order in which their struct declares them, or this won't
    // compile.
    BootOverlays::link.Fill({.showLoadingIndicator = UIIndicatorLoading::Show,
                             .clearLoadingIndicators = UIIndicatorLoading::ClearAllInstances,
                             .createTouchOverlays = [] {
                                 // Two calls behind one entry, cancellation before confirmation.
                                 // The lambda captures nothing, so it can be kept for as long as
                                 // the link lasts.
                                 UICancellationOverlayMobile::Initialize();
                                 UIConfirmationOverlayMobile::Initialize();
                             }});
}

}  // namespace

// The classes go first, so their names are known by the time the functions handed over after them
// can be called.
void UserInterface::Register() {
    RegisterClasses();
    AnswerLayouts();
    AnswerBoot();
    // Initialize is named without being called; it is left to the startup's Services step.
    Startup::Add(Startup::Step::Services, "", ServiceMobile::Initialize);
}
