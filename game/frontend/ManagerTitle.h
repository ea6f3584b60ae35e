#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "game/ui/parts/FaderLayer.h"

// The title: the view glides into an evening landscape, the logo lands in a flash of light, and any button leads on to
// the saved games.
class ManagerTitle : public Registered<ManagerTitle> {
  public:
    static void Declare(Fields<ManagerTitle>& fields);

    Ref<Object> A, B, C, D, E, F;                 // layers of the landscape, from far to near
    Ref<SkeletonGraphic> L1, L2, L3, L4, L5, L6;  // what moves in them
    Ref<AudioSource> myaudioSource;               // begins with the first piece by itself
    std::shared_ptr<Sound> loopClip;              // follows it
    std::shared_ptr<Sound> shine;
    Ref<Image> logo, logo_white;
    Ref<FaderLayer> flash;  // and the dark before and after
    Ref<Label> legal, tap, sub;
    Ref<Image> mat;  // wears the look that the logo has in the end; never shown itself

    void Created() override;
    void Started() override;
    void Update() override;

  private:
    void FitBackground();
    void FillWindow();
    Routine Unveil();
    void Open();
    Routine PlayIntro();
    void LandLogo();
    void Move(const Ref<SkeletonGraphic>& layer) const;
    void BlinkTap();
    void Leave();

    bool allowedPressAnything_ = false;
    bool leavingScene_ = false;
    float zoom_ = 1;  // of the landscape
};
