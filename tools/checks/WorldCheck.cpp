/*
 * Holds the content's tables against each other and reports what doesn't fit as findings, without
 * stopping at the first. The constructor of Checker loads the books of species, skills, names and
 * texts once, and Run then calls the checks one by one. Tables are read through source_, which
 * comes from Unheard(), while findings go to findings_. Open also sets file_, the name under which
 * Fail reports, so each check has to set it before it calls Fail, Need or NeedText. AddWorldChecks
 * wraps all this in a job.
 */
#include "tools/checks/WorldCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/core/Digest.h"
#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/data/LastingEffects.h"
#include "tools/builder/Job.h"
#include "tools/checks/CreatureNames.h"
#include "tools/checks/EffectNames.h"
#include "tools/checks/EffectTimes.h"
#include "tools/checks/RecipeCheck.h"
#include "tools/checks/TuneCheck.h"
#include "tools/checks/VoucherCheck.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"
#include "tools/world/SkillBook.h"
#include "tools/world/SpeciesBook.h"
#include "tools/world/TableShapes.h"
#include "tools/world/TextIndex.h"

namespace {

// Saves name a species by its place in the order, so places never change. When species are added at the end, both
// numbers follow; a finding tells the new sum.
constexpr int FrozenSpecies = 427;
constexpr uint64_t FrozenSum = 0x48d72fac064ee447;

// Switches that tamers may set when they are beaten.
constexpr int FirstTamerSwitch = 1600;
constexpr int LastTamerSwitch = 1799;
constexpr int SwitchOfTheUnrepeatable = 777;  // several can share it

constexpr int LargestMultiplier = 10;  // of experience and coins
constexpr int LastGrassBlock = 8;
constexpr int TitleLine = 1;
constexpr int SummaryLine = 3;
constexpr int TamerLines[] = {1, 2, 3};
constexpr std::string_view CommonTamer = "tamer-";  // the others say what their scenes give them
// "grown-x" belongs to "tamer-x".
constexpr std::string_view SecondTeam = "grown-";   // it goes with the switch of the first

// Walks through the tables; each operation checks one of them.
class Checker {
  public:
    explicit Checker(ContentSource& findings)
        : findings_(findings),
          source_(findings.Unheard()),
          rules_(source_.ReadJson("species/rules.json")),
          species_(source_),
          skills_(source_),
          names_(source_),
          texts_(source_) {}

    void Run() {
        // These findings bring their own file, so they go past file_.
        TableShapes::Check(source_, names_, [this](const std::string& file, int line, std::string text) {
            findings_.Fail(file, line, std::move(text));
        });
        CheckOrder();
        CheckLooks();
        // The checks of other classes report by themselves, so they get findings_ and not source_.
        RecipeCheck::Run(findings_);
        CreatureNames::Check(findings_);
        EffectNames::Check(findings_);
        EffectTimes::Check(findings_);
        TuneCheck::Run(findings_);
        VoucherCheck::Run(findings_, names_);
        CheckFoods();
        CheckSkills();
        CheckEffects();
        CheckTamers();
        CheckDistribution();
        CheckShops();
        CheckCrafters();
        CheckTrades();
        CheckQuests();
        CheckJournal();
        CheckWarpstones();
        CheckPets();
    }

  private:
    // Findings name this file from now on.
    Json Open(std::string file) {
        // A check that takes its records from a book instead of opening a table has to set file_
        // by hand, as CheckLooks and CheckSkills do.
        file_ = std::move(file);
        return source_.ReadJson(file_);
    }

    template <class... Parts>
    void Fail(const Json& where, fmt::format_string<Parts...> text, Parts&&... parts) {
        // The line comes from the record and the file from file_, so the record must have been
        // read from just that file.
        findings_.Fail(file_, where.Line(), fmt::format(text, std::forward<Parts>(parts)...));
    }

