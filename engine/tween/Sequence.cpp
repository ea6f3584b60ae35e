/*
 * Builds a time line by giving each tween a start time inside its sequence and handing both to the
 * service, which keeps the parts sorted. Calls become timers of length 0. Waiting just makes the
 * sequence longer.
 */
#include <algorithm>

#include "engine/tween/Tween.h"
#include "engine/tween/TweenService.h"

Sequence::Sequence() : Tween(TweenService::Get().Make(TweenService::Kind::Sequence, 0, nullptr)) {}

Sequence::Sequence(Handled& owner) : Tween(TweenService::Get().Make(TweenService::Kind::Sequence, 0, &owner)) {}

Sequence& Sequence::Append(Tween tween) {
    // After 2 s of parts, both the appended tween and a later Join begin at 2 s.
    if (auto* node = TweenService::Get().Find(handle_)) node->lastAppended = node->length;
    return Join(tween);
}

Sequence& Sequence::Join(Tween tween) {
    const auto* node = TweenService::Get().Find(handle_);
    // Asked even without a sequence, so that the tween is dropped too.
    TweenService::Get().Insert(handle_, node != nullptr ? node->lastAppended : 0, tween.handle_);
    return *this;
}

Sequence& Sequence::Insert(double at, Tween tween) {
    TweenService::Get().Insert(handle_, TweenService::ToMicros(at), tween.handle_);
    return *this;
}

Sequence& Sequence::Wait(double seconds) {
    TweenService::Get().Lengthen(handle_, TweenService::ToMicros(seconds));
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) {
    return Append(After(0, std::move(call)));
}

Sequence& Sequence::CallAt(double at, std::function<void()> call) {
    return Insert(at, After(0, std::move(call)));
}
