#pragma once

// Makes the store, the boxes, accounts, cloud copies and vouchers known to layouts and to the start-up.
struct Online {
    static void Register();
};
