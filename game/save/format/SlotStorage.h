#pragma once

#include <cstdint>
#include <optional>
#include <string>

class SaveData;

// Where an edition keeps its saved games. Each kind of edition has one of its own; the game state doesn't know which.
class SlotStorage {
  public:
    // That of the edition in force.
    static SlotStorage& Current();
    virtual ~SlotStorage() = default;

    // What to tell the player when a game could not be written.
    static std::string TextAboutFailure();
    // Whether there is a place for games at all: some consoles have it in services that this build is not linked with.
    virtual bool IsAvailable() const { return true; }

    virtual bool HasBinary(int32_t slot) const = 0;
    virtual bool HasJSON(int32_t) const { return false; }

    // False, and the slot is as it was, when the game could not be written. One line in the log says why.
    virtual bool Write(int32_t slot, const SaveData& save, bool asBinary) = 0;
    virtual std::optional<std::string> Read(int32_t slot) = 0;
    virtual std::string ReadJSON(int32_t) { return ""; }
    virtual bool Remove(int32_t slot) = 0;  // false when it is still there

    // Whether zeros may follow a saved game. In files nothing may, since then a part of it was lost.
    virtual bool IsPadded() const { return false; }
};
