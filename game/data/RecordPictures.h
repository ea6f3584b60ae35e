#pragma once

#include <memory>
#include <string_view>

class Sprite;

// The pictures that records hand out. The room that keeps pictures fills this in; without a window there are none.
struct RecordPictures {
    using Picture = std::shared_ptr<const Sprite>;
    using Source = Picture (*)(std::string_view name);

    static inline Source elementIcon = nullptr;     // "fire", "fire-circular"
    static inline Source effectIcon = nullptr;      // a status effect's id
    static inline Source journalPicture = nullptr;  // the page's number
    static inline Source speciesPreview = nullptr;  // the species' name

    static Picture Get(Source source, std::string_view name) { return source ? source(name) : nullptr; }
};
