#pragma once

#include <memory>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/text/Label.h"
#include "game/overworld/scenes/StoryScene.h"

// What became of everybody: one picture that fills layer by layer while the narrator's tune plays and his words stand
// below. It holds the script until both have ended.
class UIEpilogue : public Registered<UIEpilogue, StoryScene> {
  public:
    static void Declare(Fields<UIEpilogue>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    void Kill() override;

    void Update() override;

    Ref<Image> backgroundDisplay, templateLayer;
    Ref<Image> hero;  // is there before his guests
    std::vector<SpritePtr> layerSprites;
    Ref<AudioSource> source;
    std::shared_ptr<Sound> maleClip, femaleClip;
    Ref<Label> subtitleLabel;

  private:
    void NextLayer();

    bool isMale_ = true;
    size_t layerIndex_ = 0;
    float layerTimer_ = 3;  // the first layer comes at once
    size_t subtitleIndex_ = 0;
    bool isDusk_ = false;  // the tune is ending, and it goes dark with it
};
