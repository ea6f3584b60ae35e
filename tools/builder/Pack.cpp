/*
 * Decides which pack a file belongs to and writes packs as zip files, byte by byte. Find turns the
 * game's path into a pack and an inner name by way of PackOf. Write sorts the entries, has Store
 * work out the checksum and the deflated form where one is wanted, and appends each header and its
 * bytes while a second writer gathers the directory. That directory follows the last entry, and
 * the end record behind it tells where it starts. Sizes and offsets get 32 bits and the number of
 * entries 16, so a pack has to stay within these.
 */
#include "tools/builder/Pack.h"

#include <zlib.h>

#include <algorithm>

#include "engine/core/Text.h"

namespace {

// Folders below "migrated/" and the first pack in which the game looks for them.
struct Folder {
    std::string_view name;
    int pack;
};
constexpr Folder Folders[] = {
    {"maps", 1},
    {"banners", 1},
    {"spritesheets", 1},
    {"fonts", 1},
    {"monsters-front", 2},
    {"monsters-back", 2},
    {"monsters-front-cosmic", 2},
    {"monsters-back-cosmic", 2},
    {"portraits", 3},
    {"minis-common", 3},
    {"minis-tamers", 3},
    {"bgm", 3},
    {"sfx-common", 3},
    {"sfx-skills", 3},
    {"sfx-grunts", 3},
    {"metadata", 4},
    {"prefabs-ui", 4},
    {"strings", 4},
    {"pictures", 4},
    {"pictures-journal", 4},
    {"previews", 4},
    {"icons-items", 4},
    {"icons-skills", 4},
    {"icons-elements", 4},
    {"icons-effects", 4},
    {"icons-rules", 4},
    {"emotes", 4},
    {"postprocessing-beautify", 4},
    {"backgrounds", 5},
    {"gfx", 6},
    {"bodies", 6},
    {"bodies-spine", 6},
};

// The sheets of an effect catalog are looked up everywhere, its other files from the fourth pack on.
int PackOf(std::string_view name) {
    // "vfx/fire/spritesheets/a.png" gives 1, "vfx/fire/a.json" gives 4.
    if (name.starts_with("vfx/")) return name.find("/spritesheets/") != std::string_view::npos ? 1 : 4;
    // The first part of the path is compared as a whole, so "monsters-front-cosmic/a.png" can't be
    // taken for "monsters-front". A name without a slash is compared in full.
    const std::string_view folder = name.substr(0, name.find('/'));
    for (const Folder& known : Folders) {
        if (known.name == folder) return known.pack;
    }
    return -1;
}

// Matched with case, in the lower case that Find gives to names.
constexpr std::string_view Deflated = "_skeletondata.asset";

constexpr uint16_t ZipVersion = 20;
constexpr uint16_t NamesAreUtf8 = 0x0800;
// Zip packs a date as years since 1980 from bit 9 on, the month from bit 5 and the day below: 0 *
// 512 + 1 * 32 + 1 = 33 = 0x21.
constexpr uint16_t FirstDay = 0x0021;  // 1 January 1980: the time of building must not change the bytes

// Low byte first, as zip files want it; anything above 16 bits is dropped.
void Short(ByteWriter& out, size_t value) {
    out.Byte(static_cast<uint8_t>(value));
    out.Byte(static_cast<uint8_t>(value >> 8));
}

// An entry's bytes as the file holds them.
struct Stored {
    // The values are zip's own numbers for the methods, since Describe writes them out unchanged.
    enum Method { Plain = 0, Deflate = 8 };
    Method method = Plain;
    uint32_t sum = 0;
    size_t size = 0;  // unpacked
    // Stays empty for Plain; Write then takes the entry's own bytes and spares a copy.
    std::string deflated;
};

const Bytef* Data(std::string_view bytes) {
    return reinterpret_cast<const Bytef*>(bytes.data());
}

// Zip files want the bare stream, without zlib's own frame around it.
std::string DeflateBytes(std::string_view bytes) {
    constexpr int BareStream = -15;
    constexpr int Memory = 8;
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, BareStream, Memory, Z_DEFAULT_STRATEGY);
    // The bound covers the worst case, so one call with Z_FINISH has room for the whole stream. It
    // depends on the settings of the stream, which therefore has to be set up first.
    std::string deflated(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = const_cast<Bytef*>(Data(bytes));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(deflated.data());
    stream.avail_out = static_cast<uInt>(deflated.size());
    deflate(&stream, Z_FINISH);
    deflated.resize(stream.total_out);
    deflateEnd(&stream);
    return deflated;
}

Stored Store(const std::string& name, std::string_view bytes) {
    Stored stored;
    // Zip wants the checksum of the unpacked bytes, also for a deflated entry.
    stored.sum = static_cast<uint32_t>(crc32(0, Data(bytes), static_cast<uInt>(bytes.size())));
    stored.size = bytes.size();
    if (!name.ends_with(Deflated)) return stored;
    stored.method = Stored::Deflate;
    stored.deflated = DeflateBytes(bytes);
    return stored;
}

// The fields that an entry's own header and the directory have in common.
void Describe(ByteWriter& out, const std::string& name, const Stored& entry, size_t size) {
    // Order and widths are fixed by the zip format: version, flags, method, time, date, checksum,
    // packed size, unpacked size, length of the name, length of extra fields. `size` is the packed
    // one and equals entry.size for Plain.
    Short(out, ZipVersion);
    Short(out, NamesAreUtf8);
    Short(out, entry.method);
    Short(out, 0);
    Short(out, FirstDay);
    out.Int(static_cast<int32_t>(entry.sum));
    out.Int(static_cast<int32_t>(size));
    out.Int(static_cast<int32_t>(entry.size));
    Short(out, name.size());
    Short(out, 0);
}

}  // namespace

