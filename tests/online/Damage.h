#pragma once

#include <string>

#include "engine/core/Random.h"

// A few bytes changed, taken out or doubled, or the end cut off.
inline std::string Damage(std::string bytes, Random& random) {
    for (int left = random.Int(1, 4); left > 0 && !bytes.empty(); --left) {
        const auto at = static_cast<size_t>(random.Int(0, static_cast<int32_t>(bytes.size())));
        const int kind = random.Int(0, 12);
        if (kind == 0) {
            bytes.resize(at);
        } else if (kind < 3) {
            bytes.erase(at, 1);
        } else if (kind < 5) {
            bytes.insert(at, bytes.substr(at, 8));
        } else {
            bytes[at] = kind < 8 ? "\xff\x7f,-9\"\n"[random.Int(0, 8)] : static_cast<char>(random.Next());
        }
    }
    return bytes;
}
