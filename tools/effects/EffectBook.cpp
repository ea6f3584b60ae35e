/*
 * Reads the palettes and then the picture texts into one book, so a complaint about one file
 * doesn't keep the others from being read.
 */
#include "tools/effects/EffectBook.h"

#include "tools/world/ContentSource.h"

namespace {

constexpr const char* Folder = "effects/pictures/";
constexpr const char* Palettes = "effects/palettes.txt";

}  // namespace

EffectRecipe::Book EffectBook::Read(ContentSource& source) {
    EffectRecipe::Book book;
    std::vector<std::string> names = source.List(Folder, ".txt");
    // Put in front, so the book has the palettes before it reads the first picture.
    names.insert(names.begin(), Palettes);
    for (const std::string& name : names) {
        book.Read(source.ReadText(name), [&](int line, const std::string& reason) { source.Fail(name, line, reason); });
    }
    return book;
}

EffectRecipe::Book EffectBook::Read(const std::filesystem::path& content, const Complaint& complain) {
    JobOutput output;
    ContentSource source(content, output);
    EffectRecipe::Book book = Read(source);
    // Findings are gathered while reading and told only afterwards, when the book is complete.
    for (const JobOutput::Finding& finding : output.Findings()) complain(finding.file, finding.line, finding.text);
    return book;
}

std::filesystem::path EffectBook::Props(const std::filesystem::path& content) {
    return content / "effects/props";
}
