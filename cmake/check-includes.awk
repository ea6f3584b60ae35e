# Reads the sources of the library NAME and reports, as a compiler would, each header that it includes from a folder
# that isn't in REACH, a list with a blank before and behind each.
/^#include "/ {
    split($0, part, "\"")
    folder = part[2]
    if (!sub(/\/[^\/]*$/, "", folder)) folder = "."
    if (!index(reach, " " folder " ")) {
        print FILENAME ":" FNR ": error: " part[2] " is not among what " name " may use (NEEDS in CMakeLists.txt)"
        failed = 1
    }
}
END { exit failed }
