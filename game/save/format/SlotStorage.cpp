/*
 * Puts the ways in which the platforms keep their slots behind one interface: files, texts among
 * the settings, or a service of the platform. Current picks the storage that fits the configured
 * platform, and callers then use its virtual methods without knowing which one it is. The storage
 * for phones is also the base of the one for unnamed editions, which adds the JSON form. A slot
 * can therefore have a file and a setting at once, and writing JSON or removing a slot has to deal
 * with both.
 */
#include "game/save/format/SlotStorage.h"

#include <unistd.h>

#include "engine/core/Digest.h"
#include "engine/core/FileClaim.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Settings.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Text.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/save/format/DesktopSlots.h"
#include "game/save/format/SaveDataHandlerSwitch.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/format/XboxOneSlots.h"
#include "game/save/SaveData.h"
#include "game/save/SlotWitness.h"

namespace {

// Slot 2 is "data-2". OtherSlots keeps JSON under this name, and Ps4Slots keeps Base64 text there.
std::string SettingOf(int32_t slot) {
    return "data-" + std::to_string(slot);
}

// The whole game is put together in memory first, so a failure on the way leaves the slot as it
// was.
std::string BytesOf(const SaveData& save) {
    BinaryWriter writer;
    save.ToBinary(writer);
    return writer.Take();
}

// Phones.
class PhoneSlots : public SlotStorage {
  public:
    bool HasBinary(int32_t slot) const override { return SlotFiles::Exists(slot); }

    // The wish for one form or the other is ignored here: this storage writes binary.
    bool Write(int32_t slot, const SaveData& save, bool) override {
        const Stopwatch watch;
        const std::string bytes = BytesOf(save);
        // The witness is asked before the file is touched, so when it forbids the save, the old
        // game stays. An empty reason stands for success, as it does in SlotFiles::Write.
        const std::string reason = SlotWitness::link->forbids(save, bytes) ? "What was paid for could not be noted"
                                                                           : SlotFiles::Write(slot, bytes);
        if (!reason.empty()) {
            Log::Error("SaveData: failed to write slot #{}: {}", slot, reason);
            return false;
        }
        Log::Info("SaveData: Binary data for slot #{} written in {}ms at path: {} (size: {} bytes)", slot,
                  watch.Milliseconds(), SlotFiles::PathOf(slot).string(), bytes.size());
        return true;
    }

    std::optional<std::string> Read(int32_t slot) override { return SlotFiles::Read(slot); }

    // Clears the setting of this slot too, where OtherSlots, which inherits this method, keeps its
    // JSON. The answer depends on the file alone.
    bool Remove(int32_t slot) override {
        if (Settings::Has(SettingOf(slot))) {
            Settings::Remove(SettingOf(slot));
            Settings::Save();
        }
        return SlotFiles::Remove(slot);
    }
};

// Editions that nobody has named yet. They can also keep a game in the form of the first builds.
class OtherSlots : public PhoneSlots {
  public:
    bool HasJSON(int32_t slot) const override { return Settings::Has(SettingOf(slot)); }

    bool Write(int32_t slot, const SaveData& save, bool asBinary) override {
        // A JSON text from before may stay among the settings. It does no harm, because
        // RetrieveSaveData looks for a binary game first.
        if (asBinary) return PhoneSlots::Write(slot, save, asBinary);
        // The settings are saved before the file goes, and the file goes only if that worked. So
        // the slot is never without a game in between.
        Settings::SetText(SettingOf(slot), save.ToJSON());
        // An older binary game would be read in place of this one.
        const bool isWritten = Settings::Save() && SlotFiles::Remove(slot);
        if (isWritten) Log::Info("SaveData: JSON data written to slot #{}", slot);
        return isWritten;
    }

    std::string ReadJSON(int32_t slot) override { return Settings::GetText(SettingOf(slot)); }
};

// Desktops, through their platform's service.
class SteamSlots : public SlotStorage {
  public:
    // One of the two places is enough. The file system is asked only when the service does not
    // report the game as found.
    bool HasBinary(int32_t slot) const override {
        using Result = DesktopSlots::SteamRemoteStorageExistenceResult;
        return DesktopSlots::DoesSaveDataExistInSteamRemoteStorage(slot) == Result::FOUND ||
               DesktopSlots::DoesSaveDataExistInFileSystem(slot);
    }

