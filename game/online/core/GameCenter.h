/*
 * Gives the online code one replaceable object, `current`, through which it asks Game Center for
 * the player, a signature and saved games. Methods with a callback answer through it, with an
 * Error on failure. The base class answers at once, before the call returns, and always with the
 * error from NoPlayer.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Configuration.h"

// Apple's Game Center, which tells the backend who plays on an iPhone. This one stands for a device on which nobody is
// signed in to it.
class GameCenter {
  public:
    struct Error {
        int32_t code = 0;
        std::string message;
    };
    struct Signature {
        std::string publicKeyUrl, salt, signature;
        uint64_t timestamp = 0;
    };
    struct SavedGame {
        std::string name, id;
        int64_t modificationDate = 0;
    };
    using Failure = std::optional<Error>;

    // `current` deletes a derived class through this base.
    virtual ~GameCenter() = default;
    virtual std::string LocalPlayerID() const { return ""; }
    virtual std::string LocalPlayerName() const { return ""; }
    virtual void GenerateIdentityVerificationSignature(std::function<void(const Signature&, const Failure&)> answered) {
        answered({}, NoPlayer());
    }
    virtual void LoadData(const SavedGame&, std::function<void(const std::string& bytes, const Failure&)> answered) {
        answered("", NoPlayer());
    }
    virtual void ResolveConflictingSavedGames(const std::vector<std::string>& /*ids*/, const std::string& /*bytes*/,
                                              std::function<void(const Failure&)> answered) {
        answered(NoPlayer());
    }

    static std::unique_ptr<GameCenter> current;
    // Tells only the platform, not whether a player is signed in.
    static bool IsUsed() { return Configuration::PLATFORM == "mobile-ios"; }

  private:
    static Error NoPlayer() { return {6, "The local player is not authenticated"}; }
};

// Defined out here because make_unique needs the complete class; `inline` keeps it a single object
// however many sources include the header.
inline std::unique_ptr<GameCenter> GameCenter::current = std::make_unique<GameCenter>();
