/*
 * Puts a text on a label and, when given a time, clears it again afterwards.
 */
#include "game/battle/scene/CommentLine.h"

#include "game/foundation/text/MagnifyLabel.h"

void CommentLine::SetComment(std::string_view text, float secondsShown) {
    constexpr int Magnified = 150;  // percent
    // The timer of an earlier text would otherwise wipe this one too soon.
    commentSequence_.Kill();
    commentLabel->SetText(text);
    if (!text.empty()) MagnifyLabel::ExecuteIfNecessary(Magnified, {commentLabel.Get()});
    if (secondsShown > 0) commentSequence_ = Tween::After(*this, secondsShown, [this] { commentLabel->SetText(""); });
}
