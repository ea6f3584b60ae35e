#include "UIHand.h"

void UIHand::Declare(Fields<UIHand>&) {}

void UIHand::Show(Action arrived) {
    if (arrived) arrived();
}

void UIHand::Hide(float, Action left) {
    if (left) left();
}

void UIHand::RefreshHandSkins(const DatabaseItems::Entry*, std::string_view, bool) {}

void UIHand::Throw(const DatabaseItems::Entry&, std::string_view, Action thrown, Action finished) {
    thrown();
    finished();
}

void UIHand::ClearHandSkeleton() {}
