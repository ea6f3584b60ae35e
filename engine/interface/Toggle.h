#pragma once

#include <functional>

#include "engine/interface/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A switch that a click turns over.
class Toggle : public Registered<Toggle>, public TouchReceiver {
  public:
    static void Declare(Fields<Toggle>& fields);

    Ref<Object> mark;  // shown while it is on

    bool IsOn() const { return on_; }
    void Set(bool on);          // tells the listeners when it changes
    void SetSilently(bool on);  // tells nobody
    void OnChange(std::function<void(bool)> call);

    void Created() override;
    void TouchEnded(const Event& event, bool clicked) override;

  private:
    bool on_ = false;
    std::vector<std::function<void(bool)>> changed_;
};
