/*
 * Measures the processor time that the calling thread spends on a frame, leaving out time it
 * sleeps. Run first times the action with the frame, then looks untimed for pictures that have
 * come into view, and finally times one pixel read from each of them. The set of pictures already
 * seen lasts from call to call, so a picture is charged once.
 */
#include "bench/FrameMeter.h"

#include <algorithm>
#include <ctime>
#include <memory>
#include <set>

#include "engine/app/FrameLoop.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"

namespace {

constexpr int LargestAwaited = 512;  // larger pictures show when they are ready

double ThreadMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

double Measure(const std::function<void()>& work) {
    const double start = ThreadMilliseconds();
    work();
    return ThreadMilliseconds() - start;
}

// Small pictures that a window would now show for the first time.
std::vector<const Texture*> NewlyShown() {
    // Weak pointers keep no texture alive. They are ordered by owner, which doesn't change when a
    // texture expires, so the set stays sorted.
    static std::set<std::weak_ptr<const Texture>, std::owner_less<>> sent;
    std::erase_if(sent, [](const std::weak_ptr<const Texture>& texture) { return texture.expired(); });
    std::vector<const Texture*> shown;
    for (const Image* image : World::Collect<Image>()) {
        if (!image->IsEnabled() || image->GetSprite() == nullptr) continue;
        const std::shared_ptr<const Texture> texture = image->GetSprite()->texture;
        if (texture == nullptr || std::max(texture->Width(), texture->Height()) > LargestAwaited) continue;
        if (sent.insert(texture).second) shown.push_back(texture.get());
    }
    return shown;
}

}  // namespace

double FrameMeter::Run(double seconds, const std::function<void()>& action) {
    const double frame = Measure([&] {
        if (action) action();
        FrameLoop::RunFrame(seconds);
    });
    const std::vector<const Texture*> shown = NewlyShown();
    return frame + Measure([&shown] {
               for (const Texture* texture : shown) texture->AlphaAt(0, 0);
           });
}
