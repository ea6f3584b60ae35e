/*
 * Tests the copy of the four save slots that a player keeps in an online account, with the account
 * service called in the same process instead of over a network. Stories makes saves out of
 * letters, SlotRestore::Replace puts them into the slots, Upload sends the slots and Fetch reads
 * the copy back; LocalStories and Kept show what the device then holds. Upload needs an account
 * that is signed in and linked, which RegisterAndLink provides. The calls go through the shared
 * WebTransport::current, which Answer exchanges. Around this path the tests interrupt restores,
 * damage data, let two devices compete and sign in in other ways.
 */
#include <fmt/ranges.h>

#include <algorithm>
#include <chrono>
#include <set>

#include "game/core/BinaryWriter.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/GooglePlayGames.h"
#include "game/online/core/KeptStories.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/OnlineSettings.h"
#include "game/online/core/SlotRestore.h"
#include "game/online/core/StorySide.h"
#include "game/online/core/WebTransport.h"
#include "game/save/format/SlotFiles.h"
#include "tests/online/Damage.h"
#include "tests/online/OnlineDevice.h"
#include "tools/service/AccountService.h"

namespace {

using Report = CloudBlob::Report;
using Reports = std::array<Report, 4>;

constexpr const char* Email = "ada@wickmoor.example";
constexpr const char* Password = "open sesame";

// Answers within Post, before it returns, so a test can read the result in the line after the
// call. The answer must be set before, as an empty function throws.
class FakeTransport final : public WebTransport {
  public:
    std::function<Reply(const Request&)> answer;
    void Post(Request request, Answered answered) override { answered(answer(request)); }
};

// The service's accounts, without a network between.
class CloudCopyTest : public OnlineDevice {
  protected:
    void SetUp() override {
        OnlineDevice::SetUp();
        OnlineSettings::Read("https://backend.example");
        RestartService();
        Answer([this](const WebTransport::Request& request) -> WebTransport::Reply {
            // The service gets the last part of the address as the name of the call, as
            // "UpdateUserData", and the value of the first header, or an empty text without one.
            // Whatever tells who is calling must therefore be the first header.
            const auto reply = service_->Answer(request.url.substr(request.url.rfind('/') + 1),
                                                request.headers.empty() ? "" : request.headers[0].second, request.body);
            return {reply.status, reply.body};
        });
    }

    // All sessions end.
    void RestartService() { service_.emplace(serverFolder_.Path(), 1 << 20); }
    // The former transport is destroyed here, together with its answer. A test that wants to pass
    // requests on to it has to copy the function first.
    static void Answer(std::function<WebTransport::Reply(const WebTransport::Request&)> answer) {
        auto transport = std::make_unique<FakeTransport>();
        transport->answer = std::move(answer);
        WebTransport::current = std::move(transport);
    }
    // Registration signs the player in, and only then is there an ID to link.
    static void RegisterAndLink() {
        MobileAccounts::AttemptPlayFabRegistration(Email, Password, nullptr);
        MobileAccounts::RegisterLinkedMobileAccountID(MobileAccounts::GetAuthenticatedPlayerID(), Email);
    }
    // The first word tells whether the slots were sent, the second whether the signed-in account
    // is the linked one. The text is added to and not set, so a callback that came twice or not at
    // all would show in the comparison.
    static std::string Upload() {
        std::string result;
        CloudCopy::UploadSaveDataToCloud(
            [&](bool sent, bool matched) { result += fmt::format("{} {}", sent, matched); });
        return result;
    }
    // Success isn't reported here: a failed call and an empty cloud can both give a content
    // without stories.
    static CloudBlob::Content Fetch() {
        CloudBlob::Content fetched;
        CloudCopy::FetchCloudData([&](bool, const CloudBlob::Content& content) { fetched = content; });
        return fetched;
    }

