/*
 * Puts the look of Cache's skeleton material on the linked graphic, at creation and at each
 * Execute, and does nothing without a graphic.
 */
#include "game/foundation/assets/SkeletonGraphicMaterialSetter.h"

#include "game/foundation/assets/Cache.h"

void SkeletonGraphicMaterialSetter::Declare(Fields<SkeletonGraphicMaterialSetter>& fields) {
    fields("skeleton", &SkeletonGraphicMaterialSetter::skeleton);
}

void SkeletonGraphicMaterialSetter::Execute() {
    if (skeleton) skeleton->SetLook(Cache::GetSkeletonGraphicMaterialFromResources().look);
}
