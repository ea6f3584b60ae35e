/*
 * Collects texts by language and line, then joins each language's lines into one file in its
 * folder.
 */
#include "tools/world/StringFile.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "tools/builder/Job.h"

void StringFile::Set(size_t language, int line, std::string_view text) {
    std::vector<std::string>& lines = lines_[language];
    if (static_cast<size_t>(line) > lines.size()) lines.resize(line);
    lines[line - 1] = text;
}

std::string StringFile::Whole(size_t language) const {
    return Text::Join(lines_[language], "\n");
}

void StringFile::Write(JobOutput& output) const {
    for (size_t i = 0; i < languages_.size(); i++)
        output.Add(fmt::format("migrated/strings/{}/{}.txt", languages_[i].folder, id_), Whole(i));
}
