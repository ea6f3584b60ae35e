/*
 * Declares the table of beaten tamers, in which a missing row means no defeats. The overloads that
 * take a database entry pass its id on, so all lookups and changes go by the id string.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "game/save/PartOfGame.h"
#include "game/save/tables/DatabaseTamers.h"

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// How often the player has beaten each tamer.
class BeatenTamers : public PartOfGame {
  public:
    struct Entry {
        Entry() = default;
        explicit Entry(BinaryReader& reader);
        int32_t beatCounter = 0;
        // In seconds of playtime, not of the clock.
        int32_t reloadTimestamp = 0;  // kept in saves; rematches follow the Rematcher
    };

    BeatenTamers() = default;
    explicit BeatenTamers(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit BeatenTamers(const Json& json);
    void ToJSON(JsonWriter& json) const;

    // The transparent comparison lets CheckDefeats search with a string_view without building a
    // string. Ids unknown to the database may stand here, but ToBinary leaves them out.
    std::map<std::string, Entry, std::less<>> table;  // by tamer id

    int32_t CheckDefeats(std::string_view tamer) const;
    int32_t CheckDefeats(const DatabaseTamers::Entry& tamer) const { return CheckDefeats(tamer.id); }
    bool CheckDefeat(std::string_view tamer) const { return CheckDefeats(tamer) > 0; }
    bool CheckDefeat(const DatabaseTamers::Entry& tamer) const { return CheckDefeat(tamer.id); }
    void AddDefeat(std::string_view tamer);
    void AddDefeat(const DatabaseTamers::Entry& tamer) { AddDefeat(tamer.id); }
    void ClearDefeats(std::string_view tamer);
    void ClearDefeats(const DatabaseTamers::Entry& tamer) { ClearDefeats(tamer.id); }
    void ClearAllDefeats();

    // Puts a tamer back on the map.
    void ReloadTamer(const DatabaseTamers::Entry& tamer);
    void ReloadAllTamers();
    // Draws a new random number with each call, so two calls seldom agree.
    int32_t GetRandomReloadTimestamp() const;

    int32_t ComputeChecksum() const;

  private:
    // Const because it changes the achievements of the game, not this table.
    void CheckAchievements() const;
};
