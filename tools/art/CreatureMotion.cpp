/*
 * Writes the animations of a jointed creature as lists of timed keys for each bone. The acts come
 * from fixed tables of tracks, picked by the role of a joint and scaled to the creature's height,
 * direction and side, while the resting motion is worked out from its breath. Fainting adds tracks
 * that are computed for each body, since how far it comes down depends on its legs and on how high
 * it hovers. The constructor settles that distance once, and Write then puts out all animations in
 * one pass without changing any state.
 */
#include "tools/art/CreatureMotion.h"

#include <algorithm>
#include <cmath>

namespace {

using Role = Sculpture::Role;

constexpr int SwingKeys = 8;
constexpr float Degrees = 57.29578f;
// An end time of this or more means that no key opens the eyes again.
constexpr float ForGood = 1000;  // seconds

float Rounded(float value) {
    return std::round(value * 1000) / 1000;
}

}  // namespace

// What one kind of joint does in an act.
struct CreatureMotion::Track {
    // The order matters: WriteTrack uses the value as an index into its list of names. Turn and
    // Spread are both written as "turn" and differ only in what sets their sign.
    enum class Change {
        Move,    // ahead and up, in hundredths of the creature's height
        Turn,    // degrees, above 0 away from the opponent
        Spread,  // degrees, above 0 away from the body; for what comes in pairs
        Scale
    };
    // Turn and Spread use x alone, Move and Scale use both. A key of a Scale track therefore has
    // to give y, because the default of 0 would flatten the part to nothing.
    struct Key {
        float time;
        float x, y = 0;
        const char* pace = nullptr;
    };
    Role role;
    Change change;
    std::vector<Key> keys;
};

