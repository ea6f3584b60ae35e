#pragma once

#include "engine/text/Label.h"

// Enlarges its object's label whenever it gets a text, where the language asks for it, and lays it out another way
// then.
class AutoMagnifyLabel : public Registered<AutoMagnifyLabel> {
  public:
    static void Declare(Fields<AutoMagnifyLabel>& fields);

    int32_t percentage = 100;
    bool shouldEnableWrapping = false;
    TextOverflow overflowOverride = TextOverflow::Overflow;

    void Created() override;
    void Update() override;

  private:
    Ref<Label> label_;
    int lastKnownRevision_ = -1;
    bool originalWordWrappingFlag_ = false;
    TextOverflow originalOverflowSetting_ = TextOverflow::Overflow;
};
