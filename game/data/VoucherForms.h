#pragma once

#include <string_view>

// What a voucher may do, and the fields behind each command, which commas part: for those who run vouchers and for
// those who check them. "a|b" is one of two words, a field in [brackets] may be left out, and "..." stands for more of
// a kind.
struct VoucherForm {
    std::string_view name;
    std::string_view fields;
};

inline constexpr VoucherForm VoucherForms[] = {
    {"add_party", "species level [regular|cosmic]"},
    {"add_party_range", "level regular|cosmic number number"},
    {"add_party_batch", "level regular|cosmic species..."},
    {"receive_item", "item amount"},
    {"teleport", "number number number"},
    {"switch", "switch true|false"},
    {"switches", "true|false switch switch..."},
    {"switches_range", "switch switch true|false"},
    {"receive_premium_product", "product amount"},
    {"variable", "name number"},
    {"add_coins", "coins amount"},
    {"clear_party", ""},
    {"clear_storage", ""},
    {"restore_party", ""},
    {"clear_all_permanently_killed_events", ""},
    {"clear_free_lumobox_nonces", ""},
    {"clear_free_lumobox_seeds", ""},
    {"clear_premium_products", ""},
    {"clear_purchase_log", ""},
    {"unlink_account", ""},
    {"clear_all_save_slots", ""},
    {"reload_save_file", ""},
    {"set_debugger", ""},
    {"remove_debugger", ""},
};
