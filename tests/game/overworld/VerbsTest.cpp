/*
 * Runs lines of the script language on a loaded map and checks what they leave behind in the save,
 * the stage, the camera, the sound and the screens. Many tests are tables of rows for Check, which
 * performs a row's line, lets 0.3 seconds pass, asks the row's condition and also fails it for an
 * error in the log. The rows of a table share one running game, so their order matters: one often
 * undoes or builds on what another did. Lines that speak of their own event run directly under
 * that event's id, while the others go through the map's event queue.
 */
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Switches.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/map/MapGeometry.h"
#include "game/map/script/VerbGrammar.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/events/EntityWalker.h"
#include "game/overworld/events/VerbTable.h"
#include "game/overworld/HeadIcon.h"
#include "game/overworld/scenes/UIBanner.h"
#include "game/save/FirstFriends.h"
#include "game/save/Lodging.h"
#include "game/save/tables/DatabaseTamers.h"
#include "tests/game/overworld/OnTheMap.h"

// Lines of the scripts' language, and the state that they leave. Each row goes on from the one before.
class VerbsTest : public OnTheMap {
  protected:
    // The condition is a function because it must be asked after the line has run, not while the
    // table is being built.
    struct Row {
        std::string lines;
        std::function<bool()> holds;
        int32_t event = 0;  // whose script has this one line
    };
    static void Check(const std::vector<Row>& rows) {
        for (const Row& row : rows) {
            const LogCapture log;
            ScriptRun run(row.event);
            // With an event the text is taken as one line and run at once, so that -1 or an
            // omitted id can mean that event. Without one, Do splits the text at blanks and queues
            // the parts, which makes several lines in a row possible.
            if (row.event != 0) VerbTable::Run(Map(), run, VerbLine(row.lines));
            row.event != 0 ? Run(0.3) : Do(row.lines, 0.3);
            EXPECT_TRUE(row.holds()) << row.lines;
            EXPECT_EQ(log.Count(Log::Level::Error), 0) << row.lines;
        }
    }
    static SaveData& Save() { return *SaveData::current; }
    // For verbs that answer through a switch. The id and the expected value are captured by copy,
    // as the condition runs long after this call has returned.
    static Row Turns(std::string lines, int32_t id, bool value) {
        return {std::move(lines), [=] { return Save().GetSwitch(id) == value; }};
    }
    // The old party goes first, so indexes into units follow the order of the names given.
    static void GiveParty(std::initializer_list<const char*> species, int32_t level) {
        Save().party.units.clear();
        for (const char* name : species) Save().party.units.push_back(Unit::Create(name, level, false));
    }
};

TEST_F(VerbsTest, EveryVerbHasItsRule) {
    const auto rules = VerbGrammar::Verbs();
    // Compared as sets, so a verb missing on either side fails the test while the order doesn't
    // matter.
    EXPECT_EQ(VerbTable::Names(), std::set(rules.begin(), rules.end()));
}

TEST_F(VerbsTest, ABadLineIsReportedAndSkipped) {
    const int32_t x = Hero().x;
    // The lines fail in different ways, among them a name or letter where a number belongs, too
    // few arguments and a misspelt verb. Half a second is longer than the 0.1 that the moves ask
    // for, so a move that slipped through would show in the hero's position below.
    for (const char* line : {"vanish,jory,1,0,0", "tweenmove,0,a,b,0.1", "tweenmove,0,1,1", "camera,10,x,1", "vansih,0",
                             "batch,vanish,0", "freeze_entities,0,x", "flipspinex,0,yes", "submarine,sink"}) {
        const LogCapture log;
        Do(line, 0.5);
        EXPECT_TRUE(log.Contains(fmt::format("\"{}\"", line))) << line;
        EXPECT_TRUE(log.Contains("(map 1, event")) << line;
    }
    EXPECT_TRUE(Hero().bodyVisible);
    EXPECT_EQ(Hero().x, x);
    EXPECT_TRUE(Map().camera.cameraLocked);

    // These two report in words of their own rather than by quoting the line: an argument of the
    // wrong kind, and a wait with no duration.
    const LogCapture log;
    Do("darkness_zoom,near wait");
    EXPECT_TRUE(log.Contains("Bad arguments for Darkness Zoom"));
    EXPECT_TRUE(log.Contains("Broken wait duration"));
}

