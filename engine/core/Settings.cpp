/*
 * Keeps named values in one sorted map and mirrors them to a JSON file. Each public call makes an
 * Access, which locks the single Store and loads the file at first use; setters change only memory
 * and mark it, and Save() writes when that mark is set. A file whose root is no JSON object goes
 * through Rescue(), and the next write goes through ReplaceDamaged(), which keeps the old file
 * under another name.
 */
#include "engine/core/Settings.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <map>
#include <mutex>
#include <variant>

#include "engine/core/FileClaim.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace {

using Value = std::variant<bool, int32_t, std::string>;

struct Store {
    std::mutex mutex;
    std::string fileName = "settings.json";
    std::map<std::string, Value, std::less<>> values;
    bool isLoaded = false;
    bool isChanged = false;
    bool isInTheWay = false;  // the file, which can't be read
};

Files::Path PathOf(const Store& store) {
    return Files::PersistentFolder() / store.fileName;
}

// Beside those of earlier times.
Files::Path FreeNameForDamaged(const Files::Path& path) {
    const std::string name = path.string() + ".damaged";
    Files::Path free = name;
    for (int number = 2; Files::Exists(free); ++number) free = name + "-" + std::to_string(number);
    return free;
}

// A key that is already there stays as it is, since emplace() replaces nothing: the first of two
// equal names wins.
void Take(Store& store, const Json& root) {
    for (const auto& [key, value] : root.Members()) {
        switch (value.GetKind()) {
            case Json::Kind::Bool:
                store.values.emplace(key, value.Bool());
                break;
            case Json::Kind::Number:
                store.values.emplace(key, value.Int());
                break;
            default:
                store.values.emplace(key, value.String());
                break;
        }
    }
}

// Where the name of the next `"name":` begins. A quote within a text has a backslash before it.
size_t FindName(std::string_view text, size_t from) {
    const auto isOfName = [](unsigned char letter) { return std::isalnum(letter) || letter == '-' || letter == '_'; };
    for (size_t end = text.find("\":", from); end != text.npos; end = text.find("\":", end + 1)) {
        size_t begin = end;
        while (begin > from && isOfName(text[begin - 1])) --begin;
        // The quote before the colon in \"hi\": follows a backslash, so begin equals end there and
        // the search goes on.
        if (begin < end) return begin;
    }
    return text.npos;
}

// Each value ends with its line, unless just that is damaged. A text that can't be read goes on as it stands there.
void Rescue(Store& store, std::string_view text) {
    for (size_t begin = FindName(text, 0), next = 0; begin != text.npos; begin = next) {
        const size_t colon = text.find(':', begin);
        next = FindName(text, colon);
        // begin stands behind the quote that opens its name, so next - 1 is the quote before the
        // next name. npos is the largest size_t: a missing line end or name never wins over a
        // found one.
        const size_t end = std::min(text.find('\n', colon), next == text.npos ? next : next - 1);
        const std::string_view piece = text.substr(begin, end - begin);
        const std::string_view member = piece.substr(0, piece.find_last_not_of(" ,}\r") + 1);
        // In {"volume":7,"name":"Al the first piece is volume":7, which loses its comma and parses
        // as {"volume":7}. The second, name":"Al, can't be parsed and is kept below as the text
        // Al.
        const Json root = Json::Parse(fmt::format("{{\"{}}}", member), "what is left of the settings");
        // Searching from the colon passes over the quote that closes the name. A damaged value
        // without a quote, such as a number, is dropped.
        const size_t quote = member.find('"', colon - begin);
        if (root.IsObject()) {
            Take(store, root);
        } else if (quote != member.npos) {
            const std::string_view value = member.substr(quote + 1);
            store.values.emplace(text.substr(begin, colon - 1 - begin), std::string(value.substr(0, value.rfind('"'))));
        }
    }
    store.isChanged = !store.values.empty();
}

std::string WriteText(const Store& store) {
    JsonWriter writer(true);
    writer.BeginObject();
    for (const auto& [key, value] : store.values) {
        writer.Key(key);
        std::visit([&writer](const auto& plain) { writer.Value(plain); }, value);
    }
    return writer.EndObject().Text() + "\n";
}

std::string Replace(Store& store) {
    std::string reason = Files::ReplaceWith(PathOf(store), WriteText(store), true);
    // The mark outlives a failure, so the next Save() tries again.
    if (reason.empty()) store.isChanged = false;
    return reason;
}

