#pragma once

#include <cstdint>
#include <span>

// A random generator of our own. Its sequence never changes: saved games keep only seeds, and a different sequence
// would rewrite their worlds. Small enough to be made for a single draw.
class Random {
  public:
    explicit Random(int32_t seed);

    // A generator that starts from the system's entropy, or from the run's own seed in a scripted run. From any thread.
    static Random Fresh();

    // While one stands, this thread's fresh generators depend on `number` alone and not on what other threads draw:
    // so work on a pool stays repeatable, whichever thread does it.
    class WorkScope {
      public:
        explicit WorkScope(uint64_t number);
        ~WorkScope();
        WorkScope(const WorkScope&) = delete;
        WorkScope& operator=(const WorkScope&) = delete;

      private:
        uint64_t outerWork_;
        uint64_t outerCount_;
    };

    uint32_t Next();

    // A whole number in [from, to); `from` itself when the range is empty.
    int32_t Int(int32_t from, int32_t to);
    // A number in [from, to].
    float Float(float from, float to);

    // The run's shared streams, main thread only. What is shown never changes what is rolled.
    static Random& Rules();
    static Random& Presentation();

    // Makes every stream and every fresh generator repeatable from here on.
    static void SeedAll(uint64_t seed);

    // Bytes that nobody can foresee, from the system's own source (repeatable too once SeedAll was called).
    static void Secure(std::span<uint8_t> bytes);

  private:
    Random() = default;
    static Random FromWide(uint64_t seed);

    uint64_t state_[2];
};
