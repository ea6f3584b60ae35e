#include "Overworld.h"

#include "Dialogue.h"
#include "ManagerMap.h"
#include "SaveData.h"
#include "UINotificationGeneric.h"
#include "UINotifications.h"
#include "UINotificationSaving.h"
#include "UITouchInterfaceMobile.h"

void Overworld::Register() {
    ComponentClass::Register<Dialogue>("Dialogue");
    ComponentClass::Register<ManagerMap>("ManagerMap");
    ComponentClass::Register<UINotificationGeneric>("UINotificationGeneric");
    ComponentClass::Register<UINotificationSaving>("UINotificationSaving");
    ComponentClass::Register<UINotifications>("UINotifications");
    ComponentClass::Register<UITouchInterfaceMobile>("UITouchInterfaceMobile");
    SaveData::onSaved = UINotificationSaving::Report;
}
