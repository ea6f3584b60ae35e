#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Canvas.h"
#include "game/overworld/scenes/StoryScene.h"

// On top of the lighthouse, in a storm, under a falling star: where the story is decided.
class ControllerZurovFinalBattle : public Registered<ControllerZurovFinalBattle, StoryScene> {
  public:
    static void Declare(Fields<ControllerZurovFinalBattle>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    void FadeIn(float duration) { Uncover(White, duration); }
    void FadeOut(float duration) { Cover(White, duration); }
    // The view begins inside the star and draws back from it.
    void FadeInStar(float duration);
    // The world shrinks to a point among rings of light.
    void ZoomOut(float duration);
    void Flash();
    void Shake(float duration, float strength, float vibrato);
    void ShowFighters() { fighters->SetActive(true); }
    void ShowDurez(bool isShown);      // or Vezizev in his place
    enum class Layer { Bottom, Top };  // behind the fighters, or before them
    void PlayGFX(const std::string& name, Vec2 place, Vec2 scale, Layer layer, float delay);
    void SetSortingOrder(int order) { mainCanvas->SetOrder(order); }
    void Kill() override;

    Ref<Canvas> mainCanvas;
    std::vector<SpritePtr> frontFireFrames, backFireFrames;
    Ref<Image> frontFireDisplay1, frontFireDisplay2, backFireDisplay, star;
    Ref<Object> gfxBottom, gfxTop, fighters, circles, durez, vezizev;
    Ref<Object> everythingRT, mountainsRT, landRT, clouds1RT, clouds2RT, shakeRT;
    std::vector<Ref<Image>> thunders;
    float mountainsTargetX = 0, landTargetX = 0, clouds1TargetX = 0, clouds2TargetX = 0;

  private:
    // Behind a flash that has just begun, or at once.
    void ChangeInWhite(std::function<void()> change);

    Tween whitening_;
};
