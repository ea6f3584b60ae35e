#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

// The picture and the name of a place, when one comes there for the first time.
class UIBanner : public Registered<UIBanner> {
  public:
    static void Declare(Fields<UIBanner>& fields);

    struct Timeline {
        float fadeIn = 0.5f;
        float hold = 4;
        float fadeOut = 1;
    };
    // Without a picture of that name the template's own stays.
    void Show(std::string_view picture, std::string_view title, const Timeline& timeline,
              std::function<void()> finishCallback);
    void Kill() { mainSequence_.Kill(); }

    Ref<Image> bannerDisplay;
    Ref<Group> titleGroup;
    Ref<Label> titleLabel;

  private:
    Tween mainSequence_;
};
