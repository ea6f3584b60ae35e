/*
 * Builds the fish, serpent, insect, crab, snail and thing into a Figure, and finds any of the nine
 * body plans by its name. A plan takes its measures from the recipe, adds a joint for the body,
 * shapes a trunk of clay on it and then fastens named places, such as "wings" or "tail", where
 * further parts can go. The order matters, because the indices returned by AddJoint() and
 * AddClay() are what the places and limbs refer to. Fish, crab and thing carry the places of a
 * head on the body itself, while serpent, insect and snail end by calling BodyParts::AddHead().
 */
#include <algorithm>
#include <cmath>

#include "tools/art/BodyParts.h"
#include "tools/art/BodyPlans.h"
#include "tools/art/Face.h"
#include "tools/art/Markings.h"

namespace {

using Role = Sculpture::Role;

// Paints the face straight onto a body that has no head of its own. The markings are moved by the
// inverse of `turn`, since they are placed in the clay's space and not in that of the glance. Each
// marking is moved out of the temporary list, which is not needed afterwards.
void AddFace(const Recipe& recipe, const Frame& turn, ClayMaker& clay) {
    for (auto& marking : PaintFace(recipe)) clay.Mark(Markings::Moved(std::move(marking), turn.Inverse()));
}

// The places of a head, for bodies that are their own.
void FastenHead(Figure& figure, const Frame& frame, int joint, int clay, float wide, float tall) {
    // The places are given in units of the body's frame, with the half width and half height of
    // the body as `wide` and `tall`. Those at the sides and on top follow the two measures, so
    // ears and horns stay on the surface of a flat or a broad body. Depths are fixed numbers, as
    // this head is taken to be about 1 deep. A `clay` of -1 is passed on as it is by a body
    // without clay.
    figure.Fasten("head", {frame, joint, clay});
    figure.Fasten("mane", {frame, joint, clay});
    figure.Fasten("top", {frame * Frame::At({0, tall, 0}), joint, clay});
    figure.Fasten("brow", {frame * Frame::At({0, tall * 0.62f, 0.78f}) * Frame::Pitch(-38), joint, clay});
    figure.Fasten("nose", {frame * Frame::At({0, -0.2f, 0.98f}), joint, clay});
    figure.FastenPair("ears", frame,
                      {Frame::At({wide * 0.60f, tall * 0.72f, 0}) * Frame::Roll(-24), joint, clay, true, Role::Ear});
    figure.FastenPair("horns", frame, {Frame::At({wide * 0.40f, tall * 0.84f, 0.2f}) * Frame::Roll(-16), joint, clay});
    figure.FastenPair("cheeks", frame, {Frame::At({wide * 0.86f, -0.2f, 0.35f}) * Frame::Roll(-90), joint, clay});
}

// Knots of a coiled body, from the tip of the tail inward to where the neck begins. The last knot
// has to stay the last, because Serpent() goes on from it.
std::vector<ClayMaker::Knot> Coils(float thick, float coil, float turns) {
    std::vector<ClayMaker::Knot> line;
    // Nine steps to a turn keep the ring round; a short coil still gets five steps, which is six
    // knots. One turn gives 9 steps and 10 knots.
    const int steps = std::max(5, static_cast<int>(turns * 9));
    for (int i = 0; i <= steps; i++) {
        const float t = static_cast<float>(i) / steps;
        // The angle is counted back from the end: at t = 1 it is 3.5 whatever `turns` is, so the
        // neck rises from the same side of the coil. More turns only move the tip of the tail.
        const float angle = (turns * (t - 1)) * 6.2831853f + 3.5f;
        // The ring narrows from 1.18 to 1 times `coil`, which lets the inner end climb over the
        // outer one.
        const float ring = coil * (1.18f - 0.18f * t);
        // The tip starts at 0.2 of the thickness and swells to 1.1, which it reaches at t = 1 /
        // 1.8, about 0.56; from there the body stays even.
        const float size = thick * (0.2f + 0.9f * std::min(1.0f, t * 1.8f));
        // A knot's height starts out as its own radius, so the coil rests on the ground. After
        // three quarters of a turn it climbs by 1.35 thicknesses per turn, to lie on the part
        // below: with one turn the end is raised by 0.25 * 1.35, about 0.34 thicknesses.
        line.push_back(
            {{std::sin(angle) * ring, size + thick * 1.35f * std::max(0.0f, t * turns - 0.75f), std::cos(angle) * ring},
             size});
    }
    return line;
}

// A serpent that is under way: one hump and a raised tail, across the viewer's sight.
std::vector<ClayMaker::Knot> Humps(const Figure& figure, float thick, float coil) {
    // Places and radii are written in thicknesses here and scaled below. As in Coils(), the tail
    // comes first and the root of the neck last.
    std::vector<ClayMaker::Knot> line{{{0, 4.6f, -7.4f}, 0.2f},  {{0, 2.6f, -7.3f}, 0.5f}, {{0, 0.9f, -6.2f}, 0.7f},
                                      {{0, 1.5f, -4.8f}, 0.82f}, {{0, 2.9f, -3.6f}, 0.9f}, {{0, 1.9f, -2.1f}, 1},
                                      {{0, 1.1f, -0.6f}, 1.08f}};
    const Frame frame = Frame::At({0, 0, coil * 0.1f}) * Frame::Yaw(figure.fromBehind ? -26.0f : -34.0f) *
                        Frame::Scaled({thick, thick, thick});
    // The frame scales the place alone, so the radius has to be multiplied by `thick` on its own.
    for (ClayMaker::Knot& knot : line) knot = {frame.Point(knot.place), knot.radius * thick};
    return line;
}

}  // namespace

