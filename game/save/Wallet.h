/*
 * Declares three separate balances with one way in and one way out for each. Getting and spending
 * coins can be counted towards achievements; diamonds and tokens only change their balance. Both
 * spending methods written out here rely on Spend for the check.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "game/save/PartOfGame.h"

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// The player's money in its three kinds.
class Wallet : public PartOfGame {
  public:
    Wallet() = default;
    explicit Wallet(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Wallet(const Json& json);
    void ToJSON(JsonWriter& json) const;

    int32_t coins = 0;
    int32_t diamonds = 0;
    int32_t tokens = 0;

    int32_t GetCoins() const { return coins; }
    int32_t GetDiamonds() const { return diamonds; }
    int32_t GetTokens() const { return tokens; }

    // The flag is for coins that shouldn't count as earned; the balance grows either way.
    void ReceiveCoins(int32_t amount, bool countTowardsAchievements);
    void ReceiveDiamonds(int32_t amount);
    void ReceiveTokens(int32_t amount);
    // False, and nothing is taken, when there isn't enough.
    bool SpendCoins(int32_t amount);
    bool SpendDiamonds(int32_t amount) { return Spend(diamonds, amount); }
    bool SpendTokens(int32_t amount) { return Spend(tokens, amount); }

  private:
    void Count(std::string_view counter, int32_t amount) const;  // towards achievements
    // Static, as it works on whichever balance it is given and changes it in place.
    static bool Spend(int32_t& balance, int32_t amount);
};
