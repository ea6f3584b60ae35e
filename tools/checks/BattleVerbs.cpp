/*
 * Fights battles without anybody at the controls and prints them, either one as a transcript or
 * many as percentages and averages. A verb checks its words first, then calls LoadTables, which
 * has to come before any party or database entry is looked up, and only then fights and prints.
 * Battle and Duel get their parties from SetUp, which replaces the global SaveData::current each
 * time; Balance and Fairness put a plain save there themselves. The verbs return 0 when done, 1
 * when packs or a journey can't be read, and 2 when the words don't do.
 */
#include <algorithm>
#include <cstdio>
#include <numeric>
#include <span>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/core/Switches.h"
#include "game/save/SaveData.h"
#include "game/save/tables/GameTables.h"
#include "tools/battle/AutoPlayer.h"
#include "tools/battle/Balance.h"
#include "tools/battle/Duel.h"
#include "tools/battle/Loners.h"
#include "tools/battle/Odds.h"
#include "tools/battle/PartyText.h"
#include "tools/battle/Transcript.h"
#include "tools/builder/Verbs.h"

// Battles in words and in numbers.

namespace {

// Without a seed among the words this one is taken, so repeated runs start from the same random
// numbers.
constexpr int32_t UsualSeed = 1;
constexpr int32_t UsualCount = 1000;
constexpr int32_t UsualPairCount = 400;
// One row of the tables of Balance and one block of Fairness for each. PrintShares leaves room for
// two digits.
constexpr int32_t BalanceLevels[] = {10, 20, 40, 60};
constexpr const char* Starters[] = {"capling",   "kindlekat", "axowee", "artikin", "platyzap",
                                    "quartzkit", "hopsail",   "whykit", "boonda"};

// The words of a verb. "map=5" and "on=13,40" may stand anywhere among them, and say where the game is and which of its
// switches are on.
struct Request {
    explicit Request(const std::vector<std::string>& all);
    // A missing word reads as empty, so verbs can ask for optional words without looking at the
    // count first.
    std::string Word(size_t place) const { return place < words.size() ? words[place] : ""; }

