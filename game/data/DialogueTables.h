#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// How the faces of the dialogue box are placed. Each number suits one picture; pictures are drawn so that everybody
// ends up equally large at the same place.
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

    // By how its name begins; the last match counts.
    static float GetScaleForFace(std::string_view face);
    static int32_t GetDisplacementForFace(std::string_view face);
    // Of a small one, "folder/name": the one with exactly its name, or else the last one that occurs in it.
    static MiniPlace FindMini(std::string_view file);
    static constexpr float UsualMiniScale = 1.4f;
    static constexpr float CutSoftness = 0.05f;  // over how much of a small one its cut edge runs out

    // Who speaks while Vovi is away.
    static std::span<const Replacement> VoviToAtlas();
};
