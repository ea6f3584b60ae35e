/*
 * Shows the key for a button beside a hint. Created hides the object; Update compares its
 * updateCode with the mapping's and calls Refresh where they differ, as they do at first with -1
 * against a mapping that counts otherwise.
 */
#include "game/foundation/input/StandaloneButtonIndicator.h"

#include "game/core/Configuration.h"

void StandaloneButtonIndicator::Declare(Fields<StandaloneButtonIndicator>& fields) {
    fields("content", &StandaloneButtonIndicator::content).Optional();
    fields("label", &StandaloneButtonIndicator::label).Optional();
    fields("targetButtonType", &StandaloneButtonIndicator::targetButtonType);
    fields("updateCode", &StandaloneButtonIndicator::updateCode);
}

void StandaloneButtonIndicator::Created() {
    if (content) content->SetActive(false);
    Owner().SetActive(false);
}

void StandaloneButtonIndicator::Update() {
    if (updateCode != StandaloneButtonMapping::updateCode) Refresh();
}

void StandaloneButtonIndicator::Refresh() {
    // Noted before the early return, so that an indicator without content does not refresh in each
    // frame.
    updateCode = StandaloneButtonMapping::updateCode;
    if (!content) return;
    const bool isShown = label && Configuration::IsGameplayPlatformStandalone();
    content->SetActive(isShown);
    if (isShown) label->SetText(StandaloneButtonMapping::GetTextForButtonType(targetButtonType));
}
