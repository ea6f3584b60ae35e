/*
 * Models heads and legs in clay and fastens to them, and to trunks, the named places where traits
 * go later. Each part first gets a joint, then its clay, and last its places, which carry the
 * numbers of both. Places are frames scaled to their part, so that a trait can be measured in
 * shares of a head, a foot or a trunk.
 */
#include "tools/art/BodyParts.h"

#include <algorithm>
#include <cmath>

#include "tools/art/Face.h"
#include "tools/art/Markings.h"
#include "tools/art/Studio.h"

namespace {

using Role = Sculpture::Role;

// Degrees from the viewer to where a face looks: at 0 it meets his eye, at 90 it is seen in profile, at 180 not at all.
// However the body stands, the face turns to the viewer; from behind, to the opponent, so that one eye shows.
float LookOf(const Figure& figure) {
    // Without measures of its own a recipe gives a look of -22 from the front and 89, nearly
    // profile, from behind.
    const float more = figure.recipe.Measure("headturn", 0);
    return figure.fromBehind ? figure.recipe.Measure("backlook", 89 + more) : more - 22;
}

constexpr float Profile = 70;  // from there on a look shows more of the head's back than of its face

// Ears, horns and manes lie in one plane, of which a head in profile would show only the edge: degrees by which they
// turn further than the face.
float CrownTurn(float look) {
    constexpr float Broad = 49;
    const float aside = std::abs(look);
    // Keeps the crown's whole angle away from 90, where it would be seen edge on. A look of 60 is
    // turned back by 11 to 49; one of 89 is turned on by 42 to 131, and one of 120 by 11, to 131
    // too. Up to 49 and from 131 on nothing is added.
    const float turn = aside < Profile ? std::min(Broad - aside, 0.0f) : std::clamp(180 - Broad - aside, 0.0f, 42.0f);
    return look < 0 ? -turn : turn;
}

}  // namespace

float BodyParts::HeadSize(const Recipe& recipe, float size) {
    // The factor falls from 1.20 at a growth of 0 to 0.86 at 1.
    return size * recipe.Measure("head") * (1.20f - 0.34f * recipe.Growth());
}

float BodyParts::LegLength(const Recipe& recipe, float length) {
    // The factor rises from 0.62 at a growth of 0 to 1.14 at 1.
    return length * recipe.Measure("legs") * (0.62f + 0.52f * recipe.Growth());
}

void BodyParts::AddHead(Figure& figure, Vec3 center, float radius, int joint, int body) {
    const Recipe& recipe = figure.recipe;
    // The joint lies three quarters of a radius below the centre, so that the head moves about its
    // neck and not about its middle.
    const int head = figure.sculpture.AddJoint({"head", joint, center - Vec3{0, radius * 0.75f, 0}, Role::Head});
    const float look = LookOf(figure);
    // A look is measured from the viewer, so the camera's yaw and the body's own turn are taken
    // off again.
    const float turn = look - (figure.fromBehind ? Studio::FromBehind : Studio::FromFront).yaw - figure.sculpture.turn;
    // The roll stands between two opposite yaws, so the head tips about an axis that doesn't turn
    // with the body. Without a tip the yaws cancel out.
    const Frame aside =
        Frame::Yaw(-figure.sculpture.turn) * Frame::Roll(figure.Tip()) * Frame::Yaw(figure.sculpture.turn);
    // The scale comes last, so the measures below are shares of the head's radius.
    const Frame frame = Frame::At(center) * aside * Frame::Yaw(turn) * Frame::Pitch(figure.Tilt(7)) *
                        Frame::Scaled({radius, radius, radius});
    ClayMaker skull(frame, recipe.Color("coat"));
    skull.Melt(4).Egg(
        {}, {1.1f * recipe.Measure("headwide"), 0.93f * recipe.Measure("headtall"), recipe.Measure("headlong")});
    if (recipe.Measure("neckfuse", 0) > 0) skull.Fuse();
    for (auto& marking : PaintFace(recipe)) skull.Mark(std::move(marking));
    // Only a head with "neckfuse" names the body as its root; -1 stands for none.
    const int clay = figure.sculpture.AddClay(skull.Take(head, recipe.Measure("neckfuse", 0) > 0 ? body : -1));

    const float wide = 1.1f * recipe.Measure("headwide");
    const float tall = 0.93f * recipe.Measure("headtall");
    figure.Fasten("head", {frame, head, clay});
    // Brow and nose keep to the face's frame; mane, top, ears, horns and cheeks follow the
    // crown's, which may be turned further.
    const Frame crown = frame * Frame::Yaw(CrownTurn(look));
    // In profile or beyond, the mane is also turned by 12 degrees and set back by 0.3 of the
    // radius.
    const Frame nape = std::abs(look) < Profile ? Frame() : Frame::Yaw(12) * Frame::At({0, 0, -0.3f});
    figure.Fasten("mane", {crown * nape, head, clay});
    figure.Fasten("top", {crown * Frame::At({0, tall, 0}), head, clay});
    figure.Fasten("brow", {frame * Frame::At({0, tall * 0.62f, 0.78f}) * Frame::Pitch(-38), head, clay});
    figure.Fasten("nose", {frame * Frame::At({0, -0.28f, 0.95f}), head, clay});
    figure.FastenPair(
        "ears", crown,
        {Frame::At({wide * 0.60f, tall * 0.66f, -0.05f}) * Frame::Roll(-24), head, clay, true, Role::Ear});
    figure.FastenPair("horns", crown, {Frame::At({wide * 0.40f, tall * 0.80f, 0.22f}) * Frame::Roll(-16), head, clay});
    figure.FastenPair("cheeks", crown, {Frame::At({wide * 0.86f, -0.22f, 0.30f}) * Frame::Roll(-90), head, clay});
}

