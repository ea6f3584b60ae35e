#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A reusable piece of a screen: a card that shows one record, or a row of such cards with a cursor. Its owner fills it
// with `Populate`, empties it with `Clear`, and drives it. Containers take the player's input between `ActivateControl`
// and `DeactivateControl`, and get `UpdateControl` once a frame meanwhile; their cursor is a rectangle of its own that
// lies beside the current card.
class UIWidget : public Registered<UIWidget> {
  public:
    // What owners move, and where cursors go.
    Object& rt() const { return Owner(); }
};
