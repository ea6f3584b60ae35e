#pragma once

#include <functional>

#include "engine/core/Routine.h"
#include "game/ui/parts/FaderLayer.h"

// Tells the player, before the title, how the game shows that it is saving. It can be dismissed once its button has
// grown.
class UINoticeSave : public Registered<UINoticeSave> {
  public:
    static void Declare(Fields<UINoticeSave>& fields);

    void Show(std::function<void()> closed);
    void Dismiss();  // counts once

    Ref<Object> boxRT, buttonRT;
    Ref<FaderLayer> cover;  // lies over the landscape until all of it is there

    void Update() override;

  private:
    Routine Unveil();

    std::function<void()> closeCallback_;
    bool closeAllowed_ = false;
    bool closing_ = false;
};
