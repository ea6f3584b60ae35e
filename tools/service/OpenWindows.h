#pragma once

#include <filesystem>
#include <functional>

// The windows of the game that share the service of a folder. Each is a process that has joined, also once it has
// become another program. The system notices when one ends, however it ends.
class OpenWindows {
  public:
    explicit OpenWindows(const std::filesystem::path& folder);
    OpenWindows(const OpenWindows&) = delete;
    OpenWindows& operator=(const OpenWindows&) = delete;

    // This process is one of them from now on. Only one at a time does `work`.
    void Join(const std::function<void()>& work) const;
    // For the service, a child of the one that has started it. Whoever comes afterwards waits until it has ended.
    void WaitForLast() const;

  private:
    int file_;  // stays open until the process ends
};
