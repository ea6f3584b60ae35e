#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/audio/Sound.h"

class SoundReader;

// One line of sound that is heard: a sound, its repetitions, and what comes after it, without a gap of a single sample.
// Samples are handed on a good second ahead, so that a long frame is not heard. Music that is interrupted dies away
// over half a second, while what comes next plays already, and comes back likewise. Short sounds take a hundredth of a
// second, since a sudden jump would be heard as a click.
class Playback {
  public:
    struct Piece {
        std::shared_ptr<Sound> sound;
        bool loops = false;
    };

    Playback();
    ~Playback();
    Playback(const Playback&) = delete;
    Playback& operator=(const Playback&) = delete;

    // A soft beginning takes the edge off the first note, and off a sound that begins in the middle of a wave.
    enum class Beginning { Sharp, Soft };
    void Start(Piece piece, Beginning beginning = Beginning::Sharp);
    // Follows the present piece, which ends with the pass that is heard now.
    void SetNext(Piece piece);
    void SetLoop(bool loops);
    void SetPosition(double seconds);
    void SetGain(float gain);
    void Pause();
    void Resume();
    void Stop();

    enum class State { Idle, Playing, Paused };
    State GetState() const { return state_; }
    double Position() const;  // in the sound that is heard

    // Told when the next piece has become the present one.
    std::function<void(const Piece&)> onNext;

    // Called once a frame by the device: hands on more samples, and notices what has ended.
    void Feed();
    // The device changes: lets go of the old one, and goes on with the new one at the same place.
    void LeaveDevice();
    void EnterDevice();

  private:
    // Samples that were handed on. A pass is one way through a sound.
    struct Chunk {
        uint32_t buffer = 0;
        int frames = 0;
        int pass = 0;
        bool isNext = false;  // belongs to the piece that follows
        double start = 0;     // seconds in its sound
    };
    const Piece& Reading() const { return readsNext_ ? next_ : now_; }
    void BeginAt(double seconds, double riseSeconds);
    bool IsMusic() const;
    void Rise(std::vector<int16_t>& samples);
    void FadeAway();
    void Replan();
    void TakeBackPlayed();
    void TakeBackAll();
    bool HandOn();
    bool BeginPass();
    double Ahead() const;
    void Heard(const Chunk& chunk);

    uint32_t source_ = 0;
    float gain_ = 1;
    State state_ = State::Idle;
    Piece now_, next_;

    int rate_ = 0;  // of everything handed on since the start
    std::unique_ptr<SoundReader> reader_;
    bool readsNext_ = false;  // the reader is ahead of what is heard
    int pass_ = 0;
    double readFrom_ = 0;  // where the next chunk begins
    std::deque<Chunk> chunks_;
    int rise_ = 0, toRise_ = 0;  // frames from silence to the full level, and those that are left
    int64_t played_ = 0;         // frames since it began or went on, but for what is handed on
    double leftAt_ = 0;          // while there is no device, or a pause
};
