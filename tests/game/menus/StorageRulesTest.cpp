/*
 * Checks the rules for moving, sorting, releasing and equipping creatures on small saves written
 * as strings. Arrange builds a new current save from letters, PlaceOf turns names such as "a0"
 * into places, and Written turns the result back into a string to compare. Letters travel as
 * nicknames, so a creature can be followed wherever it goes, even after healing. CountCores
 * watches that the worn cores are neither lost nor doubled.
 */
#include <set>

#include "game/menus/storage/StorageMoves.h"
#include "game/menus/storage/StorageSorter.h"
#include "game/menus/team/PartyCare.h"
#include "tests/game/FullPacks.h"

// Creatures are letters, small ones have fainted, "-" is an empty place. Those in the party wear one core each.
class StorageRulesTest : public FullPacks {
  protected:
    using Outcome = StorageMoves::Outcome;

    static const DatabaseItems::Entry* Core() { return DatabaseItems::GetEntry("core-greed-10"); }
    static std::vector<UnitPtr> Make(std::string_view letters) {
        std::vector<UnitPtr> units;
        for (const char letter : letters) {
            units.push_back(letter == '-' ? nullptr : Unit::Create("pippo", 5, false));
            if (letter != '-') units.back()->nickname = letter;
            // An empty place has no unit to change, but "-" is not a lower-case letter, so the
            // null pointer just added is not touched.
            if (std::islower(letter)) units.back()->hp = 0;
        }
        return units;
    }
    // Replaces the current save, so references from an earlier call must not be used afterwards.
    // The party string may not contain "-", since every member is given a core, while the boxes
    // may have gaps.
    static SaveData& Arrange(std::string_view party, std::initializer_list<std::string_view> boxes,
                             bool isFaintingFinal) {
        SaveData& save = *(SaveData::current = std::make_shared<SaveData>(1));
        // The permadeath toggle is set either way; whether the custom rules are active decides if
        // it counts.
        save.custom.active = isFaintingFinal;
        save.custom.toggles[Custom::SETTING_ID::permadeath] = true;
        save.party.units = Make(party);
        // The core goes into slot 1 and is not taken from the bag, so a new save holds exactly as
        // many cores as the party has members.
        for (const UnitPtr& unit : save.party.units) unit->EquipCore(Core(), 1);
        save.storage.boxes.clear();
        for (const std::string_view letters : boxes) {
            // The box is made with as many places as the string has characters, so its size fits
            // the units put in next.
            save.storage.boxes.push_back(std::make_shared<StorageSystem::Box>(letters.size(), "box"));
            save.storage.boxes.back()->units = Make(letters);
        }
        return save;
    }
    // "AB C-- --"
    static std::string Written() {
        std::string text;
        for (const UnitPtr& unit : SaveData::current->party.units) text += unit->nickname;
        for (const auto& box : SaveData::current->storage.boxes) {
            text += ' ';
            // Gaps in a box are written out, which lets the tests see the exact place and not just
            // the box.
            for (const UnitPtr& unit : box->units) text += unit ? unit->nickname : "-";
        }
        return text;
    }
    // Adds the cores in the bag to those being worn. Taking one off and putting it into the bag
    // leaves the sum as it was.
    static int32_t CountCores() {
        int32_t cores = SaveData::current->inventory.GetQuantity(Core());
        SaveData::current->ForEachUnit([&cores](Unit& unit) { cores += std::ranges::count(unit.cores, Core()); });
        return cores;
    }
    // "p2" in the party, "a0" and "b0" in the first and second box.
    static StorageMoves::Place PlaceOf(std::string_view name) {
        // A null box stands for the party. The index is the distance of the second character from
        // '0', so "p5" gives 5 and "p/" gives -1, because '/' comes just before '0'. A box letter
        // must belong to a box that Arrange has made.
        return {name[0] == 'p' ? nullptr : SaveData::current->storage.boxes[name[0] - 'a'], name[1] - '0'};
    }
};

