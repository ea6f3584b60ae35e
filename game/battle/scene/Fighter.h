#pragma once

#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/rules/UnitSnapshot.h"
#include "game/battle/scene/BattlePart.h"

class StatusBox;

// The creature of one side as it stands on its mound: its body and shadow, and all that the body does.
class Fighter : public Registered<Fighter, BattlePart> {
  public:
    static void Declare(Fields<Fighter>& fields);

    enum class Entrance { Animated, WithoutCry, AtOnce };
    void SummonLumoran(const UnitSnapshot& unit, Entrance entrance);
    void Place(const DatabaseMonsters::Entry::BodyInfo& bodyInfo,
               const DatabaseMonsters::Entry::ShadowInfo& shadowInfo);
    void UnloadMonsterSkeletonTexture();
    // In its box, and in its face.
    void Refresh(const UnitSnapshot& unit);
    // Draws it anew, opaque.
    void ToggleMonsterSkeleton();
    void UpdateShadow();

    // Both count from the middle of the battlefield: where it stands at rest, and where its effects have their foot.
    Vec2 GetSpawnPosition() const { return Rect().Position() + spawnPosition_; }
    Vec2 GetGFXSpawnLocation() const;
    Vec2 GetGFXSpawnLocationForLabels() const;
    // How large effects are on this body. They are drawn for grown ones, and would hang above the smallest.
    float GetGFXScale() const;

    enum class Animation { Idle, Attack };
    void SetMonsterAnimation(Animation animation);
    // The number, the impact, the sound and a shake of its status box.
    void ShowDamage(int32_t amount);
    enum class Impact { Shown, Hidden };
    void DoHurtAnimation(Impact impact);
    // It vanishes with the blow and comes back in six steps. What a state has made of its colours stays as it is.
    void ApplyBlinkEffect();
    void ResetBlinkEffect();
    // Back in its place after so many seconds, when nothing flashes there any more.
    void JumpEvade(double seconds);
    static constexpr double AfterFainting = 0.7;  // after it has fainted, before something else is said
    // Answers how many seconds it takes: none for one that is seen to have fainted.
    double PerformFaintAnimation();
    // Two hops for a victory.
    void Cheer();
    void PerformEscapeAnimation();

    // It steps aside for the hand, goes into a trap, and comes back from both.
    void FadeTo(float alpha, double seconds);
    void Vanish(double seconds);
    void Return(double seconds);

    // Of single skills.
    void MirageEffect();
    void InvisibleEffect();
    void MindShakeEffect();
    void SuperSlamEffect();

    // The way off the field.
    float Outward() const { return IsPlayers() ? -1 : 1; }

    BattleSide side = BattleSide::Player;
    Ref<SkeletonGraphic> body;
    Ref<Image> shadow;
    Ref<Object> gfxSpawnLocation;  // may be missing
    Ref<StatusBox> statusBox;

  private:
    bool IsPlayers() const { return side == BattleSide::Player; }
    void LoadBody(const DatabaseMonsters::Entry& species, bool isCosmic);
    void SetupShadow(const DatabaseMonsters::Entry::ShadowInfo& info);
    void ShowRecall();
    void ShowSleep(bool isAsleep);
    void Appear(const UnitSnapshot& unit, Entrance entrance);
    void ShowPart(float part);
    // Ends what moves the body, and begins something new from its place of rest.
    Sequence& BeginMotion();

    Vec2 spawnPosition_;
    float spawnScale_ = 1;
    Vec2 shadowOffset_, shadowScale_;
    bool hasFainted_ = false;
    std::optional<Sequence> motion_;
    Tween entrance_, blink_;
};
