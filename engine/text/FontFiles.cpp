/*
 * Finds font files by name, first in the program's archive and then on the machine. The archive is
 * asked for anew at each lookup through the function given to Bring(); without one, only the
 * machine counts. On the machine the usual folders are tried before the full walk, whose result is
 * kept for the rest of the run.
 */
#include "engine/text/FontFiles.h"

#include <fmt/format.h>

#include <cstdlib>
#include <map>

#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace {

namespace fs = std::filesystem;

std::function<std::shared_ptr<const Archive>()> findOwnFonts;

// Number 1 of "NotoSansCJK-Regular.ttc" becomes "fonts/1-notosanscjk-regular.ttc"; number 0 gets
// no prefix.
std::string OwnName(std::string_view name, int number) {
    const std::string lower = Text::LowerAscii(name);
    return number == 0 ? fmt::format("fonts/{}", lower) : fmt::format("fonts/{}-{}", number, lower);
}

// Every font file of the machine by name. Walking through the folders takes a while, so it is done only when a font is
// not where distributions put it.
const std::map<std::string, fs::path>& AllInstalled() {
    static const std::map<std::string, fs::path> installed = [] {
        std::map<std::string, fs::path> found;
        const char* home = std::getenv("HOME");
        const fs::path own = home != nullptr ? home : "";
        for (const fs::path& folder :
             {fs::path("/usr/share/fonts"), fs::path("/usr/local/share/fonts"), own / ".local/share/fonts",
              own / ".fonts", fs::path("/run/current-system/sw/share/X11/fonts")}) {
            // With an error code nothing is thrown: a folder that is missing or fails midway ends
            // its own loop, and the next one starts with a fresh code.
            std::error_code error;
            fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, error);
            for (; !error && entry != fs::recursive_directory_iterator(); entry.increment(error)) {
                const std::string extension = entry->path().extension().string();
                // emplace keeps the first path for a name, so a file in an earlier folder wins
                // over its namesake in a later one.
                if (extension == ".ttf" || extension == ".otf" || extension == ".ttc")
                    found.emplace(entry->path().filename().string(), entry->path());
            }
        }
        return found;
    }();
    return installed;
}

// Where distributions usually put it.
fs::path FindUsual(std::string_view name) {
    std::error_code error;
    for (const char* folder : {"truetype/noto", "opentype/noto", "truetype/dejavu"}) {
        fs::path usual = fs::path("/usr/share/fonts") / folder / name;
        if (fs::exists(usual, error)) return usual;
    }
    return {};
}

}  // namespace

void FontFiles::Bring(std::function<std::shared_ptr<const Archive>()> findArchive) {
    findOwnFonts = std::move(findArchive);
}

bool FontFiles::Has(std::string_view name, int number) {
    const auto own = findOwnFonts ? findOwnFonts() : nullptr;
    return (own != nullptr && own->Has(OwnName(name, number))) || !OnMachine(name).empty();
}

FontFiles::Font FontFiles::Read(std::string_view name, int number) {
    const auto own = findOwnFonts ? findOwnFonts() : nullptr;
    // An entry of the archive holds a single font, so its number is 0 whatever was asked for. A
    // file of the machine is still the whole collection and keeps the number.
    if (Blob file = own != nullptr ? own->Read(OwnName(name, number)) : Blob()) return {std::move(file), 0};
    const fs::path installed = OnMachine(name);
    return {installed.empty() ? Blob() : Files::Map(installed), number};
}

fs::path FontFiles::OnMachine(std::string_view name) {
    fs::path usual = FindUsual(name);
    if (!usual.empty()) return usual;
    const auto found = AllInstalled().find(std::string(name));
    return found != AllInstalled().end() ? found->second : fs::path();
}

fs::path FontFiles::AnyInstalled() {
    // The map is sorted, so this is the file whose name comes first.
    return AllInstalled().empty() ? fs::path() : AllInstalled().begin()->second;
}
