/*
 * Ties the front end to the rest of the program: it registers its components by name and fills
 * `BootScreens::link`, through which the boot scenes open notices and the title without knowing
 * these classes. A notice takes a `closed` callback and returns its object. Null means that
 * nothing is on screen and the callback won't come, so the caller has to go on by itself.
 */
#include "game/frontend/FrontEnd.h"

#include "game/foundation/start/BootScreens.h"
#include "game/frontend/custom/UICustomConfiguration.h"
#include "game/frontend/ManagerTitle.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/frontend/SharedEvening.h"
#include "game/frontend/starter/UIStarterSelection.h"
#include "game/frontend/UIContentProblem.h"
#include "game/frontend/UIData.h"
#include "game/frontend/UINoticeSave.h"
#include "game/frontend/UIOpenAlready.h"
#include "game/frontend/UIPreloader.h"
#include "game/frontend/UISaveNotification.h"
#include "game/frontend/UISpecsCheck.h"
#include "game/frontend/WidgetSlotData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

Object* ShowSaveNotice(std::function<void()> closed) {
    UINoticeSave* notice = UIPrefabLoader::Spawn<UINoticeSave>("ui-notice-save");
    if (notice == nullptr) return nullptr;
    notice->Show(std::move(closed));
    return &notice->Owner();
}

Object* ShowNotices(std::function<void()> closed) {
    // Here a null is passed back, and the caller deals with it.
    if (!UIContentProblem::IsThere()) return ShowSaveNotice(std::move(closed));
    // The save notice follows when the content problem is closed. By then the caller has long had
    // its object, so a null can't be reported any more and `closed` is called here instead. The
    // lambda hands on a copy of `closed`, which leaves its own intact for that.
    return UIContentProblem::Show([closed = std::move(closed)] {
        if (ShowSaveNotice(closed) == nullptr) closed();
    });
}

void AnswerBoot() {
    BootScreens::link.Fill(
        {.showSaveNotice = ShowNotices, .openTitle = [] { UIPrefabLoader::SpawnObject("ui-title"); }});
}

}  // namespace

void FrontEnd::Register() {
    ComponentClass::Register<ManagerTitle>("ManagerTitle");
    ComponentClass::Register<SharedEvening>("SharedEvening");
    ComponentClass::Register<UIContentProblem>("UIContentProblem");
    ComponentClass::Register<UICustomConfiguration>("UICustomConfiguration");
    ComponentClass::Register<UIData>("UIData");
    ComponentClass::Register<UIMenuSettings>("UIMenuSettings");
    ComponentClass::Register<UIModeSelection>("UIModeSelection");
    ComponentClass::Register<UINoticeSave>("UINoticeSave");
    ComponentClass::Register<UIOpenAlready>("UIOpenAlready");
    ComponentClass::Register<UIPreloader>("UIPreloader");
    ComponentClass::Register<UISaveNotification>("UISaveNotification");
    ComponentClass::Register<UISpecsCheck>("UISpecsCheck");
    ComponentClass::Register<UIStarterSelection>("UIStarterSelection");
    ComponentClass::Register<WidgetSlotData>("WidgetSlotData");
    ComponentClass::Register<WidgetSlotStarter>("WidgetSlotStarter");
    // From here on `BootScreens::link` has its answers; the boot scenes need them before they show
    // a notice or the title.
    AnswerBoot();
}
