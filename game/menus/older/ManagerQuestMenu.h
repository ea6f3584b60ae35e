/*
 * Ties the screens, the details window and the list parts of a quest menu to field names through
 * Declare.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Declaring the name is enough for the Ref below and spares this header the map's own.
class ManagerMap;

// The parts of an older menu of quests. It has no behaviour.
class ManagerQuestMenu : public Registered<ManagerQuestMenu> {
  public:
    static void Declare(Fields<ManagerQuestMenu>& fields) {
        fields("startScreen", &ManagerQuestMenu::startScreen);
        fields("mainQuestScreen", &ManagerQuestMenu::mainQuestScreen);
        fields("sideQuestScreen", &ManagerQuestMenu::sideQuestScreen);
        fields("sideQuestDetailsWindow", &ManagerQuestMenu::sideQuestDetailsWindow);
        fields("sideQuestScrollViewContent", &ManagerQuestMenu::sideQuestScrollViewContent);
        fields("_templateQuestSlot", &ManagerQuestMenu::_templateQuestSlot);
    }

    // The names given in Declare match these members, so a renamed member needs its line there
    // checked too.
    Ref<Object> startScreen, mainQuestScreen, sideQuestScreen;
    Ref<Object> sideQuestDetailsWindow, sideQuestScrollViewContent, _templateQuestSlot;
    Ref<ManagerMap> mapManager;
};
