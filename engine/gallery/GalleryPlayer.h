#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/interface/Button.h"
#include "engine/interface/Slider.h"
#include "engine/text/Label.h"

// The gallery's page of sounds: a tune whose beginning leads into the part that repeats, and short sounds over it.
class GalleryPlayer : public Registered<GalleryPlayer> {
  public:
    static void Declare(Fields<GalleryPlayer>& fields);
    void Created() override;
    void Update() override;

  private:
    void Play();

    Ref<AudioSource> source_;
    Ref<Label> state_;
    Ref<Button> play_, pause_, resume_, stop_, once_;
    Ref<Slider> volume_;
};
