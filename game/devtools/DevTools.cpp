#include "DevTools.h"

#include "BattleSetter.h"
#include "DeveloperConsole.h"
#include "DeveloperTools.h"
#include "DialogueTargetScanner.h"
#include "FrameCounter.h"
#include "GameLayouts.h"
#include "ManagerAnimTest.h"
#include "ManagerInitialization.h"
#include "MapDebugger.h"
#include "MapTools.h"
#include "MiniPortraitSerializer.h"
#include "MobileDebugButtons.h"
#include "PositionInspector.h"
#include "RTInspector.h"
#include "Startup.h"
#include "StreamingTest.h"
#include "TempSDSetter.h"
#include "TestData.h"
#include "UIDebugBar.h"
#include "UIDebugger.h"
#include "UIDebugPostprocessing.h"
#include "UIPrefabLoader.h"
#include "World.h"

namespace {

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

void CreateWhatFlagsAskFor() {
    if (Configuration::DEBUG_POSTPROCESSING_MODE) UIPrefabLoader::SpawnObject("ui-debug-postprocessing");
    if (Configuration::DEBUG_USE_DIALOGUE_TARGET_SCANNER)
        Object::Create("DialogueTargetScanner").Add<DialogueTargetScanner>();
}

void OpenDebugBar() {
    if (!UIDebugBar::instance) UIPrefabLoader::SpawnObject("ui-debug-bar");
}

}  // namespace

void DevTools::Register() {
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
    if ((name != "test-battle" && name != "SETTER") || !GameLayouts::BuildScene("SceneInitialization")) return false;
    for (ManagerInitialization* start : World::Collect<ManagerInitialization>(Object::Which::All)) {
        start->battle = true;
        start->developerSetter = name == "SETTER";
    }
    return true;
}
