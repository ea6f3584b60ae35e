/*
 * Finds where bundles of four parallel rays first meet balls, limb pieces, cushions, turned bodies
 * and flat-faced blocks. Constructors and the makers of gems work out axes, bands, planes and
 * boxes beforehand, and Meet then solves for the distance and drops what lies beyond rays.most.
 * Its answers are masks, lane by lane: distance, normal and own coordinates mean something just
 * where isHit is set, and other lanes may hold NaN or leftovers. The equations for balls and limbs
 * leave out the length of the direction, so it must be 1.
 */
#include "tools/art/Solid.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Random.h"

// Solves the quadratic for the unit ball and keeps the nearer root. From (0, 0, 5) along (0, 0,
// -1), along is -5, inside is 25 - 25 + 1 = 1 and the distance is 5 - 1 = 4. Where inside is
// negative the root is NaN, and the mask leaves it out. The place has length 1, so it is its own
// normal.
Solid::Hits Ball::Meet(const Rays& rays) const {
    const Four along = Dot(rays.from, rays.direction);
    const Four inside = along * along - Dot(rays.from, rays.from) + 1;
    const Four distance = -along - Sqrt(inside);
    const FourVec3 place = rays.from + rays.direction * distance;
    return {(inside >= 0) & (distance <= rays.most), distance, place, place};
}

