#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/parts/UICursor.h"
#include "game/ui/widgets/UIWidget.h"

class SaveData;

// The card of one save slot: whose story it holds, where it stands, and who comes along. An empty slot and one that
// can't be read have looks of their own, so that nobody takes them for a story to go on with.
class WidgetSlotData : public Registered<WidgetSlotData, UIWidget> {
  public:
    static void Declare(Fields<WidgetSlotData>& fields);

    void SetHighlight(bool selected);
    // The save may be one that could not be read.
    void Populate(int32_t slotNumber, const SaveData& save);
    void RefreshProfileAvatarBodyDisplay(const SaveData& save);
    void Clear();  // an empty slot

    Ref<Object> boxNoData, boxYesData;
    Ref<Label> labelTitle, labelNickname, labelPlaytime, labelCaptured, labelReputation;
    Ref<Image> slotDisplay;
    Ref<Image> body;  // the hero; its object is called like the look that it shows
    SpritePtr spriteRegular, spriteHighlight;
    Ref<UICursor> cursorRT;

    // These may be missing.
    Ref<Object> boxIncompatible, boxLocked, indicatorCustom;
    Ref<Label> labelIncompatible;
    Ref<Label> labelPlace;
    std::vector<Ref<Image>> party;

  private:
    void WriteTexts(int32_t slotNumber, const SaveData& save);
    void ShowParty(const SaveData& save);
};