    bool Write(int32_t slot, const SaveData& save, bool) override {
        Log::Info("[DEBUG STEAM SERVICES] Will perform save in slot #{}...", slot);
        const auto result = DesktopSlots::PerformDataSave(slot, save);
        Log::Info("Save result: {} / {}", Numbers::ToText(result.writtenToRemoteStorage),
                  Numbers::ToText(result.writtenToFileSystem));
        // A game that reached just one of the two places counts as saved, since HasBinary looks in
        // both.
        return result.writtenToRemoteStorage || result.writtenToFileSystem;
    }

    std::optional<std::string> Read(int32_t slot) override {
        Log::Info("[SERVICE STEAM] Attempting to read data for slot {}...", slot);
        auto result = DesktopSlots::RetrieveSaveData(slot);
        Log::Info("Load result: {} / {} / {}", Numbers::ToText(result.success),
                  Numbers::ToText(result.fromRemoteStorage), Numbers::ToText(result.fromFileSystem));
        // The bytes are handed on only with a reported success, wherever they came from.
        return result.success ? std::move(result.array) : std::nullopt;
    }

    bool Remove(int32_t slot) override {
        const auto result = DesktopSlots::DeleteSaveFile(slot);
        Log::Info("Steam result: {} / {} / {}", Numbers::ToText(result.deletedFromRemoteStorage),
                  Numbers::ToText(result.deletedFromFileSystem), Numbers::ToText(result.deletedFromPlayerPrefs));
        // What counts is that the slot is found nowhere any more, not what the single deletions
        // answered. A slot that was empty from the start therefore gives true.
        return !HasBinary(slot);
    }
};

// A console that keeps games as text among the settings.
class Ps4Slots : public SlotStorage {
  public:
    bool HasBinary(int32_t slot) const override { return Settings::Has(SettingOf(slot)); }

    // Goes from bytes to Base64 text to the settings, and Read takes the same way back. The game
    // counts as written only when the settings could be saved.
    bool Write(int32_t slot, const SaveData& save, bool) override {
        const Stopwatch watch;
        const std::string bytes = BytesOf(save);
        const std::string text = SaveData::GetStringFromBytes(bytes);
        // Fetched before it is replaced, because it is needed again if saving fails.
        const std::string before = Settings::GetText(SettingOf(slot));
        Settings::SetText(SettingOf(slot), text);
        if (!Settings::Save()) {
            Log::Error("Failed to commit save-string to slot {}", slot);
            // Puts the settings back as they were, so that a later save of other settings doesn't
            // store a game that was reported as failed. If there was no text before, the entry is
            // removed, since HasBinary would take even an empty one for a game.
            before.empty() ? Settings::Remove(SettingOf(slot)) : Settings::SetText(SettingOf(slot), before);
            return false;
        }
        Log::Info("Written and committed save-string of length {} for {} bytes to slot {}", text.size(), bytes.size(),
                  slot);
        Log::Info("Save took {} ms.", watch.Milliseconds());
        return true;
    }

    std::optional<std::string> Read(int32_t slot) override {
        const std::string text = Settings::GetText(SettingOf(slot));
        if (text.empty()) {
            Log::Error("Null or empty save string from slot {}", slot);
            return std::nullopt;
        }
        // A text that can't be decoded gives no bytes. The log then shows 0, and the caller gets
        // the same empty result as for an empty slot.
        auto bytes = SaveData::GetBytesFromString(text);
        Log::Info("[RETRIEVE SAVEDATA] bytes are... {} from a string of length {}", bytes ? bytes->size() : 0,
                  text.size());
        return bytes;
    }

    bool Remove(int32_t slot) override {
        Settings::Remove(SettingOf(slot));
        // The removal counts only once the settings are saved.
        return Settings::Save();
    }

    // Makes ReadBinary accept bytes left over after the game, which it treats as damage for other
    // storages.
    bool IsPadded() const override { return true; }
};

// Passes everything on to SaveDataHandlerSwitch, whose answers say that nothing exists and nothing
// was done. Being unavailable, it makes OwnRules use its flag and TextAboutFailure answer with the
// missing storage.
class SwitchSlots : public SlotStorage {
  public:
    using Handler = SaveDataHandlerSwitch;
    bool IsAvailable() const override { return false; }
    // The pair holds binary first and JSON second, in the same order as CheckSaveDataType.
    bool HasBinary(int32_t slot) const override { return Handler::CheckDataType(slot).first; }
    bool HasJSON(int32_t slot) const override { return Handler::CheckDataType(slot).second; }

