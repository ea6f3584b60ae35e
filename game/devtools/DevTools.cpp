#include "DevTools.h"

void DevTools::Register() {}
