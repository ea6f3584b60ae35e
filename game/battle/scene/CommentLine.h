#pragma once

#include <string_view>

#include "engine/scene/Fields.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

// The line under the battlefield that says what happens.
class CommentLine : public Registered<CommentLine> {
  public:
    static void Declare(Fields<CommentLine>& fields) { fields("commentLabel", &CommentLine::commentLabel); }

    void SetComment(std::string_view text, float secondsShown);  // 0: until the next one

    Ref<Label> commentLabel;

  private:
    Tween commentSequence_;
};
