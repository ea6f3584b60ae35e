/*
 * Stands at both ends of the exchange with the voucher service: RequestFor turns what was typed
 * into a request body, and Read sorts the response into one Kind. Only an Accepted reply carries a
 * payload.
 */
#include "game/online/core/VoucherReply.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"

namespace {

constexpr int32_t LowestCode = 100'000'000;
constexpr int32_t ResultAccepted = 1, ResultAlreadyUsed = 4, ResultUnknownCode = 5;

}  // namespace

std::optional<std::string> VoucherReply::RequestFor(std::string_view typed) {
    // Text that isn't a number becomes 0, which the lower bound refuses as well. The body is
    // written from the parsed number and not from the typed text.
    const int32_t code = Numbers::ParseInt(typed).value_or(0);
    if (code < LowestCode) return std::nullopt;
    return JsonWriter().BeginObject().Key("voucherCode").Value(std::to_string(code)).EndObject().Text();
}

VoucherReply VoucherReply::Read(std::string_view response) {
    if (response.empty()) return {Kind::Empty};
    // A response that is too long is never parsed; the null value in its place fails the next
    // test.
    const Json reply = response.size() > MostBytes ? Json() : Json::Parse(response, "the voucher's reply");
    if (!reply.IsObject()) return {Kind::Unreadable};
    Log::Info("[UIVoucher] {}", response);
    const int32_t result = reply["result"].Int();
    if (result == ResultUnknownCode) return {Kind::UnknownCode, result};
    if (result == ResultAlreadyUsed) return {Kind::AlreadyUsed, result};
    if (result != ResultAccepted) return {Kind::Refused, result};
    const std::string_view payload = reply["payload"].Text();
    if (payload.empty()) return {Kind::Empty, result};
    // Counts line breaks, so 1000 of them still pass and 1001 don't.
    if (std::ranges::count(payload, '\n') > MostLines) return {Kind::Unreadable, result};
    return {Kind::Accepted, result, std::string(payload)};
}