namespace {

using Track = CreatureMotion::Track;
using Change = Track::Change;

// A breath in, the leap, the hit, and a hop back. With a longer way the outlines of large, pale bodies would flicker.
const std::vector<Track> Attack = {
    {Role::Ground,
     Change::Move,
     {{0, 0},
      {0.2f, -3, 0, "out"},
      {0.36f, 18, 3.5f, "in"},
      {0.46f, 16.5f},
      {0.54f, 12.5f, 3, "linear"},
      {0.62f, 8, 4, "linear"},
      {0.7f, 3.5f, 3, "linear"},
      {0.78f, 0, 0, "linear"}}},
    {Role::Ground, Change::Turn, {{0, 0}, {0.2f, 2, 0, "out"}, {0.36f, -5, 0, "in"}, {0.85f, 0}}},
    {Role::Body, Change::Scale, {{0, 1, 1}, {0.2f, 1.035f, 0.93f}, {0.36f, 0.97f, 1.05f}, {0.85f, 1, 1}}},
    {Role::Head, Change::Turn, {{0, 0}, {0.2f, 5}, {0.36f, -6, 0, "in"}, {0.85f, 0}}},
    {Role::Arm, Change::Spread, {{0, 0}, {0.2f, 24}, {0.36f, -13, 0, "in"}, {0.85f, 0}}},
    {Role::Wing, Change::Spread, {{0, 0}, {0.2f, 14}, {0.36f, -14, 0, "in"}, {0.85f, 0}}},
    {Role::Tail, Change::Turn, {{0, 0}, {0.2f, 10}, {0.36f, -10, 0, "in"}, {0.85f, 0}}},
    {Role::Ear, Change::Spread, {{0, 0}, {0.2f, -6}, {0.36f, 8, 0, "in"}, {0.85f, 0}}},
    {Role::Jaw, Change::Move, {{0, 0}, {0.2f, 0, 3}, {0.36f, 0, -2, "in"}, {0.85f, 0}}},
    {Role::Floating, Change::Move, {{0, 0}, {0.2f, 0, 3}, {0.36f, 0, -2, "in"}, {0.85f, 0}}},
};

// Thrown back at once, the loose parts behind the body, and slowly back to the place. It ends with the light of the
// blow.
const std::vector<Track> Hurt = {
    {Role::Ground, Change::Move, {{0, 0}, {0.06f, -16, 4, "out"}, {0.13f, -18, 0, "in"}, {0.36f, -15}, {0.72f, 0}}},
    {Role::Ground, Change::Turn, {{0, 0}, {0.06f, 11, 0, "out"}, {0.36f, 7}, {0.56f, -3}, {0.72f, 0}}},
    {Role::Body,
     Change::Scale,
     {{0, 1, 1},
      {0.06f, 0.92f, 1.06f, "out"},
      {0.17f, 1.09f, 0.86f},
      {0.36f, 1.06f, 0.91f},
      {0.56f, 0.98f, 1.03f},
      {0.72f, 1, 1}}},
    {Role::Head, Change::Turn, {{0, 0}, {0.06f, -9, 0, "out"}, {0.18f, 13}, {0.36f, 9}, {0.58f, -4}, {0.72f, 0}}},
    {Role::Arm, Change::Spread, {{0, 0}, {0.13f, -26, 0, "out"}, {0.28f, 10}, {0.72f, 0}}},
    {Role::Wing, Change::Spread, {{0, 0}, {0.13f, -26, 0, "out"}, {0.28f, 10}, {0.72f, 0}}},
    {Role::Ear, Change::Spread, {{0, 0}, {0.13f, -26, 0, "out"}, {0.28f, 10}, {0.72f, 0}}},
    {Role::Tail, Change::Turn, {{0, 0}, {0.13f, 20, 0, "out"}, {0.28f, -8}, {0.72f, 0}}},
    {Role::Jaw, Change::Move, {{0, 0}, {0.13f, 8, 3, "out"}, {0.72f, 0}}},
    {Role::Floating, Change::Move, {{0, 0}, {0.13f, 8, 3, "out"}, {0.72f, 0}}},
};

// The loose parts of one that sways and sinks; see Sink for the rest.
constexpr float Sway = 0.12f, Down = 0.34f, Settled = 0.6f;
// The looser a part is, the later it drops: the head comes 0.04 seconds after the body, arms,
// wings and ears 0.06, and the tail 0.08. Sink uses the same three times, so a change to one of
// them moves the whole fall together.
const std::vector<Track> Faint = {
    {Role::Ground, Change::Turn, {{0, 0}, {Sway, 7, 0, "out"}, {Down, -6, 0, "in"}, {Settled, -5}}},
    {Role::Head, Change::Turn, {{0, 0}, {Sway, 8, 0, "out"}, {Down + 0.04f, -20, 0, "in"}, {Settled, -17}}},
    {Role::Arm, Change::Spread, {{0, 0}, {Sway, 12}, {Down + 0.06f, -24, 0, "in"}, {Settled, -20}}},
    {Role::Wing, Change::Spread, {{0, 0}, {Sway, 12}, {Down + 0.06f, -24, 0, "in"}, {Settled, -20}}},
    {Role::Ear, Change::Spread, {{0, 0}, {Sway, 12}, {Down + 0.06f, -24, 0, "in"}, {Settled, -20}}},
    {Role::Tail, Change::Turn, {{0, 0}, {Sway, 10}, {Down + 0.08f, -16, 0, "in"}, {Settled, -14}}},
    {Role::Jaw, Change::Move, {{0, 0}, {Down, 0, -10, "in"}, {Settled, 0, -9}}},
    {Role::Floating, Change::Move, {{0, 0}, {Down, 0, -10, "in"}, {Settled, 0, -9}}},
};

}  // namespace

// The sculpture is kept by reference and must outlive this object. The pivots must match its
// joints by index, with joint 0 standing on the ground, as hip heights are measured from it.
CreatureMotion::CreatureMotion(const Sculpture& sculpture, Body body, Habits habits)
    : sculpture_(sculpture), body_(std::move(body)), habits_(habits) {
    constexpr float GivesWay = 0.6f;  // how much of its length a leg loses
    float hips = body_.height;
    bool hasLegs = false;
    for (size_t i = 0; i < sculpture_.joints.size(); i++) {
        if (sculpture_.joints[i].role != Role::Leg) continue;
        // The shortest leg decides for the whole body, so that none is asked to give up more than
        // its share.
        hips = std::min(hips, HipHeight(static_cast<int>(i)));
        hasLegs = true;
    }
    // Hips at 40 and 50 let the body sink 40 * 0.6 = 24. A creature that hovers at 30 sinks 30
    // instead, or it would faint in the air.
    sinks_ = std::max(hasLegs ? hips * GivesWay : 0, body_.hover);
}

