/*
 * Copies font and text from the source label at intervals of at least 0.3 seconds, so the shadow
 * can trail a change by that long.
 */
#include "game/foundation/text/ShadowTMP.h"

#include "engine/core/Time.h"

namespace {

constexpr float SecondsBetweenCopies = 0.3f;

}  // namespace

void ShadowTMP::Declare(Fields<ShadowTMP>& fields) {
    fields("sourceLabel", &ShadowTMP::sourceLabel_);
}

void ShadowTMP::Created() {
    selfLabel_ = Owner().Get<Label>();
}

void ShadowTMP::Update() {
    if (!sourceLabel_ || !selfLabel_) return;
    updateTimer_ += Time::Delta();
    if (updateTimer_ < SecondsBetweenCopies) return;
    updateTimer_ = 0;
    selfLabel_->SetFont(sourceLabel_->GetFont());
    // The font is set in each round, the text only if it differs.
    if (selfLabel_->GetText() != sourceLabel_->GetText()) selfLabel_->SetText(sourceLabel_->GetText());
}
