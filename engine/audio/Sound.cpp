/*
 * Turns file bytes into a sound that is either kept whole as 16-bit stereo samples or left
 * undecoded for a reader to decode later. The length that the file claims decides which. An empty
 * sample vector marks the long kind, so a short sound without samples is refused.
 */
#include "engine/audio/Sound.h"

#include "engine/audio/SoundFile.h"
#include "engine/core/Log.h"

namespace {

constexpr int64_t ShortSeconds = 5;
constexpr int PieceFrames = 8192;

}  // namespace

std::shared_ptr<Sound> Sound::Create(Blob bytes, std::string name) {
    std::string reason;
    const std::unique_ptr<SoundFile> file = SoundFile::Open(bytes, reason);
    if (file == nullptr) {
        Log::Error("[Sound] {} is damaged: {}", name, reason);
        return nullptr;
    }
    std::shared_ptr<Sound> sound(new Sound);
    sound->name_ = std::move(name);
    sound->rate_ = file->Rate();
    sound->frames_ = file->Frames();
    sound->loopStart_ = file->LoopStart();
    if (sound->frames_ > ShortSeconds * file->Rate()) {
        sound->bytes_ = std::move(bytes);
        return sound;
    }
    while (file->Read(sound->samples_, PieceFrames) == PieceFrames) continue;
    sound->samples_.shrink_to_fit();
    // Counts what was really decoded, not what the file claimed, so a position clamped to it stays
    // within the samples.
    sound->frames_ = static_cast<int64_t>(sound->samples_.size() / 2);
    if (sound->frames_ == 0) {
        Log::Error("[Sound] {} is damaged: it holds no samples", sound->name_);
        return nullptr;
    }
    return sound;
}

double Sound::Seconds() const {
    return static_cast<double>(frames_) / rate_;
}
