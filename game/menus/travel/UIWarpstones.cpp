/*
 * Shows the unlocked warpstones as rows of a list and as markers on the map, and sends the hero to
 * the chosen one. Open builds the rows through LoadLocations, and RefreshCursor then keeps the
 * list, the markers and the map's position in step with cursorIndex. UpdateControl listens only
 * while currentStatus is Browsing. Both ways out, travelling and going back, pass through Hide,
 * which darkens the screen before it runs the action it was given.
 */
#include "game/menus/travel/UIWarpstones.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/ChildViews.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

// Names the pan of the map, so that a newer pan or Hide can stop the one under way.
constexpr const char* WorldmapTween = "ui-warpstones-worldmap";
constexpr double SecondsToPan = 0.35, SecondsToHide = 0.15;

}  // namespace

void UIWarpstones::Declare(Fields<UIWarpstones>& fields) {
    fields("content", &UIWarpstones::content);
    fields("worldmap", &UIWarpstones::worldmap);
    fields("osa_warpstones", &UIWarpstones::osa_warpstones);
    fields("slots", &UIWarpstones::slots);
    fields("slotSprites", &UIWarpstones::slotSprites);
    fields("fader", &UIWarpstones::fader);
}

void UIWarpstones::Open(const std::string&) {
    currentStatus = Status::Transitioning;
    // Must come before LoadLocations, whose first pan already uses the profile and the scale found
    // here.
    SuitPhone();
    content->SetActive(false);  // or else it would shine through the dark that comes and goes
    Sequence(*this)
        .CallAt(0.1,
                [this] {
                    content->SetActive(true);
                    LoadLocations();
                })
        .Insert(0.1, fader->FadeIn(0.2))
        .CallAt(0.35, [this] { currentStatus = Status::Browsing; });
    SFX::Play("ui-enter-warpstone");
    ScreenInput::ShowBackButton(0.2f);
}

void UIWarpstones::SuitPhone() {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    if (Object* content = Owner().Find("canvas-content/1920x1080")) content->Rect().Fill();
    // Without a profile the scale stays at 1, and ViewportOf returns the places as the database
    // has them.
    resolutionProfile = ServiceMobile::ComputeCurrentResolutionProfile();
    if (resolutionProfile != nullptr) _worldmapScalingMultiplier = resolutionProfile->worldmapScale;
}

// --- The list and the markers

void UIWarpstones::LoadLocations() {
    std::vector<OSA_ItemModel_Warpstones>& rows = osa_warpstones->Data;
    rows.clear();
    cursorIndex = 0;
    // All go dark first, and the loop lights only those that get a row.
    for (const Ref<Object>& marker : slots) marker->SetActive(false);
    for (const auto& [id, location] : DatabaseWarpstones::data) {
        Object* marker = FindMarker(id);
        // A place needs a marker as well as being unlocked, because RefreshCursor uses the marker
        // of every row without asking.
        if (marker == nullptr || !location.IsUnlocked(*SaveData::current)) continue;
        marker->SetActive(true);
        ChildViews::SetText(*marker, "bar/label", location.GetLocalizedTitle());
        // The size before push_back is the index of the row about to be added: with two rows
        // present, the third gets 2. If several places share the hero's map the last one wins, and
        // if none does the cursor stays at 0.
        if (location.mapID == SaveData::current->mapID) cursorIndex = static_cast<int32_t>(rows.size());
        rows.push_back({&location, false, FindRowSprite(location.graphicName), marker});
    }
    RefreshCursor();
}

Object* UIWarpstones::FindMarker(std::string_view id) const {
    // Letter case is ignored, so the marker's name and the database's id may differ in it.
    const auto found =
        std::ranges::find_if(slots, [id](const auto& marker) { return Text::EqualsIgnoringCase(marker->Name(), id); });
    return found == slots.end() ? nullptr : found->Get();
}

SpritePtr UIWarpstones::FindRowSprite(std::string_view name) const {
    if (slotSprites.empty()) return nullptr;
    const auto found =
        std::ranges::find_if(slotSprites, [name](const SpritePtr& sprite) { return sprite && sprite->name == name; });
    // An unknown name gets the first sprite rather than an empty picture.
    return found == slotSprites.end() ? slotSprites.front() : *found;
}

