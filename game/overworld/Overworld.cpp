#include "Overworld.h"

#include "Dialogue.h"
#include "DialogueTargetScanner.h"
#include "ManagerMap.h"
#include "ManagerVFX.h"
#include "SaveData.h"
#include "SetPieces.h"
#include "UIBanner.h"
#include "UIDarkness.h"
#include "UINotificationGeneric.h"
#include "UINotifications.h"
#include "UINotificationSaving.h"
#include "UITouchInterfaceMobile.h"
#include "UITransitionBattle.h"
#include "VFXEntry.h"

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
    SaveData::onSaved = UINotificationSaving::Report;
}