// A round body that is its own head, hanging above the ground. The face is painted on the trunk,
// and the places of a head are fastened to the same clay as fins and tail.
void BodyPlans::Fish(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float radius = 23 * recipe.Measure("bulk");
    // Growth stretches the body more than it fattens it, as `radius` leaves growth out: a length
    // of 1.25 at growth 1 makes 1.25 * 1.1 = 1.375 radii, at growth 0 about 1.06.
    const float length = radius * recipe.Measure("length", 1.25f) * (0.85f + 0.25f * recipe.Growth());
    // The center lies one radius up before "float" adds its lift, so that without any lift the
    // round front would just touch the ground.
    const Vec3 center{0, radius + 12 * recipe.Measure("float"), radius * 0.35f};
    const int body = figure.sculpture.AddJoint({"body", figure.ground, center, Role::Floating});
    // The frame is scaled by `radius`, so what is placed in `own` from here on is counted in
    // radii. Turns for the view and the tilt act first, the roll and the move to the center last.
    const Frame own = Frame::At(center) * Frame::Roll(figure.Tip()) * Frame::Sized({}, radius) *
                      Frame::Yaw(figure.fromBehind ? -6.0f : 8.0f) * Frame::Pitch(figure.Tilt(0));
    const float wide = recipe.Measure("wide");
    const float tall = recipe.Measure("tall");
    // The length in radii, to suit `own`. Knots and places along the tail are multiples of it and
    // move together when the fish is stretched.
    const float far = length / radius;
    // The trunk is round at the front and narrows to the root of the tail.
    ClayMaker trunk(own, recipe.Color("coat"));
    const std::vector<ClayMaker::Knot> line{
        {{0, 0, 0}, 1}, {{0, 0.02f, -far * 0.5f}, 0.86f}, {{0, 0.06f, -far}, 0.46f}, {{0, 0.1f, -far * 1.4f}, 0.17f}};
    trunk.Place(Frame::Scaled({wide, tall, 1})).Limb(line).Melt(3);
    if (recipe.Find("under")) trunk.Mark(Markings::Beyond({0, -1, 0.2f}, 0.34f, recipe.Color("belly")));
    if (const auto* stripes = recipe.Find("stripes"))
        trunk.Mark(Markings::Stripes(0.5f * stripes->size, 0.5f, -0.5f, recipe.Color("dark")));
    if (const auto* dots = recipe.Find("dots"))
        trunk.Mark(Markings::Dots(0.5f * dots->size, 0.34f, -0.3f, recipe.Color("dark")));
    AddFace(recipe, figure.Glance(20), trunk);
    // Take() ends the work on the trunk, so its markings and face have to be on before this; the
    // places below need the index.
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    FastenHead(figure, own, body, clay, wide, tall);
    figure.Fasten("body", {own, body, clay});
    figure.Fasten("back", {own * Frame::At({0, tall * 0.92f, -far * 0.3f}), body, clay});
    figure.Fasten("belly", {own * Frame::At({0, -tall * 0.92f, -far * 0.2f}) * Frame::Pitch(180), body, clay});
    figure.Fasten("neck", {own * Frame::At({0, 0, -0.4f}) * Frame::Pitch(-90), body, clay});
    figure.FastenPair("wings", own,
                      {Frame::At({wide * 0.86f, -0.12f, -0.25f}) * Frame::Roll(-98), body, clay, true, Role::Wing});
    figure.FastenPair("flanks", own, {Frame::At({wide * 0.92f, 0, -0.2f}) * Frame::Roll(-90), body, clay});
    // Set at 1.35 lengths, just inside the last knot at 1.4, so that a tail is rooted in the clay.
    figure.Fasten("tail", {own * Frame::At({0, 0.1f, -far * 1.35f}) * Frame::Pitch(84), body, clay, true, Role::Tail});
    // An orbit is tied to the joint but to no clay, hence -1: what circles there touches nothing.
    figure.Fasten("orbit", {own, body, -1, true, Role::Floating});
    for (int i = 0; i < 20; i++) {
        // Twenty places from above the middle to the root of the tail. The height falls with the
        // square of t, from 0.93 of `tall` at the front to 0.45 of that at the end, following the
        // narrowing trunk.
        const float t = static_cast<float>(i) / 19;
        const float thick = (1 - 0.55f * t * t) * tall;
        figure.spine.push_back(own * Frame::At({0, thick * 0.93f, -far * t}));
    }
}