// Fields are set in the order the class declares them: axis_ must come before length2_, and
// shrink_ and length2_ before slope2_. If neither end has a direction, both stay zero and Soften
// leaves the normal alone. slope2_ is positive only while neither ball holds the other: radii 1
// and 0.5 at a distance of 4 give 16 - 0.25 = 15.75.
LimbPart::LimbPart(const End& a, const End& b)
    : a_(a),
      b_(b),
      axis_(b.place - a.place),
      middle_((a.place + b.place) * 0.5f),
      alongA_(a.along.Length() > 0 ? a.along : b.along),
      alongB_(b.along.Length() > 0 ? b.along : a.along),
      isFreeA_(a.along.Length() == 0),
      isFreeB_(b.along.Length() == 0),
      shrink_(a.radius - b.radius),
      length2_(Dot(axis_, axis_)),
      slope2_(length2_ - shrink_ * shrink_) {
    // No point lies farther from the middle than half the axis plus the larger radius, 2 + 1 = 3
    // for that limb.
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

// Light runs over the whole limb as over one smooth skin, not from piece to piece. Only a free end keeps the normal of
// its ball: tells for which pixels one was found.
FourInts LimbPart::Soften(const FourVec3& place, Four part, FourVec3& normal) const {
    // Zero minus a bool gives 0 or -1, a mask with no bits or all bits set. The nearer end
    // decides.
    const FourInts isFree = part < 0.5f ? FourInts{} - isFreeA_ : FourInts{} - isFreeB_;
    const FourVec3 along = alongA_ + (alongB_ - alongA_) * part;
    const Four length = Sqrt(Dot(along, along));
    // Opposed directions can cancel out half way, and a blend shorter than 0.1 gives no usable
    // direction. Where Meet hit a ball, part is exactly 0 or 1, so at a free end those lanes keep
    // the ball's normal while the skin beside it stays soft.
    const FourInts isSoft = (length >= 0.1f) & ~(isFree & ((part <= 0) | (part >= 1)));
    if (!IsAny(isSoft)) return isSoft;
    const FourVec3 direction = along * (1 / length);
    const FourVec3 out = place - (a_.place + axis_ * part);
    const FourVec3 across = Normalized(out - direction * Dot(out, direction));
    // Where the limb widens, its skin faces back a little: a growth of 0.5 tips the normal by 0.5
    // against the direction for 1 outwards. Lanes outside isSoft may get NaN here, so the caller
    // must choose by the returned mask.
    normal = Normalized(across - direction * (a_.growth * (1 - part) + b_.growth * part));
    return isSoft;
}

// The skin is a piece of a cone that touches both balls; where the ray misses it, one of the balls may still be hit.
Solid::Hits LimbPart::Meet(const Rays& rays) const {
    Hits hits;
    const FourVec3 toMiddle = rays.from - middle_;
    const Four nearMiddle = Dot(toMiddle, rays.direction);
    const FourInts isNear = Dot(toMiddle, toMiddle) - nearMiddle * nearMiddle <= reach2_;
    if (!IsAny(isNear)) return hits;
    FourInts isOnSkin{};
    Four part{}, y{};  // along the skin
    const FourVec3 toA = rays.from - a_.place;
    const Four axisToA = Dot(toA, axis_);
    const float axisDirection = Dot(axis_, rays.direction);
    // k2, k1 and k0 belong to k2 * t * t + 2 * k1 * t + k0 = 0 for the cone. Without a positive
    // slope2_ there is no cone, and with k2 near zero or below the ray runs as steeply as the
    // skin; then the balls alone are tried.
    const float k2 = slope2_ - axisDirection * axisDirection;
    if (slope2_ > 0 && k2 > 1e-6f) {
        const Four k1 =
            slope2_ * Dot(toA, rays.direction) - axisToA * axisDirection + axisDirection * shrink_ * a_.radius;
        const Four k0 = slope2_ * Dot(toA, toA) - axisToA * axisToA + axisToA * shrink_ * a_.radius * 2 -
                        length2_ * a_.radius * a_.radius;
        const Four h = k1 * k1 - k0 * k2;
        hits.distance = (-Sqrt(h) - k1) / k2;
        // y runs along the axis from 0, at the circle where the skin touches ball a, to slope2_ at
        // the circle on ball b. With radii 1 and 0.5 and a length of 4, these are 0.5 - 0.5 = 0
        // and 16.25 - 0.5 = 15.75.
        y = axisToA - a_.radius * shrink_ + hits.distance * axisDirection;
        // This mask does not ask about rays.most, so a ray that meets the skin too far away stays
        // out of the ball tests too and ends as a miss.
        isOnSkin = isNear & (h >= 0) & (y > 0) & (y < slope2_);
        hits.isHit = isOnSkin & (hits.distance <= rays.most);
        part = y / slope2_;
    }
    // The two calls compete through hits.distance, so the nearer ball wins whichever is tried
    // first.
    const auto tryBall = [&](const End& end, float partThere) {
        const FourVec3 toBall = rays.from - end.place;
        const Four along = Dot(toBall, rays.direction);
        const Four inside = along * along - Dot(toBall, toBall) + end.radius * end.radius;
        const Four distance = -along - Sqrt(inside);
        const FourInts isNearest =
            isNear & ~isOnSkin & (inside >= 0) & (distance <= rays.most) & (~hits.isHit | (distance < hits.distance));
        hits.distance = isNearest ? distance : hits.distance;
        part = isNearest ? Four{} + partThere : part;
        hits.isHit |= isNearest;
    };
    if (IsAny(isNear & ~isOnSkin)) {
        tryBall(a_, 0);
        tryBall(b_, 1);
    }
    if (!IsAny(hits.isHit)) return hits;
    const FourVec3 way = rays.direction * hits.distance;
    const FourInts isSoft = Soften(rays.from + way, part, hits.normal);
    // The body's true normal is needed where no soft one was found, and for the own coordinates.
    // If no ray needs it, the work ends here.
    if (!rays.isOwnWanted && !IsAny(hits.isHit & ~isSoft)) return hits;
    const FourVec3 onSkin = Normalized((toA + way) * slope2_ - axis_ * y);
    const FourVec3 onA = (toA + way) * (1 / a_.radius), onB = (rays.from - b_.place + way) * (1 / b_.radius);
    // For a ball hit, part is 0 or 1, so the test against 0.5 picks the right ball.
    const FourVec3 normal = Choose(isOnSkin, onSkin, Choose(part < 0.5f, onA, onB));
    hits.own = {a_.part + (b_.part - a_.part) * part, normal.y, normal.x};
    hits.normal = Choose(isSoft, hits.normal, normal);
    return hits;
}

Plate::Plate(std::shared_ptr<const Outline> outline, float thickness, float rim, float bend)
    : outline_(std::move(outline)), thickness_(thickness), rim_(rim), bend_(bend) {}

Solid::Box Plate::Around() const {
    // The bend grows with the square of x, so the farther side is lifted most: x from -2 to 1, a
    // bend of 0.1 and a thickness of 0.2 give 0.4 + 0.2 = 0.6. Reaching equally far both ways in z
    // covers both faces and either sign of the bend.
    const Bounds& box = outline_->Box();
    const float side = std::max(std::abs(box.min.x), std::abs(box.max.x));
    const float lift = std::abs(bend_) * side * side + thickness_;
    return {{box.min.x, box.min.y, -lift}, {box.max.x, box.max.y, lift}};
}

Solid::Hits Plate::Meet(const Rays& rays) const {
    constexpr int Rounds = 3;  // the cushion is thin: its own height barely moves the place that is seen
    Hits hits;
    if (std::abs(rays.direction.z) < 0.05f) return hits;
    const float side = rays.direction.z < 0 ? 1.0f : -1.0f;
    hits.isHit = ~hits.isHit;
    Four height{};
    FourVec3 place;
    Outline::Depths depths;
    // Height depends on place and place on height. The first round meets the plane z = 0, the next
    // ones the height found at the place before. A ray that leaves the outline in one round is
    // lost, even if a later place would lie inside.
    for (int round = 0; round < Rounds; round++) {
        hits.distance = (height - rays.from.z) / rays.direction.z;
        place = rays.from + rays.direction * hits.distance;
        depths = outline_->At(place.x, place.y);
        hits.isHit &= depths.distance > 0;
        if (!IsAny(hits.isHit)) return hits;
        const Four up = Least(depths.distance / rim_, Four{} + 1);
        // The rim is a quarter of an ellipse: up = 0 gives no height, 0.5 about 0.87 of the
        // thickness, 1 all of it. The bend is added without `side`, so both faces shift the same
        // way.
        height = side * thickness_ * Sqrt(up * (2 - up)) + bend_ * place.x * place.x;
    }
    hits.isHit &= hits.distance <= rays.most;
    // At the very edge the rim stands upright and the slope's divisor is zero; the lower limit
    // keeps it finite.
    const Four up = Clamp(depths.distance / rim_, 0.02f, 1.0f);
    const Four slope = thickness_ / rim_ * (1 - up) / Sqrt(up * (2 - up));
    hits.normal = Normalized(
        FourVec3{-depths.slopeX * slope - side * 2 * bend_ * place.x, -depths.slopeY * slope, Four{} + side});
    hits.own = {place.x, place.y, depths.distance / std::max(outline_->Deepest(), 1e-6f)};
    return hits;
}

namespace {

constexpr int StepsBetweenTurns = 4;

// The profile with its round places drawn out.
std::vector<Lathe::Turn> Smooth(const std::vector<Lathe::Turn>& turns) {
    // Draws a Catmull-Rom curve through the turns, which must not be empty. It passes exactly
    // through them: three soft turns become 1 + 4 + 4 = 9 points, while a stretch between two
    // sharp ones stays a single straight line.
    std::vector<Lathe::Turn> line{turns.front()};
    for (size_t i = 0; i + 1 < turns.size(); i++) {
        const auto& a = turns[i];
        const auto& b = turns[i + 1];
        // At a sharp turn or an end the point stands in for its own neighbour, so what lies beyond
        // a corner does not bend this stretch.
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
            // The curve can swing past its turns, so the radius is stopped at the axis.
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
        // Sums twice the signed area between profile and axis. A cylinder drawn (0, 0), (1, 0),
        // (1, 2), (0, 2) gives 0 + 4 + 0 = 4, and drawn the other way -4.
        room += (line[i].radius + line[i + 1].radius) * (line[i + 1].height - line[i].height);
    }
    // The normals lie to the right of the way along the profile, so it must run up the outside for
    // them to point out: a rising wall (0, 1) gets (1, 0).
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
    float low = line[0].height;
    float high = low;
    for (size_t i = 0; i + 1 < line.size(); i++) {
        const Vec2 own = normalOf(i);
        // Bands that meet in a soft point share the normal half way between theirs, so light
        // crosses the joint unbroken.
        const Vec2 first = i > 0 && !line[i].isSharp ? between(normalOf(i - 1), own) : own;
        const Vec2 last = i + 2 < line.size() && !line[i + 1].isSharp ? between(own, normalOf(i + 1)) : own;
        // Places on the profile count points, not length: with five points the second band runs
        // from 0.25 to 0.5.
        const float from = static_cast<float>(i) / (line.size() - 1);
        const float to = static_cast<float>(i + 1) / (line.size() - 1);
        // Meet skips bands by height and divides by high - low, so low must not exceed high. A
        // falling band is turned over, and its normals and profile places swap with its ends.
        if (line[i].height <= line[i + 1].height) {
            bands_.push_back(
                {line[i].radius, line[i].height, line[i + 1].radius, line[i + 1].height, first, last, from, to});
        } else {
            bands_.push_back(
                {line[i + 1].radius, line[i + 1].height, line[i].radius, line[i].height, last, first, to, from});
        }
        reach_ = std::max({reach_, line[i].radius, line[i + 1].radius});
        low = std::min(low, line[i + 1].height);
        high = std::max(high, line[i + 1].height);
    }
    box_ = {{-reach_, low, -reach_}, {reach_, high, reach_}};
}

// Which heights the rays pass while they are near enough to the axis. False when they never are.
bool Lathe::FindHeights(const Rays& rays, float& lowest, float& highest) const {
    constexpr float Slack = 1.01f;
    // Cuts the rays with an upright cylinder slightly wider than the body, so that Meet can skip
    // bands at other heights. For steep rays the caller's bounds stay untouched, so they must hold
    // the whole height beforehand.
    const float a = rays.direction.x * rays.direction.x + rays.direction.z * rays.direction.z;
    if (a < 0.01f) return true;  // seen from above or below
    const Four b = rays.from.x * rays.direction.x + rays.from.z * rays.direction.z;
    const Four c = rays.from.x * rays.from.x + rays.from.z * rays.from.z - reach_ * reach_ * Slack;
    const Four inside = b * b - a * c;
    if (!IsAny(inside >= 0)) return false;
    // A lane that passes the cylinder by gets the height of its closest point, which can only
    // widen the range shared by the four.
    const Four half = Sqrt(inside >= 0 ? inside : Four{});
    const Four enter = rays.from.y + rays.direction.y * ((-b - half) / a);
    const Four leave = rays.from.y + rays.direction.y * ((-b + half) / a);
    const float slack = (box_.max.y - box_.min.y) * (Slack - 1);
    lowest = enter[0];
    highest = enter[0];
    for (int i = 0; i < Together; i++) {
        lowest = std::min({lowest, enter[i], leave[i]});
        highest = std::max({highest, enter[i], leave[i]});
    }
    lowest -= slack;
    highest += slack;
    return true;
}

Solid::Hits Lathe::Meet(const Rays& rays) const {
    const FourVec3& from = rays.from;
    const Vec3 direction = rays.direction;
    Hits hits;
    Four flatX{}, flatY{}, along{};  // of the nearest band: its normal, outwards and up, and the place on the profile
    // Keeps a hit in the lanes where it is nearer than what was found so far, so the bands may
    // come in any order. part runs from the band's low end to its high end.
    const auto tryAt = [&](const Band& band, FourInts isThere, Four distance, Four part) {
        isThere &= (distance <= rays.most) & (~hits.isHit | (distance < hits.distance));
        if (!IsAny(isThere)) return;
        hits.isHit |= isThere;
        hits.distance = isThere ? distance : hits.distance;
        flatX = isThere ? band.lowNormal.x + (band.highNormal.x - band.lowNormal.x) * part : flatX;
        flatY = isThere ? band.lowNormal.y + (band.highNormal.y - band.lowNormal.y) * part : flatY;
        along = isThere ? band.from + (band.to - band.from) * part : along;
    };
    const auto radiusOf = [](const FourVec3& place) { return Sqrt(place.x * place.x + place.z * place.z); };
    float lowest = box_.min.y, highest = box_.max.y;
    if (!FindHeights(rays, lowest, highest)) return hits;
    for (const Band& band : bands_) {
        if (band.high < lowest || band.low > highest) continue;
        const float rise = band.high - band.low;
        // A ring has no height to divide by, so it is cut as a level plane, and part follows the
        // radius instead.
        if (rise < 1e-5f) {
            if (std::abs(direction.y) < 1e-6f) continue;
            const Four distance = (band.low - from.y) / direction.y;
            const Four radius = radiusOf(from + direction * distance);
            const float width = band.highRadius - band.lowRadius;
            const FourInts isThere = (radius >= std::min(band.lowRadius, band.highRadius)) &
                                     (radius <= std::max(band.lowRadius, band.highRadius));
            tryAt(band, isThere, distance, std::abs(width) > 1e-6f ? (radius - band.lowRadius) / width : Four{});
            continue;
        }
        const float slope = (band.highRadius - band.lowRadius) / rise;
        const float a =
            direction.x * direction.x + direction.z * direction.z - slope * slope * direction.y * direction.y;
        if (std::abs(a) < 1e-7f) continue;
        // The radius the cone would have at the height where the ray starts. Radius 1 at height 0
        // and 2 at height 2 make a slope of 0.5, so a start at height 5 gives 3.5.
        const Four here = band.lowRadius + slope * (from.y - band.low);
        const Four b = from.x * direction.x + from.z * direction.z - slope * direction.y * here;
        const Four c = from.x * from.x + from.z * from.z - here * here;
        const Four inside = b * b - a * c;
        const FourInts isInside = inside >= 0;
        if (!IsAny(isInside)) continue;
        const Four root = Sqrt(inside);
        // Both roots are needed: the nearer may miss the band's heights while the farther meets
        // the wall inside, as when looking into a cup. With a negative a they come in reverse
        // order, which tryAt does not mind.
        for (const Four distance : {(-b - root) / a, (-b + root) / a}) {
            const Four height = from.y + direction.y * distance;
            const FourInts isThere =
                isInside & (height >= band.low) & (height <= band.high) & (here + slope * direction.y * distance >= 0);
            tryAt(band, isThere, distance, (height - band.low) / rise);
        }
    }
    if (!IsAny(hits.isHit)) return hits;
    const FourVec3 place = from + direction * hits.distance;
    const Four radius = radiusOf(place);
    // On the axis no way leads outwards and dividing by the radius would give NaN, so just the
    // upright part of the normal remains.
    const FourInts isOnAxis = radius <= 1e-6f;
    const Four outX = isOnAxis ? Four{} : place.x / radius, outZ = isOnAxis ? Four{} : place.z / radius;
    hits.normal = Normalized(FourVec3{outX * flatX, flatY, outZ * flatX});
    if (rays.isOwnWanted) {
        // Runs from -1 to 1 about the axis, 0 toward +z and 0.5 toward +x.
        Four turn{};
        for (int i = 0; i < 4; i++) turn[i] = std::atan2(place.x[i], place.z[i]) / 3.1415927f;
        hits.own = {along, turn, radius};
    }
    return hits;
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
                // The plane x + y = half.x + half.y - bevel takes off an edge: with halves of 1
                // and a bevel of 0.2 the face x = 1 ends at y = 0.8. Four pairs of signs times
                // three pairs of axes make twelve edges.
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
        // These faces pass through the tip at height 1 and meet the walls at height `shoulder`:
        // there radius * rise + radius * y = radius, so y = 1 - rise.
        const Vec3 slant = Normalized(out * rise + Vec3{0, radius, 0});
        faces.push_back({slant, Dot(slant, {0, 1, 0})});
    }
    faces.push_back({{0, -1, 0}, 0.05f});
    // `radius` goes to the middle of a wall. Corners lie farther out, with six sides 1.155 times
    // as far; fewer than three sides would break this formula.
    const float reach = radius / std::cos(3.1415927f / sides);
    return Gem(std::move(faces), {{-reach, -0.05f, -reach}, {reach, 1, reach}});
}

Gem Gem::Stone(int seed, int faces) {
    Random random(seed * 7919 + 17);
    std::vector<Face> cuts;
    for (int i = 0; i < faces; i++) {  // spread evenly over the ball, then shaken
        // Heights go in even steps, for four faces 0.75, 0.25, -0.25 and -0.75, and the golden
        // angle between neighbours keeps the normals from lining up.
        const float y = 1 - 2 * (static_cast<float>(i) + 0.5f) / faces;
        const float ring = std::sqrt(1 - y * y);
        const float angle = 2.3999632f * i;
        const Vec3 shake{random.Float(-0.3f, 0.3f), random.Float(-0.3f, 0.3f), random.Float(-0.3f, 0.3f)};
        cuts.push_back(
            {Normalized(Vec3{std::cos(angle) * ring, y, std::sin(angle) * ring} + shake), random.Float(0.8f, 0.98f)});
    }
    return Gem(std::move(cuts), {{-1.25f, -1.25f, -1.25f}, {1.25f, 1.25f, 1.25f}});
}

Solid::Hits Gem::Meet(const Rays& rays) const {
    Hits hits;
    FourInts isOutside{}, isEntered{};
    Four enter = Four{} - std::numeric_limits<float>::max();
    Four leave = Four{} + std::numeric_limits<float>::max();
    // The ray is inside from the last plane it enters to the first it leaves. A cube of half size
    // 1, seen from z = 5 along -z, gives 4 for the front and 6 for the back, so it is hit at 4.
    // Had it left before it entered, it would have missed.
    for (const Face& face : faces_) {
        const Four gap = face.distance - Dot(rays.from, face.normal);
        const float speed = Dot(face.normal, rays.direction);
        if (std::abs(speed) < 1e-6f) {
            // A parallel ray never crosses this plane, so a start in front of it rules out a hit.
            isOutside |= gap < 0;
        } else if (speed < 0) {
            const Four distance = gap / speed;
            const FourInts isLater = distance > enter;
            isEntered |= isLater;
            enter = isLater ? distance : enter;
            hits.normal = Choose(isLater, FourVec3{} + face.normal, hits.normal);
        } else {
            leave = Least(leave, gap / speed);
        }
    }
    hits.isHit = isEntered & ~isOutside & (enter <= leave) & (enter <= rays.most);
    hits.distance = enter;
    hits.own = rays.from + rays.direction * enter;
    return hits;
}
