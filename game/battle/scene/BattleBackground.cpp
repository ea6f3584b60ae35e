#include "game/battle/scene/BattleBackground.h"

#include "engine/core/Log.h"
#include "game/foundation/assets/Cache.h"

namespace {

void ShowLayer(SkeletonGraphic& layer, std::shared_ptr<SkeletonData> data) {
    // The pointer has to be tested before the next line moves it away.
    layer.Owner().SetActive(data != nullptr);
    layer.SetData(std::move(data));
    layer.Play("idle", true);
}

}  // namespace

void BattleBackground::Declare(Fields<BattleBackground>& fields) {
    fields("skySkeleton", &BattleBackground::skySkeleton);
    fields("groundSkeleton", &BattleBackground::groundSkeleton);
    fields("coverSkeleton", &BattleBackground::coverSkeleton);
}

void BattleBackground::LoadSpineBackground(std::string_view id, Previous previous) {
    if (previous == Previous::Cleared) ClearPreviouslyLoadedSkeletonTextures();
    auto set = Cache::GetBattleBackgroundResources(id).first;
    // A set counts as missing without its ground. Sky and cover may be absent: their layers are
    // then just switched off.
    if (set == nullptr || set->ground == nullptr) set = Cache::GetBattleBackgroundResources("abstract").first;
    if (set == nullptr || set->ground == nullptr) {
        ClearPreviouslyLoadedSkeletonTextures();
        return Log::Error("Incoming background is null");
    }
    ShowLayer(*skySkeleton, set->sky);
    ShowLayer(*groundSkeleton, set->ground);
    ShowLayer(*coverSkeleton, set->cover);
}

void BattleBackground::SetLight(const Color& light) {
    for (const Ref<SkeletonGraphic>& layer : {skySkeleton, groundSkeleton, coverSkeleton}) layer->SetColor(light);
}

void BattleBackground::ClearPreviouslyLoadedSkeletonTextures() {
    for (const Ref<SkeletonGraphic>& layer : {skySkeleton, groundSkeleton, coverSkeleton}) ShowLayer(*layer, nullptr);
}

void BattleBackground::ClearSkeletonTextures() {
    Log::Info("Unloading background textures...");
    ClearPreviouslyLoadedSkeletonTextures();
}
