/*
 * Sets up the build jobs for effects: one that joins the scripts into a single text, and one per
 * recipe that draws and packs its frames. The recipes are read here, once, while the jobs are
 * being added; the drawing happens later, when a job's make is called. For that reason the jobs
 * share ownership of the book and of the frame drawer. A recipe reaches its job's settings as
 * text, so a changed script touches just the folders whose look it changes.
 */
#include "tools/effects/EffectJobs.h"

#include <fmt/format.h>

#include <cmath>
#include <memory>

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"
#include "tools/builder/Job.h"
#include "tools/effects/EffectBook.h"
#include "tools/effects/EffectFrames.h"
#include "tools/world/ContentSource.h"

namespace {

void PackScripts(ContentSource source) {
    std::string all;
    // The added line break keeps the last line of one script from running into the first of the
    // next.
    for (const std::string& name : source.List("effects/scripts/", ".txt")) all += source.ReadText(name) + "\n";
    source.Output().Add("effects/scripts.txt", std::move(all));
}

// The game reads the frames of most folders as sprites, and those without a line in front as plain bytes.
void DrawFolder(const EffectRecipe& recipe, const EffectFrames& frames, JobOutput& output) {
    // A missing shape is reported once per layer that names it, and the frames are drawn all the
    // same.
    for (const std::string& shape : frames.FindUnknown(recipe)) {
        output.Fail("content/effects/pictures", 0, fmt::format("there is no \"{}\", as {} wants", shape, recipe.name));
    }
    const std::string folder = "migrated/gfx/" + recipe.name + "/";
    const std::string_view ending = recipe.name.starts_with('_') ? ".png" : ".bytes";
    for (int frame = 0; frame < recipe.frames; frame++) {
        EffectFrames::Picture picture = frames.Draw(recipe, frame);
        UseFewColors(picture.pixels, picture.width);
        // Files count from 1, so frame 0 becomes 1.png or 1.bytes.
        output.Add(fmt::format("{}{}{}", folder, frame + 1, ending),
                   QuickPicture::Pack(picture.pixels.data(), picture.width, picture.height, recipe.fineness));
    }
    // Without an order of its own the folder gets no order.txt.
    if (recipe.order.empty()) return;
    std::string order;
    for (const int frame : recipe.order) order += fmt::format("{} ", frame);
    output.Add(folder + "order.txt", order);
}

// Everything that decides how a folder looks, so that it is drawn again when any of it changes.
std::string SettingsOf(const EffectRecipe& recipe) {
    std::string all =
        fmt::format("{}x{} {} {} {}", recipe.width, recipe.height, recipe.frames, recipe.fineness, recipe.cycles);
    for (const Color& color : recipe.palette) all += fmt::format(" {} {} {}", color.r, color.g, color.b);
    for (const int frame : recipe.order) all += fmt::format(" {}", frame);
    for (const EffectRecipe::Layer& layer : recipe.layers) all += "\n" + layer.text;
    return all;
}

}  // namespace

void AddEffectJobs(JobList& jobs) {
    // Needed only while the book is read below; no job holds on to it.
    JobOutput unheard;  // EffectNames tells what is wrong
    ContentSource source(jobs.Content(), unheard);
    const auto book = std::make_shared<const EffectRecipe::Book>(EffectBook::Read(source));
    const auto frames = std::make_shared<const EffectFrames>(EffectBook::Props(jobs.Content()));
    jobs.Add({.name = "effect scripts",
              .sources = {"effects/scripts"},
              .make = [content = jobs.Content()](JobOutput& output) {
                  // The source is made anew inside the job, so that it writes to this job's own
                  // output.
                  PackScripts({content, output});
              }});
    for (const auto& [name, recipe] : book->recipes) {
        jobs.Add(
            {.name = "effect " + name,
             .sources = {"effects/props"},
             .settings = SettingsOf(recipe),
             .make = [book, frames, &recipe = recipe](JobOutput& output) { DrawFolder(recipe, *frames, output); }});
    }
}
