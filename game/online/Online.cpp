#include "Online.h"

void Online::Register() {}
