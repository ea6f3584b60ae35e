#pragma once

#include <optional>

#include "engine/core/Routine.h"
#include "game/online/core/PlatformStore.h"

// A store on this device, in which no money moves. Like a real one it takes a moment to answer, and keeps a purchase in
// a file of its own until the game has said that it is complete.
class LocalStore final : public PlatformStore, private PlatformStore::Controller {
  public:
    // How it answers: it sells, the player cancels, the payment is declined, it sells after the shop has given up, it
    // never answers a purchase, it never gets ready.
    enum class Mode { Sell, Cancel, Decline, Late, Silent, Absent };
    static std::optional<Mode> ModeNamed(std::string_view name);

    explicit LocalStore(Mode mode) : mode_(mode) {}
    ~LocalStore() override;
    void SetMode(Mode mode) { mode_ = mode; }

    void Initialize(std::vector<Registration> products, Listener& listener) override;

  private:
    const std::vector<Product>& Products() const override { return products_; }
    Metadata MetadataOf(std::string_view id) const override;
    void InitiatePurchase(std::string_view id) override;

    const Product* Find(std::string_view id) const;
    void Begin(Routine routine);
    Routine GetReady();
    Routine Refuse(std::string id, PurchaseFailureReason reason);
    struct Purchase {
        std::string id;      // of the product
        std::string number;  // its own; empty in files of earlier builds
        bool operator==(const Purchase&) const = default;
    };
    static std::vector<Purchase> ReadUnfinished();
    static bool WriteUnfinished(const std::vector<Purchase>& purchases);
    Routine Sell(Purchase purchase, double seconds);
    void Present(const Purchase& purchase);

    Mode mode_;
    std::vector<Product> products_;
    Listener* listener_ = nullptr;
    std::vector<RoutineHandle> running_;
    std::vector<Purchase> underWay_;  // paid for, and about to be presented for the first time
};
