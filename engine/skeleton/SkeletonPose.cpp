/*
 * Keeps the clocks of the playing animations and works out the pose from them only when it is
 * needed. Changes in what plays mark the pose stale; Refresh then starts from the rest places,
 * applies the tracks from low to high, blends with the former pose and makes the transforms last.
 * Play and Advance both start animations through Begin, which is where a blend starts. Pictures
 * stay outside all this, as Wear writes them straight into the slots.
 */
#include "engine/skeleton/SkeletonPose.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// From one animation to the next.
constexpr float BlendSeconds = 0.1f;

struct Value {
    float parts[4];
};

// Needs at least one key, sorted by time. Before the first and after the last key, the nearest
// value holds. With keys at 0, 1, 1 and 2, time 1 takes the later of the equal ones, so the value
// jumps there. The next key is strictly later than the one before, so the division never meets
// zero.
Value ValueAt(const std::vector<SkeletonBody::Key>& keys, float time) {
    const auto next = std::ranges::upper_bound(keys, time, {}, &SkeletonBody::Key::time);
    const SkeletonBody::Key& before = next == keys.begin() ? keys.front() : *std::prev(next);
    Value value;
    std::ranges::copy(before.value, value.parts);
    if (next == keys.begin() || next == keys.end() || next->isSudden) return value;
    const float way = Eased(next->ease, (time - before.time) / (next->time - before.time));
    for (int i = 0; i < 4; ++i) value.parts[i] += (next->value[i] - value.parts[i]) * way;
    return value;
}

// The shorter way round.
float TurnBetween(float from, float to, float way) {
    // From 350 to 10 the difference of -340 becomes 20, so half way is 360 and not 180.
    return from + std::remainder(to - from, 360.0f) * way;
}

}  // namespace

void SkeletonPose::Reset(const SkeletonBody& body) {
    tracks_.clear();
    places_.resize(body.bones.size());
    bones_.resize(body.bones.size());
    slots_.resize(body.slots.size());
    formerPlaces_.resize(body.bones.size());
    takenOver_ = 1;
    isStale_ = true;
    Wear(body, {});
}

void SkeletonPose::Wear(const SkeletonBody& body, const std::vector<std::string>& skins) {
    for (size_t i = 0; i < slots_.size(); ++i) slots_[i].picture = body.slots[i].picture;
    for (const std::string& name : skins) {
        const int skin = SkeletonBody::Find(body.skins, name);
        if (skin < 0) continue;
        for (const auto& [slot, picture] : body.skins[static_cast<size_t>(skin)].pictures)
            slots_[static_cast<size_t>(slot)].picture = picture;
    }
}

void SkeletonPose::Play(const SkeletonBody& body, int track, Turn turn) {
    if (track < 0 || track > 100) return;
    if (static_cast<int>(tracks_.size()) <= track) tracks_.resize(static_cast<size_t>(track) + 1);
    Track& played = tracks_[static_cast<size_t>(track)];
    played.queue.clear();
    Begin(body, played, turn, 0);
}

void SkeletonPose::Queue(const SkeletonBody& body, int track, Turn turn) {
    // An animation that has reached its end still counts as playing, so the new one then waits for
    // the next Advance.
    if (Playing(track) < 0) return Play(body, track, turn);
    tracks_[static_cast<size_t>(track)].queue.push_back(turn);
}

void SkeletonPose::Begin(const SkeletonBody& body, Track& track, Turn turn, double time) {
    const bool moved = std::ranges::any_of(tracks_, [](const Track& one) { return one.turn.animation >= 0; });
    // The pose must be caught while the track still has its old turn, as Refresh reads the tracks.
    // When several begin at one moment, as in Clear, the later ones refresh with takenOver_ at 0,
    // which gives the same former pose again.
    if (moved) {
        if (isStale_) Refresh(body);
        formerPlaces_ = places_;
        takenOver_ = 0;
    }
    track.turn = turn;
    track.time = time;
    isStale_ = true;
}

void SkeletonPose::Clear(const SkeletonBody& body) {
    for (Track& track : tracks_) Begin(body, track, {-1, false}, 0);
    tracks_.clear();
}

