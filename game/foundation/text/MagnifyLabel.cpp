/*
 * Puts a size tag around texts when the current language is one of five.
 */
#include "game/foundation/text/MagnifyLabel.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"

namespace {

bool IsMagnified(std::string_view language) {
    return language == "japanese" || language == "korean" || language == "thai" || language == "chinese-simplified" ||
           language == "chinese-traditional";
}

}  // namespace

bool MagnifyLabel::ExecuteIfNecessary(int percentage, std::initializer_list<Label*> labels) {
    const GameStrings::Language* language = GameStrings::GetCurrentLanguage();
    // Lowered first, so an id such as "Japanese" matches too.
    if (language == nullptr || !IsMagnified(Text::LowerAscii(language->id))) return false;
    for (Label* label : labels) {
        // Also keeps repeated calls from nesting one size tag in another.
        if (label == nullptr || label->GetText().starts_with("<size=")) continue;
        label->SetText(fmt::format("<size={}%>{}</size>", percentage, label->GetText()));
    }
    // Tells about the language, even if every label was skipped.
    return true;
}
