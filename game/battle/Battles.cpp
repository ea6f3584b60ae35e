#include "Battles.h"

void Battles::Register() {}
