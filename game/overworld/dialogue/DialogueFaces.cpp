/*
 * Places, slides and animates the faces of a dialogue and the dark backdrop behind them. SetFace
 * loads a large portrait with its scale and displacement, from which RestingX and HiddenX work out
 * where it stands and where it waits; EnterFace and ExitFace slide between such places. A face
 * that has left keeps its sprite, so IsFaceIn judges by position. Tweens are grouped by name, so
 * that a new movement can stop an old one and the skipping in Dialogue.cpp can wait for them.
 */
#include <cmath>

#include "engine/core/Time.h"
#include "engine/graphics/Look.h"
#include "engine/tween/Tween.h"
#include "game/data/DialogueTables.h"
#include "game/foundation/assets/Cache.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/save/SaveData.h"

// The faces of those who speak: two large ones at the sides, which look at each other, and a small one in the box.

namespace {

constexpr const char* NudgeGroup = "FACE_NUDGE";
constexpr const char* BackdropGroup = "BG_FADE";
constexpr float BackdropAlpha = 0.6f;
constexpr float FarOut = 200, FurtherOut = 350;

// IsSkipHeld and ClearFaces spell these names out again, so a change here must be made there too.
const char* GroupOf(Dialogue::Side side) {
    return side == Dialogue::Side::Left ? "LEFT_MOVING" : "RIGHT_MOVING";
}

// Vovi's part is spoken by Atlas while she is away.
std::string ResolveFace(const std::string& face) {
    if (!face.starts_with("vovi")) return face;
    SaveData::current->RefreshCompanionAvailability();
    if (SaveData::current->IsVoviAvailable()) return face;
    // A face without an entry of its own in the table falls back to the plain "atlas" below.
    for (const auto& [absent, instead] : DialogueTables::VoviToAtlas()) {
        if (face == absent) return std::string(instead);
    }
    return "atlas";
}

}  // namespace

float Dialogue::WidthOf(const Face& face) {
    const SpritePtr& sprite = face.image->GetSprite();
    return sprite ? sprite->Size().x : 0;
}

// The left one hangs on its lower left corner, the right one on the other, about which it is mirrored.
float Dialogue::RestingX(const Face& face, Side side) const {
    const auto displacement = static_cast<float>(face.displacement);
    // With a width of 400, scale 1 and displacement 20, the left face rests at 20 and the right
    // one at -400 - 20 = -420. HiddenX puts them at -600 and 600.
    return side == Side::Left ? displacement : -(WidthOf(face) * face.scale) - displacement;
}

float Dialogue::HiddenX(const Face& face, Side side) const {
    const float width = WidthOf(face) * face.scale;
    return side == Side::Left ? -FarOut - width : width + FarOut;
}

void Dialogue::SetFace(std::string name, Side side, Nudge nudge) {
    Face& face = FaceOf(side);
    // Emptied first, so that an unknown portrait leaves no old face behind. The other methods take
    // a missing sprite to mean that nobody stands there.
    face.image->SetSprite(nullptr);
    name = ResolveFace(name);
    const SpritePtr sprite = Cache::GetPortrait(name);
    face.image->Owner().SetActive(sprite != nullptr);
    face.image->SetEnabled(sprite != nullptr);
    if (sprite == nullptr) return;
    face.image->SetSprite(sprite);
    face.image->UseNativeSize();
    face.image->SetColor({});
    // Both values must be in place before RestingX is asked below, as it reads them from the face.
    face.scale = DialogueTables::GetScaleForFace(name);
    face.displacement = DialogueTables::GetDisplacementForFace(name);
    face.image->Rect().SetPosition({RestingX(face, side), 0});
    // The minus mirrors the right face, so that it looks to the left.
    face.image->Rect().SetScale({side == Side::Left ? face.scale : -face.scale, face.scale});
    if (nudge == Nudge::Yes) Tween::Punch(face.image->Owner(), {0, -25}, 0.2).SetId(NudgeGroup);
}

void Dialogue::Slide(Side side, float to, float alpha, float duration) {
    Image& image = *FaceOf(side).image;
    Sequence(*this)
        .SetId(GroupOf(side))
        .Insert(0, Tween::Move(image.Owner(), {to, 0}, duration).SetSnapping())
        .Insert(0, Tween::Fade(image, alpha, duration));
}

void Dialogue::EnterFace(Side side, float duration) {
    Face& face = FaceOf(side);
    if (face.image->GetSprite() == nullptr) return;
    // An earlier slide of this side would otherwise go on pulling the face towards its own goal.
    Tween::Kill(GroupOf(side));
    face.image->SetColor({1, 1, 1, 0});
    face.image->Rect().SetPosition({HiddenX(face, side), 0});
    Slide(side, RestingX(face, side), 1, duration);
}

