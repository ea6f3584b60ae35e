/*
 * Moves a row of parts by the same step in each tick, and takes a part that reaches the right
 * limit back to the left end.
 */
#include "game/ui/parts/GenericBackgroundLine.h"

#include "engine/core/Time.h"

void GenericBackgroundLine::Declare(Fields<GenericBackgroundLine>& fields) {
    fields("parts", &GenericBackgroundLine::parts);
    fields("partLength", &GenericBackgroundLine::partLength);
    fields("movement", &GenericBackgroundLine::movement);
}

void GenericBackgroundLine::Started() {
    if (parts.size() < 2) return;
    firstPart_ = parts.front();
    deadLocationX_ = parts.back()->Rect().Position().x + partLength;
}

void GenericBackgroundLine::Update() {
    if (!firstPart_) return;
    for (int i = 0; i < Time::TargetTicks(); ++i) Step();
}

void GenericBackgroundLine::Step() {
    for (const Ref<Object>& part : parts) part->Rect().SetPosition(part->Rect().Position() + movement);
    // A loop of its own, since firstPart_ must have moved before another is placed by it. From 0,
    // 100 and 200 with length 100, the limit is 300: the last part arrives there with the first at
    // 100, and goes to 0.
    for (const Ref<Object>& part : parts) {
        if (part->Rect().Position().x < deadLocationX_) continue;
        part->Rect().SetX(firstPart_->Rect().Position().x - partLength);
        firstPart_ = part;
    }
}
