#include "engine/core/Heap.h"

#include <malloc.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <fstream>

extern "C" {
// Of jemalloc, where it is linked.
int mallctl(const char* name, void* old, size_t* oldSize, void* value, size_t valueSize) __attribute__((weak));

// A thread of its own gives back what has been free for a second: sooner, loading would only ask for it again.
const char* malloc_conf = "background_thread:true,dirty_decay_ms:1000,muzzy_decay_ms:0,narenas:2,thp:always";
}

int64_t Heap::BytesInUse() {
    if (mallctl != nullptr) {
        uint64_t now = 1;  // figures are those of the last time that this was written
        mallctl("epoch", nullptr, nullptr, &now, sizeof now);
        size_t bytes = 0, size = sizeof bytes;
        mallctl("stats.allocated", &bytes, &size, nullptr, 0);
        return static_cast<int64_t>(bytes);
    }
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<int64_t>(heap.uordblks + heap.hblkhd);
}

int64_t Heap::ResidentBytes() {
    int64_t mappedPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
    return residentPages * sysconf(_SC_PAGESIZE);
}

void Heap::UseSmallPages() {
    prctl(PR_SET_THP_DISABLE, 1, 0, 0, 0);
}
