#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Canvas.h"
#include "engine/text/Label.h"
#include "game/core/AssetPackDelivery.h"
#include "game/core/ServiceResources.h"

// The first screen of the Android phone edition, whose content comes in packs after the program: it fetches them one
// after another and has them mounted. A download that breaks off begins again by itself, or on a touch. Since all
// texts lie in the packs, its own are written here.
class UIPreloader : public Registered<UIPreloader> {
  public:
    static void Declare(Fields<UIPreloader>& fields);
    static constexpr int COUNT_PACKS = ServiceResources::CountOfPacks;
    // The packs have come in this run of the program. A later visit only waits until they are mounted.
    static inline bool PassedPreloaderThisSession = false;

    struct AssetPackInfo {
        std::string name;
        std::shared_ptr<AssetPackRequest> downloadRequest;  // none until it is its turn
        float timeSinceWifiRequested = 2;
    };

    Ref<Label> _labelStatus;
    Ref<Object> _barBG, _barFill;
    Ref<Group> contents;  // appear when it takes a moment

    void Started() override;
    void Update() override;

  private:
    struct Progress {
        int completed = 0;
        float percent = 0;
        bool isWaitingForWifi = false;
        std::optional<AssetPackRequest::Error> error;
    };
    void FollowMounting();
    void WaitForRestart();
    void Download();
    void Step(AssetPackInfo& pack, int index, Progress& progress);
    void AskForCellularData(AssetPackInfo& pack);
    void BreakOff(AssetPackRequest::Error error);
    void Mount();
    void ShowProgress(float percent);

    std::array<AssetPackInfo, COUNT_PACKS> assetPackEntries_;
    std::optional<AssetPackRequest::Error> latestError_;
    float errorTimer_ = 0;
    float resetTimer_ = 0;
    bool reloadingScene_ = false;
    static inline bool isRestarting_ = false;  // after a failure, with everything in sight
    bool isLeaving_ = false;
};
