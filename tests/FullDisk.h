#pragma once

#include <sys/resource.h>

#include <csignal>
#include <functional>

// As on a full disk: meanwhile no file can grow beyond that many bytes.
inline void WithRoomFor(rlim_t bytes, const std::function<void()>& work) {
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit little{bytes, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &little);
    work();
    setrlimit(RLIMIT_FSIZE, &limit);
}
