#include "UIPostBattleCapture.h"

#include "CapturedUnit.h"

void UIPostBattleCapture::Declare(Fields<UIPostBattleCapture>&) {}

void UIPostBattleCapture::Show(const Unit& unit, std::function<void()> completion) {
    CapturedUnit captured(unit);
    if (!captured.JoinParty()) captured.GoToStorage();
    completion();
}
