/*
 * Adds up frames and their seconds, and after at least half a second reads the memory, writes the
 * text and starts over. Ensure also offers the counter to others through
 * Configuration::memoryCounter.
 */
#include "game/devtools/bars/FrameCounter.h"

#include "engine/core/Heap.h"
#include "engine/core/Time.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float SecondsBetweenReadings = 0.5f;

}  // namespace

void FrameCounter::Declare(Fields<FrameCounter>& fields) {
    fields("panel", &FrameCounter::panel);
    fields("label", &FrameCounter::label);
}

void FrameCounter::Ensure() {
    if (instance) return;
    instance = UIPrefabLoader::Spawn<FrameCounter>("ui-frame-counter");
    if (!instance) return;
    instance->Owner().Keep();
    Configuration::memoryCounter = instance.Get();
}

void FrameCounter::Toggle() {
    if (instance) instance->panel->SetActive(!instance->panel->IsActive());
}

void FrameCounter::Destroyed() {
    // Cleared only while it still points here, so a counter that has taken its place stays known.
    if (Configuration::memoryCounter == this) Configuration::memoryCounter = nullptr;
}

void FrameCounter::Update() {
    ++frames_;
    seconds_ += Time::Delta();
    if (seconds_ < SecondsBetweenReadings) return;
    // Measured even when the panel is hidden, since others can read the figures.
    Measure();
    if (panel->IsActive()) {
        // 31 frames in 0.51 seconds show as 61. The shifts by 20 turn bytes into whole megabytes,
        // rounded down.
        label->SetText(fmt::format("FPS: {:.0f}\nTotal: {} MB\nAllocated: {} MB\n{}", frames_ / seconds_,
                                   totalBytes_ >> 20, allocatedBytes_ >> 20, extraText_));
    }
    frames_ = 0;
    seconds_ = 0;
}

void FrameCounter::Measure() {
    totalBytes_ = Heap::ResidentBytes();
    allocatedBytes_ = Heap::BytesInUse();
}
