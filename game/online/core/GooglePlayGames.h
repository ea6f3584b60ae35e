#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// The sign-in with Google Play Games, which only the developer's menu uses.
class GooglePlayGames {
  public:
    enum class GPSAvailabilityStatus { Available, NotAvailable, NotRelevantPlatform };
    static std::string_view NameOf(GPSAvailabilityStatus status);

    struct Result {
        bool success = false;
        std::string id;  // of the account or player
        int32_t errorCode = 0;
        std::string errorMessage;
    };
    using GPSAuthenticationCompleted = std::function<void(const Result& result)>;
    using GPSAccountRefreshCallback = std::function<void(bool successful)>;

    // The platform's library. This one stands for a device without it: everything fails.
    class Client {
      public:
        // What is asked for beside the default sign-in of games.
        struct Options {
            bool id = false, email = false, profile = false;
        };
        using Answered = std::function<void(const Result& result)>;
        virtual ~Client() = default;
        virtual void SilentSignIn(const Options& options, Answered answered);
        virtual void SignIn(const Options& options, Answered answered);
        virtual void GetCurrentPlayer(Answered answered);
    };
    static inline std::unique_ptr<Client> client = std::make_unique<Client>();

    static GPSAvailabilityStatus EnsureGooglePlayServices() { return GPSAvailabilityStatus::NotRelevantPlatform; }
    // Silently if it can, otherwise by asking the player. Calls back once.
    static void AttemptGooglePlayServicesAuthentication(GPSAuthenticationCompleted callback);
    static void RefreshCachedGPSAccount(GPSAccountRefreshCallback callback);
    static inline std::optional<std::string> cachedGPSPlayer;  // the id of the one that was loaded last
};
