/*
 * Hands out indices from one shared counter to up to as many threads as there are cores, the
 * caller's included, so each index is worked on once.
 */
#include "tools/builder/Parallel.h"

#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

void Parallel::ForEach(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    const auto take = [&] {
        for (size_t i = next++; i < count; i = next++) work(i);
    };
    // Declared after `next` and `take`, so its destructor joins the threads while both still
    // exist.
    std::vector<std::jthread> threads;
    const size_t cores = std::max(1u, std::thread::hardware_concurrency());
    for (size_t i = 1; i < std::min(cores, count); i++) threads.emplace_back(take);
    take();
}
