/*
 * Turns the files of the paintings folder into packed pictures, one job for each file. While jobs
 * are listed, the texts in a file are gathered to find which drawings and table entries it depends
 * on. When a job runs, it reads its file again and handles each entry in one of three ways: a
 * drawing copied as it is, a scene painted whole, or a scene whose parts become separate pictures
 * with pivots. The three ways meet in Add, which reduces the colors and packs.
 */
#include "tools/places/PaintingJobs.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"
#include "tools/art/FewColors.h"
#include "tools/builder/Job.h"
#include "tools/places/Company.h"
#include "tools/places/Pair.h"
#include "tools/places/Paper.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Folder = "paintings/", PaintingEnd = ".json";
constexpr std::string_view OfMaps = "maps";  // its pictures go by their bare names
// The size of a scene that gives none.
constexpr Vec2 AnyScreen{2600, 1460};

// A drawing of the paintings' own goes before one of the same name among the details of places.
// The second path is returned without a look whether it exists, so callers have to deal with a
// missing file.
std::string DrawingFile(const std::filesystem::path& content, std::string_view name) {
    const std::string own = fmt::format("{}drawings/{}.svg", Folder, name);
    return std::filesystem::exists(content / own) ? own : fmt::format("places/details/{}.svg", name);
}

// Paints the pictures of one file.
class Paintings {
  public:
    // The order of the fields matters: the painter is made from the drawing function, which reads
    // through the source. That function also holds this object's address, so the object has to
    // stay where it was made.
    Paintings(const std::filesystem::path& content, std::string file, const Company& company, JobOutput& output)
        : source_(content, output),
          file_(std::move(file)),
          drawing_([this, content](const std::string& name) { return source_.ReadText(DrawingFile(content, name)); }),
          painter_(company.Painter(drawing_)) {}

    void PaintAll() {
        // Cuts the folder and the ending off: "paintings/storm.json" gives "storm", whose pictures
        // go to "migrated/pictures/storm/".
        const std::string scene = file_.substr(Folder.size(), file_.size() - Folder.size() - PaintingEnd.size());
        const std::string folder = scene == OfMaps ? "migrated/pictures/" : fmt::format("migrated/pictures/{}/", scene);
        const Json all = source_.ReadJson(file_);
        for (const auto& [name, text] : all.Members()) {
            const std::string path = folder + std::string(name);
            // A bare text is the name of a drawing. Anything else is a description, painted whole
            // unless "each" is set.
            if (text.IsText()) {
                CopyDrawing(path, text.String());
            } else if (text["each"].Bool()) {
                PaintEach(path, text);
            } else {
                std::vector<std::string> paths{path};
                if (text.Has("also")) paths.push_back(folder + text["also"].String());
                Paint(paths, text);
            }
        }
    }

  private:
    void Add(const std::string& path, const Paper& paper) {
        // Colors are reduced in a copy, so a paper that is added under two paths gives both the
        // same picture.
        std::vector<uint32_t> pixels = paper.Pixels();
        UseFewColors(pixels, paper.PixelWidth());
        source_.Output().Add(
            path + ".png", QuickPicture::Pack(pixels.data(), paper.PixelWidth(), paper.PixelHeight(), paper.Density()));
    }

    void CopyDrawing(const std::string& path, const std::string& name) {
        const SvgPicture drawing(drawing_(name), name);
        if (drawing.Size().x <= 0) return source_.Fail(file_, 0, fmt::format("\"{}\" can't be drawn", name));
        // Fractions of a unit are dropped: a drawing 100.5 wide gets a paper 100 wide.
        Paper paper(static_cast<int>(drawing.Size().x), static_cast<int>(drawing.Size().y), 1.0f);
        drawing.Draw(paper, {}, drawing.Size());
        Add(path, paper);
    }