    std::vector<std::string> words;
    int32_t map = 0;
    std::vector<int32_t> switches;
};

// Words with neither prefix keep their order and close ranks: in "map=5 A B" Word(0) is still A.
Request::Request(const std::vector<std::string>& all) {
    for (const std::string& word : all) {
        if (word.starts_with("map=")) {
            map = Numbers::IntOr(word.substr(4));
        } else if (word.starts_with("on=")) {
            for (const std::string& id : Text::Split(word.substr(3), ',')) switches.push_back(Numbers::IntOr(id));
        } else {
            words.push_back(word);
        }
    }
    // "tamer-5-11" stands on map 5.
    const std::vector<std::string> pieces = Text::Split(Word(1), '-');
    // Done after the loop, so that a written map wins wherever it stands among the words. "map=0"
    // counts as none written.
    if (map == 0 && pieces.size() == 3 && pieces[0] == "tamer") map = Numbers::IntOr(pieces[1]);
}

// The log is quietened first, so that loading prints nothing below an error, and the tables are
// added to the start-up before it runs. An empty seed means UsualSeed.
bool LoadTables(const std::string& seed) {
    Log::SetPrintedLevel(Log::Level::Error);
    GameTables::AddToStartup();
    // The strings are only asked for once the folder is mounted. Either failure ends in the same
    // hint.
    if (!ServiceResources::MountFolder() || !GameStrings::LoadNow("english")) {
        std::puts("there are no packs yet: lumoran-tool content");
        return false;
    }
    Startup::RunNow();
    // Seeded after the start-up, so that the battles begin from the same state whatever was drawn
    // before. A negative seed wraps around: -1 becomes the largest 64-bit number.
    Random::SeedAll(static_cast<uint64_t>(Numbers::IntOr(seed, UsualSeed)));
    return true;
}

// Null means that the text couldn't be read and that the reason is already printed, so callers
// only have to pass the failure on.
std::shared_ptr<Party> ReadParty(const std::string& text) {
    std::string problem;
    auto party = PartyText::Read(text, problem);
    if (party == nullptr) std::puts(problem.c_str());
    return party;
}

// A new game with an empty bag and the first party, which meets the second one. Without an enemy party something could
// not be read.
InitializationProfile SetUp(const Request& request) {
    // Every call makes a save of its own, so nothing that a battle does to party, bag or switches
    // reaches the next one.
    const auto save = SaveData::current = std::make_shared<SaveData>(1);
    save->inventory.content.clear();
    if (request.map > 0) save->mapID = request.map;
    for (const int32_t id : request.switches) save->SetSwitch(id, true);
    const auto own = ReadParty(request.Word(0));
    // An empty profile has no enemy party, which is the one thing that callers test.
    if (own == nullptr) return {};
    save->party = std::move(*own);
    // Null for a written party or "wild"; then the word itself decides below whether the battle is
    // a wild one, and the scene stays empty.
    const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(request.Word(1));
    // The player's party points into the save and shares its ownership. It therefore stays valid
    // when a later SetUp replaces SaveData::current, which Duel needs: it describes the example's
    // party after all battles.
    return {.tamerData = tamer,
            .playerParty = {save, &save->party},
            .enemyParty = ReadParty(request.Word(1)),
            .wildBattle = tamer ? tamer->isWild : request.Word(1) == PartyText::Wild,
            .scene = tamer ? tamer->scene : ""};
}

// Needs at least one battle, since it divides by their number and looks for the shortest and
// longest. Draws are the rest beside both sides' wins: 600, 390 and 10 of 1000 print as 60.0 %,
// 39.0 % and 1.0 % for nobody.
void PrintDuel(const Duel& duel, const Party& first, const Party& second) {
    const std::vector<int32_t>& turns = duel.GetTurns();
    const auto count = static_cast<int32_t>(turns.size());
    const auto percent = [count](int32_t part) { return 100.0 * part / count; };
    std::printf("%5.1f %%  %s\n", percent(duel.GetWins()[0]), PartyText::Describe(first).c_str());
    std::printf("%5.1f %%  %s\n", percent(duel.GetWins()[1]), PartyText::Describe(second).c_str());
    if (duel.CountDraws() > 0) std::printf("%5.1f %%  nobody\n", percent(duel.CountDraws()));
    const auto [shortest, longest] = std::ranges::minmax(turns);
    std::printf("\n%d battles of %d to %d turns, most of them about %d\n", count, shortest, longest,
                duel.GetUsualTurns());
    std::printf("in %.0f %% of them someone ran short of stamina\n", percent(duel.CountBreathless()));
}

// The knock-outs are summed over all skills and not only the twelve shown, so the printed shares
// may add up to less than 100 %.
void PrintDecidingSkills(const Duel& duel) {
    constexpr size_t Most = 12;
    std::vector<std::pair<const DatabaseSkills::Entry*, Duel::SkillRecord>> skills(duel.GetSkills().begin(),
                                                                                   duel.GetSkills().end());
    // Copied into a vector above so that it can be sorted, with the most knock-outs first.
    std::ranges::sort(skills, std::greater(), [](const auto& row) { return row.second.knockouts; });
    int32_t knockouts = 0;
    for (const auto& [skill, record] : skills) knockouts += record.knockouts;
    std::puts("\nknock-outs  damage  uses     skill");
    for (size_t i = 0; i < std::min(skills.size(), Most); ++i) {
        const auto& [skill, record] = skills[i];
        // With 30 of 120 knock-outs a skill gets 25.0 %. The damage is the average of one use. The
        // max keeps the division sound when no skill knocked anybody out.
        std::printf("%8.1f %% %7.1f %5d     %s\n", 100.0 * record.knockouts / std::max(knockouts, 1),
                    static_cast<double>(record.damage) / record.uses, record.uses, skill->GetLocalizedName().c_str());
    }
}

// Names make the columns and BalanceLevels the rows. `rate` has to return shares from 0 to 1, one
// for each name and in the same order, as nothing here matches them up.
template <class Names, class Rate>
void PrintShares(const char* title, const Names& names, Rate rate) {
    std::printf("\n%-8s", title);
    for (const auto& name : names) std::printf("%10s", std::string(name).c_str());
    for (const int32_t level : BalanceLevels) {
        std::printf("\nlevel %2d", level);
        // Eight digits, a space and the sign fill the ten characters of a column's name.
        for (const double share : rate(level)) std::printf("%8.0f %%", 100 * share);
    }
    std::puts("");
}

// A row holds one list of shares for each style, in the order of `styles`, with one share for each
// journey. Shares of 0.5, 0.75 and 1 print as 75 % on average, 50 % at worst and 100 % at best.
void PrintOdds(const Odds& odds, const std::vector<const PlayStyle*>& styles) {
    std::printf("%-24s journeys  level   coins  turns  tries", "");
    for (const PlayStyle* style : styles) std::printf("%12s  worst  best", std::string(style->name).c_str());
    for (const Odds::Row& row : odds.GetRows()) {
        // The row's other numbers are sums over its journeys and become averages through this
        // count. It is taken from the first style, so all styles need equally many journeys, and
        // at least one.
        const auto count = static_cast<double>(row.shares.front().size());
        std::printf("\n%-24s%9.0f%7.1f%8.0f%7.0f%7.1f", row.tamer.c_str(), count, row.levels / count, row.coins / count,
                    row.turns / count, row.meetings / count);
        for (const std::vector<double>& shares : row.shares) {
            const auto [worst, best] = std::ranges::minmax(shares);
            const double sum = std::reduce(shares.begin(), shares.end());
            std::printf("%10.0f %%%5.0f %%%4.0f %%", 100 * sum / count, 100 * worst, 100 * best);
        }
    }
    std::puts("");
}

// "50 +5 journeys/1 journeys/2": battles, levels for everybody, and folders.
int TellOdds(const std::vector<std::string>& words, Odds::Whom whom, const std::vector<const PlayStyle*>& styles) {
    // Too few words give 0 battles and so end in the same message as a bad number. The words are
    // used as they come, without a Request, so "map=" and "on=" mean nothing here.
    const int32_t battles = words.size() > 1 ? Numbers::IntOr(words[0]) : 0;
    if (battles < 1) return std::puts("a number of battles and a folder are needed: odds 50 journey"), 2;
    if (!LoadTables("")) return 1;
    Odds odds(battles, styles);
    // In "50 +5 a b" the second word gives 5 levels and the folders start at the third; in "50 a
    // b" they start at the second. The levels are set before the first journey is added, so they
    // count for all of them.
    const bool isHarder = words[1].starts_with('+');
    if (isHarder) odds.SetHarder(Numbers::IntOr(words[1].substr(1)));
    for (const std::string& folder : std::span(words).subspan(isHarder ? 2 : 1)) {
        // One folder that can't be read ends the verb before anything is printed, so a table never
        // lacks a journey silently.
        if (const std::string problem = odds.AddJourney(folder, whom); !problem.empty())
            return std::puts(problem.c_str()), 1;
    }
    PrintOdds(odds, styles);
    return 0;
}

// With the skills that each of them uses against the boss whom it beats most often.
void PrintLoners(const Loners& loners) {
    constexpr size_t Shown = 10;
    std::printf("%-12s", "");
    // Cuts off the first five characters: "tamer-5-11" becomes "-5-11". An id has to be at least
    // that long, or substr throws.
    for (const DatabaseTamers::Entry* boss : loners.GetBosses()) std::printf("%11s", boss->id.substr(5).c_str());
    const std::vector<Loners::Loner>& all = loners.GetLoners();
    for (const Loners::Loner& loner : std::span(all).first(std::min(all.size(), Shown))) {
        std::printf("\n%-12s", loner.family->name.c_str());
        for (const double share : loner.shares) std::printf("%9.0f %%", 100 * share);
        // The place of the highest share, the first one if several are equal. Shares and skills
        // both run parallel to the bosses, so it picks the right skills too.
        const auto best = static_cast<size_t>(std::ranges::max_element(loner.shares) - loner.shares.begin());
        for (const DatabaseSkills::Entry* skill : loner.skills[best])
            std::printf("  %d %s", skill->id, skill->GetLocalizedName().c_str());
    }
    std::puts("");
}

}  // namespace

