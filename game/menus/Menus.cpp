#include "Menus.h"

void Menus::Register() {}