    // The story of a hero for each letter; "-" is an empty slot.
    static CloudBlob::Saves Stories(std::string_view letters) {
        // Reads one letter per slot, so there must be at least four.
        CloudBlob::Saves saves;
        for (size_t i = 0; i < saves.size(); ++i) {
            if (letters[i] == '-') continue;
            saves[i] = std::make_shared<SaveData>(1);
            saves[i]->playerName = letters[i];
            // The seed tells heroes apart even if they share a name, and the same letter gives the
            // same hero in each call.
            saves[i]->custom.seed = letters[i];
            saves[i]->party.units.push_back(Unit::Create("pippo", 5, false));
        }
        return saves;
    }
    static std::string LocalStories() {
        std::string letters;
        for (int32_t slot = 1; slot <= 4; ++slot) {
            const auto save = SaveData::RetrieveSaveData(slot);
            letters += save ? save->playerName : "-";
        }
        return letters;
    }
    static Files::Path KeptFolder() { return Files::PersistentFolder() / "replaced-stories"; }
    static std::vector<Files::Path> Kept() {
        std::vector<Files::Path> files;
        std::error_code absent;
        // With an error code a missing folder gives an empty list instead of an exception.
        for (const auto& file : std::filesystem::directory_iterator(KeptFolder(), absent)) files.push_back(file.path());
        return files;
    }

  private:
    // Declared before the service so that it outlives it; the accounts in it are still there when
    // the service is built anew.
    ScratchFolder serverFolder_;
    std::optional<AccountService> service_;
};

}  // namespace

TEST_F(CloudCopyTest, TheBlobKeepsItsFormat) {
    // Pins the whole text, so that no change of the layout goes unnoticed that could make stored
    // copies unreadable.
    EXPECT_EQ(SaveData::GetStringFromBytes(CloudBlob::Write(CloudBlob::Saves())),
              "JAAAAAAAAAA9AAAAPQAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA");
    const std::string small = CloudBlob::Write(CloudBlob::Blocks{std::string("\x3d\0\0\0\xff", 5), "", "\x01", ""});
    // Six bytes of content in a frame of 36.
    EXPECT_EQ(small.size(), 42u);
    EXPECT_EQ(ByteReader(std::string_view(small).substr(12)).Int(), 384);

    // Other writers leave zeros behind each save and behind the whole.
    BinaryWriter own, newer(Configuration::VERSION_BUILD_NUMBER + 1);
    Save().ToBinary(own);
    Save().ToBinary(newer);
    const std::string story = own.Take();
    // One block for each outcome: a story with zeros behind it, an empty slot, a newer build's
    // save and something that is no save.
    std::string padded = CloudBlob::Write(CloudBlob::Blocks{story + std::string(9, '\0'), "", newer.Take(), "?"});
    padded.resize(1 << 16);
    // The bytes 0, 0, 1, lowest first, are 65536, the size the blob has just been given.
    padded.replace(0, 3, std::string("\0\0\1", 3));
    EXPECT_EQ(CloudBlob::ProcessCloudData(padded).reports,
              (Reports{Report::SUCCESS, Report::NONE, Report::ABORTED_DATA_IS_FROM_NEWER_VERSION,
                       Report::EXCEPTION_UNKNOWN}));
    EXPECT_EQ(CloudBlob::ProcessCloudData(padded).blocks[0], story) << "a slot can't read such zeros";

    const Reports corrupted = CloudBlob::ReportCorruptedData().reports;
    // One changed byte breaks the checksum, and then the whole blob is reported as corrupted,
    // while its blocks can still be taken apart.
    ++padded[60];
    EXPECT_EQ(CloudBlob::ProcessCloudData(padded).reports, corrupted);
    EXPECT_EQ(CloudBlob::ProcessCloudData(padded).blocks[3], "?") << "what is whole of it can be kept";
    // Its first byte gives the right length, 20, but that is less than the frame alone takes.
    EXPECT_EQ(CloudBlob::ProcessCloudData("\x14" + std::string(19, '\0')).reports, corrupted);
    EXPECT_EQ(CloudBlob::ReadText("no Base64").reports, corrupted);
    EXPECT_EQ(CloudBlob::ReadText("").reports, Reports());
}

