/*
 * Builds the beast, the upright one and the bird, the bodies that stand on legs. Each plan
 * measures the legs first, because the trunk's height follows from them, then adds the body's
 * joint and takes the trunk as one clay. The index of that clay is handed on to the places, limbs
 * and head, which are added after it. Poses supply tilt, lean and the reach of the limbs for beast
 * and upright, while the bird has a fixed stance. The helpers are shared and expect a trunk's line
 * to run from the front to the rump.
 */
#include <algorithm>
#include <cmath>

#include "tools/art/BodyParts.h"
#include "tools/art/BodyPlans.h"
#include "tools/art/Markings.h"

namespace {

using Role = Sculpture::Role;

// The places along a back of that line, with y leading out of it.
void FastenSpine(Figure& figure, const std::vector<ClayMaker::Knot>& line, const Frame& frame) {
    constexpr int Places = 24;
    for (int i = 0; i < Places; i++) {
        // Spreads 24 places evenly over the knots, not over the length. With three knots `at` runs
        // from 0 to 2; at 2 the index is held at 1 and t becomes 1, so k + 1 exists. The line
        // needs at least two knots, as size() - 2 would wrap around for one.
        const float at = static_cast<float>(i) / (Places - 1) * static_cast<float>(line.size() - 1);
        const size_t k = std::min(static_cast<size_t>(at), line.size() - 2);
        const float t = at - static_cast<float>(k);
        const Vec3 along = Normalized(line[k].place - line[k + 1].place);  // toward the neck
        const Vec3 side{1, 0, 0};
        // With `along` pointing forward, this points up. A line listed from rump to neck would
        // turn it downward and put the spikes under the belly.
        const Vec3 out = Normalized(Cross(along, side));
        const float radius = line[k].radius * (1 - t) + line[k + 1].radius * t;
        // A little inside the surface, at 0.93 of the radius, so that what grows here is rooted in
        // the clay.
        const Vec3 place = Lerp(line[k].place, line[k + 1].place, t) + out * (radius * 0.93f);
        figure.spine.push_back(frame * Frame{side * radius, out * radius, along * radius, place});
    }
}

// `tilt`: by how many degrees the trunk is raised in front; a bib stays on the side that is seen.
void MarkTrunk(const Recipe& recipe, ClayMaker& trunk, float radius, float front, float tilt = 0) {
    if (const auto* belly = recipe.Find("bib")) {
        // Turned back by the tilt, since the marking is placed in the trunk's own frame: however
        // far the trunk is raised, the bib keeps facing the same way.
        const Vec3 ahead = Frame::Pitch(-tilt).Direction({0, -0.28f, 0.75f});
        trunk.Mark(Markings::Cloud(Vec3{0, 0, front} + ahead * radius,
                                   {radius * 0.78f * belly->size, radius * 1.05f * belly->size, radius * 1.0f},
                                   recipe.Color("belly")));
    }
    if (const auto* under = recipe.Find("under")) {
        // A larger size lowers the limit, so more of the underside is colored: size 1 begins at
        // 0.35 radii, size 0.5 at 0.55.
        trunk.Mark(Markings::Beyond({0, -1, 0.25f}, radius * (0.75f - 0.4f * under->size), recipe.Color("belly")));
    }
    if (const auto* stripes = recipe.Find("stripes")) {
        trunk.Mark(Markings::Stripes(radius * 0.62f * stripes->size, 0.5f, -radius * 0.35f, recipe.Color("dark")));
    }
    if (const auto* dots = recipe.Find("dots")) {
        trunk.Mark(Markings::Dots(radius * 0.62f * dots->size, 0.34f, -radius * 0.6f, recipe.Color("dark")));
    }
}

// Degrees by which something of that length falls from a height to the ground.
float SlopeOf(float height, float length) {
    // Held at 1 because asin has no value beyond it; a height above the length then gives 90
    // degrees. A height of 14 over a length of 28 gives 30.
    return std::asin(std::min(1.0f, height / length)) * 57.29578f;
}

// Tails swing aside, clear of the body, and never point at the viewer.
Frame TailSwing(const Figure& figure) {
    // The sculpture's own turn is taken off, so the swing is the same for the viewer however the
    // body stands: with a turn of 10, seen from the front, the yaw is -32.
    return Frame::Yaw((figure.fromBehind ? -42.0f : -22.0f) - figure.sculpture.turn);
}

// One arm as a limb of three knots with an egg for the hand, on a joint of its own that hangs on
// the body. `side` is 1 or -1 and mirrors only x, so both arms can share a kind of reach.
void AddArm(Figure& figure, Vec3 shoulder, float radius, float side, Poses::Reach reach, int body, int trunk) {
    const Recipe& recipe = figure.recipe;
    const float length = radius * recipe.Measure("arms", 1.15f) * (0.85f + 0.2f * recipe.Growth());
    const float thick = radius * 0.27f * recipe.Measure("armthick");
    const float lift = recipe.Measure("lift", 0);  // 1: hands held up
    const int joint = figure.sculpture.AddJoint({"arm", body, shoulder, Role::Arm, side > 0 ? 0.1f : 0.6f, side});
    // Elbow and hand are counted from the shoulder, in arm lengths until the multiplication.
    // Lifting by 1 raises the hand by 1.5 lengths but the elbow by just 0.3, so the forearm swings
    // up.
    const Vec3 elbow = Vec3{side * reach.elbow.x, reach.elbow.y + 0.3f * lift, reach.elbow.z} * length;
    const Vec3 hand = Vec3{side * reach.hand.x, reach.hand.y + 1.5f * lift, reach.hand.z} * length;
    ClayMaker limb(Frame::At(shoulder), recipe.Color("coat"));
    limb.Melt(1.5f).Fuse().Limb({{{}, thick}, {elbow, thick * 0.92f}, {hand, thick * recipe.Measure("wrist", 0.95f)}});
    limb.Egg(hand, Vec3{1.18f, 1.12f, 1.18f} * (thick * recipe.Measure("hands", 1.05f)));
    if (recipe.Find("gloves")) limb.Mark(Markings::Cloud(hand, Vec3{1, 1, 1} * (thick * 2.0f), recipe.Color("dark")));
    const int clay = figure.sculpture.AddClay(limb.Take(joint, trunk));
    // Anchors are in the sculpture's space and the limb is not, so the shoulder has to be added
    // again. The scale by `side` mirrors what is held on the left.
    const Figure::Anchor anchor{
        Frame::Sized(shoulder + hand, thick * 1.2f) * Frame::Scaled({side, 1, 1}), joint, clay, false, Role::Arm, side};
    figure.Fasten("hands", anchor);
    // Things for one hand alone go to this side; "hands" holds both.
    if (side < 0) figure.Fasten("hand", anchor);
}

}  // namespace