TEST_F(VerbsTest, Bodies) {
    Entity* other = PutBeforeSomebody();
    ASSERT_NE(other, nullptr);
    // Without a walker this person can't wander off between the rows, which compare directions and
    // distances.
    other->walker = nullptr;
    // Puts the id of whoever was found in place of "#", as it depends on the map's data.
    const auto on = [other](std::string_view lines) { return Text::Replace(lines, "#", std::to_string(other->id)); };
    // Compares the tile as well as the drawn position. The shift is the distance in pixels from
    // the place where the feet belong on that tile.
    const auto isAt = [](int32_t x, int32_t y, Vec2 shift = {}) {
        return Hero().x == x && Hero().y == y && Hero().Rect().Position() == MapGeometry::FeetAt(x, y) + shift;
    };
    // The hero starts right below the other, who therefore looks down to face him. Later rows walk
    // him from 10,8 to 11,7 and back, so a changed move changes what the next ones must expect.
    // The turn by 30 is followed by rotateto with 15, and the angle ends at 45, the sum of both.
    Check(
        {{on("anim,#,idle,up"), [=] { return other->directionName == "up"; }},
         {on("faceplayer,#"), [=] { return other->directionName == "down"; }},
         {on("batch,up,#"), [=] { return other->directionName == "up"; }},
         {on("facedefault,#"), [=] { return other->directionName == other->lastKnownDefaultDirection; }},
         {on("joinplayer,#"), [=] { return std::abs(other->x - Hero().x) + std::abs(other->y - Hero().y) == 1; }},
         {on("faceme,0,#"), [=] { return Hero().directionName == (other->x < Hero().x ? "left" : "right"); }},
         {"tweenmove,0,10,8,0.1", [=] { return isAt(10, 8) && Save().playerX == 10; }},
         {"tweenmoverelative,0,1,-1,0.1", [=] { return isAt(11, 7); }},
         {"displacerelative,0,-1,1", [=] { return isAt(10, 8); }},
         {"pixelmove,0,5,6,0.1",
          [=] {
              // A move in pixels shifts the drawing and leaves the tile as it was.
              return isAt(10, 8, {5, 6});
          }},
         {"pixelmoverelative,0,-5,1,0.1",
          [=] {
              // The relative move adds to the shift already there: 5 - 5 = 0 and 6 + 1 = 7.
              return isAt(10, 8, {0, 7});
          }},
         {"rotateby,0,30,0.1 wait,0.1 rotateto,0,15,0", [] { return std::abs(Hero().Rect().Rotation() - 45) < 0.01; }},
         {"scale,0,2,0.1",
          [] {
              return Hero().Rect().Scale() == Vec2{2, 2};
          }},
         {"pivot,0,0.25,1",
          [] {
              return Hero().Rect().Pivot() == Vec2{0.25f, 1};
          }},
         {on("batch,disappear,0,#,9999"), [=] { return !Hero().bodyVisible && !other->bodyDisplay->IsEnabled(); }},
         {on("batch_visible,true,#"), [=] { return !Hero().bodyVisible && other->bodyDisplay->IsEnabled(); }},
         {on("batch_fade,0.5,0.1,#"), [=] { return other->bodyDisplay->GetColor().a == 0.5f; }},
         {on("disable_head_icon,#"), [=] { return !other->headIconAllowed; }},
         {on("enable_head_icon,#"), [=] { return other->headIconAllowed; }},
         {on("electrify_entities,#"), [=] { return other->bodyDisplay->GetLook()->kind == Look::Kind::Lightning; }},
         {on("unelectrify_entities,#"), [=] { return other->bodyDisplay->GetLook() == nullptr; }}});
}

// Not a moment later, with a white box or an old picture until then.
TEST_F(VerbsTest, WhoAppearsHasHisPictureAtOnce) {
    Entity* other = PutBeforeSomebody();
    ASSERT_NE(other, nullptr);
    other->SetBodyVisible(false);
    const SpritePtr before = other->bodyDisplay->GetSprite();
    // The turn happens while the body is hidden, so the sprite kept above is out of date by the
    // time it is shown. No frame runs before the checks, which is why showing the body has to
    // bring the right picture itself.
    other->Face("up");
    other->RefreshAnimation();
    other->SetBodyVisible(true);
    EXPECT_TRUE(other->bodyDisplay->IsEnabled());
    EXPECT_NE(other->bodyDisplay->GetSprite(), before);

    other->LoadBody("");
    other->SetBodyVisible(true);
    EXPECT_FALSE(other->bodyDisplay->IsEnabled());
}

TEST_F(VerbsTest, Checks) {
    using namespace Switches;
    GiveParty({"grubbo"}, 5);
    // Read from the unit instead of written down here, so the rows below follow the monster data.
    const std::string element = Save().party.units[0]->GetData()->element;
    const bool isWelcome = element == "plant" || element == "mineral";
    Put(10, 8, "left");
    // Removes what the save may have started with, so that the reward of two makes exactly two.
    Save().inventory.Consume("ether", 999);
    // Verbs without a switch number of their own share CheckHolds, so its value carries over from
    // row to row. True and false answers take turns: a verb that forgot to write its answer would
    // leave the wrong one behind. With a single unit of the element, asking for one succeeds and
    // asking for two fails.
    Check({Turns("checkplatform", IsPhone, true),
           Turns("check_platform", IsPhone, false),
           Turns("check_platform", IsSwitchConsole, true),
           Turns("check_player_direction,left", CheckHolds, true),
           Turns("check_player_direction,up", CheckHolds, false),
           Turns("check_can_mine_ore", CheckHolds, false),
           Turns("reward,pickaxe,1,0.1 check_can_mine_ore", CheckHolds, true),
           Turns("check_has_vezizev", CheckHolds, false),
           Turns("reward,ether,2,0.1 check_item,ether,2", HasItem, true),
           Turns("check_item,ether,3", HasItem, false),
           Turns("check_owned_lumoran_for_element," + element + ",1,1900", 1900, true),
           Turns("check_owned_lumoran_for_element," + element + ",2,1900", 1900, false),
           Turns("check_nihilune_willing_to_fight,1899", 1899, isWelcome),
           Turns("check_defeated_tundra_thieves,1898,0", 1898, true),
           Turns("check_defeated_tundra_thieves,1898,1", 1898, false),
           Turns("check_grandmaster_reputation,1897", 1897, false),
           Turns("check_can_use_eliza_postgame", CheckHolds, false),
           Turns("check_full_encyclopedia", CheckHolds, false),
           Turns("next_lead,missing", CheckHolds, true),
           Turns("check_known_lumoran,100", CheckHolds, false)});

    // From here on the same questions are asked of a save that has finished both stories and owns
    // one of each monster, and the answers turn round.
    Save().SetSwitches(true, {StoryWon, AbyssalStoryWon});
    const DatabaseTamers::Entry& tamer = *DatabaseTamers::GetAllCommonTamers(false).front();
    Save().ownedMonsters.insert(DatabaseMonsters::data.begin(), DatabaseMonsters::data.end());
    Check({Turns("check_can_use_eliza_postgame", CheckHolds, true), Turns("check_full_encyclopedia", CheckHolds, true),
           Turns("next_lead,loners", CheckHolds, false), Turns("check_known_lumoran,100", CheckHolds, true),
           Turns("checkbeatentamer," + tamer.id, TamerBeaten, false)});
    // One defeat answers the first question with yes and the second still with no; the next defeat
    // settles that one too.
    Save().beatenTamers.AddDefeat(tamer);
    Check({Turns("checkbeatentamer," + tamer.id, TamerBeaten, true),
           Turns("checkbeatentamertwice," + tamer.id, TamerBeatenTwice, false)});
    Save().beatenTamers.AddDefeat(tamer);
    Check({Turns("checkbeatentamertwice," + tamer.id, TamerBeatenTwice, true)});

    // To beat everybody twice is an achievement, though thieves fight only once.
    Save().custom.active = true;
    // The achievement must be missing before each tamer's turn and present after the last, so
    // nobody can be left out of the reckoning. Flushing the queue inside the loop makes an early
    // unlock show at the next tamer.
    for (const DatabaseTamers::Entry* one : DatabaseTamers::GetAllCommonTamers(true)) {
        EXPECT_FALSE(Save().achievements.IsAchievementRecorded(32)) << one->id;
        for (int times = one->IsThief() ? 1 : 2; times > 0; times--) Save().beatenTamers.AddDefeat(*one);
        Save().achievements.FlushUnlockQueue();
    }
    EXPECT_TRUE(Save().achievements.IsAchievementRecorded(32));
}