TEST_F(CloudCopyTest, OnlyTheLinkedAccountGetsTheSlotsAndNeverADamagedOne) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-c-")));
    EXPECT_EQ(Upload(), "false false");
    RegisterAndLink();
    EXPECT_EQ(Fetch().reports, Reports());
    EXPECT_EQ(Upload(), "true true");

    // One unreadable slot stops the whole upload, so the good copy in the cloud isn't replaced by
    // a damaged one. The restore below proves it, after other stories have taken the slots.
    SlotFiles::Write(3, "torn");
    EXPECT_EQ(Upload(), "false true");
    ASSERT_TRUE(SlotRestore::Replace(Stories("wxyz")));
    ASSERT_TRUE(SlotRestore::Replace(Fetch().saveDataSlots));
    EXPECT_EQ(LocalStories(), "a-c-");

    MobileAccounts::AttemptPlayFabRegistration("bodo@wickmoor.example", Password, nullptr);
    // The new account is signed in but not linked, so it neither gets the slots nor gives stories
    // to them.
    EXPECT_EQ(Upload(), "false false");
    EXPECT_EQ(Fetch().reports, Reports());
    MobileAccounts::AttemptPlayFabAuthentication(Email, Password, nullptr);
    CloudCopy::DeleteCloudData();
    EXPECT_EQ(Fetch().reports, Reports());
}

TEST_F(CloudCopyTest, ARestoreIsWholeOrNotAtAll) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("ab-d")));
    CloudBlob::Saves saves = Stories("w-yz");
    // Makes the last story much larger than the others, so that it doesn't fit into the room
    // below, which is a small story and 100 bytes.
    for (int i = 0; i < 300; ++i) saves[3]->storage.DepositAnywhere(Unit::Create("pippo", 5, false), true);
    WithRoomFor(SlotFiles::Read(1)->size() + 100, [&] { EXPECT_FALSE(SlotRestore::Replace(saves)); });
    EXPECT_EQ(LocalStories(), "ab-d");

    Random random(3);
    for (int kill = 0; kill < 40; ++kill) {
        ASSERT_TRUE(SlotRestore::Replace(Stories("ab-d")));
        std::filesystem::remove_all(KeptFolder());
        // The limit grows from 250 to 10000 over the rounds, so that some kills come at the start
        // and others can come late or after the end.
        KillDuring([] {}, [&] { SlotRestore::Replace(saves); }, random.Int(0, 250 * (kill + 1)));
        // Somebody may play on before it is undone.
        const bool goesOn = kill % 2 == 0, hasBegun = Files::Exists(Folder() / "restoring.txt");
        if (goesOn) SaveData::PerformSaveData(2, *Stories("-n--")[1]);
        SlotRestore::UndoInterrupted();
        const std::string stories = LocalStories();
        // Either all old stories or all new ones, not a mix. In even rounds slot 2 has "n" in both
        // cases, as what was played last must survive the undoing.
        ASSERT_TRUE(stories == (goesOn ? "an-d" : "ab-d") || stories == (goesOn ? "wnyz" : "w-yz")) << stories;
        ASSERT_TRUE(!goesOn || !hasBegun || !Kept().empty()) << "b, in whose place somebody has played on";
    }
}

TEST_F(CloudCopyTest, WhatWasReplacedIsKeptOnceAndCanBeTakenBack) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-c-")));
    EXPECT_EQ(Kept().size(), 0u);  // there was nothing
    // Whoever does it twice has not lost the first ones. The stories are the same, whenever they were written.
    const CloudBlob::Saves cloud = Stories("-y--");
    ASSERT_TRUE(SlotRestore::Replace(cloud, {0, 1'000'000, 0, 0}));
    EXPECT_EQ(SlotFiles::TimeOf(2), 1'000'000);
    BinaryWriter yesterday;
    yesterday.time -= std::chrono::hours(24);
    cloud[1]->ToBinary(yesterday);
    // The same story written a day earlier has other bytes but the same content, so the next
    // restore keeps no copy of it: only a and c are there.
    SlotFiles::Write(2, yesterday.Take());
    ASSERT_TRUE(SlotRestore::Replace(cloud));
    ASSERT_EQ(Kept().size(), 2u);
    for (const Files::Path& file : Kept()) {
        // The name of a kept file ends in the number of the slot it came from, so it can be copied
        // straight back.
        const int32_t page = file.stem().string().back() - '0';
        std::filesystem::copy(file, SlotFiles::PathOf(page));
    }
    EXPECT_EQ(LocalStories(), "ayc-");

    // Whoever got the wrong story tries again, after a few steps in it, and several times within a second.
    cloud[1]->playtimeSeconds = 60;
    SaveData::PerformSaveData(2, *cloud[1]);
    // y has changed by its playtime and is kept along with z, x and w, while a and c are already
    // there.
    for (const char* stories : {"---z", "x---", "w---", "-v--"}) ASSERT_TRUE(SlotRestore::Replace(Stories(stories)));
    EXPECT_EQ(Kept().size(), 6u) << "a, c, y, z, x and w";
    // Under another name it counts as well.
    for (const Files::Path& file : Kept()) std::filesystem::rename(file, file.string() + " mine.dat");
    // What is kept already is recognised by content and not by file name: only v is new, and the
    // next restore, over a, c and z, adds nothing.
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-cz")));
    EXPECT_EQ(Kept().size(), 7u) << "v as well";
    ASSERT_TRUE(SlotRestore::Replace(Stories("---u")));
    EXPECT_EQ(Kept().size(), 7u);
    // Without its folder no story is replaced.
    std::filesystem::rename(KeptFolder(), Folder() / "mine");
    // A file under the folder's name keeps it from being created, so the replaced story couldn't
    // be kept and the restore is refused.
    ASSERT_EQ(Files::ReplaceWith(KeptFolder(), "a file in its place"), "");
    EXPECT_FALSE(SlotRestore::Replace(Stories("t---")));
    EXPECT_EQ(LocalStories(), "---u");
    Files::Remove(KeptFolder());
    ASSERT_TRUE(SlotRestore::Replace(Stories("t---")));
    EXPECT_EQ(Kept().size(), 1u) << "u";
}

