#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/StorageSystem.h"

// One box on the storage's shelf, with its name and the first of those who live in it; or the place for a new one.
class SlotBox_Storage : public Registered<SlotBox_Storage> {
  public:
    static void Declare(Fields<SlotBox_Storage>& fields);

    void Refresh(const StorageSystem::Box* box, bool selected);

    Ref<Image> displayBox, displayHeader;
    Ref<Label> labelHeader, labelCount;
    std::vector<Ref<Image>> displayResidents;
    SpritePtr spriteBoxNew, spriteBoxRegular, spriteBoxHighlighted;
    SpritePtr spriteHeaderSelected, spriteHeaderUnselected;

  private:
    void ShowResidents(const StorageSystem::Box* box);
};
