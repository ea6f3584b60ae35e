#pragma once

#include <functional>

#include "engine/scene/Canvas.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/overworld/MapScreen.h"

// Asks on phones whether the player would rate the game in the store. The map and the saved games both open it, and
// hand it the input. It hides the back button; showing that again is their affair.
class UIRating : public Registered<UIRating, MapScreen> {
  public:
    static void Declare(Fields<UIRating>& fields);

    // `onClose` runs when it has destroyed itself.
    void Show(std::function<void()> onClose);
    void Show(ManagerMap& map, const std::string& subject) override;
    void UpdateControl() override;
    void Close();

    enum class State { Idle, Transitioning, WaitingForInput, OpeningURL, Exiting };
    State _currentState = State::Idle;

    Ref<Object> _window, _buttonYes, _buttonNo;
    Ref<Group> dim;

  private:
    std::function<void()> onClose_;
    Tween dt_sequence;
};