// One long limb from the tip of the tail through the coil or the humps up to the head. Everything
// about the neck is reckoned from the end of that line, as the number of knots before it changes
// with the turns and the pose.
void BodyPlans::Serpent(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float thick = 7.5f * recipe.Measure("bulk") * (0.85f + 0.25f * recipe.Growth());
    const float coil = thick * recipe.Measure("coil", 2.3f);
    const float turns = recipe.Measure("turns", 1.0f) * (0.75f + 0.4f * recipe.Growth());
    const float rise = 30 * recipe.Measure("neck") * (0.7f + 0.4f * recipe.Growth());
    const int body = figure.sculpture.AddJoint({"body", figure.ground, {0, thick, 0}, Role::Body});

    // From the tip of the tail to where the neck rises, then up to the head.
    const bool glides = recipe.Is("pose", "glide") || (!recipe.Find("pose") && recipe.Growth() == 0);
    std::vector<ClayMaker::Knot> line = glides ? Humps(figure, thick, coil) : Coils(thick, coil, turns);
    const Vec3 last = line.back().place;
    // Three more knots lift the line to the full `rise`, at 0.34, 0.70 and 1 of it when coiled.
    // There the neck goes back behind the middle of the coil first and then comes forward to carry
    // the head, in a curve; a gliding one stays in front all the way.
    line.push_back(
        {{last.x * 0.3f, last.y + rise * (glides ? 0.2f : 0.34f), coil * (glides ? 0.6f : -0.52f)}, thick * 1.06f});
    line.push_back({{0, last.y + rise * 0.70f, coil * (glides ? 0.4f : -0.20f)}, thick * 0.96f});
    line.push_back({{0, last.y + rise, coil * 0.42f}, thick * 0.86f});
    const Vec3 neck = line.back().place;

    // The trunk has no frame of its own: its knots are already in the space of the sculpture.
    ClayMaker trunk({}, recipe.Color("coat"));
    trunk.Melt(0.5f).Limb(line);
    if (const auto* bands = recipe.Find("bands"))
        trunk.Paint(Markings::Rings(static_cast<int>(14 * bands->size), 0.4f, recipe.Color("dark")));
    if (recipe.Find("tailtip")) {
        trunk.Paint([color = recipe.Color("accent")](const Sculpture::Place& place, Sculpture::Ink& ink) {
            // place.own.x grows along the limb, and the line begins at the tail, so small values
            // are the tip.
            if (place.own.x < 0.09f) ink.color = color;
        });
    }
    if (recipe.Find("bib")) {  // a lighter front of the raised neck
        trunk.Paint([color = recipe.Color("belly")](const Sculpture::Place& place, Sculpture::Ink& ink) {
            // Both tests are needed: the first keeps to the upper end of the line, the second to
            // the side that faces the front.
            if (place.own.x > 0.68f && place.normal.z > 0.4f) ink.color = color;
        });
    }
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    const float head = BodyParts::HeadSize(recipe, 15.5f);
    const int joint = body;
    BodyParts::AddHead(figure, neck + Vec3{0, head * 0.52f, head * 0.30f}, head, joint, clay);
    // The last knot of the coil or the humps; the three knots after it are the neck.
    const size_t from = line.size() - 4;
    for (int i = 0; i < 20; i++) {  // only the raised part carries spikes
        // Goes down from the head by 3.2 knots in all. With ten knots it runs from 9 to 5.8,
        // through the neck and a little into the body. Coils() and Humps() return at least six
        // knots, so this never gets below zero.
        const float at = static_cast<float>(line.size() - 1) - static_cast<float>(i) / 19 * 3.2f;
        // At the very end `at` is the index of the last knot, which has no successor; the step
        // before it is used with t = 1 instead.
        const size_t k = std::min(static_cast<size_t>(at), line.size() - 2);
        const float t = at - static_cast<float>(k);
        const Vec3 along = Normalized(line[k + 1].place - line[k].place);
        // Square to the line and to the x axis. Where the line goes straight up, this points
        // backward, so spikes stand on the nape and not on the throat.
        const Vec3 out = Normalized(Cross(along, {1, 0, 0}));
        const float size = thick * 1.3f;
        figure.spine.push_back(Frame{Vec3{1, 0, 0} * size, out * size, along * size,
                                     Lerp(line[k].place, line[k + 1].place, t) + out * (thick * 0.85f)});
    }
    // Halfway between the first and the second knot of the neck, the point from which the upper
    // body's places are measured.
    const Vec3 middle = Lerp(line[from + 1].place, line[from + 2].place, 0.5f);
    figure.Fasten("body", {Frame::Sized(middle, thick * 1.2f), body, clay});
    figure.Fasten("coil", {Frame::Sized({0, 0, 0}, coil), body, clay});
    figure.Fasten(
        "neck", {Frame::Sized(Lerp(line[from + 2].place, neck, 0.6f), thick * 0.95f) * Frame::Pitch(-30), body, clay});
    figure.Fasten("back",
                  {Frame::Sized(middle, thick * 1.2f) * Frame::Pitch(-90) * Frame::At({0, 0.9f, 0}), body, clay});
    figure.Fasten("belly", {Frame::Sized(middle, thick * 1.2f) * Frame::At({0, 0, 0.95f}), body, clay});
    figure.FastenPair("wings", Frame::Sized(middle, thick * 2),
                      {Frame::At({0.35f, 0.1f, -0.2f}) * Frame::Roll(-58), body, clay, true, Role::Wing});
    figure.FastenPair("hands", Frame::Sized(middle, thick),
                      {Frame::At({0.85f, 0.2f, 0.3f}) * Frame::Roll(-70), body, clay, true, Role::Arm});
    // The raised tail of a gliding serpent already points up, while one that ends a coil is turned
    // aside and leaned over.
    const Frame tip = glides ? Frame() : Frame::Yaw(90) * Frame::Pitch(60);
    figure.Fasten("tail", {Frame::Sized(line.front().place, thick) * tip, body, clay, true, Role::Tail});
    figure.Fasten("orbit", {Frame::Sized(middle, thick * 2), body, -1, true, Role::Floating});
}

