#include "FrontEnd.h"

#include "Fields.h"
#include "FrontEndSamples.h"
#include "WidgetSlotData.h"

void FrontEnd::Register() {
    ComponentClass::Register<WidgetSlotData>("WidgetSlotData");
    FrontEndSamples::Add();
}