TEST_F(VerbsTest, Parties) {
    // Two species take turns, so the first unit's name can tell this party from the ones that
    // replace it.
    GiveParty({"grubbo", "pippo", "grubbo", "pippo", "grubbo", "pippo"}, 95);
    auto& units = Save().party.units;
    units[0]->hp = 1;
    // Writes the save to bytes and reads them into another one, as a real save and load would. It
    // gives the first unit's name, or nothing if the party read back is not six strong.
    const auto saved = [] {
        BinaryWriter writer;
        Save().ToBinary(writer);
        const std::string bytes = writer.Take();
        BinaryReader reader(bytes);
        SaveData read(0);
        SaveData::ExtractDataAsBINARY(0, read, reader);
        return read.party.units.size() == 6 ? read.party.units[0]->name : "";
    };
    const std::string first = units[0]->name;
    // While a substitute party is in use, the bytes written must still hold the player's own six.
    // A percentage of 150 changes nothing and hp stays at 1, while 50 lifts it part of the way.
    // The second restore finds nothing left to bring back and must leave the party alone.
    Check(
        {{"restore_party_by_percentage,150", [&] { return units[0]->hp == 1; }},
         {"restore_party_by_percentage,50", [&] { return units[0]->hp > 1 && units[0]->hp < units[0]->GetMaxHP(); }},
         {"replace_party_for_durez", [&] { return units.size() == 1 && units[0]->level == 95 && saved() == first; }},
         {"replace_party_for_vezizev",
          [&] { return units.size() == 6 && units[0]->name != first && saved() == first; }},
         {"restore_party_from_durez", [&] { return units[0]->name == first && units[0]->hp == units[0]->GetMaxHP(); }},
         {"restore_party_from_durez", [&] { return units.size() == 6; }},
         {"receive_durez_endgame", [&] {
              // The party is full, so the newcomer of level 89 takes the first place and the unit
              // that stood there moves to the lodging. Six in the party and one lodger make the
              // seven owned.
              int owned = 0;
              Save().ForEachUnit([&](Unit&) { ++owned; });
              const UnitPtr lodger = Lodging::Find(Save()).unit;
              return units.size() == 6 && units[0]->level == 89 && owned == 7 && lodger && lodger->name == first;
          }}});
}

TEST_F(VerbsTest, Items) {
    const int32_t coins = Save().wallet.GetCoins(), potions = Save().inventory.GetQuantity("potion");
    // Counts from the potions owned at the start, so the table holds whatever the new save begins
    // with.
    const auto has = [=](int32_t more) { return Save().inventory.GetQuantity("potion") == potions + more; };
    const auto isShown = [] { return Map().stage->topEntities->Find("reward") != nullptr; };
    // The potions go +3, +4, then stay at +4 because a negative amount is ignored, and end at +1.
    // The golden lumotrap pays out coins: 40 from the row before and 500 for the trap make 540. A
    // duration of 0 keeps the reward on view until a line removes it.
    Check({{"reward,potion,3,0.1", [=] { return has(3); }},
           {"rewardfound,potion,1,loot_notification_duration,-1,-1", [=] { return has(4); }},
           {"consume_item,potion,-2", [=] { return has(4); }},
           {"consume_item,potion,3", [=] { return has(1); }},
           {"reward,coins,40,0.1", [=] { return Save().wallet.GetCoins() == coins + 40; }},
           {"reward,lumotrap-golden,1,0.1", [=] { return Save().wallet.GetCoins() == coins + 540; }},
           {"reward,potion,1,0", isShown}});
    Do("destroyreward", 1);
    EXPECT_FALSE(isShown());
    // The plural verb is tried on a reward that has been up for 0.2 seconds, as the earlier one is
    // already gone.
    Do("reward,potion,1,0 wait,0.2 destroyrewards", 1.5);
    EXPECT_FALSE(isShown());
}