// A trunk of three knots carried by any number of pairs of legs, with a head set on in front. Legs
// hang on the ground's joint and not on the body's, so each has its own joint beside the body.
void BodyPlans::Insect(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float radius = 17 * recipe.Measure("bulk") * (0.9f + 0.15f * recipe.Growth());
    const float legs = BodyParts::LegLength(recipe, 12);
    const float height = legs + radius * 0.62f;
    const float length = recipe.Measure("length");
    const Vec3 center{0, height, -radius * 0.35f};
    const int body =
        figure.sculpture.AddJoint({"body", figure.ground, center, recipe.Find("hover") ? Role::Floating : Role::Body});
    ClayMaker trunk(Frame::Sized(center, radius), recipe.Color("coat"));
    // Only the two hind knots follow `length`: a longer insect grows backward, and the front stays
    // where neck and head expect it.
    trunk.Limb({{{0, 0.12f, 0.75f}, 0.62f}, {{0, 0.05f, -0.1f * length}, 0.92f}, {{0, 0, -0.85f * length}, 0.70f}});
    if (recipe.Find("bands")) trunk.Paint(Markings::Rings(5, 0.45f, recipe.Color("dark")));
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    BodyParts::FastenTrunk(figure, Frame::Sized(center, radius), body, clay);
    figure.Fasten(
        "neck",
        {Frame::Sized(center + Vec3{0, radius * 0.3f, radius * 0.85f}, radius * 0.7f) * Frame::Pitch(-40), body, clay});
    figure.Fasten("tail", {Frame::Sized(center + Vec3{0, 0, -radius * 1.35f * length}, radius) * Frame::Pitch(80), body,
                           clay, true, Role::Tail});
    for (int i = 0; i < 20; i++)
        figure.spine.push_back(Frame::Sized(
            center + Vec3{0, radius * 0.85f, radius * (0.7f - 1.7f * length * static_cast<float>(i) / 19)}, radius));

    const float thick = radius * 0.13f * recipe.Measure("legthick");
    const int pairs = static_cast<int>(recipe.Measure("pairs", 3));
    for (int i = 0; i < pairs; i++) {
        for (const float side : {1.0f, -1.0f}) {
            // Spreads the hips evenly from front to back. For three pairs and length 1 they lie at
            // 0.7, 0.05 and -0.6 radii. The max() keeps a single pair from dividing by zero and
            // puts it at the front.
            const float along = radius * (0.7f - 1.3f * length * static_cast<float>(i) / std::max(pairs - 1, 1));
            const Vec3 hip = center + Vec3{side * radius * 0.62f, -radius * 0.12f, along};
            const int joint =
                figure.sculpture.AddJoint({"leg", figure.ground, hip, Role::Leg, static_cast<float>(i) / pairs, side});
            const float reach = radius * 1.15f * recipe.Measure("legreach");
            // How far the foot stands ahead of its hip: 0.42 radii for the first pair, nothing for
            // the middle one of three, and as much backward for the last, so the legs fan out.
            const float swing = (1.0f - 2.0f * static_cast<float>(i) / std::max(pairs - 1, 1)) * radius * 0.42f;
            ClayMaker leg({}, recipe.HasColor("leg") ? recipe.Color("leg") : recipe.Color("dark"));
            // The leg is two limbs that meet at the knee. Place and thickness of the knee are
            // written in both and have to be changed together, or the leg comes apart.
            leg.Melt(0.6f).Limb(
                {{hip, thick * 1.2f},
                 {hip + Vec3{side * reach * 0.55f, radius * 0.42f * recipe.Measure("knees"), swing * 0.5f},
                  thick * 1.1f}});
            leg.Limb({{hip + Vec3{side * reach * 0.55f, radius * 0.42f * recipe.Measure("knees"), swing * 0.5f},
                       thick * 1.1f},
                      {{hip.x + side * reach * 0.85f, thick, hip.z + swing}, thick * 0.85f}});
            const int legClay = figure.sculpture.AddClay(leg.Take(joint, clay));
            // The place of the foot lies at height 0 under the end of the leg, with the side kept
            // so that shoes can differ left and right.
            figure.Fasten("feet", {Frame::Sized({hip.x + side * reach * 0.85f, 0, hip.z + swing}, thick * 2), joint,
                                   legClay, false, Role::Leg, side});
        }
    }
    const float head = BodyParts::HeadSize(recipe, 15);
    BodyParts::AddHead(
        figure,
        center + Vec3{0, radius * 0.35f + head * recipe.Measure("headup", 0.25f), radius * 0.95f + head * 0.45f}, head,
        body, clay);
}

