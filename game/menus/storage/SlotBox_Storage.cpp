/*
 * Draws one card of the shelf from a box, or as the place for a new box when given null. Refresh
 * sets header, name, count and frame, then ShowResidents fills the pictures from the front and
 * clears the rest. The card doesn't remember its box, so it needs a refresh whenever the box or
 * the selection changes.
 */
#include "game/menus/storage/SlotBox_Storage.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/IconDisplay.h"

void SlotBox_Storage::Declare(Fields<SlotBox_Storage>& fields) {
    fields("displayBox", &SlotBox_Storage::displayBox);
    fields("displayHeader", &SlotBox_Storage::displayHeader);
    fields("labelHeader", &SlotBox_Storage::labelHeader);
    fields("labelCount", &SlotBox_Storage::labelCount);
    fields("displayResidents", &SlotBox_Storage::displayResidents);
    fields("spriteBoxNew", &SlotBox_Storage::spriteBoxNew);
    fields("spriteBoxRegular", &SlotBox_Storage::spriteBoxRegular);
    fields("spriteBoxHighlighted", &SlotBox_Storage::spriteBoxHighlighted);
    fields("spriteHeaderSelected", &SlotBox_Storage::spriteHeaderSelected);
    fields("spriteHeaderUnselected", &SlotBox_Storage::spriteHeaderUnselected);
}

// The card must be switched on or off before this call, as that decides whether pictures are
// loaded.
void SlotBox_Storage::Refresh(const StorageSystem::Box* box, bool selected) {
    labelHeader->SetColor(selected ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
    displayHeader->SetSprite(selected ? spriteHeaderSelected : spriteHeaderUnselected);
    labelHeader->SetText(box ? Text::Upper(box->GetName()) : GameStrings::Get("ui/storage", 88));
    // The size counts places, taken or not: 12 creatures in 30 places read "12 / 30".
    labelCount->SetText(box ? fmt::format("{} / {}", box->CountUnits(), box->units.size()) : "");
    // A new box keeps its own frame even when selected; only the header shows the selection then.
    displayBox->SetSprite(box == nullptr ? spriteBoxNew : selected ? spriteBoxHighlighted : spriteBoxRegular);
    // Pictures are loaded only for the boxes in sight.
    ShowResidents(Owner().IsActive() ? box : nullptr);
}

void SlotBox_Storage::ShowResidents(const StorageSystem::Box* box) {
    auto display = displayResidents.begin();
    for (size_t i = 0; box != nullptr && i < box->units.size() && display != displayResidents.end(); ++i) {
        const DatabaseMonsters::Entry* species = box->units[i] ? box->units[i]->GetData() : nullptr;
        // Skipped without using up a picture: creatures in places 0, 4 and 7 fill the first three.
        if (species == nullptr) continue;
        Image& image = **display++;
        IconDisplay::Show(image, Cache::GetPreview(*species), image.Rect().Size().x);
    }
    // Pictures left over may still show residents from an earlier refresh. Without a box, this
    // clears them all.
    for (; display != displayResidents.end(); ++display) IconDisplay::Clear(**display);
}