// Heroes may share a name, and one may have gone on on two devices: a story is only the same when all of it is.
TEST_F(CloudCopyTest, TwoDevicesLoseNothingAndKeepNothingTwice) {
    const ScratchFolder tablet;
    // The same letter three times gives equal heroes. They live through all rounds, so their
    // changes add up and they grow apart.
    const CloudBlob::Saves heroes = Stories("aaab");
    CloudBlob::Saves cloud;
    Random random(5);
    const auto contentsOf = [](const CloudBlob::Blocks& blocks) {
        std::set<std::string> contents;
        for (const std::string& block : blocks) contents.insert(SaveData::ContentOf(block));
        contents.erase("");
        return contents;
    };
    const auto slots = [] {
        CloudBlob::Blocks blocks;
        for (int32_t slot = 1; slot <= 4; ++slot)
            blocks[static_cast<size_t>(slot - 1)] = SlotFiles::Read(slot).value_or("");
        return blocks;
    };
    for (int time = 0; time < 100; ++time) {
        Files::SetPersistentFolder(random.Int(0, 2) ? Folder() : tablet.Path());
        // Int leaves out its upper end, so this is 0 to 3, and the slot below is 1 to 4.
        const auto hero = heroes[static_cast<size_t>(random.Int(0, 4))];
        if (random.Int(0, 3) == 0) hero->custom.seed = time;
        if (random.Int(0, 3) == 0) hero->wallet.coins += 10;
        if (random.Int(0, 3) == 0) hero->playtimeSeconds += 60;
        SaveData::PerformSaveData(random.Int(1, 5), *hero);

        const bool isRestore = random.Int(0, 2) == 0;
        // Taken before anything is overwritten: what the restore replaces in the slots, or the
        // upload in the cloud.
        const auto replaced = contentsOf(isRestore ? slots() : CloudBlob::BlocksOf(cloud));
        if (isRestore) {
            ASSERT_TRUE(SlotRestore::Replace(cloud));
        } else {
            const CloudBlob::Blocks blocks = CloudBlob::BlocksOf(cloud);
            for (size_t i = 0; i < cloud.size(); ++i) {
                // The upload by hand: what the cloud had is kept on this device first, then the
                // slot's story takes its place.
                ASSERT_TRUE(KeptStories::Keep(i + 1, blocks[i]));
                cloud[i] = SaveData::RetrieveSaveData(static_cast<int32_t>(i + 1));
            }
        }
        std::set<std::string> there = contentsOf(slots()), kept;
        for (const Files::Path& file : Kept()) kept.insert(SaveData::ContentOf(*Files::Read(file)));
        ASSERT_EQ(kept.size(), Kept().size());
        there.merge(kept);
        // Each story that was replaced must still be in a slot or among the kept ones of this
        // device.
        ASSERT_TRUE(std::ranges::includes(there, replaced)) << time;
    }
}