int Verbs::Battle(const std::vector<std::string>& words) {
    // Behind the two parties come the seed and a scene, which replaces the one that a tamer brings
    // along.
    const Request request(words);
    if (request.words.size() < 2) return std::puts("two parties are needed: battle \"grubbo 12\" \"pippo 12\""), 2;
    if (!LoadTables(request.Word(2))) return 1;
    InitializationProfile profile = SetUp(request);
    if (profile.enemyParty == nullptr) return 2;
    if (!request.Word(3).empty()) profile.scene = request.Word(3);

    ::Battle battle(SaveData::current, std::move(profile));
    // A view needn't end in a zero, so its length is printed along with it.
    Transcript transcript([](std::string_view line) { std::printf("%.*s\n", int(line.size()), line.data()); });
    AutoPlayer autoPlayer(battle);
    transcript.Write(battle.Begin());
    // Two parties that can't finish each other would go on forever, so the battle is left
    // undecided after MostTurns.
    for (int32_t turns = 0; !battle.GetEnd() && turns < Duel::MostTurns; ++turns)
        transcript.Write(autoPlayer.Continue());
    return 0;
}

// Against someone of the game's world the first party is always the player's. Two written parties take turns.
int Verbs::Duel(const std::vector<std::string>& words) {
    // Behind the two parties come the number of battles and then the seed, which is the third word
    // for Battle but the fourth here.
    const Request request(words);
    if (request.words.size() < 2) return std::puts("two parties are needed: duel \"grubbo 12\" \"pippo 12\""), 2;
    if (!LoadTables(request.Word(3))) return 1;
    // Shows whether both parties can be read before any battle starts. It is never fought itself,
    // so PrintDuel describes parties that are still fresh.
    const InitializationProfile example = SetUp(request);
    if (example.enemyParty == nullptr) return 2;
    const bool isOfTheWorld = example.tamerData != nullptr || example.wildBattle;
    // Makes a fresh save and fresh parties whenever the duel calls it. It holds the request by
    // reference, which therefore has to outlive the duel.
    const auto setup = [&request] { return SetUp(request); };
    ::Duel duel = isOfTheWorld ? ::Duel(setup, PlayStyle::Careful) : ::Duel(setup);
    // "0" and negative numbers become one battle, because PrintDuel divides by the count.
    duel.Fight(std::max(Numbers::IntOr(request.Word(2), UsualCount), 1));
    PrintDuel(duel, *example.playerParty, *example.enemyParty);
    PrintDecidingSkills(duel);
    return 0;
}

