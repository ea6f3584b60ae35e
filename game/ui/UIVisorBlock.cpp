/*
 * Fills or empties one hint, turning its object on or off with it; the alpha alone hides a hint
 * that is to stay active.
 */
#include "game/ui/UIVisorBlock.h"

#include "game/foundation/text/MagnifyLabel.h"

void UIVisorBlock::Declare(Fields<UIVisorBlock>& fields) {
    fields("icon", &UIVisorBlock::icon);
    fields("label", &UIVisorBlock::label);
}

void UIVisorBlock::Populate(std::string_view text) {
    Owner().SetActive(true);
    label->SetText(text);
    MagnifyLabel::ExecuteIfNecessary(150, {label.Get()});
}

void UIVisorBlock::Clear() {
    label->SetText("");
    Owner().SetActive(false);
}

// White throughout, so a template's tint is overwritten.
void UIVisorBlock::SetAlpha(float alpha) {
    icon->SetColor({1, 1, 1, alpha});
    label->SetColor({1, 1, 1, alpha});
}
