#pragma once

#include <string_view>

#include "engine/scene/Fields.h"

// A window with a picture and one button. The map is switched off until that is pressed.
class ManagerGenericPopup : public Registered<ManagerGenericPopup> {
  public:
    static void Declare(Fields<ManagerGenericPopup>& fields);

    // Shows content/popups/<popupID> as a child of `parent`. None, with an error line, when that is missing.
    static ManagerGenericPopup* Show(std::string_view popupID, Object& parent);
    void Hold(Component& map);
    void OKButtonPressed();

    void Update() override;
    void Destroyed() override { Release(); }

    Ref<Object> spawnRT, windowRT, buttonRT;

  private:
    void Release();

    Ref<Component> mapManager_;
};
