#pragma once

#include <string>

#include "engine/scene/Fields.h"

// Shows the hero as the player has chosen him, on its object's image: for scenes in which he takes part.
class HeroFigure : public Registered<HeroFigure> {
  public:
    static void Declare(Fields<HeroFigure>& fields);

    // To be called when he has changed. One who lacks these pictures leaves the present ones.
    void Refresh();
    void Created() override { Refresh(); }

    std::string direction = "down";
    std::string animation = "idle";
    bool moves = true;  // otherwise the first picture stays

  private:
    std::string shownBody_;
};
