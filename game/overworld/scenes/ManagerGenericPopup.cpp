/*
 * Builds a window from two layouts, puts a picture into it, and keeps a component of the map
 * disabled until the window is dismissed. Show makes the popup, Hold then takes the map, and
 * OKButtonPressed, reached through its declared action or through a key in Update, gives the map
 * back by way of Release.
 */
#include "game/overworld/scenes/ManagerGenericPopup.h"

#include <utility>

#include "engine/core/Log.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/core/ServiceResources.h"
#include "game/foundation/assets/AssetKinds.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr float ScaleWhenOpening = 0.85f;
constexpr double OpeningSeconds = 0.2;

}  // namespace

void ManagerGenericPopup::Declare(Fields<ManagerGenericPopup>& fields) {
    fields("spawnRT", &ManagerGenericPopup::spawnRT);
    fields("windowRT", &ManagerGenericPopup::windowRT);
    fields("buttonRT", &ManagerGenericPopup::buttonRT);
    fields.Action("OKButtonPressed", &ManagerGenericPopup::OKButtonPressed);
}

// Both layouts are looked up before anything is built, so a missing picture doesn't leave an empty
// window under the parent.
ManagerGenericPopup* ManagerGenericPopup::Show(std::string_view popupID, Object& parent) {
    const auto picture = ServiceResources::LoadAsset<LayoutAsset>(fmt::format("popups/{}", popupID));
    const auto window = ServiceResources::LoadAsset<LayoutAsset>("prefabs/GenericPopup");
    Object* root = picture && window ? window.Build(&parent) : nullptr;
    auto* popup = root != nullptr ? root->Get<ManagerGenericPopup>() : nullptr;
    if (popup == nullptr) {
        Log::Error("[ManagerGenericPopup] There is no popup {}", popupID);
        return nullptr;
    }
    picture.Build(popup->spawnRT.Get());
    popup->windowRT->Rect().SetScale(ScaleWhenOpening);
    Tween::Scale(*popup->windowRT, 1, OpeningSeconds);
    Panel::Appear(*root);
    return popup;
}

void ManagerGenericPopup::Hold(Component& map) {
    mapManager_ = &map;
    map.SetEnabled(false);
}

void ManagerGenericPopup::Update() {
    if (ManagerInput::ACTION_JUST_PRESSED() || ManagerInput::BACK_JUST_PRESSED()) OKButtonPressed();
}

void ManagerGenericPopup::OKButtonPressed() {
    SFX::PlayGenericSelect();
    // Once disabled, Update can't answer a second press while the panel goes away.
    SetEnabled(false);
    Release();
    Panel::Discard(Owner());
}

// The exchange empties the reference, so the later call from Destroyed finds nothing to do. A map
// that has gone meanwhile is skipped.
void ManagerGenericPopup::Release() {
    if (Component* map = std::exchange(mapManager_, nullptr).Live()) map->SetEnabled(true);
}
