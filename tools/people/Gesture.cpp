/*
 * Holds the gestures as a table of two hands each and finds one by name. Hands that serve several
 * gestures are named first and then put together in the table. Because x counts outwards on a
 * hand's own side, the same values serve right and left and give a mirrored pose.
 */
#include "tools/people/Gesture.h"

#include "engine/core/Log.h"

namespace {

using Grip = Gesture::Grip;
using On = Gesture::On;
using Order = Gesture::Order;
using Hand = Gesture::Hand;

constexpr Hand Hanging{};
// Slightly above the hips and 11.5 to the side, with the fingers pointing inwards and down.
constexpr Hand OnHip{On::Chest, {11.5f, 3, 2}, {-0.7f, -0.6f, 0.5f}, {-0.6f, 0, -0.6f}, Grip::Fist};
// Places on the head are factors of its radius: half a radius outside the head, and lower than its
// middle since y is negative. The fingers point up and the palm faces forward.
constexpr Hand Raised{On::Head, {1.52f, -0.75f, 0.4f}, {0.25f, 1, 0}, {0, 0, 1}, Grip::Open};
// Like Raised, but closer to the head by 0.22 of its radius and a little lower.
constexpr Hand RaisedBesideWords{On::Head, {1.3f, -0.82f, 0.4f}, {0.25f, 1, 0}, {0, 0, 1}, Grip::Open};
// High on the chest and close to the middle, with a z of 10 that brings the fist in front of the
// body.
constexpr Hand AtThroat{On::Chest, {2.6f, 17, 10}, {-0.2f, 1, 0.1f}, {-0.6f, 0, -0.8f}, Grip::Fist};
constexpr Hand OnStrap{On::Chest, {5, 13.5f, 8.5f}, {-0.8f, 0.6f, 0}, {0, 0, -1}, Grip::Fist};

// Far out and in front, with the fingers leading forward and the palm turned inwards.
constexpr Hand Holding{On::Chest, {15.5f, 12, 7}, {-0.5f, 0, 0.85f}, {-0.85f, 0, -0.5f}, Grip::Fist};
// The only one of the named hands on the head that lies above its middle, as y is positive here.
constexpr Hand OnBrim{On::Head, {1.02f, 0.3f, 0.6f}, {-0.25f, 1, 0}, {-0.3f, 0, -1}, Grip::Soft};
constexpr Hand AtMoustache{On::Head, {0.76f, -0.86f, 0.9f}, {-0.12f, 1, 0}, {-0.3f, 0, -1}, Grip::Point};
// Both hands use it in "knit", so the fists meet in front of the chest from either side, 5.5 from
// the middle.
constexpr Hand Knitting{On::Chest, {5.5f, 13, 11.5f}, {-0.75f, 0.5f, 0.2f}, {0, 0, -1}, Grip::Fist};

// In the order of the fields: name, right hand, left hand, and whether something is held. A
// negative x reaches across the middle to the other side: in "crossed" the right hand lies at -6
// and the left at -7. There the left is also marked Under and has the smaller z, 5 against 10, so
// that it lies closer to the body. Hands behind the head have a negative z and the order Behind.
constexpr Gesture Gestures[] = {
    {"rest", Hanging, Hanging},
    {"hips", OnHip, OnHip},
    {"hip", OnHip, Hanging},
    {"crossed",
     {On::Chest, {-6, 12.5f, 10}, {-1, 0.3f, -0.35f}, {0, 0, -1}, Grip::Soft},
     {On::Chest, {-7, 12.5f, 5}, {-1, 0.4f, -0.5f}, {0, 0, -1}, Grip::Soft, Order::Under}},
    {"folded",
     {On::Chest, {0, 12.7f, 12}, {-0.9f, -0.3f, 0}, {0, 0, -1}, Grip::Soft},
     {On::Chest, {1, 12.2f, 10.5f}, {-0.9f, -0.3f, 0}, {0, 0, -1}, Grip::Soft}},
    {"chin", {On::Head, {0.42f, -1.12f, 0.78f}, {0.05f, 1, 0}, {-0.5f, 0.2f, -1}, Grip::Point}, Hanging},
    {"wave", Raised, Hanging},
    {"palms", Raised, RaisedBesideWords},
    {"fist", {On::Head, {1.4f, -0.9f, 0.5f}, {0.1f, 1, 0}, {-0.6f, 0, -0.8f}, Grip::Fist}, Hanging},
    {"fists",
     {On::Chest, {10.5f, 16, 9}, {0, 1, 0}, {-0.6f, 0, -0.8f}, Grip::Fist},
     {On::Chest, {10.5f, 16, 9}, {0, 1, 0}, {-0.6f, 0, -0.8f}, Grip::Fist}},
    {"clutch", AtThroat, AtThroat},
    {"heart", {On::Chest, {-1.5f, 13, 9}, {-1, 0.35f, 0}, {0, 0, -1}, Grip::Soft}, Hanging},
    {"nape", {On::Head, {0.75f, 0.1f, -0.75f}, {-0.6f, 0.6f, -0.2f}, {0, 0, 1}, Grip::Soft, Order::Behind}, Hanging},
    {"mouth", {On::Head, {0.16f, -0.84f, 1.0f}, {-0.75f, 0.75f, 0}, {0, 0, -1}, Grip::Soft}, Hanging},
    {"rub", {On::Head, {0.56f, -0.24f, 0.95f}, {-0.35f, 1, 0}, {-0.3f, 0, -1}, Grip::Fist}, Hanging},
    {"cheeks",
     {On::Head, {0.95f, -0.88f, 0.5f}, {0.15f, 1, 0}, {-0.6f, 0, -1}, Grip::Soft},
     {On::Head, {0.95f, -0.88f, 0.5f}, {0.15f, 1, 0}, {-0.6f, 0, -1}, Grip::Soft}},
    {"arm", {On::Chest, {-8, 13, 9}, {-1, 0.2f, -0.3f}, {0, 0, -1}, Grip::Soft}, Hanging},
    {"point", {On::Head, {1.5f, -0.8f, 0.5f}, {0.1f, 1, 0}, {-0.3f, 0, 1}, Grip::Point}, Hanging},
    {"beard", {On::Head, {0.15f, -1.25f, 1.0f}, {-0.5f, 0.8f, 0}, {-0.2f, 0.2f, -1}, Grip::Soft}, Hanging},
    {"salute", {On::Head, {1.12f, 0.1f, 0.75f}, {-0.62f, 0.78f, 0.1f}, {0.1f, -0.3f, -0.95f}, Grip::Soft}, Hanging},
    {"lounge",
     {On::Head, {0.75f, 0, -0.75f}, {-0.6f, 0.6f, -0.2f}, {0, 0, 1}, Grip::Soft, Order::Behind},
     {On::Head, {0.75f, 0, -0.75f}, {-0.6f, 0.6f, -0.2f}, {0, 0, 1}, Grip::Soft, Order::Behind}},
    {"book", Hanging, {On::Chest, {0.5f, 10.5f, 12.5f}, {-1, 0.25f, 0}, {0, 0, -1}, Grip::Soft}, true},
    {"straps", OnStrap, OnStrap},
    {"lapel", {On::Chest, {3.5f, 12, 9}, {-0.7f, 0.7f, 0}, {0, 0, -1}, Grip::Fist}, Hanging},
    {"twirl", AtMoustache, Hanging},
    {"twirls", AtMoustache, AtMoustache},
    {"brim", OnBrim, OnBrim},
    {"goggles", {On::Head, {0.8f, 0.52f, 0.86f}, {-0.85f, 0.5f, 0}, {0, -0.2f, -1}, Grip::Soft}, OnStrap},
    {"tip", {On::Head, {1.18f, 0, 0.72f}, {-0.3f, 1, 0}, {-0.5f, 0, -0.9f}, Grip::Point}, OnHip},
    {"hold", Holding, Hanging, true},
    {"serve", Holding, OnHip, true},
    {"rule", Holding, {On::Head, {1.3f, -0.82f, 0.5f}, {0.1f, 1, 0}, {-0.3f, 0, 1}, Grip::Point}, true},
    {"offer", {On::Chest, {12.5f, 9, 10}, {0.35f, 0, 1}, {0, 1, 0}, Grip::Open}, Hanging, true},
    {"knit", Knitting, Knitting, true},
};

}  // namespace

// Goes through the table from the top, so of two gestures with the same name the first would be
// found. The reference points into the table and stays valid.
const Gesture& Gesture::Find(std::string_view name) {
    for (const Gesture& gesture : Gestures) {
        if (gesture.name == name) return gesture;
    }
    // An unknown name is logged but doesn't stop the work: the person is shown with hanging arms.
    // That is why "rest" has to stay first in the table.
    Log::Error("[Art] nobody knows the gesture \"{}\"", name);
    return Gestures[0];
}
