#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/SkeletonBody.h"

// How one body stands at this moment: what plays on its tracks, what it wears, and where that puts its bones. Copies go
// on from the same moment. The body is the caller's, and the same in every call until Reset.
class SkeletonPose {
  public:
    // At rest, in its own pictures, with nothing playing.
    void Reset(const SkeletonBody& body);
    bool IsReady() const { return !slots_.empty(); }

    struct Turn {
        int animation = 0;
        bool loops = false;
    };
    // The body comes from its present pose to that of the animation within a moment. Colours change at once: what one
    // animation hides must not shine through the next. Higher tracks win where several change the same thing.
    void Play(const SkeletonBody& body, int track, Turn turn);
    // After what plays now; after this round of it when it repeats.
    void Queue(const SkeletonBody& body, int track, Turn turn);
    void Stop(const SkeletonBody& body, int track) { Play(body, track, {-1, false}); }
    void Clear(const SkeletonBody& body);
    int Playing(int track) const;  // the last one that began; -1 for none
    // Ends the way from one animation to the next at once.
    void Settle();

    void Wear(const SkeletonBody& body, const std::vector<std::string>& skins);

    // False when nothing has moved.
    bool Advance(const SkeletonBody& body, float seconds);

    struct Slot {
        int picture = -1;
        Color color;
    };
    // Where each bone is, and what each slot shows.
    const std::vector<Transform>& Bones(const SkeletonBody& body);
    const std::vector<Slot>& Slots() const { return slots_; }

  private:
    struct Track {
        Turn turn{-1, false};
        double time = 0;
        std::vector<Turn> queue;
    };
    void Begin(const SkeletonBody& body, Track& track, Turn turn, double time);
    bool Advance(const SkeletonBody& body, Track& track, float seconds);
    void Refresh(const SkeletonBody& body);
    void Apply(const SkeletonBody& body, const SkeletonBody::TimeLine& line, float time);
    void BlendFormer();

    std::vector<Track> tracks_;
    std::vector<SkeletonBody::Place> places_;
    std::vector<Transform> bones_;
    std::vector<Slot> slots_;
    bool isStale_ = true;

    // The pose from which the present animation takes over, and how far it has.
    std::vector<SkeletonBody::Place> formerPlaces_;
    float takenOver_ = 1;
};
