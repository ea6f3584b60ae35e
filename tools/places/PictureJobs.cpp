/*
 * Paints one scene for each file of the pictures folder and packs it. A job reads its description,
 * lays down a rounded rim and clips to its inside, lets the company's painter lay the parts there,
 * and may put a plate on top. The result goes out under a name taken from the file, and under a
 * second one if the description asks for it.
 */
#include "tools/places/PictureJobs.h"

#include <fmt/format.h>

#include <memory>

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"
#include "tools/builder/Job.h"
#include "tools/places/Company.h"
#include "tools/places/Paper.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view PicturesFolder = "pictures/", PictureEnd = ".json";

// Only builds the path; the caller fills it or clips to it. The four arcs run clockwise from the
// upper right corner, and cairo joins them with straight lines. The radius is that of the edge
// after the inset.
void Round(Paper& paper, Vec2 size, float inset, float radius) {
    cairo_t* pen = paper.Pen();
    constexpr double Quarter = 1.5707963;
    cairo_new_path(pen);
    cairo_arc(pen, size.x - inset - radius, inset + radius, radius, -Quarter, 0);
    cairo_arc(pen, size.x - inset - radius, size.y - inset - radius, radius, 0, Quarter);
    cairo_arc(pen, inset + radius, size.y - inset - radius, radius, Quarter, 2 * Quarter);
    cairo_arc(pen, inset + radius, inset + radius, radius, 2 * Quarter, 3 * Quarter);
    cairo_close_path(pen);
}

// A dark plate in the middle, on which a name can be read.
void DrawPlate(Paper& paper, Vec2 size, Vec2 plate) {
    cairo_t* pen = paper.Pen();
    // Three shapes lie on each other, each smaller by its inset around the same centers. A plate
    // of 200 by 60 has its centers 70 from the middle and radii of 30, 25 and 21, which leaves
    // bands 5 and 4 wide. Its height has to be above 18, or the innermost radius isn't positive.
    const auto draw = [&](float inset, Rgb color) {
        const float radius = plate.y / 2 - inset, reach = plate.x / 2 - plate.y / 2;
        cairo_new_path(pen);
        cairo_arc(pen, size.x / 2 + reach, size.y / 2, radius, -1.5707963, 1.5707963);
        // The end angle is below the start, so cairo adds a full turn and the arc goes around the
        // left side.
        cairo_arc(pen, size.x / 2 - reach, size.y / 2, radius, 1.5707963, -1.5707963);
        cairo_close_path(pen);
        paper.SetColor(color);
        cairo_fill(pen);
    };
    draw(0, Rgb::Of(0x29304d));
    draw(5, Rgb::Of(0xffc53d));
    draw(9, Rgb::Of(0x3c4866));
}

void MakePicture(const std::string& file, const Company& company, ContentSource source) {
    const Json text = source.ReadJson(file);
    const Vec2 size{text["size"][0].Float(720), text["size"][1].Float(440)};
    const float density = text["density"].Float(1.5f);
    BackdropPainter painter = company.Painter(source);
    Paper paper(static_cast<int>(size.x), static_cast<int>(size.y), density);
    // A rim of 0 also turns off the round corners, and the scene then fills the paper to its
    // edges.
    if (const float rim = text["rim"].Float(7); rim > 0) {
        const float round = text["round"].Float(30);
        Round(paper, size, 0, round);
        paper.SetColor(Rgb::Of(0x3c4866));
        cairo_fill(paper.Pen());
        // The inner corner is less round than the outer one: 30 with a rim of 7 gives 25.1.
        Round(paper, size, rim, round - rim * 0.7f);
        // The clip stays on to the end, so the plate too is cut at the rim.
        cairo_clip(paper.Pen());
    }
    painter.Paint(text["parts"], "content/" + file)
        .Lay(paper, {text["middle"][0].Float(), text["middle"][1].Float()}, text["zoom"].Float(0.55f));
    if (const Json plate = text["plate"]) DrawPlate(paper, size, {plate[0].Float(), plate[1].Float()});
    std::vector<uint32_t> pixels = paper.Pixels();
    UseFewColors(pixels, paper.PixelWidth());
    const std::string packed = QuickPicture::Pack(pixels.data(), paper.PixelWidth(), paper.PixelHeight(), density);
    // "pictures/parallaxes/cave.json" gives "parallaxes/cave".
    const std::string name =
        file.substr(PicturesFolder.size(), file.size() - PicturesFolder.size() - PictureEnd.size());
    const bool isBehindMaps = name.starts_with("parallaxes/");  // the game reads these as plain bytes of its base tree
    source.Output().Add(isBehindMaps ? name + ".bytes" : fmt::format("migrated/{}.png", name), packed);
    // The second name goes below "migrated/" as a .png even if the first is a .bytes file.
    if (text.Has("also")) source.Output().Add(fmt::format("migrated/{}.png", text["also"].Text()), packed);
}

}  // namespace

void AddPictureJobs(JobList& jobs, const std::shared_ptr<const Company>& company) {
    JobOutput output;
    for (const std::string& file : ContentSource(jobs.Content(), output).List("pictures", PictureEnd)) {
        Job job;
        job.name = "picture " + file;
        company->AddSources(job, file);
        // Holding the company by shared pointer keeps it alive until the job runs.
        job.make = [file, company, content = jobs.Content()](JobOutput& result) {
            MakePicture(file, *company, ContentSource(content, result));
        };
        jobs.Add(std::move(job));
    }
}