// The styles become the columns of the table, in this order. Tricks and AfterTheStory differ from
// this only in the styles and in whom they ask for.
int Verbs::Odds(const std::vector<std::string>& words) {
    return TellOdds(words, ::Odds::Whom::Met, {&PlayStyle::Careful, &PlayStyle::Average, &PlayStyle::Hasty});
}

int Verbs::Tricks(const std::vector<std::string>& words) {
    return TellOdds(words, ::Odds::Whom::Met,
                    {&PlayStyle::FirstSkill, &PlayStyle::Spender, &PlayStyle::Lullaby, &PlayStyle::Freeloader});
}

// "map=119" leaves out whoever only lives behind that map.
int Verbs::Loners(const std::vector<std::string>& words) {
    constexpr int32_t LastMapBeforeTheFall = 119;
    // A Request takes "map=" out of the words, so what is left is the number and the folders,
    // wherever the map was written.
    const Request request(words);
    const int32_t battles = request.words.size() > 1 ? Numbers::IntOr(request.words[0]) : 0;
    if (battles < 1) return std::puts("a number of battles and a folder are needed: loners 50 journey"), 2;
    if (!LoadTables("")) return 1;
    ::Loners loners(battles, request.map > 0 ? request.map : LastMapBeforeTheFall);
    for (const std::string& folder : std::span(request.words).subspan(1)) {
        if (const std::string problem = loners.AddJourney(folder); !problem.empty())
            return std::puts(problem.c_str()), 1;
    }
    // Searches only after all journeys are in, so that it can draw on every one of them.
    loners.Search();
    PrintLoners(loners);
    return 0;
}