void CreatureMotion::Write(JsonWriter& out) const {
    constexpr float Shut = 0.1f, Between = 0.22f;
    const float at = habits_.blinkAt;
    // With blinkAt at 1.8 the eyes are shut from 1.8 to 1.9 and, for those that blink twice, again
    // from 2.02 to 2.12.
    std::vector<std::pair<float, float>> blinks{{at, at + Shut}};
    if (habits_.blinksTwice) blinks.emplace_back(at + Between, at + Between + Shut);
    out.BeginObject().Key("idle").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteIdle(out, static_cast<int>(i));
    WriteShutEyes(out, blinks);
    out.EndObject().Key("attack").BeginObject();
    // A copy, because the table is shared by all creatures and a track may be taken out below.
    std::vector<Track> leap = Attack;
    // Who hovers leaps upright: if they leaned, the rings on a moth's wings would flicker.
    if (body_.hover > 0)
        std::erase_if(leap,
                      [](const Track& track) { return track.role == Role::Ground && track.change == Change::Turn; });
    WriteAct(out, leap, Legs::Carry);
    out.EndObject().Key("hurt").BeginObject();
    WriteAct(out, Hurt, Legs::Carry);
    WriteShutEyes(out, {{0, 0.5f}});
    out.EndObject().Key("faint").BeginObject();
    WriteAct(out, Faint, Legs::GiveWay);
    WriteShutEyes(out, {{Sway, ForGood}});
    out.EndObject().Key("asleep").BeginObject();
    WriteShutEyes(out, {{0, ForGood}});
    out.EndObject().EndObject();
}

// Picks the tracks whose role is that of the joint, so several joints of one role all play the
// same ones, and only their side tells them apart.
void CreatureMotion::WriteAct(JsonWriter& out, std::span<const Track> act, Legs legs) const {
    for (size_t i = 0; i < sculpture_.joints.size(); i++) {
        const int joint = static_cast<int>(i);
        const auto& own = sculpture_.joints[i];
        std::vector<Track> tracks;
        std::ranges::copy_if(act, std::back_inserter(tracks),
                             [&](const Track& track) { return track.role == own.role; });
        if (legs == Legs::GiveWay) Sink(joint, tracks);
        // Checked after Sink, which can give tracks to a joint that has none in the table, such as
        // a leg.
        if (tracks.empty()) continue;
        out.Key(BoneName(joint)).BeginObject();
        for (const Track& track : tracks) WriteTrack(out, track, own.side);
        out.EndObject();
    }
}

// Turns the units of the tables into pixels and signs: for a creature 200 high that looks to the
// left, a move of 18 ahead becomes 18 * 2 * -1 = -36. The side matters to Spread alone, so callers
// with other changes may pass 1.
void CreatureMotion::WriteTrack(JsonWriter& out, const Track& track, float side) const {
    constexpr const char* Names[] = {"move", "turn", "turn", "scale"};  // in the order of Change
    const float step = body_.height / 100;
    out.Key(Names[static_cast<int>(track.change)]).BeginArray();
    for (const Track::Key& key : track.keys) {
        out.BeginArray().Value(key.time);
        switch (track.change) {
            case Change::Move:
                out.Value(Rounded(key.x * step * body_.facing)).Value(Rounded(key.y * step));
                break;
            case Change::Turn:
                out.Value(Rounded(key.x * body_.facing));
                break;
            case Change::Spread:
                out.Value(Rounded(key.x * side));
                break;
            case Change::Scale:
                out.Value(Rounded(key.x)).Value(Rounded(key.y));
                break;
        }
        if (key.pace) out.Value(key.pace);
        out.EndArray();
    }
    out.EndArray();
}

