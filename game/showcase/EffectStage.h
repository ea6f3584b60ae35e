#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Object.h"
#include "game/showcase/PictureSheet.h"

class Label;

// A battlefield to look at effects. `lumoran --show fx_bite` plays one on either side in turn, again and again. With
// --fast, or where there is no display, it writes pictures and ends: "fx_bite.png", one every tenth of a second.
// `--show effects` writes all of them that way, each at three moments.
class EffectStage : public Component {
  public:
    // Builds the scene of that name; false when it is none of these.
    static bool Build(std::string_view name);

    void Started() override;

  private:
    void BuildField();
    void PlaceBody(std::string_view species, bool isPlayer);
    void Play(const std::string& effect, bool isPlayer);
    bool ShowsSomething() const;
    Routine PlayInTurn();
    Routine TakeStrip();
    Routine TakeAll();

    std::string name_;
    Ref<Object> layer_;  // in which effects play
    Ref<Label> caption_;
};
