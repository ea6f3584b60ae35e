/*
 * Compares the label's revision in each frame and, after a change, has `MagnifyLabel` enlarge the
 * text, then chooses wrapping and overflow by its answer.
 */
#include "game/foundation/text/AutoMagnifyLabel.h"

#include "game/foundation/text/MagnifyLabel.h"

void AutoMagnifyLabel::Declare(Fields<AutoMagnifyLabel>& fields) {
    fields("percentage", &AutoMagnifyLabel::percentage);
    fields("shouldEnableWrapping", &AutoMagnifyLabel::shouldEnableWrapping);
    fields("overflowOverride", &AutoMagnifyLabel::overflowOverride);
}

void AutoMagnifyLabel::Created() {
    label_ = Owner().Get<Label>();
    if (!label_) return;
    originalWordWrappingFlag_ = label_->IsWrapping();
    originalOverflowSetting_ = label_->GetOverflow();
}

void AutoMagnifyLabel::Update() {
    if (!label_ || label_->Revision() == lastKnownRevision_) return;
    const bool isMagnified = MagnifyLabel::ExecuteIfNecessary(percentage, {label_.Get()});
    label_->SetWrapping(isMagnified ? shouldEnableWrapping : originalWordWrappingFlag_);
    label_->SetOverflow(isMagnified ? overflowOverride : originalOverflowSetting_);
    // Read after the changes above, so that they don't count as a new text and set off another
    // round in the next frame.
    lastKnownRevision_ = label_->Revision();
}
