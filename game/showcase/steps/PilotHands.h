#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/Vec2.h"
#include "engine/scene/World.h"

class UIConfirmation;
class WidgetContainerTeam;

// The moves that all menus have in common, by touch on phones and with buttons elsewhere. Each is one press or tap, so
// a pilot looks at the screen again before the next one.
namespace PilotHands {

// The topmost one of its class.
template <class T>
T* Shown() {
    const std::vector<T*> all = World::Collect<T>();
    return all.empty() ? nullptr : all.back();
}

constexpr Vec2 EmptyPoint{960, 900};  // of the screen, where a tap meets no button

bool IsByTouch();
// Desktops and two of the consoles confirm with the lower button and go back with the right one; others the other way.
bool ConfirmsFromBelow();
const char* ConfirmButton();
const char* BackButton();

// A moment of waiting: searching the screen in every frame would cost more than the game itself.
Routine Pass();
Routine Press(std::string button);
Routine Use(const Object& button, const char* key = ConfirmButton());
Routine GoBack();
Routine MoveCursor(int32_t from, int32_t to, int32_t columns);
// One of a grid of buttons: a finger takes it at once, a cursor has to get there first.
Routine Pick(const Object& button, int32_t cursor, int32_t index, int32_t columns);
Routine PickPartner(const WidgetContainerTeam& team, int32_t index);
// Every question that a pilot brings about is one that it means to answer with yes.
Routine Agree(const UIConfirmation& dialog);

}  // namespace PilotHands
