/*
 * Ties the developer's tools to the game. Register makes their classes known by name, adds a
 * start-up step for what the flags ask for, and fills a link of callbacks, so that code outside
 * can open the menu or write to the console without knowing their classes. It has to run before
 * the start-up reaches that step and before a layout that names one of these classes is built.
 * BuildScene serves the two battle scenes for developers, which share one layout and differ in a
 * single flag.
 */
#include "game/devtools/DevTools.h"

#include "engine/scene/World.h"
#include "game/core/Startup.h"
#include "game/devtools/bars/DeveloperConsole.h"
#include "game/devtools/bars/FrameCounter.h"
#include "game/devtools/bars/MapDebugger.h"
#include "game/devtools/bars/MapTools.h"
#include "game/devtools/bars/MobileDebugButtons.h"
#include "game/devtools/bars/UIDebugBar.h"
#include "game/devtools/bars/UIDebugPostprocessing.h"
#include "game/devtools/menu/UIDebugger.h"
#include "game/devtools/setter/BattleSetter.h"
#include "game/devtools/setter/ManagerAnimTest.h"
#include "game/devtools/setter/MiniPortraitSerializer.h"
#include "game/devtools/setter/PositionInspector.h"
#include "game/devtools/setter/RTInspector.h"
#include "game/devtools/setter/StreamingTest.h"
#include "game/devtools/setter/TempSDSetter.h"
#include "game/devtools/setter/TestData.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/foundation/start/ManagerInitialization.h"
#include "game/overworld/dialogue/DialogueTargetScanner.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// The string is what a class is found by, so it has to stay the same as in the layouts even if the
// class is renamed.
void RegisterClasses() {
    ComponentClass::Register<BattleSetter>("BattleSetter");
    ComponentClass::Register<DeveloperConsole>("DeveloperConsole");
    ComponentClass::Register<FrameCounter>("FrameCounter");
    ComponentClass::Register<ManagerAnimTest>("ManagerAnimTest");
    ComponentClass::Register<MapDebugger>("MapDebugger");
    ComponentClass::Register<MiniPortraitSerializer>("MiniPortraitSerializer");
    ComponentClass::Register<MobileDebugButtons>("MobileDebugButtons");
    ComponentClass::Register<PositionInspector>("PositionInspector");
    ComponentClass::Register<RTInspector>("RTInspector");
    ComponentClass::Register<StreamingTest>("StreamingTest");
    ComponentClass::Register<TempSDSetter>("TempSDSetter");
    ComponentClass::Register<TestData>("TestData");
    ComponentClass::Register<UIDebugBar>("UIDebugBar");
    ComponentClass::Register<UIDebugger>("UIDebugger");
    ComponentClass::Register<UIDebugPostprocessing>("UIDebugPostprocessing");
}

// The flags are read when the start-up step runs, not when Register adds it, so those turned on in
// between still count.
void CreateWhatFlagsAskFor() {
    if (Configuration::DEBUG_POSTPROCESSING_MODE) UIPrefabLoader::SpawnObject("ui-debug-postprocessing");
    if (Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER)
        Object::Create("DialogueTargetScanner").Add<DialogueTargetScanner>();
}

// Asking twice leaves the first bar in place; UIDebugBar sets its instance when it is created.
void OpenDebugBar() {
    if (!UIDebugBar::instance) UIPrefabLoader::SpawnObject("ui-debug-bar");
}

}  // namespace

void DevTools::Register() {
    // Static because MapDeveloperHooks::current holds its address long after Register has
    // returned.
    static MapTools mapTools;
    RegisterClasses();
    Startup::Add(Startup::Step::Fonts, "", CreateWhatFlagsAskFor);
    DeveloperTools::link.Fill({.openMenu = UIDebugger::Create,
                               .closeMenu = UIDebugger::Remove,
                               .isMenuOpen = UIDebugger::IsRunning,
                               .openDebugBar = OpenDebugBar,
                               .tellConsole = DeveloperConsole::LogAssetDepot});
    MapDeveloperHooks::current = &mapTools;
}

bool DevTools::IsOverlay(std::string_view name) {
    return name == "ui-developer-console" || name == "ui-mobile-debug-buttons";
}

bool DevTools::BuildScene(std::string_view name) {
    // The name is tested first, so an unknown one builds nothing and leaves the world as it was.
    if ((name != "test-battle" && name != "SETTER") || !GameLayouts::BuildScene("SceneInitialization")) return false;
    // The objects exist only once the scene is built, so the choice between "test-battle" and
    // "SETTER" is written into them afterwards.
    for (ManagerInitialization* start : World::Collect<ManagerInitialization>(Object::Which::All)) {
        start->battle = true;
        start->developerSetter = name == "SETTER";
    }
    return true;
}
