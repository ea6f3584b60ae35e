/*
 * Splits one line of a part's text in the constructor and hands the pieces out afterwards as
 * words, numbers, triples or groups. Values stay text until a reader asks for them, so a key has
 * no fixed type. The list readers share ReadNumbers().
 */
#include "tools/art/PieceText.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

PieceText::PieceText(std::string_view line) {
    for (const std::string& word : Text::Split(line, ' ')) {
        if (word.empty()) continue;
        const size_t sign = word.find('=');
        if (shape_.empty()) {
            joins_ = word[0] == '+';
            shape_ = word.substr(joins_ ? 1 : 0);
        } else if (sign == std::string::npos) {
            // A word without a sign is a flag: "flat" is found by Has() and reads as "1".
            values_[word] = "1";
        } else if (word.compare(0, sign, "m") == 0) {
            markings_.push_back(word.substr(sign + 1));
        } else {
            // A key given twice keeps its last value, while markings gather in order.
            values_[word.substr(0, sign)] = word.substr(sign + 1);
        }
    }
}

std::string_view PieceText::Word(std::string_view key, std::string_view otherwise) const {
    // The view points into values_ or at the caller's own text, so it must not outlive either.
    const auto found = values_.find(key);
    return found == values_.end() ? otherwise : std::string_view(found->second);
}

float PieceText::Number(std::string_view key, float otherwise) const {
    const auto found = values_.find(key);
    return found == values_.end() ? otherwise : Numbers::FloatOr(found->second, otherwise);
}

std::vector<float> PieceText::ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    // "@" separates just as a comma does: "5,.3@2" holds three numbers.
    for (const std::string& piece : Text::Split(Text::Replace(text, "@", ","), ',')) {
        numbers.push_back(Numbers::FloatOr(piece));
    }
    return numbers;
}

std::vector<float> PieceText::Numbers(std::string_view key) const {
    return Has(key) ? ReadNumbers(Word(key)) : std::vector<float>();
}

Vec3 PieceText::Triple(std::string_view key, Vec3 otherwise) const {
    const std::vector<float> numbers = Numbers(key);
    if (numbers.size() == 1) return {numbers[0], numbers[0], numbers[0]};
    return numbers.size() == 3 ? Vec3{numbers[0], numbers[1], numbers[2]} : otherwise;
}

std::vector<std::vector<float>> PieceText::Groups(std::string_view key) const {
    std::vector<std::vector<float>> groups;
    if (!Has(key)) return groups;
    for (std::string& group : Text::Split(Word(key), '/')) {
        // "0,1,2!/3" gives {0,1,2,1} and {3}.
        const bool isMarked = !group.empty() && group.back() == '!';
        if (isMarked) group.pop_back();
        groups.push_back(ReadNumbers(group));
        if (isMarked) groups.back().push_back(1);
    }
    return groups;
}
