/*
 * Acts out the delivery of packs: a request is either finished before it is returned or carried
 * along by the routine Deliver. That routine waits for leave to use cellular data where the mode
 * demands it, has the pack copied in the background and moves the progress frame by frame. Each
 * outcome but a cancel goes through End, which lets the first one stand. The mode, the leave and
 * the one-time failure are shared by all requests.
 */
#include "game/core/AssetPackDelivery.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/core/Background.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"

namespace {

using Error = AssetPackRequest::Error;

constexpr std::string_view BreaksOff = "resources_4";
constexpr double SecondsOfAnswer = 1.5;
constexpr double SecondsOfPack = 0.4;
constexpr double SecondsOfSlowPack = 3;

AssetPackDelivery::Mode mode = AssetPackDelivery::Mode::Ready;
bool mayUseCellularData = false;
bool isAnswering = false;
bool hasFailed = false;

// A folder that can't be created shows up as a failed copy. Whatever the cause, the partial file
// is removed and the answer is InsufficientStorage.
Error Copy(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::error_code error;
    std::filesystem::create_directories(to.parent_path(), error);
    std::filesystem::copy_file(from, to, std::filesystem::copy_options::overwrite_existing, error);
    if (!error) return Error::NoError;
    Log::Warning("[AssetPackDelivery] {} can't be copied: {}", from.string(), error.message());
    Files::Remove(to);
    return Error::InsufficientStorage;
}

Routine Answer() {
    co_await Seconds(SecondsOfAnswer);
    mayUseCellularData = true;
    isAnswering = false;
}

}  // namespace

AssetPackRequest::~AssetPackRequest() {
    // What is mounted stays readable.
    if (isCopy_) Files::Remove(file_);
}

std::string_view AssetPackRequest::NameOf(Error error) {
    constexpr std::string_view Names[] = {"NoError", "PackUnavailable", "InsufficientStorage", "NetworkError"};
    return Names[static_cast<size_t>(error)];
}

void AssetPackRequest::AttemptCancel() {
    if (!IsDone()) status_ = Status::Canceled;
}

void AssetPackRequest::End(Error error) {
    if (IsDone()) return;
    error_ = error;
    status_ = error == Error::NoError ? Status::Available : Status::Failed;
    if (error == Error::NoError) progress_ = 1;
}

void AssetPackDelivery::SetMode(Mode chosen) {
    mode = chosen;
    mayUseCellularData = false;
    hasFailed = false;
}

Routine AssetPackDelivery::Deliver(std::shared_ptr<AssetPackRequest> request, std::filesystem::path source) {
    if (mode == Mode::Wifi && !mayUseCellularData) {
        request->status_ = AssetPackRequest::Status::WaitingForWifi;
        co_await Until([] { return mayUseCellularData; });
    }
    // Without this check a request canceled during the wait would be set back to Retrieving.
    if (request->IsDone()) co_return;
    request->status_ = AssetPackRequest::Status::Retrieving;
    // Shared with the completion, which may come after a cancel has ended this routine.
    const auto copied = std::make_shared<std::optional<Error>>();
    Background::Run([source, target = request->file_] { return Copy(source, target); },
                    [copied](Error error) { *copied = error; });

    const double begin = Time::Now();
    const double duration = mode == Mode::Slow ? SecondsOfSlowPack : SecondsOfPack;
    // The exchange stands last so that just this pack in this mode uses up the one failure; the
    // next try succeeds.
    const bool breaksOff = mode == Mode::Fail && request->name_ == BreaksOff && !std::exchange(hasFailed, true);
    while (!request->IsDone()) {
        co_await NextFrame();
        // Stays below 1 until End reports success. With 0.4 seconds for a pack, 0.1 seconds give
        // 0.25, and the break-off comes just after 0.2.
        request->progress_ = static_cast<float>(std::min((Time::Now() - begin) / duration, 0.99));
        const bool isOver = Time::Now() - begin >= duration;
        if (breaksOff && request->progress_ > 0.5f) request->End(Error::NetworkError);
        // Success needs both the finished copy and the full duration; a failed copy ends the
        // request at once.
        if (copied->has_value() && (isOver || **copied != Error::NoError)) request->End(**copied);
    }
}

std::shared_ptr<AssetPackRequest> AssetPackDelivery::RetrieveAssetPackAsync(std::string_view name) {
    const std::string fileName = std::string(name) + ".zip";
    const std::filesystem::path source = Files::ContentFolder() / fileName;
    const auto request = std::make_shared<AssetPackRequest>(std::string(name), source);
    if (!Files::Exists(source)) {
        request->End(Error::PackUnavailable);
    } else if (mode == Mode::Ready) {
        request->End(Error::NoError);
    } else {
        request->file_ = Files::PersistentFolder() / "asset-packs" / fileName;
        request->isCopy_ = true;
        Routines::Start(Deliver(request, source));
    }
    return request;
}

void AssetPackDelivery::ShowCellularDataConfirmation() {
    // Further calls are ignored while an answer is pending.
    if (!std::exchange(isAnswering, true)) Routines::Start(Answer());
}
