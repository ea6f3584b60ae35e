/*
 * Brings one side's creature onto the field, moves it, and takes it off again, with its shadow and
 * status box. SummonLumoran sets place and scale first, and Appear loads the body afterwards;
 * later movements start from that place and return to that scale. They go through BeginMotion,
 * which finishes the one before, while the blink runs beside them on the alpha of the body's
 * group. Fainting sets hasFainted_, which stops a second faint and any cheering until the next
 * summoning clears it.
 */
#include "game/battle/scene/Fighter.h"

#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/FloatingLabels.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/StatusBox.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/HxUtils.h"

namespace {

using Species = DatabaseMonsters::Entry;

constexpr float BodyScale = 30;  // for each unit of a species' own scale
constexpr double EntranceSeconds = 0.7;
constexpr float SummonHeight = 195;  // from the middle of its light down to the feet
constexpr double LeavingSeconds = 0.5;
constexpr float ShadowWidth = 0.95f;  // of the body's
constexpr float ShadowFlatness = 0.24f;
constexpr float LabelDrop = 70;

}  // namespace

void Fighter::Declare(Fields<Fighter>& fields) {
    fields("side", &Fighter::side);
    fields("body", &Fighter::body);
    fields("shadow", &Fighter::shadow);
    fields("gfxSpawnLocation", &Fighter::gfxSpawnLocation).Optional();
    fields("statusBox", &Fighter::statusBox);
}

// ---- Coming to the field

void Fighter::SummonLumoran(const UnitSnapshot& unit, Entrance entrance) {
    Cache::ClearGFX(true);
    // A summoning still waiting for its 0.7 seconds would otherwise bring the earlier creature in
    // after this one.
    entrance_.Kill();
    BeginMotion();
    ResetBlinkEffect();
    // The exchange stands first so that the mark of fainting is cleared whatever the other
    // conditions say. A fainted creature has already left and isn't recalled.
    const bool isRecalled =
        !std::exchange(hasFainted_, false) && body->Owner().IsActive() && entrance != Entrance::AtOnce;
    // Must come before the unloading, as the leaving copy takes its skeleton from the body.
    if (isRecalled) ShowRecall();
    UnloadMonsterSkeletonTexture();
    body->Owner().SetActive(false);
    // Set before the light is played, which asks for this position. For an unknown species the
    // former place stays.
    if (const Species* looks = BattleAssets::LooksOf(unit.species, side)) Place(looks->bodyInfo, looks->shadowInfo);
    if (entrance == Entrance::AtOnce) return Appear(unit, entrance);
    Manager().battlefield->Play({.name = "fx_summon", .on = side, .offset = {0, SummonHeight}});
    // The unit is copied into the callback, since the caller's may be gone when the entrance is
    // over.
    entrance_ = Tween::After(*this, EntranceSeconds, [this, unit, entrance] { Appear(unit, entrance); });
}

// Whoever makes room ducks, and is drawn up into the light.
void Fighter::ShowRecall() {
    // A copy leaves, so that the body itself is free for the newcomer. It is gone after 0.07 +
    // 0.13 = 0.2 seconds, well before the 0.7 of the entrance.
    Object& leaving = body->Owner().Clone(&Owner());
    SkeletonGraphic& graphic = *leaving.Get<SkeletonGraphic>();
    graphic.SetEnabled(true);
    graphic.SetData(body->GetData());
    graphic.Play("idle", true);
    const Vec2 scale = leaving.Rect().Scale();
    statusBox->Show(false);
    Sequence(leaving)
        .Append(Tween::Scale(leaving, Vec2{scale.x * 1.15f, scale.y * 0.8f}, 0.07))
        .Append(Tween::Scale(leaving, Vec2{scale.x * 0.1f, scale.y * 1.3f}, 0.13).SetEase(Ease::InQuad))
        .Join(Tween::MoveBy(leaving, {0, 160}, 0.13).SetEase(Ease::InQuad))
        .Call([&leaving] { leaving.Destroy(); });
}

// The body is fetched only now, which leaves the workers the time of the entrance.
void Fighter::Appear(const UnitSnapshot& unit, Entrance entrance) {
    const Species* looks = BattleAssets::LooksOf(unit.species, side);
    if (looks != nullptr) LoadBody(*looks, unit.cosmic);
    // A faint or an escape has faded the body to nothing, so its colour must start anew.
    body->SetColor({});
    SetMonsterAnimation(Animation::Idle);
    ShowSleep(unit.IsAsleep());
    if (entrance != Entrance::AtOnce) {
        // Grows from 0.6 of its size, going slightly beyond the goal before it settles. The small
        // scale is set after BeginMotion, because finishing an older motion may still change the
        // scale.
        BeginMotion().Append(Tween::Scale(body->Owner(), spawnScale_, 0.25).SetEase(Ease::OutBack));
        body->Rect().SetScale(spawnScale_ * 0.6f);
    }
    statusBox->Enter(unit);
    // Coming at once doesn't silence the cry; only WithoutCry or an unknown species does.
    if (looks != nullptr && entrance != Entrance::WithoutCry) SFX::PlayGrunt(*looks);
}

