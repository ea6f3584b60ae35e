#include "FrontEnd.h"

void FrontEnd::Register() {
}
