#include "tools/effects/EffectJobs.h"

#include <fmt/format.h>

#include <cmath>
#include <memory>

#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"
#include "game/data/EffectScripts.h"
#include "tools/art/FewColors.h"
#include "tools/builder/Job.h"
#include "tools/effects/EffectBook.h"
#include "tools/effects/EffectFrames.h"
#include "tools/world/ContentSource.h"

namespace {

// All texts as one, and a look at whether every folder that they name is drawn.
void PackScripts(ContentSource source, const EffectRecipe::Book& book) {
    std::string all;
    EffectScripts::ByName scripts;
    for (const std::string& name : source.List("effects/scripts/", ".txt")) {
        const std::string text = source.ReadText(name);
        EffectScripts::Read(text, scripts,
                            [&](int line, const std::string& reason) { source.Fail(name, line, reason); });
        all += text + "\n";
    }
    for (const auto& [effect, script] : scripts) {
        for (const EffectScript::Layer& layer : script.layers) {
            if (book.recipes.contains(Text::LowerAscii(layer.name))) continue;
            source.Fail("effects/scripts/", 0, fmt::format("{}: nobody draws \"{}\"", effect, layer.name));
        }
    }
    source.Output().Add("effects/scripts.txt", std::move(all));
}

// The game reads the frames of most folders as sprites, and those without a line in front as plain bytes.
void DrawFolder(const EffectRecipe& recipe, const EffectFrames& frames, JobOutput& output) {
    for (const std::string& shape : frames.FindUnknown(recipe)) {
        output.Fail("content/effects/pictures", recipe.line, fmt::format("{}: there is no {}", recipe.name, shape));
    }
    const std::string folder = "migrated/gfx/" + recipe.name + "/";
    const std::string_view ending = recipe.name.starts_with('_') ? ".png" : ".bytes";
    for (int frame = 0; frame < recipe.frames; frame++) {
        EffectFrames::Picture picture = frames.Draw(recipe, frame);
        UseFewColors(picture.pixels, picture.width);
        output.Add(fmt::format("{}{}{}", folder, frame + 1, ending),
                   QuickPicture::Pack(picture.pixels.data(), picture.width, picture.height, recipe.fineness));
    }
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
    struct Finding {
        std::string file;
        int line;
        std::string reason;
    };
    std::vector<Finding> findings;
    const auto complain = [&findings](const std::string& file, int line, const std::string& reason) {
        findings.push_back({file, line, reason});
    };
    const auto book = std::make_shared<const EffectRecipe::Book>(EffectBook::Read(jobs.Content(), complain));
    const auto frames = std::make_shared<const EffectFrames>(EffectBook::Props(jobs.Content()));
    jobs.Add({.name = "effect scripts",
              .sources = {"effects/scripts", "effects/pictures", "effects/palettes.txt"},
              .make = [content = jobs.Content(), book, findings](JobOutput& output) {
                  for (const Finding& finding : findings) output.Fail(finding.file, finding.line, finding.reason);
                  PackScripts(ContentSource(content, output), *book);
              }});
    for (const auto& [name, recipe] : book->recipes) {
        jobs.Add(
            {.name = "effect " + name,
             .sources = {"effects/props"},
             .settings = SettingsOf(recipe),
             .make = [book, frames, &recipe = recipe](JobOutput& output) { DrawFolder(recipe, *frames, output); }});
    }
}
