/*
 * Reads the list of codes into a map once, then answers requests from that map and a table of used
 * codes in the database. Redeem goes through its checks in order: a code must be given, no pause
 * may be running, the code must exist, and one that works once must not be in the table yet. The
 * reply is JSON with the verdict's number and the payload, which is empty unless the code was
 * accepted.
 */
#include "tools/service/VoucherService.h"

#include <fmt/format.h>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

enum class Verdict : int32_t { Accepted = 1, BadRequest = 2, TooManyTries = 3, AlreadyUsed = 4, UnknownCode = 5 };

// Nobody knows who guesses, so everybody waits. It still takes a lifetime to find a code of nine digits.
constexpr std::chrono::seconds LongestVoucherPause(10);
constexpr const char* Guesses = "codes";

std::string ReplyOf(Verdict verdict, std::string_view payload = "") {
    JsonWriter json;
    json.BeginObject().Key("result").Value(static_cast<int32_t>(verdict));
    return json.Key("payload").Value(payload).EndObject().Text();
}

}  // namespace

VoucherService::VoucherService(const std::filesystem::path& folder, std::string_view codes)
    : database_(folder / "vouchers.db"), pauses_(LongestVoucherPause) {
    database_.Run("CREATE TABLE IF NOT EXISTS used (code TEXT PRIMARY KEY)");
    Voucher* voucher = nullptr;
    int number = 0;
    for (const std::string& written : Text::Split(codes, '\n')) {
        ++number;
        const std::string line(Text::Trim(written));
        if (line.empty() || line.starts_with('#')) continue;
        const std::vector<std::string> words = Text::Split(line, ' ');
        if (words[0] == "==" && words.size() == 3 && (words[2] == "once" || words[2] == "always")) {
            // The lines that follow belong to this code. The pointer stays valid as the map grows,
            // and a code listed twice starts again with an empty payload.
            voucher = &(vouchers_[words[1]] = {words[2] == "once"});
        } else if (words[0] != "==" && voucher != nullptr) {
            voucher->payload += line + "\n";
        } else {
            // Also for a payload line before the first heading.
            throw std::runtime_error(fmt::format("Line {} of the codes should read \"== CODE once|always\"", number));
        }
    }
}

VoucherService::Reply VoucherService::Redeem(std::string_view body) {
    const std::string code = Json::Parse(body, "a voucher's request")["voucherCode"].String();
    if (code.empty()) return {ReplyOf(Verdict::BadRequest)};
    if (!pauses_.Begin(Guesses)) return {ReplyOf(Verdict::TooManyTries)};
    const auto found = vouchers_.find(code);
    if (found == vouchers_.end()) {
        Log::Warning("[Service] Somebody tried a code that doesn't exist");
        return {ReplyOf(Verdict::UnknownCode)};
    }
    // A code that exists is no guess, even if it turns out to be used, so it comes off the count.
    pauses_.TakeBack(Guesses);
    const std::string accepted = ReplyOf(Verdict::Accepted, found->second.payload);
    if (!found->second.worksOnce) return {accepted};
    if (!database_.Run("SELECT 1 FROM used WHERE code = ?", {code}).empty()) return {ReplyOf(Verdict::AlreadyUsed)};
    database_.Run("INSERT INTO used VALUES (?)", {code});
    return {accepted, code};
}

void VoucherService::GiveBack(std::string_view code) {
    database_.Run("DELETE FROM used WHERE code = ?", {code});
}