// A trunk lying between chest and rump on four legs. The pose tilts it about the rump, and chest,
// hips and head are then worked out from the tilted frame.
void BodyPlans::Beast(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const Poses::OnFour& pose = Poses::OfBeast(recipe);
    const float growth = recipe.Growth();
    const float radius = 16 * recipe.Measure("bulk") * (0.92f + 0.12f * growth);
    const float half = 14 * recipe.Measure("length") * (0.85f + 0.42f * growth);
    const float legs = BodyParts::LegLength(recipe, 17);
    // The chest is 2 * half ahead of the rump, so this is the steepest fall that brings it down by
    // the full height of the legs. With 17 of legs and a half length of 14 the limit is about -37
    // degrees.
    const float tilt = std::max(pose.tilt, -SlopeOf(legs * pose.rump, 2 * half));  // no chest sinks into the ground
    // Read from the right: the trunk is moved forward until its rump is at the origin, pitched
    // there, and set on the hind legs. So tilting moves the chest and leaves the rump at its
    // height.
    const Frame frame =
        Frame::At({0, legs * pose.rump + radius * 0.78f, -half}) * Frame::Pitch(tilt) * Frame::At({0, 0, half});
    const int body = figure.sculpture.AddJoint({"body", figure.ground, {0, legs * pose.rump, 0}, Role::Body});

    const float hump = radius * recipe.Measure("shoulders", 0.08f);
    // Chest first and rump last, as FastenSpine() needs it.
    const std::vector<ClayMaker::Knot> line{{{0, hump, half}, radius * recipe.Measure("chest", 1 + 0.12f * growth)},
                                            {{0, -radius * 0.04f, 0}, radius * recipe.Measure("waist", 0.94f)},
                                            {{0, 0, -half}, radius * recipe.Measure("rump", 0.92f - 0.08f * growth)}};
    ClayMaker trunk(frame, recipe.Color("coat"));
    trunk.Limb(line);
    const float neck = recipe.Measure("neck", 0) * (0.6f + 0.4f * growth);
    const float head = BodyParts::HeadSize(recipe, 21);
    const Vec3 chest = frame.Point({0, 0, half});
    // Added to the chest in the sculpture's axes and not in the tilted ones, so the head stays
    // above the chest in each pose.
    const Vec3 headPlace =
        chest + pose.head * head + Vec3{0, radius * 0.62f + head * 0.72f + neck * 16, radius * 0.32f + neck * 7};
    if (neck > 0) {
        // The trunk's limbs are in its own frame, so the head's place is taken back through the
        // inverse. The neck ends a little below the head's center, where the head covers it.
        trunk.Limb(
            {{{0, radius * 0.3f, half}, radius * 0.72f},
             {frame.Inverse().Point(headPlace - Vec3{0, head * 0.4f, 2}), head * 0.50f * recipe.Measure("neckthick")}});
    }
    MarkTrunk(recipe, trunk, radius, half, tilt);
    const int clay = figure.sculpture.AddClay(trunk.Take(body));

    BodyParts::FastenTrunk(figure, frame * Frame::Sized({}, radius), body, clay);
    FastenSpine(figure, line, frame);
    const Vec3 collar =
        chest + pose.head * (head * 0.5f) + Vec3{0, radius * 0.52f + neck * 4, radius * 0.22f + neck * 2};
    figure.Fasten("neck", {Frame::Sized(collar, radius * 0.82f) * Frame::Pitch(-18), body, clay});
    const Vec3 rump = frame.Point({0, 0, -half}) + Vec3{0, radius * 0.25f, -radius * 0.62f};
    figure.Fasten("tail",
                  {Frame::Sized(rump, radius) * TailSwing(figure) * Frame::Pitch(62), body, clay, true, Role::Tail});

    const float thick = radius * 0.40f * recipe.Measure("legthick");
    // Thick legs move inward so that they do not stick out of the trunk. At 0.4 radii of thickness
    // the first value, 0.56, holds; at 0.8 the second gives 0.52.
    const float spread = std::min(radius * 0.56f, radius - thick * 0.6f);
    const float length = legs + radius * 0.18f;
    for (const int i : {0, 1}) {
        const float side = i == 0 ? 1.0f : -1.0f;
        const Vec3 shoulder = chest + Vec3{side * spread, -radius * 0.6f, radius * 0.08f};
        // Haunches above 1 raise the hip: at 1 it lies 0.6 radii below the line of the trunk, at
        // 1.25 only 0.4.
        const Vec3 hip =
            frame.Point({side * spread * 1.05f, 0, -half}) - Vec3{0, radius * (0.6f - 0.8f * (pose.haunch - 1)), 0};
        BodyParts::AddLeg(figure, {shoulder, thick, side, 0.2f, pose.fore[i], 1 + 0.12f * growth, length}, clay);
        BodyParts::AddLeg(figure, {hip, thick, side, 0.7f, pose.hind[i], pose.haunch, length}, clay);
    }
    BodyParts::AddHead(figure, headPlace, head, body, clay);
}

