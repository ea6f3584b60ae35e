#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class SaveData;

namespace LumoranVoucherLibrary {

// Runs the commands that a voucher is good for, one a line: "add_party,pippo,5", "receive_item,food-perfect,3". A line
// is checked before it acts. The first bad one ends the run, and what earlier ones did stays.
class VoucherRedemption {
  public:
    enum class ResultType : int32_t {
        Success,
        EmptyPayload,
        LineHasNoParts,
        AddPartyInsufficientArguments,
        AddPartyInvalidLumoranName,
        AddPartyInvalidLevel,
        AddPartyNullLumoranEntry,
        AddPartyNullUnit,
        AddPartyUnknownFourthArgument,
        AddPartyLevelBeyondBounds,
        AddPartyBatchUnknownThirdArgument,
        AddPartyRangeInvalidID,
        AddPartyBadIDRange,
        AddPartyRangeUnknownLumoranID,
        AddPartyRangeNullLumoranEntry,
        AddPartyRangeNullUnit,
        AddPartyBatchNullLumoranEntry,
        AddPartyBatchNullUnit,
        ReceiveItemInsufficientArguments,
        ReceiveItemInvalidItemName,
        ReceiveItemInvalidAmount,
        TeleportInsufficientArguments,
        TeleportInvalidMapID,
        TeleportInvalidCoordX,
        TeleportInvalidCoordY,
        TeleportUnknownMapID,
        SwitchInsufficientArguments,
        SwitchInvalidID,
        SwitchInvalidValue,
        SwitchUnknownID,
        SwitchesBadRange,
        ReceivePremiumProductInsufficientArguments,
        ReceivePremiumProductUnknownID,
        ReceivePremiumProductInvalidAmount,
        VariableInsufficientArguments,
        VariableIDInvalid,
        VariableValueNotNumeric,
        FailedToRegisterPremiumProductToLog,
        AddCoinsInsufficientArguments,
        AddCoinsInvalidAmount,
        UnknownCommand,
        NoActiveSaveData,
    };
    static std::string_view NameOf(ResultType result);  // shown to the player

    using Presents = std::vector<std::string>;  // a line for each thing, to be told to the player
    struct Outcome {
        ResultType result = ResultType::Success;
        Presents presents;  // also what came before a bad line
    };
    // There may be no save; some commands need none.
    static Outcome Execute(SaveData* activeSave, std::string_view payload);
    // Whether the last payload wants the game to go on at once, and not from the title.
    static inline bool ShouldImmediatelyReloadActiveSaveFile = false;

    static bool IsLumoranNameValid(std::string_view name);
    static bool IsLumoranIDValid(int32_t uniqueID);
    static bool IsItemNameValid(std::string_view key);
    static bool DoesPremiumProductIDExist(std::string_view productCode);
};

}  // namespace LumoranVoucherLibrary

using LumoranVoucherLibrary::VoucherRedemption;