void UIWarpstones::RefreshCursor(Action onRefreshEnd) {
    // The list has the last word on the index, which may come back different from what was asked.
    cursorIndex = osa_warpstones->Select(cursorIndex);
    for (const OSA_ItemModel_Warpstones& row : osa_warpstones->Data)
        ChildViews::SetActive(*row.warpstoneBeacon, "bar", row.selected);
    if (!osa_warpstones->ScrollTo(cursorIndex)) return;

    const auto view = ViewportOf(*osa_warpstones->Data[static_cast<size_t>(cursorIndex)].location);
    // Two pans at once would both pull at the same map.
    Tween::Kill(WorldmapTween);
    Sequence pan(*this);
    pan.SetId(WorldmapTween)
        .Insert(0, Tween::Move(*worldmap, {static_cast<float>(view.x), static_cast<float>(view.y)}, SecondsToPan))
        .Insert(0, Tween::Scale(*worldmap, view.zoom * _worldmapScalingMultiplier, SecondsToPan));
    // The pan takes 0.35 seconds, so this comes once the map has arrived.
    if (onRefreshEnd) pan.CallAt(0.4, std::move(onRefreshEnd));
}

DatabaseWarpstones::Location::Viewport UIWarpstones::ViewportOf(const DatabaseWarpstones::Location& location) const {
    // A copy, since the database's own entry must stay as it is. Tablets take only the zoom from
    // their viewport. The factor for y counts only above zero, and the result loses its fraction:
    // 101 times 1.5 gives 151.
    DatabaseWarpstones::Location::Viewport view = location.viewport;
    if (resolutionProfile == nullptr) return view;
    if (resolutionProfile->worldmapUseTabletViewports && location.hasTabletViewport)
        view.zoom = location.viewport_tablet.zoom;
    if (resolutionProfile->worldmapViewportYMultiplier > 0)
        view.y = static_cast<int32_t>(resolutionProfile->worldmapViewportYMultiplier * static_cast<float>(view.y));
    return view;
}

// --- The player's choice

void UIWarpstones::UpdateControl() {
    if (currentStatus != Status::Browsing) return;
    const int tapped = ScreenInput::TappedRow(*osa_warpstones, &OSA_ViewHolder_UIWarpstones::displaySlot);
    if (tapped >= 0) return TapRow(tapped);
    const int32_t next = cursorIndex + ScreenInput::ListStep();
    // The cursor stops at both ends instead of wrapping. In an empty list it is -1, and a step to
    // 0 fails as well, because 0 is not below the size.
    if (next != cursorIndex && next >= 0 && next < std::ssize(osa_warpstones->Data)) {
        cursorIndex = next;
        SFX::PlayGenericCursorMove();
        return RefreshCursor();
    }
    if (ScreenInput::Confirm()) return TriggerActionOnCursor();
    if (ScreenInput::Back()) Hide(Status::Finished, [this] { Close(); });
}

// The first tap shows a place, the second one travels.
void UIWarpstones::TapRow(int32_t row) {
    if (row == cursorIndex) return TriggerActionOnCursor();
    // Input rests until the map has arrived, so a hasty second tap cannot start the journey before
    // the place is seen.
    currentStatus = Status::Transitioning;
    cursorIndex = row;
    RefreshCursor([this] { currentStatus = Status::Browsing; });
}

void UIWarpstones::TriggerActionOnCursor() {
    if (!mapManager || cursorIndex < 0) return;
    const DatabaseWarpstones::Location* destination = osa_warpstones->Data[static_cast<size_t>(cursorIndex)].location;
    if (!destination->IsUnlocked(*SaveData::current)) return;
    // The pointer leads into the database and not into the row, so it does not depend on the list
    // while the screen fades.
    Hide(Status::Warping, [this, destination] { mapManager->WarpTriggered(*destination); });
    SFX::PlayGenericSelect();
}

void UIWarpstones::Hide(Status after, Action done) {
    currentStatus = Status::Transitioning;
    // The action runs after 0.25 seconds, when the screen is dark. It comes last because it may
    // close this screen or leave the map. Neither status passed as after is Browsing, so input
    // stays shut.
    Sequence(*this).Append(fader->FadeOut(SecondsToHide)).Wait(0.1).Call([this, after, done = std::move(done)] {
        currentStatus = after;
        content->SetActive(false);
        Tween::Kill(WorldmapTween);
        done();
    });
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton(0.3f);
}
