/*
 * Sends the local slots to the player's account as one Base64 text, fetches that text back, and
 * settles conflicts between Game Center's saved games. An upload reads the slots, makes sure of a
 * session, looks again at the cloud if the player had agreed to a replacement, and then writes.
 * Each step runs in the callback of the one before, so whatever it needs is captured by value. The
 * sum of the text ties the steps together: it shows whether the cloud has changed and whether the
 * times beside the text belong to it.
 */
#include "game/online/core/CloudCopy.h"

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PurchaseLog.h"
#include "game/save/format/SlotFiles.h"

namespace {

constexpr size_t CorruptedSize = 10'240;

using Done = std::function<void(bool succeeded)>;

// iPhones sign in anew for every request; the others use the session that they have.
void EnsureSession(const Done& done) {
    // Here true only means that there is nothing to wait for: whether a session exists is not
    // asked.
    if (!GameCenter::IsUsed()) return done(true);
    MobileAccounts::AttemptGameCenterAuthentication([done](const BackendAnswer& answer) { done(!answer.error); });
}

// `write` gives the fields, with the key of the times or without it. A backend that knows only the first key may refuse
// the second.
using WriteFields = std::function<std::string(bool hasTimes)>;
// Sends the request with both keys and, if it is refused, once more with the first alone;
// `answered` then sees only the second answer. InvalidParams leads to a second request, for
// example, but a lost connection or session doesn't, as leaving out a key can't mend those.
// `request` is kept as a bare pointer until the answer comes, so pass a literal.
void CallWithTimes(const char* request, const WriteFields& write, BackendClient::Callback answered) {
    BackendClient::Call(request, write(true), [=](const BackendAnswer& answer) {
        const bool isRefused = answer.error && answer.error->code != PlayFabErrorCode::ConnectionError &&
                               answer.error->code != PlayFabErrorCode::NotAuthenticated;
        isRefused ? BackendClient::Call(request, write(false), answered) : answered(answer);
    });
}

void UpdateUserData(const WriteFields& write, Done done) {
    CallWithTimes("UpdateUserData", write, [done = std::move(done)](const BackendAnswer& answer) {
        if (answer.error) {
            Log::Warning("[ServiceMobile] [Cloud] Did not Upload data. Error: {} / {}", answer.error->name,
                         answer.error->message);
        }
        // DeleteCloudData and UploadBytes pass no `done`; for them a failure is only logged.
        if (done) done(!answer.error);
    });
}

// Those of the local slots, for a copy of them.
std::string DescribeTimes(std::string_view text) {
    // A sum of 77 and the times 10, 20, 30 and 40 give "77 10 20 30 40", which ReadTimes splits at
    // the spaces.
    std::string times = std::to_string(Digest::Fast(text));
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot)
        times += fmt::format(" {}", SlotFiles::TimeOf(slot));
    return times;
}

// Needs content.sum to be set already. Unless there are exactly five words and the first is that
// sum, all times stay 0, that is unknown. A later word that is no number makes only its own slot
// unknown.
void ReadTimes(std::string_view times, CloudBlob::Content& content) {
    const std::vector<std::string> words = Text::Split(times, ' ');
    if (words.size() != CloudBlob::CountOfSlots + 1 || words[0] != std::to_string(content.sum)) return;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i)
        content.savedAt[i] = Numbers::ParseLong(words[i + 1]).value_or(0);
}

void Upload(std::string_view bytes, std::string_view road, Done done) {
    const std::string text = SaveData::GetStringFromBytes(bytes);
    Log::Info("[ServiceMobile] [Cloud] Will upload a string of length {} to {}...", text.size(), road);
    // Holds its own copy of the text, because CallWithTimes may call it again after Upload has
    // returned.
    const auto write = [text](bool hasTimes) {
        JsonWriter fields;
        fields.BeginObject().Key("Data").BeginObject().Key(CloudCopy::Key).Value(text);
        if (hasTimes) fields.Key(CloudCopy::TimesKey).Value(DescribeTimes(text));
        return fields.EndObject().EndObject().Text();
    };
    UpdateUserData(write, std::move(done));
}

// Gives {"Keys": [Key, TimesKey]} for the name "Keys", or the list with Key alone. The name is
// kept as a view, so it has to be a literal or outlive the request.
WriteFields ListOfKeys(std::string_view name) {
    return [name](bool hasTimes) {
        JsonWriter json;
        json.BeginObject().Key(name).BeginArray().Value(CloudCopy::Key);
        if (hasTimes) json.Value(CloudCopy::TimesKey);
        return json.EndArray().EndObject().Text();
    };
}

// In a session.
void Fetch(const CloudCopy::CloudSaveFetchResult& callback) {
    CallWithTimes("GetUserData", ListOfKeys("Keys"), [callback](const BackendAnswer& answer) {
        if (answer.error) {
            Log::Warning("[ServiceMobile] [Cloud] Fetching PlayFab Cloud Data with error code: {} and description: {}",
                         answer.error->name, answer.error->message);
            return callback(false, {});
        }
        const Json data = answer.result["Data"];
        const std::string_view text = data[CloudCopy::Key]["Value"].Text();
        CloudBlob::Content content = CloudBlob::ReadText(text);
        // Taken over the text as it came, not over the decoded bytes, since DescribeTimes sums the
        // text too. It must come before ReadTimes, which compares with it.
        content.sum = Digest::Fast(text);
        ReadTimes(data[CloudCopy::TimesKey]["Value"].Text(), content);
        callback(true, content);
    });
}

