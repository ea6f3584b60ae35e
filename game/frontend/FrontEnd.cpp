#include "FrontEnd.h"

#include "FrontEndSamples.h"
#include "UICustomConfiguration.h"
#include "UISpecsCheck.h"
#include "UIStarterSelection.h"
#include "WidgetSlotData.h"

void FrontEnd::Register() {
    ComponentClass::Register<UICustomConfiguration>("UICustomConfiguration");
    ComponentClass::Register<UISpecsCheck>("UISpecsCheck");
    ComponentClass::Register<UIStarterSelection>("UIStarterSelection");
    ComponentClass::Register<WidgetSlotData>("WidgetSlotData");
    ComponentClass::Register<WidgetSlotStarter>("WidgetSlotStarter");
    FrontEndSamples::Add();
}
