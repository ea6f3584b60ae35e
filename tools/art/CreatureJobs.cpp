/*
 * Sets up a job for each creature that has a recipe; the job models it, takes its pictures and
 * adds the finished files to the output. For each of the two views, a usual and a cosmic picture
 * are taken of one sculpture, their layers are gathered in sheets, and the skeleton with its
 * animations is written as JSON. Names tie these together: layer i is "s" and its index in the
 * sheet, the slots and the list of eyes, and joints are named by CreatureMotion::BoneName
 * throughout.
 */
#include "tools/art/CreatureJobs.h"

#include <fmt/format.h>

#include <cmath>
#include <memory>

#include "engine/core/Digest.h"
#include "engine/core/QuickPicture.h"
#include "tools/art/BodyBox.h"
#include "tools/art/CosmicDye.h"
#include "tools/art/CreatureArt.h"
#include "tools/art/CreatureMotion.h"
#include "tools/art/FewColors.h"
#include "tools/art/Shrink.h"
#include "tools/art/SpriteSheet.h"
#include "tools/art/Studio.h"
#include "tools/builder/Job.h"
#include "tools/builder/Pack.h"

namespace {

constexpr int PreviewSize = 240;
constexpr int PreviewMargin = 6;

// Heights count from the ground at y 0, not from the lowest pixel: a box from 20 to 120 gives a
// height of 120 and a hover of 20.
std::string BodyText(const Sculpture& sculpture, const Studio::Picture& picture, const SpriteSheet& sheet,
                     const std::string& pictureName, float facing, const CreatureMotion::Habits& habits) {
    const Bounds box = Studio::Around(picture);
    JsonWriter out;
    const auto place = [&](Vec2 at) {
        out.Key("at").BeginArray().Value(std::round(at.x * 10) / 10).Value(std::round(at.y * 10) / 10).EndArray();
    };
    out.BeginObject().Key("size").BeginArray().Value(std::round(box.Size().x)).Value(std::round(box.max.y)).EndArray();
    out.Key("bones").BeginObject();
    for (size_t i = 0; i < sculpture.joints.size(); i++) {
        const int parent = sculpture.joints[i].parent;
        out.Key(CreatureMotion::BoneName(static_cast<int>(i))).BeginObject();
        if (parent >= 0) out.Key("parent").Value(CreatureMotion::BoneName(parent));
        // A bone is placed relative to its parent: with the parent's pivot at 50 and its own at
        // 80, it is written as 30. One without a parent keeps its place in the picture.
        place(parent >= 0 ? picture.pivots[i] - picture.pivots[parent] : picture.pivots[i]);
        out.EndObject();
    }
    out.EndObject().Key("slots").BeginArray();
    for (size_t i = 0; i < picture.layers.size(); i++) {
        out.BeginObject().Key("bone").Value(CreatureMotion::BoneName(picture.layers[i].joint));
        out.Key("name").Value(fmt::format("s{}", i)).Key("picture").Value(fmt::format("s{}", i)).EndObject();
    }
    out.EndArray().Key("animations");
    std::vector<std::string> eyes;
    for (size_t i = 0; i < picture.layers.size(); i++) {
        if (picture.layers[i].isOpenEye) eyes.push_back(fmt::format("s{}", i));
    }
    CreatureMotion(sculpture, {box.max.y, facing, std::max(box.min.y, 0.0f), picture.pivots, std::move(eyes)}, habits)
        .Write(out);
    out.Key("sheet");
    sheet.WriteList(out, pictureName);
    out.EndObject();
    return out.Text();
}

// A pivot is stored as a fraction of its layer: a joint at x 30, on a layer 80 wide whose corner
// is at 10, gives 0.25. The sheet is arranged only after the last layer is in.
SpriteSheet SheetOf(const Studio::Picture& picture) {
    SpriteSheet sheet;
    for (size_t i = 0; i < picture.layers.size(); i++) {
        const auto& layer = picture.layers[i];
        const Vec2 pivot = picture.pivots[layer.joint] - layer.corner;
        sheet.Add({fmt::format("s{}", i),
                   layer.width,
                   layer.height,
                   layer.pixels,
                   {pivot.x / static_cast<float>(layer.width), pivot.y / static_cast<float>(layer.height)}});
    }
    sheet.Arrange();
    return sheet;
}

// The usual body, and the cosmic one, which has the same shape and is kept as nothing but its colours.
void MakeBodies(const std::string& folder, const std::string& name, const Sculpture& sculpture,
                const std::vector<Studio::Picture>& pictures, float facing, const CreatureMotion::Habits& habits,
                JobOutput& output) {
    const SpriteSheet sheets[] = {SheetOf(pictures[0]), SheetOf(pictures[1])};
    const std::string paths[] = {fmt::format("migrated/{}/{}/{}", folder, name, name),
                                 fmt::format("migrated/{}-cosmic/{}/{}", folder, name, name)};
    for (size_t i = 0; i < 2; i++) {
        output.Add(paths[i] + "_SkeletonData.asset",
                   BodyText(sculpture, pictures[i], sheets[i], name + ".png", facing, habits));
    }
    // One width serves both sheets, and the cosmic pixels are packed against the usual ones, so
    // the two must be arranged alike. Their colours are reduced together, before either is packed.
    std::vector<uint32_t> usual = sheets[0].Pixels(), cosmic = sheets[1].Pixels();
    UseFewColors(usual, cosmic, sheets[0].Width());
    output.Add(paths[0] + ".png", QuickPicture::Pack(usual.data(), sheets[0].Width(), sheets[0].Height()));
    output.Add(paths[1] + ".png", QuickPicture::PackDyed(usual, cosmic, Pack::Find(paths[0] + ".png").name));
}

// The whole creature, made smaller, in the middle of a square.
void MakePreview(const std::string& name, const Studio::Picture& picture, JobOutput& output) {
    constexpr float Inside = PreviewSize - 2 * PreviewMargin;
    const Bounds box = Studio::Around(picture);
    // The square is larger than the creature by just what the margin needs: a longest side of 456
    // gives 456 * 240 / 228 = 480, and shrunk by half the creature fills 228 pixels with 6 free at
    // each end.
    const float side = std::max(box.Size().x, box.Size().y) * PreviewSize / Inside;
    const int large = static_cast<int>(std::ceil(side));
    const auto pixels = Studio::Flatten(picture, large, large, Vec2{side / 2, side / 2} - box.Center());
    auto small = Shrink(pixels, large, large, PreviewSize, PreviewSize);
    UseFewColors(small, PreviewSize);
    output.Add(fmt::format("migrated/previews/{}.png", name),
               QuickPicture::Pack(small.data(), PreviewSize, PreviewSize));
}

// The young breathe fast, the grown take their time, and no two keep step.
CreatureMotion::Habits HabitsOf(const CreatureArt::Creature& creature) {
    // Runs from 0 at the first stage to 1 at the last. A creature with a single stage counts as
    // grown, which also avoids a division by zero.
    const float grown =
        creature.stages > 1 ? static_cast<float>(creature.stage - 1) / static_cast<float>(creature.stages - 1) : 1;
    const uint64_t own = Digest::Fast(creature.name);
    // Each shift picks another byte of the name's digest, as a number from 0 to 1. Since nothing
    // else enters, both views of a creature get the same habits.
    const auto roll = [own](int shift) { return static_cast<float>(own >> shift & 0xff) / 255; };
    // A first stage of several breathes in 2.4 to 3.2 seconds, a last one in 3.5 to 4.3. The blink
    // starts at 0.3 to 0.8 of that, so a second one, over 0.32 seconds after the first began,
    // still ends within the breath.
    const float breath = std::round((2.4f + 1.1f * grown + 0.8f * roll(0)) * 100) / 100;
    return {breath, breath * (0.3f + 0.5f * roll(8)), roll(16) < 0.25f};
}

void MakeCreature(const CreatureArt::Creature& creature, JobOutput& output) {
    // Chosen by the family and not by the name, so all stages of a line share one cosmic dye.
    const Studio::Dye cosmic = CosmicDye(static_cast<int>(Digest::Fast(creature.family) % 1000));
    for (const bool fromBehind : {false, true}) {
        const Sculpture sculpture = CreatureArt::Model(creature, fromBehind);
        if (sculpture.clays.empty()) {
            output.Fail("content/art/creatures", 0, creature.name + " has no body");
            return;
        }
        const Studio::View view =
            BodyBox::Fit(creature, sculpture, fromBehind ? Studio::FromBehind : Studio::FromFront);
        // The order of the dyes is the order of the pictures: MakeBodies and MakePreview count on
        // the usual one being first.
        auto pictures = Studio::Take(sculpture, view, {Studio::Dye(), cosmic}, Studio::Eyes::Apart);
        for (Studio::Picture& picture : pictures) BodyBox::MoveInside(picture);
        const std::string folder = fromBehind ? "monsters-back" : "monsters-front";
        const float facing = fromBehind ? 1.0f : -1.0f;
        MakeBodies(folder, creature.name, sculpture, pictures, facing, HabitsOf(creature), output);
        if (!fromBehind) MakePreview(creature.name, pictures[0], output);
    }
}

}  // namespace

void AddCreatureJobs(JobList& jobs) {
    const auto art = std::make_shared<const CreatureArt>(jobs.Content());
    for (const auto& creature : art->All()) {
        if (!creature.line) continue;
        Job job;
        job.name = "creature " + creature.name;
        job.sources = {"art/creatures/outlines.json", "art/creatures/parts.json"};
        job.settings = fmt::format("{} {} {}", creature.stage, creature.stages, creature.line.Write());
        // The creature is held by reference and lives inside the art, so the job has to keep its
        // share of the art as well.
        job.make = [art, &creature](JobOutput& output) { MakeCreature(creature, output); };
        jobs.Add(std::move(job));
    }
}