std::string Pack::NameOf(int pack) {
    return pack == 0 ? "base" : "resources_" + std::to_string(pack);
}

Pack::Place Pack::Find(std::string_view name) {
    constexpr std::string_view Packed = "migrated/";
    // Lower case comes before the test, so "Migrated/Maps/A.png" gives pack 1 and "maps/a.png".
    const std::string lower = Text::LowerAscii(name);
    if (!lower.starts_with(Packed)) return {0, lower};
    std::string inside = lower.substr(Packed.size());
    const int pack = PackOf(inside);
    return {pack, std::move(inside)};
}

std::string Pack::Write() {
    // Names should be unique within a pack, since std::sort promises no order among equal ones.
    std::sort(entries_.begin(), entries_.end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });
    // An estimate that spares regrowing: an entry costs 30 bytes of header, 46 in the directory
    // and its name twice, and the end record's 22 fit into the 64.
    size_t all = 64;
    for (const Entry& entry : entries_) all += entry.bytes.Size() + entry.name.size() * 2 + 80;
    std::string file;
    file.reserve(all);
    ByteWriter directory;
    for (const auto& [name, bytes] : entries_) {
        const Stored stored = Store(name, bytes.view);
        const std::string_view packed = stored.method == Stored::Plain ? bytes.view : stored.deflated;
        ByteWriter head;
        head.Raw("PK\3\4");
        Describe(head, name, stored, packed.size());
        head.Raw(name);
        directory.Raw("PK\1\2");
        Short(directory, ZipVersion);
        Describe(directory, name, stored, packed.size());
        Short(directory, 0);  // comment, disk, attributes
        Short(directory, 0);
        Short(directory, 0);
        directory.Int(0);
        // Where the entry's header will start, so this must be read before the header is appended.
        // After a first entry with a name of 10 bytes and 100 bytes of content, the second starts
        // at 30 + 10 + 100 = 140.
        directory.Int(static_cast<int32_t>(file.size()));
        directory.Raw(name);
        file += head.Bytes();
        file += packed;
    }
    ByteWriter end;
    end.Raw("PK\5\6");
    end.Int(0);
    Short(end, entries_.size());
    Short(end, entries_.size());
    end.Int(static_cast<int32_t>(directory.Bytes().size()));
    // The directory's start, which is the file's size only until the directory is appended below.
    end.Int(static_cast<int32_t>(file.size()));
    Short(end, 0);
    file += directory.Bytes();
    file += end.Bytes();
    return file;
}