    void Need(const Json& where, std::string_view kind, std::string_view name) {
        const std::string problem = names_.Check(kind, name);
        // The problem goes in as an argument: a format string has to be known when compiling, and
        // braces in a name would be taken for places to fill.
        if (!problem.empty()) Fail(where, "{}", problem);
    }
    // A missing line is reported each time, a missing file only once in the whole run, at the
    // first record that asks for it. So a tamer without texts gives one finding and not three.
    void NeedText(const Json& where, std::string_view file, int line) {
        if (texts_.Has(file, line)) return;
        if (texts_.Has(file))
            Fail(where, "there is no text \"{}\" line {}", file, line);
        else if (missed_.emplace(file).second)
            Fail(where, "there are no texts \"{}\"", file);
    }

    void CheckOrder() {
        std::string order;
        // Species beyond the frozen ones are left out, so adding some behind them doesn't change
        // the sum. The line break after each id keeps "ab", "c" apart from "a", "bc".
        for (const Species& species : species_.All())
            if (species.number <= FrozenSpecies) order += species.id + '\n';
        uint64_t sum = Digest::Fast(order);
        // The sum can't tell which species moved, only that the ids or their order differ.
        if (sum != FrozenSum)
            findings_.Fail("species/order.txt", 1,
                           fmt::format("one of the first {} species has moved; saves would mix them up (sum {:#x})",
                                       FrozenSpecies, sum));
    }

    // Without one, nobody would see its members.
    void CheckLooks() {
        for (const SpeciesFamily& family : species_.Families()) {
            // Families can come from different files, so the name is set anew for each.
            file_ = family.file;
            if (!names_.Has("recipe", family.id))
                Fail(family.record, "nothing in art/creatures/ says what \"{}\" looks like", family.id);
        }
    }

    void CheckFoods() {
        // rules_ holds the same table, but opening it here also makes the findings name it.
        for (const Json& group : Open("species/rules.json")["foods"])
            for (const Json& food : group) Need(food, "item", food.Text());
    }

    void CheckSkills() {
        file_ = "skills/skills.json";
        std::vector<std::string_view> known;
        for (const LastingEffect& effect : LastingEffects) known.push_back(effect.id);
        for (const SkillBook::Skill& skill : skills_.Skills()) {
            // Both sides of a skill are looked through. Ids that begin with "background" are no
            // lasting effects and are passed over.
            for (const char* side : {"user", "target"})
                for (auto [id, effect] : skill.record[side].Members())
                    if (!id.starts_with("background") && !std::ranges::count(known, id))
                        Fail(effect, "there is no effect \"{}\"{}", id, Spelling::Hint(id, known));
        }
    }

    // What the game's own list names.
    void CheckEffects() {
        constexpr std::string_view Mark = "fx_";
        file_ = "texts/ui/battle.txt";
        std::set<int> lines;
        for (const LastingEffect& effect : LastingEffects) {
            // The line must exist and no earlier effect may have taken it. Of two effects with the
            // same line the second is reported.
            if (!texts_.Has("ui/effects", effect.nameLine) || !lines.insert(effect.nameLine).second)
                findings_.Fail(
                    file_, 1,
                    fmt::format("line {} of \"effects\" is no name for \"{}\" alone", effect.nameLine, effect.id));
            // Only the length of the mark is used: "fx_burn" is looked up as "burn". An fx shorter
            // than three characters would make substr throw.
            const std::string problem = names_.Check("effect", effect.fx.substr(Mark.size()));
            if (!problem.empty()) findings_.Fail("effects/scripts", 1, fmt::format("\"{}\": {}", effect.id, problem));
        }
    }

