/*
 * Assembles a person from clays in a chain of frames: the torso sits on the hips, the neck on the
 * torso, the head on the neck. While it models the parts, Sculptor fastens named spots to them,
 * and the recipe's remaining traits are put on those spots at the end. One build value, the neck,
 * switches between two ways of modelling. Without a neck the arms follow the pose's limbs; with
 * one, shoulders and neck are added and a gesture places the hands.
 */
#include "tools/people/PersonBody.h"

#include "engine/core/Log.h"
#include "tools/art/Figure.h"
#include "tools/art/Markings.h"
#include "tools/art/Modelling.h"
#include "tools/art/Props.h"
#include "tools/people/Features.h"
#include "tools/people/Gesture.h"
#include "tools/people/PersonArm.h"
#include "tools/people/PersonFace.h"

namespace {

constexpr float HipHeight = 18.5f;
constexpr float HipWidth = 5.6f;
constexpr float TorsoHeight = 21;
constexpr float HeadRadius = 22.5f;
constexpr float NeckFoot = 3.2f;  // where it leaves the shoulders
constexpr float HeadUp = 7;       // everybody looks a little up to the viewer

// A spot in whose terms one unit is `size` long, so that what is fastened there scales with it.
Frame Sized(Vec3 place, float size) {
    return Frame::At(place) * Frame::Scaled({size, size, size});
}

// Traits that the body paints or measures by itself.
constexpr std::string_view PlainTraits[] = {"freckles", "lashes", "mouth", "barefoot", "face", "neckline"};

// Lives for one call: it keeps references to its arguments, and Model gives its sculpture away.
class Sculptor {
  public:
    Sculptor(const Recipe& recipe, const PersonPose& pose, const PersonBody::Build& build)
        : recipe_(recipe), pose_(pose), build_(build), figure_(recipe, false) {}

    Sculpture Model() {
        const float legs = HipHeight * recipe_.Measure("legs");
        // Squash shortens the legs as well as everything above them, so a crouching body sinks
        // instead of floating: with legs at 1 and a squash of 0.9 the hips drop from 18.5 to
        // 16.65. Lift is added afterwards, unsquashed.
        hips_ = Frame::At({0, legs * pose_.squash + pose_.lift, 0}) * Frame::Scaled({1, pose_.squash, 1});
        torso_ = hips_ * Frame::Yaw(pose_.turn) * Frame::Pitch(-pose_.lean) * Frame::Roll(-pose_.sway);
        torso_ = torso_ * Frame::Scaled({build_.broad, 1, build_.broad});
        // Has to come first: it sets the shoulder, the frame of the neck and the torso's clay,
        // which the other parts use.
        AddTorso();
        AddLeg(pose_.legLeft, 1);
        AddLeg(pose_.legRight, -1);
        if (!IsNear()) AddArm(pose_.armLeft, 1);
        if (!IsNear()) AddArm(pose_.armRight, -1);
        if (IsNear()) AddNeck();
        AddHead();
        // Comes after the head because a hand may be placed in the head's terms, and before the
        // traits because it fastens the hands that they may need.
        if (IsNear()) AddGesture();
        for (const auto& trait : recipe_.traits) {
            if (std::ranges::find(PlainTraits, trait.name) != std::end(PlainTraits)) continue;
            // The "when-" traits choose gestures and are nothing to wear. The "near-" ones are
            // left out on the map.
            if (trait.name.starts_with("when-") || (trait.name.starts_with("near-") && !IsNear())) continue;
            // What is held shows only from near, and only in a gesture whose hands are free to
            // hold it.
            if (trait.name.starts_with("held-") && !(IsNear() && Gesture::Find(pose_.gesture).holds)) continue;
            if (!Props::Put(figure_, trait)) {
                Log::Error("[Art] {}: nobody can wear \"{}:{}\"", recipe_.species, trait.name, trait.kind);
            }
        }
        // Done at the very end so that the lines of the worn parts are scaled together with those
        // of the body.
        for (auto& clay : figure_.sculpture.clays) clay.line *= build_.line;
        return std::move(figure_.sculpture);
    }