    bool Write(int32_t slot, const SaveData& save, bool asBinary) override {
        // Unlike the storages for phones and desktops, this one heeds the wanted form.
        if (asBinary ? Handler::ExecuteSaveToBINARY(slot, save) : Handler::ExecuteSaveToJSON(slot, save)) return true;
        Log::Error("SaveData: failed to write slot #{} with [SwitchHandler] - binary? {}", slot,
                   Numbers::ToText(asBinary));
        return false;
    }

    std::optional<std::string> Read(int32_t slot) override { return Handler::ExecuteLoadFromBINARY(slot); }
    // No text becomes an empty one, which RetrieveSaveData takes for an empty slot.
    std::string ReadJSON(int32_t slot) override { return Handler::ExecuteLoadFromJSON(slot).value_or(""); }

    bool Remove(int32_t slot) override {
        // Both deletions are carried out before either result is looked at, so a success with the
        // first form doesn't spare the second.
        const bool binary = Handler::ExecuteDeleteBINARY(slot), json = Handler::ExecuteDeleteJSON(slot);
        if (!binary && !json)
            Log::Error("SaveData: failed to delete slot #{} with [SwitchHandler] -> False / False", slot);
        return binary || json;
    }
};

// A console that keeps games for the user who is signed in.
class XboxSlots : public SlotStorage {
  public:
    // Says so whatever the service would answer. The other methods still ask XboxOneSlots.
    bool IsAvailable() const override { return false; }

    bool HasBinary(int32_t slot) const override {
        const auto result = XboxOneSlots::CheckSlotDataExistence(slot);
        Log::Info("Existence result: {}", XboxOneSlots::NameOf(result));
        // Every answer but FOUND_DATA, failures included, counts as no game.
        return result == XboxOneSlots::ExistenceResult::FOUND_DATA;
    }

    bool Write(int32_t slot, const SaveData& save, bool) override {
        Log::Info("[DEBUG XBOX SERVICES] Will perform save in slot #{}...", slot);
        const auto result = XboxOneSlots::PerformDataSave(slot, save);
        Log::Info("Save result: {}", XboxOneSlots::NameOf(result));
        // Just this one result counts as written; each other one is logged and reported as a
        // failure.
        if (result == XboxOneSlots::WriteResult::WRITE_TO_LOCAL_SUCCESSFUL) return true;
        Log::Error("SaveData: failed to write slot #{} with [XboxOneService]", slot);
        return false;
    }

    std::optional<std::string> Read(int32_t slot) override {
        auto result = XboxOneSlots::PerformDataLoad(slot);
        Log::Info("Load result: {}", XboxOneSlots::NameOf(result.status));
        // The buffer is moved out of the result, which is not used afterwards.
        return result.status == XboxOneSlots::ReadResultStatus::READ_SUCCESSFUL ? std::move(result.buffer)
                                                                                : std::nullopt;
    }

    bool Remove(int32_t slot) override {
        Log::Info("Deletion result: {}", XboxOneSlots::NameOf(XboxOneSlots::PerformDataDeletion(slot)));
        // Asks again whether a game is there, so deleting from an empty slot succeeds.
        return !HasBinary(slot);
    }
};

}  // namespace

// The first call creates all the storages, and they live until the program ends, so the reference
// may be kept. The named consoles are compared first, then desktops and phones are recognised by
// their kind, and whatever remains gets the storage with both forms.
SlotStorage& SlotStorage::Current() {
    static SwitchSlots switchSlots;
    static XboxSlots xboxSlots;
    static Ps4Slots ps4Slots;
    static SteamSlots steamSlots;
    static PhoneSlots phoneSlots;
    static OtherSlots otherSlots;
    const std::string& platform = Configuration::PLATFORM;
    if (platform == "console-switch") return switchSlots;
    if (platform == "console-xbox-one") return xboxSlots;
    if (platform == "console-ps4") return ps4Slots;
    if (Configuration::IsSystemPlatformStandalone()) return steamSlots;
    if (Configuration::IsSystemPlatformMobile()) return phoneSlots;
    return otherSlots;
}

// Finds the likely cause after the fact, by looking at the state of things now and not at the
// error that occurred.
std::string SlotStorage::TextAboutFailure() {
    // These are line numbers in the text "ui-patch-1/data" and have to match its order.
    constexpr int32_t IsFull = 30, IsMissing = 34, IsClosed = 35, IsElsewhere = 36;
    const int32_t line = !Current().IsAvailable()                               ? IsMissing
                         : !FileClaim::AreAllHeld()                             ? IsElsewhere
                         : access(Files::PersistentFolder().c_str(), W_OK) != 0 ? IsClosed
                                                                                : IsFull;
    return GameStrings::Get("ui-patch-1/data", line);
}
