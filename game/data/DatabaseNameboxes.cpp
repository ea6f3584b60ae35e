/*
 * Maps a speaker's name to the number of its line in "nameboxes", counted from 1, so that 0 can
 * mean an unknown speaker; both sides pass through Normalize, so capitals and outer blanks don't
 * matter.
 */
#include "game/data/DatabaseNameboxes.h"

#include "engine/core/Text.h"
#include "game/core/AssetDepot.h"
#include "game/core/Table.h"

namespace {

Table<std::string, int32_t> mapping;

std::string Normalize(std::string_view name) {
    return Text::Lower(Text::Trim(name));
}

}  // namespace

void DatabaseNameboxes::Initialize() {
    mapping = {};
    const TextAsset file = AssetDepot::RetrieveMetadataFile("nameboxes");
    int32_t number = 0;
    for (const std::string& line : Text::Split(Text::WithoutMark(file.Text()), '\n')) {
        const std::string name = Normalize(line);
        // Blank lines count too, or later names would get wrong numbers.
        ++number;
        if (!name.empty()) mapping.Add(name, number);
    }
}

int32_t DatabaseNameboxes::GetLocalizationLineNumber(std::string_view speaker) {
    const int32_t* number = mapping.Find(Normalize(speaker));
    return number == nullptr ? 0 : *number;
}
