#pragma once

#include <string_view>

#include "engine/scene/Fields.h"
#include "engine/skeleton/SkeletonGraphic.h"

// The three moving layers of a battle's backdrop: the sky, the ground, and what covers the creatures. Their pictures
// are shared with the cache, which holds one backdrop, so an earlier one goes as soon as no layer shows it.
class BattleBackground : public Registered<BattleBackground> {
  public:
    static void Declare(Fields<BattleBackground>& fields);

    // Cleared: the one that is shown is let go before the new one is read, so that two are never held at once.
    enum class Previous { Kept, Cleared };
    // "abstract" stands in for one that is missing.
    void LoadSpineBackground(std::string_view id, Previous previous);
    void SetLight(const Color& light);
    void ClearPreviouslyLoadedSkeletonTextures();
    void ClearSkeletonTextures();

    Ref<SkeletonGraphic> skySkeleton, groundSkeleton, coverSkeleton;
};
