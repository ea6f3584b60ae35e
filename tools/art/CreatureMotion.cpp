#include "tools/art/CreatureMotion.h"

#include <cmath>
#include <initializer_list>
#include <vector>

namespace {

using Role = Sculpture::Role;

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

}  // namespace

// An even swing around the rest position that begins where it ends; `beats` of them in one breath.
void CreatureMotion::WriteSwing(JsonWriter& out, const char* change, float x, float y, float phase, int beats,
                                bool isPair) const {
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

void CreatureMotion::Write(JsonWriter& out) const {
    out.BeginObject().Key("idle").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteIdle(out, static_cast<int>(i));
    WriteBlink(out);
    out.EndObject().Key("attack").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteAttack(out, static_cast<int>(i));
    out.EndObject().Key("hurt").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteHurt(out, static_cast<int>(i));
    WriteShutEyes(out, 0.5f, 0.72f);
    out.EndObject().Key("faint").BeginObject();
    for (size_t i = 0; i < sculpture_.joints.size(); i++) WriteFaint(out, static_cast<int>(i));
    WriteShutEyes(out, 0.6f, 0.6f);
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

// The eyes shut for a moment near the end of every breath.
void CreatureMotion::WriteBlink(JsonWriter& out) const {
    const float at = Rounded(Breath * 0.7f);
    for (const std::string& eye : eyes_) {
        out.Key(eye).BeginObject().Key("color").BeginArray();
        out.BeginArray().Value(0).Value("#FFFFFFFF").EndArray();
        out.BeginArray().Value(at).Value("#FFFFFF00").Value("hold").EndArray();
        out.BeginArray().Value(at + 0.1f).Value("#FFFFFFFF").Value("hold").EndArray();
        out.EndArray().EndObject();
    }
}

void CreatureMotion::WriteShutEyes(JsonWriter& out, float until, float seconds) const {
    for (const std::string& eye : eyes_) {
        out.Key(eye).BeginObject().Key("color").BeginArray();
        out.BeginArray().Value(0).Value("#FFFFFF00").EndArray();
        if (until < seconds) out.BeginArray().Value(until).Value("#FFFFFFFF").Value("hold").EndArray();
        out.EndArray().EndObject();
    }
}

// Thrown back at once, the loose parts behind the body, and slowly back to the place.
void CreatureMotion::WriteHurt(JsonWriter& out, int joint) const {
    const auto& own = sculpture_.joints[joint];
    const float step = height_ / 100;
    const float back = -facing_ * step;
    constexpr float Blow = 0.06f, Late = 0.13f, Held = 0.36f, End = 0.72f;  // until the light of the blow is gone
    out.Key(BoneName(joint)).BeginObject();
    switch (own.role) {
        case Role::Ground:
            WriteKeys(out, "move",
                      {{0, {0, 0}},
                       {Blow, {16 * back, 4 * step}, "out"},
                       {Late, {18 * back, 0}, "in"},
                       {Held, {15 * back, 0}},
                       {End, {0, 0}}});
            WriteKeys(
                out, "turn",
                {{0, {0}}, {Blow, {11 * facing_}, "out"}, {Held, {7 * facing_}}, {0.56f, {-3 * facing_}}, {End, {0}}});
            break;
        case Role::Body:
            WriteKeys(out, "scale",
                      {{0, {1, 1}},
                       {Blow, {0.92f, 1.06f}, "out"},
                       {Late + 0.04f, {1.09f, 0.86f}},
                       {Held, {1.06f, 0.91f}},
                       {0.56f, {0.98f, 1.03f}},
                       {End, {1, 1}}});
            break;
        case Role::Head:
            WriteKeys(out, "turn",
                      {{0, {0}},
                       {Blow, {-9 * facing_}, "out"},
                       {Late + 0.05f, {13 * facing_}},
                       {Held, {9 * facing_}},
                       {0.58f, {-4 * facing_}},
                       {End, {0}}});
            break;
        case Role::Arm:
        case Role::Wing:
        case Role::Ear:
            WriteKeys(out, "turn", {{0, {0}}, {Late, {-26 * own.side}, "out"}, {0.28f, {10 * own.side}}, {End, {0}}});
            break;
        case Role::Tail:
            WriteKeys(out, "turn", {{0, {0}}, {Late, {20 * facing_}, "out"}, {0.28f, {-8 * facing_}}, {End, {0}}});
            break;
        case Role::Jaw:
        case Role::Floating:
            WriteKeys(out, "move", {{0, {0, 0}}, {Late, {-8 * back, 3 * step}, "out"}, {End, {0, 0}}});
            break;
        case Role::Leg:
            break;
    }
    out.EndObject();
}

// A last sway, then all of it sinks into a heap.
void CreatureMotion::WriteFaint(JsonWriter& out, int joint) const {
    const auto& own = sculpture_.joints[joint];
    const float step = height_ / 100;
    constexpr float Sway = 0.12f, Down = 0.34f, End = 0.6f;
    out.Key(BoneName(joint)).BeginObject();
    switch (own.role) {
        case Role::Ground:
            WriteKeys(out, "turn",
                      {{0, {0}}, {Sway, {7 * facing_}, "out"}, {Down, {-9 * facing_}, "in"}, {End, {-8 * facing_}}});
            WriteKeys(out, "scale",
                      {{0, {1, 1}},
                       {Sway, {0.97f, 1.04f}, "out"},
                       {Down, {1.16f, 0.56f}, "in"},
                       {0.42f, {1.1f, 0.64f}},
                       {End, {1.12f, 0.6f}}});
            break;
        case Role::Head:
            WriteKeys(out, "turn",
                      {{0, {0}},
                       {Sway, {8 * facing_}, "out"},
                       {Down + 0.04f, {-20 * facing_}, "in"},
                       {End, {-17 * facing_}}});
            break;
        case Role::Arm:
        case Role::Wing:
        case Role::Ear:
            WriteKeys(
                out, "turn",
                {{0, {0}}, {Sway, {12 * own.side}}, {Down + 0.06f, {-24 * own.side}, "in"}, {End, {-20 * own.side}}});
            break;
        case Role::Tail:
            WriteKeys(out, "turn", {{0, {0}}, {Sway, {10}}, {Down + 0.08f, {-16}, "in"}, {End, {-14}}});
            break;
        case Role::Jaw:
        case Role::Floating:
            WriteKeys(out, "move", {{0, {0, 0}}, {Down, {0, -10 * step}, "in"}, {End, {0, -9 * step}}});
            break;
        case Role::Body:
        case Role::Leg:
            break;
    }
    out.EndObject();
}
