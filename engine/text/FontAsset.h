#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Color.h"

class FontFace;

// A font as labels use it: an outline file, an optional stroke around the letters, and fonts to fall back on, in order,
// for letters that it lacks. The list may change while labels show it. Letters that come from a fallback get the stroke
// of the font that was asked for; the built-in font stands in for whatever the whole list lacks.
class FontAsset {
  public:
    // A damaged file gives none and one log line. `outline` is the width of the stroke as a part of the font size.
    // `number` chooses among the fonts of a collection (.ttc). Callable from any thread.
    static std::shared_ptr<FontAsset> Create(Blob file, std::string name, float outline = 0, Color outlineColor = {},
                                             int number = 0);
    // A font by the name of its file, from the program's own or else this machine's, opened when a letter first needs
    // it. None, with one log line, when neither has it.
    static std::shared_ptr<FontAsset> Installed(std::string_view fileName, std::string name, float outline = 0,
                                                Color outlineColor = {}, int number = 0);
    // The same letters with a stroke around them. Later changes of the fallbacks are its own.
    std::shared_ptr<FontAsset> WithOutline(float outline, Color outlineColor) const;
    // What labels without a font use, opened when a letter first needs it.
    static const std::shared_ptr<FontAsset>& BuiltIn();
    ~FontAsset();

    const std::string& Name() const { return name_; }
    float Outline() const { return outline_; }
    const Color& OutlineColor() const { return outlineColor_; }

    const std::vector<std::shared_ptr<FontAsset>>& Fallbacks() const { return fallbacks_; }
    void AddFallback(std::shared_ptr<FontAsset> font) { InsertFallback(static_cast<int>(fallbacks_.size()), font); }
    // A font that has this one among its own fallbacks is not added.
    void InsertFallback(int at, std::shared_ptr<FontAsset> font);
    void RemoveFallback(const std::shared_ptr<FontAsset>& font);
    bool HasLetter(char32_t letter) const;  // fallbacks not counted

    // Grows whenever any font's list changes, so that texts know when to look for their letters again.
    static int ChangeNumber();

  private:
    friend class TextShaper;
    FontAsset() = default;
    static std::shared_ptr<FontAsset> FromSystem(std::string name, std::filesystem::path path);
    // Fonts of this machine for letters of languages that the program doesn't speak.
    static const std::vector<std::shared_ptr<FontAsset>>& Foreign(bool isBold);
    bool LeadsTo(const FontAsset& font) const;
    // Its own face; none only for a font of the distribution that can't be opened.
    const std::shared_ptr<const FontFace>& Face() const;
    // This font, its fallbacks and theirs, and the built-in ones, each once.
    const std::vector<const FontAsset*>& Chain() const;

    std::string name_;
    float outline_ = 0;
    Color outlineColor_;
    std::vector<std::shared_ptr<FontAsset>> fallbacks_;
    mutable std::shared_ptr<const FontFace> face_;
    mutable std::filesystem::path unopened_;
    mutable std::vector<const char*> candidates_;  // names of files, of which the first that is there will do
    int number_ = 0;                               // in its file
    mutable std::vector<const FontAsset*> chain_;
    mutable int chainNumber_ = -1;
};
