/*
 * Plays pieces by decoding short chunks through a SoundReader and queueing them on an AL source,
 * ahead of what is heard. The deque of chunks mirrors the source's queue, and each chunk knows its
 * pass, its start and whether it belongs to the next piece; position and change of piece are
 * worked out from that. Feed keeps the queue filled once a frame. A jump, pause or stop gives the
 * source to the device to fade and leaves source_ at 0, until BeginAt makes a new one.
 */
#include "engine/audio/Playback.h"

#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <utility>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/SoundReader.h"

namespace {

// From nothing, the first Feed hands on two chunks of 0.25 s and reaches 0.5 s; later ones add one
// each until 1.5 s are queued.
constexpr double SecondsAhead = 1.5, LeastSecondsAhead = 0.5;
constexpr double ChunkSeconds = 0.25;
constexpr int ChunksAtOnce = 3;
constexpr double RiseSeconds = 0.01;  // from silence, where a sound begins in the middle of a wave
constexpr double MusicFadeSeconds = 0.5;

}  // namespace

Playback::Playback() {
    AudioDevice::Add(*this);
}

Playback::~Playback() {
    Stop();
    AudioDevice::Remove(*this);
}

// What is repeated begins late rather than never when the sound server takes its time.
void Playback::Start(Piece piece, Beginning beginning) {
    // Must precede Open, which may call EnterDevice on playbacks that wait for a late server; an
    // idle one is passed over.
    Stop();
    if (piece.sound == nullptr) return;
    const bool isHeard = AudioDevice::Open();
    if (!isHeard && !piece.loops) return;
    now_ = std::move(piece);
    next_ = {};
    rate_ = SoundReader::RateOf(*now_.sound);
    state_ = State::Playing;
    AudioDevice::Note(*this, now_.sound->Name());
    leftAt_ = 0;
    if (isHeard) BeginAt(0, beginning == Beginning::Soft ? RiseSeconds : 0);
}

void Playback::BeginAt(double seconds, double riseSeconds) {
    TakeBackAll();
    rise_ = toRise_ = static_cast<int>(rate_ * riseSeconds);
    played_ = 0;
    readsNext_ = false;
    readFrom_ = std::clamp(seconds, 0.0, now_.sound->Seconds());
    reader_ = std::make_unique<SoundReader>(now_.sound, rate_, readFrom_);
    if (source_ == 0) {
        alGenSources(1, &source_);
        // The samples go to the speakers as they are, without a place in a room.
        alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcei(source_, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    }
    alSourcef(source_, AL_GAIN, gain_);
    Feed();
}

void Playback::SetNext(Piece piece) {
    if (state_ == State::Idle) return;
    if (piece.sound != nullptr) now_.loops = false;
    next_ = std::move(piece);
    Replan();
}

void Playback::SetLoop(bool loops) {
    if (state_ == State::Idle || now_.loops == loops) return;
    now_.loops = loops;
    Replan();
}

// What was handed on beyond the present pass rests on how things stood before.
void Playback::Replan() {
    TakeBackPlayed();
    // Each round and each following piece has its own pass number. If the last chunk's differs
    // from the first's, samples made under the old plan are queued already, so all is taken back
    // and read again from the present position.
    if (state_ != State::Idle && !chunks_.empty() && chunks_.back().pass != chunks_.front().pass)
        BeginAt(Position(), 0);
    else
        Feed();
}

void Playback::SetPosition(double seconds) {
    if (state_ == State::Idle) return;
    FadeAway();
    BeginAt(seconds, RiseSeconds);
}

void Playback::SetGain(float gain) {
    gain_ = gain;
    if (source_ != 0) alSourcef(source_, AL_GAIN, gain);
}

void Playback::Pause() {
    if (state_ != State::Playing) return;
    TakeBackPlayed();
    // Read before FadeAway, which empties the chunks and gives up the source.
    leftAt_ = Position();
    FadeAway();
    state_ = State::Paused;
}

void Playback::Resume() {
    if (state_ != State::Paused) return;
    state_ = State::Playing;
    // A paused playback has a source again after SetPosition or a change of device; its queue is
    // filled then, and Feed starts it.
    source_ == 0 ? BeginAt(leftAt_, IsMusic() ? MusicFadeSeconds : RiseSeconds) : Feed();
}

void Playback::Stop() {
    FadeAway();
    reader_.reset();
    state_ = State::Idle;
}

double Playback::Position() const {
    if (state_ == State::Idle) return 0;
    if (source_ == 0) return leftAt_;
    ALint offset = 0;
    alGetSourcei(source_, AL_SAMPLE_OFFSET, &offset);
    // The offset counts from the front of the queue. With chunks of 12000 frames at 48000, an
    // offset of 15000 lies 3000 frames into the second, 0.0625 s after its start.
    for (const Chunk& chunk : chunks_) {
        if (offset < chunk.frames) return chunk.start + static_cast<double>(offset) / rate_;
        offset -= chunk.frames;
    }
    return readFrom_;
}

void Playback::Feed() {
    if (state_ == State::Idle || source_ == 0) return;
    // A stopped source starts again at the front of its queue, so played buffers must be gone
    // before alSourcePlay, or they would be heard twice.
    TakeBackPlayed();
    // Decoding takes time: beyond what is urgent, the stock grows by one chunk a frame.
    for (int i = 0; i < ChunksAtOnce && Ahead() < (i == 0 ? SecondsAhead : LeastSecondsAhead); ++i)
        if (!HandOn()) break;
    if (chunks_.empty()) return Stop();
    // A source stops by itself when it has run dry, be it for good or because a frame took very long.
    ALint playing = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &playing);
    if (state_ == State::Playing && playing != AL_PLAYING) alSourcePlay(source_);
}

