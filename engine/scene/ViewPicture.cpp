/*
 * Keeps a view's picture in targets of its own and runs passes over it. Refresh comes first in a
 * frame: it takes over the view's settings, chooses the passes and returns what has to be drawn
 * again. Prepare then draws the stale part of the scene and makes the small, blurred and glowing
 * pictures from it, and Show puts the result into the present target. Two members carry the state
 * between frames: stale_ gathers changes until DrawScene has used them, and isFinished_ tells Show
 * that a copy is enough.
 */
#include "engine/scene/ViewPicture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/graphics/Blending.h"
#include "engine/graphics/Detail.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/PassPrograms.h"
#include "engine/graphics/Screen.h"

namespace {

// Blurring starts from a picture of this height, so that it reaches equally far on every screen.
constexpr int BlurredHeight = 135;
// How far the weakest blur reaches, as a part of the strongest one.
constexpr float LeastBlur = 0.6f;
// Up to this strength the sharp picture still shines through the blurred one.
constexpr float FullBlurFrom = 0.3f;
constexpr int MostRestedFrames = 60;  // behind it
constexpr float WidestAberration = 0.06f;
// How far what has changed on a smaller picture reaches on the screen, in pixels.
constexpr float EnlargedRim = 4;

void BindPicture(const Target& target, GLenum unit = GL_TEXTURE0) {
    glActiveTexture(unit);
    glBindTexture(GL_TEXTURE_2D, target.Texture());
    // Leaves unit 0 active, so that a later plain bind doesn't replace the picture on unit 2 or 3.
    glActiveTexture(GL_TEXTURE0);
}

using Row = std::array<float, 4>;

// All corrections together are one linear function of the colour.
std::array<Row, 3> Combine(const Grading& grading) {
    const float warmth = grading.temperature / 100;
    const float brightness = 1 + grading.brightness / 100;
    const float gains[] = {grading.filter.r * (1 + 0.25f * warmth) * brightness, grading.filter.g * brightness,
                           grading.filter.b * (1 - 0.25f * warmth) * brightness};
    // The Rec. 709 weights of the three colours in what the eye sees as light. They add up to 1,
    // so a change of saturation alone leaves grey as it is.
    const float lights[] = {0.2126f, 0.7152f, 0.0722f};
    const float saturation = 1 + grading.saturation / 100;
    const float contrast = 1 + grading.contrast / 100;
    std::array<Row, 3> rows;
    for (size_t to = 0; to < 3; to++) {
        // A saturation of -100 becomes 0 here, which leaves the same three weights in each row and
        // so a grey picture; 0 becomes 1, which leaves only the diagonal.
        for (size_t from = 0; from < 3; from++)
            rows[to][from] =
                contrast * gains[from] * (lights[from] * (1 - saturation) + (from == to ? saturation : 0.0f));
        // Contrast turns about the middle: at a factor of 1.5 this adds -0.25, and 0.5 * 1.5 -
        // 0.25 is 0.5 again.
        rows[to][3] = 0.5f * (1 - contrast);
    }
    return rows;
}

}  // namespace

ViewPicture::~ViewPicture() {
    // Images may still hold the page.
    if (IsImage()) Pages::SetAdopted(page_, 0);
}

ChangedArea ViewPicture::Refresh(const ChangedArea& changed, bool isLowest, bool isExact) {
    ChangedArea seen = changed;
    const Transform place = view_.ToPixels();
    if (std::exchange(place_, place) != place) seen.AddAll();
    // `seen` is what has changed in this frame; stale_ also holds what earlier frames left undrawn
    // while the picture rested.
    stale_.Add(seen, {}, 0);
    const Settings settings{view_.grading,
                            view_.bloom,
                            view_.blur,
                            view_.aberration,
                            view_.fullScreenLook,
                            isLowest,
                            IsImage() ? 1 : Detail::OfWorld().Share()};
    const bool areOthers = settings != settings_;
    // Light() reads settings_, so the old light has to be taken before they are replaced. The
    // canvases are drawn in this light, and another one makes the whole scene stale.
    const Color light = Light();
    if (areOthers) {
        if (isLowest != settings_.isLowest || settings.detail != settings_.detail) stale_.AddAll();
        // Has to come before parts_ is chosen, because IsOnlyDimmed looks at settings_ and not at
        // the new local ones.
        settings_ = settings;
        const auto part = [](bool isWanted, uint32_t bit) { return isWanted ? bit : 0; };
        parts_ = part(settings.blur > 0, PassPrograms::Blurred) |
                 part(settings.bloom.intensity > 0, PassPrograms::Blooming) |
                 part(settings.aberration > 0, PassPrograms::Shifted) |
                 part(settings.grading != Grading() && !IsOnlyDimmed(), PassPrograms::Graded);
        // On its own, and with nothing behind it, the picture can be darkened on the screen, which costs less.
        if ((IsImage() || parts_ != 0 || !isLowest) && settings.fullScreenLook > 0) parts_ |= PassPrograms::Framed;
        if (light != Light()) stale_.AddAll();
    }
    ChangedArea result;
    if (!IsNeeded()) {
        result = seen;
    } else if (!stale_.IsEmpty() && !MayRest(isExact)) {
        result.Add(stale_, {}, settings.detail < 1 ? EnlargedRim : 0);
    }
    // Blur, bloom and aberration carry a change to other places, and an image may be shown
    // anywhere, so one changed spot then means everything. Grading and framing alone leave it
    // where it is.
    if (areOthers || (!result.IsEmpty() && (IsImage() || !IsDoneInPlace()))) result.AddAll();
    // Drawn on the screen itself, the scene's target is not kept up to date.
    if (!IsNeeded()) stale_.AddAll();
    hasChanged_ = !result.IsEmpty();
    if (hasChanged_) isFinished_ = false;
    return result;
}

