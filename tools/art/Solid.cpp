#include "tools/art/Solid.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Random.h"

std::optional<Solid::Hit> Ball::Meet(Vec3 from, Vec3 direction, float most) const {
    const float along = Dot(from, direction);
    const float inside = along * along - Dot(from, from) + 1;
    if (inside < 0) return std::nullopt;
    const float distance = -along - std::sqrt(inside);
    if (distance > most) return std::nullopt;
    const Vec3 place = from + direction * distance;
    return Hit{distance, place, place};
}

LimbPart::LimbPart(const End& a, const End& b)
    : a_(a),
      b_(b),
      axis_(b.place - a.place),
      middle_((a.place + b.place) * 0.5f),
      alongA_(a.along.Length() > 0 ? a.along : b.along),
      alongB_(b.along.Length() > 0 ? b.along : a.along),
      shrink_(a.radius - b.radius),
      length2_(Dot(axis_, axis_)),
      slope2_(length2_ - shrink_ * shrink_) {
    const float reach = std::sqrt(length2_) * 0.5f + std::max(a.radius, b.radius);
    reach2_ = reach * reach;
}

Solid::Box LimbPart::Around() const {
    const auto least = [&](float a, float b) { return std::min(a - a_.radius, b - b_.radius); };
    const auto most = [&](float a, float b) { return std::max(a + a_.radius, b + b_.radius); };
    const Vec3 a = a_.place;
    const Vec3 b = b_.place;
    return {{least(a.x, b.x), least(a.y, b.y), least(a.z, b.z)}, {most(a.x, b.x), most(a.y, b.y), most(a.z, b.z)}};
}

// Light runs over the whole limb as over one smooth skin, not from piece to piece.
Solid::Hit LimbPart::Soften(const Hit& hit, Vec3 place, float part) const {
    const End& end = part < 0.5f ? a_ : b_;
    const bool isFreeEnd = Dot(end.along, end.along) == 0;
    if (isFreeEnd && (part <= 0 || part >= 1)) return hit;
    const Vec3 along = Lerp(alongA_, alongB_, part);
    if (along.Length() < 0.1f) return hit;
    const Vec3 direction = Normalized(along);
    const Vec3 out = place - (a_.place + axis_ * part);
    const Vec3 across = Normalized(out - direction * Dot(out, direction));
    Hit soft = hit;
    soft.normal = Normalized(across - direction * (a_.growth * (1 - part) + b_.growth * part));
    return soft;
}

// The skin is a piece of a cone that touches both balls; where the ray misses it, one of the balls may still be hit.
std::optional<Solid::Hit> LimbPart::Meet(Vec3 from, Vec3 direction, float most) const {
    const Vec3 toMiddle = from - middle_;
    const float nearMiddle = Dot(toMiddle, direction);
    if (Dot(toMiddle, toMiddle) - nearMiddle * nearMiddle > reach2_) return std::nullopt;
    const Vec3 toA = from - a_.place;
    const float axisToA = Dot(axis_, toA);
    if (slope2_ > 0) {
        const float axisDirection = Dot(axis_, direction);
        const float k2 = slope2_ - axisDirection * axisDirection;
        const float k1 = slope2_ * Dot(direction, toA) - axisToA * axisDirection + axisDirection * shrink_ * a_.radius;
        const float k0 = slope2_ * Dot(toA, toA) - axisToA * axisToA + axisToA * shrink_ * a_.radius * 2 -
                         length2_ * a_.radius * a_.radius;
        const float h = k1 * k1 - k0 * k2;
        if (h >= 0 && k2 > 1e-6f) {
            const float distance = (-std::sqrt(h) - k1) / k2;
            const float y = axisToA - a_.radius * shrink_ + distance * axisDirection;
            if (y > 0 && y < slope2_) {
                if (distance > most) return std::nullopt;
                const Vec3 normal = Normalized((toA + direction * distance) * slope2_ - axis_ * y);
                const float part = y / slope2_;
                return Soften({distance, normal, {a_.part + (b_.part - a_.part) * part, normal.y, normal.x}},
                              from + direction * distance, part);
            }
        }
    }
    std::optional<Hit> nearest;
    const auto tryBall = [&](const End& end, float part) {
        const Vec3 toBall = from - end.place;
        const float along = Dot(direction, toBall);
        const float inside = along * along - Dot(toBall, toBall) + end.radius * end.radius;
        if (inside < 0) return;
        const float distance = -along - std::sqrt(inside);
        if (distance > most || (nearest && nearest->distance <= distance)) return;
        const Vec3 normal = (toBall + direction * distance) * (1 / end.radius);
        nearest = Soften({distance, normal, {end.part, normal.y, normal.x}}, from + direction * distance, part);
    };
    tryBall(a_, 0);
    tryBall(b_, 1);
    return nearest;
}

