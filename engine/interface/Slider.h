#pragma once

#include <functional>

#include "engine/interface/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A number that is dragged between two ends, the smaller one at the left. The track is the parent of its handle, or
// the slider's own rectangle.
class Slider : public Registered<Slider>, public TouchReceiver {
  public:
    static void Declare(Fields<Slider>& fields);

    float min = 0;
    float max = 1;
    bool wholeNumbers = false;
    Ref<Object> fill;    // stretched to the value
    Ref<Object> handle;  // placed at it

    float Value() const { return value_; }
    // Tells the listeners when the value, clamped to the range, really changes.
    void SetValue(float value);
    // Shows the value and tells nobody.
    void SetValueSilently(float value);
    void OnChange(std::function<void(float)> call);
    void ClearListeners();

    void Created() override;
    void TouchBegan(const Event& event) override;
    void TouchMoved(const Event& event) override;
    bool WantsDrag(const Event&) override { return true; }

  private:
    float Allowed(float value) const;
    void Follow(Vec2 screenPoint);
    void Show();
    float value_ = 0;
    std::vector<std::function<void(float)>> changed_;
};
