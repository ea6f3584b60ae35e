#include "SetPieces.h"

#include "Bobbing.h"
#include "CloudMove.h"
#include "ControllerPrologue.h"
#include "ControllerZurovAirshipBattle.h"
#include "ControllerZurovAirshipHit.h"
#include "ControllerZurovFinalBattle.h"
#include "EntityLeavesGenerator.h"
#include "HeroFigure.h"
#include "JoystickLayer.h"
#include "ManagerDragonfall.h"
#include "ManagerGenericPopup.h"
#include "ParticlesFire.h"
#include "SpecialElevatorScroll.h"
#include "SpecialSkyfall.h"
#include "SubmarineController.h"
#include "TiledDrift.h"
#include "UIShipPalmaya.h"
#include "UIShortcutSkip.h"

void SetPieces::Register() {
    ComponentClass::Register<Bobbing>("Bobbing");
    ComponentClass::Register<CloudMove>("CloudMove");
    ComponentClass::Register<ControllerPrologue>("ControllerPrologue");
    ComponentClass::Register<ControllerZurovAirshipBattle>("ControllerZurovAirshipBattle");
    ComponentClass::Register<ControllerZurovAirshipHit>("ControllerZurovAirshipHit");
    ComponentClass::Register<ControllerZurovFinalBattle>("ControllerZurovFinalBattle");
    ComponentClass::Register<EntityLeavesGenerator>("EntityLeavesGenerator");
    ComponentClass::Register<HeroFigure>("HeroFigure");
    ComponentClass::Register<JoystickLayer>("JoystickLayer");
    ComponentClass::Register<ManagerDragonfall>("ManagerDragonfall");
    ComponentClass::Register<ManagerGenericPopup>("ManagerGenericPopup");
    ComponentClass::Register<ParticlesFire>("ParticlesFire");
    ComponentClass::Register<SpecialElevatorScroll>("SpecialElevatorScroll");
    ComponentClass::Register<SpecialSkyfall>("SpecialSkyfall");
    ComponentClass::Register<SubmarineController>("SubmarineController");
    ComponentClass::Register<TiledDrift>("TiledDrift");
    ComponentClass::Register<UIShipPalmaya>("UIShipPalmaya");
    ComponentClass::Register<UIShortcutSkip>("UIShortcutSkip");
}