TEST_F(CloudCopyTest, WhoeverHasntPlayedOnReplacesNothing) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-aa")));
    RegisterAndLink();
    for (int time = 0; time < 3; ++time) {
        EXPECT_EQ(Upload(), "true true");
        const CloudBlob::Content cloud = Fetch();
        for (size_t i = 0; i < cloud.blocks.size(); ++i) ASSERT_TRUE(KeptStories::Keep(i + 1, cloud.blocks[i]));
        ASSERT_TRUE(SlotRestore::Replace(cloud.saveDataSlots));
        EXPECT_EQ(Kept().size(), 0u) << time;
    }
}

TEST_F(CloudCopyTest, TheTimesOfTheStoriesGoWithThem) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-c-"), {1'000'000, 0, 2'000'000, 0}));
    RegisterAndLink();
    EXPECT_EQ(Upload(), "true true");
    EXPECT_EQ(Fetch().savedAt, (std::array<int64_t, 4>{1'000'000, 0, 2'000'000, 0}));
    // Another program leaves them as they are when it replaces the stories.
    BackendClient::Call("UpdateUserData",
                        fmt::format(R"({{"Data":{{"{}":"{}"}}}})", CloudCopy::Key,
                                    SaveData::GetStringFromBytes(CloudBlob::Write(Stories("x---")))),
                        [](const BackendAnswer&) {});
    EXPECT_EQ(Fetch().reports[0], Report::SUCCESS);
    // The times were sent with other stories, so none of them counts now, not even that of slot 1.
    EXPECT_EQ(Fetch().savedAt, (std::array<int64_t, 4>{}));
}

TEST_F(CloudCopyTest, WhatAnotherDeviceHasSentMeanwhileIsNotReplacedUnseen) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a---")));
    RegisterAndLink();
    EXPECT_EQ(Upload(), "true true");
    const uint64_t seen = Fetch().sum;
    ASSERT_TRUE(SlotRestore::Replace(Stories("b---")));
    EXPECT_EQ(Upload(), "true true");
    ASSERT_TRUE(SlotRestore::Replace(Stories("c---")));
    const auto uploadSeen = [](uint64_t sum) {
        std::string result;
        CloudCopy::UploadSaveDataToCloud([&](bool sent, bool) { result += sent ? "sent" : "failed"; },
                                         CloudCopy::Agreement{sum, [&] { result += "changed"; }});
        return result;
    };
    // The other callback isn't called, and b stays in the cloud.
    EXPECT_EQ(uploadSeen(seen), "changed");
    EXPECT_EQ(Fetch().saveDataSlots[0]->playerName, "b");
    EXPECT_EQ(uploadSeen(Fetch().sum), "sent");
    EXPECT_EQ(Fetch().saveDataSlots[0]->playerName, "c");
}

// Other programs ask for the stories alone.
TEST_F(CloudCopyTest, ABackendThatKnowsNoTimesKeepsTheStories) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a-c-"), {1'000'000, 0, 0, 0}));
    RegisterAndLink();
    const auto usual = dynamic_cast<FakeTransport&>(*WebTransport::current).answer;
    Answer([usual](const WebTransport::Request& request) -> WebTransport::Reply {
        // Any request that names the times is refused, so the copy only goes through when the
        // stories are sent without them.
        if (request.body.find(CloudCopy::TimesKey) == std::string::npos) return usual(request);
        return {400, R"({"code":400,"errorCode":1000,"error":"InvalidParams","errorMessage":"one key only"})"};
    });
    EXPECT_EQ(Upload(), "true true");
    const auto content = Fetch();
    EXPECT_EQ(content.reports, (Reports{Report::SUCCESS, Report::NONE, Report::SUCCESS, Report::NONE}));
    EXPECT_EQ(content.savedAt, (std::array<int64_t, 4>{}));
    CloudCopy::DeleteCloudData();
    EXPECT_EQ(Fetch().reports, Reports());
}

