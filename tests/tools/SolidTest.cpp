/*
 * Throws packets of parallel rays at solids, with fixed seeds. One test meets each packet as a
 * whole and then ray by ray, and wants exactly the same answers from both. The other builds a limb
 * from either end and wants the two to agree on what is hit and, within 0.01, how far away.
 */
#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "tools/art/Solid.h"

namespace {

constexpr int Tries = 2000;
const LimbPart::End Thick{{-1, 0, 0}, 0.8f, 0, {}, 0}, Thin{{1, 0.5f, 0}, 0.4f, 1, {}, 0};

// Four that look the same way, from somewhere around a body.
Solid::Rays Throw(Random& random) {
    const auto any = [&] { return random.Float(-1, 1); };
    Solid::Rays rays{{}, Normalized(Vec3{any(), any(), any()}), Four{} + 1000, true};
    for (int i = 0; i < Together; i++) rays.from.x[i] = any(), rays.from.y[i] = any(), rays.from.z[i] = any();
    // The points lie in a cube around the origin, at most about 1.73 from it, so five steps back
    // leave each start at least 3.27 away, looking towards the middle.
    rays.from = rays.from - rays.direction * 5;
    return rays;
}

}  // namespace

TEST(Solid, EachRayMeetsWhatItWouldMeetAlone) {
    const Ball ball;
    const LimbPart limb(Thick, Thin);
    const Plate plate(std::make_shared<Outline>("-1,-1 1,-1 1,1 -1,1"), 0.3f, 0.2f, 0.1f);
    const Lathe lathe({{0, -1, false}, {1, -0.5f, false}, {0.5f, 0.5f, true}, {0, 1, false}});
    const Gem gem = Gem::Stone(3, 12);
    Random random(5);
    for (const Solid* solid : std::initializer_list<const Solid*>{&ball, &limb, &plate, &lathe, &gem}) {
        int hits = 0;
        for (int i = 0; i < Tries; i++) {
            const Solid::Rays rays = Throw(random);
            const Solid::Hits all = solid->Meet(rays);
            for (int ray = 0; ray < Together; ray++) {
                Solid::Rays alone = rays;
                // The one origin fills all places of the packet, so place 0 holds this ray's
                // answer.
                alone.from = FourVec3{} + rays.from.At(ray);
                const Solid::Hits one = solid->Meet(alone);
                ASSERT_EQ(all.isHit[ray], one.isHit[0]) << typeid(*solid).name();
                if (one.isHit[0] == 0) continue;
                ASSERT_EQ(all.distance[ray], one.distance[0]) << typeid(*solid).name();
                ASSERT_EQ(all.normal.At(ray).x, one.normal.At(0).x) << typeid(*solid).name();
                hits++;
            }
        }
        // Misses skip the comparison of distances and normals, so a solid that is hardly ever met
        // would pass without this count.
        EXPECT_GT(hits, Tries) << typeid(*solid).name();
    }
}

TEST(Solid, ALimbIsTheSameFromEitherEnd) {
    const LimbPart there(Thick, Thin), back(Thin, Thick);
    Random random(6);
    for (int i = 0; i < Tries; i++) {
        const Solid::Rays rays = Throw(random);
        const Solid::Hits one = there.Meet(rays), other = back.Meet(rays);
        for (int ray = 0; ray < Together; ray++)
            if (one.isHit[ray] && other.isHit[ray])
                ASSERT_NEAR(one.distance[ray], other.distance[ray], 0.01f);
            else
                ASSERT_EQ(one.isHit[ray], other.isHit[ray]);
    }
}
