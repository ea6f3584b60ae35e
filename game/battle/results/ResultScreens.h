#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Tween.h"
#include "game/save/creature/Unit.h"

// What the screens after a battle have in common.
namespace ResultScreens {

constexpr const char* DialogPrefab = "ui-confirmation-battle";
constexpr int DialogOrder = 100;
constexpr float BackButtonSeconds = 0.1f;
constexpr Color TransparentBlack{0, 0, 0, 0};

std::string NameOf(Unit& unit);  // in capitals
// Switches a layer that covers the screen on, in that colour.
void Cover(Image& layer, const Color& color);
// It fades in while it grows, a little beyond its size, and settles.
Sequence PopUp(Object& panel, double growSeconds = 0.2, double settleSeconds = 0.1, float peak = 1.06f);
Sequence FoldAway(Object& panel, double seconds);

void ShowPreview(Image& display, const Unit& unit, float scale);
void ShowElement(Image& display, const Unit& unit, std::string_view variant, float size);
// A species from the front, breathing. A body that is missing shows as nothing.
void LoadBody(SkeletonGraphic& body, const DatabaseMonsters::Entry* species, bool isCosmic, float scale);
void ReleaseBody(SkeletonGraphic& body);

}  // namespace ResultScreens
