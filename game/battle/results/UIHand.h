#pragma once

#include <functional>
#include <string_view>

#include "DatabaseItems.h"
#include "Fields.h"

// The player's arm with a trap in it ("ui-hand"). It shows the trap under the cursor, throws it, and but for phones
// then asks for eight buttons in a row: each one that is met makes the capture likelier.
class UIHand : public Registered<UIHand> {
  public:
    static void Declare(Fields<UIHand>& fields);
    using Action = std::function<void()>;

    // The actions run when it has arrived, and when it has left.
    void Show(Action arrived = nullptr);
    void Hide(float seconds, Action left = nullptr);
    // No trap: an empty hand. `body` is the player's.
    void RefreshHandSkins(const DatabaseItems::Entry* trap, std::string_view body, bool activated);
    // `thrown` runs when the trap leaves the hand, `finished` when the score stands and the hand is out of sight.
    void Throw(const DatabaseItems::Entry& trap, std::string_view body, Action thrown, Action finished);
    int32_t GetScore() const { return successPoints; }
    void ClearHandSkeleton();

    int32_t successPoints = 0;
};