void Dialogue::ExitFace(Side side, float duration) {
    Face& face = FaceOf(side);
    if (face.image->GetSprite() == nullptr) return;
    Tween::Kill(GroupOf(side));
    face.image->Rect().SetPosition({RestingX(face, side), 0});
    const auto displacement = static_cast<float>(face.displacement);
    // With the same numbers as in RestingX, the left face ends at -350 - 400 - 20 = -770 and the
    // right one at 20 + 200 = 220.
    Slide(side, side == Side::Left ? -FurtherOut - WidthOf(face) * face.scale - displacement : displacement + FarOut, 0,
          duration);
}

void Dialogue::ClearFaces() {
    for (const char* group : {"LEFT_MOVING", "RIGHT_MOVING", NudgeGroup}) Tween::Kill(group);
    for (const Side side : {Side::Left, Side::Right}) {
        Face& face = FaceOf(side);
        // The sprite stays, but from the hidden place IsFaceIn no longer counts the face as
        // present.
        if (face.image && face.image->GetSprite()) face.image->Rect().SetPosition({HiddenX(face, side), 0});
    }
}

bool Dialogue::IsFaceIn(const Face& face) const {
    if (!face.image || face.image->GetSprite() == nullptr || !face.image->IsEnabled()) return false;
    const float x = face.image->Rect().Position().x;
    // The line lies half a width to the left of zero. At a width of 400 that is -200: a left face
    // at 20 is in and at -770 out, a right one at -420 is in and at 220 out.
    return face.image == rightPortrait ? x <= -0.5f * WidthOf(face) : x >= -0.5f * WidthOf(face);
}

// --- The small one

void Dialogue::RefreshMiniPortrait() {
    if (targetMiniPortraitFile != currentMiniPortraitFile_ || miniPortrait->GetSprite() == nullptr) {
        currentMiniPortraitFile_ = targetMiniPortraitFile;
        miniPortrait->SetSprite(targetMiniPortraitFile.empty() ? nullptr : Cache::GetMini(targetMiniPortraitFile));
    }
    // PlaceText reads this to decide where words and names begin.
    miniPortrait->Owner().SetActive(miniPortrait->GetSprite() != nullptr);
    if (miniPortrait->GetSprite() == nullptr) return;
    miniPortrait->UseNativeSize();
    AdjustMiniPortrait();
}

void Dialogue::AdjustMiniPortrait() {
    const DialogueTables::MiniPlace place = DialogueTables::FindMini(currentMiniPortraitFile_);
    miniPortrait->Rect().SetPosition(MiniOrigin + Vec2{place.x, place.y});
    miniPortrait->Rect().SetScale(place.scale);
    // Nod multiplies this scale by its stretch, so it has to be kept apart from what the rectangle
    // holds at the moment.
    miniScale_ = place.scale;
    auto look = std::make_shared<Look>(Look::Kind::Ghost);
    look->values = {0, place.clipRight, 0, 0, place.offset, DialogueTables::CutSoftness};
    miniPortrait->SetLook(place.clipRight > 0 ? std::move(look) : nullptr);
}

// --- Whoever speaks nods while letters come, and finishes what he has begun

void Dialogue::Nod() {
    constexpr float Beat = 0.32f, Height = 0.022f;
    const bool speaks = isOpen_ && !IsAllShown();
    const float beats = nodding_ / Beat;
    // Once the nod has come to rest, the scales are left alone until letters come again.
    if (!speaks && nodding_ == 0) return;
    nodding_ += Time::Delta();
    // If the words end at 0.4 seconds, the nod runs on to the end of its beat at 0.64. The zero
    // then makes the stretch exactly 1, so the face doesn't jump.
    if (!speaks && std::floor(nodding_ / Beat) > std::floor(beats)) nodding_ = 0;
    // Each beat rises from 1 to 1.022 at 0.16 seconds and is back at 1 at 0.32.
    const float stretch = 1 + Height * std::abs(std::sin(nodding_ / Beat * 3.1415927f));
    miniPortrait->Rect().SetScale({miniScale_, miniScale_ * stretch});
    if (speaker_ != nullptr) Stretch(*speaker_, stretch);
}

void Dialogue::Stretch(Face& face, float tall) {
    Rectangle& place = face.image->Rect();
    // The width is kept as it is, including the minus that mirrors the right face.
    place.SetScale({place.Scale().x, face.scale * tall});
}

// --- What darkens the map behind them

void Dialogue::ShowBG(float speed) {
    // A HideBG still under way would otherwise reach its end and switch off the backdrop that has
    // just been shown.
    Tween::Kill(BackdropGroup);
    bg->SetEnabled(true);
    bg->SetColor({0, 0, 0, 0});
    Tween::Fade(*bg, BackdropAlpha, speed).SetEase(Ease::Linear).SetId(BackdropGroup);
}

void Dialogue::HideBG(float speed) {
    Tween::Kill(BackdropGroup);
    // Fades from whatever darkness there is now, and disables the image only after the fade has
    // ended.
    Tween::Fade(*bg, 0, speed).SetEase(Ease::Linear).SetId(BackdropGroup).OnEnd([this] { bg->SetEnabled(false); });
}
