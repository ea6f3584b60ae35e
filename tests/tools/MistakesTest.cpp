/*
 * Writes deliberate mistakes into the content and expects the check to name the file, the line and
 * the trouble of each. One table holds a mistake per row; Plant puts it into its file and returns
 * the line to be named. The first test plants the whole table before a single check, so the rows
 * have to bear each other, and the order of the table is the order of planting. The second plants
 * one mistake at a time, builds everything, wants exactly one finding and puts the file back.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "tests/tools/CopiedContent.h"
#include "tools/builder/ContentBuilder.h"

namespace {

// What somebody may write into the sources, and what the check says to it.
struct Mistake {
    // Relative to the content folder; the findings put "content/" before it.
    const char* file;
    // Has to be in the file at the moment of planting, after all earlier rows have done their
    // work.
    const char* what;  // the first such text is replaced; none: more is written at the end
    // The "@" is taken out before writing, and only the first one counts. Where "what" isn't
    // empty, both texts need the same number of line breaks.
    const char* with;  // the finding names the line of "@", or else the last one
    // A part of the message is enough, so a row can stop before wording that may vary, such as a
    // line number.
    const char* finding;
};

// The file that many rows add to. Each event they add has a number of its own, so no two of them
// clash over one.
constexpr const char* Lane = "maps/5/events.txt";

// Rows for one file build on each other. The one with quest 598 looks for "505" behind four blanks
// and leaves it behind a comma and one blank; the one with 599 looks for a single blank and lands
// there. The other way round, the four blanks would be gone by the time they are looked for.
constexpr Mistake Mistakes[] = {
    // Scripts
    {Lane, "", "spot 901 a 1,1\n    @do check_item,quest-garbage,3\n        if so\n            set 1331\n",
     "nothing belongs to \"do check_item,quest-garbage,3\", but line"},
    {Lane, "", "spot 902 a 1,1\n    when 1330\n        set 1331\n       @set 1332\n",
     "stands further in than one line"},
    {Lane, "", "spot 903 a 1,1\n    vanish tilda",
     "\"tilda\" is neither \"me\" nor \"hero\" nor the number of somebody"},
    {Lane, "", "spot 904 a 1,1\n    move nell up", "\"nell\" is neither"},
    {Lane, "", "spot 905 a 1,1\n    hide 899", "\"899\" is neither"},
    {Lane, "", "spot 906 a 1,1\n    wait a-moment",
     "\"a-moment\" is no number of seconds; it is written \"wait seconds\""},
    {Lane, "", "spot 907 a 1,1\n    fade uot 1", "there can't be \"uot\" here; did you mean \"out\"?"},
    {Lane, "", "person 908 tilda 12,9\n    walks lfet wait,2", "begins with no known step; did you mean \"left\"?"},
    {Lane, "", "spot 909 a 1,1\n    move hero up*x", "there is no step \"up*x\""},
    {Lane, "", "spot 910 a 1,1\n    do vansih,1", "begins with no known verb; did you mean \"vanish\"?"},
    {Lane, "", "spot 911 a 1,1\n    do faceplayer,899", "nobody on this map has the number 899"},
    {Lane, "", "spot 912 a 1,1\n    gives lotion 2", "there is no item \"lotion\"; did you mean \"potion\"?"},
    {Lane, "", "spot 913 a 1,1\n    sound find-itme", "there is no sound \"find-itme\"; did you mean \"find-item\"?"},
    {Lane, "", "spot 914 a 1,1\n    music tobren/sda",
     "there is no track \"tobren/sda\"; did you mean \"tobren/sad\"?"},
    {Lane, "", "spot 915 a 1,1\n    @if wno\n        refresh", "\"wno\" is no switch; did you mean \"won\"?"},
    {Lane, "", "spot 916 a 1,1 glwo", "\"glwo\" begins with no known property; did you mean \"glow\"?"},
    {Lane, "", "spot 917 a 1,1\n    travel 1 10,8 lfet", "\"lfet\" is no direction; did you mean \"left\"?"},
    {Lane, "", "person 935 tilda 12,9 left\n    @when 1330\n        looks card-post",
     "nobody sees a card-post that looks left"},
    {Lane, "", "person 918 tlida 12,9", "there is no body \"tlida\"; did you mean \"tilda\"?"},
    {Lane, "", "spot 919 a 1,1\n    @Oswin hapy:\n        en A\n        es A\n        ja A",
     "there is no face \"oswin-hapy\"; did you mean \"happy\"?"},
    {Lane, "", "spot 921 a 1,1\n    @Tidla:\n        en A\n        es A\n        ja A",
     "there is no speaker \"Tidla\"; did you mean \"Tilda\"?"},
    {Lane, "",
     "spot 927 a 1,1\n    if !345 12\n        note:\n            en <sprite=button-menu>\n            es A\n           "
     " ja A\n"
     "    if 12\n        note:\n            @en <sprite=button-menu>\n            es A\n            ja A",
     "shows a button, and phones have none"},
    {Lane, "", "spot 922 a 1,1\n    refresh\n    @else\n        refresh", "\"else\" has to follow an \"if\""},
    {Lane, "", "spot 920 a 1,1\n    refersh", "there is no command \"refersh\"; did you mean \"refresh\"?"},
    {"maps/common.txt", "script shrine\n    if", "script shrine\n    fi", "there is no command \"fi\""},
    {"maps/24/map.txt", "ground darkness", "grond darkness", "there is no setting \"grond\"; did you mean \"ground\"?"},
    {"maps/24/map.txt", "land tallow", "land talow", "there is no land \"talow\"; did you mean \"tallow\"?"},
    {"maps/24/map.txt", "- k k k k k k w w w w w w w w w w w w -", "- k k k k k k w w w w w w w w w w w w",
     "this row has 19 tiles, others have 20"},
    {Lane, "", "@spot 924 a 0,0\n    finds potion 1", "holds something, but nobody can get there"},
    {Lane, "", "spot 923 a 1,1\n    @set 1601", "switch 1601 says that"},
    {Lane, "", "spot 929 a 1,1\n    @set 2001", "switch 2001 is forgotten when a story is loaded; 1100 to 1299"},
    // Steps of scenes
    {"maps/12/events.txt", "place me 2,7\n            gives", "wait 0\n            @gives",
     "comes flying from the map's corner"},
    {"maps/2/events.txt", "place hero 5,2 up\n        move hero", "wait 0\n        @move hero",
     "moves the hero from wherever he stands"},
    {"maps/1/events.txt", "place 12 21,15 left\n        show", "place 12 21,14 left\n        @show",
     "number 12 comes to stand in something solid at 21,14"},
    {"maps/112/events.txt", "use moves-in 70 1805\n        refresh\nuse swapped 70 hootlet 13,12",
     "@use moves-in 70 1805\n        refresh\nuse swapped 70 hootlet 16,13",
     "number 70 appears at 16,13, where the hero hides it"},
    {"maps/46/events.txt", "use vovi-comes 9,5", "@use vovi-comes 11,5",
     "nobody comes out to 11,5 from behind the hero"},
    {"maps/1/events.txt", "move 160 walk up left*2", "@move 160 walk left*2", "number 160 comes to stand in"},
    {"maps/1/events.txt", "do flipspinex,146,true\n        send 146", "wait 0\n        @send 146",
     "number 146 walks backwards; \"do flipspinex,146,true\" turns it"},
    {Lane, "person 72 lamb 24,17", "@person 72 lamb 26,18", "number 72 comes to stand in something solid at 28,18"},
    {Lane, "", "@spot 931 a 0,0\n    note:\n        en A\n        es A\n        ja A",
     "has something to say, but nobody can get there"},
    {"maps/2/map.txt", "stove 5,6", "@stove 4,6", "\"stove\" answers at some of its tiles only"},
    {Lane, "", "spot 932 a 1,1\n    @do pass_on,932", "starts itself again and again"},
    {"maps/1/events.txt", "set 1079\n        do crafting,wickmoor\n        refresh",
     "@set 1079\n        do crafting,wickmoor\n        wait 0", "would happen again at once"},
    {Lane, "", "spot 937 a 1,1\n    @do camera,3,3,1", "the camera doesn't follow the hero again"},
    {Lane, "", "spot 933 a 1,1\n    @do rewardspopup,3", "stays open: its last objective waits for switch 1332"},
    {"maps/24/events.txt", "words npcs/inn", "words npcs/wickmoor", "is taken by content/maps/1/events.txt"},
    {"places/lands/tallow.json", "\"signs\": {", "\"signs\": {\"$\": \"oak-rde\", ", "there is no thing \"oak-rde\""},
    // Tables
    {"skills/skills.json", "\"accuracy\"", "\"acuracy\"",
     "there is no key \"acuracy\" here; did you mean \"accuracy\"?"},
    {"skills/skills.json", "\"fx\": \"fire_claw\"", "\"fx\": \"fire_calw\"",
     "there is no effect \"fire_calw\"; did you mean"},
    {"skills/skills.json", "\"burn\"", "\"bunr\"", "there is no effect \"bunr\"; did you mean \"burn\"?"},
    {"data/maps.json", "\"off_switches\"", "\"off_swiches\"", "there is no key \"off_swiches\" here"},
    {"data/maps.json", "\"icon\": \"quest\"", "\"icon\": \"qeust\"", "there is no head icon \"qeust\""},
    {"data/maps.json", "\"allowed_pet\": false", "\"allowed_pet\": \"no\"", "\"allowed_pet\" wants true or false"},
    {"data/warpstones.json", "\"map\": 276, \"x\": 11, \"y\": 4", "\"map\": 276, \"x\": 12, \"y\": 1",
     "no warpstone stands beside 12,1"},
    {"data/checkpoints.json", "\"276\": [{\"coords\": [9, 12]", "\"276\": [{\"coords\": [8, 12]",
     "the little light isn't right above 8,12"},
    {"data/shops.json", "\"potion\": 60", "\"lotion\": 60", "there is no item \"lotion\""},
    {"data/shops.json", "\"ether\": 80", "\"ether\": \"80\"", "\"ether\" wants a number, not \"80\""},
    {"data/quests.json", "{\"line\": 6", "{\"line\": 66", "there is no text \"quests/lantern\" line 66"},
    {"data/quests.json", "    \"505\": {",
     "    \"598\": {\"file\": \"quests/duck\", \"objectives\": [{\"line\": 5, \"on_switches\": [1101]}]}, \"505\": {",
     "no script announces this quest: \"do quest,598\""},
    {"data/quests.json", " \"505\": {",
     " \"599\": {\"file\": \"quests/duck\", \"objectives\": [{\"line\": 5, \"on_switches\": [1330]}]}, \"505\": {",
     "switch 1330 belongs to quest 3"},
    {"data/maps.json", "\"place\": 1,", "\"place\": 901,", "no place has the number 901"},
    {"data/distribution.json", "\"grubbo\"", "\"grumbo\"", "there is no species \"grumbo\"; did you mean \"grubbo\"?"},
    {"people/people.json", "\"mabel\": {", "\"mabel\": {}, @\"mabel\": {", "\"mabel\" stands here twice"},
    {"tamers/tamers.json", "\"grubbo\"", "\"grumbo\"", "there is no species \"grumbo\""},
    {"tamers/tamers.json", "\"party\": {\"regular\"", "\"party\": {\"late\"",
     "has a party for a part of the story only"},
    {"tamers/tamers.json",
     "\"boss-umbrin\": {\n        \"switch\": 1632, \"bgm\": \"null\", \"wild\": true, \"special_bosses\": [0],",
     "@\"boss-umbrin\": {\n        \"switch\": 1632, \"bgm\": \"null\", \"wild\": true,",
     "boss-umbrin is a great beast of the story"},
    {"tamers/tamers.json", "\"skills\": [18, 88, 131, 127]", "@\"skills\": [18, 88, 131, 147]",
     "a skill for sleepers, and none that puts"},
    {"data/distribution.json", "\"wispick\"]", "\"aurelyn\"]", "nobody here comes out on the first day"},
    {"species/plant.json", "\"rarity\"", "\"rariti\"", "there is no key \"rariti\" here"},
    {"species/plant.json", "\"buttoncap\": {", "\"buttoncup\": {",
     "nothing in art/creatures/ says what \"buttoncup\" looks"},
    {"art/creatures/starters.json", "coat=b97c45 ", "coat=b97z45 ", "\"b97z45\" is no colour"},
    {"art/creatures/starters.json", "r=.2,.11,.1 at=0,.1,1.44 c=nose", "r=200,.11,.1 at=0,.1,1.44 c=nose",
     "is far from what all others have"},
    {"art/creatures/starters.json", "pose:wave", "pose:waev", "the pose \"waev\"; did you mean \"wave\"?"},
    {"art/creatures/plant.json", "bulk=", "blk=", "nobody else has a shape \"blk\"; did you mean \"bulk\"?"},
    {"art/creatures/starters.json", " muzzle:fox bib ", " muzzle:fxo bib ",
     "there is no trait \"muzzle:fxo\"; did you mean \"muzzle:fox\"?"},
    {"art/creatures/starters.json", "[\"egg ", "[\"eg ", "there is no piece \"eg\"; did you mean \"egg\"?"},
    {"art/creatures/plant.json", "m=face", "m=fcae", "there is no marking \"fcae\"; did you mean \"face\"?"},
    {"items/items.json", "\"code\": 1002", "\"code\": 1001", "potion-super has the code 1001 of potion"},
    {"items/items.json", "\"special-secret-sauce\"", "\"special-secret-soup\"",
     "nobody can get the item special-secret-soup"},
    {"texts/ui/screens.txt", "2\nen Yes\nes Sí", "@2\nen Yes\n#", "has no text in spanish"},
    {"texts/other/places.txt", "", "== nowhere\nen Nowhere", "nothing says what \"en Nowhere\" belongs to"},
    {"species/texts/starters.txt", "kindlekat\n", "kindlecat\n", "\"kindlecat\" is no species"},
    {"species/order.txt", "pippo\nsnoozel", "@snoozel\npippo", "one of the first"},
    {"species/former-names.txt", "axowee ", "@axowy ", "a line is a species"},
    // Effects, music and vouchers
    {"effects/scripts/fire.txt", "", "fx_trial\n  sound \"bite9\" 0", "there is no sound \"bite9\""},
    {"effects/scripts/fire.txt", "", "fx_trial2\n  \"_fire_flame\" 0 0,22O 1", "nobody knows what \"22O\" means here"},
    {"effects/scripts/fire.txt", "", "fx_trial3\n  \"_fire_flame\" 0 0,0 1 : Sclae 0 1 1", "did you mean \"Scale\"?"},
    {"effects/pictures/fire.txt", "", "\"_trial\" size=9 frames=2 colors=fier", "what \"colors=fier\" means here"},
    {"music/rudo/shop.txt", "tempo 126", "tempo fast", "\"tempo\" wants a number above 0, not \"fast\""},
    {"music/story/homecoming.txt", "(a2 a2)", "(a2 a2", "\"timpani\": a bracket is open at the end of a bar"},
    {"vouchers.txt", "", "@== 12345678 once\nrestore_party", "\"12345678\" is no code: it needs 9 digits"},
    {"vouchers.txt", "", "@== 111111111 once\nrestore_party", "the code 111111111 is that of line"},
    {"vouchers.txt", "", "== 222222222 once\nreceive_item,lotion,1", "there is no item \"lotion\""},
    {"vouchers.txt", "", "== 333333333 once\nrecieve_item,potion,1", "did you mean \"receive_item\"?"},
    {"vouchers.txt", "", "== 444444444 once\nadd_party,pippo",
     "lacks the level; it is written \"add_party,species,level"},
    {"vouchers.txt", "", "== 555555555 once\nswitches,true,1101", "\"switches\" lacks the switch"},
    {"vouchers.txt", "", "== 666666666 once\nadd_coins,coins,0", "\"0\" is no amount"},
};

// All mistakes at once.
class MistakesTest : public CopiedContent {
  protected:
    // The line that the finding has to name.
    long Plant(const Mistake& mistake) {
        // Read from disk each time, so what earlier rows put into the same file is kept.
        std::string text = Read(mistake.file), with = mistake.with;
        const size_t mark = with.find('@');
        // From here on mark is the place of the character that followed the "@".
        if (mark != with.npos) with.erase(mark, 1);
        const std::string_view what = mistake.what;
        // Keeps the new block off the last line when the file doesn't end with a line break;
        // otherwise it leaves a blank line.
        if (what.empty()) text += '\n';
        // For an addition this is the end of the text, counted with the line break just added, and
        // replacing nothing there means appending.
        const size_t at = what.empty() ? text.size() : text.find(what);
        EXPECT_NE(at, text.npos) << what;
        // The expectation above has failed the test already; going on with npos would make replace
        // throw.
        if (at == text.npos) return 0;
        // An exchange that added or removed a line would move all lines below, and numbers
        // returned for earlier rows in this file could be wrong. Additions at the end move
        // nothing.
        EXPECT_TRUE(what.empty() || std::ranges::count(what, '\n') == std::ranges::count(with, '\n'));
        text.replace(at, what.size(), with);
        Write(mistake.file, text);
        // Without a mark the last character that is no line break counts, so a block that ends
        // with one still names its last line with text.
        const size_t place = at + (mark != with.npos ? mark : with.find_last_not_of('\n'));
        return 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(place), '\n');
    }
};

}  // namespace

// Expected places and rows share an index, so expected[i] belongs to Mistakes[i]. Findings may
// come in any order, and further ones that follow from a mistake do no harm here; the test below
// is the strict one.
TEST_F(MistakesTest, AreFoundWithFileAndLine) {
    // The untouched content has to give no findings, or one of them could stem from the content
    // and not from a planted row.
    EXPECT_EQ(Check(), std::vector<std::string>());
    std::vector<std::string> expected;
    // Planting happens while the expected beginning is made, for example
    // "content/maps/5/events.txt:13: ". All files are changed before the check runs.
    for (const Mistake& mistake : Mistakes)
        expected.push_back(fmt::format("content/{}:{}: ", mistake.file, Plant(mistake)));
    const std::vector<std::string> findings = Check();
    for (size_t i = 0; i < expected.size(); i++) {
        // The colon behind the line number keeps 13 from passing for 130. The place has to open
        // the finding; the words may stand anywhere in it.
        const bool isFound = std::ranges::any_of(findings, [&](const std::string& finding) {
            return finding.starts_with(expected[i]) && finding.find(Mistakes[i].finding) != finding.npos;
        });
        // Goes on after a miss, so one run names all rows that weren't found.
        EXPECT_TRUE(isFound) << expected[i] << Mistakes[i].finding;
    }
    // The rows that missed only tell what was wanted; this shows what the check said in its stead.
    if (HasFailure())
        for (const std::string& finding : findings) std::puts(finding.c_str());
}

// Neither what follows from it is told, nor is anything drawn.
TEST_F(MistakesTest, OneBringsOneMessage) {
    // Both rows for the map look for the same text, so they could not be planted together. One
    // drops the last tile, which leaves 19 of 20; the other adds a blank, which shifts all
    // following tiles by one character.
    constexpr Mistake EachAlone[] = {
        {"data/shops.json", "\"potion\": 60,", "\"potion\": 60", "Missing a comma"},
        {"art/creatures/starters.json", "\"colors\": ", "\"colors\" ", "Missing a colon"},
        {"maps/24/map.txt", "- k k k k k k w w w w w w w w w w w w -", "- k k k k k k w w w w w w w w w w w w",
         "this row has 19 tiles"},
        {"maps/24/map.txt", "- k k k k k k w w w w w w w w w w w w -", "- k k k k k k  w w w w w w w w w w w w -",
         "a tile is two characters"},
        {"art/creatures/starters.json", " muzzle:fox bib ", " muzzle:fxo bib ", "there is no trait"},
    };
    for (const Mistake& mistake : EachAlone) {
        const std::string before = Read(mistake.file);
        const long line = Plant(mistake);
        // The whole build runs here in place of Check, with parts and packs in folders under
        // root_. If two of its steps told of the same mistake, that would show as a second
        // finding.
        const auto result = ContentBuilder({folder_, root_ / "parts", root_ / "packs"}).BuildAll();
        // ASSERT, since the next lines read findings[0]. More than one means that something
        // reported what merely follows from the mistake.
        ASSERT_EQ(result.findings.size(), 1u) << mistake.finding;
        EXPECT_NE(result.findings[0].text.find(mistake.finding), std::string::npos) << result.findings[0].text;
        EXPECT_NEAR(result.findings[0].line, line, 1);  // a comma is missed on the next line
        // Put back for the next round: a mistake left in would bring a second finding, and the
        // second map row wouldn't find its text any more.
        Write(mistake.file, before);
    }
}