// Goes on when nothing has changed since the player agreed.
void LookAgain(const std::optional<CloudCopy::Agreement>& agreement, const Done& done) {
    if (!agreement) return done(true);
    Fetch([agreement, done](bool isFetched, const CloudBlob::Content& content) {
        if (isFetched && content.sum != agreement->sum) return agreement->hasChanged();
        done(isFetched);
    });
}

// None when a slot is there that can't be read.
std::optional<CloudBlob::Saves> ReadLocalSlots() {
    CloudBlob::Saves saves;
    for (size_t i = 0; i < saves.size(); ++i) {
        const auto slot = static_cast<int32_t>(i + 1);
        // A slot without a save stays null and is no failure; CloudBlob::BlocksOf makes an empty
        // block of it.
        if (!SaveData::DoesSaveDataExist(slot)) continue;
        saves[i] = SaveData::RetrieveSaveData(slot);
        if (saves[i] == nullptr || saves[i]->HasErrors()) return std::nullopt;
    }
    return saves;
}

// Four fresh saves that all report SUCCESS, with no blocks and no times behind them.
CloudBlob::Content NewGames() {
    CloudBlob::Content content;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i)
        content.saveDataSlots[i] = std::make_shared<SaveData>(static_cast<int32_t>(i + 1));
    content.reports.fill(CloudBlob::Report::SUCCESS);
    return content;
}

// `ids` names all the copies in conflict, the one that `bytes` came from included.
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

void CloudCopy::UploadSaveDataToCloud(CloudSaveUploadResult callback, std::optional<Agreement> agreement) {
    if (!callback) callback = [](bool, bool) {};
    // The only answer with accountsMatched false; the later failures all pass true, so that a
    // caller can tell a wrong account from a failed upload.
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return callback(false, false);
    const auto saves = ReadLocalSlots();
    if (!saves) {
        Log::Warning("[ServiceMobile] [Cloud] Did not Upload data. It was either null or empty.");
        return callback(false, true);
    }
    // The blob is made before the session is sought, so the stories sent are those of the moment
    // of the call, however long the answers take.
    const auto send = [bytes = CloudBlob::Write(*saves), callback](bool mayWrite) {
        if (!mayWrite) return callback(false, true);
        Upload(bytes, GameCenter::IsUsed() ? "PlayFab (Game Center)" : "PlayFab", [callback](bool succeeded) {
            // Told only after the backend has accepted the write.
            if (succeeded) PurchaseLog::ReportSameInCloud();
            callback(succeeded, true);
        });
    };
    EnsureSession([agreement = std::move(agreement), send](bool hasSession) {
        hasSession ? LookAgain(agreement, send) : send(false);
    });
}

// Reads all the slots that exist to find out, so it costs as much as the first step of an upload.
// With no saves at all it is true.
bool CloudCopy::CanReadLocalSlots() {
    return ReadLocalSlots().has_value();
}

void CloudCopy::FetchCloudData(CloudSaveFetchResult callback) {
    if (!callback) callback = [](bool, const CloudBlob::Content&) {};
    // With this setting the backend isn't asked. The request counts as failed, yet the content
    // holds four new games.
    if (Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) return callback(false, NewGames());
    EnsureSession([callback](bool hasSession) { hasSession ? Fetch(callback) : callback(false, {}); });
}

void CloudCopy::DeleteCloudData() {
    // The same list as for fetching, under another name, so the times go together with the text.
    UpdateUserData(ListOfKeys("KeysToRemove"), nullptr);
}

void CloudCopy::UploadCorruptedSaveData() {
    Random random = Random::Fresh();
    std::string bytes(CorruptedSize, '\0');
    // Read back, the first eight bytes would have to give exactly 10,240 as the total length, so
    // ProcessCloudData practically always reports damage.
    for (char& byte : bytes) byte = static_cast<char>(random.Next());
    UploadBytes(bytes);
}

// The bytes go up as they are, without the head that CloudBlob::Write would add.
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
        // Saved games under other names are left alone.
        if (game.name != Key) continue;
        ids.push_back(game.id);
        // On equal dates the earlier entry stays: of 5, 9 and 9 the second is taken.
        if (latest == nullptr || game.modificationDate > latest->modificationDate) latest = &game;
    }
    // No game of this name means nothing to resolve, which counts as success.
    if (latest == nullptr) return callback(true);
    GameCenter::current->LoadData(
        *latest, [ids, callback](const std::string& bytes, const GameCenter::Failure& failure) {
            if (!failure) return Resolve(ids, bytes, callback);
            Log::Warning("[ServiceMobile] [Cloud Resolution] Failed to load data from latest save file: {} / {}",
                         failure->code, failure->message);
            callback(false);
        });
}
