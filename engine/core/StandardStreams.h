#pragma once

// What every program is started with: its input, its output and its errors.
class StandardStreams {
  public:
    // Whoever starts the program may have closed some. The next file or connection would take their numbers, and what
    // is printed would go there.
    static void ReplaceClosed();
};
