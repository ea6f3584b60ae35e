#pragma once

#include <cstdint>
#include <limits>

// Sums of what players collect over a hundred hours.
namespace Amounts {

// Ends at the largest number instead of turning into a debt.
inline int32_t Add(int32_t a, int32_t b) {
    int32_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b > 0 ? std::numeric_limits<int32_t>::max() : std::numeric_limits<int32_t>::min();
}

}  // namespace Amounts
