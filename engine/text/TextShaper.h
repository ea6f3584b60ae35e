#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/text/FontAsset.h"
#include "engine/text/FontFace.h"
#include "engine/text/RichText.h"

// The glyphs of a text on one endless line, measured in ems, so that they serve every font size and every width.
struct ShapedText {
    struct Glyph {
        uint32_t number = 0;  // in its face
        int letter = 0;       // the first of those that it stands for
        float x = 0, y = 0;   // from where its letter begins, on the base line
    };
    // Glyphs that share a face and a style.
    struct Run {
        int end = 0;  // the first glyph behind it
        int span = 0;
        std::shared_ptr<const FontFace> face;  // none for an inline picture
    };

    std::vector<Glyph> glyphs;
    std::vector<Run> runs;
    std::vector<double> edges;  // where each letter begins, and where the last one ends
    float ascent = 0;
    float descent = 0;
};

// Finds a font for every letter and lets HarfBuzz choose and place the glyphs.
class TextShaper {
  public:
    // By how much bold letters are thicker.
    static constexpr float BoldWidth = 0.035f;

    static ShapedText Shape(const RichText& text, const FontAsset& font, std::span<const SpritePtr> sprites = {});

  private:
    using Face = std::shared_ptr<const FontFace>;
    TextShaper(const RichText& text, const FontAsset& font) : text_(text), fonts_(font.Chain()) {}
    void ShapeSpan(int span, int begin, int end);
    void ShapeRun(int span, int begin, int end, const Face& face, uint32_t script);
    void AddSprite(int span, int letter, const SpritePtr& sprite);
    const Face* FaceFor(char32_t letter, const Face* present) const;

    const RichText& text_;
    const std::vector<const FontAsset*>& fonts_;
    ShapedText shaped_;
};
