# Shares the sources of the library NAME_OF_LIBRARY out to GROUPS files that are compiled in their place, and writes those
# that have changed into FOLDER. A source's name says which group it would like. Sources that are compiled together see
# each other's private names. So two that keep the same one go to different groups, and so do one that keeps a name and
# another that sees a public one of that name in some header. First comes the list of public names, then the sources.
# Relies on the format that all sources have: what is private to one begins its line.

function keep(name) {
    if (name == "" || name ~ /::/ || index(FILENAME, "/" name ".cpp") || name ~ /^(const|constexpr|auto|static|inline|operator|int|void|bool)$/) return
    private_names[FILENAME] = private_names[FILENAME] " " name
    if (name in declared_in) shadowed[name] = 1
}

function keep_all(names,    list, count, i) {
    count = split(names, list, " ")
    for (i = 1; i <= count; i++) keep(list[i])
}

# The last word before the first bracket, brace, equals sign or semicolon that isn't within <>.
function declared(line,    i, letter, depth, text) {
    for (i = 1; i <= length(line); i++) {
        letter = substr(line, i, 1)
        if (letter == "<") depth++
        else if (letter == ">") depth -= depth > 0
        else if (depth == 0 && letter ~ /[=({;[]/) break
        else if (depth == 0) text = text letter
    }
    sub(/ *$/, "", text)
    sub(/.*[ *&]/, "", text)
    return text
}

# All headers through which one sees the public NAME.
function find_ways(name,    open, count, header, next_ones, more, i) {
    count = split(declared_in[name], open, " ")
    while (count > 0) {
        header = open[count--]
        if ((name, header) in leads) continue
        leads[name, header] = 1
        more = split(included_by[header], next_ones, " ")
        for (i = 1; i <= more; i++) open[++count] = next_ones[i]
    }
}

function sees(file, name,    headers, count, i) {
    count = split(includes[file], headers, " ")
    for (i = 1; i <= count; i++) if ((name, headers[i]) in leads) return 1
    return 0
}

function choose(file,    letters, base, i, sum, group, tries) {
    letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_"
    base = file
    sub(/.*\//, "", base)
    for (i = 1; i <= length(base); i++) sum = (sum * 8191 + index(letters, substr(base, i, 1))) % 1000003
    group = sum % (groups - 1)
    for (tries = 1; tries < groups && !fits(file, group); tries++) group = (group + 1) % (groups - 1)
    # The last one is for those that would be in the way everywhere.
    if (tries == groups) group = groups - 1
    if (tries == groups && !fits(file, group)) {
        print file ":1: error: it is in the way of some source in every group: give " name_of_library " more GROUPS"
        failed = 1
    }
    return group
}

function fits(file, group,    own, count, i, name) {
    count = split(private_names[file], own, " ")
    for (i = 1; i <= count; i++) if ((group, own[i]) in taken || (group, own[i]) in seen) return 0
    for (name in shadowed) if ((group, name) in taken && sees(file, name)) return 0
    return 1
}

function join(file, group,    own, count, i, name) {
    count = split(private_names[file], own, " ")
    for (i = 1; i <= count; i++) taken[group, own[i]] = 1
    for (name in shadowed) if (sees(file, name)) seen[group, name] = 1
    text[group] = text[group] "#include \"" up "/" file "\"\n"
}

$1 == "declares" { declared_in[$3] = declared_in[$3] " " $2; next }
$1 == "includes" { included_by[$3] = included_by[$3] " " $2; next }
$1 == "holds" { name = $2; sub(/^holds [^ ]*/, ""); held_by[name] = held_by[name] $0; next }

FNR == 1 { files[++last] = FILENAME; is_private = 0 }
/^#include "/ { split($0, part, "\""); includes[FILENAME] = includes[FILENAME] " " part[2]; next }
/^namespace \{/ { is_private = 1; next }
/^}  \/\/ namespace$/ { is_private = 0; next }
/^#define / { sub(/\(.*/, "", $2); keep($2); next }
# An enumeration that is no class lets its names out, and so does every other one after "using enum".
/^enum / && !/^enum class / { lets_out = 1 }
lets_out { keep_all(enumerators($0)); lets_out = !/[}]/ }
!/^[A-Za-z]/ || /^(template|using namespace|namespace|TEST|BENCHMARK|extern|return)/ { next }
/^using enum / { sub(/;.*/, ""); sub(/.*[ :]/, ""); keep_all(held_by[$0]); next }
/^using / { if ($3 == "=") keep($2); else { sub(/;.*/, ""); sub(/.*:/, ""); keep($0) } next }
/^(struct|class|enum|union) / {
    sub(/^(struct|enum class|class|enum|union) /, "")
    sub(/[ ;:{].*/, "", $1)
    if ($0 !~ /^[A-Za-z_0-9]+::/) keep($1)
    next
}
is_private || /^(static|constexpr|const) / {
    keep(declared($0))
    # "constexpr float Low = 1, High = 2;"
    while (/^(constexpr|const) / && match($0, /, [A-Za-z_][A-Za-z_0-9]* = /)) {
        keep(substr($0, RSTART + 2, RLENGTH - 5))
        $0 = "const " substr($0, RSTART + RLENGTH)
    }
}

END {
    for (name in shadowed) find_ways(name)
    for (i = 1; i <= last; i++) join(files[i], choose(files[i]))
    for (group = 0; group < groups; group++) {
        path = folder "/" name_of_library "-" group ".cpp"
        # The compiler takes an included source for a header, where types of an unnamed namespace would be a mistake.
        wanted = "#pragma GCC diagnostic ignored \"-Wsubobject-linkage\"\n" text[group]
        present = ""
        while ((getline line < path) > 0) present = present line "\n"
        close(path)
        if (present != wanted) printf "%s", wanted >path
        close(path)
    }
    exit failed
}
