# Writes into LIST, if that has changed, which types and constants headers declare outside of classes, and which headers
# include each other. Whoever shares out sources asks: what one keeps for itself under such a name is in the way of others
# that see the public one.
function note(name) {
    if (name ~ /^[A-Za-z_][A-Za-z_0-9]*$/ && !((FILENAME, name) in noted)) {
        noted[FILENAME, name] = 1
        wanted = wanted "declares " FILENAME " " name "\n"
    }
}
/^#include "/ { split($0, part, "\""); wanted = wanted "includes " FILENAME " " part[2] "\n"; next }
# Sources may bring in what an enumeration holds, wherever it is declared.
/^ *enum .*[{]/ {
    enumeration = $2 == "class" ? $3 : $2
    sub(/[:{].*/, "", enumeration)
}
enumeration != "" {
    if (names = enumerators($0)) wanted = wanted "holds " enumeration names "\n"
    if (/[}]/) enumeration = ""
}
/^(struct|class|enum|union) / {
    sub(/^(struct|enum class|class|enum|union) /, "")
    if (!/^[A-Za-z_0-9]+;/) {
        sub(/[ ;:{<].*/, "", $1)
        note($1)
    }
    next
}
/^namespace [A-Za-z]/ { note($2); next }
/^using / { if ($3 == "=") note($2); else { sub(/;.*/, ""); sub(/.*:/, ""); note($0) } next }
# Functions of one name may stand beside each other.
/^(inline )?(constexpr|const) / && !/[)] (const )?[{]/ {
    sub(/[=({;[].*/, "")
    sub(/ *$/, "")
    sub(/.*[ *&>]/, "")
    note($0)
}
END {
    while ((getline line < list) > 0) present = present line "\n"
    close(list)
    if (present != wanted) printf "%s", wanted >list
}
