/*
 * Runs voucher payloads against a save and checks the result, the changes and the messages for the
 * player. A table of payloads feeds two tests: one expects the exact outcome of each row, the
 * other damages the same rows and asks only that the game can still be saved. Further tests cover
 * the way before that, from a typed code to the request and from the service's reply to a payload.
 * The fixture is OnlineDevice as it stands, so settings, log and account last from row to row
 * within a test.
 */
#include "game/online/core/LumoboxCredit.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/VoucherRedemption.h"
#include "game/online/core/VoucherReply.h"
#include "tests/online/Damage.h"
#include "tests/online/OnlineDevice.h"
#include "tools/service/VoucherService.h"

namespace {

using VoucherRedemptionTest = OnlineDevice;
using enum VoucherRedemption::ResultType;

// One payload with its expected result. Rows share the settings and the purchase log, so their
// order matters: the rows that clear something rely on what the test or an earlier line of the
// payload has put there.
struct VoucherCase {
    // Lines are commands and commas separate their fields. Lines run in order up to the first
    // failure, and what came before it stays: add_coins with 5, 0 and 7 ends at 5 coins. A single
    // command is all or nothing, so a batch of pippo and nobody adds no one.
    const char* payload;
    VoucherRedemption::ResultType result;
    // Null when the result says enough. It is also asked after failures, to see what was kept or
    // left undone.
    bool (*holds)(SaveData& save) = nullptr;  // afterwards
    // False for payloads that succeed without a game, such as those that touch only the log, the
    // settings or the account. The others must answer NoActiveSaveData then.
    bool needsSave = true;
};

// The results that are missing here can't be reached with sound tables: a line always has a field, and a species that
// exists has an entry and can be made.
const VoucherCase VoucherCases[] = {
    {"", EmptyPayload},
    {" \r\n\n", Success, nullptr, false},
    {"dance", UnknownCommand},
    {"add_coins,x,5\nadd_coins,x,0\nadd_coins,x,7", AddCoinsInvalidAmount,
     [](SaveData& s) { return s.wallet.coins == 5; }},

    {"  ADD_PARTY,Pippo,7,COSMIC,more \r", Success,
     [](SaveData& s) { return s.party.units.at(0)->IsCosmic() && s.ownedMonsters.size() == 1; }},
    {"add_party,pippo", AddPartyInsufficientArguments},
    {"add_party,nobody,5", AddPartyInvalidLumoranName},
    {"add_party,pippo,five", AddPartyInvalidLevel},
    {"add_party,pippo,0,", AddPartyUnknownFourthArgument},
    {"add_party,pippo,1000", AddPartyLevelBeyondBounds},
    {"add_party_range,5,regular,1,8", Success,
     [](SaveData& s) { return s.party.units.size() == 6 && s.storage.CountUnits() == 2; }},
    {"add_party_range,5,regular,5,3", Success, [](SaveData& s) { return s.party.units.empty(); }},
    {"add_party_range,5,regular,1", AddPartyInsufficientArguments},
    {"add_party_range,0,odd,1,2", AddPartyLevelBeyondBounds},
    {"add_party_range,5,odd,1,2", AddPartyBatchUnknownThirdArgument},
    {"add_party_range,5,regular,1,x", AddPartyRangeInvalidID},
    {"add_party_range,5,regular,0,-1", AddPartyBadIDRange},
    {"add_party_range,5,regular,0,3", AddPartyRangeUnknownLumoranID},
    {"add_party_range,5,regular,1,2147483647", AddPartyRangeUnknownLumoranID},
    {"add_party_batch,5,cosmic,pippo,durez", Success, [](SaveData& s) { return s.party.units.size() == 2; }},
    {"add_party_batch,5,cosmic", AddPartyInsufficientArguments},
    {"add_party_batch,5,cosmic,pippo,nobody", AddPartyInvalidLumoranName,
     [](SaveData& s) { return s.party.units.empty(); }},

    {"receive_item,food-perfect,2147483647\nreceive_item,food-perfect,9", Success,
     [](SaveData& s) { return s.inventory.GetQuantity("food-perfect") > 9; }},
    {"receive_item,food-perfect", ReceiveItemInsufficientArguments},
    {"receive_item,,1", ReceiveItemInvalidItemName},
    {"receive_item,food-perfect,0", ReceiveItemInvalidAmount},
    {"receive_premium_product,box_gold_1,3", Success, [](SaveData&) { return CountPendingPurchases() == 3; }, false},
    {"receive_premium_product,box_gold_1", ReceivePremiumProductInsufficientArguments},
    {"receive_premium_product,box_gold_single,1", ReceivePremiumProductUnknownID},
    {"receive_premium_product,box_gold_1,101", ReceivePremiumProductInvalidAmount},
    {"add_coins,x,2147483647\nadd_coins,x,9", Success, [](SaveData& s) { return s.wallet.coins > 9; }},
    {"add_coins,5", AddCoinsInsufficientArguments},
    {"add_coins,,5", AddCoinsInvalidAmount},

    {"teleport,5,3,4", Success, [](SaveData& s) { return s.mapID == 5 && s.playerX == 3 && s.playerY == 4; }},
    {"teleport,1,1", TeleportInsufficientArguments},
    {"teleport,home,1,1", TeleportInvalidMapID},
    {"teleport,1,x,1", TeleportInvalidCoordX},
    {"teleport,1,900,1", TeleportInvalidCoordX},
    {"teleport,1,1,-1", TeleportInvalidCoordY},
    {"teleport,0,1,1", TeleportUnknownMapID},
    {"teleport,9999,1,1", TeleportUnknownMapID},
    {"switch,7,true", Success, [](SaveData& s) { return s.GetSwitch(7); }},
    {"switch,7", SwitchInsufficientArguments},
    {"switch,x,true", SwitchInvalidID},
    {"switch,0,yes", SwitchInvalidValue},
    {"switch,2001,true", SwitchUnknownID},
    {"switches,true,7,9", Success, [](SaveData& s) { return s.GetSwitch(9) && !s.GetSwitch(8); }},
    {"switches,true,7", SwitchInsufficientArguments},
    {"switches,true,7,0", SwitchUnknownID, [](SaveData& s) { return !s.GetSwitch(7); }},
    {"switches_range,7,9,true", Success, [](SaveData& s) { return s.GetSwitch(7) && s.GetSwitch(9); }},
    {"switches_range,9,7,true", SwitchesBadRange},
    {"switches_range,1,2147483647,true", SwitchesBadRange},
    {"variable,luck,-3", Success, [](SaveData& s) { return s.GetVariable("luck") == -3; }},
    {"variable,luck", VariableInsufficientArguments},
    {"variable,,3", VariableIDInvalid},
    {"variable,luck,2147483648", VariableValueNotNumeric},

    {"add_party_range,5,regular,1,8\nclear_party", Success,
     [](SaveData& s) { return s.party.units.empty() && s.storage.CountUnits() == 2; }},
    {"add_party_range,5,regular,1,8\nclear_storage", Success,
     [](SaveData& s) { return s.storage.CountUnits() == 0 && !s.storage.boxes.at(0)->units.empty(); }},
    {"restore_party", Success},
    {"clear_all_permanently_killed_events", Success,
     [](SaveData& s) { return s.permanentlyKilledEntities.GetDestroyedEntities(1).empty(); }},
    {"clear_free_lumobox_nonces", Success,
     [](SaveData& s) { return s.GetFreeLumoBoxRNGNonce(Algorithms::LumoboxType::GOLD) == 0; }},
    {"clear_free_lumobox_seeds", Success, [](SaveData&) { return !Settings::Has("free_lumobox_seed_gold"); }, false},
    {"receive_premium_product,box_gold_1,1\nclear_premium_products", Success,
     [](SaveData&) { return CountPendingPurchases() == 0; }, false},
    {"receive_premium_product,box_gold_1,1\nclear_purchase_log", Success,
     [](SaveData&) { return CountPendingPurchases() == 0; }, false},
    {"unlink_account", Success, [](SaveData&) { return MobileAccounts::RetrieveLinkedAccountID().empty(); }, false},
    {"clear_all_save_slots", Success,
     [](SaveData&) {
         // Slot 4 is written before the loop, so there is a stored game to clear. The command also
         // lets go of the current game.
         return !SaveData::current && !SaveData::DoesSaveDataExist(4) &&
                MobileAccounts::RetrieveLinkedAccountID().empty();
     },
     false},
    {"reload_save_file", Success, [](SaveData&) { return VoucherRedemption::ShouldImmediatelyReloadActiveSaveFile; },
     false},
    {"set_debugger", Success,
     [](SaveData&) {
         // The row before this one has set the reload flag. Finding it false shows that each
         // execution starts with the flag reset.
         return Settings::GetBool("debugger") && !VoucherRedemption::ShouldImmediatelyReloadActiveSaveFile;
     },
     false},
    {"remove_debugger", Success, [](SaveData&) { return !Settings::Has("debugger"); }, false},
};

}  // namespace

