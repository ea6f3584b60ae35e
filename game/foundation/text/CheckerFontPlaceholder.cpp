#include "CheckerFontPlaceholder.h"

#include "Label.h"
#include "RuntimeFontSetter.h"
#include "Time.h"
#include "World.h"

namespace {

constexpr float SecondsBetweenChecks = 1.5f;

}  // namespace

void CheckerFontPlaceholder::Update() {
    timer_ += Time::Delta();
    if (timer_ < SecondsBetweenChecks) return;
    timer_ = 0;
    results.clear();
    for (const Label* label : World::Collect<Label>(Object::Which::All)) {
        if (label->Owner().Get<RuntimeFontSetter>() == nullptr) results.push_back(&label->Owner());
    }
}
