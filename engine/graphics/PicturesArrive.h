#pragma once

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/graphics/Texture.h"

// `co_await PicturesArrive(1.5);` goes on when the large pictures that a screen has asked for are all there, or after
// so many seconds at the latest. They are asked for when the screen is first drawn. Until then something covers it, so
// that nobody sees it put itself together.
inline auto PicturesArrive(double longestSeconds) {
    const double latest = Time::Now() + longestSeconds;
    return Until([latest] { return !Texture::AreSomeUnderway() || Time::Now() >= latest; });
}
