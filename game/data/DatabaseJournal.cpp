/*
 * Fills the table of pages from "journal" and picks out those whose switches hold. Initialize has
 * to run first, as the table is empty until then. A page keeps only its number and its switches;
 * title, summary and picture are looked up by that number on each call.
 */
#include "game/data/DatabaseJournal.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"

namespace {

constexpr int TitleLine = 1;
constexpr int SummaryLine = 3;

Table<int32_t, DatabaseJournal::Entry> pages;

}  // namespace

const Table<int32_t, DatabaseJournal::Entry>& DatabaseJournal::data = pages;

void DatabaseJournal::Initialize() {
    pages = {};
    for (const auto& [key, value] : TableFile::ReadObject("journal").Members()) {
        const auto id = value.IsObject() ? TableFile::NumberOf("journal", key) : std::nullopt;
        // Add gives nothing when the number is taken, so the earlier page stays and the later one
        // is only reported.
        if (id && !pages.Add(*id, *id, value)) TableFile::ReportTwice("journal", key);
    }
}

std::vector<const DatabaseJournal::Entry*> DatabaseJournal::GetAvailableEntries(const StorySwitches& story) {
    std::vector<const Entry*> available;
    // With pages 1, 2 and 4, the walk ends at 3 and page 4 isn't reached. A page whose switches
    // don't hold is merely skipped.
    for (int32_t id = 1; const Entry* page = pages.Find(id); ++id) {
        if (page->IsActive(story)) available.push_back(page);
    }
    std::ranges::reverse(available);
    return available;
}

std::string DatabaseJournal::Entry::GetLocalizedTitle() const {
    return GameStrings::Get(fmt::format("journal/{}", journalID), TitleLine);
}

std::string DatabaseJournal::Entry::GetLocalizedSummary() const {
    return GameStrings::Get(fmt::format("journal/{}", journalID), SummaryLine);
}

RecordPictures::Picture DatabaseJournal::Entry::GetJournalPicture() const {
    return RecordPictures::link->journalPicture(std::to_string(journalID));
}
