/*
 * Plays a phone's store: a request starts a routine that waits and then answers the listener. A
 * sale is first written to a text file, and its line leaves that file only once the listener has
 * answered `Complete`, so that a purchase survives the end of the game. What is still in the file
 * is presented at the next initialization. `Initialize` has to come first, because it sets the
 * listener and the product list that the answers need.
 */
#include "game/online/core/LocalStore.h"

#include <algorithm>
#include <random>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/online/core/PremiumCatalogue.h"

namespace {

constexpr int FramesUntilReady = 3;
constexpr double SecondsForAnswer = 1;
constexpr double SecondsForLateAnswer = 25;
constexpr int PriceLine = 3;  // in "ui-patch-113/premium-shop"

Files::Path UnfinishedFile() {
    return Files::PersistentFolder() / "store-unfinished.txt";
}

// Not one of the game's own random numbers, which come again with the same seed.
std::string MakeNumber() {
    std::random_device random;
    // Two numbers of eight hex digits each, padded with zeros: 0x1f and 0xab give
    // "0000001f000000ab". There is no space in it, which would end the word in the file.
    return fmt::format("{:08x}{:08x}", random(), random());
}

// Only the first match goes. Purchases of one product without a number are equal, and each has to
// be struck off by itself.
template <class T>
void EraseFirst(std::vector<T>& all, const T& one) {
    if (const auto found = std::ranges::find(all, one); found != all.end()) all.erase(found);
}

}  // namespace

// A line has the product's id and the purchase's number.
std::vector<LocalStore::Purchase> LocalStore::ReadUnfinished() {
    std::vector<Purchase> purchases;
    for (const std::string& line : Text::Split(Files::Read(UnfinishedFile()).value_or(""), '\n')) {
        // An empty line, like the rest after the last line break, has an empty first word and is
        // skipped. A line with the id alone gets an empty number.
        const std::vector<std::string> words = Text::Split(line, ' ');
        if (!words[0].empty()) purchases.push_back({words[0], words.size() > 1 ? words[1] : ""});
    }
    return purchases;
}

bool LocalStore::WriteUnfinished(const std::vector<Purchase>& purchases) {
    if (purchases.empty()) return Files::Remove(UnfinishedFile());
    std::string text;
    for (const Purchase& purchase : purchases) text += fmt::format("{} {}\n", purchase.id, purchase.number);
    // An empty reason means success. `InitiatePurchase` depends on the result: what could not be
    // written is not sold.
    const std::string reason = Files::ReplaceWith(UnfinishedFile(), text, true);
    if (!reason.empty()) Log::Error("[LocalStore] The unfinished purchases could not be written: {}", reason);
    return reason.empty();
}

std::optional<LocalStore::Mode> LocalStore::ModeNamed(std::string_view name) {
    constexpr std::pair<std::string_view, Mode> Modes[] = {{"sell", Mode::Sell},       {"cancel", Mode::Cancel},
                                                           {"decline", Mode::Decline}, {"late", Mode::Late},
                                                           {"silent", Mode::Silent},   {"absent", Mode::Absent}};
    for (const auto& [word, mode] : Modes) {
        if (word == name) return mode;
    }
    return std::nullopt;
}

LocalStore::~LocalStore() {
    // The routines use this object's members after their wait, so none may outlive it.
    for (RoutineHandle& routine : running_) routine.Stop();
}

void LocalStore::Begin(Routine routine) {
    // Drops the handles of finished routines, or the list would grow with each request. The
    // destructor needs the others.
    std::erase_if(running_, [](const RoutineHandle& handle) { return !handle.IsRunning(); });
    running_.push_back(Routines::Start(std::move(routine)));
}

void LocalStore::Initialize(std::vector<Registration> products, Listener& listener) {
    const char* store = Configuration::PLATFORM == "mobile-ios" ? "AppleAppStore" : "GooglePlay";
    listener_ = &listener;
    products_.clear();
    // A product without an id for this store gets an empty one, since `[]` adds the missing key.
    for (Registration& product : products) products_.push_back({product.id, product.storeIds[store]});
    Begin(GetReady());
}