TEST_F(StorageRulesTest, MovesEndAsPlayersExpect) {
    // Each row gives the party, the move, the rule, the outcome and the save afterwards. Two taken
    // places swap, so p0 to p2 makes CBA of ABC. With an empty party place the creature goes to
    // the end, so p0 to p5 makes BCA, and p4 to p1 makes ACB because the direction does not
    // matter. When fainting is final, A may change places with the living X but not with the
    // fainted y.
    const struct {
        const char *party, *from, *to;
        bool isFaintingFinal;
        Outcome outcome;
        const char* after;
    } cases[] = {
        {"ABC", "p0", "p2", false, Outcome::Moved, "CBA Xy- Z-"},
        {"ABC", "p0", "p5", false, Outcome::Moved, "BCA Xy- Z-"},
        {"ABC", "p4", "p1", false, Outcome::Moved, "ACB Xy- Z-"},
        {"ABC", "p1", "p1", false, Outcome::Nothing, "ABC Xy- Z-"},
        {"ABC", "p3", "a2", false, Outcome::Nothing, "ABC Xy- Z-"},
        {"ABC", "p1", "a2", false, Outcome::Moved, "AC XyB Z-"},
        {"ABC", "a2", "p1", false, Outcome::Moved, "AC XyB Z-"},
        {"ABC", "p0", "b0", false, Outcome::Moved, "ZBC Xy- A-"},
        {"AB", "a0", "p4", false, Outcome::Withdrawn, "ABX -y- Z-"},
        {"AB", "p5", "a1", false, Outcome::Withdrawn, "ABy X-- Z-"},
        {"A", "a0", "b0", false, Outcome::Moved, "A Zy- X-"},
        {"A", "a1", "b1", false, Outcome::Moved, "A X-- Zy"},
        {"A", "p0", "a2", false, Outcome::OnlyCompanion, "A Xy- Z-"},
        {"A", "a2", "p0", true, Outcome::OnlyCompanion, "A Xy- Z-"},
        {"A", "p0", "a0", true, Outcome::Moved, "X Ay- Z-"},
        {"A", "p0", "a1", true, Outcome::NobodyAlive, "A Xy- Z-"},
        {"Ab", "p0", "a2", true, Outcome::NobodyAlive, "Ab Xy- Z-"},
        {"Ab", "p1", "a2", true, Outcome::Moved, "A Xyb Z-"},
        {"Ab", "p0", "a2", false, Outcome::Moved, "b XyA Z-"},
    };
    for (const auto& [party, from, to, isFaintingFinal, outcome, after] : cases) {
        SCOPED_TRACE(fmt::format("{}: {} to {}", party, from, to));
        // Every row starts from the same two boxes, three places with one free and two places with
        // one free.
        Arrange(party, {"Xy-", "Z-"}, isFaintingFinal);
        EXPECT_EQ(StorageMoves::Move(PlaceOf(from), PlaceOf(to)), outcome);
        EXPECT_EQ(Written(), after);
    }
}

// From every place to every place, also those just outside.
TEST_F(StorageRulesTest, NoMoveLosesOrDoublesAnything) {
    // "p/" and "a/" lie before the first place, "p6" and "a3" behind the last. Such moves may be
    // refused, but they must not break anything.
    const char* places[] = {"p/", "p0", "p1", "p2", "p5", "p6", "a/", "a0", "a1", "a2", "a3", "b0", "b1"};
    const auto everybody = [] {
        const std::string text = Written();
        std::multiset<char> letters(text.begin(), text.end());
        // Erasing by value removes all dashes at once. Their number may change when the party
        // grows or shrinks, while each creature must be there exactly as often as before.
        letters.erase('-');
        return letters;
    };
    for (const bool isFaintingFinal : {false, true}) {
        for (const std::string_view party : {"A", "Ab", "aBc", "AbcdeF"}) {
            // Counts through all pairs of the 13 places: pair 15 is 15 / 13 = 1 and 15 % 13 = 2,
            // so from "p0" to "p1".
            for (size_t pair = 0; pair < std::size(places) * std::size(places); ++pair) {
                const char *from = places[pair / std::size(places)], *to = places[pair % std::size(places)];
                SCOPED_TRACE(fmt::format("{}: {} to {}, final: {}", party, from, to, isFaintingFinal));
                // A move changes the save, so each pair needs a new one.
                const SaveData& save = Arrange(party, {"Xy-", "Z-"}, isFaintingFinal);
                const std::multiset<char> before = everybody();
                StorageMoves::Move(PlaceOf(from), PlaceOf(to));
                ASSERT_EQ(everybody(), before);
                ASSERT_EQ(CountCores(), std::ssize(party));
                ASSERT_TRUE(!save.party.units.empty() && save.party.units.size() <= Party::MostUnits);
                // Somebody has to be able to fight only when fainting is final; otherwise a party
                // of fainted creatures is allowed.
                ASSERT_TRUE(!isFaintingFinal || save.party.CountLivingUnits() > 0);
            }
        }
    }
}

