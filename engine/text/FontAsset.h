#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Bytes.h"
#include "Color.h"

// A font as labels use it: an outline file, an optional stroke around the letters, and fonts to fall back on, in order,
// for letters that it lacks. The list may change while labels show it.
class FontAsset {
  public:
    // A damaged file gives none and one log line.
    static std::shared_ptr<FontAsset> Create(Blob file, std::string name, float outline = 0, Color outlineColor = {});
    // What labels without a font use.
    static const std::shared_ptr<FontAsset>& BuiltIn();
    ~FontAsset();

    const std::string& Name() const { return name_; }
    const std::vector<std::shared_ptr<FontAsset>>& Fallbacks() const { return fallbacks_; }
    void AddFallback(std::shared_ptr<FontAsset> font) { InsertFallback(static_cast<int>(fallbacks_.size()), font); }
    void InsertFallback(int at, std::shared_ptr<FontAsset> font);
    void RemoveFallback(const std::shared_ptr<FontAsset>& font);
    bool HasLetter(char32_t letter) const;  // fallbacks not counted

  private:
    FontAsset() = default;
    friend class TextShaper;
    struct Face;
    std::unique_ptr<Face> face_;
    std::string name_;
    std::vector<std::shared_ptr<FontAsset>> fallbacks_;
};
