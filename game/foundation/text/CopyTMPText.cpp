/*
 * Polls the target in each frame and writes only when the texts differ.
 */
#include "game/foundation/text/CopyTMPText.h"

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"

void CopyTMPText::Declare(Fields<CopyTMPText>& fields) {
    fields("target", &CopyTMPText::target);
    fields("OnlyEnableIfLanguageIsStandard", &CopyTMPText::OnlyEnableIfLanguageIsStandard);
}

void CopyTMPText::Started() {
    self_ = Owner().Get<Label>();
}

void CopyTMPText::Update() {
    if (OnlyEnableIfLanguageIsStandard && languageUpdateCode_ != GameStrings::updateFlag) {
        languageUpdateCode_ = GameStrings::updateFlag;
        allowedToCopy_ = Configuration::IsLanguageStandard();
    }
    // A missing target matters only while copying is allowed. In a language that rules it out, the
    // label is still emptied.
    if (!self_ || (allowedToCopy_ && !target)) return;
    const std::string text = allowedToCopy_ ? target->GetText() : "";
    if (self_->GetText() != text) self_->SetText(text);
}
