/*
 * Builds a bubble over an entity, pops it up and keeps it at its bearer's side. A routine moves it
 * at the end of each frame, while Update counts the seconds and asks MapEntities to remove it when
 * they are over. Leave shrinks the bubble and has it destroyed.
 */
#include "game/overworld/Emote.h"

#include <fmt/format.h>

#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/overworld/MapEntities.h"

namespace {

constexpr float PictureSeconds = 0.4f;
constexpr float PopSeconds = 0.2f, SettleSeconds = 0.15f, LeaveSeconds = 0.25f;
constexpr float PopScale = 1.45f;
constexpr double SecondsUntilGone = 0.35;
constexpr Vec2 BesideHerosFace{52, -12};

}  // namespace

Emote* Emote::Create(MapEntities& entities, Entity& entity, const FrameList& frames, Vec2 offset, float duration,
                     Object* layer) {
    Object& object = Object::Create("EMOTE", layer);
    object.Rect().SetPivot({0.5f, 0});
    object.Rect().SetAnchors({0, 0}, {0, 0});
    object.Rect().SetScale(0.0f);
    object.Add<Image>();
    AnimatedImage::Options options;
    options.speed = PictureSeconds;
    options.alwaysSetNativeSize = true;
    object.Add<AnimatedImage>().Execute(frames, options);
    Sequence(object)
        .SetId(std::string_view(fmt::format("emote-{}", entity.id)))
        .Append(Tween::Scale(object, PopScale, PopSeconds))
        .Append(Tween::Scale(object, 1, SettleSeconds));

    Emote& emote = object.Add<Emote>();
    emote.entities_ = &entities;
    emote.entity_ = &entity;
    emote.offset_ = offset + Vec2{0, MapEntities::OverTheHead};
    // This is decided once, when the bubble is made; it does not switch sides if the hero moves
    // later.
    if (entities.IsHeroBehind(entity)) emote.offset_ += BesideHerosFace;
    emote.duration_ = duration;
    emote.Start([&emote] { return emote.Follow(); });
    return &emote;
}

void Emote::Leave() {
    Tween::Kill(TweenId(Owner()));
    Tween::Scale(Owner(), 0.0f, LeaveSeconds);
    // The object outlasts the shrinking, which takes 0.25 of these 0.35 seconds.
    Tween::DestroyAfter(Owner(), SecondsUntilGone);
    // With 0 left, Update returns at its first line and does not ask for a removal while the
    // bubble shrinks.
    duration_ = 0;
}

float Emote::WorldHeight() const {
    // The layer's scale is used and not the bubble's own, so the answer is that of the full size
    // even while it still grows from 0. The pivot is on the lower edge, hence the whole height is
    // added.
    const Transform& layer = Owner().Parent()->Rect().ToWorld();
    return Rect().WorldPosition().y + Rect().Size().y * layer.d;
}

// When he has moved, so that it never lags behind him.
Routine Emote::Follow() {
    for (;; co_await EndOfFrame()) Reposition();
}

void Emote::Reposition() {
    if (entity_) Rect().SetPosition(entity_->Rect().Position() + offset_);
}

void Emote::Update() {
    // A bubble made with 0 never starts to count. One that has run down stops here too, so the
    // removal below is asked for once.
    if (duration_ <= 0 || !entity_) return;
    duration_ -= Time::Delta();
    if (duration_ <= 0) entities_->RemoveEmote(*entity_);
}
