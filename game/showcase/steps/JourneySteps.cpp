/*
 * Adds the steps for a long journey, which link the pilots for map, team and shop into visits,
 * duels with tamers and purchases. Recover and Beat both end in Visit, and Beat puts the party in
 * order with Lead before it. Lead and Buy act differently after a defeat, which they notice by
 * comparing the game's count of lost battles with the one they noted last. "chronicle" and
 * "mishap" instead start routines that run on beside the following steps.
 */
#include <filesystem>

#include "engine/app/Tour.h"
#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/BinaryWriter.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/steps/MapPilot.h"
#include "game/showcase/steps/Mishaps.h"
#include "game/showcase/steps/ShopPilot.h"
#include "game/showcase/steps/TeamPilot.h"

namespace {

using Leader = TeamPilot::Leader;

constexpr int32_t MedicineAfterDefeat = 3;  // times the usual stock

// Notes the present count for the next time.
bool HasLostSince(int32_t& defeats) {
    // The exchange writes the present count into defeats and returns the old one. With 2 noted and
    // 3 in the game the answer is yes, and on the next call no, so each defeat is reported once to
    // each counter.
    const int32_t before = std::exchange(defeats, SaveData::current->GetTimesLost());
    return defeats > before;
}

Routine Visit(TourLine line) {
    // The line gives the map first and then the id of the one to talk to. Beat and Recover pass
    // their own lines on, so their words must keep this order.
    Routine travelling = MapPilot::Travel(line.Integer(0));
    co_await travelling;
    Routine talking = MapPilot::Talk(line.Integer(1));
    co_await talking;
    Routine reading = MapPilot::Read({});
    co_await reading;
}

// A defeat leaves it half of its strength, so it always is after one.
bool IsWeary(const Party& party) {
    constexpr double WearyShare = 0.75;
    int32_t left = 0, whole = 0;
    for (const UnitPtr& unit : party.units) {
        left += unit->GetHP();
        whole += unit->GetMaxHP();
    }
    // The health of the whole party is added up, so one fallen member among strong ones may not
    // matter. With 200 points in all, 149 is weary and 150 isn't. An empty party isn't weary, as 0
    // is not less than 0.
    return left < WearyShare * whole;
}

Routine Recover(TourLine line) {
    Routine reading = MapPilot::Read({});
    co_await reading;
    if (!IsWeary(SaveData::current->party)) co_return;
    Routine visiting = Visit(line);
    co_await visiting;
}

// After a defeat nobody has time for lessons.
Routine Lead() {
    Routine reading = MapPilot::Read({});
    co_await reading;
    // Kept apart from the counter in Buy. With a shared one, whichever step ran first would use up
    // the news of a defeat and the other would miss it.
    static int32_t defeats = 0;
    // The strongest leads only for the first call after a defeat. The next call without a new one
    // puts the learner in front again.
    Routine ordering = TeamPilot::PutFirst(HasLostSince(defeats) ? Leader::Strongest : Leader::Learner);
    co_await ordering;
}

// He may have seen the hero pass, and would then only offer a rematch.
Routine Beat(TourLine line) {
    Routine travelling = MapPilot::Travel(line.Integer(0));
    co_await travelling;
    Routine ordering = Lead();
    co_await ordering;
    // Ids belong to the present map, so this has to come after the journey.
    const Entity* event = ManagerMap::instance->GetEntityByID(line.Integer(1));
    // The visit below may take a long time. Only the tamer's entry in the table is used after it,
    // not the event on the map.
    const DatabaseTamers::Entry* tamer = event != nullptr ? DatabaseTamers::GetEntry(event->savedTamerID) : nullptr;
    if (tamer == nullptr) throw TourFailure("there is no such tamer");
    if (SaveData::current->beatenTamers.CheckDefeat(*tamer)) co_return;
    Routine visiting = Visit(line);
    co_await visiting;
    // Being beaten is the only proof that counts. A visit that ended without a battle fails here
    // like a lost one.
    if (!SaveData::current->beatenTamers.CheckDefeat(*tamer)) throw TourFailure(tamer->id + " has won");
}

Routine Buy(TourLine line) {
    MapPilot::Wanted shop;
    shop.name = "UIShop";
    Routine reading = MapPilot::Read(shop);
    co_await reading;
    static int32_t defeats = 0;
    // Settled once for the whole list, because asking again would answer no.
    const int32_t caution = HasLostSince(defeats) ? MedicineAfterDefeat : 1;
    std::vector<ShopPilot::Wish> wishes;
    // The list is read to its end before anything is bought, so a misspelt item at the end leaves
    // the purse untouched.
    for (const std::string& wish : Text::Split(line.Rest(0), ',')) {
        const std::vector<std::string> words = Text::Split(Text::Trim(wish), ' ');
        const DatabaseItems::Entry* item = words.size() == 2 ? DatabaseItems::GetEntry(words[0]) : nullptr;
        if (item == nullptr) throw TourFailure(fmt::format("\"{}\" is no item with an amount", wish));
        // After a defeat "potion 5" asks for 15 if the potion is a consumable. Other items keep
        // the amount in the line.
        wishes.push_back({item, Numbers::IntOr(words[1]) * (item->category == "consumable" ? caution : 1)});
    }
    Routine buying = ShopPilot::Buy(wishes);
    co_await buying;
    Routine leaving = MapPilot::Read({});
    co_await leaving;
}

// With the party that fights, though it may be a lent one.
void Keep(SaveData& game, const std::filesystem::path& file) {
    // The stored party is set aside only while the bytes are made. It is back in place before the
    // file is written, so a full disk can't cost the running game its party.
    std::optional<Party> own = std::exchange(game.storedParty, std::nullopt);
    BinaryWriter writer;
    game.ToBinary(writer);
    game.storedParty = std::move(own);
    if (const std::string problem = Files::ReplaceWith(file, writer.Bytes()); !problem.empty())
        Log::Error("[Tour] {} can't be written: {}", file.string(), problem);
}

// The folder is taken by value, as the routine outlives the line that it came from.
Routine KeepGamesBeforeBattles(std::filesystem::path folder) {
    // Asked anew each time, since the battle's screen comes and goes while this routine waits. It
    // gives null without a screen as well as without a battle.
    const auto present = [] {
        const ManagerBattle* screen = ManagerBattle::Test_Instance.Live();
        return screen != nullptr ? screen->GetBattle() : nullptr;
    };
    // Every battle takes a number, though only those against tamers are kept. If the first is a
    // wild one and the second a tamer's, the first file begins with 002. Waiting for the battle to
    // end keeps it from being written twice.
    for (int32_t number = 1;; ++number) {
        while (present() == nullptr) co_await NextFrame();
        if (const DatabaseTamers::Entry* tamer = present()->GetState().profile.tamerData)
            Keep(*SaveData::current, folder / fmt::format("{:03}_{}.dat", number, tamer->id));
        while (present() != nullptr) co_await NextFrame();
    }
}

void Chronicle(const TourLine& line) {
    std::error_code error;
    // With an error code this doesn't throw, so a folder that can't be made doesn't end the tour.
    // The files written to it later report their own problems in the log.
    std::filesystem::create_directories(line.Text(0), error);
    Routines::Start(KeepGamesBeforeBattles(line.Text(0)), "tour's chronicle");
}

void BringAbout(const TourLine& line) {
    if (line.Text(0) != "defeats" && line.Text(0) != "restarts")
        throw TourFailure(fmt::format("usage: {}", line.usage));
    // Started and not awaited, so the tour goes straight on to its next step while the mishaps
    // happen.
    Routines::Start(line.Text(0) == "defeats" ? Mishaps::LoseToEverybody() : Mishaps::RestartFromEverySave(),
                    "tour's mishaps");
}

}  // namespace

void GameSteps::AddJourney() {
    Tour::AddStep("visit", "visit MAP ID", Visit);
    Tour::AddStep("recover", "recover MAP ID", Recover);
    Tour::AddStep("beat", "beat MAP ID", Beat);
    Tour::AddStep("lead", "lead", [](TourLine) { return Lead(); });
    Tour::AddStep("buy", "buy ITEM STOCK, ...", Buy);
    Tour::AddStep("chronicle", "chronicle FOLDER", Chronicle);
    Tour::AddStep("mishap", "mishap defeats|restarts", BringAbout);
}
