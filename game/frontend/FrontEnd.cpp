#include "FrontEnd.h"

#include "BootScreens.h"
#include "ManagerTitle.h"
#include "UIContentProblem.h"
#include "UICustomConfiguration.h"
#include "UIData.h"
#include "UIMenuSettings.h"
#include "UINoticeSave.h"
#include "UIPrefabLoader.h"
#include "UIPreloader.h"
#include "UISaveNotification.h"
#include "UISpecsCheck.h"
#include "UIStarterSelection.h"
#include "WidgetSlotData.h"

namespace {

Object* ShowSaveNotice(std::function<void()> closed) {
    UINoticeSave* notice = UIPrefabLoader::Spawn<UINoticeSave>("ui-notice-save");
    if (notice == nullptr) return nullptr;
    notice->Show(std::move(closed));
    return &notice->Owner();
}

Object* ShowNotices(std::function<void()> closed) {
    if (!UIContentProblem::IsThere()) return ShowSaveNotice(std::move(closed));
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
    ComponentClass::Register<UIContentProblem>("UIContentProblem");
    ComponentClass::Register<UICustomConfiguration>("UICustomConfiguration");
    ComponentClass::Register<UIData>("UIData");
    ComponentClass::Register<UIMenuSettings>("UIMenuSettings");
    ComponentClass::Register<UIModeSelection>("UIModeSelection");
    ComponentClass::Register<UINoticeSave>("UINoticeSave");
    ComponentClass::Register<UIPreloader>("UIPreloader");
    ComponentClass::Register<UISaveNotification>("UISaveNotification");
    ComponentClass::Register<UISpecsCheck>("UISpecsCheck");
    ComponentClass::Register<UIStarterSelection>("UIStarterSelection");
    ComponentClass::Register<WidgetSlotData>("WidgetSlotData");
    ComponentClass::Register<WidgetSlotStarter>("WidgetSlotStarter");
    AnswerBoot();
}
