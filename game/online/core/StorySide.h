#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "game/online/core/CloudBlob.h"

// The four pages of stories on one side, this device or the cloud, as a player compares them before one side replaces
// the other.
class StorySide {
  public:
    static StorySide Here();
    static StorySide InCloud(const CloudBlob::Content& content);

    // Whether the other side has nothing of this page, another story there or less of the same one.
    bool WouldLose(size_t page, const StorySide& other) const;
    bool WouldLoseAny(const StorySide& other) const;

    // Two lines: who, and then how long, where and when, as far as that is known.
    std::string Describe(size_t page) const;

  private:
    struct Page {
        std::shared_ptr<SaveData> story;
        int64_t savedAt = 0;
    };
    std::array<Page, CloudBlob::CountOfSlots> pages_;
};
