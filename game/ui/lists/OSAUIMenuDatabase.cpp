/*
 * Draws one species into a row of the encyclopedia, showing as much as the current save says the
 * player knows. A species is unseen, seen or owned; unseen ones show just their number. Rows are
 * filled again for other species, so both branches set or hide what the other one leaves behind.
 */
#include "game/ui/lists/OSAUIMenuDatabase.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/text/MagnifyLabel.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr int Magnified = 150;
constexpr float ElementSize = 45;
constexpr float PreviewSize = 240;
constexpr float PreviewScale = 0.36f;

std::string IdentityOf(const DatabaseMonsters::Entry& species, SaveData& save) {
    // Pads the number to three digits: 7 with the name "Abc" becomes "#007 - ABC".
    std::string text = fmt::format("#{:03} - {}", species.uniqueID, Text::Upper(species.GetLocalizedName()));
    // The extra note appears only while lure time is left for this species.
    if (save.luring.GetLureSeconds(&species) > 0) {
        text += fmt::format(" (<color=#ffff00>{}</color>)", GameStrings::Get("ui-patch-114/luring", 26));
    }
    return text;
}

void ShowPictures(UIMenuDatabaseViewHolder& views, const DatabaseMonsters::Entry& species) {
    const DatabaseElements::Entry* element = species.GetElementData();
    IconDisplay::Show(*views.elementImage, element ? element->GetIcon("circular") : nullptr, ElementSize);
    IconDisplay::Show(*views.previewImage, Cache::GetPreview(species), PreviewSize);
    views.previewImage->Rect().SetScale(PreviewScale);
}

}  // namespace

void OSAUIMenuDatabase::UpdateViewsHolder(UIMenuDatabaseViewHolder& views, const UIMenuDatabaseModel& model) {
    const DatabaseMonsters::Entry& species = *model.info;
    SaveData* save = SaveData::current.get();
    const bool isOwned = save != nullptr && save->HasEverOwnedLumoran(&species);
    // Owning counts as having seen. Without a save both are false, so a seen species implies that
    // there is a save.
    const bool isSeen = isOwned || (save != nullptr && save->HasSeenLumoran(&species));
    views.captured->SetActive(isOwned);
    views.missing->SetActive(!isOwned);
    // The text isn't cleared for an unseen species; switching the label off keeps an old rarity
    // from showing.
    views.rarityLabel->SetEnabled(isSeen);
    views.cursor->SetActive(false);
    if (!isSeen) {
        IconDisplay::Clear(*views.elementImage);
        IconDisplay::Clear(*views.previewImage);
        views.identityLabel->SetText(fmt::format("#{:03} - ???", species.uniqueID));
    } else {
        const DatabaseRarity::Entry* rarity = species.GetRarityData();
        // Dereferencing the save is sound here, because isSeen can't be true without one.
        views.identityLabel->SetText(IdentityOf(species, *save));
        views.rarityLabel->SetText(rarity ? rarity->GetLocalizedName() : "");
        ShowPictures(views, species);
    }
    // Runs last, once the labels have their final texts.
    MagnifyLabel::ExecuteIfNecessary(Magnified, {views.identityLabel.Get(), views.rarityLabel.Get()});
}