TEST_F(VoucherRedemptionTest, EveryCommandAndResult) {
    ASSERT_TRUE(SaveData::PerformSaveData(4, Save()));
    // Gives the row that clears the seeds something to remove.
    Settings::SetInt("free_lumobox_seed_gold", 5);
    for (const VoucherCase& each : VoucherCases) {
        SCOPED_TRACE(each.payload);
        // Linked again for every row, since some of them unlink the account.
        MobileAccounts::RegisterLinkedMobileAccountID("id", "name");
        // The local pointer keeps the save alive for the check below even when a command sets the
        // current game to null.
        const auto save = SaveData::current = std::make_shared<SaveData>(1);
        // The rows compare exact sums, so the purse must start empty whatever a new game holds.
        save->wallet.coins = 0;
        // An entry on map 1 and a raised nonce, without which the commands that clear them would
        // pass by doing nothing.
        save->permanentlyKilledEntities.Register(1, 2);
        save->IncreaseFreeLumoBoxRNGNonce(Algorithms::LumoboxType::GOLD);
        // Names are compared instead of values, so a failure tells which result came back.
        EXPECT_EQ(VoucherRedemption::NameOf(VoucherRedemption::Execute(save.get(), each.payload).result),
                  VoucherRedemption::NameOf(each.result));
        // Must come before the second execution, which repeats the effects: the row that expects 3
        // pending purchases would find 6 after it.
        EXPECT_TRUE(each.holds == nullptr || each.holds(*save));
        if (each.result != Success) continue;
        // Only successful payloads are tried again without a save; for the failing ones the table
        // doesn't say which error would come first.
        EXPECT_EQ(VoucherRedemption::Execute(nullptr, each.payload).result,
                  each.needsSave ? NoActiveSaveData : Success);
    }
    // The purchase needs no save but has to be written to the log, so a full disk must turn it
    // into a failure.
    WithRoomFor(0, [] {
        EXPECT_EQ(VoucherRedemption::Execute(nullptr, "receive_premium_product,box_gold_1,1").result,
                  FailedToRegisterPremiumProductToLog);
    });
}