TEST_F(StorageRulesTest, StoringAndWithdrawingHealButExchangingLeavesTheNewcomerAsItIs) {
    SaveData& save = Arrange("aB", {"xy"}, false);
    // The fainted a and x change places. In the box a is healed and its core goes back to the bag,
    // but x joins the party still fainted.
    StorageMoves::Move(PlaceOf("p0"), PlaceOf("a0"));
    EXPECT_GT(PlaceOf("a0").GetUnit()->GetHP(), 0);
    EXPECT_EQ(save.inventory.GetQuantity(Core()), 1);
    EXPECT_EQ(PlaceOf("p0").GetUnit()->GetHP(), 0);
    // Place 5 is empty, so y is withdrawn instead of exchanged. It lands behind x and B at place 2
    // and is healed.
    StorageMoves::Move(PlaceOf("a1"), PlaceOf("p5"));
    EXPECT_GT(PlaceOf("p2").GetUnit()->GetHP(), 0);
}

TEST_F(StorageRulesTest, SortsByEveryCriterionAndPacksTheBoxes) {
    const struct {
        StorageSorter::Criterion criterion;
        StorageSorter::Order order;
        const char* after;
    } cases[] = {
        {StorageSorter::Level, StorageSorter::Descending, "P cBa D-- --"},
        {StorageSorter::Level, StorageSorter::Ascending, "P DaB c-- --"},
        {StorageSorter::Nickname, StorageSorter::Ascending, "P aBc D-- --"},
        {StorageSorter::Nickname, StorageSorter::Descending, "P DcB a-- --"},
        {StorageSorter::Element, StorageSorter::Descending, "P BaD c-- --"},
        {StorageSorter::Element, StorageSorter::Ascending, "P cDa B-- --"},
    };
    // Gives a unit the first species of an element. If no species has it, the unit gets a name
    // that was taken from no entry, so sorting has to cope with that as well.
    const auto become = [](std::string_view place, std::string_view element, int32_t level) {
        const auto species = std::ranges::find(DatabaseMonsters::data, element, &DatabaseMonsters::Entry::element);
        PlaceOf(place).GetUnit()->name = species != DatabaseMonsters::data.end() ? (*species)->name : "nobody-knows";
        PlaceOf(place).GetUnit()->level = level;
    };
    for (const auto& [criterion, order, after] : cases) {
        // Four creatures are spread with gaps over boxes of three, three and two places. Sorting
        // fills the boxes from the front and keeps their sizes, so by falling level 50, 30, 12 and
        // 3 become "cBa D-- --". Nicknames compare without regard to case, and of the two water
        // creatures B with level 30 comes before a with 12 when descending.
        SaveData& save = Arrange("P", {"-c-", "a-D", "-B"}, false);
        become("b0", "water", 12);
        become("c1", "water", 30);
        become("a1", "wind", 50);
        become("b2", "none", 3);
        StorageSorter::Sort(save.storage.boxes, criterion, order);
        EXPECT_EQ(Written(), after) << criterion << " " << order;
    }
    for (const auto criterion : {StorageSorter::Number, StorageSorter::Rarity}) {
        const auto key = criterion == StorageSorter::Number ? &DatabaseMonsters::Entry::uniqueID
                                                            : &DatabaseMonsters::Entry::rarityIndex;
        SaveData& save = Arrange("P", {"L-H"}, false);
        // The lowest and highest entries are looked up in the data, so the test does not depend on
        // particular species.
        const auto [lowest, highest] = std::ranges::minmax(DatabaseMonsters::data, {}, key);
        PlaceOf("a0").GetUnit()->name = lowest->name;
        PlaceOf("a2").GetUnit()->name = highest->name;
        StorageSorter::Sort(save.storage.boxes, criterion, StorageSorter::Descending);
        EXPECT_EQ(Written(), "P HL-") << criterion;
    }
    const char* elements[] = {"water", "psychic", "plant", "Fire", "ghost", "mineral", "normal", "electric", "wind"};
    // Equal ranks would pass too; what fails is an element ranked below the one before it. The
    // capital in "Fire" must not change its place.
    EXPECT_TRUE(std::ranges::is_sorted(elements, {}, StorageSorter::RankOf));
}

