#pragma once

#include <memory>
#include <string_view>

#include "game/core/UpwardLink.h"

class Sprite;

// The pictures that records hand out. Without a window there are none.
struct RecordPictures {
    using Picture = std::shared_ptr<const Sprite>;

    // An element and a variant: "circular", "minimal", "stroke" or nothing.
    UpwardCall<Picture(std::string_view element, std::string_view variant)> elementIcon;
    UpwardCall<Picture(std::string_view effect)> effectIcon;
    UpwardCall<Picture(std::string_view page)> journalPicture;
    UpwardCall<Picture(std::string_view species)> speciesPreview;
    static UpwardLink<RecordPictures> link;
};
inline UpwardLink<RecordPictures> RecordPictures::link{"RecordPictures"};
