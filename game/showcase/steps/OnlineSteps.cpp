/*
 * Gives tours the steps that stage the online side of the game: how the store answers, what the
 * cloud holds, a change of device and stored settings, next to two that count or fill the hero's
 * collection. They act on the game's own singletons and on the present save, so their effects last
 * into the steps that follow. A request that can't be met ends in a TourFailure.
 */
#include <fmt/format.h>

#include "engine/app/ScreenCopies.h"
#include "engine/app/Tour.h"
#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/online/core/BackendClient.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/LocalStore.h"
#include "game/online/core/OnlineSettings.h"
#include "game/online/core/PremiumStore.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/GameSteps.h"

namespace {

void SetStore(const TourLine& line) {
    const auto mode = LocalStore::ModeNamed(line.Text(0));
    // The cast gives null for any platform other than LocalStore, so a missing store, another kind
    // of store and an unknown mode all end in the same failure.
    auto* store = PremiumStore::instance ? dynamic_cast<LocalStore*>(&PremiumStore::instance->Platform()) : nullptr;
    if (!mode || store == nullptr) throw TourFailure("there is no store that could answer so");
    store->SetMode(*mode);
}

void ExpectCreatures(const TourLine& line) {
    const SaveData& save = GameSteps::PresentGame();
    const int32_t count = static_cast<int32_t>(save.party.units.size()) + save.storage.CountUnits();
    if (count != line.Number(0)) throw TourFailure(fmt::format("the hero has {} Lumoran", count));
}

void Collect(const TourLine& line) {
    SaveData& save = GameSteps::PresentGame();
    const bool isAll = line.Text(0) == "all";
    for (const auto* species : DatabaseMonsters::data) {
        // The total is read anew before each species, so the loop stops reporting once COUNT is
        // reached, and a save that already has as many stays as it is.
        if (isAll || save.GetTotalLumoranEverOwned() < line.Number(0)) save.ReportCapturedLumoran(species);
    }
}

Routine SpoilCloud(TourLine line) {
    if (line.Text(0) == "damaged") {
        CloudCopy::UploadCorruptedSaveData();
    } else if (line.Text(0) == "newer") {
        // The save is written under a build number one above this build's, so the uploaded copy
        // claims to come from a later one.
        BinaryWriter writer(Configuration::VERSION_BUILD_NUMBER + 1);
        SaveData(1).ToBinary(writer);
        CloudCopy::UploadBytes(CloudBlob::Write(CloudBlob::Blocks{writer.Take()}));
    } else {
        throw TourFailure("a copy can be damaged or newer");
    }
    co_await Frames(2);
}

// Its folder lies in that of the one before, and goes with it.
void ChangeDevice(const TourLine&) {
    const Files::Path folder = Files::PersistentFolder() / "next-device";
    std::error_code error;
    // Emptied before it comes into use, so that nothing of an earlier run is found there. With the
    // error code a failed removal doesn't throw.
    std::filesystem::remove_all(folder, error);
    Files::SetPersistentFolder(folder);
    Settings::Reload();
    BackendClient::ForgetSession();
}

void StoreSetting(const TourLine& line) {
    // A value that reads as a number is stored as an integer, anything else as text. It has to be
    // stored before the addresses are read again below.
    line.IsNumber(1) ? Settings::SetInt(line.Text(0), line.Integer(1)) : Settings::SetText(line.Text(0), line.Text(1));
    if (!line.Text(0).ends_with("-address")) return;  // any other leaves that of --service alone
    Configuration::ReadAddresses();
    OnlineSettings::Read("");
}

}  // namespace

void GameSteps::AddOnline() {
    Tour::AddStep("store", "store sell|cancel|decline|late|silent|absent", SetStore);
    Tour::AddStep("owns", "owns COUNT", ExpectCreatures);
    Tour::AddStep("collect", "collect COUNT|all", Collect);
    ScreenCopies::AddNumber("species", [] { return std::ssize(DatabaseMonsters::data); });
    Tour::AddStep("cloud", "cloud damaged|newer", SpoilCloud);
    Tour::AddStep("next-device", "next-device", ChangeDevice);
    Tour::AddStep("setting", "setting KEY VALUE", StoreSetting);
}