void Fighter::LoadBody(const Species& species, bool isCosmic) {
    using Model = AssetDepot::MonsterSkeletonModelType;
    const bool isFromBehind = IsPlayers() && Configuration::USE_SCALED_BACK_MONSTER_SKELETONS;
    const Model model = isFromBehind ? Model::Scaled_Back : Model::Original_Front;
    body->SetData(AssetDepot::RetrieveMonsterSkeleton(species.name, model, isCosmic, IsPlayers()));
    // When no back view is used, the player's creature shows its front, mirrored so that it faces
    // the enemy.
    body->SetFlip(IsPlayers() && !isFromBehind, false);
    // A skeleton 400 wide gets a shadow of 380 by 91.2; without a skeleton the shadow has no size.
    const float width = body->GetData() ? body->GetData()->Size().x * ShadowWidth : 0;
    shadow->Rect().SetSize({width, width * ShadowFlatness});
}

void Fighter::Place(const Species::BodyInfo& bodyInfo, const Species::ShadowInfo& shadowInfo) {
    spawnPosition_ = {static_cast<float>(IsPlayers() ? bodyInfo.backX : bodyInfo.frontX),
                      static_cast<float>(IsPlayers() ? bodyInfo.backY : bodyInfo.frontY)};
    // A species' scale of 1.2 becomes 36. SetupShadow reads the result, so it comes last.
    spawnScale_ = (IsPlayers() ? bodyInfo.backScale : bodyInfo.frontScale) * BodyScale;
    body->Rect().SetPosition(spawnPosition_);
    body->Rect().SetScale(spawnScale_);
    SetupShadow(shadowInfo);
}

void Fighter::SetupShadow(const Species::ShadowInfo& info) {
    shadowOffset_ = {static_cast<float>(IsPlayers() ? info.backX : info.frontX),
                     static_cast<float>(IsPlayers() ? info.backY : info.frontY)};
    const Vec2 scale = IsPlayers() ? Vec2{info.backScaleX, info.backScaleY} : Vec2{info.frontScaleX, info.frontScaleY};
    // Dividing by BodyScale gives back the species' own scale, 36 / 30 = 1.2, which the shadow's
    // figures are multiplied by.
    shadowScale_ = scale * (spawnScale_ / BodyScale);
    shadow->Rect().SetPosition(spawnPosition_ + shadowOffset_);
    shadow->Rect().SetScale(shadowScale_);
}

// It stays on the ground below the body, and is smaller the higher that leaps.
void Fighter::UpdateShadow() {
    constexpr float HalfAt = 500;  // units above the ground
    shadow->Owner().SetActive(body->Owner().IsActive());
    if (!body->Owner().IsActive()) return;
    const Vec2 way = body->Rect().Position() + body->Stray() - spawnPosition_;
    // On the ground this is 1, at 125 units 0.8 and at 500 units a half. Sinking below the ground
    // counts as 0, so the shadow doesn't grow when a fainting body drops.
    const float near = HalfAt / (HalfAt + std::max(way.y, 0.0f));
    shadow->Rect().SetX(spawnPosition_.x + way.x + shadowOffset_.x);
    // The body's current scale counts too, so the shadow grows and shrinks with it when the body
    // enters or vanishes.
    shadow->Rect().SetScale(shadowScale_ * (near * body->Rect().Scale().x / spawnScale_));
    shadow->SetColor(body->GetColor());
}

void Fighter::Refresh(const UnitSnapshot& unit) {
    statusBox->RefreshStatusBox(unit);
    ShowSleep(unit.IsAsleep());
}

// Its eyes stay shut whatever else it does.
void Fighter::ShowSleep(bool isAsleep) {
    constexpr int Face = 1;  // the track above that of the body
    // Something on the face's track means it sleeps already. Leaving early keeps each Refresh from
    // starting the animation again.
    if (isAsleep == !body->Playing(Face).empty()) return;
    isAsleep ? body->Play("asleep", false, Face) : body->Stop(Face);
}

void Fighter::UnloadMonsterSkeletonTexture() {
    HxUtils::ClearSkeletonMemory(body.Get(), {.clearComponent = true, .clearMainTexture = true, .clearMeshes = true});
}

// Only ever switches on, whatever its name says: a second call doesn't hide the body again.
void Fighter::ToggleMonsterSkeleton() {
    body->SetEnabled(true);
    body->SetColor({});
    body->SetToSetupPose();
}

