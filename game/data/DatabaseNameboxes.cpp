#include "DatabaseNameboxes.h"

#include "AssetDepot.h"
#include "Table.h"
#include "Text.h"

namespace {

Table<std::string, int32_t> lines;

std::string Normalize(std::string_view name) {
    return Text::Lower(Text::Trim(name));
}

}  // namespace

void DatabaseNameboxes::Initialize() {
    lines = {};
    const TextAsset file = AssetDepot::RetrieveMetadataFile("nameboxes");
    int32_t number = 0;
    for (const std::string& line : Text::Split(Text::WithoutMark(file.Text()), '\n')) {
        const std::string name = Normalize(line);
        ++number;
        if (!name.empty()) lines.Add(name, number);
    }
}

int32_t DatabaseNameboxes::GetLocalizationLineNumber(std::string_view speaker) {
    const int32_t* number = lines.Find(Normalize(speaker));
    return number == nullptr ? 0 : *number;
}
