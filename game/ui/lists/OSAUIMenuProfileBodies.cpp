/*
 * Draws one body, of an avatar or a pet, into a cell with its lock, mark and cursor. Frames come
 * from the avatars' sheet if it has them, else from the body's own frames. The cell remembers
 * which body it shows, so that filling it again doesn't restart the animation.
 */
#include "game/ui/lists/OSAUIMenuProfileBodies.h"

#include "engine/core/Digest.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"

namespace {

constexpr Color LockedShade{0.2f, 0.2f, 0.2f, 1};
constexpr float SecondsPerFrame = 0.06f;
constexpr int MostFrames = 30;

// Avatars have small pictures of their own in one sheet.
FrameList FindSheetFrames(const std::string& avatar) {
    const Cache::Sheet& sheet = Cache::GetSpritesheet("previews-avatars");
    std::vector<SpritePtr> frames;
    for (int i = 1; i <= MostFrames; ++i) {
        const auto found = sheet.find(fmt::format("{}-down-idle-{}", avatar, i));
        // Frames count from 1 and end at the first gap: with 1, 2 and 4 in the sheet, just 1 and 2
        // are used.
        if (found == sheet.end() || found->second == nullptr) break;
        frames.push_back(found->second);
    }
    // Null rather than an empty list tells Animate to look elsewhere.
    return frames.empty() ? nullptr : std::make_shared<const std::vector<SpritePtr>>(std::move(frames));
}

void Animate(Image& display, const OSA_ItemModel_UIMenuProfileBody& model) {
    auto& animation = display.Owner().GetOrAdd<AnimatedImage>();
    FrameList frames = model.isAvatar ? FindSheetFrames(model.bodyID) : nullptr;
    animation.resetSpritesheetPivot = frames != nullptr;
    // Reached by pets, and by avatars without pictures in the sheet.
    if (frames == nullptr) {
        const std::string path = model.isAvatar ? "_avatars/" + model.bodyID : model.bodyID;
        frames = Cache::GetBodyFrames(path, "down", "idle", false);
    }
    const bool isThere = frames != nullptr && !frames->empty();
    display.SetEnabled(isThere);
    animation.running = false;
    // Also keeps the modulo below from dividing by zero.
    if (!isThere) return;
    animation.Execute(frames, {.speed = SecondsPerFrame, .reversible = true, .alwaysSetNativeSize = true});
    // They don't blink all at once.
    animation.frameIndex = static_cast<int32_t>(Digest::Fast(model.bodyID) % frames->size());
    // Shows the chosen start frame at once. With 8 frames, a digest of 21 starts at index 5.
    animation.RefreshDisplay();
    // Frames from the sheet keep their own pivot; the others get a fixed size and stand on the
    // middle of their lower edge.
    if (!animation.resetSpritesheetPivot) animation.SetSizeAndPivot(50, 50, 0.5f, 0);
}

void ShowBody(OSA_ViewHolder_UIMenuProfileBodies& views, const OSA_ItemModel_UIMenuProfileBody& model) {
    // The same body goes on moving undisturbed, for instance when only the selection changes.
    if (views.shownBody == model.bodyID) return;
    views.shownBody = model.bodyID;
    Animate(*views.bodyDisplay, model);
}

void ShowNobody(OSA_ViewHolder_UIMenuProfileBodies& views) {
    // Forgets the body, or ShowBody would return early when the same one comes back and leave its
    // picture switched off.
    views.shownBody.clear();
    views.bodyDisplay->SetEnabled(false);
    if (AnimatedImage* animation = views.bodyDisplay->Owner().Get<AnimatedImage>()) animation->running = false;
}

bool IsWorn(const OSA_ItemModel_UIMenuProfileBody& model) {
    const SaveData* save = SaveData::current.get();
    if (save == nullptr || model.noEquip || model.isEmpty) return false;
    // The check for an empty petBody keeps a model with an empty ID from counting as worn when
    // there is no pet.
    return model.isAvatar ? save->playerBody == model.bodyID : !save->petBody.empty() && save->petBody == model.bodyID;
}

}  // namespace

void OSAUIMenuProfileBodies::UpdateViewsHolder(OSA_ViewHolder_UIMenuProfileBodies& views,
                                               const OSA_ItemModel_UIMenuProfileBody& model) {
    // Avatars and the empty cell are never locked, whatever isUnlocked says.
    const bool isLocked = !model.isAvatar && !model.isEmpty && !model.isUnlocked;
    views.lockIcon->SetActive(isLocked);
    views.bodyDisplay->SetColor(isLocked ? LockedShade : Color{});
    views.equipped->SetActive(IsWorn(model));
    views.cursor->SetActive(model.selected);
    views.nobody->SetActive(model.isEmpty);
    if (model.isEmpty) return ShowNobody(views);
    ShowBody(views, model);
}
