#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Image.h"
#include "game/ui/lists/OSAUIContextMenuMobileVertical.h"

// A list of large buttons with all that can be done with one chosen thing, on phones. An entry's action closes the
// menu; the last entry does nothing else, and back stands for it.
class UIContextMenuMobile : public Registered<UIContextMenuMobile> {
  public:
    static void Declare(Fields<UIContextMenuMobile>& fields);
    using Option = ContextMenuOption;
    enum class Placement { Left, Right };
    enum class BackButton { Stays, Fades };

    // `ready` is called once the entries are there.
    void Show(std::vector<Option> options, std::function<void()> ready, Placement placement, BackButton backButton);
    enum class AfterClose { Keep, Destroy };
    void Close(AfterClose afterClose, std::function<void()> closed = nullptr);

    // How dark the screen is behind it.
    float ShadeAlpha() const;

    // Called by the owner in each frame.
    void UpdateControl();

    int32_t state = 1;  // 2 while its entries can be used
    Ref<Object> listContainer;
    Ref<OSAUIContextMenuMobileVertical> osa_vertical;
    Ref<Image> listDisplay;
    Ref<Object> darkOverlay;

  private:
    void FitHeight();
    void DockRight();
    Routine Fill(std::function<void()> ready);

    std::vector<Option> options_;
    bool isHidingCancellationOverlay_ = false;
};
