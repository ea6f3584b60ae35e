/*
 * Turns recordings into the bytes of a FLAC, WAV or Ogg Vorbis file, and such bytes back into a
 * recording, without touching the disk. FLAC, WAV and all reading go through libsndfile, whose
 * file calls end in a MemoryFile; Ogg is written with libvorbis and libogg directly, one piece of
 * the recording after another. Recordings keep one vector per channel while libsndfile wants
 * interleaved frames, so samples are reordered on the way in and out. The point from which a loop
 * repeats travels only in the Ogg comment, so the other two formats lose it.
 */
#include "tools/sound/AudioFiles.h"

#include <fmt/format.h>
#include <sndfile.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

namespace {

constexpr std::string_view Loop = "loop ";  // begins the comment that tells where further rounds begin

// A file in memory, which grows when it is written.
struct MemoryFile {
    std::string bytes;
    // May lie beyond the end after a Seek: Read then gives 0 bytes, and Write fills the gap with
    // zeros.
    size_t at = 0;

    static SF_VIRTUAL_IO Access() { return {Length, Seek, Read, Write, Tell}; }
    static MemoryFile& Of(void* user) { return *static_cast<MemoryFile*>(user); }
    static sf_count_t Length(void* user) { return static_cast<sf_count_t>(Of(user).bytes.size()); }
    static sf_count_t Tell(void* user) { return static_cast<sf_count_t>(Of(user).at); }
    static sf_count_t Read(void* into, sf_count_t count, void* user) {
        MemoryFile& file = Of(user);
        // The inner minimum keeps the subtraction from wrapping: at 10 in a file of 8 bytes, 8 - 8
        // leaves 0 bytes to read.
        const size_t size =
            std::min(static_cast<size_t>(count), file.bytes.size() - std::min(file.at, file.bytes.size()));
        std::memcpy(into, file.bytes.data() + file.at, size);
        file.at += size;
        return static_cast<sf_count_t>(size);
    }
    static sf_count_t Seek(sf_count_t offset, int whence, void* user) {
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Tell(user) : Length(user);
        Of(user).at = static_cast<size_t>(from + offset);
        return from + offset;
    }
    static sf_count_t Write(const void* from, sf_count_t count, void* user) {
        MemoryFile& file = Of(user);
        const auto size = static_cast<size_t>(count);
        // libsndfile goes back to complete the header, so a write in the middle must not shorten
        // the file: 4 bytes written at 4 of 1000 replace what stood there, and the size stays
        // 1000.
        file.bytes.resize(std::max(file.bytes.size(), file.at + size));
        std::memcpy(file.bytes.data() + file.at, from, size);
        file.at += size;
        return count;
    }
};

// The parts of an encoder, which must be taken apart in this order.
struct VorbisEncoder {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;

    // The state keeps a pointer to the info and the block one to the state, so they are set up in
    // this order and an encoder must stay where it was built. Throws when the library refuses this
    // mix of channels, rate and quality.
    VorbisEncoder(int channels, int rate, float quality) {
        constexpr int StreamNumber = 1;  // the same bytes each time
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, channels, rate, quality) != 0) {
            throw std::runtime_error("the sound can't be compressed");
        }
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, StreamNumber);
    }
    ~VorbisEncoder() {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }

    // Must come once, before any sound. The tag has to be added before the headers are made, as
    // they are packed from the comment. A loop from 0 gets no tag, because Read takes a missing
    // one as 0.
    void WriteHead(const Recording& recording, std::string& file) {
        if (recording.loopStart > 0)
            vorbis_comment_add_tag(&comment, "COMMENT", fmt::format("{}{}", Loop, recording.loopStart).c_str());
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
        // Flushing puts out pages that aren't full yet, so that the sound begins on a fresh page,
        // as Vorbis in Ogg demands.
        ogg_page page;
        while (ogg_stream_flush(&stream, &page) != 0) Append(page, file);
    }
    // Takes out the blocks that are complete; too little sound for a block waits in the state for
    // the next call. Likewise, packets wait in the stream until there is enough for a page or the
    // last packet has come.
    void WritePackets(std::string& file) {
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            // No packet is asked for here, since the bitrate management takes the block and hands
            // out the packets.
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet) != 0) {
                ogg_stream_packetin(&stream, &packet);
                ogg_page page;
                while (ogg_stream_pageout(&stream, &page) != 0) Append(page, file);
            }
        }
    }
    static void Append(const ogg_page& page, std::string& file) {
        file.append(reinterpret_cast<const char*>(page.header), static_cast<size_t>(page.header_len));
        file.append(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
    }
};