TEST_F(CloudCopyTest, AStoryIsLostToNothingToLessOfItAndToAnother) {
    auto cloud = Stories("abcd");
    auto here = Stories("ab-x");
    here[0]->playtimeSeconds = 7200;
    cloud[1]->playtimeSeconds = 7200;
    ASSERT_TRUE(SlotRestore::Replace(here));
    const auto losses = [&cloud] {
        const StorySide device = StorySide::Here(),
                        copies = StorySide::InCloud(CloudBlob::ProcessCloudData(CloudBlob::Write(cloud)));
        std::string lost;
        // Two marks per slot: first whether the device would lose something to the cloud's story,
        // then the reverse; "-" is a loss. Slot 1 has two hours here against none there, "-+".
        // Slot 3 is empty here, "+-". Slot 4 has two different heroes, "--".
        for (size_t page = 0; page < 4; ++page)
            lost += fmt::format("{}{} ", device.WouldLose(page, copies) ? "-" : "+",
                                copies.WouldLose(page, device) ? "-" : "+");
        return lost;
    };
    EXPECT_EQ(losses(), "-+ +- +- -- ");
    EXPECT_EQ(StorySide::Here().Describe(0).substr(0, 2), "a\n");
    EXPECT_NE(StorySide::Here().Describe(0).find("2 h"), std::string::npos);

    // A hero who has gone on on two devices, there for longer, but without something that he has here.
    const auto changeHere = [&](int32_t hours, const std::function<void(SaveData&)>& change) {
        auto story = Stories("a---")[0];
        story->playtimeSeconds = hours * 3600;
        change(*story);
        SaveData::PerformSaveData(1, *story);
        return losses().substr(0, 2);
    };
    cloud[0]->playtimeSeconds = 10 * 3600;
    // Switch 11 on and 12 off are known there. A switch that is on here is no loss if the cloud
    // knows it, even as off; 13 it doesn't know.
    cloud[0]->switches = {{11, true}, {12, false}};
    const auto* species = DatabaseMonsters::GetEntry("grubbo");
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.switches = {{12, true}}; }), "+-") << "it was turned off since";
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.switches = {{13, true}}; }), "--");
    EXPECT_EQ(changeHere(1, [&](SaveData& story) { story.ReportCapturedLumoran(species); }), "--");
    EXPECT_EQ(changeHere(1, [](SaveData& story) { ++story.party.units[0]->level; }), "--");
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.storage.Keep(Unit::Create("pippo", 2, false)); }), "--");
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.wallet.coins += 100; }), "--");
    cloud[0]->achievements.IncrementVariable("total_coins_spent", 100);
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.wallet.coins += 100; }), "+-") << "they were spent since";
    EXPECT_EQ(changeHere(1, [](SaveData& story) { ++story.custom.seed; }), "--") << "two heroes of one name";
    EXPECT_EQ(changeHere(1, [](SaveData& story) { story.playerName = "Ada"; }), "+-") << "he has another name by now";
    EXPECT_EQ(changeHere(2, [](SaveData&) {}), "+-");

    // One of a newer version can't be read here, and is named all the same.
    BinaryWriter newer(Configuration::VERSION_BUILD_NUMBER + 1);
    Save().ToBinary(newer);
    SlotFiles::Write(2, newer.Take());
    EXPECT_EQ(StorySide::Here().Describe(1), "From a newer version");
    // The unreadable story of slot 2 can't be compared, so it counts as a loss in both directions.
    EXPECT_EQ(losses(), "+- -- +- -- ");

    BinaryWriter older(31);
    Save().ToBinary(older);
    SlotFiles::Write(2, older.Take());
    EXPECT_FALSE(StorySide::Here().WouldLose(1, StorySide::Here())) << "builds that knew no seeds yet";
}

// Its journal has a letter for each slot: whether it was filled.
TEST_F(CloudCopyTest, ARestoreThatAnOlderBuildLeftHalfDoneIsUndoneToo) {
    const auto file = [this](int32_t slot, const char* ending) {
        return Folder() / fmt::format("data-{}.{}", slot, ending);
    };
    ASSERT_TRUE(SlotRestore::Replace(Stories("ab-d")));
    // The links hold the old bytes, because saving puts a new file in place of data-1.dat instead
    // of writing into it.
    for (const int32_t slot : {1, 2, 4}) std::filesystem::create_hard_link(file(slot, "dat"), file(slot, "before"));
    ASSERT_EQ(Files::ReplaceWith(Folder() / "restoring.txt", "1101"), "");
    // The restore stopped after its first slot: 1 has the new story, 2 and 4 still have the old
    // ones.
    SaveData::PerformSaveData(1, *Stories("w---")[0]);
    const auto cloud = Files::Read(file(1, "dat"));

    SlotRestore::UndoInterrupted();
    EXPECT_EQ(LocalStories(), "ab-d");
    ASSERT_EQ(Kept().size(), 1u);
    EXPECT_EQ(Files::Read(Kept()[0]), cloud);
    EXPECT_FALSE(Files::Exists(file(1, "replaced")) || Files::Exists(file(2, "before")));
    // What other builds have put aside in this way joins them.
    ASSERT_EQ(Files::ReplaceWith(file(3, "replaced"), "a story"), "");
    SlotRestore::UndoInterrupted();
    EXPECT_EQ(Kept().size(), 2u);
    EXPECT_TRUE(SlotRestore::Replace(Stories("w-yz")));
}

