#include "FrameMeter.h"

#include <algorithm>
#include <ctime>

#include "FrameLoop.h"
#include "Image.h"
#include "World.h"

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

std::vector<const Texture*> ShownSmallPictures() {
    std::vector<const Texture*> shown;
    for (const Image* image : World::Collect<Image>()) {
        const Texture* texture = image->IsEnabled() && image->GetSprite() ? image->GetSprite()->texture.get() : nullptr;
        if (texture != nullptr && std::max(texture->Width(), texture->Height()) <= LargestAwaited)
            shown.push_back(texture);
    }
    return shown;
}

}  // namespace

double FrameMeter::Run(double seconds, const std::function<void()>& action) {
    const double frame = Measure([&] {
        if (action) action();
        FrameLoop::RunFrame(seconds);
    });
    const std::vector<const Texture*> shown = ShownSmallPictures();
    return frame + Measure([&shown] {
               for (const Texture* texture : shown) texture->AlphaAt(0, 0);
           });
}