Plate::Plate(std::shared_ptr<const Outline> outline, float thickness, float rim, float bend)
    : outline_(std::move(outline)), thickness_(thickness), rim_(rim), bend_(bend) {}

Solid::Box Plate::Around() const {
    const Bounds& box = outline_->Box();
    const float side = std::max(std::abs(box.min.x), std::abs(box.max.x));
    const float lift = std::abs(bend_) * side * side + thickness_;
    return {{box.min.x, box.min.y, -lift}, {box.max.x, box.max.y, lift}};
}

std::optional<Solid::Hit> Plate::Meet(Vec3 from, Vec3 direction, float most) const {
    if (std::abs(direction.z) < 0.05f) return std::nullopt;
    const float side = direction.z < 0 ? 1.0f : -1.0f;
    float height = 0;
    Vec3 place;
    Outline::Depth depth;
    float distance = 0;
    for (int round = 0; round < 3;
         round++) {  // the cushion is thin: its own height barely moves the place that is seen
        distance = (height - from.z) / direction.z;
        place = from + direction * distance;
        depth = outline_->At({place.x, place.y});
        if (depth.distance <= 0) return std::nullopt;
        const float up = std::min(depth.distance / rim_, 1.0f);
        height = side * thickness_ * std::sqrt(up * (2 - up)) + bend_ * place.x * place.x;
    }
    if (distance > most) return std::nullopt;
    const float up = std::clamp(depth.distance / rim_, 0.02f, 1.0f);
    const float slope = thickness_ / rim_ * (1 - up) / std::sqrt(up * (2 - up));
    const Vec3 normal = Normalized({-depth.slope.x * slope - side * 2 * bend_ * place.x, -depth.slope.y * slope, side});
    const float deepest = std::max(outline_->Deepest(), 1e-6f);
    return Hit{distance, normal, {place.x, place.y, depth.distance / deepest}};
}

namespace {

constexpr int StepsBetweenTurns = 4;

// The profile with its round places drawn out.
std::vector<Lathe::Turn> Smooth(const std::vector<Lathe::Turn>& turns) {
    std::vector<Lathe::Turn> line{turns.front()};
    for (size_t i = 0; i + 1 < turns.size(); i++) {
        const auto& a = turns[i];
        const auto& b = turns[i + 1];
        const auto& before = a.isSharp || i == 0 ? a : turns[i - 1];
        const auto& after = b.isSharp || i + 2 >= turns.size() ? b : turns[i + 2];
        const int steps = a.isSharp && b.isSharp ? 1 : StepsBetweenTurns;
        for (int step = 1; step <= steps; step++) {
            const float t = static_cast<float>(step) / steps;
            const float t2 = t * t;
            const float t3 = t2 * t;
            const auto soft = [&](float p0, float p1, float p2, float p3) {
                return 0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t2 +
                               (3 * p1 - p0 - 3 * p2 + p3) * t3);
            };
            line.push_back({std::max(0.0f, soft(before.radius, a.radius, b.radius, after.radius)),
                            soft(before.height, a.height, b.height, after.height), step == steps && b.isSharp});
        }
    }
    return line;
}

}  // namespace

