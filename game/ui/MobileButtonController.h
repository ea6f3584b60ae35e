#pragma once

#include "engine/interface/Button.h"

// A button that a finger taps, on phones. Screens poll it beside their other input: a tap counts in the one frame in
// which it happened. On other editions it is nothing but a picture. Other elements that share its shades, and the least
// alpha that can be hit, are settings of the button itself.
class MobileButtonController : public Registered<MobileButtonController> {
  public:
    Ref<Button> buttonComponent;  // its object's own

    // Never for an object that is no such button, nor for none.
    static MobileButtonController* Get(const Object* object);
    static bool WasTapped(const Object* object);
    static bool IsBeingHeld(const Object* object);
    template <class T>
    static bool WasTapped(Ref<T> target) {
        return WasTapped(ObjectOf(target.Get()));
    }
    template <class T>
    static bool IsBeingHeld(Ref<T> target) {
        return IsBeingHeld(ObjectOf(target.Get()));
    }

    void Created() override;

  private:
    static const Object* ObjectOf(const Object* object) { return object; }
    static const Object* ObjectOf(const Component* component) { return component ? &component->Owner() : nullptr; }
};