TEST_F(CloudCopyTest, WhoseSessionHasRunOutCanSignInAgain) {
    RegisterAndLink();
    RestartService();
    // The device learns of the end only from a refused call, which Fetch brings about.
    EXPECT_TRUE(MobileAccounts::IsLinkedAccountSignedIn());
    Fetch();
    EXPECT_FALSE(MobileAccounts::IsPlayerCurrentlyAuthenticated());
    MobileAccounts::AttemptPlayFabAuthentication(Email, Password, nullptr);
    EXPECT_EQ(Upload(), "true true");
}

TEST_F(CloudCopyTest, OnlyTheAgreedAnswerMeansThatStoriesAreInTheCloud) {
    ASSERT_TRUE(SlotRestore::Replace(Stories("a---")));
    RegisterAndLink();
    // Only code 200 together with an object as data counts. Any other answer must not pass for
    // success, even with the HTTP status 200.
    const std::pair<const char*, bool> answers[] = {{R"({"code":200,"status":"OK","data":{}})", true},
                                                    {R"({"code":200,"status":"OK"})", false},
                                                    {R"({"code":200,"data":"OK"})", false},
                                                    {R"({"data":{}})", false},
                                                    {R"({"result":1,"payload":""})", false},
                                                    {"{}", false},
                                                    {"", false}};
    for (const auto& [text, isAgreed] : answers) {
        SCOPED_TRACE(text);
        Answer([body = text](const auto&) -> WebTransport::Reply { return {200, body}; });
        EXPECT_EQ(Upload(), isAgreed ? "true true" : "false true");
        bool isFetched = false;
        CloudCopy::FetchCloudData([&](bool isDone, const CloudBlob::Content&) { isFetched = isDone; });
        EXPECT_EQ(isFetched, isAgreed);
    }
}

TEST_F(CloudCopyTest, AFailedLoginForgetsWhoIsThereAndNoSecretIsKept) {
    RegisterAndLink();
    MobileAccounts::AttemptPlayFabAuthentication(Email, "something else", nullptr);
    EXPECT_TRUE(MobileAccounts::IsPlayerCurrentlyAuthenticated());
    // The session of the registration still holds, so the player's account can be asked for again
    // below, though the ID is forgotten at once.
    EXPECT_EQ(MobileAccounts::GetAuthenticatedPlayerID(), "");
    MobileAccounts::RetrievePlayFabAccountInfo(nullptr);
    EXPECT_EQ(MobileAccounts::GetAuthenticatedPlayerDisplayName(), Email);

    // A server that repeats what it was sent, and one whose ticket would begin another header.
    BackendClient::ForgetSession();
    // Repeats the request, password included, in its error message, so the message must not reach
    // the log.
    Answer([](const WebTransport::Request& request) -> WebTransport::Reply {
        JsonWriter json;
        json.BeginObject().Key("errorCode").Value(9).Key("error").Value("<b>").Key("errorMessage").Value(request.body);
        return {400, json.EndObject().Text()};
    });
    MobileAccounts::AttemptPlayFabAuthentication(
        Email, Password, [](const BackendAnswer& answer) { EXPECT_EQ(answer.error->name, "9"); });
    Answer([](const auto&) -> WebTransport::Reply {
        return {200, R"({"code":200,"data":{"SessionTicket":"a\r\nHost: b"}})"};
    });
    // The line break in the ticket makes it unusable as a header, so the answer counts as no
    // sign-in.
    MobileAccounts::AttemptPlayFabAuthentication(Email, Password, nullptr);
    EXPECT_FALSE(MobileAccounts::IsPlayerCurrentlyAuthenticated());

    EXPECT_FALSE(log.Contains(Password));
    for (const auto& file : std::filesystem::directory_iterator(Folder()))
        EXPECT_EQ(Files::Read(file.path())->find(Password), std::string::npos);
}

