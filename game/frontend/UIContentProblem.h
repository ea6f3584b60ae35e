#pragma once

#include <functional>

#include "engine/text/Label.h"

// Says, before anything else does, that a part of the game's content is missing or damaged. Saved games rest on the
// tables and every way through the game on its screens, so without one the player can only leave. Whatever else is
// missing leaves gaps that one can play with.
class UIContentProblem : public Registered<UIContentProblem> {
  public:
    static void Declare(Fields<UIContentProblem>& fields);

    // To be asked once the game has started up.
    static bool IsThere();
    static Object* Show(std::function<void()> goOn);

    Ref<Label> message;

    void Created() override;
    void Update() override;

  private:
    static bool IsPlayable();
    std::function<void()> goOn_;
};
