#pragma once

#include <array>
#include <vector>

#include "engine/text/Label.h"
#include "game/menus/EventScreen.h"
#include "game/ui/parts/ScreenDialogs.h"

// A lock with seven dials. The number that the player settles on goes into the story variable "guessed_number".
class UINumberGuessing : public Registered<UINumberGuessing, EventScreen> {
  public:
    static void Declare(Fields<UINumberGuessing>& fields);
    static constexpr int32_t Digits = 7;

    void Open(const std::string& subject) override;
    void UpdateControl() override;
    bool StopsPlaytime() const override { return true; }

    int32_t GetNumber() const;
    // For a template's button: takes the number without asking.
    void ContinueButtonPressed();

    enum class Step { Initializing, Editing, Confirming, Finished };
    Step step = Step::Initializing;
    std::array<int32_t, Digits> numbers{};
    int32_t cursorIndex = 0;

    Ref<Object> cursor;
    std::vector<Ref<Object>> slots;
    std::vector<Ref<Label>> labels;

  private:
    void RequestClose(MapScreens& screens) override { screens.NumberGuessingRequestsClose(*this); }
    void SuitPhone();
    static bool IsLowerHalfTapped(const Object& slot);
    void RefreshCursor();
    void MoveCursor(int32_t by);
    void Turn(int32_t by);
    void UpdateEditing();
    void Ask();
    void TakeNumber();

    Ref<Object> _scaleContainer;
    ScreenDialogs confirmation{*this};
};
