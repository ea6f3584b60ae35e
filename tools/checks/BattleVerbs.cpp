#include <algorithm>
#include <cstdio>

#include "AutoPlayer.h"
#include "Duel.h"
#include "GameStrings.h"
#include "GameTables.h"
#include "Log.h"
#include "Numbers.h"
#include "PartyText.h"
#include "Random.h"
#include "SaveData.h"
#include "ServiceResources.h"
#include "Startup.h"
#include "Text.h"
#include "Transcript.h"
#include "Verbs.h"

// Battles in words and in numbers.

namespace {

constexpr int32_t UsualSeed = 1;
constexpr int32_t UsualCount = 1000;
constexpr int32_t PastTheFirstHours = 40;  // a switch

std::string WordAt(const std::vector<std::string>& words, size_t place) {
    return place < words.size() ? words[place] : "";
}

// The tables, and a game in which nobody gets the help of the first hours.
bool Prepare(const std::string& seed) {
    Log::SetPrintedLevel(Log::Level::Error);
    GameTables::AddToStartup();
    if (!ServiceResources::MountFolder() || !GameStrings::LoadNow("english")) {
        std::puts("there are no packs yet: lumoran-tool content");
        return false;
    }
    Startup::RunNow();
    Random::SeedAll(static_cast<uint64_t>(Numbers::IntOr(seed, UsualSeed)));
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData::current->SetSwitch(PastTheFirstHours, true);
    return true;
}

std::shared_ptr<Party> ReadParty(const std::string& text) {
    std::string problem;
    auto party = PartyText::Read(text, problem);
    if (party == nullptr) std::puts(problem.c_str());
    return party;
}

int32_t Median(std::vector<int32_t> values) {
    std::ranges::nth_element(values, values.begin() + static_cast<ptrdiff_t>(values.size() / 2));
    return values[values.size() / 2];
}

void PrintDuel(const Duel& duel, const Party& first, const Party& second) {
    const std::vector<int32_t>& turns = duel.GetTurns();
    const auto count = static_cast<int32_t>(turns.size());
    const auto percent = [count](int32_t part) { return 100.0 * part / count; };
    std::printf("%5.1f %%  %s\n", percent(duel.GetWins()[0]), PartyText::Describe(first).c_str());
    std::printf("%5.1f %%  %s\n", percent(duel.GetWins()[1]), PartyText::Describe(second).c_str());
    if (duel.CountDraws() > 0) std::printf("%5.1f %%  nobody\n", percent(duel.CountDraws()));
    const auto [shortest, longest] = std::ranges::minmax(turns);
    std::printf("\n%d battles of %d to %d turns, most of them about %d\n", count, shortest, longest, Median(turns));
}

void PrintDecidingSkills(const Duel& duel) {
    constexpr size_t Most = 12;
    std::vector<std::pair<const DatabaseSkills::Entry*, Duel::SkillRecord>> skills(duel.GetSkills().begin(),
                                                                                   duel.GetSkills().end());
    std::ranges::sort(skills, std::greater(), [](const auto& row) { return row.second.knockouts; });
    int32_t knockouts = 0;
    for (const auto& [skill, record] : skills) knockouts += record.knockouts;
    std::puts("\nknock-outs  damage  uses     skill");
    for (size_t i = 0; i < std::min(skills.size(), Most); ++i) {
        const auto& [skill, record] = skills[i];
        std::printf("%8.1f %% %7.1f %5d     %s\n", 100.0 * record.knockouts / std::max(knockouts, 1),
                    static_cast<double>(record.damage) / record.uses, record.uses, skill->GetLocalizedName().c_str());
    }
}

}  // namespace

int Verbs::Battle(const std::vector<std::string>& words) {
    if (words.size() < 2) return std::puts("two parties are needed: battle \"grubbo 12\" \"pippo 12, snoozel 14\""), 2;
    if (!Prepare(WordAt(words, 2))) return 1;
    const auto player = ReadParty(words[0]);
    const auto enemy = player ? ReadParty(words[1]) : nullptr;
    if (enemy == nullptr) return 2;

    SaveData::current->party = *player;
    ::Battle battle({.tamerData = DatabaseTamers::GetEntry(words[1]),
                     .playerParty = {SaveData::current, &SaveData::current->party},
                     .enemyParty = enemy,
                     .scene = WordAt(words, 3)});
    Transcript transcript([](std::string_view line) { std::printf("%.*s\n", int(line.size()), line.data()); });
    AutoPlayer autoPlayer(battle);
    transcript.Write(battle.Begin());
    for (int32_t turns = 0; !battle.GetEnd() && turns < Duel::MostTurns; ++turns)
        transcript.Write(autoPlayer.Continue());
    return 0;
}

int Verbs::Duel(const std::vector<std::string>& words) {
    if (words.size() < 2) return std::puts("two parties are needed: duel \"grubbo 12\" \"pippo 12, snoozel 14\""), 2;
    if (!Prepare(WordAt(words, 3))) return 1;
    const auto first = ReadParty(words[0]);
    const auto second = first ? ReadParty(words[1]) : nullptr;
    if (second == nullptr) return 2;
    ::Duel duel(first, second);
    duel.Fight(std::max(Numbers::IntOr(WordAt(words, 2), UsualCount), 1));
    PrintDuel(duel, *first, *second);
    PrintDecidingSkills(duel);
    return 0;
}
