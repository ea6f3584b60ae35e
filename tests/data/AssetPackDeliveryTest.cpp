/*
 * Plays the delivery of six resource packs and their mounting frame by frame, on a clock that the
 * test moves itself. AssetPackDelivery hands out a request for each pack, ServiceResources takes
 * the requests and mounts what arrives, and the tests read its status, error and count. Nothing
 * moves on unless Run is called. The mode, the folders and the mounted packs are static state,
 * which TearDown puts back for the tests that follow.
 */
#include <gtest/gtest.h>

#include "engine/core/Background.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/core/AssetPackDelivery.h"
#include "game/core/Configuration.h"
#include "game/core/ServiceResources.h"

namespace {

using Mode = AssetPackDelivery::Mode;
using Request = AssetPackRequest;

// The shortest zip file there is.
const std::string EmptyZip = "PK\5\6" + std::string(18, '\0');

}  // namespace

// Six empty packs beside the program.
class AssetPackDeliveryTest : public testing::Test {
  protected:
    void SetUp() override {
        std::filesystem::create_directories(folder_ / "content");
        // Four bytes of signature and 18 zeros make the 22 bytes of a zip's end record, a valid
        // archive without entries.
        for (int i = 1; i <= 6; ++i) Files::ReplaceWith(Pack(i), EmptyZip);
        Files::SetContentFolder(folder_ / "content");
        Files::SetPersistentFolder(folder_ / "device");
        Routines::Reset();
        Time::Reset();
        Background::SetScripted(true);
    }
    void TearDown() override {
        Background::SetScripted(false);
        AssetPackDelivery::SetMode(Mode::Ready);
        // The packs are unmounted before their folder is deleted.
        ServiceResources::Unmount();
        Routines::Reset();
        Files::SetContentFolder(content_);
        std::filesystem::remove_all(folder_);
    }

    std::filesystem::path Pack(int number) const {
        return folder_ / "content" / ("resources_" + std::to_string(number) + ".zip");
    }
    static void Run(double seconds) {
        // Forty frames make a second. The half rounds to the nearest whole number, so that a
        // product just below 4 doesn't lose a frame: 0.1 seconds give 4.5, cut to 4.
        for (int frames = static_cast<int>(seconds * 40 + 0.5); frames > 0; --frames) {
            Time::Advance(0.025);
            Background::Deliver();
            Routines::Step();
        }
    }
    // All six, one after another, as the first screen asks for them.
    static std::vector<ServiceResources::AndroidAssetPackData> FetchAll() {
        // All six requests are made before any frame passes; they make progress only in Run.
        std::vector<ServiceResources::AndroidAssetPackData> packs;
        for (int i = 1; i <= 6; ++i) {
            const std::string name = "resources_" + std::to_string(i);
            packs.push_back({name, AssetPackDelivery::RetrieveAssetPackAsync(name)});
        }
        return packs;
    }

    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "lumoran-delivery-test";
    // Read when the fixture is constructed, before SetUp changes the folder, so it holds the one
    // to go back to.
    std::filesystem::path content_ = Files::ContentFolder();
};

TEST_F(AssetPackDeliveryTest, DeliveredPacksAreMountedWhileFramesGoOn) {
    const LogCapture log;
    ServiceResources::StartMountingInBackground(FetchAll());
    EXPECT_EQ(ServiceResources::GetStatus(), ServiceResources::Status::MountingPlayAssetPacks);
    Run(1);
    EXPECT_EQ(ServiceResources::GetStatus(), ServiceResources::Status::Ready);
    EXPECT_EQ(ServiceResources::CountMountedAssetPacks(), 6);
    EXPECT_TRUE(log.Contains("[ServiceResources] All bundles successfully loaded!"));
}

TEST_F(AssetPackDeliveryTest, APackThatIsMissingOrDamagedIsNamed) {
    Files::Remove(Pack(2));
    // This pack can still be delivered and fails only when it is mounted, while the missing one
    // already fails as a request. The other four must be mounted all the same.
    Files::ReplaceWith(Pack(5), "no pack");
    const LogCapture log;
    ServiceResources::StartMountingInBackground(FetchAll());
    Run(1);
    EXPECT_EQ(ServiceResources::GetStatus(), ServiceResources::Status::ErrorMountingPlayAssetPacks);
    EXPECT_EQ(ServiceResources::GetLatestError(), ServiceResources::Error::NotAllBundlesWereLoaded);
    EXPECT_EQ(ServiceResources::CountMountedAssetPacks(), 4);
    EXPECT_TRUE(log.Contains("AssetPack resources_2 download request had error: PackUnavailable"));
    EXPECT_TRUE(log.Contains("AssetPack resources_5 bundle load request returned null."));
}

TEST_F(AssetPackDeliveryTest, ItCanBeToldToWaitAndToFail) {
    AssetPackDelivery::SetMode(Mode::Wifi);
    auto request = AssetPackDelivery::RetrieveAssetPackAsync("resources_1");
    // Five seconds would be more than enough for a delivery, as the three after the confirmation
    // show.
    Run(5);
    EXPECT_EQ(request->GetStatus(), Request::Status::WaitingForWifi);
    AssetPackDelivery::ShowCellularDataConfirmation();
    Run(3);
    EXPECT_EQ(request->GetStatus(), Request::Status::Available);
    EXPECT_EQ(Files::Read(request->File()), EmptyZip);
    // The path is kept because the request can't be asked for it once it is gone. Dropping the
    // last pointer to the request deletes its copy of the pack.
    const std::filesystem::path copy = request->File();
    request = nullptr;
    EXPECT_FALSE(Files::Exists(copy));

    AssetPackDelivery::SetMode(Mode::Fail);
    request = AssetPackDelivery::RetrieveAssetPackAsync("resources_4");
    Run(3);
    EXPECT_EQ(request->GetStatus(), Request::Status::Failed);
    EXPECT_EQ(request->GetError(), Request::Error::NetworkError);
    // The mode is still Fail, yet only the first request fails: asking again for the same pack
    // works.
    request = AssetPackDelivery::RetrieveAssetPackAsync("resources_4");
    // Four frames are too few for a delivery, so the request is seen while it is under way.
    Run(0.1);
    EXPECT_EQ(request->GetStatus(), Request::Status::Retrieving);
    Run(3);
    EXPECT_EQ(request->GetStatus(), Request::Status::Available);
}
