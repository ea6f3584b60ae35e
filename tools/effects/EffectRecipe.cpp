/*
 * Turns the text of recipe files into palettes and recipes, and works out values that change over
 * time. Book::Read goes through the text once and tells by the start of a line whether it is a
 * palette, the head of a recipe or a layer; a layer joins the recipe whose head came last. Names
 * are looked up at once, so a palette or a recipe must stand above the head that uses it, or come
 * from an earlier call on the same Book.
 */
#include "tools/effects/EffectRecipe.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr std::string_view PaletteMark = "palette";

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words = Text::Split(text, ' ');
    std::erase(words, "");
    return words;
}

// A word without "=" is all key and has an empty value. Both views point into the word, which must
// outlive them.
std::pair<std::string_view, std::string_view> KeyAndValue(std::string_view word) {
    const size_t equals = std::min(word.find('='), word.size());
    return {word.substr(0, equals), word.substr(std::min(equals + 1, word.size()))};
}

// "1-12*5,13-20/2": stretches of frames, some of them several times, some with each frame held.
bool ReadOrder(std::string_view text, std::vector<int>& order) {
    for (const std::string& part : Text::Split(text, ',')) {
        const std::string_view stretch = std::string_view(part).substr(0, part.find_first_of("*/"));
        const bool isPlain = stretch.size() == part.size();
        const int number = isPlain ? 1 : Numbers::IntOr(part.substr(stretch.size() + 1));
        const bool holds = !isPlain && part[stretch.size()] == '/';
        // "1-12*5" runs from 1 to 12 five times and adds 60 entries; "13-20/2" runs once and adds
        // each frame twice: 13, 13, 14, 14 and so on.
        const int times = holds ? 1 : number, held = holds ? number : 1;
        const size_t dash = stretch.find('-');
        const int first = Numbers::IntOr(stretch.substr(0, dash));
        const int last = dash == stretch.npos ? first : Numbers::IntOr(stretch.substr(dash + 1));
        if (first < 1 || last < first || number < 1) return false;
        for (int time = 0; time < times; time++) {
            for (int frame = first; frame <= last; frame++) order.insert(order.end(), static_cast<size_t>(held), frame);
        }
    }
    return true;
}

bool ReadSize(std::string_view text, EffectRecipe& recipe) {
    // Without an "x" cross is the length of the text and the picture is square: "900" gives 900 by
    // 900.
    const size_t cross = std::min(text.find('x'), text.size());
    recipe.width = Numbers::IntOr(text.substr(0, cross));
    recipe.height = cross == text.size() ? recipe.width : Numbers::IntOr(text.substr(cross + 1));
    return recipe.width > 0 && recipe.height > 0;
}

bool ReadPalette(const std::vector<std::string>& words, EffectRecipe::Book& book) {
    if (words.size() != 7) return false;
    // Filled aside, so that a bad colour leaves the book as it was.
    EffectRecipe::Palette palette;
    for (size_t i = 0; i < palette.size(); i++) {
        const auto color = Color::FromHex(words[i + 2]);
        if (!color) return false;
        palette[i] = *color;
    }
    book.palettes[words[1]] = palette;
    return true;
}

bool ReadSetting(std::string_view word, EffectRecipe& recipe, const EffectRecipe::Book& book) {
    const auto [key, value] = KeyAndValue(word);
    if (key == "size") return ReadSize(value, recipe);
    if (key == "frames") return (recipe.frames = Numbers::IntOr(value)) > 0;
    if (key == "fine") return (recipe.fineness = Numbers::FloatOr(value)) > 0;
    // A copy made by "like" may have brought an order along, and ReadOrder only appends.
    if (key == "order") return recipe.order.clear(), ReadOrder(value, recipe.order);
    if (key == "cycle") return recipe.cycles = true;
    if (key == "colors") {
        const auto found = book.palettes.find(value);
        if (found == book.palettes.end()) return false;
        recipe.palette = found->second;
        return true;
    }
    return false;
}

