#include "UserInterface.h"

#include "Accessor.h"
#include "AutoShaderComponentSetup.h"
#include "BootOverlays.h"
#include "CanvasBootstrap.h"
#include "FaderLayer.h"
#include "FollowRT.h"
#include "GenericBackgroundLine.h"
#include "GenericBar.h"
#include "GenericConfirmation.h"
#include "LabelLocalizer.h"
#include "LayoutFile.h"
#include "ManagerScreenArea.h"
#include "MobileButtonController.h"
#include "OnMobileAutoSetup.h"
#include "OSAUIContextMenuMobileVertical.h"
#include "OSAUICrafting.h"
#include "OSAUICustomConfiguration.h"
#include "OSAUIDebugger.h"
#include "OSAUILearning.h"
#include "OSAUILuring.h"
#include "OSAUIMenuDatabase.h"
#include "OSAUIMenuInventory.h"
#include "OSAUIMenuJournalMain.h"
#include "OSAUIMenuJournalSidequests.h"
#include "OSAUIMenuProfileBodies.h"
#include "OSAUIMenuSettings.h"
#include "OSAUIMenuSettingsLanguages.h"
#include "OSAUIPremiumProducts.h"
#include "OSAUIRadar.h"
#include "OSAUIRewardsCollection.h"
#include "OSAUIShop.h"
#include "OSAUIStorage.h"
#include "OSAUIWarpstones.h"
#include "PartyUnitSlot.h"
#include "ScreenCover.h"
#include "ScreenSafeAreaContainer.h"
#include "ServiceMobile.h"
#include "Spinner.h"
#include "Startup.h"
#include "TestViewportLoader.h"
#include "UIAdapter.h"
#include "UICancellationOverlayMobile.h"
#include "UIConfirmation.h"
#include "UIConfirmationOverlayMobile.h"
#include "UIContextMenuMobile.h"
#include "UICursor.h"
#include "UIFader.h"
#include "UIIndicatorLoading.h"
#include "UIIndicatorXboxOneUser.h"
#include "UIMenu.h"
#include "UIResolutionAdapter.h"
#include "UITextInput.h"
#include "UITextInputStandalone.h"
#include "UITransformStateStorage.h"
#include "UIVisor.h"
#include "UIVisorBlock.h"
#include "WidgetBar.h"
#include "WidgetCategoriesItems.h"
#include "WidgetContainerItems.h"
#include "WidgetContainerItemsOSA.h"
#include "WidgetContainerSkills.h"
#include "WidgetContainerTeam.h"
#include "WidgetInfoItem.h"
#include "WidgetInfoSkill.h"
#include "WidgetInfoUnit.h"
#include "WidgetLetterBoard.h"
#include "WidgetPostcard.h"
#include "WidgetQuestInfo.h"
#include "WidgetSlotCore.h"
#include "WidgetSlotItem.h"
#include "WidgetSlotUnit.h"
#include "WidgetStatsUnit.h"

namespace {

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
    ComponentClass::Register<ScreenSafeAreaContainer>("ScreenSafeAreaContainer");
    ComponentClass::Register<ServiceMobile>("ServiceMobile");
    ComponentClass::Register<Spinner>("Spinner");
    ComponentClass::Register<TestViewportLoader>("TestViewportLoader");
    ComponentClass::Register<UIAdapter>("UIAdapter");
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
    ComponentClass::Register<UITextInputStandalone>("UITextInputStandalone");
    ComponentClass::Register<UITransformStateStorage>("UITransformStateStorage");
    ComponentClass::Register<UIVisor>("UIVisor");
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

void AnswerLayouts() {
    LayoutAssets assets = LayoutFile::Assets();
    assets.phoneSetup = OnMobileAutoSetup::Apply;
    assets.safeArea = ScreenSafeAreaContainer::Add;
    LayoutFile::SetAssets(std::move(assets));
}

void AnswerBoot() {
    BootOverlays::link.Fill({.showLoadingIndicator = UIIndicatorLoading::Show,
                             .clearLoadingIndicators = UIIndicatorLoading::ClearAllInstances,
                             .createTouchOverlays = [] {
                                 UICancellationOverlayMobile::Initialize();
                                 UIConfirmationOverlayMobile::Initialize();
                             }});
}

}  // namespace

void UserInterface::Register() {
    RegisterClasses();
    AnswerLayouts();
    AnswerBoot();
    Startup::Add(Startup::Step::Services, "", ServiceMobile::Initialize);
}
