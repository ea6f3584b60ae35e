/*
 * Counts letters up by elapsed time and starts over 40 past the end, so the whole text stays for
 * two seconds.
 */
#include "engine/gallery/GalleryTypist.h"

#include "engine/core/Time.h"
#include "engine/text/Label.h"

namespace {

constexpr float LettersPerSecond = 20;
constexpr float Pause = 40;  // letters

}  // namespace

void GalleryTypist::Update() {
    Label& label = *Owner().Get<Label>();
    letters_ += Time::Delta() * LettersPerSecond;
    if (letters_ > static_cast<float>(label.LetterCount()) + Pause) letters_ = 0;
    label.SetVisibleLetters(static_cast<int>(letters_));
}
