#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

class ContentSource;

// The drawings from which icons are put together: our own in content/icons/parts/, and a set of some three thousand
// that is fetched once. All fit a square of 32 units.
class IconShelf {
  public:
    // `set` is the file of the fetched drawings.
    IconShelf(ContentSource& source, const std::string& set);

    // The drawing's inner SVG text; empty for a name that nobody knows. Ours come first.
    const std::string& Find(std::string_view name) const;

    // More drawings: the files of a folder, and one that was put together.
    void AddFolder(ContentSource& source, std::string_view folder);
    void Add(const std::string& name, std::string drawing) { drawings_[name] = std::move(drawing); }

  private:
    void ReadSet(const std::string& file);

    std::map<std::string, std::string, std::less<>> drawings_;
};