// Legs slide apart while the body comes down between them; whoever has none, or short ones, is squashed instead.
void CreatureMotion::Sink(int joint, std::vector<Track>& tracks) const {
    constexpr float Lying = 0.66f;  // of the height
    // Stated in hundredths of the height, since WriteTrack scales it back: sinking 24 of 200
    // pixels gives -12.
    const float down = -100 * sinks_ / body_.height;
    const std::vector<Track::Key> sink = {{0, 0}, {Sway, 0}, {Down, 0, down, "in"}, {Settled, 0, down}};
    const auto& own = sculpture_.joints[joint];
    if (own.role == Role::Ground) {
        // What is left of the height after sinking is pressed down to about Lying of the whole:
        // 200 high and 24 sunk gives 132 / 176 = 0.75. The limits keep a body without legs from
        // going too flat, and one that sinks far still gets a slight squash.
        const float flat = std::clamp(Lying * body_.height / (body_.height - sinks_), 0.6f, 0.94f);
        // The body widens by about a third of what it loses in height: 0.75 flat gives 1.0875
        // wide.
        const float wide = 1 + (1 - flat) * 0.35f;
        tracks.push_back({Role::Ground,
                          Change::Scale,
                          {{0, 1, 1},
                           {Sway, 0.97f, 1.04f, "out"},
                           {Down, wide * 1.03f, flat * 0.93f, "in"},
                           {0.42f, wide * 0.98f, flat * 1.05f},
                           {Settled, wide, flat}}});
    } else if (own.role == Role::Leg) {
        // At least 1, as the division below needs a hip above 0.
        const float hip = std::max(HipHeight(joint), 1.0f);
        // A leg of length hip that is turned by an angle reaches down only hip * cos(angle), which
        // has to equal hip - sinks_. With a hip at 40 and 24 to sink, the cosine is 0.4 and the
        // angle about 66 degrees. The lower limit of 0.2 stops it at about 78.
        const float apart = std::acos(std::clamp(1 - sinks_ / hip, 0.2f, 1.0f)) * Degrees;
        const float outward = body_.pivots[joint].x > LegsMiddle() ? 1.0f : -1.0f;
        // This holds for a facing of 1 or -1: the two factors cancel, so legs spread outward
        // whichever way the creature looks.
        const float turn = apart * outward * body_.facing;  // which it is multiplied by
        tracks.push_back({Role::Leg, Change::Move, sink});
        tracks.push_back({Role::Leg, Change::Turn, {{0, 0}, {Sway, 0}, {Down, turn, 0, "in"}, {Settled, turn}}});
    } else if (own.parent == 0) {
        tracks.push_back({own.role, Change::Move, sink});
    }
}

// The mean x of the leg pivots, which tells left legs from right ones. A single leg lies exactly
// on it and counts as left in Sink.
float CreatureMotion::LegsMiddle() const {
    float sum = 0;
    int count = 0;
    for (size_t i = 0; i < sculpture_.joints.size(); i++) {
        if (sculpture_.joints[i].role != Role::Leg) continue;
        sum += body_.pivots[i].x;
        count++;
    }
    return count > 0 ? sum / static_cast<float>(count) : 0;
}

// An open eye is a slot of its own, hidden by setting its alpha to 0. The list of times must not
// be empty and has to be in ascending order.
void CreatureMotion::WriteShutEyes(JsonWriter& out, const std::vector<std::pair<float, float>>& times) const {
    constexpr const char* Open = "#FFFFFFFF";
    constexpr const char* Shut = "#FFFFFF00";
    for (const std::string& eye : body_.eyes) {
        out.Key(eye).BeginObject().Key("color").BeginArray();
        // Times that begin later need a key for the open eye at the start; those that begin at 0
        // have their shut key there already.
        if (times.front().first > 0) out.BeginArray().Value(0).Value(Open).EndArray();
        for (const auto& [from, to] : times) {
            out.BeginArray().Value(Rounded(from)).Value(Shut).Value("hold").EndArray();
            if (to < ForGood) out.BeginArray().Value(Rounded(to)).Value(Open).Value("hold").EndArray();
        }
        out.EndArray().EndObject();
    }
}

