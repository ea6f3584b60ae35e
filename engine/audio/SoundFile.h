#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

// A sound file in memory (wav, flac, ogg with vorbis or opus), decoded piece by piece. Whatever its channels, it gives
// stereo.
class SoundFile {
  public:
    // None when the bytes are no sound; `reason` then says why.
    static std::unique_ptr<SoundFile> Open(const Blob& bytes, std::string& reason);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    int Rate() const { return rate_; }
    int64_t Frames() const { return frames_; }  // pairs of samples, as the file claims
    // Where further rounds begin: a comment "loop 176400" in the file says so.
    int64_t LoopStart() const { return loopStart_; }

    // Appends up to `frames` pairs of samples; fewer only at the end.
    int Read(std::vector<int16_t>& into, int frames);
    void Seek(int64_t frame);

  private:
    SoundFile() = default;
    friend struct SoundFileBytes;

    Blob bytes_;
    int64_t offset_ = 0;  // in the bytes
    void* handle_ = nullptr;
    int rate_ = 0;
    int channels_ = 0;
    int64_t frames_ = 0;
    int64_t loopStart_ = 0;
    std::vector<float> decoded_;
};
