# The names on one line of an enumeration, each with a blank before it: "enum Level : int { Low = 1, High,  // of a hundred".
function enumerators(line,    parts, count, i, names) {
    sub(/\/\/.*/, "", line)
    sub(/.*[{]/, "", line)
    sub(/[}].*/, "", line)
    count = split(line, parts, ",")
    for (i = 1; i <= count; i++) {
        sub(/^ */, "", parts[i])
        sub(/[^A-Za-z_0-9].*/, "", parts[i])
        if (parts[i] ~ /^[A-Za-z_]/) names = names " " parts[i]
    }
    return names
}
