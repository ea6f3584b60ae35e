/*
 * Plays a new game second by second on a fresh save, without anything being drawn. A starter joins
 * first; then a clock of 3600 steps decides when a map is entered, a creature met or a tamer
 * beaten, and a quest comes last. The steps share one save, so coins, switches, party and timers
 * left by one are what the next finds. Chance comes from the seeded rules generator, so drawing
 * more or fewer numbers changes what follows.
 */
#include "tools/checks/HourOfPlay.h"

#include <fmt/format.h>

#include "engine/core/Random.h"
#include "game/core/Configuration.h"
#include "game/save/Algorithms.h"
#include "game/save/format/Safeguard.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDifficulty.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseTamers.h"

namespace {

constexpr int32_t SecondsOfPlay = 3600;
constexpr int32_t SecondsBetweenFights = 45;
constexpr int32_t SecondsBetweenMaps = 120;
constexpr int32_t SecondsBetweenTamers = 400;
constexpr int32_t SomeOre = 7;
constexpr int32_t Blocks = 8;  // of grass on a map

// Holds the save for the length of one game and keeps only a reference to the callback, which
// therefore has to outlive it.
class Hour {
  public:
    explicit Hour(const HourOfPlay::Tell& tell) : tell_(tell), save_(std::make_shared<SaveData>(1)) {
        // Only maps with blocks are worth a visit, since the others have nobody to meet.
        for (const auto& [map, entry] : DatabaseDistribution::data) {
            if (!entry.blocks.empty()) maps_.push_back(map);
        }
    }

    std::shared_ptr<SaveData> Play() {
        Begin();
        // Starting at 1 and including the last second gives 80 fights, 30 maps and 9 tamers. When
        // several fall together, as at 360, the map comes first and the fight happens on the new
        // one.
        for (int32_t second = 1; second <= SecondsOfPlay; ++second) {
            ++save_->playtimeSeconds;
            // The timers have to move along with the play time, one second each.
            save_->luring.Tick(1);
            if (second % SecondsBetweenMaps == 0) EnterMap();
            if (second % SecondsBetweenFights == 0) MeetSomeone();
            if (second % SecondsBetweenTamers == 0) BeatTamer();
        }
        DoQuest();
        return save_;
    }

  private:
    template <class... Values>
    void Say(fmt::format_string<Values...> text, Values&&... values) {
        // The event is formatted first and then put behind the play time as a finished value, so
        // braces in a name do no harm.
        tell_(
            fmt::format("{}  {}", save_->ComputePlaytimeString(), fmt::format(text, std::forward<Values>(values)...)));
    }

    void Begin() {
        constexpr int32_t FirstStarter = 325;
        constexpr int32_t StarterLevel = 6;
        const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(FirstStarter);
        // The name given here is only used if the table has no entry with that number.
        const UnitPtr starter = Unit::Create(species ? species->name : "zirezu", StarterLevel, false, save_.get());
        save_->party.units.push_back(starter);
        save_->ReportCapturedLumoran(starter->GetData());
        save_->luring.AddSecondsToLure(starter->GetData(), Configuration::SECONDS_TO_ADD_PER_LURE);
        Say("{} joins at level {}", starter->GetNickname(), starter->level);
    }

    void EnterMap() {
        // Timers are brought up to date before the switches are read, because a tamer is back once
        // his switch is off again.
        save_->mining.CleanupTimers();
        save_->rematcher.UpdateReloads();
        Safeguard::EnsureTamerRematchTimers(save_.get());
        for (const DatabaseTamers::Entry* tamer : beaten_) {
            if (!save_->GetSwitch(tamer->switchID)) Say("{} is back", tamer->id);
        }
        // Those who are back leave the list, or they would be announced again on the next map.
        std::erase_if(beaten_, [this](const auto* tamer) { return !save_->GetSwitch(tamer->switchID); });
        // The index relies on Int leaving out its upper bound, since the size itself would be past
        // the end.
        if (!maps_.empty()) save_->mapID = maps_[Random::Rules().Int(0, static_cast<int32_t>(maps_.size()))];
        if (!save_->mining.IsOreAvailable(save_->mapID, SomeOre)) return;
        const auto [shard, amount] = save_->mining.MineOre(save_->mapID, SomeOre, false);
        if (save_->inventory.AddItem(shard, amount))
            Say("{} x {} from an ore of map {}", amount, shard->id, save_->mapID);
    }

