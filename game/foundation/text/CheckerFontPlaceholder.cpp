/*
 * Rebuilds its list about every 1.5 seconds from the labels that have no `RuntimeFontSetter` on
 * their object.
 */
#include "game/foundation/text/CheckerFontPlaceholder.h"

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "game/foundation/text/RuntimeFontSetter.h"

namespace {

constexpr float SecondsBetweenChecks = 1.5f;

}  // namespace

void CheckerFontPlaceholder::Update() {
    timer_ += Time::Delta();
    if (timer_ < SecondsBetweenChecks) return;
    timer_ = 0;
    // Emptied first, so labels that have since gained a setter drop out.
    results.clear();
    for (const Label* label : World::Collect<Label>(Object::Which::All)) {
        if (label->Owner().Get<RuntimeFontSetter>() == nullptr) results.push_back(&label->Owner());
    }
}
