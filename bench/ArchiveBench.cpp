/*
 * Times how long it takes to open a zip pack of 5,000 files, to read from it and to ask it for a
 * name it lacks. Pack() builds the zip by hand: the entries go into one buffer and the directory
 * into another, and both are joined before the closing record. Each benchmark writes the pack
 * ahead of its timed loop, so the writing isn't measured.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <zlib.h>

#include "engine/core/Archive.h"
#include "engine/core/Bytes.h"
#include "engine/core/Files.h"

namespace {

constexpr int Count = 5000;

std::string NameOf(int i) {
    // Folders hold 25 files, counted from 1: 7 gives gfx/effect_0/8.bytes and 25 gives
    // gfx/effect_1/1.bytes.
    return fmt::format("gfx/effect_{}/{}.bytes", i / 25, i % 25 + 1);
}

void WriteShort(ByteWriter& writer, int value) {
    // Low byte first, as zip keeps its numbers: 5000 becomes 0x88, 0x13.
    writer.Byte(static_cast<uint8_t>(value));
    writer.Byte(static_cast<uint8_t>(value >> 8));
}

// What an entry's own head and its line in the directory have in common.
void WriteEntry(ByteWriter& writer, const std::string& name, std::string_view bytes) {
    const auto size = static_cast<int32_t>(bytes.size());
    WriteShort(writer, 20);
    // Flags, method, time and date; method 0 means stored without compression, which is why the
    // size below is written twice.
    writer.Raw(std::string(8, '\0'));
    writer.Int(static_cast<int32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size())));
    writer.Int(size);
    writer.Int(size);
    WriteShort(writer, static_cast<int>(name.size()));
    WriteShort(writer, 0);
}

// A pack of uncompressed files of 3,000 bytes, as pictures are kept.
std::filesystem::path Pack() {
    ByteWriter zip;
    ByteWriter directory;
    const std::string bytes(3000, 'x');
    for (int i = 0; i < Count; ++i) {
        const std::string name = NameOf(i);
        // The length is given because the literal holds a zero byte, where a plain C string would
        // end.
        directory.Raw(std::string_view("PK\1\2\x14\0", 6));
        WriteEntry(directory, name, bytes);
        directory.Raw(std::string(10, '\0'));
        // Must come before this round appends to the zip, so that it is the offset of the entry's
        // own head.
        directory.Int(static_cast<int32_t>(zip.Bytes().size()));
        directory.Raw(name);
        zip.Raw("PK\3\4");
        WriteEntry(zip, name, bytes);
        zip.Raw(name);
        zip.Raw(bytes);
    }
    const auto begin = static_cast<int32_t>(zip.Bytes().size());
    zip.Raw(directory.Bytes());
    zip.Raw(std::string_view("PK\5\6\0\0\0\0", 8));
    WriteShort(zip, Count);
    WriteShort(zip, Count);
    zip.Int(static_cast<int32_t>(directory.Bytes().size()));
    zip.Int(begin);
    WriteShort(zip, 0);
    const auto path = std::filesystem::temp_directory_path() / "archive-bench.zip";
    Files::ReplaceWith(path, zip.Bytes());
    return path;
}

void OpenPackOf5000(benchmark::State& state) {
    const auto path = Pack();
    for (auto _ : state) benchmark::DoNotOptimize(Archive::Open(path));
}
BENCHMARK(OpenPackOf5000)->Unit(benchmark::kMillisecond);

void OpenPackOf5000AndReadOne(benchmark::State& state) {
    const auto path = Pack();
    for (auto _ : state) benchmark::DoNotOptimize(Archive::Open(path)->Read(NameOf(7)));
}
BENCHMARK(OpenPackOf5000AndReadOne)->Unit(benchmark::kMillisecond);

void ReadFromPack(benchmark::State& state) {
    const auto archive = Archive::Open(Pack());
    int i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(archive->Read(NameOf(i++ % Count)));
}
BENCHMARK(ReadFromPack);

void MissInPack(benchmark::State& state) {
    const auto archive = Archive::Open(Pack());
    for (auto _ : state) benchmark::DoNotOptimize(archive->Has("gfx/Effect_17/900.bytes"));
}
BENCHMARK(MissInPack);

}  // namespace