// A broad egg that is body and head in one, with three pairs of legs and two arms for the claws.
// Legs are joined to the ground and arms to the body, so the arms go along when the body moves.
void BodyPlans::Crab(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float radius = 21 * recipe.Measure("bulk") * (0.9f + 0.12f * recipe.Growth());
    const float legs = BodyParts::LegLength(recipe, 9);
    const Vec3 center{0, legs + radius * 0.62f, 0};
    const int body = figure.sculpture.AddJoint({"body", figure.ground, center, Role::Body});
    const float wide = recipe.Measure("wide", 1.2f);
    const float tall = recipe.Measure("tall", 0.78f);
    const Frame frame = Frame::At(center) * Frame::Roll(figure.Tip()) * Frame::Sized({}, radius) *
                        Frame::Yaw(figure.fromBehind ? -8.0f : 14.0f);
    ClayMaker trunk(frame, recipe.Color("coat"));
    trunk.Egg({}, {wide, tall, 0.95f}).Melt(3);
    if (recipe.Find("under")) trunk.Mark(Markings::Beyond({0, -1, 0.15f}, 0.22f, recipe.Color("belly")));
    AddFace(recipe, figure.Glance(0), trunk);
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    // The body's frame and clay serve as the head's, so ears, horns and the like sit on the shell.
    FastenHead(figure, frame, body, clay, wide, tall);
    figure.Fasten("body", {frame, body, clay});
    figure.Fasten("back", {frame * Frame::At({0, tall * 0.75f, -0.25f}), body, clay});
    figure.Fasten("belly", {frame * Frame::At({0, -0.1f, 0.95f}), body, clay});
    figure.Fasten("neck", {frame * Frame::At({0, 0.2f, 0}), body, clay});
    figure.Fasten("tail", {frame * Frame::At({0, 0, -0.9f}) * Frame::Pitch(70), body, clay, true, Role::Tail});
    figure.Fasten("orbit", {frame, body, -1, true, Role::Floating});
    figure.FastenPair("wings", frame,
                      {Frame::At({wide * 0.6f, 0.5f, -0.3f}) * Frame::Roll(-55), body, clay, true, Role::Wing});
    const float thick = radius * 0.13f * recipe.Measure("legthick");
    for (int i = 0; i < 3; i++) {
        for (const float side : {1.0f, -1.0f}) {
            // The three hips lie at 0.35, -0.10 and -0.55 radii from front to back. They are
            // reckoned from the center and not through `frame`, so the turn and the tip of the
            // shell do not lift the legs off the ground.
            const Vec3 hip = center + Vec3{side * radius * wide * 0.72f, -radius * 0.25f, radius * (0.35f - 0.45f * i)};
            const int joint =
                figure.sculpture.AddJoint({"leg", figure.ground, hip, Role::Leg, static_cast<float>(i) / 3, side});
            // The knee stands out to the side and above the hip, which gives the bent leg; both
            // limbs below begin or end in it with the same thickness.
            const Vec3 knee = hip + Vec3{side * radius * 0.42f, radius * 0.12f, 0};
            ClayMaker leg({}, recipe.Color("coat"));
            leg.Melt(0.6f)
                .Limb({{hip, thick * 1.4f}, {knee, thick * 1.2f}})
                .Limb({{knee, thick * 1.2f},
                       {{knee.x + side * radius * 0.14f, thick * 0.6f, knee.z + radius * (0.12f - 0.1f * i)},
                        thick * 0.55f}});
            figure.sculpture.AddClay(leg.Take(joint, clay));
        }
    }
    // The arms end where the claws go; y leads on along the arm.
    const float arm = radius * recipe.Measure("arms");
    // Outward to the elbow, then up and forward to the wrist. Side multiplies x alone, so the arms
    // mirror each other. At the wrist the arm has risen by 0.48 of its length.
    for (const float side : {1.0f, -1.0f}) {
        const Vec3 shoulder = center + Vec3{side * radius * wide * 0.78f, 0, radius * 0.45f};
        const Vec3 elbow = shoulder + Vec3{side * arm * 0.52f, arm * 0.06f, arm * 0.18f};
        const Vec3 wrist = elbow + Vec3{side * arm * 0.02f, arm * 0.42f, arm * 0.25f};
        const int joint = figure.sculpture.AddJoint({"arm", body, shoulder, Role::Arm, side > 0 ? 0.0f : 0.5f, side});
        ClayMaker limb({}, recipe.Color("coat"));
        limb.Melt(1).Limb({{shoulder, thick * 1.7f}, {elbow, thick * 1.7f}, {wrist, thick * 1.6f}});
        const int armClay = figure.sculpture.AddClay(limb.Take(joint, clay));
        // The mirror for the left side comes before the roll, so the roll is mirrored too and both
        // claws lean alike.
        figure.Fasten("hands", {Frame::Sized(wrist, radius * 0.5f) * (side > 0 ? Frame() : Frame::Scaled({-1, 1, 1})) *
                                    Frame::Roll(-10),
                                joint, armClay, false, Role::Arm, side});
    }
}