TEST_F(StorageRulesTest, SomebodyAliveStaysAndCoresComeBack) {
    using Obstacle = PartyCare::Obstacle;
    for (const auto& [party, obstacle, after] : {std::tuple{"A", Obstacle::OnlyCompanion, "A"},
                                                 {"Ab", Obstacle::NobodyElseAlive, "Ab"},
                                                 {"ab", Obstacle::NobodyElseAlive, "ab"},
                                                 {"aB", Obstacle::None, "B"}}) {
        // Keeps its own pointer to the creature, which is still needed after Release has taken it
        // out of the party.
        const UnitPtr first = Arrange(party, {}, false).party.units.front();
        // Fainting is not final in this save, yet the last living member still cannot be released,
        // which is stricter than for storing.
        EXPECT_EQ(PartyCare::FindObstacleToRelease(first), obstacle);
        // Release is called despite an obstacle and must then change nothing. If it succeeds, the
        // core of the one who left has to turn up in the bag.
        PartyCare::Release(first);
        EXPECT_EQ(Written(), after);
        EXPECT_EQ(CountCores(), std::ssize(std::string_view(party)));
    }
}

TEST_F(StorageRulesTest, CoresAreWornOrInTheBag) {
    Unit& unit = *Arrange("A", {}, false).party.units.front();
    // Slot 0 is empty, so there is nothing to take off.
    EXPECT_FALSE(PartyCare::ReplaceCore(unit, 0, nullptr));
    EXPECT_FALSE(PartyCare::ReplaceCore(unit, 0, Core())) << "there is no second one";
    EXPECT_TRUE(PartyCare::ReplaceCore(unit, 1, Core())) << "the same one again";
    // Puts the core into the bag, from where slot 3 can take it below. The attempt in between, one
    // past the last slot, must leave it there.
    EXPECT_TRUE(PartyCare::ReplaceCore(unit, 1, nullptr));
    EXPECT_FALSE(PartyCare::ReplaceCore(unit, Unit::MostCores, Core()));
    EXPECT_TRUE(PartyCare::ReplaceCore(unit, 3, Core()));
    EXPECT_EQ(unit.GetCore(3), Core());
    EXPECT_EQ(CountCores(), 1);
}

TEST_F(StorageRulesTest, ANamesakeOfTheHeroIsAnAchievement) {
    SaveData& save = Arrange("A", {}, false);
    save.playerName = "Ada";
    // Adam comes first because both names use the same save, and an achievement once queued would
    // still be found. "ADA" shows that case is ignored, "Adam" that the whole name has to match.
    for (const auto& [name, isEarned] : {std::pair{"Adam", false}, {"ADA", true}}) {
        PartyCare::Rename(*save.party.units.front(), name);
        EXPECT_EQ(Written(), name);
        EXPECT_EQ(save.achievements.unlockQueueMap.contains(46), isEarned);
    }
}