    void Paint(const std::vector<std::string>& paths, const Json& text) {
        const Vec2 size = PairOf(text["size"], AnyScreen);
        Paper paper(static_cast<int>(size.x), static_cast<int>(size.y), text["fine"].Float(1));
        // What the frame's drawing covers is cut away.
        if (const Json window = text["window"]) {
            // The window sits in the middle: 160 by 60 inside 200 by 100 leaves a corner at 20,
            // 20.
            const Vec2 inside = PairOf(window), corner = (size - inside) / 2;
            cairo_rectangle(paper.Pen(), corner.x, corner.y, inside.x, inside.y);
            cairo_clip(paper.Pen());
        }
        painter_.Paint(text["parts"], "content/" + file_).Lay(paper, PairOf(text["middle"]), text["zoom"].Float(1));
        // The frame reaches beyond the window, so the clip has to go before it is drawn.
        cairo_reset_clip(paper.Pen());
        if (text.Has("frame")) SvgPicture(drawing_(text["frame"].String()), file_).Draw(paper, {}, size);
        for (const std::string& path : paths) Add(path, paper);
    }

    // Every part becomes a picture of its own, whose pivot is the middle of the whole.
    void PaintEach(const std::string& path, const Json& text) {
        // There is no size to fall back on here, and the pivot is divided by it, so the
        // description has to give one above 0.
        const Vec2 size = PairOf(text["size"]);
        int number = 0;
        for (const Json& part : text["parts"]) {
            // Numbers start at 1 and follow the order of the parts, so a part put in between
            // renames those after it.
            const std::string name = fmt::format("{}-{}", path, ++number);
            const Vec2 middle = PairOf(part["at"]) + PairOf(text["middle"]);
            Paper paper(static_cast<int>(size.x), static_cast<int>(size.y), 1.0f);
            // The painter takes a list of parts, so the single part is written out and read again
            // inside brackets.
            painter_.Paint(Json::Parse("[" + part.Write() + "]", file_), "content/" + file_).Lay(paper, middle);
            Add(name, paper);
            // The pivot moves against the shift of the part, as a share of the size: a middle of
            // 50, -20 on 200 by 100 gives 0.25, 0.7.
            source_.Output().Add(name + ".sprite", fmt::format("{{\"pivot\": [{}, {}]}}", 0.5f - middle.x / size.x,
                                                               0.5f - middle.y / size.y));
        }
    }

    ContentSource source_;
    std::string file_;
    BackdropPainter::DetailText drawing_;
    BackdropPainter painter_;
};

// Gathers texts at any depth without asking what they mean. The set drops repeats and keeps a
// fixed order, so the settings built from it don't change from run to run.
void CollectWords(const Json& value, std::set<std::string>& words) {
    if (value.IsText()) words.insert(value.String());
    for (const Json& inner : value) CollectWords(inner, words);
}

}  // namespace

// Paintings take long, so each file depends only on the drawings, things and people that it names.
void AddPaintingJobs(JobList& jobs, const std::shared_ptr<const Company>& company) {
    // What goes wrong while listing isn't reported from here; the job reads the file again with an
    // output of its own.
    JobOutput unheard;
    ContentSource found(jobs.Content(), unheard);
    const Json tables[] = {found.ReadJson("places/things.json"), found.ReadJson("people/people.json")};
    for (const std::string& file : found.List("paintings", PaintingEnd)) {
        Job job;
        job.name = "paintings " + file;
        job.sources = {file, "places/parts.json", "art/creatures", "people/parts.json"};
        std::set<std::string> words;
        CollectWords(found.ReadJson(file), words);
        for (const std::string& word : words) {
            const std::string drawing = DrawingFile(jobs.Content(), word);
            // Most kinds of text name no drawing, so a path is added only where a file exists.
            if (std::filesystem::exists(jobs.Content() / drawing)) job.sources.emplace_back(drawing);
            for (const Json& table : tables) job.settings += table[word].Write();
        }
        // The job shares ownership of the company, which therefore lives until the job has run.
        job.make = [file, company, content = jobs.Content()](JobOutput& output) {
            Paintings(content, file, *company, output).PaintAll();
        };
        jobs.Add(std::move(job));
    }
}
