#pragma once

#include <string>

#include "engine/scene/Image.h"
#include "game/ui/widgets/UIWidget.h"

// A picture of the travellers as they are now: the hero, and the creature that leads his party. It keeps itself up to
// date while it is shown.
class WidgetPostcard : public Registered<WidgetPostcard, UIWidget> {
  public:
    static void Declare(Fields<WidgetPostcard>& fields);

    Ref<Image> hero, leader;

    void Update() override;

  private:
    std::string shownHero_, shownLeader_;
};
