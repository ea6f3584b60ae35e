/*
 * Decodes a sound file in memory through libsndfile, which reaches the bytes by callbacks instead
 * of a path. Open looks at the first bytes, gives the library the SoundFile itself as user data,
 * then checks the channels, rate and length that it reports. After that Read and Seek move the
 * library's position, and the callbacks move the byte offset below it. There is one position per
 * object, so each reader needs a SoundFile of its own.
 */
#include "engine/audio/SoundFile.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/core/Log.h"

namespace {

constexpr int MinRate = 4000;
constexpr int MaxRate = 192000;

// A start that is missing, negative or not before the end gives 0, the beginning: "loop 176400" in
// a file of 100000 frames counts as 0.
int64_t ReadLoopStart(void* handle, int64_t frames) {
    constexpr std::string_view Loop = "loop ";
    const char* comment = sf_get_string(static_cast<SNDFILE*>(handle), SF_STR_COMMENT);
    if (comment == nullptr || !std::string_view(comment).starts_with(Loop)) return 0;
    const int64_t start = std::strtoll(comment + Loop.size(), nullptr, 10);
    return start > 0 && start < frames ? start : 0;
}

// Clamped first, because a decoded float may lie beyond 1 and the cast would wrap: 1.5 gives 32767
// here, but would become -16386.
int16_t ToSample(float value) {
    return static_cast<int16_t>(std::lrintf(std::clamp(value, -1.0f, 1.0f) * 32767));
}

}  // namespace

// How the decoder reads the bytes in memory.
struct SoundFileBytes {
    static SoundFile& Of(void* user) { return *static_cast<SoundFile*>(user); }

    static sf_count_t Length(void* user) { return static_cast<sf_count_t>(Of(user).bytes_.Size()); }

    static sf_count_t Seek(sf_count_t offset, int whence, void* user) {
        SoundFile& file = Of(user);
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? file.offset_ : Length(user);
        // Keeps the offset within the bytes, so that the count left in Read can't be negative and
        // its copy can't run past the end.
        file.offset_ = std::clamp<sf_count_t>(from + offset, 0, Length(user));
        return file.offset_;
    }

    static sf_count_t Read(void* into, sf_count_t count, void* user) {
        SoundFile& file = Of(user);
        count = std::clamp<sf_count_t>(count, 0, Length(user) - file.offset_);
        std::memcpy(into, file.bytes_.view.data() + file.offset_, static_cast<size_t>(count));
        file.offset_ += count;
        return count;
    }

    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
    static sf_count_t Tell(void* user) { return Of(user).offset_; }
};

std::unique_ptr<SoundFile> SoundFile::Open(const Blob& bytes, std::string& reason) {
    constexpr std::string_view Beginnings[] = {"RIFF", "OggS", "fLaC"};
    const std::string_view beginning = bytes.view.substr(0, 4);
    // An mp3 file begins with its tags, or with the eleven set bits of a frame.
    const bool isMp3 = beginning.starts_with("ID3") ||
                       (beginning.size() > 1 && beginning[0] == '\xFF' && (beginning[1] & 0xE0) == 0xE0);
    if (!isMp3 && std::ranges::find(Beginnings, beginning) == std::end(Beginnings)) {
        reason = "it is no wav, ogg, flac or mp3 file";
        return nullptr;
    }
    std::unique_ptr<SoundFile> file(new SoundFile);
    // Shares the owner of the memory, so the bytes live as long as the handle. It comes before the
    // open, which already calls back for them.
    file->bytes_ = bytes;
    SF_VIRTUAL_IO access{SoundFileBytes::Length, SoundFileBytes::Seek, SoundFileBytes::Read, SoundFileBytes::Write,
                         SoundFileBytes::Tell};
    SF_INFO info{};
    file->handle_ = sf_open_virtual(&access, SFM_READ, &info, file.get());
    if (file->handle_ == nullptr) {
        reason = sf_strerror(nullptr);
        return nullptr;
    }
    if (info.channels < 1 || info.channels > 2 || info.samplerate < MinRate || info.samplerate > MaxRate ||
        info.frames <= 0 || info.frames == SF_COUNT_MAX) {
        reason = fmt::format("{} channels, {} samples of {} a second", info.channels, info.frames, info.samplerate);
        return nullptr;
    }
    file->rate_ = info.samplerate;
    file->channels_ = info.channels;
    file->frames_ = info.frames;
    file->loopStart_ = ReadLoopStart(file->handle_, info.frames);
    return file;
}

SoundFile::~SoundFile() {
    if (handle_ != nullptr) sf_close(static_cast<SNDFILE*>(handle_));
}

int SoundFile::Read(std::vector<int16_t>& into, int frames) {
    decoded_.resize(static_cast<size_t>(frames) * static_cast<size_t>(channels_));
    const auto got = static_cast<int>(
        std::clamp<sf_count_t>(sf_readf_float(static_cast<SNDFILE*>(handle_), decoded_.data(), frames), 0, frames));
    into.reserve(into.size() + static_cast<size_t>(got) * 2);
    for (int i = 0; i < got; ++i) {
        const float* frame = &decoded_[static_cast<size_t>(i) * static_cast<size_t>(channels_)];
        into.push_back(ToSample(frame[0]));
        // With one channel this is index 0 again, so mono goes to both sides; with two it is index
        // 1, the right side.
        into.push_back(ToSample(frame[channels_ - 1]));
    }
    return got;
}

void SoundFile::Seek(int64_t frame) {
    sf_seek(static_cast<SNDFILE*>(handle_), std::clamp<int64_t>(frame, 0, frames_), SEEK_SET);
}
