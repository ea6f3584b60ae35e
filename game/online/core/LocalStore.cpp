#include "LocalStore.h"

#include <algorithm>

#include "Configuration.h"
#include "Files.h"
#include "GameStrings.h"
#include "Log.h"
#include "PremiumCatalogue.h"
#include "Text.h"

namespace {

constexpr int FramesUntilReady = 3;
constexpr double SecondsForAnswer = 1;
constexpr double SecondsForLateAnswer = 25;
constexpr int PriceLine = 3;  // in "ui-patch-113/premium-shop"

Files::Path UnfinishedFile() {
    return Files::PersistentFolder() / "store-unfinished.txt";
}

std::vector<std::string> ReadUnfinished() {
    std::vector<std::string> ids = Text::Split(Files::Read(UnfinishedFile()).value_or(""), '\n');
    std::erase(ids, "");
    return ids;
}

bool WriteUnfinished(const std::vector<std::string>& ids) {
    if (ids.empty()) return Files::Remove(UnfinishedFile());
    const std::string reason = Files::ReplaceWith(UnfinishedFile(), Text::Join(ids, "\n"), true);
    if (!reason.empty()) Log::Error("[LocalStore] The unfinished purchases could not be written: {}", reason);
    return reason.empty();
}

void EraseFirst(std::vector<std::string>& ids, const std::string& id) {
    if (const auto found = std::ranges::find(ids, id); found != ids.end()) ids.erase(found);
}

}  // namespace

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
    for (RoutineHandle& routine : running_) routine.Stop();
}

void LocalStore::Begin(Routine routine) {
    std::erase_if(running_, [](const RoutineHandle& handle) { return !handle.IsRunning(); });
    running_.push_back(Routines::Start(std::move(routine)));
}

void LocalStore::Initialize(std::vector<Registration> products, Listener& listener) {
    const char* store = Configuration::PLATFORM == "mobile-ios" ? "AppleAppStore" : "GooglePlay";
    listener_ = &listener;
    products_.clear();
    for (Registration& product : products) products_.push_back({product.id, product.storeIds[store]});
    Begin(GetReady());
}

Routine LocalStore::GetReady() {
    co_await Frames(FramesUntilReady);
    if (mode_ == Mode::Absent) {
        listener_->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable);
        co_return;
    }
    listener_->OnInitialized(*this);
    std::vector<std::string> unfinished = ReadUnfinished();
    for (const std::string& id : underWay_) EraseFirst(unfinished, id);
    for (const std::string& id : unfinished) Present(id);
}

const PlatformStore::Product* LocalStore::Find(std::string_view id) const {
    const auto found = std::ranges::find(products_, id, &Product::id);
    return found == products_.end() ? nullptr : &*found;
}

PlatformStore::Metadata LocalStore::MetadataOf(std::string_view id) const {
    const auto* definition = PremiumCatalogue::FindPremiumProductDefintionWithID(id);
    if (definition == nullptr || Find(id) == nullptr) return {};
    return {fmt::format("{} {}", definition->LocalizedTitle(), PremiumCatalogue::TitleSuffix),
            definition->LocalizedDescription(), GameStrings::Get("ui-patch-113/premium-shop", PriceLine)};
}

void LocalStore::InitiatePurchase(std::string_view code) {
    const std::string id(code);
    if (Find(id) == nullptr) return Begin(Refuse(id, PurchaseFailureReason::ProductUnavailable));
    if (mode_ == Mode::Cancel) return Begin(Refuse(id, PurchaseFailureReason::UserCancelled));
    if (mode_ == Mode::Decline) return Begin(Refuse(id, PurchaseFailureReason::PaymentDeclined));
    if (mode_ == Mode::Absent) return Begin(Refuse(id, PurchaseFailureReason::PurchasingUnavailable));
    if (mode_ == Mode::Silent) return;

    // It counts as paid from the moment in which this file is written.
    std::vector<std::string> unfinished = ReadUnfinished();
    unfinished.push_back(id);
    if (!WriteUnfinished(unfinished)) return Begin(Refuse(id, PurchaseFailureReason::Unknown));
    underWay_.push_back(id);
    Begin(Sell(id, mode_ == Mode::Late ? SecondsForLateAnswer : SecondsForAnswer));
}

Routine LocalStore::Refuse(std::string id, PurchaseFailureReason reason) {
    co_await Seconds(SecondsForAnswer);
    listener_->OnPurchaseFailed(Find(id), reason);
}

Routine LocalStore::Sell(std::string id, double seconds) {
    co_await Seconds(seconds);
    EraseFirst(underWay_, id);
    Present(id);
}

void LocalStore::Present(const std::string& id) {
    const Product* known = Find(id);
    const Product product = known ? *known : Product{id, id};
    if (listener_->ProcessPurchase({&product}) != PurchaseProcessingResult::Complete) return;
    std::vector<std::string> unfinished = ReadUnfinished();
    EraseFirst(unfinished, id);
    WriteUnfinished(unfinished);
}
