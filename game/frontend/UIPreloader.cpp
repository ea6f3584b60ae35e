/*
 * Downloads the asset packs, starts mounting them and goes on to the initialization scene once
 * they are ready. Update picks one of four paths: following the mounting, reloading the scene,
 * waiting after an error, or downloading. Download works out the progress anew in each frame by
 * passing one Progress through Step for the packs in order. Two static flags outlive the scene:
 * one skips the download on later visits, the other shows the contents at once after a failure.
 */
#include "game/frontend/UIPreloader.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace {

using Request = AssetPackRequest;
using Resources = ServiceResources;

constexpr float Share = 100.0f / UIPreloader::COUNT_PACKS;  // of one pack, in percent
constexpr float SecondsBetweenQuestions = 1;
constexpr float SecondsUntilTouch = 1;       // in which the message can be read
constexpr float SecondsUntilRestart = 1.5f;  // after these

constexpr double SecondsUntilAppearance = 0.6;  // when all is there already, the game goes on before
constexpr double SecondsToAppear = 0.25;

// Cut down to two decimals.
std::string PercentText(float percent) {
    // Rounding down keeps the text from running ahead: 99.999 is shown as 99.99, not as 100.
    return Numbers::ToText(std::floor(static_cast<double>(percent) * 100) / 100);
}

}  // namespace

void UIPreloader::Declare(Fields<UIPreloader>& fields) {
    fields("_labelStatus", &UIPreloader::_labelStatus);
    fields("_barBG", &UIPreloader::_barBG);
    fields("_barFill", &UIPreloader::_barFill);
    fields("contents", &UIPreloader::contents);
}

void UIPreloader::Started() {
    ShowProgress(0);
    // Reading the flag also clears it, so just the visit right after a failure skips the delayed
    // fade.
    if (std::exchange(isRestarting_, false)) {
        contents->SetAlpha(1);
    } else {
        Tween::Fade(*contents, 1, SecondsToAppear).SetDelay(SecondsUntilAppearance);
    }
    // The names count from 1: the first entry is "resources_1". The other fields go back to their
    // defaults, so there is no request yet.
    for (int i = 0; i < COUNT_PACKS; ++i) assetPackEntries_[i] = {fmt::format("resources_{}", i + 1)};
}

void UIPreloader::Update() {
    if (PassedPreloaderThisSession) return FollowMounting();
    // WaitForRestart sets this in one frame and the scene is loaded in the next. The static flag
    // carries the news over to the new screen.
    if (reloadingScene_) {
        isRestarting_ = true;
        return World::Load("ScenePreloader");
    }
    latestError_ ? WaitForRestart() : Download();
}

// The fill's right end moves from the left end of the bar to its right one.
void UIPreloader::ShowProgress(float percent) {
    // With a bar 400 wide, 25 percent gives 100 - 400 = -300, so the fill ends 300 before the
    // right edge; at 100 percent the offset is 0.
    const float width = _barBG->Rect().Size().x;
    Rectangle& fill = _barFill->Rect();
    fill.SetOffsetMax({width * percent / 100 - width, fill.OffsetMax().y});
}

void UIPreloader::FollowMounting() {
    const Resources::Status status = Resources::GetStatus();
    if (status == Resources::Status::MountingPlayAssetPacks) {
        _labelStatus->SetText(
            fmt::format("Mounting assets... ({} / {})", Resources::CountMountedAssetPacks(), COUNT_PACKS));
    } else if (status == Resources::Status::ErrorMountingPlayAssetPacks) {
        _labelStatus->SetText(fmt::format(
            "Error mounting assets: {}\nThis game is damaged. Please install it again. Your stories are safe.",
            Resources::NameOf(Resources::GetLatestError())));
    } else if (status == Resources::Status::Ready && !std::exchange(isLeaving_, true)) {
        // Ready is reported again in later frames, so isLeaving_ lets the fade start once. Its
        // length follows what is visible: at half alpha it takes 0.125 seconds, and contents that
        // haven't appeared yet cause no delay.
        Tween::Fade(*contents, 0, SecondsToAppear * contents->GetAlpha()).OnEnd([] {
            World::Load("SceneInitialization");
        });
    }
}

