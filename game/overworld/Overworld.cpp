/*
 * Registers the overworld's component classes under fixed names and fills the links through which
 * menus and save reports reach the overworld. The names are strings that stand apart from the C++
 * types, so renaming a class does not rename its entry. The links hold plain functions that look
 * for the map when they are called, which allows them to be filled before there is a map.
 */
#include "game/overworld/Overworld.h"

#include "game/overworld/battles/UITransitionBattle.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/dialogue/DialogueTargetScanner.h"
#include "game/overworld/dialogue/UINotificationGeneric.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/dialogue/UINotificationSaving.h"
#include "game/overworld/dialogue/UITouchInterfaceMobile.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/overworld/ManagerVFX.h"
#include "game/overworld/scenes/SetPieces.h"
#include "game/overworld/scenes/UIBanner.h"
#include "game/overworld/scenes/UIDarkness.h"
#include "game/overworld/VFXEntry.h"
#include "game/save/SaveData.h"
#include "game/save/SaveReport.h"
#include "game/ui/MapBehindMenus.h"

namespace {

void OpenWarpstones() {
    // Asked anew at each call, since the link is filled once and may be used while there is no
    // map; the request is then dropped.
    if (ManagerMap::instance) ManagerMap::instance->screens.OpenWarpstoneMenu();
}

void OpenStorage() {
    if (ManagerMap::instance) ManagerMap::instance->screens.OpenStorageMenu();
}

void AnswerMenus() {
    // Designated initializers must follow the order in which the members are declared, so a new
    // entry cannot be put just anywhere.
    MapBehindMenus::link.Fill({.blur = ManagerPostProcessing::Blur,
                               .unblur = ManagerPostProcessing::Unblur,
                               .openWarpstoneMenu = OpenWarpstones,
                               .openStorageMenu = OpenStorage});
}

}  // namespace

void Overworld::Register() {
    ComponentClass::Register<Dialogue>("Dialogue");
    ComponentClass::Register<MapStage>("MapStage");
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
    // The set pieces register themselves, so a new one does not belong in the list above.
    SetPieces::Register();
    AnswerMenus();
    SaveReport::link.Fill({.show = UINotificationSaving::Report});
}
