/*
 * Makes the item table and the string files from one ItemBook. Make writes a record for each item
 * first, then ItemTexts joins the items with their blocks of text by key. Its constructor loads
 * both text files, and Write goes through the items and afterwards looks for blocks that no item
 * has claimed. A language is known by its index in languages_, which is also its place in the
 * texts of a block and in a StringFile, so the three have to keep the same order.
 */
#include "tools/world/ItemTable.h"

#include <fmt/format.h>

#include <map>

#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/ItemBook.h"
#include "tools/world/StringFile.h"
#include "tools/world/TextBlocks.h"

namespace {

constexpr const char* TextsOfItems = "items/texts.txt";
constexpr const char* LinesFile = "items/lines.txt";

// Where the game looks for the texts of an item, and what stands there. Two lines are kept a second time in a folder
// from which one event command reads.
constexpr const char* ItemFolder = "items-patch-1/";
constexpr const char* EventFolder = "items/";
struct Place {
    int line;
    const char* text;  // a block of items/lines.txt
};
constexpr Place CommonLines[] = {{6, "receive"},   {7, "receive-many"}, {8, "find"},
                                 {9, "find-many"}, {11, "not-needed"},  {12, "used"},
                                 {13, "used"},     {14, "worn"},        {15, "not-worn"}};
constexpr Place EventLines[] = {{4, "find"}, {5, "find-many"}};
// The lines that CommonLines fills with "used". An item with a fourth field in its text has its
// own wording there.
constexpr int UsedLines[] = {12, 13};

void WriteRecord(JsonWriter& writer, const ItemBook::Item& item) {
    // The record's own value wins, and the section's is the default for records that say nothing.
    // With "found" true in the section and false in the record, the flag is left out, since only
    // true flags are written.
    auto applies = [&](const char* key) { return item.record[key].Bool(item.section[key].Bool()); };
    writer.Key(item.id).BeginObject();
    writer.Key("category").Value(item.category).Key("serialization").Value(item.code);
    // Items without effect numbers get no "effectvalues" key at all, not an empty array.
    if (!item.values.empty()) {
        writer.Key("effectvalues").BeginArray();
        for (int value : item.values) writer.Value(value);
        writer.EndArray();
    }
    if (applies("equippable")) writer.Key("equippable").Value(true);
    if (applies("worn")) writer.Key("equipped_by_default").Value(true);
    if (applies("copied")) writer.Key("can_cm_copy").Value(true);
    if (applies("found")) writer.Key("can_randomizer_find").Value(true);
    writer.EndObject();
}

// The texts of the items in one language.
class ItemTexts {
  public:
    // The languages are read before the blocks, which need them to sort their texts by language.
    ItemTexts(ContentSource& source, const ItemBook& book)
        : source_(source), book_(book), languages_(ReadLanguages(source)) {
        for (TextBlock& block : ReadTextBlocks(source, LinesFile, languages_))
            lines_[block.key] = std::move(block.texts);
        // std::move alone takes nothing yet, so the key is still whole when the map looks it up. A
        // later block with the same key replaces the earlier one.
        for (TextBlock& block : ReadTextBlocks(source, TextsOfItems, languages_)) texts_[block.key] = std::move(block);
    }

    void Write() {
        for (const ItemBook::Item& item : book_.Items()) {
            // All grades of a record share one block: "core-greed-max" looks up "core-greed", yet
            // gets string files under its own id.
            auto found = texts_.find(item.text);
            if (found == texts_.end())
                source_.Fail("items/items.json", item.record.Line(), fmt::format("{} has no texts", item.text));
            else
                WriteItem(item, found->second);
            told_[item.text] = true;
        }
        // Runs after all items are marked. A key that is not in told_ yet is created there as
        // false and so counts as unclaimed.
        for (const auto& [key, block] : texts_)
            if (!told_[key]) source_.Fail(TextsOfItems, block.line, fmt::format("there is no item \"{}\"", key));
    }

  private:
    // As it is counted: "Jar of Honey", "Jars of Honey".
    struct Names {
        std::string one;
        std::string many;
    };

    // The second field gives the plural, "=" when it is the same as the name, or both forms. "Jar
    // of Honey / Jars of Honey" is split at position 12, and the plural starts at 15, behind the
    // three characters of the separator.
    static Names Count(const std::string& name, const std::string& forms) {
        constexpr std::string_view Between = " / ";
        const size_t between = forms.find(Between);
        if (between == forms.npos) return {name, forms == "=" ? name : forms};
        return {forms.substr(0, between), forms.substr(between + Between.size())};
    }

    void WriteItem(const ItemBook::Item& item, const TextBlock& block) {
        StringFile file(ItemFolder + item.id, languages_);
        StringFile eventFile(EventFolder + item.id, languages_);
        for (size_t i = 0; i < languages_.size(); i++) {
            std::vector<std::string> fields = SplitFields(block.texts[i]);
            // A text with too few fields costs only its own language; the others are still set and
            // both files written.
            if (fields.size() < 3) {
                source_.Fail(TextsOfItems, block.line, "a text is no \"name | plural | description\"");
                continue;
            }
            // The grade "max" turns the name "Greed Core" into "Greed Core MAX", in the title as
            // well as in both counted forms.
            std::string grade = item.grade.empty() ? "" : " " + Text::Upper(item.grade);
            Names names = Count(fields[0], fields[1]);
            names.one += grade;
            names.many += grade;
            file.Set(i, 1, fields[0] + grade);
            file.Set(i, 2, names.many);
            file.Set(i, 3, fields[2]);
            for (const Place& place : CommonLines) file.Set(i, place.line, Line(item, place.text, i, names));
            // Has to follow the common lines, because it sets 12 and 13 once more.
            if (fields.size() > 3)
                for (int line : UsedLines) file.Set(i, line, fields[3]);
            for (const Place& place : EventLines) eventFile.Set(i, place.line, Line(item, place.text, i, names));
        }
        file.Write(source_.Output());
        eventFile.Write(source_.Output());
    }

    // An item or a category can have its own form of a line.
    std::string Line(const ItemBook::Item& item, const std::string& key, size_t language, const Names& names) {
        // The most special block comes first: for the key "find", an item "core-greed-max" of the
        // category "cores" tries "find core-greed-max", then "find cores", then "find".
        for (const std::string& block : {key + ' ' + item.id, key + ' ' + item.category, key}) {
            const auto found = lines_.find(block);
            if (found == lines_.end()) continue;
            return Text::Replace(Text::Replace(found->second[language], "{one}", names.one), "{many}", names.many);
        }
        // A line without any block stays empty and gives no finding.
        return {};
    }

    // Source and book are only borrowed and must outlive this object; Make uses it up within one
    // statement.
    ContentSource& source_;
    const ItemBook& book_;
    std::vector<Language> languages_;
    // Key of a block in the lines file to its texts, one for each language.
    std::map<std::string, std::vector<std::string>> lines_;
    std::map<std::string, TextBlock> texts_;
    // Items met by Write, by the key of their texts, whether or not a block was found.
    std::map<std::string, bool> told_;
};

}  // namespace

void ItemTable::Make(ContentSource& source) {
    ItemBook book(source);
    JsonWriter writer;
    writer.BeginObject();
    for (const ItemBook::Item& item : book.Items()) WriteRecord(writer, item);
    writer.EndObject();
    source.Output().Add("migrated/metadata/items.json", writer.Text());
    ItemTexts(source, book).Write();
}
