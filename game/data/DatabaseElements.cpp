/*
 * Loads the elements with their damage factors and answers how strongly one hits another.
 * Initialize fills one table, which the lookups read through the public reference; as long as it
 * holds no records, IsInitialized is false.
 */
#include "game/data/DatabaseElements.h"

#include "game/core/TableFile.h"

namespace {

Table<std::string, DatabaseElements::Entry> elements;

}  // namespace

const Table<std::string, DatabaseElements::Entry>& DatabaseElements::data = elements;

void DatabaseElements::Initialize() {
    elements = {};
    for (const auto& [key, value] : TableFile::ReadObject("elements").Members()) {
        Entry* element = TableFile::AddRecord(elements, "elements", key);
        if (element == nullptr) continue;
        for (const auto& [other, factor] : value["matchups"].Members()) {
            element->matchups.Add(Text::LowerAscii(other), factor.Float());
        }
    }
}

float DatabaseElements::Entry::GetMatchupValue(std::string_view other) const {
    const float* factor = matchups.Find(other);
    // A missing, zero or negative factor counts as 1. The negated comparison also catches NaN, for
    // which > is false.
    return factor == nullptr || !(*factor > 0) ? 1 : *factor;
}

RecordPictures::Picture DatabaseElements::Entry::GetIcon(std::string_view variant) const {
    return RecordPictures::link->elementIcon(id, variant);
}

bool DatabaseElements::IsInitialized() {
    return !data.empty();
}

const DatabaseElements::Entry* DatabaseElements::GetEntry(std::string_view element) {
    return data.Find(element);
}

bool DatabaseElements::Exists(std::string_view element) {
    return data.Has(element);
}