// `"_name" like=_other size=900 frames=12 colors=fire`; what comes first is overruled by what follows. Returns the word
// that can't be understood, or nothing.
std::string ReadHead(std::string_view text, EffectRecipe& recipe, const EffectRecipe::Book& book) {
    const size_t end = text.find('"', 1);
    if (end == text.npos) return std::string(text);
    const std::string name(text.substr(1, end - 1));
    for (const std::string& word : Words(text.substr(end + 1))) {
        const auto [key, value] = KeyAndValue(word);
        if (key == "like") {
            // Words are split at spaces, so a name with spaces is written with "~" here.
            const auto found = book.recipes.find(Text::Replace(value, "~", " "));
            if (found == book.recipes.end()) return word;
            // Replaces the whole recipe, with its layers and the settings read so far, so "like"
            // belongs before the settings that differ.
            recipe = found->second;
        } else if (!ReadSetting(word, recipe, book)) {
            return word;
        }
    }
    // Set last, because "like" copies the other recipe's name too.
    recipe.name = name;
    return "";
}

EffectRecipe::Layer ReadLayer(std::string_view text) {
    EffectRecipe::Layer layer;
    layer.text = text;
    for (const std::string& word : Words(text)) {
        if (layer.shape.empty()) {
            layer.shape = word;
            continue;
        }
        const auto [key, value] = KeyAndValue(word);
        // A bare word counts as the number 1, a value that Track::Read takes becomes a track, and
        // anything else stays text. A failed read may leave stations behind, hence a fresh track
        // for each word.
        Track track;
        if (value.empty())
            layer.numbers[std::string(key)] = Track(1);
        else if (Track::Read(value, track))
            layer.numbers[std::string(key)] = track;
        else
            layer.words[std::string(key)] = value;
    }
    return layer;
}

}  // namespace

// On false the track is empty or half read and must not be used, as At needs at least one station.
bool Track::Read(std::string_view text, Track& into) {
    into.stations_.clear();
    for (const std::string& part : Text::Split(text, '>')) {
        const auto number = Numbers::ParseDouble(part);
        if (!number) return false;
        into.stations_.push_back(static_cast<float>(*number));
    }
    return true;
}

float Track::At(float time) const {
    const int last = static_cast<int>(stations_.size()) - 1;
    if (last == 0) return stations_[0];
    const float place = std::clamp(time, 0.0f, 1.0f) * static_cast<float>(last);
    // At time 1 place equals last; holding from at last - 1 makes t 1 and gives exactly the last
    // station.
    const int from = std::min(static_cast<int>(place), last - 1);
    const float t = place - static_cast<float>(from);
    const auto at = [&](int i) { return stations_[std::clamp(i, 0, last)]; };
    if (last == 1) return at(0) + (at(1) - at(0)) * t;
    // A smooth curve through all stations.
    const float a = at(from), b = at(from + 1);
    const float inA = (b - at(from - 1)) / 2, inB = (at(from + 2) - a) / 2;
    const float t2 = t * t, t3 = t2 * t;
    // For 40>220>180 at time 0.25, t is 0.5 and the slopes are 90 and 70, which gives 20 + 11.25 +
    // 110 - 8.75 = 132.5.
    return (2 * t3 - 3 * t2 + 1) * a + (t3 - 2 * t2 + t) * inA + (3 * t2 - 2 * t3) * b + (t3 - t2) * inB;
}

void EffectRecipe::Book::Read(std::string_view text, const Complaint& complain) {
    // Points into the map, whose entries keep their place when others are added.
    EffectRecipe* recipe = nullptr;
    EffectRecipe unreadable;  // takes the lines below a damaged head
    int number = 0;
    for (const std::string& line : Text::Split(text, '\n')) {
        number++;
        if (Text::IsBlank(line) || line[0] == '#') continue;
        if (line.starts_with(PaletteMark)) {
            if (!ReadPalette(Words(line), *this)) complain(number, "a palette is a name and five colours");
        } else if (line[0] == '"') {
            EffectRecipe read;
            if (const std::string word = ReadHead(line, read, *this); !word.empty()) {
                complain(number, "nobody knows what \"" + word + "\" means here");
                recipe = &unreadable;
                continue;
            }
            if (recipes.contains(read.name)) complain(number, "these pictures were drawn before");
            // Comes after ReadHead, since "like" copies the other recipe's line as well.
            read.line = number;
            recipe = &recipes.insert_or_assign(read.name, read).first->second;
        } else if (line[0] == ' ' && recipe != nullptr) {
            recipe->layers.push_back(ReadLayer(line));
        } else {
            complain(number, "this line belongs to nothing");
        }
    }
}
