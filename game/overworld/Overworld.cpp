#include "Overworld.h"

#include "Dialogue.h"
#include "DialogueTargetScanner.h"
#include "ManagerMap.h"
#include "ManagerPostProcessing.h"
#include "ManagerVFX.h"
#include "MapBehindMenus.h"
#include "SaveData.h"
#include "SaveReport.h"
#include "SetPieces.h"
#include "UIBanner.h"
#include "UIDarkness.h"
#include "UINotificationGeneric.h"
#include "UINotifications.h"
#include "UINotificationSaving.h"
#include "UITouchInterfaceMobile.h"
#include "UITransitionBattle.h"
#include "VFXEntry.h"

namespace {

void OpenWarpstones() {
    if (ManagerMap::instance) ManagerMap::instance->screens.OpenWarpstoneMenu();
}

void OpenStorage() {
    if (ManagerMap::instance) ManagerMap::instance->screens.OpenStorageMenu();
}

void AnswerMenus() {
    MapBehindMenus::link.Fill({.blur = ManagerPostProcessing::Blur,
                               .unblur = ManagerPostProcessing::Unblur,
                               .openWarpstoneMenu = OpenWarpstones,
                               .openStorageMenu = OpenStorage});
}

}  // namespace

void Overworld::Register() {
    ComponentClass::Register<Dialogue>("Dialogue");
    ComponentClass::Register<ManagerMap>("ManagerMap");
    ComponentClass::Register<ManagerVFX>("ManagerVFX");
    ComponentClass::Register<VFXEntry>("VFXEntry");
    ComponentClass::Register<UIBanner>("UIBanner");
    ComponentClass::Register<UIDarkness>("UIDarkness");
    ComponentClass::Register<UINotificationGeneric>("UINotificationGeneric");
    ComponentClass::Register<UINotificationSaving>("UINotificationSaving");
    ComponentClass::Register<UINotifications>("UINotifications");
    ComponentClass::Register<UITouchInterfaceMobile>("UITouchInterfaceMobile");
    ComponentClass::Register<UITransitionBattle>("UITransitionBattle");
    ComponentClass::Register<DialogueTargetScanner>("DialogueTargetScanner");
    SetPieces::Register();
    AnswerMenus();
    SaveReport::link.Fill({.show = UINotificationSaving::Report});
}
