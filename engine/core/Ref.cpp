/*
 * Keeps a growing table in which each Handled has a slot while it exists, so that a Ref can find
 * it by slot and generation. Insert runs as a target is built, Remove as it is destroyed; freed
 * slots are used again first.
 */
#include "engine/core/Ref.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "engine/core/Log.h"

namespace {

// Slots that can be used again. Never freed, since targets may outlive every other static.
std::vector<uint32_t>& FreeSlots() {
    static auto* slots = new std::vector<uint32_t>;
    return *slots;
}

uint32_t capacity = 0;
// Starts at 1, since slot 0 marks an empty Ref.
uint32_t used = 1;

}  // namespace

HandleTable::Entry* HandleTable::entries_ = nullptr;
uint64_t HandleTable::endings_ = 0;

uint32_t HandleTable::Insert(Handled& target) {
    uint32_t slot = used;
    if (!FreeSlots().empty()) {
        slot = FreeSlots().back();
        FreeSlots().pop_back();
    } else {
        if (used >= capacity) {
            const uint32_t grown = std::max(1024u, capacity * 2);
            Entry* entries = new Entry[grown];
            std::copy(entries_, entries_ + capacity, entries);
            delete[] entries_;
            entries_ = entries;
            capacity = grown;
        }
        ++used;
    }
    Entry& entry = entries_[slot];
    entry.target = &target;
    entry.ended = false;
    // A handle to the slot's earlier target carries the old number, say 1 where this makes it 2,
    // and finds nothing.
    ++entry.generation;
    return slot;
}

void HandleTable::Remove(uint32_t slot) {
    entries_[slot].target = nullptr;
    ++endings_;
    FreeSlots().push_back(slot);
}

void HandleTable::StopForEmpty(const std::type_info& type) {
    const char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    Log::Error("[Ref] An empty Ref<{}> was used", name != nullptr ? name : type.name());
    std::abort();
}