TEST_F(VerbsTest, Camera) {
    MapCamera& camera = Map().camera;
    // The outer rectangle says where on the map the camera looks; the inner one carries pan and
    // zoom on top of that. Reading them apart shows which of the two a verb moved.
    const Rectangle &focus = Map().stage->cameraFocusExternalRT->Rect(),
                    &lens = Map().stage->cameraFocusInternalRT->Rect();
    // Aiming at a tile lets go of the hero, and aiming at entity 0 goes back to him. In the row
    // with lock_camera a move of five seconds has just begun, and locking has to end it and return
    // to the hero within the row's 0.3 seconds.
    Check({{"target,5,3,0",
            [&] {
                return focus.Position() == Vec2{352, 176} && !camera.cameraLocked;
            }},
           {"zoom,2,0.2 camera,10,8,0.1",
            [&] { return lens.Scale().x == 2 && focus.Position() == MapGeometry::FeetAt(10, 8); }},
           {"pan,30.9,-20,0.1",
            [&] {
                // Pans go to whole pixels: 30.9 loses its fraction and becomes 30.
                return lens.Position() == Vec2{30, -20};
            }},
           {"panzoom,0,0,1,0.1", [&] { return lens.Position() == Vec2{} && lens.Scale().x == 1; }},
           {"target,5,3,0 target,0,0.1", [&] { return focus.Position() == Hero().Rect().Position(); }},
           {"target,5,3,5 lock_camera",
            [&] { return camera.cameraLocked && focus.Position() == Hero().Rect().Position(); }},
           {"unconstraincamera", [] { return !Map().stage->mainVirtualCamera->isLimited; }},
           {"darkness_activate darkness_zoom,2,0.1", [] { return Map().stage->darknessLayer->ChildCount() == 1; }},
           {"darkness_clear", [] { return Map().stage->darknessLayer->ChildCount() == 0; }}});
}

TEST_F(VerbsTest, TheCameraLetsGoAndTakesHoldAgain) {
    const View& view = *Map().stage->mainVirtualCamera;
    const Rectangle& focus = Map().stage->cameraFocusExternalRT->Rect();
    // The limits of the view are lifted and set again within one row, so the check proves that the
    // second verb works and not merely that the limits were never touched.
    Check({{"unlock_camera", [] { return !Map().camera.cameraLocked; }},
           {"center_camera,20,12,0.1", [&] { return focus.Position() == MapGeometry::FeetAt(20, 12); }},
           {"lock_camera unconstraincamera constraincamera", [&] { return view.isLimited; }},
           {"disablemainvirtualcamera", [&] { return !view.follows; }},
           {"enablemainvirtualcamera", [&] { return view.follows == Map().stage->cameraFocusInternalRT; }}});

    // A combined motion ends the single ones, and leaves the picture with the hero.
    const Rectangle& inner = Map().stage->cameraFocusInternalRT->Rect();
    // Do returns after 0.1 seconds, so the zoom towards 3 is still under way when the combined
    // motion starts. A final scale of 2 shows that the older motion no longer writes to it.
    Do("zoom,3,1");
    Map().camera.cameraLocked = true;
    Map().camera.PanZoomCamera({40, 20}, 2, 0.2f);
    Run(1);
    EXPECT_EQ(inner.Position(), (Vec2{40, 20}));
    EXPECT_EQ(inner.Scale().x, 2);
    EXPECT_TRUE(Map().camera.cameraLocked);
    // Again the first motion is cut off after 0.1 of its 1 second, this time one of the outer
    // rectangle.
    Do("target,3,3,1");
    Map().camera.CenterCamera({640, 320}, 0.2f);
    Run(1);
    EXPECT_EQ(focus.Position(), (Vec2{640, 320}));
}

TEST_F(VerbsTest, Music) {
    // The rows below play through this manager, so it has to exist before Singleton() is asked for
    // its sources.
    Object::Create("AudioManager").Add<AudioManager>();
    const AudioSource& music = AudioManager::Singleton()->MapBGM();
    // Counts all the manager's sources that are playing: a background sound beside the music makes
    // two, and stopping it leaves one.
    const auto playing = [] {
        return std::ranges::count_if(AudioManager::Singleton()->Owner().Collect<AudioSource>(),
                                     &AudioSource::IsPlaying);
    };
    // A fade-out takes the volume to 0 and a fade-in without a name raises it again. With a name,
    // the fade-in also has to start that piece, which is why the music is stopped first in that
    // row.
    Check({{"bgm,null", [&] { return !music.IsPlaying(); }},
           {"autobgm", [&] { return music.IsPlaying(); }},
           {"fadeoutbgm,0.1", [&] { return music.GetVolume() == 0; }},
           {"fadeinbgm,0.1", [&] { return music.GetVolume() > 0; }},
           {"bgm,null fadeinbgm,tobren/sad,0.1", [&] { return music.IsPlaying() && music.GetVolume() > 0; }},
           {"bgs,story/prologue", [&] { return playing() == 2; }},
           {"stopbgs", [&] { return playing() == 1; }},
           {"sfx,crash",
            [] { return Cache::GetSFXClip("crash", true, false).use_count() > 2; }}});  // a source holds it too
}

