#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "tools/service/Database.h"
#include "tools/service/Pauses.h"

// Knows which voucher codes there are, what each is good for, and which have been used. The codes come from a text:
//
//     == 123456789 once
//     receive_item,food-perfect,3
//
// "once" or "always" says how often one works; "#" begins a comment.
class VoucherService {
  public:
    // Throws std::runtime_error for a line that makes no sense.
    VoucherService(const std::filesystem::path& folder, std::string_view codes);

    // The reply to a request's body. A code that works only once is used up before anybody hears what it is good for:
    // when that can't be written down, this throws. GiveBack makes it good again for whoever never got the reply.
    struct Reply {
        std::string text;
        std::string code;  // empty when nothing was used up
    };
    Reply Redeem(std::string_view body);
    void GiveBack(std::string_view code);

    struct Voucher {
        bool worksOnce = true;
        std::string payload;
    };
    const std::map<std::string, Voucher>& Vouchers() const { return vouchers_; }

  private:
    Database database_;
    std::map<std::string, Voucher> vouchers_;
    Pauses pauses_;
};