bool ViewPicture::IsOnlyDimmed() const {
    Grading rest = settings_.grading;
    // With the filter taken out, the comparison below tells whether any other correction is set. A
    // filter of 0.5 in each channel counts as dimming, one of 1.2 in a single channel doesn't.
    // With bloom the filter is left to the last pass, so the glow is made from undimmed colours.
    const Color filter = std::exchange(rest.filter, {});
    return rest == Grading() && std::max({filter.r, filter.g, filter.b}) <= 1 && settings_.bloom.intensity <= 0;
}

// Behind a full blur nobody sees every step. The scene may stay as it is for a while, but not when it is another one.
bool ViewPicture::MayRest(bool isExact) {
    // The counter stands last, so it rises only when all else allows a rest. It lets 59 calls in a
    // row pass; the 60th draws the scene and starts again from 0.
    isResting_ = !isExact && !IsImage() && !stale_.IsAll() && settings_.blur >= FullBlurFrom &&
                 ++restedFrames_ < MostRestedFrames;
    if (!isResting_) restedFrames_ = 0;
    return isResting_;
}

void ViewPicture::Prepare(const std::function<void()>& drawCanvases, bool isPart) {
    if (!IsNeeded() || isFinished_) return;
    glActiveTexture(GL_TEXTURE0);
    // While the picture rests, the passes below work on the old scene, and stale_ keeps its area
    // for the frame that ends the rest.
    if (!stale_.IsEmpty() && !isResting_) DrawScene(drawCanvases);
    Blending::Use(Blending::Kind::Replace);
    if ((parts_ & (PassPrograms::Blurred | PassPrograms::Blooming)) != 0) MakeSmall();
    if ((parts_ & PassPrograms::Blurred) != 0) MakeBlurred();
    if ((parts_ & PassPrograms::Blooming) != 0) MakeGlow();
    // A picture that moves is finished on the screen itself, and so is a small part of one, or one to be enlarged.
    if (!IsImage() && (hasChanged_ || settings_.detail < 1 || (isPart && IsDoneInPlace()))) return;
    // On the screen this is reached only when nothing has changed in this view but the screen is
    // drawn for another reason. The stored result then serves later frames as a mere copy.
    finished_.Resize(scene_.Width(), scene_.Height());
    finished_.Bind();
    Finish();
    isFinished_ = true;
    if (IsImage()) Pages::SetAdopted(page_, finished_.Texture());
}

void ViewPicture::DrawScene(const std::function<void()>& drawCanvases) {
    const Vec2 size = Screen::Size() * settings_.detail;
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    // Compared before Resize, which makes the sizes equal. A target of another size holds nothing
    // that could be kept.
    if (width != scene_.Width() || height != scene_.Height()) stale_.AddAll();
    scene_.Resize(width, height);
    scene_.Bind();
    ChangedArea area;
    // stale_ is in screen pixels: at a detail of 0.5, a change from 200 to 300 lies at 100 to 150
    // here. The rim takes in edges that fall between two pixels.
    area.Add(stale_, {settings_.detail, 0, 0, 0, settings_.detail, 0}, settings_.detail < 1 ? 1 : 0);
    area.ForEach([this, &drawCanvases] {
        // Alpha 0 lets the views behind show through where the canvases draw nothing; the lowest
        // view has none behind it.
        glClearColor(0, 0, 0, settings_.isLowest ? 1 : 0);
        glClear(GL_COLOR_BUFFER_BIT);
        drawCanvases();
    });
    stale_.Clear();
}

void ViewPicture::MakeSmall() {
    // Rounded up, so 1081 rows give 271 and a side of 1 doesn't become 0.
    small_.Resize((scene_.Width() + 3) / 4, (scene_.Height() + 3) / 4);
    small_.Bind();
    BindPicture(scene_);
    PassPrograms::Shrink().Use();
    Program::CoverTarget();
    const int height = std::min(small_.Height(), BlurredHeight);
    for (Target* target : {&blurred_, &glow_, &between_})
        target->Resize(small_.Width() * height / small_.Height(), height);
}

