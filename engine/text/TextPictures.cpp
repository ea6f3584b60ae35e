/*
 * Keeps one list of named pictures for the whole program and turns names into numbers and numbers
 * into pictures or words. A named number is FirstNamed plus the place in the list, so smaller
 * numbers are left to the label's own pictures.
 */
#include "engine/text/TextPictures.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

std::vector<TextPictures::Picture> named;
int changes = 0;

const TextPictures::Picture* At(int index) {
    return index >= 0 && index < static_cast<int>(named.size()) ? &named[static_cast<size_t>(index)] : nullptr;
}

}  // namespace

void TextPictures::Set(std::vector<Picture> pictures) {
    // Numbers handed out before now mean whatever stands at the same place in the new list.
    named = std::move(pictures);
    ++changes;
}

int TextPictures::ChangeNumber() {
    return changes;
}

int TextPictures::NumberOf(std::string_view name) {
    const auto found =
        std::ranges::find_if(named, [&](const Picture& one) { return Text::EqualsIgnoringCase(one.name, name); });
    // The third picture gets 10002.
    return found == named.end() ? -1 : FirstNamed + static_cast<int>(found - named.begin());
}

SpritePtr TextPictures::Find(int number, std::span<const SpritePtr> own) {
    if (const Picture* picture = At(number - FirstNamed)) return picture->sprite;
    return number >= 0 && number < static_cast<int>(own.size()) ? own[static_cast<size_t>(number)] : nullptr;
}

std::string_view TextPictures::WordOf(int number) {
    const Picture* picture = At(number - FirstNamed);
    return picture != nullptr ? std::string_view(picture->word) : "";
}
