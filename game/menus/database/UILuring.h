#pragma once

#include <functional>
#include <string>

#include "engine/scene/Canvas.h"
#include "game/data/DatabaseMonsters.h"
#include "game/ui/lists/OSAUILuring.h"
#include "game/ui/parts/ScreenDialogs.h"

class UIMenuDatabase;

// The small window over the encyclopedia in which the player puts out food for one species, so that it is met more
// often for a while, or takes it away again. The encyclopedia hands it the input. It destroys itself and calls back.
class UILuring : public Registered<UILuring> {
  public:
    static void Declare(Fields<UILuring>& fields);

    void Show(UIMenuDatabase& database, const DatabaseMonsters::Entry& species, std::function<void()> onClose);
    void UpdateControl();
    // "15:00"
    static std::string ComputeDurationString(int32_t seconds);

    enum class State { Initializing, Idle, BrowsingIngredients, Exiting, ScrollingList, Confirmation };
    State _currentState = State::Initializing;

    Ref<Object> _windowMain, _windowList;
    Ref<Image> _buttonMainLure, _buttonMainStop, _buttonMainBack;
    Ref<Object> _cursorMain;
    Ref<Image> _previewIcon;
    Ref<OSAUILuring> _osaProducts;
    Ref<Group> _listCanvasGroup;
    Ref<Label> _labelDuration;

  private:
    enum MainButton { Lure, Stop, Back, MainButtons };
    std::vector<Ref<Image>> Buttons() const { return {_buttonMainLure, _buttonMainStop, _buttonMainBack}; }
    int32_t SecondsLeft() const;

    Routine FillFoods();
    void RefreshLuringDuration();
    void RefreshButtons();
    void RefreshCursorMain();
    void RefreshCursorIngredients(int32_t index, std::function<void()> done);
    void UpdateButtons();
    void UpdateFoods();
    void TriggerCursor();
    void TriggerSlot();
    void AskToStop();
    void PutOut(const OSA_ItemModel_UILuring& food);
    void Exit();

    ScreenDialogs dialogs_{*this};
    const DatabaseMonsters::Entry* selectedMonster_ = nullptr;
    Ref<UIMenuDatabase> uiMenuDatabase_;
    std::function<void()> onClose_;
    int32_t cursorMainIndex_ = Lure;
    int32_t cursorIndexIngredients_ = 0;
};