TEST_F(VerbsTest, ThePictureAsAWhole) {
    const View& view = *Map().stage->mainVirtualCamera;
    const Image &picture = *Map().stage->pictureDisplay, &fader = *Map().stage->faderLayer,
                &shade = *Map().dialogueManager->bg;
    // Uses the same line for either body, so a different sprite can come only from the hero's
    // gender. That is worked out anew after the body changes, and the sprite is returned by value,
    // so the second call doesn't alter the first result.
    const auto pictureFor = [&](const char* body) {
        Save().playerBody = body;
        Save().RefreshPlayerGender();
        Do("show_picture,together_male,0");
        return picture.GetSprite();
    };
    EXPECT_NE(pictureFor("male-default"), pictureFor("female-default"));
    // Effects are switched on and off in pairs, so the second row of a pair has something to
    // remove. The last row leaves the fader opaque, and battlereturn after the table clears it.
    Check({{"show_picture,old_lantern,0.1", [&] { return picture.Owner().IsActive() && picture.GetColor().a == 1; }},
           {"kill_picture,0.1", [&] { return !picture.Owner().IsActive() && !picture.GetSprite(); }},
           {"weather,rain", [] { return Map().stage->weatherLayer->ChildCount() == 1; }},
           {"bloom,2,0.8,0.5,100,7,0,1,0,0,true", [&] { return view.bloom.intensity == 2 && view.bloom.color.g == 0; }},
           {"unbloom", [&] { return view.bloom.intensity == 0; }},
           {"dark,0.1", [&] { return shade.GetColor().a > 0; }},
           {"clear,0.1", [&] { return shade.GetColor().a == 0; }},
           {"mini,people/oswin", [] { return Map().dialogueManager->targetMiniPortraitFile == "people/oswin"; }},
           {"battletransition", [&] { return fader.GetColor() == Color(); }}});
    Do("battlereturn", 0.6);
    EXPECT_EQ(fader.GetColor().a, 0);
}

TEST_F(VerbsTest, Faces) {
    // The rows below run under event 3 and so skip the queue: no list of commands comes to its end
    // between them, and the faces stay for the next row.
    const Image &left = *Map().dialogueManager->leftPortrait, &right = *Map().dialogueManager->rightPortrait;
    // A face is in when it is opaque and its x is not above 0. That fits both sides: the left one
    // rests at -80, and a right one that has left is at 120.
    const auto isIn = [](const Image& face) { return face.GetColor().a == 1 && face.Rect().Position().x <= 0; };
    // The end of a script takes the faces away.
    Check({{"face,left,hero_happy", [&] { return left.GetSprite() && left.Rect().Scale().x == 1.2f; }, 3},
           {"face,right,heroine,nudge", [&] { return right.Rect().Scale().x == -1.2f && isIn(right); }, 3},
           {"exit,right,0.1", [&] { return right.GetColor().a == 0 && right.Rect().Position().x == 120; }, 3},
           {"enter,right,0.1", [&] { return isIn(right); }, 3},
           {"enter,left,0.1", [&] { return isIn(left) && left.Rect().Position().x == -80; }, 3}});
}

// Looks and tints are laid over the ground and the people together, and each row must leave both
// as the next one needs them. The last argument of tint_world spares entity 3, whose green stays
// at 1 while the ground's falls to 0. Tinting back to white must not make a person visible who was
// faded out before. The effects add up, one and then two, because the first is still playing.
TEST_F(VerbsTest, TheWholeMap) {
    const Image &ground = *Map().stage->bottomLayer, &nell = *Map().GetEntityByID(3)->bodyDisplay;
    const auto wears = [](const Image& image, Look::Kind kind) {
        return image.GetLook() && image.GetLook()->kind == kind;
    };
    const Color& filter = Map().stage->mainVirtualCamera->grading.filter;
    Check({{"start_time_freeze,3", [&] { return wears(ground, Look::Kind::Ice) && wears(nell, Look::Kind::Ice); }},
           {"stop_time_freeze", [&] { return !ground.GetLook() && !nell.GetLook(); }},
           {"start_evil_red", [&] { return wears(ground, Look::Kind::Plasma); }},
           {"stop_evil_red", [&] { return !ground.GetLook(); }},
           {"tint_world,255,0,0,0.1,3", [&] { return ground.GetShade().g == 0 && nell.GetColor().g == 1; }},
           {"batch_fade,0,0,3 tint_world,255,255,255,0.1", [&] { return nell.GetColor().a == 0; }},
           {"batch_fade,1,0,3", [&] { return nell.GetColor() == Color(); }},
           {"show_red_sky", [&] { return filter.r > filter.b; }},
           {"gfx,fx_map_heal,-2,-2,1,1,0,0", [] { return Map().stage->gfxLayer->ChildCount() == 1; }},
           {"gfx,fx_map_rock,-2,-2,1,1,0,0", [] { return Map().stage->gfxLayer->ChildCount() == 2; }},
           {"spawn,3", [&] { return !nell.IsEnabled(); }}});
    // The spawn hides her first: she was still off after the row's 0.3 seconds and must be there
    // half a second later.
    Run(0.5);
    EXPECT_TRUE(nell.IsEnabled());
    Do("vanish,3", 0.5);
    EXPECT_FALSE(nell.IsEnabled());

    Save().petBody = "kitten";
    // The pet is built from the save when it is refreshed; changing petBody alone would not put it
    // on the map.
    Map().pet.RefreshPet();
    Run(1);
    Do("disablepet wait,2", 1);
    // Here -1 is the id of the pet's entity, not the running event as in script lines.
    EXPECT_EQ(Map().GetEntityByID(-1)->bodyDisplay->GetColor().a, 0);
}