void BodyPlans::Snail(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float thick = 10 * recipe.Measure("bulk") * (0.9f + 0.15f * recipe.Growth());
    const int body = figure.sculpture.AddJoint({"body", figure.ground, {0, 0, 0}, Role::Body});
    const float head = BodyParts::HeadSize(recipe, 14);
    const float rise = thick * 2.1f * recipe.Measure("neck");
    // From the tip of the tail to the top of the neck; front() and back() are used below for the
    // tail and the head, so the order must be kept. The knots are thick enough for their height
    // that the middle of the body leaves no gap above the ground.
    const std::vector<ClayMaker::Knot> line{{{0, thick * 0.35f, -thick * 4.0f}, thick * 0.3f},
                                            {{0, thick * 0.75f, -thick * 2.2f}, thick * 0.78f},
                                            {{0, thick * 0.9f, 0}, thick},
                                            {{0, thick * 1.1f, thick * 1.6f}, thick * 0.95f},
                                            {{0, thick * 0.9f + rise, thick * 2.3f}, thick * 0.72f}};
    ClayMaker trunk({}, recipe.Color("coat"));
    // Measured downward, -0.5 thicknesses is the level half a thickness above the ground; below it
    // the sole takes the belly's color.
    trunk.Melt(2).Limb(line).Mark(Markings::Beyond({0, -1, 0}, -thick * 0.5f, recipe.Color("belly"), 9, thick * 0.12f));
    const int clay = figure.sculpture.AddClay(trunk.Take(body));
    figure.Fasten("body", {Frame::Sized({0, thick * 1.2f, 0}, thick), body, clay});
    figure.Fasten("back", {Frame::Sized({0, thick * 1.55f, -thick * 0.9f}, thick * 2), body, clay});
    figure.Fasten("neck", {Frame::Sized(line.back().place, thick * 0.8f), body, clay});
    figure.Fasten("tail", {Frame::Sized(line.front().place, thick) * Frame::Pitch(80), body, clay, true, Role::Tail});
    figure.Fasten("orbit", {Frame::Sized({0, thick * 4, 0}, thick * 2), body, -1, true, Role::Floating});
    figure.Fasten("belly", {Frame::Sized({0, thick * 1.3f, thick * 2.5f}, thick), body, clay});
    // The anchor holds the whole placement and scale itself, which is why it is fastened with an
    // empty frame.
    const Figure::Anchor flipper{Frame::At({thick * 0.78f, thick * 0.8f, thick * 1.3f}) *
                                     Frame::Scaled(Vec3{1, 1, 1} * (thick * 1.3f)) * Frame::Roll(-112),
                                 body, clay, true, Role::Arm};
    figure.FastenPair("hands", {}, flipper);
    for (int i = 0; i < 20; i++) {
        const float at = static_cast<float>(i) / 19;
        // The back sinks from 1.85 to 0.95 thicknesses toward the tail, slowly at first because
        // `at` is squared.
        figure.spine.push_back(Frame::Sized({0, thick * (1.85f - 0.9f * at * at), thick * (1.6f - 4.2f * at)}, thick));
    }
    BodyParts::AddHead(figure, line.back().place + Vec3{0, head * 0.55f, head * 0.3f}, head, body, clay);
}

