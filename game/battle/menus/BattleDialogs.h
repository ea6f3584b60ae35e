#pragma once

#include <functional>
#include <string_view>

#include "game/battle/scene/BattlePart.h"
#include "game/ui/UIConfirmation.h"

// The one dialog that can be open over a battle. It takes the status while it is there, and gives it back.
class BattleDialogs : public Registered<BattleDialogs, BattlePart> {
  public:
    using Action = std::function<void()>;

    struct Look {
        std::string_view prefab = "ui-confirmation-battle";
        int order = 60;
    };
    // How the rules of the custom game mode speak.
    static constexpr Look OfCustomMode{"ui-confirmation", 5000};
    static constexpr std::string_view CustomTexts = "ui-patch-112/custom-battle";

    // The actions run when it is gone.
    void Tell(std::string_view text, const Look& look, Action then = nullptr);
    // Whoever would lose something for good is warned.
    void AskToRun(std::string_view question, bool isForGood, Action yes);
    bool IsOpen() const { return ui_confirmation != nullptr; }
    void UpdateControl();

    Ref<UIConfirmation> ui_confirmation;

  private:
    bool Open(const Look& look, BattleUIStatus status);
    Action Closing(Action then);

    BattleUIStatus statusBefore_ = BattleUIStatus::NONE;
};
