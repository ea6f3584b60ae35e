/*
 * Draws numbers from 128 bits of state that a mixed 64-bit seed fills. One seed for the run, from
 * the system or from SeedAll, is spread into numbered streams: one for work scopes, one each for
 * Rules and Presentation, and those from 1024 on for other fresh generators. Fresh reads this
 * thread's counters, which a WorkScope swaps in and out. SeedAll belongs before whatever is to be
 * repeatable, since separate generators made earlier keep their sequence.
 */
#include "engine/core/Random.h"

#include <sys/random.h>

#include <algorithm>
#include <atomic>
#include <bit>
#include <cerrno>
#include <cstdlib>
#include <mutex>

namespace {

constexpr uint64_t Step = 0x9e3779b97f4a7c15;
constexpr uint64_t RulesStream = 1;
constexpr uint64_t PresentationStream = 2;
constexpr uint64_t FirstFreshStream = 1024;

std::atomic<uint64_t> freshCount{0};
std::atomic<bool> isRepeatable{false};

// Which piece of background work this thread does (0: none), and how many fresh generators it has made.
thread_local uint64_t currentWork = 0;
thread_local uint64_t workCount = 0;

// Spreads a number over all 64 bits; no two numbers give the same.
uint64_t Mix(uint64_t value) {
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return value ^ (value >> 31);
}

void FillFromSystem(std::span<uint8_t> bytes) {
    while (!bytes.empty()) {
        // getrandom may fill less than was asked or be interrupted by a signal, so the loop goes
        // on with the rest.
        const ssize_t count = getrandom(bytes.data(), bytes.size(), 0);
        if (count > 0) {
            bytes = bytes.subspan(count);
        } else if (errno != EINTR) {
            std::abort();  // without entropy nothing that must be unforeseeable may be handed out
        }
    }
}

std::atomic<uint64_t>& RunSeed() {
    static std::atomic<uint64_t> seed = [] {
        uint64_t value = 0;
        FillFromSystem({reinterpret_cast<uint8_t*>(&value), sizeof value});
        return value;
    }();
    return seed;
}

uint64_t StreamSeed(uint64_t stream) {
    return Mix(RunSeed() + stream * Step);
}

}  // namespace

Random::Random(int32_t seed) : Random(FromWide(static_cast<uint32_t>(seed))) {}

Random Random::FromWide(uint64_t seed) {
    Random random;
    // Mix gives two different numbers here, so the halves are never both zero, a state from which
    // Next would yield zeros forever.
    random.state_[0] = Mix(seed + Step);
    random.state_[1] = Mix(seed + 2 * Step);
    return random;
}

uint32_t Random::Next() {
    const uint64_t a = state_[0];
    uint64_t b = state_[1];
    const uint64_t result = std::rotl(a + b, 17) + a;
    b ^= a;
    state_[0] = std::rotl(a, 49) ^ b ^ (b << 21);
    state_[1] = std::rotl(b, 28);
    return static_cast<uint32_t>(result >> 32);
}

int32_t Random::Int(int32_t from, int32_t to) {
    if (to <= from) return from;
    const uint32_t count = static_cast<uint32_t>(to) - static_cast<uint32_t>(from);
    // The product's upper half is the number. The few products that would make some numbers likelier are drawn again.
    const uint32_t uneven = (0u - count) % count;
    uint64_t product;
    do {
        // For Int(-2, 4) count is 6 and uneven 4: a draw of 0x80000001 gives 3 * 2^32 + 6, so the
        // upper half is 3 and the result 1. A draw of 0x80000000 leaves a lower half of 0 and is
        // repeated.
        product = uint64_t{Next()} * count;
    } while (static_cast<uint32_t>(product) < uneven);
    return static_cast<int32_t>(static_cast<uint32_t>(from) + static_cast<uint32_t>(product >> 32));
}

float Random::Float(float from, float to) {
    constexpr float Most = (1 << 24) - 1;
    // 24 bits fit a float exactly, and dividing by the largest of them lets part reach 1, so both
    // ends can come up.
    const float part = static_cast<float>(Next() >> 8) / Most;
    const float value = from + (to - from) * part;
    return from <= to ? std::clamp(value, from, to) : std::clamp(value, to, from);
}

Random Random::Fresh() {
    if (currentWork != 0) return FromWide(Mix(StreamSeed(0) + currentWork) + workCount++);
    return FromWide(StreamSeed(FirstFreshStream + freshCount++));
}

Random::WorkScope::WorkScope(uint64_t number) : outerWork_(currentWork), outerCount_(workCount) {
    // The 1 added keeps work number 0 apart from no work at all.
    currentWork = number + 1;
    workCount = 0;
}

Random::WorkScope::~WorkScope() {
    currentWork = outerWork_;
    workCount = outerCount_;
}

Random& Random::Rules() {
    static Random random = FromWide(StreamSeed(RulesStream));
    return random;
}

Random& Random::Presentation() {
    static Random random = FromWide(StreamSeed(PresentationStream));
    return random;
}

void Random::SeedAll(uint64_t seed) {
    RunSeed() = seed;
    freshCount = 0;
    isRepeatable = true;
    Rules() = FromWide(StreamSeed(RulesStream));
    Presentation() = FromWide(StreamSeed(PresentationStream));
}

void Random::Secure(std::span<uint8_t> bytes) {
    if (!isRepeatable) {
        FillFromSystem(bytes);
        return;
    }
    Random random = Fresh();
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random.Next() >> 24);
}