// Gives only a joint and places and no clay, so every anchor here has -1 for it. The shape is
// known just by `wide` and `tall`.
void BodyPlans::Thing(Figure& figure) {
    const Recipe& recipe = figure.recipe;
    const float size = 24 * recipe.Measure("bulk") * (0.9f + 0.12f * recipe.Growth());
    const float lift = recipe.Measure("lift", 0) * 10;
    const float wide = recipe.Measure("wide");  // where the sides of the body are, for hands and feet
    const float tall = recipe.Measure("tall");
    const Vec3 center{0, lift + size * tall, 0};
    const bool floats = recipe.Find("floats") != nullptr;
    // A floating thing turns about its middle, a standing one about its base.
    const int body = figure.sculpture.AddJoint(
        {"body", figure.ground, floats ? center : Vec3{0, lift, 0}, floats ? Role::Floating : Role::Body});
    const Frame turn = Frame::Yaw((figure.fromBehind ? -6.0f : 10.0f) + recipe.Measure("turn", 0));
    // Tip and tilt come after the move up by half the height, so the thing leans over its base and
    // not about its middle.
    const Frame frame = Frame::At({0, lift, 0}) * Frame::Roll(figure.Tip()) * turn * Frame::Pitch(figure.Tilt(0)) *
                        Frame::Sized({0, size * tall, 0}, size);
    figure.Fasten("body", {frame, body, -1});
    FastenHead(figure, frame, body, -1, wide, tall);
    figure.Fasten("back", {frame * Frame::At({0, tall * 0.6f, -wide * 0.8f}), body, -1});
    figure.Fasten("belly", {frame * Frame::At({0, 0, 1}), body, -1});
    figure.Fasten("neck", {frame, body, -1});
    figure.Fasten("tail",
                  {frame * Frame::At({0, -tall * 0.4f, -wide * 0.85f}) * Frame::Pitch(70), body, -1, true, Role::Tail});
    figure.Fasten("orbit", {frame, body, -1, true, Role::Floating});
    figure.FastenPair("hands", frame, {Frame::At({wide * 0.95f, -0.08f * tall, 0.2f}), body, -1, true, Role::Arm});
    figure.FastenPair("wings", frame,
                      {Frame::At({wide * 0.7f, 0.3f * tall, -0.35f}) * Frame::Roll(-58), body, -1, true, Role::Wing});
    // Undoes the height of the center: at size 24, tall 1 and no lift it is -1, and -1 * 24 + 24 =
    // 0, the ground.
    Figure::Anchor foot{Frame::At({wide * 0.45f, -center.y / size, 0.08f}) * Frame::Scaled({0.42f, 0.42f, 0.42f}),
                        floats ? body : figure.ground, -1, true, Role::Leg};
    // Standing feet use a frame without tip and tilt, so they stay flat while the body leans. With
    // a floating body they go along on its own joint.
    figure.FastenPair("feet", floats ? frame : Frame::Sized(center, size) * turn, foot);
}

const BodyPlan* FindBodyPlan(std::string_view name) {
    static const BodyPlan plans[] = {
        {"beast", BodyPlans::Beast, -16, -18},   {"upright", BodyPlans::Upright, 14, -6},
        {"bird", BodyPlans::Bird, 6, -8},        {"fish", BodyPlans::Fish, -8, -22},
        {"serpent", BodyPlans::Serpent, 0, -12}, {"insect", BodyPlans::Insect, 0, -14},
        {"crab", BodyPlans::Crab, 10, -8},       {"snail", BodyPlans::Snail, -10, -18},
        {"thing", BodyPlans::Thing, 8, -6},
    };
    // The name has to match exactly. The table is static, so the pointer stays valid; an unknown
    // name gives null, which the caller has to check.
    for (const BodyPlan& plan : plans) {
        if (plan.name == name) return &plan;
    }
    return nullptr;
}
