#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Bytes.h"

struct FT_FaceRec_;
struct hb_font_t;

// An opened outline file: HarfBuzz measures its letters, FreeType draws them. Measures are in ems, so that they hold
// for every size.
class FontFace {
  public:
    // The font of that number in the file. None, with the reason in `fault`, when nothing can be drawn with it.
    static std::shared_ptr<const FontFace> Open(Blob file, int number, std::string& fault);
    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    uint32_t Id() const { return id_; }  // never used again for another face
    float Ascent() const { return ascent_; }
    float Descent() const { return descent_; }  // below the base line, counted downwards

    bool IsBold() const;
    bool Has(char32_t letter) const { return GlyphOf(letter) != 0; }
    uint32_t GlyphOf(char32_t letter) const;  // 0 when it lacks the letter

    hb_font_t* Shaping() const { return shaping_; }
    float UnitsPerEm() const { return unitsPerEm_; }
    FT_FaceRec_* Drawing() const { return drawing_; }

  private:
    FontFace() = default;

    Blob file_;
    hb_font_t* shaping_ = nullptr;
    FT_FaceRec_* drawing_ = nullptr;
    uint32_t id_ = 0;
    float unitsPerEm_ = 1000;
    float ascent_ = 1;
    float descent_ = 0.25f;
};
