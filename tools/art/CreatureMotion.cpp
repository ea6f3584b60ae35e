#include "CreatureMotion.h"

#include <cmath>
#include <initializer_list>
#include <vector>

namespace {

using Role = Sculpture::Role;

constexpr float Breath = 2.6f;  // seconds
constexpr int SwingKeys = 8;

float Rounded(float value) {
    return std::round(value * 1000) / 1000;
}

struct Key {
    float time;
    std::vector<float> values;
    const char* pace = nullptr;
};

void WriteKeys(JsonWriter& out, const char* change, std::initializer_list<Key> keys) {
    out.Key(change).BeginArray();
    for (const Key& key : keys) {
        out.BeginArray().Value(key.time);
        for (const float value : key.values) out.Value(Rounded(value));
        if (key.pace) out.Value(key.pace);
        out.EndArray();
    }
    out.EndArray();
}

// An even swing around the rest position that begins where it ends; `beats` of them in one breath.
void WriteSwing(JsonWriter& out, const char* change, float x, float y, float phase, int beats, bool isPair) {
    const int count = SwingKeys * beats / (beats > 1 ? 2 : 1);
    out.Key(change).BeginArray();
    for (int i = 0; i <= count; i++) {
        const float part = static_cast<float>(i) / static_cast<float>(count);
        const float swing = std::sin(6.2831853f * (part * static_cast<float>(beats) + phase));
        out.BeginArray().Value(Rounded(part * Breath)).Value(Rounded(x * swing));
        if (isPair) out.Value(Rounded(y * swing));
        out.Value("linear").EndArray();
    }
    out.EndArray();
}

}  // namespace

void CreatureMotion::Write(JsonWriter& out) const {
    out.BeginObject().Key("idle").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteIdle(out, static_cast<int>(i));
    out.EndObject().Key("attack").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteAttack(out, static_cast<int>(i));
    out.EndObject().EndObject();
}

void CreatureMotion::WriteIdle(JsonWriter& out, int joint) const {
    const auto& own = sculpture_.joints[joint];
    if (own.role == Role::Ground || own.role == Role::Leg) return;
    const float step = height_ / 100;
    out.Key(BoneName(joint)).BeginObject();
    switch (own.role) {
        case Role::Body:
            WriteKeys(out, "scale", {{0, {1, 1}}, {Breath * 0.45f, {1.012f, 0.972f}}, {Breath, {1, 1}}});
            break;
        case Role::Head:
            WriteSwing(out, "turn", 1.3f, 0, 0.15f, 1, false);
            WriteKeys(out, "move", {{0, {0, 0}}, {Breath * 0.52f, {0, -0.7f * step}}, {Breath, {0, 0}}});
            break;
        case Role::Ear: {  // still, with one quick twitch
            const float at = Breath * (0.25f + 0.5f * own.phase);
            WriteKeys(out, "turn",
                      {{0, {0}},
                       {at, {0}},
                       {at + 0.09f, {9 * own.side}},
                       {at + 0.24f, {-2 * own.side}},
                       {at + 0.4f, {0}},
                       {Breath, {0}}});
            break;
        }
        case Role::Tail:
            WriteSwing(out, "turn", 5.5f, 0, own.phase, 1, false);
            break;
        case Role::Wing:
            WriteSwing(out, "turn", 5.5f * own.side, 0, 0, 2, false);
            break;
        case Role::Arm:
            WriteSwing(out, "turn", 3.2f * own.side, 0, own.phase, 1, false);
            break;
        case Role::Jaw:
            WriteSwing(out, "turn", 2, 0, own.phase, 1, false);
            break;
        case Role::Floating:
            WriteSwing(out, "move", 0, 2.2f * step, own.phase, 1, true);
            break;
        case Role::Ground:
        case Role::Leg:
            break;
    }
    out.EndObject();
}

// A breath in, the leap, the hit, and back.
void CreatureMotion::WriteAttack(JsonWriter& out, int joint) const {
    const auto& own = sculpture_.joints[joint];
    if (own.role == Role::Leg) return;
    const float step = height_ / 100;
    const float ahead = facing_ * step;
    constexpr float Windup = 0.2f, Hit = 0.36f, Hold = 0.46f, End = 0.85f;
    out.Key(BoneName(joint)).BeginObject();
    switch (own.role) {
        case Role::Ground:
            WriteKeys(out, "move",
                      {{0, {0, 0}},
                       {Windup, {-8 * ahead, 0}, "out"},
                       {Hit, {24 * ahead, 5 * step}, "in"},
                       {Hold, {22 * ahead, 0}},
                       {End, {0, 0}}});
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {3 * facing_}, "out"}, {Hit, {-7 * facing_}, "in"}, {End, {0}}});
            break;
        case Role::Body:
            WriteKeys(out, "scale", {{0, {1, 1}}, {Windup, {1.05f, 0.9f}}, {Hit, {0.96f, 1.07f}}, {End, {1, 1}}});
            break;
        case Role::Head:
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {7 * facing_}}, {Hit, {-9 * facing_}, "in"}, {End, {0}}});
            break;
        case Role::Arm:
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {34 * own.side}}, {Hit, {-18 * own.side}, "in"}, {End, {0}}});
            break;
        case Role::Wing:
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {20 * own.side}}, {Hit, {-20 * own.side}, "in"}, {End, {0}}});
            break;
        case Role::Tail:
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {14}}, {Hit, {-14}, "in"}, {End, {0}}});
            break;
        case Role::Ear:
            WriteKeys(out, "turn", {{0, {0}}, {Windup, {-8 * own.side}}, {Hit, {12 * own.side}, "in"}, {End, {0}}});
            break;
        case Role::Jaw:
        case Role::Floating:
            WriteKeys(out, "move", {{0, {0, 0}}, {Windup, {0, 3 * step}}, {Hit, {0, -2 * step}, "in"}, {End, {0, 0}}});
            break;
        case Role::Leg:
            break;
    }
    out.EndObject();
}
