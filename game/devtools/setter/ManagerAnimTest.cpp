/*
 * Stages two creatures of one species against a backdrop and plays skills between them. Initialize
 * summons both and shows the skill box after a delay. Use checks the number in the field, hides
 * the box and starts ExecuteSkill, which runs the attack, the effects and the hit on timers and
 * then shows the box again. The box is thus the lock that keeps its buttons from starting a second
 * skill during the first.
 */
#include "game/devtools/setter/ManagerAnimTest.h"

#include "engine/core/Numbers.h"
#include "engine/tween/Tween.h"
#include "game/data/DatabaseSkills.h"
#include "game/effects/QuickFX.h"
#include "game/foundation/assets/AssetDepotArt.h"

namespace {

constexpr std::string_view Species = "snoozel";
constexpr std::string_view Backdrop = "pinewoods";
// The body appears 0.7 s after its summoning begins, while the summoning effect stays for 3 s.
constexpr double EntranceSeconds = 0.7, SummonLifetime = 3;
// WindUp lies between the start of the attack and the effects. Afterglow is how long the effects
// outlive the skill's own duration.
constexpr double WindUp = 0.35, Afterglow = 1.5, HitSeconds = 0.4;

}  // namespace

void ManagerAnimTest::Declare(Fields<ManagerAnimTest>& fields) {
    fields("playerBody", &ManagerAnimTest::playerBody);
    fields("enemyBody", &ManagerAnimTest::enemyBody);
    fields("skillsBox", &ManagerAnimTest::skillsBox);
    fields("backgroundFloor", &ManagerAnimTest::backgroundFloor);
    fields("field", &ManagerAnimTest::field);
    fields("_summonDuration", &ManagerAnimTest::_summonDuration);
    fields.Action("UsedByPlayer", &ManagerAnimTest::UsedByPlayer);
    fields.Action("UsedByEnemy", &ManagerAnimTest::UsedByEnemy);
}

void ManagerAnimTest::Started() {
    Initialize();
}

void ManagerAnimTest::Initialize() {
    LoadBackground(Backdrop);
    SummonLumoran(BattleSide::Player);
    SummonLumoran(BattleSide::Enemy);
    // With the default of 1 s, the box comes after the bodies, which take 0.7 s.
    Tween::After(*this, _summonDuration, [this] { skillsBox->SetActive(true); });
}

void ManagerAnimTest::LoadBackground(std::string_view id) {
    backgroundFloor->LoadSpineBackground(id, BattleBackground::Previous::Cleared);
}

void ManagerAnimTest::SummonLumoran(BattleSide side) {
    using Model = AssetDepot::MonsterSkeletonModelType;
    const bool isPlayers = side == BattleSide::Player;
    SkeletonGraphic& body = BodyOf(side);
    body.SetData(AssetDepot::RetrieveMonsterSkeleton(Species, isPlayers ? Model::Scaled_Back : Model::Scaled_Front,
                                                     false, isPlayers));
    body.SetColor({});
    // Hidden until the idle animation starts below; SetMonsterAnimation makes the body active
    // again.
    body.Owner().SetActive(false);
    PlayEffect("fx_summon", side, 1, SummonLifetime);
    Tween::After(*this, EntranceSeconds, [this, side] { SetMonsterAnimation(side, "idle"); });
}

void ManagerAnimTest::SetMonsterAnimation(BattleSide side, std::string_view name) {
    SkeletonGraphic& body = BodyOf(side);
    body.Owner().SetActive(true);
    if (name == "idle") return body.Play(name, true);
    // A hit has no animation of its own here: the body shakes, goes on with what it was playing,
    // and the next line returns.
    if (name == "hit") Tween::Shake(body.Owner(), HitSeconds, {.strength = 30});
    if (name != "attack") return;
    body.Play(name, false);
    // Without this, nothing would follow the attack, which is not looped.
    body.Queue("idle", true);
}

void ManagerAnimTest::PlayEffect(const std::string& name, BattleSide on, float scaleX, double lifetime) {
    // A skill may have no effect for one of the sides; its name is then empty.
    if (name.empty()) return;
    const Vec2 foot = BodyOf(on).Rect().Position();
    const Ref<QuickFX> effect = QuickFX::Play(name, backgroundFloor->Owner(), foot.x, foot.y, scaleX, 1);
    if (!effect) return;
    effect->onPlayer = on == BattleSide::Player;
    Tween::DestroyAfter(effect->Owner(), lifetime);
}

void ManagerAnimTest::ExecuteSkill(BattleSide side, int32_t skillID) {
    const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(skillID);
    if (skill == nullptr) return;
    const BattleSide target = Other(side);
    Sequence line(*this);
    // For a skill of 1 s: the attack starts at 0, the effects at 0.35 s, the box returns at 1.35
    // s, and the effects go at 0.35 + 1 + 1.5 = 2.85 s. The effects of a skill can therefore still
    // be seen when the next one starts. The entry is held by pointer and must live through all of
    // this.
    line.Call([this, side] { SetMonsterAnimation(side, "attack"); }).Wait(WindUp).Call([this, side, target, skill] {
        // The user's effect is turned round when the enemy acts. The target's is turned only if
        // the skill asks for it.
        const float facing = side == BattleSide::Player ? 1 : -1;
        const double lifetime = skill->executionDuration + Afterglow;
        PlayEffect(skill->userFX, side, facing, lifetime);
        PlayEffect(skill->targetFX, target, skill->mirror ? facing : 1, lifetime);
        if (!skill->targetHurtAnimation) return;
        // Counted from the start of the effects, not of the attack: a delay of 0.5 s shakes the
        // target at 0.85 s.
        Tween::After(*this, skill->target_hurt_animation_delay, [this, target] { SetMonsterAnimation(target, "hit"); });
    });
    line.Wait(skill->executionDuration).Call([this] { skillsBox->SetActive(true); });
}

void ManagerAnimTest::Use(BattleSide side) {
    const int32_t id = Numbers::IntOr(field->Text());
    // Checked before the box is hidden, because ExecuteSkill returns early for an unknown skill
    // and would never bring the box back.
    if (id <= 0 || DatabaseSkills::GetEntry(id) == nullptr) return;
    skillsBox->SetActive(false);
    ExecuteSkill(side, id);
}
