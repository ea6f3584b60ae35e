#include "game/online/core/CloudCopy.h"

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/foundation/core/Configuration.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PurchaseLog.h"
#include "game/save/format/SlotFiles.h"

namespace {

constexpr size_t CorruptedSize = 10'240;

using Done = std::function<void(bool succeeded)>;

// iPhones sign in anew for every request; the others use the session that they have.
void EnsureSession(const Done& done) {
    if (!GameCenter::IsUsed()) return done(true);
    MobileAccounts::AttemptGameCenterAuthentication([done](const BackendAnswer& answer) { done(!answer.error); });
}

void UpdateUserData(std::string fields, Done done) {
    BackendClient::Call("UpdateUserData", std::move(fields), [done = std::move(done)](const BackendAnswer& answer) {
        if (answer.error) {
            Log::Warning("[ServiceMobile] [Cloud] Did not Upload data. Error: {} / {}", answer.error->name,
                         answer.error->message);
        }
        if (done) done(!answer.error);
    });
}

// Those of the local slots, for a copy of them.
std::string DescribeTimes(std::string_view text) {
    std::string times = std::to_string(Digest::Fast(text));
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot)
        times += fmt::format(" {}", SlotFiles::TimeOf(slot));
    return times;
}

void ReadTimes(std::string_view times, std::string_view text, CloudBlob::Content& content) {
    const std::vector<std::string> words = Text::Split(times, ' ');
    if (words.size() != CloudBlob::CountOfSlots + 1 || words[0] != std::to_string(Digest::Fast(text))) return;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i)
        content.savedAt[i] = Numbers::ParseLong(words[i + 1]).value_or(0);
}

void Upload(std::string_view bytes, std::string_view road, Done done) {
    const std::string text = SaveData::GetStringFromBytes(bytes);
    Log::Info("[ServiceMobile] [Cloud] Will upload a string of length {} to {}...", text.size(), road);
    JsonWriter fields;
    fields.BeginObject().Key("Data").BeginObject().Key(CloudCopy::Key).Value(text);
    fields.Key(CloudCopy::TimesKey).Value(DescribeTimes(text)).EndObject().EndObject();
    UpdateUserData(fields.Text(), std::move(done));
}

std::string ListOfKeys(std::string_view name) {
    JsonWriter json;
    json.BeginObject().Key(name).BeginArray().Value(CloudCopy::Key).Value(CloudCopy::TimesKey);
    return json.EndArray().EndObject().Text();
}

// None when a slot is there that can't be read.
std::optional<CloudBlob::Saves> ReadLocalSlots() {
    CloudBlob::Saves saves;
    for (size_t i = 0; i < saves.size(); ++i) {
        const auto slot = static_cast<int32_t>(i + 1);
        if (!SaveData::DoesSaveDataExist(slot)) continue;
        saves[i] = SaveData::RetrieveSaveData(slot);
        if (saves[i] == nullptr || saves[i]->HasErrors()) return std::nullopt;
    }
    return saves;
}

CloudBlob::Content NewGames() {
    CloudBlob::Content content;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i)
        content.saveDataSlots[i] = std::make_shared<SaveData>(static_cast<int32_t>(i + 1));
    content.reports.fill(CloudBlob::Report::SUCCESS);
    return content;
}

void Resolve(const std::vector<std::string>& ids, const std::string& bytes, const Done& done) {
    GameCenter::current->ResolveConflictingSavedGames(ids, bytes, [done](const GameCenter::Failure& failure) {
        if (failure) {
            Log::Warning("[ServiceMobile] [Cloud Resolution] Failed to perform resolution: {} / {}", failure->code,
                         failure->message);
        } else {
            Log::Info("[ServiceMobile] [Cloud Resolution] Successfully executed save file conflict resolution!");
        }
        done(!failure);
    });
}

}  // namespace

void CloudCopy::UploadSaveDataToCloud(CloudSaveUploadResult callback) {
    if (!callback) callback = [](bool, bool) {};
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return callback(false, false);
    const auto saves = ReadLocalSlots();
    if (!saves) {
        Log::Warning("[ServiceMobile] [Cloud] Did not Upload data. It was either null or empty.");
        return callback(false, true);
    }
    EnsureSession([bytes = CloudBlob::Write(*saves), callback](bool hasSession) {
        if (!hasSession) return callback(false, true);
        Upload(bytes, GameCenter::IsUsed() ? "PlayFab (Game Center)" : "PlayFab", [callback](bool succeeded) {
            if (succeeded) PurchaseLog::ReportSameInCloud();
            callback(succeeded, true);
        });
    });
}

bool CloudCopy::CanReadLocalSlots() {
    return ReadLocalSlots().has_value();
}

void CloudCopy::FetchCloudData(CloudSaveFetchResult callback) {
    if (!callback) callback = [](bool, const CloudBlob::Content&) {};
    if (Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) return callback(false, NewGames());
    const auto answered = [callback](const BackendAnswer& answer) {
        if (!answer.error) {
            const Json data = answer.result["Data"];
            CloudBlob::Content content = CloudBlob::ReadText(data[Key]["Value"].Text());
            ReadTimes(data[TimesKey]["Value"].Text(), data[Key]["Value"].Text(), content);
            return callback(true, content);
        }
        Log::Warning("[ServiceMobile] [Cloud] Fetching PlayFab Cloud Data with error code: {} and description: {}",
                     answer.error->name, answer.error->message);
        callback(false, {});
    };
    EnsureSession([callback, answered](bool hasSession) {
        if (!hasSession) return callback(false, {});
        BackendClient::Call("GetUserData", ListOfKeys("Keys"), answered);
    });
}

void CloudCopy::DeleteCloudData() {
    UpdateUserData(ListOfKeys("KeysToRemove"), nullptr);
}

void CloudCopy::UploadCorruptedSaveData() {
    Random random = Random::Fresh();
    std::string bytes(CorruptedSize, '\0');
    for (char& byte : bytes) byte = static_cast<char>(random.Next());
    UploadBytes(bytes);
}

void CloudCopy::UploadBytes(std::string_view bytes) {
    Upload(bytes, "PlayFab", nullptr);
}

void CloudCopy::ExecuteSaveGameConflictResolution(const std::vector<GameCenter::SavedGame>& fetchedGames,
                                                  std::function<void(bool)> callback) {
    if (!callback) callback = [](bool) {};
    Log::Info("[ServiceMobile] [Cloud Resolution] Conflict resolution called for: {} entries.", fetchedGames.size());
    std::vector<std::string> ids;
    const GameCenter::SavedGame* latest = nullptr;
    for (const GameCenter::SavedGame& game : fetchedGames) {
        if (game.name != Key) continue;
        ids.push_back(game.id);
        if (latest == nullptr || game.modificationDate > latest->modificationDate) latest = &game;
    }
    if (latest == nullptr) return callback(true);
    GameCenter::current->LoadData(
        *latest, [ids, callback](const std::string& bytes, const GameCenter::Failure& failure) {
            if (!failure) return Resolve(ids, bytes, callback);
            Log::Warning("[ServiceMobile] [Cloud Resolution] Failed to load data from latest save file: {} / {}",
                         failure->code, failure->message);
            callback(false);
        });
}