void ViewPicture::MakeBlurred() {
    blurred_.Bind();
    BindPicture(small_);
    PassPrograms::Copy().Use();
    Program::CoverTarget();
    // A strength of 0.5 gives a reach of 0.8.
    const float reach = std::lerp(LeastBlur, 1.0f, settings_.blur);
    for (int i = 0; i < 2; i++) Blur(blurred_, {reach, reach});
}

void ViewPicture::MakeGlow() {
    const Bloom& bloom = settings_.bloom;
    glow_.Bind();
    BindPicture(small_);
    const Program& brighten = PassPrograms::Brighten();
    brighten.Use();
    brighten.Set("limits", bloom.threshold, bloom.softKnee, bloom.clamp);
    Program::CoverTarget();
    const float ratio = bloom.anamorphicRatio;
    // A ratio of 0.5 stretches the glow sideways to 1.5, one of -0.5 does the same upright.
    const Vec2 stretch{1 + std::max(ratio, 0.0f), 1 + std::max(-ratio, 0.0f)};
    // A diffusion of 7 is cut to 3 rounds, or 5 when not fast, and each round reaches further: 1,
    // 1.3, 1.6.
    const int rounds = std::clamp(static_cast<int>(bloom.diffusion / 2), 1, 5) + (bloom.fast ? 0 : 2);
    for (int i = 0; i < rounds; i++) Blur(glow_, stretch * (1 + 0.3f * static_cast<float>(i)));
}

// Along both axes; `reach` in pixels, 1 for the smoothest.
void ViewPicture::Blur(const Target& target, Vec2 reach) {
    const Program& blur = PassPrograms::Blur();
    blur.Use();
    // A texture can't be read while it is drawn into, so the first pass goes into between_ and the
    // second one back. MakeSmall gives both the same size.
    between_.Bind();
    BindPicture(target);
    blur.Set("way", reach.x / static_cast<float>(target.Width()), 0);
    Program::CoverTarget();
    target.Bind();
    BindPicture(between_);
    blur.Set("way", 0, reach.y / static_cast<float>(target.Height()));
    Program::CoverTarget();
}

void ViewPicture::Show() {
    Blending::Use(settings_.isLowest ? Blending::Kind::Replace : Blending::Kind::Cover);
    // Runs the last pass straight into the present target, with the blending chosen above.
    if (!isFinished_) return Finish();
    BindPicture(finished_);
    PassPrograms::Copy().Use();
    Program::CoverTarget();
}

void ViewPicture::Finish() {
    const Program& program = PassPrograms::Finish(parts_);
    program.Use();
    // A strength of 0.15 gives 0.5; from FullBlurFrom on it stays 1.
    program.Set("blur", std::min(settings_.blur / FullBlurFrom, 1.0f));
    program.Set("aberration", settings_.aberration * WidestAberration);
    program.Set("frame", settings_.fullScreenLook * DarkestCorner * 2);
    const Bloom& bloom = settings_.bloom;
    program.Set("bloom", bloom.color.r * bloom.intensity, bloom.color.g * bloom.intensity,
                bloom.color.b * bloom.intensity);
    // A filter that only dims is already in the scene through Light(); used here as well, it would
    // darken twice.
    const std::array<Row, 3> rows = Combine(IsOnlyDimmed() ? Grading() : settings_.grading);
    const char* const names[] = {"red", "green", "blue"};
    for (size_t i = 0; i < 3; i++) program.Set(names[i], rows[i][0], rows[i][1], rows[i][2], rows[i][3]);
    if ((parts_ & PassPrograms::Blurred) != 0) BindPicture(blurred_, GL_TEXTURE2);
    if ((parts_ & PassPrograms::Blooming) != 0) BindPicture(glow_, GL_TEXTURE3);
    BindPicture(scene_);
    Program::CoverTarget();
}

const std::shared_ptr<Texture>& ViewPicture::GetTexture() {
    if (texture_ == nullptr) {
        // The screen's size in canvas units: 1280 by 960 has a smaller ratio of 2/3 and gives 1920
        // by 1440.
        const Vec2 size = Screen::Size() / std::min(Screen::Size().x / 1920, Screen::Size().y / 1080);
        page_ = Pages::Adopt(static_cast<int>(size.x), static_cast<int>(size.y));
        texture_ = Texture::OfPage(page_, static_cast<int>(size.x), static_cast<int>(size.y), "view");
        // From here on IsImage() holds, so the next Prepare has to draw the whole scene and fill
        // finished_, which the page then shows.
        stale_.AddAll();
        isFinished_ = false;
    }
    return texture_;
}
