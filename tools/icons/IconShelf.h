#pragma once

#include <map>
#include <string>
#include <string_view>

class ContentSource;

// The drawings from which icons are put together: our own in content/icons/parts/, and a set of some three thousand
// that is fetched once. All fit a square of 32 units.
class IconShelf {
  public:
    // `set` is the file of the fetched drawings.
    IconShelf(ContentSource& source, const std::string& set);

    // The drawing's inner SVG text; empty for a name that nobody knows. Ours come first.
    const std::string& Find(std::string_view name) const;

  private:
    void ReadSet(const std::string& file);

    std::map<std::string, std::string, std::less<>> drawings_;
};
