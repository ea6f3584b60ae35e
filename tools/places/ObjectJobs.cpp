/*
 * Lists one job for each entry of the objects file. A job turns the entry into frames for up to
 * three directions: a shadow is drawn, the thing is taken as a picture at its turn and put on the
 * ground point, colors are reduced, and the result is packed.
 */
#include "tools/places/ObjectJobs.h"

#include <fmt/format.h>

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/people/StandingFrame.h"
#include "tools/places/ThingBook.h"
#include "tools/places/ThingModel.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view ObjectsFile = "people/objects.json";

// Puts a picture into its frame, pixel on pixel.
void PlaceIn(const ThingModel::Picture& picture, StandingFrame& frame) {
    std::vector<uint32_t> pixels(frame.Pixels().size());
    const int left = static_cast<int>(frame.Ground().x + picture.corner.x * frame.Density());
    // The corner counts upwards from the ground while rows count downwards. In a frame 256 high
    // with the ground at 20 and a corner of 0, a picture 100 high starts at row 136.
    const int top =
        frame.Height() - static_cast<int>(frame.Ground().y + picture.corner.y * frame.Density()) - picture.height;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            const int tx = left + x, ty = top + y;
            // What sticks out of the frame is cut off; without this the write would land in
            // another row or outside the buffer.
            if (tx < 0 || ty < 0 || tx >= frame.Width() || ty >= frame.Height()) continue;
            pixels[static_cast<size_t>(ty) * frame.Width() + tx] =
                picture.pixels[static_cast<size_t>(y) * picture.width + x];
        }
    }
    frame.Lay(pixels);
}

void MakeObject(const std::string& name, const Json& text, JobOutput& output) {
    for (const char* direction : {"down", "up", "right"}) {
        if (!text.Has(direction)) continue;
        const int frames = text["spins"][0].Int(1);
        for (int i = 0; i < frames; i++) {
            StandingFrame frame(text["frame"][0].Float(96), text["frame"][1].Float(128), MapScale::Density);
            const float shadow = text["shadow"].Float(17);
            frame.DrawShadow({shadow, shadow * 0.4f});
            // The last frame stops one step short of the full turn, so a loop doesn't show the
            // same position twice: 8 over 4 frames gives 0, 2, 4 and 6.
            const float turn = text["spins"][1].Float() * static_cast<float>(i) / static_cast<float>(frames);
            PlaceIn(ThingModel::Take(name, text, text[direction], {.density = MapScale::Density, .turn = turn}), frame);
            UseFewColors(frame.Pixels(), frame.Width());
            output.Add(fmt::format("migrated/bodies/{}/{}/idle/{}.bytes", name, direction, i + 1),
                       QuickPicture::Pack(frame.Pixels().data(), frame.Width(), frame.Height(), MapScale::Density));
        }
    }
}

}  // namespace

void AddObjectJobs(JobList& jobs) {
    JobOutput output;
    ContentSource source(jobs.Content(), output);
    // Loaded here once, because the jobs themselves get no source to read from.
    ThingBook::LoadParts(source);
    for (const auto& [name, text] : source.ReadJson(ObjectsFile).Members()) {
        Job job;
        job.name = "object " + std::string(name);
        job.sources = {"art/creatures/outlines.json", "places/parts.json"};
        job.settings = text.Write();
        // The job holds copies, since the loop's name and text are gone by the time it may run.
        job.make = [name = std::string(name), text = text](JobOutput& result) { MakeObject(name, text, result); };
        jobs.Add(std::move(job));
    }
}
