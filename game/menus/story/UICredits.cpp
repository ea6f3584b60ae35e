#include "UICredits.h"

#include "SaveData.h"

namespace {

constexpr float Length = 21500;
constexpr double QuickSeconds = 190, SlowSeconds = 360;

}  // namespace

void UICredits::Declare(Fields<UICredits>& fields) {
    fields("container", &UICredits::container);
    fields("maleImages", &UICredits::maleImages);
    fields("femaleSprites", &UICredits::femaleSprites);
}

void UICredits::Perform(const VerbLine& line) {
    constexpr float UsualSeconds = 6;
    if (line.Text(1) == "showpartial") ShowPartial(line.Float(2).value_or(UsualSeconds));
    if (line.Text(1) == "showfull") ShowFull();
    if (line.Text(1) == "kill") Kill();
}

void UICredits::Started() {
    if (!SaveData::current || SaveData::current->IsPlayerMale()) return;
    for (size_t i = 0; i < std::min(maleImages.size(), femaleSprites.size()); ++i)
        maleImages[i]->SetSprite(femaleSprites[i]);
}

void UICredits::ShowPartial(float seconds) {
    Roll(QuickSeconds, seconds);
}

void UICredits::ShowFull() {
    Roll(SlowSeconds, SlowSeconds);
}

void UICredits::Roll(double seconds, double holdSeconds) {
    blockingEventProgress = true;
    Tween::MoveY(*container, Length, seconds).SetEase(Ease::Linear).SetId(*this);
    Tween::After(*this, holdSeconds, [this] { blockingEventProgress = false; }).SetId(*this);
}

void UICredits::Kill() {
    Tween::Kill(*this);
    Owner().SetActive(false);
    StoryScene::Kill();
}
