/*
 * Compares its own flag with `GameStrings::updateFlag` and fetches the line anew when they differ.
 */
#include "game/foundation/text/LocalizedLabel.h"

#include "game/core/GameStrings.h"

void LocalizedLabel::Declare(Fields<LocalizedLabel>& fields) {
    fields("targetFile", &LocalizedLabel::targetFile);
    fields("targetLine", &LocalizedLabel::targetLine);
}

void LocalizedLabel::Created() {
    RefreshLocalization();
}

void LocalizedLabel::Update() {
    if (knownUpdateFlag_ != GameStrings::updateFlag) RefreshLocalization();
}

void LocalizedLabel::RefreshLocalization() {
    // Noted even if no text can be set below, so the next try waits for another change of the flag
    // or a direct call.
    knownUpdateFlag_ = GameStrings::updateFlag;
    Label* label = Owner().Get<Label>();
    if (label != nullptr && !targetFile.empty() && targetLine > 0 && GameStrings::HasTexts()) {
        label->SetText(GameStrings::Get(targetFile, targetLine));
    }
}
