#pragma once

#include <string>
#include <vector>

#include "game/online/core/VoucherRedemption.h"

// The commands of vouchers. Each checks its fields first, then whether there is a save, and only then acts.
struct VoucherCommands {
    using Fields = std::vector<std::string>;  // the command's name comes first

    // For one line in lower case. What it brings joins the presents.
    static VoucherRedemption::ResultType Run(SaveData* save, const Fields& fields,
                                             VoucherRedemption::Presents& presents);
};
