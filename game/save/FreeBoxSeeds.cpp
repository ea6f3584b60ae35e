/*
 * Finds the seed for a kind of box in three steps: the stored one, else one from the MD5 digest of
 * the device identifier, else a random one. The result is stored and saved at once, so later calls
 * repeat it. The identifier must therefore be set before the first request, or a random seed stays
 * until the seeds are cleared.
 */
#include "game/save/FreeBoxSeeds.h"

#include <algorithm>

#include "engine/core/Bytes.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"

namespace {

using Type = Algorithms::LumoboxType;

constexpr int32_t FallbackSeeds = 10'000'000;
constexpr uint32_t DistanceOfSeeds = 10;

struct Kind {
    Type type;
    std::string_view name, seedKey;
};
constexpr Kind Kinds[] = {{Type::SILVER, "SILVER", "free_lumobox_seed_silver"},
                          {Type::GOLD, "GOLD", "free_lumobox_seed_gold"},
                          {Type::COSMIC, "COSMIC", "free_lumobox_seed_cosmic"}};
constexpr std::string_view SeedKeyOfOthers = "free_lumobox_seed";

const Kind* KindOf(Type type) {
    const auto found = std::ranges::find(Kinds, type, &Kind::type);
    return found == std::end(Kinds) ? nullptr : found;
}

// Not above 0 when the device gives none.
int32_t SeedOfDevice(Type type, std::string_view name) {
    const auto refuse = [name](std::string_view why) {
        Log::Error("[ServiceMobile] Error wile generating FreeLumoBox Seed for type ({}) using Device ID: {}", name,
                   why);
        return 0;
    };
    if (FreeBoxSeeds::deviceIdentifier.empty()) return refuse("null or empty ID string.");
    const auto digest = Digest::Md5(FreeBoxSeeds::deviceIdentifier);
    const int32_t hash = ByteReader({reinterpret_cast<const char*>(digest.data()), digest.size()}).Int();
    // The stored seed counts as missing unless it is above 0, so a hash below 1 is of no use.
    if (hash < 1) return refuse("zero or negative hashed value.");
    // Keeps the kinds apart: with a hash of 500, a type of value 2 gets 520. The sum is unsigned
    // because a signed overflow would be undefined; one past the int32 range comes out negative,
    // and the caller then draws at random.
    return static_cast<int32_t>(static_cast<uint32_t>(hash) + DistanceOfSeeds * static_cast<uint32_t>(type));
}

}  // namespace

int32_t FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type type) {
    const Kind* kind = KindOf(type);
    const std::string_view key = kind ? kind->seedKey : SeedKeyOfOthers;
    int32_t seed = Settings::GetInt(key);
    if (seed > 0) return seed;
    const std::string name = kind ? std::string(kind->name) : std::to_string(static_cast<int32_t>(type));
    seed = SeedOfDevice(type, name);
    if (seed < 1) {
        Log::Error(
            "[ServiceMobile] FreeLumoBox Seed for type ({}) could not be created using Device ID. Will generate secure "
            "random value.",
            name);
        seed = 1 + Algorithms::GenerateSecureRandomInteger(FallbackSeeds);
    }
    Settings::SetInt(key, seed);
    Settings::Save();
    return seed;
}

void FreeBoxSeeds::ClearFreeLumoBoxRNGSeeds() {
    // After this, the next request derives the same seed again if the device's identifier is
    // unchanged and gives a usable hash.
    Settings::Remove(SeedKeyOfOthers);
    for (const Kind& kind : Kinds) Settings::Remove(kind.seedKey);
    Settings::Save();
}
