/*
 * Opens a zip file as an archive and hands out its files by their place in the directory. Open
 * maps the file, ReadDirectory walks the records that FindDirectory locates from the file's end,
 * and the constructor gives the names to the base class and keeps the other details. ReadEntry
 * later finds the packed bytes in the mapping, inflates them when needed and compares size and
 * checksum. Names and details lie in two lists that share one numbering, so both must grow
 * together.
 */
#include "engine/core/ZipArchive.h"

#include <zlib.h>

#include <algorithm>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

enum Method : size_t { Stored = 0, Deflated = 8 };
// 512 MiB. Only inflated files are held to it, since stored ones need no new memory.
constexpr size_t LargestFile = size_t{1} << 29;
constexpr size_t MostDeflated = 1032;  // bytes that one can stand for

// Whether a name stays inside its container: "a/b", and not "/a", "a/../b", "a\\b" or a folder's "a/".
bool IsPlain(std::string_view name) {
    if (name.find('\\') != std::string_view::npos) return false;
    while (true) {
        const size_t end = name.find('/');
        const std::string_view piece = name.substr(0, end);
        if (piece.empty() || piece == "." || piece == "..") return false;
        // The last piece is checked before this return, so "a/" goes round once more and fails on
        // its empty rest.
        if (end == std::string_view::npos) return true;
        name.remove_prefix(end + 1);
    }
}

size_t ReadShort(ByteReader& reader) {
    // The low byte needs a statement of its own: within one expression the two reads could happen
    // in either order. Bytes 0x34, 0x12 give 0x1234.
    const int low = reader.Byte();
    return static_cast<size_t>(low | reader.Byte() << 8);
}

uint32_t ReadSize(ByteReader& reader) {
    return static_cast<uint32_t>(reader.Int());
}

// The part of the file that lists its entries. It ends where the last record begins, which tells its size.
std::optional<std::string_view> FindDirectory(std::string_view zip) {
    constexpr std::string_view EndMark = "PK\5\6";
    constexpr size_t EndSize = 22;
    constexpr size_t MostCommentSize = 0xffff;
    if (zip.size() < EndSize) return std::nullopt;

    // A comment of up to 65535 bytes may follow the 22 bytes of the end record, so the mark can
    // only lie in the last 65557 bytes.
    const std::string_view tail = zip.substr(zip.size() - std::min(zip.size(), EndSize + MostCommentSize));
    // Searches backwards from the last place where a whole record fits. The size check above keeps
    // this subtraction from wrapping.
    const size_t mark = tail.rfind(EndMark, tail.size() - EndSize);
    if (mark == std::string_view::npos) return std::nullopt;
    // From a place in the tail to one in the file: with 100000 bytes the tail starts at 34443, so
    // a mark at 65535 is byte 99978.
    const size_t end = zip.size() - tail.size() + mark;
    const auto size = static_cast<uint32_t>(ByteReader(zip.substr(end + 12)).Int());
    // A larger size would make the subtraction below wrap.
    if (size > end) return std::nullopt;
    return zip.substr(end - size, size);
}

const Bytef* Data(std::string_view bytes) {
    return reinterpret_cast<const Bytef*>(bytes.data());
}

// None when the stream is damaged or doesn't give exactly so many bytes.
std::optional<std::string> Inflate(std::string_view packed, size_t size) {
    // Negative window bits tell zlib to expect raw deflate data, without its own header and
    // checksum.
    constexpr int BareStream = -15;
    // Checked before the buffer is allocated, so that a false size costs no memory. Ten packed
    // bytes are refused from a size of 11352 on.
    if (size > LargestFile || size / MostDeflated > packed.size()) return std::nullopt;
    std::string bytes(size, '\0');
    z_stream stream{};
    stream.next_in = const_cast<Bytef*>(Data(packed));
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = static_cast<uInt>(size);
    if (inflateInit2(&stream, BareStream) != Z_OK) return std::nullopt;
    // One call must do it all, as the buffer has exactly the expected size. A longer stream runs
    // out of room and doesn't reach its end, a shorter one leaves total_out too small.
    const bool isWhole = inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.total_out == size;
    inflateEnd(&stream);
    return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
}

}  // namespace