void BodyParts::AddLeg(Figure& figure, const Leg& plan, int body) {
    const Recipe& recipe = figure.recipe;
    const auto& [hip, thick, side, phase, step, thigh, length] = plan;
    const int joint = figure.sculpture.AddJoint({"leg", figure.ground, hip, Role::Leg, phase, side});
    // A standing foot is measured from the ground below the hip, a lifted one from the hip itself.
    // Its offsets are shares of the leg's length, and `side` mirrors the sideways one: with a
    // length of 100, a lifted foot at y = -0.6 hangs 60 below the hip.
    const Vec3 sole =
        Vec3{hip.x, step.isLifted ? hip.y : 0, hip.z} + Vec3{step.foot.x * side, step.foot.y, step.foot.z} * length;
    const auto* foot = recipe.Find("foot");
    const std::string_view kind = foot ? std::string_view(foot->kind) : "paw";
    // No leg is modelled, but the place for feet is still fastened at the sole, with a joint and
    // no clay, so that traits can go there.
    if (kind == "none") {
        figure.Fasten("feet",
                      {Frame::Sized(sole, thick) * Frame::Scaled({side, 1, 1}), joint, -1, false, Role::Leg, side});
        return;
    }
    const float size = thick * (foot ? foot->size : 1);
    ClayMaker leg(Frame::At(sole), recipe.Color("coat"));
    leg.Melt(1.5f).Fuse().Forward(0.2f);
    const Vec3 top = hip - sole;
    // From here on points are relative to the sole. The second limit keeps the ankle of a big foot
    // from rising above half the hip's height.
    const Vec3 ankle{0, std::min(size * 0.75f, hip.y * 0.5f), 0};
    // Halfway between hip and ankle, then moved forward or back by the step's bend.
    const Vec3 knee = Lerp(top, ankle, 0.5f) + Vec3{0, 0, step.knee * length - 0.2f * thick};
    const float thin = recipe.Measure("ankles", 0.72f);
    // With the usual ankles and a thigh of 1 the leg narrows from 1 to 0.84 to 0.72 of `thick`.
    // Only two fifths of a stronger thigh's extra reach the knee.
    leg.Limb({{top, thick * thigh}, {knee, thick * (thin + 0.12f) * (0.6f + 0.4f * thigh)}, {ankle, thick * thin}});
    if (kind == "paw") {
        leg.Egg({0, size * 0.62f, size * 0.42f}, {size * 0.98f, size * 0.66f, size * 1.18f});
    } else if (kind == "hoof") {
        // An outline turned about the upright axis; it begins and ends on the axis, which closes
        // the hoof below and above.
        leg.Color(recipe.Color("dark"))
            .Turned(
                {{0, 0, true}, {size * 1.0f, 0, true}, {size * 0.82f, size * 0.95f, true}, {0, size * 0.95f, true}});
    } else if (kind == "stump") {
        leg.Egg({0, size * 0.7f, 0}, {size * 1.05f, size * 0.72f, size * 1.08f});
    } else if (kind == "flipper") {
        leg.Egg({side * size * 0.5f, size * 0.35f, size * 0.9f}, {size * 1.1f, size * 0.36f, size * 1.9f},
                Frame::Yaw(side * 24));
    }
    if (recipe.Find("socks")) {
        const auto* socks = recipe.Find("socks");
        // The limit goes with the leg's length, not its thickness: 42 for a length of 100 and
        // socks of size 1.
        leg.Mark(Markings::Beyond({0, -1, 0}, -length * 0.42f * socks->size, recipe.Color("dark"), 3, thick * 0.12f));
    }
    const int clay = figure.sculpture.AddClay(leg.Take(joint, body));
    // A side of -1 mirrors the place, so one foot trait serves left and right.
    figure.Fasten("feet",
                  {Frame::Sized(sole, thick) * Frame::Scaled({side, 1, 1}), joint, clay, false, Role::Leg, side});
}

// The offsets are shares of the trunk's radius: 0.95 forward puts the belly just inside the
// surface of a round trunk, so what is fastened there has hold.
void BodyParts::FastenTrunk(Figure& figure, const Frame& frame, int joint, int clay) {
    figure.Fasten("body", {frame, joint, clay});
    figure.Fasten("belly", {frame * Frame::At({0, -0.1f, 0.95f}), joint, clay});
    figure.Fasten("back", {frame * Frame::At({0, 0.9f, 0}), joint, clay});
    figure.FastenPair("wings", frame,
                      {Frame::At({0.42f, 0.62f, -0.42f}) * Frame::Roll(-52), joint, clay, true, Role::Wing});
    figure.FastenPair("flanks", frame, {Frame::At({0.92f, 0.05f, 0}) * Frame::Roll(-90), joint, clay});
    // Takes only the trunk's middle and size, not its rotation, and belongs to no clay.
    figure.Fasten("orbit", {Frame::Sized(frame.origin, frame.x.Length()), joint, -1, true, Role::Floating});
}
