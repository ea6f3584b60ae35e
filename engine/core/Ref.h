#pragma once

#include <cstdint>
#include <type_traits>
#include <typeinfo>

class Handled;

// Where handles look up their targets. Main thread only.
class HandleTable {
  public:
    static Handled* Find(uint32_t slot, uint32_t generation) {
        const Entry& entry = entries_[slot];
        return entry.generation == generation ? entry.target : nullptr;
    }
    // None as well for a target that begins nothing new.
    static Handled* FindLive(uint32_t slot, uint32_t generation) {
        const Entry& entry = entries_[slot];
        return entry.generation == generation && !entry.ended ? entry.target : nullptr;
    }
    // Counts the targets that have ended. While it is unchanged, a caller need not check its live handles again.
    static uint64_t Endings() { return endings_; }
    [[noreturn, gnu::cold]] static void StopForEmpty(const std::type_info& type);

  private:
    friend class Handled;
    struct Entry {
        Handled* target = nullptr;
        uint32_t generation = 0;
        bool ended = false;
    };
    static uint32_t Insert(Handled& target);
    static void Remove(uint32_t slot);
    static Entry* entries_;  // slot 0 is never used
    static uint64_t endings_;
};

// Whatever a Ref can point to. Main thread only.
class Handled {
  public:
    Handled() : slot_(HandleTable::Insert(*this)), generation_(HandleTable::entries_[slot_].generation) {}
    virtual ~Handled() { HandleTable::Remove(slot_); }
    Handled(const Handled&) = delete;
    Handled& operator=(const Handled&) = delete;

    // True from the call that destroys it on, and in a scene that is being left. It still works, so that running code
    // can finish, but begins nothing new: no update, callback, timer, routine step, click or answer.
    bool HasEnded() const { return HandleTable::entries_[slot_].ended; }

  protected:
    void SetEnded(bool ended) {
        HandleTable::entries_[slot_].ended = ended;
        HandleTable::endings_ += ended;
    }

  private:
    template <class T>
    friend class Ref;
    friend class MotionList;
    uint32_t slot_;
    uint32_t generation_;
    uint32_t motions_ = 0;  // the newest of the motions that set its values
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
    requires std::is_base_of_v<T, Other> &&(!std::is_same_v<T, Other>)Ref(Ref<Other> other)
        : slot_(other.slot_), generation_(other.generation_) {}

    T* Get() const { return slot_ == 0 ? nullptr : static_cast<T*>(HandleTable::Find(slot_, generation_)); }
    // Using an empty handle logs its type and stops the program.
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = Get();
        if (target == nullptr) HandleTable::StopForEmpty(typeid(T));
        return *target;
    }
    explicit operator bool() const { return Get() != nullptr; }

    // The target while it may begin something new. For whoever calls back later: timers, answers, touches.
    T* Live() const { return slot_ == 0 ? nullptr : static_cast<T*>(HandleTable::FindLive(slot_, generation_)); }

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
