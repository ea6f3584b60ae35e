#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What the voucher service says to a code. The service alone decides whether a code is good, and for what.
struct VoucherReply {
    static constexpr size_t MostBytes = 64 << 10;
    static constexpr int32_t MostLines = 1000;

    // The body of the request; none unless the text is a number of nine digits.
    static std::optional<std::string> RequestFor(std::string_view typed);
    static VoucherReply Read(std::string_view response);

    enum class Kind { Accepted, AlreadyUsed, UnknownCode, Refused, Empty, Unreadable };
    Kind kind = Kind::Empty;
    int32_t result = 0;
    std::string payload;  // the commands of an accepted one
};