TEST_F(VerbsTest, Powers) {
    for (const char* line : {"power_thunder", "power_rock", "power_freezewater,1999"}) {
        // The map is held while the hero poses, so the check falls in the middle of the power, and
        // 1.5 seconds later he must be free again.
        Check({{line, [] { return Map().IsHeld() && Hero().animationName == "victory"; }}});
        Run(1.5);
        EXPECT_FALSE(Map().IsHeld()) << line;
    }
    // The number after power_freezewater is the switch that it turns on.
    EXPECT_TRUE(Save().GetSwitch(1999));
    Check({{"wind,10,8,120,0.1", [] { return Hero().x == 10 && Hero().y == 8; }}});
}

TEST_F(VerbsTest, JointedBodies) {
    Entity* other = PutBeforeSomebody();
    ASSERT_NE(other, nullptr);
    // Has to be set before the spine verb runs, or the entity would keep to its flat picture.
    other->usesSpine = true;
    // A reference to the entity's own pointer, so it shows the body as soon as one is loaded and
    // is empty again after the last row.
    const auto& body = other->spineBody;
    const int32_t id = other->id;
    Do(fmt::format("spine,{},embrake", id));
    ASSERT_TRUE(body);
    // The flat picture must be off while the jointed body shows, or both would be drawn.
    EXPECT_FALSE(other->bodyDisplay->IsEnabled());
    // In these rows -1 stands for the event that is running, which is why they carry an id. The
    // others name the entity themselves.
    Check({{"spineanim,-1,attack,false", [&] { return body->Playing() == "attack"; }, id},
           {"flipspinex,-1,true", [&] { return body->FlipsX(); }, id},
           {fmt::format("spine_dark_red,{} tint_world,0,0,255,0.1", id),
            [&] {
                // The verb's dark red is the body's colour and the world's tint is its shade. They
                // are kept apart, so neither overwrites the other.
                return body->GetColor() == Color{0.5f, 0, 0, 1} && body->GetShade() == Color{0, 0, 1, 1};
            }},
           // Whoever comes while the light is changing is in it, too.
           {fmt::format("tint_world,255,0,0,0.1 spine,{},embrake", id), [&] {
                return body->GetShade() == Color{1, 0, 0, 1};
            }}});
    // The second animation takes over when the first has played out, and three seconds leave time
    // for that.
    Do(fmt::format("spineanim,{},attack,idle,true", id), 3);
    EXPECT_EQ(body->Playing(), "idle");
    other->Fade(0, 0.1f);
    Run(0.2);
    // The fade works on the group above the body, not on the body's own colour.
    EXPECT_EQ(body->Owner().Parent()->Get<Group>()->GetAlpha(), 0);
    Check({{"spine,-1,NULL", [&] { return !body; }, id}});
}

// Presents may have joined the party before it.
TEST_F(VerbsTest, FirstFriendsAreWhoeverWasChosenAndCaught) {
    Entity* other = PutBeforeSomebody();
    ASSERT_NE(other, nullptr);
    other->usesSpine = true;
    auto& units = Save().party.units;
    // The companion is second in the party, so taking whoever comes first would give pippo and
    // fail.
    units = {Unit::Create("pippo", 5, false), Unit::Create("whykit", 6, false), Unit::Create("grubbo", 3, false),
             Unit::Create("whiffet", 2, false)};
    FirstFriends::Remember(Save(), FirstFriends::Companion, *units[1]->GetData());
    FirstFriends::Remember(Save(), FirstFriends::Guest, *units[2]->GetData());
    // A second guest must not displace the first: after grubbo and then whiffet, the guest is
    // still grubbo.
    FirstFriends::Remember(Save(), FirstFriends::Guest, *units[3]->GetData());
    for (const auto& [name, species] : {std::pair{"companion", "whykit"}, std::pair{"guest", "grubbo"}}) {
        Do(fmt::format("spine,{},{}", other->id, name));
        // These two stop the test, since the line after them goes through both pointers.
        ASSERT_TRUE(other->spineBody) << name;
        ASSERT_TRUE(other->spineBody->GetData()) << name;
        EXPECT_NE(other->spineBody->GetData()->Name().find(species), std::string::npos) << name;
    }
}

