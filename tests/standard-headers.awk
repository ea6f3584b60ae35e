# Finds headers that use a part of the standard library whose header neither they nor the headers they include name.
BEGIN {
    names["string"] = "string|to_string|stoi"; names["string_view"] = "string_view"; names["vector"] = "vector"; names["map"] = "map|multimap"
    names["set"] = "set|multiset"; names["unordered_map"] = "unordered_map"; names["unordered_set"] = "unordered_set"
    names["functional"] = "function|less|hash|reference_wrapper"; names["optional"] = "optional|nullopt"; names["span"] = "span"
    names["memory"] = "unique_ptr|shared_ptr|weak_ptr|make_unique|make_shared|enable_shared_from_this"; names["array"] = "array|to_array"
    names["variant"] = "variant|visit|monostate"; names["deque"] = "deque"; names["tuple"] = "tuple|tie"; names["filesystem"] = "filesystem"
    names["mutex"] = "mutex|lock_guard|unique_lock|scoped_lock|once_flag"; names["atomic"] = "atomic|atomic_flag"; names["chrono"] = "chrono"
    names["thread"] = "thread|jthread"; names["algorithm"] = "min|max|clamp|sort|find_if|any_of|all_of|none_of|copy|fill|remove_if"; names["limits"] = "numeric_limits"
    names["cmath"] = "sin|cos|sqrt|floor|ceil|round|pow|fmod|hypot|lround"; names["utility"] = "pair|move|forward|exchange|swap"
    names["list"]="list"; names["sstream"]="istringstream|ostringstream|stringstream"; names["numbers"]="numbers"; names["future"]="future|promise"; names["condition_variable"]="condition_variable"
    names["concepts"]="integral|floating_point|same_as|derived_from|convertible_to|invocable"; names["type_traits"]="is_same_v|is_base_of_v|is_enum_v|underlying_type_t|remove_cvref_t|decay_t|enable_if_t|conditional_t"
    for (header in names) pattern[header] = "(^|[^A-Za-z_])std::(" names[header] ")([^A-Za-z_0-9]|$)"
    pattern["cstdint"] = "(^|[^A-Za-z_0-9])u?int(8|16|32|64)_t"
}
FNR == 1 { file = FILENAME; files[++count] = file }
/^#include "/ { split($0, part, "\""); own[file] = own[file] " " part[2]; next }
/^#include </ { split($0, part, /[<>]/); has[file, part[2]] = 1; next }
{
    sub(/\/\/.*/, "")
    for (header in pattern) if (!((file, header) in uses) && $0 ~ pattern[header]) uses[file, header] = FNR
}
function Brings(file, header,   list, i, n) {
    if (seen[file] == stamp) return 0
    seen[file] = stamp
    if ((file, header) in has) return 1
    n = split(own[file], list, " ")
    for (i = 1; i <= n; i++) if (Brings(list[i], header)) return 1
    return 0
}
END {
    for (use in uses) {
        split(use, part, SUBSEP); stamp++
        if (!Brings(part[1], part[2])) { print part[1] ":" uses[use] ": error: <" part[2] "> is missing"; failed = 1 }
    }
    exit failed
}
