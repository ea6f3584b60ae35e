#pragma once

#include <functional>

// The main thread's own time in a frame, in milliseconds, which a busy machine hardly changes.
namespace FrameMeter {

// Runs a frame that begins with `action`. Nothing is drawn, but the small pictures that drawing would wait for are
// waited for.
double Run(double seconds, const std::function<void()>& action = nullptr);

}  // namespace FrameMeter