TEST_F(CloudCopyTest, DamagedBlobsAndAnswersAreReadToAnEnd) {
    BinaryWriter writer;
    Stories("a---")[0]->ToBinary(writer);
    const std::string blob = CloudBlob::Write(CloudBlob::Blocks{writer.Bytes()});
    const std::string answer =
        fmt::format(R"({{"code":200,"data":{{"SessionTicket":"t","Data":{{"{}":{{"Value":"{}"}}}}}}}})", CloudCopy::Key,
                    SaveData::GetStringFromBytes(CloudBlob::Write(CloudBlob::Saves())));
    Random random(11);
    Answer([&](const auto&) -> WebTransport::Reply { return {random.Int(0, 2) ? 200 : 400, Damage(answer, random)}; });
    for (int i = 0; i < 2000; ++i) {
        CloudBlob::ProcessCloudData(Damage(blob.substr(0, 40), random) + blob.substr(40));
        // With a checksum that fits, so that the damage reaches the reader of saves.
        const auto content =
            CloudBlob::ProcessCloudData(CloudBlob::Write(CloudBlob::Blocks{Damage(writer.Bytes(), random)}));
        if (content.reports[0] == Report::SUCCESS) {
            ASSERT_EQ(CloudBlob::ProcessCloudData(CloudBlob::Write(content.saveDataSlots)).reports[0], Report::SUCCESS)
                << i;
        }
        Fetch();
    }
}

TEST_F(CloudCopyTest, IPhonesComeThroughGameCenter) {
    struct SignedIn final : GameCenter {
        std::string LocalPlayerID() const override { return "G:1"; }
        std::string LocalPlayerName() const override { return "Anni"; }
        void GenerateIdentityVerificationSignature(
            std::function<void(const Signature&, const Failure&)> answered) override {
            // The time needs more than 32 bits, 2 to the 40th, and goes out as text:
            // 1099511627776.
            answered({"key", "salt", "signed", 1ull << 40}, {});
        }
        void LoadData(const SavedGame& game,
                      std::function<void(const std::string&, const Failure&)> answered) override {
            answered("bytes of " + game.id, {});
        }
        void ResolveConflictingSavedGames(const std::vector<std::string>& ids, const std::string& bytes,
                                          std::function<void(const Failure&)> answered) override {
            Log::Info("{} for {}", bytes, fmt::join(ids, ""));
            answered({});
        }
    };
    RegisterAndLink();
    Configuration::PLATFORM = "mobile-ios";
    EXPECT_EQ(Upload(), "false true");

    GameCenter::current = std::make_unique<SignedIn>();
    Answer([](const WebTransport::Request& request) -> WebTransport::Reply {
        Log::Info(request.body);
        return {200, R"({"code":200,"data":{"SessionTicket":"t","PlayFabId":"A7"}})"};
    });
    EXPECT_EQ(Upload(), "true true");
    MobileAccounts::SetupMobileGameCenterAuthenticationHandler();
    EXPECT_EQ(MobileAccounts::GetAuthenticatedPlayerID(), "A7");
    EXPECT_EQ(MobileAccounts::GetAuthenticatedPlayerDisplayName(), "Anni");
    EXPECT_TRUE(log.Contains(R"("Signature":"signed","Timestamp":"1099511627776")"));

    const std::string key(CloudCopy::Key);
    // The saves under the key are a, c and d; c and d share the highest number, 5, and the first
    // wins. The other one has 9 but another name, so it takes no part. All three are resolved with
    // the bytes of c.
    CloudCopy::ExecuteSaveGameConflictResolution({{key, "a", 1}, {"other", "b", 9}, {key, "c", 5}, {key, "d", 5}},
                                                 nullptr);
    EXPECT_TRUE(log.Contains("bytes of c for acd"));
    // The current Game Center is shared by the tests, so the signed-in player must not stay.
    GameCenter::current = std::make_unique<GameCenter>();
}

TEST_F(CloudCopyTest, AFailedSilentGoogleSignInAsksThePlayerAndAnswersOnce) {
    int answers = 0;
    GooglePlayGames::AttemptGooglePlayServicesAuthentication([&](const auto&) { ++answers; });
    // Two attempts fail, the silent one and the one that asks, but the caller hears of it once.
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(log.Contains("GPS Silent Sign-In failed") && log.Contains("GPS Default Sign-In failed"));
}
