#pragma once

#include <string_view>

#include "tools/art/Vec3.h"

// What somebody does with his hands beside his words, by name: "chin", "crossed". For those who are seen from near.
struct Gesture {
    enum class Grip { Soft, Open, Fist, Point };
    enum class On { Chest, Head };
    enum class Order { Over, Under, Behind };  // the other arm, under it, or behind the head
    // x leads away from the middle on the hand's own side. On the chest, in a person's own units from the hips; on the
    // head, in its radius.
    struct Hand {
        On on = On::Chest;
        Vec3 place{12.5f, -5, 3};   // of the palm
        Vec3 fingers{0, -1, 0.1f};  // where they point
        Vec3 palm{-1, 0, 0};        // where it faces
        Grip grip = Grip::Soft;
        Order order = Order::Over;
    };
    std::string_view name;
    Hand right, left;
    bool holds = false;  // what he carries, if he does

    static const Gesture& Find(std::string_view name);
};