std::shared_ptr<Archive> ZipArchive::Open(const std::filesystem::path& path) {
    const Blob zip = Files::Map(path);
    auto directory = zip ? ReadDirectory(zip.view) : std::nullopt;
    if (!directory) {
        Log::Error("[Archive] {} is {}", path.string(), zip ? "damaged, or no zip file" : "missing");
        return nullptr;
    }
    // The constructor is private, which std::make_shared couldn't reach.
    return std::shared_ptr<Archive>(new ZipArchive(path, zip, std::move(*directory)));
}

ZipArchive::ZipArchive(const std::filesystem::path& path, Blob zip, Directory directory)
    : IndexedArchive(path, std::move(directory.names)), zip_(std::move(zip)), files_(std::move(directory.files)) {}

std::optional<ZipArchive::Directory> ZipArchive::ReadDirectory(std::string_view zip) {
    constexpr int EntryMark = 0x02014b50;
    const auto listing = FindDirectory(zip);
    if (!listing) return std::nullopt;

    Directory directory;
    // An empty listing skips the loop and gives an archive without files, not an error.
    for (ByteReader reader(*listing); reader.Left() > 0;) {
        if (reader.Int() != EntryMark) return std::nullopt;
        reader.Raw(6);
        Listed file;
        file.method = ReadShort(reader);
        reader.Raw(4);
        file.checksum = ReadSize(reader);
        file.packedSize = ReadSize(reader);
        file.size = ReadSize(reader);
        const size_t nameSize = ReadShort(reader);
        const size_t extraSize = ReadShort(reader);
        const size_t commentSize = ReadShort(reader);
        reader.Raw(8);
        file.begin = ReadSize(reader);
        const std::string_view name = reader.Raw(nameSize);
        reader.Raw(extraSize + commentSize);
        // One check after the last read covers the whole record, before anything of it is kept.
        if (reader.Failed()) return std::nullopt;
        // Folders and names that lead outside are left out without failing the archive. The reader
        // already stands at the next record.
        if (!IsPlain(name)) continue;
        directory.names.emplace_back(name);
        directory.files.push_back(file);
    }
    return directory;
}

// A file's bytes follow a header of its own, which ends with a name and more.
std::string_view ZipArchive::FindPacked(const Listed& file) const {
    constexpr size_t BeforeSizes = 26;
    // substr throws when it starts beyond the end, so a false offset is cut to the file's size.
    ByteReader reader(zip_.view.substr(std::min<size_t>(file.begin, zip_.Size())));
    reader.Raw(BeforeSizes);
    const size_t nameSize = ReadShort(reader);
    // The sizes are read from this header because its extra part may differ in length from the
    // directory's.
    reader.Raw(nameSize + ReadShort(reader));
    return reader.Raw(file.packedSize);
}

Blob ZipArchive::ReadEntry(const std::string&, uint32_t place, std::string& reason) const {
    const Listed& file = files_[place];
    const std::string_view packed = FindPacked(file);
    Blob bytes;
    if (file.method == Stored) {
        // Sharing the owner keeps the mapping alive for as long as the view is used.
        bytes = {packed, zip_.owner};
    } else if (file.method == Deflated) {
        if (auto inflated = Inflate(packed, file.size)) bytes = Blob::Of(std::move(*inflated));
    }
    // Stored and inflated bytes pass the same test. Any other method leaves bytes unset and ends
    // here as damaged too.
    const bool isSound =
        bytes && bytes.Size() == file.size && crc32_z(0, Data(bytes.view), bytes.Size()) == file.checksum;
    if (isSound) return bytes;
    reason = "damaged";
    return {};
}
