/*
 * Fills the card of one save slot, which is empty, unreadable or in use. Clear shows the empty
 * card, while Populate chooses between the other two by whether the save has errors, and reads the
 * story's details just when it has none. The same card can be filled and cleared repeatedly, so
 * both switch the boxes explicitly instead of relying on how the card looked before. SetHighlight
 * is independent of the contents.
 */
#include "game/frontend/WidgetSlotData.h"

#include "engine/core/Text.h"
#include "engine/interface/AnimatedImage.h"
#include "game/core/GameStrings.h"
#include "game/data/PlaceNames.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view CardTexts = "ui/data";
constexpr std::string_view NewerCardTexts = "ui-patch-1/data";
constexpr const char* UsualBody = "male-default";
constexpr float SecondsPerFrame = 0.06f;
constexpr float FaintedAlpha = 0.5f;

// Accepts a missing part, as several parts of the card are optional.
void Show(Ref<Object> part, bool isShown) {
    if (part) part->SetActive(isShown);
}

}  // namespace

void WidgetSlotData::Declare(Fields<WidgetSlotData>& fields) {
    fields("boxNoData", &WidgetSlotData::boxNoData);
    fields("boxYesData", &WidgetSlotData::boxYesData);
    fields("boxIncompatible", &WidgetSlotData::boxIncompatible).Optional();
    fields("boxLocked", &WidgetSlotData::boxLocked).Optional();
    fields("indicatorCustom", &WidgetSlotData::indicatorCustom).Optional();
    fields("labelTitle", &WidgetSlotData::labelTitle);
    fields("labelNickname", &WidgetSlotData::labelNickname);
    fields("labelPlaytime", &WidgetSlotData::labelPlaytime);
    fields("labelCaptured", &WidgetSlotData::labelCaptured);
    fields("labelReputation", &WidgetSlotData::labelReputation);
    fields("labelIncompatible", &WidgetSlotData::labelIncompatible).Optional();
    fields("labelPlace", &WidgetSlotData::labelPlace).Optional();
    fields("party", &WidgetSlotData::party).Optional();
    fields("slotDisplay", &WidgetSlotData::slotDisplay);
    fields("body", &WidgetSlotData::body);
    fields("spriteRegular", &WidgetSlotData::spriteRegular);
    fields("spriteHighlight", &WidgetSlotData::spriteHighlight);
    fields("cursorRT", &WidgetSlotData::cursorRT);
}

void WidgetSlotData::SetHighlight(bool selected) {
    // Without both sprites the picture stays as it is, so that it can't change to one that has no
    // way back.
    if (spriteRegular && spriteHighlight) slotDisplay->SetSprite(selected ? spriteHighlight : spriteRegular);
    // The cursor is handed its own present position, so each card keeps the place laid out for it.
    const Vec2 place = cursorRT->Rect().Position();
    selected ? cursorRT->Reset(place.x, place.y) : cursorRT->Disable();
}

void WidgetSlotData::Populate(int32_t slotNumber, const SaveData& save) {
    boxNoData->SetActive(false);
    const bool isReadable = !save.HasErrors();
    boxYesData->SetActive(isReadable);
    Show(boxIncompatible, !isReadable);
    const bool isCustom = isReadable && save.custom.IsActive();
    Show(indicatorCustom, isCustom);
    // The lock depends on the custom rules being active, so a plain story is never shown as
    // locked.
    Show(boxLocked, isCustom && save.custom.IsThisSaveFileLockedDueToPermadeath());
    if (!isReadable) {
        // The box is shown even when it has no label. The text depends on whether reading the
        // stream failed or the save has another error.
        if (labelIncompatible) {
            labelIncompatible->SetText(GameStrings::Get(NewerCardTexts, save.error_hadStreamException ? 23 : 22));
        }
        // Nothing further is read from a save with errors.
        return;
    }
    WriteTexts(slotNumber, save);
    ShowParty(save);
    RefreshProfileAvatarBodyDisplay(save);
}

void WidgetSlotData::WriteTexts(int32_t slotNumber, const SaveData& save) {
    // The translated title contains "[number]", so each language can put the slot's number where
    // it belongs.
    labelTitle->SetText(Text::Replace(GameStrings::Get(CardTexts, 4), "[number]", std::to_string(slotNumber)));
    labelNickname->SetText(save.GetPlayerName());
    labelPlaytime->SetText(save.ComputePlaytimeString());
    labelCaptured->SetText(fmt::format("{} / {}", save.GetTotalLumoranEverOwned(), DatabaseMonsters::data.size()));
    labelReputation->SetText(std::to_string(save.ComputeReputation()));
    if (labelPlace) labelPlace->SetText(PlaceNames::Of(save.mapID));
}

// Goes through the card's pictures, not the units: with six pictures and two units, the last four
// are emptied, and units beyond the last picture are left out. A missing unit, species or preview
// also gives an empty picture.
void WidgetSlotData::ShowParty(const SaveData& save) {
    const auto& units = save.party.units;
    for (size_t i = 0; i < party.size(); ++i) {
        const UnitPtr unit = i < units.size() ? units[i] : nullptr;
        const DatabaseMonsters::Entry* species = unit ? unit->GetData() : nullptr;
        const SpritePtr preview = species ? Cache::GetPreview(*species) : nullptr;
        party[i]->SetSprite(preview);
        party[i]->SetEnabled(preview != nullptr);
        // The alpha is set in both cases because the picture may still be faint from a save shown
        // earlier.
        if (preview) party[i]->SetAlpha(unit->GetHP() > 0 ? 1 : FaintedAlpha);
    }
}

void WidgetSlotData::RefreshProfileAvatarBodyDisplay(const SaveData& save) {
    if (save.HasErrors()) return;
    const std::string bodyID = save.playerBody.empty() ? UsualBody : save.playerBody;
    Object& hero = body->Owner();
    // Has to come before the early return below, since Clear turns the picture off.
    body->SetEnabled(true);
    AnimatedImage* animation = hero.Get<AnimatedImage>();
    // The object's name serves as the memory of which body is shown. If it matches and the
    // animation is there, the animation runs on instead of starting over; renaming the object
    // elsewhere would defeat this.
    if (animation != nullptr && hero.Name() == bodyID) return;
    hero.SetName(bodyID);
    Cache::FramesPtr frames = Cache::GetBodyFrames("_avatars/" + bodyID, "down", "idle", true);
    // Without frames there is nothing to animate, so the picture is hidden.
    if (frames == nullptr || frames->empty()) return body->SetEnabled(false);
    // The component is reused when a different body replaces the earlier one, and added when there
    // is none, as after Clear.
    if (animation == nullptr) animation = &hero.Add<AnimatedImage>();
    animation->Execute(std::move(frames), {.speed = SecondsPerFrame, .reversible = true, .alwaysSetNativeSize = true});
}

void WidgetSlotData::Clear() {
    boxNoData->SetActive(true);
    boxYesData->SetActive(false);
    for (const Ref<Object>& part : {boxIncompatible, indicatorCustom, boxLocked}) Show(part, false);
    for (const Ref<Label>& label : {labelTitle, labelNickname, labelPlaytime, labelCaptured, labelReputation}) {
        label->SetText("");
    }
    body->SetEnabled(false);
    // The object keeps its name, so removing the animation is what makes the next refresh load the
    // frames again, even for the same body.
    if (AnimatedImage* animation = body->Owner().Get<AnimatedImage>()) animation->Destroy();
}
