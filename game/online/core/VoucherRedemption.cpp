/*
 * Runs a voucher's payload line by line. Execute cleans each line, splits it at the commas and
 * hands it to VoucherCommands::Run, which adds to the presents of the one Outcome that all lines
 * share. The commands in turn call back into the small checks at the end, which ask the databases
 * and the catalogue whether a name or an ID exists.
 */
#include "game/online/core/VoucherRedemption.h"

#include "engine/core/Text.h"
#include "game/online/core/PremiumCatalogue.h"
#include "game/online/core/VoucherCommands.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view ResultNames[] = {
    "Success",
    "EmptyPayload",
    "LineHasNoParts",
    "AddPartyInsufficientArguments",
    "AddPartyInvalidLumoranName",
    "AddPartyInvalidLevel",
    "AddPartyNullLumoranEntry",
    "AddPartyNullUnit",
    "AddPartyUnknownFourthArgument",
    "AddPartyLevelBeyondBounds",
    "AddPartyBatchUnknownThirdArgument",
    "AddPartyRangeInvalidID",
    "AddPartyBadIDRange",
    "AddPartyRangeUnknownLumoranID",
    "AddPartyRangeNullLumoranEntry",
    "AddPartyRangeNullUnit",
    "AddPartyBatchNullLumoranEntry",
    "AddPartyBatchNullUnit",
    "ReceiveItemInsufficientArguments",
    "ReceiveItemInvalidItemName",
    "ReceiveItemInvalidAmount",
    "TeleportInsufficientArguments",
    "TeleportInvalidMapID",
    "TeleportInvalidCoordX",
    "TeleportInvalidCoordY",
    "TeleportUnknownMapID",
    "SwitchInsufficientArguments",
    "SwitchInvalidID",
    "SwitchInvalidValue",
    "SwitchUnknownID",
    "SwitchesBadRange",
    "ReceivePremiumProductInsufficientArguments",
    "ReceivePremiumProductUnknownID",
    "ReceivePremiumProductInvalidAmount",
    "VariableInsufficientArguments",
    "VariableIDInvalid",
    "VariableValueNotNumeric",
    "FailedToRegisterPremiumProductToLog",
    "AddCoinsInsufficientArguments",
    "AddCoinsInvalidAmount",
    "UnknownCommand",
    "NoActiveSaveData",
};
// Compares only the number of names, not their order, so a new result must go to the same place in
// both lists. NoActiveSaveData has to stay the last one, or the count would no longer cover the
// enum.
static_assert(std::size(ResultNames) == static_cast<size_t>(VoucherRedemption::ResultType::NoActiveSaveData) + 1);

}  // namespace

// Indexes the list by the enum's number, without a check, so only declared values may come in.
std::string_view VoucherRedemption::NameOf(ResultType result) {
    return ResultNames[static_cast<size_t>(result)];
}

VoucherRedemption::Outcome VoucherRedemption::Execute(SaveData* activeSave, std::string_view payload) {
    // Comes before any return, so that a wish left by an earlier payload can't outlast it, not
    // even when this one is empty.
    ShouldImmediatelyReloadActiveSaveFile = false;
    if (payload.empty()) return {ResultType::EmptyPayload};
    Outcome outcome;
    const auto kept = SaveData::current;  // a command may let go of it, and later ones still change it
    for (const std::string& line : Text::Split(payload, '\n')) {
        // Blank lines are skipped, not refused. A payload of nothing else ends as a success
        // without presents.
        if (Text::IsBlank(line)) continue;
        // Trims the line as a whole, not each field. The lower case is needed because names and
        // choices are compared exactly: "ADD_PARTY,Pippo,5" becomes "add_party,pippo,5".
        const std::string command = Text::LowerAscii(Text::MakeValid(Text::Trim(line)));
        outcome.result = VoucherCommands::Run(activeSave, Text::Split(command, ','), outcome.presents);
        if (outcome.result != ResultType::Success) break;
    }
    return outcome;
}

bool VoucherRedemption::IsLumoranNameValid(std::string_view name) {
    return DatabaseMonsters::Exists(name);
}

bool VoucherRedemption::IsLumoranIDValid(int32_t uniqueID) {
    return DatabaseMonsters::Exists(uniqueID);
}

bool VoucherRedemption::IsItemNameValid(std::string_view key) {
    return DatabaseItems::Exists(key);
}

bool VoucherRedemption::DoesPremiumProductIDExist(std::string_view productCode) {
    return PremiumCatalogue::FindPremiumProductDefintionWithID(productCode) != nullptr;
}