Routine LocalStore::GetReady() {
    co_await Frames(FramesUntilReady);
    if (mode_ == Mode::Absent) {
        listener_->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable);
        co_return;
    }
    // Comes before the unfinished purchases, so that the listener has its controller when they
    // arrive.
    listener_->OnInitialized(*this);
    std::vector<Purchase> unfinished = ReadUnfinished();
    // A purchase whose `Sell` still waits is in the file too and would be presented twice. With A
    // and B in the file and B under way, only A is presented here.
    for (const Purchase& purchase : underWay_) EraseFirst(unfinished, purchase);
    for (const Purchase& purchase : unfinished) Present(purchase);
}

const PlatformStore::Product* LocalStore::Find(std::string_view id) const {
    const auto found = std::ranges::find(products_, id, &Product::id);
    return found == products_.end() ? nullptr : &*found;
}

PlatformStore::Metadata LocalStore::MetadataOf(std::string_view id) const {
    const auto* definition = PremiumCatalogue::FindPremiumProductDefintionWithID(id);
    if (definition == nullptr || Find(id) == nullptr) return {};
    // Every product shows the same text as its price.
    return {fmt::format("{} {}", definition->LocalizedTitle(), PremiumCatalogue::TitleSuffix),
            definition->LocalizedDescription(), GameStrings::Get("ui-patch-113/premium-shop", PriceLine)};
}

void LocalStore::InitiatePurchase(std::string_view code) {
    const std::string id(code);
    // Tested before the modes, so an unknown product is refused even by a silent store.
    if (Find(id) == nullptr) return Begin(Refuse(id, PurchaseFailureReason::ProductUnavailable));
    if (mode_ == Mode::Cancel) return Begin(Refuse(id, PurchaseFailureReason::UserCancelled));
    if (mode_ == Mode::Decline) return Begin(Refuse(id, PurchaseFailureReason::PaymentDeclined));
    if (mode_ == Mode::Absent) return Begin(Refuse(id, PurchaseFailureReason::PurchasingUnavailable));
    if (mode_ == Mode::Silent) return;

    // It counts as paid from the moment in which this file is written.
    const Purchase purchase{id, MakeNumber()};
    std::vector<Purchase> unfinished = ReadUnfinished();
    unfinished.push_back(purchase);
    if (!WriteUnfinished(unfinished)) return Begin(Refuse(id, PurchaseFailureReason::Unknown));
    // From here until `Sell` presents it, the purchase is both in the file and in this list, by
    // which `GetReady` knows to leave it alone.
    underWay_.push_back(purchase);
    Begin(Sell(purchase, mode_ == Mode::Late ? SecondsForLateAnswer : SecondsForAnswer));
}

// The id is taken by value because the routine goes on after its caller has returned. For an
// unknown product the listener gets null.
Routine LocalStore::Refuse(std::string id, PurchaseFailureReason reason) {
    co_await Seconds(SecondsForAnswer);
    listener_->OnPurchaseFailed(Find(id), reason);
}

Routine LocalStore::Sell(Purchase purchase, double seconds) {
    co_await Seconds(seconds);
    // Struck off before it is presented, whatever the answer. If that is `Pending`, the file still
    // has it for the next initialization.
    EraseFirst(underWay_, purchase);
    Present(purchase);
}

void LocalStore::Present(const Purchase& purchase) {
    const Product* known = Find(purchase.id);
    // A purchase from an earlier run may be of a product that is no longer registered. It is
    // presented all the same, with its id as the store's id. The event points to this local copy,
    // which lasts only for the call.
    const Product product = known ? *known : Product{purchase.id, purchase.id};
    if (listener_->ProcessPurchase({&product, purchase.number}) != PurchaseProcessingResult::Complete) return;
    // Read again after the call, because the listener may have started another purchase in it,
    // which an older list would wipe from the file.
    std::vector<Purchase> unfinished = ReadUnfinished();
    EraseFirst(unfinished, purchase);
    WriteUnfinished(unfinished);
}