TEST_F(VoucherRedemptionTest, TellsWhatItHasBrought) {
    const auto told = [](std::string_view payload) { return VoucherRedemption::Execute(&Save(), payload).presents; };
    // Seven commands give six messages: two for the batch and one each for coins, berries, boxes
    // and the rest. Taking potions away and setting a switch are not announced.
    EXPECT_EQ(told("add_party_batch,5,cosmic,pippo,durez\nadd_coins,coins,500\nreceive_item,food-perfect,3\n"
                   "receive_item,potion,-3\nreceive_premium_product,box_gold_1,2\nswitch,7,true\nrestore_party"),
              (std::vector<std::string>{"PIPPO: It joins your team!", "DUREZ: It joins your team!",
                                        "You got 500 Coins!", "You got 3 Perfect Berries!", "x2 Golden Lumobox",
                                        "Your team has had a good night's sleep."}));
    // The same save is used throughout. Pippo and Durez are in the party already, so these four
    // fill its six places.
    told("add_party_range,5,regular,1,4");
    // The next one has to go to the boxes, and the message says so. The unknown command after it
    // ends the payload but doesn't take back the message already earned.
    EXPECT_EQ(told("add_party,pippo,5\ndance"),
              std::vector<std::string>{"PIPPO: It makes itself at home in your boxes."});
}

// Another one may be played meanwhile, or none.
TEST_F(VoucherRedemptionTest, PresentsFollowTheRulesOfTheGameThatGetsThem) {
    constexpr int32_t Level = 150;
    SaveData game(2);
    game.custom.SetActive(true);
    // Set only in this game. The current one is still the plain save from SetUp, so its rules
    // would not lift the cap.
    game.custom.toggles[Custom::SETTING_ID::disable_level_cap] = true;
    EXPECT_EQ(VoucherRedemption::Execute(&game, fmt::format("add_party,pippo,{}", Level)).result, Success);
    EXPECT_TRUE(LumoboxCredit::CreditLumoboxPurchase(&game, {Algorithms::LumoboxType::SILVER}));
    ASSERT_EQ(game.party.units.size(), 2);
    // The unit from the box must reach the same level as the one from the voucher, which was alone
    // in the party when the box was opened.
    for (const UnitPtr& unit : game.party.units) EXPECT_EQ(unit->level, Level);
}

