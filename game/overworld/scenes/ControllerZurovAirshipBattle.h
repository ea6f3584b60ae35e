#pragma once

#include <vector>

#include "game/overworld/scenes/HeroFigure.h"
#include "game/overworld/scenes/StoryScene.h"

// On the deck of the airship: the hero faces Zurov, and hides in the armour of Durez behind a burst of light.
class ControllerZurovAirshipBattle : public Registered<ControllerZurovAirshipBattle, StoryScene> {
  public:
    static void Declare(Fields<ControllerZurovAirshipBattle>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    void FadeIn() { Uncover(White, FadeSeconds); }
    void FadeOut() { Cover(White, FadeSeconds); }
    void On() { Owner().SetActive(true); }
    void Off() { Owner().SetActive(false); }
    // One of the bursts grows over the whole screen, or shrinks away from there. An unknown one gives an error line.
    void ExpandPower(int32_t index, float duration);
    void ShrinkPower(int32_t index, float duration);
    void DeactivatePowers();
    void ShowDurez();
    void ShowHero();  // tumbles out of the armour
    void SpawnGFX(std::string_view name, float x, float y, float scale);
    void Kill() override;

    Ref<Object> armour;  // empty, beside the hero
    Ref<Object> airshipShake, background, durez, explosionsGFXContainer;
    Ref<HeroFigure> playerBody;
    std::vector<Ref<Object>> powers;

  private:
    static constexpr double FadeSeconds = 2;
    void ScalePower(int32_t index, float from, float to, float duration);
};