// A standing trunk on two legs, with arms at the chest. `pose.rump` shortens the height of the
// hips but not `legLength`, so a sitting figure keeps its full legs and bends them.
void BodyPlans::Upright(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const Poses::OnTwo& pose = Poses::OfUpright(recipe);
    const float radius = 17 * recipe.Measure("bulk") * (0.9f + 0.12f * recipe.Growth());
    const float legLength = BodyParts::LegLength(recipe, 11 + 4 * recipe.Growth());
    const float legs = legLength * pose.rump;
    const float tall = radius * recipe.Measure("torso", 0.95f) * (0.85f + 0.35f * recipe.Growth());
    const float hips = legs + radius * 0.72f;
    // In radii until here. The chest goes forward by 0.8 of it and the rump back by 0.3, which
    // bends the trunk.
    const float lean = (recipe.Measure("lean", 0) + pose.lean) * radius;
    const Vec3 center{0, hips + tall * 0.4f, 0};
    const int body = figure.sculpture.AddJoint({"body", figure.ground, {0, legs, 0}, Role::Body});

    const float chest = radius * recipe.Measure("chest", 0.80f);
    const std::vector<ClayMaker::Knot> line{
        {{0, tall * 0.75f, lean * 0.8f}, chest},
        {{0, 0, radius * 0.05f}, radius * recipe.Measure("belly", 1.0f)},
        {{0, -tall * 0.4f, -lean * 0.3f}, radius * recipe.Measure("rump", 0.93f - 0.1f * recipe.Growth())}};
    ClayMaker trunk(Frame::At(center), recipe.Color("coat"));
    trunk.Limb(line);
    MarkTrunk(recipe, trunk, radius, 0);
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    BodyParts::FastenTrunk(figure, Frame::Sized(center, radius), body, clay);
    FastenSpine(figure, line, Frame::At(center));
    const Vec3 shoulders = center + Vec3{0, tall * 0.75f, lean * 0.8f};
    figure.Fasten("neck", {Frame::Sized(shoulders + Vec3{0, chest * 0.62f, chest * 0.1f}, chest * 0.9f), body, clay});
    // The max() keeps the tail off the ground when the figure sits low: its root is never below
    // 0.85 radii.
    figure.Fasten("tail", {Frame::Sized({0, std::max(legs, radius * 0.3f) + radius * 0.55f, -radius * 0.78f}, radius) *
                               TailSwing(figure) * Frame::Pitch(78),
                           body, clay, true, Role::Tail});

    const float thick = radius * 0.40f * recipe.Measure("legthick");
    for (const int i : {0, 1}) {
        const float side = i == 0 ? 1.0f : -1.0f;
        const Vec3 hip{side * radius * 0.52f, legs + radius * 0.3f, radius * 0.08f};
        BodyParts::AddLeg(
            figure, {hip, thick, side, 0.5f, pose.feet[i], 1 + 0.15f * recipe.Growth(), legLength + radius * 0.25f},
            clay);
        AddArm(figure, shoulders + Vec3{side * chest * 0.86f, chest * 0.12f, 0}, radius, side, pose.arms[i], body,
               clay);
    }
    const float head = BodyParts::HeadSize(recipe, 20);
    const float neck = recipe.Measure("neck", 0) * 14;
    if (neck > 0) {
        // The trunk was already taken, so the neck is put into the finished clay through its
        // index. Its places are counted from `center`, like the trunk's knots, and it begins in
        // the chest's knot.
        figure.sculpture.clays[clay].pieces.push_back(
            {std::make_shared<LimbPart>(
                 LimbPart::End{{0, tall * 0.75f, lean * 0.8f}, chest * 0.7f},
                 LimbPart::End{{0, tall * 0.75f + chest * 0.5f + neck, lean + neck * 0.3f}, head * 0.45f, 1}),
             {},
             recipe.Color("coat"),
             {},
             0});
    }
    BodyParts::AddHead(
        figure, shoulders + Vec3{0, chest * 0.62f + head * 0.68f + neck, lean * 0.35f + neck * 0.3f + radius * 0.1f},
        head, body, clay);
}

