/*
 * Compares the current save with what is on show at each update, and sets a picture again only
 * when the hero's body or the name of the party's first creature has changed.
 */
#include "game/ui/widgets/WidgetPostcard.h"

#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/BodyDisplay.h"

void WidgetPostcard::Declare(Fields<WidgetPostcard>& fields) {
    fields("hero", &WidgetPostcard::hero);
    fields("leader", &WidgetPostcard::leader);
}

void WidgetPostcard::Update() {
    const SaveData* save = SaveData::current.get();
    if (save == nullptr) return;
    if (shownHero_ != save->playerBody) {
        shownHero_ = save->playerBody;
        BodyDisplay::ShowAvatar(*hero, shownHero_);
    }
    const std::string_view first = save->party.units.empty() ? std::string_view() : save->party.units.front()->name;
    if (shownLeader_ == first) return;
    shownLeader_ = first;
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(first);
    leader->SetSprite(species ? Cache::GetPreview(*species) : nullptr);
    // No species or no preview leaves no sprite, and then the image is switched off.
    leader->SetEnabled(leader->GetSprite() != nullptr);
}