  private:
    // A visible neck is what marks a portrait; the default build has none.
    bool IsNear() const { return build_.neck > 0; }

    void AddTorso() {
        const float wide = recipe_.Measure("wide");
        const float tall = TorsoHeight * recipe_.Measure("torso");
        ClayMaker maker(torso_, recipe_.Color("top"));
        maker.Place(Frame::Scaled({wide, 1, 0.86f * wide}));
        if (IsNear()) {
            AddShoulders(maker, tall);
        } else {
            maker.Limb({{{0, 0.5f, 0}, 9.2f * recipe_.Measure("belly")},
                        {{0, tall * 0.5f, 0}, 8.9f * recipe_.Measure("belly", 1)},
                        {{0, tall - 4, 0}, 7.2f}});
        }
        maker.Mark(Markings::Beyond({0, -1, 0}, 1.5f, recipe_.Color("legs")));
        // A rolled neckline leaves no skin bare. Its collar is modelled in AddNeck, so it is seen
        // only from near.
        if (!recipe_.Is("neckline", "roll")) maker.Mark(Neckline(tall));
        torsoClay_ = figure_.sculpture.AddClay(maker.Take(figure_.ground));
        // In the torso's terms, for both AddArm and AddGesture, which mirror x for the other side.
        shoulder_ = {7.6f * wide, tall - 3.5f, 0};
        // Undoes the breadth of the shoulders, which would otherwise widen neck and head too.
        neck_ = torso_ * Frame::At({0, tall, 0}) * Frame::Scaled({1 / build_.broad, 1, 1 / build_.broad});
        // Never less than 9, so what goes around a slim body isn't drawn tighter than that: 0.8
        // wide still gives 9, while 1.2 wide with a belly of 1.1 gives 11.88.
        const float girth = 9 * std::max(wide * recipe_.Measure("belly"), 1.0f);
        const Frame around = Frame::Scaled({girth, 9, girth});
        Fasten("torso", torso_ * Frame::At({0, tall * 0.45f, 0}) * around, torsoClay_);
        Fasten("chest", torso_ * Sized({0, tall * 0.55f, 7.2f * wide}, 9), torsoClay_);
        Fasten("hips", torso_ * Frame::At({0, 1, 0}) * around, torsoClay_);
        Fasten("neck", torso_ * Sized({0, tall - 0.5f, 0}, 9), torsoClay_);
        // Turned about, so that z leads away from the body here as it does on the chest.
        Fasten("back", torso_ * Frame::At({0, tall * 0.5f, -7 * wide}) * Frame::Yaw(180) * Frame::Scaled({9, 9, 9}),
               torsoClay_);
    }

    // Seen from near, a chest ends in shoulders that rise and drop.
    void AddShoulders(ClayMaker& maker, float tall) const {
        const float belly = recipe_.Measure("belly");
        // Only the outer ends follow the shrug while the middle stays at tall - 3.2. With a height
        // of 21 the ends lie at 17, below the middle's 17.8; a shrug of 2 lifts them to 19, above
        // it.
        const float up = tall - 3.4f + pose_.shrug;
        maker.Melt(2.5f).Limb(
            {{{0, 0.5f, 0}, 9.2f * belly}, {{0, tall * 0.45f, 0}, 8.4f * belly}, {{0, tall - 7, 0}, 7.6f}});
        maker.Limb({{{-7.4f, up - 0.6f, 0}, 3.2f}, {{0, tall - 3.2f, 0}, 4.4f}, {{7.4f, up - 0.6f, 0}, 3.2f}});
    }

