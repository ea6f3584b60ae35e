#include "game/overworld/MapPicture.h"

#include "engine/graphics/Graphic.h"
#include "engine/scene/Object.h"
#include "game/overworld/ManagerVFX.h"
#include "game/overworld/MapStage.h"

namespace {

bool GivesLight(const Graphic& graphic) {
    const Look* look = graphic.GetLook().get();
    return look != nullptr && (look->additive || look->kind == Look::Kind::Blend);
}

void CollectParts(const Object& object, std::vector<Graphic*>& parts) {
    if (Graphic* graphic = object.GetGraphic(); graphic != nullptr && !GivesLight(*graphic)) parts.push_back(graphic);
    for (const Object* child : object.Children()) CollectParts(*child, parts);
}

Color Between(const Color& from, const Color& to, float way) {
    const auto mix = [way](float a, float b) { return a + (b - a) * way; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace

std::vector<Graphic*> MapPicture::Parts() const {
    std::vector<Graphic*> parts;
    for (const Ref<Image>& layer : {stage_->parallaxLayer, stage_->bottomLayer, stage_->topLayer, stage_->rtLayer})
        parts.push_back(layer.Get());
    const ManagerVFX& moving = *stage_->GetVFXManager();
    for (const Ref<Object>& layer : {moving.RT_PRE_BOTTOM, moving.RT_BOTTOM, moving.RT_PRE_TOP, moving.RT_TOP,
                                     stage_->liquidLayer, stage_->grassLayer, stage_->weatherLayer})
        CollectParts(*layer, parts);
    return parts;
}

// By their shade, since some have colours of their own.
void MapPicture::Tint(const Color& color, float duration) {
    dawn_.Kill();
    if (duration <= 0) {
        tint_ = color;
        return Refresh();
    }
    const auto turn = [this, from = tint_, color](float way) {
        tint_ = Between(from, color, way);
        Refresh();
    };
    dawn_ = Tween::Value(
                *stage_, [] { return 0.0f; }, turn, 1, duration)
                .SetEase(Ease::Linear)
                .SetId(MapStage::OfThisMap);
}

void MapPicture::Cover(std::shared_ptr<Look> look) {
    std::erase_if(covers_, [&look](const auto& cover) { return cover->kind == look->kind; });
    covers_.push_back(std::move(look));
    Refresh();
}

void MapPicture::Uncover(Look::Kind kind) {
    if (std::erase_if(covers_, [kind](const auto& cover) { return cover->kind == kind; }) > 0) Refresh();
}

void MapPicture::Update() {
    if (tint_ != Color() || !covers_.empty()) Refresh();
}

void MapPicture::Refresh() {
    for (Graphic* part : Parts()) {
        part->SetShade(tint_);
        part->SetLook(covers_.empty() ? nullptr : covers_.back());
    }
}

void MapPicture::Reset() {
    dawn_.Kill();
    tint_ = {};
    covers_.clear();
    Refresh();
}