Lathe::Lathe(const std::vector<Turn>& profile) {
    std::vector<Turn> line = Smooth(profile);
    float room = 0;  // negative when the profile was drawn from the top down
    for (size_t i = 0; i + 1 < line.size(); i++) {
        room += (line[i].radius + line[i + 1].radius) * (line[i + 1].height - line[i].height);
    }
    if (room < 0) std::reverse(line.begin(), line.end());
    const auto normalOf = [&](size_t i) {
        const Vec2 along{line[i + 1].radius - line[i].radius, line[i + 1].height - line[i].height};
        const float length = std::max(along.Length(), 1e-6f);
        return Vec2{along.y / length, -along.x / length};
    };
    const auto between = [](Vec2 a, Vec2 b) {
        const Vec2 sum = a + b;
        return sum / std::max(sum.Length(), 1e-6f);
    };
    float reach = 0;
    float low = line[0].height;
    float high = low;
    for (size_t i = 0; i + 1 < line.size(); i++) {
        const Vec2 own = normalOf(i);
        const Vec2 first = i > 0 && !line[i].isSharp ? between(normalOf(i - 1), own) : own;
        const Vec2 last = i + 2 < line.size() && !line[i + 1].isSharp ? between(own, normalOf(i + 1)) : own;
        const float from = static_cast<float>(i) / (line.size() - 1);
        const float to = static_cast<float>(i + 1) / (line.size() - 1);
        if (line[i].height <= line[i + 1].height) {
            bands_.push_back(
                {line[i].radius, line[i].height, line[i + 1].radius, line[i + 1].height, first, last, from, to});
        } else {
            bands_.push_back(
                {line[i + 1].radius, line[i + 1].height, line[i].radius, line[i].height, last, first, to, from});
        }
        reach = std::max({reach, line[i].radius, line[i + 1].radius});
        low = std::min(low, line[i + 1].height);
        high = std::max(high, line[i + 1].height);
    }
    box_ = {{-reach, low, -reach}, {reach, high, reach}};
}

std::optional<Solid::Hit> Lathe::Meet(Vec3 from, Vec3 direction, float most) const {
    std::optional<Hit> nearest;
    const auto tryAt = [&](const Band& band, float distance, float part) {
        if (distance > most || (nearest && nearest->distance <= distance)) return;
        const Vec3 place = from + direction * distance;
        const float radius = std::sqrt(place.x * place.x + place.z * place.z);
        const Vec2 flat = Lerp(band.lowNormal, band.highNormal, part);
        const Vec3 out = radius > 1e-6f ? Vec3{place.x / radius, 0, place.z / radius} : Vec3{0, 0, 0};
        nearest = Hit{distance,
                      Normalized(out * flat.x + Vec3{0, flat.y, 0}),
                      {band.from + (band.to - band.from) * part, std::atan2(place.x, place.z) / 3.1415927f, radius}};
    };
    for (const Band& band : bands_) {
        const float rise = band.high - band.low;
        if (rise < 1e-5f) {
            if (std::abs(direction.y) < 1e-6f) continue;
            const float distance = (band.low - from.y) / direction.y;
            const Vec3 place = from + direction * distance;
            const float radius = std::sqrt(place.x * place.x + place.z * place.z);
            const float width = band.highRadius - band.lowRadius;
            if (radius < std::min(band.lowRadius, band.highRadius) ||
                radius > std::max(band.lowRadius, band.highRadius)) {
                continue;
            }
            tryAt(band, distance, std::abs(width) > 1e-6f ? (radius - band.lowRadius) / width : 0);
            continue;
        }
        const float slope = (band.highRadius - band.lowRadius) / rise;
        const float here = band.lowRadius + slope * (from.y - band.low);
        const float a =
            direction.x * direction.x + direction.z * direction.z - slope * slope * direction.y * direction.y;
        const float b = from.x * direction.x + from.z * direction.z - slope * direction.y * here;
        const float c = from.x * from.x + from.z * from.z - here * here;
        const float inside = b * b - a * c;
        if (inside < 0 || std::abs(a) < 1e-7f) continue;
        const float root = std::sqrt(inside);
        for (const float distance : {(-b - root) / a, (-b + root) / a}) {
            const float height = from.y + direction.y * distance;
            if (height < band.low || height > band.high || here + slope * direction.y * distance < 0) continue;
            tryAt(band, distance, (height - band.low) / rise);
        }
    }
    return nearest;
}