// What can't be read is never written over: it may hold what the player paid for. It gets a second name, and keeps its
// place until the new one has taken that, so that every start finds one of them. Some file systems know only one name.
std::string ReplaceDamaged(Store& store) {
    const Files::Path path = PathOf(store), kept = FreeNameForDamaged(path);
    std::error_code error;
    // Both names lead to the same bytes, so ReplaceWith() has to put a new file under the path;
    // writing into the old one would change the kept copy too.
    std::filesystem::create_hard_link(path, kept, error);
    const bool hasTwoNames = !error;
    if (!hasTwoNames) std::filesystem::rename(path, kept, error);
    if (error) return "The damaged ones can't be moved out of the way: " + error.message();
    std::string reason = Replace(store);
    // Stays set after a failure, so the next write starts by setting the old file aside again. The
    // second name is undone below: a link is removed, a moved file goes back.
    store.isInTheWay = !reason.empty();
    if (!store.isInTheWay)
        Log::Warning("[Settings] The settings are damaged; the old file is kept as {}", kept.string());
    else if (hasTwoNames)
        Files::Remove(kept);
    else
        std::filesystem::rename(kept, path, error);
    return reason;
}

// Empty when it could be done.
std::string Write(Store& store) {
    if (!FileClaim::AreAllHeld()) return "Another window plays with this folder";
    return store.isInTheWay ? ReplaceDamaged(store) : Replace(store);
}

void Load(Store& store) {
    store.values.clear();
    store.isLoaded = true;
    store.isChanged = store.isInTheWay = false;
    const Files::Path path = PathOf(store);
    if (!Files::Exists(path)) return;

    const auto text = Files::Read(path);
    const Json root = text ? Json::Parse(*text, path.string()) : Json();
    if (root.IsObject()) return Take(store, root);
    // Valid JSON with another root, such as a list, counts as damaged too.
    store.isInTheWay = true;
    if (text) Rescue(store, *text);
    const std::string reason = Write(store);
    if (!reason.empty()) Log::Warning("[Settings] {} is damaged, and stays so: {}", path.string(), reason);
}

// The store, loaded at its first use and locked for one operation.
class Access {
  public:
    // One thread can't lock a std::mutex twice, so nothing called while an Access lives, logging
    // included, may use Settings.
    Access() : lock_(GetStore().mutex) {
        if (!GetStore().isLoaded) Load(GetStore());
    }
    Store* operator->() const { return &GetStore(); }
    Store& operator*() const { return GetStore(); }

    // None when the key is absent or holds a value of another kind.
    template <class Kind>
    const Kind* Find(std::string_view key) const {
        const auto found = GetStore().values.find(key);
        return found == GetStore().values.end() ? nullptr : std::get_if<Kind>(&found->second);
    }

    void Set(std::string_view key, Value value) const {
        Store& store = GetStore();
        const auto found = store.values.find(key);
        // Setting an equal value causes no write. Kinds are compared too: 1 in place of true is a
        // change.
        if (found != store.values.end() && found->second == value) return;
        store.values.insert_or_assign(std::string(key), std::move(value));
        store.isChanged = true;
    }

  private:
    static Store& GetStore() {
        // Never deleted, so code that runs while static objects are destroyed can still use the
        // settings.
        static Store& store = *new Store;
        return store;
    }
    std::lock_guard<std::mutex> lock_;
};

}  // namespace

bool Settings::Has(std::string_view key) {
    const Access store;
    return store->values.contains(key);
}

std::string Settings::GetText(std::string_view key, std::string_view otherwise) {
    const Access store;
    const auto* value = store.Find<std::string>(key);
    // Copied under the lock, as the pointer leads into the map, which another thread may change
    // afterwards.
    return value != nullptr ? *value : std::string(otherwise);
}

int32_t Settings::GetInt(std::string_view key, int32_t otherwise) {
    const Access store;
    const auto* value = store.Find<int32_t>(key);
    return value != nullptr ? *value : otherwise;
}

bool Settings::GetBool(std::string_view key, bool otherwise) {
    const Access store;
    const auto* value = store.Find<bool>(key);
    return value != nullptr ? *value : otherwise;
}

void Settings::SetText(std::string_view key, std::string_view value) {
    // The unnamed Access lives to the end of the statement, so the lock covers both the load and
    // the change.
    Access().Set(key, std::string(value));
}

void Settings::SetInt(std::string_view key, int32_t value) {
    Access().Set(key, value);
}

void Settings::SetBool(std::string_view key, bool value) {
    Access().Set(key, value);
}

void Settings::Remove(std::string_view key) {
    const Access store;
    const auto found = store->values.find(key);
    if (found == store->values.end()) return;
    store->values.erase(found);
    store->isChanged = true;
}

bool Settings::Save() {
    const Access store;
    if (!store->isChanged) return true;
    const std::string reason = Write(*store);
    if (!reason.empty()) Log::Error("[Settings] The settings could not be saved: {}", reason);
    return reason.empty();
}

void Settings::Reload() {
    const Access store;
    Load(*store);
}

void Settings::UseFile(std::string name) {
    const Access store;
    // Name and values change under one lock, so no thread sees the new name with the old values.
    store->fileName = std::move(name);
    Load(*store);
}
