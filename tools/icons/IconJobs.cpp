/*
 * Registers one job for each kind of icon, plus the store jobs. A job first makes sure of the icon
 * set, then a Drawer loads the drawings, colours and recipe lines, and the kind's function asks it
 * for icons by name. Whatever is drawn marks its recipe line as used, so TellUnused must come last
 * to report the lines that nothing asked for. Failures in recipes are reported with the file and
 * line they belong to.
 */
#include "tools/icons/IconJobs.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"
#include "game/data/BattleStatus.h"
#include "tools/builder/Job.h"
#include "tools/icons/IconBrush.h"
#include "tools/icons/IconRecipe.h"
#include "tools/icons/IconSet.h"
#include "tools/icons/IconShelf.h"
#include "tools/icons/StoreJobs.h"
#include "tools/places/Paper.h"
#include "tools/world/ContentSource.h"
#include "tools/world/ItemBook.h"
#include "tools/world/SkillBook.h"

namespace {

constexpr int Pixels = 128;
constexpr std::string_view Colors[] = {"icons/colors.json", "elements/elements.json"};

// The lines of one recipe file, by the icon's name.
struct Line {
    int number = 0;
    std::string text;
    bool isUsed = false;
};
using Lines = std::map<std::string, Line, std::less<>>;

// Blank lines and those beginning with # are skipped but still counted, so numbers match the file.
// The name ends at the first space and the rest is the recipe: "sword blade, fire at 22 9" gives
// "sword" and "blade, fire at 22 9".
Lines ReadLines(ContentSource& source, const std::string& file) {
    Lines lines;
    int number = 0;
    for (const std::string& text : Text::Split(source.ReadText(file), '\n')) {
        number++;
        const std::string_view line = Text::Trim(text);
        if (line.empty() || line[0] == '#') continue;
        const size_t end = line.find(' ');
        const std::string_view recipe = end == line.npos ? "" : Text::Trim(line.substr(end));
        // The first of two lines with the same name stays; the second is only reported.
        if (!lines.try_emplace(std::string(line.substr(0, end)), Line{number, std::string(recipe)}).second) {
            source.Fail(file, number, "this icon stands here twice");
        }
    }
    return lines;
}

// Draws the icons of one folder and one recipe file.
class Drawer {
  public:
    // Members are made in the order they are declared, not listed here: `file_` has to stand
    // before `brush_` and `lines_`, which read it.
    Drawer(ContentSource& source, const std::string& set, const std::string& kind)
        : source_(source),
          shelf_(source, set),
          file_("icons/" + kind + ".txt"),
          folder_("migrated/icons-" + kind),
          brush_(Pixels, file_),
          lines_(ReadLines(source, file_)) {
        for (const std::string_view file : Colors) {
            for (const auto& [name, color] : source.ReadJson(file).Members()) {
                // The text is read as hex digits, so "3a8fe8" becomes that colour. A name in both
                // files ends with the colour of the second.
                colors_[std::string(name)] =
                    Rgb::Of(static_cast<uint32_t>(std::strtoul(color.String().c_str(), nullptr, 16)));
            }
        }
    }

    // `name` is how the game asks for the icon, `line` where its recipe stands. `before` lies under it and `after` over
    // it; the recipe itself fills `size` of the 32 units.
    void Draw(const std::string& name, const std::string& line, const std::string& before = "",
              const std::string& after = "", float size = 32) {
        const auto found = lines_.find(line);
        if (found == lines_.end()) return source_.Fail(file_, 0, fmt::format("the icon \"{}\" is missing", line));
        // Marked before the recipe is tried, so a broken one isn't also reported as unused.
        found->second.isUsed = true;
        const IconRecipe recipe(shelf_, colors_);
        std::string reason;
        // All three parts share one reason: a fault in any of them stops the icon and is reported
        // at the recipe's line, even if it lies in `before` or `after`.
        const std::string under = before.empty() ? "" : recipe.Compose(before, reason);
        // Keeps the recipe in the middle: a size of 23 gives a shift of 4.5 and a scale of
        // 0.71875, so it fills 4.5 to 27.5.
        const std::string picture = fmt::format("<g transform=\"translate({0} {0}) scale({1})\">{2}</g>", 16 - size / 2,
                                                size / 32, recipe.Compose(found->second.text, reason)) +
                                    (after.empty() ? "" : recipe.Compose(after, reason));
        if (!reason.empty()) return source_.Fail(file_, found->second.number, reason);
        Paper paper(Pixels, Pixels, 1);
        if (under.empty()) {
            brush_.PaintThing(paper, picture);
        } else {
            brush_.PaintBadge(paper, under);
            brush_.PaintSticker(paper, picture);
        }
        source_.Output().Add(folder_ + "/" + name + ".png",
                             QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight()));
    }

