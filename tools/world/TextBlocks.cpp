/*
 * Turns a source with all languages side by side into a list of blocks, one for each key. The
 * reader goes through the lines once and keeps one block open, the last in its list, to which
 * translations are added until the next key, section or the end of the source closes it. Closing
 * is when missing languages are reported, so whatever starts something new has to call Finish()
 * first.
 */
#include "tools/world/TextBlocks.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <utility>

#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr size_t LetterCount = 2;  // of a language's code

// "texts/ui/menu.txt" gives "menu". Without a slash, npos + 1 wraps to 0 and nothing is cut off in
// front.
std::string BareName(std::string_view path) {
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

// Reads one source line by line.
class BlockReader {
  public:
    BlockReader(ContentSource& source, std::string_view name, const std::vector<Language>& languages)
        : source_(source), name_(name), languages_(languages), section_(BareName(name)) {}

    std::vector<TextBlock> Read() {
        for (const std::string& raw : Text::Split(source_.ReadText(name_), '\n')) {
            line_++;
            std::string_view text = Text::Trim(raw);
            // A comment needs a blank behind its sign, so "#12" is read as a key.
            if (text.empty() || text == "#" || text.starts_with("# ")) continue;
            if (text.starts_with("== "))
                BeginSection(text.substr(3));
            else if (!ReadTranslation(text))
                Begin(text);
        }
        // No key follows the last block, so it is closed here.
        Finish();
        // Leaves the reader without its blocks: Read() is meant for one call.
        return std::move(blocks_);
    }

  private:
    void BeginSection(std::string_view name) {
        Finish();
        section_ = Text::Trim(name);
    }

    // What is lost with such a line isn't worth telling.
    void FailToRead(std::string text) { source_.FailToRead(name_, line_, std::move(text)); }

    void Begin(std::string_view key) {
        // A blank right after two characters looks like a language code, as in "xx Hello", so a
        // key can't have one there. The open block stays open, and translations after this line
        // still go to it.
        if (key.find(' ') == LetterCount)
            return FailToRead(fmt::format("\"{}\" is no language", key.substr(0, LetterCount)));
        Finish();
        // A line break can't occur within a line, so section and key can't run together into
        // another pair. The set covers the whole source, which finds a double even when a section
        // is taken up again later. The second block is reported but still added.
        if (!keys_.insert(section_ + '\n' + std::string(key)).second)
            source_.Fail(name_, line_, fmt::format("\"{}\" occurs a second time", key));
        blocks_.push_back({section_, std::string(key), line_, std::vector<std::string>(languages_.size())});
        given_.assign(languages_.size(), false);
    }

    // Returns false if the line doesn't start with a known language or "all"; Read() then takes it
    // for a key.
    bool ReadTranslation(std::string_view text) {
        std::string_view code = text.substr(0, text.find(' '));
        bool isForAll = code == "all";
        bool isTranslation = isForAll || std::ranges::find(languages_, code, &Language::code) != languages_.end();
        // True even though the text is dropped, or the line would be taken for a key.
        if (isTranslation && given_.empty()) {
            // Told once: its translations lack the same.
            if (!std::exchange(isAstray_, true))
                FailToRead(fmt::format("nothing says what \"{}\" belongs to: its number is missing", text));
            return true;
        }
        for (size_t i = 0; i < languages_.size(); i++) {
            if (!isForAll && languages_[i].code != code) continue;
            // The later text replaces the earlier one. "all" followed by "en" is reported as well.
            if (given_[i]) source_.Fail(name_, line_, fmt::format("a second text in {}", languages_[i].id));
            blocks_.back().texts[i] = Text::Trim(text.substr(code.size()));
            given_[i] = true;
        }
        return isTranslation;
    }

    // Does nothing when no block is open, so it may be called twice in a row.
    void Finish() {
        for (size_t i = 0; i < given_.size(); i++)
            if (!given_[i])
                source_.Fail(name_, blocks_.back().line,
                             fmt::format("\"{}\" has no text in {}", blocks_.back().key, languages_[i].id));
        given_.clear();
        isAstray_ = false;
    }

    // The source, name and languages belong to the caller and must last as long as the reader.
    ContentSource& source_;
    std::string_view name_;
    const std::vector<Language>& languages_;
    std::string section_;
    int line_ = 0;
    std::vector<TextBlock> blocks_;
    std::vector<bool> given_;  // to the present block; empty: there is none
    bool isAstray_ = false;
    std::set<std::string> keys_;
};

}  // namespace

std::vector<TextBlock> ReadTextBlocks(ContentSource& source, std::string_view name,
                                      const std::vector<Language>& languages) {
    return BlockReader(source, name, languages).Read();
}

std::vector<std::string> SplitFields(std::string_view text) {
    std::vector<std::string> fields;
    for (const std::string& field : Text::Split(text, '|')) fields.emplace_back(Text::Trim(field));
    return fields;
}
