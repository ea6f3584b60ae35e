#pragma once

#include "engine/scene/Fields.h"
#include "engine/tween/Tween.h"

// A box that slides in at the edge of the screen, stays for a while and goes. It waits beside its place.
class UISaveNotification : public Registered<UISaveNotification> {
  public:
    static void Declare(Fields<UISaveNotification>& fields) { fields("box", &UISaveNotification::box); }
    Ref<Object> box;

    void Show(float seconds) {
        Sequence(*this)
            .Append(Tween::Move(*box, {0, 0}, 0.2))
            .Wait(seconds)
            .Append(Tween::Move(*box, {300, 0}, 0.4))
            .Call([this] {
                Owner().SetActive(false);
                Tween::DestroyAfter(Owner(), 2);
            });
    }
};