void UIPreloader::WaitForRestart() {
    _labelStatus->SetText(
        fmt::format("Failed to download assets! Make sure to have enough storage and a working internet connection! "
                    "({})",
                    Request::NameOf(*latestError_)));
    errorTimer_ += Time::Delta();
    if (errorTimer_ < SecondsUntilTouch) return;
    // This second timer starts when the first has passed one second, so the restart comes by
    // itself after about 2.5 seconds, while a touch counts from the first second on.
    resetTimer_ += Time::Delta();
    reloadingScene_ = resetTimer_ >= SecondsUntilRestart || !Input::Touches().empty();
}

void UIPreloader::Download() {
    Progress progress;
    for (int i = 0; i < COUNT_PACKS; ++i) Step(assetPackEntries_[i], i, progress);
    // An error ends the frame's work here, before the text and the bar are changed.
    if (progress.error) return BreakOff(*progress.error);
    _labelStatus->SetText(fmt::format("Downloading... {}% done. Wi-Fi required.{}", PercentText(progress.percent),
                                      progress.isWaitingForWifi ? " WAITING FOR WI-FI!" : ""));
    ShowProgress(progress.percent);
    if (progress.completed == COUNT_PACKS) Mount();
}

// A pack is asked for once all before it have come.
void UIPreloader::Step(AssetPackInfo& pack, int index, Progress& progress) {
    if (pack.downloadRequest == nullptr) {
        // completed holds the finished packs among those before this one. With the first finished,
        // index 1 passes (1 <= 1) and index 2 doesn't (2 <= 1). A new request is first looked at
        // in the next frame.
        if (index <= progress.completed) pack.downloadRequest = AssetPackDelivery::RetrieveAssetPackAsync(pack.name);
        return;
    }
    const Request& request = *pack.downloadRequest;
    if (request.GetStatus() == Request::Status::Available) {
        ++progress.completed;
        progress.percent += Share;
        return;
    }
    // A pack under way adds its part of a share. If there were four packs, two finished and a
    // third half done would give 25 + 25 + 12.5 = 62.5 percent.
    progress.percent += Share * request.DownloadProgress();
    if (request.GetStatus() == Request::Status::WaitingForWifi) {
        progress.isWaitingForWifi = true;
        AskForCellularData(pack);
    } else if (request.GetStatus() == Request::Status::Failed) {
        progress.error = request.GetError();
    }
}

void UIPreloader::AskForCellularData(AssetPackInfo& pack) {
    // The time begins at 2, above the limit, so the first question comes in the first frame of
    // waiting and further ones about a second apart.
    pack.timeSinceWifiRequested += Time::Delta();
    if (pack.timeSinceWifiRequested < SecondsBetweenQuestions) return;
    pack.timeSinceWifiRequested = 0;
    AssetPackDelivery::ShowCellularDataConfirmation();
}

// Setting latestError_ makes Update leave the download for WaitForRestart. The requests are
// cancelled and dropped, so none is polled while the message stands.
void UIPreloader::BreakOff(AssetPackRequest::Error error) {
    latestError_ = error;
    for (AssetPackInfo& pack : assetPackEntries_) {
        if (pack.downloadRequest) pack.downloadRequest->AttemptCancel();
        pack.downloadRequest = nullptr;
    }
}

void UIPreloader::Mount() {
    _labelStatus->SetText("Download complete!");
    std::vector<Resources::AndroidAssetPackData> packs;
    for (const AssetPackInfo& pack : assetPackEntries_) packs.push_back({pack.name, pack.downloadRequest});
    Resources::StartMountingInBackground(std::move(packs));
    // From the next frame on Update follows the mounting instead of calling Download, which would
    // otherwise start it again.
    PassedPreloaderThisSession = true;
}