    // The skin that a round or a pointed neckline leaves bare, with a hem around it.
    Sculpture::Marking Neckline(float tall) const {
        const Rgb skin = recipe_.Color("skin"), hem = Shaded(recipe_.Color("top"));
        const bool isPointed = recipe_.Is("neckline", "pointed");
        // Copies its values, because the marking is used after this method has returned.
        return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
            if (place.at.z < 0) return;
            const float x = std::abs(place.at.x);
            // Height above the edge of the neckline. For a height of 21 a pointed one starts at
            // 17.6 in the middle and reaches 21.2 at x = 3; a round one starts at 20.6 and climbs
            // slowly. The 0.8 below the edge become the hem.
            const float above = place.at.y - (isPointed ? tall - 3.4f + x * 1.2f : tall - 0.4f + x * x * 0.11f);
            if (above > -0.8f) ink.color = above > 0 ? skin : hem;
        };
    }

    void AddLeg(const PersonPose::Limb& limb, float side) {
        const float length = HipHeight * recipe_.Measure("legs") - 3.5f;
        // Only the spread is mirrored; a swing takes either leg in the same direction.
        const Frame hip = hips_ * Frame::At({side * HipWidth * recipe_.Measure("wide"), 0, 0}) *
                          Frame::Pitch(limb.swing) * Frame::Roll(side * limb.spread);
        // Bends the opposite way to the elbow in AddArm. The knee is in the hip's terms, and so is
        // the ankle derived from it.
        const Frame knee = Frame::At({0, -length * 0.45f, 0}) * Frame::Pitch(-limb.bend);
        const Vec3 ankle = knee.Point({0, -length * 0.55f, 0});
        ClayMaker leg(hip, recipe_.Color("legs"));
        const float thick = 4.6f * recipe_.Measure("limbs");
        const float top = IsNear() ? -3.5f : 2;  // narrow shoulders don't hide it
        leg.Melt(1.2f).Limb({{{0, top, 0}, thick}, {knee.origin, thick}, {ankle, thick * 0.94f}});
        if (recipe_.Measure("trousers") < 1) {
            leg.Paint(Markings::Tip(recipe_.Measure("trousers"), recipe_.Color("skin"), 0));
        }
        // Has the same pitch as the shin, so the shoe stays square to it.
        const Frame foot = Frame::At(ankle) * Frame::Pitch(-limb.bend);
        leg.Place(foot).Color(recipe_.Color("shoes")).Egg({0, -1, 2}, {4.9f, 3.8f, 7});
        const int clay = figure_.sculpture.AddClay(leg.Take(figure_.ground, torsoClay_));
        Fasten("feet", hip * foot * Sized({0, 0, 0}, 5), clay, side);
        Fasten("knees", hip * knee * Sized({0, 0, 0}, 5), clay, side);
    }

    void AddArm(const PersonPose::Limb& limb, float side) {
        constexpr float Upper = 8;
        constexpr float Lower = 7.6f;
        const Frame shoulder = torso_ * Frame::At({side * shoulder_.x, shoulder_.y, 0}) * Frame::Pitch(limb.swing) *
                               Frame::Roll(side * limb.spread);
        const Frame elbow = Frame::At({0, -Upper, 0}) * Frame::Pitch(limb.bend);
        const Vec3 wrist = elbow.Point({0, -Lower, 0});
        const float thick = 3.7f * recipe_.Measure("limbs");
        const Rgb sleeve = recipe_.HasColor("sleeve") ? recipe_.Color("sleeve") : recipe_.Color("top");
        ClayMaker arm(shoulder, sleeve);
        arm.Melt(1).Limb({{{0, 0, 0}, thick}, {elbow.origin, thick}, {wrist, thick * 1.04f}});
        const float sleeves = recipe_.Measure("sleeves");
        if (sleeves < 1) arm.Paint(Markings::Tip(sleeves, recipe_.Color("skin"), 0));
        if (pose_.holdsTool) arm.Forward(30);  // lifted before the face, not behind it
        const Rgb hand = recipe_.HasColor("gloves") ? recipe_.Color("gloves") : recipe_.Color("skin");
        // The hand's centre lies 1.8 past the wrist along the forearm, which is the same point
        // where the hand's spot is fastened below.
        arm.Color(hand).Egg(wrist + elbow.Direction({0, -1.8f, 0}), {3.9f, 4.1f, 3.9f});
        const int clay = figure_.sculpture.AddClay(arm.Take(figure_.ground, torsoClay_));
        Fasten("arms", shoulder * Sized({0, 0, 0}, 5), clay, side);
        // No side is passed, so things in the right hand aren't mirrored.
        Fasten(side > 0 ? "lefthand" : "righthand", shoulder * elbow * Sized({0, -Lower - 1.8f, 0}, 4), clay);
        // The tool belongs to the right hand alone, though the pose's flag lifts both arms.
        if (pose_.holdsTool && side < 0) HoldTool(shoulder * elbow * Sized({0, -Lower - 1.8f, 0}, 4), clay);
    }

