/*
 * Holds an entry for each entity it has met on the current map and compares the icon it shows with
 * the one the map's rules now ask for. Refresh makes, changes or drops icons accordingly. Dismiss
 * lets them fade, whereas Clear and Forget take them away at once.
 */
#include "game/overworld/HeadIconsController.h"

#include <algorithm>

#include "game/data/DatabaseMaps.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

void HeadIconsController::Refresh() {
    if (currentMapID_ != SaveData::current->mapID) Clear();
    currentMapID_ = SaveData::current->mapID;
    if (DatabaseMaps::GetMap(currentMapID_).headIcons.empty()) return;
    for (const Ref<Entity>& entity : entities_.All()) {
        auto known = std::ranges::find(currentEntries_, entity, &Entry::entity);
        // insert returns the place of the new entry, which is valid even if the vector had to move
        // its elements.
        if (known == currentEntries_.end()) known = currentEntries_.insert(currentEntries_.end(), Entry{entity});
        Refresh(*known);
    }
}

void HeadIconsController::Refresh(Entry& entry) {
    std::string icon;
    Vec2 offset;
    for (const auto& rule : DatabaseMaps::GetMap(currentMapID_).headIcons) {
        // The first active rule for the entity wins. If the entity is gone no rule fits, icon
        // stays empty, and nothing is created below.
        if (!entry.entity || rule.entity != entry.entity->id || !rule.IsActive(*SaveData::current)) continue;
        icon = rule.icon;
        offset = {static_cast<float>(rule.offsetX), static_cast<float>(rule.offsetY)};
        break;
    }
    if (icon == entry.currentIcon) return;
    Dismiss(entry);
    // The name is noted before the picture is made. If Create gives null, the next refresh finds
    // the same name and does not try again.
    entry.currentIcon = icon;
    if (!icon.empty())
        entry.component = HeadIcon::Create(entities_, *entry.entity, icon, offset, stage_->emotesLayer.Get());
}

void HeadIconsController::Remove(Entry& entry) {
    if (entry.component) entry.component->Owner().DetachAndDestroy();
    entry.component = nullptr;
}

void HeadIconsController::Dismiss(Entry& entry) {
    if (!entry.component) return;
    // Were Follow still running, it would call Panel::Show at the end of the frame and work
    // against the fading.
    entry.component->Destroy();  // it follows nobody any more
    Panel::Discard(entry.component->Owner());
    entry.component = nullptr;
}

void HeadIconsController::Dismiss() {
    for (Entry& entry : currentEntries_) Dismiss(entry);
    currentEntries_.clear();
}

void HeadIconsController::Clear() {
    std::ranges::for_each(currentEntries_, Remove);
    currentEntries_.clear();
}

void HeadIconsController::Forget(const Entity& entity) {
    std::erase_if(currentEntries_, [&entity](Entry& entry) {
        if (!(entry.entity == &entity)) return false;
        // The object has to go before its entry does, since the entry holds the reference by which
        // it is found.
        Remove(entry);
        return true;
    });
}