Gem Gem::Block(Vec3 half, float bevel) {
    std::vector<Face> faces;
    for (const float side : {-1.0f, 1.0f}) {
        faces.push_back({{side, 0, 0}, half.x});
        faces.push_back({{0, side, 0}, half.y});
        faces.push_back({{0, 0, side}, half.z});
    }
    if (bevel > 0) {
        constexpr float Slant = 0.70710678f;
        for (const float a : {-Slant, Slant}) {
            for (const float b : {-Slant, Slant}) {
                faces.push_back({{a, b, 0}, (half.x + half.y - bevel) * Slant});
                faces.push_back({{a, 0, b}, (half.x + half.z - bevel) * Slant});
                faces.push_back({{0, a, b}, (half.y + half.z - bevel) * Slant});
            }
        }
    }
    return Gem(std::move(faces), {-half, half});
}

Gem Gem::Crystal(int sides, float radius, float shoulder) {
    std::vector<Face> faces;
    const float rise = 1 - shoulder;
    for (int i = 0; i < sides; i++) {
        const float angle = 6.2831853f * (static_cast<float>(i) + 0.2f) / sides;
        const Vec3 out{std::cos(angle), 0, std::sin(angle)};
        faces.push_back({out, radius});
        const Vec3 slant = Normalized(out * rise + Vec3{0, radius, 0});
        faces.push_back({slant, Dot(slant, {0, 1, 0})});
    }
    faces.push_back({{0, -1, 0}, 0.05f});
    const float reach = radius / std::cos(3.1415927f / sides);
    return Gem(std::move(faces), {{-reach, -0.05f, -reach}, {reach, 1, reach}});
}

Gem Gem::Stone(int seed, int faces) {
    Random random(seed * 7919 + 17);
    std::vector<Face> cuts;
    for (int i = 0; i < faces; i++) {  // spread evenly over the ball, then shaken
        const float y = 1 - 2 * (static_cast<float>(i) + 0.5f) / faces;
        const float ring = std::sqrt(1 - y * y);
        const float angle = 2.3999632f * i;
        const Vec3 shake{random.Float(-0.3f, 0.3f), random.Float(-0.3f, 0.3f), random.Float(-0.3f, 0.3f)};
        cuts.push_back(
            {Normalized(Vec3{std::cos(angle) * ring, y, std::sin(angle) * ring} + shake), random.Float(0.8f, 0.98f)});
    }
    return Gem(std::move(cuts), {{-1.25f, -1.25f, -1.25f}, {1.25f, 1.25f, 1.25f}});
}

std::optional<Solid::Hit> Gem::Meet(Vec3 from, Vec3 direction, float most) const {
    float enter = -std::numeric_limits<float>::max();
    float leave = std::numeric_limits<float>::max();
    const Face* entered = nullptr;
    for (const Face& face : faces_) {
        const float gap = face.distance - Dot(face.normal, from);
        const float speed = Dot(face.normal, direction);
        if (std::abs(speed) < 1e-6f) {
            if (gap < 0) return std::nullopt;
        } else if (speed < 0) {
            if (gap / speed > enter) {
                enter = gap / speed;
                entered = &face;
            }
        } else {
            leave = std::min(leave, gap / speed);
        }
    }
    if (!entered || enter > leave || enter > most) return std::nullopt;
    return Hit{enter, entered->normal, from + direction * enter};
}