void BodyPlans::Bird(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float radius = 18 * recipe.Measure("bulk") * (0.9f + 0.12f * recipe.Growth());
    const float legs = BodyParts::LegLength(recipe, 9);
    const float height = legs + radius * 0.86f;
    const Vec3 center{0, height, 0};
    const int body = figure.sculpture.AddJoint({"body", figure.ground, {0, legs, 0}, Role::Body});
    const float length = recipe.Measure("length");
    // Breast, middle, and two knots toward the tail; only the last two follow `length`.
    const std::vector<ClayMaker::Knot> line{{{0, radius * 0.35f, radius * 0.25f}, radius * 0.86f},
                                            {{0, 0, 0}, radius},
                                            {{0, -radius * 0.02f, -radius * 0.5f * length}, radius * 0.78f},
                                            {{0, radius * 0.16f, -radius * 1.0f * length}, radius * 0.4f}};
    ClayMaker trunk(Frame::At(center), recipe.Color("coat"));
    trunk.Limb(line);
    const float neck = recipe.Measure("neck", 0) * (0.55f + 0.45f * recipe.Growth());
    const float head = BodyParts::HeadSize(recipe, 17);
    // Counted from the center, like the knots; the center is added again where the head is set.
    const Vec3 top{0, radius * 0.72f + neck * 20 + head * 0.45f, radius * 0.35f + neck * 5};
    if (neck > 0) {
        const float thick = head * 0.44f * recipe.Measure("neckthick");
        // The neck goes forward, then back and forward again up to `top`, which bends it like an S
        // the more it is stretched.
        trunk.Limb({{{0, radius * 0.4f, radius * 0.3f}, radius * 0.62f},
                    {{0, radius * 0.7f + neck * 7, radius * 0.55f + neck * 6}, thick * 1.1f},
                    {{0, top.y - neck * 6, top.z - neck * 4}, thick},
                    {top, thick}});
    }
    MarkTrunk(recipe, trunk, radius, 0);
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    BodyParts::FastenTrunk(figure, Frame::Sized(center, radius), body, clay);
    // FastenTrunk() has filled in a belly already, and fastening adds to a name. Without clearing,
    // the bird would have two; its own lies further out, on the breast.
    figure.anchors["belly"].clear();
    figure.Fasten("belly", {Frame::Sized(center + Vec3{0, radius * 0.12f, radius * 1.10f}, radius), body, clay});
    // The breast's knot is left out, so the places on the back begin at the middle of the body.
    FastenSpine(figure, {line[1], line[2], line[3]}, Frame::At(center));
    figure.Fasten("neck",
                  {Frame::Sized(center + Vec3{0, radius * 0.78f + neck * 3, radius * 0.36f + neck * 2}, radius * 0.62f),
                   body, clay});
    figure.Fasten("tail", {Frame::Sized(center + Vec3{0, radius * 0.12f, -radius * 1.05f * length}, radius) *
                               Frame::Pitch(figure.fromBehind ? 32 : 50),
                           body, clay, true, Role::Tail});
    // Folded wings lie along the flanks.
    figure.FastenPair(
        "sides", Frame::Sized(center, radius),
        {Frame::At({0.86f, 0.35f, 0.1f}) * Frame::Yaw(72) * Frame::Roll(148), body, clay, true, Role::Wing});

    const Rgb skin = recipe.Color("leg");
    const float thick = radius * 0.11f * recipe.Measure("legthick");
    for (const float side : {1.0f, -1.0f}) {
        const Vec3 hip{side * radius * 0.42f, legs + radius * 0.3f, radius * 0.02f};
        const int joint = figure.sculpture.AddJoint({"leg", figure.ground, hip, Role::Leg, 0.5f, side});
        // The frame stands on the ground under the hip, so the heights in the leg are heights
        // above the ground.
        ClayMaker leg(Frame::At({hip.x, 0, hip.z}), skin);
        leg.Melt(0.8f).Limb({{{0, hip.y, 0}, thick * 1.2f}, {{0, thick, 0}, thick}});
        for (const float toe : {-32.0f, 0.0f, 32.0f}) {
            // Three toes fan out from the same ankle at -32, 0 and 32 degrees, each 0.42 radii
            // long.
            const Vec3 tip = Frame::Yaw(toe).Direction({0, 0, radius * 0.42f});
            leg.Limb({{{0, thick, 0}, thick * 1.1f}, {tip + Vec3{0, thick * 0.9f, 0}, thick * 1.0f}});
        }
        const int legClay = figure.sculpture.AddClay(leg.Take(joint));
        figure.Fasten("feet", {Frame::Sized({hip.x, 0, hip.z}, thick * 2), joint, legClay, false, Role::Leg, side});
    }
    BodyParts::AddHead(figure, center + top + Vec3{0, head * 0.35f, radius * 0.08f}, head, body, clay);
}
