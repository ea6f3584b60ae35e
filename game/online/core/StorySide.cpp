#include "game/online/core/StorySide.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/Text.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/data/PlaceNames.h"
#include "game/save/format/SlotFiles.h"

namespace {

constexpr const char* Texts = "ui-patch-113/cloud-backups";
constexpr const char* Obstacles = "ui-patch-1/data";
constexpr int Hours = 50, Minutes = 51, JustNow = 52, HoursAgo = 53, DaysAgo = 54, EmptyPage = 55;
constexpr int Newer = 22, UnreadableStory = 23;
constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

std::string Counted(int line, int64_t count) {
    return CountedText::Fill(GameStrings::Get(Texts, line), "[number]", count);
}

std::string DescribePlaytime(int64_t seconds) {
    return seconds < Hour ? Counted(Minutes, seconds / Minute) : Counted(Hours, seconds / Hour);
}

// Nothing for a time that can't be: clocks go wrong.
std::string DescribeMoment(int64_t moment) {
    const int64_t ago = std::time(nullptr) - moment;
    if (moment <= 0 || ago < -Hour) return "";
    if (ago < Hour) return GameStrings::Get(Texts, JustNow);
    return ago < Day ? Counted(HoursAgo, ago / Hour) : Counted(DaysAgo, ago / Day);
}

std::shared_ptr<SaveData> Damaged(int32_t slot) {
    auto story = std::make_shared<SaveData>(slot);
    story->error_hadStreamException = true;
    return story;
}

// The seed is drawn for each new game, and heroes may take another name. Only old games share a seed, and friends who
// play by the same rules of their own.
bool IsSameHero(const SaveData& story, const SaveData& other) {
    const bool isDrawn = !story.custom.IsActive() && story.custom.seed != Custom::SeedOfOldGames;
    return story.custom.seed == other.custom.seed && (isDrawn || story.playerName == other.playerName);
}

// Those that were spent have become something else.
int64_t CoinsEverOwned(const SaveData& story) {
    return int64_t{story.wallet.coins} + story.achievements.GetVariable("total_coins_spent");
}

// Of the party and all boxes, the highest first.
std::vector<int32_t> LevelsOf(const SaveData& story) {
    std::vector<int32_t> levels;
    story.ForEachUnit([&levels](const Unit& unit) { levels.push_back(unit.level); });
    std::ranges::sort(levels, std::greater());
    return levels;
}

// Whether each has somebody as grown in the later list.
bool HasAllLevels(const std::vector<int32_t>& levels, const std::vector<int32_t>& later) {
    return levels.size() <= later.size() && std::equal(levels.begin(), levels.end(), later.begin(), std::less_equal());
}

// Whether the second is what became of the first, or the same. A hero may have gone on on two devices: then each has
// what the other would miss, be it only some levels. Whoever goes on still knows each switch, also those that are off
// again, and every species that was ever his.
bool GoesOnIn(const SaveData& story, const SaveData& later) {
    const auto isSwitchKnown = [&later](const auto& each) {
        const bool comesByLoading = each.first == Switches::PlayerIsMale;
        return comesByLoading || later.switches.contains(each.first);
    };
    const auto isSpeciesKnown = [&later](const auto* species) { return later.HasEverOwnedLumoran(species); };
    return IsSameHero(story, later) && story.playtimeSeconds <= later.playtimeSeconds &&
           CoinsEverOwned(story) <= CoinsEverOwned(later) && HasAllLevels(LevelsOf(story), LevelsOf(later)) &&
           std::ranges::all_of(story.switches, isSwitchKnown) &&
           std::ranges::all_of(story.ownedMonsters, isSpeciesKnown);
}

}  // namespace

StorySide StorySide::Here() {
    StorySide side;
    for (size_t i = 0; i < side.pages_.size(); ++i) {
        const auto slot = static_cast<int32_t>(i + 1);
        if (!SaveData::DoesSaveDataExist(slot)) continue;
        auto story = SaveData::RetrieveSaveData(slot);
        side.pages_[i] = {story ? std::move(story) : Damaged(slot), SlotFiles::TimeOf(slot)};
    }
    return side;
}

StorySide StorySide::InCloud(const CloudBlob::Content& content) {
    StorySide side;
    for (size_t i = 0; i < side.pages_.size(); ++i) {
        const bool isDamaged = content.reports[i] == CloudBlob::Report::EXCEPTION_UNKNOWN;
        side.pages_[i] = {isDamaged ? Damaged(static_cast<int32_t>(i + 1)) : content.saveDataSlots[i],
                          content.savedAt[i]};
    }
    return side;
}

bool StorySide::WouldLose(size_t page, const StorySide& other) const {
    const auto &mine = pages_[page].story, &theirs = other.pages_[page].story;
    if (mine == nullptr) return false;
    if (mine->HasErrors() || theirs == nullptr || theirs->HasErrors()) return true;
    return !GoesOnIn(*mine, *theirs);
}

bool StorySide::WouldLoseAny(const StorySide& other) const {
    for (size_t i = 0; i < pages_.size(); ++i) {
        if (WouldLose(i, other)) return true;
    }
    return false;
}

std::string StorySide::Describe(size_t page) const {
    const auto& [story, savedAt] = pages_[page];
    if (story == nullptr) return GameStrings::Get(Texts, EmptyPage);
    if (story->HasErrors())
        return GameStrings::Get(Obstacles, story->error_isFromNewerVersionOfTheGame ? Newer : UnreadableStory);
    std::vector<std::string> facts{DescribePlaytime(story->playtimeSeconds), PlaceNames::Of(story->mapID),
                                   DescribeMoment(savedAt)};
    std::erase(facts, "");
    return fmt::format("{}\n<size=72%>{}</size>", story->GetPlayerName(), Text::Join(facts, " · "));
}
