#pragma once

#include "engine/scene/Object.h"
#include "game/data/DatabaseItems.h"

// The place behind a core's icon where its aura glows. The object's name tells whose aura it holds, so that the same
// core, shown again, keeps the one it has. All of this does nothing without a holder.
struct CoreAuraHolder {
    // Shows the aura of a core; hides it for any other item, and for none.
    static void RefreshAura(Object* holder, const DatabaseItems::Entry* item);
    // The same by the aura's own id, for whoever knows that the item is a core. Empty for none.
    static void Show(Object* holder, std::string_view aura);
    // Removes up to ten auras.
    static void ClearAuraHolder(Object* holder);
};
