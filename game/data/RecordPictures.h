#pragma once

#include <memory>
#include <string_view>
#include <type_traits>

class Sprite;

// The pictures that records hand out. The room that keeps pictures fills this in; without a window there are none.
struct RecordPictures {
    using Picture = std::shared_ptr<const Sprite>;

    // An element and a variant: "circular", "minimal", "stroke" or nothing.
    static inline Picture (*elementIcon)(std::string_view element, std::string_view variant) = nullptr;
    static inline Picture (*effectIcon)(std::string_view effect) = nullptr;
    static inline Picture (*journalPicture)(std::string_view page) = nullptr;
    static inline Picture (*speciesPreview)(std::string_view species) = nullptr;

    // Asks one of them, if it is there: `RecordPictures::Get(RecordPictures::effectIcon, "burn")`.
    template <class... Names>
    static Picture Get(Picture (*source)(Names...), std::type_identity_t<Names>... names) {
        return source ? source(names...) : nullptr;
    }
};
