#pragma once

#include "engine/text/Label.h"
#include "game/menus/older/OlderScreen.h"
#include "game/save/tables/DatabaseWarpstones.h"

// The older list of warpstones: a button for each, and a question before the journey.
class ManagerWarpMenu : public Registered<ManagerWarpMenu, OlderScreen> {
  public:
    static void Declare(Fields<ManagerWarpMenu>& fields);

    void Open(const std::string& subject) override;
    void LocationButtonPressed(const DatabaseWarpstones::Location& location);
    void YesButtonPressed();
    void NoButtonPressed();
    void ExitButtonPressed() { Close(); }

    const DatabaseWarpstones::Location* selectedDestination = nullptr;

    Ref<ListView> locationsContainerRT;
    Ref<Object> promptRT;
    Ref<Label> promptLabel;
};
