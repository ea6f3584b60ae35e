#pragma once

#include "engine/scene/Fields.h"
#include "engine/text/Label.h"
#include "game/core/Configuration.h"

// Counts frames and memory, in a corner of the screen or, at first, out of sight. It comes with the developer's menu or
// buttons, and outlives scenes.
class FrameCounter : public Registered<FrameCounter>, public Configuration::MemoryCounter {
  public:
    static void Declare(Fields<FrameCounter>& fields);
    static void Ensure();
    static void Toggle();  // nothing where there is none

    int64_t TotalBytes() const override { return totalBytes_; }
    int64_t AllocatedBytes() const override { return allocatedBytes_; }
    void SetExtraText(const std::string& text) override { extraText_ = text; }

    Ref<Object> panel;
    Ref<Label> label;

    void Update() override;
    void Destroyed() override;

  private:
    void Measure();

    static inline Ref<FrameCounter> instance;
    int64_t totalBytes_ = 0;      // that the process holds
    int64_t allocatedBytes_ = 0;  // of its heap that are in use
    std::string extraText_;
    float seconds_ = 0;
    int frames_ = 0;
};
