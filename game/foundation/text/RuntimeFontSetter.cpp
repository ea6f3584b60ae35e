/*
 * Chooses a font for the label on creation and again whenever `GameStrings::updateFlag` has moved
 * on. The override counts only if its component is there, has a font and the language is a
 * standard one; otherwise the mode decides.
 */
#include "game/foundation/text/RuntimeFontSetter.h"

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"

void RuntimeFontSetterOverridingStandardFont::Declare(Fields<RuntimeFontSetterOverridingStandardFont>& fields) {
    fields("overridingFont", &RuntimeFontSetterOverridingStandardFont::overridingFont).Optional();
}

void RuntimeFontSetter::Declare(Fields<RuntimeFontSetter>& fields) {
    fields("targetMode", &RuntimeFontSetter::targetMode);
}

void RuntimeFontSetter::Created() {
    SetupFont();
}

void RuntimeFontSetter::Update() {
    if (knownUpdateFlag_ != GameStrings::updateFlag) SetupFont();
}

void RuntimeFontSetter::SetupFont() {
    // Labels of the first scenes are older than the fonts.
    if (!Cache::AreFontsPreloaded()) return;
    // Noted only once the fonts are there. Until then the flags differ and `Update` tries again in
    // each frame.
    knownUpdateFlag_ = GameStrings::updateFlag;
    Label* label = Owner().Get<Label>();
    if (label == nullptr) return;
    const auto* overriding = Owner().Get<RuntimeFontSetterOverridingStandardFont>();
    std::shared_ptr<FontAsset> font;
    if (overriding != nullptr && overriding->overridingFont != nullptr && Configuration::IsLanguageStandard()) {
        font = overriding->overridingFont;
    } else {
        font = targetMode == Mode::STROKE ? Cache::GetOutlinedSystemFont() : Cache::GetSystemFontNaked();
    }
    // Without this test a failed lookup would take away the font that the label has.
    if (font != nullptr) label->SetFont(std::move(font));
}
