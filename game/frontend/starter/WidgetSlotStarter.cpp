/*
 * Fills one card with a species and answers the screen's questions about it: whether its creature
 * is ready, whether it was tapped and which card lies beside it. Populate comes first, since the
 * screen waits for the isLoaded that it sets with a delay and later reads the species and the
 * skeleton from the card.
 */
#include "game/frontend/starter/WidgetSlotStarter.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float SmallElementSize = 64;
constexpr float CardScale = WidgetSlotStarter::BodyScale * 1.1f;
constexpr float RandomizedHeight = 650;  // in units of the body
constexpr double SecondsUntilBodyShows = 0.1;
constexpr float LeapHeight = 26;

}  // namespace

void WidgetSlotStarter::Declare(Fields<WidgetSlotStarter>& fields) {
    fields("skeleton", &WidgetSlotStarter::skeleton);
    fields("element", &WidgetSlotStarter::element);
    fields("_mobileButtonCluster", &WidgetSlotStarter::_mobileButtonCluster).Optional();
    fields("_mobileButtonProxies", &WidgetSlotStarter::_mobileButtonProxies).Optional();
}

void WidgetSlotStarter::Populate(const DatabaseMonsters::Entry& species, bool randomized) {
    data = &species;
    isLoaded = false;
    skeleton->Owner().SetActive(false);
    skeleton->SetEnabled(false);
    skeleton->SetData(AssetDepot::RetrieveMonsterSkeleton(
        species.name, AssetDepot::MonsterSkeletonModelType::Original_Front, false, false));
    skeleton->Play("idle", true);
    const float height = skeleton->GetData() ? skeleton->GetData()->Size().y * species.bodyInfo.frontScale : 0;
    // Here small bodies grow as well as large ones shrink: a height of 1300 gives 0.5, one of 325
    // gives 2. Without a body the height is 0 and the adjustment stays 1.
    const float adjustment = randomized && height > 0 ? RandomizedHeight / height : 1;
    skeleton->Rect().SetScale(species.bodyInfo.frontScale * CardScale * adjustment);
    // isLoaded is set even if no body was found, so that one missing skeleton doesn't keep the
    // screen in Loading.
    Tween::After(*this, SecondsUntilBodyShows, [this] {
        skeleton->Owner().SetActive(true);
        skeleton->SetEnabled(true);
        isLoaded = true;
    });

    const DatabaseElements::Entry* sign = species.GetElementData();
    IconDisplay::Show(*element, sign ? sign->GetIcon("circular") : nullptr, SmallElementSize);
    if (_mobileButtonCluster) {
        _mobileButtonCluster->SetActive(Configuration::IsGameplayPlatformMobile() && !_mobileButtonProxies.empty());
    }
}

bool WidgetSlotStarter::CheckMobileTrigger() const {
    // A cluster that is missing or hidden counts as not tapped.
    if (!_mobileButtonCluster || !_mobileButtonCluster->IsActiveInTree()) return false;
    return std::ranges::any_of(_mobileButtonProxies,
                               [](const auto& proxy) { return MobileButtonController::WasTapped(proxy); });
}

void WidgetSlotStarter::Greet() {
    // The offset is empty, so the creature lands where it stood.
    Tween::JumpBy(skeleton->Owner(), {}, LeapHeight, 2, 0.45);
}

WidgetSlotStarter* WidgetSlotStarter::Neighbour(Side side) const {
    const Button* button = Owner().Get<Button>();
    if (button == nullptr) return nullptr;
    // The order must follow the enum Side, whose value is the index. A neighbouring button that
    // carries no WidgetSlotStarter gives none as well.
    const Ref<Button> sides[] = {button->up, button->down, button->left, button->right};
    const Ref<Button>& next = sides[static_cast<size_t>(side)];
    return next ? next->Owner().Get<WidgetSlotStarter>() : nullptr;
}