double Playback::Ahead() const {
    double ahead = 0;
    for (const Chunk& chunk : chunks_) ahead += static_cast<double>(chunk.frames) / rate_;
    return ahead;
}

bool Playback::HandOn() {
    if (reader_ == nullptr) return false;
    static std::vector<int16_t> samples;
    samples.clear();
    const int wanted = static_cast<int>(rate_ * ChunkSeconds);
    int got = reader_->Read(samples, wanted);
    if (got == 0) {
        if (!BeginPass()) return false;
        got = reader_->Read(samples, wanted);
        if (got == 0) return false;
    }
    Rise(samples);
    Chunk chunk{0, got, pass_, readsNext_, readFrom_};
    alGenBuffers(1, &chunk.buffer);
    alBufferData(chunk.buffer, AL_FORMAT_STEREO16, samples.data(), got * 2 * static_cast<int>(sizeof(int16_t)), rate_);
    alSourceQueueBuffers(source_, 1, &chunk.buffer);
    chunks_.push_back(chunk);
    readFrom_ += static_cast<double>(got) / rate_;
    return true;
}

void Playback::Rise(std::vector<int16_t>& samples) {
    for (size_t i = 0; toRise_ > 0 && i + 1 < samples.size(); i += 2, --toRise_) {
        // With 480 frames to rise, the first is multiplied by 0/480 and the 241st by 240/480.
        // toRise_ lives on between calls, so a rise may span chunks.
        for (int16_t* sample : {&samples[i], &samples[i + 1]})
            *sample = static_cast<int16_t>(int64_t{*sample} * (rise_ - toRise_) / rise_);
    }
}

// The reader has come to an end: once more, from where the rounds begin, or on to what follows.
bool Playback::BeginPass() {
    if (!Reading().loops) {
        if (readsNext_ || next_.sound == nullptr) return false;
        readsNext_ = true;
    }
    ++pass_;
    readFrom_ = Reading().sound->LoopStart();
    reader_ = std::make_unique<SoundReader>(Reading().sound, rate_, readFrom_);
    return true;
}

void Playback::TakeBackPlayed() {
    if (source_ == 0 || chunks_.empty()) return;
    ALint played = 0;
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0 && !chunks_.empty(); --played) {
        const Chunk chunk = chunks_.front();
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source_, 1, &buffer);
        alDeleteBuffers(1, &buffer);
        chunks_.pop_front();
        played_ += chunk.frames;
        // A chunk may begin and end between two frames, so the played ones are checked too, not
        // only the one in front.
        Heard(chunk);
    }
    if (!chunks_.empty()) Heard(chunks_.front());
}

void Playback::Heard(const Chunk& chunk) {
    if (!chunk.isNext) return;
    now_ = std::move(next_);
    next_ = {};
    readsNext_ = false;
    AudioDevice::Note(*this, now_.sound->Name());
    // Their piece is now_ from here on; a mark left in place would move the empty next_ into now_.
    for (Chunk& ahead : chunks_) ahead.isNext = false;
    if (onNext) onNext(now_);
}

void Playback::TakeBackAll() {
    if (source_ != 0) {
        alSourceStop(source_);
        alSourcei(source_, AL_BUFFER, 0);
    }
    for (const Chunk& chunk : chunks_) alDeleteBuffers(1, &chunk.buffer);
    chunks_.clear();
}

bool Playback::IsMusic() const {
    return now_.loops || now_.sound->IsLong();
}

// The device lets it die away, so that no wave breaks off. Music that has hardly begun leaves as fast as it came.
void Playback::FadeAway() {
    if (source_ == 0) return;
    ALint offset = 0;
    alGetSourcei(source_, AL_SAMPLE_OFFSET, &offset);
    const double heard = static_cast<double>(played_ + offset) / rate_;
    // Music heard for 0.2 s fades over 0.2 s; a short sound gets 0, which silences it at once.
    const double seconds = IsMusic() ? std::min(heard, MusicFadeSeconds) : 0;
    std::vector<uint32_t> buffers;
    for (const Chunk& chunk : chunks_) buffers.push_back(chunk.buffer);
    chunks_.clear();
    AudioDevice::FadeAway(std::exchange(source_, 0), std::move(buffers), seconds);
}

void Playback::LeaveDevice() {
    // Without a source, as in a pause, Position gives back leftAt_, so the place isn't lost.
    leftAt_ = Position();
    TakeBackAll();
    if (source_ != 0) alDeleteSources(1, &source_);
    source_ = 0;
}

void Playback::EnterDevice() {
    // A paused one gets its queue filled but stays silent, since Feed starts only what is playing.
    if (state_ != State::Idle) BeginAt(leftAt_, RiseSeconds);
}