    bool Has(const std::string& line) const { return lines_.contains(line); }
    // As they stand in the file.
    void DrawAll() {
        for (const auto& [name, line] : lines_) Draw(name, name);
    }

    void TellUnused() {
        for (const auto& [name, line] : lines_) {
            if (!line.isUsed) source_.Fail(file_, line.number, fmt::format("nothing is called \"{}\"", name));
        }
    }

  private:
    ContentSource& source_;
    IconShelf shelf_;
    std::string file_;
    std::string folder_;
    IconBrush brush_;
    Lines lines_;
    IconRecipe::Colors colors_;
};

// One dot more for each better grade, and a star for the best of all.
std::string GradeMark(const ItemBook& book, const ItemBook::Item& item) {
    if (item.grade == "max") return "pip-star";
    const auto isLower = [&](const ItemBook::Item& other) { return other.text == item.text && other.code < item.code; };
    // Counts the items of the same text with a lower code: with codes 11, 12 and 13, the last gets
    // "pips-3".
    return fmt::format("pips-{}", std::ranges::count_if(book.Items(), isLower) + 1);
}

void DrawItems(ContentSource& source, Drawer& drawer) {
    ContentSource unheard = source.Unheard();
    const ItemBook items(unheard);
    for (const ItemBook::Item& item : items.Items()) {
        // An item's own line wins over the one it shares with the items of the same text; only the
        // shared picture gets a grade mark.
        if (drawer.Has(item.id)) {
            drawer.Draw(item.id, item.id);
        } else {
            drawer.Draw(item.id, item.text, "", item.grade.empty() ? "" : GradeMark(items, item));
        }
    }
}

// A badge tells a skill's element by its colour, and by its shape whether it strikes, curses or helps.
void DrawSkills(ContentSource& source, Drawer& drawer) {
    // Indexed by the skill's kind, so the order has to follow that enum, and a new kind needs an
    // entry here.
    constexpr std::string_view Badges[] = {"badge-attack", "badge-attack", "badge-curse", "badge-help"};
    ContentSource unheard = source.Unheard();
    const SkillBook skills(unheard);
    for (const SkillBook::Skill& skill : skills.Skills()) {
        const std::string id = std::to_string(skill.id);
        drawer.Draw(id, id, fmt::format("{} tint {}", Badges[static_cast<size_t>(skill.kind)], skill.element), "", 23);
    }
}

void DrawEffects(ContentSource&, Drawer& drawer) {
    for (const std::string_view id : BattleStatus::Effect::primaryEffectIDs)
        drawer.Draw(std::string(id), std::string(id));
    for (const std::string_view id : BattleStatus::Effect::secondaryEffectIDs) {
        drawer.Draw(std::string(id), std::string(id));
    }
}

void DrawRules(ContentSource&, Drawer& drawer) {
    // Each line is drawn under its own name, so none can be left unused.
    drawer.DrawAll();
}

// `name` gives the job, the recipe file and the output folder; `sources` are the files the kind
// needs besides the common ones.
struct IconKind {
    std::string name;
    std::vector<std::filesystem::path> sources;
    void (*draw)(ContentSource& source, Drawer& drawer);
};

}  // namespace

void AddIconJobs(JobList& jobs) {
    const IconKind kinds[] = {{"items", {"items/items.json"}, DrawItems},
                              {"skills", {"skills/skills.json"}, DrawSkills},
                              {"effects", {}, DrawEffects},
                              {"rules", {}, DrawRules}};
    const IconSet set(jobs);
    for (const IconKind& kind : kinds) {
        Job job{.name = "icons " + kind.name,
                .sources = {set.Script(), "icons/parts", std::string(Colors[0]), std::string(Colors[1]),
                            "icons/" + kind.name + ".txt"},
                .make = [=, content = jobs.Content()](JobOutput& output) {
                    if (!set.Fetch(output)) return;
                    ContentSource source(content, output);
                    Drawer drawer(source, set.File(), kind.name);
                    kind.draw(source, drawer);
                    drawer.TellUnused();
                }};
        job.sources.insert(job.sources.end(), kind.sources.begin(), kind.sources.end());
        jobs.Add(std::move(job));
    }
    AddStoreJobs(jobs, set);
}