    void AddGesture() {
        const Gesture& gesture = Gesture::Find(pose_.gesture);
        // Stretches with the person's measures, so that a hand laid on the chest or the hips lands
        // there on a stout body as well as on a slim one.
        const Frame chest = torso_ * Frame::Scaled({recipe_.Measure("wide"), recipe_.Measure("torso"),
                                                    recipe_.Measure("wide") * recipe_.Measure("belly")});
        PersonArm arm;
        arm.thick = 3.7f * recipe_.Measure("limbs") * build_.broad;
        arm.length = recipe_.Measure("torso");
        // Narrow shoulders make smaller hands, but broad ones don't make larger ones: a breadth of
        // 0.8 gives 0.88, and 1.1 still gives 1.1.
        arm.hand = 1.1f * std::min(build_.broad, 1.0f);
        arm.skin = recipe_.Color("skin");
        arm.sleeve = recipe_.HasColor("sleeve") ? recipe_.Color("sleeve") : recipe_.Color("top");
        arm.glove = recipe_.HasColor("gloves") ? recipe_.Color("gloves") : arm.skin;
        arm.sleeves = recipe_.Measure("sleeves");
        for (const float side : {1.0f, -1.0f}) {
            const Gesture::Hand& hand = side > 0 ? gesture.left : gesture.right;
            arm.side = side;
            // Rises with the shrug just as the shoulders do in AddShoulders, or the sleeve would
            // come off them.
            arm.shoulder = torso_.Point({side * shoulder_.x, shoulder_.y + pose_.shrug, 0});
            arm.place = hand.on == Gesture::On::Head ? head_ : chest;
            auto [sleeve, fingers, palm] = arm.Reach(hand);
            // An order given by the gesture goes first; only without one does a hand at the head
            // come further forward than a hand at the body.
            const float forward = hand.order == Gesture::Order::Behind  ? -30.0f
                                  : hand.order == Gesture::Order::Under ? 1.0f
                                  : hand.on == Gesture::On::Head        ? 30.0f
                                                                        : 6.0f;
            const int clay = figure_.sculpture.AddClay(sleeve.Forward(forward).Take(figure_.ground, torsoClay_));
            // A little before its own sleeve, so that the cuff doesn't cover the fingers.
            const int end = figure_.sculpture.AddClay(fingers.Forward(forward + 3).Take(figure_.ground, clay));
            Fasten(side > 0 ? "lefthand" : "righthand", palm * Sized({0, 0, 0}, 4), end);
        }
    }

    void HoldTool(const Frame& hand, int clay) {
        // Measured in the hand's spot, which AddArm makes 4 units large.
        Props::Build(figure_, {hand, figure_.ground, clay},
                     {"limb k=0,0,-1.6,.42/0,0,4.6,.42 c=a8703c fwd=34",
                      "limb k=0,-2.9,3.6,.22/0,-.8,4.5,.62/0,.8,4.5,.62/0,2.9,3.6,.22 c=9fb0c4 fwd=36"},
                     1);
    }