TEST_F(VoucherRedemptionTest, CodesAndReplies) {
    EXPECT_EQ(VoucherReply::RequestFor("123456789"), R"({"voucherCode":"123456789"})");
    // Nothing typed, a digit too few, a leading zero and a letter O in place of a zero: no request
    // is made for these.
    for (const char* typed : {"", "12345678", "012345678", "12345678O"}) EXPECT_FALSE(VoucherReply::RequestFor(typed));

    using enum VoucherReply::Kind;
    std::string manyLines;
    // The doubled backslash puts the JSON escape into the text. A real line break inside a JSON
    // string would be invalid and make the reply unreadable for the wrong reason.
    for (int i = 0; i < 1001; ++i) manyLines += "restore_party\\n";
    // Result 1 needs a payload to be accepted and is Empty without one. A missing result is
    // Refused, and text that isn't a JSON object is Unreadable. The last reply is well formed and
    // fails by its size.
    const std::pair<std::string, VoucherReply::Kind> replies[] = {
        {R"({"result":1,"payload":"restore_party"})", Accepted},
        {R"({"result":4,"payload":"restore_party"})", AlreadyUsed},
        {R"({"result":5})", UnknownCode},
        {R"({"payload":"restore_party"})", Refused},
        {R"({"result":1})", Empty},
        {"", Empty},
        {"[1]", Unreadable},
        {"<html>", Unreadable},
        {R"({"result":1,"payload":")" + manyLines + "\"}", Unreadable}};
    for (const auto& [text, kind] : replies) {
        const VoucherReply reply = VoucherReply::Read(text);
        EXPECT_EQ(reply.kind, kind) << text;
        // The payload is handed on only when accepted. The reply for a used code carries one too,
        // and it must be dropped.
        EXPECT_EQ(reply.payload.empty(), kind != Accepted);
    }
}

TEST_F(VoucherRedemptionTest, TheCodesThatComeWithTheGameWork) {
    const VoucherService service(Folder(), Files::Read(Files::SourceFolder() / "vouchers.txt").value_or(""));
    // A vouchers.txt that can't be read becomes an empty text, and the loop below would then pass
    // without checking anything. This line makes that fail.
    EXPECT_TRUE(service.Vouchers().contains("123456789"));
    for (const auto& [code, voucher] : service.Vouchers()) {
        EXPECT_TRUE(VoucherReply::RequestFor(code)) << code;
        // All vouchers go to the same save, so each must also work on top of those before it.
        EXPECT_EQ(VoucherRedemption::Execute(&Save(), voucher.payload).result, Success) << code;
    }
}

TEST_F(VoucherRedemptionTest, DamagedRepliesAndPayloadsLeaveAGameThatCanBeSaved) {
    Random random(7);
    // Held here because a payload may clear all slots and set the current game to null, while the
    // later rounds still need the save.
    const auto save = SaveData::current;
    for (int i = 0; i < 3000; ++i) {
        const std::string payload = VoucherCases[static_cast<size_t>(i) % std::size(VoucherCases)].payload;
        // The results don't matter here, since most kinds of outcome are fair for damaged text.
        // What counts is the state of the save at the end.
        VoucherRedemption::Execute(save.get(), Damage(payload, random));
        JsonWriter reply;
        reply.BeginObject().Key("result").Value(1).Key("payload").Value(payload).EndObject();
        // This time the damage hits the whole reply, so it can break the JSON, the result or the
        // payload inside. Unless the reply is still accepted, an empty payload is executed.
        VoucherRedemption::Execute(save.get(), VoucherReply::Read(Damage(reply.Text(), random)).payload);
    }
    ASSERT_TRUE(SaveData::PerformSaveData(1, *save));
    // Reading the slot back shows that the damage left no value in the save that loading complains
    // about.
    EXPECT_FALSE(SaveData::RetrieveSaveData(1)->HasErrors());
}
