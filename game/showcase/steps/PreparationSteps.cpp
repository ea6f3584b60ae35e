/*
 * Brings the game into the state that a tour wants to start from: a fresh save with the story's
 * first switches set, a chosen party, items and currencies, or events that are gone. The steps
 * change the present save directly, without playing through what would lead there. `begin`
 * replaces that save and loads the map, so it belongs before the others, whose changes would be
 * lost with the old one.
 */
#include "engine/app/Tour.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/steps/MapPilot.h"

namespace {

constexpr int32_t CompanionChosen = 6;  // the story's switch
constexpr const char* Companion = "capling";
constexpr int32_t CompanionLevel = 6;
constexpr int FramesToStartUp = 3000;

// The species is looked up before anything is changed. It is also reported as seen and captured,
// so that the records agree with the party.
void AddToParty(std::string_view species, int32_t level) {
    const DatabaseMonsters::Entry* entry = DatabaseMonsters::GetEntry(species);
    if (entry == nullptr) throw TourFailure(fmt::format("there is no species {}", species));
    GameSteps::PresentGame().party.units.push_back(Unit::Create(species, level, false));
    GameSteps::PresentGame().ReportSeenLumoran(entry);
    GameSteps::PresentGame().ReportCapturedLumoran(entry);
}

// A new game whose story has come so far.
Routine Begin(TourLine line) {
    // The save may not exist yet when the tour starts, so it is awaited for some 3000 frames
    // before the step fails.
    for (int frame = 0; !SaveData::current; ++frame) {
        if (frame > FramesToStartUp) throw TourFailure("this step needs the option --new-game");
        co_await NextFrame();
    }
    // Just the slot and the language are carried over; all else starts anew. The new save must be
    // in place before the map's scene is loaded below.
    const auto save = std::make_shared<SaveData>(SaveData::current->slotNumber);
    save->languageID = SaveData::current->languageID;
    SaveData::current = save;
    save->playerName = "Ada";
    // Switches are set from 1 up to the given one, or up to 6 without a number. `begin 3` sets 1,
    // 2 and 3 and leaves the party empty, while `begin 6` also adds the companion.
    for (int32_t id = 1; id <= line.Number(0, CompanionChosen); ++id) save->SetSwitch(id, true);
    if (save->GetSwitch(CompanionChosen)) AddToParty(Companion, CompanionLevel);
    World::Load("SceneMap");
    co_await Frames(2);
    Routine reading = MapPilot::Read({});
    co_await reading;
}

void SetParty(const TourLine& line) {
    GameSteps::PresentGame().party.units.clear();
    for (const std::string& member : Text::Split(line.Rest(0), ',')) {
        const std::vector<std::string> words = Text::Split(Text::Trim(member), ' ');
        // A wrong count of words and a level that is no number both leave this empty, and so lead
        // to the usage message.
        const auto level = words.size() == 2 ? Numbers::ParseInt(words[1]) : std::nullopt;
        if (!level) throw TourFailure(fmt::format("usage: {}", line.usage));
        AddToParty(words[0], *level);
    }
}

void ForgetSkills(const TourLine&) {
    for (const UnitPtr& unit : GameSteps::PresentGame().party.units) unit->skills.clear();
}

void Give(const TourLine& line) {
    // Without an amount, one is given. The four reserved words are compared before the inventory
    // is asked, so no item can be given under those names.
    const auto amount = line.Integer(1, 1);
    SaveData& save = GameSteps::PresentGame();
    if (line.Text(0) == "coins") return save.wallet.ReceiveCoins(amount, false);
    if (line.Text(0) == "diamonds") return save.wallet.ReceiveDiamonds(amount);
    if (line.Text(0) == "tokens") return save.wallet.ReceiveTokens(amount);
    if (line.Text(0) == "friendship") return save.ChangeFriendshipPoints(amount);
    if (!save.inventory.AddItem(line.Text(0), amount)) throw TourFailure("there is no item " + line.Text(0));
}

void ExpectOwned(const TourLine& line) {
    const SaveData& save = GameSteps::PresentGame();
    const std::string& what = line.Text(0);
    // Any other word is taken for an item's ID. The amount has to match exactly; owning more fails
    // as well.
    const int32_t owned = what == "coins"        ? save.wallet.GetCoins()
                          : what == "diamonds"   ? save.wallet.GetDiamonds()
                          : what == "tokens"     ? save.wallet.GetTokens()
                          : what == "friendship" ? save.GetFriendshipPoints()
                                                 : save.inventory.GetQuantity(what);
    if (owned != line.Number(1)) throw TourFailure(fmt::format("the hero has {} of {}", owned, what));
}

void SetSwitches(const TourLine& line) {
    // The last word decides for all the switches: `set 4 7 off` clears 4 and 7. The loop ends at
    // the first word that is no number, and so never reads "off" as a switch.
    const bool isOn = line.Text(line.Count() - 1) != "off";
    for (size_t i = 0; line.IsNumber(i); ++i) GameSteps::PresentGame().SetSwitch(line.Integer(i), isOn);
    // Events choose their page by switches, so those on a map that is already loaded have to
    // choose again. During loading this is left out.
    if (ManagerMap::instance && !ManagerMap::IsBusyLoadingMap) ManagerMap::instance->entities.RefreshEventPages();
}

// From the next time on that the map is entered.
void TakeAway(const TourLine& line) {
    SaveData& save = GameSteps::PresentGame();
    save.permanentlyKilledEntities.Register(line.Integer(0), line.Integer(1));
}

}  // namespace

void GameSteps::AddPreparations() {
    Tour::AddStep("begin", "begin [LAST_SWITCH]", Begin);
    Tour::AddStep("party", "party SPECIES LEVEL[, SPECIES LEVEL ...]", SetParty);
    Tour::AddStep("forget", "forget", ForgetSkills);
    Tour::AddStep("give", "give ITEM [AMOUNT]", Give);
    Tour::AddStep("has", "has ITEM AMOUNT", ExpectOwned);
    Tour::AddStep("set", "set SWITCH [SWITCH ...] [off]", SetSwitches);
    Tour::AddStep("gone", "gone MAP EVENT", TakeAway);
}
