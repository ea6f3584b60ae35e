#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"
#include "game/save/Party.h"

// Six little lanterns that tell how many of a party still stand: the living ones first, whatever their places.
class UIPartyMeter : public Registered<UIPartyMeter> {
  public:
    static void Declare(Fields<UIPartyMeter>& fields);

    void Refresh(const Party& party);
    void Refresh(int32_t size, int32_t living);
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

    std::vector<Ref<Image>> icons;
    SpritePtr LivingSprite, DeadSprite, EmptySprite;

  private:
    void SetShown(bool isShown);
};
