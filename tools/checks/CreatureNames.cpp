/*
 * Compares the names in the creatures' recipes with those that exist and reports each mismatch
 * with file, line and, where one is found, a similar name. Run first collects outlines, parts,
 * traits and the number of stages of each family, and only then checks the recipes, since those
 * may name anything from any file. The places on a body are listed nowhere: PlacesOn builds the
 * bare figure for each stage and takes the anchors that come out.
 */
#include "tools/checks/CreatureNames.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/art/BodyPlans.h"
#include "tools/art/CreatureArt.h"
#include "tools/art/Figure.h"
#include "tools/art/PieceText.h"
#include "tools/art/Poses.h"
#include "tools/art/Props.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SpeciesBook.h"

namespace {

constexpr std::string_view Recipes = "art/creatures";

using Names = std::set<std::string, std::less<>>;

// The result is put straight behind a message, so callers add no space or punctuation of their
// own.
std::string NameHint(std::string_view word, const Names& names) {
    return Spelling::Hint(word, {names.begin(), names.end()});
}

// "ears:fox*1.2@2" without its size and stages.
std::string_view WithoutEnd(std::string_view word) {
    // Without either sign find_first_of gives npos, and the whole word stays. The result points
    // into `word`, which has to live as long.
    return word.substr(0, word.find_first_of("*@"));
}

// "ears:fox" is the part "ears-fox"; a colour behind the colon is none of its name.
std::string PartOfTrait(std::string_view trait) {
    const size_t colon = trait.find(':');
    if (colon == trait.npos) return std::string(trait);
    const std::string_view kind = trait.substr(colon + 1);
    // Six hexadecimal digits are a colour: "ears:ff8800" is the part "ears", while "ears:fox"
    // isn't one. A kind of six letters from a to f, such as "facade", would be taken for a colour
    // too.
    const bool isColor = kind.size() == 6 && kind.find_first_not_of("0123456789abcdefABCDEF") == kind.npos;
    return std::string(trait.substr(0, colon)) + (isColor ? "" : fmt::format("-{}", kind));
}

// Reads through a source of its own, got from Unheard(), and reports through the one it was given.
class NameCheck {
  public:
    explicit NameCheck(ContentSource& findings) : findings_(findings), source_(findings.Unheard()) {}

    void Run() {
        std::vector<std::string> recipes;
        for (const std::string& file : source_.List(Recipes, ".json")) {
            // Drops the folder and the slash behind it, so the comparisons below see the bare file
            // name.
            const std::string_view name = std::string_view(file).substr(Recipes.size() + 1);
            if (name == "outlines.json") {
                for (const auto& [outline, points] : source_.ReadJson(file).Members()) outlines_.emplace(outline);
            } else if (name.starts_with("parts")) {
                for (const auto& [part, record] : source_.ReadJson(file).Members()) {
                    parts_.emplace(part, record["on"].String());
                    // CheckPieces looks into outlines_, so outlines.json has to be listed before
                    // the files of parts, as it is in alphabetical order.
                    CheckPieces(file, std::string(part), record["pieces"]);
                }
            } else {
                // Put aside until all parts are known, because a recipe may come before them in
                // the list.
                recipes.push_back(file);
            }
        }
        for (const auto& [part, place] : parts_) {
            std::string trait = part;
            // Recipes write "ears:fox" where the part is called "ears-fox", and hints should show
            // what can be typed. Only the first dash changes: "ears-long-fox" becomes
            // "ears:long-fox".
            if (const size_t dash = trait.find('-'); dash != trait.npos) trait[dash] = ':';
            traits_.insert(std::move(trait));
        }
        // These traits have no part of their own but are still worth suggesting.
        traits_.insert(std::begin(CreatureArt::PlainTraits), std::end(CreatureArt::PlainTraits));
        const SpeciesBook species(source_);
        for (const SpeciesFamily& family : species.Families())
            stages_[family.id] = static_cast<int>(family.stages.size());
        for (const std::string& file : recipes) {
            for (const auto& [family, recipe] : source_.ReadJson(file).Members())
                CheckRecipe(file, std::string(family), recipe);
        }
    }

  private:
    // The line is that of `where`, so callers pass the innermost value that holds the mistake.
    void Fail(const std::string& file, const Json& where, std::string_view who, std::string_view text) {
        findings_.Fail(file, where.Line(), fmt::format("{}: {}", who, text));
    }

