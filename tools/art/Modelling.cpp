/*
 * Turns calls such as Egg, Limb and Cut into the pieces of one clay, and keeps the named outlines
 * that plates are cut from. A shape call first notes in lastCall_ where its pieces begin, then
 * hands them to Put, which adds the current place and color; Paint later walks from that index to
 * the end. Place and Color therefore have to come before the shapes they concern, and Paint right
 * after its shape. Outlines keep their text from Load and are worked out by the first Get.
 */
#include "tools/art/Modelling.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <string>

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace {

constexpr int MostStepsBetweenKnots = 5;

// An outline is worked out when it is first asked for.
struct Drawing {
    std::string points;
    // A once_flag can be neither copied nor moved, so a Drawing is made in place by the map and
    // stays at its address.
    std::once_flag once;
    std::shared_ptr<const Outline> outline;
};

// The map has no lock of its own: loading has to be finished before several threads call Get. The
// transparent std::less<> lets a string_view be looked up without building a string.
std::map<std::string, Drawing, std::less<>>& Known() {
    static std::map<std::string, Drawing, std::less<>> drawings;
    return drawings;
}

// A place on the soft curve through the knots.
ClayMaker::Knot Between(const std::vector<ClayMaker::Knot>& knots, size_t i, float t) {
    const auto& a = knots[i];
    const auto& b = knots[i + 1];
    // The first and last knots have no neighbour beyond them and stand in for it themselves.
    const auto& before = knots[i > 0 ? i - 1 : 0];
    const auto& after = knots[std::min(i + 2, knots.size() - 1)];
    const float t2 = t * t;
    const float t3 = t2 * t;
    // A Catmull-Rom curve: t = 0 gives p1 and t = 1 gives p2, so it passes through the knots.
    const auto soft = [&](float p0, float p1, float p2, float p3) {
        return 0.5f *
               (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t2 + (3 * p1 - p0 - 3 * p2 + p3) * t3);
    };
    // The curve can swing past its knots: radii 1, 0, 0, 1 give -0.125 halfway, which the lower
    // bound lifts to 0.012.
    return {{soft(before.place.x, a.place.x, b.place.x, after.place.x),
             soft(before.place.y, a.place.y, b.place.y, after.place.y),
             soft(before.place.z, a.place.z, b.place.z, after.place.z)},
            std::max(0.012f, soft(before.radius, a.radius, b.radius, after.radius))};
}

}  // namespace

// Each piece also carries the index of its call's first piece, so all parts of one limb share a
// number. Callers set lastCall_ before they come here.
void ClayMaker::Put(std::shared_ptr<const Solid> solid, const Frame& frame) {
    clay_.pieces.push_back({std::move(solid), place_ * frame, color_, {}, static_cast<int>(lastCall_)});
}

ClayMaker& ClayMaker::Egg(Vec3 center, Vec3 radii, const Frame& turn) {
    static const auto ball = std::make_shared<const Ball>();
    lastCall_ = clay_.pieces.size();
    Put(ball, Frame::At(center) * turn * Frame::Scaled(radii));
    return *this;
}

// Needs at least one knot; a single one adds no piece.
ClayMaker& ClayMaker::Limb(const std::vector<Knot>& knots) {
    lastCall_ = clay_.pieces.size();
    std::vector<Knot> line{knots.front()};
    float length = 0;
    for (size_t i = 0; i + 1 < knots.size(); i++) {  // thick pieces need fewer parts than thin ones
        const float gap = (knots[i + 1].place - knots[i].place).Length();
        const float thick = std::max(knots[i].radius, knots[i + 1].radius);
        // With a thickness of 0.3, a gap of 0.3 gives 2 steps, and a gap of 1 would give 7 but is
        // held to 5. Two knots alone make one part.
        const int steps =
            knots.size() < 3 ? 1 : std::clamp(static_cast<int>(gap / (thick * 0.55f)) + 1, 1, MostStepsBetweenKnots);
        for (int step = 1; step <= steps; step++) {
            line.push_back(Between(knots, i, static_cast<float>(step) / steps));
            length += (line.back().place - line[line.size() - 2].place).Length();
        }
    }
    std::vector<LimbPart::End> ends;
    float gone = 0;
    for (size_t i = 0; i < line.size(); i++) {
        LimbPart::End end{line[i].place, line[i].radius};
        if (i > 0) gone += (line[i].place - line[i - 1].place).Length();
        end.part = gone / std::max(length, 1e-6f);
        // Inner ends take direction and growth from both neighbours, and the two parts that meet
        // there get the same end, so they agree at the joint.
        if (i > 0 && i + 1 < line.size()) {
            const Vec3 along = line[i + 1].place - line[i - 1].place;
            end.along = Normalized(along);
            end.growth = (line[i + 1].radius - line[i - 1].radius) / std::max(along.Length(), 1e-6f);
        }
        ends.push_back(end);
    }
    for (size_t i = 0; i + 1 < ends.size(); i++) Put(std::make_shared<const LimbPart>(ends[i], ends[i + 1]), {});
    return *this;
}