TEST_F(VerbsTest, WhatAnEventDoesWithItself) {
    // The ids of three villagers whose events the lines below run as.
    constexpr int32_t Nell = 3, Jory = 7, Pim = 8;
    Entity& jory = *Map().GetEntityByID(Jory);
    Object& glow = Object::Create("GLOW", &jory.Owner());
    const int32_t potions = Save().inventory.GetQuantity("potion");
    const auto icons = [] { return Map().Owner().Collect<HeadIcon>().size(); };
    // Three tiles to the right and one up. Seen from there, a narrow Jory is mostly to the left,
    // and a wide one reaches under the hero's feet.
    Put(jory.x + 3, jory.y + 1, "up");
    // Whoever is as wide as that has a tile right below the hero.
    jory.reach = 3;
    Check({{"faceme,0", [] { return Hero().directionName == "down"; }, Jory}});
    jory.reach = 0;
    // The walker goes first so that Jory stays where the directions were worked out. Between the
    // rows for head icons the signs are taken away and brought back, once by each of the two
    // refreshing verbs.
    Check({{"killwalker,-1", [&] { return jory.walker == nullptr; }, Jory},
           {"faceme,0", [] { return Hero().directionName == "left"; }, Jory},
           {"find,potion,2", [=] { return Save().inventory.GetQuantity("potion") == potions + 2; }, Jory},
           {"unglow", [&] { return !glow.IsActive(); }, Jory},
           {"clearheadicons wait,0.2", [=] { return icons() == 0; }},
           {"refreshheadicons", [=] { return icons() > 0; }},
           {"clearheadicons refresh_head_icons", [=] { return icons() > 0; }},
           {"autotrader", [] { return Map().screens.Find(MapScreens::Trade) != nullptr; }, Pim}});
    // The trade screen of the last row is closed, so that the next rows begin on the plain map.
    Map().screens.CloseForMapLoad();

    Save().SetSwitch(7, true);  // Vovi has left
    Check({{"refreshevents", [] { return !Map().GetEntityByID(2)->bodyVisible; }},
           {fmt::format("execute,{} reward,potion,1,0", Nell), [=] {
                // The line after execute has to wait for the other script. That script is stopped
                // at its message, so the potions are still the two found earlier.
                return Map().dialogueManager->IsWaitingForInput() &&
                       Save().inventory.GetQuantity("potion") == potions + 2;
            }}});
}

TEST_F(VerbsTest, TheSignOverSomebodysHeadStaysOffTheHerosFace) {
    const Entity& vovi = *Map().GetEntityByID(2);
    const auto signs = [] {
        // Counts active signs only, because one that gives way is switched off and not removed.
        return std::ranges::count_if(Map().Owner().Collect<HeadIcon>(),
                                     [](const HeadIcon* it) { return it->Owner().IsActive(); });
    };
    // Two tiles above is far enough for the sign to stay. One tile above, the hero stands where it
    // hangs, and just that one must disappear.
    Put(vovi.x, vovi.y + 2, "down");
    Run(0.5);
    const auto all = signs();
    Put(vovi.x, vovi.y + 1, "down");
    Run(0.5);
    EXPECT_EQ(signs(), all - 1);
}

TEST_F(VerbsTest, ACustomGameSwapsWhatIsFoundButAlwaysForTheSame) {
    // Empties the bag and the purse first, so whatever is in them afterwards came from this line.
    // It answers with the item and its amount, such as "potion 9", or with the coins if no item
    // was found.
    const auto gain = [](int32_t event, const char* line) {
        Save().inventory = Inventory();
        Save().wallet.coins = 0;
        ScriptRun run(event);
        VerbTable::Run(Map(), run, VerbLine(line));
        for (const auto& [id, item] : DatabaseItems::data) {
            if (const int32_t count = Save().inventory.GetQuantity(id)) return fmt::format("{} {}", id, count);
        }
        return fmt::format("coins {}", Save().wallet.coins);
    };
    EXPECT_TRUE(gain(1, "reward,auto-mine-ore,1,0").starts_with("shard-"));
    // Mining uses up the ore of the event that ran the line, here event 1.
    EXPECT_FALSE(Save().mining.IsOreAvailable(Village, 1));

    Save().custom.SetActive(true);
    // The largest seed there is, the edge for any sum made with it.
    Save().custom.seed = std::numeric_limits<int32_t>::max();
    Save().custom.toggles[Custom::SETTING_ID::randomize_overworld_items] = true;
    std::set<std::string> found;
    // What is found depends on the event and not on the moment, so a second try gives the same. A
    // plain reward is never exchanged, nor is a quest item that is found.
    for (const EventScript& event : Map().stage->data->events) {
        const std::string first = gain(event.id, "rewardfound,potion,9,1");
        found.insert(first);
        EXPECT_EQ(gain(event.id, "rewardfound,potion,9,1"), first);
        EXPECT_EQ(gain(event.id, "reward,potion,9,1"), "potion 9");
        EXPECT_EQ(gain(event.id, "rewardfound,quest-ring,1,1"), "quest-ring 1");
    }
    // More than three different finds among the events show that it isn't one fixed exchange.
    EXPECT_GT(found.size(), 3);
}