    void CheckRecipe(const std::string& file, const std::string& family, const Json& recipe) {
        for (const std::string& word : Text::Split(recipe["body"].Text(), ' ')) {
            const std::string_view body = WithoutEnd(word);
            // Stops at the first unknown body, since PlacesOn uses the plan without testing it for
            // null.
            if (!body.empty() && FindBodyPlan(body) == nullptr)
                return Fail(file, recipe["body"], family, fmt::format("there is no body \"{}\"", body));
        }
        const Names places = PlacesOn(file, family, recipe);
        for (const std::string& word : Text::Split(recipe["traits"].Text(), ' '))
            CheckTrait(file, family, recipe, std::string(WithoutEnd(word)), places);
        for (const auto& [key, pieces] : recipe["pieces"].Members()) {
            const std::string_view place = WithoutEnd(key);
            // No places at all means that PlacesOn could build no stage. Then nothing is said
            // about them, or every piece would be reported for a mistake made elsewhere.
            if (!places.empty() && !places.contains(place))
                Fail(file, pieces, family, fmt::format("it has no \"{}\"{}", place, NameHint(place, places)));
            CheckPieces(file, family, pieces);
        }
    }

    // Where something can be fastened in any of its stages.
    Names PlacesOn(const std::string& file, const std::string& family, const Json& recipe) {
        JsonWriter plain;  // without colours, which others look at
        plain.BeginObject();
        for (const char* part : {"body", "shape", "traits"}) plain.Key(part).Value(recipe[part].Text());
        const Json line = Json::Parse(plain.EndObject().Text(), file);
        // A family that the species don't know gets 0 here, so the loop never runs and the places
        // stay empty.
        const int stages = stages_[family];
        Names places;
        for (int stage = 1; stage <= stages; stage++) {
            const Recipe bare(line, family, "", stage, stages);
            const Recipe::Trait* pose = bare.Find("pose");
            const std::vector<std::string_view> known = Poses::NamesOf(bare.body);
            // A pose that the body can't do is reported and its stage skipped rather than built;
            // the other stages still give their places. Bodies that list no poses aren't checked
            // for them.
            if (pose != nullptr && !known.empty() && std::ranges::count(known, pose->kind) == 0) {
                Fail(file, recipe["traits"], family,
                     fmt::format("a {} can't do the pose \"{}\"{}", bare.body, pose->kind,
                                 Spelling::Hint(pose->kind, known)));
                continue;
            }
            Figure figure(bare, false);
            FindBodyPlan(bare.body)->build(figure);
            // Places of all stages are united, so a recipe may name one that only a single stage
            // has.
            for (const auto& [name, anchors] : figure.anchors) places.insert(name);
        }
        return places;
    }

    void CheckTrait(const std::string& file, const std::string& family, const Json& recipe, const std::string& trait,
                    const Names& places) {
        // The name up to the colon is enough to recognise a plain trait, which needs neither a
        // part nor a place.
        const std::string_view name = std::string_view(trait).substr(0, trait.find(':'));
        if (name.empty() || std::ranges::count(CreatureArt::PlainTraits, name) > 0) return;
        // "ears:fox" is looked up as "ears-fox", and the place found with it must then be among
        // those of the body.
        const auto part = parts_.find(PartOfTrait(trait));
        if (part == parts_.end()) {
            Fail(file, recipe["traits"], family,
                 fmt::format("there is no trait \"{}\"{}", trait, NameHint(trait, traits_)));
        } else if (!places.empty() && !places.contains(part->second)) {
            Fail(file, recipe["traits"], family,
                 fmt::format("\"{}\" belongs on the {}, and this body has none", trait, part->second));
        }
    }

    void CheckPieces(const std::string& file, const std::string& who, const Json& pieces) {
        for (const Json& line : pieces) {
            const PieceText piece(line.Text());
            std::string problem = Props::WhyUnknown(piece);
            const std::string_view outline = piece.Word("o");
            // Outlines are looked at only when Props has no complaint, so a line is reported once
            // at most.
            if (problem.empty() && piece.Has("o") && !outlines_.contains(outline))
                problem = fmt::format("there is no outline \"{}\"{}", outline, NameHint(outline, outlines_));
            if (!problem.empty()) Fail(file, line, who, problem);
        }
    }

    ContentSource& findings_;
    ContentSource source_;
    // traits_ is written with colons and serves the hints only; whether a trait exists is decided
    // by parts_.
    Names outlines_, traits_;
    std::map<std::string, int> stages_;                      // of families
    std::map<std::string, std::string, std::less<>> parts_;  // and where they belong
};

}  // namespace

void CreatureNames::Check(ContentSource& source) {
    NameCheck(source).Run();
}
