#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"

// The components that want a regular call, by their class's order, then by age. Only enabled ones stay in it. What is
// enabled during a pass waits for the next one.
class UpdateList {
  public:
    enum class Kind { Update, FixedUpdate };
    explicit UpdateList(Kind kind);

    void Add(Component& component);
    void Run();
    void Clear();
    // Counts the runs of all lists.
    static uint32_t Pass() { return pass_; }

  private:
    struct Entry {
        Ref<Component> component;
        int order;
        uint64_t age;
        bool operator<(const Entry& other) const {
            return order != other.order ? order < other.order : age < other.age;
        }
    };
    void TakeArrivals();

    static uint32_t pass_;
    void (Component::*hook_)();
    bool Component::*isListed_;
    std::vector<Entry> entries_;
    std::vector<Entry> arrivals_;
};