std::string Write(const Recording& recording, int format) {
    SF_INFO info{};
    info.samplerate = recording.rate;
    info.channels = static_cast<int>(recording.channels.size());
    info.format = format;
    MemoryFile file;
    SF_VIRTUAL_IO access = MemoryFile::Access();
    SNDFILE* handle = sf_open_virtual(&access, SFM_WRITE, &info, &file);
    // There is no handle to ask, so null is passed, which gives the error of the failed open.
    if (handle == nullptr) throw std::runtime_error(sf_strerror(nullptr));
    std::vector<float> frames;
    frames.reserve(recording.Size() * recording.channels.size());
    for (size_t i = 0; i < recording.Size(); i++) {
        for (const auto& channel : recording.channels) frames.push_back(channel[i]);
    }
    // Counts frames, not floats: 1000 frames of two channels are 2000 floats but 1000 here.
    sf_writef_float(handle, frames.data(), static_cast<sf_count_t>(recording.Size()));
    // Closing writes what is still held back and completes the header, so the bytes may be taken
    // only afterwards.
    sf_close(handle);
    return std::move(file.bytes);
}

}  // namespace

std::string AudioFiles::WriteExact(const Recording& recording) {
    return Write(recording, SF_FORMAT_FLAC | SF_FORMAT_PCM_16);
}

std::string AudioFiles::WritePacked(const Recording& recording) {
    return Write(recording, SF_FORMAT_WAV | SF_FORMAT_IMA_ADPCM);
}

std::string AudioFiles::WriteOgg(const Recording& recording, float quality) {
    constexpr size_t Piece = 4096;
    const size_t channels = recording.channels.size();
    VorbisEncoder encoder(static_cast<int>(channels), recording.rate, quality);
    std::string file;
    encoder.WriteHead(recording, file);
    // 10000 samples go in as 4096, 4096 and 1808.
    for (size_t at = 0; at < recording.Size(); at += Piece) {
        const size_t count = std::min(Piece, recording.Size() - at);
        // The library may move its buffer, so it is fetched anew for each piece.
        float** buffer = vorbis_analysis_buffer(&encoder.state, static_cast<int>(count));
        for (size_t i = 0; i < channels; i++) std::copy_n(&recording.channels[i][at], count, buffer[i]);
        vorbis_analysis_wrote(&encoder.state, static_cast<int>(count));
        encoder.WritePackets(file);
    }
    // Zero samples mean the end: the encoder finishes its last blocks and marks the final packet,
    // which makes pageout give up the last page even if it isn't full.
    vorbis_analysis_wrote(&encoder.state, 0);
    encoder.WritePackets(file);
    return file;
}

Recording AudioFiles::Read(std::string_view bytes) {
    MemoryFile file{std::string(bytes)};
    SF_VIRTUAL_IO access = MemoryFile::Access();
    SF_INFO info{};
    SNDFILE* handle = sf_open_virtual(&access, SFM_READ, &info, &file);
    if (handle == nullptr) return {};
    const auto channels = static_cast<size_t>(info.channels);
    std::vector<float> frames(static_cast<size_t>(info.frames) * channels);
    // Fewer frames may arrive than the header promises, so the recording is sized by what was
    // read.
    const auto count = static_cast<size_t>(sf_readf_float(handle, frames.data(), info.frames));
    const char* comment = sf_get_string(handle, SF_STR_COMMENT);
    const bool tellsStart = comment != nullptr && std::string_view(comment).starts_with(Loop);
    // "loop 48000" gives 48000. The text belongs to the handle and must be read before sf_close.
    const size_t loopStart = tellsStart ? std::strtoull(comment + Loop.size(), nullptr, 10) : 0;
    sf_close(handle);
    Recording recording{info.samplerate, std::vector<std::vector<float>>(channels, std::vector<float>(count)),
                        std::min(loopStart, count)};
    // With two channels, value 5 goes to channel 5 % 2 = 1, sample 5 / 2 = 2.
    for (size_t i = 0; i < count * channels; i++) recording.channels[i % channels][i / channels] = frames[i];
    return recording;
}
