/*
 * Draws the pictures that a list names, line by line, from recipes that combine drawings of the
 * shelf with named colors. A line puts a new part on the shelf, adds a piece to a body, or writes
 * a picture at once. A part is known only from its own line onwards, so it has to stand above the
 * lines that use it. Bodies wait until the whole list has been read, and then become a sheet and
 * an asset file that tells where the pieces lie.
 */
#include "tools/icons/StoreJobs.h"

#include <fmt/format.h>

#include <cstdlib>
#include <sstream>

#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"
#include "tools/builder/Job.h"
#include "tools/icons/IconBrush.h"
#include "tools/icons/IconRecipe.h"
#include "tools/icons/IconSet.h"
#include "tools/icons/IconShelf.h"
#include "tools/places/Paper.h"
#include "tools/places/SvgPicture.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr const char* List = "store/pictures.txt";
constexpr const char* ColorFiles[] = {"icons/colors.json", "elements/elements.json"};
constexpr int PicturePixels = 288;
constexpr int PiecePixels = 512;

class StoreDrawer {
  public:
    StoreDrawer(ContentSource& source, const std::string& set) : source_(source), shelf_(source, set) {
        shelf_.AddFolder(source, "store/parts/");
        for (const char* file : ColorFiles) {
            // The text is read as a hexadecimal number, so "ff8000" becomes 0xff8000. A name that
            // stands in both files keeps the color of the second, which is read later.
            for (const auto& [name, color] : source.ReadJson(file).Members())
                colors_[std::string(name)] =
                    Rgb::Of(static_cast<uint32_t>(std::strtoul(color.String().c_str(), nullptr, 16)));
        }
    }

    void DrawAll() {
        int number = 0;
        for (const std::string& line : Text::Split(source_.ReadText(List), '\n')) {
            // Blank lines and those that begin with # are counted too, so that a failure names the
            // line as an editor shows it.
            ++number;
            if (!Text::IsBlank(line) && !line.starts_with('#')) Take(line, number);
        }
        for (const auto& [name, pieces] : bodies_) WriteBody(name, pieces);
    }

  private:
    struct Piece {
        std::string name, drawing;
    };

    void Take(const std::string& line, int number) {
        std::istringstream words(line);
        std::string name, recipe, reason;
        words >> name;
        // After the word "part" the next word is the name: "part lid ..." puts "lid" on the shelf,
        // and the rest of the line is its recipe.
        const bool isPart = name == "part" && words >> name;
        std::getline(words, recipe);
        const std::string drawing = IconRecipe(shelf_, colors_).Compose(recipe, reason);
        // A recipe that gives a reason is reported and its line left out, while the lines after it
        // are still drawn.
        if (!reason.empty()) return source_.Fail(List, number, reason);
        if (isPart) return shelf_.Add(name, drawing);
        // "chest/open" becomes the piece "open" of the body "chest". Pieces keep the order of the
        // list, which is also their order on the sheet.
        if (const size_t slash = name.find('/'); slash != name.npos)
            return bodies_[name.substr(0, slash)].push_back({name.substr(slash + 1), drawing});
        Paper paper(PicturePixels, PicturePixels, 1);
        IconBrush(PicturePixels, List).PaintThing(paper, drawing);
        Write(name, paper);
    }

    void Write(const std::string& name, const Paper& paper) {
        source_.Output().Add("store/" + name + ".png",
                             QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight()));
    }

    // Squares side by side.
    void WriteRow(const std::string& name, const std::vector<Piece>& pieces, int pixels) {
        constexpr int Units = 32;
        const int count = static_cast<int>(pieces.size());
        // Three pieces make a view of 96 by 32 units, which is drawn below on 1536 by 512 pixels
        // if a piece has 512.
        std::string svg =
            fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}" viewBox="0 0 {0} {1}">)",
                        count * Units, Units);
        for (int i = 0; i < count; ++i)
            svg += fmt::format("<g transform=\"translate({} 0)\">{}</g>", i * Units, pieces[i].drawing);
        Paper paper(count * pixels, pixels, 1);
        SvgPicture(svg + "</svg>", List)
            .Draw(paper, {}, {static_cast<float>(count * pixels), static_cast<float>(pixels)});
        Write(name, paper);
    }

    void WriteBody(const std::string& name, const std::vector<Piece>& pieces) {
        WriteRow(name + "-sheet", pieces, PiecePixels);
        JsonWriter json;
        json.BeginObject().Key("sheet").BeginObject().Key("picture").Value(name + "-sheet.png");
        json.Key("sprites").BeginObject();
        int32_t left = 0;
        // The left edges run 0, 512, 1024. They must follow the same order and width as the
        // squares in WriteRow, or the sprites would cut through the drawings.
        for (const Piece& piece : pieces) {
            json.Key(piece.name).BeginArray().Value(left).Value(0).Value(PiecePixels).Value(PiecePixels).EndArray();
            left += PiecePixels;
        }
        json.EndObject().EndObject();
        // Kinds of one body share their settings: "chest-gold" and "chest-wood" both read
        // store/chest.json. A name without a hyphen is used whole.
        const Json body = source_.ReadJson(fmt::format("store/{}.json", name.substr(0, name.find('-'))));
        for (const auto& [key, value] : body.Members()) json.Key(key).Value(value);
        source_.Output().Add("store/" + name + ".asset", json.EndObject().Text());
    }

    ContentSource& source_;
    IconShelf shelf_;
    IconRecipe::Colors colors_;
    std::map<std::string, std::vector<Piece>> bodies_;
};

}  // namespace

void AddStoreJobs(JobList& jobs, const IconSet& set) {
    jobs.Add({.name = "store",
              .sources = {set.Script(), "store", "icons/parts", ColorFiles[0], ColorFiles[1]},
              .make = [set, content = jobs.Content()](JobOutput& output) {
                  // Without the fetched drawings nothing is drawn.
                  if (!set.Fetch(output)) return;
                  ContentSource source(content, output);
                  StoreDrawer(source, set.File()).DrawAll();
              }});
}