ClayMaker& ClayMaker::Cut(std::string_view outline, const Frame& frame, float size, float thickness, float bend,
                          float facing) {
    lastCall_ = clay_.pieces.size();
    const auto shape = Outlines::Get(outline);
    // An empty outline has a deepest value of 0, which is raised here to stay above zero.
    Put(std::make_shared<const Plate>(shape, thickness, std::max(shape->Deepest(), 1e-3f), bend),
        frame * Frame::Scaled({size, size, size}));
    clay_.pieces.back().facing = facing;
    return *this;
}

ClayMaker& ClayMaker::Crystal(const Frame& frame, float height, float radius, int sides, float shoulder) {
    lastCall_ = clay_.pieces.size();
    // The gem is shaped for a height of 1 and then scaled: height 2 and radius 0.5 give 0.25 here,
    // and the scale brings back 0.5.
    Put(std::make_shared<const Gem>(Gem::Crystal(sides, radius / height, shoulder)),
        frame * Frame::Scaled({height, height, height}));
    return *this;
}

ClayMaker& ClayMaker::Turned(const std::vector<Lathe::Turn>& profile) {
    lastCall_ = clay_.pieces.size();
    Put(std::make_shared<const Lathe>(profile), {});
    return *this;
}

ClayMaker& ClayMaker::Ring(float radius, float thickness) {
    lastCall_ = clay_.pieces.size();
    constexpr int Parts = 18;
    const auto at = [&](int i) {
        const float angle = 6.2831853f * i / Parts;
        const Vec3 out{std::sin(angle), 0, std::cos(angle)};
        // The last value is the circle's tangent. Part 18 falls on the place of part 0 again,
        // which closes the ring.
        return LimbPart::End{out * radius, thickness, static_cast<float>(i) / Parts, {out.z, 0, -out.x}};
    };
    for (int i = 0; i < Parts; i++) Put(std::make_shared<const LimbPart>(at(i), at(i + 1)), {});
    return *this;
}

ClayMaker& ClayMaker::Block(Vec3 half, float bevel) {
    lastCall_ = clay_.pieces.size();
    Put(std::make_shared<const Gem>(Gem::Block(half, bevel)), {});
    return *this;
}

ClayMaker& ClayMaker::Stone(Vec3 center, Vec3 radii, int seed, int faces) {
    lastCall_ = clay_.pieces.size();
    Put(std::make_shared<const Gem>(Gem::Stone(seed, faces)), Frame::At(center) * Frame::Scaled(radii));
    return *this;
}

ClayMaker& ClayMaker::Paint(Sculpture::Marking marking) {
    for (size_t i = lastCall_; i < clay_.pieces.size(); i++) clay_.pieces[i].markings.push_back(marking);
    return *this;
}

void Outlines::Load(std::string_view json, std::string_view source) {
    for (const auto& [name, points] : Json::Parse(json, source).Members()) {
        // Text that is loaded for a name after its first Get no longer changes its outline.
        Known()[std::string(name)].points = points.Text();
    }
}

std::shared_ptr<const Outline> Outlines::Get(std::string_view name) {
    if (const auto found = Known().find(name); found != Known().end()) {
        Drawing& drawing = found->second;
        // Threads that ask for the same outline together wait until one of them has built it.
        std::call_once(drawing.once, [&] { drawing.outline = std::make_shared<const Outline>(drawing.points); });
        return drawing.outline;
    }
    // Callers get an empty outline and not null, so Cut can use the result without a test.
    static const auto none = std::make_shared<const Outline>("");
    Log::Error("[Art] there is no outline named \"{}\"", name);
    return none;
}
