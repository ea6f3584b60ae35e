/*
 * Reads all sources below texts/ once, in the constructor, and then answers from memory whether a
 * string file or one of its lines has a text.
 */
#include "tools/world/TextIndex.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/TextBlocks.h"

TextIndex::TextIndex(ContentSource& source) {
    std::vector<Language> languages = ReadLanguages(source);
    for (const std::string& name : source.List("texts", ".txt")) {
        std::string folder = Text::Split(name, '/')[1];
        for (const TextBlock& block : ReadTextBlocks(source, name, languages))
            lines_[folder + '/' + block.section].insert(Numbers::IntOr(block.key));
    }
}

bool TextIndex::Has(std::string_view file, int line) const {
    // Only the name asked for is put into lower case, so folders and sections must be written that
    // way to be found.
    auto found = lines_.find(Text::LowerAscii(file));
    return found != lines_.end() && found->second.contains(line);
}

bool TextIndex::Has(std::string_view file) const {
    return lines_.contains(Text::LowerAscii(file));
}
