#pragma once

#include <cstddef>
#include <functional>

namespace Parallel {

// Spreads pieces of work over all cores and returns when all are done.
void ForEach(size_t count, const std::function<void(size_t)>& work);

}  // namespace Parallel
