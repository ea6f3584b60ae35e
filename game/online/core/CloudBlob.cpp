/*
 * Packs up to four saves into one checksummed run of bytes and takes such bytes apart again. On
 * the way out, BlocksOf turns each save into a block and Write puts the head before the blocks. On
 * the way in, ReadText decodes Base64, ProcessCloudData checks the total length, and ReadBlocks
 * cuts out the blocks, compares the checksum and only then lets ReadSlot parse them. Damage to the
 * whole fails all four slots, while a block that can't be parsed fails its own slot alone.
 */
#include "game/online/core/CloudBlob.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Log.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"

namespace {

// Total length, build and checksum: 8 + 4 + 8. Bytes that end later, within the four lengths, are
// caught by reader.Failed() in ReadBlocks.
constexpr size_t SmallestBlob = 20;
// 8 + 4 + 8 and four lengths of 4 bytes each, so a blob of four empty slots is 36 bytes long.
constexpr size_t HeadSize = 36;
// 8,388,608 characters of Base64, which decode to about 6 MiB.
constexpr size_t LongestText = 8 << 20;

// The low half goes first, and ReadLong relies on that order.
void WriteLong(ByteWriter& writer, uint64_t value) {
    writer.Int(static_cast<int32_t>(value));
    writer.Int(static_cast<int32_t>(value >> 32));
}

// The low half is read in a statement of its own, because C++ doesn't fix which side of `|` is
// evaluated first. The casts to uint32_t keep a half with its top bit set from filling the upper
// 32 bits with ones.
uint64_t ReadLong(ByteReader& reader) {
    const auto low = static_cast<uint32_t>(reader.Int());
    return low | uint64_t{static_cast<uint32_t>(reader.Int())} << 32;
}

// What one block adds to the checksum.
uint64_t SumOf(int32_t length, std::string_view block) {
    // The length counts too: a block of the bytes 1 and 2 adds 2 + 1 + 2 = 5. Without the cast to
    // uint8_t, a byte of 255 would add -1 where char is signed.
    return std::accumulate(block.begin(), block.end(), static_cast<uint64_t>(length),
                           [](uint64_t sum, char byte) { return sum + static_cast<uint8_t>(byte); });
}

void ReadSlot(CloudBlob::Content& content, size_t index, std::string_view block) {
    const auto slot = static_cast<int32_t>(index + 1);
    try {
        auto save = std::make_shared<SaveData>(slot);
        BinaryReader reader(block);
        // The save is handed over whatever the report says, so callers must look at the report and
        // not only for a null save. After an exception the save stays null and the block stays
        // whole. The block is cut last, since the reader still looks into it: 100 bytes with 30
        // left over become 70.
        content.reports[index] = SaveData::ExtractDataAsBINARY(slot, *save, reader);
        content.saveDataSlots[index] = std::move(save);
        // Zeros that another program has left behind it. A slot would take such a story for a damaged one.
        if (content.reports[index] == CloudBlob::Report::SUCCESS)
            content.blocks[index].resize(block.size() - reader.Left());
    } catch (const std::exception& exception) {
        Log::Warning("[ServiceMobile] [Cloud] Exception while parsing cloud slot #{} --- {}", slot, exception.what());
        content.reports[index] = CloudBlob::Report::EXCEPTION_UNKNOWN;
    }
}

CloudBlob::Content Unloadable(std::string_view why) {
    Log::Warning("[ServiceMobile] [Cloud] LoadException: {}", why);
    return CloudBlob::ReportCorruptedData();
}

// From behind the total length on.
CloudBlob::Content ReadBlocks(ByteReader& reader) {
    // The sum starts with the build, as it does in Write.
    auto sum = static_cast<uint64_t>(reader.Int());
    const uint64_t checksum = ReadLong(reader);
    std::array<int32_t, CloudBlob::CountOfSlots> lengths{};
    for (int32_t& length : lengths) length = reader.Int();
    if (reader.Failed()) return Unloadable("The data ends within the lengths of the slots.");
    if (std::ranges::min(lengths) < 0) return Unloadable("The length of a slot is negative.");

    CloudBlob::Content content;
    for (size_t i = 0; i < lengths.size(); ++i) {
        // A length may reach beyond the end. With 100 announced and 90 bytes left, the block gets
        // those 90, but the sum still counts the length as 100.
        content.blocks[i] = reader.Raw(std::min(static_cast<size_t>(lengths[i]), reader.Left()));
        sum += SumOf(lengths[i], content.blocks[i]);
    }
    if (sum != checksum) {
        // The blocks stay in the content, unlike in ReportCorruptedData, but no save is parsed
        // from them.
        content.reports.fill(CloudBlob::Report::EXCEPTION_UNKNOWN);
        return content;
    }
    for (size_t i = 0; i < lengths.size(); ++i) {
        if (!content.blocks[i].empty()) ReadSlot(content, i, content.blocks[i]);
    }
    return content;
}

}  // namespace

CloudBlob::Blocks CloudBlob::BlocksOf(const Saves& saves) {
    Blocks blocks;
    for (size_t i = 0; i < CountOfSlots; ++i) {
        if (saves[i] == nullptr) continue;
        BinaryWriter writer;
        saves[i]->ToBinary(writer);
        blocks[i] = writer.Take();
    }
    return blocks;
}

std::string CloudBlob::Write(const Blocks& blocks) {
    uint64_t total = HeadSize;
    uint64_t checksum = Configuration::VERSION_BUILD_NUMBER;
    for (const std::string& block : blocks) {
        total += block.size();
        checksum += SumOf(static_cast<int32_t>(block.size()), block);
    }
    ByteWriter writer;
    WriteLong(writer, total);
    writer.Int(Configuration::VERSION_BUILD_NUMBER);
    WriteLong(writer, checksum);
    for (const std::string& block : blocks) writer.Int(static_cast<int32_t>(block.size()));
    for (const std::string& block : blocks) writer.Raw(block);
    return writer.Take();
}

CloudBlob::Content CloudBlob::ReadText(std::string_view base64) {
    if (base64.empty()) return ReportNoData();
    // The length is checked first, so that an overlong text is never decoded.
    const auto bytes = base64.size() > LongestText ? std::nullopt : SaveData::GetBytesFromString(base64);
    if (bytes) return ProcessCloudData(*bytes);
    Log::Warning("[ServiceMobile] [Cloud] Exception parsing PlayFab cloud string: It is too long, or no Base64 text.");
    return ReportCorruptedData();
}

CloudBlob::Content CloudBlob::ProcessCloudData(std::string_view bytes) {
    Log::Info("[ServiceMobile] [Cloud] Receiving {} bytes. Will parse now.", bytes.size());
    if (bytes.size() < SmallestBlob) {
        Log::Error("[ServiceMobile] [Cloud] Bytes are either null or below minimum size!");
        return ReportCorruptedData();
    }
    ByteReader reader(bytes);
    // The total counts its own 8 bytes and whatever zeros follow the last save.
    if (const uint64_t total = ReadLong(reader); total != bytes.size()) {
        Log::Warning("[ServiceMobile] [Cloud] Total size doesn't match! Required: {} - But received: {}", total,
                     bytes.size());
        return ReportCorruptedData();
    }
    return ReadBlocks(reader);
}

CloudBlob::Content CloudBlob::ReportCorruptedData() {
    Content content;
    content.reports.fill(Report::EXCEPTION_UNKNOWN);
    return content;
}
