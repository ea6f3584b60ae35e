/*
 * Keeps one shade and a list of looks for the whole map and paints them onto its layers. Tint,
 * Cover, Uncover and Reset change this state and then call Refresh, which hands shade and look to
 * the layers. Update repeats that from frame to frame while there is something to paint, so that
 * objects which join later are changed too.
 */
#include "game/overworld/MapPicture.h"

#include "engine/scene/Graphic.h"
#include "engine/scene/Object.h"
#include "game/overworld/ManagerVFX.h"
#include "game/overworld/MapStage.h"

namespace {

bool GivesLight(const Graphic& graphic) {
    const Look* look = graphic.GetLook().get();
    return look != nullptr && (look->additive || look->kind == Look::Kind::Blend);
}

// What belongs to the map itself has a look of its own only when it gives light.
void Change(Graphic& part, const Color& shade, const std::shared_ptr<Look>& look) {
    part.SetShade(shade);
    part.SetLook(look);
}

void ChangeAll(const Object& object, const Color& shade, const std::shared_ptr<Look>& look) {
    // A graphic that gives light is passed over, but its children are still visited.
    if (Graphic* graphic = object.GetGraphic(); graphic != nullptr && !GivesLight(*graphic))
        Change(*graphic, shade, look);
    for (const Object* child : object.Children()) ChangeAll(*child, shade, look);
}

}  // namespace

// By their shade, since some have colours of their own.
void MapPicture::Tint(const Color& color, float duration) {
    // A fade still running would write its own colour over the new one.
    dawn_.Kill();
    if (duration <= 0) {
        tint_ = color;
        return Refresh();
    }
    // Starts from the shade of this moment, so a new tint in the middle of a fade goes on without
    // a jump.
    const auto turn = [this, from = tint_, color](float way) {
        tint_ = Lerp(from, color, way);
        Refresh();
    };
    dawn_ = Tween::Value(
                *stage_, [] { return 0.0f; }, turn, 1, duration)
                .SetEase(Ease::Linear)
                .SetId(MapStage::OfThisMap);
}

void MapPicture::Cover(std::shared_ptr<Look> look) {
    // The look must not be null, as its kind is read here.
    std::erase_if(covers_, [&look](const auto& cover) { return cover->kind == look->kind; });
    covers_.push_back(std::move(look));
    Refresh();
}

void MapPicture::Uncover(Look::Kind kind) {
    // What was laid below it is seen again.
    if (std::erase_if(covers_, [kind](const auto& cover) { return cover->kind == kind; }) > 0) Refresh();
}

void MapPicture::Update() {
    if (tint_ != Color() || !covers_.empty()) Refresh();
}

void MapPicture::Refresh() {
    // With no cover left, null takes the look off the layers again.
    const std::shared_ptr<Look> look = covers_.empty() ? nullptr : covers_.back();
    for (Image* layer :
         {stage_->parallaxLayer.Get(), stage_->bottomLayer.Get(), stage_->topLayer.Get(), stage_->rtLayer.Get()})
        Change(*layer, tint_, look);
    const ManagerVFX& moving = *stage_->GetVFXManager();
    for (const Object* layer :
         {stage_->edgeBelow.Get(), moving.RT_PRE_BOTTOM.Get(), moving.RT_BOTTOM.Get(), moving.RT_PRE_TOP.Get(),
          moving.RT_TOP.Get(), stage_->liquidLayer.Get(), stage_->grassLayer.Get(), stage_->weatherLayer.Get()})
        ChangeAll(*layer, tint_, look);
}

void MapPicture::Reset() {
    dawn_.Kill();
    tint_ = {};
    covers_.clear();
    Refresh();
}
