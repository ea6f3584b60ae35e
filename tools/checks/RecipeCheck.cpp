/*
 * Holds creature recipes in memory and goes over them twice: the first pass gathers which sizes
 * occur, the second weighs each recipe's colours, sizes and shape names against what was gathered.
 * Visit is the walk that both passes share; it cuts the strings of a recipe into words of name and
 * value and hands each to Learn or Judge. Traits are compared last and apart from that, by
 * counting how often each is written. Whatever is wrong goes to source_.Fail with file and line,
 * and the walk goes on.
 */
#include "tools/checks/RecipeCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/art/CreatureArt.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Folder = "art/creatures";
// These colours follow from others where a recipe doesn't name them; "own" is that of the body below.
constexpr std::string_view GivenColors[] = {"belly", "dark", "accent", "horn",  "glow", "eye",  "ink",
                                            "nose",  "wing", "mane",   "shell", "leg",  "leaf", "own"};
// Of a piece: sizes, and how many of it there are.
constexpr std::string_view Sizes[] = {"r", "h", "s", "t", "row", "fan", "wreath", "spine", "n"};
// A factor: where the largest of the others is 2, a size of 6 still passes and 6.1 doesn't.
constexpr double FarFromOthers = 3;
constexpr std::string_view Bodily = "bulk";  // nothing stands without it

// A word such as "coat@3=902020" without its stage.
struct Value {
    std::string name, text;
};
// Words without "=" are dropped silently. The name ends at "@" or "=", whichever comes first, so
// "coat@3=902020" gives "coat" and "902020", while an "@" behind the sign stays in the text.
std::vector<Value> ValuesOf(std::string_view words) {
    std::vector<Value> values;
    for (const std::string& word : Text::Split(words, ' ')) {
        const size_t sign = word.find('=');
        if (sign != word.npos)
            values.push_back({word.substr(0, std::min(word.find('@'), sign)), word.substr(sign + 1)});
    }
    return values;
}