int Verbs::AfterTheStory(const std::vector<std::string>& words) {
    return TellOdds(words, ::Odds::Whom::AfterTheStory,
                    {&PlayStyle::Careful, &PlayStyle::FirstSkill, &PlayStyle::Spender});
}

int Verbs::Balance(const std::vector<std::string>& words) {
    const Request request(words);
    if (!LoadTables(request.Word(1))) return 1;
    // There is no SetUp here, so the save and its switch have to be in place before anything is
    // rated.
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData::current->SetSwitch(Switches::EarlyGameOver, true);
    const ::Balance balance(std::max(Numbers::IntOr(request.Word(0), UsualPairCount), 2));

    DatabaseMonsters::List starters;
    for (const char* name : Starters) starters.push_back(DatabaseMonsters::GetEntry(name));
    PrintShares("wins", Starters, [&](int32_t level) { return balance.RateFamilies(starters, level); });
    std::vector<std::string> elements;
    // The smallest rating, made only for the names of the elements; its shares are dropped. The
    // columns fit as long as RateElements lists the elements in the same order at every level.
    for (const auto& [element, share] : ::Balance(1).RateElements(1)) elements.push_back(element);
    PrintShares("wins", elements, [&](int32_t level) {
        std::vector<double> shares;
        for (const auto& [element, share] : balance.RateElements(level)) shares.push_back(share);
        return shares;
    });
    // The numbers are the arguments of the three calls below, so names and calls have to change
    // together.
    PrintShares("stamina", std::vector{"1 : 1", "3 : 3", "6 : 6"}, [&](int32_t level) {
        return std::vector{balance.RateBreathlessness(1, level), balance.RateBreathlessness(3, level),
                           balance.RateBreathlessness(6, level)};
    });
    return 0;
}

// The extremes of all families, and what skills are worth that don't hurt.
int Verbs::Fairness(const std::vector<std::string>& words) {
    // Only the skills are rated at this level; the families go through BalanceLevels.
    constexpr int32_t Level = 30;
    constexpr size_t Shown = 12;
    const Request request(words);
    if (!LoadTables(request.Word(1))) return 1;
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData::current->SetSwitch(Switches::EarlyGameOver, true);
    const ::Balance balance(std::max(Numbers::IntOr(request.Word(0), UsualPairCount), 2));

    for (const int32_t level : BalanceLevels) {
        const auto families = balance.RateEveryFamily(level);
        std::printf("\nlevel %d, the weakest and the strongest\n", level);
        for (size_t i = 0; i < Shown; ++i) {
            // Expects the families sorted from weakest to strongest and pairs them from both ends:
            // of 100, the first row shows places 0 and 99, the twelfth 11 and 88. It needs at
            // least twelve families, and below 24 some appear on both sides.
            const auto& [low, weak] = families[i];
            const auto& [high, strong] = families[families.size() - 1 - i];
            std::printf("%5.0f %%  %-20s%5.0f %%  %s\n", 100 * low, weak->name.c_str(), 100 * high,
                        strong->name.c_str());
        }
    }
    struct Worth {
        double habit = 0, opening = 0;
        const DatabaseSkills::Entry* skill = nullptr;
    };
    std::vector<Worth> all;
    for (const auto& [id, skill] : DatabaseSkills::data) {
        // The entry's address is kept, which works because the loop goes over the table by
        // reference and the table stays.
        if (!skill.IsDamagingSkill())
            all.push_back({balance.RateHabit(skill, Level), balance.RateOpening(skill, Level), &skill});
    }
    // Ascending, so the list opens with the skills that add least, or even take chances away, when
    // kept up.
    std::ranges::sort(all, {}, &Worth::habit);
    std::puts("\nchances that a skill adds which hurts nobody: used in the first turn, and kept up in a long battle");
    for (const auto& [habit, opening, skill] : all) {
        // The sign is always printed, as these are differences: 0.035 shows as +3.5 %. The opening
        // comes first to match the heading, although the habit comes first in Worth.
        std::printf("%+6.1f %% %+6.1f %%  %3d %s\n", 100 * opening, 100 * habit, skill->id,
                    skill->GetLocalizedName().c_str());
    }
    return 0;
}
