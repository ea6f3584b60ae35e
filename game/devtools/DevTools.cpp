#include "DevTools.h"

#include "MiniPortraitSerializer.h"

void DevTools::Register() {
    ComponentClass::Register<MiniPortraitSerializer>("MiniPortraitSerializer");
}
