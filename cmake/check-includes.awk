# Reads the sources of the library NAME and reports, as a compiler would, each header that it includes from a folder
# that isn't in REACH, or that lies in a later one of its LAYERS than the source: lists with a blank before and behind
# each.
function folder_of(path) { return sub(/\/[^\/]*$/, "", path) ? path : "." }

/^#include "/ {
    split($0, part, "\"")
    folder = folder_of(part[2])
    layer = folder_of(FILENAME)
    place = index(layers, " " layer " ")
    reason = !index(reach, " " folder " ") ? "NEEDS" : place && index(layers, " " folder " ") > place ? "LAYERS" : ""
    if (reason) {
        print FILENAME ":" FNR ": error: " part[2] " is not among what " (place ? layer : name) " may use (" reason " in CMakeLists.txt)"
        failed = 1
    }
}
END { exit failed }