TEST_F(VerbsTest, OreGrassAndTamers) {
    constexpr int32_t Lane = 5, Finn = 11, Ore = 40, OtherOre = 41;
    Save().SetSwitches(true, 1, 13);
    Map().LoadMap(Lane, 1, 7, "right");
    Wait();
    Run(8);  // the banner passes
    ASSERT_FALSE(Map().events.IsRunning());
    GiveParty({"grubbo"}, 20);
    // The unit belongs to the party, so the reference lasts as long as GiveParty isn't called
    // again.
    Unit& unit = *Save().party.units[0];
    // Asks whether hp is full and sets it back to 1 in the same step, so the next healing row
    // starts with a hurt unit again.
    const auto isHealed = [&unit] { return std::exchange(unit.hp, 1) == unit.GetMaxHP(); };
    const MapData::GrassTile& tile = Map().stage->data->grasses.front();
    const Grass& grass = *Map().encounters.GrassAt(tile.x, tile.y);
    // No frame between, in which the creatures could change places.
    ScriptRun run(0);
    VerbTable::Run(Map(), run, VerbLine(fmt::format("set_grass_encounter,{},{},embrake", tile.x, tile.y)));
    ASSERT_NE(grass.GetEncounter(), nullptr);
    EXPECT_EQ(grass.GetEncounter()->monsterData, DatabaseMonsters::GetEntry("embrake"));

    unit.hp = 1;
    // Rows with an ore's id act on that ore: one heals and is used up, the other is emptied and
    // then stops blocking the way. Walking into the grass gives the hero's body a look, and
    // walking out must take it off.
    Check({{"restore_party", isHealed},
           {"restoreparty", isHealed},
           {"orehealing", [=] { return isHealed() && !Save().mining.IsOreAvailable(Lane, OtherOre); }, OtherOre},
           {"mine_empty_boulder", [] { return !Save().mining.IsOreAvailable(Lane, Ore); }, Ore},
           {"refresh_ore,-1", [] { return !Map().GetEntityByID(Ore)->eventCollision; }, Ore},
           {"power_windjump", [] { return Map().stage->gfxLayer->ChildCount() > 0; }},
           {fmt::format("tweenmove,0,{},{},0.1", tile.x, tile.y),
            [] { return Hero().bodyDisplay->GetLook() != nullptr; }},
           {"tweenmove,0,1,7,0.1", [] { return Hero().bodyDisplay->GetLook() == nullptr; }}});

    Save().beatenTamers.AddDefeat(*DatabaseTamers::GetEntry(Map().GetEntityByID(Finn)->savedTamerID));
    // Both switches are set to the opposite of what a single defeat should give, so the verbs have
    // to write them for the rows to hold.
    Save().SetSwitch(Switches::TamerBeaten, false);
    Save().SetSwitch(Switches::TamerBeatenTwice, true);
    Check({{"autocheckbeatentamer", [] { return Save().GetSwitch(Switches::TamerBeaten); }, Finn},
           {"autocheckbeatentamertwice", [] { return !Save().GetSwitch(Switches::TamerBeatenTwice); }, Finn}});
}

TEST_F(VerbsTest, APickaxeOpensABoulderAndACustomGameShufflesWhatIsFound) {
    constexpr int32_t Lane = 5, Ore = 40;
    Save().SetSwitches(true, 1, 13);
    Save().inventory.AddItem("pickaxe", 1);
    Map().LoadMap(Lane, 1, 7, "right");
    Wait();
    Run(8);  // the banner passes
    // Adds coins and all items, as a find may be either. A growing sum shows a gain without saying
    // of what.
    const auto possessions = [] {
        int32_t count = Save().wallet.GetCoins();
        for (const auto& [id, item] : DatabaseItems::data) count += Save().inventory.GetQuantity(id);
        return count;
    };
    const int32_t before = possessions();
    const Entity& boulder = *Map().GetEntityByID(Ore);
    // Below the boulder and looking up at it, so that the action button reaches it.
    Put(boulder.x, boulder.y - 1, "up");
    Run(0.1);
    Map().events.ActionButtonPressed();
    // Long enough for the boulder's whole script, from the blow to the reward.
    Run(5);
    EXPECT_GT(possessions(), before);
    EXPECT_EQ(boulder.directionName, "up");
    // Once opened, the boulder no longer blocks its tile.
    EXPECT_FALSE(boulder.eventCollision);

    Save().custom.SetActive(true);
    Save().custom.toggles[Custom::SETTING_ID::randomize_overworld_items] = true;
    const int32_t potions = Save().inventory.GetQuantity("potion");
    constexpr int32_t Seeds = 20;
    // Without shuffling, 20 finds would be 20 potions. Each seed must still give something, but
    // fewer than 10 potions may come of it.
    for (int32_t seed = 1; seed <= Seeds; ++seed) {
        Save().custom.SetSeed(seed);
        const int32_t owned = possessions();
        ScriptRun run(Ore);
        VerbTable::Run(Map(), run, VerbLine("rewardfound,potion,1,0.1"));
        EXPECT_GT(possessions(), owned);
    }
    EXPECT_LT(Save().inventory.GetQuantity("potion"), potions + Seeds / 2);
}

TEST_F(VerbsTest, Screens) {
    for (const auto& [verb, screen] : {std::pair{"warp", MapScreens::Warpstones},
                                       {"learning", MapScreens::Learning},
                                       {"numberguessing", MapScreens::NumberGuessing},
                                       {"starterselection", MapScreens::StarterSelection}}) {
        Check({{verb, [screen = screen] { return Map().screens.Find(screen) != nullptr; }}});
        // Closes the screen, so that the next one is looked for on a free map.
        Map().screens.CloseForMapLoad();
        Run(0.1);
    }
    // The number in the line picks the title from the banner texts.
    Check({{"banner,wickmoor,1", [] {
                return World::Collect<UIBanner>().at(0)->titleLabel->GetText() == GameStrings::Get("other/banners", 1);
            }}});
}

TEST_F(VerbsTest, WhatOnlyTheSaveAndTheLogShow) {
    const LogCapture log;
    Do("log,hello unlock_achievement,77");
    EXPECT_TRUE(log.Contains("Event Log: hello"));
    EXPECT_FALSE(Save().achievements.IsAchievementRecorded(77)) << "only custom games record them";
    // Recorded by hand because the verb above did nothing in an ordinary game. Now
    // lock_achievement has something it could remove, and it must leave it alone.
    Save().achievements.RecordAchievementIDAsUnlocked(77);
    Do("lock_achievement,77");
    EXPECT_TRUE(Save().achievements.IsAchievementRecorded(77));

    Do("perform_abyssal_magic_maze_transfer,5", 0.1);
    // The transfer loads another map, and the save has its id once that load is over.
    Wait();
    EXPECT_EQ(Save().mapID, 520);
}