    void CheckTamers() {
        // Numbers already taken; the second tamer with the same one gets the finding.
        std::set<int> switches;
        const Json tamers = Open("tamers/tamers.json");
        for (auto [id, tamer] : tamers.Members()) {
            if (id.starts_with(CommonTamer)) {
                // "tamer-anna" has its texts in "tamers/anna", unless its record names another
                // folder.
                std::string file =
                    fmt::format("{}/{}", tamer["folder"].String("tamers"), id.substr(CommonTamer.size()));
                for (int line : TamerLines) NeedText(tamer, file, line);
            }
            int number = tamer["switch"].Int();
            // The range is tested before the insertion, so only numbers within it are ever marked
            // as taken. The shared switch lies outside, is never "own" and has to be let through
            // by name below.
            const bool isOwn =
                number >= FirstTamerSwitch && number <= LastTamerSwitch && switches.insert(number).second;
            // A second team needs no free switch, only a first team to go with: "grown-x" demands
            // a record "tamer-x".
            if (id.starts_with(SecondTeam)) {
                if (!tamers[fmt::format("{}{}", CommonTamer, id.substr(SecondTeam.size()))])
                    Fail(tamer, "nobody has the team {}", id);
            } else if (!isOwn && number != SwitchOfTheUnrepeatable)
                Fail(tamer, "{} is no free switch from {} to {}", number, FirstTamerSwitch, LastTamerSwitch);
            // Exactly 10 still passes.
            for (const char* key : {"multiplier_experience", "multiplier_coins"})
                if (tamer[key].Float() > LargestMultiplier)
                    Fail(tamer, "{} has the {} {}, and the game takes {} at most", id, key, tamer[key].Text(),
                         LargestMultiplier);
            // Either a list of members or an object with one such list for each part of the story.
            // In the second case every list is checked like a party of its own.
            const Json party = tamer["party"];
            if (party.IsArray())
                CheckParty(party);
            else
                for (const Json& one : party) CheckParty(one);
            // A custom story leaves the story's own great beasts in their places unless one asks for others.
            if (party.IsArray() && party.Size() == 1 && !id.starts_with(CommonTamer) && tamer["special_bosses"].Empty())
                Fail(tamer, "{} is a great beast of the story, which \"special_bosses\": [0] has to say", id);
            // Before and after the others' time this one fights.
            if (!party.IsArray() && !party.Has("regular"))
                Fail(party, "{} has a party for a part of the story only; \"regular\" is missing", id);
        }
    }

    // A member is written as a species and, if wanted, a level behind a space. One word alone
    // names no level and passes; members that are no text aren't looked up as species.
    void CheckParty(const Json& party) {
        if (party.Empty()) Fail(party, "a party has no members");
        for (const Json& member : party) {
            const std::vector<std::string> words = Text::Split(member.Text(), ' ');
            if (member.IsText()) Need(member, "species", words[0]);
            if (words.size() > 1 && Numbers::IntOr(words[1]) < 1) Fail(member, "\"{}\" is no level", words[1]);
        }
    }

    void CheckDistribution() {
        for (const Json& map : Open("data/distribution.json")) {
            for (auto [block, list] : map.Members()) {
                // A key that is no number becomes -1 and so falls out of the range like any other
                // wrong block; 0 is a good one. The list below it is checked in either case.
                int number = Numbers::IntOr(block, -1);
                if (number < 0 || number > LastGrassBlock) Fail(list, "\"{}\" is no block of grass", block);
                CheckNeighbours(list);
            }
        }
    }

    // In a custom story any list can move into any grass, also where the first steps are taken. Then grown-ups and
    // legends stay away until later, and without little ones nobody would be there.
    void CheckNeighbours(const Json& list) {
        // A name that no species has counts as not little, so it can't save a list.
        const auto isLittle = [this](const Json& name) {
            const Species* species = species_.Find(name.Text());
            return species != nullptr && Tier(*species->family) == 1;
        };
        // none_of is true for an empty list, so that is reported too.
        if (std::ranges::none_of(list, isLittle))
            Fail(list, "nobody here comes out on the first day, and these may move into any grass");
    }

    // Of its first stage.
    int Tier(const SpeciesFamily& family) {
        // A family with several stages begins in tier 1. For a lone one the rarity decides, looked
        // up as text because keys of JSON are strings: rarity 3 asks for "3". Where the rules say
        // nothing, it is 1.
        if (family.stages.size() > 1) return 1;
        return rules_["lone tiers"][std::to_string(family.rarity)].Int(1);
    }

    void CheckShops() {
        for (const Json& shop : Open("data/shops.json")) {
            for (auto [item, price] : shop["products"].Members()) {
                if (price.Int() < 1) Fail(price, "{} costs nothing", item);
            }
            // What is sold only once must also stand among the products.
            for (const Json& item : shop["only-once"])
                if (!shop["products"].Has(item.Text())) Fail(item, "the shop does not sell {}", item.Text());
        }
    }

