/*
 * Goes through the vouchers line by line: a line with "==" opens a voucher, and the lines below it
 * are its commands until the next such line or the end. WhyNoCode judges an opening line;
 * WhyNoCommand looks a command up in VoucherForms and gives its fields to WhyNoField. These three
 * return the problem as text, or "" for none, and Run alone knows the line number and reports it.
 */
#include "tools/checks/VoucherCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/core/SwitchNumbers.h"
#include "game/data/VoucherForms.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"

namespace {

constexpr const char* Vouchers = "vouchers.txt";
constexpr size_t CodeLength = 9;  // as many as the game's keypad takes
constexpr int HighestLevel = 999;

// What is wrong with a field of a command; "" for nothing.
std::string WhyNoField(const std::string& word, const std::string& kinds, NameBook& names) {
    // A word that is no number becomes 0, which the lower bound of 1 then refuses. Only "number"
    // has to parse again, because there 0 is a good value.
    const int number = Numbers::ParseInt(word).value_or(0);
    const auto want = [&](bool fits, std::string_view what) {
        return fits ? "" : fmt::format("\"{}\" is no {}", word, what);
    };
    if (kinds == "item" || kinds == "species") return names.Check(kinds, word);
    if (kinds == "number") return want(Numbers::ParseInt(word).has_value(), "number");
    if (kinds == "amount") return want(number >= 1, "amount");
    if (kinds == "level") return want(number >= 1 && number <= HighestLevel, "level");
    if (kinds == "switch") return want(number >= 1 && number <= SwitchNumbers::Last, "switch that stories keep");
    // A kind that is neither known above nor a choice takes any word but an empty one.
    if (kinds.find('|') == kinds.npos) return want(!word.empty(), kinds);
    const std::vector<std::string> words = Text::Split(kinds, '|');
    const bool isOne = std::ranges::find(words, word) != words.end();
    return isOne ? "" : fmt::format("\"{}\" is neither \"{}\" nor \"{}\"", word, words[0], words[1]);
}

std::string WhyNoCommand(const std::string& line, NameBook& names) {
    const std::vector<std::string> words = Text::Split(Text::LowerAscii(line), ',');
    const auto* form = std::ranges::find(VoucherForms, std::string_view(words[0]), &VoucherForm::name);
    if (form == std::end(VoucherForms)) {
        std::vector<std::string_view> known;
        for (const VoucherForm& one : VoucherForms) known.push_back(one.name);
        return fmt::format("vouchers know no command \"{}\"{}", words[0], Spelling::Hint(words[0], known));
    }
    // Fields "item [amount]" of a command "x" are shown as "x,item,[amount]".
    const std::string whole = fmt::format("it is written \"{}{}{}\"", form->name, form->fields.empty() ? "" : ",",
                                          Text::Replace(form->fields, " ", ","));
    // A form without fields gets an empty list by hand, so it expects nothing, whatever Split
    // makes of an empty text.
    std::vector<std::string> fields =
        form->fields.empty() ? std::vector<std::string>() : Text::Split(form->fields, ' ');
    // The front of fields is what the next word must be, and it is removed once filled. For "item
    // [amount]" the first word is checked as an item, the second as an amount, and a third finds
    // the list empty.
    for (size_t i = 1; i < words.size(); i++) {
        if (fields.empty()) return fmt::format("\"{}\" can't stand here; {}", words[i], whole);
        std::string kinds = fields.front();
        const bool repeats = kinds.ends_with("...");
        if (repeats) kinds.resize(kinds.size() - 3);
        // The dots stand outside the brackets, so they must go first: "[item]..." becomes "[item]"
        // and then "item".
        if (kinds.starts_with('[')) kinds = kinds.substr(1, kinds.size() - 2);
        if (std::string problem = WhyNoField(words[i], kinds, names); !problem.empty()) return problem;
        // A repeating field stays in front and takes all words that follow. It is removed with the
        // last word, or else it would be reported as lacking.
        if (!repeats || i + 1 == words.size()) fields.erase(fields.begin());
    }
    // Only the first unfilled field is looked at, so in a form the optional ones must stand behind
    // the needed ones.
    if (fields.empty() || fields.front().starts_with('[')) return "";
    return fmt::format("\"{}\" lacks the {}; {}", words[0], Text::Replace(fields.front(), "|", " or "), whole);
}

std::string WhyNoCode(const std::vector<std::string>& words) {
    if (words.size() != 3 || (words[2] != "once" && words[2] != "always"))
        return "a voucher begins like \"== 123456789 once\", or \"always\"";
    const bool isCode = words[1].size() == CodeLength && words[1].find_first_not_of("0123456789") == words[1].npos;
    return isCode ? "" : fmt::format("\"{}\" is no code: it needs {} digits", words[1], CodeLength);
}

}  // namespace

void VoucherCheck::Run(ContentSource& source, NameBook& names) {
    std::map<std::string, int> codes;
    std::string code;
    // While begin is 0 no voucher has been opened yet.
    int number = 0, begin = 0;
    // True from a good opening line until the first command below it.
    bool isEmpty = false;
    const auto end = [&] {
        if (isEmpty) source.Fail(Vouchers, begin, fmt::format("the voucher {} gives nothing", code));
    };
    for (const std::string& raw : Text::Split(source.ReadText(Vouchers), '\n')) {
        number++;
        const std::string line(Text::Trim(raw));
        if (line.empty() || line.starts_with('#')) continue;
        if (!line.starts_with("==")) {
            // Even a wrong command counts as content, so its voucher isn't also said to give
            // nothing.
            isEmpty = false;
            const std::string problem = begin == 0 ? "belongs to no voucher" : WhyNoCommand(line, names);
            if (!problem.empty()) source.Fail(Vouchers, number, problem);
            continue;
        }
        // Must come before code and begin are set anew, since it reports the voucher that ends
        // here.
        end();
        const std::vector<std::string> words = Text::Split(line, ' ');
        const std::string problem = WhyNoCode(words);
        begin = number;
        // After a bad opening line this is false, so no second finding follows for the same
        // voucher; begin is set nevertheless, and the commands below are still checked.
        isEmpty = problem.empty();
        code = isEmpty ? words[1] : "";
        if (!isEmpty) {
            source.Fail(Vouchers, number, problem);
        } else if (const auto [known, isNew] = codes.emplace(code, number); !isNew) {
            source.Fail(Vouchers, number, fmt::format("the code {} is that of line {}", code, known->second));
        }
    }
    // No opening line follows the last voucher, so it is closed here.
    end();
}
