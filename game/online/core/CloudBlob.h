#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "game/save/SaveData.h"

// The four save slots as the cloud keeps them, little-endian: the total length (8 bytes), the writer's build (4), a
// checksum (8), four lengths (4 each), four saves. Zeros may follow each save and the whole. The checksum only finds
// damage, so reading trusts nothing.
class CloudBlob {
  public:
    static constexpr size_t CountOfSlots = 4;
    using Blocks = std::array<std::string, CountOfSlots>;  // empty for an empty slot
    using Saves = std::array<std::shared_ptr<SaveData>, CountOfSlots>;
    using Report = SaveData::BinaryExtractionReport;

    // Index 0 is slot 1. An empty slot has no save and the report NONE.
    struct Content {
        Saves saveDataSlots;
        std::array<Report, CountOfSlots> reports{};
        Blocks blocks;                                // as they came, also unreadable ones; no zeros behind a story
        std::array<int64_t, CountOfSlots> savedAt{};  // seconds since 1970; 0 when unknown
        uint64_t sum = 0;                             // of the text that they came as
    };

    static Blocks BlocksOf(const Saves& saves);
    static std::string Write(const Saves& saves) { return Write(BlocksOf(saves)); }
    static std::string Write(const Blocks& blocks);

    static Content ReadText(std::string_view base64);
    static Content ProcessCloudData(std::string_view bytes);
    static Content ReportNoData() { return {}; }
    static Content ReportCorruptedData();
};