    void CheckCrafters() {
        for (const Json& crafter : Open("data/crafters.json")) {
            for (auto [product, ingredients] : crafter["products"].Members()) {
                // Only the name of an ingredient is judged; the count just lends its line to the
                // finding.
                for (auto [item, count] : ingredients.Members()) {
                    if (!item.starts_with("shard-")) Fail(count, "{} is no shard, so nobody can craft with it", item);
                }
            }
        }
    }

    void CheckTrades() {
        for (const Json& trade : Open("data/trades.json"))
            for (const char* side : {"player", "npc"})
                for (const Json& offer : trade[side]) CheckOffer(offer);
    }

    void CheckOffer(const Json& offer) {
        std::vector<std::string> parts = Text::Split(offer.Text(), ',');
        // A purse has two parts, as "coins,50"; anything else has three, as "item,potion,3".
        bool isPurse = parts[0] == "coins" || parts[0] == "diamonds";
        // The number of parts is settled first, because the cases below read parts[1]. The last
        // part must be a number in each kind of offer.
        if (parts.size() != (isPurse ? 2 : 3) || !Numbers::ParseInt(parts.back()))
            Fail(offer, "\"{}\" is no offer", offer.Text());
        else if (parts[0] == "item")
            Need(offer, "item", parts[1]);
        else if (parts[0] == "monster")
            Need(offer, "species", parts[1]);
        else if (!isPurse)
            Fail(offer, "nobody can offer a \"{}\"", parts[0]);
    }

    void CheckQuests() {
        for (const Json& quest : Open("data/quests.json")) {
            std::string file = quest["file"].String();
            for (int line : {TitleLine, SummaryLine}) NeedText(quest, file, line);
            // Objectives have their lines in the same file as the title and summary of their
            // quest.
            for (const Json& objective : quest["objectives"]) NeedText(objective, file, objective["line"].Int());
        }
    }

    void CheckJournal() {
        Json pages = Open("data/journal.json");
        // Counts up to the number of pages and asks for each key, so a gap shows: of "1", "2" and
        // "4" there are three, and "3" is missing.
        for (size_t number = 1; number <= pages.Size(); number++) {
            std::string id = std::to_string(number);
            if (!pages.Has(id)) Fail(pages, "page {} is missing, and no later one will be shown", id);
            for (int line : {TitleLine, SummaryLine}) NeedText(pages[id], "journal/" + id, line);
        }
    }

    void CheckWarpstones() {
        for (const Json& place : Open("data/warpstones.json"))
            NeedText(place, "other/warpstones", place["nameLineNumber"].Int());
    }

    void CheckPets() {
        constexpr std::string_view Animals = "_pets/";
        // "_pets/cat" needs the item "pet-cat"; entries without that beginning need none.
        for (const Json& pet : Open("data/pets.json"))
            if (pet.Text().starts_with(Animals)) Need(pet, "item", "pet-" + pet.String().substr(Animals.size()));
    }

    ContentSource& findings_;
    // Members are initialised in the order in which they stand here, so this must stay above the
    // tables and books that are read through it.
    ContentSource source_;
    std::string file_;
    Json rules_;
    SpeciesBook species_;
    SkillBook skills_;
    NameBook names_;
    TextIndex texts_;
    std::set<std::string> missed_;  // files of texts
};

}  // namespace

void AddWorldChecks(JobList& jobs) {
    // The function holds the content itself and needs nothing from jobs when it runs.
    auto make = [content = jobs.Content()](JobOutput& output) {
        ContentSource source(content, output);
        Checker(source).Run();
    };
    // Covers what the called checks read as well, such as "vouchers.txt" for VoucherCheck and
    // "music" and "sounds" for TuneCheck. A check that reads another table needs it added here.
    jobs.Add({.name = "world check",
              .sources = {"species", "skills/skills.json", "items/items.json", "tamers", "data", "texts",
                          "art/creatures", "backgrounds", "effects", "liquids", "music", "people",
                          "pictures/parallaxes", "sounds", "vouchers.txt", "weathers"},
              .make = make});
}
