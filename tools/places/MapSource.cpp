#include "MapSource.h"

#include <algorithm>

#include "ContentSource.h"
#include "Numbers.h"
#include "Text.h"

MapSource::MapSource(ContentSource& source, std::string file) : file_(std::move(file)) {
    enum class Part { Settings, Grid, Things } part = Part::Settings;
    int number = 0;
    for (std::string& line : Text::Split(source.ReadText(file_), '\n')) {
        number++;
        if (line.starts_with("==")) {
            part = part == Part::Settings ? Part::Grid : Part::Things;
            if (part == Part::Grid) firstLine_ = number + 1;
            continue;
        }
        if (part == Part::Grid) {
            ReadRow(line);
            continue;
        }
        const std::string text(Text::Trim(std::string_view(line).substr(0, line.find('#'))));
        if (text.empty()) continue;
        if (part == Part::Things) {
            ReadThing(source, text, number);
        } else {
            const size_t blank = std::min(text.find(' '), text.size());
            settings_[text.substr(0, blank)] = Text::Trim(std::string_view(text).substr(blank));
        }
    }
    height_ = static_cast<int>(rows_.size());
    for (const auto& row : rows_) width_ = std::max(width_, static_cast<int>(row.size()));
    for (auto& row : rows_) row.resize(static_cast<size_t>(width_));
    if (width_ == 0) source.Fail(file_, 0, "the map has no tiles");
}

void MapSource::ReadRow(std::string_view row) {
    std::vector<Tile> tiles;
    for (size_t i = 0; i < row.size(); i += 2) tiles.push_back({row[i], i + 1 < row.size() ? row[i + 1] : ' '});
    rows_.push_back(std::move(tiles));
}

// "well 12,9"
void MapSource::ReadThing(ContentSource& source, std::string_view text, int line) {
    const size_t blank = text.find(' '), comma = text.find(',');
    const auto x = Numbers::ParseInt(text.substr(std::min(blank + 1, text.size()), comma - blank - 1));
    const auto y = comma == text.npos ? std::nullopt : Numbers::ParseInt(text.substr(comma + 1));
    if (blank == text.npos || !x || !y) {
        source.Fail(file_, line, "a thing is written like \"well 12,9\"");
        return;
    }
    things_.push_back({std::string(text.substr(0, blank)), *x, *y, line});
}

MapSource::Tile MapSource::At(int x, int y) const {
    if (width_ == 0) return {};
    const int row = std::clamp(height_ - 1 - y, 0, height_ - 1);
    return rows_[static_cast<size_t>(row)][static_cast<size_t>(std::clamp(x, 0, width_ - 1))];
}

std::string_view MapSource::Setting(std::string_view name, std::string_view otherwise) const {
    const auto found = settings_.find(name);
    return found == settings_.end() ? otherwise : std::string_view(found->second);
}
