#pragma once

#include <cstdint>
#include <type_traits>

// Whatever a Ref can point to. Main thread only.
class Handled {
  public:
    Handled();
    virtual ~Handled();
    Handled(const Handled&) = delete;
    Handled& operator=(const Handled&) = delete;

  private:
    template <class T>
    friend class Ref;
    friend class HandleTable;
    uint32_t slot_ = 0;
    uint32_t generation_ = 0;
};

// Where handles look up their targets.
class HandleTable {
  public:
    static Handled* Find(uint32_t slot, uint32_t generation) {
        const Entry& entry = entries_[slot];
        return entry.generation == generation ? entry.target : nullptr;
    }

  private:
    friend class Handled;
    struct Entry {
        Handled* target = nullptr;
        uint32_t generation = 0;
    };
    static Entry* entries_;  // slot 0 is never used
};

// A checked handle to an object or a component: it reaches its target until the frame in which that is destroyed has
// ended, and reads as none from then on. Two numbers, freely copied, never dangling. Keep these across frames, never
// raw pointers.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target != nullptr) {
            const Handled* handled = target;
            slot_ = handled->slot_;
            generation_ = handled->generation_;
        }
    }
    template <class Other>
        requires std::is_base_of_v<T, Other> && (!std::is_same_v<T, Other>)
    Ref(Ref<Other> other) : slot_(other.slot_), generation_(other.generation_) {}

    T* Get() const { return slot_ == 0 ? nullptr : static_cast<T*>(HandleTable::Find(slot_, generation_)); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }

    // For use as a key: stays the same after the target is gone.
    uint64_t Key() const { return static_cast<uint64_t>(generation_) << 32 | slot_; }

  private:
    template <class Other>
    friend class Ref;
    uint32_t slot_ = 0;
    uint32_t generation_ = 0;
};