    // On the map the head hides it.
    void AddNeck() {
        constexpr float Thick = 4.1f;
        ClayMaker neck(neck_, recipe_.Color("skin"));
        // Reaches 1 further at both ends than is seen, into the torso and into the head, so that
        // no gap opens when the head nods.
        neck.Forward(-3).Limb({{{0, -1, 0}, Thick}, {{0, NeckFoot + build_.neck + 1, 0}, Thick * 0.94f}});
        figure_.sculpture.AddClay(neck.Take(figure_.ground, torsoClay_));
        if (!recipe_.Is("neckline", "roll")) return;
        const Rgb top = recipe_.Color("top");
        ClayMaker collar(neck_ * Frame::At({0, NeckFoot, 0.4f}) * Frame::Pitch(-7), Mix(top, Shaded(top), 0.55f));
        // The inner edge at 4.2 just clears the neck's radius of 4.1.
        collar.Turned(
            {{0, -2, true}, {7.6f, -2, true}, {5.7f, 0.4f, true}, {4.9f, 0.4f, true}, {4.2f, -1, true}, {0, -1, true}});
        figure_.sculpture.AddClay(collar.Take(figure_.ground, torsoClay_));
    }

    void AddHead() {
        const float size = HeadRadius * recipe_.Measure("head") * build_.head;
        // On the map the head sits right down on the shoulders, its centre 0.83 of its radius up.
        // From near it is raised by the visible neck: for a size of 22.5 and a neck of 1.5 that
        // makes 25.6 instead of 18.7.
        const float up = build_.neck > 0 ? NeckFoot + build_.neck + size * 0.93f : size * 0.83f;
        // Turns about the foot of the neck, since the shift upward comes after the rotations. Most
        // of the body's lean is taken back, so with a lean of 10 the head keeps only 3 of it.
        // Dividing by the squash keeps the head round on a squashed body.
        head_ = neck_ * Frame::Pitch(HeadUp - pose_.nod + pose_.lean * 0.7f) * Frame::Roll(-pose_.tilt) *
                Frame::At({0, up, 1}) * Frame::Scaled({size, size / pose_.squash, size});
        const Frame& head = head_;
        const float wide = 1.06f * recipe_.Measure("headwide");
        const float tall = 0.97f * recipe_.Measure("headtall");
        const Rgb skin = recipe_.Color("skin");
        ClayMaker skull(head, skin);
        skull.Melt(1.5f).Egg({}, {wide, tall, 0.98f});
        const Features& features = Features::Of(recipe_);
        // Without a value above 0 the skull alone forms the chin.
        if (features.jawDown > 0) skull.Egg({0, -features.jawDown, 0.16f}, features.jaw);
        skull.Egg({0, -0.16f, 0.95f}, features.nose);
        for (const float side : {-1.0f, 1.0f}) skull.Egg({side * wide * 0.97f, -0.12f, -0.02f}, {0.13f, 0.2f, 0.14f});
        for (auto& marking : PaintPersonFace(recipe_, pose_.mood, build_.faceDown)) skull.Mark(std::move(marking));
        const int clay = figure_.sculpture.AddClay(skull.Take(figure_.ground));
        Fasten("head", head, clay);
        // This spot and the chin follow the head's height, so what is fastened there fits long and
        // short heads alike.
        Fasten("top", head * Frame::At({0, tall, 0}), clay);
        Fasten("chin", head * Frame::At({0, -tall * 0.8f, 0.55f}), clay);
        figure_.FastenPair("ears", head, {Frame::At({wide, -0.12f, 0}), figure_.ground, clay});
    }

    void Fasten(const std::string& name, const Frame& frame, int clay, float side = 1) {
        // Mirrored on the right, so that a part modelled for the left side fits both.
        figure_.Fasten(name, {side < 0 ? frame * Frame::Scaled({-1, 1, 1}) : frame, figure_.ground, clay, false,
                              Sculpture::Role::Body, side});
    }

    const Recipe& recipe_;
    const PersonPose& pose_;
    const PersonBody::Build& build_;
    Figure figure_;
    Frame hips_, torso_, neck_, head_;
    Vec3 shoulder_;
    // Stays -1 until AddTorso has run.
    int torsoClay_ = -1;
};

}  // namespace

Sculpture PersonBody::Model(const Recipe& recipe, const PersonPose& pose, const Build& build) {
    return Sculptor(recipe, pose, build).Model();
}
