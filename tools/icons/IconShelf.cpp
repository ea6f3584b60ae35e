/*
 * Collects drawings by name from the parts folder and the fetched set, each as the inner text of
 * an SVG. Parts are read first and the set only fills names still free, so a part stands in for
 * the set's drawing of the same name.
 */
#include "tools/icons/IconShelf.h"

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view Parts = "icons/parts/";
constexpr std::string_view End = ".svg";

// What stands between <svg ...> and </svg>.
std::string Inside(const std::string& text) {
    // Without "<svg" the second search starts past the end and fails too, so the result is empty.
    const size_t open = text.find("<svg");
    const size_t from = text.find('>', open);
    const size_t to = text.rfind("</svg>");
    return from == std::string::npos || to == std::string::npos ? "" : text.substr(from + 1, to - from - 1);
}

}  // namespace

IconShelf::IconShelf(ContentSource& source, const std::string& set) {
    AddFolder(source, Parts);
    ReadSet(set);
}

void IconShelf::AddFolder(ContentSource& source, std::string_view folder) {
    for (const std::string& file : source.List(folder, End)) {
        std::string drawing = Inside(source.ReadText(file));
        if (drawing.empty()) source.Fail(file, 1, "this is no drawing");
        // "icons/parts/rock.svg" is stored as "rock".
        Add(file.substr(folder.size(), file.size() - folder.size() - End.size()), std::move(drawing));
    }
}

void IconShelf::ReadSet(const std::string& file) {
    const Json set = Json::Parse(Files::Map(file), file);
    for (const auto& [name, icon] : set["icons"].Members()) {
        drawings_.try_emplace(std::string(name), icon["body"].Text());
    }
}

const std::string& IconShelf::Find(std::string_view name) const {
    // Lives on after the call, so the reference holds for unknown names too; callers take empty as
    // not found.
    static const std::string none;
    const auto found = drawings_.find(name);
    return found == drawings_.end() ? none : found->second;
}