// An even swing around the rest position that begins where it ends; `beats` of them in one breath.
void CreatureMotion::WriteSwing(JsonWriter& out, const char* change, float x, float y, float phase, int beats,
                                bool isPair) const {
    // One beat gets eight steps, several get four each, so two beats also make eight: 0, x, 0, -x
    // and the same again at phase 0. The phase counts in whole turns, not in radians.
    const int count = SwingKeys * beats / (beats > 1 ? 2 : 1);
    out.Key(change).BeginArray();
    // The last step is included: with a whole number of beats it repeats the first value, so the
    // swing closes without a jump.
    for (int i = 0; i <= count; i++) {
        const float part = static_cast<float>(i) / static_cast<float>(count);
        const float swing = std::sin(6.2831853f * (part * static_cast<float>(beats) + phase));
        out.BeginArray().Value(Rounded(part * habits_.breath)).Value(Rounded(x * swing));
        if (isPair) out.Value(Rounded(y * swing));
        out.Value("linear").EndArray();
    }
    out.EndArray();
}

void CreatureMotion::WriteIdle(JsonWriter& out, int joint) const {
    const auto& own = sculpture_.joints[joint];
    // Left before the key is written, so that joints which stand still do not get an empty object.
    if (own.role == Role::Ground || own.role == Role::Leg) return;
    const float breath = habits_.breath;
    const float step = body_.height / 100;
    out.Key(BoneName(joint)).BeginObject();
    switch (own.role) {
        case Role::Body:
            // Like all resting tracks it ends at the breath with the value it began with, so the
            // animation can repeat without a jerk.
            WriteTrack(out, {own.role, Change::Scale, {{0, 1, 1}, {breath * 0.45f, 1.012f, 0.972f}, {breath, 1, 1}}},
                       1);
            break;
        case Role::Head:
            WriteSwing(out, "turn", 1.3f, 0, 0.15f, 1, false);
            // The head is lowest at 0.52 of the breath, a little after the body at 0.45, and so
            // seems to follow it.
            WriteTrack(out, {own.role, Change::Move, {{0, 0}, {breath * 0.52f, 0, -0.7f}, {breath, 0}}}, 1);
            break;
        case Role::Ear: {  // still, with one quick twitch
            // The phase, from 0 to 1, puts the twitch between 0.25 and 0.75 of the breath. It
            // takes 0.4 seconds, so a breath must last longer than 1.6 for the keys to stay in
            // order.
            const float at = breath * (0.25f + 0.5f * own.phase);
            WriteTrack(out,
                       {own.role,
                        Change::Spread,
                        {{0, 0}, {at, 0}, {at + 0.09f, 9}, {at + 0.24f, -2}, {at + 0.4f, 0}, {breath, 0}}},
                       own.side);
            break;
        }
        case Role::Tail:
            WriteSwing(out, "turn", 5.5f, 0, own.phase, 1, false);
            break;
        case Role::Wing:
            // WriteSwing knows nothing of sides, so the sign goes into the width of the swing and
            // a pair moves as mirror images.
            WriteSwing(out, "turn", 5.5f * own.side, 0, 0, 2, false);
            break;
        case Role::Arm:
            WriteSwing(out, "turn", 3.2f * own.side, 0, own.phase, 1, false);
            break;
        case Role::Jaw:
            WriteSwing(out, "turn", 2, 0, own.phase, 1, false);
            break;
        case Role::Floating:
            // WriteSwing takes its values as they are, so the hundredths of the height are turned
            // into pixels here and not there.
            WriteSwing(out, "move", 0, 2.2f * step, own.phase, 1, true);
            break;
        case Role::Ground:
        case Role::Leg:
            break;
    }
    out.EndObject();
}