Vec2 Fighter::GetGFXSpawnLocation() const {
    if (gfxSpawnLocation) return Rect().Position() + gfxSpawnLocation->Rect().Position();
    // Without a marker, the feet are reckoned from where the body is now, so the point moves along
    // with a leap.
    return Rect().Position() + body->Rect().Position() - Vec2{0, IsPlayers() ? 150.0f : 220.0f};
}

Vec2 Fighter::GetGFXSpawnLocationForLabels() const {
    return GetGFXSpawnLocation() - Vec2{0, LabelDrop};
}

float Fighter::GetGFXScale() const {
    constexpr float Grown = 280, Smallest = 0.6f;
    const auto& data = body->GetData();
    if (data == nullptr) return 1;
    // A creature drawn 210 high gives 0.75. Below 168 it stays at 0.6, and from 280 upwards at 1.
    return std::clamp(data->Size().y * SkeletonGraphic::UnitScale * spawnScale_ / Grown, Smallest, 1.0f);
}

// ---- Striking and being struck

Sequence& Fighter::BeginMotion() {
    // Finished rather than just stopped, so that scale and colour reach their final values; the
    // position is then reset by hand. The returned reference is good only until the next call.
    if (motion_) motion_->Kill(TweenEnd::Finish);
    body->Rect().SetPosition(spawnPosition_);
    return motion_.emplace(*this);
}

void Fighter::SetMonsterAnimation(Animation animation) {
    body->Owner().SetActive(true);
    if (animation == Animation::Idle) return body->Play("idle", true);
    body->Play("attack", false);
    body->Queue("idle", true);
}

void Fighter::ShowDamage(int32_t amount) {
    Manager().labels->ShowDamage(side, amount);
    statusBox->Shake();
    DoHurtAnimation(Impact::Shown);
    SFX::Play("damage-new");
}

void Fighter::DoHurtAnimation(Impact impact) {
    constexpr Vec2 ImpactPlace{0, 150};
    ApplyBlinkEffect();
    body->Play("hurt", false);
    body->Queue("idle", true);
    if (impact == Impact::Hidden) return;
    // Effects are placed by the spawn position, so a body that has moved aside needs the
    // difference added: at 150 instead of 100, the impact moves by 50.
    const Vec2 aside{body->Rect().Position().x - spawnPosition_.x, 0};
    Manager().battlefield->Play(
        {.name = "fx_generic_impact", .on = side, .scale = {2, 2}, .offset = aside + ImpactPlace});
}

// Vanishing six times would flash. Once it does, below the light of the blow, and comes back in six steps, none of
// which takes it away again: on something large and pale even a small one would count.
void Fighter::ApplyBlinkEffect() {
    constexpr double Beat = 0.08;
    constexpr float Parts[] = {0, 0.3f, 0.46f, 0.62f, 0.76f, 0.88f, 1};
    // Two blinks at once would set the alpha in turns and flicker.
    ResetBlinkEffect();
    Sequence blink(*this);
    // Seven parts of 0.08 seconds make 0.56, and only the first hides the body entirely.
    for (const float part : Parts) blink.Call([this, part] { ShowPart(part); }).Wait(Beat);
    blink_ = blink;
}

void Fighter::ShowPart(float part) {
    // The group's alpha is separate from the body's colour, so a blink doesn't disturb a fade such
    // as that of FadeTo.
    if (Group* whole = body->Owner().Get<Group>()) whole->SetAlpha(part);
}

void Fighter::ResetBlinkEffect() {
    blink_.Kill();
    ShowPart(1);
    body->SetEnabled(true);
}

void Fighter::JumpEvade(double seconds) {
    // With higher hops the outlines of giants would flicker, white ones in caves and dark ones in snow.
    constexpr float Distance = 200, Height = 60;
    constexpr double Hop = 0.3;
    Manager().labels->ShowEvasion(side);
    // Out and back take 0.3 seconds each and the wait fills the rest: 0.9 for 1.5 seconds. The
    // wait is at least 0.3, so even a shorter request takes 0.9 in all.
    BeginMotion()
        .Append(Tween::JumpBy(body->Owner(), {Outward() * Distance, 0}, Height, 1, Hop).SetSnapping())
        .Wait(std::max(seconds - 2 * Hop, Hop))
        .Append(Tween::Jump(body->Owner(), spawnPosition_, Height, 1, Hop).SetSnapping());
    SFX::Play("miss-attack");
}

// ---- Leaving

double Fighter::PerformFaintAnimation() {
    // Returns how long the leaving takes. A repeated call gives 0 and plays nothing, so a caller
    // has nothing to wait for.
    if (std::exchange(hasFainted_, true)) return 0;
    ResetBlinkEffect();
    body->Play("faint", false);
    BeginMotion()
        .Append(Tween::Fade(*body, 0, LeavingSeconds).SetEase(Ease::InCubic))
        .Join(Tween::MoveBy(body->Owner(), {0, -50}, LeavingSeconds).SetSnapping());
    Manager().battlefield->FadeEffects(side, LeavingSeconds);
    statusBox->Leave(LeavingSeconds);
    SFX::Play("faint");
    return LeavingSeconds;
}

