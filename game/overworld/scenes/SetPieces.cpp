/*
 * Ties the component classes of the story's scenes, and of what moves or decorates them, to the
 * names by which layouts refer to them. It keeps no state of its own; all goes into the registry
 * of ComponentClass, which has to be filled before a layout that uses one of these names is built.
 */
#include "game/overworld/scenes/SetPieces.h"

#include "game/overworld/scenes/Bobbing.h"
#include "game/overworld/scenes/CloudMove.h"
#include "game/overworld/scenes/ControllerPrologue.h"
#include "game/overworld/scenes/ControllerZurovAirshipBattle.h"
#include "game/overworld/scenes/ControllerZurovAirshipHit.h"
#include "game/overworld/scenes/ControllerZurovFinalBattle.h"
#include "game/overworld/scenes/Ensemble.h"
#include "game/overworld/scenes/EntityLeavesGenerator.h"
#include "game/overworld/scenes/HeroFigure.h"
#include "game/overworld/scenes/JoystickLayer.h"
#include "game/overworld/scenes/ManagerDragonfall.h"
#include "game/overworld/scenes/ManagerGenericPopup.h"
#include "game/overworld/scenes/OnlyWhile.h"
#include "game/overworld/scenes/ParticlesFire.h"
#include "game/overworld/scenes/SpecialElevatorScroll.h"
#include "game/overworld/scenes/SpecialSkyfall.h"
#include "game/overworld/scenes/SubmarineController.h"
#include "game/overworld/scenes/TiledDrift.h"
#include "game/overworld/scenes/UIShipPalmaya.h"
#include "game/overworld/scenes/UIShortcutSkip.h"

// Each string repeats the name of its class, but the two are independent: the compiler notices a
// renamed class, not a changed string. A new component needs its header above and a line here.
void SetPieces::Register() {
    ComponentClass::Register<Bobbing>("Bobbing");
    ComponentClass::Register<Ensemble>("Ensemble");
    ComponentClass::Register<CloudMove>("CloudMove");
    ComponentClass::Register<ControllerPrologue>("ControllerPrologue");
    ComponentClass::Register<ControllerZurovAirshipBattle>("ControllerZurovAirshipBattle");
    ComponentClass::Register<ControllerZurovAirshipHit>("ControllerZurovAirshipHit");
    ComponentClass::Register<ControllerZurovFinalBattle>("ControllerZurovFinalBattle");
    ComponentClass::Register<EntityLeavesGenerator>("EntityLeavesGenerator");
    ComponentClass::Register<HeroFigure>("HeroFigure");
    ComponentClass::Register<OnlyWhile>("OnlyWhile");
    ComponentClass::Register<JoystickLayer>("JoystickLayer");
    ComponentClass::Register<ManagerDragonfall>("ManagerDragonfall");
    // ManagerGenericPopup::Show looks for this component on the root of the window it has built,
    // so the popup depends on this entry.
    ComponentClass::Register<ManagerGenericPopup>("ManagerGenericPopup");
    // Registered although it only holds settings, since layouts carry it like other components.
    ComponentClass::Register<ParticlesFire>("ParticlesFire");
    ComponentClass::Register<SpecialElevatorScroll>("SpecialElevatorScroll");
    ComponentClass::Register<SpecialSkyfall>("SpecialSkyfall");
    ComponentClass::Register<SubmarineController>("SubmarineController");
    ComponentClass::Register<TiledDrift>("TiledDrift");
    ComponentClass::Register<UIShipPalmaya>("UIShipPalmaya");
    ComponentClass::Register<UIShortcutSkip>("UIShortcutSkip");
}