bool IsHex(std::string_view text) {
    return text.size() == 6 && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

// One letter too many, too few or another one, or two that changed places.
bool IsOneSlip(std::string_view one, std::string_view other) {
    // Takes away what both have in common, first in front and then behind, so only the difference
    // is left. "cat" and "cart" leave "" and "r", which is one slip. Two equal words leave nothing
    // and count as a slip too, so callers must rule that out themselves.
    while (!one.empty() && !other.empty() && one.front() == other.front()) {
        one.remove_prefix(1);
        other.remove_prefix(1);
    }
    while (!one.empty() && !other.empty() && one.back() == other.back()) {
        one.remove_suffix(1);
        other.remove_suffix(1);
    }
    // "form" and "from" leave "or" and "ro" here.
    const bool isSwap = one.size() == 2 && other.size() == 2 && one[0] == other[1] && one[1] == other[0];
    return isSwap || (one.size() <= 1 && other.size() <= 1);
}

class RecipeChecker {
  public:
    explicit RecipeChecker(ContentSource& source) : source_(source) {}

    void Run() {
        for (const std::string& file : source_.List(Folder, ".json")) {
            // Cuts off the folder and its slash, so "art/creatures/cats.json" becomes "cats.json".
            // The view points into file and lives only as long as this turn of the loop.
            const std::string_view name = std::string_view(file).substr(Folder.size() + 1);
            if (name == "outlines.json" || name.starts_with("parts")) continue;
            for (const auto& [family, recipe] : source_.Unheard().ReadJson(file).Members())
                recipes_.push_back({file, std::string(family), recipe});
        }
        // Somebody's own slip must not count as what others do, so all are read before any is judged.
        for (const Recipe& one : recipes_) Visit(one, &RecipeChecker::Learn);
        // Judge looks sizes up with at(), which throws for a name that was never learnt. It relies
        // on Learn having seen the same recipes with the same rules for what is a size.
        for (const Recipe& one : recipes_) Visit(one, &RecipeChecker::Judge);
        CheckTraits();
    }

  private:
    struct Recipe {
        std::string file, family;
        Json recipe;
    };
    // Decides how a value is read: a Color must be six digits, a Shape is one size whatever its
    // name, and of a Piece only the names in Sizes are measured.
    enum class Kind { Color, Shape, Piece };
    using Step = void (RecipeChecker::*)(const Recipe& recipe, const Json& place, Kind kind, const Value& value);

    void Visit(const Recipe& one, Step step) {
        const Json colors = one.recipe["colors"], shape = one.recipe["shape"];
        names_.clear();
        // All names must be in the set before the first piece is judged, since pieces may refer to
        // them. The set is emptied for each recipe, so nobody can borrow a colour that only
        // another family names.
        for (const Value& value : ValuesOf(colors.Text())) names_.insert(value.name);
        for (const Value& value : ValuesOf(colors.Text())) (this->*step)(one, colors, Kind::Color, value);
        for (const Value& value : ValuesOf(shape.Text())) (this->*step)(one, shape, Kind::Shape, value);
        // Pieces lie two levels deep. The piece itself is handed on as the place, so a finding
        // gets its line and not that of the whole recipe.
        for (const Json& place : one.recipe["pieces"]) {
            for (const Json& piece : place) {
                for (const Value& value : ValuesOf(piece.Text())) (this->*step)(one, piece, Kind::Piece, value);
            }
        }
    }

    // Those that are painted by the body, as "mouth:cat*1.2@2" without size and stage: their kinds stand in no list.
    static std::vector<std::string> TraitsOf(const Recipe& one) {
        std::vector<std::string> traits = Text::Split(one.recipe["traits"].Text(), ' ');
        // Without "*" or "@" the search gives npos, and the smaller of the two leaves the trait as
        // it is.
        for (std::string& trait : traits) trait.resize(std::min(trait.find_first_of("*@"), trait.size()));
        // The part before the colon decides: it stays only if PlainTraits has it, and "pose" goes
        // even then.
        std::erase_if(traits, [](const std::string& trait) {
            const std::string name = trait.substr(0, trait.find(':'));
            return name == "pose" || std::ranges::count(CreatureArt::PlainTraits, name) == 0;
        });
        return traits;
    }

    // One that only a single family has is a slip when it is nearly one that many have.
    void CheckTraits() {
        std::map<std::string, int> uses;
        for (const Recipe& one : recipes_) {
            for (const std::string& trait : TraitsOf(one)) ++uses[trait];
        }
        // Only traits written more than twice serve as models, so with "mouth:cat" three times a
        // single "mouth:cot" is a slip. The colon belongs to the prefix, which keeps "mouth:" from
        // being compared with other kinds. Without a colon npos + 1 wraps to 0, the prefix is
        // empty and every frequent trait is compared.
        const auto meant = [&uses](const std::string& trait) -> std::string {
            const std::string name = trait.substr(0, trait.find(':') + 1);
            for (const auto& [other, count] : uses) {
                if (count > 2 && other.starts_with(name) && IsOneSlip(trait, other)) return other;
            }
            return "";
        };
        for (const Recipe& one : recipes_) {
            for (const std::string& trait : TraitsOf(one)) {
                const std::string other = uses[trait] == 1 ? meant(trait) : "";
                if (!other.empty())
                    source_.Fail(
                        one.file, one.recipe["traits"].Line(),
                        fmt::format("{}: nobody else has \"{}\"; did you mean \"{}\"?", one.family, trait, other));
            }
        }
    }

    static bool IsSize(Kind kind, const std::string& name) {
        return kind == Kind::Shape || (kind == Kind::Piece && std::ranges::find(Sizes, name) != std::end(Sizes));
    }
    // In a piece "r=2,3" gives "2" and "3", and both are weighed as sizes of the same name. The
    // text of a shape is never split.
    static std::vector<std::string> NumbersOf(Kind kind, const Value& value) {
        return kind == Kind::Shape ? std::vector{value.text} : Text::Split(value.text, ',');
    }

    // Numbers that can't be read are passed over here without a word, because Judge complains of
    // them later.
    void Learn(const Recipe&, const Json&, Kind kind, const Value& value) {
        if (!IsSize(kind, value.name)) return;
        for (const std::string& number : NumbersOf(kind, value)) {
            if (const auto size = Numbers::ParseDouble(number)) sizes_[{kind, value.name}].push_back(*size);
        }
    }

    // Each value gets one finding at most, as every complaint returns at once.
    void Judge(const Recipe& one, const Json& place, Kind kind, const Value& value) {
        const auto fail = [&](std::string text) {
            source_.Fail(one.file, place.Line(), fmt::format("{}: {}", one.family, text));
        };
        if (kind == Kind::Color && !IsHex(value.text))
            return fail(
                fmt::format("\"{}\" is no colour; {} wants six digits, such as ffb347", value.text, value.name));
        if (kind == Kind::Piece && value.name == "c") return JudgeColor(value.text, fail);
        // Good colours end here as well, since a Color is never a size.
        if (!IsSize(kind, value.name)) return;
        for (const std::string& number : NumbersOf(kind, value)) {
            const auto size = Numbers::ParseDouble(number);
            if (!size)
                return fail(fmt::format("\"{}={}\" wants numbers with a point, such as 1.2", value.name, value.text));
            if (IsFar(kind, value.name, *size))
                return fail(fmt::format("\"{}={}\" is far from what all others have", value.name, value.text));
        }
        // Comes only after the number could be read, so Learn has an entry for this name and at()
        // finds it.
        if (kind == Kind::Shape) JudgeName(value.name, fail);
    }

    // Three times as large as with anybody else; one that is as large may be the slip itself.
    bool IsFar(Kind kind, const std::string& name, double own) const {
        if (name == Bodily && own <= 0) return true;
        double most = 0;
        bool isFound = false;
        for (const double size : sizes_.at({kind, name})) {
            // The own size is among those learnt, so it is left out once; a second one just as
            // large counts as somebody else's. With 1, 1.2 and 4 the 4 is held against 1.2 and is
            // far, as it exceeds 3.6. With another 4 in the list it is not.
            if (size == own && !std::exchange(isFound, true)) continue;
            most = std::max(most, size);
        }
        // Where nobody else has the size, or all others are zero or less, there is nothing to
        // compare with and any size passes. Only large ones are caught, not small ones.
        return most > 0 && own > most * FarFromOthers;
    }

    template <class Fail>
    void JudgeColor(std::string_view color, const Fail& fail) const {
        // What follows "+" or "-" is no part of the name: "coat+2" is looked up as "coat".
        color = color.substr(0, std::min(color.find_first_of("+-"), color.size()));
        if (IsHex(color) || names_.contains(color) || std::ranges::find(GivenColors, color) != std::end(GivenColors))
            return;
        std::vector<std::string_view> known(names_.begin(), names_.end());
        known.insert(known.end(), std::begin(GivenColors), std::end(GivenColors));
        fail(fmt::format("there is no colour \"{}\"{}", color, Spelling::Hint(color, known)));
    }

    // New measures are welcome, but not those that are nearly an old one.
    template <class Fail>
    void JudgeName(const std::string& name, const Fail& fail) const {
        // The name's own size is always in the list, so more than one means that it was written
        // elsewhere too.
        if (sizes_.at({Kind::Shape, name}).size() > 1) return;
        std::vector<std::string_view> known;
        for (const auto& [key, sizes] : sizes_) {
            if (key.first == Kind::Shape && sizes.size() > 1) known.push_back(key.second);
        }
        const std::string hint = Spelling::Hint(name, known);
        // No hint means that no known name is near, and then the shape passes as a new measure.
        if (!hint.empty()) fail(fmt::format("nobody else has a shape \"{}\"{}", name, hint));
    }

    ContentSource& source_;
    std::vector<Recipe> recipes_;
    std::set<std::string, std::less<>> names_;  // of the present recipe's colours
    // The kind is part of the key, so "h" of a shape and "h" of a piece are never compared with
    // each other.
    std::map<std::pair<Kind, std::string>, std::vector<double>> sizes_;
};

}  // namespace

void RecipeCheck::Run(ContentSource& source) {
    RecipeChecker(source).Run();
}
