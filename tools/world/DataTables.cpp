#include "DataTables.h"

#include "ContentSource.h"
#include "Numbers.h"
#include "Text.h"
#include "TextBlocks.h"

namespace {

constexpr std::string_view FOLDER = "data/";
constexpr const char* SPEAKERS = "texts/ui-patch-112/nameboxes.txt";

// Events name their speakers in the first language; the game finds the line of the name and shows its translation.
std::string SpeakerNames(ContentSource& source) {
    std::vector<std::string> names;
    for (const TextBlock& block : ReadTextBlocks(source, SPEAKERS, ReadLanguages(source))) {
        size_t line = std::max(Numbers::IntOr(block.key), 1);
        if (names.size() < line) names.resize(line);
        names[line - 1] = block.texts.front();
    }
    return Text::Join(names, "\n");
}

}  // namespace

void DataTables::Make(ContentSource& source) {
    auto target = [](const std::string& name) { return "migrated/metadata/" + name.substr(FOLDER.size()); };
    for (const std::string& name : source.List(FOLDER, ".json"))
        source.Output().Add(target(name), source.ReadJson(name).Write());
    source.Output().Add("migrated/metadata/nameboxes.txt", SpeakerNames(source));
}
