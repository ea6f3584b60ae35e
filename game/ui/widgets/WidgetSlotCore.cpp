/*
 * Shows a core's icon and aura in its slot, or takes both away.
 */
#include "game/ui/widgets/WidgetSlotCore.h"

#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float CoreSize = 130;

}  // namespace

void WidgetSlotCore::Declare(Fields<WidgetSlotCore>& fields) {
    fields("slotDisplay", &WidgetSlotCore::slotDisplay);
    fields("icon", &WidgetSlotCore::icon);
    // Exactly two, since Highlight uses a bool as the index: false takes the first, true the
    // second.
    fields("slotSprites", &WidgetSlotCore::slotSprites).Count(2, 2);
    fields("auraHolder", &WidgetSlotCore::auraHolder).Optional();
}

void WidgetSlotCore::Populate(const DatabaseItems::Entry* core) {
    // What was shown before stays, so emptying a slot takes a call of Clear.
    if (core == nullptr || !core->IsCore()) return;
    IconDisplay::Show(*icon, Cache::GetItemIconSprite(*core), CoreSize);
    CoreAuraHolder::RefreshAura(auraHolder.Get(), core);
}

void WidgetSlotCore::Clear() {
    IconDisplay::Clear(*icon);
    CoreAuraHolder::RefreshAura(auraHolder.Get(), nullptr);
}
