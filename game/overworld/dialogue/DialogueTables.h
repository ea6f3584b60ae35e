#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// How the faces of the dialogue box are placed. Names are compared by how they begin, and the last match counts.
struct DialogueTables {
    struct FaceScale {
        std::string_view face;
        float scale;
    };
    struct FaceShift {
        std::string_view face;
        int32_t displacement;
    };
    struct MiniPlace {
        std::string_view name;
        float x;
        float y;
        float scale;
        float clipRight;
        float offset;
    };
    struct Replacement {
        std::string_view face;
        std::string_view instead;
    };
    static std::span<const FaceScale> Scales();
    static std::span<const FaceShift> Displacements();
    static std::span<const MiniPlace> Minis();
    // Who speaks while Vovi is away.
    static std::span<const Replacement> VoviToAtlas();
};
