/*
 * Gives testers on a phone a menu of nine actions, each a single call into another part of the
 * game. The buttons hold no state of their own. Buttons 4, 8 and 9 clear the account link, the
 * purchase log and the cloud data as soon as they are pressed, with no question asked here.
 */
#include "game/devtools/bars/MobileDebugButtons.h"

#include "engine/core/Log.h"
#include "game/devtools/bars/FrameCounter.h"
#include "game/devtools/menu/PreparedSaves.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PurchaseLog.h"
#include "game/overworld/MapAutomata.h"

// The layout finds the methods by these strings, so a changed number has to change in both places.
void MobileDebugButtons::Declare(Fields<MobileDebugButtons>& fields) {
    fields("menu", &MobileDebugButtons::menu);
    fields.Action("Toggle", &MobileDebugButtons::Toggle);
    fields.Action("Button1", &MobileDebugButtons::Button1);
    fields.Action("Button2", &MobileDebugButtons::Button2);
    fields.Action("Button3", &MobileDebugButtons::Button3);
    fields.Action("Button4", &MobileDebugButtons::Button4);
    fields.Action("Button5", &MobileDebugButtons::Button5);
    fields.Action("Button6", &MobileDebugButtons::Button6);
    fields.Action("Button7", &MobileDebugButtons::Button7);
    fields.Action("Button8", &MobileDebugButtons::Button8);
    fields.Action("Button9", &MobileDebugButtons::Button9);
}

void MobileDebugButtons::Created() {
    Owner().Keep();
    // Button3 only toggles a counter that exists, so one is made sure of here.
    FrameCounter::Ensure();
}

void MobileDebugButtons::Button1() {
    // The flag belongs to MapAutomata, so the tour goes on when this menu is closed.
    MapAutomata::automataActive = !MapAutomata::automataActive;
}

void MobileDebugButtons::Button2() {
    Configuration::UnloadUnusedAssetsIfPossible(true);
}

void MobileDebugButtons::Button3() {
    FrameCounter::Toggle();
}

void MobileDebugButtons::Button4() {
    MobileAccounts::ClearLinkedMobileAccount();
}

void MobileDebugButtons::Button5() {
    CloudCopy::UploadCorruptedSaveData();
}

void MobileDebugButtons::Button6() {
    PreparedSaves::WriteRichGames();
}

void MobileDebugButtons::Button7() {
    // The list goes to the log, not to the screen.
    Log::Info(PurchaseLog::AsText());
}

void MobileDebugButtons::Button8() {
    PurchaseLog::ClearPremiumPurchasesLog();
}

void MobileDebugButtons::Button9() {
    CloudCopy::DeleteCloudData();
}
