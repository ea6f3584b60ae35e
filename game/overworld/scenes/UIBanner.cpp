/*
 * Resets the banner to its hidden starting state, then lays the whole show on one sequence:
 * picture in, title in, title out, picture out, callback. Show puts the fades, the shrinking and
 * the closing call on that single time line, and the member keeps the sequence so that Kill can
 * stop it.
 */
#include "game/overworld/scenes/UIBanner.h"

#include "game/foundation/assets/Cache.h"

namespace {

constexpr float ScaleAtFirst = 1.65f, ScaleAtLast = 1.35f;
constexpr double PictureAt = 0.2, TitleAt = 0.5, PictureAfterTitle = 0.3, Rest = 1;
constexpr double TitleInSeconds = 0.8, TitleOutSeconds = 0.25;

}  // namespace

void UIBanner::Declare(Fields<UIBanner>& fields) {
    fields("bannerDisplay", &UIBanner::bannerDisplay);
    fields("titleGroup", &UIBanner::titleGroup);
    fields("titleLabel", &UIBanner::titleLabel);
}

void UIBanner::Show(std::string_view picture, std::string_view title, const Timeline& timeline,
                    std::function<void()> finishCallback) {
    Image& banner = *bannerDisplay;
    if (const SpritePtr sprite = Cache::GetBannerSprite(picture)) {
        banner.SetSprite(sprite);
        banner.UseNativeSize();
    }
    banner.SetColor({1, 1, 1, 0});
    banner.Rect().SetScale(ScaleAtFirst);
    titleGroup->SetAlpha(0);
    titleLabel->SetText(title);

    // Counted from the start of the sequence, not from the end of the fade. With the default
    // timeline the title leaves from 4.5 to 4.75 seconds, the picture from 4.8 to 5.8, and the
    // callback comes at 6.5.
    const double end = timeline.fadeIn + timeline.hold;
    Sequence sequence(*this);
    sequence.Insert(PictureAt, Tween::Fade(banner, 1, timeline.fadeIn))
        .Insert(PictureAt, Tween::Scale(banner.Owner(), ScaleAtLast, timeline.fadeIn))
        .Insert(TitleAt, Tween::Fade(*titleGroup, 1, TitleInSeconds))
        .Insert(end, Tween::Fade(*titleGroup, 0, TitleOutSeconds))
        .Insert(end + PictureAfterTitle, Tween::Fade(banner, 0, timeline.fadeOut))
        .CallAt(end + timeline.fadeOut + Rest, std::move(finishCallback));
    mainSequence_ = sequence;
}