int SkeletonPose::Playing(int track) const {
    return track >= 0 && track < static_cast<int>(tracks_.size()) ? tracks_[static_cast<size_t>(track)].turn.animation
                                                                  : -1;
}

void SkeletonPose::Settle() {
    if (std::exchange(takenOver_, 1.0f) < 1) isStale_ = true;
}

bool SkeletonPose::Advance(const SkeletonBody& body, float seconds) {
    if (seconds <= 0) return false;
    // Noted before the step, because the step that completes the blend still moves the bones. 0.02
    // seconds add 0.2.
    const bool takesOver = takenOver_ < 1;
    takenOver_ = std::min(takenOver_ + seconds / BlendSeconds, 1.0f);
    bool moves = takesOver;
    // Every track must go on, so this is no ||, which would skip those after the first that moved.
    for (Track& track : tracks_) moves |= Advance(body, track, seconds);
    isStale_ |= moves;
    return moves;
}

bool SkeletonPose::Advance(const SkeletonBody& body, Track& track, float seconds) {
    if (track.turn.animation < 0) return false;
    const auto length = [&] { return body.animations[static_cast<size_t>(track.turn.animation)].seconds; };
    const double before = track.time;
    track.time += seconds;
    // Time left over carries on: 1.25 seconds into an animation of 1 second, the next one starts
    // at 0.25. Each pass takes one from the queue, so this ends even when animations have no
    // length.
    while (!track.queue.empty() && track.time >= length()) {
        const Turn next = track.queue.front();
        track.queue.erase(track.queue.begin());
        Begin(body, track, next, track.time - length());
    }
    // A loop of no length stays at 0, as fmod by zero gives no number. Without a loop, time stops
    // at the end, where it no longer counts as movement.
    if (track.turn.loops) track.time = length() > 0 ? std::fmod(track.time, length()) : 0;
    track.time = std::min(track.time, static_cast<double>(length()));
    return track.time != before;
}

const std::vector<Transform>& SkeletonPose::Bones(const SkeletonBody& body) {
    if (isStale_) Refresh(body);
    return bones_;
}

void SkeletonPose::Refresh(const SkeletonBody& body) {
    isStale_ = false;
    for (size_t i = 0; i < places_.size(); ++i) places_[i] = body.bones[i].place;
    for (size_t i = 0; i < slots_.size(); ++i) slots_[i].color = body.slots[i].color;
    for (const Track& track : tracks_) {
        if (track.turn.animation < 0) continue;
        for (const SkeletonBody::TimeLine& line : body.animations[static_cast<size_t>(track.turn.animation)].lines)
            Apply(body, line, static_cast<float>(track.time));
    }
    if (takenOver_ < 1) BlendFormer();
    body.PlaceBones(places_, bones_);
}

// Keys are relative to rest: moves and turns are added, scales and colours multiplied. A rest turn
// of 30 and a key of 15 give 45; a rest scale of 2 and a key of 1.5 give 3. As this starts from
// rest and not from the present place, a higher track replaces what a lower one did.
void SkeletonPose::Apply(const SkeletonBody& body, const SkeletonBody::TimeLine& line, float time) {
    const auto [parts] = ValueAt(line.keys, time);
    const auto target = static_cast<size_t>(line.target);
    if (line.change == SkeletonBody::Change::Color) {
        slots_[target].color = body.slots[target].color * Color{parts[0], parts[1], parts[2], parts[3]};
        return;
    }
    const SkeletonBody::Place& rest = body.bones[target].place;
    SkeletonBody::Place& place = places_[target];
    if (line.change == SkeletonBody::Change::Move) place.at = rest.at + Vec2{parts[0], parts[1]};
    if (line.change == SkeletonBody::Change::Turn) place.turn = rest.turn + parts[0];
    if (line.change == SkeletonBody::Change::Scale) place.scale = rest.scale * Vec2{parts[0], parts[1]};
}

void SkeletonPose::BlendFormer() {
    for (size_t i = 0; i < places_.size(); ++i) {
        const SkeletonBody::Place& former = formerPlaces_[i];
        places_[i].at = Lerp(former.at, places_[i].at, takenOver_);
        places_[i].turn = TurnBetween(former.turn, places_[i].turn, takenOver_);
        places_[i].scale = Lerp(former.scale, places_[i].scale, takenOver_);
    }
}
