#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Vec2.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Rectangle.h"
#include "engine/tween/Ease.h"

// What a body's text says, ready for use: names have become numbers.
struct SkeletonBody {
    // Place, angle and size of a bone on its parent, or of a picture on its bone.
    struct Place {
        Vec2 at;
        float turn = 0;
        Vec2 scale{1, 1};

        Transform ToTransform() const;
    };
    struct Bone {
        std::string name;
        int parent = -1;  // always an earlier one
        Place place;
    };
    struct Picture {
        std::string name;
        SpritePtr sprite;  // none when it could not be found
        Transform place;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        int picture = -1;
        Color color;
    };
    struct Skin {
        std::string name;
        std::vector<std::pair<int, int>> pictures;  // slot and picture, which is -1 where the slot gets empty
    };

    // How one thing about a bone or slot changes.
    enum class Change : uint8_t { Move, Turn, Scale, Color };
    struct Key {
        float time = 0;
        float value[4] = {};
        Ease ease = Ease::InOutSine;  // on the way to this key
        bool isSudden = false;        // the value before it stays until then
    };
    struct TimeLine {
        Change change = Change::Move;
        int target = 0;
        std::vector<Key> keys;  // at least one
    };
    struct Animation {
        std::string name;
        float seconds = 0;
        std::vector<TimeLine> lines;
    };

    std::vector<Bone> bones;
    std::vector<Picture> pictures;
    std::vector<Slot> slots;
    std::vector<Skin> skins;
    std::vector<Animation> animations;
    Vec2 size;

    // The number of the element of that name; -1 when there is none.
    template <class T>
    static int Find(const std::vector<T>& elements, std::string_view name) {
        for (size_t i = 0; i < elements.size(); ++i)
            if (elements[i].name == name) return static_cast<int>(i);
        return -1;
    }

    // From each bone's own units to the body's, for bones in these places. `transforms` has room for all.
    void PlaceBones(std::span<const Place> places, std::span<Transform> transforms) const;
    // What the pictures cover at rest.
    Vec2 Measure() const;
};
