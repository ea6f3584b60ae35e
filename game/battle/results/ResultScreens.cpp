/*
 * Gathers the steps that the screens after a battle share: covering layers, panels that pop up and
 * fold away, and the names, pictures and bodies of creatures. PopUp and FoldAway drive the same
 * scale and group alpha, and PopUp sets both afresh, so a folded panel can be shown again.
 */
#include "game/battle/results/ResultScreens.h"

#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/HxUtils.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float PreviewSize = 240;
// Panels come from this size and go to it, while they fade: letters that run over the whole screen would flash.
constexpr float Folded = 0.75f;

}  // namespace

std::string ResultScreens::NameOf(Unit& unit) {
    return Text::Upper(unit.GetNickname());
}

void ResultScreens::Cover(Image& layer, const Color& color) {
    layer.SetColor(color);
    layer.SetEnabled(true);
    layer.Owner().SetActive(true);
}

Sequence ResultScreens::PopUp(Object& panel, double growSeconds, double settleSeconds, float peak) {
    // Alpha and scale are set before the panel becomes active, so it never shows at full size
    // first. By default it grows from 0.75 to 1.06 in 0.2 s while it fades in, then settles at 1
    // in 0.1 s.
    Group& whole = panel.GetOrAdd<Group>();
    whole.SetAlpha(0);
    panel.Rect().SetScale(Folded);
    panel.SetActive(true);
    return Sequence(panel)
        .Append(Tween::Scale(panel, peak, growSeconds))
        .Join(Tween::Fade(whole, 1, growSeconds))
        .Append(Tween::Scale(panel, 1, settleSeconds));
}

Sequence ResultScreens::FoldAway(Object& panel, double seconds) {
    // The panel stays active at the end and only its scale drops to 0.
    return Sequence(panel)
        .Append(Tween::Scale(panel, Folded, seconds))
        .Join(Tween::Fade(panel.GetOrAdd<Group>(), 0, seconds))
        .Call([&panel] { panel.Rect().SetScale(0); });
}

void ResultScreens::ShowPreview(Image& display, const Unit& unit, float scale) {
    const DatabaseMonsters::Entry* species = unit.GetData();
    IconDisplay::Show(display, species ? Cache::GetPreview(*species) : nullptr, PreviewSize);
    display.Rect().SetScale(scale);
}

void ResultScreens::ShowElement(Image& display, const Unit& unit, std::string_view variant, float size) {
    const DatabaseMonsters::Entry* species = unit.GetData();
    // A missing species or element ends as a null icon, which is handed to the display in place of
    // a picture.
    const DatabaseElements::Entry* element = species ? species->GetElementData() : nullptr;
    IconDisplay::Show(display, element ? element->GetIcon(variant) : nullptr, size);
}

void ResultScreens::LoadBody(SkeletonGraphic& body, const DatabaseMonsters::Entry* species, bool isCosmic,
                             float scale) {
    if (species == nullptr) return;
    body.SetData(AssetDepot::RetrieveMonsterSkeleton(species->name, AssetDepot::MonsterSkeletonModelType::Scaled_Front,
                                                     isCosmic, false));
    body.Play("idle", true);
    // The species' own front scale is multiplied by the screen's: 0.5 and 1.2 give 0.6.
    body.Rect().SetScale(species->bodyInfo.frontScale * scale);
}

void ResultScreens::ReleaseBody(SkeletonGraphic& body) {
    HxUtils::ClearSkeletonMemory(&body, {.clearComponent = true, .clearMainTexture = true, .clearMeshes = true});
}
