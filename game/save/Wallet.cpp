/*
 * Keeps three balances, stores them in two formats and lets money be received and spent. Spending
 * goes through one shared check that either takes the whole amount or nothing. Coins also feed
 * achievement counters through the game that the wallet belongs to.
 */
#include "game/save/Wallet.h"

#include "engine/core/Json.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"

// Nothing in the stream names the values, so the order has to stay the same as in ToBinary.
Wallet::Wallet(BinaryReader& reader) {
    coins = reader.Int();
    diamonds = reader.Int();
    tokens = reader.Int();
}

void Wallet::ToBinary(BinaryWriter& writer) const {
    writer.Int(coins);
    writer.Int(diamonds);
    writer.Int(tokens);
}

Wallet::Wallet(const Json& json)
    : coins(json["COINS"].Int()), diamonds(json["DIAMONDS"].Int()), tokens(json["TOKENS"].Int()) {}

void Wallet::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    json.Key("DIAMONDS").Value(std::to_string(diamonds));
    json.Key("COINS").Value(std::to_string(coins));
    json.Key("TOKENS").Value(std::to_string(tokens));
    json.EndObject();
}

// A wallet without a game simply doesn't count.
void Wallet::Count(std::string_view counter, int32_t amount) const {
    if (game_) game_->achievements.IncrementVariable(counter, amount);
}

void Wallet::ReceiveCoins(int32_t amount, bool countTowardsAchievements) {
    coins = Amounts::Add(coins, amount);
    if (countTowardsAchievements) Count("total_coins_accumulated", amount);
}

void Wallet::ReceiveDiamonds(int32_t amount) {
    diamonds = Amounts::Add(diamonds, amount);
}

void Wallet::ReceiveTokens(int32_t amount) {
    tokens = Amounts::Add(tokens, amount);
}

bool Wallet::SpendCoins(int32_t amount) {
    if (!Spend(coins, amount)) return false;
    // Counted only after the payment succeeded, so refused purchases leave no trace.
    Count("total_coins_spent", amount);
    return true;
}

bool Wallet::Spend(int32_t& balance, int32_t amount) {
    // A negative amount would raise the balance. Spending everything is allowed: 50 of 50 leaves
    // 0, 51 is refused.
    if (amount < 0 || amount > balance) return false;
    balance -= amount;
    return true;
}
