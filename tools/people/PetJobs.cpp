/*
 * Renders the animals that follow the hero, in each gait and from three sides. AddPetJobs reads
 * the list of pets and makes one job of each entry. When a job runs, MakePet builds a new model
 * for each frame, Pose bends it at its joints, and the result is laid over a shadow, reduced to
 * few colours and packed as a picture.
 */
#include "tools/people/PetJobs.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/QuickPicture.h"
#include "engine/core/Vec2.h"
#include "tools/art/CreatureArt.h"
#include "tools/art/FewColors.h"
#include "tools/art/MapScale.h"
#include "tools/art/Studio.h"
#include "tools/builder/Job.h"
#include "tools/people/StandingFrame.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view File = "people/pets.json";

// How far an animal is in a movement that is shown forwards and back again.
struct Gait {
    // `frames` has to be at least 2, as the place in the movement is found by dividing by one
    // less.
    std::string_view name;
    int frames;
    float swing;  // of the legs, in degrees
    float hop;    // units of the body
    float breath;
};
constexpr Gait Gaits[] = {{"idle", 10, 0, 0, 0.035f}, {"walk", 5, 26, 3, 0}, {"run", 6, 40, 9, 0}};

// Turns each part about its joint.
void Pose(Sculpture& body, const Gait& gait, float part) {
    // Goes from 1 to -1 over the frames. The hop is highest halfway, when the legs pass each
    // other, while breath grows from nothing to its full value at the end.
    const float stride = std::cos(part * Pi);
    const float breath = (0.5f - 0.5f * stride) * gait.breath;
    const Frame whole =
        Frame::At({0, gait.hop * (1 - stride * stride), 0}) * Frame::Scaled({1 + breath * 0.5f, 1 - breath, 1});
    // A joint builds on the finished frame of its parent, so parents must come before their
    // children in the list. Those without a parent hang on the whole body, which carries hop and
    // breath.
    std::vector<Frame> moved(body.joints.size());
    for (size_t i = 0; i < body.joints.size(); i++) {
        const auto& joint = body.joints[i];
        float pitch = 0, roll = 0;
        if (joint.role == Sculpture::Role::Leg) {
            // The phase splits the legs into two groups that swing against each other.
            pitch = gait.swing * stride * (joint.phase < 0.5f ? 1.0f : -1.0f);
        } else if (joint.role == Sculpture::Role::Tail) {
            // Tail, ears and wings move even when the legs rest: the tail by 9 degrees in idle and
            // 12.6 in the other gaits, wings by 6 in idle and 30 in a run.
            roll = 9 * stride * (gait.swing > 0 ? 1.4f : 1.0f);
        } else if (joint.role == Sculpture::Role::Ear) {
            roll = joint.side * 5 * stride;
        } else if (joint.role == Sculpture::Role::Wing) {
            roll = joint.side * (6 + gait.swing * 0.6f) * stride;
        }
        // Read from the right: the joint is brought to the origin, turned there and put back, so
        // that the part doesn't wander off.
        const Frame turn = Frame::At(joint.pivot) * Frame::Pitch(pitch) * Frame::Roll(roll) * Frame::At(-joint.pivot);
        moved[i] = (joint.parent >= 0 ? moved[static_cast<size_t>(joint.parent)] : whole) * turn;
    }
    // This changes the clays themselves, so a second call would add its pose to the first.
    for (auto& clay : body.clays) clay.frame = moved[static_cast<size_t>(clay.joint)] * clay.frame;
}

void MakePet(const CreatureArt::Creature& pet, JobOutput& output) {
    constexpr float UnitsOnMap = 0.62f;
    constexpr float Pitch = 16;
    constexpr std::pair<const char*, float> Sides[] = {{"down", -8.0f}, {"up", 172.0f}, {"right", 74.0f}};
    // 21 frames from each of three sides, so 63 pictures for one pet.
    for (const Gait& gait : Gaits) {
        for (const auto& [direction, yaw] : Sides) {
            for (int i = 0; i < gait.frames; i++) {
                // A fresh model each time, since Pose leaves its mark on it.
                Sculpture body = CreatureArt::Model(pet, false);
                Pose(body, gait, static_cast<float>(i) / static_cast<float>(gait.frames - 1));
                for (auto& clay : body.clays) clay.line *= 2.2f;
                StandingFrame frame(104, 112, MapScale::Density);
                // The shadow comes first because it overwrites pixels and doesn't blend. Colours
                // are reduced last, with the shadow among them.
                frame.DrawShadow({21, 8});
                const auto shot = Studio::Take(body, {yaw, Pitch, UnitsOnMap * MapScale::Density});
                frame.Lay(Studio::Flatten(shot, frame.Width(), frame.Height(), frame.Ground()));
                UseFewColors(frame.Pixels(), frame.Width(), 64);
                output.Add(fmt::format("migrated/bodies/{}/{}/{}/{}.png", pet.name, direction, gait.name, i + 1),
                           QuickPicture::Pack(frame.Pixels().data(), frame.Width(), frame.Height(), MapScale::Density));
            }
        }
    }
}

}  // namespace

void AddPetJobs(JobList& jobs) {
    JobOutput output;
    for (const auto& [name, line] : ContentSource(jobs.Content(), output).ReadJson(File).Members()) {
        CreatureArt::Creature pet;
        pet.name = pet.family = name;
        pet.line = line;
        Job job;
        job.name = "pet " + pet.name;
        job.sources = {"art/creatures/outlines.json", "art/creatures/parts.json"};
        job.settings = line.Write();
        // The pet is captured by value: the job stays in the list after this turn of the loop is
        // over.
        job.make = [pet](JobOutput& result) { MakePet(pet, result); };
        jobs.Add(std::move(job));
    }
}