    void MeetSomeone() {
        const DatabaseMonsters::Entry* species =
            Algorithms::ComputeWildEncounter(*save_, Random::Rules().Int(1, Blocks + 1), true);
        // Nobody may turn up, and then this meeting is simply over.
        if (species == nullptr) return;
        const int32_t weight = DatabaseDifficulty::GetActiveWeight(*save_);
        const int32_t level = DatabaseDifficulty::GetRandomLevelWithWeight(weight, *save_);
        const bool isCosmic = Algorithms::ShouldNextWildEncounterBeCosmic(*save_, species);
        const UnitPtr wild = Unit::Create(species->name, level, isCosmic, save_.get());
        // The save's answer decides: on true the creature is kept, otherwise it is fought and the
        // party gains experience.
        if (save_->ReportCapturedLumoran(species)) {
            Say("caught {}, level {}", wild->GetNickname(), wild->level);
            const bool hasRoom = save_->party.units.size() < Party::MostUnits;
            // Both sides of the choice have to be void, hence the cast around the deposit.
            hasRoom ? save_->party.units.push_back(wild) : void(save_->storage.DepositAnywhere(wild, true));
            return;
        }
        Party opponents;
        opponents.units = {wild};
        // A creature of level 5 gives 40 + 12 * 5 = 100.
        Win(opponents, 40 + 12 * level);
    }

    void BeatTamer() {
        for (const DatabaseTamers::Entry* tamer : DatabaseTamers::GetAllCommonTamers(false)) {
            // A tamer can be met while his switch is off; one without a switch could not be marked
            // as beaten.
            const bool isThere = tamer->switchID != 0 && !save_->GetSwitch(tamer->switchID);
            if (!isThere || tamer->partyEARLY == nullptr) continue;
            save_->beatenTamers.AddDefeat(*tamer);
            save_->rematcher.AddReloadTimestamp(*tamer);
            // Turning the switch on makes the next call pass him over until the rematch rules turn
            // it off.
            save_->SetSwitch(tamer->switchID, true);
            beaten_.push_back(tamer);
            Say("beat {}", tamer->id);
            // One tamer a call. If none can be met, nothing happens.
            return Win(*tamer->partyEARLY, 600);
        }
    }

    void Win(const Party& opponents, int32_t experience) {
        opponents.ReportAsDefeatedByPlayer(save_.get());
        save_->wallet.ReceiveCoins(Random::Rules().Int(10, 20), true);
        for (const UnitPtr& unit : save_->party.units) {
            // Taken before the experience is applied, so that the messages name the unit as it was
            // before it evolved.
            const std::string before = unit->GetNickname();
            // Each unit gets the full amount; it is not shared out.
            const auto result = unit->ApplyEXP(experience, save_.get());
            if (result.levelUps > 0) Say("{} grew to level {}", before, unit->level);
            if (!result.shouldEvolve || !unit->ApplyEvolution()) continue;
            // By now the unit's data are those of its new form, so this enters the evolved
            // species.
            save_->ReportCapturedLumoran(unit->GetData());
            Say("{} evolved into {}", before, unit->GetLocalizedDisplayNameFromBaseData());
        }
        save_->party.UpdateHarmoniesAfterBattle(Configuration::HARMONY_INCREASE_ON_VICTORY,
                                                Configuration::HARMONY_DECREASE_ON_DEFEAT);
    }

    // The first one that can be done.
    void DoQuest() {
        for (const auto& [id, quest] : DatabaseQuests::data) {
            if (quest.objectives.empty() || quest.IsCompleted(*save_)) continue;
            // The quest is not played through: the switches of its last objective are turned on,
            // and its own test then says whether that was enough. If not, the next quest is tried,
            // and rewards are given only for one that counts as completed.
            save_->SetSwitches(true, quest.objectives.back().onSwitches);
            if (!quest.IsCompleted(*save_)) continue;
            quest.GiveRewardsToPlayer(*save_);
            return Say("finished quest {}: {}", quest.GetCodeText(), quest.GetLocalizedTitle());
        }
    }

    const HourOfPlay::Tell& tell_;
    std::shared_ptr<SaveData> save_;
    std::vector<int32_t> maps_;  // where anyone lives
    std::vector<const DatabaseTamers::Entry*> beaten_;
};

}  // namespace

std::shared_ptr<SaveData> HourOfPlay::Play(const Tell& tell) {
    return Hour(tell).Play();
}
