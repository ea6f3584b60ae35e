#pragma once

#include <functional>
#include <memory>

#include "engine/audio/AudioSource.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Tween.h"
#include "game/battle/results/InfoStats_PostBattleEvolution.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"

// The scene in which one creature evolves ("ui-post-evolution"), unless the player stops it. It begins and ends on
// black; whoever spawned it destroys it.
class UIPostBattleEvolution : public Registered<UIPostBattleEvolution> {
  public:
    static void Declare(Fields<UIPostBattleEvolution>& fields);
    using Action = std::function<void()>;

    // `completion` runs once, whether it evolved or not.
    void Show(UnitPtr unit, Action completion);
    // Has workers read what the scene of that creature begins with.
    static void Prefetch(const Unit& unit, ReadAhead& into);
    // Its music is loaded once a run.
    static void PreloadClips();

    enum Mode { SettingUp, BuildingUp, Busy, Revealed, Finished };
    int32_t CURRENT_MODE = SettingUp;

    Ref<Object> header;
    Ref<Label> headerLabel;
    Ref<SkeletonGraphic> bodyOLD, bodyNEW;
    Ref<InfoStats_PostBattleEvolution> statsBox;
    Ref<UITransformStateStorage> state_showing, state_hidden;
    Ref<FaderLayer> fader;
    Ref<Image> flash;
    Ref<AudioSource> sourceEnergy, sourceBuildup, sourceFanfare;
    Ref<AnimatedImage> animation_energy, animation_explosion, animation_circle_front, animation_circle_back;

    void Update() override;

  private:
    void FitPhone();
    void StartMusic();
    void StartEnergy();
    void StopEnergy();
    void Struggle();
    void CalmDown();
    void AskToCancel();
    void Reveal();
    void Burst();
    void Present(const std::string& oldName);
    void Exit();

    static inline std::shared_ptr<Sound> cachedEvolutionBGMClipEnergy, cachedEvolutionBGMClipBuildup,
        cachedEvolutionBGMClipFanfare;

    UnitPtr unit_;
    ReadAhead explosion_;
    Action completionCallback;
    ScreenDialogs dialogs_{*this};
    Tween sequenceEvolution, struggle_;
    Vec2 restingScale_{1, 1};
};