void Fighter::Cheer() {
    // Higher and faster hops would make the outlines of pale giants flicker.
    constexpr float Height = 60;
    constexpr double Seconds = 1.1, Crouch = 0.1;
    if (hasFainted_ || !body->Owner().IsActive()) return;
    Object& winner = body->Owner();
    // Crouches to 0.88 of its height, then stretches while the two hops begin.
    BeginMotion()
        .Append(Tween::ScaleY(winner, spawnScale_ * 0.88f, Crouch).SetEase(Ease::OutQuad))
        .Append(Tween::ScaleY(winner, spawnScale_, Crouch).SetEase(Ease::OutBack))
        .Join(Tween::JumpBy(winner, {}, Height, 2, Seconds));
}

void Fighter::PerformEscapeAnimation() {
    BeginMotion()
        .Append(Tween::Fade(*body, 0, LeavingSeconds))
        .Join(Tween::MoveBy(body->Owner(), Vec2{200, 100} * Outward(), LeavingSeconds).SetSnapping());
    statusBox->Leave(LeavingSeconds);
    SFX::Play("escape_success");
}

void Fighter::FadeTo(float alpha, double seconds) {
    // Runs outside motion_, so BeginMotion doesn't end it and it can overlap a movement.
    Tween::Fade(*body, alpha, seconds);
}

void Fighter::Vanish(double seconds) {
    // The body stays active at scale 0, so Return needs only to bring back scale and colour, from
    // spawnScale_ and not from a remembered value.
    BeginMotion().Append(Tween::Scale(body->Owner(), 0, seconds)).Join(Tween::Fade(*body, 0, seconds));
}

void Fighter::Return(double seconds) {
    BeginMotion()
        .Append(Tween::Scale(body->Owner(), spawnScale_, seconds).SetEase(Ease::OutBack))
        .Join(Tween::Fade(*body, 1, seconds));
}

// ---- Single skills

// The twins come forth slowly, and stay behind the body: dancing before a pale one they would flicker.
void Fighter::MirageEffect() {
    constexpr float Steps[] = {150, -250, 250, -150};
    constexpr double Beat = 0.5, Glide = 0.4, Lifetime = 2.2;
    for (const float direction : {1.0f, -1.0f}) {
        Object& twin = body->Owner().Clone(&Owner());
        twin.MoveTo(body->Owner().Index());
        SkeletonGraphic& graphic = *twin.Get<SkeletonGraphic>();
        graphic.SetEnabled(true);
        graphic.SetData(body->GetData());
        graphic.Play("idle", true);
        graphic.SetColor({1, 1, 1, 0});
        Sequence dance(twin);
        dance.Insert(0, Tween::Fade(graphic, 0.4f, 2 * Beat).SetEase(Ease::Linear));
        // Starts one beat early because each step adds a beat first: the moves begin at 0, 0.5, 1
        // and 1.5 seconds. A twin stands at 150, -100, 150 and finally 0, back at the body, where
        // it fades until 1.9. The other does the same mirrored.
        double at = -Beat;
        for (const float step : Steps)
            dance.Insert(at += Beat, Tween::MoveBy(twin, {direction * step, 0}, Glide).SetSnapping());
        dance.Insert(at, Tween::Fade(graphic, 0, Glide));
        Tween::DestroyAfter(twin, Lifetime);
    }
}

void Fighter::InvisibleEffect() {
    Sequence& motion = BeginMotion();
    // Set after BeginMotion, since finishing an older fade could overwrite it. The body is whole
    // again after 1.05 seconds.
    body->SetColor({1, 1, 1, 0.3f});
    motion.Insert(0.7, Tween::Fade(*body, 1, 0.35));
}

// A few wide sways: with many hops, every edge of a pale body would flicker.
void Fighter::MindShakeEffect() {
    BeginMotion().Append(Tween::Shake(body->Owner(), 0.6, {.strength = 30, .vibrato = 7}).SetSnapping());
}

void Fighter::SuperSlamEffect() {
    // Rises for 0.5 seconds, hangs for 0.4 and drops in 0.08, so the battlefield shakes at 0.98,
    // just as it lands. The drop aims at the spawn position itself, so no error is left over from
    // the rise.
    BeginMotion()
        .Append(Tween::MoveBy(body->Owner(), {0, 170}, 0.5).SetSnapping())
        .Wait(0.4)
        .Append(Tween::Move(body->Owner(), spawnPosition_, 0.08).SetSnapping())
        .Call([this] { Manager().battlefield->ShakeBattlefield(); });
}
