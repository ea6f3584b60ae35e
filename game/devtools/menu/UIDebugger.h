#pragma once

#include <deque>
#include <string>

#include "engine/interface/Button.h"
#include "engine/scene/Fields.h"
#include "game/ui/lists/OSAUIDebugger.h"
#include "game/ui/parts/ScreenDialogs.h"

class UIPlayFabAuthenticator;

// The developer's menu: a list of actions over whatever is shown, opened with both shoulder buttons or its own little
// button. There is at most one, and it outlives scenes. While it is open, the map and the battle stand still.
class UIDebugger : public Registered<UIDebugger> {
  public:
    static void Declare(Fields<UIDebugger>& fields);
    static inline Ref<UIDebugger> instance;
    static void Create();  // in place of the one that there is
    static void Remove();

    // While the list is shown, and for a moment after, so that the press that closed it is nobody else's.
    static bool IsRunning();

    void Initialize();
    void Close();
    bool IsOpen() const { return osaList->Owner().IsActive(); }
    bool IsInDialog() const;

    // For the rows: dialogs over the list, and the seconds that they take to close.
    static constexpr float SlowClose = 0.3f, QuickClose = 0.15f;
    void Tell(std::string_view text, float secondsToClose, std::function<void()> then = nullptr);
    void ProcessQueue(std::deque<std::string> texts);  // one after the other
    void ShowAuthenticator();

    Ref<OSAUIDebugger> osaList;
    Ref<Button> toggle;
    int32_t menuIndex = 0;

    void Update() override;
    static constexpr int UpdateOrder = -90;  // before those from whom it takes presses

  private:
    Routine InitializeOSA();
    void UpdateOpening();
    void UpdateList();
    int ReadStep() const;
    void Invoke(int index);

    ScreenDialogs dialogs_{*this};
    Ref<UIPlayFabAuthenticator> authenticator_;
    float leftShoulderPressedBuffer_ = 0, rightShoulderPressedBuffer_ = 0;
    float continuousPressTimer_ = 0;
    float runningBuffer_ = 0;
};
